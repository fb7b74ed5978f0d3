/*
 * Tests how a body's place and axes come out of an orbit, a rotation model and a frame of
 * reference. Simple ellipses with a period of 10 days put a body at places that are known
 * beforehand, so signs, axes and units show directly. The frame can be fixed, or follow the
 * equator of a parent, and the same checks reach a lander and a sum of two motions.
 */
#include "astronomy/mechanics/bodies/BodyMath.h"

#include <gtest/gtest.h>

#include <cmath>
#include <limits>

#include "astronomy/mechanics/bodies/StationaryBodyMath.h"
#include "astronomy/mechanics/bodies/SuperpositionBodyMath.h"
#include "astronomy/mechanics/orbits/EllipticalOrbit.h"
#include "astronomy/mechanics/rotation/IAURotation.h"
#include "mathlib/MathEx.h"

namespace Tovu::Astronomy {
namespace {

using MathLib::QuaternionD;
using MathLib::Vector3D;
using Planets::Theory::EllipticalOrbit;
using Planets::Theory::IAUElements;
using Planets::Theory::IAURotationModel;

class MovingBody : public BaseBodyMath {
public:
    MovingBody(double from, double to, double period = 1) {
        minValidDate_ = from;
        maxValidDate_ = to;
        orbitPeriod_ = period;
    }
    Vector3D GetPosition(double jd) const override { return {jd, 0, 0}; }
};

TEST(BodyMath, WithoutOrbitAndRotationNothingIsLimited) {
    const MovingBody body(10, 100, 5);
    EXPECT_FALSE(body.HasRotation());
    EXPECT_EQ(body.RotationPeriod(), std::numeric_limits<double>::infinity());
    EXPECT_EQ(QuaternionD::Angle(body.GetSpin(20) * body.GetEquatorOrientation(20), {}), 0);
    // The last valid date still belongs to the range.
    EXPECT_TRUE(body.Validate(100));
    EXPECT_FALSE(body.Validate(100.1));
}

TEST(BodyMath, TurnsItsOrbitOutOfTheFrame) {
    // At the epoch the first stands toward the equinox, the second over the north pole of the reference plane.
    const auto flat = std::make_shared<EllipticalOrbit>(6371, 0, 0, 0, 0, 0, 10, 1000);
    const auto polar = std::make_shared<EllipticalOrbit>(12742, 0, 90, 0, 90, 0, 10, 1000);
    const BodyMath ecliptic(flat, nullptr, nullptr, BodyMath::EclipticFrame());
    // A radius of 6371 km comes out as 1, and the x axis is reversed. A quarter of the period
    // later, at 1002.5, the body has moved on by 90 degrees.
    EXPECT_EQ(ecliptic.GetPosition(1000), Vector3D(-1, 0, 0));
    EXPECT_EQ(ecliptic.GetPosition(1002.5), Vector3D(0, 0, -1));
    EXPECT_DOUBLE_EQ(ecliptic.OrbitSize(1000), 1);

    const double obliquity = 23.439291 * MathLib::MathEx::Deg2Rad;
    const BodyMath equator(polar, nullptr, nullptr, BodyMath::EquatorFrame());
    // The pole of the equator leans from that of the ecliptic by the obliquity: twice the cosine
    // and sine of 23.44 degrees give 1.835 and -0.796.
    EXPECT_EQ(equator.GetPosition(1000), Vector3D(0, 2 * std::cos(obliquity), -2 * std::sin(obliquity)));
}

// The pole of Mars: right ascension 317.681, declination 52.887 is longitude 352.908, latitude 63.282.
TEST(BodyMath, EquatorIsGivenInTheEcliptic) {
    const IAUElements mars{317.68143, -0.1061, 52.8865, -0.0609, 176.63, 350.89198226};
    const auto orbit = std::make_shared<EllipticalOrbit>(6371, 0, 0, 0, 0, 0, 10, 1000);
    const auto body = std::make_shared<BodyMath>(orbit, std::make_shared<IAURotationModel>(mars),
                                                 BodyMath::EquatorFrame(), BodyMath::EclipticFrame());
    // The orientation leads from the ecliptic to the body's equator, so its conjugate brings the
    // body's own up direction back to the ecliptic.
    const Vector3D pole = QuaternionD::Conjugate(body->GetEquatorOrientation(2451545)) * Vector3D::up;
    const auto [lon, lat] = MathLib::MathEx::DecartToLonLatDeg({pole.x, pole.y, -pole.z});
    // Longitudes come out between -180 and 180, so 352.908 is expected as -7.092.
    EXPECT_NEAR(lon, 352.908 - 360, 0.001);
    EXPECT_NEAR(lat, 63.282, 0.001);

    // A moon over that pole, its orbit given in the equator of Mars.
    const auto polar = std::make_shared<EllipticalOrbit>(6371, 0, 90, 0, 90, 0, 10, 2451545);
    const BodyMath moon(polar, nullptr, body);
    // Positions have x reversed against the axes in which the pole was found.
    EXPECT_EQ(moon.GetPosition(2451545), Vector3D(-pole.x, pole.y, pole.z));
    const BodyMath frozen(polar, nullptr, nullptr, std::make_shared<BodyMeanEquatorFrame>(body, 2451545));
    EXPECT_EQ(frozen.GetPosition(2451545 + 36520), Vector3D(-pole.x, pole.y, pole.z));
    // 36520 days are 3652 whole periods, so the ellipse brings both moons back to the same point.
    // What parts them is the pole, which moves on for the first and stays at its place of 2451545
    // for the second.
    EXPECT_GT(Vector3D::Distance(moon.GetPosition(2451545 + 36520), frozen.GetPosition(2451545 + 36520)), 1e-4);
}

TEST(BodyMath, ALanderStaysUprightOnItsParent) {
    const StationaryBodyMath lander(std::make_shared<MovingBody>(0, 1), 0, 90, 1);
    // The parent is at x = 0.5 on this date, yet that doesn't appear: the place counts from the
    // parent.
    EXPECT_EQ(lander.GetPosition(0.5), Vector3D(0, 0, 1));
    const Vector3D up = QuaternionD::Rh2Lh(QuaternionD::Conjugate(lander.GetEquatorOrientation(0.5))) * Vector3D::up;
    // The lander's up direction equals its place, so it points straight away from the centre.
    EXPECT_EQ(up, Vector3D(0, 0, 1)) << up.ToString();
}

TEST(BodyMath, ASumHoldsWhileBothPartsDo) {
    const SuperpositionBodyMath sum(std::make_shared<MovingBody>(10, 100, 7), std::make_shared<MovingBody>(50, 200, 9));
    // The sum is valid where the two ranges overlap: from the later start, 50, to the earlier end,
    // 100.
    EXPECT_EQ(sum.MinValidDate(), 50);
    EXPECT_EQ(sum.MaxValidDate(), 100);
    // Both parts give 60 for this date.
    EXPECT_EQ(sum.GetPosition(60).x, 120);
    EXPECT_EQ(sum.OrbitPeriod(60), 9);
}

}  // namespace
}  // namespace Tovu::Astronomy
