#pragma once

#include "common/screens/alerts/AlertManager.h"

namespace Tovu::Interface {

// Shows the alerts of all pages, before everything else.
Alerts::AlertManager& PageAlerts(const Engine::SceneObject& page);

}  // namespace Tovu::Interface
