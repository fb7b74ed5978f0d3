#pragma once

#include "app/compass/sphere/ColorizedLineMesh.h"
#include "app/core/calculators/PositionDataCalculator.h"

namespace Tovu::Quenvar {

// A line on the ground from the observer towards an object of the sky, or the shadow that the object casts. Its mesh
// runs from the centre to the north.
class DynamicLine : public ColorizedLineMesh {
public:
    void Init(const BasicPositionDataCalculator& calculator, bool isShadow, const SkyParams& skyParams);
    void SetParams(const SkyParams& skyParams);

private:
    const BasicPositionDataCalculator* calculator_ = nullptr;
    bool isShadow_ = false;
};

}  // namespace Tovu::Quenvar
