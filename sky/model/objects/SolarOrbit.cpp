/*
 * Builds an orbit segment around a cache that gets its parent's position through a function, or
 * copies a segment under another name.
 */
#include "sky/model/objects/SolarOrbit.h"

#include <utility>

#include "sky/model/objects/SolarObject.h"

namespace Tovu::Sky {

using Astronomy::OrbitCache;

namespace {

// The cache may outlive the segment that made it, hence holds the parent itself.
OrbitCache::PositionFunction PositionOf(std::shared_ptr<const SolarObject> parent) {
    // An empty function tells the cache that there is no parent.
    if (!parent) return {};
    return [parent = std::move(parent)](double tdb) { return parent->HeliocentricEclipticPosition(tdb); };
}

}  // namespace

// orbit reads the member bodyMath and the parameter parent, so the header must declare bodyMath
// before orbit and parent after it.
SolarOrbit::SolarOrbit(std::string name, std::shared_ptr<const SolarObject> parent,
                       std::shared_ptr<Astronomy::IBodyMath> body, bool regularOrbit, double accuracy, OrbitType type)
    : orbitType(type),
      bodyMath(std::move(body)),
      orbit(OrbitCache::Create(bodyMath, PositionOf(parent), regularOrbit, accuracy)),
      parent(std::move(parent)),
      name(std::move(name)) {}

// The copied range of dates is overwritten too: the copy holds for all time.
SolarOrbit::SolarOrbit(std::string name, const SolarOrbit& other) : SolarOrbit(other) {
    this->name = std::move(name);
    startJD = -std::numeric_limits<double>::infinity();
    finishJD = std::numeric_limits<double>::infinity();
}

}  // namespace Tovu::Sky
