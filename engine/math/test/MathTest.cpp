/*
 * Checks rotations, matrices, rounding and random numbers against values that can be worked out by
 * hand. Rotations are judged mostly by where they send a vector, since a quaternion and its
 * negative are the same turn.
 */
#include <gtest/gtest.h>

#include <cstdint>
#include <limits>

#include "engine/math/Matrix.h"
#include "engine/math/Random.h"
#include "engine/math/Rounding.h"

namespace Engine {
namespace {

// The tolerance is a distance, not a bound for each component. Not-a-number fails the comparison
// and so the test.
void ExpectNear(const Vector3& a, const Vector3& b, float tolerance = 1e-5f) {
    EXPECT_LT(Length(a - b), tolerance) << a.x << ' ' << a.y << ' ' << a.z;
}

TEST(Math, EulerTurnsAboutZThenXThenY) {
    ExpectNear(Quaternion::Euler(0, 90, 90) * Vector3{1, 0, 0}, {0, 1, 0});
    ExpectNear(Quaternion::Euler(90, 90, 0) * Vector3{0, 1, 0}, {1, 0, 0});
    // Angles come back from 0 to below 360, so -30 is 330 and -40 is 320. Divided by 100, they are
    // compared to a thousandth of a degree.
    ExpectNear(Quaternion::Euler(-30, -40, 170).EulerAngles() / 100, {3.3f, 3.2f, 1.7f});
    // A phone that lies flat still has a heading, and no roll.
    ExpectNear(Quaternion::Euler(90, 222, 0).EulerAngles() / 100, {0.9f, 2.22f, 0});
    ExpectNear(Quaternion::Euler(-90, 222, 0).EulerAngles() / 100, {2.7f, 2.22f, 0});
}

TEST(Math, MatrixPlacesTurnsAndScalesAndHasAnInverse) {
    const Matrix4x4 m = Matrix4x4::TRS({10, 20, 30}, Quaternion::AngleAxis(90, {0, 0, 1}), {2, 3, 4});
    // (1, 0, 0) is scaled to (2, 0, 0), turned to (0, 2, 0) and moved to (10, 22, 30).
    ExpectNear(m.Point({1, 0, 0}), {10, 22, 30});
    ExpectNear(m.Point({0, 1, 0}), {7, 20, 30});
    ExpectNear(m.Inverse().Point(m.Point({5, -6, 7})), {5, -6, 7}, 1e-4f);
}

TEST(Math, SlerpTakesTheShorterArc) {
    const Quaternion a = Quaternion::AngleAxis(10, {0, 1, 0});
    Quaternion b = Quaternion::AngleAxis(50, {0, 1, 0});
    // The same rotation with its signs turned, so the dot product with `a` is negative and Slerp
    // has to flip it back.
    b = {-b.x, -b.y, -b.z, -b.w};
    ExpectNear(Slerp(a, b, 0.5f) * Vector3{0, 0, 1}, Quaternion::AngleAxis(30, {0, 1, 0}) * Vector3{0, 0, 1});
}

TEST(Math, Rounding) {
    EXPECT_EQ(RoundHalfToEven(2.5), 2);
    EXPECT_EQ(RoundHalfUp(-2.5), -2);
    EXPECT_EQ(Truncate<int>(-2.9), -2);
    EXPECT_EQ(Truncate<int>(1e20), std::numeric_limits<int>::max());
    EXPECT_EQ(Truncate<int>(-1e20f), std::numeric_limits<int>::min());
    // 2^63 is about 9.22e18, so this lies just above the range.
    EXPECT_EQ(Truncate<std::int64_t>(9.3e18), std::numeric_limits<std::int64_t>::max());
    EXPECT_EQ(Truncate<int>(std::numeric_limits<double>::quiet_NaN()), 0);
}

TEST(Math, RandomReachesEveryNumberOfItsRange) {
    Random random(1);
    int count[3] = {};
    for (int i = 0; i < 300; ++i) ++count[random.Next(5, 8) - 5];
    // About 100 of each are to be expected; the fixed seed repeats the same sequence on each run.
    for (const int c : count) EXPECT_GT(c, 60);
    EXPECT_EQ(random.Next(0), 0);
    EXPECT_EQ(Random(7).NextDouble(), Random(7).NextDouble());
}

}  // namespace
}  // namespace Engine
