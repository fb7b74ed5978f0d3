/*
 * Draws a labelled test tile from signed distances, without a font or a picture. DrawCheckTile
 * gathers the border, the arrow and the strokes of three lines of text as shapes in a design 256
 * units wide. For each pixel it then takes the distance to the nearest shape and lays white ink
 * over a ground whose colour depends on the face and the place of the tile.
 */
#include "tools/tiles/CheckTile.h"

#include <algorithm>
#include <map>
#include <string_view>
#include <vector>

#include "engine/math/Color.h"
#include "tools/shared/Shape.h"

namespace Tiles {
namespace {

using Engine::Color;
using Pictures::Line;
using Pictures::Shape;
using Pictures::Vector2;

constexpr float kSize = 256;  // of the design
constexpr float kStroke = 7;
constexpr float kLetter = 26;  // its width; it is twice as high

// The strokes of each letter over the keys of a telephone, from 1 at the top left to 9 at the bottom right.
const std::map<char, std::vector<std::string_view>> kLetters = {
    {'0', {"13971"}},    {'1', {"428"}},      {'2', {"136479"}}, {'3', {"1397", "46"}},  {'4', {"146", "39"}},
    {'5', {"314697"}},   {'6', {"317964"}},   {'7', {"139"}},    {'8', {"13971", "46"}}, {'9', {"641397"}},
    {'x', {"19", "37"}}, {'y', {"15", "37"}}, {'z', {"1379"}},   {'m', {"71539"}},       {'p', {"71364"}},
};

void Write(std::string_view text, Vector2 middle, std::vector<Shape>& shapes) {
    const float step = kLetter + 3 * kStroke;
    // The gap after the last letter does not count. A step is 26 + 21 = 47, so two letters are 2 *
    // 47 - 21 = 73 wide and begin 36.5 left of the middle.
    float left = middle.x - (step * static_cast<float>(text.size()) - 3 * kStroke) / 2;
    for (const char letter : text) {
        // A character without strokes, such as the space between x and y, draws nothing but still
        // takes its step.
        if (const auto strokes = kLetters.find(letter); strokes != kLetters.end()) {
            for (const std::string_view stroke : strokes->second) {
                std::vector<Vector2> points;
                for (const char key : stroke) {
                    // Key 6 gives 5: column 2 and row 1, so the right edge at middle height.
                    const int at = key - '1';
                    points.push_back({left + static_cast<float>(at % 3) * kLetter / 2,
                                      middle.y + static_cast<float>(at / 3 - 1) * kLetter});
                }
                shapes.push_back(Line(points, kStroke));
            }
        }
        left += step;
    }
}

Color Ground(const Tovu::Sky::HiRes::TilePath& tile) {
    const float light = tile.face[1] == 'p' ? 0.62f : 0.38f;
    // Tiles side by side alternate like a chessboard. With a light of 0.62 the other two channels
    // are 0.341 or 0.248.
    const float other = light * ((tile.x + tile.y) % 2 == 0 ? 0.55f : 0.4f);
    return {tile.face[0] == 'x' ? light : other, tile.face[0] == 'y' ? light : other,
            tile.face[0] == 'z' ? light : other};
}

}  // namespace

Engine::Image DrawCheckTile(const Tovu::Sky::HiRes::TilePath& tile, int size) {
    std::vector<Shape> shapes = {Pictures::Outline(Pictures::Box({0, 0}, {kSize, kSize}, 0), 6),
                                 Line({{36, 226}, {36, 34}}, kStroke), Line({{14, 66}, {36, 30}, {58, 66}}, kStroke)};
    Write(tile.face, {148, 58}, shapes);
    Write(std::to_string(tile.level), {148, 128}, shapes);
    Write(std::to_string(tile.x) + " " + std::to_string(tile.y), {148, 198}, shapes);

    const Color ground = Ground(tile);
    Engine::Image image{size, size, 3, {}};
    // The outermost pixels lie on the edges of the design, so size must be at least 2.
    const float scale = kSize / static_cast<float>(size - 1);
    // The design has y down, so the image gets its bottom row first.
    for (int y = size - 1; y >= 0; --y) {
        for (int x = 0; x < size; ++x) {
            const Vector2 place{static_cast<float>(x) * scale, static_cast<float>(y) * scale};
            float nearest = kSize;
            for (const Shape& shape : shapes) nearest = std::min(nearest, shape(place));
            // Softens edges over one pixel: full ink half a pixel inside, half on the edge, none
            // half a pixel outside.
            const float ink = std::clamp(0.5f - nearest / scale, 0.0f, 1.0f);
            for (const float value : {ground.r, ground.g, ground.b}) {
                // Ink moves the ground towards white: 0.62 with half ink is 0.81, stored as 206.
                image.pixels.push_back(static_cast<std::uint8_t>(255 * (value + (1 - value) * ink)));
            }
        }
    }
    return image;
}

}  // namespace Tiles
