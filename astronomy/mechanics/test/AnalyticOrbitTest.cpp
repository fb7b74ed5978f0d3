/*
 * Compares two independent theories for each planet and for the Moon, and takes their agreement as
 * proof of both. Positions are first brought into the same axes; then the angle between them, in
 * arcseconds, and their distances must agree. The limits differ because the planets are not all
 * matched equally well.
 */
#include <gtest/gtest.h>

#include "astronomy/mechanics/bodies/ReferenceFrame.h"
#include "astronomy/mechanics/orbits/AnalyticPlanetOrbit.h"
#include "astronomy/mechanics/orbits/LunarElp82Orbit.h"
#include "astronomy/mechanics/orbits/LunarOrbit.h"
#include "astronomy/mechanics/orbits/VSOP87Orbits.h"
#include "astronomy/mechanics/time/AstroConstants.h"
#include "mathlib/MathEx.h"
#include "mathlib/QuaternionD.h"

namespace Tovu::Astronomy::Planets::Theory {
namespace {

using MathLib::QuaternionD;
using MathLib::Vector3D;
using MathLib::MathEx::Rad2Deg;

// The two theories share nothing but the sky.
TEST(AnalyticOrbit, PlanetsAgreeWithVsop87) {
    const struct {
        AnalyticPlanetOrbit::Planet planet;
        const char* theory;
        double arcseconds;
    } planets[] = {
        {AnalyticPlanetOrbit::Mercury, "vsop87-mercury", 20}, {AnalyticPlanetOrbit::Venus, "vsop87-venus", 20},
        {AnalyticPlanetOrbit::Earth, "vsop87-earth", 20},     {AnalyticPlanetOrbit::Mars, "vsop87-mars", 40},
        {AnalyticPlanetOrbit::Jupiter, "vsop87-jupiter", 60}, {AnalyticPlanetOrbit::Saturn, "vsop87-saturn", 60},
        {AnalyticPlanetOrbit::Uranus, "vsop87-uranus", 60},   {AnalyticPlanetOrbit::Neptune, "vsop87-neptune", 60},
    };
    const DateEclipticFrame frame;
    for (const auto& p : planets) {
        AnalyticPlanetOrbit analytic(p.planet);
        const auto vsop = VSOP87Orbits::CreateVSOP87Orbit(p.theory);
        // The first days of 1800 and 1900, and noon on 1 January 2000.
        for (double jd : {2378496.5, 2415020.5, 2451545.0}) {
            // Turns the analytic place from the ecliptic of the date back to the fixed axes of the
            // other theory. Precession is about 50 arcseconds a year, so in 1800 the two would
            // otherwise be nearly three degrees apart.
            const Vector3D a = QuaternionD::Conjugate(frame.GetOrientation(jd)) * analytic.PositionAtTime(jd);
            const Vector3D b = vsop->PositionAtTime(jd);
            EXPECT_LT(Vector3D::Angle(a, b) * Rad2Deg * 3600, p.arcseconds) << p.theory << ' ' << jd;
            EXPECT_NEAR(a.Magnitude() / b.Magnitude(), 1, 1e-4) << p.theory << ' ' << jd;
        }
    }
}

TEST(AnalyticOrbit, MoonAgreesWithElp2000) {
    LunarOrbit analytic;
    LunarElp82Orbit elp;
    // The step is no simple part of a month, so the samples fall on ever different places of the
    // orbit.
    for (double jd = 2415020; jd < 2415020 + 400; jd += 9.7) {
        const Vector3D a = QuaternionD::Conjugate(AstroConstants::J2000EquatorFrameRotD) * analytic.PositionAtTime(jd);
        const Vector3D b = elp.PositionAtTime(jd);
        EXPECT_LT(Vector3D::Angle(a, b) * Rad2Deg * 3600, 15) << jd;
        // In kilometres, about one part in eleven thousand of the distance.
        EXPECT_NEAR(a.Magnitude(), b.Magnitude(), 35) << jd;
    }
}

}  // namespace
}  // namespace Tovu::Astronomy::Planets::Theory
