#pragma once

#include <optional>

#include "engine/Engine.h"
#include "engine/math/Matrix.h"
#include "engine/math/Quaternion.h"
#include "engine/math/Vector.h"

// Helpers in single precision, for what moves on the screen. Angles are radians unless a name says degrees.
namespace Tovu::MathLib::Mathfx {

constexpr Engine::Quaternion Conjugate(const Engine::Quaternion& q) {
    return {-q.x, -q.y, -q.z, q.w};
}
// From right-handed to left-handed axes and back.
constexpr Engine::Quaternion Rh2Lh(const Engine::Quaternion& q) {
    return {q.x, -q.y, -q.z, q.w};
}
constexpr Engine::Quaternion Rh2LhAndConjugate(const Engine::Quaternion& q) {
    return Conjugate(Rh2Lh(q));
}

constexpr double Lerp(double start, double end, float t) {
    return t * end + (1 - t) * start;
}
constexpr double Clamp(double v, double min, double max) {
    return v < min ? min : v > max ? max : v;
}
// Goes on beyond the ends of the ranges, unlike MathEx::RemapToRange.
constexpr float RemapToRange(float value, float oldMin, float oldMax, float min, float max) {
    return (value - oldMin) / (oldMax - oldMin) * (max - min) + min;
}
constexpr bool SameSign(float a, float b) {
    return a * b >= 0;
}

// The same direction as `fromAngle`, by the number nearest to `toAngle`.
float CorrectFromAngle(float fromAngle, float toAngle);
// The shortest turn from one angle to the other.
float ShortestTurn(float fromAngle, float toAngle);
// `toAngle`, moved by a whole turn when the shorter way leads through 0.
float FindNearestAngle(float fromAngle, float toAngle);
// 1 when the shorter turn leads to larger angles, else -1.
float RotateDirection(float fromAngle, float toAngle);
// The direction between two others, of which the first has the weight `coef`; from 0 to 360.
float RecalcMediumAngleInDegrees(float a1, float a2, float coef);

// One of 100,000 numbers from `min` to just below `max`.
float RandomNumber(Engine::Random& random, float min, float max);

// Brings a value near its target within about `time` seconds, without a jerk and without passing it; `speed` belongs
// to the value and starts at 0. The last hundredth is one step, and so is the whole way from below up to 0. True when
// the value had arrived before the call.
bool SmoothDamp(float& value, float target, float& speed, float time, float frameTime);

// Movements that slow down: each frame they go the same part of what is left, and at least `minStep` a second. They
// never go too far. Steps of a turn are degrees.
float DampenFactor(float dampening, float elapsed);
float MoveTowards(float current, float target, float maxDelta);
float Dampen(float current, float target, float dampening, float elapsed, float minStep = 0);
Engine::Quaternion MoveTowards(const Engine::Quaternion& current, const Engine::Quaternion& target, float maxDelta);
Engine::Quaternion Dampen(const Engine::Quaternion& current, const Engine::Quaternion& target, float dampening,
                          float elapsed, float minStep = 0);
Engine::Vector3 Dampen(const Engine::Vector3& current, const Engine::Vector3& target, float dampening, float elapsed,
                       float minStep = 0);

// Between the coordinates of an object and those of the world that it stands in.
Engine::Vector3 TransformPoint(const Engine::Vector3& point, const Engine::Vector3& position,
                               const Engine::Quaternion& rotation, const Engine::Vector3& scale);
Engine::Vector3 InverseTransformPoint(const Engine::Vector3& point, const Engine::Vector3& position,
                                      const Engine::Quaternion& rotation, const Engine::Vector3& scale);

// Where the segments p1-p2 and p3-p4 meet, ends included; none for parallel ones.
std::optional<Engine::Vector2> LineIntersection(Engine::Vector2 p1, Engine::Vector2 p2, Engine::Vector2 p3,
                                                Engine::Vector2 p4);

}  // namespace Tovu::MathLib::Mathfx
