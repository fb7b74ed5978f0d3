/*
 * Turns the coordinates into a direction once, when they are set, so both always change together.
 */
#include "sky/model/fixed/StaticObject.h"

#include "sky/model/frames/SkyUtils.h"

namespace Tovu::Sky {

void StaticObject::SetRaDec(float ra, float dec) {
    ra_ = ra;
    dec_ = dec;
    direction_ = SkyUtils::RaDecToWorld(ra, dec);
}

}  // namespace Tovu::Sky
