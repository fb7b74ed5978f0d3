/*
 * Builds the ring and its bar out of child objects and writes the aimed direction into the bar's
 * two texts. BuildARTarget creates the ARTarget and fills its references; the setters can then be
 * called as the direction changes. The parts are placed by arithmetic on the constants below, so
 * changing one size moves the neighbours with it.
 */
#include "app/compass/orientation/ARTarget.h"

#include "common/interface/look/Signs.h"
#include "common/interface/templates/Pictures.h"
#include "common/interface/templates/Texts.h"
#include "engine/base/NumberText.h"
#include "sky/model/texts/FormatUtils.h"

namespace Tovu::Quenvar::UI::Controls {
namespace {

constexpr float kRing = 116;
constexpr float kBarHeight = 48;
constexpr float kBarWidth = 136;
constexpr float kGap = 8;

// This far from the bar's middle.
Interface::Control& AddPart(Engine::SceneObject& bar, const char* name, float width, float place) {
    auto& part = bar.AddChild(name).Add<Interface::Button>();
    part.designSize = {width, kBarHeight};
    part.borderMin.x = 2 * place;  // a centred control moves by half of its border
    // No path shines through.
    part.Object().Instantiate(Interface::MakeBox({.radius = 24, .colorTag = "ScreenBackground"}), "Ground");
    part.Object().Instantiate(Interface::MakeGlass(24), "Glass");
    return part;
}

Engine::Ref<Interface::Button> AddSearch(Engine::SceneObject& bar, const char* name, const char* picture,
                                         const char* colorTag, float side) {
    // The two search parts stand 100 to either side of the middle: (136 + 48 + 16) / 2, which is
    // half the aim part, one gap and half a round button.
    auto& part = AddPart(bar, name, kBarHeight, side * (kBarWidth + kBarHeight + 2 * kGap) / 2);
    part.SetMouseControl(true);
    part.Object().Instantiate(Interface::MakeIcon({.picture = picture, .colorTag = colorTag}), "Icon");
    // The cast holds because AddPart creates a Button each time and only returns it as a Control.
    return static_cast<Interface::Button*>(&part);
}

}  // namespace

void BuildARTarget(Engine::SceneObject& object) {
    auto& target = object.Add<ARTarget>();
    target.designSize = {kRing, kRing};
    object.Instantiate(Interface::MakeIcon({.picture = "target", .colorTag = "Text", .size = kRing}), "Ring");
    Engine::SceneObject& bar = object.AddChild("Bar");
    target.bar = &bar.Add<Interface::Control>();
    // Wide enough for all three parts: 136 + 2 * 56 = 248, so the outer edges of the search
    // buttons, 100 + 24 from the middle, meet the ends of the bar.
    target.bar->designSize = {kBarWidth + 2 * (kBarHeight + kGap), kBarHeight};
    // PlaceBar goes through target.bar, so the bar must be assigned first. The distance is 58 + 48
    // = 106, which leaves 24 between the ring and the bar.
    target.PlaceBar({0, -(kRing / 2 + kBarHeight)});
    target.sunButton = AddSearch(bar, "SunSearch", "sun", "SunColor", -1);
    target.moonButton = AddSearch(bar, "MoonSearch", "moon", "MoonColor", 1);
    Engine::SceneObject& aim = AddPart(bar, "Aim", kBarWidth, 0).Object();
    const auto addText = [&](const char* name, float place) {
        Engine::SceneObject& half = aim.AddChild(name);
        auto& area = half.Add<Interface::Control>();
        area.designSize = {kBarWidth / 2 - 8, kBarHeight};
        area.borderMin.x = 2 * place;
        return half
            .Instantiate(Interface::MakeText(
                             {.sizeTag = "SizeLabel", .alignment = Interface::SpriteText::HorizontalAlignment::Center}),
                         "Text")
            .Get<Interface::SpriteText>();
    };
    // Each half is 60 wide and centred 31 from the middle. The altitude thus covers -61 to -1 and
    // the azimuth 1 to 61, inside the aim part's 68.
    target.altitudeText = addText("Altitude", -kBarWidth / 4 + 3);
    target.azimuthText = addText("Azimuth", kBarWidth / 4 - 3);
}

// Does nothing while the text has not been built, as does SetAzimuth.
void ARTarget::SetAltitude(float value) {
    if (altitudeText)
        altitudeText->SetText(std::string(Interface::Signs::Altitude) + " " + Engine::FormatNumber(value, "0") + "°");
}

void ARTarget::SetAzimuth(float value) {
    if (azimuthText)
        azimuthText->SetText(std::string(Interface::Signs::Azimuth) + " " + Sky::FormatUtils::FormatAzimuth(value));
}

}  // namespace Tovu::Quenvar::UI::Controls
