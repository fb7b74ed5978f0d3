/*
 * Stores both coordinates together with the direction computed from them, so the three change as
 * one.
 */
#include "sky/model/objects/StaticObject.h"

#include "sky/model/objects/SkyUtils.h"

namespace Tovu::Sky {

void StaticObject::SetRaDec(float ra, float dec) {
    ra_ = ra;
    dec_ = dec;
    direction_ = SkyUtils::RaDecToWorld(ra, dec);
}

}  // namespace Tovu::Sky
