/*
 * Works out the insets in two steps: first what the device needs, from a table of models, the
 * reported safe area or an assumed status bar, then a reduction to what the design keeps free.
 * Both depend on whether the screen is taller than wide; a square one counts as landscape.
 */
#include "common/foundation/device/SafeZones.h"

#include <cmath>
#include <optional>

#include "common/foundation/device/PixelScale.h"
#include "engine/base/Global.h"
#include "engine/device/DeviceFacts.h"
#include "engine/device/DeviceServices.h"

namespace Tovu {
namespace {

using Engine::Global;
using Engine::Insets;

// Models that report a safe area without their notch.
std::optional<float> UnreportedNotch() {
    const std::string& model = Global<Engine::DeviceServices>().facts.model;
    if (model == "Xiaomi Redmi Note 6 Pro") return 79.f;
    if (model == "HUAWEI JSN-L21") return 85.f;
    return std::nullopt;
}

Insets NativeInsets(const Engine::Screen& screen, bool portrait) {
    const Engine::Rect area = screen.SafeArea();
    const auto width = static_cast<float>(screen.Width());
    const auto height = static_cast<float>(screen.Height());
    if (const auto notch = UnreportedNotch()) {
        return {.top = portrait ? *notch : 0,
                .right = portrait ? 0 : *notch,
                .bottom = area.y,
                .left = portrait ? 0 : *notch};
    }
    // The area is measured from the lower left corner, so its y is the bottom inset and the top
    // one is what remains above it.
    const Insets reported{.top = height - area.Top(), .right = width - area.Right(), .bottom = area.y, .left = area.x};
    if (reported != Insets()) return reported;
    // The status bar lies over the whole screen.
    const float bar = 20 * PixelScale(1);
    return {.top = bar, .right = portrait ? 0 : bar, .bottom = 0, .left = portrait ? 0 : bar};
}

}  // namespace

Insets GetInterfaceSafeZoneInsets() {
    const auto& screen = Global<Engine::Screen>();
    const bool portrait = screen.Width() < screen.Height();
    const Insets native = NativeInsets(screen, portrait);
    // The design goes closer to the edges than a device with a notch asks for.
    const Insets factor = portrait ? Insets{.top = 36 / 44.f, .right = 0, .bottom = 28 / 34.f, .left = 0}
                                   : Insets{.top = 0, .right = 36 / 44.f, .bottom = 1, .left = 36 / 44.f};
    // Rounds down: a notch of 79 pixels in portrait gives 79 * 36 / 44 = 64.6, so 64. Portrait
    // drops the sides, landscape the top.
    return {std::floor(native.top * factor.top), std::floor(native.right * factor.right),
            std::floor(native.bottom * factor.bottom), std::floor(native.left * factor.left)};
}

}  // namespace Tovu
