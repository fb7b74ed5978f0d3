#pragma once

#include <cstdint>
#include <span>

#include "astronomy/mechanics/series/Phasor.h"

namespace Tovu::Astronomy::Planets::Theory {

// The series VSOP87 of Bretagnon and Francou for one body. A term is A·cos(ft) + B·sin(ft), t in thousands of Julian
// years from J2000. Many terms share a frequency.
struct Vsop87Tables {
    static constexpr int MostFrequencies = 1500;
    // Terms of one coordinate that count times t to a power.
    struct Run {
        std::uint16_t coordinate;
        std::uint16_t power;
        std::uint16_t length;
    };

    std::span<const double> frequencies;
    std::span<const Run> runs;
    std::span<const std::uint16_t> places;  // the frequency of each term
    std::span<const Phasor> coefficients;   // A and B of each term

    // Longitude, latitude and distance from the Sun: radians and astronomical units.
    static const Vsop87Tables Mercury, Venus, Earth, Mars, Jupiter, Saturn, Uranus, Neptune;
    // X, Y and Z from the centre of mass of the solar system: astronomical units.
    static const Vsop87Tables Sun;
};

}  // namespace Tovu::Astronomy::Planets::Theory
