/*
 * Tests the assembled solar system as an observer would: positions, poles, spins and periods of
 * bodies fetched by number are compared with published ephemerides and almanac data. Body
 * positions are in Earth radii and relative to the parent, in scene axes, so helpers first bring
 * them into right-handed ecliptic axes where the usual formulas hold. Several tests join position
 * and rotation, for example to find the point of a moon that faces its planet or the altitude of
 * the Sun at a place. The last one makes the bodies anew, also on another thread, and demands the
 * same positions.
 */
#include "astronomy/mechanics/bodies/SolarSystem.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <map>
#include <thread>

#include "astronomy/mechanics/bodies/AlternativeBodies.h"
#include "astronomy/mechanics/bodies/StationaryBodyMath.h"
#include "astronomy/mechanics/orbits/SaturnMoonsOrbit.h"
#include "astronomy/mechanics/time/AstroConstants.h"
#include "astronomy/mechanics/time/AstroDate.h"
#include "mathlib/MathEx.h"

namespace Tovu::Astronomy {
namespace {

using AstroConstants::J2000;
using MathLib::QuaternionD;
using MathLib::Vector3D;
using MathLib::MathEx::Deg2Rad;
using MathLib::MathEx::Rad2Deg;

// In a number of two digits the first names the planet: 31 goes round 3, and 54 round 5. Pluto and
// Charon, 91 and 92, go round the point that 9 stands for. There is no 10, which the last test
// uses as an unknown number.
constexpr int kAll[] = {0,  1,  2,  3,  4,  5,  6,  7,  8,  9,  31, 41, 42, 51, 52, 53, 54, 61,
                        62, 63, 64, 65, 66, 67, 68, 71, 72, 73, 74, 75, 81, 82, 83, 84, 91, 92};

BodyPtr Body(int id) {
    return SolarSystem::Shared(id);
}

// Between the axes of the body model and right-handed ones with z to the north pole.
Vector3D FromScene(const Vector3D& v) {
    // Scene axes are (-X, Z, -Y). Earth at J2000, (4159.3, -0.064, -22711.9), thus becomes
    // (-4159.3, 22711.9, -0.064).
    return {-v.x, -v.z, v.y};
}
Vector3D FromOrbit(const Vector3D& v) {
    // Orbit axes are (X, Z, -Y), so they differ from the scene in the sign of x. Taking the wrong
    // one of the two helpers mirrors the result.
    return {v.x, -v.z, v.y};
}

Vector3D Direction(double longitude, double latitude) {
    // Takes degrees and gives a unit vector, with longitude 90 on +y and the north pole on +z.
    return {std::cos(latitude * Deg2Rad) * std::cos(longitude * Deg2Rad),
            std::cos(latitude * Deg2Rad) * std::sin(longitude * Deg2Rad), std::sin(latitude * Deg2Rad)};
}

// About which the body turns eastward, along the ecliptic of J2000.
Vector3D Pole(const IBodyMath& body, double tdb) {
    // The spin is left out because it turns about the pole and does not move it.
    return FromOrbit(QuaternionD::Conjugate(body.GetEquatorOrientation(tdb)) * Vector3D::up);
}

void ExpectAlong(const Vector3D& direction, const Vector3D& expected, double toleranceDegrees, const char* what) {
    // Only the angle counts, so neither vector has to be normalized.
    EXPECT_LT(Vector3D::Angle(direction, expected) * Rad2Deg, toleranceDegrees) << what << ' ' << direction.ToString();
}

TEST(SolarSystem, PlanetsStandWhereTheirFullTheoryPutsThem) {
    const struct {
        int id;
        double L, B, R;  // radians and astronomical units, VSOP87 B at J2000
    } planets[] = {
        {1, 4.4293481036, -0.0527573409, 0.4664714751},  {2, 3.1870221833, 0.0569782849, 0.7202129253},
        {3, 1.7519238681, -0.0000039656, 0.9833276819},  {4, 6.2735389983, -0.0247779824, 1.3912076925},
        {5, 0.6334614186, -0.0205001039, 4.9653813154},  {6, 0.7980038761, -0.0401984149, 9.1838483715},
        {7, 5.5225485803, -0.0119527838, 19.9240482667}, {8, 5.3045629252, 0.0042236789, 30.1205328392},
    };
    for (const auto& planet : planets) {
        const Vector3D p = FromScene(Body(planet.id)->GetPosition(J2000));
        const double arcseconds =
            Vector3D::Angle(p, Direction(planet.L * Rad2Deg, planet.B * Rad2Deg)) * Rad2Deg * 3600;
        EXPECT_LT(arcseconds, 1) << planet.id;
        // The constant AU is itself in Earth radii here, like the position, so the quotient is in
        // astronomical units.
        EXPECT_NEAR(p.Magnitude() / AstroConstants::AU, planet.R, planet.R * 2e-6) << planet.id;
    }
    // In the axes of the scene.
    EXPECT_LT(Vector3D::Distance(Body(3)->GetPosition(J2000), {4159.3, -0.064, -22711.9}), 0.1);
}

TEST(SolarSystem, AxesPointToThePublishedPoles) {
    // Poles follow the sense of the turning. Venus and Uranus therefore stand opposite to the
    // north poles of the IAU: 92.76, -67.16 instead of 272.76, 67.16 for Venus.
    const struct {
        const char* name;
        int id;
        double ra, dec;  // IAU, equator of J2000
        double tolerance;
    } poles[] = {
        {"Mercury", 1, 281.01, 61.45, 0.01},  {"Venus", 2, 92.76, -67.16, 0.01},    {"Earth", 3, 0, 90, 0.01},
        {"Mars", 4, 317.681, 52.887, 0.01},   {"Jupiter", 5, 268.057, 64.495, 0.1}, {"Saturn", 6, 40.589, 83.537, 0.1},
        {"Uranus", 7, 77.311, 15.175, 0.1},   {"Neptune", 8, 299.36, 43.46, 0.1},   {"Larissa", 82, 299.36, 43.46, 0.1},
        {"Proteus", 83, 299.27, 42.91, 0.1},  {"Titan", 63, 40.589, 83.537, 1},     {"Io", 54, 268.057, 64.495, 0.2},
        {"Titania", 72, 77.311, 15.175, 0.5},
    };
    const double obliquity = 23.4392911;
    for (const auto& pole : poles) {
        const Vector3D equatorial = Direction(pole.ra, pole.dec);
        // Turns equatorial axes into ecliptic ones. The Earth's pole, (0, 0, 1), ends up at
        // ecliptic longitude 90 and latitude 90 - 23.44 = 66.56.
        const Vector3D ecliptic = QuaternionD::XRotation(-obliquity * Deg2Rad) * equatorial;
        ExpectAlong(Pole(*Body(pole.id), J2000), ecliptic, pole.tolerance, pole.name);
    }
    for (const int id : {1, 3, 5}) {
        ExpectAlong(Pole(*AlternativeBodies::Create(id), J2000), Pole(*Body(id), J2000), 0.01, "in the simpler way");
    }
}

// Where on a moon one sees its planet overhead; degrees.
auto UnderPlanet(const IBodyMath& moon, double tdb) {
    // Equator first, then spin, and at last the change of handedness, since the position it is
    // applied to is in scene axes.
    const QuaternionD axes = QuaternionD::Rh2Lh(moon.GetSpin(tdb) * moon.GetEquatorOrientation(tdb));
    // A moon's position counts from its planet, so its negative points from the moon to the
    // planet.
    return MathLib::MathEx::DecartToLonLatDeg(axes * -moon.GetPosition(tdb));
}

// The example of Meeus, Astronomical Algorithms, chapter 53: 12 April 1992, 0 h TD.
TEST(SolarSystem, MoonShowsItsFaceWithThePublishedLibration) {
    const auto [longitude, latitude] = UnderPlanet(*Body(31), 2448724.5);
    EXPECT_NEAR(longitude, -1.23, 0.01);
    EXPECT_NEAR(latitude, 4.20, 0.04);
}

// Longitudes count from there.
TEST(SolarSystem, MoonsTurnOneSideToTheirPlanetAndSoDoPlutoAndCharon) {
    for (const int id : {31, 41, 42, 51, 52, 53, 54, 62, 63, 64, 65, 66, 67, 68, 71, 72, 73, 74, 75, 81, 91, 92}) {
        // Nearly a century in steps that do not fit any of the periods, so that small errors of
        // the mean rates would add up and all phases of libration come up.
        for (double tdb = J2000 - 18000; tdb < J2000 + 18000; tdb += 97.3) {
            const auto [longitude, latitude] = UnderPlanet(*Body(id), tdb);
            // Zero longitude is the side towards the planet. The remainder turns 359 into -1, and
            // the 10 degrees leave room for the libration of eccentric orbits.
            ASSERT_NEAR(std::remainder(longitude, 360), 0, 10) << id << ' ' << tdb;
            ASSERT_NEAR(latitude, 0, 7) << id << ' ' << tdb;
        }
    }
}

// Dawn and dusk of the US Naval Observatory at 28.538 N, 81.379 W: the minutes in which the Sun passes.
TEST(SolarSystem, EarthTurnsTheSunBelowTheHorizonOnTime) {
    const struct {
        int month, day, hour, minute;
        double altitude;
    } twilights[] = {
        {1, 22, 10, 55, -18}, {1, 22, 11, 23, -12}, {1, 22, 11, 52, -6}, {1, 22, 23, 21, -6}, {1, 23, 0, 18, -18},
        {4, 15, 9, 38, -18},  {4, 15, 10, 7, -12},  {4, 15, 10, 35, -6}, {4, 16, 0, 15, -6},  {4, 16, 1, 13, -18},
    };
    // Both ways of building the Earth must pass, which checks the rotation of each against the
    // same clock times.
    for (const BodyPtr& earth : {Body(3), AlternativeBodies::Create(3)}) {
        const StationaryBodyMath place(earth, 28.538, -81.379, 1);
        for (const auto& t : twilights) {
            // The almanac gives whole minutes, so second 30 takes the middle of the minute.
            const AstroDate date(2022, t.month, t.day, t.hour, t.minute, 30, AstronomyTimeZoneInfo::Utc());
            const double tdb = AstroDate::JDtoTDB(date.JulianDate());
            // The place's position counts from the Earth's centre and so points to the zenith,
            // while the reversed position of the Earth points to the Sun. Altitude is what the
            // angle between them leaves of 90 degrees.
            const double altitude = 90 - Vector3D::Angle(place.GetPosition(tdb), -earth->GetPosition(tdb)) * Rad2Deg;
            EXPECT_NEAR(altitude, t.altitude, 0.12) << date.ToString();  // half a minute
        }
    }
}

// What a telescope shows of a moon, in radii of its planet to the west and to the north: the examples of Meeus,
// Astronomical Algorithms, chapters 44 (16 December 1992, 0 h UT) and 46 (18 September 1999, 0 h TD).
TEST(SolarSystem, MoonsStandBesideTheirPlanetsAsPublished) {
    const struct {
        int planet, moon;
        double radius;  // km
        double west, north;
    } moons[] = {
        {5, 54, 71398, -3.4502, 0.2137}, {5, 53, 71398, 7.4418, 0.2753},  {5, 52, 71398, 1.2011, 0.5900},
        {5, 51, 71398, 7.0720, 1.0291},  {6, 68, 60330, 3.102, -0.204},   {6, 67, 60330, 3.823, 0.318},
        {6, 66, 60330, 4.027, -1.061},   {6, 65, 60330, -5.365, -1.148},  {6, 64, 60330, -0.972, -3.136},
        {6, 63, 60330, 14.568, 4.738},   {6, 61, 60330, -18.001, -5.328}, {6, 62, 60330, -48.760, 4.137},
    };
    for (const auto& m : moons) {
        const double now = m.planet == 5 ? 2448972.50068 : 2451439.50074;
        const Vector3D earth = FromScene(Body(3)->GetPosition(now));
        const BodyPtr planet = Body(m.planet);
        double seen = now;
        Vector3D sight;
        // The planet is seen where it stood when its light left. The first round uses its present
        // place, and each further round corrects the travel time with the better distance; for
        // Jupiter that time is over half an hour. The Earth stays at the moment of observation.
        for (int i = 0; i < 3; i++) {
            sight = FromScene(planet->GetPosition(seen)) - earth;
            seen = now - sight.Magnitude() * AstroConstants::EarthRadiusKM / AstroConstants::SpeedOfLightPerDay;
        }
        // With north up, west is to the right in the sky. Looking along y with the pole on z, y ×
        // z gives x, which is the right-hand side.
        const Vector3D west = Vector3D::Cross(sight, Pole(*planet, seen)).Normalized();
        // The pole is in general not square to the line of sight. This second product gives its
        // direction as projected on the sky.
        const Vector3D north = Vector3D::Cross(west, sight).Normalized();
        const Vector3D moon = FromScene(Body(m.moon)->GetPosition(seen));
        const double distance = sight.Magnitude();
        // Allows for perspective: a moon in front of its planet has a negative product with the
        // line of sight, which makes the factor larger than 1 and the moon appear farther out.
        const double nearer = distance / (distance + Vector3D::Dot(moon, sight) / distance);
        // Brings Earth radii to kilometres and then to radii of the planet, the unit of the table.
        const double scale = nearer * AstroConstants::EarthRadiusKM / m.radius;
        const double tolerance = m.moon == 61 ? 0.05 : 0.02;  // Hyperion's elements differ a little from the book's
        EXPECT_NEAR(Vector3D::Dot(moon, west) * scale, m.west, tolerance) << m.moon;
        EXPECT_NEAR(Vector3D::Dot(moon, north) * scale, m.north, tolerance) << m.moon;
    }
}

TEST(SolarSystem, PhobosCirclesAboveTheEquatorOfMars) {
    const BodyPtr phobos = Body(41);
    // In 0.05 days Phobos runs about 56 degrees, less than half a turn, so the product of the two
    // places points to the side about which it circles eastward.
    const Vector3D normal =
        Vector3D::Cross(FromScene(phobos->GetPosition(2460000)), FromScene(phobos->GetPosition(2460000.05)));
    ExpectAlong(normal, Pole(*Body(4), 2460000), 1.1, "Phobos");
}

// Of the moons on fixed ellipses and of Phoebe: their distances and periods must fit the mass that holds them.
TEST(SolarSystem, EllipsesObeyKeplersThirdLaw) {
    const struct {
        int id;
        double gm;  // km³/s², of the planet
    } moons[] = {{41, 42828.4}, {42, 42828.4}, {81, 6836527}, {82, 6836527}, {83, 6836527}, {84, 6836527}};
    const auto massOf = [](double semiMajor, double days) {
        // Kepler's third law as GM = a³ (2π / P)², with P in seconds. For example 9376 km and
        // 0.31891 days give about 42,860, within the allowed 0.002 of the value for Mars.
        return std::pow(semiMajor, 3) * std::pow(MathLib::MathEx::TwoPi / (days * 86400), 2);
    };
    // The nearest and farthest distances of an ellipse are a(1 - e) and a(1 + e), so their mean is
    // the semi-major axis. Two thousand samples over one period find both closely enough.
    const auto semiMajorOf = [](auto&& distanceAt, double days) {
        double nearest = distanceAt(0), farthest = nearest;
        for (double t = 0; t < days; t += days / 2000) {
            nearest = std::min(nearest, distanceAt(t));
            farthest = std::max(farthest, distanceAt(t));
        }
        return (nearest + farthest) / 2;
    };
    for (const auto& [id, gm] : moons) {
        const double days = Body(id)->OrbitPeriod(J2000);
        const auto distanceAt = [id](double t) {
            // Positions of bodies need the factor from Earth radii to kilometres; the orbit of
            // Phoebe below is asked directly and already gives kilometres.
            return Body(id)->GetPosition(J2000 + t).Magnitude() * AstroConstants::EarthRadiusKM;
        };
        EXPECT_NEAR(massOf(semiMajorOf(distanceAt, days), days) / gm, 1, 0.002) << id;
    }
    Planets::Theory::SaturnMoonsOrbit phoebe(Planets::Theory::SaturnMoonsOrbit::Phoebe);
    // The mean motion is in degrees a day, which makes a period of about 550.4 days.
    const double days = 360 / 0.6541068;
    const auto distanceAt = [&](double t) { return phoebe.PositionAtTime(J2000 + t).Magnitude(); };
    EXPECT_NEAR(massOf(semiMajorOf(distanceAt, days), days) / 37931208, 1, 0.002);
}

// On 14 July 2015, 12 h, New Horizons came there: 32.9 astronomical units from the Sun, in Sagittarius.
TEST(SolarSystem, PlutoStandsWhereASpacecraftMetIt) {
    const Vector3D fromSun = FromScene(Body(9)->GetPosition(2457218));
    EXPECT_NEAR(fromSun.Magnitude() / AstroConstants::AU, 32.9, 0.02);
    // Turns by the obliquity in the sense opposite to the one used for the poles above, from
    // ecliptic to equatorial axes, as the expected direction is in right ascension and
    // declination.
    const Vector3D seen =
        QuaternionD::XRotation(23.4392911 * Deg2Rad) * (fromSun - FromScene(Body(3)->GetPosition(2457218)));
    // Right ascension is given in hours, 15 degrees each: 18.99 hours are 284.85 degrees.
    ExpectAlong(seen, Direction(18.99 * 15, -20.76), 0.1, "Pluto");
}

TEST(SolarSystem, PlutoAndCharonStayOppositeEachOther) {
    for (double jd = J2000; jd < J2000 + 7; jd += 0.9) {
        const Vector3D pluto = Body(91)->GetPosition(jd);
        const Vector3D charon = Body(92)->GetPosition(jd);
        // Both places count from the common centre, with Charon about 8.58 times as far out on the
        // other side. The seven days of the loop are more than one period.
        EXPECT_EQ(pluto * (17466.3345384 / 2035.9818396), -charon);
    }
}

TEST(SolarSystem, RotationPeriods) {
    const struct {
        int id;
        double days;
    } periods[] = {{0, 25.049999237060547},  {1, 58.64622519906117},   {2, 243.01848398589195},
                   {3, 0.9972695583333334},  {4, 1.0259567564962235},  {5, 0.4135380208333333},
                   {6, 0.44400925916666667}, {7, 0.7183333333333333},  {8, 0.67125},
                   {9, 6.387206077575684},   {31, 27.321661714242335}, {41, 0.31891015360630887},
                   {51, 16.689017974837274}, {71, 13.46323198077666}};
    // EXPECT_DOUBLE_EQ allows only four units in the last place, so the table has to carry the
    // full digits of the periods.
    for (const auto& p : periods) EXPECT_DOUBLE_EQ(Body(p.id)->RotationPeriod(), p.days) << p.id;
}

TEST(SolarSystem, EveryBodyCanBeMadeAnewOnAnotherThread) {
    std::map<int, Vector3D> elsewhere;
    // The thread is joined at once, so the map is read only after the writing has ended and needs
    // no lock.
    std::thread([&elsewhere] {
        for (int id : kAll) elsewhere[id] = AlternativeBodies::Create(id)->GetPosition(2455198);
    }).join();
    for (int id : kAll) {
        // A negative parent number means that there is none, as for the root of the system.
        const BodyPtr parent = SolarSystem::ParentOf(id) < 0 ? nullptr : Body(SolarSystem::ParentOf(id));
        const BodyPtr fresh = SolarSystem::Create(id, parent);
        EXPECT_NE(fresh, Body(id));
        // Positions must agree to the last digit, so making a body may not depend on the thread or
        // on what was asked before.
        EXPECT_EQ(fresh->GetPosition(2455198), Body(id)->GetPosition(2455198)) << id;
        EXPECT_EQ(elsewhere[id], Body(id)->GetPosition(2455198)) << id;
    }
    // An unknown number gives null from both functions, even with a valid parent.
    EXPECT_EQ(SolarSystem::Create(10, Body(0)), nullptr);
    EXPECT_EQ(SolarSystem::Shared(10), nullptr);
}

}  // namespace
}  // namespace Tovu::Astronomy
