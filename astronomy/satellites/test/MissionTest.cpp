#include <gtest/gtest.h>

#include <cmath>

#include "astronomy/mechanics/bodies/OrbitCache.h"
#include "astronomy/mechanics/bodies/SolarSystem.h"
#include "astronomy/satellites/missions/LibrationLegs.h"
#include "astronomy/satellites/missions/SurfaceLegs.h"

namespace Tovu::Astronomy::Missions {
namespace {

using MathLib::Vector3D;

constexpr double Start = 2460000.5;

// The Earth and the Moon with their caches.
class Mission : public testing::Test {
protected:
    BodyPtr sun = PrimaryPlanets::CreateSun();
    BodyPtr earth = PrimaryPlanets::CreateEarth(sun);
    BodyPtr moon = PrimaryPlanets::CreateMoon();
    std::shared_ptr<OrbitCache> earthCache = OrbitCache::Create(earth, {}, false, 1);
    std::shared_ptr<OrbitCache> moonCache = OrbitCache::Create(
        moon, [this](double jd) { return earthCache->GetRealPositionFromCache(jd); }, false, 1);

    // No leap in an instant that lies about a date, beyond what its speed explains.
    static void ExpectSmooth(const IBodyMath& leg, double jd) {
        constexpr double instant = 1e-7;
        EXPECT_LT(Vector3D::Distance(leg.GetPosition(jd - instant), leg.GetPosition(jd + instant)), 1e-3) << jd;
    }
};

TEST_F(Mission, ALaunchLeadsFromTheGroundToTheMoon) {
    const SurfacePoint cape{-80.6, 28.5, 1};
    const double merge = Start + 3;
    const Vector3D ground = Direction(cape, *earth, Start);
    const std::shared_ptr<LaunchBodyMath> legs[] = {
        LaunchBodyMath::ByInclination(earth, moon, cape, 32, Start, merge),
        LaunchBodyMath::Toward(earth, moon, cape, {0, 1, 0}, Start, merge),
    };
    for (const auto& leg : legs) {
        EXPECT_LT(Vector3D::Distance(leg->GetPosition(Start - 1), ground), 1e-12);
        ExpectSmooth(*leg, Start);
        ExpectSmooth(*leg, merge);
        EXPECT_LT(Vector3D::Distance(leg->GetPosition(merge + 1), Relative(*moon, *earth, merge + 1)), 1e-9);
        for (double jd = Start; jd < merge; jd += 0.01) EXPECT_GT(leg->GetPosition(jd).Magnitude(), 0.9999);
        EXPECT_EQ(leg->MinValidDate(), Start);
    }
    // Along the inclination's plane until the leg turns to the Moon's.
    const Vector3D pole = LocalRotation(*earth, Start) * Vector3D::up;
    const Vector3D early = Vector3D::Cross(legs[0]->GetPosition(Start + 0.001), legs[0]->GetPosition(Start + 0.01));
    EXPECT_NEAR(Vector3D::Angle(-early, pole) * 180 / M_PI, 32, 1);
}

TEST_F(Mission, WithoutATargetALaunchStaysInTheLowOrbit) {
    const auto leg = LaunchBodyMath::Along(earth, {0, 10, 1}, {1, 0, 0}, {0, 1, 0}, Start, Start + 0.2);
    ExpectSmooth(*leg, Start + 0.2);
    EXPECT_NEAR(leg->GetPosition(Start + 0.5).Magnitude(), 1.03, 1e-9);
    EXPECT_NEAR(leg->OrbitPeriod(Start), 0.06, 1e-12);
    const Vector3D flight = leg->GetPosition(Start + 0.2 + 1e-6) - leg->GetPosition(Start + 0.2 - 1e-6);
    EXPECT_LT(Vector3D::Angle(flight, {1, 0, 0}), 0.01);
}

TEST_F(Mission, ALandingComesFromAnOrbitToTheGround) {
    const SurfacePoint steppe{67, 47, 1};
    const double finish = Start + 3;
    const auto leg = LandingBodyMath::ToGround(earth, moon, steppe, Start, finish);
    EXPECT_LT(Vector3D::Distance(leg->GetPosition(Start), Relative(*moon, *earth, Start)), 1e-9);
    ExpectSmooth(*leg, finish);
    EXPECT_LT(Vector3D::Distance(leg->GetPosition(finish + 1), Direction(steppe, *earth, finish)), 1e-12);
    EXPECT_EQ(leg->MaxValidDate(), finish);

    const auto low = LandingBodyMath::Along(earth, steppe, {1, 0, 0}, Start, Start + 0.1);
    EXPECT_NEAR(low->GetPosition(Start).Magnitude(), 1.03, 1e-9);
    ExpectSmooth(*low, Start + 0.1);
}

TEST_F(Mission, TheSweepTakesTheNearestNumberOfTurns) {
    const Vector3D x{1, 0, 0}, y{0, 1, 0}, axis{0, 0, 1};
    EXPECT_NEAR(SweepAngle(x, x, axis, 0.6 * 2 * M_PI, 1), 2 * M_PI, 1e-12);
    EXPECT_NEAR(SweepAngle(x, x, axis, 3, 1), 0, 1e-12);
    EXPECT_NEAR(SweepAngle(y, x, axis, 0, 1), 1.5 * M_PI, 1e-12);
}

TEST_F(Mission, LibrationPointsKeepTheirDistance) {
    const double ratio = LagrangeBodyMath::EarthToSunMassRatio, distance = earth->GetPosition(Start).Magnitude();
    const auto at = [&](int number) { return LagrangeBodyMath(earth, ratio, number).GetPosition(Start); };
    EXPECT_NEAR(at(1).Magnitude() / distance, 0.9900, 1e-4);
    EXPECT_NEAR(at(2).Magnitude() / distance, 1.0100, 1e-4);
    EXPECT_NEAR(Vector3D::Angle(at(3), at(1)), M_PI, 1e-6);
    EXPECT_LT(Vector3D::Distance(at(0), earth->GetPosition(Start)), 0.2);

    const HaloBodyMath halo(earth, Start, 1.01, 100, -180, 0);
    EXPECT_EQ(halo.OrbitPeriod(Start), 180);
    for (const double jd : {Start, Start + 45, Start + 100}) {
        const Vector3D center = earth->GetPosition(jd) * 0.01, aside = halo.GetPosition(jd) - center;
        EXPECT_NEAR(aside.Magnitude(), 100, 1e-6);
        EXPECT_NEAR(Vector3D::Dot(aside, center.Normalized()), 0, 1e-6);
    }
}

}  // namespace
}  // namespace Tovu::Astronomy::Missions
