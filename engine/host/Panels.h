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

// From pixels of the screen to the place on such a layer.
Vector2 ToPanel(Vector2 position);

// A rectangle with round corners.
void AddCard(SceneObject& panel, const Rect& place, float radius, const Color& color);
// Its upper left corner is given; the height comes back.
float AddText(SceneObject& panel, const std::string& text, const TextStyle& style, Vector2 corner, const Color& color);

// --- How the phone's own system looks

inline constexpr Color kCardColor{0.17f, 0.18f, 0.21f, 1};
inline constexpr Color kCardText{0.93f, 0.93f, 0.95f, 1};
// From then on a finger means what has come under it.
inline constexpr double kSecondsToSee = 0.4;

// Pixels of a length that looks the same on every screen, 160 to the inch.
float Pixels(float length);
TextStyle SystemText(float size, float width, bool bold = false);
// As much of a text as that height has room for.
std::string Shorten(const std::string& text, const TextStyle& style, float height);

}  // namespace Engine
