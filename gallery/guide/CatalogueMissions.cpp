/*
 * Reads the spacecraft of the catalogue once, on construction, into lists by the way they meet
 * their body: landed, orbiting and, written out here, passing by. Common fills the part that the
 * three kinds share, with the model. Later calls work on these lists, MissionsTag by the parent
 * and Mission by the number, where a few more spacecraft can be found that belong to no list.
 */
#include "gallery/guide/CatalogueMissions.h"

#include <algorithm>
#include <iterator>
#include <span>

#include "engine/base/Global.h"
#include "sky/catalog/objects/ObjectsDB.h"

namespace Tovu::Sky {
namespace {

using Engine::Global;

// Whose model is not the usual one.
using Model = std::pair<std::string_view, const char*>;
constexpr Model kModels[] = {{"Apollo", "Module"},
                             {"Luna 17", "SolarRover"},
                             {"Luna", "Lander"},
                             {"Chang'e", "Lander"},
                             {"Chandrayaan", "Lander"},
                             {"Viking", "Lander"},
                             {"Mars Pathfinder", "Lander"},
                             {"Phoenix", "Lander"},
                             {"InSight", "Lander"},
                             {"Curiosity", "Rover"},
                             {"Perseverance", "Rover"},
                             {"Spirit", "SolarRover"},
                             {"Opportunity", "SolarRover"},
                             {"Zhurong", "SolarRover"},
                             {"Juno", "Spinner"},
                             {"Mars Reconnaissance", "Orbiter"},
                             {"Lunar Reconnaissance", "Orbiter"},
                             {"Voyager", "Probe"}};

Data::Mission Common(const Objects::MissionObject& row) {
    // The first entry that begins the name decides, so order counts: "Luna 17" finds SolarRover
    // before the shorter "Luna" is tried. A model tag in the row goes before the table, and a name
    // without an entry gets Default.
    const auto* model = std::ranges::find_if(kModels, [&](const auto& m) { return row.Name.starts_with(m.first); });
    const char* usual = model == std::end(kModels) ? "Default" : model->second;
    return {row.Id, row.Parent, row.Name, row.ModelTag.empty() ? usual : row.ModelTag};
}

constexpr int kSun = 0, kEarth = 3, kSaturn = 6, kNeptune = 8, kMoon = 31;

}  // namespace

CatalogueMissions::CatalogueMissions() {
    constexpr double year = 365.25;
    auto& catalogue = Global<ObjectsDB>();
    for (const auto& row : catalogue.GetAll<Objects::LandingMissionObject>()) {
        landed_.push_back({Common(row), row.Latitude, row.Longitude});
    }
    for (const auto& row : catalogue.GetAll<Objects::OrbitMissionObject>()) {
        // Dividing by 365.25 turns the period from days into years.
        orbiting_.push_back({Common(row), row.epoch, row.period / year, row.semiMajorAxis, row.eccentricity,
                             row.inclination, row.ascendingNode, row.argumentOfPeriapsis, row.meanAnomaly});
    }
    // Where they were nearest, in November 1980 and in August 1989.
    passing_ = {{{Common({201, kSaturn, "Voyager 1", {}}), -5, 0}, 3.06},
                {{Common({202, kNeptune, "Voyager 2", {}}), 77, 0}, 1.18}};
}

std::vector<std::string> CatalogueMissions::MissionsTag(const Key& parent) const {
    std::vector<std::string> tags;
    const auto add = [&](const auto& missions) {
        for (const auto& mission : At(missions, parent)) tags.push_back(std::to_string(mission.Id));
    };
    add(landed_);
    add(passing_);
    add(orbiting_);
    return tags;
}

std::optional<Data::Mission> CatalogueMissions::Mission(int id) const {
    // These can be asked for by number, but MissionsTag and the lists of a parent don't have them.
    static const Data::Mission kOthers[] = {{MoonFerry, kMoon, "Moon Ferry", "Module"},
                                            {Webb, kEarth, "James Webb", "Default"},
                                            {Ace, kSun, "ACE", "Default"},
                                            {Dawn, kSun, "Dawn", "Default"},
                                            {NewHorizons, kSun, "New Horizons", "Probe"}};
    std::optional<Data::Mission> found;
    const auto look = [&](const auto& missions) {
        // The lists are searched one after the other and a later hit replaces an earlier one, so a
        // number must not occur twice among them, 201, 202 and the enum from 301 included. The
        // assignment copies just the shared part of a landing, orbit or passing mission.
        const auto mission = std::ranges::find(missions, id, &Data::Mission::Id);
        if (mission != missions.end()) found = *mission;
    };
    look(std::span(kOthers));
    look(landed_);
    look(passing_);
    look(orbiting_);
    return found;
}

}  // namespace Tovu::Sky
