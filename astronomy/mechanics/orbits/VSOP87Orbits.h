#pragma once

#include <memory>
#include <string_view>

#include "astronomy/mechanics/orbits/Orbit.h"

// The planets around the Sun, and the Sun around the centre of mass of the solar system, by the theory VSOP87 of
// Bretagnon and Francou, in the ecliptic and equinox of J2000.
namespace Tovu::Astronomy::Planets::Theory::VSOP87Orbits {

// Of "vsop87-mercury" to "vsop87-neptune" and "vsop87-sun"; none for another name. The theory answers for the years
// -4000 to 4000 (the Sun's to 6000), an ellipse before and after.
std::shared_ptr<Orbit> CreateVSOP87Orbit(std::string_view name);

}  // namespace Tovu::Astronomy::Planets::Theory::VSOP87Orbits
