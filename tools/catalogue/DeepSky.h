#pragma once

#include <string>
#include <vector>

#include "tools/catalogue/FixedSky.h"

namespace Catalogue {

// Galaxies, clusters and nebulae: all of Messier and Caldwell, what has a name, and the others that a telescope of an
// amateur shows. A table of our own has the distances that the published ones lack: usual values, to two digits.
std::vector<Tovu::Sky::Data::DeepSpace> ReadDeepSky(const std::string& published, const Boundaries& boundaries,
                                                    const FixedSky& sky, const std::string& ownDistances, Names& names);

}  // namespace Catalogue
