#pragma once

#include "engine/base/Global.h"
#include "engine/device/DeviceFacts.h"
#include "engine/device/DeviceServices.h"

// Patterns of dates and times, by the clock that the person has chosen on the device.
namespace Tovu::Quenvar::UI::TimeFormat {

inline bool Is12Hours() {
    return !Engine::Global<Engine::DeviceServices>().facts.uses24HourClock;
}

inline const char* FullDateTime() {
    return Is12Hours() ? "yyyy ddd dd MMM %h:mm tt" : "yyyy ddd dd MMM %H:mm";
}

}  // namespace Tovu::Quenvar::UI::TimeFormat
