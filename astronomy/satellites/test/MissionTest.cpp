/*
 * Checks the legs of space flights: launches, landings, transfers, curves through given states,
 * orbits from elements and libration points. A leg gives a position for a Julian date, relative to
 * its central body and in Earth radii; a cache adds the place of that body, so that a journey can
 * be seen from the Sun. The tests ask that a leg starts and ends where it should, joins its
 * neighbours without a leap and keeps its shape in between. Expected places come from the bodies
 * themselves or from short sums.
 */
#include <fmt/format.h>
#include <gtest/gtest.h>

#include <cmath>

#include "astronomy/mechanics/bodies/BodyMath.h"
#include "astronomy/mechanics/bodies/OrbitCache.h"
#include "astronomy/mechanics/bodies/SolarSystem.h"
#include "astronomy/mechanics/bodies/StationaryBodyMath.h"
#include "astronomy/mechanics/time/AstroConstants.h"
#include "astronomy/satellites/elements/SatelliteBodyMath.h"
#include "astronomy/satellites/missions/CurveLegs.h"
#include "astronomy/satellites/missions/ElementLegs.h"
#include "astronomy/satellites/missions/LibrationLegs.h"
#include "astronomy/satellites/missions/SurfaceLegs.h"
#include "astronomy/satellites/missions/TransferLegs.h"

namespace Tovu::Astronomy::Missions {
namespace {

using MathLib::Vector3D;

constexpr double Start = 2460000.5;

// The Earth and the Moon with their caches.
class Mission : public testing::Test {
protected:
    // Members are built in the order they stand in: the Earth needs the Sun, and the caches need
    // their bodies.
    BodyPtr sun = PrimaryPlanets::CreateSun();
    BodyPtr earth = PrimaryPlanets::CreateEarth(sun);
    BodyPtr moon = PrimaryPlanets::CreateMoon();
    std::shared_ptr<OrbitCache> earthCache = OrbitCache::Create(earth, {}, false, 1);
    // The Moon's own place is relative to the Earth, so its cache adds that of the Earth. The
    // function holds the fixture by pointer and must not be called after the test is over.
    std::shared_ptr<OrbitCache> moonCache = OrbitCache::Create(
        moon, [this](double jd) { return earthCache->GetRealPositionFromCache(jd); }, false, 1);

    // Something that stands on the Earth, and the cache that keeps it.
    std::pair<BodyPtr, std::shared_ptr<OrbitCache>> Tower(const SurfacePoint& at) const {
        const BodyPtr tower = std::make_shared<StationaryBodyMath>(earth, at.latitude, at.longitude, at.radius);
        return {tower, OrbitCache::Create(
                           tower, [this](double jd) { return earthCache->GetRealPositionFromCache(jd); }, true, 0)};
    }

    // No leap in an instant that lies about a date, beyond what its speed explains.
    static void ExpectSmooth(const IBodyMath& leg, double jd) {
        // The two dates are 0.017 s apart. At 11 km/s that is 0.2 km, far below the limit of 0.001
        // Earth radii, or 6.4 km, so speed alone does not fail the check.
        constexpr double instant = 1e-7;
        EXPECT_LT(Vector3D::Distance(leg.GetPosition(jd - instant), leg.GetPosition(jd + instant)), 1e-3) << jd;
    }
};

TEST_F(Mission, ALaunchLeadsFromTheGroundToTheMoon) {
    // Longitude comes first, then latitude, both in degrees; the radius is in units of the
    // Earth's.
    const SurfacePoint cape{-80.6, 28.5, 1};
    const double merge = Start + 3;
    const Vector3D ground = Direction(cape, *earth, Start);
    const auto [tower, towerCache] = Tower(cape);
    // 32 and 148 degrees are the same tilt flown with and against the Earth's turning. An
    // inclination below the latitude of 28.5 could not be reached straight from this place.
    const std::shared_ptr<LaunchBodyMath> legs[] = {
        LaunchBodyMath::ByInclination(earth, moon, cape, 32, Start, merge),
        LaunchBodyMath::ByInclination(earth, moon, cape, 148, Start, merge),
        LaunchBodyMath::Toward(earth, moon, cape, {0, 1, 0}, Start, merge),
        LaunchBodyMath::FromBody(earth, tower, moon, Start, merge),
    };
    for (const auto& leg : legs) {
        // Before the launch the leg rests where the place is at Start; it does not turn with the
        // Earth.
        EXPECT_LT(Vector3D::Distance(leg->GetPosition(Start - 1), ground), 1e-9);
        ExpectSmooth(*leg, Start);
        ExpectSmooth(*leg, merge);
        EXPECT_LT(Vector3D::Distance(leg->GetPosition(merge + 1), Relative(*moon, *earth, merge + 1)), 1e-9);
        // The way may not cut through the Earth; the missing 0.0001 is a margin of 0.6 km.
        for (double jd = Start; jd < merge; jd += 0.01) EXPECT_GT(leg->GetPosition(jd).Magnitude(), 0.9999);
        EXPECT_EQ(leg->MinValidDate(), Start);
    }
    // Along the inclination's plane until the leg turns to the Moon's.
    const Vector3D pole = LocalRotation(*earth, Start) * Vector3D::up;
    for (const auto& [leg, inclination] : {std::pair{legs[0], 32}, {legs[1], 148}}) {
        // The cross product of two early places stands upright on the plane of flight. In these
        // axes it points south for a flight to the east, hence the minus sign below. An angle over
        // 90 degrees is then a flight to the west, so 32 and 148 can be told apart.
        const Vector3D early = Vector3D::Cross(leg->GetPosition(Start + 0.001), leg->GetPosition(Start + 0.01));
        EXPECT_NEAR(Vector3D::Angle(-early, pole) * 180 / M_PI, inclination, 1);
    }
}

TEST_F(Mission, WithoutATargetALaunchStaysInTheLowOrbit) {
    const auto leg = LaunchBodyMath::Along(earth, {0, 10, 1}, {1, 0, 0}, {0, 1, 0}, Start, Start + 0.2);
    ExpectSmooth(*leg, Start + 0.2);
    // After the end of the leg the circle goes on, at 1.03 radii with a period of 0.06 days, or 86
    // minutes.
    EXPECT_NEAR(leg->GetPosition(Start + 0.5).Magnitude(), 1.03, 1e-9);
    EXPECT_NEAR(leg->OrbitPeriod(Start), 0.06, 1e-12);
    // The direction of flight at the end, from one place just before it and one just after: it has
    // to be the one that was asked for.
    const Vector3D flight = leg->GetPosition(Start + 0.2 + 1e-6) - leg->GetPosition(Start + 0.2 - 1e-6);
    EXPECT_LT(Vector3D::Angle(flight, {1, 0, 0}), 0.01);
}

TEST_F(Mission, ALaunchCanBeLedIntoThePlaneOfAnotherBody) {
    // The normal of the Moon's plane, from two places 0.1 days apart. The leg's normal below is
    // taken in the same order, so the handedness of the axes cancels out.
    const Vector3D ofMoon =
        Vector3D::Cross(Relative(*moon, *earth, Start), Relative(*moon, *earth, Start + 0.1)).Normalized();
    for (const double side : {1, -1}) {  // with the Moon, and against it
        const auto leg = LaunchBodyMath::Along(earth, {0, 10, 1}, {1, 0, 0}, {0, side, 0}, Start, Start + 0.2);
        // The launch has its own plane until this call. The places are read after it, and at dates
        // past the end of the leg, where the turn into the new plane has to be complete.
        leg->SetAxisCorrection(*moon);
        const Vector3D normal = Vector3D::Cross(leg->GetPosition(Start + 0.3), leg->GetPosition(Start + 0.301));
        EXPECT_LT(Vector3D::Angle(normal, ofMoon * side), 1e-3) << side;
    }
}

TEST_F(Mission, ALandingComesFromAnOrbitToTheGround) {
    const SurfacePoint steppe{67, 47, 1};
    const double finish = Start + 3;
    const auto [tower, towerCache] = Tower(steppe);
    for (const auto& leg : {LandingBodyMath::ToGround(earth, moon, steppe, Start, finish),
                            LandingBodyMath::ToBody(earth, moon, tower, Start, finish)}) {
        // It leaves the Moon as that goes on.
        for (const double jd : {Start, Start + 0.001}) {
            // A leg that left with another speed would drift off in these 86 seconds; 0.0001 radii
            // are 0.6 km.
            EXPECT_LT(Vector3D::Distance(leg->GetPosition(jd), Relative(*moon, *earth, jd)), 1e-4);
        }
        ExpectSmooth(*leg, finish);
        // After the touchdown the leg stays at the direction of that moment, just as a launch
        // rests before its start.
        EXPECT_LT(Vector3D::Distance(leg->GetPosition(finish + 1), Direction(steppe, *earth, finish)), 1e-9);
        EXPECT_EQ(leg->MaxValidDate(), finish);
    }

    const auto low = LandingBodyMath::Along(earth, steppe, {1, 0, 0}, Start, Start + 0.1);
    EXPECT_NEAR(low->GetPosition(Start).Magnitude(), 1.03, 1e-9);
    ExpectSmooth(*low, Start + 0.1);
}

// The whole way, as one sees it from the Sun: launch, cruise, a low orbit of the Moon, and down.
TEST_F(Mission, LeadsFromTheCapeToTheSeaOfTranquillity) {
    const double departure = Start + 0.1, arrival = Start + 3, descent = Start + 4, touchdown = descent + 0.1;
    const auto about = [](const std::shared_ptr<OrbitCache>& parent) {
        // The reference leads to the fixture's own pointer, not to a copy, so the function may
        // outlive this call but not the test.
        return [&parent](double jd) { return parent->GetRealPositionFromCache(jd); };
    };
    // The radius is that of the Moon in Earth radii, 1737.4 / 6378.137 = 0.272, since the landing
    // is counted from the Moon's centre.
    const SurfacePoint cape{-80.6, 28.5, 1}, sea{23.5, 0.7, 1737.4 / AstroConstants::EarthRadiusKM};
    const auto launch =
        LaunchBodyMath::Along(earth, cape, Relative(*moon, *earth, arrival), {0, 1, 0}, Start, departure);
    const auto launchCache = OrbitCache::Create(launch, about(earthCache), false, 1);
    // 1850 km from the centre is 113 km above the ground, and 0.0827 days are 119 minutes.
    const auto circle = std::make_shared<Planets::Theory::EllipticalOrbit>(1850, 0, 5, 0, 0, 0, 0.0827, Start);
    const BodyPtr orbiter = std::make_shared<BodyMath>(circle, nullptr, BodyMath::EquatorFrame(), moon);
    const auto orbiterCache = OrbitCache::Create(orbiter, about(moonCache), false, 1);
    // The cruise takes over place and speed from the launch and hands both to the orbiter. Both
    // states are relative to the Earth, although the orbiter circles the Moon.
    const ApolloTwoPointBodyMath cruise(State::Leaving(*launch, *earth, departure),
                                        State::Joining(*orbiter, *earth, arrival), departure, arrival, 0.5);
    const auto landing = LandingBodyMath::ToGround(moon, orbiter, sea, descent, touchdown);

    // The places have different centres, so each branch adds its own: the Earth for the cruise,
    // the Moon for the landing. A date on a joint belongs to the later leg.
    const auto placeAt = [&](double jd) {
        if (jd < departure) return launchCache->GetRealPositionFromCache(jd);
        if (jd < arrival) return earthCache->GetRealPositionFromCache(jd) + cruise.GetPosition(jd);
        if (jd < descent) return orbiterCache->GetRealPositionFromCache(jd);
        return moonCache->GetRealPositionFromCache(jd) + landing->GetPosition(jd);
    };
    double fastest = 0;
    constexpr double minute = 1 / 1440.0;
    for (double jd = Start; jd < touchdown + 0.1; jd += minute) {
        // Steps of one minute run over all joints, so a gap between two legs shows up as a speed.
        // The limit of 45 km/s allows 2700 km a minute, about 0.42 Earth radii.
        fastest = std::max(fastest, Vector3D::Distance(placeAt(jd), placeAt(jd + minute)));
    }
    EXPECT_LT(fastest * AstroConstants::EarthRadiusKM / 60, 45);  // km/s, of which the Earth has 30
    EXPECT_LT(Vector3D::Distance(landing->GetPosition(touchdown), Direction(sea, *moon, touchdown) * sea.radius), 1e-9);
}

TEST_F(Mission, TheSweepTakesTheNearestNumberOfTurns) {
    const Vector3D x{1, 0, 0}, y{0, 1, 0}, axis{0, 0, 1};
    // From x to x any whole number of turns fits. A guess of 0.6 turns is nearer to one turn than
    // to none; 3 in the next line is less than half a turn and gives none.
    EXPECT_NEAR(SweepAngle(x, x, axis, 0.6 * 2 * M_PI, 1), 2 * M_PI, 1e-12);
    EXPECT_NEAR(SweepAngle(x, x, axis, 3, 1), 0, 1e-12);
    // A quarter turn back would be nearer to the guess of 0, but the sweep does not go backwards:
    // it takes three quarters forward.
    EXPECT_NEAR(SweepAngle(y, x, axis, 0, 1), 1.5 * M_PI, 1e-12);
}

TEST_F(Mission, LibrationPointsKeepTheirDistance) {
    const double ratio = LagrangeBodyMath::EarthToSunMassRatio, distance = earth->GetPosition(Start).Magnitude();
    const auto at = [&](int number) { return LagrangeBodyMath(earth, ratio, number).GetPosition(Start); };
    // The near points lie about the cube root of a third of the mass ratio away from the Earth:
    // with 3e-6 that is 0.01 of the distance to the Sun, on either side.
    EXPECT_NEAR(at(1).Magnitude() / distance, 0.9900, 1e-4);
    EXPECT_NEAR(at(2).Magnitude() / distance, 1.0100, 1e-4);
    EXPECT_NEAR(Vector3D::Angle(at(3), at(1)), M_PI, 1e-6);
    EXPECT_LT(Vector3D::Distance(at(0), earth->GetPosition(Start)), 0.2);
    // About both near points a ship swings away from the Earth first.
    for (const auto& [number, outward] : {std::pair{1, -25}, {2, 25}}) {
        const LagrangeBodyMath point(earth, ratio, number);
        // The swing along the line to the Sun is half of 50, the one across it 50: together
        // sqrt(25² + 50²) = 55.9. The sign of the first changes with the point, as the Earth lies
        // on the other side.
        const Vector3D swing = point.LissajousDeviation(Start, Start, 180, 50, 0, 1, 1, 0.5);
        EXPECT_NEAR(Vector3D::Dot(swing, earth->GetPosition(Start).Normalized()), outward, 1e-9);
        EXPECT_NEAR(swing.Magnitude(), 50 * std::sqrt(1.25), 1e-9);
    }

    // The period is negative here, yet OrbitPeriod gives its size, 180.
    const HaloBodyMath halo(earth, Start, 1.01, 100, -180, 0);
    EXPECT_EQ(halo.OrbitPeriod(Start), 180);
    for (const double jd : {Start, Start + 45, Start + 100}) {
        // Places are relative to the Earth, so 1.01 of its distance from the Sun leaves 0.01 as
        // the centre. The ship circles it at 100 radii, upright to the line from the Sun.
        const Vector3D center = earth->GetPosition(jd) * 0.01, aside = halo.GetPosition(jd) - center;
        EXPECT_NEAR(aside.Magnitude(), 100, 1e-6);
        EXPECT_NEAR(Vector3D::Dot(aside, center.Normalized()), 0, 1e-6);
    }
}

TEST(Transfer, AnEllipseHoldsBothPointsAtTheirDates) {
    const Vector3D apsis{10, 1, 0}, point{-12, -1, 20};
    // With -5 the second point is passed before the first; the leg has to hold it at the earlier
    // date without turning round.
    for (const double days : {5, -5}) {
        const TwoPointEllipseBodyMath leg(apsis, point, Start, Start + days);
        EXPECT_LT(Vector3D::Distance(leg.GetPosition(Start), apsis), 1e-9);
        EXPECT_LT(Vector3D::Distance(leg.GetPosition(Start + days), point), 1e-9) << days;
        // A whole period later the leg is back, so the ellipse is closed and its period fits its
        // motion.
        EXPECT_LT(Vector3D::Distance(leg.GetPosition(Start + leg.OrbitPeriod(0)), apsis), 1e-6);
        EXPECT_LT(Vector3D::Cross(apsis, leg.GetPosition(Start + 0.1)).y, 0) << days;  // always the same way round
    }
    const TwoPointCircleBodyMath circle(apsis, point, {0, 0.1, -2}, {1, 0, 1}, Start, Start + 30);
    EXPECT_LT(Vector3D::Distance(circle.GetPosition(Start), apsis), 1e-9);
    EXPECT_LT(Vector3D::Distance(circle.GetPosition(Start + 30), point), 1e-9);
}

TEST_F(Mission, ATransferJoinsBothOrbits) {
    const auto satellite = [](const char* line2) {
        return std::make_shared<SatelliteBodyMath>(
            Satellites::Orbit(
                {"Sample", "1 00001U 23001A   23056.00000000  .00000000  00000-0  00000-0 0  9990", line2}),
            30);
    };
    const BodyPtr low = satellite("2 00001  51.6000 100.0000 0010000  50.0000  10.0000 15.50000000000010");
    // The digits of the eccentricity have no decimal point: 7300000 is 0.73, a long ellipse with
    // 2.27 turns a day.
    const BodyPtr transfer = satellite("2 00001  28.0000 100.0000 7300000 178.0000  10.0000  2.27000000000010");
    const auto fromSun = [this](double jd) { return earthCache->GetRealPositionFromCache(jd); };
    const auto lowCache = OrbitCache::Create(low, fromSun, false, 0);
    const auto transferCache = OrbitCache::Create(transfer, fromSun, false, 0);
    for (const BodyPtr& next : {moon, transfer}) {
        const double finish = Start + 3;
        const MergeEllipseBodyMath leg(earth, low, next, Start, finish);
        ExpectSmooth(leg, Start);
        ExpectSmooth(leg, finish);
        EXPECT_LT(Vector3D::Distance(leg.GetPosition(Start), Relative(*low, *earth, Start)), 1e-6);
        // The period changes along the leg, from that of the first orbit to that of the next one.
        EXPECT_EQ(leg.OrbitPeriod(Start), low->OrbitPeriod(Start));
        EXPECT_EQ(leg.OrbitPeriod(finish), next->OrbitPeriod(finish));
        EXPECT_GT(leg.OrbitPeriod(Start + 1), 0);
        // Both sides of the joint rise, or both fall.
        const auto height = [&](double jd) { return leg.GetPosition(jd).Magnitude(); };
        // A bounce would pass ExpectSmooth, since the place itself does not leap. The product of
        // both changes of height is positive when they have the same sign.
        EXPECT_GT((height(finish) - height(finish - 0.001)) * (height(finish + 0.001) - height(finish)), 0);
    }
}

constexpr double Days = 4;
// Places in Earth radii, speeds in Earth radii per day.
const State From{{1, 2, 3}, {10, 0, 1}}, To{{-20, 5, 8}, {0, -10, 1}};

// Both ends with their speeds.
void ExpectEnds(const IBodyMath& leg) {
    constexpr double moment = 1e-6;
    const auto speed = [&](double jd) { return (leg.GetPosition(jd + moment) - leg.GetPosition(jd)) / moment; };
    EXPECT_LT(Vector3D::Distance(leg.GetPosition(Start), From.position), 1e-9);
    EXPECT_LT(Vector3D::Distance(leg.GetPosition(Start + Days), To.position), 1e-9);
    EXPECT_LT(Vector3D::Distance(speed(Start), From.velocity), 0.02);
    // Measured from one moment before the end up to the end, so nothing past the leg is asked for.
    EXPECT_LT(Vector3D::Distance(speed(Start + Days - moment), To.velocity), 0.02);
}

TEST(Curve, HasBothStatesAtItsEnds) {
    const double finish = Start + Days;
    TwoPointSplineBodyMath spline(From, To, Start, finish);
    ExpectEnds(spline);
    const Vector3D way = spline.GetPosition(Start + 1);
    // The function replaces the distance from the centre and leaves the direction as it was.
    spline.GetAltitude = [](double) { return 7.0; };
    EXPECT_LT(Vector3D::Distance(spline.GetPosition(Start + 1), way.Normalized() * 7), 1e-9);

    for (const double geometry : {0.5, 0.8, 1.2}) {
        const ApolloTwoPointBodyMath apollo(From, To, Start, finish, geometry);
        ExpectEnds(apollo);
        EXPECT_EQ(Vector3D::Distance(apollo.GetPosition(Start - 1), From.position), 0);
    }
    BezierBodyMath bezier(From, To, Start, finish, 0.3, 0.3);
    const auto expectArrival = [&](const Vector3D& direction) {
        EXPECT_LT(Vector3D::Distance(bezier.GetPosition(Start), From.position), 1e-9);
        EXPECT_LT(Vector3D::Distance(bezier.GetPosition(finish), To.position), 1e-9);
        // The last piece of the way, 0.9 s long, gives the direction of arrival. Its length is not
        // compared, so the speed itself may differ.
        EXPECT_LT(Vector3D::Angle(To.position - bezier.GetPosition(finish - 1e-5), direction), 1e-4);
    };
    expectArrival(To.velocity);
    bezier.SetLanding(2);
    // A landing speed of 2 bends the arrival towards the centre: it is taken off along the outward
    // direction of the end.
    expectArrival(To.velocity - To.position.Normalized() * 2);
}

TEST(Curve, LeadsThroughManyStates) {
    const State middle{{5, 5, 5}, {-1, 2, 0}};
    const auto leg =
        std::make_shared<SplineBodyMath>(std::vector{From, middle, To}, std::vector{Start, Start + 1, Start + Days});
    ExpectEnds(*leg);
    EXPECT_LT(Vector3D::Distance(leg->GetPosition(Start + 1), middle.position), 1e-9);

    const auto cache = OrbitCache::Create(
        leg,
        [](double) {
            return Vector3D{100, 0, 0};
        },
        false, 0);
    // These are places with the parent's 100 included: without it the start is {1, 3, 3}, one off
    // the leg's {1, 2, 3}. Each correction fades within one day of its end, so the place at Start
    // + 2 must not change at all.
    const Vector3D start{101, 3, 3}, end{81, 4, 8}, untouched = leg->GetPosition(Start + 2);
    for (int i = 0; i < 2; ++i) {  // done twice it is as good as once
        leg->StartCorrection(start, Start, 1);
        leg->FinishCorrection(end, Start + Days, 1);
        EXPECT_LT(Vector3D::Distance(cache->GetRealPositionFromCache(Start), start), 1e-9);
        EXPECT_LT(Vector3D::Distance(cache->GetRealPositionFromCache(Start + Days), end), 1e-9);
        EXPECT_EQ(Vector3D::Distance(leg->GetPosition(Start + 2), untouched), 0);
    }
}

TEST(Curve, ReadsRecordsOfBytes) {
    // Halfway the numbers 4, 5, 6 and 6, 9, 12 meet at 5, 7, 9, while the equal 1, 2, 3 cancel
    // out. The third becomes y, and half a turn changes the sign of the others: {-5, 9, -7}. The
    // period is likewise halfway between 3 and 5.
    std::vector<double> values{Start, 3, 0, 0, 0, 0, 0, 0, 1, 2, 3, 4, 5, 6};
    for (const double v : {Start + 2, 5.0, 0.0, 0.0, 0.0, 0.0, 0.0, 0.0, 1.0, 2.0, 3.0, 6.0, 9.0, 12.0, M_PI, 42.0}) {
        values.push_back(v);
    }
    const auto bytes = std::as_bytes(std::span(values));
    const SplineBodyMath leg(bytes);
    EXPECT_LT(Vector3D::Distance(leg.GetPosition(Start + 1), {-5, 9, -7}), 1e-9);
    EXPECT_EQ(leg.OrbitSize(0), 42);
    EXPECT_EQ(leg.OrbitPeriod(Start + 1), 4);
    // 20 bytes end in the middle of a number, 80 are whole numbers but too few.
    EXPECT_THROW(SplineBodyMath(bytes.first(20)), std::invalid_argument);
    EXPECT_THROW(SplineBodyMath(bytes.first(80)), std::invalid_argument);
}

std::string ElementLine(double epoch, double e, double inclination, double anomaly, double axis, double period) {
    // Values sit at fixed columns, and the commas fill the rest. Each value is padded to the width
    // it replaces; a longer one would push all later columns out of place.
    std::string line(337, ',');
    const auto put = [&](std::size_t start, std::size_t length, double value) {
        line.replace(start, length, fmt::format("{:>{}.12E}", value, length));
    };
    line.replace(0, 17, fmt::format("{:17.9f}", epoch));
    put(51, 22, e);
    put(99, 22, inclination);
    put(123, 22, 40);
    put(147, 22, 50);
    put(219, 22, anomaly);
    put(267, 22, axis);
    put(315, 22, period);
    return line;
}

TEST(Elements, LeadFromOrbitToOrbit) {
    const MultiEllipseBodyMath leg({ElementLine(Start, 0.2, 10, 0, 1, 365),
                                    ElementLine(Start + 100, 0.3, 12, 90, 1.2, 480),
                                    ElementLine(Start + 200, 1.5, 12, -400, -1.2, 480)});
    // Neighbouring orbits differ in shape, so without a blend between them the place would leap at
    // their epochs. The last one is a hyperbola with a negative axis, met while still on its way
    // in.
    for (const double epoch : {Start, Start + 100, Start + 200}) {
        const Vector3D before = leg.GetPosition(epoch - 1e-6), after = leg.GetPosition(epoch + 1e-6);
        EXPECT_TRUE(std::isfinite(before.Magnitude()));  // also on the way in on a hyperbola
        EXPECT_LT(Vector3D::Distance(before, after), 0.01);
    }
    // Anomaly 0 is the nearest point: 1 * (1 - 0.2) = 0.8 astronomical units.
    EXPECT_NEAR(leg.GetPosition(Start).Magnitude(), 0.8 * AstroConstants::AU, 1e-3);
    const MultiEllipseBodyMath first({ElementLine(Start, 0.2, 10, 0, 1, 365)});
    // Before the first epoch there is nothing to blend with, so the first orbit holds exactly.
    EXPECT_EQ(Vector3D::Distance(leg.GetPosition(Start - 50), first.GetPosition(Start - 50)), 0);
    EXPECT_EQ(leg.OrbitPeriod(Start + 50), 365);
    // An epoch belongs to the orbit that begins there, not to the one before.
    EXPECT_EQ(leg.OrbitPeriod(Start + 100), 480);
    EXPECT_EQ(leg.MaxEccentricity(), 1.5);
    EXPECT_THROW(MultiEllipseBodyMath({std::string(336, ' ')}), std::invalid_argument);
    // This line is long enough but holds no numbers; the one above is a character short.
    EXPECT_THROW(MultiEllipseBodyMath({std::string(337, ' ')}), std::invalid_argument);
}

TEST(Elements, FollowFunctionsOfTheDate) {
    const Planets::Theory::EllipticalOrbit orbit(7000, 0, 0, 0, 0, 0, 2, Start);
    DynamicEllipseBodyMath leg(orbit, BodyMath::EclipticFrame());
    // The result is the turn nearest to the end. With 2 days a turn, 0.9 is nearest to 0, 8.9 to 8
    // and 9.1 to 10.
    EXPECT_EQ(leg.CalculateDynamicPeriods(Start, Start + 0.9), Start);
    EXPECT_EQ(leg.CalculateDynamicPeriods(Start, Start + 8.9), Start + 8);
    EXPECT_EQ(leg.CalculateDynamicPeriods(Start, Start + 9.1), Start + 10);
    // The epochs belong to the old constant period and have to go before new ones are read from
    // the list.
    leg.Epochs.clear();
    leg.GetPericenter = [](double jd) { return 7000 * (1 + (jd - Start) / 10); };
    leg.CalculateDynamicPeriods(Start, Start + 20);
    // The second turn begins after 2 days, when the orbit has grown by 1.2. By Kepler's third law
    // its period grows by 1.2 to the power of 1.5, from 2 to 2.63 days.
    EXPECT_NEAR(leg.Epochs.at(2) - leg.Epochs.at(1), 2 * std::pow(1.2, 1.5), 1e-9);
    EXPECT_NEAR(leg.GetPosition(Start + 5).Magnitude(), 10500 / AstroConstants::EarthRadiusKM, 1e-9);
    leg.GetInclination = [](double) { return 90.0; };
    // Tilted by 90 degrees the orbit stands upright on the x axis. Up is y in these axes, so
    // nothing is left in z.
    EXPECT_NEAR(std::abs(leg.GetPosition(Start + 0.5).z), 0, 1e-9);
}

}  // namespace
}  // namespace Tovu::Astronomy::Missions
