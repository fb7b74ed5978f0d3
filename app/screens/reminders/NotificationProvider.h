#pragma once

#include <functional>
#include <string>
#include <vector>

#include "app/core/providers/States.h"
#include "app/screens/reminders/KeptReminders.h"
#include "app/screens/reminders/Notification.h"
#include "common/services/reminders/NotificationPayload.h"
#include "engine/base/Event.h"
#include "engine/base/Ref.h"

namespace Tovu::Quenvar {

// The person's reminders, the earliest first. Each one has a notification that the phone shows some time before its
// moment. When a new lead time has passed already, it comes as it was scheduled before.
//
//   NotificationProvider reminders(states, showReminder);  // also the one that the application was opened with
//   token_ = reminders.EventNotificationReceived.Subscribe(showReminder);
//   reminders.AddNotification(shown);
//
// Two moments less than a minute apart at places less than 10 km apart are the same.
class NotificationProvider : public Engine::Referable {
public:
    // With whether its moment has come.
    using EventNotificationReceivedEventHandler = std::function<void(const NotificationRef&, bool active)>;

    static constexpr double PrecisionDistance = 10000;  // metres

    // The states must outlive it. The handler is only asked until the constructor returns, and may be empty.
    NotificationProvider(States& states, const EventNotificationReceivedEventHandler& initialHandler);

    // The person opened the application with a reminder.
    Engine::Event<const NotificationRef&, bool> EventNotificationReceived;

    std::vector<NotificationRef> Notifications() const { return notifications_; }
    // How long before its moment a reminder comes.
    int FireDateMinutes() const { return fireDateMinutes_; }
    void SetFireDateMinutes(int minutes);
    static int FireDateMinutesFromState(int state);

    bool HasNotification(const SkyParams& param) const { return Notification(param) != nullptr; }
    // The one of that moment; null when there is none.
    NotificationRef Notification(const SkyParams& param) const;

    // A moment that has a reminder gets no second one.
    void AddNotification(const std::string& name, const SkyParams& param, const ResultItemData& data);
    void AddNotification(const SkyParams& param);
    void AddNotification(NotificationRef notification);
    // The one that is there, or a new one that is not in the list yet.
    NotificationRef CreateNotification(const std::string& name, const SkyParams& param,
                                       const ResultItemData& data) const;
    NotificationRef CreateNotification(const SkyParams& param) const;
    void RemoveNotification(const NotificationRef& notification);
    void RemoveNotification(const SkyParams& param);
    // After a reminder has got another name, or the phone shows notifications again.
    void UpdateNotification() { Keep(); }
    // Forgets those whose moment has passed.
    void UpdateNotificationList();

    static ResultItemData CreateData(const SkyParams& param);

    // Whether it was a reminder.
    bool ParseEventNotification(const NotificationPayload& payload);

private:
    // Adds those that are stored. False when only the phone knew some, and maybe not all.
    bool LoadNotifications();
    void Load(int id, const UserInfo& userInfo);
    void Sort();
    void Keep();
    // The reminders could not be stored: they are again those that the next start will find.
    void LoseChange();
    std::vector<UserInfo> UserInfos() const;
    void Schedule() const;

    KeptReminders kept_;
    std::vector<LocalNotification> scheduledAtStart_;  // all that is known as long as there is no such file
    std::vector<NotificationRef> notifications_;
    int fireDateMinutes_;
    Engine::Subscription reminderState_;
    Engine::Subscription local_;
    Engine::Subscription remote_;
};

}  // namespace Tovu::Quenvar
