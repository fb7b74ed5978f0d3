/*
 * Drives the device services through the simulated phone, one frame of one second at a time. A
 * test sets the phone's answers, calls a service, runs frames and then checks what the application
 * was told and what the phone recorded or showed. Calling Start again stands for a new launch: the
 * globals are made anew while the folder stays, so that only what was stored there survives.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cctype>
#include <nlohmann/json.hpp>
#include <thread>

#include "engine/base/Global.h"
#include "engine/base/Json.h"
#include "engine/device/DeviceServices.h"
#include "engine/device/MagneticField.h"
#include "engine/device/OrientationSensors.h"
#include "engine/device/ServiceKits.h"
#include "engine/device/ShareSheet.h"
#include "engine/device/SimulatedDevice.h"
#include "engine/device/Speech.h"
#include "engine/device/SystemActions.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "engine/files/Resources.h"
#include "engine/files/test/TemporaryFolder.h"
#include "engine/scene/Scene.h"
#include "engine/scene/test/Frames.h"

namespace Engine {
namespace {

const std::vector<std::string> kLocation{"android.permission.ACCESS_FINE_LOCATION"};

// Collects the pauses and resumes in their order, each with a blank after it, so that one
// comparison checks both number and order.
struct PauseWatcher : Component {
    std::string calls;
    void OnPause(bool paused) override { calls += paused ? "pause " : "resume "; }
};

class DeviceTest : public ::testing::Test {
protected:
    DeviceTest() { Start(); }
    // Runs before the members are destroyed, so the globals go while the folder still exists.
    ~DeviceTest() override { ResetGlobals(); }

    // The same phone after the application ended and began anew.
    void Start() {
        // Everything the old globals held ends here, so both pointers below are fetched again, and
        // answers set by a test are back at their defaults.
        ResetGlobals();
        // Must come before the services are first used, because they read what is stored in this
        // folder.
        Global<Folders>().SetPersistent(folder_.Path());
        // Each frame lasts one second, which the due times and sensor times below count on.
        Global<Clock>().SetFixedStep(1);
        Global<Clock>().SetUtc(now_);
        watcher_ = &Global<Scene>().Add("Watcher").Add<PauseWatcher>();
        services_ = &Global<DeviceServices>();
    }
    void Frame() { RunFrames(1); }

    TemporaryFolder folder_;
    // Only tests move it, to let time pass while the application is closed; running frames
    // advances the clock but not this value.
    Clock::TimePoint now_ = std::chrono::sys_days(std::chrono::year(2026) / 8 / 12);
    PauseWatcher* watcher_ = nullptr;
    DeviceServices* services_ = nullptr;
};

TEST_F(DeviceTest, PermissionsAreAskedForBetweenPauseAndResume) {
    std::string answer;
    std::thread::id thread;
    const auto request = [&] {
        services_->permissions.Request(kLocation, 6, [&](int code, PermissionAnswer given) {
            answer = std::to_string(code) + ":" + std::to_string(static_cast<int>(given));
            thread = std::this_thread::get_id();
        });
        // The request alone pauses nothing; the dialog belongs to the next frame.
        EXPECT_EQ(watcher_->calls, "");
        Frame();
    };
    Global<SimulatedDevice>().answers.permission = PermissionAnswer::Denied;
    request();
    // The code handed to Request comes back with the answer, and Denied has the value 2.
    EXPECT_EQ(answer, "6:2");
    // The answer comes on another thread, so a callback may not count on being on the main one.
    EXPECT_NE(thread, std::this_thread::get_id());
    EXPECT_EQ(watcher_->calls, "pause resume ");
    EXPECT_FALSE(services_->permissions.Has(kLocation));
    // Started without permission, the sensor has no fix. It need not be started again: once the
    // settings allow it, the same start yields the place.
    services_->location.Start(10);
    EXPECT_EQ(services_->location.Fix(), std::nullopt);

    Global<SimulatedDevice>().answers.settingsAllowEverything = true;
    services_->system.OpenSettings();
    Frame();
    EXPECT_TRUE(services_->permissions.Has(kLocation));
    EXPECT_EQ(services_->location.Fix(), Global<SimulatedDevice>().answers.place);
    Global<SimulatedDevice>().facts.hasLocationService = false;
    EXPECT_EQ(services_->location.GetStatus(), LocationSensor::Status::Failed);

    Start();
    EXPECT_TRUE(services_->permissions.Has(kLocation));
    // Uses the services of the new launch, since the lambda reads the member at each call. Granted
    // is 0, and without a dialog there is no pause.
    request();  // nothing to ask any more
    EXPECT_EQ(answer, "6:0");
    EXPECT_EQ(watcher_->calls, "");
}

TEST_F(DeviceTest, WhatWasPutOffCanBeAllowedInTheSettings) {
    // Cancelled is neither a grant nor a final refusal, and the settings page can still turn it
    // into a grant.
    Global<SimulatedDevice>().answers.permission = PermissionAnswer::Cancelled;
    services_->permissions.Request(kLocation, 6, [](int, PermissionAnswer) {});
    Frame();
    EXPECT_FALSE(services_->permissions.Has(kLocation));
    Global<SimulatedDevice>().answers.settingsAllowEverything = true;
    services_->system.OpenSettings();
    Frame();
    EXPECT_TRUE(services_->permissions.Has(kLocation));
}

TEST_F(DeviceTest, NotificationsOutliveTheApplication) {
    using std::chrono::seconds;
    services_->notifications.Send({1, "main", "Sunset", "Late", now_ + seconds(400), ""});
    // The same id replaces the waiting notification: were both kept, the one due after 400 seconds
    // would still be waiting at the end.
    services_->notifications.Send({1, "main", "Sunset", "Soon", now_ + seconds(2), "{\"a\":1}"});  // in its place
    services_->notifications.Send({2, "main", "Moonrise", "Soon", now_ + seconds(3), "{}"});
    services_->notifications.Send({3, "main", "Eclipse", "Soon", now_ + seconds(500), "{}"});
    Start();
    int arrived = 0;
    const Subscription token = services_->notifications.Arrived.Subscribe([&] { ++arrived; });
    // Cancelled by the new launch, although the one before it sent the notification.
    services_->notifications.Cancel(2);
    Frame();
    // One second has passed at most, and number 1 is due after two. Number 2 is cancelled, so the
    // count stops at one.
    EXPECT_EQ(arrived, 0);
    Frame();
    Frame();
    EXPECT_EQ(arrived, 1);
    ASSERT_EQ(Global<SimulatedDevice>().ShownNotifications().size(), 1u);

    now_ += seconds(10);
    Start();
    Frame();
    // What was shown before the restart is still there, and is not shown a second time.
    ASSERT_EQ(Global<SimulatedDevice>().ShownNotifications().size(), 1u);
    EXPECT_FALSE(services_->notifications.LastTap());
    Global<SimulatedDevice>().TapNotification(1);
    ASSERT_TRUE(services_->notifications.LastTap());
    EXPECT_EQ(services_->notifications.LastTap()->data, "{\"a\":1}");
    Frame();
    EXPECT_EQ(watcher_->calls, "pause resume ");
    EXPECT_TRUE(Global<SimulatedDevice>().ShownNotifications().empty());

    EXPECT_EQ(services_->notifications.Waiting(), std::vector{3});
    Global<SimulatedDevice>().answers.notificationsEnabled = false;
    // Number 3 was due 500 seconds after the first launch, and the clock now stands at 510. With
    // notifications turned off it leaves the waiting list without being shown.
    Global<Clock>().SetUtc(now_ + seconds(500));
    Frame();
    EXPECT_TRUE(services_->notifications.Waiting().empty());
    EXPECT_TRUE(Global<SimulatedDevice>().ShownNotifications().empty()) << "nobody wants to see it";
}

TEST_F(DeviceTest, WhatCameDueMeanwhileArrivesInTheOrderOfItsTime) {
    // Sent out of order, with ids equal to their minutes, so the expected ids are simply the
    // sorted times. An hour later all three are overdue in the same frame.
    for (const int minute : {3, 1, 2}) {
        services_->notifications.Send({minute, "main", "Sunset", "", now_ + std::chrono::minutes(minute), ""});
    }
    now_ += std::chrono::hours(1);
    Start();
    Frame();
    std::vector<int> arrived;
    for (const auto& notification : Global<SimulatedDevice>().ShownNotifications()) arrived.push_back(notification.id);
    EXPECT_EQ(arrived, (std::vector{1, 2, 3}));
}

TEST_F(DeviceTest, SensorsFollowTheAttitude) {
    struct Case {
        float azimuth, altitude, roll;
        Vector3 gravity, magnetic;
    };
    auto& answers = Global<SimulatedDevice>().answers;
    // The gyro's own north is 30 degrees off, while a declination of 0 keeps the field free of any
    // part to the east, so that only the offset turns the needle.
    answers.gyroHeadingOffset = 30;
    answers.magneticDeclination = 0;
    const Vector3 field = MagneticField(answers.place);
    const float north = std::hypot(field.x, field.y);
    // The field's z axis points up, so the part into the ground has its sign turned.
    const float down = -field.z;
    for (const Case& c : {
             // Lying flat, the device's y axis points north and its z axis up, so the field is (0,
             // north, -down). Held upright, y points up and north lies behind the screen, which
             // gives (0, -down, -north).
             Case{0, -90, 0, {0, 0, 9.81f}, {0, north, -down}},   // on the table, its top to the north
             Case{0, 0, 0, {0, 9.81f, 0}, {0, -down, -north}},    // upright, looking north
             Case{90, 0, 0, {0, 9.81f, 0}, {-north, -down, 0}},   // looking east
             Case{0, 0, 90, {9.81f, 0, 0}, {-down, 0, -north}},   // on its left side
             Case{180, 90, 0, {0, 0, -9.81f}, {0, north, down}},  // looking up, its top to the north
         }) {
        answers.attitude = SimulatedDevice::Attitude(c.azimuth, c.altitude, c.roll);
        const OrientationSensors& sensors = services_->orientation;
        EXPECT_LT(Length(sensors.Gravity() - c.gravity), 1e-4f) << c.azimuth << " " << c.altitude;
        EXPECT_LT(Length(sensors.Magnetic() - c.magnetic), 1e-4f) << c.azimuth << " " << c.altitude;
        // In every attitude the rotation must bring gravity back to the vertical axis of the
        // world.
        EXPECT_LT(Length(sensors.GyroRotation() * sensors.Gravity() - Vector3(0, 0, 9.81f)), 1e-4f);
        const Vector3 needle = sensors.GyroRotation() * sensors.Magnetic();
        // The angle is taken from y towards x, in radians: 30 degrees are about 0.524.
        EXPECT_NEAR(std::atan2(needle.x, needle.y), 30 * std::numbers::pi / 180, 1e-5);
    }
}

TEST_F(DeviceTest, TheNeedlePointsBesideNorthAsInThatPlace) {
    struct Case {
        const char* name;
        LocationFix place;
        float declination, strength;  // published for 2020: degrees, microtesla
    };
    // West is negative, for longitudes and declinations alike. Places on both hemispheres and a
    // needle well to the west, in Rio, would expose a wrong sign despite the wide tolerances.
    for (const Case& c :
         {Case{"Zurich", {47.4, 8.5, 0}, 3.0f, 48.2f}, Case{"Sydney", {-33.9, 151.2, 0}, 12.7f, 57.0f},
          Case{"Seattle", {47.6, -122.3, 0}, 15.5f, 52.9f}, Case{"Rio", {-22.9, -43.2, 0}, -22.9f, 23.2f}}) {
        Global<SimulatedDevice>().answers.place = c.place;
        EXPECT_NEAR(services_->orientation.MagneticDeclination(), c.declination, 3) << c.name;
        EXPECT_NEAR(Length(services_->orientation.Magnetic()), c.strength, 2) << c.name;
    }
}

TEST_F(DeviceTest, SensorTimeStartsAnewWithTheFilter) {
    Frame();
    services_->orientation.ResetFilter();
    EXPECT_EQ(services_->orientation.GetState().motionTime, 0);
    Frame();
    EXPECT_DOUBLE_EQ(services_->orientation.GetState().motionTime, 1);
    services_->orientation.Stop();
    Frame();
    EXPECT_DOUBLE_EQ(services_->orientation.GetState().motionTime, 1);
    services_->orientation.Resume();
    Frame();
    // 3 and not 2: the time counts from the reset, so the second spent stopped is included once
    // the sensors resume.
    EXPECT_DOUBLE_EQ(services_->orientation.GetState().motionTime, 3);
}

TEST_F(DeviceTest, TheProfileChangesTheFacts) {
    // Written before Start, because the profile is read when the device is made. Facts it does not
    // name, such as the platform, keep their values.
    ASSERT_TRUE(Files::Write(folder_ / "device.json", R"({"model": "Other", "apiLevel": 22})"));
    Start();
    EXPECT_EQ(services_->facts.model, "Other");
    EXPECT_EQ(services_->facts.apiLevel, 22);
    EXPECT_EQ(services_->facts.platform, "Android");
}

TEST_F(DeviceTest, TheApplicationWaitsWhileAVideoPlays) {
    services_->system.PlayVideo("https://a.org/video.m3u8");
    // Playing is put off to the next frame, which both pauses and resumes the application.
    EXPECT_EQ(watcher_->calls, "");
    Frame();
    EXPECT_EQ(watcher_->calls, "pause resume ");
    EXPECT_EQ(Global<SimulatedDevice>().Calls().back().arguments, std::vector<std::string>{"https://a.org/video.m3u8"});
}

TEST_F(DeviceTest, ThePhoneSpeaksItsOwnLanguage) {
    SimulatedDevice& phone = Global<SimulatedDevice>();
    std::string said;
    phone.ask = [&](const std::string& text, const std::vector<std::string>& choices) {
        said += text;
        for (const std::string& choice : choices) said += "|" + choice;
        said += "\n";
        // The answer doubles as the index of the button: 2 is the third one, which refuses.
        // Nothing is ever granted, so each later request asks again.
        return static_cast<int>(PermissionAnswer::Denied);
    };
    phone.facts.language = "ja";
    services_->system.OpenSettings();
    Frame();
    EXPECT_EQ(said, "アプリの権限\n拒否した権限はありません。|すべて許可|閉じる\n");

    const auto request = [&](const char* language, const char* country, const std::vector<std::string>& names) {
        phone.facts.language = language;
        phone.facts.country = country;
        said.clear();
        services_->permissions.Request(names, 1, [](int, PermissionAnswer) {});
        Frame();
        return said;
    };
    const std::vector<std::string> coarseToo{kLocation[0], "android.permission.ACCESS_COARSE_LOCATION"};
    // Fine and coarse location share one question; two different permissions below give two lines
    // over one set of buttons.
    EXPECT_EQ(request("de", "AT", coarseToo),
              "Darf diese App auf den Standort dieses Geräts zugreifen?|Zulassen|Nicht jetzt|Nicht zulassen\n");
    EXPECT_EQ(request("en", "GB", {kLocation[0], "android.permission.RECORD_AUDIO"}),
              "Allow this app to use your location?\nAllow this app to record audio?|Allow|Not now|Don’t allow\n");
    // For Chinese the country chooses the script: traditional for HK, simplified for SG. A
    // language without texts, such as Dutch, falls back to English.
    EXPECT_TRUE(request("zh", "HK", kLocation).ends_with("|允許|暫時不要|不允許\n"));
    EXPECT_TRUE(request("zh", "SG", kLocation).ends_with("|允许|暂时不要|不允许\n"));
    EXPECT_EQ(request("nl", "NL", kLocation), "Allow this app to use your location?|Allow|Not now|Don’t allow\n");

    // Japanese has no Latin letters, so that a forgotten text shows.
    request("ja", "JP",
            {"p.LOCATION", "p.CAMERA", "p.RECORD_AUDIO", "p.READ_STORAGE", "p.READ_CONTACTS", "p.READ_PHONE_STATE"});
    // The arguments are digits, so any Latin letter in what was said comes from the phone's own
    // texts.
    services_->system.OpenSettings();
    services_->system.OpenLink("1");
    services_->system.PlayVideo("2");
    services_->speaking.Speak("3");
    services_->sharing.Mail("4", "", "", "");
    services_->sharing.Open("5", "", "", "");
    services_->sharing.OpenNetwork("6", "", "", "");
    services_->sharing.SaveToGallery("7", "", "", "", [](int) {});
    Frame();
    EXPECT_NE(said.find("共有\n5|閉じる"), said.npos);
    // The cast matters because isalpha is undefined for negative values, which the bytes of
    // Japanese text can be where char is signed.
    EXPECT_EQ(std::ranges::count_if(said, [](char c) { return std::isalpha(static_cast<unsigned char>(c)); }), 0)
        << said;
}

TEST_F(DeviceTest, WhatThePhoneSaysIsThereInAllLanguages) {
    const Json texts = RequireJson(Global<Resources>().ReadText("phone", "json").value());
    for (const auto& [english, translations] : texts.items()) {
        for (const char* language : {"de", "es", "fr", "it", "ja", "ko", "pt", "ru", "zh_CN", "zh_TW"}) {
            // A missing translation reads as empty here, so both cases fail. English needs no
            // entry, being the key itself.
            EXPECT_NE(translations.value(language, ""), "") << english << " " << language;
        }
    }
}

TEST_F(DeviceTest, CallsAreRecorded) {
    // Starts with a text that is no valid outcome, so that an empty answer differs from none at
    // all.
    std::string problem = "none yet";
    services_->kits.CheckDependencies([&](const std::string& p) { problem = p; });
    services_->kits.LogEvent("Share - Finished", {{"Label", "x"}});
    services_->system.OpenLink("https://example.org/?a=$(b)");
    Frame();
    EXPECT_EQ(problem, "");
    const std::deque<SimulatedDevice::Call> expected{
        {"ServiceKits.LogEvent", {"Share - Finished", "Label=x"}},
        {"SystemActions.OpenLink", {"https://example.org/?a=$(b)"}},
    };
    // Compares the whole list, so the check of dependencies must leave no record, and the link
    // must arrive with its special characters unchanged.
    EXPECT_EQ(Global<SimulatedDevice>().Calls(), expected);

    std::string shown;
    Global<SimulatedDevice>().ask = [&](const std::string& text, const auto&) {
        shown += text;
        return 0;
    };
    // Each é takes two bytes in UTF-8, so the text has 303. What is shown ends after the last x:
    // shortening must not leave half a character before the ellipsis.
    services_->sharing.Open("Eclipse", std::string(299, 'x') + "éé", "", "text/plain");
    Frame();
    EXPECT_EQ(shown, "Share\nEclipse\n" + std::string(299, 'x') + "…");

    Global<SimulatedDevice>().OpenApplication("sample://a");
    EXPECT_EQ(services_->system.LaunchLink(), "sample://a");
    services_->system.ClearLaunchLink();
    EXPECT_EQ(services_->system.LaunchLink(), "");
}

}  // namespace
}  // namespace Engine
