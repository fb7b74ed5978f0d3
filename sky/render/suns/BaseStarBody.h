#pragma once

#include "sky/model/fixed/StarAppearance.h"
#include "sky/render/surfaces/SolarBody.h"

namespace Tovu::Sky {

// How bright a star's surface is in each colour, more than 1 where it glows, and the colours of what surrounds it.
struct StarColors {
    Engine::Vector3 detailColor;
    Engine::Vector3 detail2Color;
    Engine::Vector3 activityColor;
    Engine::Color coronaColor;
    Engine::Color prominenceColor;

    // Those of M for a type that is not listed.
    static const StarColors& Of(SkyUtils::SpectralType type);
};

// A star with its surface "Sun2", the corona "Corona" and the prominences "Prominences". Its colours come from its
// spectral type, not from the style.
class BaseStarBody : public SolarBody {
public:
    SkyUtils::SpectralType spectralType = SkyUtils::SpectralType::G;

    void Init(const SolarObject& object, const ITimeData& time, const std::string& tag) override;
    void SetSpectralType(SkyUtils::SpectralType type);
    const StarColors& Colors() const { return StarColors::Of(spectralType); }

protected:
    void ColorModeChanged() override {}
};

}  // namespace Tovu::Sky
