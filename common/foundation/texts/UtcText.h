#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/base/Clock.h"

// Moments as servers and files write them, in no language.
namespace Tovu::UtcText {

// "2026-12-23T18:30:00.250+01:00" and its shorter forms: a blank for the T, no fraction, no seconds, no time of day,
// "Z" or no zone for UTC. Nothing for any other text and for dates that no calendar has.
std::optional<Engine::Clock::TimePoint> Parse(std::string_view text);

// "2026-12-23 17:30:00Z"
std::string Format(Engine::Clock::TimePoint utc);

}  // namespace Tovu::UtcText
