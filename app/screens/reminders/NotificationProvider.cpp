/*
 * Holds the list of coming reminders and brings the file and the phone's notifications in line
 * with it. A change goes into notifications_ first; Keep then writes the file and Schedule tells
 * the phone, and LoseChange goes back to what is stored when the file cannot take the change. At
 * the start the list comes from the file, or from the phone's own notifications if the file gives
 * nothing. A notification that the person opens is read back into a reminder, looked up in the
 * list and passed on through EventNotificationReceived.
 */
#include "app/screens/reminders/NotificationProvider.h"

#include <fmt/chrono.h>

#include <algorithm>
#include <array>

#include "app/core/providers/ServiceProvider.h"
#include "astronomy/mechanics/time/TimeUtils.h"
#include "common/foundation/basics/Extensions.h"
#include "common/foundation/startup/Dispatcher.h"
#include "common/foundation/texts/Localization.h"
#include "common/services/reminders/NotificationScript.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/files/FileWriter.h"
#include "sky/catalog/records/JsonHelper.h"

namespace Tovu::Quenvar {
namespace {

// For lines with what somebody wrote or where they are: only builds for developers log them.
void DebugLog([[maybe_unused]] const std::string& line) {
#ifndef NDEBUG
    Engine::Log::Info(line);
#endif
}

std::string DefaultName() {
    return Localization::Localize("DefaultNotificationName");
}

// Whatever the reminder's name.
bool IsSameMoment(const UserInfo& a, const UserInfo& b) {
    // Compares the stored texts to the last digit, stricter than Notification(param), which is
    // content with the same minute and a near place.
    return GetOrElse(a, "Jd", "") == GetOrElse(b, "Jd", "") &&
           GetOrElse(a, "Location", "") == GetOrElse(b, "Location", "");
}

// A date that was stored has fewer digits.
bool IsSame(const LocalNotification& a, const LocalNotification& b) {
    return abs(a.fireDate - b.fireDate) < std::chrono::seconds(1) && a.title == b.title && a.alertBody == b.alertBody &&
           a.userInfo == b.userInfo;
}

bool IsPast(const LocalNotification& notification) {
    const auto jd = Sky::JsonHelper::ParseDouble(GetOrElse(notification.userInfo, "Jd", ""));
    // Without a readable date it does not count as past. Schedule then finds no reminder for it
    // and cancels it.
    return jd && *jd < TimeUtils::GetNowJD();
}

}  // namespace

NotificationProvider::NotificationProvider(States& states, const EventNotificationReceivedEventHandler& initialHandler)
    : fireDateMinutes_(FireDateMinutesFromState(states.ChosenReminder())) {
    reminderState_ = states.ReminderStateChanged.Subscribe(
        [this](int state) { SetFireDateMinutes(FireDateMinutesFromState(state)); });
    // Taken before Schedule changes what the phone has, as LoadNotifications falls back on it when
    // the file gives nothing.
    scheduledAtStart_ = NotificationScript::Instance()->ScheduledLocalNotifications();
    // The process may have ended before the phone knew of the last change.
    if (LoadNotifications()) Schedule();
    // This subscription ends with the constructor, so the handler hears only what arrives while
    // the two below are made. The list has to be loaded by then, because ParseEventNotification
    // searches it.
    const auto initial = initialHandler ? EventNotificationReceived.Subscribe(initialHandler) : Engine::Subscription();
    auto& script = *NotificationScript::Instance();
    local_ = script.OnLocalNotificationReceived.Subscribe([this](const NotificationPayload& payload) {
        DebugLog("OnLocalNotificationReceived");
        ParseEventNotification(payload);
    });
    remote_ = script.OnRemoteNotificationReceived.Subscribe([this](const NotificationPayload& payload) {
        DebugLog("OnRemoteNotificationReceived");
        ParseEventNotification(payload);
    });
}

// --- Lead time

int NotificationProvider::FireDateMinutesFromState(int state) {
    constexpr std::array kMinutes{5, 15, 30, 60, 120};
    // State 3 gives 60 minutes. State 0 and whatever lies outside of the table, such as -1 or 5,
    // give the first entry, 5.
    return state > 0 && state < static_cast<int>(kMinutes.size()) ? kMinutes[static_cast<std::size_t>(state)]
                                                                  : kMinutes[0];
}

void NotificationProvider::SetFireDateMinutes(int minutes) {
    if (minutes == fireDateMinutes_) return;
    fireDateMinutes_ = minutes;
    Keep();
}

// --- The list

NotificationRef NotificationProvider::Notification(const SkyParams& param) const {
    const auto found = std::ranges::find_if(notifications_, [&](const NotificationRef& notification) {
        const SkyParams& own = notification->Param();
        return own.EqualsJdMinute(param.Jd) && own.Location.Equals(param.Location, PrecisionDistance);
    });
    return found == notifications_.end() ? nullptr : *found;
}

NotificationRef NotificationProvider::CreateNotification(const std::string& name, const SkyParams& param,
                                                         const ResultItemData& data) const {
    // A reminder already listed for this moment and place wins, and the given name and data are
    // then ignored. A new one is not in the list until AddNotification is called with it.
    if (auto found = Notification(param)) return found;
    return std::make_shared<Quenvar::Notification>(name, param, data);
}

NotificationRef NotificationProvider::CreateNotification(const SkyParams& param) const {
    return CreateNotification(DefaultName(), param, CreateData(param));
}

void NotificationProvider::AddNotification(const std::string& name, const SkyParams& param,
                                           const ResultItemData& data) {
    AddNotification(std::make_shared<Quenvar::Notification>(name, param, data));
}

void NotificationProvider::AddNotification(const SkyParams& param) {
    AddNotification(DefaultName(), param, CreateData(param));
}

void NotificationProvider::AddNotification(NotificationRef notification) {
    if (HasNotification(notification->Param())) return;
    notifications_.push_back(std::move(notification));
    // This also drops the reminder just added if its moment has passed.
    UpdateNotificationList();
    Sort();
    Keep();
}

void NotificationProvider::RemoveNotification(const NotificationRef& notification) {
    // Goes by identity: another object for the same moment and place removes nothing.
    std::erase(notifications_, notification);
    Keep();
}

void NotificationProvider::RemoveNotification(const SkyParams& param) {
    if (const auto found = Notification(param)) RemoveNotification(found);
}

void NotificationProvider::UpdateNotificationList() {
    const double now = TimeUtils::GetNowJD();
    std::erase_if(notifications_, [now](const auto& notification) { return notification->Param().Jd < now; });
}

void NotificationProvider::Sort() {
    std::ranges::stable_sort(notifications_, {}, [](const auto& notification) { return notification->Param().Jd; });
}

ResultItemData NotificationProvider::CreateData(const SkyParams& param) {
    const SkyDataProvider& sky = *ServiceProvider::SkyDataProvider();
    const auto sun = sky.SunDataCalculator().PositionData(param);
    const auto moon = sky.MoonDataCalculator().PositionData(param);
    const auto milkyWay = sky.MilkyWayDataCalculator().PositionData(param);
    return {.jd = param.Jd,
            .sunAlt = static_cast<float>(sun.Altitude),
            .sunAz = static_cast<float>(sun.Azimuth),
            .sunShadowRatio = static_cast<float>(sky.SunDataCalculator().ShadowLength(param)),
            .moonAlt = static_cast<float>(moon.Altitude),
            .moonAz = static_cast<float>(moon.Azimuth),
            .moonIllumination = static_cast<float>(sky.MoonDataCalculator().IlluminationPercent(param)),
            .milkyWayAlt = static_cast<float>(milkyWay.Altitude),
            .milkyWayAz = static_cast<float>(milkyWay.Azimuth),
            .milkyWayVisibility = sky.MilkyWayDataCalculator().Visible(param)};
}

// --- What the phone keeps

bool NotificationProvider::LoadNotifications() {
    // The file decides as soon as it can be read, even if its list is empty. Nothing is cleared
    // here: Load adds to what is in the list and skips moments it already has, so whoever wants
    // only the stored reminders clears the list first, as LoseChange does.
    const auto kept = kept_.Read();
    if (kept) {
        for (const UserInfo& userInfo : *kept) Load(-1, userInfo);
    } else {
        for (const auto& scheduled : scheduledAtStart_) Load(scheduled.id, scheduled.userInfo);
    }
    Sort();
    return kept.has_value();
}

void NotificationProvider::Load(int id, const UserInfo& userInfo) {
    try {
        auto notification = std::make_shared<Quenvar::Notification>(id, userInfo);
        const SkyParams& param = notification->Param();
        if (param.Jd >= TimeUtils::GetNowJD() && !HasNotification(param)) {
            notifications_.push_back(std::move(notification));
        }
    } catch (const std::exception& error) {
        Engine::Log::Error(std::string("NotificationProvider.LoadNotifications: ") + error.what());
    }
}

void NotificationProvider::Keep() {
    // A file that could not be read before is tried again, and its reminders join the list, so
    // that writing does not wipe out what it holds. If it still cannot be read, it is left alone.
    if (!kept_.IsKnown()) LoadNotifications();
    if (!kept_.IsKnown()) return LoseChange();
    // The failure is reported on another thread, so the Dispatcher takes it over before the list
    // is touched. The provider may be gone by then, hence the check of self.
    kept_.Write(UserInfos(), [self = Engine::Ref(this)] {
        Dispatcher::Add([self] {
            if (self) self->LoseChange();
        });
    });
    Schedule();
}

void NotificationProvider::LoseChange() {
    // Copied before the list is cleared, to tell afterwards whether anything was really lost: if
    // the stored reminders come out the same, no loss is reported.
    const std::vector<UserInfo> wanted = UserInfos();
    notifications_.clear();
    LoadNotifications();
    if (kept_.IsKnown()) Schedule();
    if (UserInfos() != wanted) Engine::Global<Engine::FileWriter>().ReportLoss();
}

std::vector<UserInfo> NotificationProvider::UserInfos() const {
    std::vector<UserInfo> all;
    for (const auto& notification : notifications_) all.push_back(notification->UserInfo());
    return all;
}

// The phone gets only what differs from what it has. What it shows may still be tapped after the moment.
void NotificationProvider::Schedule() const {
    auto& script = *NotificationScript::Instance();
    const auto now = Engine::Global<Engine::Clock>().Utc();
    std::vector<LocalNotification> old = script.ScheduledLocalNotifications();
    std::erase_if(old, IsPast);
    std::vector<LocalNotification> added;
    for (const auto& notification : notifications_) {
        const UserInfo userInfo = notification->UserInfo();
        const auto present = std::ranges::find_if(
            old, [&](const auto& scheduled) { return IsSameMoment(scheduled.userInfo, userInfo); });
        auto fireDate = Astronomy::TimeOfJulianDate(notification->Param().Jd) - std::chrono::minutes(fireDateMinutes_);
        // Take a moment at 18:00 and a lead time changed from 5 to 60 minutes at 17:10. The new
        // time, 17:00, is over, so the 17:55 that the phone has stays instead of the reminder
        // falling silent. Without a notification to take the time from, nothing is scheduled.
        if (fireDate <= now && present != old.end()) fireDate = present->fireDate;
        const LocalNotification wanted = notification->Local(fireDate);
        // Taking it out of `old` is what keeps it on the phone, either because nothing differs or
        // because its time has come already. A changed one stays in `old` and is cancelled below,
        // while its new form goes into `added`.
        if (present != old.end() && (fireDate <= now || IsSame(*present, wanted))) {
            old.erase(present);
        } else if (fireDate > now) {
            added.push_back(wanted);
        }
    }
    script.CancelLocalNotifications(old);
    script.ScheduleLocalNotifications(added);
}

// --- What the person opens

bool NotificationProvider::ParseEventNotification(const NotificationPayload& payload) {
    DebugLog("ParseEventNotification.data: " + payload.json);
    if (!payload.dict) return false;
    try {
        const auto parsed = std::make_shared<Quenvar::Notification>(-1, *payload.dict);
        const auto listed = std::ranges::find_if(notifications_, [&](const NotificationRef& notification) {
            return notification->Param() == parsed->Param();
        });
        const auto now = *TimeUtils::LocalDate(TimeUtils::GetNowJD(), AstronomyTimeZoneInfo::Local());
        DebugLog(fmt::format("ParseEventNotification: {} now: {}", parsed->FormatTime(), now.time_since_epoch()));
        const bool isActive = listed != notifications_.end() && parsed->Date() <= now;
        // An active reminder is passed on as the list's own object, so that it can be removed by
        // identity; otherwise the receiver gets the one just parsed, which is not in the list.
        // Exceptions from receivers end in the catch below too, and the answer is then false.
        EventNotificationReceived(isActive ? NotificationRef(*listed) : parsed, isActive);
        return true;
    } catch (const std::exception& error) {
        Engine::Log::Error("ParseEventNotification.error: data: " + payload.json + " message: " + error.what());
        return false;
    }
}

}  // namespace Tovu::Quenvar
