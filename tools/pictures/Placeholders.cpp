/*
 * Draws one faint figure on a plain ground as square PNG files in four sizes. The figure is
 * defined once, and each pixel's centre is mapped back to its coordinates. The distance found
 * there decides how the two colours mix.
 */
#include "tools/pictures/Placeholders.h"

#include <algorithm>
#include <cstdint>

#include "engine/math/Vector.h"
#include "engine/render/Image.h"
#include "tools/shared/Shape.h"
#include "tools/shared/Text.h"

namespace Pictures {
namespace {

using Engine::Vector3;

// Of 255: the ground of a card, and a figure that hardly shows on it.
constexpr Vector3 kGround{26, 33, 47};
constexpr Vector3 kFigure{46, 57, 79};

// A moon over two hills, in a square of 100 points.
Shape Figure() {
    const Shape near = Polygon({{34, 62}, {46, 46}, {58, 62}});
    const Shape far = Polygon({{51, 62}, {59, 52}, {67, 62}});
    return Union({Grown(near, 1), Grown(far, 1), Disc({60, 41}, 4)});
}

}  // namespace

void WritePlaceholders(const std::string& folder) {
    const Shape figure = Figure();
    for (const int size : {142, 210, 480, 1024}) {
        const float scale = 100 / static_cast<float>(size);
        Engine::Image image{size, size, 3, {}};
        for (int row = 0; row < size; ++row) {
            for (int x = 0; x < size; ++x) {
                // The first row stored gets the largest y, 141.5 of 142: the figure's lower end,
                // as its y runs down.
                const Vector2 place{static_cast<float>(x) + 0.5f, static_cast<float>(size - row) - 0.5f};
                // Dividing by the scale turns points into pixels, so the edge is one pixel wide at
                // each size: 0.5 on the outline, 0 from half a pixel outside.
                const float cover = std::clamp(0.5f - figure(place * scale) / scale, 0.0f, 1.0f);
                const Vector3 color = kGround + (kFigure - kGround) * cover;
                for (const float channel : {color.x, color.y, color.z}) {
                    image.pixels.push_back(static_cast<std::uint8_t>(channel + 0.5f));
                }
            }
        }
        Tools::WriteFile(folder + "/dummy_" + std::to_string(size) + ".png", Engine::EncodePng(image));
    }
}

}  // namespace Pictures
