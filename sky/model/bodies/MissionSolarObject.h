/*
 * Gives a spacecraft the common behaviour of a solar body, except that its path can be switched
 * off when it is built. The public constructor fixes the type as Mission and hands on to the
 * protected one, where a derived class may pass another type.
 */
#pragma once

#include <memory>
#include <string>
#include <utility>

#include "sky/model/bodies/SolarObject.h"

namespace Tovu::Sky {

// A spacecraft, on its way or landed.
class MissionSolarObject : public SolarObject {
public:
    MissionSolarObject(int id, std::string name, SolarOrbit orbit, double radiusKm, bool hasTrajectory)
        : MissionSolarObject(id, SkyObjectType::Mission, std::move(name), std::move(orbit), radiusKm, hasTrajectory) {}

    // None for a spacecraft that draws no path.
    std::shared_ptr<ITrajectoryObject> TrajectoryObject() override {
        // Null is an ordinary result, to be checked before use.
        return hasTrajectory_ ? SolarObject::TrajectoryObject() : nullptr;
    }

protected:
    MissionSolarObject(int id, SkyObjectType type, std::string name, SolarOrbit orbit, double radiusKm,
                       bool hasTrajectory)
        : SolarObject(id, type, std::move(name), std::move(orbit), radiusKm, false), hasTrajectory_(hasTrajectory) {}

private:
    bool hasTrajectory_;
};

}  // namespace Tovu::Sky
