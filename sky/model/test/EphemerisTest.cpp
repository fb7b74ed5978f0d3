/*
 * Compares computed positions of the Sun, the Moon, planets and a dwarf planet with published
 * times, separations and coordinates. The fixture owns one sky and two observers on the Earth's
 * equator, one of whom sees bodies delayed by their light. Some tests search for the date when an
 * angle or a distance is smallest and check both the date and the value there; others take a fixed
 * date and compare directions. Positions are relative to the Earth's centre, so a test for a place
 * on the ground subtracts that place first.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "astronomy/mechanics/time/AstroConstants.h"
#include "sky/model/frames/SkyUtils.h"
#include "sky/model/test/PlannerSky.h"

// Against what others have published or computed.
namespace Tovu::Sky {
namespace {

using MathLib::QuaternionD;
using MathLib::Vector3D;

constexpr double Arcsecond = M_PI / 180 / 3600;

// The override alone makes the positions asked with this navigator lag by the travel time of
// light.
struct SlowLight : PlanetNavigator {
    using PlanetNavigator::PlanetNavigator;
    bool SimulatesLightSpeed() const override { return true; }
};

struct Ephemeris : testing::Test {
    // Has to stay before the navigators: members are built in this order and both are made from
    // it.
    PlannerSky sky;
    const PlanetNavigator still = sky.At(0, 0);
    const SlowLight navigator{sky.earth, LocationService::Location(0, 0, 0)};

    // When a function of the date is smallest, to a few seconds.
    template <class F>
    static double Least(const F& f, double jd, double range) {
        // Each pass tries ten steps to either side, and the next uses a fifth of the step, so it
        // still covers two old steps each way. A range of 0.2 day goes through steps of 0.02,
        // 0.004, 0.0008 and 0.00016 day. The first pass must land in the right dip, so f should
        // have one dip within the range.
        for (double step = range / 10; step > Minute / 20; step /= 5) {
            double best = jd;
            for (int i = -10; i <= 10; ++i) {
                if (f(jd + i * step) < f(best)) best = jd + i * step;
            }
            jd = best;
        }
        return jd;
    }
};

// The transits are those of the catalogues of NASA, the conjunction was in every newspaper.
TEST_F(Ephemeris, PlanetsMeet) {
    const struct {
        int a, b;
        double jd, separation;
    } cases[] = {{2, 0, PlannerSky::Utc(2012, 6, 6, 1, 29, 36), 554.4},
                 {1, 0, PlannerSky::Utc(2016, 5, 9, 14, 57, 26), 318.5},
                 {1, 0, PlannerSky::Utc(2019, 11, 11, 15, 19, 48), 75.9},
                 {5, 6, PlannerSky::Utc(2020, 12, 21, 18, 21), 366}};
    for (const auto& c : cases) {
        const auto a = PlannerSky::Create(c.a), b = PlannerSky::Create(c.b);
        const auto separation = [&](double jd) {
            // The Sun stands still: its light needs no correction beside that of a planet.
            return Vector3D::Angle(a->GetPosition(jd, navigator),
                                   c.b == 0 ? b->GetPosition(jd, still) : b->GetPosition(jd, navigator));
        };
        const double jd = Least(separation, c.jd, 0.2);
        EXPECT_NEAR(jd, c.jd, 2 * Minute) << a->name;
        EXPECT_NEAR(separation(jd) / Arcsecond, c.separation, 2) << a->name;
    }
}

TEST_F(Ephemeris, TheMoonCoversTheSunWhereTheEclipseIsGreatest) {
    const struct {
        double jd, latitude, longitude;
    } cases[] = {{PlannerSky::Utc(2017, 8, 21, 18, 25, 32), 36.967, -87.672},
                 {PlannerSky::Utc(2024, 4, 8, 18, 17, 20), 25.29, -104.138}};
    for (const auto& c : cases) {
        const PlanetNavigator there = sky.At(c.latitude, c.longitude);
        const Vector3D eye = there.Position(c.jd);
        // The Moon seen from the ground may stand about a degree from where the Earth's centre
        // sees it, far more than the tolerance, so both vectors start at the eye.
        const Vector3D moon = sky.moon->GetPosition(c.jd, there) - eye, sun = sky.sun->GetPosition(c.jd, there) - eye;
        EXPECT_LT(Vector3D::Angle(moon, sun) / Arcsecond, 30);  // the Earth is a ball here
    }
}

TEST_F(Ephemeris, MarsComesNearestForSixtyThousandYears) {
    const auto mars = PlannerSky::Create(4);
    const auto distance = [&](double jd) { return mars->GetPosition(jd, still).Magnitude(); };
    const double published = PlannerSky::Utc(2003, 8, 27, 9, 51), jd = Least(distance, published, 2);
    EXPECT_NEAR(jd, published, 5 * Minute);
    // Lengths are in Earth radii: 55758006 km are about 8751.85 of them.
    EXPECT_NEAR(distance(jd) * 6371, 55758006, 2000);
}

// By two widely used ephemeris programs, which add the aberration of 20 arcseconds.
TEST_F(Ephemeris, BodiesStandWhereOthersComputeThem) {
    const struct {
        int id;
        double jd, latitude, ra, dec;
        bool ofDate;
    } cases[] = {{5, PlannerSky::Utc(2014, 9, 22, 23, 22), 51.4778, 136.91116, 17.02935, false},
                 {31, PlannerSky::Utc(2014, 9, 22, 23, 22), 51.4778, 165.51849, 2.32864, false},
                 {7, PlannerSky::Utc(1781, 3, 13), 0, 15 * (5 + 35 / 60.0 + 45.28 / 3600), 23.54836, true}};
    for (const auto& c : cases) {
        const SlowLight there(sky.earth, LocationService::Location(c.latitude, 0, 0));
        const auto body = PlannerSky::Create(c.id);
        const Vector3D seen = body->GetPosition(c.jd, there) - there.Position(c.jd);
        // The seen vector must be turned into the equator that the published numbers refer to.
        // Between 1781 and 2000 the equinox moves by about three degrees, against a tolerance of
        // 35 arcseconds.
        const QuaternionD equator = c.ofDate ? QuaternionD::Inverse(sky.earth->EquatorialRotation(c.jd))
                                             : Astronomy::AstroConstants::J2000EquatorFrameRotD;
        const double ra = c.ra * M_PI / 180, dec = c.dec * M_PI / 180;
        // In these axes y points to the pole and right ascension 0 to negative x; 90 degrees gives
        // negative z.
        const Vector3D other{-std::cos(ra) * std::cos(dec), std::sin(dec), -std::sin(ra) * std::cos(dec)};
        EXPECT_LT(Vector3D::Angle(equator * seen, other) / Arcsecond, 35) << body->name;
    }
}

TEST_F(Ephemeris, CeresFollowsItsPublishedElements) {
    Data::Dwarf ceres;
    ceres.Orbit = {.epoch = 2459000.5,
                   .eccentricity = 0.0775571,
                   .inclination = 10.58862,
                   .ascendingNode = 80.28698,
                   .argumentOfPeriapsis = 73.73161,
                   .meanAnomaly = 162.68631,
                   .semiMajorAxis = 2.7676569,
                   .period = 360 / 0.21406009};
    // This is 17 days after the epoch. At 360 / period = 0.21406 degrees a day the mean anomaly
    // has grown by 3.64 to about 166.33 degrees.
    const double jd = PlannerSky::Utc(2020, 6, 17);
    const auto place =
        SkyUtils::WorldToRaDec(SolarConstructor::CreateDwarf(ceres, sky.sun)->GetPosition(jd, navigator));
    EXPECT_NEAR(place.ra, 23.1437, 0.0001);
    EXPECT_NEAR(place.dec, -17.323, 0.001);
}

}  // namespace
}  // namespace Tovu::Sky
