/*
 * Computes where a planet stands from the Sun, out of mean elements and lists of periodic terms,
 * with time in Julian centuries from 1900. ComputePosition builds Elements from the kPlanets
 * table, takes the Perturbation from Of and lets OnEllipse join the two and solve Kepler's
 * equation. Earth goes its own way through EarthPlace, which starts from the motion of the Sun.
 * Either way the resulting Place is turned into kilometres on Cartesian axes. The helpers keep no
 * state, so the result depends on planet and date alone.
 */
#include "astronomy/mechanics/orbits/AnalyticPlanetOrbit.h"

#include <cmath>
#include <numbers>

#include "astronomy/mechanics/time/AstroConstants.h"
#include "mathlib/MathEx.h"

namespace Tovu::Astronomy::Planets::Theory {
namespace {

using MathLib::Vector3D;
using MathLib::MathEx::Deg2Rad;
using MathLib::MathEx::TwoPi;
using Planet = AnalyticPlanetOrbit::Planet;
using std::cos;
using std::sin;

// One row of kPlanets. The polynomials run from the constant term up to the cube of the time.
struct Facts {
    double period;          // days
    double boundingRadius;  // km
    // Polynomials in Julian centuries from 1900 January 0.5: degrees, but the motion in longitude in revolutions.
    double longitude[4];
    // Counted from the equinox, not from the node, which is why OnEllipse takes the node off
    // again.
    double perihelion[4];
    double eccentricity[4];
    double inclination[4];
    double node[4];
    // Has no drift of its own; only the Perturbation of a planet changes it.
    double semiMajorAxis;  // astronomical units
};

// Indexed directly by the Planet enumerator, so the rows must keep its order. Earth's row holds a
// place and serves Period and BoundingRadius; its polynomials are empty. Sent through OnEllipse it
// would divide zero by an eccentricity of zero and give NaN, so ComputePosition has to turn Earth
// aside first.
constexpr Facts kPlanets[] = {
    {87.9522,
     8.376e7,
     {178.179078, 415.2057519, 0.0003011, 0},
     {75.899697, 1.5554889, 0.0002947, 0},
     {0.20561421, 2.046e-5, 3e-8, 0},
     {7.002881, 0.0018608, -1.83e-5, 0},
     {47.145944, 1.1852083, 0.0001739, 0},
     0.3870986},
    {224.7018,
     1.3068e8,
     {342.767053, 162.5533664, 0.0003097, 0},
     {130.163833, 1.4080361, -0.0009764, 0},
     {0.00682069, -4.774e-5, 9.1e-8, 0},
     {3.393631, 0.0010058, -1e-6, 0},
     {75.779647, 0.89985, 0.00041, 0},
     0.7233316},
    {365.25, 1.824e8, {}, {}, {}, {}, {}, 1},
    {689.998725,
     2.988e8,
     {293.737334, 53.17137642, 0.0003107, 0},
     {334.218203, 1.8407584, 0.0001299, -1.19e-6},
     {0.0933129, 9.2064e-5, 7.7e-8, 0},
     {1.850333, -0.000675, 1.26e-5, 0},
     {48.786442, 0.7709917, -1.4e-6, -5.33e-6},
     1.5236883},
    {4332.66855,
     9.792e8,
     {238.049257, 8.434172183, 0.0003347, -1.65e-6},
     {12.720972, 1.6099617, 0.00105627, -3.43e-6},
     {0.04833475, 0.00016418, -4.676e-7, -1.7e-9},
     {1.308736, -0.0056961, 3.9e-6, 0},
     {99.443414, 1.01053, 0.00035222, -8.51e-6},
     5.202561},
    {10759.42493,
     1.8e9,
     {266.564377, 3.398638567, 0.0003245, -5.8e-6},
     {91.098214, 1.9584158, 0.00082636, 4.61e-6},
     {0.05589232, -0.0003455, -7.28e-7, 7.4e-10},
     {2.492519, -0.0039189, -1.549e-5, 4e-8},
     {112.790414, 0.8731951, -0.00015218, -5.31e-6},
     9.554747},
    {30686.07698,
     3.612e9,
     {244.19747, 1.194065406, 0.000316, -6e-7},
     {171.548692, 1.4844328, 0.0002372, -6.1e-7},
     {0.0463444, -2.658e-5, 7.7e-8, 0},
     {0.772464, 0.0006253, 3.95e-5, 0},
     {73.477111, 0.4986678, 0.0013117, 0},
     19.21814},
    {60190.64325,
     5.448e9,
     {84.457994, 0.6107942056, 0.0003205, -6e-7},
     {46.727364, 1.4245744, 0.00039082, -6.05e-7},
     {0.00899704, 6.33e-6, -2e-9, 0},
     {1.779242, -0.0095436, -9.1e-6, 0},
     {130.681389, 1.098935, 0.00024987, -4.718e-6},
     30.10957},
    {90779.235,
     8.856e9,
     {95.3113544, 0.3980332167, 0, 0},
     {224.017, 0, 0, 0},
     {0.25515, 0, 0, 0},
     {17.1329, 0, 0, 0},
     {110.191, 0, 0, 0},
     39.8151},
};

double Polynomial(const double (&c)[4], double t) {
    return c[0] + t * (c[1] + t * (c[2] + t * c[3]));
}

// In radians and astronomical units.
struct Elements {
    double meanAnomaly;
    double perihelion;
    double eccentricity;
    double inclination;
    double node;
    double semiMajorAxis;

    // The perihelion must be set before the mean anomaly, which subtracts it.
    Elements(Planet planet, double t) {
        const Facts& p = kPlanets[planet];
        // Whole revolutions are dropped before the change to degrees, so that large counts cost no
        // precision. For Mercury at t = 1, 415.2057519 revolutions leave 0.2057519 * 360 = 74.0707
        // degrees, and with the other terms 252.2501. Before 1900 the remainder is negative, which
        // does no harm to an angle.
        const double longitude =
            p.longitude[0] + std::fmod(p.longitude[1] * t, 1) * 360 + t * t * (p.longitude[2] + t * p.longitude[3]);
        perihelion = Polynomial(p.perihelion, t) * Deg2Rad;
        meanAnomaly = longitude * Deg2Rad - perihelion;
        eccentricity = Polynomial(p.eccentricity, t);
        inclination = Polynomial(p.inclination, t) * Deg2Rad;
        node = Polynomial(p.node, t) * Deg2Rad;
        semiMajorAxis = p.semiMajorAxis;
    }
};

// What the other planets change.
struct Perturbation {
    // This and the next three change the ellipse before Kepler's equation is solved. All start at
    // zero, so a planet sets only those for which it has terms.
    double meanLongitude = 0;  // degrees
    // Holds the shift already multiplied by the eccentricity; OnEllipse divides it out again.
    double perihelion = 0;     // degrees
    double eccentricity = 0;
    double semiMajorAxis = 0;  // astronomical units
    double longitude = 0;      // degrees, added to the place on the ellipse, as are the next two
    double latitude = 0;       // degrees
    double distance = 0;       // astronomical units
};

// In radians. The Sun's mean anomaly seen from Earth is also that of Earth about the Sun, so it
// stands for Earth in the terms of Venus and Mars.
double SunMeanAnomaly(double t) {
    return (358.47583 + std::fmod(99.99736042 * t, 1) * 360 - (0.00015 + 3.3e-6 * t) * t * t) * Deg2Rad;
}

struct Anomalies {
    double trueAnomaly;
    double eccentricAnomaly;
};

// Solves E - e sin E = M by Newton's method, starting from E = M. For M = 1 and e = 0.1 the first
// rest is -0.08415, the slope 0.94597, and E moves to 1.08895. The eccentricity must lie below 1,
// or the square root at the end fails.
Anomalies SolveKepler(double M, double e) {
    double E = std::fmod(M, TwoPi);
    // M has to be wrapped along with E, or their difference would hold whole turns and the rest
    // would never get small.
    M = E;
    double rest = 1;
    // The starting rest of 1 only lets the loop begin. The limit is about a millionth of a degree,
    // measured before the last correction, so the result is usually finer still. Twenty passes
    // bound the work if it does not settle.
    for (int i = 0; i < 20 && std::abs(rest) > 1.745e-8; i++) {
        rest = E - e * sin(E) - M;
        E -= rest / (1 - e * cos(E));
    }
    // Comes out between -pi and pi, so for E above pi it lies a full turn below: E = 4 gives a
    // negative angle. Callers only pass it on to sines and cosines, where that makes no
    // difference.
    return {2 * std::atan(std::sqrt((1 + e) / (1 - e)) * std::tan(E / 2)), E};
}

// The mean anomalies of the planets are called by their names.
Perturbation OfMercury(double t) {
    // The anomalies enter the terms below only in whole multiples, so the revolutions dropped by
    // Elements do not matter. Phases inside the cosines are radians, the factors of the longitude
    // degrees, those of the distance astronomical units.
    const double mercury = Elements(Planet::Mercury, t).meanAnomaly;
    const double venus = Elements(Planet::Venus, t).meanAnomaly;
    const double jupiter = Elements(Planet::Jupiter, t).meanAnomaly;
    Perturbation p;
    p.longitude = 0.00204 * cos(5 * venus - 2 * mercury + 0.21328) + 0.00103 * cos(2 * venus - mercury - 2.8046) +
                  0.00091 * cos(2 * jupiter - mercury - 0.64582) + 0.00078 * cos(5 * venus - 3 * mercury + 0.17692);
    p.distance = 7.525e-6 * cos(2 * jupiter - mercury + 0.925251) + 6.802e-6 * cos(5 * venus - 3 * mercury - 4.53642) +
                 5.457e-6 * cos(2 * venus - 2 * mercury - 1.24246) + 3.569e-6 * cos(5 * venus - mercury - 1.35699);
    return p;
}

Perturbation OfVenus(double t) {
    const double venus = Elements(Planet::Venus, t).meanAnomaly;
    const double jupiter = Elements(Planet::Jupiter, t).meanAnomaly;
    const double sun = SunMeanAnomaly(t);
    Perturbation p;
    // The only term that changes the ellipse of Venus; it takes 2 pi / 2.6227, about 2.4
    // centuries, for a cycle. The others are added to the finished place.
    p.meanLongitude = 0.00077 * sin(4.1406 + 2.6227 * t);
    p.longitude = 0.00313 * cos(2 * sun - 2 * venus - 2.587) + 0.00198 * cos(3 * sun - 3 * venus + 0.044768) +
                  0.00136 * cos(sun - venus - 2.0788) + 0.00096 * cos(3 * sun - 2 * venus - 2.3721) +
                  0.00082 * cos(jupiter - venus - 3.6318);
    p.distance = 2.2501e-5 * cos(2 * sun - 2 * venus - 1.01592) + 1.9045e-5 * cos(3 * sun - 3 * venus + 1.61577) +
                 6.887e-6 * cos(jupiter - venus - 2.06106) + 5.172e-6 * cos(sun - venus - 0.508065) +
                 3.62e-6 * cos(5 * sun - 4 * venus - 1.81877) + 3.283e-6 * cos(4 * sun - 4 * venus + 1.10851) +
                 3.074e-6 * cos(2 * jupiter - 2 * venus - 0.962846);
    return p;
}

Perturbation OfMars(double t) {
    const double venus = Elements(Planet::Venus, t).meanAnomaly;
    const double mars = Elements(Planet::Mars, t).meanAnomaly;
    const double jupiter = Elements(Planet::Jupiter, t).meanAnomaly;
    const double sun = SunMeanAnomaly(t);
    // The three motions nearly cancel here: 3 * 8.42970 - 8 * 53.16626 + 4 * 99.99736 leaves
    // -0.0516 revolutions a century, one turn in about 1900 years. The pull builds up over that
    // time, so it goes into the mean longitude.
    const double slow = 3 * jupiter - 8 * mars + 4 * sun;
    Perturbation p;
    p.meanLongitude = -(0.01133 * sin(slow) + 0.00933 * cos(slow));
    p.longitude = 0.00705 * cos(jupiter - mars - 0.85448) + 0.00607 * cos(2 * jupiter - mars - 3.2873) +
                  0.00445 * cos(2 * jupiter - 2 * mars - 3.3492) + 0.00388 * cos(sun - 2 * mars + 0.35771) +
                  0.00238 * cos(sun - mars + 0.61256) + 0.00204 * cos(2 * sun - 3 * mars + 2.7688) +
                  0.00177 * cos(3 * mars - venus - 1.0053) + 0.00136 * cos(2 * sun - 4 * mars + 2.6894) +
                  0.00104 * cos(jupiter + 0.30749);
    p.distance = 5.3227e-5 * cos(jupiter - mars + 0.717864) + 5.0989e-5 * cos(2 * jupiter - 2 * mars - 1.77997) +
                 3.8278e-5 * cos(2 * jupiter - mars - 1.71617) + 1.5996e-5 * cos(sun - mars - 0.969618) +
                 1.4764e-5 * cos(2 * sun - 3 * mars + 1.19768) + 8.966e-6 * cos(jupiter - 2 * mars + 0.761225) +
                 7.914e-6 * cos(3 * jupiter - 2 * mars - 2.43887) + 7.004e-6 * cos(2 * jupiter - 3 * mars - 1.79573) +
                 6.62e-6 * cos(sun - 2 * mars + 1.97575) + 4.93e-6 * cos(3 * jupiter - 3 * mars - 1.33069) +
                 4.693e-6 * cos(3 * sun - 5 * mars + 3.32665) + 4.571e-6 * cos(2 * sun - 4 * mars + 4.27086) +
                 4.409e-6 * cos(3 * jupiter - mars - 2.02158);
    return p;
}

// The slow angles in which the four giants disturb each other.
struct GiantArguments {
    // Members are initialised in this order, whatever the constructor's list says. V and W read P,
    // Q and S, and H reads G and S, so moving one up would make it read values not yet set.
    double v, P, Q, S, V, W, G, H;

    // P, Q, S and G advance at about the rates of Jupiter, Saturn, Uranus and Neptune, in radians:
    // 52.9691 / (2 pi) = 8.43 turns a century. V, W and H are combinations in which these almost
    // cancel. V moves by 5 * 21.32991 - 2 * 52.9691 = 0.711 a century, a turn in some 883 years; H
    // needs about 4200.
    explicit GiantArguments(double t)
        : v(t / 5 + 0.1),
          P(4.14473 + 52.9691 * t),
          Q(4.641118 + 21.32991 * t),
          S(4.250177 + 7.478172 * t),
          V(5 * Q - 2 * P),
          W(2 * P - 6 * Q + 3 * S),
          G(1.46205 + 3.81337 * t),
          H(2 * G - S) {}
};

Perturbation OfJupiter(double t) {
    // The names are bound by position, not by name, so they must follow the order of the members.
    // The reference keeps the temporary alive to the end of the function.
    const auto& [v, P, Q, S, V, W, G, H] = GiantArguments(t);
    const double z = Q - P;
    Perturbation p;
    // The term in V leads with a third of a degree: Jupiter and Saturn come close to a 5 to 2
    // ratio. The factors themselves change slowly through v, which grows by 0.2 a century.
    p.meanLongitude =
        (0.331364 - (0.010281 + 0.004692 * v) * v) * sin(V) + (0.003228 - (0.064436 - 0.002075 * v) * v) * cos(V) -
        (0.003083 + (0.000275 - 0.000489 * v) * v) * sin(2 * V) + 0.002472 * sin(W) + 0.013619 * sin(z) +
        0.018472 * sin(2 * z) + 0.006717 * sin(3 * z) + 0.002775 * sin(4 * z) +
        (0.007275 - 0.001253 * v) * sin(z) * sin(Q) + 0.006417 * sin(2 * z) * sin(Q) + 0.002439 * sin(3 * z) * sin(Q) -
        (0.033839 + 0.001125 * v) * cos(z) * sin(Q) - 0.003767 * cos(2 * z) * sin(Q) -
        (0.035681 + 0.001208 * v) * sin(z) * cos(Q) - 0.004261 * sin(2 * z) * cos(Q) + 0.002178 * cos(Q) +
        (-0.006333 + 0.001161 * v) * cos(z) * cos(Q) - 0.006675 * cos(2 * z) * cos(Q) - 0.002664 * cos(3 * z) * cos(Q) -
        0.002572 * sin(z) * sin(2 * Q) - 0.003567 * sin(2 * z) * sin(2 * Q) + 0.002094 * cos(z) * cos(2 * Q) +
        0.003342 * cos(2 * z) * cos(2 * Q);
    p.perihelion = (0.007192 - 0.003147 * v) * sin(V) - 0.004344 * sin(Q) +
                   (-0.020428 - 0.000675 * v + 0.000197 * v * v) * cos(V) + 0.034036 * cos(z) * sin(Q) +
                   (0.007269 + 0.000672 * v) * sin(z) * sin(Q) + 0.005614 * cos(2 * z) * sin(Q) +
                   0.002964 * cos(3 * z) * sin(Q) + 0.037761 * sin(z) * cos(Q) + 0.006158 * sin(2 * z) * cos(Q) -
                   0.006603 * cos(z) * cos(Q) - 0.005356 * sin(z) * sin(2 * Q) + 0.002722 * sin(2 * z) * sin(2 * Q) +
                   0.004483 * cos(z) * sin(2 * Q) - 0.002642 * cos(2 * z) * sin(2 * Q) +
                   0.004403 * sin(z) * cos(2 * Q) - 0.002536 * sin(2 * z) * cos(2 * Q) +
                   0.005547 * cos(z) * cos(2 * Q) - 0.002689 * cos(2 * z) * cos(2 * Q);
    // The numbers count ten-millionths: 3606 stands for 0.0003606. The half axis below counts in
    // millionths.
    p.eccentricity =
        1e-7 *
        ((3606 + (130 - 43 * v) * v) * sin(V) + (1289 - 580 * v) * cos(V) - 6764 * sin(z) * sin(Q) -
         1110 * sin(2 * z) * sin(Q) - 224 * sin(3 * z) * sin(Q) - 204 * sin(Q) + (1284 + 116 * v) * cos(z) * sin(Q) +
         188 * cos(2 * z) * sin(Q) + (1460 + 130 * v) * sin(z) * cos(Q) + 224 * sin(2 * z) * cos(Q) - 817 * cos(Q) +
         6074 * cos(z) * cos(Q) + 992 * cos(2 * z) * cos(Q) + 508 * cos(3 * z) * cos(Q) + 230 * cos(4 * z) * cos(Q) +
         108 * cos(5 * z) * cos(Q) - (956 + 73 * v) * sin(z) * sin(2 * Q) + 448 * sin(2 * z) * sin(2 * Q) +
         137 * sin(3 * z) * sin(2 * Q) + (-997 + 108 * v) * cos(z) * sin(2 * Q) + 480 * cos(2 * z) * sin(2 * Q) +
         148 * cos(3 * z) * sin(2 * Q) + (-956 + 99 * v) * sin(z) * cos(2 * Q) + 490 * sin(2 * z) * cos(2 * Q) +
         158 * sin(3 * z) * cos(2 * Q) + 179 * cos(2 * Q) + (1024 + 75 * v) * cos(z) * cos(2 * Q) -
         437 * cos(2 * z) * cos(2 * Q) - 132 * cos(3 * z) * cos(2 * Q));
    p.semiMajorAxis = 1e-6 * (-263 * cos(V) + 205 * cos(z) + 693 * cos(2 * z) + 312 * cos(3 * z) + 147 * cos(4 * z) +
                              299 * sin(z) * sin(Q) + 181 * cos(2 * z) * sin(Q) + 204 * sin(2 * z) * cos(Q) +
                              111 * sin(3 * z) * cos(Q) - 337 * cos(z) * cos(Q) - 111 * cos(2 * z) * cos(Q));
    return p;
}

Perturbation OfSaturn(double t) {
    const auto& [v, P, Q, S, V, W, G, H] = GiantArguments(t);
    const double z = Q - P;
    const double y = S - Q;
    Perturbation p;
    // The leading term in V has the opposite sign to Jupiter's and is over twice as large: when
    // one runs ahead, the lighter Saturn falls behind by more.
    p.meanLongitude =
        -(0.814181 - (0.01815 + 0.016714 * v) * v) * sin(V) - (0.010497 - (0.160906 - 0.0041 * v) * v) * cos(V) +
        0.007581 * sin(2 * V) - 0.007986 * sin(W) - 0.148811 * sin(z) - 0.040786 * sin(2 * z) - 0.015208 * sin(3 * z) -
        0.006339 * sin(4 * z) - 0.006244 * sin(Q) + (0.008931 + 0.002728 * v) * sin(z) * sin(Q) -
        0.0165 * sin(2 * z) * sin(Q) - 0.005775 * sin(3 * z) * sin(Q) + (0.081344 + 0.003206 * v) * cos(z) * sin(Q) +
        0.015019 * cos(2 * z) * sin(Q) + (0.085581 + 0.002494 * v) * sin(z) * cos(Q) +
        (0.025328 - 0.003117 * v) * cos(z) * cos(Q) + 0.014394 * cos(2 * z) * cos(Q) + 0.006319 * cos(3 * z) * cos(Q) +
        0.006369 * sin(z) * sin(2 * Q) + 0.009156 * sin(2 * z) * sin(2 * Q) + 0.007525 * sin(3 * y) * sin(2 * Q) -
        0.005236 * cos(z) * cos(2 * Q) - 0.007736 * cos(2 * z) * cos(2 * Q) - 0.007528 * cos(3 * y) * cos(2 * Q);
    p.perihelion = (0.077108 + (0.007186 - 0.001533 * v) * v) * sin(V) - 0.007075 * sin(z) +
                   (0.045803 - (0.014766 + 0.000536 * v) * v) * cos(V) - 0.072586 * cos(Q) -
                   0.075825 * sin(z) * sin(Q) - 0.024839 * sin(2 * z) * sin(Q) - 0.008631 * sin(3 * z) * sin(Q) -
                   0.150383 * cos(z) * cos(Q) + 0.026897 * cos(2 * z) * cos(Q) + 0.010053 * cos(3 * z) * cos(Q) -
                   (0.013597 + 0.001719 * v) * sin(z) * sin(2 * Q) + (-0.007742 + 0.001517 * v) * cos(z) * sin(2 * Q) +
                   (0.013586 - 0.001375 * v) * cos(2 * z) * sin(2 * Q) +
                   (-0.013667 + 0.001239 * v) * sin(z) * cos(2 * Q) + 0.011981 * sin(2 * z) * cos(2 * Q) +
                   (0.014861 + 0.001136 * v) * cos(z) * cos(2 * Q) -
                   (0.013064 + 0.001628 * v) * cos(2 * z) * cos(2 * Q);
    p.eccentricity =
        1e-7 *
        ((-7927 + (2548 + 91 * v) * v) * sin(V) + (13381 + (1226 - 253 * v) * v) * cos(V) +
         (248 - 121 * v) * sin(2 * V) - (305 + 91 * v) * cos(2 * V) + 412 * sin(2 * z) + 12415 * sin(Q) +
         (390 - 617 * v) * sin(z) * sin(Q) + (165 - 204 * v) * sin(2 * z) * sin(Q) + 26599 * cos(z) * sin(Q) -
         4687 * cos(2 * z) * sin(Q) - 1870 * cos(3 * z) * sin(Q) - 821 * cos(4 * z) * sin(Q) -
         377 * cos(5 * z) * sin(Q) + 497 * cos(2 * y) * sin(Q) + (163 - 611 * v) * cos(Q) - 12696 * sin(z) * cos(Q) -
         4200 * sin(2 * z) * cos(Q) - 1503 * sin(3 * z) * cos(Q) - 619 * sin(4 * z) * cos(Q) -
         268 * sin(5 * z) * cos(Q) - (282 + 1306 * v) * cos(z) * cos(Q) + (-86 + 230 * v) * cos(2 * z) * cos(Q) +
         461 * sin(2 * y) * cos(Q) - 350 * sin(2 * Q) + (2211 - 286 * v) * sin(z) * sin(2 * Q) -
         2208 * sin(2 * z) * sin(2 * Q) - 568 * sin(3 * z) * sin(2 * Q) - 346 * sin(4 * z) * sin(2 * Q) -
         (2780 + 222 * v) * cos(z) * sin(2 * Q) + (2022 + 263 * v) * cos(2 * z) * sin(2 * Q) +
         248 * cos(3 * z) * sin(2 * Q) + 242 * sin(3 * y) * sin(2 * Q) + 467 * cos(3 * y) * sin(2 * Q) -
         490 * cos(2 * Q) - (2842 + 279 * v) * sin(z) * cos(2 * Q) + (128 + 226 * v) * sin(2 * z) * cos(2 * Q) +
         224 * sin(3 * z) * cos(2 * Q) + (-1594 + 282 * v) * cos(z) * cos(2 * Q) +
         (2162 - 207 * v) * cos(2 * z) * cos(2 * Q) + 561 * cos(3 * z) * cos(2 * Q) + 343 * cos(4 * z) * cos(2 * Q) +
         469 * sin(3 * y) * cos(2 * Q) - 242 * cos(3 * y) * cos(2 * Q) - 205 * sin(z) * sin(3 * Q) +
         262 * sin(3 * z) * sin(3 * Q) + 208 * cos(z) * cos(3 * Q) - 271 * cos(3 * z) * cos(3 * Q) -
         382 * cos(3 * z) * sin(4 * Q) - 376 * sin(3 * z) * cos(4 * Q));
    p.semiMajorAxis =
        1e-6 *
        (572 * sin(V) + 2933 * cos(V) + 33629 * cos(z) - 3081 * cos(2 * z) - 1423 * cos(3 * z) - 671 * cos(4 * z) -
         320 * cos(5 * z) + 1098 * sin(Q) - 2812 * sin(z) * sin(Q) + 688 * sin(2 * z) * sin(Q) -
         393 * sin(3 * z) * sin(Q) - 228 * sin(4 * z) * sin(Q) + 2138 * cos(z) * sin(Q) - 999 * cos(2 * z) * sin(Q) -
         642 * cos(3 * z) * sin(Q) - 325 * cos(4 * z) * sin(Q) - 890 * cos(Q) + 2206 * sin(z) * cos(Q) -
         1590 * sin(2 * z) * cos(Q) - 647 * sin(3 * z) * cos(Q) - 344 * sin(4 * z) * cos(Q) + 2885 * cos(z) * cos(Q) +
         (2172 + 102 * v) * cos(2 * z) * cos(Q) + 296 * cos(3 * z) * cos(Q) - 267 * sin(2 * z) * sin(2 * Q) -
         778 * cos(z) * sin(2 * Q) + 495 * cos(2 * z) * sin(2 * Q) + 250 * cos(3 * z) * sin(2 * Q) -
         856 * sin(z) * cos(2 * Q) + 441 * sin(2 * z) * cos(2 * Q) + 296 * cos(2 * z) * cos(2 * Q) +
         211 * cos(3 * z) * cos(2 * Q) - 427 * sin(z) * sin(3 * Q) + 398 * sin(3 * z) * sin(3 * Q) +
         344 * cos(z) * cos(3 * Q) - 427 * cos(3 * z) * cos(3 * Q));
    p.latitude = 0.000747 * cos(z) * sin(Q) + 0.001069 * cos(z) * cos(Q) + 0.002108 * sin(2 * z) * sin(2 * Q) +
                 0.001261 * cos(2 * z) * sin(2 * Q) + 0.001236 * sin(2 * z) * cos(2 * Q) -
                 0.002075 * cos(2 * z) * cos(2 * Q);
    return p;
}

Perturbation OfUranus(double t) {
    const auto& [v, P, Q, S, V, W, G, H] = GiantArguments(t);
    // The short names change meaning between the functions: z is S - P here, but Q - P for Jupiter
    // and Saturn. Terms cannot be moved from one to another as they stand.
    const double z = S - P;
    const double y = S - Q;
    const double o = G - S;
    Perturbation p;
    p.meanLongitude = (0.864319 - 0.001583 * v) * sin(H) + (0.082222 - 0.006833 * v) * cos(H) + 0.036017 * sin(2 * H) -
                      0.003019 * cos(2 * H) + 0.008122 * sin(W);
    p.perihelion = 0.120303 * sin(H) + (0.019472 - 0.000947 * v) * cos(H) + 0.006197 * sin(2 * H);
    p.eccentricity = 1e-7 * ((-3349 + 163 * v) * sin(H) + 20981 * cos(H) + 1311 * cos(2 * H));
    p.semiMajorAxis = -0.003825 * cos(H);
    p.longitude = (0.010122 - 0.000988 * v) * sin(S + y) + (-0.038581 + (0.002031 - 0.00191 * v) * v) * cos(S + y) +
                  (0.034964 - (0.001038 - 0.000868 * v) * v) * cos(2 * S + y) + 0.005594 * sin(S + 3 * o) -
                  0.014808 * sin(z) - 0.005794 * sin(y) + 0.002347 * cos(y) + 0.009872 * sin(o) +
                  0.008803 * sin(2 * o) - 0.004308 * sin(3 * o);
    p.latitude = sin(S) * (0.000458 * sin(y) - 0.000642 * cos(y) - 0.000517 * cos(4 * o)) -
                 cos(S) * (0.000347 * sin(y) + 0.000853 * cos(y) + 0.000517 * sin(4 * y)) +
                 0.000403 * sin(2 * S + 2 * o);
    // The constant is a lasting offset of -0.025948 astronomical units, on top of which the
    // periodic terms swing.
    p.distance = 1e-6 * (-25948 + 4985 * cos(z) - 1230 * cos(S) + 3354 * cos(y) + 904 * cos(2 * o) +
                         894 * (cos(o) - cos(3 * o)) + (5795 * cos(S) - 1165 * sin(S) + 1388 * cos(2 * S)) * sin(y) +
                         (1351 * cos(S) + 5702 * sin(S) + 1388 * sin(2 * S)) * cos(y));
    return p;
}

Perturbation OfNeptune(double t) {
    const auto& [v, P, Q, S, V, W, G, H] = GiantArguments(t);
    // Here z and y are counted from G, Neptune's own angle, while o is the same as for Uranus.
    const double z = G - P;
    const double y = G - Q;
    const double o = G - S;
    Perturbation p;
    p.meanLongitude = (-0.589833 + 0.001089 * v) * sin(H) + (-0.056094 + 0.004658 * v) * cos(H) - 0.024286 * sin(2 * H);
    p.perihelion = 0.024039 * sin(H) - 0.025303 * cos(H) + 0.006206 * sin(2 * H) - 0.005992 * cos(2 * H);
    p.eccentricity = 1e-7 * (4389 * sin(H) + 4262 * cos(H) + 1129 * sin(2 * H) + 1089 * cos(2 * H));
    p.semiMajorAxis = 1e-6 * (8189 * cos(H) - 817 * sin(H) + 781 * cos(2 * H));
    p.longitude = -0.009556 * sin(z) - 0.005178 * sin(y) + 0.002572 * sin(2 * o) - 0.002972 * cos(2 * o) * sin(G) -
                  0.002833 * sin(2 * o) * cos(G);
    p.latitude = 0.000336 * cos(2 * o) * sin(G) + 0.000364 * sin(2 * o) * cos(G);
    p.distance = 1e-6 * (-40596 + 4992 * cos(z) + 2744 * cos(y) + 2044 * cos(o) + 1051 * cos(2 * o));
    return p;
}

// Pluto falls to the default and gets zeros, which leaves its plain ellipse. Earth would too, but
// never comes here.
Perturbation Of(Planet planet, double t) {
    switch (planet) {
        case Planet::Mercury:
            return OfMercury(t);
        case Planet::Venus:
            return OfVenus(t);
        case Planet::Mars:
            return OfMars(t);
        case Planet::Jupiter:
            return OfJupiter(t);
        case Planet::Saturn:
            return OfSaturn(t);
        case Planet::Uranus:
            return OfUranus(t);
        case Planet::Neptune:
            return OfNeptune(t);
        default:
            return {};
    }
}

// Radians and astronomical units.
struct Place {
    // May exceed a full turn; ComputePosition only takes its sine and cosine.
    double longitude;
    double latitude;
    double distance;
};

// Opposite to the Sun as it is seen from here.
Place EarthPlace(double t) {
    const double L = (279.69668 + std::fmod(100.0021359 * t, 1) * 360 + 0.0003025 * t * t) * Deg2Rad;
    const double M = SunMeanAnomaly(t);
    // Falls slowly: at t = 1, the year 2000, it is 0.016709.
    const double e = 0.016751 - (4.18e-5 + 1.26e-7 * t) * t;
    const auto [trueAnomaly, E] = SolveKepler(M, e);
    const double A = (153.23 + std::fmod(62.55209472 * t, 1) * 360) * Deg2Rad;
    const double B = (216.57 + std::fmod(125.1041894 * t, 1) * 360) * Deg2Rad;
    const double C = (312.69 + std::fmod(91.56766028 * t, 1) * 360) * Deg2Rad;
    // Makes a turn in 36525 / 1236.853095 = 29.53 days, the month of the Moon's phases, and so
    // carries the Moon's pull on Earth.
    const double D = (350.74 + std::fmod(1236.853095 * t, 1) * 360 - 0.00144 * t * t) * Deg2Rad;
    const double F = (231.19 + 20.2 * t) * Deg2Rad;
    const double H = (353.4 + std::fmod(183.1353208 * t, 1) * 360) * Deg2Rad;
    const double more = 0.00134 * cos(A) + 0.00154 * cos(B) + 0.002 * cos(C) + 0.00179 * sin(D) + 0.00178 * sin(F);
    // L - M is the direction of the perigee, the true anomaly leads from there to the Sun, and
    // half a turn more looks back from the Sun to Earth. The latitude is zero because the ecliptic
    // is the plane of Earth's own orbit.
    return {L + more * Deg2Rad - M + trueAnomaly + std::numbers::pi, 0,
            1.0000002 * (1 - e * cos(E)) + 5.43e-6 * sin(A) + 1.575e-5 * sin(B) + 1.627e-5 * sin(C) +
                3.076e-5 * cos(D) + 9.27e-6 * sin(H)};
}

// Changes the ellipse first, solves Kepler's equation on it, turns the result out of the orbit's
// plane, and only then adds the three corrections of the place.
Place OnEllipse(const Elements& o, const Perturbation& p) {
    // A change of the perihelion moves the mean anomaly the other way.
    const double anomalyShift = (p.meanLongitude - p.perihelion / o.eccentricity) * Deg2Rad;
    // The shift above divides by the eccentricity without its change; from here on the changed one
    // counts.
    const double e = o.eccentricity + p.eccentricity;
    const double trueAnomaly = SolveKepler(o.meanAnomaly + anomalyShift, e).trueAnomaly;
    // The mean longitude cancels and leaves the perihelion moved by its own shift. With 0.3
    // degrees of mean longitude, 0.01 of perihelion and an eccentricity of 0.05, the anomaly
    // shifts by 0.3 - 0.2 = 0.1, and here 0.3 - 0.1 = 0.2 is added to the perihelion.
    const double fromNode = trueAnomaly + o.perihelion + p.meanLongitude * Deg2Rad - anomalyShift - o.node;
    // Projects the angle from the node onto the ecliptic; atan2 keeps the right quadrant. A planet
    // 90 degrees past the node at an inclination of 7 gets the node's longitude plus 90 and a
    // latitude of 7.
    return {std::atan2(sin(fromNode) * cos(o.inclination), cos(fromNode)) + o.node + p.longitude * Deg2Rad,
            std::asin(sin(fromNode) * sin(o.inclination)) + p.latitude * Deg2Rad,
            (1 - e * e) * (o.semiMajorAxis + p.semiMajorAxis) / (1 + e * cos(trueAnomaly)) + p.distance};
}

}  // namespace

double AnalyticPlanetOrbit::Period() const {
    return kPlanets[planet_].period;
}

// Leaves about a fifth to spare beyond the aphelion: Mercury gets 8.376e7 km, while 0.3870986 *
// 1.2056 astronomical units are about 6.98e7.
double AnalyticPlanetOrbit::BoundingRadius() const {
    return kPlanets[planet_].boundingRadius;
}

Vector3D AnalyticPlanetOrbit::ComputePosition(double jd) {
    // Counts from 1900 January 0.5. J2000 falls on exactly (2451545 - 2415020) / 36525 = 1.
    const double t = (jd - 2415020.0) / 36525;
    const Place place = planet_ == Earth ? EarthPlace(t) : OnEllipse(Elements(planet_, t), Of(planet_, t));
    const double R = place.distance * AstroConstants::KmPerAu;
    // The second axis points north of the ecliptic, and the third is the usual ecliptic y with its
    // sign turned, which keeps the axes right-handed. A planet at longitude 90 and latitude 0
    // comes out at (0, 0, -R).
    return {R * cos(place.latitude) * cos(place.longitude), R * sin(place.latitude),
            -R * cos(place.latitude) * sin(place.longitude)};
}

}  // namespace Tovu::Astronomy::Planets::Theory
