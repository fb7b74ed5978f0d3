#pragma once

// Names of the sky model and its catalogue, for headers that only point to them.

namespace Tovu::Sky {

class INavigator;
class ITrajectoryObject;
class IViewer;
class PlanetSolarObject;
class SkyObject;
class SolarObject;
struct SolarOrbit;
class SunSolarObject;

}  // namespace Tovu::Sky
