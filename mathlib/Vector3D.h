#pragma once

#include <cmath>
#include <string>

#include "engine/math/Vector.h"

namespace Tovu::MathLib {

// Two vectors of the sky are equal when the square of their distance is below this: (1e-5)² in single precision.
inline constexpr double SqrEqualDistance = 9.999999439624929e-11;

// A position, direction or offset in double precision.
//
//   const Vector3D toMoon = moon - observer;
//   const double degrees = Vector3D::Angle(toMoon, toSun) * MathEx::Rad2Deg;
//
// Single-precision vectors widen by themselves; the way back is written out: `Engine::Vector3(toMoon)`.
struct Vector3D {
    double x = 0;
    double y = 0;
    double z = 0;

    static const Vector3D zero;
    static const Vector3D one;
    static const Vector3D up;
    static const Vector3D down;
    static const Vector3D left;
    static const Vector3D right;
    static const Vector3D forward;
    static const Vector3D back;

    constexpr Vector3D() = default;
    constexpr Vector3D(double x, double y, double z) : x(x), y(y), z(z) {}
    constexpr Vector3D(const Engine::Vector3& v) : x(v.x), y(v.y), z(v.z) {}
    constexpr Vector3D(Engine::Vector2 v) : x(v.x), y(v.y) {}

    explicit constexpr operator Engine::Vector3() const {
        return {static_cast<float>(x), static_cast<float>(y), static_cast<float>(z)};
    }
    explicit constexpr operator Engine::Vector2() const { return {static_cast<float>(x), static_cast<float>(y)}; }

    constexpr Vector3D operator-() const { return {-x, -y, -z}; }
    constexpr Vector3D& operator+=(const Vector3D& v) { return *this = {x + v.x, y + v.y, z + v.z}; }
    constexpr Vector3D& operator-=(const Vector3D& v) { return *this = {x - v.x, y - v.y, z - v.z}; }
    constexpr Vector3D& operator*=(double k) { return *this = {x * k, y * k, z * k}; }
    friend constexpr Vector3D operator+(Vector3D a, const Vector3D& b) { return a += b; }
    friend constexpr Vector3D operator-(Vector3D a, const Vector3D& b) { return a -= b; }
    friend constexpr Vector3D operator*(Vector3D a, double k) { return a *= k; }
    friend constexpr Vector3D operator*(double k, Vector3D a) { return a *= k; }
    friend constexpr Vector3D operator/(Vector3D a, double k) { return a *= 1 / k; }

    // Approximate, hence not transitive: no key for a map. Compare x, y and z where exactness is meant.
    friend constexpr bool operator==(const Vector3D& a, const Vector3D& b) {
        return SqrDistance(a, b) < SqrEqualDistance;
    }

    constexpr double SqrMagnitude() const { return x * x + y * y + z * z; }
    double Magnitude() const { return std::sqrt(SqrMagnitude()); }
    // The zero vector stays the zero vector.
    Vector3D Normalized() const {
        const double length = Magnitude();
        return length > 0 ? Vector3D{x / length, y / length, z / length} : *this;
    }
    // Some vector at a right angle to this one, of no particular length; zero for multiples of (1, -1, 1).
    constexpr Vector3D Orthogonal() const { return {y + z, z - x, -x - y}; }

    static constexpr Vector3D Scale(const Vector3D& a, const Vector3D& b) { return {a.x * b.x, a.y * b.y, a.z * b.z}; }
    static constexpr double Dot(const Vector3D& a, const Vector3D& b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
    static constexpr Vector3D Cross(const Vector3D& a, const Vector3D& b) {
        return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
    }
    static constexpr double SqrDistance(const Vector3D& a, const Vector3D& b) { return (a - b).SqrMagnitude(); }
    static double Distance(const Vector3D& a, const Vector3D& b) { return (a - b).Magnitude(); }
    // Radians from 0 to pi, exact for the smallest angles too; 0 when one of the vectors is zero.
    static double Angle(const Vector3D& from, const Vector3D& to);
    // Negative when the turn from `from` to `to` goes clockwise about `axis`.
    static double SignedAngle(const Vector3D& from, const Vector3D& to, const Vector3D& axis);
    static double DistanceToSegment(const Vector3D& point, const Vector3D& start, const Vector3D& end);

    // "(1.0000, 2.0000, 3.0000)"
    std::string ToString(int decimals = 4) const;
};

inline constexpr Vector3D Vector3D::zero{0, 0, 0};
inline constexpr Vector3D Vector3D::one{1, 1, 1};
inline constexpr Vector3D Vector3D::up{0, 1, 0};
inline constexpr Vector3D Vector3D::down{0, -1, 0};
inline constexpr Vector3D Vector3D::left{-1, 0, 0};
inline constexpr Vector3D Vector3D::right{1, 0, 0};
inline constexpr Vector3D Vector3D::forward{0, 0, 1};
inline constexpr Vector3D Vector3D::back{0, 0, -1};

}  // namespace Tovu::MathLib
