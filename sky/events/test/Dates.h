/*
 * Lets the event tests write moments as UTC text and tolerances in minutes.
 */
#pragma once

#include <string_view>

#include "astronomy/mechanics/time/AstroDate.h"
#include "common/foundation/texts/UtcText.h"

namespace Tovu::Sky::SkyCalculator {

inline constexpr double kMinute = 1 / 1440.0;

// Julian date of "2026-05-08T12:00Z".
inline double Jd(std::string_view text) {
    // The text must parse, as the result isn't checked.
    return Astronomy::AstroDate::Convert(*UtcText::Parse(text)).JulianDate();
}

}  // namespace Tovu::Sky::SkyCalculator
