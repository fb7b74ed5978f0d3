/*
 * Paints one RGB picture, column by column, of how an altitude changes over a span of time. The
 * sun's altitude gives each column its sky color, and the other function gives the height of the
 * line drawn across it. The low rows are the ground, and the layers blend over one another in
 * order: sky, glow under the line, line, needle.
 */
#include "gallery/sky/NightCurve.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "engine/math/Vector.h"
#include "engine/render/Image.h"
#include "engine/render/Texture.h"

namespace Tovu::Quenvar {
namespace {

using Engine::Vector3;

constexpr int width = 1040;
constexpr int height = 240;
constexpr double horizon = 0.18;  // of the picture's height

Vector3 SkyColor(double sunAltitude) {
    // Must stay in rising order without equal altitudes, as the search takes the first light above
    // the sun and the blend divides by the gap. At -9 the part is (-9 + 12) / 6 = 0.5, halfway
    // between the colors of -12 and -6.
    static constexpr struct {
        double altitude;
        Vector3 color;
    } lights[] = {{-18, {12, 15, 30}}, {-12, {20, 33, 78}}, {-6, {30, 60, 142}}, {0, {96, 74, 92}}, {8, {36, 84, 124}}};
    const auto* above = std::ranges::find_if(lights, [&](const auto& light) { return light.altitude > sunAltitude; });
    if (above == std::begin(lights)) return above->color;
    if (above == std::end(lights)) return std::prev(above)->color;
    const auto& below = *std::prev(above);
    const auto part = static_cast<float>((sunAltitude - below.altitude) / (above->altitude - below.altitude));
    return below.color + (above->color - below.color) * part;
}

}  // namespace

std::shared_ptr<Engine::Texture> DrawNightCurve(const std::function<double(double)>& sunAltitude,
                                                const std::function<double(double)>& altitude, double now) {
    // Dividing by 92 leaves room over the zenith: 0 degrees falls on row 43.2 and 90 on about
    // 235.7 of 240.
    const auto rowOf = [](double degrees) { return (horizon + (1 - horizon) * degrees / 92) * height; };
    std::vector<double> rows;
    for (int x = 0; x <= width; ++x) rows.push_back(rowOf(altitude(static_cast<double>(x) / width)));

    Engine::Image image{width, height, 3, std::vector<std::uint8_t>(width * height * 3)};
    for (int x = 0; x < width; ++x) {
        const Vector3 sky = SkyColor(sunAltitude((x + 0.5) / width));
        const double row = (rows[static_cast<std::size_t>(x)] + rows[static_cast<std::size_t>(x) + 1]) / 2;
        // Across a steep line more rows are touched.
        const double slope = rows[static_cast<std::size_t>(x) + 1] - rows[static_cast<std::size_t>(x)];
        // Turns the distance along the column into the distance from the line itself, so that its
        // thickness stays even: a slope of 3 divides by about 3.16.
        const double steepness = std::sqrt(1 + slope * slope);
        for (int y = 0; y < height; ++y) {
            const bool isGround = y < horizon * height;
            Vector3 color = isGround ? sky * 0.45f : sky;
            if (!isGround && y < row) color += Vector3{18, 42, 40};
            const double away = std::abs(y + 0.5 - row) / steepness;
            // Full within 2.6 pixels and gone at 3.6, which smooths the edge.
            const auto line = static_cast<float>(std::clamp(3.6 - away, 0.0, 1.0) * (isGround ? 0.35 : 1));
            color += (Vector3{92, 212, 192} - color) * line;
            const auto needle = static_cast<float>(std::clamp(2.2 - std::abs(x + 0.5 - now * width), 0.0, 1.0) * 0.8);
            color += (Vector3{233, 238, 246} - color) * needle;
            std::uint8_t* pixel = image.pixels.data() + (static_cast<std::size_t>(y) * width + x) * 3;
            for (const float part : {color.x, color.y, color.z}) {
                *pixel++ = static_cast<std::uint8_t>(std::clamp(part, 0.0f, 255.0f));
            }
        }
    }
    return std::make_shared<Engine::Texture>(std::move(image));
}

}  // namespace Tovu::Quenvar
