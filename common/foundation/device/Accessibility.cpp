/*
 * Keeps the system's font scale as it was at creation and compares it again whenever the
 * application returns from a pause; the new value is stored before the event, so listeners already
 * read it.
 */
#include "common/foundation/device/Accessibility.h"

#include "engine/base/Global.h"
#include "engine/device/DeviceFacts.h"
#include "engine/device/DeviceServices.h"
#include "engine/device/SystemActions.h"

namespace Tovu {

using Engine::DeviceServices;
using Engine::Global;

void Accessibility::OnCreate() {
    multiplier_ = Global<DeviceServices>().facts.fontScale;
}

void Accessibility::OnPause(bool paused) {
    const float now = Global<DeviceServices>().facts.fontScale;
    if (paused || now == multiplier_) return;
    multiplier_ = now;
    PreferredContentSizeChanged();
}

void Feedback() {
    Global<DeviceServices>().system.Vibrate();
}

}  // namespace Tovu
