/*
 * Checks the geometry between satellites and the ground: circles of equal elevation, the outline
 * of a beam, lines that meet the Earth, and a marker that walks over the poles. The expected
 * values come from plain trigonometry or from looking back at the target from the points found.
 * Lengths are kilometres; the constructed places take radians, the marker degrees.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "astronomy/satellites/tracks/Coverage.h"
#include "astronomy/satellites/tracks/GeoMarker.h"
#include "astronomy/satellites/tracks/Sun.h"

namespace Tovu::Astronomy::Satellites {
namespace {

constexpr double Degree = M_PI / 180, Jd = 2460000.3;

TEST(Coverage, EachPlaceOfACircleSeesTheTargetEquallyHigh) {
    // The second target stands 2 degrees from the pole and is seen up to about 27 degrees away,
    // acos(6378 / 7178), so its circle runs through all longitudes.
    const struct {
        EciTime target;
        double elevation;
    } cases[] = {
        {ToInertial({51 * Degree, 2, 400}, Jd), 10},
        {ToInertial({88 * Degree, 1, 800}, Jd), 0},  // around the pole
        {ToInertial({0, 0, 35786}, Jd), 30},
        {Solar::PositionEci(Jd), 0},
    };
    for (const auto& c : cases) {
        const auto circle = Coverage::IsoElevationCircle(c.target, c.elevation, 200);
        ASSERT_GT(circle.size(), 10u);
        for (std::size_t i = 0; i < circle.size(); ++i) {
            const double seen = Site(circle[i]).GetLookAngleElevation(c.target.position, Jd) / Degree;
            EXPECT_NEAR(seen, c.elevation, 0.01);
            // The remainder leads from the last point back to the first, so the closing step is
            // measured as well.
            EXPECT_LT(Geo::Distance(circle[i], circle[(i + 1) % circle.size()]), 210);
        }
        // The ring is closed by repeating its first point.
        EXPECT_LT(Geo::Distance(circle.front(), circle.back()), 0.01);
    }
    EXPECT_EQ(Coverage::SolarTerminator(Jd, 1000).size(),
              Coverage::IsoElevationCircle(cases[3].target, 0, 1000).size());
    EXPECT_THROW(Coverage::IsoElevationCircle(cases[0].target, 91, 100), std::out_of_range);
    EXPECT_THROW(Coverage::IsoElevationCircle(cases[0].target, 10, 0), std::out_of_range);
}

TEST(Coverage, ABeamPaintsTheGroundItMeets) {
    const Geo below{0.5, 1, 0};
    const EciTime satellite = ToInertial({0.5, 1, 800}, Jd);
    const auto edge = Coverage::CoverageContour(satellite, below, Coverage::CircularBeamProfile(10), 12, false);
    ASSERT_EQ(edge.size(), 12u);
    // Straight down, a half angle of 10 degrees reaches 800 * tan(10°) = 141 km on flat ground;
    // the 3 km leave room for the curve of the Earth.
    for (const Geo& point : edge) EXPECT_NEAR(Geo::Distance(point, below), 800 * std::tan(10 * Degree), 3);

    // Half of it passes the Earth by: two more points mark where.
    const Geo aside{0.5 + 0.4, 1, 0};
    const Coverage::CircularBeamProfile wide(30);
    const auto open = Coverage::CoverageContour(satellite, aside, wide, 36, false);
    const auto closed = Coverage::CoverageContour(satellite, aside, wide, 36, true);
    EXPECT_GT(open.size(), 10u);
    EXPECT_LT(open.size(), 36u);
    // Closed, the directions that miss the Earth give points too: 36 and the two marks make 38.
    EXPECT_EQ(closed.size(), 38u);
    // The length of a tangent from 800 km up, about 3293 km: no ground in sight is farther away.
    const double horizon = std::sqrt(800 * (800 + 2 * 6378.0));
    for (const Geo& point : closed) {
        EXPECT_LT((ToInertial(point, Jd).position - satellite.position).Magnitude(), horizon + 15);
    }
    EXPECT_TRUE(Coverage::CoverageContour(satellite, below, wide, 0, true).empty());
    EXPECT_THROW(Coverage::CircularBeamProfile(90), std::invalid_argument);
}

TEST(Coverage, AWayMeetsTheGroundOrPassesIt) {
    const auto hit = Coverage::Intersection({10000, 0, 0}, {0, 0, 0});
    ASSERT_TRUE(hit);
    EXPECT_NEAR(hit->x, 6378.137, 1e-6);
    EXPECT_FALSE(Coverage::Intersection({10000, 0, 0}, {10000, 10000, 0}));
    EXPECT_FALSE(Coverage::Intersection({10000, 0, 0}, {20000, 0, 0}));
    // The way ends at 7000, above the ground, though the line beyond it would hit.
    EXPECT_FALSE(Coverage::Intersection({10000, 0, 0}, {7000, 0, 0}));
    EXPECT_THROW(Coverage::Intersection({6000, 0, 0}, {0, 0, 0}), std::invalid_argument);
    EXPECT_NEAR(Coverage::SurfaceDistance({7000, -9000, 0}, {7000, 9000, 0}), 7000 - 6378.137, 0.1);
    // The start is the nearest point here. The endless line would pass 4683 km from the centre, so
    // the search has to stop at the ends of the way.
    EXPECT_NEAR(Coverage::SurfaceDistance({7000, 0, 0}, {17000, 9000, 0}), 7000 - 6378.137, 0.1);
    // Bad input has to stay visible in the result instead of turning into a believable height.
    for (const double none : {std::nan(""), HUGE_VAL}) {
        EXPECT_FALSE(std::isfinite(Coverage::SurfaceDistance({7000, 0, 0}, {none, 0, 0})));
        EXPECT_FALSE(std::isfinite(Coverage::SurfaceDistance({none, 0, 0}, {7000, 0, 0})));
    }
}

TEST(GeoMarker, WalksAcrossThePoles) {
    GeoMarker marker(80, 0);
    // 80 + 20 = 100 lies beyond the pole, which is latitude 80 on the opposite meridian. That one
    // is written as -180, not 180.
    marker.MoveNorth(20);
    EXPECT_EQ(marker.LatitudeDeg(), 80);
    EXPECT_EQ(marker.LongitudeDeg(), -180);
    marker.MoveNorth(20);
    EXPECT_EQ(marker.LatitudeDeg(), 80);
    EXPECT_EQ(marker.LongitudeDeg(), 0);
    marker = GeoMarker(-80, 10);
    marker.MoveSouth(20);
    EXPECT_EQ(marker.LatitudeDeg(), -80);
    EXPECT_EQ(marker.LongitudeDeg(), -170);
    const GeoMarker middle = GeoMarker::MidLatitude({10, 5}, {-20, 5});
    EXPECT_EQ(middle.LatitudeDeg(), -5);
    EXPECT_EQ(middle.LongitudeDeg(), 5);
    EXPECT_EQ(GeoMarker(-33.9, 151.2).ToString(), "33.900S 151.200E");
}

}  // namespace
}  // namespace Tovu::Astronomy::Satellites
