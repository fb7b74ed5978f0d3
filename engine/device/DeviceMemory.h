#pragma once

#include <set>
#include <string>
#include <vector>

#include "engine/device/NotificationCenter.h"

namespace Engine {

// What the system of a phone keeps for an application that does not run, in "device-memory.json".
struct DeviceMemory {
    std::set<std::string> granted;  // permissions
    std::set<std::string> refused;  // or put off
    std::vector<ScheduledNotification> waiting;
    std::vector<ScheduledNotification> shown;

    void Load();
    void Save() const;
};

}  // namespace Engine
