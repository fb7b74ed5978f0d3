/*
 * Arithmetic on four doubles, in which w counts like any other component, in lengths and
 * comparisons as well. The binary operators build on the compound ones, and the measures on
 * templates that need only the operators, Magnitude and Dot. Shorter vectors convert by
 * themselves, while the way back, which loses something, has to be written out.
 */
#pragma once

#include <cmath>
#include <string>

#include "mathlib/Vector3D.h"
#include "mathlib/VectorMeasures.h"

namespace Tovu::MathLib {

// Four doubles: a vector, or simply a record of four numbers.
struct Vector4D {
    double x = 0;
    double y = 0;
    double z = 0;
    double w = 0;

    static const Vector4D zero;
    static const Vector4D one;

    constexpr Vector4D() = default;
    constexpr Vector4D(double x, double y, double z, double w) : x(x), y(y), z(z), w(w) {}
    // Without a given w the fourth component is 0, so the length stays that of the three-component
    // vector.
    constexpr Vector4D(const Vector3D& v, double w = 0) : x(v.x), y(v.y), z(v.z), w(w) {}
    constexpr Vector4D(const Engine::Vector3& v) : Vector4D(Vector3D(v)) {}
    constexpr Vector4D(Engine::Vector2 v) : Vector4D(Vector3D(v)) {}

    explicit constexpr operator Vector3D() const { return {x, y, z}; }
    explicit constexpr operator Engine::Vector3() const {
        return {static_cast<float>(x), static_cast<float>(y), static_cast<float>(z)};
    }

    constexpr Vector4D operator-() const { return {-x, -y, -z, -w}; }
    // All four sums are formed before the assignment, so v may be this very vector.
    constexpr Vector4D& operator+=(const Vector4D& v) { return *this = {x + v.x, y + v.y, z + v.z, w + v.w}; }
    constexpr Vector4D& operator-=(const Vector4D& v) { return *this = {x - v.x, y - v.y, z - v.z, w - v.w}; }
    constexpr Vector4D& operator*=(double k) { return *this = {x * k, y * k, z * k, w * k}; }
    // The left operand is taken by value; that copy becomes the result and the caller's vector
    // stays as it is.
    friend constexpr Vector4D operator+(Vector4D a, const Vector4D& b) { return a += b; }
    friend constexpr Vector4D operator-(Vector4D a, const Vector4D& b) { return a -= b; }
    friend constexpr Vector4D operator*(Vector4D a, double k) { return a *= k; }
    friend constexpr Vector4D operator*(double k, Vector4D a) { return a *= k; }
    // One division and four products, so the last digit may differ from dividing each component.
    // For k = 0 the components become infinite or NaN.
    friend constexpr Vector4D operator/(Vector4D a, double k) { return a *= 1 / k; }

    // Approximate, as for Vector3D.
    friend constexpr bool operator==(const Vector4D& a, const Vector4D& b) {
        // The limit applies to the square: a difference of 0.9e-5 in w alone gives 8.1e-11 and
        // still counts as equal, 1.1e-5 gives 1.21e-10 and does not.
        return (a - b).SqrMagnitude() < SqrEqualDistance;
    }

    constexpr double SqrMagnitude() const { return x * x + y * y + z * z + w * w; }
    double Magnitude() const { return std::sqrt(SqrMagnitude()); }
    Vector4D Normalized() const {
        const double length = Magnitude();
        // The zero vector is returned unchanged, as its reciprocal length would be infinite.
        return length > 0 ? *this / length : *this;
    }

    static constexpr double Dot(const Vector4D& a, const Vector4D& b) {
        return a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w;
    }
    static double Distance(const Vector4D& a, const Vector4D& b) { return (a - b).Magnitude(); }
    static double Angle(const Vector4D& from, const Vector4D& to) { return Detail::Angle(from, to); }
    static double DistanceToSegment(const Vector4D& point, const Vector4D& start, const Vector4D& end) {
        return Detail::DistanceToSegment(point, start, end);
    }

    std::string ToString(int decimals = 4) const { return Detail::ToString({x, y, z, w}, decimals); }
};

inline constexpr Vector4D Vector4D::zero{0, 0, 0, 0};
inline constexpr Vector4D Vector4D::one{1, 1, 1, 1};

}  // namespace Tovu::MathLib
