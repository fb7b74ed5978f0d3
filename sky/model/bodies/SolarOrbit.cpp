/*
 * Ties a motion theory to an orbit cache and to the body it goes around. The cache gets the
 * parent's place through a function, so it can ask for it at a date without knowing SolarObject.
 */
#include "sky/model/bodies/SolarOrbit.h"

#include <utility>

#include "sky/model/bodies/SolarObject.h"

namespace Tovu::Sky {

using Astronomy::OrbitCache;

namespace {

// The cache may outlive the segment that made it, hence holds the parent itself.
OrbitCache::PositionFunction PositionOf(std::shared_ptr<const SolarObject> parent, bool takesUtc) {
    // An empty function tells the cache that there is no parent.
    if (!parent) return {};
    return [parent = std::move(parent), takesUtc](double time) {
        return parent->HeliocentricEclipticPosition(takesUtc ? parent->CalculationTime(time) : time);
    };
}

}  // namespace

// Members are initialised in the order of the header, not of this list. The orbit has to stay
// declared after bodyMath, which it reads, and before the parent, which is moved from its argument
// only once PositionOf has copied it. The body must not be null.
SolarOrbit::SolarOrbit(std::string name, std::shared_ptr<const SolarObject> parent,
                       std::shared_ptr<Astronomy::IBodyMath> body, bool regularOrbit, double accuracy, OrbitType type)
    : orbitType(type),
      bodyMath(std::move(body)),
      orbit(OrbitCache::Create(bodyMath, PositionOf(parent, bodyMath->TakesUtc()), regularOrbit, accuracy)),
      parent(std::move(parent)),
      name(std::move(name)),
      regularOrbit(regularOrbit) {}

std::optional<MathLib::QuaternionD> SolarOrbit::GetSelfRotation(double time) const {
    if (!bodyMath->HasRotation()) return std::nullopt;
    return orbit->GetLocalRotation(time);
}

// The copy shares the theory and the cache with the other orbit; only the name and the dates
// become its own.
SolarOrbit::SolarOrbit(std::string name, const SolarOrbit& other) : SolarOrbit(other) {
    this->name = std::move(name);
    startJD = -std::numeric_limits<double>::infinity();
    finishJD = std::numeric_limits<double>::infinity();
}

}  // namespace Tovu::Sky
