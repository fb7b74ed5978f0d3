#pragma once

#include "engine/base/Log.h"

// The number on the application's icon. Android has none of its own: both say so in the log.
namespace Tovu::ApplicationBadge {

inline int GetApplicationBadgeNumber() {
    Engine::Log::Error("ApplicationBadge.GetApplicationBadgeNumber: Not implemented");
    return 0;
}
inline void SetApplicationBadgeNumber(int) {
    Engine::Log::Error("ApplicationBadge.SetApplicationBadgeNumber: Not implemented");
}

}  // namespace Tovu::ApplicationBadge
