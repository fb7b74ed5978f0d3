/*
 * Gives float vectors of two, three and four components, with the arithmetic that rectangles,
 * rotations and matrices build on. For Vector2 and Vector3, sums, differences and products with a
 * number go through the compound operators, on a copy taken by value. Vector4 has no arithmetic of
 * its own and carries a w through a matrix product. Equality is exact, so computed values are
 * better compared with a tolerance.
 */
#pragma once

#include <cmath>

// Single-precision vectors: the geometry of the interface and of meshes. The sky itself is computed in doubles.
namespace Engine {

struct Vector2 {
    float x = 0;
    float y = 0;

    friend constexpr bool operator==(const Vector2&, const Vector2&) = default;
    constexpr Vector2 operator-() const { return {-x, -y}; }
    constexpr Vector2& operator+=(Vector2 v) { return *this = {x + v.x, y + v.y}; }
    constexpr Vector2& operator-=(Vector2 v) { return *this = {x - v.x, y - v.y}; }
    constexpr Vector2& operator*=(float k) { return *this = {x * k, y * k}; }
    friend constexpr Vector2 operator+(Vector2 a, Vector2 b) { return a += b; }
    friend constexpr Vector2 operator-(Vector2 a, Vector2 b) { return a -= b; }
    friend constexpr Vector2 operator*(Vector2 a, float k) { return a *= k; }
    friend constexpr Vector2 operator*(float k, Vector2 a) { return a *= k; }
    friend constexpr Vector2 operator/(Vector2 a, float k) { return {a.x / k, a.y / k}; }
};

struct Vector3 {
    float x = 0;
    float y = 0;
    float z = 0;

    constexpr Vector3() = default;
    constexpr Vector3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
    // Not explicit, so a Vector2 passes wherever a Vector3 is asked for and lies in the plane z =
    // 0.
    constexpr Vector3(Vector2 v, float z = 0) : x(v.x), y(v.y), z(z) {}
    constexpr Vector2 XY() const { return {x, y}; }

    friend constexpr bool operator==(const Vector3&, const Vector3&) = default;
    constexpr Vector3 operator-() const { return {-x, -y, -z}; }
    constexpr Vector3& operator+=(const Vector3& v) { return *this = {x + v.x, y + v.y, z + v.z}; }
    constexpr Vector3& operator-=(const Vector3& v) { return *this = {x - v.x, y - v.y, z - v.z}; }
    constexpr Vector3& operator*=(float k) { return *this = {x * k, y * k, z * k}; }
    friend constexpr Vector3 operator+(Vector3 a, const Vector3& b) { return a += b; }
    friend constexpr Vector3 operator-(Vector3 a, const Vector3& b) { return a -= b; }
    friend constexpr Vector3 operator*(Vector3 a, float k) { return a *= k; }
    friend constexpr Vector3 operator*(float k, Vector3 a) { return a *= k; }
    friend constexpr Vector3 operator/(const Vector3& a, float k) { return {a.x / k, a.y / k, a.z / k}; }
};

struct Vector4 {
    float x = 0;
    float y = 0;
    float z = 0;
    float w = 0;

    friend constexpr bool operator==(const Vector4&, const Vector4&) = default;
    // Drops w without dividing by it, which suits affine transforms but not a perspective one.
    constexpr Vector3 XYZ() const { return {x, y, z}; }
};

constexpr float Dot(Vector2 a, Vector2 b) {
    return a.x * b.x + a.y * b.y;
}
constexpr float Dot(const Vector3& a, const Vector3& b) {
    return a.x * b.x + a.y * b.y + a.z * b.z;
}
// The order matters: x cross y is z, y cross x is -z. Parallel vectors give zero.
constexpr Vector3 Cross(const Vector3& a, const Vector3& b) {
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}
// From `a` at 0 or below to `b` at 1 or above.
constexpr Vector3 Mix(const Vector3& a, const Vector3& b, float part) {
    // A part of 0.25 between 0 and 8 gives 2, and a part of 3 counts as 1. At 1 the sum a + (b -
    // a) may differ from b by rounding.
    return a + (b - a) * (part < 0 ? 0 : part > 1 ? 1 : part);
}
inline float Length(Vector2 v) {
    return std::sqrt(Dot(v, v));
}
inline float Length(const Vector3& v) {
    return std::sqrt(Dot(v, v));
}

// The zero vector stays the zero vector.
template <class V>
V Normalized(const V& v) {
    const float length = Length(v);
    // (3, 4) has length 5 and becomes (0.6, 0.8). A length that is not a number fails the
    // comparison too and gives the zero vector.
    return length > 0 ? v / length : V{};
}

}  // namespace Engine
