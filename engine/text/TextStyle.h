#pragma once

#include <cstddef>
#include <functional>

#include "engine/text/Font.h"

namespace Engine {

enum class TextAlignment { Left, Center, Right };

// How a text is set. Without a font, or with a pixel size of 0, it takes no room and shows nothing.
struct TextStyle {
    const Font* font = nullptr;
    int pixelSize = 0;
    bool bold = false;
    bool italic = false;
    bool hasTags = false;  // see ReadRichText
    // The width in which the lines are aligned, and break if `wraps` is set; 0 for the width of the text itself.
    float width = 0;
    bool wraps = false;
    TextAlignment alignment = TextAlignment::Left;
    float lineSpacing = 1;  // a factor for the font's line height

    friend bool operator==(const TextStyle&, const TextStyle&) = default;
    TextStyle WithWidth(float w) const {
        TextStyle style = *this;
        style.width = w;
        return style;
    }

    std::size_t Hash() const {
        std::size_t hash = std::hash<const void*>()(font);
        for (const std::size_t part : {static_cast<std::size_t>(pixelSize), std::hash<float>()(width)}) {
            hash = (hash ^ part) * 0x9E3779B97F4A7C15u;
        }
        return hash;
    }

    float LineHeight() const { return font ? static_cast<float>(font->LineHeight(pixelSize)) * lineSpacing : 0.0f; }
};

}  // namespace Engine
