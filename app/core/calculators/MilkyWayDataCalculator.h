#pragma once

#include <memory>
#include <vector>

#include "app/core/calculators/PositionDataCalculator.h"
#include "engine/math/Quaternion.h"
#include "sky/model/bodies/PlanetSolarObject.h"
#include "sky/model/fixed/MilkyWayObject.h"

namespace Tovu::Quenvar {

// When the core of the Milky Way can be photographed: it is up, and the night is dark. The Moon does not count.
class BasicMilkyWayDataCalculator : public BasicPositionDataCalculator {
public:
    BasicMilkyWayDataCalculator();

    struct VisibilityPart {
        double begin;
        double end;
    };
    // In order, from the evening before a day to the morning after it.
    virtual std::vector<VisibilityPart> VisibilityParts(const SkyParams& day) const;
    // The longest of them, which may belong to the night before: `MaxAltitude` is its middle. All are 0 when there is
    // none.
    virtual RiseSetData Visibility(const SkyParams& day) const;
    std::vector<RiseSetData> Visibility(const SkyParams& param, double period) const;
    // Of the night that follows the day: in spring the core rises on the next date only.
    RiseSetData NightVisibility(const SkyParams& day) const;
    bool Visible(const SkyParams& param) const;

    // From the axes of the galaxy to the observer's.
    Engine::Quaternion PlaneRotation(const SkyParams& param) const;

private:
    explicit BasicMilkyWayDataCalculator(std::shared_ptr<const Sky::MilkyWayObject> core);
    std::vector<VisibilityPart> Appearances(const SkyParams& day) const;
    std::vector<VisibilityPart> Nights(const SkyParams& day) const;

    const Sky::MilkyWayObject& core_;
    std::shared_ptr<const Sky::SunSolarObject> sun_;
};

}  // namespace Tovu::Quenvar
