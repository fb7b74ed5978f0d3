/*
 * Flattens the JSON of a notification into texts and queues payloads until a handler exists. Both
 * a new payload and a new handler trigger a delivery.
 */
#include "common/services/reminders/NotificationPayload.h"

#include <nlohmann/json.hpp>

#include "common/foundation/basics/Json.h"

namespace Tovu {

NotificationPayload NotificationPayload::FromJson(std::string text) {
    NotificationPayload payload{std::move(text), std::nullopt};
    const Json json = ParseJson(payload.json);
    // The original text is kept even when it is no object; only the dictionary stays unset.
    if (!json.is_object()) return payload;
    payload.dict.emplace();
    for (const auto& [key, value] : json.items()) {
        if (value.is_null()) continue;
        // Strings go in without quotes, 5 becomes "5", and true becomes "True" instead of JSON's
        // "true".
        std::string plain = value.is_string() ? value.get<std::string>() : JsonText(value);
        if (value.is_boolean()) plain = value.get<bool>() ? "True" : "False";
        payload.dict->insert_or_assign(key, std::move(plain));
    }
    return payload;
}

std::string ToJson(const UserInfo& userInfo) {
    return JsonText(Json(userInfo));
}

Engine::Subscription NotificationInbox::Subscribe(Handler handler) {
    Engine::Subscription token = received_.Subscribe(std::move(handler));
    // The handler may run in here, before the caller holds the token.
    Deliver();
    return token;
}

void NotificationInbox::Add(NotificationPayload payload) {
    waiting_.push_back(std::move(payload));
    Deliver();
}

void NotificationInbox::Deliver() {
    if (received_.Empty() || waiting_.empty()) return;
    const NotificationPayload payload = std::move(waiting_.front());
    // Removed before the handlers run, so a handler that adds or subscribes does not get the same
    // payload again.
    waiting_.pop_front();
    received_(payload);
}

}  // namespace Tovu
