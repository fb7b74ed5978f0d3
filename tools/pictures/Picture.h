#pragma once

#include <string>

#include "tools/shared/Shape.h"

namespace Pictures {

// Writes one picture in all its scales: "<folder>/<name>@1.png", ... White, as far as the figure covers each pixel;
// what draws it brings the colour.
void Write(const std::string& folder, const std::string& name, Vector2 size, const Shape& shape);

// The same from a brightness and a coverage for each point.
struct Paint {
    float light = 1;
    float cover = 0;
};
void Write(const std::string& folder, const std::string& name, Vector2 size,
           const std::function<Paint(Vector2)>& paint);

}  // namespace Pictures
