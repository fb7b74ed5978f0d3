#pragma once

#include <map>
#include <string>
#include <vector>

#include "sky/catalog/records/Records.h"
#include "tools/catalogue/Boundaries.h"
#include "tools/catalogue/Names.h"

namespace Catalogue {

// The stars with their constellations and asterisms: who belongs to whom, and the lines of the figures.
struct FixedSky {
    std::vector<Tovu::Sky::Data::Star> stars;
    std::vector<Tovu::Sky::Data::Constellation> constellations;
    std::map<std::string, int> constellationIds;  // by the abbreviations of the boundaries
};

// Asterisms are a table of ours: a name, then the Hipparcos numbers of each line's ends. The figures are those that
// tools/deepsky draws.
FixedSky ReadFixedSky(const std::string& published, const Boundaries& boundaries, const std::string& asterisms,
                      const std::string& figures, Names& names);

}  // namespace Catalogue
