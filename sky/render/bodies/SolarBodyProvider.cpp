#include "sky/render/bodies/SolarBodyProvider.h"

#include "sky/model/bodies/SolarObject.h"
#include "sky/model/frames/IViewer.h"
#include "sky/model/frames/SkyCoreBase.h"

namespace Tovu::Sky {
namespace {

constexpr Engine::Vector3 kAbovePlace{0, 0.25f, 0};

}  // namespace

SolarBodyProvider::SolarBodyProvider(const SolarObject& object, const ITimeData& time) : object_(&object), time_(time) {
    const SolarOrbit* orbit = object.OrbitByJd(Jd());
    if (orbit && orbit->orbitType == SolarOrbit::OrbitType::Stationary) shift_ = kAbovePlace;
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

Engine::Matrix4x4 SolarBodyProvider::Matrix(const Engine::SceneObject& place) const {
    const IViewer& viewer = *SkyCoreBase::Viewer();
    // The scene has single precision: what it lost comes back here.
    const Vector3D lost = Position() - Vector3D(place.Position());
    const Vector3D shift = Vector3D(place.Rotation() * shift_) * Length(place.LocalScale());
    const auto [near, depth] = object_->GetLocalNearFar(viewer);
    return SkyCoreBase::UpdateMatrix(viewer, viewer.Position() - lost + shift, place.LocalToWorld(), near, depth);
}

}  // namespace Tovu::Sky
