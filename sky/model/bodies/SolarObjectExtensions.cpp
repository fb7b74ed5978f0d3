/*
 * Gives two verdicts on a solar body from its type and id. The host is asked first for the
 * smallest size, and the rule here holds only when it has no answer.
 */
#include "sky/model/bodies/SolarObjectExtensions.h"

#include "common/foundation/device/PixelScale.h"
#include "sky/model/bodies/PlanetSolarObject.h"
#include "sky/model/frames/SkyHost.h"

namespace Tovu::Sky::SolarObjectExtensions {

float MinAllowablePixelSize(const SolarObject& body) {
    if (const auto size = SkyHost::Ask(&SkyHost::GetMinAllowablePixelSize, body)) return *size;
    constexpr int bigScale = 1;
    float points = 4;
    if (body.type() == SkyObjectType::Mission || body.type() == SkyObjectType::Satellite) points = 8;
    // Tested last, so 10 points replace the 4 or 8 chosen above.
    if (dynamic_cast<const PlanetSolarObject*>(&body) && body.IsSelectable) points = 10;
    return points * NotRoundedPixelScale(bigScale);
}

bool IsClassicSolarObject(const SolarObject& body) {
    return body.id < 9;
}

}  // namespace Tovu::Sky::SolarObjectExtensions
