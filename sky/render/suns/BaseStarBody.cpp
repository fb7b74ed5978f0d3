/*
 * Gives a star its colours by spectral type. A fixed table holds a set of colours for each listed
 * type, StarColors::Of finds the set, and SetSpectralType hands it to the surfaces that the body
 * has. Init applies the type that is set by then.
 */
#include "sky/render/suns/BaseStarBody.h"

#include <algorithm>
#include <iterator>

#include "sky/render/suns/NewStarSurface.h"

namespace Tovu::Sky {
using SkyUtils::SpectralType;

namespace {

constexpr Engine::Color Byte(float r, float g, float b) {
    // Byte(24, 87, 255) gives about 0.09, 0.34 and 1, with full coverage.
    return {r / 255, g / 255, b / 255, 1};
}
// All of it, the coverage too.
constexpr Engine::Color Part(const Engine::Color& c, float divisor) {
    return {c.r / divisor, c.g / divisor, c.b / divisor, c.a / divisor};
}

constexpr Engine::Color kBlue = Byte(24, 87, 255);
constexpr Engine::Color kPaleBlue = Byte(66, 121, 255);
constexpr Engine::Color kWarm{1, 0.45f, 0, 1};
constexpr Engine::Color kRed{1, 0.3f, 0, 1};

// M has to stay last: StarColors::Of falls back to the last entry.
constexpr struct {
    SpectralType type;
    StarColors colors;
} kStars[] = {
    {SpectralType::O, {{1, 3, 1}, {0, 0, 14}, {0.4f, 1, 2}, kBlue, Part(kBlue, 4)}},
    {SpectralType::B, {{1, 5, 5}, {0, 0, 1}, {0.4f, 0.8f, 2}, kPaleBlue, Part(kPaleBlue, 4)}},
    {SpectralType::A, {{5, 5, 5}, {0, 0.1f, 0.3f}, {1.1f, 1.8f, 3}, Byte(75, 151, 255), Part(Byte(142, 183, 253), 4)}},
    {SpectralType::F,
     {{11, 15, 12}, {0.2f, 0.02f, 0}, {1.8f, 1.1f, 1}, Byte(255, 208, 178), Part(Byte(255, 255, 205), 4)}},
    {SpectralType::G, {{14, 4, 0.8f}, {0.05f, 0.05f, 0}, {7, 2, 0.4f}, kWarm, Part(kWarm, 4)}},
    {SpectralType::K, {{16, 4, 0.8f}, {0, 0, 0}, {7, 2, 0.4f}, kWarm, Part(kWarm, 4)}},
    {SpectralType::M, {{1, 3, 0.3f}, {1, 0, 0}, {0.9f, 0.7f, 0.1f}, kRed, Part(kRed, 3)}},
};

}  // namespace

const StarColors& StarColors::Of(SpectralType type) {
    const auto* found = std::ranges::find(kStars, type, [](const auto& star) { return star.type; });
    return found == std::end(kStars) ? std::prev(std::end(kStars))->colors : found->colors;
}

void BaseStarBody::Init(const SolarObject& object, const ITimeData& time, const std::string& tag) {
    SolarBody::Init(object, time, tag);
    SetOpacity(1);
    // Applies the type chosen before Init, or else G.
    SetSpectralType(spectralType);
}

void BaseStarBody::SetSpectralType(SpectralType type) {
    spectralType = type;
    // Absent surfaces are skipped, as is a "Sun2" of another class. UpdateStarColors() comes after
    // all three colours, so that it finds the new ones.
    if (auto* star = dynamic_cast<NewStarSurface*>(GetSurface("Sun2"))) {
        star->detailColor = Colors().detailColor;
        star->detail2Color = Colors().detail2Color;
        star->activityColor = Colors().activityColor;
        star->UpdateStarColors();
    }
    // A CoronaSurface compares this colour with that of its picture and draws the picture anew
    // when they differ.
    if (BaseSurface* corona = GetSurface("Corona")) corona->mainColor = Colors().coronaColor;
    if (BaseSurface* prominences = GetSurface("Prominences")) prominences->mainColor = Colors().prominenceColor;
}

}  // namespace Tovu::Sky
