/*
 * Converts scheduled reminders to a JSON array and back. Each entry is checked by itself on
 * reading, so one broken entry costs only itself. The user info travels as a JSON text inside the
 * JSON and is unpacked by NotificationPayload.
 */
#include "common/services/reminders/LocalNotification.h"

#include <nlohmann/json.hpp>

#include "common/foundation/basics/Json.h"
#include "common/foundation/basics/Ticks.h"
#include "common/services/reminders/NotificationPayload.h"
#include "engine/base/Log.h"

namespace Tovu {
namespace {

// A member of another type counts as missing: get_ptr returns null for it, and the fallback is
// used instead of an exception.
template <class T>
T Read(const Json& json, const char* key, T fallback) {
    const auto found = json.find(key);
    if (found == json.end()) return fallback;
    const T* value = found->template get_ptr<const T*>();
    return value ? *value : fallback;
}

std::optional<LocalNotification> Parse(const Json& json) {
    if (!json.is_object()) return std::nullopt;
    const auto id = json.find("id");
    const auto ticks = json.find("fireDateTicks");
    const std::string body = Read(json, "alertBody", std::string());
    // Id, moment and text are required, the rest is optional. The checks against end() must come
    // before the iterators are used. A number with a fraction part, such as 12.0, is no integer
    // here and rejects the entry.
    if (id == json.end() || !id->is_number_integer() || ticks == json.end() || !ticks->is_number_integer() ||
        body.empty()) {
        return std::nullopt;
    }
    const auto fireDate = FromTicks(ticks->get<std::int64_t>());
    if (!fireDate) {
        Engine::Log::Error("LocalNotification.Parse: no date has " + JsonText(*ticks) + " ticks");
        return std::nullopt;
    }
    // A user info that does not parse to an object becomes an empty map; the reminder itself is
    // kept.
    return LocalNotification{
        static_cast<int>(id->get<std::int64_t>()), *fireDate, body, Read(json, "title", std::string()),
        NotificationPayload::FromJson(Read(json, "userInfoJson", std::string())).dict.value_or(UserInfo())};
}

}  // namespace

std::string WriteLocalNotifications(const std::map<int, LocalNotification>& notifications) {
    Json list = Json::array();
    for (const auto& [id, notification] : notifications) {
        // The id comes from the key of the map, not from the notification, so the two have to
        // agree.
        list.push_back({{"id", id},
                        {"fireDateTicks", ToTicks(notification.fireDate)},
                        {"alertBody", notification.alertBody},
                        {"title", notification.title},
                        {"userInfoJson", ToJson(notification.userInfo)}});
    }
    return JsonText(list);
}

std::map<int, LocalNotification> ReadLocalNotifications(std::string_view text) {
    std::map<int, LocalNotification> notifications;
    const Json list = ParseJson(text);
    // A text that holds no array gives an empty map, the same as an empty array does.
    if (!list.is_array()) return notifications;
    for (const Json& entry : list) {
        // When two entries have the same id, the later one wins.
        if (auto notification = Parse(entry)) notifications.insert_or_assign(notification->id, *notification);
    }
    return notifications;
}

}  // namespace Tovu
