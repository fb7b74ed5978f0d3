#pragma once

#include <string>

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

namespace Tovu {

// What follows from the facts of the device: Global<Device>(). The facts themselves are in Engine::DeviceServices.
class Device {
public:
    // How much detail the device can draw: 100 without limits, 0 to 10 under the control of the frame rate.
    int Quality();
    // -1 while nobody set it.
    int DynamicQuality() const { return dynamicQuality_; }
    void SetDynamicQuality(int quality);
    Engine::Event<> OnQualityChanged;

    // Dots per inch, 0 where nobody knows. Kept until it is reset.
    float Dpi();
    void ResetDpi() { dpi_ = -1; }
    // By the shorter side of the screen at the first question.
    bool IsTablet();

    // The facts that a mail to the support carries, one a line.
    std::string GetDeviceDescription();

private:
    int dynamicQuality_ = -1;
    bool qualityIsKnown_ = false;
    float dpi_ = -1;
    int isTablet_ = -1;
};

// Lowers the quality while frames take too long, and raises it while they are quick.
class DeviceFPSQuality : public Engine::Component {
public:
    // Pins the quality when it is 0 or more.
    int testQuality = -1;

    void OnStart() override;
    void OnUpdate() override;

private:
    double previousFrame_ = 0;
    double sum_ = 0;
    int count_ = 0;
};

}  // namespace Tovu
