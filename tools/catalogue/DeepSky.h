#pragma once

#include <string>
#include <vector>

#include "tools/catalogue/FixedSky.h"

namespace Catalogue {

// Galaxies, clusters and nebulae: all of Messier and Caldwell, what has a name, and the others that a telescope of an
// amateur shows. Two small tables are our own: magnitudes that the published table has wrong, none where it has the
// light of a nebula's star; and distances that the published ones lack or know less well, to two digits. They are usual
// values, for globular clusters mostly after Harris 1996 (2010 edition).
std::vector<Tovu::Sky::Data::DeepSpace> ReadDeepSky(const std::string& published, const Boundaries& boundaries,
                                                    const FixedSky& sky, const std::string& ownTables, Names& names);

}  // namespace Catalogue
