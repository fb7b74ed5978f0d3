#pragma once

#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "sky/catalog/records/Missions.h"
#include "sky/catalog/records/SkyObjectType.h"

namespace Tovu::Sky {

// Who knows about the spacecraft at other bodies. A service of the host: without one there are none.
class IMissionsProvider {
public:
    using Key = std::pair<SkyObjectType, int>;

    virtual ~IMissionsProvider() = default;

    virtual std::vector<Data::LandingMission> LandingMissions(const Key& parent) const = 0;
    virtual std::vector<Data::OrbitMission> OrbitMissions(const Key& parent) const = 0;
    virtual std::vector<Data::PassingMission> PassingMissions(const Key& parent) const = 0;
    virtual std::vector<std::string> MissionsTag(const Key& parent) const = 0;
    virtual std::optional<Data::Mission> Mission(int id) const = 0;
};

}  // namespace Tovu::Sky
