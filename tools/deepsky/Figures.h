#pragma once

#include <functional>
#include <string>

#include "engine/render/Mesh.h"

namespace DeepSky {

// Draws the figures of the text "figures.txt" for the shader "Space/Drawing", each around the middle of its
// constellation's picture. That reaches from -1 to 1.
void DrawFigures(const std::string& text,
                 const std::function<void(const std::string& constellation, const Engine::Mesh&)>& draw);

}  // namespace DeepSky
