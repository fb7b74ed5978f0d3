#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/device/Permissions.h"

// What the person allows the application.
namespace Tovu::AndroidPermissions {

struct Permission {
    int code;
    std::vector<std::string> names;
};

const Permission& Camera();
const Permission& FineLocation();
const Permission& Storage();
const Permission& RecordAudio();

bool Has(const Permission& permission);
// Asks the person. The answer comes on the main thread in a later frame, to the one who asked and to nobody else.
void Request(const Permission& permission, std::function<void(Engine::PermissionAnswer)> answer);

}  // namespace Tovu::AndroidPermissions
