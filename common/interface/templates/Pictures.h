#pragma once

#include <string>

#include "common/interface/Control.h"

namespace Tovu::Interface {

// A picture of the interface's own set in one colour, centred in its parent:
//
//   parent.Instantiate(MakeIcon({.picture = "sunrise", .colorTag = "SunColor"}), "Icon");
struct IconOptions {
    std::string picture;
    std::string colorTag = "IconNormal";
    float size = 24;
};
Engine::Template MakeIcon(const IconOptions& options);

}  // namespace Tovu::Interface
