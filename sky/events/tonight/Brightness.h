#pragma once

#include <span>

// What of the catalogue catches the eye, by its numbers, the brightest first.
namespace Tovu::Sky::SkyCalculator::Brightness {

std::span<const int> ConstellationIds();
std::span<const int> DsoIds();
std::span<const int> StarsIds();

}  // namespace Tovu::Sky::SkyCalculator::Brightness
