#include "tools/series/LunarSeries.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <complex>
#include <map>
#include <numbers>
#include <optional>
#include <stdexcept>
#include <vector>

#include "tools/series/Text.h"

namespace {

constexpr double kPi = std::numbers::pi;

// A term's argument as multiples of 17 angles: the eight planets, zeta, then D, l', l, F growing evenly with time (all
// tables but the main problem use these), then D, l', l, F with their higher powers of time (the main problem).
constexpr int kZeta = 8, kEven = 9, kFull = 13, kAngles = 17;
using Argument = std::array<int, kAngles>;

constexpr double Degrees(double d, double minutes, double seconds) {
    return d + minutes / 60 + seconds / 3600;
}

// Where the angles stand at J2000, in radians.
Row AnglesAtEpoch() {
    constexpr double moon = Degrees(218, 18, 59.95571), perigee = Degrees(83, 21, 11.67475);
    constexpr double node = Degrees(125, 2, 40.39816);
    constexpr double earth = Degrees(100, 27, 59.22059), perihelion = Degrees(102, 56, 14.42753);
    const Row delaunay = {moon - earth + 180, earth - perihelion, moon - perigee, moon - node};
    Row angles = {Degrees(252, 15, 3.25986),  Degrees(181, 58, 47.28305), earth,
                  Degrees(355, 25, 59.78866), Degrees(34, 21, 5.34212),   Degrees(50, 4, 38.89694),
                  Degrees(314, 3, 18.01841),  Degrees(304, 20, 55.19575), moon};
    for (int copy = 0; copy < 2; ++copy) angles.insert(angles.end(), delaunay.begin(), delaunay.end());
    for (double& angle : angles) angle *= kPi / 180;
    return angles;
}

// The nine sums: longitude, latitude, distance, then the same three times t, then times t².
constexpr int kSums = 9;
constexpr std::array<int, kSums> kPublishedTerms = {15772, 6548, 7618, 4607, 1025, 1881, 28, 13, 19};

// Published amplitudes end at the fifth decimal; five more keep our own rounding out of the sums.
constexpr int kDecimals = 10;

// C + iS of a term C·cos + S·sin for each sum that has it; its argument is zero at J2000.
using Coefficients = std::array<std::optional<std::complex<double>>, kSums>;

class Series {
public:
    // Adds amplitude·sin(phase + argument).
    void Add(int sum, Argument argument, double phase, double amplitude) {
        for (int i = 0; i < kAngles; ++i) phase += argument[i] * atEpoch_[i];
        std::complex<double> term(amplitude * std::sin(phase), amplitude * std::cos(phase));
        const auto first = std::find_if(argument.begin(), argument.end(), [](int m) { return m != 0; });
        if (first == argument.end()) {
            constants[sum] += term.real();
            return;
        }
        if (*first < 0) {
            for (int& multiple : argument) multiple = -multiple;
            term = std::conj(term);
        }
        auto& coefficient = terms[argument][sum];
        coefficient = coefficient.value_or(0.0) + term;
    }

    std::map<Argument, Coefficients> terms;
    std::array<double, kSums> constants{};

private:
    const Row atEpoch_ = AnglesAtEpoch();
};

// The main problem is published for nominal constants of the orbits; this moves an amplitude to the fitted ones.
double Fitted(const Row& row, bool distance) {
    constexpr double radian = 648000 / kPi, motion = 1732559343.73604;
    constexpr double ratio = 0.074801329518, axes = 0.002571881335;
    constexpr double dMoon = 0.55604 / motion, dSun = -0.06424 / motion;
    constexpr double dGamma = -0.08066 / radian, dE = 0.01789 / radian, dEarthE = -0.12879 / radian;
    const double *b = &row[4], a = row[4];
    return a - (distance ? 2 * a * dMoon / 3 : 0) + (b[1] + 2 * axes / (3 * ratio) * b[5]) * (dSun - ratio * dMoon) +
           b[2] * dGamma + b[3] * dE + b[4] * dEarthE;
}

Series ReadSeries(const std::filesystem::path& tables) {
    struct Family {
        const char* name;
        std::vector<int> angles;  // what its first columns multiply
        int lowest, highest;      // powers of t
    };
    const std::vector<int> figures = {kZeta, kEven, kEven + 1, kEven + 2, kEven + 3};
    const Family families[] = {
        {"planetary-1", {0, 1, 2, 3, 4, 5, 6, 7, kEven, kEven + 2, kEven + 3}, 0, 1},
        {"planetary-2", {0, 1, 2, 3, 4, 5, 6, kEven, kEven + 1, kEven + 2, kEven + 3}, 0, 1},
        {"earth-figure", figures, 0, 1},
        {"tidal", figures, 0, 1},
        {"moon-figure", figures, 0, 0},
        {"relativistic", figures, 0, 0},
        {"solar-eccentricity", figures, 2, 2},
    };
    const std::string coordinates[] = {"longitude", "latitude", "distance"};

    Series series;
    for (int c = 0; c < 3; ++c) {
        for (const Row& row : ReadColumns(tables / ("main-problem-" + coordinates[c] + ".tsv"))) {
            Argument argument{};
            for (int i = 0; i < 4; ++i) argument[kFull + i] = static_cast<int>(row.at(i));
            series.Add(c, argument, c == 2 ? kPi / 2 : 0, Fitted(row, c == 2));
        }
        for (const Family& family : families) {
            for (int power = family.lowest; power <= family.highest; ++power) {
                const auto name = family.name + ("-" + coordinates[c]) + "-t" + std::to_string(power) + ".tsv";
                for (const Row& row : ReadColumns(tables / name)) {
                    Argument argument{};
                    const size_t n = family.angles.size();
                    for (size_t i = 0; i < n; ++i) argument[family.angles[i]] = static_cast<int>(row.at(i));
                    series.Add(c + 3 * power, argument, row.at(n) * kPi / 180, row.at(n + 1));
                }
            }
        }
    }
    return series;
}

// Every exp(i·argument) is the product of two simpler ones. The plan lists these products so that each one's factors
// stand before it; the first entries are 1 and exp(±i·angle) for each angle.
class ProductPlan {
public:
    struct Product {
        int a, b;
    };

    ProductPlan() {
        places_[Argument{}] = 0;
        for (int i = 0; i < kAngles; ++i) {
            for (int sign : {1, -1}) {
                Argument angle{};
                angle[i] = sign;
                places_.emplace(angle, places_.size());
            }
        }
    }

    int Place(const Argument& argument) {
        if (const auto found = places_.find(argument); found != places_.end()) return found->second;
        const auto [a, b] = Split(argument);
        const Product product{Place(a), Place(b)};
        products.push_back(product);
        const int place = places_.size();
        places_.emplace(argument, place);
        return place;
    }

    std::vector<Product> products;

private:
    std::pair<Argument, Argument> Split(const Argument& argument) const {
        std::vector<int> used;
        for (int i = 0; i < kAngles; ++i) {
            if (argument[i] != 0) used.push_back(i);
        }
        const auto parts = [&](int subset) {
            std::pair<Argument, Argument> parts{};
            for (size_t i = 0; i < used.size(); ++i) {
                (subset >> i & 1 ? parts.first : parts.second)[used[i]] = argument[used[i]];
            }
            return parts;
        };
        if (used.size() == 1) {
            std::pair<Argument, Argument> halves{{}, argument};
            halves.first[used[0]] = argument[used[0]] / 2;
            halves.second[used[0]] -= halves.first[used[0]];
            return halves;
        }
        const int allButLast = (1 << (used.size() - 1)) - 1;
        for (int subset = 1; subset <= allButLast; ++subset) {
            if (const auto [a, b] = parts(subset); places_.count(a) && places_.count(b)) return {a, b};
        }
        return parts(allButLast);
    }

    std::map<Argument, int> places_;
};

// A term's argument is p ± m. There are far fewer of either than there are terms, and fewest when m holds these angles.
constexpr std::array<int, 5> kInM = {kEven, kEven + 2, kEven + 3, kFull + 2, kFull + 3};

struct Halves {
    Argument p{}, m{};
    int sign = 1;  // of m
};

Halves Divide(const Argument& argument) {
    Halves halves{argument};
    for (int angle : kInM) std::swap(halves.p[angle], halves.m[angle]);
    const auto first = std::find_if(halves.m.begin(), halves.m.end(), [](int multiple) { return multiple != 0; });
    if (first != halves.m.end() && *first < 0) {
        for (int& multiple : halves.m) multiple = -multiple;
        halves.sign = -1;
    }
    return halves;
}

// Terms that are larger are summed with all digits: arcseconds, or kilometres.
constexpr double kLargestSmallTerm = 0.1;

bool IsLarge(const std::optional<std::complex<double>>& coefficient) {
    return coefficient && std::abs(*coefficient) > kLargestSmallTerm;
}

// Terms with the same sum and m, by p; then the coefficients of all four products.
using Runs = std::map<std::pair<int, int>, std::map<int, std::array<double, 4>>>;

// What the arrays hold of a term: whole numbers, and of a small one only two where these tell the others.
std::string Text(const std::array<double, 4>& four, bool isLarge) {
    std::array<long long, 4> k;
    std::transform(four.begin(), four.end(), k.begin(), [](double v) { return std::llround(v * 1e10); });
    if (isLarge) return Call("L", {k[0], k[1]}) + "," + Call("L", {k[2], k[3]});
    if (k[2] == k[1] && k[3] == -k[0]) return Call("P", {k[0], k[1]});
    if (k[2] == -k[1] && k[3] == k[0]) return Call("M", {k[0], k[1]});
    return Call("B", {k[0], k[1], k[2], k[3]});
}

// The places of small ones count halves of a register, which holds all four coefficients.
void Add(const Runs& runs, bool areLarge, Arrays& arrays) {
    std::vector<std::string> heads, places, coefficients;
    for (const auto& [head, members] : runs) {
        heads.push_back(List({head.first, head.second, ssize(members)}));
        for (const auto& [place, four] : members) {
            places.push_back(std::to_string(areLarge ? place : 2 * place));
            coefficients.push_back(Text(four, areLarge));
        }
    }
    arrays.insert(arrays.end(), {heads, places, coefficients});
}

}  // namespace

void CompileLunarSeries(const std::filesystem::path& tables, const std::filesystem::path& output) {
    const Series series = ReadSeries(tables);
    std::array<int, kSums> counts{};
    for (const auto& [argument, coefficients] : series.terms) {
        for (int sum = 0; sum < kSums; ++sum) counts[sum] += coefficients[sum].has_value();
    }
    if (counts != kPublishedTerms) throw std::runtime_error("the tables of the Moon are not complete");

    // First what the large terms need; of both kinds, the plainest first: the others are made of them.
    std::vector<Argument> factors[2];
    for (const auto& [argument, coefficients] : series.terms) {
        const Halves halves = Divide(argument);
        const bool isSmall = std::none_of(coefficients.begin(), coefficients.end(), IsLarge);
        factors[isSmall].insert(factors[isSmall].end(), {halves.p, halves.m});
    }
    ProductPlan plan;
    std::size_t productsOfLarge = 0;
    for (std::vector<Argument>& kind : factors) {
        productsOfLarge = plan.products.size();
        std::stable_sort(kind.begin(), kind.end(), [](const Argument& a, const Argument& b) {
            return std::count(a.begin(), a.end(), 0) > std::count(b.begin(), b.end(), 0);
        });
        for (const Argument& factor : kind) plan.Place(factor);
    }

    // C·cos(p ± m) + S·sin(p ± m) = (C·cos p + S·sin p)·cos m ± (S·cos p - C·sin p)·sin m
    Runs large, small;
    for (const auto& [argument, coefficients] : series.terms) {
        const auto [p, m, sign] = Divide(argument);
        for (int sum = 0; sum < kSums; ++sum) {
            if (!coefficients[sum]) continue;
            const double c = coefficients[sum]->real(), s = coefficients[sum]->imag();
            std::array<double, 4>& four =
                (IsLarge(coefficients[sum]) ? large : small)[{sum, plan.Place(m)}][plan.Place(p)];
            four = {four[0] + c, four[1] + s, four[2] + sign * s, four[3] - sign * c};
        }
    }

    std::vector<std::string> constants, products;
    for (double constant : series.constants) constants.push_back(Number(constant, kDecimals));
    for (const auto& [a, b] : plan.products) products.push_back(List({a, b}));
    Arrays arrays = {constants, products, {std::to_string(productsOfLarge)}};
    Add(large, true, arrays);
    Add(small, false, arrays);
    WriteArrays(arrays, output);
}
