/*
 * Builds the Sun, planets and moons from their records, and fits altitude, brightness and size to
 * how they are seen. The altitude methods differ only in which parts of the UpperLimb result they
 * add up. Brightness comes from SolarMagnitude, or from the base class where that has no answer.
 */
#include "sky/model/bodies/PlanetSolarObject.h"

#include <cmath>
#include <utility>

#include "sky/model/bodies/SolarMagnitude.h"

namespace Tovu::Sky {

PlanetSolarObject::PlanetSolarObject(const Data::Planet& planet, std::shared_ptr<const SolarObject> parent,
                                     std::shared_ptr<Astronomy::IBodyMath> body, bool isMoon)
    : SolarObject(planet.Id, SkyObjectType::Planet, planet.Name,
                  SolarOrbit(planet.Name, std::move(parent), std::move(body), false, 1), planet.Radius, isMoon) {
    IsSelectable = planet.Selectable;
    HasMissions = planet.HasMissions;
    // An empty HasModel means no model at all, false the default one and true a custom one.
    ObjectModelType = !planet.HasModel ? ModelType::None : *planet.HasModel ? ModelType::Custom : ModelType::Default;
    Albedo = planet.Albedo;
}

double PlanetSolarObject::GetCorrectedAltitude(double jd, const INavigator& navigator) const {
    const Limb limb = UpperLimb(jd, navigator);
    return limb.altitude + limb.semiDiameter + limb.refraction;
}

double PlanetSolarObject::GetRiseSetCorrection(double jd, const INavigator& navigator) const {
    const Limb limb = UpperLimb(jd, navigator);
    // With 16 arc minutes of half width and 34 of refraction, the centre of a rising body is still
    // 50 below the horizon.
    return limb.semiDiameter + limb.refraction;
}

double PlanetSolarObject::GetCenterAltitude(double jd, const INavigator& navigator) const {
    const Limb limb = UpperLimb(jd, navigator);
    return limb.altitude + limb.refraction;
}

float PlanetSolarObject::GetMagnitude(const SkyObject& sun, double jd, const INavigator& navigator) const {
    const auto magnitude = SolarMagnitude::PlanetApparentMagnitude(*this, sun, jd, navigator);
    return magnitude ? static_cast<float>(*magnitude) : SolarObject::GetMagnitude(sun, jd, navigator);
}

double PlanetSolarObject::AngularSizeWithRing(double jd, const INavigator& navigator) const {
    constexpr double rings = 22.03578716057134;  // Earth radii from the middle to the edge
    if (name != "Saturn") return AngularSize(jd, navigator);
    // At 10 AU, some 234,500 Earth radii, the rings span about 0.00019 radians, or 39 arc seconds.
    return 2 * std::atan2(rings, GetPosition(jd, navigator).Magnitude());
}

}  // namespace Tovu::Sky
