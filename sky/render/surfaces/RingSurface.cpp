/*
 * Draws a planet's rings and, on the globe, the shadow they cast. RingSurface loads its mesh,
 * turns it after the Sun and multiplies its colour by a fade that Show and Hide start and
 * UpdateColors moves on. SolidRingSurface describes the ring to the globe's shader by a matrix and
 * a few values made from its radii.
 */
#include "sky/render/surfaces/RingSurface.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/scene/SceneObject.h"
#include "mathlib/Mathfx.h"
#include "sky/model/frames/IViewer.h"
#include "sky/model/frames/SkyCoreBase.h"
#include "sky/render/bodies/BaseBody.h"
#include "sky/render/surfaces/Looks.h"
#include "sky/render/surfaces/PathManager.h"

namespace Tovu::Sky {

using Engine::Matrix4x4;
using Engine::Quaternion;
using Engine::Vector3;
using MathLib::Curve;

namespace {

constexpr float kDegrees = 180 / std::numbers::pi_v<float>;

// Nothing to look at gives the default rotation, since a vector of length 0 cannot be normalized.
Quaternion LookRotation(const Vector3& direction) {
    return direction == Vector3{}
               ? Quaternion{}
               : Quaternion(MathLib::QuaternionD::LookRotation(MathLib::Vector3D(direction).Normalized()));
}

}  // namespace

// --- The ring

void RingSurface::Init(BaseBody& body, const std::string& tag) {
    SolidSurface::Init(body, tag);
    // From 1 to 1 in no time: the rings begin fully visible.
    fade_.StartAnimation(1, 1, Curve::Linear, 0);
}

void RingSurface::ConfigureLoader() {
    LodResourceLoaderObject& loader = Loader();
    loader.NeededLOD = [this] { return Body().Provider().LODNumber(); };
    loader.MaterialLoaded = [this](int level) { LoadingComplete(level); };
    loader.texturesPath = PathManager::Join(loader.texturesPath, MainTag());
    loader.meshPath = PathManager::Join(loader.meshPath, MainTag() + "Rings");
}

void RingSurface::LoadingComplete(int level) {
    SolidSurface::LoadingComplete(level);
    // Looks up a tag such as "SaturnRings", apart from the globe's own "Saturn". It comes after
    // the base class so that these values are the ones that stay.
    LookOf(MainTag() + "Rings").Apply(*Material());
    Material()->SetFloat("_GlobePolar", globeHeight);
}

void RingSurface::UpdateTransformation(const Matrix4x4&) {
    Engine::SceneObject& object = Object();
    // Cleared before ToLocal is asked, or the last turn would enter into the new angle.
    object.SetLocalRotation({});
    const Vector3 sun = ToLocal(Body().Provider().LightPosition() - Body().Provider().Position());
    // The half turn points the mesh's z axis away from the Sun. With the Sun on +x the angle is 90
    // + 180 = 270 degrees, which brings z to -x.
    object.SetLocalRotation(Quaternion::AngleAxis(std::atan2(sun.x, sun.z) * kDegrees + 180, {0, 1, 0}));
    // The matrix is made anew from the turned object; the one passed in is not used.
    if (SkyCoreBase::ProjectionHighQuality()) SolidSurface::UpdateTransformation(Body().Provider().Matrix(object));
}

void RingSurface::UpdateColors(const Engine::Color& color) {
    // The fade advances just here, by the time of one frame, so it needs this call in each frame
    // to reach its end.
    const float fade = fade_.Processing() ? fade_.Update(Engine::Global<Engine::Clock>().FrameTime()) : fade_.Current();
    SolidSurface::UpdateColors(color.WithAlpha(color.a * fade));
}

void RingSurface::Show() {
    if (!Object().IsActive() || fade_.Processing()) {
        Object().SetActive(true);
        // Drops what a Hide still under way has left, which would switch the object off at the end
        // of this fade. Starting from the current value avoids a jump: broken off at 0.4, it
        // climbs from 0.4.
        fade_.OnFinish.Clear();
        fade_.StartAnimation(1, fade_.Current(), Curve::NonLinear, animationTime);
    }
    OnShowDone();
}

void RingSurface::Hide() {
    if (!Object().IsActive() && !fade_.Processing()) return OnHideDone();
    // The object has to stay active until the fade ends, or the rings would vanish at once.
    fade_.OnFinish.Assign([this] { Object().SetActive(false); });
    fade_.StartAnimation(0, fade_.Current(), Curve::NonLinear, animationTime);
    OnShowDone();
}

// --- Its shadow

void SolidRingSurface::UpdateMaterial() {
    SolidSurface::UpdateMaterial();
    const Vector3 sun = ToLocal(Body().Provider().LightPosition() - Body().Provider().Position());
    // Brings Earth radii to the scale of the globe, whose own radius becomes 1.
    const auto scale = static_cast<float>(1 / Body().Provider().SurfaceRadius());
    Engine::Material& material = *Material();
    material.SetMatrix("shadowMatrix", CalculateCircleShadowMatrix(maxRingRadius, {}, {0, 1, 0}, sun, {}, scale));
    material.SetVector("shadowValues", ShadowValues(minRingRadius, maxRingRadius));
    material.SetTexture("shadowTexture", shadowTexture);
}

Engine::Vector4 SolidRingSurface::ShadowValues(float minRadius, float maxRadius) {
    const float inner = minRadius / maxRadius;
    // The second value stretches the ring's width to 0..1: with radii 20 and 40 the inner edge is
    // 0.5 and the factor 2, so 0.75 falls on 0.5. A ring without width gets 0 in place of a
    // division by zero.
    return {inner, inner == 1 ? 0 : 1 / (1 - inner), maxRadius + 1, 0};
}

Matrix4x4 SolidRingSurface::CalculateCircleShadowMatrix(float occluderRadius, const Vector3& occluderPosition,
                                                        const Vector3& occluderUp, const Vector3& lightSourcePosition,
                                                        const Vector3& receiverPosition, float uniformScale) {
    const Quaternion toLight = LookRotation(lightSourcePosition - occluderPosition);
    // The ring's axis as the light sees it, with z along the ray. A z of 0.5 makes the ellipse
    // half as high as it is wide; at 0 the scale would be flat and the matrix at the end could not
    // be inverted, hence the least height.
    const Vector3 up = toLight.Inverse() * occluderUp;
    // Seen from the light the ring is an ellipse; one that turns its edge to it still has some height.
    const float height = std::copysign(std::max(std::abs(up.z), 1e-4f), -up.z) * occluderRadius;
    // Rolls about the ray until y follows the tilted axis, so that the ellipse's short side lies
    // along y and a plain scale can describe it.
    const Quaternion turn = toLight * Quaternion::AngleAxis(-std::atan2(up.x, up.y) * kDegrees, {0, 0, 1});
    const Vector3 scale{occluderRadius * uniformScale, height * uniformScale, uniformScale};
    return Matrix4x4::TRS(receiverPosition, turn, scale).Inverse();
}

}  // namespace Tovu::Sky
