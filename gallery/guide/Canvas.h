#pragma once

#include <cstdint>
#include <memory>
#include <utility>
#include <vector>

#include "engine/Engine.h"
#include "engine/math/Vector.h"
#include "engine/render/Image.h"

namespace Tovu::Quenvar {

// Strokes and dots with soft edges, on nothing at first. Pixels count from the bottom left, colours reach 255.
//
//   Canvas canvas(200, 100);
//   canvas.Polyline({{{10, 10}, 4}, {{190, 90}, 8, 0.5f}}, {233, 238, 246});  // it grows and fades
//   picture.SetTexture(canvas.Finish());
class Canvas {
public:
    using Color = Engine::Vector3;
    struct Point {
        Engine::Vector2 at;
        float width;
        float alpha = 1;
    };

    Canvas(int width, int height);

    void Blend(int x, int y, const Color& color, float alpha);
    // Where strokes cross they count once.
    void Stroke(const std::vector<std::pair<Point, Point>>& strokes, const Color& color);
    void Polyline(const std::vector<Point>& points, const Color& color);
    void Spot(Engine::Vector2 at, float size, const Color& color) { Stroke({{{at, size}, {at, size}}}, color); }

    // Ends the drawing.
    std::shared_ptr<Engine::Texture> Finish();

private:
    Engine::Image image_;
};

}  // namespace Tovu::Quenvar
