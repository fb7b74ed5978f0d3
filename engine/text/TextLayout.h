#pragma once

#include <memory>
#include <optional>
#include <string_view>
#include <vector>

#include "engine/Engine.h"
#include "engine/math/Color.h"
#include "engine/math/Rect.h"
#include "engine/text/TextStyle.h"

namespace Engine {

struct TextLines;

struct TextLine {
    int begin = 0;  // the first character, and the first one of the next line
    int end = 0;
    float left = 0;
    float right = 0;  // behind the last character, which may be a space that hangs past the edge
    float top = 0;
    float height = 0;
    float baseLine = 0;
};

// One glyph on whole pixels.
struct TextGlyph {
    int character = 0;
    Rect box;                    // from the upper left corner of the text, y down
    Rect uv;                     // its part of the texture, y up
    std::optional<Color> color;  // where a tag gives it one
};

struct TextGlyphs {
    std::shared_ptr<Texture> texture;
    std::vector<TextGlyph> glyphs;
};

// A text in its lines: what room it takes, where each character stands, and the glyphs to draw.
//
//   const TextStyle style{.font = &font, .pixelSize = 32, .width = 300, .wraps = true};
//   const TextLayout layout("Sunset at 21:29", style);
//   layout.Size().y; layout.Cursor(3).x;
//
// Characters are counted in code points, those of tags included. Positions are pixels from the upper left corner, y
// down. Layouts are remembered, so that asking for the same one again costs a look-up.
//
// Lines break at line feeds, and with a width after white space, which then hangs past the edge, between ideographs and
// wherever else the script allows it, but not between a figure and its unit; inside a word only if it is wider than a
// line. Characters run from left to right in every script: text that runs the other way comes in the order in which it
// is seen.
class TextLayout {
public:
    TextLayout(std::string_view text, const TextStyle& style);
    // Looks for the system's fonts and takes memory for letters, on any thread: the first layout would wait for it.
    static void Prepare();

    // The style's width if it has one, otherwise that of the widest line; the height of all lines.
    Vector2 Size() const;
    // Of the widest line if none were broken.
    float NaturalWidth() const;
    int Length() const;

    // In front of this character, at the top of its line: the first character of a broken line stands in the new one.
    // Tags stand where the next character does. Indices beyond the ends count as the ends.
    Vector2 Cursor(int index) const;
    const std::vector<TextLine>& Lines() const;

    // Draws what is new into the glyph texture. Its coordinates hold for as long as somebody keeps that texture.
    TextGlyphs Glyphs() const;

private:
    std::shared_ptr<const TextLines> lines_;
};

}  // namespace Engine
