#pragma once

// Names of the theories of motion, for headers that only point to them.

namespace Tovu::Astronomy {

class IBodyMath;
class OrbitCache;

}  // namespace Tovu::Astronomy

namespace Tovu::Astronomy::Planets::Theory {

class Orbit;

}  // namespace Tovu::Astronomy::Planets::Theory

namespace Tovu::Astronomy::Satellites {

class Norad;
struct Geo;

}  // namespace Tovu::Astronomy::Satellites
