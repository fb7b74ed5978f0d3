#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Engine.h"
#include "engine/base/Event.h"
#include "engine/math/Color.h"
#include "engine/render/Bounds.h"
#include "engine/scene/Component.h"
#include "engine/text/TextStyle.h"

namespace Engine {

// Shows a text at its object's place, through a mesh renderer on the same object.
//
//   auto& text = object.Add<TextMesh>();
//   text.SetStyle({.font = &Global<Fonts>().Default(), .pixelSize = 32});
//   text.SetText("Sunset at 21:29");
//
// Under a camera with one unit a pixel, a text that is neither scaled nor turned is moved to whole pixels.
class TextMesh final : public Component {
public:
    const std::string& Text() const { return text_; }
    void SetText(std::string_view text);
    const TextStyle& Style() const { return style_; }
    void SetStyle(const TextStyle& style);

    // At 10, a pixel of the font is one unit.
    float CharacterSize() const { return characterSize_; }
    void SetCharacterSize(float size);
    // Whether the middle of the text's left edge, its centre or the middle of its right edge is the object's place.
    TextAlignment Anchor() const { return anchor_; }
    void SetAnchor(TextAlignment anchor);

    // Pixels around each glyph for a shader that draws an edge there. Then the tangents hold the glyph's own part of
    // the texture, left, bottom, right and top: what lies beyond belongs to others.
    void SetMargin(float margin);

    // Parts of the text whose tags give them a colour take only the alpha of this one.
    const Color& GetColor() const { return color_; }
    void SetColor(const Color& color);

    // Its material may be replaced; the main texture is always the glyphs of the text.
    MeshRenderer& Renderer();
    Bounds WorldBounds();

    void OnCreate() override { Renderer(); }

private:
    void Update();
    void PlaceGlyphs(Vector2 offset);
    void ColorGlyphs();
    void UseTexture();
    void SnapToPixels(const Camera& camera);

    std::string text_;
    TextStyle style_;
    float characterSize_ = 10;
    TextAlignment anchor_ = TextAlignment::Center;
    float margin_ = 0;
    Color color_;

    MeshRenderer* renderer_ = nullptr;
    Subscription beforeDraw_;
    bool isStale_ = true;
    std::shared_ptr<Texture> texture_;
    std::vector<Vector2> corners_;  // four for each glyph
    std::vector<std::optional<Color>> tagColors_;
    Vector2 offset_;
};

}  // namespace Engine
