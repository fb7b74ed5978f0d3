#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/text/Font.h"

struct hb_font_t;

namespace Engine {

// Coverage of one glyph, 0 to 255, rows from the bottom to the top.
struct GlyphImage {
    int left = 0;    // from the pen to the first column
    int bottom = 0;  // from the base line to the first row
    int width = 0;
    int height = 0;
    std::vector<std::uint8_t> pixels;
};

// One face of a font file: measured and shaped in ems, drawn in pixels.
class FontFace {
public:
    // Null for a file that holds no such face. What the face lacks of a style is made from its outlines.
    static std::unique_ptr<FontFace> Open(const std::string& file, int index, FontStyle missing);
    ~FontFace();

    int Id() const { return id_; }
    bool Has(char32_t character) const;

    float Ascent() const { return ascent_; }
    float Descent() const { return descent_; }  // below the base line, positive
    float LineGap() const { return lineGap_; }

    // For HarfBuzz, whose positions are multiples of Unit().
    hb_font_t* Shaper() const;
    float Unit() const { return unit_; }

    // The pen stands `shift` pixels right of a pixel's edge.
    GlyphImage Draw(std::uint32_t glyph, int pixelSize, float shift) const;

private:
    struct Handles;
    FontFace();

    std::unique_ptr<Handles> handles_;
    FontStyle missing_;
    int id_ = 0;
    float unit_ = 0;
    float ascent_ = 0;
    float descent_ = 0;
    float lineGap_ = 0;
};

}  // namespace Engine
