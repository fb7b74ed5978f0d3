#pragma once

#include <deque>
#include <optional>
#include <string>
#include <string_view>

#include "common/services/reminders/LocalNotification.h"
#include "engine/base/Event.h"

namespace Tovu {

// What a notification carries: a JSON text, and its members as texts when it is an object; a member that is an object
// or a list stays JSON.
struct NotificationPayload {
    std::string json;
    std::optional<UserInfo> dict;

    static NotificationPayload FromJson(std::string json);
};

std::string ToJson(const UserInfo& userInfo);

// Keeps what arrives until somebody listens. Each arrival and each new listener hands over one, the oldest.
class NotificationInbox {
public:
    using Handler = std::function<void(const NotificationPayload&)>;

    [[nodiscard]] Engine::Subscription Subscribe(Handler handler);
    void Add(NotificationPayload payload);

private:
    void Deliver();

    Engine::Event<const NotificationPayload&> received_;
    std::deque<NotificationPayload> waiting_;
};

}  // namespace Tovu
