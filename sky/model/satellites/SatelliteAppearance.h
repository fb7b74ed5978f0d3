#pragma once

#include <vector>

#include "sky/Sky.h"
#include "sky/model/frames/Appearance.h"

// When a satellite passes over an observer on the Earth: geometrically, whether the Sun lights it or not.
namespace Tovu::Sky::SatelliteAppearance {

// In the order of time, at most `count` between two Julian dates in UTC. Of a filter above 0 only those remain that
// reach this altitude; above a minimum altitude each pass begins and ends there, and may have several parts. Degrees.
// Nobody knows of passes for which the elements are too old.
std::vector<Appearance> GetAppearances(const Satellite& satellite, const PlanetNavigator& navigator, int count,
                                       double fromJD, double toJD, double filter = 0, double minAltitude = 0);

}  // namespace Tovu::Sky::SatelliteAppearance
