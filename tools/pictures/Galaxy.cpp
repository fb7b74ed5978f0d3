#include "tools/pictures/Galaxy.h"

#include <algorithm>
#include <cmath>

#include "engine/math/Vector.h"
#include "engine/render/Image.h"
#include "mathlib/Noise3.h"
#include "tools/shared/Angles.h"
#include "tools/shared/Clouds.h"
#include "tools/shared/Jpeg.h"
#include "tools/shared/Text.h"

namespace Pictures {
namespace {

using Engine::Vector3;

constexpr int kWidth = 2560;
constexpr int kHeight = 498;
constexpr float kReach = 35;  // degrees to each side of the plane

constexpr Vector3 kWarm{1.0f, 0.80f, 0.62f};   // the old stars around the centre
constexpr Vector3 kCool{0.56f, 0.62f, 0.92f};  // the young ones of the arms
constexpr Vector3 kRose{0.95f, 0.45f, 0.50f};  // glowing gas
constexpr Vector3 kDust{0.42f, 0.24f, 0.17f};  // what shines through dust

float Bell(float x, float width) {
    return std::exp(-x * x / (width * width));
}

class Galaxy {
public:
    // Longitude from the centre, growing to the left as in the sky, and latitude; degrees.
    Vector3 Light(float longitude, float latitude) const {
        const float l = longitude * kRadians;
        const float b = latitude * kRadians;
        Vector3 at{std::cos(b) * std::sin(l), std::sin(b), std::cos(b) * std::cos(l)};
        // Clouds are torn by slower currents.
        at += 0.05f * Vector3{Clouds(at * 5.0f, 4), Clouds(at * 5.0f + Vector3{7, 3, 1}, 4),
                              Clouds(at * 5.0f + Vector3{2, 9, 4}, 4)};

        // The plane waves a little; the band is wide and bright towards the centre, thin away from it.
        const float height = latitude + 1.5f * Clouds(at * 2.2f + Vector3{5, 0, 0}, 3);
        const float inner = Bell(longitude, 75);
        const float bulge = std::exp(-std::sqrt(std::pow(longitude / 13, 2.0f) + std::pow(height / 7.5f, 2.0f)) * 1.1f);
        const float width = 6.5f + 5.5f * inner;
        const float disc = std::exp(-std::pow(std::abs(height) / width, 1.5f)) * (0.22f + 0.5f * inner);
        const float haze = std::exp(-std::abs(height) / 15) * (0.05f + 0.07f * inner);

        const float patches = Step(-0.45f, 0.6f, Clouds(at * 7.0f, 6) + 0.35f * Clouds(at * 26.0f, 4));
        float light = (disc * (0.35f + 1.15f * patches) + bulge * (0.65f + 0.6f * patches)) + haze;

        // Dust lies in the plane, and left of the centre it splits the band in two.
        const float split = Step(-5, 25, longitude) * Step(100, 50, longitude);
        const float lane = height - 0.6f - 3.2f * split;
        const float torn = Clouds(at * 9.0f + Vector3{11, 4, 2}, 6);
        const float fine = Clouds(at * 34.0f + Vector3{1, 8, 3}, 5);
        const float thickness = (2.2f + 2.6f * split + 1.2f * Bell(longitude, 25)) * (0.35f + 0.65f * inner);
        float dust = Step(1.25f, 0.15f, std::abs(lane) / thickness - 1.5f * torn - 0.5f * fine);
        // Streaks reach out of it above the centre.
        const float streaks = Step(0.12f, 0.5f, Clouds(Vector3{at.x * 13, at.y * 7, at.z * 13} + Vector3{3, 3, 3}, 6));
        dust = std::max(dust, streaks * Step(17, 4, std::abs(height - 4)) * (0.25f + 0.6f * Bell(longitude, 40)));
        dust *= 0.35f + 0.65f * inner;

        const float warmth = std::clamp(1.5f * bulge + 0.55f * Bell(longitude, 35) * Bell(height, 14), 0.0f, 1.0f);
        Vector3 color = kCool + (kWarm - kCool) * warmth;
        const float gas = Step(0.42f, 0.75f, Clouds(at * 19.0f + Vector3{6, 6, 1}, 3)) * Bell(height, 4) * 0.5f;
        color = color + (kRose - color) * gas;
        const Vector3 veiled{color.x * kDust.x, color.y * kDust.y, color.z * kDust.z};
        color = color + (veiled - color) * (dust * 0.8f);
        light *= 1 - 0.82f * dust;

        // Grains: stars too many to tell apart.
        light *= 1 + 0.22f * noise_.Value(at * 190.0f) + 0.16f * noise_.Value(at * 97.0f);
        // Nothing at the edges of the picture.
        return color * (light * 1.25f * Step(kReach, kReach - 12, std::abs(latitude)));
    }

private:
    Tovu::MathLib::Noise3 noise_{Engine::Random(7)};
};

std::uint8_t Byte(float light) {
    // Bright parts saturate softly.
    return static_cast<std::uint8_t>(255 * (1 - std::exp(-1.25f * std::max(light, 0.0f))) + 0.5f);
}

}  // namespace

void WriteGalaxy(const std::string& folder) {
    const Galaxy galaxy;
    Engine::Image image{kWidth, kHeight, 3, {}};
    for (int y = 0; y < kHeight; ++y) {
        const float latitude = ((static_cast<float>(y) + 0.5f) / kHeight * 2 - 1) * kReach;
        for (int x = 0; x < kWidth; ++x) {
            const float right = (static_cast<float>(x) + 0.5f) / kWidth * 360;
            const Vector3 light = galaxy.Light(right > 180 ? 360 - right : -right, latitude);
            image.pixels.insert(image.pixels.end(), {Byte(light.x), Byte(light.y), Byte(light.z)});
        }
    }
    Tools::WriteFile(folder + "/galaxy.jpg", EncodeJpeg(image, 95, JpegColors::Full));
}

}  // namespace Pictures
