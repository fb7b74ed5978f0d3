/*
 * Gives a body's scene object its size and turn. The object is scaled evenly by the surface
 * radius, while flattening goes to the surfaces under it, so a ring keeps its own scale and is
 * merely told how high the globe is. Both kinds of body here set their scale through the same
 * helper.
 */
#include "sky/render/surfaces/SolarBody.h"

#include "engine/scene/SceneObject.h"
#include "sky/model/bodies/SolarObject.h"
#include "sky/model/frames/IViewer.h"
#include "sky/model/frames/SkyCoreBase.h"
#include "sky/render/surfaces/RingSurface.h"

namespace Tovu::Sky {
namespace {

// How high the globes are for their width, where one sees it.
constexpr struct {
    int planet;
    float ratio;
} kFlattened[] = {{5, 0.935f}, {6, 0.902f}};

float PolarToEquatorialRadius(const SolarObject& object) {
    for (const auto& [planet, ratio] : kFlattened) {
        // Both type and id must match, as ids alone are not tied to planets here; a planet with id
        // 5 gets 0.935, and what is not listed counts as round.
        if (object.type() == SkyObjectType::Planet && object.id == planet) return ratio;
    }
    return 1;
}

void SetScale(Engine::SceneObject& object, double radius) {
    const auto r = static_cast<float>(radius);
    object.SetLocalScale({r, r, r});
}

}  // namespace

void SolarBody::Init(const SolarObject& object, const ITimeData& time, const std::string& tag) {
    BaseBody::Init(object, time, tag);
    const float ratio = PolarToEquatorialRadius(object);
    for (const auto& [name, surface] : Surfaces()) {
        if (auto* ring = dynamic_cast<RingSurface*>(surface.Get())) {
            ring->globeHeight = ratio;
        } else {
            surface->Object().SetLocalScale({1, ratio, 1});
        }
    }
}

void SolarBody::UpdateTransformation() {
    Object().SetRotation(SkyCoreBase::Viewer()->AstroToScene(Provider().Rotation(), true));
    BaseBody::UpdateTransformation();
}

void SolarBody::UpdateScale() {
    SetScale(Object(), Provider().SurfaceRadius());
}

void SolarBody::OnUpdate() {
    BaseBody::OnUpdate();
    // Loading is asked for again at each update in sight, not once, because it may take several
    // calls to finish.
    if (IsVisible()) LoadResources();
}

void PointBody::UpdateScale() {
    // A comet's point keeps the scale it has.
    if (Provider().Object().type() == SkyObjectType::Comet) return;
    const double radius = Provider().SurfaceRadius();
    // scale_ starts as NaN, which equals nothing, so the first call gets past this test whatever
    // the radius is; later calls set the scale anew when the radius has changed.
    if (radius == scale_) return;
    scale_ = radius;
    SetScale(Object(), radius);
}

}  // namespace Tovu::Sky
