#pragma once

#include <memory>

#include "sky/catalog/records/Records.h"
#include "sky/model/bodies/SolarObject.h"

namespace Tovu::Sky {

// The Sun, a planet or a moon. It rises and sets with its upper edge, lifted by the air.
class PlanetSolarObject : public SolarObject {
public:
    PlanetSolarObject(const Data::Planet& planet, std::shared_ptr<const SolarObject> parent,
                      std::shared_ptr<Astronomy::IBodyMath> body, bool isMoon);

    std::string_view TypeIdentifier() const override { return "Planets"; }
    double GetCorrectedAltitude(double jd, const INavigator& navigator) const override;
    double GetRiseSetCorrection(double jd, const INavigator& navigator) const override;
    // Of the centre, lifted as much as the upper edge.
    double GetCenterAltitude(double jd, const INavigator& navigator) const;
    // By the formulas of SolarMagnitude, where these know the body.
    float GetMagnitude(const SkyObject& sun, double jd, const INavigator& navigator) const override;
    // Radians; for Saturn the rings, seen from the centre of the observer's planet.
    double AngularSizeWithRing(double jd, const INavigator& navigator) const;
};

class SunSolarObject : public PlanetSolarObject {
public:
    using PlanetSolarObject::PlanetSolarObject;
};

}  // namespace Tovu::Sky
