/*
 * Measures how long the calculators for sun and moon take over a fixed period and shows the times
 * in two columns. OnStart hands the work to the thread pool, where Run goes through the tests one
 * after another; whatever touches the texts goes back through the Dispatcher, and there the script
 * is tested again, as it may be gone by then. At the end Show fills the columns and writes a
 * report to the log and to a file in the temporary cache.
 */
#include "gallery/app/CalcPerformanceTests.h"

#include <fmt/format.h>

#include <chrono>

#include "app/core/calculators/AzimuthAltitudeInverseCalculator.h"
#include "app/core/calculators/CalculatorFactory.h"
#include "common/foundation/startup/Dispatcher.h"
#include "engine/base/Log.h"
#include "engine/base/ThreadPool.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"

namespace Tovu::Quenvar::Tests {
namespace {

using Engine::Global;
using Light = BasicSunDataCalculator::Light;

// Shared by all tests, like Start(), so that their times can be compared.
constexpr double kPeriod = 365;

SkyParams Start() {
    return {2458849.20833, {55, 83, 150}, AstronomyTimeZoneInfo::Local()};
}

// Returns how many moments were found. The tests call it with a tolerance of 2 and of 0, the
// latter holding the altitude fixed.
std::size_t FindPlace(const BasicPositionDataCalculator& calculator, double altitudeTolerance) {
    return AzimuthAltitudeInverseCalculator::JdByAzimuthAltitude(calculator, Start(), kPeriod, 90, 2, 6,
                                                                 altitudeTolerance)
        .size();
}

}  // namespace

// The list is built at the first call and kept. Its entries are functions, so no calculation runs
// until a test is called.
const std::vector<CalcPerformanceTest>& CalcPerformanceTests() {
    static const auto sun = [] { return BasicCalculatorFactory().SunDataCalculator(); };
    static const auto moon = [] { return BasicCalculatorFactory().MoonDataCalculator(); };
    // Makes a test for one phase. The phase is captured by value, since the returned function
    // outlives this call; sun is static and needs no capture.
    static const auto light = [](Light phase) {
        return [phase] { return sun()->LightPhase(phase, Start(), kPeriod).size(); };
    };
    static const std::vector<CalcPerformanceTest> tests = {
        {"Sun Az Alt", [] { return FindPlace(*sun(), 2); }},
        {"Sun Az Fixed Alt", [] { return FindPlace(*sun(), 0); }},
        {"Moon Az Alt", [] { return FindPlace(*moon(), 2); }},
        {"Moon Az Fixed Alt", [] { return FindPlace(*moon(), 0); }},
        {"Sun Rise Set", [] { return sun()->RiseSet(Start(), kPeriod).size(); }},
        {"Moon Rise Set", [] { return moon()->RiseSet(Start(), kPeriod).size(); }},
        {"Civil Twilight", light(Light::CivilTwilight)},
        {"Nautical Twilight", light(Light::NauticalTwilight)},
        {"Astronomical Twilight", light(Light::AstronomicalTwilight)},
        {"Blue Hour", light(Light::BlueHour)},
        {"Golden Hour", light(Light::GoldenHour)},
        {"Short Events Data", [] { return sun()->ShortEventsData(Start(), kPeriod).size(); }},
    };
    return tests;
}

void CalcPerformanceScript::OnStart() {
    if (names) names->SetText("Testing...");
    Global<Engine::ThreadPool>().Run(
        [script = Engine::Ref<CalcPerformanceScript>(this), stop = stop_.get_token()] { Run(script, stop); });
}

// Runs on a thread of the pool and therefore never touches the script directly.
void CalcPerformanceScript::Run(const Engine::Ref<CalcPerformanceScript>& script, const std::stop_token& stop) {
    std::vector<Timing> timings;
    for (const auto& [name, run] : CalcPerformanceTests()) {
        // Looked at only between tests: one that has begun runs to its end, and after a stop no
        // report is made.
        if (stop.stop_requested()) return;
        Dispatcher::Add([script, name] {
            if (script && script->names) script->names->SetText(std::string("Testing: ") + name);
        });
        // A steady clock isn't moved by changes to the system's time.
        const auto begin = std::chrono::steady_clock::now();
        run();
        timings.push_back({name, std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count()});
    }
    // The timings are copied, as Run has ended when this is called.
    Dispatcher::Add([script, timings] {
        if (script) script->Show(timings);
    });
}

// The report gives seconds with one decimal, the screen whole milliseconds: 0.1234 s becomes "0.1"
// and "123 ms". Both columns get one line per test, so their rows match. Without the text fields
// the report is still written.
void CalcPerformanceScript::Show(const std::vector<Timing>& timings) {
    std::string report;
    std::string left;
    std::string right;
    for (const Timing& timing : timings) {
        report += fmt::format("{:<40} {:.1f}\n", timing.name, timing.seconds);
        left += fmt::format("{}\n", timing.name);
        right += fmt::format("{:.0f} ms\n", timing.seconds * 1000);
    }
    if (names) names->SetText(left);
    if (times) times->SetText(right);
    Engine::Log::Info(report);
    Engine::Files::Write(Engine::Files::Join(Global<Engine::Folders>().TemporaryCache(), "calc_performance_tests.txt"),
                         report);
}

}  // namespace Tovu::Quenvar::Tests
