/*
 * Lays out the planetary series as constants at compile time and gives each body a view of its own
 * part. The included text fills one aggregate, whose array sizes are deduced from the braces, and
 * the arrays run on from body to body. Body cuts them between two neighbouring ends, so the public
 * tables are spans into kVsop and own nothing.
 */
#include "astronomy/mechanics/series/Vsop87Tables.h"

namespace Tovu::Astronomy::Planets::Theory {

namespace {

// A term's coefficients; the file counts in steps of 1e-14 radians or astronomical units.
constexpr Phasor K(double a, double b) {
    return Phasor{a / 1e14, b / 1e14};
}

struct Ends {
    std::uint16_t frequencies, runs, terms;
};

// One body after the other, each between two of the ends.
template <std::size_t Frequencies, std::size_t Runs, std::size_t Terms>
struct PlanetNumbers {
    // Nine bodies need ten ends: body 8 lies between ends[8] and ends[9], and the first end of a
    // body is the last of the one before.
    Ends ends[10];
    double frequencies[Frequencies];
    Vsop87Tables::Run runs[Runs];
    std::uint16_t places[Terms];
    Phasor coefficients[Terms];
};

constexpr auto kVsop = PlanetNumbers{
#include "astronomy/mechanics/series/vsop87.txt"
};

constexpr Vsop87Tables Body(int number) {
    const auto [frequency, run, term] = kVsop.ends[number];
    const Ends end = kVsop.ends[number + 1];
    const std::size_t terms = end.terms - term;
    return {std::span(kVsop.frequencies).subspan(frequency, end.frequencies - frequency),
            std::span(kVsop.runs).subspan(run, end.runs - run), std::span(kVsop.places).subspan(term, terms),
            std::span(kVsop.coefficients).subspan(term, terms)};
}

}  // namespace

constinit const Vsop87Tables Vsop87Tables::Mercury = Body(0), Vsop87Tables::Venus = Body(1),
                             Vsop87Tables::Earth = Body(2), Vsop87Tables::Mars = Body(3),
                             Vsop87Tables::Jupiter = Body(4), Vsop87Tables::Saturn = Body(5),
                             Vsop87Tables::Uranus = Body(6), Vsop87Tables::Neptune = Body(7),
                             Vsop87Tables::Sun = Body(8);

}  // namespace Tovu::Astronomy::Planets::Theory
