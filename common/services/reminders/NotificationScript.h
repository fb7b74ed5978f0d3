#pragma once

#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "common/foundation/startup/Singleton.h"
#include "common/services/reminders/LocalNotification.h"
#include "common/services/reminders/NotificationPayload.h"
#include "engine/device/ServiceKits.h"
#include "engine/files/KeptFile.h"

namespace Tovu {

// Reminders that outlive the application, and the push notifications of its maker's server.
//
//   NotificationScript& script = *NotificationScript::Instance();
//   token_ = script.OnLocalNotificationReceived.Subscribe([](const NotificationPayload& payload) { ... });
//   std::vector<LocalNotification> reminders{{0, moment, "The Moon rises", "Quenvar", {{"Jd", "2461215.5"}}}};
//   script.ScheduleLocalNotifications(reminders);  // gives them their ids
class NotificationScript : public Singleton<NotificationScript> {
public:
    // Whether the system shows the application's notifications.
    bool IsRegisteredNotifications();
    // Nobody has to ask on this platform.
    bool IsAskedForRegistration() const { return true; }
    // The answer to one of them may be another one now.
    Engine::Event<> OnRegisterNotificationStateChanged;
    // Begins to listen to the system and the push services; once per process, and by itself when notifications are on.
    void RegisterForNotifications();

    std::vector<LocalNotification> ScheduledLocalNotifications();
    // Skips those whose id is scheduled already, and gives an id to those that have none.
    void ScheduleLocalNotifications(std::vector<LocalNotification>& notifications);
    // Only the ids count.
    void CancelLocalNotifications(const std::vector<LocalNotification>& notifications);

    // What the person opened the application with.
    NotificationInbox OnLocalNotificationReceived;
    NotificationInbox OnRemoteNotificationReceived;

    NotificationScript();
    void OnCreate() override;
    void OnPause(bool paused) override;

private:
    std::map<int, LocalNotification>& Scheduled();
    void Send(const LocalNotification& notification);
    void MatchSchedule();
    void SaveLocalNotifications();
    std::string ChannelFor(const UserInfo& userInfo);
    void SetAskedForRegistration();

    bool CheckLastRespondedLocalNotification();
    void UpdateRegisterNotifications();
    Engine::Routine WaitResponseInForeground();
    Engine::Routine WaitForResponse();

    void InitPushServices();
    void InitTopicPush();
    void ReceiveToken();
    void ReceiveMessage(const Engine::ServiceKits::Message& message);
    void AcceptPush(const std::string& id, std::string payload);

    bool isRegisterFunctionCalled_ = false;
    std::optional<bool> isRegisteredNotifications_;
    Engine::KeptFile file_;
    std::optional<std::map<int, LocalNotification>> scheduled_;
    std::set<std::string> channels_;
    std::optional<int> lastRespondedIdentifier_;
    std::string lastPushId_;
    Engine::RoutineHandle foregroundWait_;
    std::vector<Engine::Subscription> subscriptions_;
};

}  // namespace Tovu
