#include <gtest/gtest.h>

#include <span>

#include "sky/model/SkyObjectCalculator.h"
#include "sky/model/test/PlannerSky.h"
#include "sky/model/test/RiseSetAlmanac.h"

namespace Tovu::Sky {
namespace {

constexpr double Minute = 1.0 / 1440;

struct Series {
    const char* name;
    bool isMoon;
    double latitude;
    double longitude;
    std::span<const short> minutes;
};

class Almanac : public testing::TestWithParam<Series> {};

TEST_P(Almanac, EveryRiseAndSetOfAYearComesAsPrinted) {
    const Series& series = GetParam();
    const PlannerSky sky;
    const PlanetNavigator navigator = sky.At(series.latitude, series.longitude);
    const PlanetSolarObject& body = series.isMoon ? *sky.moon : *sky.sun;

    double printed = PlannerSky::Utc(2019, 1, 1), found = printed;
    const double end = PlannerSky::Utc(2020, 1, 1);
    for (const short minutes : series.minutes) {
        printed += minutes * Minute;
        found =
            SkyObjectCalculator::NextCrossZeroTime(body, navigator, found + SkyObjectCalculator::Second, end, false);
        ASSERT_NEAR(found, printed, Minute) << "at " << printed;
    }
    EXPECT_EQ(SkyObjectCalculator::NextCrossZeroTime(body, navigator, found + SkyObjectCalculator::Second, end, false),
              0);
}

INSTANTIATE_TEST_SUITE_P(, Almanac,
                         testing::Values(Series{"MoonInFlorida", true, 29, -81, Printed::MoonInFlorida},
                                         Series{"SunInFlorida", false, 29, -81, Printed::SunInFlorida},
                                         Series{"SunInShetland", false, 60, 0, Printed::SunInShetland}),
                         [](const auto& info) { return info.param.name; });

}  // namespace
}  // namespace Tovu::Sky
