#pragma once

#include <string>

#include "sky/catalog/records/CalendarEvent.h"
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
// No pictures: a server shows them.
void WriteMedia(const std::string& path);
void WriteCalendar(const std::string& path, const std::vector<SkyCalculator::CalendarEvent>& events);

}  // namespace Catalogue
