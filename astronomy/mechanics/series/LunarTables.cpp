#include "astronomy/mechanics/series/LunarTables.h"

namespace Tovu::Astronomy::Planets::Theory {

namespace {

// The file counts in steps of 1e-10 arcseconds or kilometres. Its letters stand for
//   L  two of the four coefficients of a large term
//   P  a small term C·cos(p + m) + S·sin(p + m) = (C·cos p + S·sin p)·cos m + (S·cos p - C·sin p)·sin m
//   M  the same of p - m
//   B  both together
constexpr double kStepsInOne = 1e10;

constexpr Phasor L(double a, double b) {
    return Phasor{a / kStepsInOne, b / kStepsInOne};
}
constexpr Wave B(double a, double b, double c, double d) {
    return Wave{static_cast<float>(a / kStepsInOne), static_cast<float>(b / kStepsInOne),
                static_cast<float>(c / kStepsInOne), static_cast<float>(d / kStepsInOne)};
}
constexpr Wave P(int c, int s) {
    return B(c, s, s, -c);
}
constexpr Wave M(int c, int s) {
    return B(c, s, -s, c);
}

template <std::size_t Products, std::size_t LargeRuns, std::size_t LargeTerms, std::size_t LargePhasors,
          std::size_t SmallRuns, std::size_t SmallTerms>
struct LunarNumbers {
    double constants[9];
    LunarTables::Product products[Products];
    int productsOfLarge;
    LunarTables::Run largeRuns[LargeRuns];
    std::uint16_t largePlaces[LargeTerms];
    Phasor largeCoefficients[LargePhasors];
    LunarTables::Run smallRuns[SmallRuns];
    std::uint16_t smallPlaces[SmallTerms];
    Wave smallCoefficients[SmallTerms];
};

constexpr auto kElp = LunarNumbers{
#include "astronomy/mechanics/series/elp2000-82b.txt"
};

constexpr int kBasic = 1 + 2 * LunarTables::Angles;
static_assert(kBasic + kElp.productsOfLarge == LunarTables::ExactPhasors);
static_assert(kBasic + std::size(kElp.products) == LunarTables::Phasors);

}  // namespace

constinit const LunarTables LunarTables::Elp2000{kElp.constants,
                                                 kElp.products,
                                                 {kElp.largeRuns, kElp.largePlaces, kElp.largeCoefficients},
                                                 {kElp.smallRuns, kElp.smallPlaces, kElp.smallCoefficients}};

}  // namespace Tovu::Astronomy::Planets::Theory
