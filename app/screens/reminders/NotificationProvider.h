#pragma once

#include <functional>
#include <string>
#include <vector>

#include "app/core/providers/States.h"
#include "app/screens/reminders/Notification.h"
#include "common/services/reminders/NotificationPayload.h"
#include "engine/base/Event.h"

namespace Tovu::Quenvar {

// The person's reminders, the earliest first. Each one has a notification that the phone shows some time before its
// moment; every change schedules all of them anew.
//
//   NotificationProvider reminders(states, showReminder);  // also the one that the application was opened with
//   token_ = reminders.EventNotificationReceived.Subscribe(showReminder);
//   reminders.AddNotification(shown);
//
// Two moments less than a minute apart at places less than 10 km apart are the same.
class NotificationProvider {
public:
    // With whether its moment has come.
    using EventNotificationReceivedEventHandler = std::function<void(const NotificationRef&, bool active)>;

    static constexpr double PrecisionDistance = 10000;  // metres

    // The states must outlive it. The handler is only asked until the constructor returns, and may be empty.
    NotificationProvider(States& states, const EventNotificationReceivedEventHandler& initialHandler);
    NotificationProvider(const NotificationProvider&) = delete;
    NotificationProvider& operator=(const NotificationProvider&) = delete;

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
    void UpdateNotification() { UpdateLocalNotifications(); }
    // Forgets those whose moment has passed.
    void UpdateNotificationList();

    static ResultItemData CreateData(const SkyParams& param);

    // Whether it was a reminder.
    bool ParseEventNotification(const NotificationPayload& payload);

private:
    void LoadNotifications();
    void Load(int id, const UserInfo& userInfo);
    void Sort();
    void UpdateLocalNotifications();
    std::vector<LocalNotification> Scheduled() const;

    std::vector<NotificationRef> notifications_;
    int fireDateMinutes_;
    Engine::Subscription reminderState_;
    Engine::Subscription local_;
    Engine::Subscription remote_;
};

}  // namespace Tovu::Quenvar
