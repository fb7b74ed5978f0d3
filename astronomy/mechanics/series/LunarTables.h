#pragma once

#include <cstdint>
#include <span>

#include "astronomy/mechanics/series/Phasor.h"

namespace Tovu::Astronomy::Planets::Theory {

// The series ELP 2000-82B of Chapront-Touzé and Chapront, arranged for speed; LunarSeries tells how it is summed.
struct LunarTables {
    // Multiples of this many angles make all arguments.
    static constexpr int Angles = 17;
    // The phasors of which all terms are made: of no angle, of plus and minus each angle, then the products. The large
    // terms need the first ones alone, with all digits.
    static constexpr int Phasors = 4324;
    static constexpr int ExactPhasors = 151;
    struct Product {
        std::uint16_t a;
        std::uint16_t b;
    };
    // Terms that feed the same of the nine sums and share the factor `moon`.
    struct Run {
        std::uint16_t sum;
        std::uint16_t moon;
        std::uint16_t length;
    };
    template <class Coefficient>
    struct Terms {
        std::span<const Run> runs;
        std::span<const std::uint16_t> places;  // of the other factor of each term
        std::span<const Coefficient> coefficients;
    };

    std::span<const double, 9> constants;
    std::span<const Product> products;
    Terms<Phasor> large;  // with two coefficients each
    Terms<Wave> small;    // with one; their places count halves of a wave

    static const LunarTables Elp2000;
};

}  // namespace Tovu::Astronomy::Planets::Theory
