#include "astronomy/mechanics/series/LunarSeries.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "astronomy/mechanics/series/LunarTables.h"

namespace Tovu::Astronomy::Planets::Theory {

namespace {

constexpr double Arcsecond = std::numbers::pi / 648000;

// How far the angles of the tables have moved since J2000: Mercury to Neptune, the Moon from the moving equinox, then
// D, l', l and F, first by their steady motion alone, then with its changes.
void MoveAngles(double t, double (&angles)[LunarTables::Angles]) {
    constexpr double planets[] = {2608.7903141574106, 1021.3285546211089, 628.3075849621554,  334.06124314922965,
                                  52.96909650947205,  21.329909543800007, 7.4781598567143535, 3.8133035637584562};
    constexpr double moon = 8399.709113522269;
    constexpr double delaunay[4][4] = {
        {7771.377146811759, -2.8449351621188683e-05, 3.1973462269173895e-08, -1.5436467606527627e-10},
        {628.301955168488, -2.680534842854624e-06, 7.126761112310178e-10, 7.272205216643039e-13},
        {8328.691426955555, 0.00015702775761561094, 2.504111144298864e-07, -1.1863390776750345e-09},
        {8433.46615813054, -5.93921000043237e-05, -4.949947684128363e-09, 2.021673050226763e-11}};
    double* angle = std::transform(planets, std::end(planets), angles, [t](double rate) { return rate * t; });
    *angle++ = moon * t;
    for (int i = 0; i < 4; ++i) {
        const auto& d = delaunay[i];
        angle[i] = d[0] * t;
        angle[4 + i] = t * (d[0] + t * (d[1] + t * (d[2] + t * d[3])));
    }
}

}  // namespace

// Each argument is the sum of two parts, p and m, that many terms have in common. With the phasors of all parts at
// hand, a run of terms with the same m costs a few products and sums for each, and no cosine:
//    sum over the run of (k0·cos p + k1·sin p)·cos m + (k2·cos p + k3·sin p)·sin m
LunarPlace SumLunarSeries(double t) {
    const LunarTables& tables = LunarTables::Elp2000;

    Phasor phasors[LunarTables::Phasors];
    double angles[LunarTables::Angles];
    MoveAngles(t, angles);
    Phasor* phasor = phasors;
    *phasor++ = Phasor{1, 0};
    for (double angle : angles) {
        const double cosine = std::cos(angle), sine = std::sin(angle);
        *phasor++ = Phasor{cosine, sine};
        *phasor++ = Phasor{cosine, -sine};
    }
    for (const auto [a, b] : tables.products) *phasor++ = Turn(phasors[a], phasors[b]);

    double sums[9];
    std::copy(tables.constants.begin(), tables.constants.end(), sums);
    const std::uint16_t* place = tables.places.data();
    const Phasor* k = tables.coefficients.data();
    for (const auto [sum, moon, length] : tables.runs) {
        // Two terms at a time, so that one addition need not wait for the other.
        Phasor cosines{}, sines{}, moreCosines{}, moreSines{};
        const std::uint16_t* const end = place + length;
        if (length % 2 != 0) {
            const Phasor p = phasors[*place++];
            cosines = k[0] * p;
            sines = k[1] * p;
            k += 2;
        }
        for (; place != end; place += 2, k += 4) {
            const Phasor p = phasors[place[0]], q = phasors[place[1]];
            cosines += k[0] * p;
            sines += k[1] * p;
            moreCosines += k[2] * q;
            moreSines += k[3] * q;
        }
        cosines += moreCosines;
        sines += moreSines;
        sums[sum] += (cosines[0] + cosines[1]) * phasors[moon][0] + (sines[0] + sines[1]) * phasors[moon][1];
    }

    // The mean longitude in arcseconds, and the size of the real orbit beside the one that the series was made for.
    constexpr double w[] = {785939.95571, 1732559343.73604, -5.8883, 0.006604, -3.169e-05};
    constexpr double scale = 384747.9806448954 / 384747.9806743165;
    const double mean = w[0] + t * (w[1] + t * (w[2] + t * (w[3] + t * w[4])));
    const auto polynomial = [&](int i) { return sums[i] + t * (sums[3 + i] + t * sums[6 + i]); };
    return {(mean + polynomial(0)) * Arcsecond, polynomial(1) * Arcsecond, polynomial(2) * scale};
}

}  // namespace Tovu::Astronomy::Planets::Theory
