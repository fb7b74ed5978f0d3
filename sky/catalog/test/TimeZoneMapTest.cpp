#include "sky/catalog/places/TimeZoneMap.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstdlib>

#include "astronomy/mechanics/time/AstronomyTimeZoneInfo.h"
#include "common/foundation/test/LogCapture.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "engine/files/test/TemporaryFolder.h"
#include "sky/catalog/places/LocationsDB.h"

namespace Tovu::Sky {
namespace {

TEST(TimeZoneMap, KnowsLandAndSea) {
    struct Case {
        double latitude;
        double longitude;
        const char* zone;
    };
    const TimeZoneMap map;
    for (const auto& [latitude, longitude, zone] : {
             Case{27.7, 85.32, "Asia/Kathmandu"},
             Case{-33.87, 151.21, "Australia/Sydney"},
             Case{64.15, -21.94, "Atlantic/Reykjavik"},
             Case{-90, 0, "Antarctica/McMurdo"},
             Case{0, -30, "Etc/GMT+2"},  // west of Greenwich, behind UTC
             Case{-40, 80, "Etc/GMT-5"},
             Case{0, 0, "Etc/GMT"},
             Case{0, 179.99, "Etc/GMT-12"},
             Case{0, -179.99, "Etc/GMT+12"},
             Case{0, 330, "Etc/GMT+2"},
             Case{-45.575, -72.066, "America/Coyhaique"},  // a zone since 2025
             Case{95, 0, "Etc/GMT"},
             Case{31.297, 34.244, "Asia/Gaza"},  // Rafah, in a cell on the border
             Case{37.1, 79.9, "Asia/Shanghai"},  // Hotan, as phones there
             Case{NAN, 0, ""},
         }) {
        EXPECT_EQ(map.Find(latitude, longitude), zone) << latitude << ' ' << longitude;
    }
}

TEST(TimeZoneMap, AgreesWithThePlacesOfTheList) {
    using namespace std::chrono;
    const auto offsets = [](const std::string& id) {
        const auto zone = AstronomyTimeZoneInfo::FindSystemTimeZoneById(id);
        EXPECT_TRUE(zone) << id;
        return std::pair(zone->GetUtcOffset(sys_days(2024y / 1 / 15)), zone->GetUtcOffset(sys_days(2024y / 7 / 15)));
    };
    const TimeZoneMap map;
    const auto places = LocationsDB(Engine::Folders::Shipped() + "/catalogs/locations.sqlite").GetLocations();
    std::vector<std::string> others;
    for (const auto& place : places) {
        if (offsets(map.Find(place.Latitude, place.Longitude)) != offsets(place.TimeZone)) others.push_back(place.Name);
    }
    // Some towns lie in one cell with a larger one across the border, like Sinuiju with Dandong.
    EXPECT_LT(others.size(), places.size() / 1000) << testing::PrintToString(others);
    EXPECT_EQ(std::ranges::count(others, "Sinuiju"), 1);
    // Others lie beside a border too, and live by the clocks of their own side.
    for (const char* town : {"San José del Valle", "Vincennes"}) EXPECT_EQ(std::ranges::count(others, town), 0) << town;
}

// As on a phone that has had no news of the zones for years: there, Kanton is still called Enderbury.
TEST(TimeZoneMap, PlacesKeepTheirClocksWithAnOlderZoneDatabase) {
    using namespace std::string_literals;
    const Engine::TemporaryFolder zones;
    const std::string thirteenHours = "TZif" + std::string(34, '\0') + "\0\x01\0\0\0\x04\0\0\xB6\xD0\0\0+13\0"s;
    ASSERT_TRUE(Engine::Files::MakeFolder(zones / "Pacific"));
    ASSERT_TRUE(Engine::Files::Write(zones / "Pacific/Enderbury", thirteenHours));
    setenv("TZDIR", zones.Path().c_str(), true);
    const AstronomyTimeZoneInfo kanton = TimeZoneOf({-2.78, -171.72, 0});
    unsetenv("TZDIR");
    EXPECT_EQ(kanton.GetUtcOffset(std::chrono::sys_seconds()), std::chrono::hours(13));
    EXPECT_EQ(kanton.ToString(), "Pacific/Kanton");
}

TEST(TimeZoneMap, ABrokenFileAnswersNothing) {
    const LogCapture log;
    for (const std::string& file : {std::string(), std::string("Europe/Berlin"), std::string("A\nB\n\0\0\0\0\1", 9)}) {
        EXPECT_EQ(TimeZoneMap(file).Find(50, 10), "");
    }
    EXPECT_EQ(log.Errors().size(), 3u);
}

}  // namespace
}  // namespace Tovu::Sky
