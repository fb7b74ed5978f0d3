#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "sky/catalog/records/CalendarEvent.h"
#include "sky/catalog/sqlite/SQLiteConnection.h"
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

// Makes a new file with these tables and fills it; its bytes depend on nothing else.
void WriteDatabase(const std::string& path, std::string_view schema,
                   const std::function<void(Tovu::SQLite::SQLiteConnection&)>& fill);

void WriteSkyObjects(const std::string& path, const Tables& catalogue);
// The older catalogue takes some places from the database of all.
void WriteObjects(const std::string& path, const Tables& catalogue, const std::string& published,
                  const std::string& locations);
// No pictures: a server shows them.
void WriteMedia(const std::string& path);
void WriteCalendar(const std::string& path, const std::vector<SkyCalculator::CalendarEvent>& events);

}  // namespace Catalogue
