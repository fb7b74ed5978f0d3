/*
 * Lets one globe grow out of the point of a star and shrink back into it. FlyTo and Leave only set
 * the goal; Update moves way_ between 0 and 1 and derives the size from it. A new star gets the
 * globe only at way_ 0, so a flight between two stars first goes all the way back.
 */
#include "gallery/stars/StarVisit.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "engine/scene/Scene.h"
#include "sky/render/stars/StarMeshes.h"

namespace Tovu::Sky {

namespace {

constexpr float kTime = 4;
constexpr float kPointWidth = 1;  // pixels, where the globe begins to show
constexpr float kWidth = 0.6f;    // of the screen, at the end

}  // namespace

void StarVisit::Create(Engine::SceneObject& sky) {
    RegisterStarSurfaceTemplate();
    globe_ = Engine::Global<Engine::Templates>().Instantiate("Templates/StarSurface", sky)->Get<StarSurface>();
}

void StarVisit::FlyTo(const Star& star) {
    isThere_ = true;
    direction_ = Engine::Vector3(star.Direction());
    color_ = StarLight(star.Bv);
}

void StarVisit::Update(const SpaceViewer& viewer, float seconds) {
    Engine::SceneObject& object = globe_->Object();
    if (way_ == 0 && isThere_) {
        object.SetPosition(direction_);
        globe_->color = color_;
    }
    const bool isNearer = isThere_ && object.Position() == direction_;
    // Four seconds there, a third of that back.
    way_ = std::clamp(way_ + (isNearer ? seconds : -3 * seconds) / kTime, 0.0f, 1.0f);
    if (way_ == 0) {
        // The frame that arrives at 0 only hides the globe; a later one unloads it.
        if (!object.IsActive() && globe_->IsReady()) globe_->UnloadResources();
        return object.SetActive(false);
    }
    // The same part nearer in each moment.
    const auto& screen = Engine::Global<Engine::Screen>();
    const float target = kWidth * static_cast<float>(std::min(screen.Width(), screen.Height()));
    // Grows by factors and slows down towards the end: for a target of 600 pixels, half the way
    // gives 600 to the power of 0.75, about 121.
    const float pixels = kPointWidth * std::pow(target / kPointWidth, way_ * (2 - way_));
    globe_->size = pixels * static_cast<float>(viewer.Tan() / screen.Height());
    object.SetActive(true);
    globe_->LoadResources();
}

}  // namespace Tovu::Sky
