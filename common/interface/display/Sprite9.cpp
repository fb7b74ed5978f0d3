/*
 * Builds the meshes of pictures whose borders keep their size while the middle stretches. Sprite9
 * lays a grid of four lines each way. MaskedSprite merges its own borders with those of its mask
 * into six lines each way, so that every cell stretches evenly in both pictures, and adds the
 * mask's coordinates as a second UV set. Both leave positions, first UV set and triangles to
 * BuildGrid.
 */
#include "common/interface/display/Sprite9.h"

#include <algorithm>
#include <array>

#include "engine/base/Log.h"
#include "engine/render/Material.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Texture.h"

namespace Tovu::Interface {
namespace {

constexpr Engine::PropertyName kMask{"_MaskTex"};

// One direction of a sprite and its mask: the widths of both borders at both ends, and how long both parts are.
struct Borders {
    // Borders count both as texels at scale 1 and as points on the screen; length is in texels.
    float low;
    float high;
    float length;
};
struct MaskLine {
    float place;  // in points from the low end
    float texel;
    float maskTexel;
};

// Where the border of the other picture falls on this one: it keeps its place inside a border, and in the middle it
// stretches along.
float Inner(float own, float opposite, float other, float length, float points) {
    const float middle = points - own - opposite;
    // The other border ends within this one, or there is no middle to divide by. Otherwise, with
    // borders of 10, another border of 20, 40 texels and 120 points, the line falls on 10 + 10 *
    // 20 / 100 = 12.
    if (other <= own || middle == 0) return own;
    return own + (other - own) * (length - own - opposite) / middle;
}

// Each line is a border of the picture, of the mask or of both.
std::array<MaskLine, 6> MergeBorders(const Borders& own, const Borders& mask, float points) {
    // Up to the smaller border neither picture stretches, so place and texel are the same number
    // there. With equal borders two lines coincide and the cells between them are empty.
    const float low = std::min(own.low, mask.low);
    const float high = std::min(own.high, mask.high);
    return {{
        {0, 0, 0},
        {low, low, low},
        {std::max(own.low, mask.low), Inner(own.low, own.high, mask.low, own.length, points),
         Inner(mask.low, mask.high, own.low, mask.length, points)},
        {points - std::max(own.high, mask.high), own.length - Inner(own.high, own.low, mask.high, own.length, points),
         mask.length - Inner(mask.high, mask.low, own.high, mask.length, points)},
        {points - high, own.length - high, mask.length - high},
        {points, own.length, mask.length},
    }};
}

}  // namespace

void Sprite9::UpdateMesh() {
    const Vector2 whole = ScaledUVSize();
    // BuildGrid divides by this size.
    if (whole.x == 0 || whole.y == 0) {
        Engine::Log::Warning("sprite9:" + Name() + " zero size texture");
        return;
    }
    const Engine::Rect part = Part();
    const Vector2 half = size_ / 2;
    const float scale = PixelScale();
    // A line pairs a place in pixels from the middle with a texel at scale 1: a border of 10 at
    // scale 2 covers 20 pixels but still 10 texels. Rows run upwards while texels count downwards,
    // so the lowest row takes part.Top(), the larger y.
    BuildGrid(std::array<GridLine, 4>{{{-half.x, part.x},
                                       {-half.x + borderLeft * scale, part.x + borderLeft},
                                       {half.x - borderRight * scale, part.Right() - borderRight},
                                       {half.x, part.Right()}}},
              std::array<GridLine, 4>{{{-half.y, part.Top()},
                                       {-half.y + borderBottom * scale, part.Top() - borderBottom},
                                       {half.y - borderTop * scale, part.y + borderTop},
                                       {half.y, part.y}}});
}

void MaskedSprite::UpdateMesh() {
    const std::shared_ptr<Engine::Texture> mask = ActualMaterial()->GetTexture(kMask);
    // Without a mask the picture's own borders are enough.
    if (!mask) {
        Sprite9::UpdateMesh();
        return;
    }
    const auto variant = AppropriateTexture(mask, kInterfaceTextures, PixelScale());
    if (variant != mask) OwnMaterial().SetTexture(kMask, variant);
    UpdateMasked(*variant);
}

void MaskedSprite::UpdateMasked(const Engine::Texture& mask) {
    const Vector2 whole = ScaledUVSize();
    if (whole.x == 0 || whole.y == 0) return;
    const Engine::Rect part = Part();
    // The mask's size at scale 1, the unit of its borders and its part: a variant 128 wide with a
    // scale of 2 counts as 64.
    const Vector2 maskWhole =
        mask_uv_size != Vector2{}
            ? mask_uv_size
            : Vector2{static_cast<float>(mask.Width()), static_cast<float>(mask.Height())} / VariantScale(mask.Name());
    const bool isAll = mask_uv_width == 0 && mask_uv_height == 0;
    const Engine::Rect maskPart = isAll ? Engine::Rect{0, 0, maskWhole.x, maskWhole.y}
                                        : Engine::Rect{mask_uv_left, mask_uv_top, mask_uv_width, mask_uv_height};

    const float scale = PixelScale();
    // Borders are merged in points, where those of both pictures can be compared; the loop below
    // turns the places into pixels.
    const Vector2 points = size_ / scale;
    const auto columns = MergeBorders({borderLeft, borderRight, part.width},
                                      {maskBorderLeft, maskBorderRight, maskPart.width}, points.x);
    const auto rows = MergeBorders({borderBottom, borderTop, part.height},
                                   {maskBorderBottom, maskBorderTop, maskPart.height}, points.y);
    std::array<GridLine, 6> gridColumns;
    std::array<GridLine, 6> gridRows;
    for (std::size_t i = 0; i < 6; ++i) {
        gridColumns[i] = {columns[i].place * scale - size_.x / 2, part.x + columns[i].texel};
        // Merged rows count from the low end, texels from the picture's upper edge, hence the
        // subtraction.
        gridRows[i] = {rows[i].place * scale - size_.y / 2, part.Top() - rows[i].texel};
    }
    BuildGrid(gridColumns, gridRows);

    std::vector<Vector2> uv;
    // Columns outside and rows inside, as in BuildGrid; in another order the mask's coordinates
    // would land on the wrong vertices.
    for (const MaskLine& column : columns) {
        for (const MaskLine& row : rows) {
            uv.emplace_back((maskPart.x + column.maskTexel) / maskWhole.x,
                            1 - (maskPart.Top() - row.maskTexel) / maskWhole.y);
        }
    }
    Renderer().GetMesh().SetUv2(uv);
}

}  // namespace Tovu::Interface
