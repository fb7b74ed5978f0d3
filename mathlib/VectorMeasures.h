/*
 * Templates for angle and segment distance, for vector types with arithmetic operators, Magnitude
 * and Dot.
 */
#pragma once

#include <algorithm>
#include <cmath>
#include <initializer_list>
#include <string>

// What Vector3D and Vector4D do alike.
namespace Tovu::MathLib::Detail {

template <class V>
double Angle(const V& from, const V& to) {
    const double fromLength = from.Magnitude();
    const double toLength = to.Magnitude();
    if (fromLength == 0 || toLength == 0) return 0;
    const V u = from / fromLength;
    const V v = to / toLength;
    // The arc cosine cannot tell small angles apart; the chord can.
    const double chord = (u - v).Magnitude();
    // Half the chord is the sine of half the angle. The limit of 0.5 corresponds to about 29
    // degrees.
    if (chord < 0.5) return 2 * std::asin(chord * 0.5);
    // Rounding may push the product slightly beyond 1, where the arc cosine is NaN.
    return std::acos(std::clamp(V::Dot(u, v), -1.0, 1.0));
}

template <class V>
double DistanceToSegment(const V& point, const V& start, const V& end) {
    const V along = end - start;
    const double reach = V::Dot(point - start, along);
    const double length = V::Dot(along, along);
    // Tested first, this also catches a segment of no length, which would otherwise lead to 0 / 0.
    if (reach >= length) return (point - end).Magnitude();
    if (reach <= 0) return (point - start).Magnitude();
    // For the point (3, 4, 0) and a segment from the origin to (10, 0, 0), reach is 30 and length
    // 100; the foot is (3, 0, 0), the distance 4.
    return (point - start - along * (reach / length)).Magnitude();
}

// "(1.00, 2.00, 3.00)"
std::string ToString(std::initializer_list<double> parts, int decimals);

}  // namespace Tovu::MathLib::Detail
