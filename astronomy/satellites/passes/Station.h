#pragma once

#include <stdexcept>
#include <vector>

#include "astronomy/satellites/elements/Coordinates.h"

namespace Tovu::Astronomy::Satellites {

// What hides a part of the sky: a wall, a mountain, the haze. Degrees.
class HorizonMask {
public:
    // From one azimuth on to a larger one, up to an elevation. Throws std::out_of_range for anything else.
    HorizonMask(double lowAzimuth, double highAzimuth, double elevation);

    // A direction in radians. The bounds belong to it.
    bool IsMasked(double azimuth, double elevation) const;

private:
    double lowAzimuth_;
    double highAzimuth_;
    double elevation_;
};

// An observer whose horizon is not free.
class Station : public Site {
public:
    using Site::Site;

    std::vector<HorizonMask> HorizonMasks;

    bool IsVisible(double azimuth, double elevation) const;
};

}  // namespace Tovu::Astronomy::Satellites
