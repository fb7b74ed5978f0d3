/*
 * Builds sliders with one thumb or two. Both lay a coloured track over a grey groove and put the
 * thumbs on top, each in a normal and a larger pressed size. The templates set no length for the
 * coloured track: they fix it to the left and leave its width to the slider.
 */
#include "common/interface/templates/Sliders.h"

#include "common/interface/sliders/RangeSlider.h"
#include "common/interface/sliders/Slider.h"
#include "common/interface/templates/Pictures.h"

namespace Tovu::Interface {
namespace {

using Engine::SceneObject;

constexpr float kTrack = 4;
constexpr float kThumb = 32;
constexpr float kPressedThumb = 44;
constexpr float kMargin = 12;  // half of what shows of a thumb

// A radius of 2 on a height of 4 makes the ends fully round. The track spans the slider until a
// caller changes its horizontal anchor.
Control& AddTrack(SceneObject& slider, const char* name, const std::string& colorTag) {
    auto& track = *slider.Instantiate(MakeBox({.radius = 2, .colorTag = colorTag}), name).Get<Control>();
    track.anchor = {Anchor::BothSides, Anchor::Center};
    track.designSize.y = kTrack;
    return track;
}

void AddThumb(SceneObject& slider, const char* name, float size) {
    slider.Instantiate(MakeIcon({.picture = "knob", .colorTag = "SwitcherThumb", .size = size}), name);
}

}  // namespace

Engine::Template MakeSlider(const std::string& colorTag) {
    return [colorTag](SceneObject& object) {
        auto& slider = object.Add<Slider>();
        slider.anchor = {Anchor::BothSides, Anchor::Center};
        slider.designSize.y = kControlHeight;
        Control& groove = AddTrack(object, "Groove", "SwitcherOff");
        Control& track = AddTrack(object, "track", colorTag);
        track.anchor[0] = Anchor::MinSide;
        // Groove and track get the same margin, so they begin at the same point, while the slider
        // itself keeps its parent's full width.
        track.borderMin.x = track.borderMax.x = kMargin;
        groove.borderMin.x = groove.borderMax.x = kMargin;
        AddThumb(object, "normal", kThumb);
        AddThumb(object, "pressed", kPressedThumb);
    };
}

Engine::Template MakeRangeSlider(const std::string& colorTag) {
    return [colorTag](SceneObject& object) {
        auto& slider = object.Add<RangeSlider>();
        slider.anchor = {Anchor::BothSides, Anchor::Center};
        slider.designSize.y = kControlHeight;
        // Here the slider itself is inset, by 12 on each side, so its groove and track need no
        // margins.
        slider.borderMin.x = slider.borderMax.x = kMargin;
        AddTrack(object, "Groove", "SwitcherOff");
        AddTrack(object, "track", colorTag).anchor[0] = Anchor::MinSide;
        for (const char* name : {"normalLow", "normalHigh"}) AddThumb(object, name, kThumb);
        for (const char* name : {"pressedLow", "pressedHigh"}) AddThumb(object, name, kPressedThumb);
    };
}

}  // namespace Tovu::Interface
