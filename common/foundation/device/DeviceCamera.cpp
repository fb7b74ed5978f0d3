/*
 * Answers questions about cameras through the permission helpers and the device's camera list,
 * keeping nothing itself.
 */
#include "common/foundation/device/DeviceCamera.h"

#include "common/foundation/device/AndroidPermissions.h"
#include "engine/device/Cameras.h"
#include "engine/device/DeviceServices.h"

namespace Tovu {

bool DeviceCamera::IsAuthorizationGranted() const {
    return AndroidPermissions::Has(AndroidPermissions::Camera());
}

void DeviceCamera::RequestAuthorization(std::function<void(bool granted)> completion) {
    AndroidPermissions::Request(AndroidPermissions::Camera(),
                                [completion = std::move(completion)](Engine::PermissionAnswer answer) {
                                    // An empty completion is allowed: the question is still put to
                                    // the person. Any answer but Granted counts as a refusal.
                                    if (completion) completion(answer == Engine::PermissionAnswer::Granted);
                                });
}

float DeviceCamera::FieldOfView(std::string_view cameraName) const {
    for (const auto& camera : Engine::Global<Engine::DeviceServices>().cameras.List()) {
        // The first camera with exactly this name wins.
        if (camera.name == cameraName) return camera.fieldOfView;
    }
    return 0;
}

}  // namespace Tovu
