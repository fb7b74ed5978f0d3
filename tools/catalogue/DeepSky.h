#pragma once

#include <string>
#include <vector>

#include "tools/catalogue/FixedSky.h"

namespace Catalogue {

// Galaxies, clusters and nebulae: all of Messier and Caldwell, what has a name, and the others that a telescope of an
// amateur shows.
std::vector<Tovu::Sky::Data::DeepSpace> ReadDeepSky(const std::string& published, const Boundaries& boundaries,
                                                    const FixedSky& sky, Names& names);

}  // namespace Catalogue
