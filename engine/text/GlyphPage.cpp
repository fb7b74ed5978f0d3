/*
 * Packs glyph images into one texture, in rows of equal height that fill from left to right and
 * stack up from y = 0. Find looks a glyph up by its key and only on a miss has the face draw it,
 * takes room from FindRow and records the place. Nothing is moved or removed, and the pointers it
 * returns last as long as the page, since the map keeps its entries where they are.
 */
#include "engine/text/GlyphPage.h"

#include "engine/render/Texture.h"
#include "engine/text/FontFace.h"

namespace Engine {

namespace {
constexpr int kBorder = 1;  // empty, so that edges stay soft where a text is turned or scaled
constexpr int kRowStep = 4;
}  // namespace

GlyphPage::GlyphPage() : texture_(std::make_shared<Texture>(kWidth, kHeight, PixelFormat::R8)) {
    texture_->SetName("glyphs");
}
GlyphPage::~GlyphPage() = default;

GlyphPage::Row* GlyphPage::FindRow(int width, int height) {
    // Rounded up to a multiple of 4, so that 21 and 23 both share rows of 24.
    const int rounded = (height + kRowStep - 1) / kRowStep * kRowStep;
    for (Row& row : rows_) {
        if (row.height == rounded && row.end + width <= kWidth) return &row;
    }
    // Refused before anything changes; smaller glyphs may still find room.
    if (width > kWidth || top_ + rounded > kHeight) return nullptr;
    rows_.push_back({top_, rounded, 0});
    top_ += rounded;
    return &rows_.back();
}

const GlyphPage::Place* GlyphPage::Find(const FontFace& face, std::uint32_t glyph, int pixelSize, int quarter) {
    // The fields stay apart while ids and sizes are below 65536 and glyphs below 2^24.
    const std::uint64_t key = static_cast<std::uint64_t>(face.Id()) << 48 |
                              static_cast<std::uint64_t>(pixelSize) << 32 | static_cast<std::uint64_t>(quarter) << 24 |
                              glyph;
    if (const auto found = places_.find(key); found != places_.end()) return &found->second;

    const GlyphImage image = face.Draw(glyph, pixelSize, static_cast<float>(quarter) / 4);
    Place place;
    if (image.width > 0 && image.height > 0) {
        const int width = image.width + 2 * kBorder;
        const int height = image.height + 2 * kBorder;
        Row* row = FindRow(width, height);
        // Not recorded, so asking again draws the glyph again.
        if (!row) return nullptr;
        texture_->SetPixels(row->end + kBorder, row->y + kBorder, image.width, image.height, image.pixels);
        // Box and uv both include the border, though only the inner pixels are written.
        place.box = {static_cast<float>(image.left - kBorder), static_cast<float>(image.bottom - kBorder),
                     static_cast<float>(width), static_cast<float>(height)};
        place.uv = {static_cast<float>(row->end) / kWidth, static_cast<float>(row->y) / kHeight,
                    place.box.width / kWidth, place.box.height / kHeight};
        row->end += width;
    }
    return &places_.emplace(key, place).first->second;
}

}  // namespace Engine
