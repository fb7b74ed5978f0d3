#pragma once

#include <optional>

#include "gallery/space/SpaceViewer.h"

namespace Tovu::Sky {

// How one stands beside a body.
struct SpaceStand {
    using Vector3D = MathLib::Vector3D;

    SpaceStand(const SolarObject& body, double jd);

    Vector3D up = Vector3D::up;
    Vector3D noon;  // from where angles about the body count

    // Turns y up, and z to the side of noon.
    MathLib::QuaternionD Frame() const;

    static bool IsCraft(const SolarObject& body);
    static bool IsOnGround(const SolarObject& body, double jd);
    // From how high above it one looks at first, in degrees.
    static double AltitudeOver(const SolarObject& body, double jd);
    // From where one sees it best, if that does not follow from its radius.
    static std::optional<double> DistanceOf(const SolarObject& body, double jd, const SpaceViewer& viewer);
};

}  // namespace Tovu::Sky
