/*
 * Works out where one of Saturn's nine moons stands at a Julian date, as a vector in km from the
 * planet. The date becomes a set of slow angles, and with these, or for Phoebe with the date
 * alone, a moon is described as a near circle by the equator or as an ellipse on the ecliptic. Two
 * overloads of PlaceOf reduce both kinds to the same four numbers, which ComputePosition turns
 * into axes with y along Saturn's pole. The code here holds no state but the choice of moon.
 */
#include "astronomy/mechanics/orbits/SaturnMoonsOrbit.h"

#include <cmath>

#include "astronomy/mechanics/time/AstroConstants.h"
#include "mathlib/MathEx.h"

// All angles here are in degrees, all distances in radii of Saturn.
namespace Tovu::Astronomy::Planets::Theory {
namespace {

using MathLib::Vector3D;
using MathLib::MathEx::Deg2Rad;
using MathLib::MathEx::Rad2Deg;

// ComputePosition multiplies by it once, at the end. Phoebe divides its km by the same number
// first, so a change here moves the other moons but not Phoebe.
constexpr double kSaturnRadius = 60330;  // km
constexpr double kNode = 168.8112;       // of Saturn's equator on the ecliptic of 1950
constexpr double kTilt = 28.0817;

// The rows follow the order of SaturnMoonsOrbit::Moon, since moon_ indexes them without a check.
// The bounding radius lies beyond the far end of the orbit: Mimas goes out to 3.06879 / (1 -
// 0.01905) = 3.128 radii, about 188,700 km.
constexpr struct {
    double period;          // days
    double boundingRadius;  // km
} kSaturnMoons[] = {
    {0.9424218, 226800},    {1.370218, 286800},   {1.887802, 354000},   {2.736915, 453600},     {4.5175, 633600},
    {15.94544758, 1512000}, {21.276609, 1968000}, {79.330183, 4392000}, {548.212279, 18120000},
};

double sinD(double degrees) {
    return std::sin(degrees * Deg2Rad);
}
double cosD(double degrees) {
    return std::cos(degrees * Deg2Rad);
}
// Keeps the quadrant and gives -180 to 180. A jump of 360 makes no difference later, as the result
// ends in sines and cosines.
double atan2D(double y, double x) {
    return std::atan2(y, x) * Rad2Deg;
}

// The arguments that the moons share: counts of days, years and centuries from several epochs, and angles.
struct SharedArguments {
    // Days are t1, t4, t6 and t10, years t2, t8 and t9, centuries t7 and t11. Members are
    // initialised in the order of declaration, so t1 has to stand before t2, and each t before the
    // W that uses it.
    double t1, t2, t4, t6, t7, t8, t9, t10, t11;
    double W0, W1, W2, W3, W4, W5, W6, W7, W8;

    explicit SharedArguments(double jd)
        : t1(jd - 2411093.0),
          t2(t1 / 365.25),
          t4(jd - 2411368.0),
          t6(jd - 2415020.0),
          t7(t6 / 36525),
          t8(t6 / 365.25),
          t9((jd - 2442000.5) / 365.25),
          t10(jd - 2409786.0),
          t11(t10 / 36525),
          W0(5.095 * ((jd - 2433282.423) / 365.25 + 1950.0 - 1866.39)),
          W1(74.4 + 32.39 * t2),
          W2(134.3 + 92.62 * t2),
          W3(42.0 - 0.5118 * t4 / 365.25),
          W4(276.59 + 0.5118 * t4 / 365.25),
          W5(267.2635 + 1222.1136 * t7),
          W6(175.4762 + 1221.5515 * t7),
          W7(2.4891 + 0.002435 * t7),
          W8(113.35 - 0.2597 * t7) {}
};

// The longitude runs along the equator to the node and then along the orbit, so longitude minus
// node is the moon's angle from the node within its orbit.
struct EquatorPlace {
    double longitude;
    double inclination;  // to Saturn's equator
    double node;
    double distance;
};

// For the inner moons, whose orbits lie almost in Saturn's equator.
struct NearCircle {
    double meanLongitude;
    double pericentre;
    double centre[3];  // equation of the centre: factors of sin M, sin 2M, sin 3M
    double parameter;
    double eccentricity;
    double inclination;
    double node;
};

// A short series replaces the solution of Kepler's equation, as the eccentricities are small. For
// Mimas at M = 90 the centre is 2.18287 - 0.00043 = 2.18244, the true anomaly 92.18244 and the
// distance 3.0710 radii.
EquatorPlace PlaceOf(const NearCircle& c) {
    const double M = c.meanLongitude - c.pericentre;
    const double centre = c.centre[0] * sinD(M) + c.centre[1] * sinD(2 * M) + c.centre[2] * sinD(3 * M);
    return {c.meanLongitude + centre, c.inclination, c.node, c.parameter / (1 + c.eccentricity * cosD(M + centre))};
}

// For the outer moons, whose orbits are referred to the ecliptic.
struct Ellipse {
    double semiMajorAxis;
    double eccentricity;
    double inclination;
    double node;
    double pericentre;
    double meanLongitude;
};

EquatorPlace PlaceOf(const Ellipse& o) {
    const double e = o.eccentricity;
    const double M = o.meanLongitude - o.pericentre;
    // The equation of the centre up to the fifth power of e. What is dropped is of the order of
    // the sixth, 0.00002 for Phoebe's 0.16326. Phoebe at M = 90 gets 18.39 degrees.
    const double centre = Rad2Deg * ((2 * e - 0.25 * std::pow(e, 3) + 0.0520833333 * std::pow(e, 5)) * sinD(M) +
                                     (1.25 * e * e - 0.458333333 * std::pow(e, 4)) * sinD(2 * M) +
                                     (1.083333333 * std::pow(e, 3) - 0.671875 * std::pow(e, 5)) * sinD(3 * M) +
                                     1.072917 * std::pow(e, 4) * sinD(4 * M) + 1.142708 * std::pow(e, 5) * sinD(5 * M));

    // From the ecliptic to Saturn's equator.
    const double g = o.node - kNode;
    // a1 and a2 are the sine of the angle between orbit and equator, times the sine and cosine of
    // u, the new node counted from kNode. For an orbit in the ecliptic a1 is 0 and a2 is
    // -sin(28.0817), so u is half a turn.
    const double a1 = sinD(o.inclination) * sinD(g);
    const double a2 = cosD(kTilt) * sinD(o.inclination) * cosD(g) - sinD(kTilt) * cosD(o.inclination);
    const double u = atan2D(a1, a2);
    // The arc along the orbit from its node on the ecliptic to its node on the equator. Adding u -
    // g - psi to the longitude makes longitude minus node the old angle from the ecliptic node,
    // less psi.
    const double psi =
        atan2D(sinD(kTilt) * sinD(g), cosD(kTilt) * sinD(o.inclination) - sinD(kTilt) * cosD(o.inclination) * cosD(g));
    return {o.meanLongitude + centre + u - g - psi, std::asin(std::hypot(a1, a2)) * Rad2Deg, kNode + u,
            o.semiMajorAxis * (1 - e * e) / (1 + e * cosD(M + centre))};
}

// Eccentricity and pericentre are the length and direction of a sum of two vectors, 0.000265 long
// toward free and 0.001 long toward W4. The eccentricity thus stays between 0.000735 and 0.001265.
Ellipse Rhea(const SharedArguments& a) {
    const double free = 342.7 + 10.057 * a.t2;
    const double a1 = 0.000265 * sinD(free) + 0.001 * sinD(a.W4);
    const double a2 = 0.000265 * cosD(free) + 0.001 * cosD(a.W4);
    const double N = 345 - 10.057 * a.t2;
    return {8.725924,
            std::hypot(a1, a2),
            28.0362 + 0.346898 * cosD(N) + 0.0193 * cosD(a.W3),
            168.8034 + 0.736936 * sinD(N) + 0.041 * sinD(a.W3),
            atan2D(a1, a2),
            359.244 + 79.6900472 * a.t1 + 0.086754 * sinD(N)};
}

Ellipse Titan(const SharedArguments& a) {
    const double L = 261.1582 + 22.57697855 * a.t4 + 0.074025 * sinD(a.W3);
    const double i1 = 27.45141 + 0.295999 * cosD(a.W3);
    const double node1 = 168.66925 + 0.628808 * sinD(a.W3);
    // Refers Titan's orbit to the plane of inclination W7 and node W8: s is the sine of the angle
    // between the two, psi the arc along the orbit between its two nodes.
    const double a1 = sinD(a.W7) * sinD(node1 - a.W8);
    const double a2 = cosD(a.W7) * sinD(i1) - sinD(a.W7) * cosD(i1) * cosD(node1 - a.W8);
    const double psi = atan2D(a1, a2);
    const double s = std::hypot(a1, a2);

    double g = a.W4 - node1 - psi;
    double pericentre = 0;
    // Pericentre and g depend on each other, hence the iteration. The first g is at most 0.54
    // degrees off, and a pass shrinks the error at least 76 times, as 2 * 0.37515 degrees are
    // 0.0131 radians. Three passes leave about a millionth of a degree.
    for (int i = 0; i < 3; i++) {
        pericentre = a.W4 + 0.37515 * (sinD(2 * g) - sinD(2 * 102.8623));
        g = pericentre - node1 - psi;
    }
    const double e1 = 0.029092 + 0.00019048 * (cosD(2 * g) - cosD(2 * 102.8623));
    const double q = 2 * (a.W5 - pericentre);
    const double b1 = sinD(i1) * sinD(node1 - a.W8);
    const double b2 = cosD(a.W7) * sinD(i1) * cosD(node1 - a.W8) - sinD(a.W7) * cosD(i1);
    const double theta = atan2D(b1, b2) + a.W8;
    const double u = 2 * a.W5 - 2 * theta + psi;
    const double h = 0.9375 * e1 * e1 * sinD(q) + 0.1875 * s * s * sinD(2 * (a.W5 - theta));
    // A plain number, unlike the solar of Iapetus, which is a longitude in degrees.
    const double solar = 0.05589 - 0.000346 * a.t7;
    return {20.216193,
            e1 + 0.002778797 * e1 * cosD(q),
            i1 + 0.031843 * s * cosD(u),
            node1 + 0.031843 * s * sinD(u) / sinD(i1),
            pericentre + 0.159215 * sinD(q),
            L - 0.254744 * (solar * sinD(a.W6) + 0.75 * solar * solar * sinD(2 * a.W6) + h)};
}

Ellipse Hyperion(const SharedArguments& a) {
    const double eta = 92.39 + 0.5621071 * a.t6;
    const double zeta = 148.19 - 19.18 * a.t8;
    const double theta = 184.8 - 35.41 * a.t9;
    const double as = 176 + 12.22 * a.t8;
    const double bs = 8 + 24.44 * a.t8;
    const double cs = bs + 5;
    const double pericentre0 = 68.898 - 18.67088 * a.t8;
    // Uses the mean pericentre, because the corrected one needs phi itself.
    const double phi = 2 * (pericentre0 - a.W5);
    const double chi = 94.9 - 2.292 * a.t8;
    return {24.50601 - 0.08686 * cosD(eta) - 0.00166 * cosD(zeta + eta) + 0.00175 * cosD(zeta - eta),
            0.103458 - 0.004099 * cosD(eta) - 0.000167 * cosD(zeta + eta) + 0.000235 * cosD(zeta - eta) +
                0.02303 * cosD(zeta) - 0.00212 * cosD(2 * zeta) + 0.000151 * cosD(3 * zeta) + 0.00013 * sinD(phi),
            27.3347 + 0.643486 * cosD(chi) + 0.315 * cosD(a.W3) + 0.018 * cosD(theta) - 0.018 * cosD(cs),
            168.6812 + 1.40136 * cosD(chi) + 0.68599 * sinD(a.W3) - 0.0392 * sinD(cs) + 0.0366 * sinD(theta - 7.5),
            pericentre0 + 0.15648 * sinD(chi) - 0.4457 * sinD(eta) - 0.2657 * sinD(zeta + eta) -
                0.3573 * sinD(zeta - eta) - 12.872 * sinD(zeta) + 1.668 * sinD(2 * zeta) - 0.2419 * sinD(3 * zeta) -
                0.07 * sinD(phi),
            177.047 + 16.91993829 * a.t6 + 0.15648 * sinD(chi) + 9.142 * sinD(eta) + 0.007 * sinD(2 * eta) -
                0.014 * sinD(3 * eta) + 0.2275 * sinD(zeta + eta) + 0.2112 * sinD(zeta - eta) - 0.26 * sinD(zeta) -
                0.0098 * sinD(2 * zeta) - 0.013 * sinD(as) + 0.017 * sinD(bs) - 0.0303 * sinD(phi)};
}

Ellipse Iapetus(const SharedArguments& a) {
    // Titan's mean longitude without its term in W3. The two numbers repeat those in Titan and
    // have to change with them.
    const double titan = 261.1582 + 22.57697855 * a.t4;
    const double solar = 91.796 + 0.562 * a.t7;
    const double psi = 4.367 - 0.195 * a.t7;
    const double theta = 146.819 - 3.198 * a.t7;
    const double phi = 60.47 + 1.521 * a.t7;
    const double Phi = 205.055 - 2.091 * a.t7;
    const double T = a.t11;
    const double e1 = 0.028298 + 0.001156 * T;
    const double pericentre0 = 352.91 + 11.71 * T;
    const double mu = 76.3852 + 4.53795125 * a.t10;
    const double i1 = 18.4602 + T * (-0.9518 + T * (-0.072 + T * 0.0054));
    const double node1 = 143.198 + T * (-3.919 + T * (0.116 + T * 0.008));

    const double l = mu - pericentre0;
    const double g = pericentre0 - node1 - psi;
    const double g1 = pericentre0 - node1 - phi;
    const double ls = a.W5 - solar;
    const double gs = solar - theta;
    const double lT = titan - a.W4;
    const double gT = a.W4 - Phi;
    const double u1 = 2 * (l + g - ls - gs);
    const double u2 = l + g1 - lT - gT;
    const double u3 = l + 2 * (g - ls - gs);
    const double u4 = lT + gT - g1;
    const double u5 = 2 * (ls + gs);
    // The sines here and the cosines in the eccentricity below have the same amplitudes, these in
    // degrees and those in radians: 0.08077 degrees are 0.0014097. Divided by e1, near 0.0283,
    // that term swings the pericentre by 2.85 degrees.
    const double w = 0.08077 * sinD(g1 - gT) + 0.02139 * sinD(u5 - 2 * g) - 0.00676 * sinD(u3) + 0.0138 * sinD(l) +
                     0.01632 * sinD(l + u2) + 0.03547 * sinD(u4);
    return {58.935028 + 0.004638 * cosD(u1) + 0.058222 * cosD(u2),
            e1 - 0.0014097 * cosD(g1 - gT) + 0.0003733 * cosD(u5 - 2 * g) + 0.000118 * cosD(u3) + 0.0002408 * cosD(l) +
                0.0002849 * cosD(l + u2) + 0.000619 * cosD(u4),
            i1 + 0.04204 * cosD(u5 + psi) + 0.00235 * cosD(l + g1 + lT + gT + phi) + 0.0036 * cosD(u2 + phi),
            node1 + (0.04204 * sinD(u5 + psi) + 0.00235 * sinD(l + g1 + lT + gT + phi) + 0.00358 * sinD(u2 + phi)) /
                        sinD(i1),
            pericentre0 + w / e1,
            mu - 0.04299 * sinD(u2) - 0.00789 * sinD(u1) - 0.06312 * sinD(ls) - 0.00295 * sinD(2 * ls) -
                0.02231 * sinD(u5) + 0.0065 * sinD(u5 + psi)};
}

// Takes the date itself, as its epoch is not among the shared ones. The semi-major axis goes from
// astronomical units through km to about 214.7 radii of Saturn.
Ellipse Phoebe(double jd) {
    const double days = jd - 2433282.5;
    const double years = days / 365.25;
    return {AstroConstants::AUtoKilometers(0.0865752f) / kSaturnRadius,
            0.16326,
            173.949 - 0.02 * years,
            245.998 - 0.41353 * years,
            280.165 - 0.19586 * years,
            277.872 - 0.6541068 * days - 90};
}

// The struct built in a case picks the overload. A value outside the enum reaches the empty
// result, whose distance of 0 puts the moon at Saturn's centre.
EquatorPlace PlaceOf(SaturnMoonsOrbit::Moon moon, double jd) {
    const SharedArguments a(jd);
    switch (moon) {
        case SaturnMoonsOrbit::Mimas:
            // W0 ties Mimas to Tethys with opposite signs, -43.57 degrees here and 2.063 there.
            return PlaceOf(NearCircle{
                127.64 + 381.994497 * a.t1 - 43.57 * sinD(a.W0) - 0.72 * sinD(3 * a.W0) - 0.02144 * sinD(5 * a.W0),
                106.1 + 365.549 * a.t2,
                {2.18287, 0.025988, 0.00043},
                3.06879,
                0.01905,
                1.563,
                54.5 - 365.072 * a.t2});
        case SaturnMoonsOrbit::Enceladus:
            return PlaceOf(NearCircle{200.317 + 262.7319002 * a.t1 + 0.25667 * sinD(a.W1) + 0.20883 * sinD(a.W2),
                                      309.107 + 123.44121 * a.t2,
                                      {0.55577, 0.00168, 0},
                                      3.94118,
                                      0.00485,
                                      0.0262,
                                      348 - 151.95 * a.t2});
        case SaturnMoonsOrbit::Tethys:
            return PlaceOf(NearCircle{285.306 + 190.69791226 * a.t1 + 2.063 * sinD(a.W0) + 0.03409 * sinD(3 * a.W0) +
                                          0.001015 * sinD(5 * a.W0),
                                      0,
                                      {0, 0, 0},
                                      4.880998,
                                      0,
                                      1.0976,
                                      111.33 - 72.2441 * a.t2});
        case SaturnMoonsOrbit::Dione:
            return PlaceOf(NearCircle{254.712 + 131.53493193 * a.t1 - 0.0215 * sinD(a.W1) - 0.01733 * sinD(a.W2),
                                      174.8 + 30.82 * a.t2,
                                      {0.24717, 0.00033, 0},
                                      6.24871,
                                      0.002157,
                                      0.0139,
                                      232 - 30.27 * a.t2});
        case SaturnMoonsOrbit::Rhea:
            return PlaceOf(Rhea(a));
        case SaturnMoonsOrbit::Titan:
            return PlaceOf(Titan(a));
        case SaturnMoonsOrbit::Hyperion:
            return PlaceOf(Hyperion(a));
        case SaturnMoonsOrbit::Iapetus:
            return PlaceOf(Iapetus(a));
        case SaturnMoonsOrbit::Phoebe:
            return PlaceOf(Phoebe(jd));
    }
    return {};
}

}  // namespace

double SaturnMoonsOrbit::Period() const {
    return kSaturnMoons[moon_].period;
}

double SaturnMoonsOrbit::BoundingRadius() const {
    return kSaturnMoons[moon_].boundingRadius;
}

Vector3D SaturnMoonsOrbit::ComputePosition(double jd) {
    const EquatorPlace place = PlaceOf(moon_, jd);
    const double u = place.longitude - place.node;
    const double w = place.node - kNode;
    const double R = place.distance * kSaturnRadius;
    const double X = R * (cosD(u) * cosD(w) - sinD(u) * sinD(w) * cosD(place.inclination));
    const double Y = R * (sinD(u) * cosD(w) * cosD(place.inclination) + cosD(u) * sinD(w));
    const double Z = R * sinD(u) * sinD(place.inclination);
    // Makes y the pole. With inclination and w at 0, a moon at u = 90 has Y = R and comes out as
    // (0, 0, -R).
    return {X, Z, -Y};
}

}  // namespace Tovu::Astronomy::Planets::Theory
