/*
 * Checks the theories of the moons from several independent sides. Places at J2000 are compared
 * with sums made elsewhere, and periods, distances and the shape of ellipses must fit what the
 * orbits say of themselves. The remaining tests use knowledge from outside the theories:
 * companions on the same orbit, measured meridians and an ellipse from a spacecraft. Those that
 * read a place from SolarSystem reverse its x before they compare it with an orbit.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <memory>
#include <vector>

#include "astronomy/mechanics/bodies/SolarSystem.h"
#include "astronomy/mechanics/orbits/HTC20Orbit.h"
#include "astronomy/mechanics/orbits/JupiterMoonsOrbit.h"
#include "astronomy/mechanics/orbits/MarsMoonsOrbit.h"
#include "astronomy/mechanics/orbits/SaturnMoonsOrbit.h"
#include "astronomy/mechanics/orbits/TritonOrbit.h"
#include "astronomy/mechanics/orbits/UranusMoonsOrbit.h"
#include "astronomy/mechanics/rotation/IAURotation.h"
#include "astronomy/mechanics/time/AstroConstants.h"
#include "mathlib/MathEx.h"

namespace Tovu::Astronomy::Planets::Theory {
namespace {

using MathLib::QuaternionD;
using MathLib::Vector3D;

struct Case {
    const char* name;
    std::shared_ptr<Orbit> orbit;
    Vector3D atJ2000;  // km, summed independently from the published formulas
};

TEST(MoonOrbits, AgreeWithIndependentSumsAtJ2000) {
    const Case cases[] = {
        {"Io", std::make_shared<JupiterMoonsOrbit>(JupiterMoonsOrbit::Io), {321012.2, 197.2, -271026.1}},
        {"Europa", std::make_shared<JupiterMoonsOrbit>(JupiterMoonsOrbit::Europa), {-384767.5, 2994.6, 541906.8}},
        {"Ganymede", std::make_shared<JupiterMoonsOrbit>(JupiterMoonsOrbit::Ganymede), {-500962.6, 2022.3, 945443.5}},
        {"Callisto",
         std::make_shared<JupiterMoonsOrbit>(JupiterMoonsOrbit::Callisto),
         {-399637.3, -6356.0, -1838210.2}},
        {"Mimas", std::make_shared<SaturnMoonsOrbit>(SaturnMoonsOrbit::Mimas), {-158321.0, 1425.9, -91354.5}},
        {"Enceladus", std::make_shared<SaturnMoonsOrbit>(SaturnMoonsOrbit::Enceladus), {-187763.8, -85.3, -144032.4}},
        {"Tethys", std::make_shared<SaturnMoonsOrbit>(SaturnMoonsOrbit::Tethys), {-247226.4, -5429.4, -159883.0}},
        {"Dione", std::make_shared<SaturnMoonsOrbit>(SaturnMoonsOrbit::Dione), {-274348.0, -9.6, -257682.1}},
        {"Rhea", std::make_shared<SaturnMoonsOrbit>(SaturnMoonsOrbit::Rhea), {515165.5, 2828.5, -111181.5}},
        {"Titan", std::make_shared<SaturnMoonsOrbit>(SaturnMoonsOrbit::Titan), {1069797.6, 6350.8, 654289.8}},
        {"Hyperion", std::make_shared<SaturnMoonsOrbit>(SaturnMoonsOrbit::Hyperion), {41345.1, 22711.3, 1438240.1}},
        {"Iapetus", std::make_shared<SaturnMoonsOrbit>(SaturnMoonsOrbit::Iapetus), {2433022.9, -251699.7, -2701861.1}},
        {"Helene", std::make_shared<HTC20Orbit>(HTC20Orbit::Helene), {373850.8, -27907.3, 13546.8}},
        {"Telesto", std::make_shared<HTC20Orbit>(HTC20Orbit::Telesto), {291919.9, -40596.0, -22662.9}},
        {"Calypso", std::make_shared<HTC20Orbit>(HTC20Orbit::Calypso), {-106109.4, 132143.9, 241656.1}},
        {"Miranda", std::make_shared<UranusMoonsOrbit>(UranusMoonsOrbit::Miranda), {103335.5, -7253.4, 78134.5}},
        {"Ariel", std::make_shared<UranusMoonsOrbit>(UranusMoonsOrbit::Ariel), {-181517.7, 190.9, 60905.4}},
        {"Umbriel", std::make_shared<UranusMoonsOrbit>(UranusMoonsOrbit::Umbriel), {-107856.4, 615.8, 243171.8}},
        {"Titania", std::make_shared<UranusMoonsOrbit>(UranusMoonsOrbit::Titania), {53770.4, 136.0, 432200.5}},
        {"Oberon", std::make_shared<UranusMoonsOrbit>(UranusMoonsOrbit::Oberon), {570916.8, -1126.3, 121874.9}},
    };
    for (const Case& c : cases) {
        const Vector3D p = c.orbit->PositionAtTime(2451545);
        // The listed places are rounded to 0.1 km, which alone can shift one by 0.087 km.
        EXPECT_LT(Vector3D::Distance(p, c.atJ2000), 0.2) << c.name << ' ' << p.ToString(1);
    }
}

// A moon that runs ahead of its period or leaves its sphere has a wrong term.
TEST(MoonOrbits, KeepTheirPeriodsAndDistances) {
    std::vector<std::shared_ptr<Orbit>> orbits{std::make_shared<TritonOrbit>()};
    // The casts need enumerators that run from 0 without gaps, and the counts must grow with the
    // enumerations. For Saturn the loop reaches one moon more than the table above.
    for (int i = 0; i < 4; i++) orbits.push_back(std::make_shared<JupiterMoonsOrbit>(JupiterMoonsOrbit::Moon(i)));
    for (int i = 0; i < 9; i++) orbits.push_back(std::make_shared<SaturnMoonsOrbit>(SaturnMoonsOrbit::Moon(i)));
    for (int i = 0; i < 5; i++) orbits.push_back(std::make_shared<UranusMoonsOrbit>(UranusMoonsOrbit::Moon(i)));
    for (int i = 0; i < 3; i++) orbits.push_back(std::make_shared<HTC20Orbit>(HTC20Orbit::Moon(i)));
    for (int i = 0; i < 2; i++) orbits.push_back(std::make_shared<MarsMoonsOrbit>(MarsMoonsOrbit::Moon(i)));
    for (const auto& orbit : orbits) {
        const double period = orbit->Period();
        const Vector3D start = orbit->PositionAtTime(2460000);
        const Vector3D turned = orbit->PositionAtTime(2460000 + period);
        // In radians, about 3 degrees. After a whole period the moon must be back where it was.
        EXPECT_LT(Vector3D::Angle(start, turned), 0.05) << period;
        // Half a period must lead nearly to the other side. This catches a period twice too long,
        // which would pass the check above because two turns also end at the start.
        EXPECT_GT(Vector3D::Angle(start, orbit->PositionAtTime(2460000 + period / 2)), 2.5) << period;
        EXPECT_LT(start.Magnitude(), orbit->BoundingRadius());
        // The bounding radius has to enclose the orbit, but not at more than twice the distance.
        EXPECT_GT(start.Magnitude(), orbit->BoundingRadius() / 2);
    }
}

TEST(MoonOrbits, EllipsesKeepTheirShape) {
    const struct {
        std::shared_ptr<Orbit> orbit;
        double a, e;
    } ellipses[] = {
        {std::make_shared<MarsMoonsOrbit>(MarsMoonsOrbit::Phobos), 9380, 0.0151},
        {std::make_shared<MarsMoonsOrbit>(MarsMoonsOrbit::Deimos), 23460, 0.0002},
        {std::make_shared<TritonOrbit>(), 354800, 0},
    };
    for (const auto& [orbit, a, e] : ellipses) {
        for (double part = 0; part < 1; part += 0.05) {
            const double distance = orbit->PositionAtTime(2460000 + part * orbit->Period()).Magnitude();
            // The distance of an ellipse lies between a(1 - e) and a(1 + e): for Phobos 9380 ·
            // 0.0151 is 142 km to either side. A circle, as for Triton, is left with just the 0.01
            // km.
            EXPECT_NEAR(distance, a, a * e + 0.01) << part;
        }
    }
}

// Which owe nothing to their theory.
TEST(MoonOrbits, SmallOnesStayBesideTheirCompanions) {
    constexpr double degree = MathLib::MathEx::Deg2Rad, lightTime = 4156.0 / 86400;
    const struct {
        HTC20Orbit::Moon moon;
        int companion;
        // In degrees: the middle of the lead over the companion and the largest departure from it.
        // Such moons swing about the points 60 degrees before and behind the larger one, so Helene
        // may be 44 to 78 degrees ahead, while Calypso trails.
        double ahead, swing;
    } cases[] = {{HTC20Orbit::Helene, 65, 61, 17}, {HTC20Orbit::Telesto, 66, 58, 6}, {HTC20Orbit::Calypso, 66, -62, 9}};
    for (const auto& [moon, companion, ahead, swing] : cases) {
        HTC20Orbit orbit(moon);
        // Some 82 years. The step of 97 days takes samples from all parts of the slow swing.
        for (double jd = 2440000; jd < 2470000; jd += 97) {
            const Vector3D seen = SolarSystem::Shared(companion)->GetPosition(jd - lightTime),
                           small = orbit.PositionAtTime(jd);
            // Place and velocity span the plane of the orbit, and their cross product gives the
            // angle its sign: positive is ahead in the direction of motion, negative behind.
            const Vector3D large{-seen.x, seen.y, seen.z}, pole = Vector3D::Cross(small, orbit.VelocityAtTime(jd));
            EXPECT_NEAR(Vector3D::SignedAngle(large, small, pole) / degree, ahead, swing) << companion << ' ' << jd;
        }
    }
}

// As ours does. The meridian in the middle of that side is measured on maps, and owes nothing to the theory.
TEST(MoonOrbits, ThoseOfMarsTurnOneSideToIt) {
    constexpr double node = 317.681;  // where the maps begin to count, in the axes of the orbits
    const struct {
        MarsMoonsOrbit::Moon moon;
        const IAUElements& map;
        double off;
    } cases[] = {{MarsMoonsOrbit::Phobos, IAUMoons::Phobos, 9.2}, {MarsMoonsOrbit::Deimos, IAUMoons::Deimos, 3.3}};
    for (const auto& [moon, map, off] : cases) {
        MarsMoonsOrbit orbit(moon);
        // From 1950 to 2060, long enough for a small error in the mean motion to grow beyond the
        // limit.
        for (double days = -18000; days < 22000; days += 97.3) {
            const Vector3D place = orbit.PositionAtTime(AstroConstants::J2000 + days);
            // The orbit has y up, so its -z is the second axis of the plane in which longitudes
            // are counted.
            const double longitude = std::atan2(-place.z, place.x) * MathLib::MathEx::Rad2Deg;
            // The meridian looks from the moon to Mars, the longitude from Mars to the moon, hence
            // the half turn. Meridian counts from the node, which is added to bring both to the
            // same zero.
            const double turned = node + IAURotationModel(map).Meridian(days) + 180;
            // Full turns drop out: a difference of 359 degrees counts as -1. What is left is the
            // slow rocking of the moon against its mean turn.
            ASSERT_NEAR(std::remainder(longitude - turned, 360), 0, off) << moon << ' ' << days;
        }
    }
}

// The ellipse that Voyager 2 found when it came by owes nothing to the theory.
TEST(MoonOrbits, TritonStandsWhereVoyagerSawIt) {
    // Midnight at the beginning of 25 August, the day on which the probe passed.
    const double august1989 = 2447763.5;
    const Vector3D seen = SolarSystem::Shared(81)->GetPosition(august1989);
    const Vector3D found =
        QuaternionD::Conjugate(AstroConstants::J2000EquatorFrameRotD) * TritonOrbit().PositionAtTime(august1989);
    // Directions alone are compared, so the two places may be in different units. The limit is in
    // radians, a little over one degree.
    EXPECT_LT(Vector3D::Angle(found, {-seen.x, seen.y, seen.z}), 0.02);
}

}  // namespace
}  // namespace Tovu::Astronomy::Planets::Theory
