#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Clock.h"

namespace Tovu {

using UserInfo = std::map<std::string, std::string>;

// A reminder that the system shows at its moment, also when the application does not run.
struct LocalNotification {
    int id = 0;  // below 1: not scheduled yet
    Engine::Clock::TimePoint fireDate;
    std::string alertBody;
    std::string title;
    UserInfo userInfo;  // comes back when the person opens the application with it

    friend bool operator==(const LocalNotification&, const LocalNotification&) = default;
};

// The file that keeps them. What cannot be read is left out.
std::string WriteLocalNotifications(const std::map<int, LocalNotification>& notifications);
std::map<int, LocalNotification> ReadLocalNotifications(std::string_view text);

}  // namespace Tovu
