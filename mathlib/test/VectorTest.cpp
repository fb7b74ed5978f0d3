/*
 * Covers the corner cases of the plain vector types: angles at both extremes, vectors without
 * length, the tolerance of equality, conversion to and from the engine's single precision types,
 * and integer overflow. Each test calls small functions without shared state and compares with
 * values that can be worked out by hand, often from a 3-4-5 triangle.
 */
#include <gtest/gtest.h>

#include <limits>
#include <numbers>

#include "mathlib/Vector2I.h"
#include "mathlib/Vector3D.h"
#include "mathlib/Vector4D.h"

namespace Tovu::MathLib {
namespace {

using std::numbers::pi;

TEST(Vector3D, AngleIsExactForTheSmallestAnglesAndForOppositeDirections) {
    // The cosine of 1e-9 rounds to exactly 1 in double precision, so an arccosine would return 0
    // here.
    EXPECT_DOUBLE_EQ(Vector3D::Angle({1, 0, 0}, {1, 1e-9, 0}), 1e-9);
    EXPECT_DOUBLE_EQ(Vector3D::Angle({3, 0, 0}, {0, 0, 2}), pi / 2);
    EXPECT_EQ(Vector3D::Angle({1, 0, 0}, {-1, 0, 0}), pi);
    // A zero vector has no direction; the angle is defined as 0, not NaN.
    EXPECT_EQ(Vector3D::Angle({1, 0, 0}, {}), 0);
}

TEST(Vector3D, SignedAngleFollowsTheAxis) {
    EXPECT_DOUBLE_EQ(Vector3D::SignedAngle({1, 0, 0}, {0, 1, 0}, {0, 0, 1}), pi / 2);
    EXPECT_DOUBLE_EQ(Vector3D::SignedAngle({1, 0, 0}, {0, 1, 0}, {0, 0, -1}), -pi / 2);
    // The cross product of opposite vectors is zero and gives no sign, so the result is π even for
    // the reversed axis.
    EXPECT_EQ(Vector3D::SignedAngle({1, 0, 0}, {-1, 0, 0}, {0, 0, -1}), pi);
}

TEST(Vector3D, EqualityForgivesWhatScreensCannotShow) {
    // The tolerance lies between 1e-6 and 1e-5. Equality is therefore not transitive, and vectors
    // make poor keys in a lookup.
    EXPECT_EQ(Vector3D(1, 2, 3), Vector3D(1, 2, 3 + 1e-6));
    EXPECT_NE(Vector3D(0, 0, 0), Vector3D(0, 0, 1e-5));
}

TEST(Vector3D, ZeroHasNoDirection) {
    EXPECT_EQ(Vector3D().Normalized().Magnitude(), 0);
    EXPECT_EQ(Vector4D().Normalized().Magnitude(), 0);
}

TEST(Vector3D, DistanceToSegmentEndsAtItsEnds) {
    const Vector3D start{0, 0, 0};
    const Vector3D end{10, 0, 0};
    EXPECT_DOUBLE_EQ(Vector3D::DistanceToSegment({5, 3, 4}, start, end), 5);
    // The nearest point of the line would be (13, 0, 0), beyond the end. Measured from (10, 0, 0)
    // the offsets 3 and 4 give 5.
    EXPECT_DOUBLE_EQ(Vector3D::DistanceToSegment({13, 4, 0}, start, end), 5);
    EXPECT_DOUBLE_EQ(Vector3D::DistanceToSegment({-3, 0, 4}, start, end), 5);
    // Start and end coincide, so the squared length that a projection divides by is 0; the
    // distance to that point is expected.
    EXPECT_DOUBLE_EQ(Vector3D::DistanceToSegment({13, 4, 0}, end, end), 5);
}

TEST(Vector3D, MeetsSinglePrecision) {
    const Vector3D wide = Engine::Vector3{0.1f, 2, 3};
    // Widening keeps the float's own value, which is not the double 0.1.
    EXPECT_EQ(wide.x, static_cast<double>(0.1f));
    EXPECT_EQ(Engine::Vector3(Vector3D{0.1, 2, 3}), (Engine::Vector3{0.1f, 2, 3}));
    EXPECT_EQ(Engine::Vector2(Vector3D{0.1, 2, 3}), (Engine::Vector2{0.1f, 2}));
    EXPECT_EQ(Vector3D(1, -0.5, 2).ToString(), "(1.0000, -0.5000, 2.0000)");
}

TEST(Vector2I, WrapsAroundAndTruncates) {
    constexpr std::int32_t most = std::numeric_limits<std::int32_t>::max();
    // Signed overflow is undefined in C++, so the sum has to be formed in a way that wraps.
    EXPECT_EQ(Vector2I(most, 1) + Vector2I(1, 1), Vector2I(-most - 1, 2));
    EXPECT_EQ(Vector2I::Scale({3, -4}, {5, 6}), Vector2I(15, -24));
    // Fractions are cut towards zero, and 1e20 stops at the largest integer, where a bare cast
    // would be undefined.
    EXPECT_EQ(Vector2I(Engine::Vector2{-2.9f, 1e20f}), Vector2I(-2, most));
}

}  // namespace
}  // namespace Tovu::MathLib
