/*
 * Sums the series of VSOP87 for a planet or the Sun and hands the result out as an orbit in km,
 * with y to the pole of the ecliptic. CreateVSOP87Orbit looks the name up in a table and wraps the
 * orbit in a MixedOrbit with the range of years. At each date the sines and cosines of the
 * frequencies are worked out once and then shared by the three coordinates.
 */
#include "astronomy/mechanics/orbits/VSOP87Orbits.h"

#include <cmath>

#include "astronomy/mechanics/orbits/MixedOrbit.h"
#include "astronomy/mechanics/series/Vsop87Tables.h"
#include "astronomy/mechanics/time/AstroConstants.h"

namespace Tovu::Astronomy::Planets::Theory::VSOP87Orbits {

namespace {

using MathLib::Vector3D;

struct Body {
    std::string_view name;
    const Vsop87Tables& tables;
    // Zero marks the Sun, whose path has no period.
    double years;
    double boundingRadius;
    int lastYear = 4000;
};

const Body kBodies[] = {
    {"vsop87-mercury", Vsop87Tables::Mercury, 0.2408, 6e7}, {"vsop87-venus", Vsop87Tables::Venus, 0.6152, 1e8},
    {"vsop87-earth", Vsop87Tables::Earth, 1, 1.6e8},        {"vsop87-mars", Vsop87Tables::Mars, 1.8809, 2.4e8},
    {"vsop87-jupiter", Vsop87Tables::Jupiter, 11.86, 8e8},  {"vsop87-saturn", Vsop87Tables::Saturn, 29.4577, 1.5e9},
    {"vsop87-uranus", Vsop87Tables::Uranus, 84.0139, 3e9},  {"vsop87-neptune", Vsop87Tables::Neptune, 164.793, 4.7e9},
    {"vsop87-sun", Vsop87Tables::Sun, 0, 2e6, 6000},
};

// The three coordinates.
Vector3D Sum(const Vsop87Tables& tables, double t) {
    Phasor phasors[Vsop87Tables::MostFrequencies];
    Phasor* phasor = phasors;
    for (double frequency : tables.frequencies) *phasor++ = ToPhasor(frequency * t);

    double sums[3] = {};
    // The runs lie end to end in both arrays, so the two pointers advance together by the length
    // of each run. The order of the runs must not change without the data. Several runs, one for
    // each power of t, can add to the same coordinate.
    const std::uint16_t* place = tables.places.data();
    const Phasor* coefficients = tables.coefficients.data();
    for (const auto [coordinate, power, length] : tables.runs) {
        Phasor sum{};
        for (int i = 0; i < length; ++i) sum += coefficients[i] * phasors[place[i]];
        sums[coordinate] += (sum[0] + sum[1]) * std::pow(t, power);
        place += length;
        coefficients += length;
    }
    return {sums[0], sums[1], sums[2]};
}

class VSOP87Orbit : public CachingOrbit {
public:
    explicit VSOP87Orbit(const Body& body) : body_(body) {}

    double Period() const override { return body_.years * 365.25; }
    double BoundingRadius() const override { return body_.boundingRadius; }
    bool IsPeriodic() const override { return body_.years != 0; }

protected:
    Vector3D ComputePosition(double jd) override {
        const Vector3D place = Sum(body_.tables, (jd - AstroConstants::J2000) / 365250);
        // The Sun's sums are x, y, z, the planets' longitude, latitude and distance. The address
        // of the table tells them apart.
        if (&body_.tables == &Vsop87Tables::Sun) return Vector3D(place.x, place.z, -place.y) * AstroConstants::KmPerAu;
        const auto [longitude, latitude, distance] = place;
        const double level = std::cos(latitude);
        return Vector3D(level * std::cos(longitude), std::sin(latitude), -level * std::sin(longitude)) *
               (distance * AstroConstants::KmPerAu);
    }

private:
    // Refers to a row of kBodies, which lasts as long as the program.
    const Body& body_;
};

}  // namespace

std::shared_ptr<Orbit> CreateVSOP87Orbit(std::string_view name) {
    for (const Body& body : kBodies) {
        if (body.name == name) {
            return std::make_shared<MixedOrbit>(std::make_shared<VSOP87Orbit>(body), AstroConstants::YearToJD(-4000),
                                                AstroConstants::YearToJD(body.lastYear), AstroConstants::SolarMass);
        }
    }
    return nullptr;
}

}  // namespace Tovu::Astronomy::Planets::Theory::VSOP87Orbits
