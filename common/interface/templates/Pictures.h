#pragma once

#include <string>

#include "common/interface/control/Control.h"

// What most controls are made of. A colour is the tag of a style, which the object takes when it is styled
// (UIUtils::ChangeStyleRecursively).
//
//   parent.Instantiate(MakeBox({.radius = 12}), "Background");
//   parent.Instantiate(MakeIcon({.picture = "sunrise", .colorTag = "SunColor"}), "Icon");
namespace Tovu::Interface {

// A picture of the interface's own set, centred in its parent.
struct IconOptions {
    std::string picture;
    std::string colorTag = "IconNormal";
    float size = 24;
};
Engine::Template MakeIcon(const IconOptions& options);

// Fills its parent, with round corners. A pill is a box of twice its radius in height.
struct BoxOptions {
    int radius = 12;  // 0, 4, 8, 12, 16 or 24
    bool isFrame = false;
    std::string colorTag = "CardBackground";
};
Engine::Template MakeBox(const BoxOptions& options);

// Lies around a parent with round corners and below it.
Engine::Template MakeShadow();

class MaskedSprite;
// Gives a picture round corners.
void SetRoundMask(MaskedSprite& picture, int radius);

}  // namespace Tovu::Interface
