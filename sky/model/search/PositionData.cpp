/*
 * Samples an object at one moment and gathers its position, altitudes and azimuth into one record.
 */
#include "sky/model/search/PositionData.h"

#include "sky/model/bodies/PlanetSolarObject.h"

namespace Tovu::Sky {

MathLib::Vector3D PositionData::GetPosition(const SkyObject& object, double jd, const INavigator& navigator) {
    return object.GetPosition(jd, navigator.Center(jd));
}

PositionData PositionData::GetPositionData(const SkyObject& object, double jd, const INavigator& navigator) {
    // The braces fill the first three fields in the order of their declaration.
    PositionData data{jd, GetPosition(object, jd, navigator), object.GetAltitude(jd, navigator)};
    const auto* planet = dynamic_cast<const PlanetSolarObject*>(&object);
    // Objects of other types simply repeat the plain altitude.
    data.CorrectedAltitude = planet ? planet->GetCenterAltitude(jd, navigator) : data.Altitude;
    data.Azimuth = object.GetAzimuth(jd, navigator);
    return data;
}

}  // namespace Tovu::Sky
