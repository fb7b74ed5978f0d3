/*
 * Runs the named calculations one by one for the size of their results, then lets the script time
 * them and checks the report that it leaves in a file and in the log.
 */
#include "gallery/app/CalcPerformanceTests.h"

#include <fmt/format.h>

#include "common/foundation/startup/Dispatcher.h"
#include "common/foundation/test/Fixture.h"
#include "engine/files/Files.h"

namespace Tovu::Quenvar::Tests {
namespace {

class CalcPerformanceTestsTest : public ServicesTest {};

TEST_F(CalcPerformanceTestsTest, EachOneAsksAboutAWholeYear) {
    for (const auto& [name, run] : CalcPerformanceTests()) {
        SCOPED_TRACE(name);
        // The spaces count: "Sun Az Alt" is matched, "Sun Rise Set" is not.
        const bool isPlace = std::string_view(name).find(" Az ") != std::string_view::npos;
        EXPECT_GE(run(), isPlace ? 10u : 365u);  // a few weeks in spring and in autumn; every day
    }
}

TEST_F(CalcPerformanceTestsTest, ReportsAllTimesInOrder) {
    Dispatcher::Instance();
    Engine::Global<Engine::Scene>().Add("Timings").Add<CalcPerformanceScript>();
    const std::string path =
        Engine::Files::Join(Engine::Global<Engine::Folders>().TemporaryCache(), "calc_performance_tests.txt");
    WaitFor([&] { return Engine::Files::Exists(path); });
    const std::string report = Engine::Files::ReadText(path).value_or("");
    EXPECT_EQ(log_.Lines().back(), report);
    std::size_t line = 0;
    for (const char* name : {"Sun Az Alt", "Sun Az Fixed Alt", "Moon Az Alt", "Moon Az Fixed Alt", "Sun Rise Set",
                             "Moon Rise Set", "Civil Twilight", "Nautical Twilight", "Astronomical Twilight",
                             "Blue Hour", "Golden Hour", "Short Events Data"}) {
        // A name is padded to 40 characters and followed by a space, which makes 41.
        EXPECT_EQ(report.substr(line, 41), fmt::format("{:<40} ", name));
        // After the last line break this equals the size of the report, so the check below also
        // finds surplus lines.
        line = report.find('\n', line) + 1;
    }
    EXPECT_EQ(line, report.size());
}

}  // namespace
}  // namespace Tovu::Quenvar::Tests
