#pragma once

#include "common/foundation/startup/ServiceInitializer.h"

// Services that only set something up when they start.
namespace Tovu::Initializer {

// Measures the screen anew whenever the option "custom_dpi" arrives.
class DeviceDPIUpdater : public Service {
public:
    DeviceDPIUpdater();

private:
    Engine::Subscription subscription_;
};

// Lets the picture turn with the device, unless the person has turned that off for the whole phone.
class AutoRotationInitializer : public Service {
public:
    AutoRotationInitializer();
};

// Tells the social network when the application comes to the front.
class FacebookInitializer : public Engine::Component {
public:
    void OnCreate() override;
    void OnPause(bool paused) override;
};

}  // namespace Tovu::Initializer
