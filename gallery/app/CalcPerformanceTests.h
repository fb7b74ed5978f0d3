#pragma once

#include <cstddef>
#include <functional>
#include <stop_token>
#include <vector>

#include "common/interface/display/SpriteText.h"

// How long the calculators need.
namespace Tovu::Quenvar::Tests {

// One kind of question about each day of a year, to a calculator that remembers nothing.
struct CalcPerformanceTest {
    const char* name;
    std::function<std::size_t()> run;  // the number of answers
};
const std::vector<CalcPerformanceTest>& CalcPerformanceTests();

// Runs all of them once, on a thread of their own. Their times go to the screen, to the log and into the file
// "calc_performance_tests.txt" in the folder for temporary files.
class CalcPerformanceScript : public Engine::Component {
public:
    Engine::Ref<Interface::SpriteText> names;  // and before the end, what it is at
    Engine::Ref<Interface::SpriteText> times;

    void OnStart() override;
    void OnDestroy() override { stop_.request_stop(); }
    void OnQuit() override { stop_.request_stop(); }

private:
    struct Timing {
        const char* name;
        double seconds;
    };
    static void Run(const Engine::Ref<CalcPerformanceScript>& script, const std::stop_token& stop);
    void Show(const std::vector<Timing>& timings);

    std::stop_source stop_;
};

}  // namespace Tovu::Quenvar::Tests
