/*
 * Pins down the number, colour, vector and camera helpers of MathEx with worked values. Exact
 * comparison is used where a result has to land on a value, a tolerance where sines and roots
 * round. The camera tests are round trips: a pixel goes out to a world point, comes back as pixel
 * and viewport, and both must agree for a wide and a tall screen. The tests share no state, so
 * they can run in any order.
 */
#include "mathlib/MathEx.h"

#include <gtest/gtest.h>

#include <limits>
#include <numbers>

namespace Tovu::MathLib::MathEx {
namespace {

using std::numbers::pi;

// ToPi yields angles above -π and up to π inclusive: -π turns into π, and 3π/2 into -π/2.
TEST(MathEx, RemainderIsNeverNegative) {
    EXPECT_EQ(Remainder(-1.0, 10.0), 9);
    EXPECT_EQ(Remainder(-TwoPi, TwoPi), 0);
    // A tiny negative number plus 2π rounds to 2π itself. The expected 0 keeps such a rounded
    // whole turn from coming out.
    EXPECT_EQ(ToPi(-1e-20), 0);
    EXPECT_EQ(ToPi(-pi), pi);
    EXPECT_DOUBLE_EQ(ToPi(3 * pi / 2), -pi / 2);

    EXPECT_EQ(Remainder(-7, 3), 2);
    EXPECT_EQ(Remainder(-6, 3), 0);
    EXPECT_EQ(Remainder(7, 3), 1);
    // An integer divisor of 0 hands back the dividend, where the plain % operator would be
    // undefined.
    EXPECT_EQ(Remainder(7, 0), 7);
    // The quotient of this pair, 2³¹, does not fit into 32 bits, so a bare % is undefined here as
    // well.
    EXPECT_EQ(Remainder(std::numeric_limits<std::int32_t>::min(), -1), 0);
}

// The number overload returns true when a call starts at the target, hence the third call. The
// colour and vector overloads already return true in the call that arrives.
TEST(MathEx, GoToArrivesExactlyAndSaysSoOneCallLater) {
    double value = 0;
    EXPECT_FALSE(GoTo(value, 1, 0.6));
    EXPECT_EQ(value, 0.6);
    EXPECT_FALSE(GoTo(value, 1, 0.6));
    EXPECT_EQ(value, 1);
    EXPECT_TRUE(GoTo(value, 1, 0.6));

    Engine::Color color{0, 0, 0, 1};
    // The step is a distance through the colour channels: from black to (0.3, 0, 0.4) it is 0.5,
    // so 0.25 goes half the way and blue becomes 0.2.
    EXPECT_FALSE(GoTo(color, {0.3f, 0, 0.4f, 1}, 0.25f));
    EXPECT_FLOAT_EQ(color.b, 0.2f);
    EXPECT_TRUE(GoTo(color, {0.3f, 0, 0.4f, 1}, 0.3f));
    EXPECT_FALSE(GoTo(color, {0.3f, 0, 0.4f, 0}, 0.5f));  // also while it only fades
    EXPECT_FLOAT_EQ(color.a, 0.5f);

    Engine::Vector3 place{0, 0, 0};
    const Engine::Vector3 target{3, 0, 0}, step{2, 0, 0};
    EXPECT_FALSE(GoTo(place, target, step));
    EXPECT_EQ(place, step);
    EXPECT_TRUE(GoTo(place, target, step));
    EXPECT_EQ(place, target);
}

// The values fit a step of 0.5 times the larger of the remaining distance and 2. From 1.25 that is
// 1, not 0.625, which leaves 0.25; the next step would pass 0 and is cut there. Without the lower
// bound the value would creep on for a long time.
TEST(MathEx, GoToAdvancedSlowsDownButNeverStops) {
    float value = 10;
    for (const float expected : {5.0f, 2.5f, 1.25f, 0.25f, 0.0f}) {
        EXPECT_FALSE(GoToAdvanced(value, 0, 0.5f, 2));
        EXPECT_EQ(value, expected);
    }
    EXPECT_TRUE(GoToAdvanced(value, 0, 0.5f, 2));
}

TEST(MathEx, NormalizeLeavesTheZeroVector) {
    Engine::Vector2 v{3, -4}, zero{0, 0};
    Normalize(v);
    // Dividing by the length 0 would give NaN, so the zero vector has to stay as it is.
    Normalize(zero);
    EXPECT_EQ(v, (Engine::Vector2{0.6f, -0.8f}));
    EXPECT_EQ(zero, (Engine::Vector2{0, 0}));
}

// Overshoot is measured relative to the border passed, and x is softened to x / (1 + x). For 4
// above the border 2, x is 1, so the result is 2 · (1 + 1/2) = 3.
TEST(MathEx, ClampRubberGivesWayButNotBeyondTheOuterRange) {
    EXPECT_EQ(ClampRubber(1.5, 1, 2, 0.5, 3), 1.5);
    EXPECT_DOUBLE_EQ(ClampRubber(4, 1, 2, 0.5, 10), 3);          // overshoot 1 becomes 1/2
    EXPECT_DOUBLE_EQ(ClampRubber(0.5, 1, 2, 0.1, 10), 2.0 / 3);  // 1/2 becomes 1/3
    // Softening alone would give 2 · (1 + 499/500) = 3.996; the outer limit 3 cuts it off.
    EXPECT_EQ(ClampRubber(1000, 1, 2, 0.5, 3), 3);
    // A border of 0 offers no size to measure against, so it does not give way, although the outer
    // limit is -1.
    EXPECT_EQ(ClampRubber(-5, 0, 2, -1, 3), 0);
}

TEST(MathEx, LongitudeRunsFromXToZ) {
    const LonLat place = DecartToLonLatDeg(LonLatDegToDecart(100, -35));
    EXPECT_NEAR(place.lon, 100, 1e-12);
    EXPECT_NEAR(place.lat, -35, 1e-12);
    // Vector3D equality forgives tiny differences, which this needs: the cosine of 90° comes out
    // near 6e-17, not 0.
    EXPECT_EQ(LonLatDegToDecart(90, 0), Vector3D::forward);
    // The old conversion has its own zero meridian, so its longitudes must not be mixed with those
    // of DecartToLonLatDeg.
    EXPECT_NEAR(OldDecartToLonLatDeg(Vector3D::right).lon, -90, 1e-12);
}

TEST(MathEx, Curves) {
    // Arguments are the values at both ends, the slopes at both ends, the length of the interval
    // and the distance from its start. For the cubic below, the slopes 3t² - 1 are 2 and 26, and
    // the distance 0.5 means t = 1.5: 3.375 - 1.5 = 1.875.
    EXPECT_EQ(Spline(0, 1, 0, 0, 1, 0.5), 0.5);
    // t³ - t between 1 and 3
    EXPECT_DOUBLE_EQ(Spline(0, 24, 2, 26, 2, 0.5), 1.875);
    EXPECT_EQ(RemapToRange(15.0, 0.0, 10.0, 0.0, 1.0), 1);
    // The output range may fall: a quarter of the way from 4 to 0 is 3.
    EXPECT_EQ(RemapToRange(2.5, 0.0, 10.0, 4.0, 0.0), 3);
    EXPECT_EQ(RemapCubic01(0.5f, 0, 0, 1, 1), 0.5f);
    EXPECT_EQ(RemapQuadratic01(2, 0, 7, 3), 3);

    const float xs[] = {0, 10, 20};
    const float ys[] = {0, 100, 50};
    // Pairs of x and expected y. Outside 0 to 20 the end values hold, and 15 lies halfway between
    // 100 and 50.
    const float cases[][2] = {{-1, 0}, {5, 50}, {10, 100}, {15, 75}, {20, 50}, {21, 50}};
    for (const auto& [x, y] : cases) EXPECT_EQ(Interpolate(x, xs, ys), y) << x;
}

TEST(MathEx, ScreenToWorldAndBack) {
    const QuaternionD camera = QuaternionD::EulerDeg(-35, 120, 15);
    // The tangent is that of half the field of view, here 25° of 50°, and it belongs to the height
    // of the screen in both formats.
    const double tangent = std::tan(25 * Deg2Rad);
    for (const ScreenSize screen : {ScreenSize{1920, 1080}, ScreenSize{1080, 2340}}) {
        const Vector3D point{200, 950, 1};
        const Vector3D world = ScreenToWorldPoint(point, camera, tangent, screen);
        EXPECT_LT(Vector3D::Distance(WorldToScreenPoint(world, camera, tangent, screen), point), 1e-9);
        const Vector3D viewport = WorldToViewportPoint(world, camera, tangent, screen);
        EXPECT_NEAR(viewport.x, 200.0 / screen.width, 1e-12);
        EXPECT_NEAR(viewport.y, 950.0 / screen.height, 1e-12);
        // Just the direction is compared, so the length of the returned vector stays open.
        EXPECT_LT(Vector3D::Angle(ViewportToWorldPoint(viewport, camera, tangent, screen), world), 1e-12);

        // The upper edge stands half a field of view above the middle.
        const Vector3D top = ScreenToWorldPoint({screen.width / 2.0, 1.0 * screen.height, 1}, camera, tangent, screen);
        EXPECT_NEAR(Vector3D::Angle(top, camera * Vector3D::forward) * Rad2Deg, 25, 1e-9);
        // Points behind the camera give the fixed mark (0, 0, -1) instead of a mirrored position.
        // DistanceFromScreenBorders relies on such a negative z.
        EXPECT_EQ(WorldToScreenPoint(camera * Vector3D::back, camera, tangent, screen), Vector3D(0, 0, -1));
        EXPECT_EQ(WorldToViewportPoint(camera * Vector3D::back, camera, tangent, screen), Vector3D(0, 0, -1));
    }
}

TEST(MathEx, DistanceFromScreenBorders) {
    const ScreenSize screen{1920, 1080};
    // Coordinates count from the middle of the screen here, not from a corner as in
    // WorldToScreenPoint. The result is the larger of |x| / 960 and |y| / 540, minus 1: so 1080
    // upwards gives 2 - 1 = 1.
    EXPECT_EQ(DistanceFromScreenBorders({0, 0, 1}, screen), -1);
    EXPECT_EQ(DistanceFromScreenBorders({960, 0, 1}, screen), 0);
    EXPECT_EQ(DistanceFromScreenBorders({0, 1080, 1}, screen), 1);
    EXPECT_EQ(DistanceFromScreenBorders({0, 0, -1}, screen), std::numeric_limits<float>::max());
    EXPECT_TRUE(CheckIsOnScreen({959, -539, 1}, screen));
    // A point exactly on the border, at distance 0, counts as outside.
    EXPECT_FALSE(CheckIsOnScreen({959, -540, 1}, screen));
}

TEST(MathEx, LiftOverTheHorizonGoesOnBeyondTheZenith) {
    const QuaternionD navigator = QuaternionD::EulerDeg(10, 20, 30);
    // At 135° the view has passed the zenith and stands 45° above the opposite horizon. A plain
    // arcsine of the height would answer 45.
    for (const double lift : {-80.0, 0.0, 45.0, 135.0}) {
        // A positive turn about x lowers the forward axis, hence the minus sign. The turn by 2
        // radians shows that the heading has no influence on the lift.
        const QuaternionD view = navigator * QuaternionD::YRotation(2) * QuaternionD::XRotation(-lift * Deg2Rad);
        EXPECT_NEAR(RotationLiftOverHorizon(view, navigator) * Rad2Deg, lift, 1e-9);
    }
}

TEST(MathEx, TransformPointAndBack) {
    const Vector3D position{1, 2, 3};
    const QuaternionD rotation = QuaternionD::YRotation(pi / 2);
    const Vector3D scale{2, 4, 8};
    // Scale comes first, then rotation, then position: (1, 1, 1) becomes (2, 4, 8), the quarter
    // turn makes it (8, 4, -2), and adding (1, 2, 3) gives (9, 6, 1).
    EXPECT_EQ(TransformPoint({1, 1, 1}, position, rotation, scale), Vector3D(9, 6, 1));
    EXPECT_EQ(InverseTransformPoint({9, 6, 1}, position, rotation, scale), Vector3D(1, 1, 1));
}

}  // namespace
}  // namespace Tovu::MathLib::MathEx
