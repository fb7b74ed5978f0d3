#pragma once

#include <string>

#include "tools/catalogue/SolarSystem.h"

namespace Catalogue {

struct Tables {
    FixedSky sky;
    std::vector<Data::DeepSpace> deepSky;
    std::vector<Data::Planet> planets;
    SmallBodies smallBodies;
    std::vector<Data::Satellite> satellites;
    std::vector<Data::MeteorShower> showers;
};

void WriteSkyObjects(const std::string& path, const Tables& catalogue);

}  // namespace Catalogue
