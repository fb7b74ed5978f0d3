#include "mathlib/Mathfx.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/math/Random.h"
#include "mathlib/MathEx.h"

namespace Tovu::MathLib::Mathfx {

using MathEx::CircleRemainder;

namespace {

constexpr float kPi = std::numbers::pi_v<float>;
constexpr float kTwoPi = 2 * kPi;

// A spring that is damped just enough not to swing.
float SpringStep(float value, float target, float& speed, float time, float frameTime) {
    const float stiffness = 2 / std::max(1e-4f, time);
    const float x = stiffness * frameTime;
    const float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
    const float distance = value - target;
    const float push = (speed + stiffness * distance) * frameTime;
    const float next = target + (distance + push) * decay;
    if ((distance < 0) == (next > target)) {
        speed = 0;
        return target;
    }
    speed = (speed - stiffness * push) * decay;
    return next;
}

float Step(float left, float dampening, float elapsed, float minStep) {
    return elapsed * minStep + std::abs(left) * DampenFactor(dampening, elapsed);
}

float Angle(const Engine::Quaternion& a, const Engine::Quaternion& b) {
    const float cosine = std::abs(a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w);
    constexpr float kEqual = 0.999999f;
    return cosine > kEqual ? 0 : 2 * std::acos(std::min(cosine, 1.0f)) * 180 / kPi;
}

}  // namespace

float CorrectFromAngle(float fromAngle, float toAngle) {
    const float below = CircleRemainder(toAngle - fromAngle);
    const float above = CircleRemainder(fromAngle - toAngle);
    return below < above ? toAngle - below : toAngle + above;
}

float ShortestTurn(float fromAngle, float toAngle) {
    const float turn = CircleRemainder(toAngle) - CircleRemainder(fromAngle);
    if (std::abs(turn) <= kPi) return turn;
    return turn > 0 ? turn - kTwoPi : turn + kTwoPi;
}

float FindNearestAngle(float fromAngle, float toAngle) {
    const float turn = CircleRemainder(toAngle) - CircleRemainder(fromAngle);
    if (std::abs(turn) <= kPi) return toAngle;
    return turn > 0 ? toAngle - kTwoPi : toAngle + kTwoPi;
}

float RotateDirection(float fromAngle, float toAngle) {
    return ShortestTurn(fromAngle, toAngle) > 0 ? 1 : -1;
}

float RecalcMediumAngleInDegrees(float a1, float a2, float coef) {
    const float first = a1 * kPi / 180;
    const float second = first + ShortestTurn(first, a2 * kPi / 180);
    return CircleRemainder(first * coef + (1 - coef) * second) * 180 / kPi;
}

float RandomNumber(Engine::Random& random, float min, float max) {
    return (max - min) * static_cast<float>(random.Next(100000)) / 100000 + min;
}

bool SmoothDamp(float& value, float target, float& speed, float time, float frameTime) {
    if (value == target) {
        speed = 0;
        return true;
    }
    const float larger = std::max(std::abs(value), std::abs(target));
    const float rest = target != 0 ? std::abs(value - target) / larger : value;
    value = rest > 0.01f ? SpringStep(value, target, speed, rest * time, frameTime) : target;
    return false;
}

float DampenFactor(float dampening, float elapsed) {
    return 1 - std::exp(-dampening * elapsed);
}

float MoveTowards(float current, float target, float maxDelta) {
    return current < target ? std::min(target, current + maxDelta) : std::max(target, current - maxDelta);
}

float Dampen(float current, float target, float dampening, float elapsed, float minStep) {
    return MoveTowards(current, target, Step(target - current, dampening, elapsed, minStep));
}

Engine::Quaternion MoveTowards(const Engine::Quaternion& current, const Engine::Quaternion& target, float maxDelta) {
    const float angle = Angle(current, target);
    return angle == 0 ? current : Slerp(current, target, std::clamp(maxDelta / angle, 0.0f, 1.0f));
}

Engine::Quaternion Dampen(const Engine::Quaternion& current, const Engine::Quaternion& target, float dampening,
                          float elapsed, float minStep) {
    return MoveTowards(current, target, Step(Angle(current, target), dampening, elapsed, minStep));
}

Engine::Vector3 Dampen(const Engine::Vector3& current, const Engine::Vector3& target, float dampening, float elapsed,
                       float minStep) {
    const float left = Length(target - current);
    const float step = Step(left, dampening, elapsed, minStep);
    return step >= left ? target : current + (target - current) * (step / left);
}

Engine::Vector3 TransformPoint(const Engine::Vector3& point, const Engine::Vector3& position,
                               const Engine::Quaternion& rotation, const Engine::Vector3& scale) {
    return position + rotation * Engine::Vector3{point.x * scale.x, point.y * scale.y, point.z * scale.z};
}

Engine::Vector3 InverseTransformPoint(const Engine::Vector3& point, const Engine::Vector3& position,
                                      const Engine::Quaternion& rotation, const Engine::Vector3& scale) {
    const Engine::Vector3 turned = rotation.Inverse() * (point - position);
    return {turned.x / scale.x, turned.y / scale.y, turned.z / scale.z};
}

std::optional<Engine::Vector2> LineIntersection(Engine::Vector2 p1, Engine::Vector2 p2, Engine::Vector2 p3,
                                                Engine::Vector2 p4) {
    const auto cross = [](Engine::Vector2 u, Engine::Vector2 v) { return u.x * v.y - u.y * v.x; };
    const Engine::Vector2 first = p2 - p1;
    const Engine::Vector2 second = p4 - p3;
    const float area = cross(first, second);
    if (area == 0) return std::nullopt;
    const float alongFirst = cross(p3 - p1, second) / area;
    const float alongSecond = cross(p3 - p1, first) / area;
    if (!(alongFirst >= 0 && alongFirst <= 1 && alongSecond >= 0 && alongSecond <= 1)) return std::nullopt;
    return p1 + first * alongFirst;
}

}  // namespace Tovu::MathLib::Mathfx
