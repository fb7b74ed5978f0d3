/*
 * Checks the planetary series from the bottom up: the fast sine and cosine, the completeness of
 * the term tables, and then the orbits summed from them. Orbits are made by name and give
 * kilometres in axes whose y points to ecliptic north and whose z is the reversed ecliptic y.
 * Positions at J2000 are held against published values, while dates thousands of years away are
 * only tested for smooth and bounded motion.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "astronomy/mechanics/orbits/VSOP87Orbits.h"
#include "astronomy/mechanics/series/Vsop87Tables.h"
#include "astronomy/mechanics/time/AstroConstants.h"

namespace Tovu::Astronomy::Planets::Theory {
namespace {

using MathLib::Vector3D;
constexpr double J2000 = AstroConstants::J2000;

TEST(Phasor, IsAsGoodAsTheLibrary) {
    for (double angle = -2e6; angle < 2e6; angle += 1234.567) {
        // Element 0 is the cosine and element 1 the sine. The range reaches some 300,000 turns
        // either way, where a careless reduction of the angle would lose far more than 1e-15.
        const Phasor phasor = ToPhasor(angle);
        ASSERT_NEAR(phasor[0], std::cos(angle), 1e-15) << angle;
        ASSERT_NEAR(phasor[1], std::sin(angle), 1e-15) << angle;
    }
}

TEST(PlanetTheory, EveryTermIsThere) {
    std::size_t terms = 0;
    for (const Vsop87Tables* tables : {&Vsop87Tables::Mercury, &Vsop87Tables::Venus, &Vsop87Tables::Earth,
                                       &Vsop87Tables::Mars, &Vsop87Tables::Jupiter, &Vsop87Tables::Saturn,
                                       &Vsop87Tables::Uranus, &Vsop87Tables::Neptune, &Vsop87Tables::Sun}) {
        // Runs hold the terms in groups, so their lengths have to be added up over all nine tables
        // to reach the total below.
        for (const auto& run : tables->runs) terms += run.length;
        EXPECT_EQ(tables->coefficients.size(), tables->places.size());
        EXPECT_LE(tables->frequencies.size(), std::size_t{Vsop87Tables::MostFrequencies});
    }
    EXPECT_EQ(terms, 10199u);
}

// The whole theory at J2000, as its authors publish it: radians and astronomical units.
TEST(PlanetTheory, PlanetsStandWithinAnArcsecondOfTheWholeTheory) {
    const struct {
        const char* name;
        double longitude, latitude, distance;
    } places[] = {
        {"vsop87-mercury", 4.4293481036, -0.0527573409, 0.4664714751},
        {"vsop87-venus", 3.1870221833, 0.0569782849, 0.7202129253},
        {"vsop87-earth", 1.7519238681, -0.0000039656, 0.9833276819},
        {"vsop87-mars", 6.2735389983, -0.0247779824, 1.3912076925},
        {"vsop87-jupiter", 0.6334614186, -0.0205001039, 4.9653813154},
        {"vsop87-saturn", 0.7980038761, -0.0401984149, 9.1838483715},
        {"vsop87-uranus", 5.5225485803, -0.0119527838, 19.9240482667},
        {"vsop87-neptune", 5.3045629252, 0.0042236789, 30.1205328392},
    };
    constexpr double arcsecond = 4.84813681109536e-6;
    for (const auto& [name, longitude, latitude, distance] : places) {
        // The distance within the ecliptic plane; longitude splits it into x and the reversed z,
        // while the latitude alone gives y.
        const double level = distance * std::cos(latitude);
        const Vector3D expected = {level * std::cos(longitude), distance * std::sin(latitude),
                                   -level * std::sin(longitude)};
        const Vector3D found = VSOP87Orbits::CreateVSOP87Orbit(name)->PositionAtTime(J2000) / AstroConstants::KmPerAu;
        EXPECT_LT(Vector3D::Angle(found, expected), arcsecond) << name;
        // The tolerance grows with the distance: for Neptune it is about 6e-6 astronomical units,
        // some 900 km.
        EXPECT_NEAR(found.Magnitude(), distance, 2e-7 * distance) << name;
    }
}

TEST(PlanetTheory, EarthAndSunInKilometres) {
    // Another choice of terms, equally long, differs by some kilometres.
    const auto earth = VSOP87Orbits::CreateVSOP87Orbit("vsop87-earth");
    EXPECT_LT(Vector3D::Distance(earth->PositionAtTime(J2000), {-26498958.4, -410.7, -144697330.7}), 15);
    EXPECT_EQ(earth->Period(), 365.25);

    const auto sun = VSOP87Orbits::CreateVSOP87Orbit("vsop87-sun");
    EXPECT_LT(Vector3D::Distance(sun->PositionAtTime(J2000), {-1068354.3, 30864.2, 417145.1}), 0.1);
    EXPECT_FALSE(sun->IsPeriodic());
}

TEST(PlanetTheory, GoesOnBeyondItsYears) {
    for (const char* name : {"vsop87-mercury", "vsop87-earth", "vsop87-neptune"}) {
        const auto orbit = VSOP87Orbits::CreateVSOP87Orbit(name);
        for (int year : {-4000, 4000}) {
            const double jd = AstroConstants::YearToJD(year);
            const Vector3D step = orbit->PositionAtTime(jd + 1e-4) - orbit->PositionAtTime(jd - 1e-4);
            // The path over 2e-4 days must equal the velocity times that span to within a
            // kilometre, which ties the velocity to the same series as the position.
            EXPECT_NEAR(step.Magnitude(), orbit->VelocityAtTime(jd).Magnitude() * 2e-4, 1) << name << year;
            // Goes a million days, about 2738 years, further away from the present on either side.
            const double later = orbit->PositionAtTime(year < 0 ? jd - 1e6 : jd + 1e6).Magnitude();
            // Mercury's farthest distance is about 1.52 times its nearest, so an orbit that stays
            // whole can still change the ratio by half.
            EXPECT_NEAR(later / orbit->PositionAtTime(jd).Magnitude(), 1, 0.6) << name << year;
        }
    }
}

TEST(PlanetTheory, KnowsOnlyItsOwnNames) {
    for (const char* name : {"", "vsop87-pluto", "VSOP87-EARTH"}) {
        // Names are matched with regard to case, and an unknown one gives a null pointer rather
        // than an exception.
        EXPECT_EQ(VSOP87Orbits::CreateVSOP87Orbit(name), nullptr) << name;
    }
}

}  // namespace
}  // namespace Tovu::Astronomy::Planets::Theory
