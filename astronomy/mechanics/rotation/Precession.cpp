/*
 * Evaluates the long-term precession angles of the Earth as periodic waves plus a cubic in Julian
 * centuries. Each public function runs its tables through Sum, which returns one total for each
 * angle of a table, and adds a polynomial to each total. The waves do not vanish at J2000, so the
 * constant of a polynomial makes sense only beside its own table, and the two must be changed
 * together. VondrakPrecessionAngles takes a Julian date and ends in radians, while the other two
 * take centuries and stay in arcseconds.
 */
#include "astronomy/mechanics/rotation/Precession.h"

#include <array>
#include <cmath>
#include <cstddef>

#include "astronomy/mechanics/time/AstroConstants.h"
#include "mathlib/MathEx.h"

namespace Tovu::Astronomy {

namespace {

using MathLib::MathEx::TwoPi;

// Pi / 648000, as half a turn holds 180 * 3600 arcseconds.
constexpr double kArcSec2Rad = 4.84813681109536e-6;

// A wave in N angles at once: the period in Julian centuries, the amplitudes in arcseconds.
template <std::size_t N>
struct Term {
    // Sum divides by it, so it must not be zero.
    double period;
    // The same index means the same angle here and in the sines, in the order in which the callers
    // unpack the sum.
    std::array<double, N> cosine;
    std::array<double, N> sine;
};

// N and Count are deduced from the table, so a row can be added without changing a length
// elsewhere. The cosine and sine are computed once for a row and shared by its N angles. A wave
// with a period of 400 stands at a quarter turn when T is 100, where its sine amplitudes alone
// count.
template <std::size_t N, std::size_t Count>
std::array<double, N> Sum(const Term<N> (&terms)[Count], double T) {
    std::array<double, N> sum{};
    for (const Term<N>& term : terms) {
        const double angle = TwoPi * T / term.period;
        const double cosine = std::cos(angle);
        const double sine = std::sin(angle);
        for (std::size_t i = 0; i < N; ++i) sum[i] += term.cosine[i] * cosine + term.sine[i] * sine;
    }
    return sum;
}

// Horner's scheme, from the inside out and without powers. For T = 2 and the coefficients 1, 2, 3,
// 4 it runs 3 + 2 * 4 = 11, 2 + 2 * 11 = 24, 1 + 2 * 24 = 49.
constexpr double Cubic(double T, double c0, double c1, double c2, double c3) {
    return c0 + T * (c1 + T * (c2 + T * c3));
}

// psi, omega and chi
constexpr Term<3> kEquatorTerms[] = {
    {402.9, {-22206.325946, 1267.727824, -13765.92405}, {-3243.236469, -8571.476251, -2206.967126}},
    {256.75, {12236.649447, 1702.324248, 13511.858383}, {-3969.723769, 5309.796459, -4186.752711}},
    {292, {-1589.008343, -2970.553839, -1455.229106}, {7099.207893, -610.393953, 6737.949677}},
    {537.22, {2482.103195, 693.790312, 1054.394467}, {-1903.696711, 923.201931, -856.922846}},
    {241.45, {150.32292, -14.724451, 0}, {146.435014, 3.759055, 0}},
    {375.22, {-13.632066, -516.649401, -112.300144}, {1300.630106, -40.691114, 957.149088}},
    {157.87, {389.43742, -356.794454, 202.769908}, {1727.498039, 80.437484, 1709.440735}},
    {274.2, {2031.433792, -129.552058, 1936.050095}, {299.854055, 807.300668, 154.425505}},
    {203, {363.748303, 256.129314, 0}, {-1217.125982, 83.712326, 0}},
    {440, {-896.747562, 190.266114, -655.484214}, {-471.367487, -368.654854, -243.520976}},
    {170.72, {-926.9957, 95.103991, -891.898637}, {-441.682145, -191.881064, -406.539008}},
    {713.37, {37.070667, -332.907067, 0}, {-86.169171, -4.26377, 0}},
    {313, {-597.682468, 131.337633, 0}, {-308.320429, -270.353691, 0}},
    {128.38, {66.282812, 82.731919, -333.322021}, {-422.815629, 11.602861, -446.656435}},
    {202, {0, 0, 327.517465}, {0, 0, -1049.071786}},
    {315, {0, 0, -494.780332}, {0, 0, -301.504189}},
    {136.32, {0, 0, 585.492621}, {0, 0, 41.34874}},
    {490, {0, 0, 110.512834}, {0, 0, 142.525186}}};

// Epsilon alone. It has waves with periods that kEquatorTerms lacks, such as 409.9 and 4043, and
// so takes a pass of its own.
constexpr Term<1> kObliquityTerms[] = {{409.9, {753.87278}, {-1704.720302}}, {396.15, {-247.805823}, {-862.308358}},
                                       {537.22, {379.471484}, {447.832178}}, {402.9, {-53.880558}, {-889.571909}},
                                       {417.15, {-90.109153}, {190.402846}}, {288.92, {-353.60019}, {-56.564991}},
                                       {4043, {-63.115353}, {-296.222622}},  {306, {-28.248187}, {-75.859952}},
                                       {277, {17.703387}, {67.473503}},      {203, {38.911307}, {3.014055}}};

// p and epsilon
constexpr Term<2> kPrecessionTerms[] = {{409.9, {-6180.0624, 807.904635}, {-2434.845716, -2056.455197}},
                                        {396.15, {-2721.869299, -177.959383}, {538.034071, -912.727303}},
                                        {536.91, {1460.746498, 371.942696}, {-1245.689351, 447.71}},
                                        {402.9, {-1838.488899, -176.029134}, {529.220775, -611.297411}},
                                        {417.15, {949.518077, -89.15403}, {277.195375, 315.900626}},
                                        {288.92, {32.70146, -336.048179}, {945.97971, 12.390157}},
                                        {4042.97, {598.054819, -17.41573}, {-955.163661, -15.922155}},
                                        {304.9, {-293.145284, -28.084479}, {93.894079, -102.870153}},
                                        {281.46, {66.354942, 21.456146}, {0.671968, 24.123484}},
                                        {204.38, {18.894136, 30.917011}, {-184.663935, 2.512708}}};

// P and Q
constexpr Term<2> kEclipticPrecessionTerms[] = {{2308.98, {486.230527, 2559.065245}, {-2578.462809, 485.116645}},
                                                {1831.25, {-963.825784, 247.582718}, {-237.405076, -971.375498}},
                                                {687.52, {-1868.737098, -957.399054}, {1007.59309, -1930.464338}},
                                                {729.97, {-1589.172175, 493.021354}, {-423.035168, -1634.905683}},
                                                {492.21, {429.442489, -328.301413}, {337.266785, 429.594383}},
                                                {708.13, {-2244.742029, -339.969833}, {221.240093, -2131.745072}}};

}  // namespace

VondrakPrecessionAngles VondrakPrecessionAngles::Calculate(double tdb) {
    const double T = (tdb - AstroConstants::J2000) / 36525;
    // The names take the columns of the table by position, so their order must follow it.
    const auto [psi, omega, chi] = Sum(kEquatorTerms, T);
    const auto [epsilon] = Sum(kObliquityTerms, T);
    // The values follow the fields of the struct, not the columns of the table; all are doubles,
    // so a swap would still compile. At J2000 the cosine amplitudes of epsilon add up to
    // 353.199694, which with 84028.206305 makes 84381.406 arcseconds, about 23.44 degrees.
    return {(epsilon + Cubic(T, 84028.206305, 0.3624445, -4.039e-5, -1.1e-7)) * kArcSec2Rad,
            (chi + Cubic(T, -19.65727, 0.0790159, 1.472e-5, -6.1e-8)) * kArcSec2Rad,
            (omega + Cubic(T, 84283.175915, -0.4436568, 1.46e-6, 1.51e-7)) * kArcSec2Rad,
            (psi + Cubic(T, 8473.343527, 5042.7980307, -0.00740913, 2.89e-7)) * kArcSec2Rad};
}

// T is already in centuries from J2000; a Julian date would be accepted just as well and give a
// meaningless angle.
PrecessionAngles PrecessionAngles::PrecObliquity_P03LP(double T) {
    const auto [p, epsilon] = Sum(kPrecessionTerms, T);
    // At T = 0 the cosine amplitudes of p add up to -7907.29595, which the constant cancels, so
    // that precession counts from J2000.
    return {p + Cubic(T, 7907.29595, 5044.374034, -0.00713473, 6e-9),
            epsilon + Cubic(T, 83973.876448, -0.0425899, -1.13e-6, 0)};
}

EclipticPole EclipticPole::EclipticPrecession_P03LP(double T) {
    const auto [P, Q] = Sum(kEclipticPrecessionTerms, T);
    // Both components start at practically zero: at T = 0 the waves of Q add up to 1673.999017,
    // against a constant of -1673.999018.
    return {P + Cubic(T, 5750.804069, 0.1948311, -1.6739e-4, -4.8e-8),
            Q + Cubic(T, -1673.999018, 0.3474459, 1.1243e-4, -6.4e-8)};
}

}  // namespace Tovu::Astronomy
