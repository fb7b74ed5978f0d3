/*
 * Estimates how long the picture can stand still, by comparing where each body is and how it is
 * turned, as the viewer sees it, with the call before. The fastest change on the screen sets the
 * time. A move of the viewer counts as well.
 */
#include "gallery/space/SpaceMotion.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "sky/model/bodies/SolarObject.h"

namespace Tovu::Sky {

using MathLib::QuaternionD;
using MathLib::Vector3D;

double SpaceMotion::Rest(const SpaceViewer& viewer, const std::vector<const SolarObject*>& bodies, double jd) {
    constexpr double kUnseen = 0.125;  // pixels
    constexpr double kLongest = 10.0 / 86400;
    const QuaternionD toViewer = viewer.turn.Inverse();
    const std::vector<Pose> before = std::exchange(poses_, {});
    const double days = std::abs(jd - std::exchange(jd_, jd));
    double most = 0;
    for (const SolarObject* body : bodies) {
        const Pose pose{toViewer * (body->GetPosition(jd, viewer.navigator) - viewer.place),
                        toViewer * body->LocalRotation(jd, viewer.navigator)};
        poses_.push_back(pose);
        // Poses are matched by index, so the bodies must keep their order between calls.
        if (before.size() < poses_.size()) continue;
        const Pose& old = before[poses_.size() - 1];
        // Of the ground that is nearest to the viewer. Whatever turns behind a pixel does so unseen.
        const double distance = pose.place.Magnitude();
        const double radius = body->Radius();
        // The floor keeps the divisor above zero for a viewer on the ground.
        const double nearest = std::max(distance - radius, 0.01 * radius);
        const double along = Vector3D::Distance(pose.place, old.place) / distance;
        const double around = QuaternionD::Angle(pose.turn, old.turn) * radius / nearest;
        most = std::max(most, along + (radius / distance * viewer.Height() > viewer.Tan() ? around : 0));
    }
    const double pixels = most * viewer.Height() / 2 / viewer.Tan();
    // Half a pixel in 2 seconds allows 2 * 0.125 / 0.5 = 0.5 seconds. A changed number of bodies
    // gives 0.
    return before.size() == bodies.size() ? std::min(days * kUnseen / std::max(pixels, 1e-9), kLongest) : 0;
}

}  // namespace Tovu::Sky
