#pragma once

#include <limits>
#include <memory>
#include <optional>
#include <string>

#include "astronomy/mechanics/bodies/IBodyMath.h"
#include "astronomy/mechanics/bodies/OrbitCache.h"
#include "sky/Sky.h"

namespace Tovu::Sky {

// How a body moves during a part of its life, and around what.
struct SolarOrbit {
    enum class OrbitType {
        Orbiting = 0,
        Stationary = 1,  // stands on the parent's surface
        Passing = 2,
    };

    // For all time. Accuracy and regularity are those of OrbitCache.
    SolarOrbit(std::string name, std::shared_ptr<const SolarObject> parent, std::shared_ptr<Astronomy::IBodyMath> body,
               bool regularOrbit, double accuracy, OrbitType type = OrbitType::Orbiting);
    // The same motion under another name.
    SolarOrbit(std::string name, const SolarOrbit& other);

    double startJD = -std::numeric_limits<double>::infinity();
    double finishJD = std::numeric_limits<double>::infinity();  // no longer part of it
    OrbitType orbitType;
    std::shared_ptr<Astronomy::IBodyMath> bodyMath;
    std::shared_ptr<Astronomy::OrbitCache> orbit;
    std::shared_ptr<const SolarObject> parent;  // none for the Sun
    std::string name;
    bool regularOrbit;

    // At a date on the time scale of this motion, from the body's own axes to those of the model; none for a body that
    // turns as it orbits.
    std::optional<MathLib::QuaternionD> GetSelfRotation(double time) const;

    bool IsInside(double jd) const { return startJD <= jd && jd < finishJD; }
};

}  // namespace Tovu::Sky
