#pragma once

#include <span>

#include "astronomy/mechanics/rotation/RotationModel.h"

namespace Tovu::Astronomy::Planets::Theory {

// A body's north pole (equator of J2000) and prime meridian in the form of the IAU's working group on cartographic
// coordinates: a value at J2000, an even change and periodic terms. In degrees, days and Julian centuries.
struct IAUElements {
    // An angle that runs with time.
    struct Argument {
        double start;
        double perCentury;
        double perSquareCentury = 0;
    };
    // What the sine of the argument adds to the right ascension and the meridian, and its cosine to the declination.
    struct Term {
        Argument argument;
        double ra;
        double dec;
        double meridian;
        double meridianCosine = 0;
    };

    double ra;
    double raPerCentury;
    double dec;
    double decPerCentury;
    double meridian;
    double meridianPerDay;
    double meridianPerSquareCentury = 0;
    std::span<const Term> terms = {};
};

class IAURotationModel : public RotationModel {
public:
    // The terms are not copied: they must outlive the model.
    explicit IAURotationModel(const IAUElements& elements) : elements_(elements) {}

    // Degrees, `days` after J2000.
    struct Direction {
        double ra;
        double dec;
    };
    Direction Pole(double days) const;
    double Meridian(double days) const;

    // The axis of a body that turns backwards points south, so that the spin is always eastward about it.
    MathLib::QuaternionD ComputeSpin(double tdb) const override;
    MathLib::QuaternionD ComputeEquatorOrientation(double tdb) const override;
    double Period() const override;

private:
    IAUElements elements_;
};

// Our Moon.
class IAULunarRotationModel : public IAURotationModel {
public:
    IAULunarRotationModel();
};

// The moons of the other planets.
namespace IAUMoons {
extern const IAUElements Phobos, Deimos;
extern const IAUElements Amalthea, Thebe, Io, Europa, Ganymede, Callisto;
extern const IAUElements Mimas, Enceladus, Tethys, Telesto, Calypso, Dione, Helene, Rhea, Titan, Iapetus, Phoebe;
extern const IAUElements Miranda, Ariel, Umbriel, Titania, Oberon;
}  // namespace IAUMoons

}  // namespace Tovu::Astronomy::Planets::Theory
