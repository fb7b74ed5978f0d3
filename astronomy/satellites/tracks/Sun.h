#pragma once

#include "astronomy/satellites/elements/Coordinates.h"

// The Sun as satellites need it: to about a hundredth of a degree, after Meeus, Astronomical Formulae for Calculators.
// Dates are Julian dates in UTC.
namespace Tovu::Astronomy::Satellites::Solar {

EciTime PositionEci(double jd);
// Dynamical minus universal time, seconds.
double DeltaT(double year);
// The place that has it overhead.
Geo Subpoint(double jd, const WgsModel& model = Wgs84);
// Whether at least a part of the Sun's disc shows beside the Earth.
bool InSunlight(const EciTime& satellite, const WgsModel& model = Wgs84);
// Whether it stands higher than so many degrees.
bool InSunlight(const Site& site, double jd, double degTwilight);

}  // namespace Tovu::Astronomy::Satellites::Solar
