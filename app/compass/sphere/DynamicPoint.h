#pragma once

#include <vector>

#include "app/compass/sphere/Caption.h"
#include "app/compass/sphere/SkyDirection.h"
#include "app/core/providers/SkyDataProvider.h"

namespace Tovu::Quenvar {

// A point of the sky, where an object stands at some moment. Without a calculator it stays where its owner puts it.
class DynamicPoint : public Engine::Component {
public:
    Engine::Ref<Caption> caption;  // may be none

    // A projection lies on the horizon under its object.
    void Init(const BasicPositionDataCalculator& calculator, bool isProjection, const SkyParams& skyParams);
    void Init(const SkyDataProvider& provider, const BasicPositionDataCalculator& calculator, bool isProjection);
    void SetParams(const SkyParams& skyParams);
    bool IsProjection() const { return isProjection_; }

    // Moves to a date and shows its time beside the point; 0 hides both.
    void SetToJD(const SkyDataProvider& provider, double jd);
    // To the moment of the shown day when the object comes nearest to a direction.
    void SetToNearest(const SkyDataProvider& provider, const AzimuthAltitude& direction);
    // To the first moment of the shown day when the object stands at an azimuth.
    void SetToAzimuth(const SkyDataProvider& provider, float azimuth);

    void SetAlpha(float value);

private:
    // Where the object stands at a date of the sampled day.
    MathLib::Vector3D Passes(double jd) const;

    const BasicPositionDataCalculator* calculator_ = nullptr;
    bool isProjection_ = false;
    // Sliding asks for hundreds of places in each frame. These are known once a day, and enough for all others.
    SkyParams sampledDay_;
    std::vector<MathLib::Vector3D> samples_;
};

}  // namespace Tovu::Quenvar
