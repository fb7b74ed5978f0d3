#pragma once

#include <memory>

#include "astronomy/mechanics/bodies/BaseBodyMath.h"

namespace Tovu::Astronomy {

// A point that its parent carries round: a lander.
class StationaryBodyMath : public BaseBodyMath {
public:
    // Degrees north and east; the altitude counts from the parent's centre, in Earth radii.
    StationaryBodyMath(std::shared_ptr<const IBodyMath> parent, double latitude, double longitude, double altitude);

    double Latitude() const { return latitude_; }
    double Longitude() const { return longitude_; }

    MathLib::Vector3D GetPosition(double jd) const override;
    // Upright: the body's own y points away from the parent.
    bool HasRotation() const override { return true; }
    MathLib::QuaternionD GetEquatorOrientation(double jd) const override;

private:
    std::shared_ptr<const IBodyMath> parent_;
    double latitude_;
    double longitude_;
    MathLib::Vector3D onParent_;
};

}  // namespace Tovu::Astronomy
