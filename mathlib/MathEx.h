#pragma once

#include <algorithm>
#include <cstdint>
#include <span>

#include "engine/math/Color.h"
#include "engine/math/Vector.h"
#include "mathlib/QuaternionD.h"
#include "mathlib/Vector3D.h"

// Angles, ranges, curves, and the way between directions in the world and places on the screen. Angles are radians
// unless a name says degrees.
namespace Tovu::MathLib::MathEx {

inline constexpr double Deg2Rad = 0.017453292519943295;
inline constexpr double Rad2Deg = 57.29577951308232;
inline constexpr double TwoPi = 6.283185307179586;

// The remainder that never is negative: Remainder(-1, 10) is 9. The smallest negative numbers may give `b` itself.
double Remainder(double a, double b);
// `a` for a divisor of 0.
std::int32_t Remainder(std::int32_t a, std::int32_t b);
double CircleRemainder(double a, double period = TwoPi);
float CircleRemainder(float a, float period = static_cast<float>(TwoPi));
// The same angle in (-pi, pi].
double ToPi(double angle);

constexpr double Clamp(double x, double low, double high) {
    return std::min(std::max(x, low), high);
}
constexpr float Clamp(float x, float low, float high) {
    return std::min(std::max(x, low), high);
}
constexpr double Clamp01(double x) {
    return Clamp(x, 0, 1);
}
constexpr float Clamp01(float x) {
    return Clamp(x, 0, 1);
}
// What is dragged beyond `low` or `high` follows with growing resistance, and never leaves `outerLow` to `outerHigh`.
double ClampRubber(double value, double low, double high, double outerLow, double outerHigh);

// Each call brings the value one step nearer; true when it had arrived before the call.
bool GoTo(float& value, float target, float step);
bool GoTo(double& value, double target, double step);
bool GoTo(Engine::Color& value, const Engine::Color& target, float step);
// The step is a vector of its own: it need not point at the target.
bool GoTo(Engine::Vector3& value, const Engine::Vector3& target, const Engine::Vector3& step);
// The step is `speed` times what remains, but at least `speed` times `leastDistance`.
bool GoToAdvanced(float& value, float target, float speed, float leastDistance);
// The zero vector stays the zero vector.
void Normalize(Engine::Vector2& v);

// Longitude and latitude with the pole at +y; the longitude runs from +x toward +z.
struct LonLat {
    double lon;
    double lat;
};
Vector3D LonLatRadToDecart(double lon, double lat);
Vector3D LonLatDegToDecart(double lon, double lat);
LonLat DecartToLonLatRad(const Vector3D& v);
LonLat DecartToLonLatDeg(const Vector3D& v);
// The longitude runs from +z toward -x.
LonLat OldDecartToLonLatRad(const Vector3D& v);
LonLat OldDecartToLonLatDeg(const Vector3D& v);

// The cubic from x0 with slope s0 to x1 with slope s1, `length` later, at the time t after its start.
double Spline(double x0, double x1, double s0, double s1, double length, double t);
// Linear from the old range to the new one; what lies outside counts as the nearest end.
double RemapToRange(double value, double oldMin, double oldMax, double min, double max);
float RemapToRange(float value, float oldMin, float oldMax, float min, float max);
// Bézier curves over t from 0 to 1.
float RemapQuadratic01(float t, float a, float b, float c);
float RemapCubic01(float t, float a, float b, float c, float d);
// Linear between the points (xs[i], ys[i]), constant before and after them; xs ascend, and there is at least one.
float Interpolate(float value, std::span<const float> xs, std::span<const float> ys);

// A camera is its rotation (it looks along its own +z, +y is up) and the tangent of half its vertical field of view.
// Places on the screen come in four kinds:
//   square    -1 to 1 from bottom to top, the same unit from left to right, 0 in the middle
//   viewport  0 to 1 from the bottom left
//   screen    pixels from the bottom left
//   centered  pixels from the middle
// All have z = 1. What lies beside or behind the camera is (0, 0, -1).
struct ScreenSize {
    int width;
    int height;
};
Vector3D WorldToSquarePoint(const Vector3D& world, const QuaternionD& cameraRotation, double cameraTan);
Vector3D WorldToViewportPoint(const Vector3D& world, const QuaternionD& cameraRotation, double cameraTan, ScreenSize);
Vector3D WorldToScreenPoint(const Vector3D& world, const QuaternionD& cameraRotation, double cameraTan, ScreenSize);
Vector3D WorldToScreenCenteredPoint(const Vector3D& world, const QuaternionD& cameraRotation, double cameraTan,
                                    double screenHeight);
// Directions, not of length 1.
Vector3D SquareToWorldPoint(const Vector3D& square, const QuaternionD& cameraRotation, double cameraTan);
Vector3D ViewportToWorldPoint(const Vector3D& viewport, const QuaternionD& cameraRotation, double cameraTan,
                              ScreenSize);
Vector3D ScreenToWorldPoint(const Vector3D& screen, const QuaternionD& cameraRotation, double cameraTan, ScreenSize);
Vector3D ScreenCenteredToWorldPoint(const Vector3D& centered, const QuaternionD& cameraRotation, double cameraTan,
                                    double screenHeight);
// In half screen heights, negative inside; the largest float for what is not in front of the camera.
double DistanceFromScreenBorders(const Vector3D& centered, ScreenSize);
bool CheckIsOnScreen(const Engine::Vector3& centered, ScreenSize);

// How far a view looks above the horizon of `navigatorRotation`, from -pi to pi: beyond a right angle it stands on
// its head.
double RotationLiftOverHorizon(const QuaternionD& rotation, const QuaternionD& navigatorRotation);

// Between the coordinates of an object and those of the world that it stands in.
Vector3D TransformPoint(const Vector3D& point, const Vector3D& position, const QuaternionD& rotation,
                        const Vector3D& scale);
Vector3D InverseTransformPoint(const Vector3D& point, const Vector3D& position, const QuaternionD& rotation,
                               const Vector3D& scale);

}  // namespace Tovu::MathLib::MathEx
