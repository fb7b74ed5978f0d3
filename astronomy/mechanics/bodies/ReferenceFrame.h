#pragma once

#include <memory>
#include <optional>

#include "astronomy/Astronomy.h"
#include "astronomy/mechanics/rotation/EarthRotation.h"
#include "mathlib/QuaternionD.h"

namespace Tovu::Astronomy {

// The plane in which an orbit or a rotation is given.
class ReferenceFrame {
public:
    virtual ~ReferenceFrame() = default;
    // From the ecliptic of J2000 to the frame, in orbit axes.
    virtual MathLib::QuaternionD GetOrientation(double tdb) const = 0;
};

class J2000EclipticFrame : public ReferenceFrame {
public:
    MathLib::QuaternionD GetOrientation(double) const override { return {}; }
};

class J2000EquatorFrame : public ReferenceFrame {
public:
    MathLib::QuaternionD GetOrientation(double tdb) const override;
};

// The ecliptic and the equinox of the asked date.
class DateEclipticFrame : public ReferenceFrame {
public:
    MathLib::QuaternionD GetOrientation(double tdb) const override;

private:
    Planets::Theory::SEarthRotationModel earth_;
};

// The equator of a body: of the asked date, or frozen at one epoch.
class BodyMeanEquatorFrame : public ReferenceFrame {
public:
    explicit BodyMeanEquatorFrame(std::shared_ptr<const IBodyMath> equatorObject,
                                  std::optional<double> freezeEpoch = {});
    MathLib::QuaternionD GetOrientation(double tdb) const override;

private:
    std::shared_ptr<const IBodyMath> equatorObject_;
    std::optional<double> freezeEpoch_;
};

}  // namespace Tovu::Astronomy
