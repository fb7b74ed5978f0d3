/*
 * Builds a small solar system of real model objects for tests, without the full registry. The
 * records come from one table shared by every instance, while each PlannerSky makes its own earth,
 * moon and sun, so tests cannot disturb each other's bodies. At places an observer on this
 * instance's earth, and Utc gives the Julian dates to ask about.
 */
#pragma once

#include <memory>
#include <vector>

#include "astronomy/mechanics/time/AstroDate.h"
#include "sky/model/bodies/PlanetNavigator.h"
#include "sky/model/bodies/SolarConstructor.h"
#include "sky/model/fixed/MilkyWayObject.h"

namespace Tovu::Sky {

// In days, the unit of Julian dates, so it can be added to them directly.
inline constexpr double Minute = 1.0 / 1440;

// What a planner works with: the bodies, and an observer on the Earth.
struct PlannerSky {
    // Filled once, on the first call, and constant afterwards, so the reference stays valid.
    static const std::vector<Data::Planet>& Records() {
        static const std::vector<Data::Planet> records = [] {
            std::vector<Data::Planet> made;
            const auto add = [&](int id, const char* name, std::optional<int> parent, double radius) {
                Data::Planet& planet = made.emplace_back();
                planet.Id = id;
                planet.Name = name;
                planet.ParentId = parent;
                planet.Radius = radius;
                planet.Selectable = true;
            };
            for (const int id : {0, 3, 31}) made.push_back(*SolarConstructor::PlannerRecord(id));
            add(1, "Mercury", 0, 2439.7);
            add(2, "Venus", 0, 6051.8);
            add(4, "Mars", 0, 3389.5);
            add(5, "Jupiter", 0, 69911);
            add(6, "Saturn", 0, 58232);
            add(7, "Uranus", 0, 25362);
            add(8, "Neptune", 0, 24622);
            return made;
        }();
        return records;
    }
    // The constructor gets its records by id through this lookup; an id outside the table yields
    // nullopt.
    static std::shared_ptr<PlanetSolarObject> Create(int id) {
        return SolarConstructor::CreatePlanetObject(id, [](int wanted) -> std::optional<Data::Planet> {
            for (const Data::Planet& planet : Records()) {
                if (planet.Id == wanted) return planet;
            }
            return std::nullopt;
        });
    }

    std::shared_ptr<PlanetSolarObject> earth = Create(3);
    std::shared_ptr<PlanetSolarObject> moon = Create(31);
    // The cast leaves null if id 0 gives another type.
    std::shared_ptr<SunSolarObject> sun = std::dynamic_pointer_cast<SunSolarObject>(Create(0));

    PlanetNavigator At(double latitude, double longitude, double altitude = 0) const {
        return {earth, LocationService::Location(latitude, longitude, altitude)};
    }
    static double Utc(int year, int month, int day, int hour = 0, int minute = 0, int second = 0) {
        return Astronomy::AstroDate(year, month, day, hour, minute, second, {}).JulianDate();
    }
};

}  // namespace Tovu::Sky
