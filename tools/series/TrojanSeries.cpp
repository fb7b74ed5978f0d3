#include "tools/series/TrojanSeries.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <complex>
#include <functional>
#include <future>
#include <utility>
#include <vector>

#include "mathlib/MathEx.h"
#include "mathlib/Vector3D.h"
#include "tools/series/Text.h"

// Oberti and Vienne (2003) give the frequencies of these moons and their first terms. An orbit that has the same
// frequencies tells the others.
//
// In this model Saturn is flattened, the large moon runs on a circle in the plane of the equator, and the small one has
// no mass. Lengths are in distances of the large moon, times in days. A moon that runs behind is calculated as the
// mirror image of one ahead, for which time runs backwards: its frequencies are negative.
namespace {

using Tovu::MathLib::Vector3D;
using Tovu::MathLib::MathEx::Deg2Rad;
using Tovu::MathLib::MathEx::TwoPi;
using Complex = std::complex<double>;

// Of the small moon: from its pericentre, in its swinging to and fro, and from its node.
using Angles = std::array<double, 3>;
using Multiples = std::array<int, 3>;

struct Term {
    bool isSine;
    std::array<int, 4> multiples;  // of these angles, and of the large moon's longitude
    Vector3D amplitude;            // millionths of the Earth's distance from the Sun, ecliptic of J2000
};

struct Moon {
    bool isBehind;
    double companionMass;  // in masses of Saturn
    double companionRate;  // radians a day, like those of the angles
    Angles rates;
    double eccentricity;
    double swing, inclination;  // where the search for them begins
    std::size_t count;          // of terms
    std::vector<Term> published;
};

// Helene, Telesto and Calypso. The mass of Tethys is the one that sets the last two apart as the published terms do.
const Moon kMoons[] = {
    {.isBehind = false,
     .companionMass = 1.85e-6,
     .companionRate = 2.29571726,
     .rates = {2.29427177, -0.00802443, 2.29714724},
     .eccentricity = 0.0023,
     .swing = 13 * Deg2Rad,
     .inclination = 0.01,
     .count = 21,
     .published = {{false, {0, 0, 0, 1}, {-2396, -399, 442}},
                   {true, {0, 0, 0, 1}, {557, -2152, 1074}},
                   {true, {1, 0, 0, 1}, {-3, 0, 0}}}},
    {.isBehind = false,
     .companionMass = 1.1994e-6,
     .companionRate = 3.32830561,
     .rates = {3.32489098, -0.00948045, 3.33170385},
     .eccentricity = 0.0024,
     .swing = 3 * Deg2Rad,
     .inclination = 0.01,
     .count = 11,
     .published = {{true, {0, 0, 1, 0}, {2, 10, 19}},
                   {false, {0, 0, 0, 1}, {-1933, -253, 320}},
                   {true, {0, 0, 0, 1}, {372, -1733, 873}}}},
    {.isBehind = true,
     .companionMass = 1.1994e-6,
     .companionRate = 3.32830561,
     .rates = {-3.32489617, 0.00946761, -3.33170262},
     .eccentricity = 0.0039,
     .swing = 5 * Deg2Rad,
     .inclination = 0.03,
     .count = 17,
     .published = {{true, {0, 0, 1, 0}, {5, 27, 52}},
                   {false, {0, 0, 0, 1}, {651, 1615, -910}},
                   {false, {1, 0, 0, 1}, {-11, 4, 0}}}},
};

// --- The motion, Saturn in the middle

struct Model {
    double rate, mass;  // of the companion
    double flattening;  // 3/2 J2 (radius / distance)²

    Vector3D Acceleration(const Vector3D& r, double t) const {
        const double pull = rate * rate / ((1 + mass) * (1 + flattening));
        const double r2 = r.SqrMagnitude(), sine2 = r.z * r.z / r2, f = -pull / (r2 * std::sqrt(r2));
        const double plane = f * (1 + flattening * (1 - 5 * sine2) / r2);
        const double axis = f * (1 + flattening * (3 - 5 * sine2) / r2);
        const Vector3D companion(std::cos(rate * t), std::sin(rate * t), 0), d = r - companion;
        const double d2 = d.SqrMagnitude();
        return Vector3D(plane * r.x, plane * r.y, axis * r.z) - (pull * mass / (d2 * std::sqrt(d2))) * d -
               (pull * mass * (1 + flattening)) * companion;
    }

    // Störmer's rule with 1 to 9 steps on the way, extrapolated to steps of no length.
    void Step(Vector3D& r, Vector3D& v, double t, double length) const {
        std::array<Vector3D, 9> positions, velocities;
        const Vector3D start = Acceleration(r, t);
        for (int row = 0; row < std::ssize(positions); ++row) {
            const int count = row + 1;
            const double h = length / count;
            Vector3D move = h * (v + (h / 2) * start), x = r + move;
            for (int i = 1; i < count; ++i) {
                move += (h * h) * Acceleration(x, t + i * h);
                x += move;
            }
            positions[row] = x;
            velocities[row] = (1 / h) * move + (h / 2) * Acceleration(x, t + length);
            for (int i = row - 1; i >= 0; --i) {
                const double ratio = static_cast<double>(count) / (i + 1), weight = 1 / (ratio * ratio - 1);
                positions[i] = positions[i + 1] + weight * (positions[i + 1] - positions[i]);
                velocities[i] = velocities[i + 1] + weight * (velocities[i + 1] - velocities[i]);
            }
        }
        r = positions[0];
        v = velocities[0];
    }
};

// --- The waves of a motion

struct Wave {
    Multiples multiples;
    Complex amplitude;
};
using Waves = std::vector<Wave>;

Complex Find(const Waves& waves, const Multiples& multiples) {
    return std::ranges::find(waves, multiples, &Wave::multiples)->amplitude;
}

// By Gauss.
std::vector<Complex> Solve(std::vector<std::vector<Complex>> a, std::vector<Complex> b) {
    const std::size_t n = b.size();
    for (std::size_t i = 0; i < n; ++i) {
        std::size_t pivot = i;
        for (std::size_t j = i; j < n; ++j) {
            if (std::abs(a[j][i]) > std::abs(a[pivot][i])) pivot = j;
        }
        std::swap(a[i], a[pivot]);
        std::swap(b[i], b[pivot]);
        for (std::size_t j = i + 1; j < n; ++j) {
            const Complex f = a[j][i] / a[i][i];
            for (std::size_t k = i; k < n; ++k) a[j][k] -= f * a[i][k];
            b[j] -= f * b[i];
        }
    }
    for (std::size_t i = n; i-- > 0;) {
        for (std::size_t k = i + 1; k < n; ++k) b[i] -= a[i][k] * b[k];
        b[i] /= a[i][i];
    }
    return b;
}

// Seen by one who turns with the companion; x + iy in the plane of the equator, and the height above it.
struct Path {
    std::vector<double> t;
    std::vector<Complex> plane, height;
};

// The waves that come closest to the values from `first` to `last`.
Waves Fit(const std::vector<double>& t, const std::vector<Complex>& values, const Angles& rates,
          const std::vector<Multiples>& multiples, std::size_t first, std::size_t last) {
    const std::size_t n = multiples.size();
    std::vector<std::vector<Complex>> a(n, std::vector<Complex>(n));
    std::vector<Complex> b(n), wave(n);
    for (std::size_t i = first; i < last; ++i) {
        const double u = 2 * (t[i] - t[first]) / (t[last - 1] - t[first]) - 1, weight = (1 - u * u) * (1 - u * u);
        for (std::size_t j = 0; j < n; ++j) {
            const auto& [x, y, z] = multiples[j];
            wave[j] = std::polar(1.0, t[i] * (x * rates[0] + y * rates[1] + z * rates[2]));
        }
        for (std::size_t j = 0; j < n; ++j) {
            const Complex f = weight * std::conj(wave[j]);
            b[j] += f * values[i];
            for (std::size_t k = 0; k < n; ++k) a[j][k] += f * wave[k];
        }
    }
    const std::vector<Complex> amplitudes = Solve(std::move(a), std::move(b));
    Waves waves;
    for (std::size_t j = 0; j < n; ++j) waves.push_back({multiples[j], amplitudes[j]});
    return waves;
}

struct Motion {
    Angles rates;
    Waves plane, height;
};

Motion Analyse(const Path& path, Angles rates) {
    std::vector<Multiples> plane, height, mainPlane, mainHeight;
    for (int a = -2; a <= 2; ++a) {
        for (int c = -2; c <= 2; c += 2) {
            for (int b = -9; b <= 9; ++b) {
                const int order = std::abs(a) + std::abs(c);
                if (order <= 2 && std::abs(b) <= 9 - 2 * order) plane.push_back({a, b, c});
                if (order <= 1 && std::abs(b) <= 5) mainPlane.push_back({a, b, c});
            }
        }
    }
    for (int c = -1; c <= 1; c += 2) {
        for (int a = -1; a <= 1; ++a) {
            for (int b = -4; b <= 4; ++b) {
                height.push_back({a, b, c});
                if (a == 0 && std::abs(b) <= 1) mainHeight.push_back({a, b, c});
            }
        }
    }
    // Where a rate is wrong, the second half of the path is out of phase with the first.
    const std::size_t all = path.t.size(), half = all / 2;
    double change = 1;
    for (int round = 0; round < 6 && change > 1e-12; ++round) {
        const auto drift = [&](const std::vector<Complex>& values, const std::vector<Multiples>& main,
                               const std::vector<Multiples>& wanted) {
            const Waves first = Fit(path.t, values, rates, main, 0, half);
            const Waves second = Fit(path.t, values, rates, main, half, all);
            std::vector<double> drifts;
            for (const Multiples& m : wanted) {
                drifts.push_back(std::arg(Find(second, m) / Find(first, m)) / path.t[half]);
            }
            return drifts;
        };
        const std::vector<double> inPlane = drift(path.plane, mainPlane, {{-1, 0, 0}, {0, 1, 0}});
        const std::vector<double> inHeight = drift(path.height, mainHeight, {{0, 0, 1}});
        const Angles drifts = {-inPlane[0], inPlane[1], inHeight[0]};
        change = 0;
        for (std::size_t i = 0; i < 3; ++i) {
            rates[i] += drifts[i];
            change += std::abs(drifts[i]);
        }
    }
    return {rates, Fit(path.t, path.plane, rates, plane, 0, all), Fit(path.t, path.height, rates, height, 0, all)};
}

// From the turning point next to the companion, the pericentre and the node.
Motion Follow(const Model& model, double swing, double inclination, double eccentricity, const Angles& rates) {
    constexpr double kDays = 60 * 365.25;
    const double step = TwoPi / model.rate / 6.13;  // no simple part of a turn, so that all its places are met
    const double angle = 60 * Deg2Rad - swing, speed = model.rate * (1 + eccentricity);
    Vector3D r = (1 - eccentricity) * Vector3D(std::cos(angle), std::sin(angle), 0);
    Vector3D v = speed * Vector3D(-std::sin(angle) * std::cos(inclination), std::cos(angle) * std::cos(inclination),
                                  std::sin(inclination));
    Path path;
    for (int i = 0; i * step < kDays; ++i) {
        const double t = i * step;
        path.t.push_back(t);
        path.plane.push_back(Complex(r.x, r.y) * std::polar(1.0, -model.rate * t));
        path.height.push_back(r.z);
        model.Step(r, v, t, step);
    }
    return Analyse(path, rates);
}

// The motion that has the published frequencies.
Motion FindMotion(const Moon& moon) {
    Angles rates = moon.rates;
    if (moon.isBehind) std::ranges::transform(rates, rates.begin(), std::negate());
    constexpr double kSaturn = 37931207.7 * 86400 * 86400, kRadius = 60268, kJ2 = 0.0163;  // km³ a day², km
    const double distance = std::cbrt(kSaturn / (moon.companionRate * moon.companionRate));
    // The swing, the inclination and the flattening.
    std::array<double, 3> free = {moon.swing, moon.inclination, 1.5 * kJ2 * std::pow(kRadius / distance, 2)};
    const auto follow = [&](const std::array<double, 3>& f) {
        return Follow({moon.companionRate, moon.companionMass, f[2]}, f[0], f[1], moon.eccentricity, rates);
    };
    Motion motion = follow(free);
    for (int round = 0; round < 8; ++round) {
        std::vector<Complex> missing;
        double error = 0;
        for (std::size_t i = 0; i < 3; ++i) {
            missing.push_back(rates[i] - motion.rates[i]);
            error += std::abs(missing[i]);
        }
        if (error < 1e-11) break;
        constexpr double kSteps[] = {1e-3, 1e-3, 1e-7};
        std::vector<std::vector<Complex>> slopes(3, std::vector<Complex>(3));
        for (std::size_t j = 0; j < 3; ++j) {
            std::array<double, 3> near = free;
            near[j] += kSteps[j];
            const Motion other = follow(near);
            for (std::size_t i = 0; i < 3; ++i) slopes[i][j] = (other.rates[i] - motion.rates[i]) / kSteps[j];
        }
        const std::vector<Complex> change = Solve(slopes, missing);
        for (std::size_t j = 0; j < 3; ++j) free[j] += std::clamp(change[j].real(), -0.02, 0.02);
        motion = follow(free);
    }
    return motion;
}

// Counts the angles from where the published terms do.
void ShiftPhases(Motion& motion) {
    const Complex leading = Find(motion.plane, {0, 0, 0});
    const auto phase = [](const Complex& c) { return std::arg(c * Complex(0, 1)); };
    Angles shift;
    shift[0] = -phase(Find(motion.plane, {-1, 0, 0}) / leading);
    const Complex swing = Find(motion.plane, {0, 1, 0});
    shift[1] = std::arg(swing / Find(motion.plane, {0, -1, 0})) / 2;
    if (std::cos(phase(swing / leading) - shift[1]) < 0) shift[1] += TwoPi / 2;
    shift[2] = phase(Find(motion.height, {0, 0, 1}));
    for (Waves* waves : {&motion.plane, &motion.height}) {
        for (auto& [m, amplitude] : *waves) {
            amplitude *= std::polar(1.0, -(m[0] * shift[0] + m[1] * shift[1] + m[2] * shift[2]));
        }
    }
}

std::vector<Term> Calculate(const Moon& moon) {
    Motion motion = FindMotion(moon);
    ShiftPhases(motion);
    if (moon.isBehind) {
        for (auto& [m, amplitude] : motion.plane) {
            m = {-m[0], -m[1], -m[2]};
            amplitude = std::conj(amplitude);
        }
    }

    // Saturn's equator: z to its pole, x to where it crosses the Earth's.
    constexpr double kRa = 40.66 * Deg2Rad, kDec = 83.52 * Deg2Rad, kObliquity = 23.4392911 * Deg2Rad;
    const auto ecliptic = [](const Vector3D& v) {
        const double c = std::cos(kObliquity), s = std::sin(kObliquity);
        return Vector3D(v.x, c * v.y + s * v.z, c * v.z - s * v.y);
    };
    const Vector3D z = ecliptic({std::cos(kDec) * std::cos(kRa), std::cos(kDec) * std::sin(kRa), std::sin(kDec)});
    const Vector3D x = ecliptic({-std::sin(kRa), std::cos(kRa), 0});
    const Vector3D y = Vector3D::Cross(z, x);

    // How large the orbit is and where it begins, by the published leading terms.
    Complex leading = 0;
    double count = 0;
    for (const Term& term : moon.published) {
        if (term.multiples != std::array{0, 0, 0, 1}) continue;
        const Complex inPlane(Vector3D::Dot(term.amplitude, x), Vector3D::Dot(term.amplitude, y));
        leading += inPlane * (term.isSine ? Complex(0, -1) : 1);
        ++count;
    }
    const Complex turn = leading / count / Find(motion.plane, {0, 0, 0});

    std::vector<Term> terms;
    for (const auto& [m, amplitude] : motion.plane) {
        const Complex c = amplitude * turn;
        terms.push_back({false, {m[0], m[1], m[2], 1}, c.real() * x + c.imag() * y});
        terms.push_back({true, {m[0], m[1], m[2], 1}, c.real() * y - c.imag() * x});
    }
    for (const auto& [m, amplitude] : motion.height) {
        if (m[2] != 1) continue;
        const Complex c = 2 * std::abs(turn) * amplitude;
        terms.push_back({false, {m[0], m[1], 1, 0}, c.real() * z});
        terms.push_back({true, {m[0], m[1], 1, 0}, -c.imag() * z});
    }
    // The published ones as they are, and the largest of the others.
    const auto isPublished = [&](const Term& term) {
        return std::ranges::any_of(moon.published, [&](const Term& known) {
            return known.isSine == term.isSine && known.multiples == term.multiples;
        });
    };
    std::erase_if(terms, isPublished);
    std::ranges::stable_sort(terms, std::greater(), [](const Term& term) { return term.amplitude.Magnitude(); });
    terms.resize(moon.count - moon.published.size());
    terms.insert(terms.end(), moon.published.begin(), moon.published.end());
    std::ranges::sort(terms, {}, [](const Term& term) { return std::pair(term.multiples, term.isSine); });
    return terms;
}

}  // namespace

void CompileTrojanSeries(const std::filesystem::path& output) {
    std::vector<std::future<std::vector<Term>>> moons;
    for (const Moon& moon : kMoons) moons.push_back(std::async(std::launch::async, Calculate, std::cref(moon)));
    Arrays arrays;
    for (auto& terms : moons) {
        std::vector<std::string>& lines = arrays.emplace_back();
        for (const auto& [isSine, m, a] : terms.get()) {
            lines.push_back("{" + std::to_string(isSine) + "," + List({m[0], m[1], m[2], m[3]}) + "," +
                            List({std::lround(a.x), std::lround(a.y), std::lround(a.z)}) + "}");
        }
    }
    WriteArrays(arrays, output);
}
