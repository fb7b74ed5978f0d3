#include "common/interface/templates/Sliders.h"

#include "common/interface/sliders/RangeSlider.h"
#include "common/interface/sliders/Slider.h"
#include "common/interface/templates/Pictures.h"

namespace Tovu::Interface {
namespace {

using Engine::SceneObject;

constexpr float kHeight = 48;
constexpr float kTrack = 8;
constexpr float kThumb = 32;
constexpr float kPressedThumb = 44;
constexpr float kMargin = 12;  // half of what shows of a thumb

Control& AddTrack(SceneObject& slider, const char* name, const std::string& colorTag) {
    auto& track = *slider.Instantiate(MakeBox({.radius = 4, .colorTag = colorTag}), name).Get<Control>();
    track.Anchor = {anchor::BOTH_SIDE, anchor::CENTER};
    track.DesignSize.y = kTrack;
    return track;
}

void AddThumb(SceneObject& slider, const char* name, float size) {
    slider.Instantiate(MakeIcon({.picture = "knob", .colorTag = "SwitcherThumb", .size = size}), name);
}

}  // namespace

Engine::Template MakeSlider(const std::string& colorTag) {
    return [colorTag](SceneObject& object) {
        auto& slider = object.Add<Slider>();
        slider.Anchor = {anchor::BOTH_SIDE, anchor::CENTER};
        slider.DesignSize.y = kHeight;
        Control& groove = AddTrack(object, "Groove", "SwitcherOff");
        Control& track = AddTrack(object, "track", colorTag);
        track.Anchor[0] = anchor::MIN_SIDE;
        track.BorderMin.x = track.BorderMax.x = kMargin;
        groove.BorderMin.x = groove.BorderMax.x = kMargin;
        AddThumb(object, "normal", kThumb);
        AddThumb(object, "pressed", kPressedThumb);
    };
}

Engine::Template MakeRangeSlider(const std::string& colorTag) {
    return [colorTag](SceneObject& object) {
        auto& slider = object.Add<RangeSlider>();
        slider.Anchor = {anchor::BOTH_SIDE, anchor::CENTER};
        slider.DesignSize.y = kHeight;
        slider.BorderMin.x = slider.BorderMax.x = kMargin;
        AddTrack(object, "Groove", "SwitcherOff");
        AddTrack(object, "track", colorTag).Anchor[0] = anchor::MIN_SIDE;
        for (const char* name : {"normalLow", "normalHigh"}) AddThumb(object, name, kThumb);
        for (const char* name : {"pressedLow", "pressedHigh"}) AddThumb(object, name, kPressedThumb);
    };
}

}  // namespace Tovu::Interface
