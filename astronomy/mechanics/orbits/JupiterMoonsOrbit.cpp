/*
 * Computes where one of Jupiter's four large moons stands by summing periodic terms on top of
 * steady motion. The date gives a set of slowly changing angles, from which three series are
 * built: a correction to the longitude, the tangent of the latitude and a correction to the
 * distance. The longitude must come first, because the latitude series needs the corrected value.
 * The three are then joined into scene coordinates in kilometres.
 */
#include "astronomy/mechanics/orbits/JupiterMoonsOrbit.h"

#include <cmath>

#include "astronomy/mechanics/orbits/Orbit.h"
#include "mathlib/MathEx.h"

namespace Tovu::Astronomy::Planets::Theory {
namespace {

using MathLib::MathEx::Deg2Rad;

// moon_ indexes these rows as well as the mean longitudes in ComputePosition, so both must keep
// one order. The bounding radius is about a fifth above the mean distance, while the distance
// series moves a moon by little more than one percent at most.
constexpr struct {
    double period;          // days
    double boundingRadius;  // km
    double meanDistance;    // km
} kJupiterMoons[] = {
    {1.769138, 507994.8, 421654.45462},
    {3.5511810791, 813600, 670896.30486},
    {7.154553, 1284000, 1070136.07136},
    {16.689018, 2268000, 1882246.19654},
};

// The theory counts longitudes from the equinox of 1950.
constexpr double kToJ2000 = 0.698412 * Deg2Rad;

// The slow angles of the four moons, in radians, with the names of the theory.
struct SlowAngles {
    // l1 - 3·l2 + 2·l3 starts within a millionth of -π, and the rates cancel to less than 1e-10
    // radian a day. The numbers of the inner three moons therefore belong together, and changing
    // one alone would break the resonance that the series rely on.
    double l1, l2, l3, l4;  // mean longitudes
    double p1, p2, p3, p4;  // longitudes of the perijoves
    // These rates are negative: the nodes run backwards, while the perijoves above advance.
    double w1, w2, w3, w4;  // longitudes of the nodes
    double F;               // phase of the libration that ties the inner three together
    double y;               // node of Jupiter's equator on the ecliptic
    double G, g;            // mean anomalies of Jupiter and Saturn

    // t is in days, and each angle is its value at t = 0 plus a daily rate. Io's rate of 3.551552
    // gives 2π / 3.551552 = 1.769138 days, the period in the table. G also carries two slow sine
    // corrections.
    explicit SlowAngles(double t)
        : l1(1.8513962 + 3.551552269981 * t),
          l2(3.0670952 + 1.769322724929 * t),
          l3(2.1041485 + 0.87820795239 * t),
          l4(1.473836 + 0.37648621522 * t),
          p1(1.69451 + 0.0028167146 * t),
          p2(2.702927 + 0.0008248962 * t),
          p3(3.28443 + 0.000124396 * t),
          p4(5.851859 + 0.0000321 * t),
          w1(5.451267 - 0.0023176901 * t),
          w2(1.753028 - 0.0005695121 * t),
          w3(2.080331 - 0.000125263 * t),
          w4(5.630757 - 0.0000307063 * t),
          F(3.485014 + 0.003033241 * t),
          y(5.524285 - 0.0000000363 * t),
          G(0.527745 + 0.00145023893 * t + 0.0057653 * std::sin(2.85674 + 0.000018347 * t) +
            0.0006002 * std::sin(0.60189 - 0.000282274 * t)),
          g(0.5581306 + 0.000583982523 * t) {}
};

// Jupiter's longitude of perihelion.
constexpr double P = 0.23509484;

// What is added to the mean longitude, in 1e-5 degree.
double LongitudeSeries(JupiterMoonsOrbit::Moon moon, const SlowAngles& e) {
    using std::sin;
    // The names bind by position, not by name. All fields are doubles, so a new order in
    // SlowAngles would compile and silently mix up the angles; the other two series depend on it
    // too.
    const auto& [l1, l2, l3, l4, p1, p2, p3, p4, w1, w2, w3, w4, F, y, G, g] = e;
    switch (moon) {
        case JupiterMoonsOrbit::Io:
            // The first term reaches 0.47259 degrees, which at Io's mean distance is about 3,480
            // km along the orbit.
            return 47259 * sin(2 * l1 - 2 * l2) - 3478 * sin(p3 - p4) + 1081 * sin(l2 - 2 * l3 + p3) + 738 * sin(F) +
                   713 * sin(l2 - 2 * l3 + p2) - 674 * sin(p1 + p3 - 2 * P - 2 * G) + 666 * sin(l2 - 2 * l3 + p4) +
                   445 * sin(l1 - p3) - 354 * sin(l1 - l2) - 317 * sin(2 * y - 2 * P) + 265 * sin(l1 - p4) -
                   186 * sin(G) + 162 * sin(p2 - p3) + 158 * sin(4 * l1 - 4 * l2) - 155 * sin(l1 - l3) -
                   138 * sin(y + w3 - 2 * P - 2 * G) - 115 * sin(2 * l1 - 4 * l2 + 2 * w2) + 89 * sin(p2 - p4) +
                   85 * sin(l1 + p3 - 2 * P - 2 * G) + 83 * sin(w2 - w3) + 53 * sin(y - w2);
        case JupiterMoonsOrbit::Europa:
            // The leading 1.06 degrees are the largest single correction of the four moons. In 5·g
            // - 2·G the two rates nearly cancel, leaving a turn of about 885 years, so that term
            // acts as a slow drift rather than a wobble.
            return 106476 * sin(2 * l2 - 2 * l3) + 4256 * sin(l1 - 2 * l2 + p3) + 3581 * sin(l2 - p3) +
                   2395 * sin(l1 - 2 * l2 + p4) + 1984 * sin(l2 - p4) - 1778 * sin(F) + 1654 * sin(l2 - p2) +
                   1334 * sin(l2 - 2 * l3 + p2) + 1294 * sin(p3 - p4) - 1142 * sin(l2 - l3) - 1057 * sin(G) -
                   775 * sin(2 * y - 2 * P) + 524 * sin(2 * l1 - 2 * l2) - 460 * sin(l1 - l3) +
                   316 * sin(y - 2 * G + w3 - 2 * P) - 203 * sin(p1 + p3 - 2 * P - 2 * G) + 146 * sin(y - w3) -
                   145 * sin(2 * G) + 125 * sin(y - w4) - 115 * sin(l1 - 2 * l3 + p3) - 94 * sin(2 * l2 - 2 * w2) +
                   86 * sin(2 * l1 - 4 * l2 + 2 * w2) - 86 * sin(5 * g - 2 * G + 0.9115) - 78 * sin(l2 - l4) -
                   64 * sin(3 * l3 - 7 * l4 + 4 * p4) + 64 * sin(p1 - p4) - 63 * sin(l1 - 2 * l3 + p4) +
                   58 * sin(w3 - w4) + 56 * sin(2 * y - 2 * P - 2 * G) + 56 * sin(2 * l2 - 2 * l4) +
                   55 * sin(2 * l1 - 2 * l3) + 52 * sin(3 * l3 - 7 * l4 + p3 + 3 * p4) - 43 * sin(l1 - p3) +
                   41 * sin(5 * l2 - 5 * l3) + 41 * sin(p4 - P) + 32 * sin(w2 - w3) + 32 * sin(2 * l3 - 2 * G - 2 * P);
        case JupiterMoonsOrbit::Ganymede:
            // The first two terms refer to Ganymede's own perijove and to Callisto's. These drift
            // apart by one turn in about 186 years, so the pair together swings between 0.256
            // degrees, when they add, and 0.074, when they oppose.
            return 16490 * sin(l3 - p3) + 9081 * sin(l3 - p4) - 6907 * sin(l2 - l3) + 3784 * sin(p3 - p4) +
                   1846 * sin(2 * l3 - 2 * l4) - 1340 * sin(G) - 1014 * sin(2 * y - 2 * P) +
                   704 * sin(l2 - 2 * l3 + p3) - 620 * sin(l2 - 2 * l3 + p2) - 541 * sin(l3 - l4) +
                   381 * sin(l2 - 2 * l3 + p4) + 235 * sin(y - w3) + 198 * sin(y - w4) + 176 * sin(F) +
                   130 * sin(3 * l3 - 3 * l4) + 125 * sin(l1 - l3) - 119 * sin(5 * g - 2 * G + 0.9115) +
                   109 * sin(l1 - l2) - 100 * sin(3 * l3 - 7 * l4 + 4 * p4) + 91 * sin(w3 - w4) +
                   80 * sin(3 * l3 - 7 * l4 + p3 + 3 * p4) - 75 * sin(2 * l2 - 3 * l3 + p3) +
                   72 * sin(p1 + p3 - 2 * P - 2 * G) + 69 * sin(p4 - P) - 58 * sin(2 * l3 - 3 * l4 + p4) -
                   57 * sin(l3 - 2 * l4 + p4) + 56 * sin(l3 + p3 - 2 * P - 2 * G) - 52 * sin(l2 - 2 * l3 + p1) -
                   50 * sin(p2 - p3) + 48 * sin(l3 - 2 * l4 + p3) - 45 * sin(2 * l2 - 3 * l3 + p4) - 41 * sin(p2 - p4) -
                   38 * sin(2 * G) - 37 * sin(p3 - p4 + w3 - w4) - 32 * sin(3 * l3 - 7 * l4 + 2 * p3 + 2 * p4) +
                   30 * sin(4 * l3 - 4 * l4) + 29 * sin(l3 + p4 - 2 * P - 2 * G) - 28 * sin(l3 + y - 2 * P - 2 * G) +
                   26 * sin(l3 - P - G) + 24 * sin(l2 - 3 * l3 + 2 * l4) + 21 * sin(2 * l3 - 2 * P - 2 * G) -
                   21 * sin(l3 - p2) + 17 * sin(2 * l3 - 2 * p3);
        case JupiterMoonsOrbit::Callisto:
            // The first term is the effect of Callisto's own eccentricity, about twice that number
            // in radians: 0.84287 degrees are 0.01471, hence 0.00735. The leading term of its
            // distance series holds the same 0.00735, so the two have to agree.
            return 84287 * sin(l4 - p4) + 3431 * sin(p4 - p3) - 3305 * sin(2 * y - 2 * P) - 3211 * sin(G) -
                   1862 * sin(l4 - p3) + 1186 * sin(y - w4) + 623 * sin(l4 + p4 - 2 * G - 2 * P) +
                   387 * sin(2 * l4 - 2 * p4) - 284 * sin(5 * g - 2 * G + 0.9115) - 234 * sin(2 * y - 2 * p4) -
                   223 * sin(l3 - l4) - 208 * sin(l4 - P) + 178 * sin(y + w4 - 2 * p4) + 134 * sin(p4 - P) +
                   125 * sin(2 * l4 - 2 * G - 2 * P) - 117 * sin(2 * G) - 112 * sin(2 * l3 - 2 * l4) +
                   107 * sin(3 * l3 - 7 * l4 + 4 * p4) + 102 * sin(l4 - G - P) + 96 * sin(2 * l4 - y - w4) +
                   87 * sin(2 * y - 2 * w4) - 85 * sin(3 * l3 - 7 * l4 + p3 + 3 * p4) + 85 * sin(l3 - 2 * l4 + p4) -
                   81 * sin(2 * l4 - 2 * y) + 71 * sin(l4 + p4 - 2 * P - 3 * G) + 61 * sin(l1 - l4) - 56 * sin(y - w3) -
                   54 * sin(l3 - 2 * l4 + p3) + 51 * sin(l2 - l4) + 42 * sin(2 * y - 2 * G - 2 * P) +
                   39 * sin(2 * p4 - 2 * w4) + 36 * sin(y + P - p4 - w4) + 35 * sin(2 * g - G + 3.2877) -
                   35 * sin(l4 - p4 + 2 * P - 2 * y) - 32 * sin(l4 + p4 - 2 * P - G) +
                   30 * sin(2 * g - 2 * G + 2.6032) + 29 * sin(3 * l3 - 7 * l4 + 2 * p3 + 2 * p4) +
                   28 * sin(l4 - p4 + 2 * y - 2 * P) - 28 * sin(2 * l4 - 2 * w4) - 27 * sin(p3 - p4 + w3 - w4) -
                   26 * sin(5 * g - 3 * G + 3.2877) + 25 * sin(w4 - w3) - 25 * sin(l2 - 3 * l3 + 2 * l4) -
                   23 * sin(3 * l3 - 3 * l4) + 21 * sin(2 * l4 - 2 * P - 3 * G) - 21 * sin(2 * l3 - 3 * l4 + p4) +
                   19 * sin(l4 - p4 - G) - 19 * sin(2 * l4 - p3 - p4) - 18 * sin(l4 - p4 + G) -
                   16 * sin(l4 + p3 - 2 * P - 2 * G);
    }
    // With no default label above, compilers can warn when the enum gains a moon that has no
    // series.
    return 0;
}

// The tangent of the latitude in 1e-7, for the true longitude L = l + s.
double LatitudeSeries(JupiterMoonsOrbit::Moon moon, const SlowAngles& e, double L, double s) {
    using std::sin;
    const auto& [l1, l2, l3, l4, p1, p2, p3, p4, w1, w2, w3, w4, F, y, G, g] = e;
    switch (moon) {
        case JupiterMoonsOrbit::Io:
            // The first term gives a tangent of 0.0006393, which lifts Io some 270 km out of the
            // plane.
            return 6393 * sin(L - w1) + 1825 * sin(L - w2) + 329 * sin(L - w3) - 311 * sin(L - y) + 93 * sin(L - w4) +
                   75 * sin(3 * L - 4 * l2 - 1.9927 * s + w2) + 46 * sin(L + y - 2 * P - 2 * G);
        case JupiterMoonsOrbit::Europa:
            // Here the leading term is 0.0081, or 0.46 degrees. The terms with 1.0146·s start from
            // mean longitudes and add the correction separately, which is why s is passed beside
            // L.
            return 81004 * sin(L - w2) + 4512 * sin(L - w3) - 3284 * sin(L - y) + 1160 * sin(L - w4) +
                   272 * sin(l1 - 2 * l3 + 1.0146 * s + w2) - 144 * sin(L - w1) + 143 * sin(L + y - 2 * P - 2 * G) +
                   35 * sin(L - y + G) - 28 * sin(l1 - 2 * l3 + 1.0146 * s + w3);
        case JupiterMoonsOrbit::Ganymede:
            return 32402 * sin(L - w3) - 16911 * sin(L - y) + 6847 * sin(L - w4) - 2797 * sin(L - w2) +
                   321 * sin(L + y - 2 * P - 2 * G) + 51 * sin(L - y + G) - 45 * sin(L - y - G) -
                   45 * sin(L + y - 2 * P) + 37 * sin(L + y - 2 * P - 3 * G) +
                   30 * sin(2 * l2 - 3 * L + 4.03 * s + w2) - 21 * sin(2 * l2 - 3 * L + 4.03 * s + w3);
        case JupiterMoonsOrbit::Callisto:
            // The largest term follows y, not Callisto's own node w4, and has the opposite sign.
            // When the two nodes coincide the first two terms leave 32445, about 0.19 degrees;
            // half a turn apart they add to 120713, about 0.69 degrees.
            return -76579 * sin(L - y) + 44134 * sin(L - w4) - 5112 * sin(L - w3) + 773 * sin(L + y - 2 * P - 2 * G) +
                   104 * sin(L - y + G) - 102 * sin(L - y - G) + 88 * sin(L + y - 2 * P - 3 * G) -
                   38 * sin(L + y - 2 * P - G);
    }
    return 0;
}

// What is added to the distance, in 1e-7 of the mean one.
double DistanceSeries(JupiterMoonsOrbit::Moon moon, const SlowAngles& e) {
    using std::cos;
    const auto& [l1, l2, l3, l4, p1, p2, p3, p4, w1, w2, w3, w4, F, y, G, g] = e;
    switch (moon) {
        case JupiterMoonsOrbit::Io:
            // This is the argument of Io's largest longitude term, with a cosine in place of the
            // sine. When Io and Europa have equal mean longitudes, Io is drawn in by about 1,743
            // km, just as that longitude term passes through zero.
            return -41339 * cos(2 * l1 - 2 * l2) - 387 * cos(l1 - p3) - 214 * cos(l1 - p4) + 170 * cos(l1 - l2) -
                   131 * cos(4 * l1 - 4 * l2) + 106 * cos(l1 - l3) - 66 * cos(l1 + p3 - 2 * P - 2 * G);
        case JupiterMoonsOrbit::Europa:
            // By the tie between the inner moons l1 - l2 equals 2·l2 - 2·l3 less half a turn. This
            // term therefore keeps time with Europa's largest longitude term, and the half turn
            // explains its plus sign.
            return 93848 * cos(l1 - l2) - 3116 * cos(l2 - p3) - 1744 * cos(l2 - p4) - 1442 * cos(l2 - p2) +
                   553 * cos(l2 - l3) + 523 * cos(l1 - l3) - 290 * cos(2 * l1 - 2 * l2) + 164 * cos(2 * l2 - 2 * w2) +
                   107 * cos(l1 - 2 * l3 + p3) - 102 * cos(l2 - p1) - 91 * cos(2 * l1 - 2 * l3);
        case JupiterMoonsOrbit::Ganymede:
            return -14388 * cos(l3 - p3) - 7919 * cos(l3 - p4) + 6342 * cos(l2 - l3) - 1761 * cos(2 * l3 - 2 * l4) +
                   294 * cos(l3 - l4) - 156 * cos(3 * l3 - 3 * l4) + 156 * cos(l1 - l3) - 153 * cos(l1 - l2) +
                   70 * cos(2 * l2 - 3 * l3 + p3) - 51 * cos(l3 + p3 - 2 * P - 2 * G);
        case JupiterMoonsOrbit::Callisto:
            // The minus sign puts the moon nearest at its perijove: for l4 = p4 this term alone
            // takes about 13,843 km off the mean distance.
            return -73546 * cos(l4 - p4) + 1621 * cos(l4 - p3) + 974 * cos(l3 - l4) -
                   543 * cos(l4 + p4 - 2 * P - 2 * G) - 271 * cos(2 * l4 - 2 * p4) + 182 * cos(l4 - P) +
                   177 * cos(2 * l3 - 2 * l4) - 167 * cos(2 * l4 - y - w4) + 167 * cos(y - w4) -
                   155 * cos(2 * l4 - 2 * P - 2 * G) + 142 * cos(2 * l4 - 2 * y) + 105 * cos(l1 - l4) +
                   92 * cos(l2 - l4) - 89 * cos(l4 - P - G) - 62 * cos(l4 + p4 - 2 * P - 3 * G) +
                   48 * cos(2 * l4 - 2 * w4);
    }
    return 0;
}

}  // namespace

double JupiterMoonsOrbit::Period() const {
    return kJupiterMoons[moon_].period;
}

double JupiterMoonsOrbit::BoundingRadius() const {
    return kJupiterMoons[moon_].boundingRadius;
}

MathLib::Vector3D JupiterMoonsOrbit::ComputePosition(double jd) {
    // The starting values in SlowAngles hold for this date, so neither can be changed without the
    // other.
    const SlowAngles e(jd - 2443000.5);
    const double mean[] = {e.l1, e.l2, e.l3, e.l4};
    // The series is in units of 1e-5 degree, while the mean longitudes are in radians, so it is
    // converted before the two are added.
    const double s = MathLib::MathEx::Remainder(LongitudeSeries(moon_, e) * 1e-5, 360.0) * Deg2Rad;
    const double L = mean[moon_] + s;
    // The series gives a tangent, hence the arctangent. It needs the finished L, since its terms
    // measure the moon's true place from the nodes.
    const double latitude = std::atan(LatitudeSeries(moon_, e, L, s) * 1e-7);
    const double distance = kJupiterMoons[moon_].meanDistance * (1 + DistanceSeries(moon_, e) * 1e-7);

    // Both constants are added only after the latitude is found. The nodes in that series count
    // from the equinox of 1950, so an L already turned would shift each L - w argument.
    const double longitude = L + kToJ2000 + 0.387515453820301;  // the last turns x to the node of the equator
    // The y axis points to the pole and longitude grows from x toward -z: at longitude 90 degrees
    // and latitude 0 the moon is at (0, 0, -distance).
    return {distance * std::cos(latitude) * std::cos(longitude), distance * std::sin(latitude),
            -distance * std::cos(latitude) * std::sin(longitude)};
}

}  // namespace Tovu::Astronomy::Planets::Theory
