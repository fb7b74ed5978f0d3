/*
 * Angle, segment distance and text of four-component vectors, the two measures being handed to
 * shared templates.
 */
#include "mathlib/Vector4D.h"

#include <fmt/format.h>

#include "mathlib/VectorMeasures.h"

namespace Tovu::MathLib {

double Vector4D::Angle(const Vector4D& from, const Vector4D& to) {
    return Detail::Angle(from, to);
}

double Vector4D::DistanceToSegment(const Vector4D& point, const Vector4D& start, const Vector4D& end) {
    return Detail::DistanceToSegment(point, start, end);
}

// Each number takes its own precision argument; with 2 decimals, one reads (1.00, 1.00, 1.00,
// 1.00).
std::string Vector4D::ToString(int decimals) const {
    return fmt::format("({:.{}f}, {:.{}f}, {:.{}f}, {:.{}f})", x, decimals, y, decimals, z, decimals, w, decimals);
}

}  // namespace Tovu::MathLib
