/*
 * Checks that a reminder keeps its content when it is stored, and that list, file and phone stay
 * in step. The first tests turn a Notification into the map of strings it travels as and build a
 * second one from that map. The later ones drive a NotificationProvider together with its States
 * and compare the provider's list, what waits on the phone, and what a new provider finds after
 * Restart. Expected lists are written as the names joined in order of time, so one short string
 * checks content and order at once.
 */
#include "app/screens/reminders/NotificationProvider.h"

#include <nlohmann/json.hpp>

#include "app/core/test/CoreFixture.h"
#include "app/screens/reminders/KeptReminders.h"
#include "astronomy/mechanics/time/TimeUtils.h"
#include "common/foundation/basics/Json.h"
#include "common/services/reminders/NotificationScript.h"
#include "engine/device/DeviceServices.h"
#include "engine/files/FileWriter.h"
#include "engine/files/Files.h"
#include "sky/catalog/places/TimeZoneMap.h"

namespace Tovu::Quenvar {
namespace {

using LocationService::Location;
using namespace std::chrono;

// Julian dates count in days, so an hour is a 24th of one and 1.5 * kHour means 90 minutes.
constexpr double kHour = 1.0 / 24;
const Location kFunchal(32.65, -16.9167, 0);

// The time zone is looked up from the coordinates, so a case needs just a moment and a place to
// get the local clock.
SkyParams At(double jd, const Location& place = kFunchal) {
    return {jd, place, Sky::TimeZoneOf(place)};
}
double Jd(sys_seconds time) {
    return Astronomy::AstroDate::Convert(time).JulianDate();
}

class NotificationTest : public CoreTest {
protected:
    // The id comes from outside the map, here a fixed 7, while everything else has to be rebuilt
    // from UserInfo alone.
    static Notification ReadBack(const Notification& notification) { return {7, notification.UserInfo()}; }
};

TEST_F(NotificationTest, IsTheSameAfterItsWayThroughThePhone) {
    // The quotation marks in the name have to be escaped in the JSON text, and the name differs
    // from the search text so that a mix-up of the two would show.
    const Location place(2267827, "Funchal \"Lido\"", "funchal", "Atlantic/Madeira", "PT", 32.65, -16.9167, 12.5);
    // The date is 29 July 2026, 20:20 UTC. The other values mix a negative number, a zero and
    // 0.123456f, whose digits a shorter decimal text would cut off.
    const ResultItemData data{2461251.3472222224, -2.25f, 295.125f, 0, 0.123456f, 114, 99.7f, 22, 151, true};
    // The name has letters beyond ASCII and a placeholder, which has to come back as it was
    // written and not filled in.
    const Notification written("Größe %TIME% 月", At(data.jd, place), data);
    const Notification read = ReadBack(written);
    EXPECT_EQ(read.Id(), 7);
    EXPECT_EQ(read.Name(), written.Name());
    EXPECT_EQ(read.Param(), written.Param());
    EXPECT_EQ(read.Param().TimeZone, written.Param().TimeZone);
    EXPECT_EQ(read.Location().Name, place.Name);
    EXPECT_EQ(read.Location().Search, "funchal");
    EXPECT_EQ(read.Location().Country, "PT");
    // The tolerance of 1e-8 days is just under a millisecond. The float below is compared exactly.
    EXPECT_NEAR(read.Data().jd, data.jd, 1e-8);
    EXPECT_EQ(read.Data().moonAlt, data.moonAlt);
    EXPECT_TRUE(read.Data().milkyWayVisibility);
    // Writing what was read gives the same text again, so values do not drift when a reminder is
    // stored many times.
    EXPECT_EQ(read.UserInfo(), written.UserInfo());
    // This pins the stored form too: the visibility comes last and is the text True, not a JSON
    // boolean.
    EXPECT_TRUE(written.UserInfo().at("Data").ends_with(R"("MilkyWayVisibility":"True"})"));
}

TEST_F(NotificationTest, ShowsTheClocksOfItsPlace) {
    struct Case {
        Location place;
        sys_seconds time;
        const char* text;
    };
    // Times go in as UTC and come out on the clock of the place. Funchal is one hour ahead in July
    // and level in December, so 20:20 gives 21:20 and 20:20. Offsets that are no whole hours also
    // carry the date over midnight: 20:20 plus 5:45 is 2:05 on the next day.
    const Case cases[] = {
        {kFunchal, sys_days(2026y / July / 29) + 20h + 20min, "Jul 29, 2026 21:20"},
        {kFunchal, sys_days(2026y / December / 29) + 20h + 20min, "Dec 29, 2026 20:20"},
        {{27.7, 85.3, 1400}, sys_days(2026y / July / 29) + 20h + 20min, "Jul 30, 2026 2:05"},  // 5:45 ahead
        {{22.57, 88.36, 9}, sys_days(2026y / July / 29) + 20h + 20min, "Jul 30, 2026 1:50"},   // 5:30
        // Berlin's clocks show this hour twice.
        {{52.5, 13.4, 40}, sys_days(2026y / October / 25) + 0h + 30min, "Oct 25, 2026 2:30"},
        {{52.5, 13.4, 40}, sys_days(2026y / October / 25) + 1h + 30min, "Oct 25, 2026 2:30"},
        {{52.5, 13.4, 40}, sys_days(2026y / October / 25) + 2h, "Oct 25, 2026 3:00"},
    };
    for (const auto& [place, time, text] : cases) {
        const Notification notification("", At(Jd(time), place), {});
        EXPECT_EQ(notification.FormatTime(), text);
        // The zone has to survive storage as well, otherwise the copy would show another hour than
        // the original.
        EXPECT_EQ(ReadBack(notification).FormatTime(), text);
    }
}

TEST_F(NotificationTest, LastsAlsoWithAValueThatIsNoNumber) {
    // JSON has no way to write NaN as a number, so such a value is read back as 0 and the rest of
    // the reminder stays usable.
    const Notification read = ReadBack(Notification("", At(2461251, {10, 20, NAN}), {.sunAz = NAN}));
    EXPECT_EQ(read.Location().Altitude, 0);
    EXPECT_EQ(read.Data().sunAz, 0);
}

// The stored date has fewer digits than the moment.
TEST_F(NotificationTest, KeepsEachMinuteOfADay) {
    // On this day the clocks of Funchal go forward, so the minutes include the jump of summer
    // time.
    const double begin = Jd(sys_days(2026y / March / 29));
    for (int minute = 0; minute < 1440; ++minute) {
        const Notification notification("", At(begin + minute / 1440.0), {});
        // A stored date that came back a fraction of a second early could show 11:59 for 12:00.
        // The loop covers all 1440 minutes because such rounding hits some of them and spares
        // others.
        ASSERT_EQ(ReadBack(notification).FormatTime(), notification.FormatTime()) << minute;
    }
}

TEST_F(NotificationTest, NamesAPlaceAndSaysWhereItIs) {
    // kFunchal has no name, so the coordinates stand alone and include seconds: 0.65 degrees are
    // 39 minutes and 0.9167 degrees are 55. With a name, the seconds are left out. The date of 0
    // plays no part in this text.
    EXPECT_EQ(Notification("", At(0), {}).FormatLocation(), "32° 39' 00''N 16° 55' 00''W");
    Location named = kFunchal;
    named.Name = "Funchal";
    EXPECT_EQ(Notification("", At(0, named), {}).FormatLocation(), "Funchal (32° 39'N 16° 55'W)");
}

TEST_F(NotificationTest, SaysWhatItCannotRead) {
    const UserInfo good = Notification("Moon", At(2461251), {}).UserInfo();
    // Takes a readable map, removes one entry, puts the given value in its place if there is one,
    // and returns the message of the exception or an empty text when nothing was thrown. A nullopt
    // therefore tests a missing key and an empty string a key without content.
    const auto errorWith = [&](const char* key, std::optional<std::string> value) -> std::string {
        UserInfo userInfo = good;
        userInfo.erase(key);
        if (value) userInfo[key] = *value;
        try {
            // FormatTime is called inside the try, so a date that is refused only when it is
            // formatted counts as an error too.
            Notification(1, userInfo).FormatTime();
        } catch (const std::exception& error) {
            return error.what();
        }
        return "";
    };
    for (const char* key : {"Name", "Jd", "Location", "Data"}) EXPECT_NE(errorWith(key, std::nullopt), "") << key;
    // The last two are proper numbers, yet no dates that a reminder can have, so parsing them is
    // not enough.
    for (const char* jd : {"", "tomorrow", "1e300", "-5"}) EXPECT_NE(errorWith("Jd", jd), "") << jd;
    // None of these holds a usable object: no JSON at all, a number, an object without fields, and
    // an array.
    for (const char* json : {"", "5", "{}", "[1]"}) {
        EXPECT_EQ(errorWith("Location", json), "Location is null") << json;
        EXPECT_EQ(errorWith("Data", json), "Data is null") << json;
    }
    // A latitude has to lie between -90 and 90, so 91 makes the whole place unreadable.
    EXPECT_EQ(errorWith("Location", R"({"Id":1,"Name":null,"Search":5,"TimeZone":null,"Country":null,)"
                                    R"("Latitude":91,"Longitude":"5","Altitude":0})"),
              "Location is null");
    // With a latitude in range the place is accepted, although Search is a number, Longitude is a
    // text and Name and Country are null. Reading is lenient about types but not about the range.
    EXPECT_EQ(errorWith("Location", R"({"Id":-1,"Name":null,"Search":5,"TimeZone":"Asia/Tokyo","Country":null,)"
                                    R"("Latitude":50.5,"Longitude":"5","Altitude":0})"),
              "");
}

class NotificationProviderTest : public NotificationTest {
protected:
    static double Now() { return TimeUtils::GetNowJD(); }
    // The names with the minutes until the phone shows them, in the order of time.
    static std::string Scheduled() {
        // The map sorts by minutes. Names that fall on the same minute are joined under one number
        // instead of replacing each other.
        std::map<long, std::string> found;
        for (const auto& notification : NotificationScript::Instance()->ScheduledLocalNotifications()) {
            const auto wait = notification.fireDate - Engine::Global<Engine::Clock>().Utc();
            // Rounding to whole minutes hides the small errors of the date arithmetic, so the
            // expected texts can be exact.
            found[round<minutes>(wait).count()] += notification.userInfo.at("Name");
        }
        std::string text;
        for (const auto& [wait, name] : found) text += (text.empty() ? "" : " ") + name + std::to_string(wait);
        return text;
    }
    static std::string Names(const NotificationProvider& provider) {
        std::string names;
        for (const auto& notification : provider.Notifications()) names += notification->Name();
        return names;
    }
};

TEST_F(NotificationProviderTest, RemindersLastUntilTheirMoment) {
    std::optional<States> states(std::in_place);
    std::optional<NotificationProvider> provider(std::in_place, *states, nullptr);
    // Provider and states are both gone before Restart and built anew after it, so what the list
    // shows then has come out of storage. The states are saved first because the chosen lead time
    // has to survive as well.
    const auto restart = [&] {
        provider.reset();
        states->Save();
        states.reset();
        Restart();
        states.emplace();
        provider.emplace(*states, nullptr);
    };
    provider->AddNotification("b", At(Now() + 1.5 * kHour), {});
    provider->AddNotification("c", At(Now() + 5 * kHour), {});
    // The lead time at the start is 5 minutes: 90 - 5 is 85, and 5 hours are 300 - 5 = 295.
    EXPECT_EQ(Scheduled(), "b85 c295");

    // For c the alert moves to 300 - 120 = 180 minutes. For b it would lie 30 minutes in the past,
    // so its old alert at 85 stays.
    states->SetChosenReminder(4);  // two hours: too late for the first one, so it comes as before
    EXPECT_EQ(Scheduled(), "b85 c180");
    for (const std::string name : {"B", "b"}) {
        // SetName changes the listed object itself, and UpdateNotification then brings the phone
        // up to date. The alert of b must keep its 85 minutes through both renamings, although the
        // chosen lead time no longer fits it.
        provider->Notifications()[0]->SetName(name);
        provider->UpdateNotification();
        EXPECT_EQ(Scheduled(), name + "85 c180") << "its text may change";
    }
    provider->AddNotification("a", At(Now() + 0.5 * kHour), {});
    restart();
    EXPECT_EQ(Names(*provider), "abc");
    // With 30 minutes of lead b comes at 90 - 30 = 60 and c at 300 - 30 = 270. For a nothing is
    // left of its 30 minutes, so it stays in the list without a waiting alert.
    states->SetChosenReminder(2);
    EXPECT_EQ(Scheduled(), "b60 c270");
    restart();
    EXPECT_EQ(Names(*provider), "abc");
    // The last one goes first, since removing the first would shift the others and leave no index
    // 2.
    provider->RemoveNotification(provider->Notifications()[2]);
    provider->RemoveNotification(provider->Notifications()[0]);
    restart();
    EXPECT_EQ(Names(*provider), "b");
    // This overload finds the reminder by moment and place, without needing the listed object.
    provider->RemoveNotification(At(Now() + 1.5 * kHour));
    EXPECT_EQ(Scheduled(), "");
    restart();
    EXPECT_EQ(Names(*provider), "");
    EXPECT_EQ(log_.Errors(), Texts());
}

TEST_F(NotificationProviderTest, ThePhoneGetsOnlyWhatHasChanged) {
    // The ids are sorted because the test is about which ones wait, not about their order on the
    // phone.
    const auto ids = [] {
        std::vector<int> waiting = Engine::Global<Engine::DeviceServices>().notifications.Waiting();
        std::ranges::sort(waiting);
        return waiting;
    };
    States states;
    NotificationProvider provider(states, nullptr);
    // The letter's code serves as the number of hours, 97 for a to 99 for c, so that the names
    // follow the order of time.
    for (const char* name : {"a", "b", "c"}) provider.AddNotification(name, At(Now() + name[0] * kHour), {});
    EXPECT_EQ(ids(), (std::vector{1, 2, 3}));
    provider.Notifications()[1]->SetName("d");
    provider.UpdateNotification();
    // The renamed reminder gets a new id, 4 for 2, while 1 and 3 show that the untouched ones were
    // not scheduled again.
    EXPECT_EQ(ids(), (std::vector{1, 3, 4}));
    provider.RemoveNotification(provider.Notifications()[0]);
    EXPECT_EQ(ids(), (std::vector{3, 4}));
    Restart();
    States sameStates;
    // The renamed one still stands before c because its moment is that of b. Loading an unchanged
    // list leaves the ids on the phone as they are.
    EXPECT_EQ(Names(NotificationProvider(sameStates, nullptr)), "dc");
    EXPECT_EQ(ids(), (std::vector{3, 4}));
}

TEST_F(NotificationProviderTest, ListsOnlyWhatTheNextStartFinds) {
    const std::string file = data_ / "reminders.json";
    const std::string beside = file + ".new";  // a folder with this name keeps the file from being written
    States states;
    std::optional<NotificationProvider> provider(std::in_place, states, nullptr);
    // Asking also clears the loss, so each call reports just what was lost since the one before.
    const auto isLost = [] { return Engine::Global<Engine::FileWriter>().TakeLoss(); };
    // The names are read after the writer has finished and a frame has passed, so they show the
    // list once the outcome of the write is known.
    const auto change = [&](const auto& what) {
        what();
        Engine::Global<Engine::FileWriter>().Finish();
        Frame();
        return Names(*provider);
    };
    const auto add = [&](const char* name) {
        return change([&] { provider->AddNotification(name, At(Now() + name[0] * kHour), {}); });
    };
    ASSERT_TRUE(Engine::Files::MakeFolder(beside));
    EXPECT_EQ(add("a"), "") << "there is no file yet";
    ASSERT_TRUE(Engine::Files::DeleteFolder(beside));
    EXPECT_EQ(add("a"), "a");
    ASSERT_TRUE(Engine::Files::MakeFolder(beside));
    EXPECT_EQ(add("b"), "a");
    // Removing needs a successful write just as adding does. When the file keeps the reminder, the
    // list and the phone keep it too.
    EXPECT_EQ(change([&] { provider->RemoveNotification(provider->Notifications()[0]); }), "a");
    EXPECT_TRUE(isLost());
    EXPECT_EQ(NotificationScript::Instance()->ScheduledLocalNotifications().size(), 1u);
    EXPECT_EQ(change([&] { provider->UpdateNotification(); }), "a");
    EXPECT_FALSE(isLost()) << "nobody has changed anything";
    ASSERT_TRUE(Engine::Files::DeleteFolder(beside));

    // What cannot be read is not written over.
    const std::string stored = *Engine::Files::Read(file);
    // A folder in place of the file makes reading fail, which has to be told apart from a file
    // that does not exist yet.
    ASSERT_TRUE(Engine::Files::Delete(file) && Engine::Files::MakeFolder(file));
    provider.emplace(states, nullptr);
    add("c");
    EXPECT_TRUE(isLost());
    ASSERT_TRUE(Engine::Files::DeleteFolder(file) && Engine::Files::Write(file, stored));
    // The provider that could not read before finds the stored a again, without being built anew,
    // and adds c to it.
    EXPECT_EQ(add("c"), "ac");
    EXPECT_FALSE(isLost());
    provider.emplace(states, nullptr);
    EXPECT_EQ(Names(*provider), "ac");
}

TEST_F(NotificationProviderTest, OneReminderForEachMomentAndPlace) {
    States states;
    NotificationProvider provider(states, nullptr);
    const SkyParams moment = At(Now() + 1);
    const auto places = [&](double kilometres) {
        Location place = moment.Location;
        // A degree of latitude is about 111.2 kilometres, so 5 kilometres are 0.045 degrees.
        place.Latitude += kilometres / 111.2;
        return place;
    };
    provider.AddNotification("a", moment, {});
    // Half a minute and 5 kilometres away still counts as the same reminder, so b is not added.
    // Below, 12 kilometres or a full minute are enough for one of its own.
    provider.AddNotification("b", At(moment.Jd + 30 * SkyParams::Second, places(5)), {});
    EXPECT_EQ(Names(provider), "a");
    // CreateNotification hands out the listed object itself when there is one, and the name passed
    // in is ignored.
    EXPECT_EQ(provider.CreateNotification("b", moment, {}), provider.Notifications()[0]);
    provider.AddNotification("c", At(moment.Jd, places(12)), {});
    provider.AddNotification("d", At(moment.Jd - SkyParams::Minute), {});
    EXPECT_EQ(Names(provider), "dac");
    provider.AddNotification("past", At(Now() - kHour), {});
    EXPECT_EQ(Names(provider), "dac");
    EXPECT_FALSE(provider.HasNotification(At(moment.Jd + SkyParams::Minute)));
}

TEST_F(NotificationProviderTest, TakesOverWhatThePhoneHasAndSkipsWhatItCannotRead) {
    // The first entry can be read. The second has a name but no date, place or data, so it costs
    // one logged error and must not keep the first from being taken over.
    std::vector<LocalNotification> scheduled{
        Notification("a", At(Now() + 1), {}).Local(Engine::Global<Engine::Clock>().Utc() + 1h),
        {0, Engine::Global<Engine::Clock>().Utc() + 1h, "text", "title", {{"Name", "x"}}}};
    NotificationScript::Instance()->ScheduleLocalNotifications(scheduled);
    States states;
    NotificationProvider provider(states, nullptr);
    EXPECT_EQ(Names(provider), "a");
    EXPECT_EQ(log_.Errors().size(), 1u);
    // Reading alone leaves the phone as it was. Only the update replaces its contents by the list,
    // which drops the unreadable entry and moves the other from 60 minutes to 1440 - 5 = 1435.
    EXPECT_EQ(NotificationScript::Instance()->ScheduledLocalNotifications().size(), 2u);
    provider.UpdateNotification();
    EXPECT_EQ(Scheduled(), "a1435");
}

TEST_F(NotificationProviderTest, TheReminderThatOpenedTheApplicationReachesTheFirstHandler) {
    {
        States states;
        NotificationProvider(states, nullptr).AddNotification("a", At(Now() + kHour), {});
    }
    Restart();
    auto& clock = Engine::Global<Engine::Clock>();
    clock.SetTimeZone("Atlantic/Madeira");
    // The alert is due after 60 - 5 = 55 minutes, so it is showing by now, while the moment itself
    // is still 4 minutes away.
    clock.SetUtc(clock.Utc() + 56min);
    Frame();
    Phone().TapNotification(1);
    // Script and frames run before any provider exists, so the tap has to be kept until somebody
    // can receive it.
    NotificationScript::Instance();
    for (int i = 0; i < 3; ++i) Frame();
    States states;
    std::string received;
    NotificationProvider provider(states, [&](const NotificationRef& notification, bool active) {
        received += notification->Name() + (active ? "+" : "-");
    });
    // The minus stands for a false active flag: this reminder started the application instead of
    // reaching it while in use.
    EXPECT_EQ(received, "a-");
    // Later ones go to those who listen then. A place may arrive as an object.
    const auto token = provider.EventNotificationReceived.Subscribe(
        [&](const NotificationRef& notification, bool) { received += notification->Name(); });
    auto json = Json(Notification("b", At(Now()), {}).UserInfo());
    // UserInfo holds the place as JSON text inside a string. Here it is replaced by the parsed
    // object, and both forms have to be understood.
    json["Location"] = RequireJson(json["Location"].get<std::string>());
    EXPECT_TRUE(provider.ParseEventNotification(NotificationPayload::FromJson(JsonText(json))));
    // Just one b is added, so the handler given to the constructor is not called for later
    // reminders.
    EXPECT_EQ(received, "a-b");
    EXPECT_FALSE(provider.ParseEventNotification(NotificationPayload::FromJson("5")));
    EXPECT_FALSE(provider.ParseEventNotification(NotificationPayload::FromJson("{}")));
    EXPECT_EQ(received, "a-b");
}

TEST_F(NotificationProviderTest, ThePhoneGoesOnShowingAReminderAfterItsMoment) {
    {
        States states;
        NotificationProvider(states, nullptr).AddNotification("a", At(Now() + kHour), {});
    }
    Restart();
    auto& clock = Engine::Global<Engine::Clock>();
    // Two hours later both the alert at 55 minutes and the moment at 60 have passed, so the new
    // list leaves the reminder out.
    clock.SetUtc(clock.Utc() + 2h);
    Frame();
    States states;
    EXPECT_EQ(Names(NotificationProvider(states, nullptr)), "");
    EXPECT_EQ(Phone().ShownNotifications().size(), 1u) << "it may still be tapped";
}

TEST_F(NotificationProviderTest, KeepsTheSkyOfTheMoment) {
    // The Sun is 3 degrees below the horizon, so there is no shadow and the ratio is 0. The Milky
    // Way is not visible although it stands 22 degrees high, with twilight and a full Moon in the
    // sky.
    const ResultItemData data = NotificationProvider::CreateData(At(Jd(sys_days(2026y / July / 29) + 20h + 20min)));
    EXPECT_NEAR(data.sunAlt, -3, 0.5);
    EXPECT_NEAR(data.sunAz, 295, 1);
    EXPECT_EQ(data.sunShadowRatio, 0);
    EXPECT_NEAR(data.moonAlt, 0, 1);
    EXPECT_NEAR(data.moonAz, 114, 1);
    EXPECT_GT(data.moonIllumination, 99);
    EXPECT_NEAR(data.milkyWayAlt, 22, 1);
    EXPECT_FALSE(data.milkyWayVisibility);
}

}  // namespace
}  // namespace Tovu::Quenvar
