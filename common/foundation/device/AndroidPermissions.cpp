/*
 * Pairs each permission with a request code and the system names it covers, and passes questions
 * about them to the device services. A request's answer is matched by that code and then handed to
 * the dispatcher, which runs the caller's function later.
 */
#include "common/foundation/device/AndroidPermissions.h"

#include "common/foundation/startup/Dispatcher.h"
#include "engine/device/DeviceServices.h"

namespace Tovu::AndroidPermissions {

using Engine::DeviceServices;
using Engine::Global;

const Permission& Camera() {
    static const Permission permission{1, {"android.permission.CAMERA"}};
    return permission;
}

const Permission& FineLocation() {
    static const Permission permission{6, {"android.permission.ACCESS_FINE_LOCATION"}};
    return permission;
}

const Permission& Storage() {
    static const Permission permission{
        10, {"android.permission.READ_EXTERNAL_STORAGE", "android.permission.WRITE_EXTERNAL_STORAGE"}};
    return permission;
}

const Permission& RecordAudio() {
    static const Permission permission{11, {"android.permission.RECORD_AUDIO"}};
    return permission;
}

bool Has(const Permission& permission) {
    return Global<DeviceServices>().permissions.Has(permission.names);
}

void Request(const Permission& permission, std::function<void(Engine::PermissionAnswer)> answer) {
    Global<DeviceServices>().permissions.Request(
        permission.names, permission.code,
        [code = permission.code, answer = std::move(answer)](int answeredCode, Engine::PermissionAnswer result) {
            // The code was captured by value, so the permission need not outlive the request. An
            // answer with code 6 is ignored by a camera request, which waits for 1.
            if (answeredCode == code) Dispatcher::Add([answer, result] { answer(result); });
        });
}

}  // namespace Tovu::AndroidPermissions
