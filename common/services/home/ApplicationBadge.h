#pragma once

// The number on the application's icon. Android has none of its own: both say so in the log.
namespace Tovu::ApplicationBadge {

int GetApplicationBadgeNumber();
void SetApplicationBadgeNumber(int number);

}  // namespace Tovu::ApplicationBadge
