/*
 * Shows a text as a mesh with four corners and two triangles for each glyph. Most setters just
 * mark the mesh as stale, and Update lays the text out again before the next drawing or when the
 * bounds are asked for. Before a camera draws, the handler set up in Renderer updates the mesh,
 * gives the material the glyph texture and shifts the corners onto whole pixels. The corners are
 * kept unshifted and the tag colours beside them, so a shift or a new colour needs no new layout.
 */
#include "engine/text/TextMesh.h"

#include <cmath>

#include "engine/math/Rounding.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Texture.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/TextLayout.h"

namespace Engine {

namespace {

constexpr float kUnitsPerPixel = 0.1f;
// Smaller differences, in pixels, do not show.
constexpr float kOffsetStep = 1.0f / 64;

float Part(TextAlignment anchor) {
    // The share of the text's width that lies left of the object.
    return anchor == TextAlignment::Left ? 0 : anchor == TextAlignment::Center ? 0.5f : 1.0f;
}

}  // namespace

void TextMesh::SetText(std::string_view text) {
    if (text == text_) return;
    text_ = text;
    isStale_ = true;
}

void TextMesh::SetStyle(const TextStyle& style) {
    if (style == style_) return;
    style_ = style;
    isStale_ = true;
}

void TextMesh::SetCharacterSize(float size) {
    if (size == characterSize_) return;
    characterSize_ = size;
    isStale_ = true;
}

void TextMesh::SetAnchor(TextAlignment anchor) {
    if (anchor == anchor_) return;
    anchor_ = anchor;
    isStale_ = true;
}

void TextMesh::SetMargin(float margin) {
    if (margin == margin_) return;
    margin_ = margin;
    isStale_ = true;
}

void TextMesh::SetColor(const Color& color) {
    if (color == color_) return;
    color_ = color;
    // While stale, the glyphs at hand belong to the old text, and Update colours the new ones
    // anyway.
    if (!isStale_) ColorGlyphs();
}

MeshRenderer& TextMesh::Renderer() {
    // Set up at the first call, whoever makes it, so that Update and WorldBounds work without
    // OnCreate.
    if (!renderer_) {
        renderer_ = &Object().GetOrAdd<MeshRenderer>();
        if (!renderer_->SharedMaterial()) renderer_->SetMaterial(std::make_shared<Material>("Text"));
        // Update has to come first: it sets the texture and the offset that the other two steps
        // compare with.
        beforeDraw_ = renderer_->BeforeDraw.Subscribe([this](const Camera& camera) {
            Update();
            UseTexture();
            SnapToPixels(camera);
        });
    }
    return *renderer_;
}

Bounds TextMesh::WorldBounds() {
    // Without it the bounds would be those of the text before the last change.
    Update();
    return Renderer().WorldBounds();
}

void TextMesh::Update() {
    if (!isStale_) return;
    isStale_ = false;
    const TextLayout layout(text_, style_);
    const TextGlyphs text = layout.Glyphs();
    texture_ = text.texture;

    const float scale = characterSize_ * kUnitsPerPixel;
    // The text's upper left corner seen from the object, with y up. A text of 101 by 40 pixels
    // with a centred anchor begins at -51 and 20. Whole numbers keep the glyphs on the whole
    // pixels that the layout gave them.
    const Vector2 corner{-RoundHalfUp(layout.Size().x * Part(anchor_)), RoundHalfUp(layout.Size().y / 2)};
    std::vector<Vector2> uv;
    std::vector<Vector4> parts;
    std::vector<std::uint32_t> triangles;
    corners_.clear();
    tagColors_.clear();
    // The margin as a part of the texture, so that box and texture part grow by the same number of
    // pixels.
    const Vector2 uvMargin = texture_ && margin_ > 0 ? Vector2{margin_ / static_cast<float>(texture_->Width()),
                                                               margin_ / static_cast<float>(texture_->Height())}
                                                     : Vector2{};
    for (const TextGlyph& glyph : text.glyphs) {
        const Rect box = glyph.box.Grown({margin_, margin_});
        const Rect part = glyph.uv.Grown(uvMargin);
        const auto first = static_cast<std::uint32_t>(corners_.size());
        // The corners come as lower left, upper left, lower right, upper right; 0 1 2 and 2 1 3 go
        // round them in the same direction.
        for (const std::uint32_t i : {0, 1, 2, 2, 1, 3}) triangles.push_back(first + i);
        for (const float x : {0.0f, 1.0f}) {
            for (const float y : {0.0f, 1.0f}) {
                // The layout counts y down, so the box's Top is its lower edge on the screen and y
                // = 0 gives the bottom corner. That fits the texture part, whose y points up.
                corners_.push_back(Vector2{corner.x + box.x + x * box.width, corner.y - box.Top() + y * box.height} *
                                   scale);
                uv.push_back({part.x + x * part.width, part.y + y * part.height});
            }
        }
        // The ungrown part, once for each of the four corners.
        if (margin_ > 0) parts.insert(parts.end(), 4, {glyph.uv.x, glyph.uv.y, glyph.uv.Right(), glyph.uv.Top()});
        tagColors_.push_back(glyph.color);
    }

    Mesh& mesh = Renderer().GetMesh();
    mesh.Clear();
    mesh.SetUv(uv);
    mesh.SetTangents(parts);
    mesh.SetTriangles(triangles);
    // Back to no offset; in a drawing, SnapToPixels then finds the right one for the new corners.
    PlaceGlyphs({});
    ColorGlyphs();
}

void TextMesh::PlaceGlyphs(Vector2 offset) {
    offset_ = offset;
    std::vector<Vector3> positions;
    positions.reserve(corners_.size());
    // Starts from the unshifted corners each time, so offsets do not add up.
    for (const Vector2 corner : corners_) positions.emplace_back(corner + offset);
    Renderer().GetMesh().SetPositions(positions);
}

void TextMesh::ColorGlyphs() {
    std::vector<Color32> colors;
    colors.reserve(corners_.size());
    for (const std::optional<Color>& tag : tagColors_) {
        // A tag with alpha 0.5 under a colour with alpha 0.5 shows at 0.25.
        colors.insert(colors.end(), 4, tag ? tag->WithAlpha(tag->a * color_.a) : color_);
    }
    Renderer().GetMesh().SetColors(colors);
}

void TextMesh::UseTexture() {
    const std::shared_ptr<Material> material = renderer_->SharedMaterial();
    if (!material) return;
    const std::shared_ptr<Texture> current = material->MainTexture();
    // In most drawings the texture is the same and the material stays untouched.
    if (current == texture_) return;
    // A material that others share may show the glyphs of another page.
    (current ? renderer_->OwnMaterial() : material)->SetMainTexture(texture_);
}

void TextMesh::SnapToPixels(const Camera& camera) {
    // Other cameras may look at the same text in between; it must not go to and fro.
    if (!camera.IsOrthographic() || camera.HalfHeight() * 2 != camera.PixelViewport().height) return;
    const Matrix4x4& place = Object().LocalToWorld();
    Vector2 offset;
    // Neither scaled nor turned on the screen plane. Otherwise the offset stays zero, which also
    // takes back an earlier shift.
    const bool isUpright = place.m[0][0] == 1 && place.m[1][1] == 1 && place.m[0][1] == 0 && place.m[1][0] == 0;
    if (isUpright) {
        const Vector2 at = camera.WorldToScreen(place.Translation()).XY();
        // An object at 100.3, 50.6 on the screen gets the offset -0.3, 0.4. It can be added to the
        // corners as it is, because one unit is one pixel here.
        offset = Vector2{RoundHalfUp(at.x), RoundHalfUp(at.y)} - at;
    }
    const Vector2 change = offset - offset_;
    // Spares writing all positions again while the object keeps its part of a pixel.
    if (std::abs(change.x) > kOffsetStep || std::abs(change.y) > kOffsetStep) PlaceGlyphs(offset);
}

}  // namespace Engine
