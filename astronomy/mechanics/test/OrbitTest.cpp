/*
 * Checks orbits that give a position in kilometres and a velocity per day for a date, against
 * values that follow from geometry and Kepler's laws. The conics are tested first by symmetry and
 * known points, then built from a state vector, then joined to a theory that holds between two
 * dates. Comets follow the same geometry but take a perihelion date and a daily motion. In these
 * axes y points out of the reference plane, and a flat orbit starts at +x and turns towards -z.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <limits>
#include <memory>
#include <numbers>

#include "astronomy/mechanics/orbits/CometOrbit.h"
#include "astronomy/mechanics/orbits/MixedOrbit.h"
#include "astronomy/mechanics/time/AstroConstants.h"

namespace Tovu::Astronomy::Planets::Theory {
namespace {

using MathLib::Vector3D;

// Moves along x by the square of the days, and counts how often it is asked.
class Falling : public CachingOrbit {
public:
    double Period() const override { return 7; }
    double BoundingRadius() const override { return 1; }
    int computations = 0;

protected:
    Vector3D ComputePosition(double jd) override {
        ++computations;
        return {jd * jd, 0, 0};
    }
};

TEST(Orbit, CachingOrbitComputesADateOnce) {
    Falling orbit;
    EXPECT_EQ(orbit.PositionAtTime(0).x, 0);
    orbit.PositionAtTime(0);
    EXPECT_EQ(orbit.computations, 1);
    // The derivative of jd² at 3 is 6. A difference over one minute gives 6 + 1/1440, about
    // 6.0007, which the tolerance of 1e-3 lets through.
    EXPECT_NEAR(orbit.VelocityAtTime(3).x, 6, 1e-3);
    // The velocity has already computed date 3, so neither this call nor the next one adds to the
    // count.
    EXPECT_EQ(orbit.PositionAtTime(3).x, 9);
    orbit.VelocityAtTime(3);
    EXPECT_EQ(orbit.computations, 3);  // 3, and a minute later
}

TEST(EllipticalOrbit, RunsFromThePericentreTowardsMinusZ) {
    EllipticalOrbit circle(1000, 0, 0, 0, 0, 0, 4, 100);
    EXPECT_LT(Vector3D::Distance(circle.PositionAtTime(100), {1000, 0, 0}), 1e-9);
    EXPECT_LT(Vector3D::Distance(circle.PositionAtTime(101), {0, 0, -1000}), 1e-9);
    // A circle of 1000 run in 4 days has the speed 2π · 1000 / 4 = 500π a day, and a quarter turn
    // after the pericentre it points to -x.
    EXPECT_LT(Vector3D::Distance(circle.VelocityAtTime(101), {-500 * std::numbers::pi, 0, 0}), 1e-9);

    // The two angles of 90 stand the orbit upright with its pericentre on +y. The semi-major axis
    // is 1000 / (1 - 0.5) = 2000, so the far end lies at 2000 · 1.5 = 3000 and the centre 1000
    // beyond the focus.
    EllipticalOrbit ellipse(1000, 0.5, 90, 0, 90, 0, 4, 100);
    EXPECT_LT(Vector3D::Distance(ellipse.PositionAtTime(100), {0, 1000, 0}), 1e-9);
    EXPECT_LT(Vector3D::Distance(ellipse.PositionAtTime(102), {0, -3000, 0}), 1e-9);
    EXPECT_LT(Vector3D::Distance(ellipse.EllipseCenter(), {0, -1000, 0}), 1e-9);
    EXPECT_EQ(ellipse.BoundingRadius(), 3000);
    // An eccentricity of exactly 1 yields the zero vector here; parabolas are the matter of
    // CometOrbit.
    EXPECT_EQ(EllipticalOrbit(1000, 1, 0, 0, 0, 0, 4, 100).PositionAtTime(101).Magnitude(), 0);
}

TEST(EllipticalOrbit, HyperbolaIsSymmetricAboutItsPericentre) {
    EllipticalOrbit orbit(1000, 1.2, 0, 0, 0, 0, 4, 100);
    for (double days : {0.001, 0.3, 2.0, 50.0, 1e5}) {
        const Vector3D in = orbit.PositionAtTime(100 - days), out = orbit.PositionAtTime(100 + days);
        EXPECT_GT(in.z, 0) << days;
        EXPECT_LT(Vector3D::Distance(in, {out.x, out.y, -out.z}), 1e-9 * out.Magnitude()) << days;
        // The areas law: r × v is the same everywhere.
        const double areas = Vector3D::Cross(in, orbit.VelocityAtTime(100 - days)).y;
        // At the pericentre r is (1000, 0, 0), so the y of r × v comes down to -1000 · v.z.
        EXPECT_NEAR(areas, 1000 * -orbit.VelocityAtTime(100).z, 1e-6 * areas) << days;
    }
}

TEST(EllipticalOrbit, PlaneFromItsAxisAndItsNormal) {
    // Scene axes are (-X, Z, -Y), orbit axes (X, Z, -Y).
    const Vector3D axis(0.6, 0, 0.8);
    EllipticalOrbit orbit(1000, 0.5, 0, 0, 0, 0, 4, 0);
    orbit.SetPlaneRotation(axis, Vector3D::up);
    // From scene to orbit axes only x changes its sign: (0.6, 0, 0.8) becomes (-0.6, 0, 0.8), here
    // at the pericentre distance of 1000.
    EXPECT_LT(Vector3D::Distance(orbit.PositionAtTime(0), {-600, 0, 800}), 1e-9);
    EXPECT_NEAR(orbit.PositionAtTime(1).y, 0, 1e-9);
    const Vector3D level = orbit.PositionAtTime(1);
    // This overload takes an angle about the axis instead of a normal. Such a turn leaves the
    // pericentre in place and changes no distance from the focus, which is what the next two
    // checks rely on.
    orbit.SetPlaneRotation(axis, std::numbers::pi / 2);
    EXPECT_LT(Vector3D::Distance(orbit.PositionAtTime(0), {-600, 0, 800}), 1e-9);
    EXPECT_NEAR(orbit.PositionAtTime(1).Magnitude(), level.Magnitude(), 1e-9);
}

TEST(MixedOrbit, StateVectorGivesTheOrbitThatPassesThere) {
    const double mass = AstroConstants::SolarMass;
    const Vector3D position(1.2e8, 3e7, -8e7);
    const Vector3D velocities[] = {
        {11, 3, 25}, {-9, 1, -26}, {0.5, 0.1, -12},  // almost straight down
    };
    const auto check = [&](const Vector3D& r, const Vector3D& v) {
        EllipticalOrbit orbit = MixedOrbit::StateVectorToOrbit(r, v, mass, 2451545);
        EXPECT_LT(Vector3D::Distance(orbit.PositionAtTime(2451545), r), 1e-14 * r.Magnitude()) << v.ToString();
        // The orbit gives kilometres a day and the state vector kilometres a second, hence the
        // division by 86400.
        EXPECT_LT(Vector3D::Distance(orbit.VelocityAtTime(2451545) / 86400, v), 1e-14 * v.Magnitude()) << v.ToString();
    };
    for (const Vector3D& velocity : velocities) check(position, velocity);
    // In the reference plane there is no node, on a circle no pericentre.
    check({1.2e8, 0, -8e7}, {-12, 0, -20});
    // With the velocity reversed the same orbit is run the other way round, so its normal points
    // to the opposite side.
    check({1.2e8, 0, -8e7}, {12, 0, 20});
    // The speed on a circle is the root of GM / r. The factor 1e-9 turns cubic metres into cubic
    // kilometres, and 1e8 km gives about 36.4 km/s.
    const double circular = std::sqrt(AstroConstants::G * 1e-9 * mass / 1e8);
    check({1e8, 0, 0}, {0, 0, -circular});
    check({1e8, 0, 0}, {0, circular, 0});
}

TEST(MixedOrbit, LeavesTheTheoryOnEllipses) {
    // The semi-major axis is 1e8 / (1 - 0.3), about 1.4286e8 km, and Kepler's third law with the
    // Sun's mass gives that many days.
    const double period = 340.8581;  // for that mass, so the ellipses go on where the theory would
    const auto theory = std::make_shared<EllipticalOrbit>(1e8, 0.3, 10, 20, 30, 40, period, 1000);
    MixedOrbit orbit(theory, 1000, 2000, AstroConstants::SolarMass);
    for (double jd : {1000.0, 1500.0, 1999.9}) {
        EXPECT_EQ(orbit.PositionAtTime(jd).x, theory->PositionAtTime(jd).x);
    }
    // The theory holds from 1000 inclusive to 2000 exclusive, so 2000 itself already lies on an
    // ellipse. The inequality shows that the theory was not asked; the distance shows that there
    // is no jump.
    for (double jd : {900.0, 999.0, 2000.0, 2100.0}) {
        EXPECT_NE(orbit.PositionAtTime(jd).x, theory->PositionAtTime(jd).x);
        EXPECT_LT(Vector3D::Distance(orbit.PositionAtTime(jd), theory->PositionAtTime(jd)), 1e5) << jd;
    }
}

TEST(CometOrbit, PassesThePerihelionOnEveryConic) {
    for (double eccentricity : {0.0, 0.5, 0.9999, 1.0, 1.0001, 3.0}) {
        CometOrbit comet(0.5, eccentricity, 0, 30, 60, 2451545, 0.1);
        // In a flat orbit the angles 30 and 60 add up to 90 degrees, a quarter turn from +x, which
        // puts the perihelion on -z.
        EXPECT_LT(Vector3D::Distance(comet.PositionAtTime(2451545), {0, 0, -0.5 * AstroConstants::KmPerAu}), 1e-3);
        const Vector3D before = comet.PositionAtTime(2451445), after = comet.PositionAtTime(2451645);
        const Vector3D mirrored{-before.x, before.y, before.z};  // the perihelion lies on the z axis
        EXPECT_LT(Vector3D::Distance(mirrored, after), 1e-9 * after.Magnitude()) << eccentricity;
        comet.PositionAtTime(std::numeric_limits<double>::infinity());  // comes back
    }
    const CometOrbit returning(0.5, 0.5, 0, 0, 0, 2451545, 0.1), parting(0.5, 1, 0, 0, 0, 2451545, 0.1);
    // 360 degrees at 0.1 a day take 3600 days. The semi-major axis is 0.5 / (1 - 0.5) = 1, so the
    // farthest point lies at 1.5 astronomical units.
    EXPECT_DOUBLE_EQ(returning.Period(), 3600);
    EXPECT_DOUBLE_EQ(returning.BoundingRadius(), 1.5 * AstroConstants::KmPerAu);
    EXPECT_TRUE(std::isinf(parting.Period()) && std::isinf(parting.BoundingRadius()));
}

// Comet Stonehouse on 1998 August 5, by Meeus, Astronomical Algorithms, chapter 34: 66.78862° from the perihelion.
TEST(CometOrbit, Parabola) {
    const double q = 1.487469;
    // The motion is wanted in degrees a day, and comes to about 0.576 for this perihelion
    // distance.
    const double motion = 0.03649116245 / (2 * q * std::sqrt(q)) * 180 / std::numbers::pi;
    CometOrbit comet(q, 1, 0, 0, 0, 2450917.9358, motion);
    const Vector3D position = comet.PositionAtTime(2451030.5) / AstroConstants::KmPerAu;
    EXPECT_NEAR(position.Magnitude(), 2.133911, 1e-6);
    // The angle counts from +x towards -z, the way the orbit runs, so z enters with its sign
    // turned.
    EXPECT_NEAR(std::atan2(-position.z, position.x) * 180 / std::numbers::pi, 66.78862, 1e-5);
}

}  // namespace
}  // namespace Tovu::Astronomy::Planets::Theory
