#pragma once

#include <cstdint>
#include <span>

#include "astronomy/mechanics/series/Phasor.h"

namespace Tovu::Astronomy::Planets::Theory {

// The series ELP 2000-82B of Chapront-Touzé and Chapront, arranged for speed; LunarSeries tells how it is summed.
struct LunarTables {
    // Multiples of this many angles make all arguments.
    static constexpr int Angles = 17;
    // The phasors of which all terms are made: of no angle, of plus and minus each angle, then the products.
    static constexpr int Phasors = 4670;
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

    std::span<const double, 9> constants;
    std::span<const Product> products;
    std::span<const Run> runs;
    std::span<const std::uint16_t> places;  // the other factor of each term
    std::span<const Phasor> coefficients;   // two for each term

    static const LunarTables Elp2000;
};

}  // namespace Tovu::Astronomy::Planets::Theory
