/*
 * Compares two long-term precession models with known values and with each other's common ground,
 * the short-term polynomials. VondrakPrecessionAngles takes a Julian date and gives radians; the
 * P03LP functions take Julian centuries from J2000 and give arcseconds. The tests therefore
 * convert the first and leave the second as they are.
 */
#include "astronomy/mechanics/rotation/Precession.h"

#include <gtest/gtest.h>

namespace Tovu::Astronomy {
namespace {

constexpr double ArcsecondsPerRadian = 206264.80624709636;

TEST(Precession, AnglesAtKnownDates) {
    const struct {
        double jd, epsilon, chi, omega, psi, tolerance;
    } cases[] = {
        {2451545.0, 84381.406, 0, 84381.406, 0, 4e-6},
        {2460676.5, 84369.6965, 2.4903, 84381.4026, 1259.5874, 1e-4},
    };
    for (const auto& known : cases) {
        const VondrakPrecessionAngles angles = VondrakPrecessionAngles::Calculate(known.jd);
        EXPECT_NEAR(angles.epsilon * ArcsecondsPerRadian, known.epsilon, known.tolerance);
        EXPECT_NEAR(angles.chi * ArcsecondsPerRadian, known.chi, known.tolerance);
        EXPECT_NEAR(angles.omega * ArcsecondsPerRadian, known.omega, known.tolerance);
        EXPECT_NEAR(angles.psi * ArcsecondsPerRadian, known.psi, known.tolerance);
    }
}

TEST(Precession, AnglesOfTheOtherModel) {
    const PrecessionAngles then = PrecessionAngles::PrecObliquity_P03LP(0);
    EXPECT_NEAR(then.pA, 0, 1e-9);
    EXPECT_NEAR(then.epsA, 84381.406001, 1e-6);
    // A quarter of a century is the start of 2025, nearly the date of the second case above, so
    // the two obliquities can be compared: 84369.6968 against 84369.6965.
    const PrecessionAngles now = PrecessionAngles::PrecObliquity_P03LP(0.25);
    EXPECT_NEAR(now.pA, 1257.2682, 1e-4);
    EXPECT_NEAR(now.epsA, 84369.6968, 1e-4);
    const EclipticPole pole = EclipticPole::EclipticPrecession_P03LP(0.25);
    EXPECT_NEAR(pole.PA, 1.0619, 1e-4);
    EXPECT_NEAR(pole.QA, -11.6996, 1e-4);
}

// The polynomials of the IAU 2006 precession, which hold for some centuries around J2000.
TEST(Precession, AgreesWithThePolynomialsOfOurTime) {
    const auto poly = [](double T, double c0, double c1, double c2, double c3) {
        // Nested so that no powers are needed. For epsilon at T = 1 it gives 84381.406 - 46.836769
        // - 0.0001831 + 0.0020034 = 84334.5710513.
        return c0 + T * (c1 + T * (c2 + T * c3));
    };
    // Steps of 0.5 are exact in binary, so the loop does reach 3 and covers the years 1700 to
    // 2300.
    for (double T = -3; T <= 3; T += 0.5) {
        constexpr double tolerance = 0.02;
        const VondrakPrecessionAngles angles = VondrakPrecessionAngles::Calculate(2451545 + 36525 * T);
        const double epsilon = poly(T, 84381.406, -46.836769, -0.0001831, 0.0020034);
        EXPECT_NEAR(angles.epsilon * ArcsecondsPerRadian, epsilon, tolerance) << T;
        EXPECT_NEAR(angles.chi * ArcsecondsPerRadian, poly(T, 0, 10.556403, -2.3814292, -0.00121197), tolerance) << T;
        EXPECT_NEAR(angles.omega * ArcsecondsPerRadian, poly(T, 84381.406, -0.025754, 0.0512623, -0.00772503),
                    tolerance)
            << T;
        EXPECT_NEAR(angles.psi * ArcsecondsPerRadian, poly(T, 0, 5038.481507, -1.0790069, -0.00114045), tolerance) << T;

        const PrecessionAngles general = PrecessionAngles::PrecObliquity_P03LP(T);
        EXPECT_NEAR(general.pA, poly(T, 0, 5028.796195, 1.1054348, 0.00007964), tolerance) << T;
        EXPECT_NEAR(general.epsA, epsilon, tolerance) << T;
        const EclipticPole pole = EclipticPole::EclipticPrecession_P03LP(T);
        EXPECT_NEAR(pole.PA, poly(T, 0, 4.199094, 0.1939873, -0.00022466), tolerance) << T;
        EXPECT_NEAR(pole.QA, poly(T, 0, -46.811015, 0.0510283, 0.00052413), tolerance) << T;
    }
}

}  // namespace
}  // namespace Tovu::Astronomy
