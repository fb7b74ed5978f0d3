/*
 * Checks local reminders and pushes from scheduling to the moment a listener gets their data.
 * Reminders live in two places, the stored list and the phone, and the tests cover how these are
 * kept in step, also across processes. Taps and pushes may arrive before anybody listens, so they
 * are held in an inbox until a subscription comes. The clock is set by hand, which makes it
 * certain when a reminder is due.
 */
#include "common/foundation/startup/Dispatcher.h"
#include "common/foundation/test/Fixture.h"
#include "common/foundation/test/Process.h"
#include "common/services/reminders/NotificationScript.h"
#include "engine/device/DeviceServices.h"
#include "engine/files/FileWriter.h"
#include "engine/files/Preferences.h"

namespace Tovu {
namespace {

using Engine::Clock;
using Engine::Global;

constexpr Clock::TimePoint kNow{std::chrono::seconds(1800000000)};

class NotificationTest : public ServicesTest {
protected:
    NotificationTest() { Begin(); }

    // Static, so that the bodies given to RunProcess() can call it as well. The time is set before
    // anything else is created.
    static void Begin() {
        Global<Clock>().SetUtc(kNow);
        Dispatcher::Instance();
    }
    static NotificationScript& Script() { return *NotificationScript::Instance(); }
    // An id of 0 means that none has been given yet; scheduling writes the new id back into the
    // caller's vector.
    static LocalNotification Reminder(int minutes, const std::string& body = "The Moon rises") {
        return {0, kNow + std::chrono::minutes(minutes), body, "Quenvar", {{"Name", body}, {"Jd", "2461215.5"}}};
    }
    std::string Stored() {
        // Finishes the pending writes first, since the file could otherwise still hold the former
        // list.
        Global<Engine::FileWriter>().Finish();
        return Engine::Files::ReadText(data_ / "local_notifications.json").value_or("no file");
    }

    // Collects the names that come back.
    static Engine::Subscription Listen(NotificationInbox& inbox, Texts& names) {
        return inbox.Subscribe([&names](const NotificationPayload& payload) {
            // A payload whose text could not be read into a dictionary is listed by its raw text
            // instead.
            names.push_back(payload.dict ? payload.dict->at("Name") : payload.json);
        });
    }
};

TEST_F(NotificationTest, AReminderOutlivesTheProcessAndComesBackOnce) {
    // Each process starts with fresh objects, so what the next one knows has to come from the data
    // folder.
    RunProcess(data_.Path(), [] {
        Begin();
        std::vector<LocalNotification> reminders{Reminder(10), Reminder(20, "Größe \"2\"")};
        Script().ScheduleLocalNotifications(reminders);
        EXPECT_EQ(reminders[1].id, 2);
    });
    RunProcess(data_.Path(), [] {
        Begin();
        const auto listed = Script().ScheduledLocalNotifications();
        ASSERT_EQ(listed.size(), 2u);
        LocalNotification expected = Reminder(20, "Größe \"2\"");
        expected.id = 2;
        EXPECT_EQ(listed[1], expected);

        Frame();
        EXPECT_TRUE(Phone().ShownNotifications().empty());
        // Exactly the due time of the first reminder; the second one, ten minutes later, must not
        // show yet.
        Global<Clock>().SetUtc(kNow + std::chrono::minutes(10));
        Frame();
        ASSERT_EQ(Phone().ShownNotifications().size(), 1u);
        EXPECT_EQ(Phone().ShownNotifications()[0].channel, "com.tovuworks.quenvar-main_channel");
    });
    // The tap starts the application anew.
    RunProcess(data_.Path(), [] {
        Begin();
        // The tap comes before the script exists and before anybody listens, so it has to be kept
        // for the first listener.
        Phone().TapNotification(1);
        Texts names;
        Script();
        const auto token = Listen(Script().OnLocalNotificationReceived, names);
        for (int i = 0; i < 3; ++i) Frame();
        // Leaving and coming back looks for taps again and must not deliver the same one twice.
        Global<Engine::Scene>().Pause(true);
        Global<Engine::Scene>().Pause(false);
        EXPECT_EQ(names, Texts{"The Moon rises"});
    });
}

TEST_F(NotificationTest, ListAndPhoneAgreeAgainAtTheNextStart) {
    RunProcess(data_.Path(), [] {
        Begin();
        std::vector<LocalNotification> reminders{Reminder(10), Reminder(20), Reminder(30)};
        Script().ScheduleLocalNotifications(reminders);
        // As a kill would leave them: two are only in the list, another one only on the phone.
        auto& phone = Global<Engine::DeviceServices>().notifications;
        phone.Cancel(1);
        phone.Cancel(2);
        phone.Send({4, "", "Quenvar", "unknown", kNow + std::chrono::minutes(40), "{}"});
    });
    Global<Clock>().SetUtc(kNow + std::chrono::minutes(15));  // too late for the first one
    // The first call creates the script, which compares list and phone. At minute 15 reminder 1 is
    // past and is dropped, 2 is sent to the phone again, 3 was there all the time and 4 is
    // cancelled because the list does not know it. The phone therefore ends with 3 and then 2.
    Script();
    EXPECT_EQ(Global<Engine::DeviceServices>().notifications.Waiting(), (std::vector<int>{3, 2}));
}

TEST_F(NotificationTest, DataOfAnyDepthIsSafe) {
    // Nesting of 80000 levels would exhaust the stack of a recursive reader, so such data is
    // refused. Brackets inside a text do not count as levels, as the next check shows.
    const std::string deep = "{\"a\":" + std::string(80000, '[') + std::string(80000, ']') + "}";
    EXPECT_FALSE(NotificationPayload::FromJson(deep).dict);
    EXPECT_TRUE(NotificationPayload::FromJson(R"({"a": "[[[", "b": [[1]]})").dict);
}

TEST_F(NotificationTest, ATapInTheForegroundNeedsNoPause) {
    Texts names;
    const auto token = Listen(Script().OnLocalNotificationReceived, names);
    std::vector<LocalNotification> reminders{Reminder(1)};
    Script().ScheduleLocalNotifications(reminders);
    Global<Clock>().SetUtc(kNow + std::chrono::minutes(2));
    Global<Clock>().SetFixedStep(0.1);
    Frame();
    // Showing a reminder delivers nothing by itself; only the tap does.
    EXPECT_TRUE(names.empty());
    Phone().TapNotification(1);
    Frame();
    Frame();
    EXPECT_EQ(names, Texts{"The Moon rises"});
}

TEST_F(NotificationTest, ATapBringsTheApplicationToTheFront) {
    Texts names;
    const auto token = Listen(Script().OnLocalNotificationReceived, names);
    std::vector<LocalNotification> reminders{Reminder(1)};
    Script().ScheduleLocalNotifications(reminders);
    Global<Engine::Scene>().Pause(true);
    Phone().TapNotification(1);
    // The return to the foreground delivers the tap at once, without a frame in between.
    Global<Engine::Scene>().Pause(false);
    EXPECT_EQ(names, Texts{"The Moon rises"});
}

TEST_F(NotificationTest, ASoundHasAChannelOfItsOwn) {
    std::vector<LocalNotification> reminders{Reminder(1), Reminder(2), Reminder(3)};
    // The channel is named after the file without folder and ending, so "sounds/bell.ogg" and
    // "bell" share one. It is registered once, with the name given by the first reminder, and the
    // reminder without a sound goes to the main channel.
    reminders[0].userInfo = {{"sound_name", "sounds/bell.ogg"}, {"channel_name", "Bells"}};
    reminders[1].userInfo = {{"sound_name", "bell"}};
    Script().ScheduleLocalNotifications(reminders);
    EXPECT_EQ(Asked("NotificationCenter.Register"), (Texts{"com.tovuworks.quenvar-bell|Bells|General",
                                                           "com.tovuworks.quenvar-main_channel|General|General"}));
}

TEST_F(NotificationTest, SchedulingAndCancellingGoByTheId) {
    std::vector<LocalNotification> reminders{Reminder(10), Reminder(20)};
    Script().ScheduleLocalNotifications(reminders);
    std::vector<LocalNotification> again{reminders[0]};
    // Keeps id 1, so scheduling it again leaves the reminder that is already listed as it was,
    // with its first text.
    again[0].alertBody = "another text";
    Script().ScheduleLocalNotifications(again);
    EXPECT_EQ(Script().ScheduledLocalNotifications(), reminders);

    // One whose moment has passed goes to the system, which shows it, and is kept no longer.
    std::vector<LocalNotification> past{Reminder(-1)};
    Script().ScheduleLocalNotifications(past);
    EXPECT_EQ(past[0].id, 3);
    EXPECT_EQ(Script().ScheduledLocalNotifications(), reminders);

    // Has the same text and time as the first reminder but the id 0, so nothing is cancelled.
    Script().CancelLocalNotifications({Reminder(10)});
    EXPECT_EQ(Script().ScheduledLocalNotifications(), reminders);
    Script().CancelLocalNotifications(Script().ScheduledLocalNotifications());
    EXPECT_EQ(Stored(), "[]");
    Global<Clock>().SetUtc(kNow + std::chrono::hours(1));
    Frame();
    // An hour later only the reminder that was already past has been shown; the cancelled ones
    // stay away.
    EXPECT_EQ(Phone().ShownNotifications().size(), 1u);
}

TEST_F(NotificationTest, AnIdThatIsInUseIsNotGivenAgain) {
    std::vector<LocalNotification> reminders{Reminder(10), Reminder(20), Reminder(30)};
    reminders[2].id = 1;  // from a process that could not store the last id before it was killed
    // The first reminder must not be given the 1 that the third brings along, or one would replace
    // the other and only two would be listed.
    Script().ScheduleLocalNotifications(reminders);
    EXPECT_EQ(Script().ScheduledLocalNotifications().size(), 3u);
}

TEST_F(NotificationTest, ABrokenFileCostsOnlyWhatIsBroken) {
    const std::string good = R"({"id":7,"fireDateTicks":639360000000000000,"alertBody":"b","title":"t",)"
                             R"("userInfoJson":"{\"a\":{\"x\":1},\"n\":null,\"t\":true}"})";
    // One good entry among a number and four objects that cannot be used, for instance without a
    // text, without a time or with a negative time. These are left out, and together they cost one
    // line in the log.
    const std::string stored = "[" + good +
                               R"(,5,{"id":8.0,"fireDateTicks":1,"alertBody":"b"},{"id":9,"fireDateTicks":1},)"
                               R"({"id":10,"fireDateTicks":-1,"alertBody":"b"},{"id":11,"alertBody":"b"}])";
    const auto read = ReadLocalNotifications(stored);
    ASSERT_EQ(read.size(), 1u);
    // Ticks are 100 ns long and count from the year 1: 639360000000000000 / 864000000000 = 740000
    // days, less the 719162 days before 1970, gives 20838. In the data a nested object becomes its
    // JSON text, true becomes "True" and null is left out.
    EXPECT_EQ(read.at(7),
              (LocalNotification{
                  7, Clock::TimePoint(std::chrono::days(20838)), "b", "t", {{"a", "{\"x\":1}"}, {"t", "True"}}}));
    EXPECT_EQ(log_.Errors().size(), 1u);
    // Anything other than a list, readable or not, gives no reminders and does not throw.
    for (const char* text : {"", "{}", "[", "null"}) EXPECT_TRUE(ReadLocalNotifications(text).empty()) << text;
}

TEST_F(NotificationTest, FollowsTheSwitchInTheSystemsSettings) {
    Phone().answers.notificationsEnabled = false;
    EXPECT_FALSE(Script().IsRegisteredNotifications());
    EXPECT_TRUE(Asked("ServiceKits.StartSecondPush").empty());
    int changes = 0;
    const auto token = Script().OnRegisterNotificationStateChanged.Subscribe([&] { ++changes; });
    auto& scene = Global<Engine::Scene>();
    scene.Pause(true);
    scene.Pause(false);
    EXPECT_EQ(changes, 0);
    // The answer changes only after the return to the foreground. A single look at that moment
    // would miss it, so a later frame has to look again.
    Phone().answers.notificationsEnabled = true;  // the system needs a moment
    Global<Clock>().SetFixedStep(0.25);
    Frame();
    EXPECT_GT(changes, 0);
    EXPECT_TRUE(Script().IsRegisteredNotifications());
}

class PushTest : public NotificationTest {
protected:
    // Creates the script and runs two frames before each test, so that it is ready when the first
    // message comes.
    PushTest() {
        Script();
        Frame();
        Frame();
    }
    using Message = Engine::ServiceKits::Message;

    static Engine::ServiceKits& Kits() { return Global<Engine::DeviceServices>().kits; }
};

TEST_F(PushTest, TopicsFollowTheTimeZone) {
    // Lists subscriptions with + and cancellations with - in the order of the calls, so that the
    // order can be checked too.
    const auto topics = [] {
        Texts calls;
        for (const auto& [name, arguments] : Phone().Calls()) {
            if (name == "ServiceKits.SubscribeTopic") calls.push_back("+" + arguments[0]);
            if (name == "ServiceKits.UnsubscribeTopic") calls.push_back("-" + arguments[0]);
        }
        return calls;
    };
    // The second zone has the same offset as the first, +3, so its topic stays. The last one is at
    // +5:30 and gives TZ5, without the half hour. The two general topics are subscribed again with
    // each token.
    for (const char* zone : {"Europe/Moscow", "Asia/Riyadh", "America/Bogota", "Asia/Kolkata"}) {
        Global<Clock>().SetTimeZone(zone);
        Kits().PushTokenReceived("token");
    }
    EXPECT_EQ(topics(), (Texts{"+All", "+Android", "+TZ3", "+All", "+Android", "+All", "+Android", "-TZ3", "+TZ-5",
                               "+All", "+Android", "-TZ-5", "+TZ5"}));
}

TEST_F(PushTest, APushOfBothServicesComesOnce) {
    // The field "custom" holds the id "p1" and the data. The other service then reports the same
    // id, and this second copy is dropped.
    Kits().PushMessageReceived(
        Message{"m1", {{"custom", R"({"i": "p1", "a": {"Name": "Perseids", "Jd": 2461265.5}})"}}, "Title", "", ""});
    Kits().SecondPushOpened("p1", R"({"Name": "Perseids"})");
    // Has no id to tell it from others and never reaches a listener.
    Kits().PushMessageReceived(Message{"", {{"Name", "without id"}}, "", "", ""});
    // The object under "JSON" wins over the plain fields, so the name is "merged". A "custom" that
    // is no object is ignored.
    Kits().PushMessageReceived(
        Message{"m2", {{"Name", "plain"}, {"JSON", R"({"Name": "merged"})"}, {"custom", "5"}}, "", "", ""});
    // An id without data still counts as a push; its payload is the JSON null and has no
    // dictionary.
    Kits().SecondPushOpened("p2", "");

    // They wait until somebody listens, and each new listener gets one.
    Texts names;
    std::vector<Engine::Subscription> tokens;
    for (int i = 0; i < 4; ++i) {
        const std::size_t before = names.size();
        // Ends the former subscription first, so that one listener at a time exists and takes one
        // message. After three messages the fourth listener gets nothing.
        tokens.clear();
        tokens.push_back(Listen(Script().OnRemoteNotificationReceived, names));
        EXPECT_EQ(names.size(), std::min<std::size_t>(before + 1, 3));
    }
    EXPECT_EQ(names, (Texts{"Perseids", "merged", "null"}));
}

TEST_F(PushTest, WhatThePersonSawComesWithTheData) {
    std::string json;
    const auto token = Script().OnRemoteNotificationReceived.Subscribe(
        [&](const NotificationPayload& payload) { json = payload.json; });
    Kits().PushMessageReceived(Message{"m1", {{"Name", "Perseids"}}, "Tonight", "Look up", "1"});
    // Title, body and badge are added behind the data under names of their own, so a listener
    // finds everything in one object.
    EXPECT_EQ(json, R"({"Name":"Perseids","NotificationTitle":"Tonight","NotificationBody":"Look up",)"
                    R"("NotificationBadge":"1"})");
}

}  // namespace
}  // namespace Tovu
