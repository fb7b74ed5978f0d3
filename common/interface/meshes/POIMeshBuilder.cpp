/*
 * Turns laid out text into meshes with one quad for each glyph, which can then be bent and merged.
 * BuildPlainTextMesh makes the flat label, MakeCylindricalMesh rewrites its positions in place,
 * and JoinLabels copies many labels into one mesh for each texture. Bending belongs before joining
 * if labels need different angles, because it moves a whole mesh by a single angle.
 */
#include "common/interface/meshes/POIMeshBuilder.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <vector>

#include "engine/render/Mesh.h"
#include "engine/render/Texture.h"
#include "engine/text/TextLayout.h"

namespace Tovu::POIMeshBuilder {

using Engine::Vector2;
using Engine::Vector3;

TextLabel BuildPlainTextMesh(std::string_view text, const Engine::Font& font, int fontSize, float margin) {
    const Engine::TextLayout layout(text, {.font = &font, .pixelSize = fontSize});
    const Engine::TextGlyphs glyphs = layout.Glyphs();
    const Vector2 half = layout.Size() / 2;
    std::vector<Vector3> positions;
    std::vector<Vector2> uv;
    std::vector<Engine::Vector4> parts;
    std::vector<std::uint32_t> triangles;
    Vector2 uvMargin;
    if (glyphs.texture) {
        // The margin in pixels as a share of the texture: 4 on a width of 512 is 1/128. Box and
        // texture part thus grow together.
        uvMargin = {margin / static_cast<float>(glyphs.texture->Width()),
                    margin / static_cast<float>(glyphs.texture->Height())};
    }
    for (const Engine::TextGlyph& glyph : glyphs.glyphs) {
        const Engine::Rect box = glyph.box.Grown({margin, margin});
        const Engine::Rect part = glyph.uv.Grown(uvMargin);
        const auto first = static_cast<std::uint32_t>(positions.size());
        // Corners are numbered as the loops below add them: 0 top left, 1 bottom left, 2 top
        // right, 3 bottom right. The second glyph starts at 4 and gets 4, 7, 5 and 4, 6, 7.
        for (const std::uint32_t corner : {0, 3, 1, 0, 2, 3}) triangles.push_back(first + corner);
        for (const float x : {0.0f, 1.0f}) {
            for (const float y : {0.0f, 1.0f}) {
                // Heights run down in the layout and up in the mesh. In a layout of 100 by 20, a
                // box at (0, 0) has its top left corner at (-50, 10).
                positions.emplace_back(box.x + x * box.width - half.x, half.y - box.y - y * box.height);
                uv.emplace_back(part.x + x * part.width, part.Top() - y * part.height);
            }
        }
        // The glyph's part without the margin, once for each of its four corners, so this list
        // keeps step with the positions.
        if (margin > 0) parts.insert(parts.end(), 4, {glyph.uv.x, glyph.uv.y, glyph.uv.Right(), glyph.uv.Top()});
    }
    TextLabel label{std::make_shared<Engine::Mesh>(), glyphs.texture};
    label.mesh->SetPositions(positions);
    label.mesh->SetUv(uv);
    label.mesh->SetTangents(parts);
    label.mesh->SetTriangles(triangles);
    label.mesh->ComputeNormals();
    return label;
}

void MakeCylindricalMesh(float angleDeg, float radius, Engine::Mesh& textMesh) {
    const float start = angleDeg * std::numbers::pi_v<float> / 180;
    std::vector<Vector3> positions = textMesh.Positions();
    for (Vector3& p : positions) {
        // The height becomes a length of arc, so text keeps its size along the curve: 50 on a
        // radius of 100 turns by 0.5 radians. The mesh has to be flat and the radius not 0; the
        // old z is dropped.
        const float angle = start + p.y / radius;
        p = {p.x, radius * std::sin(angle), -radius * std::cos(angle)};
    }
    textMesh.SetPositions(positions);
    textMesh.ComputeNormals();
}

std::vector<TextLabel> JoinLabels(std::span<const TextLabel> labels) {
    std::vector<TextLabel> joined;
    for (const TextLabel& label : labels) {
        // The first label with a filled mesh gathers all those of its texture, so later ones are
        // skipped.
        const auto isKnown = std::ranges::count(joined, label.texture, &TextLabel::texture) != 0;
        if (!label.mesh || label.mesh->IsEmpty() || isKnown) continue;
        std::vector<Vector3> positions;
        std::vector<Vector3> normals;
        std::vector<Vector2> uv;
        std::vector<std::uint32_t> triangles;
        for (const TextLabel& part : labels) {
            if (!part.mesh || part.texture != label.texture) continue;
            const Engine::Mesh& mesh = *part.mesh;
            const auto first = static_cast<std::uint32_t>(positions.size());
            positions.insert(positions.end(), mesh.Positions().begin(), mesh.Positions().end());
            // Copied rather than computed again, so bent labels keep their own normals.
            normals.insert(normals.end(), mesh.Normals().begin(), mesh.Normals().end());
            uv.insert(uv.end(), mesh.Uv().begin(), mesh.Uv().end());
            // Corners count from the start of their own mesh: after 8 vertices, corner 3 becomes
            // 11.
            for (const std::uint32_t corner : mesh.Triangles()) triangles.push_back(first + corner);
        }
        auto mesh = std::make_shared<Engine::Mesh>();
        mesh->SetPositions(positions);
        mesh->SetNormals(normals);
        mesh->SetUv(uv);
        mesh->SetTriangles(triangles);
        joined.push_back({std::move(mesh), label.texture});
    }
    return joined;
}

}  // namespace Tovu::POIMeshBuilder
