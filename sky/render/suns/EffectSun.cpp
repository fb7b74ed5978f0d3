/*
 * Adds glare to the observer's picture in two steps hung on that camera's events. Before it
 * renders, DrawMask draws the star's part of the screen into a small mask with a second camera and
 * blurs it; after the scene, AddGlare lays the mask over that same part. part_ links the two: it
 * is emptied before each render, and while it stays empty nothing is added.
 */
#include "sky/render/suns/EffectSun.h"

#include <cmath>
#include <numbers>

#include "common/interface/meshes/SceneObjectExtensions.h"
#include "engine/base/Global.h"
#include "engine/math/Rounding.h"
#include "engine/render/Camera.h"
#include "engine/render/Graphics.h"
#include "engine/scene/Scene.h"
#include "sky/model/frames/VisualState.h"

namespace Tovu::Sky {

using Engine::Global;
using Engine::Rect;
using Engine::RenderTexture;

namespace {

enum Pass { kSpreadAcross, kSpreadUp, kAdd };

// Fills the picture with a part of it.
Engine::Matrix4x4 ZoomTo(const Rect& part, const Rect& picture) {
    // Scales, then shifts by a multiple of w, so it still holds after the perspective division.
    // For a picture 1000 wide and a part from 600 to 800, across is 5 and the shift -2: the part's
    // edges at 0.2 and 0.6 land on -1 and 1.
    const float across = picture.width / part.width;
    const float up = picture.height / part.height;
    const Engine::Vector2 middle = part.Center() - picture.Center();
    return {{{across, 0, 0, -2 * middle.x / part.width},
             {0, up, 0, -2 * middle.y / part.height},
             {0, 0, 1, 0},
             {0, 0, 0, 1}}};
}

}  // namespace

EffectSun::Size EffectSun::MaskSize(const Rect& part, int downsample) {
    constexpr int kLeast = 64;
    const auto scale = static_cast<float>(downsample);
    const Size size{Engine::Truncate<int>(part.width / scale), Engine::Truncate<int>(part.height / scale)};
    // One short side makes the whole mask 64 by 64: 300 by 100 halved is 150 by 50 and falls back.
    // The lost proportions do no harm, as AddGlare stretches the mask over the part again.
    return size.width < kLeast || size.height < kLeast ? Size{kLeast, kLeast} : size;
}

void EffectSun::OnStart() {
    effect_ = std::make_unique<Engine::Material>(effectShader);
    maskCamera_ = &Object().AddChild("MaskCamera").Add<Engine::Camera>();
    maskCamera_->SetEnabled(false);
    const Engine::SceneObject* object = Global<Engine::Scene>().FindByName("ObserverCamera");
    auto* observer = object ? object->Get<Engine::Camera>() : nullptr;
    if (!observer) return;
    beforeRender_ = observer->BeforeRender.Subscribe([this](const Engine::Camera& camera) {
        part_ = {};
        if (IsActiveAndEnabled() && Global<VisualState>().SupportSunEffect()) DrawMask(camera);
    });
    afterScene_ = observer->AfterScene.Subscribe([this](const Engine::Camera&) { AddGlare(); });
}

float EffectSun::SizeFor(const Engine::Camera& observer) const {
    const Engine::Matrix4x4& place = Object().LocalToWorld();
    const Engine::Vector3 middle = place.Point({});
    const float away = Length(middle - observer.Object().Position());
    const float tan = std::tan(observer.FieldOfView() * std::numbers::pi_v<float> / 360);
    // The object's radius is one local unit. With a field of view of 60 degrees, radius 1 at
    // distance 10 gives 0.1 / 0.577, about 0.17 of half the screen.
    return Length(place.Point({0, 1, 0}) - middle) / away / tan;
}

void EffectSun::DrawMask(const Engine::Camera& observer) {
    if (SizeFor(observer) > largest) return;
    const Rect part = Interface::GetObjectScreenRect(Object(), observer, border);
    if (part.width <= 0 || part.height <= 0) return;
    part_ = part;
    const Size size = MaskSize(part_, downsample);
    if (!mask_ || Size{mask_->Width(), mask_->Height()} != size) {
        // Both textures go together, so that Blur can copy back and forth between equal sizes.
        OnDisable();
        mask_ = RenderTexture::Temporary(size.width, size.height, depthBuffer);
        half_ = RenderTexture::Temporary(size.width, size.height);
    }
    maskCamera_->CopyFrom(observer);
    maskCamera_->SetClear(Engine::ClearMode::Color);
    maskCamera_->SetBackground({0, 0, 0, 0});
    maskCamera_->SetViewport({0, 0, 1, 1});
    maskCamera_->SetTarget(mask_);
    maskCamera_->SetProjectionMatrix(ZoomTo(part_, observer.PixelViewport()) * observer.ProjectionMatrix());
    maskCamera_->Render(maskShader);
    maskCamera_->SetTarget(nullptr);
    Blur();
}

void EffectSun::Blur() {
    auto& graphics = Global<Engine::Graphics>();
    for (int i = 0; i < blurIterations; ++i) {
        // The step widens with each round: for a side of 200 and a blurSize of 0.01 it is 2
        // pixels, then 3. Each round ends in mask_, which AddGlare reads.
        const auto step = [&](int side) { return blurSize * static_cast<float>(side) + static_cast<float>(i); };
        effect_->SetVector("_Parameter", {step(mask_->Width()), step(mask_->Height()), 0, 1});
        graphics.Blit(mask_, half_, *effect_, kSpreadAcross);
        graphics.Blit(half_, mask_, *effect_, kSpreadUp);
    }
}

void EffectSun::AddGlare() {
    if (part_.width <= 0) return;
    effect_->SetMainTexture(mask_);
    Global<Engine::Graphics>().DrawQuad({part_}, *effect_, kAdd);
    effect_->SetMainTexture(nullptr);
}

}  // namespace Tovu::Sky
