/*
 * Checks tracks, nodes, apsides, revolution numbers and sunlight, mostly on a low, nearly round
 * orbit and a long, eccentric one. Tracks must hold both ends of their span and refuse a span or
 * step that would give far too many points or no end. Times are Julian dates, so minutes are
 * turned into days before they are added, while Period() already counts in days.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "astronomy/satellites/test/SpaceStation.h"
#include "astronomy/satellites/tracks/Sun.h"
#include "astronomy/satellites/tracks/Track.h"

namespace Tovu::Astronomy::Satellites {
namespace {

using MathLib::MathEx::Deg2Rad;

constexpr double Minute = 1.0 / 1440;

const Orbit& Molniya() {
    static const Orbit orbit({"MOLNIYA", "1 08195U 75081A   06176.33215444  .00000099  00000-0  11873-3 0   813",
                              "2 08195  64.1586 279.0717 6877146 264.7651  20.2257  2.00491383225656"});
    return orbit;
}

TEST(Track, HoldsBothEnds) {
    const double from = SpaceStation().Epoch();
    const auto minutes = [&](double length, double step) {
        std::vector<int> found;
        for (const auto& point : Track::GroundTrack(SpaceStation(), from, from + length * Minute, step * Minute)) {
            // Rounded, because a Julian date plus a fraction of a day seldom gives a whole minute
            // exactly.
            found.push_back(static_cast<int>(std::lround((point.jd - from) / Minute)));
        }
        return found;
    };
    // The last step is cut short, from 9 to 10, so that the end is in the track; where the step
    // fits evenly, the end must not appear twice.
    EXPECT_EQ(minutes(10, 3), (std::vector{0, 3, 6, 9, 10}));
    EXPECT_EQ(minutes(10, 5), (std::vector{0, 5, 10}));
    EXPECT_EQ(minutes(0, 5), std::vector{0});
    EXPECT_THROW(minutes(-1, 5), std::invalid_argument);
    EXPECT_THROW(minutes(10, 0), std::invalid_argument);
}

TEST(Track, RefusesWhatWouldNeverEnd) {
    constexpr double nan = std::numeric_limits<double>::quiet_NaN(), never = std::numeric_limits<double>::infinity();
    const Orbit& orbit = SpaceStation();
    const double from = orbit.Epoch();
    const struct {
        double toJd, kmSpacing;
    } cases[] = {{from + 0.1, 1e-4}, {from + 0.1, 0}, {from + 0.1, nan}, {from + 10, 0.002}, {never, 100}, {nan, 100}};
    for (const auto& [toJd, kmSpacing] : cases) {
        EXPECT_THROW(Track::GroundTrackBySpacing(orbit, from, toJd, kmSpacing), std::invalid_argument) << kmSpacing;
        EXPECT_THROW(Track::OrbitTrackBySpacing(orbit, from, toJd, kmSpacing), std::invalid_argument) << kmSpacing;
        // Here the spacing divided by 1e9 serves as a step in days. 1e-4 becomes 1e-13, but a
        // double near these dates tells apart only about 5e-10, so adding the step would leave the
        // time where it is.
        EXPECT_THROW(Track::OrbitTrack(orbit, from, toJd, kmSpacing / 1e9), std::invalid_argument) << kmSpacing;
    }
}

TEST(Track, KeepsItsSpacing) {
    for (const Orbit* orbit : {&SpaceStation(), &Molniya()}) {
        const double from = orbit->Epoch(), to = from + orbit->Period();
        const auto track = Track::GroundTrackBySpacing(*orbit, from, to, 300);
        ASSERT_GT(track.size(), 50u);
        EXPECT_EQ(track.back().jd, to);
        // The last gap is left out, since it holds whatever remains before the end.
        for (std::size_t i = 1; i + 1 < track.size(); ++i) {
            EXPECT_NEAR(Geo::Distance(track[i].place, track[i - 1].place), 300, 15.1) << i;
        }
        EXPECT_EQ(Track::OrbitTrackBySpacing(*orbit, from, to, 500).back().jd, to);
    }
}

TEST(Track, FindsNodesAndApsides) {
    for (const Orbit* orbit : {&SpaceStation(), &Molniya()}) {
        for (double jd = orbit->Epoch(); jd < orbit->Epoch() + 1; jd += 0.07) {
            const auto up = Track::CalcAscendingNode(*orbit, jd), down = Track::CalcDescendingNode(*orbit, jd);
            ASSERT_TRUE(up && down);
            EXPECT_TRUE(up->isAscending && !down->isAscending);
            EXPECT_NEAR(up->at.place.latitude, 0, 1e-6);
            EXPECT_NEAR(down->at.place.latitude, 0, 1e-6);
            EXPECT_LE(up->at.jd, jd);
            EXPECT_GT(up->at.jd + 1.01 * orbit->Period(), jd);
            // The descending node belongs to the revolution that the ascending one opened, so it
            // may lie after jd.
            EXPECT_LT(up->at.jd, down->at.jd);
            EXPECT_GT(up->at.jd + orbit->Period(), down->at.jd);
        }
        const auto apsides = Track::CalcApsides(*orbit, orbit->Epoch());
        ASSERT_TRUE(apsides);
        // SemiMajor() counts in Earth radii, hence the factor that makes it kilometres.
        const double axis = orbit->SemiMajor() * orbit->WgsModel().xkmper, e = orbit->Eccentricity();
        // The Sun and the Moon pull at the longer orbit.
        EXPECT_NEAR(apsides->apogee.radiusKm, axis * (1 + e), 40);
        EXPECT_NEAR(apsides->perigee.radiusKm, axis * (1 - e), 40);
    }
    const Orbit level({"", "1 28626U 05008A   06176.46683397 -.00000205  00000-0  10000-3 0  2190",
                       "2 28626   0.0000 286.9433 0000335  13.7918  55.6504  1.00270176  4891"});
    EXPECT_FALSE(Track::CalcAscendingNode(level, level.Epoch()));
    EXPECT_FALSE(Track::CalcApsides(level, level.Epoch()));
    const double epoch = SpaceStation().Epoch(), period = SpaceStation().Period();
    EXPECT_EQ(Track::RevAtTime(SpaceStation(), epoch), 56353);
    EXPECT_EQ(Track::RevAtTime(SpaceStation(), epoch + 3 * period), 56356);
    EXPECT_EQ(Track::RevAtTime(SpaceStation(), epoch - 3 * period), 56350);
    std::string line = SpaceStation().Tle().Line2();
    // Columns 64 to 68 of the second line hold the revolution number. 48e9 would not fit a 32-bit
    // int, and the answer expected is 99999, the most that five digits can show.
    const Orbit damaged({"", SpaceStation().Tle().Line1(), line.replace(63, 5, " 48e9")});
    EXPECT_EQ(Track::RevAtTime(damaged, epoch), 99999);
}

TEST(Track, TheSunLightsOneHalf) {
    const EciTime sun = Solar::PositionEci(2451545);
    EXPECT_LT(MathLib::Vector3D::Distance(sun.position, {26505107, -132754781, -57552166}), 2);
    const Geo below = Solar::Subpoint(2451545);
    EXPECT_NEAR(below.latitude / Deg2Rad, -23.03, 0.02);
    // Folded to -180..180 first, so that a longitude counted from 0 to 360 passes as well.
    EXPECT_NEAR(std::remainder(below.longitude / Deg2Rad, 360), 0.8, 0.05);
    EXPECT_TRUE(Solar::InSunlight(Site(below), 2451545, 89));
    EXPECT_FALSE(Solar::InSunlight(Site({-below.latitude, below.longitude + M_PI, 0}), 2451545, -89.5));
    // A positive distance lies behind the Earth as seen from the Sun. The shift runs along the
    // Earth's axis, not square to the line from the Sun: with the Sun at -23 degrees, 8000 km
    // aside leads only about 7360 km away from that line, which still clears the Earth's radius.
    const auto at = [&](double distance, double aside) {
        const MathLib::Vector3D away = sun.position.Normalized() * -distance;
        return EciTime{away + MathLib::Vector3D{0, 0, aside}, {}, 2451545};
    };
    EXPECT_FALSE(Solar::InSunlight(at(7000, 0)));
    EXPECT_TRUE(Solar::InSunlight(at(7000, 8000)));
    EXPECT_TRUE(Solar::InSunlight(at(-7000, 0)));
    EXPECT_TRUE(Solar::InSunlight(at(2e6, 0)));  // beyond the tip of the shadow
}

}  // namespace
}  // namespace Tovu::Astronomy::Satellites
