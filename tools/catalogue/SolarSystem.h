#pragma once

#include <string>
#include <vector>

#include "tools/catalogue/FixedSky.h"

namespace Catalogue {

using namespace Tovu::Sky;

// The Sun, planets and moons; each stands behind the body that it circles.
std::vector<Data::Planet> ReadPlanets(const std::string& published, Names& names);

struct SmallBodies {
    std::vector<Data::Dwarf> dwarfs;
    std::vector<Data::Asteroid> asteroids;
    std::vector<Data::Comet> comets;
};
SmallBodies ReadSmallBodies(const std::string& published, Names& names);

std::vector<Data::Satellite> ReadSatellites(const std::string& published, const Names& names);

std::vector<Data::MeteorShower> ReadShowers(const std::string& published, const Boundaries& boundaries,
                                            const FixedSky& sky, Names& names);

}  // namespace Catalogue
