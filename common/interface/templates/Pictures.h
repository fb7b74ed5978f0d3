#pragma once

#include <string>

#include "common/interface/Interface.h"
#include "common/interface/control/Control.h"

// What most controls are made of. A colour is the tag of a style, which the object takes when it is styled
// (UIUtils::ChangeStyleRecursively).
//
//   parent.Instantiate(MakeBox({.radius = 12}), "Background");
//   parent.Instantiate(MakeIcon({.picture = "sunrise", .colorTag = "SunColor"}), "Icon");
namespace Tovu::Interface {

inline constexpr float kControlHeight = 48;  // so that a finger hits it

// Fills its parent, so much before it.
template <class T = Control>
T& AddFilling(Engine::SceneObject& parent, const std::string& name, float depth = 0) {
    Engine::SceneObject& object = parent.AddChild(name);
    object.SetLocalPosition({0, 0, depth});
    T& control = object.Add<T>();
    control.anchor = {Anchor::BothSides, Anchor::BothSides};
    return control;
}

// A picture of the interface's own set, centred in its parent.
struct IconOptions {
    std::string picture;
    std::string colorTag = "IconNormal";
    float size = 24;
};
Engine::Template MakeIcon(const IconOptions& options);

// Turns for as long as something takes.
Engine::Template MakeWaitWheel(float size = 20, const std::string& colorTag = "Accent");

// Fills its parent, with round corners. A pill is a box of twice its radius in height.
struct BoxOptions {
    int radius = 12;  // 0, 2, 4, 8, 10, 12, 16, 20 or 24
    bool isFrame = false;
    std::string colorTag = "CardBackground";
};
Engine::Template MakeBox(const BoxOptions& options);

// Dark glass with a fine edge, for bars over the sky.
Engine::Template MakeGlass(int radius = 16);

// Lies around its parent and behind it: instantiate it before the parent's box. The higher something stands, the wider
// and deeper is its shadow.
struct ShadowOptions {
    float blur;
    float strength;
    float radius = 0;
    float drop = 0;
};
inline constexpr ShadowOptions kHintShadow{.blur = 18, .strength = 0.35f, .radius = 12};
inline constexpr ShadowOptions kPageShadow{.blur = 28, .strength = 0.5f};
inline constexpr ShadowOptions kMenuShadow{.blur = 40, .strength = 0.6f};
inline constexpr ShadowOptions kAlertShadow{.blur = 60, .strength = 0.65f, .radius = 20, .drop = 24};
Engine::Template MakeShadow(const ShadowOptions& options = kHintShadow);

// Gives a picture round corners.
void SetRoundMask(MaskedSprite& picture, int radius);

}  // namespace Tovu::Interface
