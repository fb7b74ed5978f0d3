/*
 * Both calls only write an error to the log: reading then answers 0, and a number to set is
 * dropped.
 */
#include "common/services/home/ApplicationBadge.h"

#include "engine/base/Log.h"

namespace Tovu::ApplicationBadge {

int GetApplicationBadgeNumber() {
    Engine::Log::Error("ApplicationBadge.GetApplicationBadgeNumber: Not implemented");
    return 0;
}

void SetApplicationBadgeNumber(int) {
    Engine::Log::Error("ApplicationBadge.SetApplicationBadgeNumber: Not implemented");
}

}  // namespace Tovu::ApplicationBadge
