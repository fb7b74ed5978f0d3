#pragma once

#include <string>

#include "engine/math/Quaternion.h"
#include "mathlib/Vector3D.h"

namespace Tovu::MathLib {

// A rotation in double precision: (x, y, z) = axis · sin(angle/2), w = cos(angle/2). Angles are radians unless a name
// says degrees.
//
//   const QuaternionD view = QuaternionD::YRotation(azimuth) * QuaternionD::XRotation(-altitude);
//   const Vector3D direction = view * Vector3D::forward;
//
// a * b turns by b first, then by a.
struct QuaternionD {
    double x = 0;
    double y = 0;
    double z = 0;
    double w = 1;

    static const QuaternionD identity;

    constexpr QuaternionD() = default;
    constexpr QuaternionD(double x, double y, double z, double w) : x(x), y(y), z(z), w(w) {}
    constexpr QuaternionD(const Engine::Quaternion& q) : x(q.x), y(q.y), z(q.z), w(q.w) {}
    explicit constexpr operator Engine::Quaternion() const {
        return {static_cast<float>(x), static_cast<float>(y), static_cast<float>(z), static_cast<float>(w)};
    }

    // No turn for a zero axis, which may have any length.
    static QuaternionD AngleAxis(double angle, const Vector3D& axis);
    static QuaternionD XRotation(double radians);
    static QuaternionD YRotation(double radians);
    static QuaternionD ZRotation(double radians);
    // Roll about z first, then pitch about x, then yaw about y.
    static QuaternionD EulerRad(double pitch, double yaw, double roll);
    static QuaternionD EulerDeg(double pitch, double yaw, double roll);
    // Turns z onto `forward`, a unit vector, and y into the plane of `forward` and `up`.
    static QuaternionD LookRotation(const Vector3D& forward, const Vector3D& up = Vector3D::up);
    // The shortest turn from one unit vector to another; no turn for opposite ones.
    static QuaternionD FromToRotation(const Vector3D& from, const Vector3D& to);

    friend constexpr QuaternionD operator*(const QuaternionD& a, const QuaternionD& b) {
        return {a.w * b.x + a.x * b.w + a.y * b.z - a.z * b.y, a.w * b.y + a.y * b.w + a.z * b.x - a.x * b.z,
                a.w * b.z + a.z * b.w + a.x * b.y - a.y * b.x, a.w * b.w - a.x * b.x - a.y * b.y - a.z * b.z};
    }
    friend constexpr Vector3D operator*(const QuaternionD& q, const Vector3D& v) {
        const double s = -(q.x * v.x + q.y * v.y + q.z * v.z);
        const double a = q.w * v.x + q.y * v.z - q.z * v.y;
        const double b = q.w * v.y + q.z * v.x - q.x * v.z;
        const double c = q.w * v.z + q.x * v.y - q.y * v.x;
        return {q.y * c + q.w * a - q.x * s - q.z * b, q.z * a + q.w * b - q.y * s - q.x * c,
                q.x * b + q.w * c - q.z * s - q.y * a};
    }
    // The same turn as q * v, not the way back.
    friend constexpr Vector3D operator*(const Vector3D& v, const QuaternionD& q) { return q * v; }

    friend constexpr QuaternionD operator+(const QuaternionD& a, const QuaternionD& b) {
        return {a.x + b.x, a.y + b.y, a.z + b.z, a.w + b.w};
    }
    friend constexpr QuaternionD operator-(const QuaternionD& a, const QuaternionD& b) {
        return {a.x - b.x, a.y - b.y, a.z - b.z, a.w - b.w};
    }
    friend constexpr QuaternionD operator*(const QuaternionD& a, double k) {
        return {a.x * k, a.y * k, a.z * k, a.w * k};
    }
    friend constexpr QuaternionD operator*(double k, const QuaternionD& a) { return a * k; }
    static constexpr double Dot(const QuaternionD& a, const QuaternionD& b) {
        return a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w;
    }

    QuaternionD Normalized() const;
    static constexpr QuaternionD Conjugate(const QuaternionD& q) { return {-q.x, -q.y, -q.z, q.w}; }
    // The way back of a unit rotation. For any other use the member of the same name.
    static constexpr QuaternionD Inverse(const QuaternionD& q) { return Conjugate(q); }
    constexpr QuaternionD Inverse() const { return Conjugate(*this) * (1 / Dot(*this, *this)); }

    // Of the turn between two unit rotations, from 0 to pi.
    static double Angle(const QuaternionD& a, const QuaternionD& b);
    struct AxisAngle {
        Vector3D axis;
        double angle;
    };
    // The angle lies in (-pi, pi].
    AxisAngle GetAxisAngle() const;
    // The angle lies in [0, pi].
    AxisAngle GetAxisAngleAbs() const;

    // Along the shorter arc; goes on beyond the ends for t outside 0 to 1.
    static QuaternionD Slerp(const QuaternionD& from, QuaternionD to, double t);
    static QuaternionD SlerpAbs(const QuaternionD& from, const QuaternionD& to, double t);

    // Pitch, yaw and roll in degrees: what EulerDeg takes, for a pitch within 90 degrees. Where it is 90, the yaw says
    // it all and there is no roll.
    Vector3D EulerAngles() const;

    // From right-handed to left-handed axes and back.
    static constexpr QuaternionD Rh2Lh(const QuaternionD& q) { return {q.x, -q.y, -q.z, q.w}; }

    // Rolls about the forward direction: SetUp until `up` lies above, SetVertical by the smallest angle until the
    // own up direction lies in one plane with `up`.
    static QuaternionD SetUp(const QuaternionD& q, const Vector3D& up);
    static QuaternionD SetVertical(const QuaternionD& q, const Vector3D& up);

    std::string ToString(int decimals = 4) const;
};

inline constexpr QuaternionD QuaternionD::identity{0, 0, 0, 1};

}  // namespace Tovu::MathLib
