#pragma once

#include <fmt/format.h>

#include "common/foundation/basics/Json.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "engine/net/test/StandInServer.h"
#include "sky/catalog/objects/SkyObjectsDB.h"

namespace Tovu::Sky {

// As from a real server, the elements of satellites are of today: the old orbits are taken as if they had been measured
// in this hour.
inline void ServeSatellites(Engine::StandInServer& server, SkyObjectsDB& catalogue) {
    // A line of orbital elements has 68 columns and a check digit: the sum of all digits, with a
    // minus counting as 1, modulo 10. The resize cuts off the old digit or fills up a short line.
    // A line with only the digits of "1 25544U" sums to 21 and ends in 1.
    const auto checked = [](std::string line) {
        int sum = 0;
        line.resize(68, ' ');
        for (const char c : line) sum += c == '-' ? 1 : c >= '0' && c <= '9' ? c - '0' : 0;
        return line + std::to_string(sum % 10);
    };
    const auto elementsOf = [checked](const Data::Tle& tle) {
        using namespace std::chrono;
        const auto now = Engine::Global<Engine::Clock>().Utc();
        const year_month_day date{floor<days>(now)};
        // Days of the year count from 1, with the time as a fraction: noon on the first of January
        // is 1.5.
        const double day = 1 + duration<double, days::period>(now - sys_days(date.year() / January / 1)).count();
        // Always 14 characters: two for the year, three for the day, the point and eight decimals.
        // At six in the morning of the 32nd day of a year ending in 05 this is "05032.25000000".
        const std::string epoch = fmt::format("{:02}{:012.8f}", static_cast<int>(date.year()) % 100, day);
        // The epoch lies at index 18 of the first line, and text of the same length replaces it,
        // so the later columns stay in place. The check digit has to be worked out after that. The
        // second line holds no epoch and goes out unchanged.
        return Json{{"tle1", checked(std::string(tle.Line1).replace(18, epoch.size(), epoch))}, {"tle2", tle.Line2}};
    };
    const auto nodeOf = [elementsOf](const Data::Satellite& satellite) {
        Json node{{"__typename", "Satellite"},    {"id", satellite.Id},
                  {"name", satellite.Name},       {"l10nTag", satellite.L10nTag},
                  {"noradId", satellite.NoradId}, {"cosparId", satellite.CosparId},
                  {"modelId", satellite.Model},   {"elements", elementsOf(*satellite.Tle)}};
        // An unknown magnitude is left out rather than sent as a number that could be taken for
        // real.
        if (satellite.IntrinsicMagnitude) node["intrinsicMagnitude"] = *satellite.IntrinsicMagnitude;
        return node;
    };
    // The answers below capture this list by value, since the catalogue is closed before any
    // request comes.
    const std::vector<Data::Satellite> all = catalogue.GetAll<Data::Satellite>();
    // Each satellite is in just one group: "Stage" is a stage, any other model makes it famous, no
    // model puts it with the rest. An unknown or empty category also gets the rest.
    const auto isIn = [](const Data::Satellite& satellite, const std::string& category) {
        const bool isStage = satellite.Model == "Stage", isFamous = !isStage && !satellite.Model.empty();
        return category == "famous" ? isFamous : category == "stages" ? isStage : !isFamous && !isStage;
    };

    // Only identifiers and elements, for bringing satellites that are already known up to date.
    server.SetAnswer("GetTleAndQuenvar", [=](const Json&) {
        Json satellites = Json::array();
        for (const Data::Satellite& satellite : all)
            satellites.push_back({{"id", satellite.Id}, {"elements", elementsOf(*satellite.Tle)}});
        // Those of the small bodies hold for longer.
        const Json none = Json::array();
        return Json{{"satellites", satellites}, {"dwarfs", none}, {"asteroids", none}, {"comets", none}};
    });
    // One answer serves several queries: it holds the categories, the chosen category, a single
    // satellite and the search result, whatever was asked.
    server.SetAnswer("satelliteRequest", [=](const Json& variables) {
        // "one" stays null if no satellite has the requested id.
        Json categories = Json::array(), nodes = Json::array(), edges = Json::array(), one;
        for (const auto& [id, name] : {std::pair("famous", "Stations and telescopes"),
                                       std::pair("others", "Satellites"), std::pair("stages", "Rocket stages")}) {
            const auto count = std::ranges::count_if(all, [&](const auto& satellite) { return isIn(satellite, id); });
            categories.push_back({{"id", id}, {"content", {{"name", name}}}, {"satellites", {{"totalCount", count}}}});
        }
        for (const Data::Satellite& satellite : all) {
            const Json node = nodeOf(satellite);
            // The search result holds all satellites, whatever the search text; only the
            // category's list is filtered.
            nodes.push_back(node);
            if (isIn(satellite, variables.value("categoryId", ""))) edges.push_back({{"node", node}});
            // The id is compared as text with at least five digits: satellite 25 is found as
            // "00025", not as "25".
            if (fmt::format("{:05}", satellite.Id) == variables.value("id", "")) one = node;
        }
        return Json{{"satelliteMasterCategories",
                     {{{"id", "bright"}, {"content", {{"name", "Bright ones"}}}, {"categories", categories}}}},
                    {"satelliteCategory", {{"satellites", {{"edges", edges}}}}},
                    {"satellite", one},
                    {"searchSatellite", {{"bookmark", nullptr}, {"satellites", nodes}}}};
    });
}

// The two views of the document server: orbits, and what there is to say about them.
inline void ServeSmallBodies(Engine::StandInServer& server, SkyObjectsDB& catalogue) {
    Json orbits = Json::array(), infos = Json::array();
    // Works for all three kinds of bodies, as it uses only members they share. Each body needs an
    // orbit, which is read without a check.
    const auto add = [&](const auto& bodies, const char* subtype) {
        for (const auto& body : bodies) {
            const OrbitalElements& o = *body.Orbit;
            const Json elements{{"JD", o.epoch},         {"EC", o.eccentricity},  {"QR", o.periapsisDistance},
                                {"IN", o.inclination},   {"OM", o.ascendingNode}, {"W", o.argumentOfPeriapsis},
                                {"Tp", o.periapsisTime}, {"N", o.meanMotion},     {"MA", o.meanAnomaly},
                                {"TA", o.trueAnomaly},   {"A", o.semiMajorAxis},  {"AD", o.apoapsisDistance},
                                {"PR", o.period}};
            orbits.push_back({{"value", {{"_id", body.Name}, {"elements", elements}}}});
            // The same "_id" as in the orbits ties the two lists together. An unknown radius is
            // sent as 0.
            infos.push_back({{"value",
                              {{"_id", body.Name},
                               {"spk_id", body.Id},
                               {"subtype", subtype},
                               {"name", body.Name},
                               {"info", ""},
                               {"info_url", ""},
                               {"radius", body.Radius.value_or(0)}}}});
        }
    };
    add(catalogue.GetAll<Data::Comet>(), "comet");
    add(catalogue.GetAll<Data::Asteroid>(), "asteroid");
    add(catalogue.GetAll<Data::Dwarf>(), "dwarf");
    // Both texts are made now and stay as they are, unlike the satellites' elements.
    server.SetFile("/tovu-horizons/_design/quenvar/_view/by_jd", JsonText(Json{{"rows", orbits}}));
    server.SetFile("/tovu-horizons/_design/objects/_view/by_name", JsonText(Json{{"rows", infos}}));
}

// Lets a stand-in server answer for what moves in the catalogue that ships.
inline void ServeCatalogue(Engine::StandInServer& server) {
    SkyObjectsDB catalogue(Engine::Files::Join(Engine::Folders::Shipped(), "catalogs/sky_objects.sqlite"));
    ServeSatellites(server, catalogue);
    ServeSmallBodies(server, catalogue);
}

}  // namespace Tovu::Sky
