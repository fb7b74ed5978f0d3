#include "gallery/space/SpaceViewer.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "engine/scene/SceneObject.h"
#include "mathlib/MathEx.h"

namespace Tovu::Sky {
namespace {

constexpr double kHighestLevel = 6;

double Aspect() {
    const auto& screen = Engine::Global<Engine::Screen>();
    return static_cast<double>(screen.Width()) / screen.Height();
}

}  // namespace

double SpaceViewer::Tan() const {
    return std::tan(fieldOfView / 2 * MathLib::MathEx::Deg2Rad);
}

void SpaceViewer::Aim(Engine::Camera& camera) const {
    camera.Object().SetLocalRotation(Engine::Quaternion(turn));
    camera.ResetProjection();
    camera.SetPerspective(fieldOfView);
    Engine::Matrix4x4 flat = camera.ProjectionMatrix();
    for (float& element : flat.m[2]) element = 0;
    camera.SetProjectionMatrix(flat);
}

// Of the angle from the middle to a corner.
double SpaceViewer::UniversalCos() const {
    return 1 / std::hypot(1, Tan(), Tan() * Aspect());
}

float SpaceViewer::Height() const {
    return static_cast<float>(Engine::Global<Engine::Screen>().Height());
}

MathLib::Vector3D SpaceViewer::WorldToScreenCenteredPoint(const Vector3D& world) const {
    const Vector3D seen = turn.Inverse() * (world - place);
    const double scale = Height() / 2 / Tan() / seen.z;
    return {seen.x * scale, seen.y * scale, seen.z};
}

bool SpaceViewer::IsVisible(const SkyObject& object, double jd) const {
    const float size = PixelSize(object, jd);
    if (size < 0.5f) return false;
    const Vector3D center = object.GetPosition(jd, navigator);
    const double radius = SurfaceRadius(object, jd);
    if (Vector3D::Distance(center, place) < 2 * radius) return true;
    const Vector3D seen = WorldToScreenCenteredPoint(center);
    const double width = Height() * Aspect();
    return seen.z > 0 && std::abs(seen.x) < (width + 3 * size) / 2 && std::abs(seen.y) < (Height() + 3 * size) / 2;
}

float SpaceViewer::PixelSize(const SkyObject& object, double jd) const {
    const double distance = Vector3D::Distance(object.GetPosition(jd, navigator), place);
    return static_cast<float>(SurfaceRadius(object, jd) / distance * Height() / Tan());
}

double SpaceViewer::SurfaceRadius(const SkyObject& object, double) const {
    const auto* body = dynamic_cast<const SolarObject*>(&object);
    return body ? body->Radius() : 0;
}

double SpaceViewer::TargetFov(const SkyObject& object) const {
    return 2 * std::atan2(1.5 * SurfaceRadius(object, 0), 1) * MathLib::MathEx::Rad2Deg;
}

double SpaceViewer::Level(const SkyObject& object, double jd) const {
    return std::log2(std::max(2 * PixelSize(object, jd), 1.0f)) - 6;
}

int SpaceViewer::LODNumber(const SolarObject& object, double jd) const {
    return static_cast<int>(std::clamp(std::round(Level(object, jd)), 0.0, kHighestLevel));
}

float SpaceViewer::LODCoef(const SolarObject& object, double jd, float minLOD, float maxLOD) const {
    return static_cast<float>(std::clamp((Level(object, jd) - minLOD) / (maxLOD - minLOD), 0.0, 1.0));
}

}  // namespace Tovu::Sky
