#include "sky/render/bodies/Darkroom.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "engine/render/Camera.h"
#include "engine/render/Graphics.h"
#include "engine/scene/SceneObject.h"

namespace Tovu::Sky {
namespace {

using Engine::RenderTexture;
using Picture = std::shared_ptr<RenderTexture>;

constexpr auto kNoDepth = RenderTexture::DepthBuffer::None;
constexpr auto kLight = Engine::TargetFormat::Rgba16F;

// The passes of the shader "Blur".
enum Pass { kUp = 1, kAcross = 2, kCorners = 5 };

Picture Smaller(const Picture& picture, Engine::Material& blur) {
    auto& graphics = Engine::Global<Engine::Graphics>();
    const auto quarter = [](int size) { return std::max((size + 3) / 4, 1); };
    const int width = quarter(picture->Width());
    const int height = quarter(picture->Height());
    blur.SetVector("_Parameter", {1, 0, 0, 0});
    Picture small = RenderTexture::Temporary(width, height, kNoDepth, kLight);
    graphics.Blit(picture, small, blur, kCorners);
    Picture half = RenderTexture::Temporary(width, height, kNoDepth, kLight);
    graphics.Blit(small, half, blur, kUp);
    graphics.Blit(half, small, blur, kAcross);
    return small;
}

}  // namespace

void Darkroom::OnCreate() {
    after_ = Object().Get<Engine::Camera>()->AfterRender.Subscribe([this](Engine::Camera& c) { Develop(c); });
    OnLateUpdate();
}

void Darkroom::OnLateUpdate() {
    const auto& screen = Engine::Global<Engine::Screen>();
    if (light_ && light_->Width() == screen.Width() && light_->Height() == screen.Height()) return;
    constexpr auto depth = RenderTexture::DepthBuffer::WhenNeeded;
    light_ = std::make_shared<RenderTexture>(screen.Width(), screen.Height(), depth, kLight);
    Object().Get<Engine::Camera>()->SetTarget(light_);
}

void Darkroom::Develop(const Engine::Camera& camera) const {
    Picture glow = camera.Target();
    for (const char* name : {"_NearGlow", "_Glow", "_FarGlow"}) {
        glow = Smaller(glow, *blur_);
        develop_->SetTexture(name, glow);
    }
    Engine::Global<Engine::Graphics>().Blit(camera.Target(), nullptr, *develop_);
    for (const char* name : {"_NearGlow", "_Glow", "_FarGlow"}) develop_->SetTexture(name, nullptr);
}

Engine::Color Darkroom::LightFor(const Engine::Color& shown) {
    // The curve of the shader "Space/Develop", backwards.
    const auto light = [](float s) {
        const float c = std::min(s <= 0.04045f ? s / 12.92f : std::pow((s + 0.055f) / 1.055f, 2.4f), 0.99f);
        const float a = 2.51f - 2.43f * c;
        const float b = 0.03f - 0.59f * c;
        return (-b + std::sqrt(b * b + 0.56f * a * c)) / (2 * a);
    };
    return {light(shown.r), light(shown.g), light(shown.b), shown.a};
}

}  // namespace Tovu::Sky
