#pragma once

#include "common/foundation/device/Device.h"
#include "engine/base/Global.h"

// How much of a nebula's volume the device can draw.
namespace Tovu::Sky::TomographyAvailability {

inline bool SupportTomography() {
    return Engine::Global<Device>().Quality() > 1;
}
inline bool SupportFullTomographyGrid() {
    return Engine::Global<Device>().Quality() > 2;
}
inline bool SupportFullTomographyTexture() {
    return Engine::Global<Device>().Quality() > 2;
}

}  // namespace Tovu::Sky::TomographyAvailability
