/*
 * Paints a day as an image, with time from left to right and altitude upwards from row 0, the
 * lower edge. Follow samples the altitudes of a body, At reads between the samples, and HeightOf
 * turns degrees into a part of the height; DayPicture places its marks with the same functions, so
 * they sit on the curves. Paint first fills the image with the light that belongs to the Sun's
 * altitude, then draws the curves over it in their order. The curves must have been followed
 * before.
 */
#include "app/today/DaySky.h"

#include <algorithm>
#include <cmath>

#include "common/interface/look/Styles.h"
#include "engine/base/Global.h"
#include "engine/math/Color32.h"
#include "engine/math/Rounding.h"

namespace Tovu::Quenvar::DaySky {
namespace {

using Engine::Color;
using Engine::Color32;

constexpr int kSteps = 144;     // ten minutes each
constexpr float kLowest = -20;  // degrees at the lower edge
constexpr float kHighest = 95;
constexpr Color kGround{0.04f, 0.05f, 0.08f};
constexpr float kBelowHorizon = 0.3f;  // how much of a curve's colour is left there

Color Mix(const Color& a, const Color& b, float t) {
    return {a.r + (b.r - a.r) * t, a.g + (b.g - a.g) * t, a.b + (b.b - a.b) * t, 1};
}

// The colours that a part of the sky takes while the Sun rises.
class Light {
public:
    struct Stop {
        float altitude;  // of the Sun
        const char* colorTag;
    };
    Light(std::initializer_list<Stop> stops) {
        const auto& styles = Engine::Global<Interface::Styles>();
        for (const auto& [altitude, colorTag] : stops) colors_.emplace_back(altitude, styles.ColorByKey(colorTag));
    }

    // Mixes the colours of the two stops around the altitude, which needs the stops in rising
    // order. Below the first stop and from the last one upwards, the colour at that end holds.
    // Between stops at -2 and 2, an altitude of 1 lies (1 + 2) / 4 = 0.75 of the way to the upper
    // one.
    Color At(float altitude) const {
        const auto above = std::ranges::find_if(colors_, [&](const auto& stop) { return stop.first > altitude; });
        if (above == colors_.begin()) return above->second;
        const auto below = std::prev(above);
        if (above == colors_.end()) return below->second;
        return Mix(below->second, above->second, (altitude - below->first) / (above->first - below->first));
    }

private:
    std::vector<std::pair<float, Color>> colors_;
};

}  // namespace

float HeightOf(float altitude) {
    // The horizon lies at 20 / 115 = 0.174. Altitudes outside the range give less than 0 or more
    // than 1; nothing is cut off here.
    return (altitude - kLowest) / (kHighest - kLowest);
}

void Curve::Follow(const BasicPositionDataCalculator& body, const SkyParams& day, double length) {
    altitudes.clear();
    // The step follows the length of the day, so a day of 25 hours has steps of 10 minutes and 25
    // seconds.
    for (const Sky::PositionData& position : body.PositionData(day, length, length / kSteps)) {
        altitudes.push_back(static_cast<float>(position.CorrectedAltitude));
    }
}

// Interpolates between neighbours and needs at least two altitudes. With 145 of them, a time of
// 0.5 reads the one at index 72.
float Curve::At(float time) const {
    const auto last = static_cast<float>(altitudes.size() - 1);
    const float place = std::clamp(time, 0.0f, 1.0f) * last;
    // At time 1 the last altitude would have no neighbour after it; starting one earlier reaches
    // the same value with a weight of 1.
    const auto before = static_cast<std::size_t>(std::min(place, last - 1));
    return std::lerp(altitudes[before], altitudes[before + 1], place - static_cast<float>(before));
}

namespace {

// Writes four bytes without checking the place, so the callers have to keep x and y inside the
// image.
void Put(Engine::Image& image, int x, int y, const Color32& color) {
    const auto pixel =
        static_cast<std::size_t>(y) * static_cast<std::size_t>(image.width) + static_cast<std::size_t>(x);
    std::ranges::copy(std::array{color.r, color.g, color.b, color.a},
                      image.pixels.begin() + static_cast<std::ptrdiff_t>(pixel * 4));
}

void PaintLight(Engine::Image& image, const Curve& sun) {
    const Light alongHorizon{{-18, "NightLight"},   {-15, "AstronomicalTwilightLight"}, {-9, "NauticalTwilightLight"},
                             {-5, "BlueHourLight"}, {-2, "CivilTwilightLight"},         {2, "GoldenHourLight"},
                             {12, "DayLight"}};
    const Light highAbove{{-18, "NightLight"},
                          {-12, "AstronomicalTwilightLight"},
                          {-6, "NauticalTwilightLight"},
                          {0, "BlueHourLight"},
                          {12, "DayLight"}};
    // Both colours depend on the time alone, so they are found once for a column and then mixed
    // anew for its rows.
    std::vector<std::pair<Color, Color>> columns;
    for (int x = 0; x < image.width; ++x) {
        const float altitude = sun.At((static_cast<float>(x) + 0.5f) / static_cast<float>(image.width));
        columns.emplace_back(alongHorizon.At(altitude), Mix(highAbove.At(altitude), kGround, 0.2f));
    }
    const float horizon = HeightOf(0);
    for (int y = 0; y < image.height; ++y) {
        const float height = (static_cast<float>(y) + 0.5f) / static_cast<float>(image.height);
        // The root lets the colours along the horizon give way quickly: a quarter of the way up,
        // the upper colour already has half the weight.
        const float blend = height > horizon ? std::sqrt((height - horizon) / (1 - horizon)) : 0;
        for (int x = 0; x < image.width; ++x) {
            const auto& [low, high] = columns[static_cast<std::size_t>(x)];
            Put(image, x, y, height > horizon ? Mix(low, high, blend) : Mix(low, kGround, 0.7f));
        }
    }
}

void Draw(Engine::Image& image, const Curve& curve, float lineWidth) {
    const auto rowAt = [&](float column) {
        return HeightOf(curve.At(column / static_cast<float>(image.width))) * static_cast<float>(image.height);
    };
    const float horizon = HeightOf(0) * static_cast<float>(image.height);
    for (int x = 0; x < image.width; ++x) {
        const float column = static_cast<float>(x) + 0.5f;
        const float middle = rowAt(column);
        // The steeper the curve, the more pixels of a column it covers; its edges are soft.
        const float steepness = std::hypot(1.0f, rowAt(column + 0.5f) - rowAt(column - 0.5f));
        const float reach = (lineWidth + 1) / 2 * steepness;
        // A curve may leave the picture, so the rows are limited to those of the image.
        const int last = std::min(Engine::Truncate<int>(middle + reach), image.height - 1);
        for (int y = std::max(Engine::Truncate<int>(middle - reach), 0); y <= last; ++y) {
            const float row = static_cast<float>(y) + 0.5f;
            const float cover = std::clamp((reach - std::abs(row - middle)) / steepness, 0.0f, 1.0f);
            const std::uint8_t* pixel = image.At(x, y);
            // Holds the light and the curves drawn before, so a later curve lies over an earlier
            // one.
            const Color32 behind(pixel[0], pixel[1], pixel[2]);
            Put(image, x, y, Mix(behind, curve.color, row > horizon ? cover : cover * kBelowHorizon));
        }
    }
}

}  // namespace

Engine::Image Paint(const Curves& curves, int width, int height, float lineWidth) {
    Engine::Image image{width, height, 4, {}};
    // Makes room first, as Put overwrites bytes and does not add them.
    image.pixels.resize(static_cast<std::size_t>(width) * static_cast<std::size_t>(height) * 4);
    PaintLight(image, curves[0]);
    for (const Curve& curve : curves) Draw(image, curve, lineWidth);
    return image;
}

}  // namespace Tovu::Quenvar::DaySky
