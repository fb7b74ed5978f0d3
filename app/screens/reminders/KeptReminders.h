#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "common/services/reminders/LocalNotification.h"
#include "engine/files/KeptFile.h"

namespace Tovu::Quenvar {

// All reminders in a file of their own: the phone forgets its notifications once they have been shown, a reminder lasts
// until its own moment has passed.
class KeptReminders {
public:
    KeptReminders();

    // Nothing when there is no file yet, or none that can be read.
    std::optional<std::vector<UserInfo>> Read();
    // Whether the last Read told what is there. Otherwise it must not be written over.
    bool IsKnown() const { return file_.IsKnown(); }
    // `failed` is called on another thread.
    void Write(const std::vector<UserInfo>& reminders, std::function<void()> failed) const;

private:
    Engine::KeptFile file_;
};

}  // namespace Tovu::Quenvar
