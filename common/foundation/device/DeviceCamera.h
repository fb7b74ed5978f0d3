#pragma once

#include <functional>
#include <string_view>

#include "common/foundation/startup/ServiceInitializer.h"

namespace Tovu {

// Access to the device's cameras; a service of the locator.
class DeviceCamera : public Initializer::Service {
public:
    bool IsAuthorizationGranted() const;
    // Asks the person; every completion is called, in a later frame.
    void RequestAuthorization(std::function<void(bool granted)> completion);
    // Degrees along the longer side; 0 for a camera that the device does not have.
    float FieldOfView(std::string_view cameraName) const;
};

}  // namespace Tovu
