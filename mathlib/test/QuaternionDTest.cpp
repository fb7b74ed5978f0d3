/*
 * Holds QuaternionD to its conventions: which way a positive angle turns, in what order products
 * and Euler angles apply, and what comes out where a rotation has no unique description. Most
 * checks go through two ExpectNear helpers, one for vectors and one for quaternions, with a
 * tolerance of 1e-12. Many compare the effect on an axis such as forward or up, which also shows
 * the handedness. Degenerate inputs, such as a zero axis or opposite directions, have fixed
 * answers that callers can count on.
 */
#include "mathlib/QuaternionD.h"

#include <gtest/gtest.h>

#include <numbers>

#include "mathlib/MathEx.h"

namespace Tovu::MathLib {
namespace {

using std::numbers::pi;

// Stricter than EXPECT_EQ, since Vector3D equality already forgives differences of 1e-6.
void ExpectNear(const Vector3D& a, const Vector3D& b) {
    EXPECT_LT((a - b).Magnitude(), 1e-12) << a.ToString(15) << " is not " << b.ToString(15);
}

// Compares components, so q and -q count as different here although they rotate alike. The bound
// is the square of 1e-12 because the dot product is a squared length.
void ExpectNear(const QuaternionD& a, const QuaternionD& b) {
    const QuaternionD d = a - b;
    EXPECT_LT(QuaternionD::Dot(d, d), 1e-24) << a.ToString(15) << " is not " << b.ToString(15);
}

TEST(QuaternionD, TurnsAndComposes) {
    ExpectNear(QuaternionD::YRotation(pi / 2) * Vector3D::right, Vector3D::back);
    const QuaternionD yaw = QuaternionD::YRotation(0.7);
    const QuaternionD pitch = QuaternionD::XRotation(0.3);
    const Vector3D v{1, 2, 3};
    // In a product the right factor acts first: pitch, then yaw.
    ExpectNear((yaw * pitch) * v, yaw * (pitch * v));
    ExpectNear(QuaternionD::Inverse(yaw) * (yaw * v), v);
    // The axis may have any length but 0. A zero axis names no direction and yields no turn at
    // all.
    ExpectNear(QuaternionD::AngleAxis(0.7, {0, 5, 0}), yaw);
    ExpectNear(QuaternionD::AngleAxis(1, {}), QuaternionD::identity);
    // The inverse divides by the squared length, 2 / 4 = 0.5, so it also holds for quaternions
    // that are not normalized.
    ExpectNear(QuaternionD(0, 0, 0, 2).Inverse(), {0, 0, 0, 0.5});
}

TEST(QuaternionD, EulerAnglesRoundTrip) {
    // Angles come back in degrees. Dividing by 100 brings them near 1, so that their rounding fits
    // the tolerance of 1e-12.
    ExpectNear(QuaternionD::EulerDeg(30, 40, 50).EulerAngles() / 100, {0.3, 0.4, 0.5});
    ExpectNear(QuaternionD::EulerDeg(-80, -170, 175).EulerAngles() / 100, {-0.8, -1.7, 1.75});
    // Looking straight up or down, yaw and roll turn about the same line and cannot be told apart.
    // EulerAngles then reports roll 0 and puts the whole turn into yaw, so the rotation is
    // compared, not the angles put in.
    for (const double pitch : {90, -90}) {
        const QuaternionD flat = QuaternionD::EulerDeg(pitch, 40, 50);
        const Vector3D angles = flat.EulerAngles();
        EXPECT_EQ(angles.z, 0);
        EXPECT_NEAR(QuaternionD::Angle(QuaternionD::EulerDeg(angles.x, angles.y, angles.z), flat), 0, 1e-7);
    }
    // Roll comes first: it does not move the forward axis.
    ExpectNear(QuaternionD::EulerDeg(90, 0, 50) * Vector3D::forward, Vector3D::down);
}

TEST(QuaternionD, LooksInEveryDirection) {
    // One direction for each branch on the largest component.
    const Vector3D directions[] = {{0, 0, 1}, {1, 0, 0}, {0, 0, -1}, Vector3D{0.1, -0.99, -0.1}.Normalized()};
    for (const Vector3D& forward : directions) {
        // None of these is parallel to a direction above, for then no right axis could be found.
        // They need not be perpendicular to it either: forward is met exactly, up just as nearly
        // as possible.
        for (const Vector3D& up : {Vector3D{0.2, 1, 0}, Vector3D{0, -1, 0.1}, Vector3D{1, 0.1, 0.3}}) {
            const QuaternionD q = QuaternionD::LookRotation(forward, up);
            ExpectNear(q * Vector3D::forward, forward);
            EXPECT_GT(Vector3D::Dot(q * Vector3D::up, up), 0);
            EXPECT_NEAR(Vector3D::Dot(q * Vector3D::right, up), 0, 1e-12);
        }
    }
    ExpectNear(QuaternionD::LookRotation({0, 0, 1}), QuaternionD::identity);
}

TEST(QuaternionD, FromToRotationTakesTheShortestWay) {
    const Vector3D from = Vector3D{1, 2, 3}.Normalized();
    const Vector3D to = Vector3D{-3, 1, 0.5}.Normalized();
    ExpectNear(QuaternionD::FromToRotation(from, to) * from, to);
    EXPECT_NEAR(QuaternionD::FromToRotation(from, to).GetAxisAngle().angle, Vector3D::Angle(from, to), 1e-12);
    // Opposite directions have no single shortest way, and the answer is no turn at all. Whoever
    // needs the half turn has to handle this case.
    ExpectNear(QuaternionD::FromToRotation(Vector3D::right, Vector3D::left), QuaternionD::identity);
}

TEST(QuaternionD, AxisAndAngle) {
    // 270° about up is the same as -90° about up. GetAxisAngle keeps the axis and returns the
    // negative angle; GetAxisAngleAbs flips the axis to keep the angle positive.
    const auto [axis, angle] = QuaternionD::YRotation(3 * pi / 2).GetAxisAngle();
    ExpectNear(axis, Vector3D::up);
    EXPECT_NEAR(angle, -pi / 2, 1e-12);
    const auto [absAxis, absAngle] = QuaternionD::YRotation(3 * pi / 2).GetAxisAngleAbs();
    ExpectNear(absAxis, Vector3D::down);
    EXPECT_NEAR(absAngle, pi / 2, 1e-12);
    EXPECT_EQ(QuaternionD::identity.GetAxisAngle().angle, 0);
    // An arccosine of a number above 1 would be NaN.
    EXPECT_EQ(QuaternionD(1e-9, 0, 0, 1.0000000000000002).GetAxisAngle().angle, 0);  // rounded beyond 1
    const QuaternionD q = QuaternionD::EulerDeg(10, 20, 30);
    EXPECT_NEAR(QuaternionD::Angle(q, q * -1), 0, 1e-7);
}

TEST(QuaternionD, SlerpTakesTheShorterArcAndExtrapolates) {
    const QuaternionD a = QuaternionD::YRotation(0.2);
    const QuaternionD b = QuaternionD::YRotation(0.6);
    // At t = 2 the turn goes on past b: 0.2 + 0.4 · 2 = 1 radian.
    for (const double t : {0.0, 0.25, 1.0, 2.0}) {
        ExpectNear(QuaternionD::Slerp(a, b, t), QuaternionD::YRotation(0.2 + 0.4 * t));
        ExpectNear(QuaternionD::SlerpAbs(a, b, t), QuaternionD::YRotation(0.2 + 0.4 * t));
    }
    // Both ends are the same rotation with opposite signs. A plain blend would meet at zero
    // halfway; taking the shorter arc leaves a unchanged.
    ExpectNear(QuaternionD::Slerp(a, a * -1, 0.5), a);
}

TEST(QuaternionD, SetVerticalKeepsTheForwardDirection) {
    // The two differ in roll alone, which is what levelling has to remove.
    const QuaternionD tilted = QuaternionD::EulerDeg(20, 30, 25);
    const QuaternionD level = QuaternionD::EulerDeg(20, 30, 0);
    ExpectNear(QuaternionD::SetVertical(tilted, Vector3D::up), level);
    ExpectNear(QuaternionD::SetUp(tilted, Vector3D::up), level);
    // Upside down it stays so.
    ExpectNear(QuaternionD::SetVertical(QuaternionD::EulerDeg(20, 30, 170), Vector3D::up) * Vector3D::up,
               level * Vector3D::down);
}

}  // namespace
}  // namespace Tovu::MathLib
