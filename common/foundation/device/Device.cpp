/*
 * Derives the drawing quality, the density, the tablet question and a support text from the
 * engine's device facts and screen. The quality is one number, shared by its readers and by a
 * component that averages frame times and moves it up or down, and listeners are told of each
 * change. Until something sets it, 100 is reported. The density and the tablet answer are worked
 * out at the first question and kept.
 */
#include "common/foundation/device/Device.h"

#include <fmt/format.h>

#include <algorithm>

#include "common/foundation/startup/Versions.h"
#include "common/foundation/texts/Localization.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/base/Screen.h"
#include "engine/device/DeviceFacts.h"
#include "engine/device/DeviceServices.h"
#include "engine/host/Host.h"

namespace Tovu {

using Engine::Global;
using Engine::Screen;

int Device::Quality() {
    if (dynamicQuality_ != -1) return dynamicQuality_;
    if (!qualityIsKnown_) {
        // Set before the event, so that a listener that asks for the quality gets 100 and does not
        // raise the event again.
        qualityIsKnown_ = true;
        OnQualityChanged();
    }
    return 100;
}

void Device::SetDynamicQuality(int quality) {
    if (dynamicQuality_ == quality) return;
    dynamicQuality_ = quality;
    OnQualityChanged();
}

float Device::Dpi() {
    if (dpi_ < 0) dpi_ = Global<Screen>().Density();
    return dpi_;
}

bool Device::IsTablet() {
    constexpr float kInches = 4.7f;
    // Below 0 means not yet asked. 1200 pixels at 240 dpi are 5 inches, a tablet; 1080 at 400 are
    // 2.7, none. An unknown density of 0 gives no tablet, and that answer stays even after
    // ResetDpi.
    if (isTablet_ < 0) {
        const Screen& screen = Global<Screen>();
        const auto shortSide = static_cast<float>(std::min(screen.Width(), screen.Height()));
        isTablet_ = Dpi() > 0 && shortSide / Dpi() > kInches;
    }
    return isTablet_ > 0;
}

std::string Device::GetDeviceDescription() {
    const Engine::DeviceFacts& facts = Global<Engine::DeviceServices>().facts;
    const Screen& screen = Global<Screen>();
    const Versions& versions = Global<Versions>();
    const auto yes = [](bool value) { return value ? "Yes" : "No"; };
    const std::string resolution = fmt::format("{}x{}", screen.Width(), screen.Height());

    std::string text;
    const auto add = [&](std::string_view name, const auto& value) { text += fmt::format("{}: {}\n", name, value); };
    add("OS", facts.systemName);
    add("Model", facts.model);
    add("Resolution", resolution);
    add("Display Resolution", resolution);
    add("DPI", screen.Density());
    add("DeviceDPI", Dpi());
    add("Version ", fmt::format("{} {} {}", versions.bundleId, versions.version.ToString(), versions.gitHash));
    add("System Memory Size", facts.systemMemory);
    add("Graphics Memory Size", facts.graphicsMemory);
    add("Graphics Device ID", facts.graphicsDeviceId);
    add("Graphics Device Vendor ID", facts.graphicsVendorId);
    add("Graphics API Version", facts.graphicsVersion);
    add("Graphics ShaderLevel", facts.shaderLevel);
    add("Graphics ComputeShaders", facts.hasComputeShaders ? "True" : "False");
    add("ProcessorType", facts.processor);
    add("ProcessorCount", facts.processorCount);
    add("Accelerometer", yes(facts.hasAccelerometer));
    add("Gyroscope", yes(facts.hasGyroscope));
    add("Location Service", yes(facts.hasLocationService));
    add("Is Tablet", yes(IsTablet()));
    add("Split Mode", "No");
    add("Active Language", Localization::ActiveLanguage());
    add("System Language", Localization::SystemLanguage());
    return text;
}

void DeviceFPSQuality::OnStart() {
    Global<Device>().SetDynamicQuality(6);
}

void DeviceFPSQuality::OnUpdate() {
    Device& device = Global<Device>();
    const double frame = Global<Engine::Clock>().FrameTime();
    const double ratio = previousFrame_ > 0 ? frame / previousFrame_ : 0;
    // Stored before any return, so that the next ratio compares neighbouring frames. A jump from
    // 0.016 to 0.032 gives 2 and the way back 0.5, so both are left out.
    previousFrame_ = frame;
    if (testQuality >= 0) return device.SetDynamicQuality(testQuality);
    // Where fewer frames are asked for, fewer say nothing about the device.
    constexpr int kWholeRate = 60;
    if (Global<Engine::Host>().TargetFrameRate() != kWholeRate) return;
    if (frame <= 0 || frame >= 50 || ratio <= 0.6 || ratio >= 1.6) return;  // a hitch says nothing about the rest
    sum_ += frame;
    ++count_;
    const double fps = count_ / sum_;
    // Twenty frames are needed for a verdict, but five suffice below 5 frames a second: five of
    // 0.25 s give 4, and the quality falls to 0 at once.
    if (count_ < 5 || (count_ < 20 && fps >= 5)) return;

    const int quality = device.DynamicQuality();
    if (fps > 55 && quality < 10) {
        device.SetDynamicQuality(quality + 1);
        Engine::Log::Info(fmt::format("DynamicQuality more = {}", quality + 1));
    } else if (fps < 15 && quality > 0) {
        const int lower = fps < 5 ? 0 : quality - 1;
        device.SetDynamicQuality(lower);
        Engine::Log::Info(fmt::format("DynamicQuality less = {}", lower));
    } else {
        // Sum and count are kept here, so the average covers every counted frame since the last
        // change.
        return;  // measures on
    }
    sum_ = 0;
    count_ = 0;
}

}  // namespace Tovu
