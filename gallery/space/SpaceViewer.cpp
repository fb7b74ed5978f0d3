/*
 * Holds the geometry of the view: from the viewer's place, turn and field of view it tells where
 * things fall on the screen, how large they are, what hides them and how fine a map they deserve.
 * Sizes in pixels all rest on Tan and the screen's height, and the levels of detail follow from
 * PixelSize. Places are measured with the Sun at the origin.
 */
#include "gallery/space/SpaceViewer.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "engine/scene/SceneObject.h"
#include "mathlib/MathEx.h"
#include "sky/model/fixed/DeepSpaceObject.h"
#include "sky/model/satellites/Satellite.h"
#include "sky/render/surfaces/CastShadow.h"

namespace Tovu::Sky {
namespace {

constexpr double kHighestLevel = 6;
constexpr double kLevelBelowTiles = 4;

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
    // Has to come before the matrix is read below, so that it follows the new field of view and
    // not a matrix set by an earlier call.
    camera.ResetProjection();
    camera.SetPerspective(fieldOfView);
    Engine::Matrix4x4 flat = camera.ProjectionMatrix();
    for (float& element : flat.m[2]) element = 0;
    camera.SetProjectionMatrix(flat);
}

// Of the angle from the middle to a corner.
double SpaceViewer::UniversalCos() const {
    // A corner lies at Tan times Aspect to the side, Tan up and 1 ahead; with 90 degrees and a
    // square screen the result is 0.577.
    return 1 / std::hypot(1, Tan(), Tan() * Aspect());
}

float SpaceViewer::Height() const {
    return static_cast<float>(Engine::Global<Engine::Screen>().Height());
}

MathLib::Vector3D SpaceViewer::WorldToScreenCenteredPoint(const Vector3D& world) const {
    const Vector3D seen = turn.Inverse() * (world - place);
    // Pixels from the middle: with 90 degrees, 1000 pixels of height and a depth of 10, one unit
    // to the side makes 50. Behind the viewer z is negative and x and y are mirrored, so callers
    // have to check z.
    const double scale = Height() / 2 / Tan() / seen.z;
    return {seen.x * scale, seen.y * scale, seen.z};
}

bool SpaceViewer::IsVisible(const SkyObject& object, double jd) const {
    const auto* satellite = dynamic_cast<const Satellite*>(&object);
    if (satellite && IsBehind(*satellite, *satellite->Parent(jd), jd)) return false;
    const Vector3D center = object.GetPosition(jd, navigator);
    if (IsBehindSun(center)) return false;
    const double distance = Vector3D::Distance(center, place);
    // A satellite is a point as long as something of ten kilometres would be one.
    const double radius = satellite ? satellite->Radius() : SurfaceRadius(object, jd);
    // This is the diameter in pixels, as half the height and half the diameter cancel out.
    const double size = radius / distance * Height() / Tan();
    if (size < 0.5) return false;
    // From so near, a body can fill the view although its middle is off the screen or behind the
    // viewer.
    if (distance < 2 * radius) return true;
    const Vector3D seen = WorldToScreenCenteredPoint(center);
    const double width = Height() * Aspect();
    // The middle may lie one and a half diameters beyond the edge: with a width of 1000 and a size
    // of 100, up to 650 from the centre.
    return seen.z > 0 && std::abs(seen.x) < (width + 3 * size) / 2 && std::abs(seen.y) < (Height() + 3 * size) / 2;
}

// Which is drawn first of all bodies, so that it would cover none.
bool SpaceViewer::IsBehindSun(const Vector3D& thing) const {
    const Vector3D way = thing - place;
    // A fraction of the way to the thing: only between 0 and 1 does the Sun lie before it.
    const double along = Vector3D::Dot(-place, way) / way.SqrMagnitude();
    return 0 < along && along < 1 && (place + way * along).Magnitude() < kSunRadius;
}

bool SpaceViewer::IsBehind(const Vector3D& thing, const SolarObject& body, double jd) const {
    const Vector3D toBody = body.GetPosition(jd, navigator) - place;
    const Vector3D way = (thing - place).Normalized();
    const double along = Vector3D::Dot(toBody, way);
    // Here along is a length, since way is normalized; the body hides the thing only if the line
    // of sight passes its middle before reaching the thing, and within its radius.
    return 0 < along && along < Vector3D::Distance(thing, place) && (toBody - way * along).Magnitude() < body.Radius();
}

float SpaceViewer::PixelSize(const SkyObject& object, double jd) const {
    const double distance = Vector3D::Distance(object.GetPosition(jd, navigator), place);
    return static_cast<float>(SurfaceRadius(object, jd) / distance * Height() / Tan());
}

double SpaceViewer::SurfaceRadius(const SkyObject& object, double) const {
    // The body one stands on counts as having no size, which brings it to the lowest level.
    if (&object == ground) return 0;
    if (object.type() == SkyObjectType::Satellite) return Satellite::SurfaceRadius;
    if (const auto* body = dynamic_cast<const SolarObject*>(&object)) return body->Radius();
    const auto* cloud = dynamic_cast<const DeepSpaceObject*>(&object);
    return cloud ? cloud->FakeDistance() * std::tan(cloud->AngularDiameter() * MathLib::MathEx::Deg2Rad) / 2 : 0;
}

double SpaceViewer::Level(const SkyObject& object, double jd) const {
    // Each doubling of the size adds one level: 32 pixels give 0, and 512 give 4. The lower limit
    // of 1 keeps the logarithm from zero.
    return std::log2(std::max(2 * PixelSize(object, jd), 1.0f)) - 6;
}

int SpaceViewer::LODNumber(const SolarObject& object, double jd) const {
    // Below tiles the finest map would only take memory.
    const double highest = tiled.contains(&object) ? kLevelBelowTiles : kHighestLevel;
    return static_cast<int>(std::clamp(std::round(Level(object, jd)), 0.0, highest));
}

float SpaceViewer::LODCoef(const SolarObject& object, double jd, float minLOD, float maxLOD) const {
    // Rises from 0 at minLOD to 1 at maxLOD, which must differ: level 3 between 2 and 4 gives 0.5.
    return static_cast<float>(std::clamp((Level(object, jd) - minLOD) / (maxLOD - minLOD), 0.0, 1.0));
}

}  // namespace Tovu::Sky
