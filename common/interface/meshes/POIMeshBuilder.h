#pragma once

#include <memory>
#include <span>
#include <string_view>
#include <vector>

#include "engine/Engine.h"

// Texts as meshes of their own, for labels that lie on a drum or on a globe.
namespace Tovu::POIMeshBuilder {

// The texture holds the glyphs; the mesh fits it for as long as somebody keeps it.
struct TextLabel {
    std::shared_ptr<Engine::Mesh> mesh;
    std::shared_ptr<Engine::Texture> texture;
};

// Flat and centred on the origin, one unit a pixel of the font, with a quad for each glyph. With a margin, see
// Engine::TextMesh.
TextLabel BuildPlainTextMesh(std::string_view text, const Engine::Font& font, int fontSize, float margin = 0);

// Bends a flat mesh onto a cylinder around the x axis; what is at height 0 comes to stand at this angle, 0 is the
// front.
void MakeCylindricalMesh(float angleDeg, float radius, Engine::Mesh& textMesh);

// All labels as few meshes: one for each texture, because glyphs may lie on several. Labels without a mesh are left
// out.
std::vector<TextLabel> JoinLabels(std::span<const TextLabel> labels);

}  // namespace Tovu::POIMeshBuilder
