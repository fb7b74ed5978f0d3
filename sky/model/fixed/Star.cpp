/*
 * Turns a star's catalogue record into the values by which it is drawn and described. Colour and
 * temperature follow from the colour index, while the radius combines that temperature with the
 * absolute magnitude, and so needs the distance as well.
 */
#include "sky/model/fixed/Star.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "common/foundation/startup/ServiceInitializer.h"
#include "sky/model/fixed/Constellation.h"
#include "sky/model/fixed/StarAppearance.h"
#include "sky/model/frames/IObjects.h"

namespace Tovu::Sky {

int CatalogNumber(std::string_view text) {
    int number = 0;
    const char* end = text.data() + text.size();
    const auto read = std::from_chars(text.data(), end, number);
    // The whole text has to be a number that fits: an empty text, "12a" or an overflow gives 0.
    return read.ptr == end && read.ec == std::errc() ? number : 0;
}

Star::Star(const Data::Star& record)
    : StaticObject(record, record.Distance),
      Bv(static_cast<float>(record.Bv)),
      SpectralType(record.SpectralType),
      ConstellationIds(record.ConstellationIds),
      HR(CatalogNumber(record.Hr)),
      HIP(CatalogNumber(record.Hip)),
      HD(CatalogNumber(record.Hd)),
      Tycho2(record.Tycho2),
      Gaia(record.Gaia) {}

double Star::FakeDistance() const {
    return SkyUtils::Star3DDistance(Distance);
}

const Engine::Color& Star::Color() const {
    return SkyUtils::ColorFromBV(Bv);
}

float Star::Temperature() const {
    return SkyUtils::TemperatureFromBV(Bv);
}

float Star::AbsoluteMagnitude() const {
    // At 10 parsecs it equals the magnitude as seen; at 100 it is 5 less.
    return Magnitude() + (std::log10(1 / Distance) + 1) * 5;
}

float Star::Radius() const {
    // By the law of Stefan and Boltzmann, as if all light were visible.
    constexpr float sunMagnitude = 4.83f, sunTemperature = 5800;
    const float t = sunTemperature / Temperature();
    // The power is the square root of the ratio of luminosities. At the Sun's temperature, a star
    // 5 magnitudes brighter than the Sun comes out about 10 times as wide.
    return t * t * std::pow(2.51f, (sunMagnitude - AbsoluteMagnitude()) / 2);
}

float Star::MagnitudeIndex() const {
    // The limits are reached near magnitudes 1 and 7.
    return std::clamp(std::pow(10.0f, Magnitude() / -5) * 50, 2.0f, 32.0f);
}

std::shared_ptr<Constellation> Star::GetMainConstellation() const {
    const auto* objects = Initializer::ServiceInitializer::Instance<IObjects>();
    std::shared_ptr<Constellation> first;
    for (std::size_t i = 0; objects && i < ConstellationIds.size(); ++i) {
        auto found = objects->SkyObject<Constellation>(SkyObjectType::Constellation, ConstellationIds[i]);
        if (found && found->Type == ConstellationType::Regular) return found;
        // Kept as a fallback for a star that has only asterisms. The result is null without a
        // registry or when none of the ids is found.
        if (!first) first = std::move(found);
    }
    return first;
}

}  // namespace Tovu::Sky
