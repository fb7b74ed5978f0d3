#pragma once

#include <memory>
#include <vector>

#include "gallery/space/SpaceViewer.h"

namespace Tovu::Sky {

// How fast the picture of the bodies changes by itself.
class SpaceMotion {
public:
    // The days in which nothing moves by more than a small part of a pixel, from how all moved since the last call.
    double Rest(const SpaceViewer& viewer, const std::vector<const SolarObject*>& bodies, double jd);

private:
    // As the viewer sees it.
    struct Pose {
        MathLib::Vector3D place;
        MathLib::QuaternionD turn;
    };
    std::vector<Pose> poses_;
    double jd_ = 0;
};

}  // namespace Tovu::Sky
