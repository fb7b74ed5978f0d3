#pragma once

#include "mathlib/Vector3D.h"
#include "sky/Sky.h"
#include "sky/model/search/SkyParams.h"

namespace Tovu::Sky {

// Where an object stands for an observer.
struct PositionData {
    double Jd = 0;
    // Earth radii from the centre of the observer's planet.
    MathLib::Vector3D Position;
    // Degrees: of the centre, the same as the air lifts it, and from north by east, below 360. Only bodies of the solar
    // system are lifted.
    double Altitude = 0;
    double CorrectedAltitude = 0;
    double Azimuth = 0;

    static MathLib::Vector3D GetPosition(const SkyObject& object, double jd, const INavigator& navigator);
    static PositionData GetPositionData(const SkyObject& object, double jd, const INavigator& navigator);
    // The navigator stands at the parameters' place.
    static PositionData GetPositionData(const SkyObject& object, const SkyParams& param, const INavigator& navigator) {
        return GetPositionData(object, param.Jd, navigator);
    }
};

}  // namespace Tovu::Sky
