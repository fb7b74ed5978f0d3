/*
 * Answers where a body is, how it is lit and how it comes to the screen, for the moment that the
 * time data gives. Nothing is stored between calls, so each answer follows the current object,
 * time and viewer. Both matrices go through Eye, which makes up for the rounding of scene
 * positions.
 */
#include "sky/render/bodies/SolarBodyProvider.h"

#include <algorithm>
#include <cmath>

#include "sky/model/bodies/SolarObject.h"
#include "sky/model/frames/IViewer.h"
#include "sky/model/frames/SkyCoreBase.h"

namespace Tovu::Sky {
namespace {

constexpr Engine::Vector3 kAbovePlace{0, 0.25f, 0};

// Where a model at such a distance lies among all others: from 0 to 1, in even steps for each doubling.
double DepthAt(double distance) {
    constexpr double nearest = 1e-7;
    constexpr double farthest = 1e9;
    // An example: a distance of 1 lies 7 of the 16 powers of ten up the range, at 0.4375.
    // Distances outside the range are held at 0 or 1.
    return std::clamp(std::log(distance / nearest) / std::log(farthest / nearest), 0.0, 1.0);
}

}  // namespace

Engine::Vector3 SolarBodyProvider::Shift() const {
    const SolarOrbit* orbit = object_->OrbitByJd(Jd());
    const bool isLanded = orbit && orbit->orbitType == SolarOrbit::OrbitType::Stationary;
    return isLanded ? kAbovePlace : Engine::Vector3{};
}

double SolarBodyProvider::Jd() const {
    return time_.Jd();
}

int SolarBodyProvider::LODNumber() const {
    return SkyCoreBase::Viewer()->LODNumber(*object_, Jd());
}

MathLib::Vector3D SolarBodyProvider::Position() const {
    return object_->GetPosition(Jd(), *SkyCoreBase::Navigator());
}

MathLib::QuaternionD SolarBodyProvider::Rotation() const {
    return object_->LocalRotation(Jd(), *SkyCoreBase::Navigator());
}

MathLib::Vector3D SolarBodyProvider::LightPosition() const {
    // Positions count from the navigator's centre, so the Sun lies at the centre's own place,
    // reversed.
    return -SkyCoreBase::Navigator()->Center(Jd());
}

MathLib::Vector3D SolarBodyProvider::LightDirection() const {
    return (LightPosition() - Position()).Normalized();
}

float SolarBodyProvider::PixelSize() const {
    return SkyCoreBase::Viewer()->PixelSize(*object_, Jd());
}

double SolarBodyProvider::SurfaceRadius() const {
    return SkyCoreBase::Viewer()->SurfaceRadius(*object_, Jd());
}

MathLib::Vector3D SolarBodyProvider::Eye(const Engine::SceneObject& place) const {
    const Vector3D lost = Position() - Vector3D(place.Position());
    const Vector3D shift = Vector3D(place.Rotation() * Shift()) * Length(place.LocalScale());
    // With the viewer at 10, the object at 13.00000004 and its scene place at 3, the eye comes to
    // -0.00000004, and the distance is exact again. A landed body was moved by BaseBody, and
    // adding the shift takes that move out of the difference.
    return SkyCoreBase::Viewer()->Position() - lost + shift;
}

Engine::Matrix4x4 SolarBodyProvider::Matrix(const Engine::SceneObject& place) const {
    const IViewer& viewer = *SkyCoreBase::Viewer();
    const auto [near, depth] = object_->GetLocalNearFar(viewer);
    // The last argument is the depth of the range, not its far end.
    return SkyCoreBase::UpdateMatrix(viewer, Eye(place), place.LocalToWorld(), near, depth);
}

Engine::Matrix4x4 SolarBodyProvider::ModelMatrix(const Engine::SceneObject& place) const {
    const IViewer& viewer = *SkyCoreBase::Viewer();
    const double radius = SurfaceRadius();
    const double ahead = Vector3D::Dot(Position() - viewer.Position(), viewer.Rotation() * Vector3D::forward);
    // The lower limit keeps near above zero when the viewer is close or inside. For radius 1, a
    // body 5 ahead gets 4 to 6, and one 0.5 ahead gets 0.01 to 1.5.
    const double near = std::max(ahead - radius, radius / 100);
    const double far = std::max(ahead + radius, near * 2);
    Engine::Matrix4x4 matrix = SkyCoreBase::UpdateMatrix(viewer, Eye(place), place.LocalToWorld(), near, far - near);
    const auto first = static_cast<float>(DepthAt(near));
    const auto all = static_cast<float>(DepthAt(far) - DepthAt(near));
    // Mixing in the w row survives the division by w, so a depth d becomes first + all * d. With
    // near 1 and far 10, 0 becomes 0.4375 and 1 becomes 0.5.
    for (std::size_t i = 0; i < 4; ++i) matrix.m[2][i] = first * matrix.m[3][i] + all * matrix.m[2][i];
    return matrix;
}

}  // namespace Tovu::Sky
