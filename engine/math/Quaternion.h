#pragma once

#include <cmath>
#include <limits>
#include <numbers>

#include "engine/math/Vector.h"

namespace Engine {

// The angles, in degrees and each from -180 to 180, by which a rotation (x, y, z, w) turns about z first, then about x,
// then about y. The turn about x stays within a right angle. Where it is one, the other two turn about the same axis:
// then there is none about z.
template <class Number>
struct EulerAnglesOf {
    Number x;
    Number y;
    Number z;

    EulerAnglesOf(Number qx, Number qy, Number qz, Number qw) {
        constexpr Number degrees = 180 / std::numbers::pi_v<Number>;
        // Half the difference of the turns about y and z, and half their sum, each with the length of its arrow.
        const Number differenceLength = std::hypot(qy - qz, qw + qx);
        const Number sumLength = std::hypot(qy + qz, qw - qx);
        const Number least = 1000 * std::numeric_limits<Number>::epsilon() * (differenceLength + sumLength);
        Number difference = std::atan2(qy - qz, qw + qx);
        Number sum = std::atan2(qy + qz, qw - qx);
        if (differenceLength < least) difference = sum;
        if (sumLength < least) sum = difference;
        x = 2 * std::atan2(differenceLength, sumLength) * degrees - 90;
        y = std::remainder((sum + difference) * degrees, Number(360));
        z = std::remainder((sum - difference) * degrees, Number(360));
    }
};

// A rotation. a * b turns by b first, then by a; q * v turns a vector.
struct Quaternion {
    float x = 0;
    float y = 0;
    float z = 0;
    float w = 1;

    friend constexpr bool operator==(const Quaternion&, const Quaternion&) = default;

    static Quaternion AngleAxis(float degrees, const Vector3& axis) {
        const float half = degrees * std::numbers::pi_v<float> / 360;
        const Vector3 v = Normalized(axis) * std::sin(half);
        return {v.x, v.y, v.z, std::cos(half)};
    }
    // Turns about z first, then about x, then about y.
    static Quaternion Euler(float x, float y, float z) {
        return AngleAxis(y, {0, 1, 0}) * AngleAxis(x, {1, 0, 0}) * AngleAxis(z, {0, 0, 1});
    }

    // What Euler takes, each from 0 to below 360.
    Vector3 EulerAngles() const {
        const EulerAnglesOf<float> angles(x, y, z, w);
        const auto wrap = [](float degrees) { return degrees < 0 ? std::fmod(degrees + 360, 360.0f) : degrees; };
        return {wrap(angles.x), wrap(angles.y), wrap(angles.z)};
    }

    constexpr Quaternion Inverse() const {
        const float k = 1 / (x * x + y * y + z * z + w * w);
        return {-x * k, -y * k, -z * k, w * k};
    }

    friend constexpr Quaternion operator*(const Quaternion& a, const Quaternion& b) {
        return {a.w * b.x + a.x * b.w + a.y * b.z - a.z * b.y, a.w * b.y + a.y * b.w + a.z * b.x - a.x * b.z,
                a.w * b.z + a.z * b.w + a.x * b.y - a.y * b.x, a.w * b.w - a.x * b.x - a.y * b.y - a.z * b.z};
    }
    friend constexpr Vector3 operator*(const Quaternion& q, const Vector3& v) {
        const Vector3 u{q.x, q.y, q.z};
        const Vector3 t = 2.0f * Cross(u, v);
        return v + q.w * t + Cross(u, t);
    }
};

// Along the shorter arc.
inline Quaternion Slerp(const Quaternion& a, Quaternion b, float t) {
    float cosine = a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w;
    if (cosine < 0) {
        b = {-b.x, -b.y, -b.z, -b.w};
        cosine = -cosine;
    }
    float ka = 1 - t;
    float kb = t;
    if (cosine < 0.9995f) {
        const float angle = std::acos(cosine);
        ka = std::sin(ka * angle) / std::sin(angle);
        kb = std::sin(kb * angle) / std::sin(angle);
    }
    const Quaternion q{ka * a.x + kb * b.x, ka * a.y + kb * b.y, ka * a.z + kb * b.z, ka * a.w + kb * b.w};
    const float k = 1 / std::sqrt(q.x * q.x + q.y * q.y + q.z * q.z + q.w * q.w);
    return {q.x * k, q.y * k, q.z * k, q.w * k};
}

}  // namespace Engine
