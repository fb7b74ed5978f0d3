#pragma once

namespace Tovu::Astronomy {

// How the Earth's equator and ecliptic turn, good for many millennia. Two models that agree to a hundredth of an
// arcsecond in our time: one for each way in which the Earth's rotation is built up.

// Vondrák, Capitaine and Wallace (2011); radians at a TDB Julian date.
struct VondrakPrecessionAngles {
    double epsilon;  // obliquity of date
    double chi;      // along the equator of date, from the ecliptic of J2000 to that of date
    double omega;    // between the equator of date and the ecliptic of J2000
    double psi;      // along the ecliptic of J2000, from its equinox to the equator of date

    static VondrakPrecessionAngles Calculate(double tdb);
};

// The next two count in arcseconds, at T Julian centuries from J2000.

// General precession along the ecliptic of date, and its obliquity.
struct PrecessionAngles {
    double pA;
    double epsA;

    static PrecessionAngles PrecObliquity_P03LP(double T);
};

// Where the pole of the ecliptic has moved to.
struct EclipticPole {
    double PA;
    double QA;

    static EclipticPole EclipticPrecession_P03LP(double T);
};

}  // namespace Tovu::Astronomy
