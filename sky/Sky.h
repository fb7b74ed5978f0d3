#pragma once

// Names of the sky model and its catalogue, for headers that only point to them.

namespace Tovu::Sky {

class BaseBody;
class BaseSurface;
class INavigator;
class IObjects;
class ISatellitesLoader;
class ITrajectoryObject;
class IViewer;
class PlanetNavigator;
class PlanetSolarObject;
class Satellite;
class SkyObject;
class SolarObject;
struct SolarOrbit;
class SunSolarObject;

}  // namespace Tovu::Sky
