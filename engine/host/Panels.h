#pragma once

#include <string>

#include "engine/Engine.h"
#include "engine/math/Color.h"
#include "engine/math/Rect.h"
#include "engine/text/TextStyle.h"

// What the host itself draws above the application.
namespace Engine {

// A layer over the whole screen with its own camera of that depth, from 1000 up; each depth once. One unit is one
// pixel, with the origin in the middle.
SceneObject& AddPanel(std::string name, float depth);

// From the upper left corner of the screen to the lower left one.
Rect OnScreen(const Rect& place);

// A rectangle with round corners.
void AddCard(SceneObject& panel, const Rect& place, float radius, const Color& color);
// Its upper left corner is given; the height comes back.
float AddText(SceneObject& panel, const std::string& text, const TextStyle& style, Vector2 corner, const Color& color);

}  // namespace Engine
