#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <unordered_map>
#include <vector>

#include "engine/Engine.h"
#include "engine/math/Rect.h"

namespace Engine {

// The texture that glyphs are drawn into, each once. It only ever gains glyphs: texture coordinates stay right for as
// long as somebody keeps the texture. When it is full the next texts go to a new one.
class GlyphPage {
public:
    static constexpr int kWidth = 4096;
    static constexpr int kHeight = 2048;

    GlyphPage();
    ~GlyphPage();

    struct Place {
        Rect uv;
        // Pixels around the pen, y up; without width for a glyph that shows nothing.
        Rect box;
    };
    // Draws the glyph if it is new; nothing when there is no room left. `quarter` moves it by quarters of a pixel.
    const Place* Find(const FontFace& face, std::uint32_t glyph, int pixelSize, int quarter);

    const std::shared_ptr<Texture>& GetTexture() const { return texture_; }

private:
    // Glyphs of about the same height side by side.
    struct Row {
        int y = 0;
        int height = 0;
        int end = 0;
    };
    Row* FindRow(int width, int height);

    std::shared_ptr<Texture> texture_;
    std::unordered_map<std::uint64_t, Place> places_;
    std::vector<Row> rows_;
    int top_ = 0;
};

}  // namespace Engine
