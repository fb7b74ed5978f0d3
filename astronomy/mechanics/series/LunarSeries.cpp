#include "astronomy/mechanics/series/LunarSeries.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <numbers>
#include <numeric>
#include <vector>

#include "astronomy/mechanics/series/LunarTables.h"

namespace Tovu::Astronomy::Planets::Theory {

namespace {

constexpr double kArcsecond = std::numbers::pi / 648000;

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

// Of another series, the terms that can be felt, and what they are made of.
class LargeTerms {
public:
    explicit LargeTerms(const LunarTables& all) : all_(all) {
        std::vector<std::uint16_t> names(LunarTables::Phasors);  // of the phasors here; 0 for one that is not needed
        const Wave* k = all.small.coefficients.data();
        const std::uint16_t* place = all.small.places.data();
        for (const auto [sum, moon, length] : all.small.runs) {
            LunarTables::Run run{sum, moon, 0};
            for (int i = 0; i < length; ++i, ++place, ++k) {
                if (!CanBeFelt(sum, *k)) continue;
                ++run.length;
                places_.push_back(*place);
                coefficients_.push_back(*k);
                names[*place / 2] = 1;
            }
            if (run.length == 0) continue;
            names[moon] = 1;
            runs_.push_back(run);
        }
        constexpr std::size_t basic = 1 + 2 * LunarTables::Angles, exact = LunarTables::ExactPhasors;
        for (std::size_t i = all.products.size(); i-- > exact - basic;) {
            if (names[basic + i] != 0) names[all.products[i].a] = names[all.products[i].b] = 1;
        }
        std::iota(names.begin(), names.begin() + exact, 0);
        for (std::size_t i = 0; i < all.products.size(); ++i) {
            if (names[basic + i] == 0) continue;
            names[basic + i] = static_cast<std::uint16_t>(basic + products_.size());
            products_.push_back({names[all.products[i].a], names[all.products[i].b]});
        }
        for (std::uint16_t& name : places_) name = static_cast<std::uint16_t>(2 * names[name / 2]);
        for (LunarTables::Run& run : runs_) run.moon = names[run.moon];
    }

    LunarTables Tables() const { return {all_.constants, products_, all_.large, {runs_, places_, coefficients_}}; }

private:
    // In the unit of the sum: arcseconds, arcseconds and kilometres, each times t to the power 0, 1 and 2.
    static bool CanBeFelt(int sum, Wave k) {
        constexpr double least[] = {0.004, 0.004, 0.01}, longestTime = 20;
        const Wave squares = k * k;
        const double amplitude = std::sqrt(squares[0] + squares[1] + squares[2] + squares[3]);
        return amplitude * std::pow(longestTime, sum / 3) > least[sum % 3];
    }

    const LunarTables& all_;
    std::vector<LunarTables::Product> products_;
    std::vector<LunarTables::Run> runs_;
    std::vector<std::uint16_t> places_;
    std::vector<Wave> coefficients_;
};

// Each argument is the sum of two parts, p and m, that many terms have in common. With the phasors of all parts at
// hand, a run of terms with the same m costs a few products and sums for each, and no cosine:
//    sum over the run of (k0·cos p + k1·sin p)·cos m + (k2·cos p + k3·sin p)·sin m
void AddLargeTerms(const LunarTables::Terms<Phasor>& terms, const Phasor* phasors, double* sums) {
    const std::uint16_t* place = terms.places.data();
    const Phasor* k = terms.coefficients.data();
    for (const auto [sum, moon, length] : terms.runs) {
        Phasor cosines{}, sines{};
        for (const std::uint16_t* const end = place + length; place != end; k += 2) {
            const Phasor p = phasors[*place++];
            cosines += k[0] * p;
            sines += k[1] * p;
        }
        sums[sum] += (cosines[0] + cosines[1]) * phasors[moon][0] + (sines[0] + sines[1]) * phasors[moon][1];
    }
}

void AddSmallTerms(const LunarTables::Terms<Wave>& terms, const Wave* waves, double* sums) {
    const auto at = [bytes = reinterpret_cast<const char*>(waves)](std::uint16_t place) {
        Wave wave;
        std::memcpy(&wave, __builtin_assume_aligned(bytes + sizeof wave / 2 * place, sizeof wave), sizeof wave);
        return wave;
    };
    Wave parts[9] = {};
    const std::uint16_t* place = terms.places.data();
    const Wave* k = terms.coefficients.data();
    for (const auto [sum, moon, length] : terms.runs) {
        // Several terms at a time, so that one addition need not wait for the other.
        Wave a{}, b{};
        const std::uint16_t* const end = place + length;
        if (length & 1) a = *k++ * at(*place++);
        if (length & 2) {
            a += k[0] * at(place[0]);
            b = k[1] * at(place[1]);
            place += 2;
            k += 2;
        }
        for (; place != end; place += 4, k += 4) {
            a += k[0] * at(place[0]);
            b += k[1] * at(place[1]);
            a += k[2] * at(place[2]);
            b += k[3] * at(place[3]);
        }
        const Wave m = waves[moon];
        parts[sum] += (a + b) * Wave{m[0], m[0], m[1], m[1]};
    }
    for (int i = 0; i < 9; ++i) sums[i] += (parts[i][0] + parts[i][1]) + (parts[i][2] + parts[i][3]);
}

LunarPlace Sum(const LunarTables& tables, double t) {
    Phasor phasors[LunarTables::ExactPhasors];
    Wave waves[LunarTables::Phasors];
    Phasor* phasor = phasors;
    Wave* wave = waves;
    const auto add = [&](Phasor next) {
        *phasor++ = next;
        *wave++ = ToWave(next);
    };
    double angles[LunarTables::Angles];
    MoveAngles(t, angles);
    add(Phasor{1, 0});
    for (double angle : angles) {
        const double cosine = std::cos(angle), sine = std::sin(angle);
        add(Phasor{cosine, sine});
        add(Phasor{cosine, -sine});
    }
    const LunarTables::Product* product = tables.products.data();
    const LunarTables::Product* const end = product + tables.products.size();
    for (; phasor != std::end(phasors); ++product) add(Turn(phasors[product->a], phasors[product->b]));
    for (; product != end; ++product) *wave++ = Turn(waves[product->a], waves[product->b]);

    double sums[9];
    std::copy(tables.constants.begin(), tables.constants.end(), sums);
    AddLargeTerms(tables.large, phasors, sums);
    AddSmallTerms(tables.small, waves, sums);

    // The mean longitude in arcseconds, and the size of the real orbit beside the one that the series was made for.
    constexpr double w[] = {785939.95571, 1732559343.73604, -5.8883, 0.006604, -3.169e-05};
    constexpr double scale = 384747.9806448954 / 384747.9806743165;
    const double mean = w[0] + t * (w[1] + t * (w[2] + t * (w[3] + t * w[4])));
    const auto polynomial = [&](int i) { return sums[i] + t * (sums[3 + i] + t * sums[6 + i]); };
    return {(mean + polynomial(0)) * kArcsecond, polynomial(1) * kArcsecond, polynomial(2) * scale};
}

}  // namespace

LunarPlace SumLunarSeries(double t) {
    return Sum(LunarTables::Elp2000, t);
}

LunarPlace SumLargeLunarTerms(double t) {
    static const LargeTerms terms(LunarTables::Elp2000);
    return Sum(terms.Tables(), t);
}

}  // namespace Tovu::Astronomy::Planets::Theory
