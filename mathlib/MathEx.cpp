/*
 * Small calculations without shared state: remainders and angles, steps toward a target, curves,
 * and the way between the world and the screen. A projection turns a vector, taken from the
 * camera, into the camera's frame and divides by depth, which gives a point on a square; viewport
 * and pixel coordinates are scaled from that. Points that are not in front of the camera come out
 * with z = -1 instead of 1, and each later step looks at z before it uses x and y.
 */
#include "mathlib/MathEx.h"

#include <cmath>
#include <cstddef>
#include <limits>
#include <numbers>

namespace Tovu::MathLib::MathEx {

namespace {

const Vector3D kHidden{0, 0, -1};

// For a positive b the result is not negative, unlike that of fmod: -1 and 3 give 3 - 1 = 2. A
// multiple of b is handled apart, or -3 would give 3 instead of 0.
template <class T>
T FlooredRemainder(T a, T b) {
    if (a >= 0) return std::fmod(a, b);
    const T c = std::fmod(-a, b);
    return c == 0 ? 0 : b - c;
}

// True only if the value was there before the call; the step that reaches the target still returns
// false. From 0 to 1 by 0.6: 0.6 false, 1 false, then true. The step must not be negative. Min and
// max stop it at the target, so the comparison for equality does succeed.
template <class T>
bool StepToward(T& value, T target, T step) {
    if (value == target) return true;
    value = value < target ? std::min(value + step, target) : std::max(value - step, target);
    return false;
}

// The value is clamped first, so nothing leaves the new range: from 10..20 to 0..100, 15 gives 50
// and 25 gives 100. The old range must not be empty, as its length divides.
template <class T>
T Remap(T value, T oldMin, T oldMax, T min, T max) {
    return (max - min) * ((Clamp(value, oldMin, oldMax) - oldMin) / (oldMax - oldMin)) + min;
}

}  // namespace

double Remainder(double a, double b) {
    return FlooredRemainder(a, b);
}

std::int32_t Remainder(std::int32_t a, std::int32_t b) {
    if (b == 0) return a;
    // In 64 bits, because the least 32-bit number has no remainder by -1 and no absolute value in
    // 32. The sign of b does not matter: -7 gives 2 for 3 and for -3.
    const std::int64_t r = std::int64_t{a} % b;
    return static_cast<std::int32_t>(r < 0 ? r + std::abs(std::int64_t{b}) : r);
}

double CircleRemainder(double a, double period) {
    return FlooredRemainder(a, period);
}

float CircleRemainder(float a, float period) {
    return FlooredRemainder(a, period);
}

// Above -pi and up to pi: three quarters of a turn become a quarter backwards.
double ToPi(double angle) {
    const double r = Remainder(angle, TwoPi);
    return r > std::numbers::pi ? r - TwoPi : r;
}

// Lets a value go past its bounds with growing resistance. With a high bound of 100, 150
// overshoots by 0.5, which is damped to 1 - 1/1.5 = 1/3, so the result is about 133. The damped
// part stays below 1 however far one pulls, and the outer bounds cut off the rest. The overshoot
// is relative to the bound, so a bound of 0 does not stretch.
double ClampRubber(double value, double low, double high, double outerLow, double outerHigh) {
    const double bound = Clamp(value, low, high);
    if (bound == value) return value;
    const double overshoot = value / bound - 1;
    const double damped = std::copysign(1 - 1 / (std::abs(overshoot) + 1), overshoot);
    return Clamp(bound * (1 + damped), outerLow, outerHigh);
}

bool GoTo(float& value, float target, float step) {
    return StepToward(value, target, step);
}

bool GoTo(double& value, double target, double step) {
    return StepToward(value, target, step);
}

bool GoTo(Engine::Color& value, const Engine::Color& target, float step) {
    const float r = target.r - value.r;
    const float g = target.g - value.g;
    const float b = target.b - value.b;
    const float a = target.a - value.a;
    const float distance = std::sqrt(r * r + g * g + b * b + a * a);
    // Also catches a distance of 0, by which the line below would divide. Unlike with plain
    // numbers, the step that arrives returns true.
    if (step >= distance) {
        value = target;
        return true;
    }
    const float k = step / distance;
    value = {value.r + r * k, value.g + g * k, value.b + b * k, value.a + a * k};
    return false;
}

// The step is added as it is, so the caller has to point it at the target; only its length is
// compared with what is left.
bool GoTo(Engine::Vector3& value, const Engine::Vector3& target, const Engine::Vector3& step) {
    if (Length(target - value) <= Length(step)) {
        value = target;
        return true;
    }
    value += step;
    return false;
}

// Moves by a fraction of what is left, so it slows down on approach. The least distance keeps the
// steps from shrinking without end: with speed 0.1 and 10 as the least, 100 left gives a step of
// 10, and 5 left still gives 1.
bool GoToAdvanced(float& value, float target, float speed, float leastDistance) {
    return GoTo(value, target, std::max(leastDistance, std::abs(value - target)) * speed);
}

void Normalize(Engine::Vector2& v) {
    v = Normalized(v);
}

// A unit vector with y toward the north pole; longitude 0 lies on x and 90 degrees on z.
Vector3D LonLatRadToDecart(double lon, double lat) {
    return {std::cos(lat) * std::cos(lon), std::sin(lat), std::cos(lat) * std::sin(lon)};
}

Vector3D LonLatDegToDecart(double lon, double lat) {
    return LonLatRadToDecart(lon * Deg2Rad, lat * Deg2Rad);
}

// The vector may have any length. Using atan2 for the latitude too needs no division, even at the
// poles.
LonLat DecartToLonLatRad(const Vector3D& v) {
    return {std::atan2(v.z, v.x), std::atan2(v.y, std::sqrt(v.x * v.x + v.z * v.z))};
}

LonLat DecartToLonLatDeg(const Vector3D& v) {
    const LonLat place = DecartToLonLatRad(v);
    return {place.lon * Rad2Deg, place.lat * Rad2Deg};
}

// Longitude counts from z here, a quarter turn less than above: the x axis is at -90 degrees
// instead of 0.
LonLat OldDecartToLonLatRad(const Vector3D& v) {
    return {-std::atan2(v.x, v.z), DecartToLonLatRad(v).lat};
}

LonLat OldDecartToLonLatDeg(const Vector3D& v) {
    const LonLat place = OldDecartToLonLatRad(v);
    return {place.lon * Rad2Deg, place.lat * Rad2Deg};
}

// The cubic that leaves x0 with slope s0 and reaches x1 with slope s1 at t = length. So t runs
// from 0 to length, not to 1, and is not clamped.
double Spline(double x0, double x1, double s0, double s1, double length, double t) {
    const double quadratic = 3 * (x1 - x0) / (length * length) - s1 / length - 2 * s0 / length;
    const double cubic = (s0 + s1) / (length * length) + 2 * (x0 - x1) / (length * length * length);
    return x0 + t * (s0 + t * (quadratic + t * cubic));
}

double RemapToRange(double value, double oldMin, double oldMax, double min, double max) {
    return Remap(value, oldMin, oldMax, min, max);
}

float RemapToRange(float value, float oldMin, float oldMax, float min, float max) {
    return Remap(value, oldMin, oldMax, min, max);
}

// A Bezier curve by repeated blending: it starts at a, ends at c and is only drawn toward b. For
// 0, 1, 0 the middle is 0.5.
float RemapQuadratic01(float t, float a, float b, float c) {
    const float u = Clamp01(t);
    const float p = a + (b - a) * u;
    const float q = b + (c - b) * u;
    return p + (q - p) * u;
}

float RemapCubic01(float t, float a, float b, float c, float d) {
    const float p = RemapQuadratic01(t, a, b, c);
    const float q = RemapQuadratic01(t, b, c, d);
    return p + (q - p) * Clamp01(t);
}

// Straight lines between points; outside them the nearest end counts. The xs must ascend, and
// neither list may be empty. Two equal xs make a jump without a division by zero, since the first
// of them already catches the value.
float Interpolate(float value, std::span<const float> xs, std::span<const float> ys) {
    if (value <= xs.front()) return ys.front();
    for (std::size_t i = 1; i < xs.size(); ++i) {
        if (value <= xs[i]) return ys[i - 1] + (ys[i] - ys[i - 1]) * (value - xs[i - 1]) / (xs[i] - xs[i - 1]);
    }
    return ys.back();
}

Vector3D WorldToSquarePoint(const Vector3D& world, const QuaternionD& cameraRotation, double cameraTan) {
    const Vector3D seen = QuaternionD::Inverse(cameraRotation) * world;
    if (seen.z <= 0) return kHidden;
    return {seen.x / (cameraTan * seen.z), seen.y / (cameraTan * seen.z), 1};
}

// Gives a direction at depth 1: the distance was lost in the projection.
Vector3D SquareToWorldPoint(const Vector3D& square, const QuaternionD& cameraRotation, double cameraTan) {
    return cameraRotation * Vector3D{square.x * cameraTan, square.y * cameraTan, 1};
}

Vector3D WorldToViewportPoint(const Vector3D& world, const QuaternionD& cameraRotation, double cameraTan,
                              ScreenSize screen) {
    const Vector3D square = WorldToSquarePoint(world, cameraRotation, cameraTan);
    if (square.z <= 0) return kHidden;
    // The square is measured in half heights, so x is scaled to the width: on 1920 by 1080, 16/9
    // becomes 1, the right edge.
    return {(square.x * screen.height / screen.width + 1) / 2, (square.y + 1) / 2, 1};
}

Vector3D ViewportToWorldPoint(const Vector3D& viewport, const QuaternionD& cameraRotation, double cameraTan,
                              ScreenSize screen) {
    const double x = (2 * viewport.x - 1) * screen.width / screen.height;
    return SquareToWorldPoint({x, 2 * viewport.y - 1, 1}, cameraRotation, cameraTan);
}

Vector3D WorldToScreenPoint(const Vector3D& world, const QuaternionD& cameraRotation, double cameraTan,
                            ScreenSize screen) {
    const Vector3D centered = WorldToScreenCenteredPoint(world, cameraRotation, cameraTan, screen.height);
    if (centered.z <= 0) return kHidden;
    return {screen.width / 2.0 + centered.x, screen.height / 2.0 + centered.y, 1};
}

Vector3D ScreenToWorldPoint(const Vector3D& point, const QuaternionD& cameraRotation, double cameraTan,
                            ScreenSize screen) {
    const Vector3D centered{point.x - screen.width / 2.0, point.y - screen.height / 2.0, 1};
    return ScreenCenteredToWorldPoint(centered, cameraRotation, cameraTan, screen.height);
}

Vector3D WorldToScreenCenteredPoint(const Vector3D& world, const QuaternionD& cameraRotation, double cameraTan,
                                    double screenHeight) {
    const Vector3D square = WorldToSquarePoint(world, cameraRotation, cameraTan);
    if (square.z <= 0) return kHidden;
    return {square.x * screenHeight / 2, square.y * screenHeight / 2, 1};
}

Vector3D ScreenCenteredToWorldPoint(const Vector3D& centered, const QuaternionD& cameraRotation, double cameraTan,
                                    double screenHeight) {
    return SquareToWorldPoint({2 * centered.x / screenHeight, 2 * centered.y / screenHeight, 1}, cameraRotation,
                              cameraTan);
}

// In half heights of the screen, negative inside and 0 on the border. On 1920 by 1080, x = 1500 is
// 540 pixels outside, which gives 1. A hidden point counts as very far out.
double DistanceFromScreenBorders(const Vector3D& centered, ScreenSize screen) {
    if (centered.z <= 0) return std::numeric_limits<float>::max();
    return std::max(std::abs(centered.x) - screen.width / 2.0, std::abs(centered.y) - screen.height / 2.0) /
           (screen.height / 2.0);
}

bool CheckIsOnScreen(const Engine::Vector3& centered, ScreenSize screen) {
    return std::abs(centered.x) < static_cast<float>(screen.width) / 2 &&
           std::abs(centered.y) < static_cast<float>(screen.height) / 2;
}

double RotationLiftOverHorizon(const QuaternionD& rotation, const QuaternionD& navigatorRotation) {
    const QuaternionD view = QuaternionD::Inverse(navigatorRotation) * rotation;
    // The heights of forward and up serve as sine and cosine, so a view tilted over the zenith
    // gives more than a quarter turn.
    return ToPi(std::atan2((view * Vector3D::forward).y, (view * Vector3D::up).y));
}

Vector3D TransformPoint(const Vector3D& point, const Vector3D& position, const QuaternionD& rotation,
                        const Vector3D& scale) {
    return position + rotation * Vector3D::Scale(point, scale);
}

// Undoes TransformPoint in reverse order: shift, rotation, then scale, of which no part may be 0.
Vector3D InverseTransformPoint(const Vector3D& point, const Vector3D& position, const QuaternionD& rotation,
                               const Vector3D& scale) {
    const Vector3D turned = QuaternionD::Inverse(rotation) * (point - position);
    return {turned.x / scale.x, turned.y / scale.y, turned.z / scale.z};
}

}  // namespace Tovu::MathLib::MathEx
