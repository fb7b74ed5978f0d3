/*
 * Draws soft strokes into an image in memory and hands it over as a texture. Stroke does the work:
 * it first gathers how far its strokes cover the pixels of the box around them, and then passes
 * each pixel of that box once to Blend. Polylines and dots are turned into strokes too.
 */
#include "gallery/guide/Canvas.h"

#include <algorithm>
#include <cmath>

#include "engine/render/Texture.h"

namespace Tovu::Quenvar {
namespace {

using Engine::Vector2;

// Whole pixels from one corner to before the other.
struct Box {
    int left, bottom, right, top;

    std::size_t Index(int x, int y) const {
        return static_cast<std::size_t>(y - bottom) * static_cast<std::size_t>(right - left) +
               static_cast<std::size_t>(x - left);
    }
    // The index just past the top row is the count of pixels: for {2, 1, 5, 3} it is 2 * 3 + 0 =
    // 6.
    std::size_t Size() const { return Index(left, top); }
};

Box BoxOf(const Canvas::Point& a, const Canvas::Point& b, const Engine::Image& image) {
    // Half of the wider end, and one pixel more for the soft edge and the rounding. Between x = 10
    // and 190 with widths 4 and 8 the reach is 5, and the columns go from 5 to before 196. A
    // stroke far outside the image gets an empty box.
    const float reach = std::max(a.width, b.width) / 2 + 1;
    const auto first = [reach](float from, float to, int size) {
        return std::clamp(static_cast<int>(std::min(from, to) - reach), 0, size);
    };
    const auto end = [reach](float from, float to, int size) {
        return std::clamp(static_cast<int>(std::max(from, to) + reach) + 1, 0, size);
    };
    return {first(a.at.x, b.at.x, image.width), first(a.at.y, b.at.y, image.height), end(a.at.x, b.at.x, image.width),
            end(a.at.y, b.at.y, image.height)};
}

std::uint8_t Byte(float value) {
    return static_cast<std::uint8_t>(std::clamp(value + 0.5f, 0.0f, 255.0f));
}

}  // namespace

Canvas::Canvas(int width, int height)
    : image_{width, height, 4, std::vector<std::uint8_t>(Box{0, 0, width, height}.Size() * 4)} {}

void Canvas::Blend(int x, int y, const Color& color, float alpha) {
    const Box all{0, 0, image_.width, image_.height};
    if (alpha <= 0 || x < 0 || y < 0 || x >= all.right || y >= all.top) return;
    std::uint8_t* pixel = image_.pixels.data() + all.Index(x, y) * 4;
    if (alpha >= 1) {
        for (const float part : {color.x, color.y, color.z}) *pixel++ = Byte(part);
        *pixel = 255;
        return;
    }
    // Colours aren't multiplied by alpha, so the mean is divided by the sum of both shares. White
    // at 0.5 on an empty pixel stays 255 with alpha 128; on opaque black it gives 128 with alpha
    // 255. The sum is above 0, since alpha is.
    const float below = static_cast<float>(pixel[3]) / 255 * (1 - alpha), sum = alpha + below;
    const float parts[] = {color.x, color.y, color.z};
    for (int i = 0; i < 3; ++i) pixel[i] = Byte((parts[i] * alpha + static_cast<float>(pixel[i]) * below) / sum);
    pixel[3] = Byte(sum * 255);
}

void Canvas::Stroke(const std::vector<std::pair<Point, Point>>& strokes, const Color& color) {
    if (strokes.empty()) return;
    Box touched{image_.width, image_.height, 0, 0};
    for (const auto& [a, b] : strokes) {
        const Box box = BoxOf(a, b, image_);
        touched = {std::min(touched.left, box.left), std::min(touched.bottom, box.bottom),
                   std::max(touched.right, box.right), std::max(touched.top, box.top)};
    }
    std::vector<float> cover(touched.Size());
    for (const auto& [a, b] : strokes) {
        const Vector2 way = b.at - a.at;
        // This is the squared length. Its floor keeps a dot, whose ends are the same, from
        // dividing by zero: t is then 0 and the distance is that to the centre.
        const float length = std::max(Dot(way, way), 1e-6f);
        const Box box = BoxOf(a, b, image_);
        for (int y = box.bottom; y < box.top; ++y) {
            for (int x = box.left; x < box.right; ++x) {
                const Vector2 from = Vector2{static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f} - a.at;
                const float t = std::clamp(Dot(from, way) / length, 0.0f, 1.0f);
                // Half the width plus half a pixel, less the distance from the pixel's middle to
                // the stroke. With width 4 a distance of 1 gives 1.5, cut to full cover, 2 gives
                // 0.5 and 2.5 nothing.
                const float edge = std::lerp(a.width, b.width, t) / 2 + 0.5f - Length(from - way * t);
                float& most = cover[touched.Index(x, y)];
                // The maximum and not the sum, so the joints of a half transparent polyline don't
                // come out denser.
                most = std::max(most, std::clamp(edge, 0.0f, 1.0f) * std::lerp(a.alpha, b.alpha, t));
            }
        }
    }
    for (int y = touched.bottom; y < touched.top; ++y) {
        for (int x = touched.left; x < touched.right; ++x) Blend(x, y, color, cover[touched.Index(x, y)]);
    }
}

void Canvas::Polyline(const std::vector<Point>& points, const Color& color) {
    std::vector<std::pair<Point, Point>> strokes;
    for (std::size_t i = 1; i < points.size(); ++i) strokes.emplace_back(points[i - 1], points[i]);
    Stroke(strokes, color);
}

std::shared_ptr<Engine::Texture> Canvas::Finish() {
    // Moves the pixels out, so nothing may be drawn on this canvas afterwards.
    auto texture = std::make_shared<Engine::Texture>(std::move(image_));
    texture->SetWrap(Engine::TextureWrap::Clamp);
    return texture;
}

}  // namespace Tovu::Quenvar
