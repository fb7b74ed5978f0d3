/*
 * Lets the camera draw into a texture of light and makes the screen's picture from it after each
 * render. OnLateUpdate keeps the textures at the size of the screen, and Develop blurs the light
 * into three ever smaller glows, adds them up and draws the result. In the first frames Practise
 * takes the place of Develop.
 */
#include "sky/render/bodies/Darkroom.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "engine/render/Camera.h"
#include "engine/render/Graphics.h"
#include "engine/scene/SceneObject.h"

namespace Tovu::Sky {
namespace {

using Engine::RenderTexture;

// Half floats keep light brighter than 1, which the glow and the final curve need.
constexpr auto kLight = Engine::TargetFormat::Rgba16F;

// The passes of the shader "Blur".
enum Pass { kUp = 1, kAcross = 2, kCorners = 5 };
// Of the shader "Space/Develop".
constexpr int kSum = 1;

}  // namespace

void Darkroom::OnCreate() {
    blur_->SetVector("_Parameter", {1, 0, 0, 0});
    auto& camera = *Object().Get<Engine::Camera>();
    before_ = camera.BeforeRender.Subscribe([this](Engine::Camera&) {
        if (practised_ < kSteps) Engine::Global<Engine::Graphics>().AllowNewLooks(1);
    });
    after_ = camera.AfterRender.Subscribe([this](Engine::Camera& c) { Develop(c); });
    // Called at once, so that the camera has its target before the first render.
    OnLateUpdate();
}

void Darkroom::OnLateUpdate() {
    const auto& screen = Engine::Global<Engine::Screen>();
    int width = screen.Width();
    int height = screen.Height();
    if (light_ && light_->Width() == width && light_->Height() == height) return;
    light_ = std::make_shared<RenderTexture>(width, height, RenderTexture::DepthBuffer::WhenNeeded, kLight);
    Object().Get<Engine::Camera>()->SetTarget(light_);
    for (Glow& glow : glows_) {
        // A quarter of the size before, rounded up: 1920 x 1080 gives 480 x 270, then 120 x 68,
        // then 30 x 17.
        width = std::max((width + 3) / 4, 1);
        height = std::max((height + 3) / 4, 1);
        for (Picture* picture : {&glow.half, &glow.whole}) {
            *picture = std::make_shared<RenderTexture>(width, height, RenderTexture::DepthBuffer::None, kLight);
        }
        // The textures are new objects, so the material must be told about them again.
        develop_->SetTexture(glow.name, glow.whole);
    }
}

// All steps and all that the camera sees would hold up the first frame, because each look has to be compiled.
void Darkroom::Practise() {
    const std::array<std::pair<const Engine::Material*, int>, kSteps> steps = {{{blur_.get(), kCorners},
                                                                                {blur_.get(), kUp},
                                                                                {blur_.get(), kAcross},
                                                                                {develop_.get(), kSum},
                                                                                {develop_.get(), 0}}};
    const auto [material, pass] = steps[practised_++];
    const Glow& smallest = glows_.back();
    auto& graphics = Engine::Global<Engine::Graphics>();
    graphics.AllowNewLooks({});
    // The counter has already moved on, so it equals kSteps in the fifth step, which alone draws
    // to the screen as the real last pass does.
    graphics.Blit(smallest.whole, practised_ == kSteps ? nullptr : smallest.half, *material, pass);
    graphics.SetTarget(nullptr);
    // Wipes from the screen what the practice step may have left there.
    graphics.Clear({0, 0, 0, 1});
    graphics.SetTarget(light_);
}

void Darkroom::Develop(const Engine::Camera& camera) {
    if (practised_ < kSteps) return Practise();
    auto& graphics = Engine::Global<Engine::Graphics>();
    Picture source = camera.Target();
    for (const Glow& glow : glows_) {
        graphics.Blit(source, glow.whole, *blur_, kCorners);
        graphics.Blit(glow.whole, glow.half, *blur_, kUp);
        graphics.Blit(glow.half, glow.whole, *blur_, kAcross);
        // Each glow starts from the one before it, so its blur reaches wider at a small cost.
        source = glow.whole;
    }
    // The first half picture is free again by now. A whole one would not do, because the sum reads
    // all three of them.
    const Picture& all = glows_.front().half;
    graphics.Blit(nullptr, all, *develop_, kSum);
    develop_->SetTexture("_AllGlow", all);
    graphics.Blit(camera.Target(), nullptr, *develop_);
    // Taken off again because the next frame draws the sum into this same texture, which must not
    // be bound for reading then.
    develop_->SetTexture("_AllGlow", nullptr);
}

Engine::Color Darkroom::LightFor(const Engine::Color& shown) {
    // The curve of the shader "Space/Develop", backwards.
    const auto light = [](float s) {
        const float c = std::min(s <= 0.04045f ? s / 12.92f : std::pow((s + 0.055f) / 1.055f, 2.4f), 0.99f);
        // Solves a * x * x + b * x - 0.14 * c = 0 for the light x. The limit of 0.99 on c keeps
        // the result moderate: a shown value of 1 comes back as about 5.55, and 0 stays 0.
        const float a = 2.51f - 2.43f * c;
        const float b = 0.03f - 0.59f * c;
        return (-b + std::sqrt(b * b + 0.56f * a * c)) / (2 * a);
    };
    return {light(shown.r), light(shown.g), light(shown.b), shown.a};
}

}  // namespace Tovu::Sky
