/*
 * Keeps a stored list of scheduled reminders in step with what the phone holds, and passes taps on
 * to listeners. At creation the stored list is compared with the phone's, and later changes go to
 * the phone first and then to the file. The state of the system's switch is cached and refreshed
 * on pause and resume. Taps are not pushed: they are polled at registration, on resume and for a
 * while after an arrival.
 */
#include "common/services/reminders/NotificationScript.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "common/foundation/basics/Extensions.h"
#include "common/foundation/basics/Json.h"
#include "engine/base/Clock.h"
#include "engine/device/DeviceFacts.h"
#include "engine/device/DeviceServices.h"
#include "engine/device/NotificationCenter.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "engine/files/Preferences.h"

namespace Tovu {
namespace {

using Engine::DeviceServices;
using Engine::Global;
using Engine::Preferences;
using Engine::Files::Join;

constexpr const char* kLastIdKey = "NotificationScript.LocalNotificationId";
constexpr int kIds = 1000000000;

std::string FilePath() {
    return Join(Global<Engine::Folders>().Persistent(), "local_notifications.json");
}

int NextLocalNotificationId() {
    auto& preferences = Global<Preferences>();
    // Ids count up from the stored one and wrap: 999999999 is followed by 0.
    const int id = (preferences.GetInt(kLastIdKey) + 1) % kIds;
    preferences.SetInt(kLastIdKey, id);
    preferences.Save();
    return id;
}

// Systems up to API level 18 have no such switch.
bool AreEnabled() {
    const DeviceServices& services = Global<DeviceServices>();
    return services.facts.apiLevel <= 18 || services.notifications.AreEnabled();
}

}  // namespace

// A stored text is accepted only when it parses to a JSON array.
NotificationScript::NotificationScript()
    : file_(FilePath(), [](std::string_view text) { return ParseJson(text).is_array(); }) {}

void NotificationScript::OnCreate() {
    MatchSchedule();
    if (IsRegisteredNotifications()) RegisterForNotifications();
}

void NotificationScript::RegisterForNotifications() {
    if (isRegisterFunctionCalled_) return;
    isRegisterFunctionCalled_ = true;
    subscriptions_.push_back(Global<DeviceServices>().notifications.Arrived.Subscribe([this] {
        // A new arrival replaces the running wait, so only one routine polls and it has its full
        // time again.
        foregroundWait_.Stop();
        foregroundWait_ = StartRoutine(WaitResponseInForeground());
    }));
    InitPushServices();
    // Finds a tap that happened before this registration, such as the one that opened the
    // application.
    CheckLastRespondedLocalNotification();
}

// --- Whether the system shows notifications

bool NotificationScript::IsRegisteredNotifications() {
    // Asks the system once and then answers from the cache until UpdateRegisterNotifications
    // replaces it.
    if (!isRegisteredNotifications_) isRegisteredNotifications_ = AreEnabled();
    return *isRegisteredNotifications_;
}

void NotificationScript::SetAskedForRegistration() {
    auto& preferences = Global<Preferences>();
    preferences.SetBool("IsAskedForRegistration", true);
    preferences.Save();
    OnRegisterNotificationStateChanged();
}

void NotificationScript::UpdateRegisterNotifications() {
    const bool enabled = AreEnabled();
    // An empty cache equals neither true nor false, so the first check counts as a change.
    if (std::exchange(isRegisteredNotifications_, enabled) == enabled) return;
    if (enabled) SetAskedForRegistration();
    OnRegisterNotificationStateChanged();
}

void NotificationScript::OnPause(bool paused) {
    if (!paused) {
        // The routine keeps looking for a switch that is turned on late, while the direct call
        // below notices at once what has already changed.
        StartRoutine(WaitForResponse());
        CheckLastRespondedLocalNotification();
    }
    UpdateRegisterNotifications();
}

// Back from the system's settings, the new answer may take a moment.
Engine::Routine NotificationScript::WaitForResponse() {
    // At most 20 waits of 0.1 seconds, 2 seconds in all; it ends early once notifications are
    // enabled.
    for (int i = 0; i < 20 && !AreEnabled(); ++i) co_await Engine::Seconds{0.1};
    UpdateRegisterNotifications();
}

// --- Scheduled notifications

std::map<int, LocalNotification>& NotificationScript::Scheduled() {
    if (!scheduled_) scheduled_ = ReadLocalNotifications(file_.Read().value_or(""));
    return *scheduled_;
}

// A process that was killed between the two may have left the phone with another schedule than our list.
void NotificationScript::MatchSchedule() {
    // Called for its effect: the file has to be read before IsKnown is asked.
    Scheduled();
    // With an unread file the list would look empty, and the loop below would cancel everything
    // that the phone has waiting.
    if (!file_.IsKnown()) return;
    auto& phone = Global<DeviceServices>().notifications;
    std::set<int> waiting;
    for (const int id : phone.Waiting()) {
        if (Scheduled().contains(id)) {
            waiting.insert(id);
        } else {
            // The phone has it but the list does not, so it could no longer be cancelled by way of
            // the list.
            phone.Cancel(id);
        }
    }
    const auto now = Global<Engine::Clock>().Utc();
    for (const auto& [id, notification] : Scheduled()) {
        // Sends again only what is still to come and not already waiting, so nothing overdue pops
        // up and nothing is sent twice.
        if (notification.fireDate > now && !waiting.contains(id)) Send(notification);
    }
}

void NotificationScript::Send(const LocalNotification& notification) {
    Global<DeviceServices>().notifications.Send({notification.id, ChannelFor(notification.userInfo), notification.title,
                                                 notification.alertBody, notification.fireDate,
                                                 ToJson(notification.userInfo)});
}

std::vector<LocalNotification> NotificationScript::ScheduledLocalNotifications() {
    std::vector<LocalNotification> list;
    for (const auto& [id, notification] : Scheduled()) list.push_back(notification);
    return list;
}

// A process that was killed may not have stored the last id that it gave: none that is in use is given again.
void NotificationScript::ScheduleLocalNotifications(std::vector<LocalNotification>& notifications) {
    // The passed list is searched too, because an entry further down may bring an id of its own
    // that is not scheduled yet.
    const auto isInUse = [&](int id) {
        return Scheduled().contains(id) ||
               std::ranges::find(notifications, id, &LocalNotification::id) != notifications.end();
    };
    bool changed = false;
    for (LocalNotification& notification : notifications) {
        // An id that is already scheduled is skipped, even if its text or date differs. To change
        // a reminder, cancel it first.
        if (Scheduled().contains(notification.id)) continue;
        if (notification.id < 1) {
            int id = NextLocalNotificationId();
            while (isInUse(id)) id = NextLocalNotificationId();
            // Written into the caller's list, which needs the id to cancel the reminder later.
            notification.id = id;
        }
        Send(notification);
        Scheduled().insert_or_assign(notification.id, notification);
        changed = true;
    }
    // One write for the whole batch. If the process dies before it, MatchSchedule cancels what the
    // phone received but the list does not name.
    if (changed) SaveLocalNotifications();
}

void NotificationScript::CancelLocalNotifications(const std::vector<LocalNotification>& notifications) {
    bool changed = false;
    for (const LocalNotification& notification : notifications) {
        // Unknown ids and repeated ones erase nothing, and the phone is not called for them.
        if (!Scheduled().erase(notification.id)) continue;
        Global<DeviceServices>().notifications.Cancel(notification.id);
        changed = true;
    }
    if (changed) SaveLocalNotifications();
}

void NotificationScript::SaveLocalNotifications() {
    // Another try to read the file before it is replaced. merge keeps the entry in memory when
    // both sides have the same id.
    if (!file_.IsKnown()) Scheduled().merge(ReadLocalNotifications(file_.Read().value_or("")));
    // Still unread: writing now would destroy reminders that the file may hold, so the changes
    // stay in memory.
    if (!file_.IsKnown()) return;
    const auto now = Global<Engine::Clock>().Utc();
    // Past reminders are dropped only here, so Scheduled() can still contain them between two
    // saves.
    std::erase_if(Scheduled(), [now](const auto& entry) { return entry.second.fireDate <= now; });
    file_.Write(WriteLocalNotifications(Scheduled()), {});
}

// A sound has a channel of its own.
std::string NotificationScript::ChannelFor(const UserInfo& userInfo) {
    std::string key = GetOrElse(userInfo, "sound_name", "");
    // Cuts the folders: "sounds/bell.wav" becomes "bell.wav". Without a slash, npos + 1 wraps to 0
    // and nothing is erased.
    key.erase(0, key.find_last_of('/') + 1);
    // Cuts the extension, leaving "bell". Without a dot, npos is limited to the size, since erase
    // throws for a position beyond the end.
    key.erase(std::min(key.find_last_of('.'), key.size()));
    if (key.empty()) key = "main_channel";
    const DeviceServices& services = Global<DeviceServices>();
    const std::string id = services.facts.packageName + "-" + key;
    // insert reports true only for a new id, so a channel is registered once per object, with the
    // name and description of the first reminder that uses it.
    if (channels_.insert(id).second) {
        services.notifications.Register({id, GetOrElse(userInfo, "channel_name", "General"),
                                         GetOrElse(userInfo, "channel_description", "General")});
    }
    return id;
}

// --- Taps

bool NotificationScript::CheckLastRespondedLocalNotification() {
    const auto tap = Global<DeviceServices>().notifications.LastTap();
    // The same tap can be seen by several polls, and comparing ids hands it over once.
    if (!tap || tap->id == lastRespondedIdentifier_) return false;
    // Remembered before Add, whose handlers run at once and may lead back here.
    lastRespondedIdentifier_ = tap->id;
    // Without data an empty object is passed, so that listeners find an empty dictionary instead
    // of none.
    OnLocalNotificationReceived.Add(NotificationPayload::FromJson(tap->data.empty() ? "{}" : tap->data));
    return true;
}

// One that is shown while the application runs may be tapped without a pause.
Engine::Routine NotificationScript::WaitResponseInForeground() {
    // Up to 70 looks, 0.1 seconds apart, about 7 seconds in all; the first new tap ends the wait.
    for (int i = 0; i < 70 && !CheckLastRespondedLocalNotification(); ++i) co_await Engine::Seconds{0.1};
}

}  // namespace Tovu
