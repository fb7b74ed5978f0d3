#include <gtest/gtest.h>

#include "astronomy/mechanics/time/AstroConstants.h"
#include "sky/model/satellites/Satellite.h"
#include "sky/model/test/PlannerSky.h"

namespace Tovu::Sky {
namespace {

using MathLib::Vector3D;

constexpr char Line1[] = "1 25544U 98067A   14020.93268519  .00009878  00000-0  18200-3 0  5082";
constexpr char Line2[] = "2 25544  51.6498 109.4756 0003572  55.9686 274.8005 15.49815350868473";

struct SatelliteTest : testing::Test {
    PlannerSky sky;
    Satellite iss{{25544, 25544, "1998-067A", Line1, Line2}, "ISS", sky.earth, 10};
    const double jd = PlannerSky::Utc(2014, 1, 23, 11, 18, 7);
};

// Against a widely used ephemeris program.
TEST_F(SatelliteTest, TheSpaceStationStandsWhereOthersSeeIt) {
    const PlanetNavigator navigator = sky.At(40.8939, -83.8917);
    EXPECT_NEAR(iss.GetAltitude(jd, navigator), 16 + 16 / 60.0 + 32.6 / 3600, 1 / 60.0);
    EXPECT_NEAR(iss.GetAzimuth(jd, navigator), 350 + 15 / 60.0 + 20.4 / 3600, 1 / 60.0);
    const Vector3D scene = Astronomy::AstroConstants::J2000EquatorFrameRotD * iss.LocalPosition(jd) * 6371;
    EXPECT_LT(Vector3D::Distance({-scene.x, -scene.z, scene.y}, {-3918.877, -1887.648, 5209.088}), 1);
}

}  // namespace
}  // namespace Tovu::Sky
