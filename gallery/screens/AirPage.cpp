/*
 * Draws a sky with one material and lets four sliders change it. AddValue ties a slider to its
 * caption and to a function that takes the value, and BuildAirPage gives it functions that write
 * to the material. The two sliders for haze share their state, because both numbers are written
 * together.
 */
#include <fmt/format.h>

#include "common/interface/display/SpriteBase.h"
#include "common/interface/display/SpriteText.h"
#include "common/interface/meshes/Helper.h"
#include "common/interface/sliders/Slider.h"
#include "common/interface/templates/Sliders.h"
#include "engine/render/Material.h"
#include "gallery/interface/Gallery.h"
#include "gallery/interface/Pages.h"
#include "mathlib/MathEx.h"

namespace Tovu::Interface {
namespace {

using Engine::SceneObject;

constexpr Vector2 kPicture{288, 200};
constexpr float kGround = 6371;  // kilometres
constexpr float kSky = kGround + 60;

// A slider from one value to another, which names its value.
void AddValue(SceneObject& page, float y, Vector2 range, double progress, const char* caption,
              std::function<void(float)> take) {
    auto& text = *AddCaption(page, caption, {0, y}).Object().Get<SpriteText>();
    // Copies what it needs, since it is kept by the slider after AddValue has returned; the text
    // is held by reference and must live as long as the slider. The part is mapped to the range:
    // 0.2 between -8 and 40 gives 1.6, shown as 2°.
    const auto show = [=, &text](double part) {
        const float value = std::lerp(range.x, range.y, static_cast<float>(part));
        // The caption is itself the pattern, known only at run time, so fmt checks it here and
        // throws if it does not fit a float.
        text.SetText(fmt::format(fmt::runtime(caption), value));
        take(value);
    };
    auto& slider = *AddSample(page, MakeSlider("SunColor"), {0, y + 8}).Object().Get<Slider>();
    slider.Progress = progress;
    slider.OnChanged.Add([show](Slider&, double part, bool) { show(part); });
    // Progress was set before the handler was added, so the first value has to be shown and passed
    // on by hand. Until then the caption holds the bare pattern.
    show(progress);
}

}  // namespace

void BuildAirPage(SceneObject& page) {
    auto& picture = page.AddChild("Sky").Add<Sprite>();
    PlaceOnPage(picture, {0, 0, kPicture.x, kPicture.y});
    picture.uv_size = {1, 1};
    const auto air = Helper::CreateTempMaterial("Air");
    picture.SetMaterial(air);
    const float horizon = Helper::CalculateAtmosphereThicknessAtHorizon(kGround, kSky, kGround).sky;
    air->SetVector("_Radii", {kGround, horizon, 0, 0});

    struct Haze {
        float sharpness = 0;
        float strength = 0;
    };
    // Shared, because the functions that use it outlive this call.
    const auto haze = std::make_shared<Haze>();
    const auto write = [=] { Helper::WriteMie(haze->sharpness, haze->strength, {air}); };
    AddValue(page, 224, {-8, 40}, 0.2, "The Sun stands at {:.0f}°", [=](float degrees) {
        air->SetFloat("_SunAltitude", degrees * static_cast<float>(MathLib::MathEx::Deg2Rad));
    });
    AddValue(page, 296, {0, 3}, 0.33, "{:.1f} times the air of the Earth",
             [=](float strength) { Helper::WriteRayleigh(strength, {air}); });
    AddValue(page, 368, {0, 3}, 0.33, "Haze: {:.1f}", [=](float strength) {
        haze->strength = strength;
        write();
    });
    AddValue(page, 440, {0, 1.5f}, 0.5, "Its glow around the Sun: {:.1f}", [=](float sharpness) {
        haze->sharpness = sharpness;
        write();
    });
}

}  // namespace Tovu::Interface
