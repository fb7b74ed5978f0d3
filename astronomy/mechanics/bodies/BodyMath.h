#pragma once

#include <memory>

#include "astronomy/Astronomy.h"
#include "astronomy/mechanics/bodies/BaseBodyMath.h"

namespace Tovu::Astronomy {

// A body from an orbit theory, a rotation model (or none) and the frames in which the two are given. With a parent in
// place of a frame, that frame is the parent's equator of date.
class BodyMath : public BaseBodyMath {
public:
    using OrbitPtr = std::shared_ptr<Planets::Theory::Orbit>;
    using RotationPtr = std::shared_ptr<const Planets::Theory::RotationModel>;
    using FramePtr = std::shared_ptr<const ReferenceFrame>;
    using BodyPtr = std::shared_ptr<const IBodyMath>;

    BodyMath(OrbitPtr orbit, RotationPtr rotation, FramePtr bodyFrame, FramePtr orbitFrame);
    BodyMath(OrbitPtr orbit, RotationPtr rotation, FramePtr bodyFrame, BodyPtr parent);
    BodyMath(OrbitPtr orbit, RotationPtr rotation, BodyPtr parent);

    MathLib::Vector3D GetPosition(double jd) const override;

    // From what an orbit theory answers, in its frame, to what a body does.
    static MathLib::Vector3D ToScene(const MathLib::Vector3D& kilometres, const ReferenceFrame& frame, double jd);

    // The equator and the ecliptic of J2000.
    static const FramePtr& EquatorFrame();
    static const FramePtr& EclipticFrame();

private:
    OrbitPtr orbit_;
    FramePtr orbitFrame_;
};

}  // namespace Tovu::Astronomy
