/*
 * Angles, segment distances and text for Vector3D, resting on helpers that work for other vector
 * sizes too.
 */
#include "mathlib/Vector3D.h"

#include <fmt/format.h>

#include "mathlib/VectorMeasures.h"

namespace Tovu::MathLib {

std::string Detail::ToString(std::initializer_list<double> parts, int decimals) {
    std::string text;
    // Empty text marks the first part, which gets the bracket instead of a comma.
    for (const double part : parts) text += fmt::format("{}{:.{}f}", text.empty() ? "(" : ", ", part, decimals);
    return text + ")";
}

double Vector3D::Angle(const Vector3D& from, const Vector3D& to) {
    return Detail::Angle(from, to);
}

// From right to up about forward the cross product is (0, 0, 1), its dot product with the axis is
// 1, and the angle is +pi/2.
double Vector3D::SignedAngle(const Vector3D& from, const Vector3D& to, const Vector3D& axis) {
    // In single precision, so that the noise of parallel vectors counts as positive.
    const bool clockwise = static_cast<float>(Dot(axis, Cross(from, to))) < 0;
    const double angle = Angle(from, to);
    return clockwise ? -angle : angle;
}

double Vector3D::DistanceToSegment(const Vector3D& point, const Vector3D& start, const Vector3D& end) {
    return Detail::DistanceToSegment(point, start, end);
}

std::string Vector3D::ToString(int decimals) const {
    return Detail::ToString({x, y, z}, decimals);
}

}  // namespace Tovu::MathLib
