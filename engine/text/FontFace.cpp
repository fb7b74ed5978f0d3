/*
 * Opens a font face in two libraries at once, over one mapped copy of the file: HarfBuzz answers
 * for characters, measures and shaping, FreeType for outlines and pixels. Open fills the handles
 * step by step and returns null at the first failure, when their destructor releases whatever
 * exists by then. Draw loads an outline, makes up a missing style from it, moves it by part of a
 * pixel and copies the bitmap with its rows turned round. Though const, Draw changes the pixel
 * size and the glyph slot of the FreeType face, which later calls share.
 */
#include "engine/text/FontFace.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include <hb-ot.h>
#include <hb.h>

#include <algorithm>

#include "engine/math/Rounding.h"

namespace Engine {

namespace {

// Each face keeps the library alive, whatever goes first at the end.
std::shared_ptr<FT_LibraryRec_> Library() {
    // Weak, so that the library ends with its last face; the next Open then starts a new one.
    static std::weak_ptr<FT_LibraryRec_> shared;
    std::shared_ptr<FT_LibraryRec_> library = shared.lock();
    if (!library) {
        FT_Library made = nullptr;
        if (FT_Init_FreeType(&made) != 0) return nullptr;
        library.reset(made, FT_Done_FreeType);
        shared = library;
    }
    return library;
}

}  // namespace

struct FontFace::Handles {
    std::shared_ptr<FT_LibraryRec_> library;
    hb_blob_t* file = nullptr;  // mapped, for both libraries
    hb_font_t* shaper = nullptr;
    FT_Face face = nullptr;
    int pixelSize = 0;

    // The face goes before the blob, whose bytes it reads without a copy, and before the library,
    // a member that is released only after this body. HarfBuzz accepts null in both calls,
    // FreeType's is guarded.
    ~Handles() {
        if (face) FT_Done_Face(face);
        hb_font_destroy(shaper);
        hb_blob_destroy(file);
    }
};

FontFace::FontFace() : handles_(std::make_unique<Handles>()) {}
FontFace::~FontFace() = default;

std::unique_ptr<FontFace> FontFace::Open(const std::string& file, int index, FontStyle missing) {
    std::unique_ptr<FontFace> result(new FontFace);
    Handles& handles = *result->handles_;
    handles.library = Library();
    handles.file = hb_blob_create_from_file_or_fail(file.c_str());
    if (!handles.library || !handles.file) return nullptr;

    unsigned size = 0;
    const char* bytes = hb_blob_get_data(handles.file, &size);
    if (FT_New_Memory_Face(handles.library.get(), reinterpret_cast<const FT_Byte*>(bytes), static_cast<FT_Long>(size),
                           index, &handles.face) != 0 ||
        !FT_IS_SCALABLE(handles.face)) {
        return nullptr;
    }

    // The lower half counts the faces in the file, the upper one the named instances of a variable face.
    hb_face_t* face = hb_face_create(handles.file, static_cast<unsigned>(index) & 0xFFFF);
    handles.shaper = hb_font_create(face);
    // The font holds its own reference to the face.
    hb_face_destroy(face);
    // Instances count from 1 in the index, where 0 means none, but from 0 in HarfBuzz: 0x20001 is
    // face 1 with instance 1. FreeType takes the index whole.
    if (index >> 16) hb_font_set_var_named_instance(handles.shaper, static_cast<unsigned>(index >> 16) - 1);

    // Ids start at 1 and are not given twice, so the keys of a GlyphPage cannot confuse a new face
    // with one that is gone.
    static int made = 0;
    result->id_ = ++made;
    result->missing_ = missing;
    // No scale is set on the font, so HarfBuzz measures in the units of the file: with 1000 to the
    // em, Unit() is 0.001.
    result->unit_ = 1 / static_cast<float>(hb_face_get_upem(hb_font_get_face(handles.shaper)));
    hb_font_extents_t extents{};
    hb_font_get_h_extents(handles.shaper, &extents);
    result->ascent_ = static_cast<float>(extents.ascender) * result->unit_;
    result->descent_ = static_cast<float>(-extents.descender) * result->unit_;
    result->lineGap_ = static_cast<float>(extents.line_gap) * result->unit_;
    return result;
}

hb_font_t* FontFace::Shaper() const {
    return handles_->shaper;
}

bool FontFace::Has(char32_t character) const {
    hb_codepoint_t glyph = 0;
    return hb_font_get_nominal_glyph(handles_->shaper, character, &glyph);
}

GlyphImage FontFace::Draw(std::uint32_t glyph, int pixelSize, float shift) const {
    const FT_Face face = handles_->face;
    if (handles_->pixelSize != pixelSize) {
        FT_Set_Pixel_Sizes(face, 0, static_cast<FT_UInt>(pixelSize));
        handles_->pixelSize = pixelSize;
    }
    // Light hinting settles lines on whole pixels vertically and leaves widths alone, as shaping expects.
    if (FT_Load_Glyph(face, glyph, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP) != 0 ||
        face->glyph->format != FT_GLYPH_FORMAT_OUTLINE) {
        // GlyphPage keeps an empty image as a glyph that shows nothing, and does not ask for it
        // again.
        return {};
    }
    FT_Outline* outline = &face->glyph->outline;
    // A damaged font may ask for any size.
    constexpr FT_Pos kMostEms = 8;
    FT_BBox box{};
    // The outline is in 64ths of a pixel: at 20 pixels the limit is 8 * 64 * 20 = 10240, or 160
    // pixels. It is checked before a bitmap of that size would be made.
    FT_Outline_Get_CBox(outline, &box);
    if (std::max(box.xMax - box.xMin, box.yMax - box.yMin) > kMostEms * 64 * pixelSize) return {};
    if (missing_.bold) {
        // A 32nd of an em across and half of it upwards: at 32 pixels, 64 units or one pixel, and
        // 32 units. The outline grows to the right and up, so half of each is taken back to keep
        // it centred.
        const FT_Pos strength = pixelSize * 64 / 32;
        FT_Outline_EmboldenXY(outline, strength, strength / 2);
        FT_Outline_Translate(outline, -strength / 2, -strength / 4);
    }
    if (missing_.italic) {
        // In 16.16 fixed point, x gains 0x3000 / 0x10000 = 0.1875 of y: 16 pixels above the base
        // line, a point moves 3 to the right, while the base line stays.
        const FT_Matrix slant{0x10000, 0x3000, 0, 0x10000};
        FT_Outline_Transform(outline, &slant);
    }
    FT_Outline_Translate(outline, Truncate<FT_Pos>(shift * 64), 0);
    if (FT_Render_Glyph(face->glyph, FT_RENDER_MODE_NORMAL) != 0) return {};

    const FT_Bitmap& bitmap = face->glyph->bitmap;
    GlyphImage image;
    image.width = static_cast<int>(bitmap.width);
    image.height = static_cast<int>(bitmap.rows);
    image.left = face->glyph->bitmap_left;
    // FreeType gives the top edge: with a top of 10 and 12 rows, the lowest begins at -2, below
    // the base line.
    image.bottom = face->glyph->bitmap_top - image.height;
    image.pixels.resize(static_cast<std::size_t>(bitmap.width) * bitmap.rows);
    for (int row = 0; row < image.height; ++row) {
        // FreeType's first row is the top one, so row 0 comes from the last. Its rows may be
        // padded, hence the pitch here and the bare width in the image.
        const unsigned char* from = bitmap.buffer + static_cast<std::ptrdiff_t>(image.height - 1 - row) * bitmap.pitch;
        std::copy_n(from, image.width, image.pixels.begin() + static_cast<std::ptrdiff_t>(row) * image.width);
    }
    return image;
}

}  // namespace Engine
