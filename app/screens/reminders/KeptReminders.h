#pragma once

#include <optional>
#include <vector>

#include "common/services/reminders/LocalNotification.h"

namespace Tovu::Quenvar {

// All reminders in a file of their own. The phone forgets its notifications once they have been shown, and for a moment
// whenever they are scheduled anew; a reminder lasts until its own moment has passed.
struct KeptReminders {
    std::vector<UserInfo> reminders;
    // How long before their moments the phone's notifications come. None while they are being replaced: until that is
    // done, this list alone is right.
    std::optional<int> fireDateMinutes;

    // Nothing when there is no file yet, or a broken one.
    static std::optional<KeptReminders> Read();
    void Write() const;
};

}  // namespace Tovu::Quenvar
