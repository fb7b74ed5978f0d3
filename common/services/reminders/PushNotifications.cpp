// The part of NotificationScript that hears from the push services.

#include <nlohmann/json.hpp>

#include "common/foundation/basics/Json.h"
#include "common/foundation/metrics/FirebaseInitializer.h"
#include "common/foundation/startup/Identity.h"
#include "common/services/reminders/NotificationScript.h"
#include "engine/base/Clock.h"
#include "engine/device/DeviceServices.h"
#include "engine/files/Preferences.h"

namespace Tovu {
namespace {

using Engine::DeviceServices;
using Engine::Global;
using Initializer::FirebaseInitializer;

// Stores the whole hours of the topic joined last, so that a later run knows which topic to leave.
constexpr const char* kLastHoursKey = "Tovu.Firebase.Messaging.LastTimeZoneHour.V1";

// The sign stays in the name: 2 gives "TZ2", 0 gives "TZ0" and -5 gives "TZ-5".
std::string TimeZoneTopic(int hours) {
    return "TZ" + std::to_string(hours);
}

// Servers reach all devices of a time zone by its whole hours.
void ManageTimeZoneTopics() {
    auto& preferences = Global<Engine::Preferences>();
    Engine::ServiceKits& kits = Global<DeviceServices>().kits;
    const auto offset = Global<Engine::Clock>().UtcOffset();
    // The cast cuts toward zero, so +5:30 becomes 5 and -3:30 becomes -3.
    const auto hours = static_cast<int>(std::chrono::duration_cast<std::chrono::hours>(offset).count());
    // A stored 0 is a real time zone, so the presence of the key, not its value, tells whether
    // there is an old topic to leave.
    if (preferences.HasKey(kLastHoursKey)) {
        const int before = preferences.GetInt(kLastHoursKey);
        if (before == hours) return;
        kits.UnsubscribeTopic(TimeZoneTopic(before));
    }
    kits.SubscribeTopic(TimeZoneTopic(hours));
    preferences.SetInt(kLastHoursKey, hours);
    preferences.Save();
}

}  // namespace

void NotificationScript::InitPushServices() {
    Engine::ServiceKits& kits = Global<DeviceServices>().kits;
    // Subscribed before the service starts, so that an opening it reports while starting finds a
    // listener. Empty data becomes the JSON text "null", because an empty string is not valid
    // JSON.
    subscriptions_.push_back(kits.SecondPushOpened.Subscribe(
        [this](const std::string& id, const std::string& data) { AcceptPush(id, data.empty() ? "null" : data); }));
    kits.StartSecondPush(OneSignalAppId());

    FirebaseInitializer& initializer = *FirebaseInitializer::Instance();
    // The event may have passed already, so the state is looked at first and the event is awaited
    // only when the dependencies are still unresolved.
    if (initializer.IsDependenciesResolved()) {
        InitTopicPush();
    } else {
        subscriptions_.push_back(initializer.DependenciesResolved.Subscribe([this] { InitTopicPush(); }));
    }
}

void NotificationScript::InitTopicPush() {
    Engine::ServiceKits& kits = Global<DeviceServices>().kits;
    subscriptions_.push_back(kits.PushTokenReceived.Subscribe([this](const std::string&) { ReceiveToken(); }));
    subscriptions_.push_back(kits.PushMessageReceived.Subscribe(
        [this](const Engine::ServiceKits::Message& message) { ReceiveMessage(message); }));
    SetAskedForRegistration();
}

// The token itself is not used; its arrival is the signal to join the topics. This can run more
// than once, and ManageTimeZoneTopics then returns early while the hours are the same.
void NotificationScript::ReceiveToken() {
    Engine::ServiceKits& kits = Global<DeviceServices>().kits;
    kits.SubscribeTopic("All");
    kits.SubscribeTopic("Android");
    ManageTimeZoneTopics();
    UpdateRegisterNotifications();
}

// Flattens the message into one object. Plain entries stay text, while the members of "JSON" and
// "custom" objects are lifted to the top: x = "2" and JSON = {"n":1} give {"x":"2","n":1}.
void NotificationScript::ReceiveMessage(const Engine::ServiceKits::Message& message) {
    std::string id = message.id;
    Json payload = Json::object();
    for (const auto& [key, text] : message.data) {
        if (key != "JSON" && key != "custom") {
            payload[key] = text;
            continue;
        }
        Json members = ParseJson(text);
        if (key == "custom" && members.is_object() && members.contains("a")) {
            // The second service wraps what it sends: "i" is the id that it reports when the person opens it.
            if (const auto inner = members.find("i"); inner != members.end()) {
                // An "i" that is no string empties the id, and the message is then dropped at the
                // end of this method.
                id = inner->is_string() ? inner->get<std::string>() : "";
            }
            members = Json(members["a"]);
        }
        // Members that exist already are overwritten, and JSON that is not an object adds nothing.
        if (members.is_object()) payload.update(members);
    }
    // Set after the loop, so that the visible title, body and badge win over data entries of the
    // same names.
    if (!message.title.empty()) payload["NotificationTitle"] = message.title;
    if (!message.body.empty()) payload["NotificationBody"] = message.body;
    if (!message.badge.empty()) payload["NotificationBadge"] = message.badge;
    if (!id.empty()) AcceptPush(id, JsonText(payload));
}

// The same push may come from both services.
void NotificationScript::AcceptPush(const std::string& id, std::string payload) {
    // Only the latest id is remembered: A, A is delivered once, but A, B, A three times.
    if (id == lastPushId_) return;
    lastPushId_ = id;
    OnRemoteNotificationReceived.Add(NotificationPayload::FromJson(std::move(payload)));
}

}  // namespace Tovu
