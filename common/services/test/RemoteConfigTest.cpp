/*
 * Checks how remote options are fetched, stored, drawn and forced by links, and when UpdateManager
 * tells its subscribers about time and network. Option tests put remote_config.json in place or
 * run a local server, start the services, and read values through Options(). Start drops the
 * running application but leaves the files and preferences, so a second Start acts as the next
 * launch on the same device. The UpdateManager tests need no services: they add the component to a
 * scene and move the clock by hand.
 */
#include "common/services/updates/RemoteConfig.h"

#include <atomic>
#include <set>
#include <thread>

#include "common/foundation/basics/Extensions.h"
#include "common/foundation/basics/Json.h"
#include "common/foundation/device/PixelScale.h"
#include "common/foundation/metrics/AppAnalytics.h"
#include "common/foundation/startup/Dispatcher.h"
#include "common/foundation/test/Fixture.h"
#include "common/services/Startup.h"
#include "common/services/links/OpenURLManager.h"
#include "common/services/server/InternetChecker.h"
#include "common/services/updates/UpdateManager.h"
#include "engine/base/Screen.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "engine/files/Preferences.h"
#include "engine/files/test/Kill.h"
#include "engine/net/test/LocalServer.h"

namespace Tovu::Service {
namespace {

using Engine::Global;
using Engine::LocalServer;

class RemoteConfigTest : public ServicesTest {
protected:
    // ASSERT_TRUE returns from its function, which a constructor does not allow, so the copying
    // has a method of its own.
    RemoteConfigTest() { CopyResources(); }

    // What ships, but for the classes that only the application knows.
    void CopyResources() {
        const std::string resources = Engine::Folders::Shipped() + "/";
        for (const char* name : {"versions.json", "reserve_apps.json"}) {
            ASSERT_TRUE(Engine::Files::Copy(resources + name, data_ / name));
        }
        Json groups = RequireJson(*Engine::Files::Read(resources + "startup.json"));
        for (Json& group : groups) {
            // The list is rebuilt inside its group, so the groups and the order of the classes
            // that stay are as shipped.
            Json classes = Json::array();
            for (const Json& name : group["classes"]) {
                if (!name.get<std::string>().starts_with("Tovu.Quenvar.")) classes.push_back(name);
            }
            group["classes"] = classes;
        }
        ASSERT_TRUE(Engine::Files::Write(data_ / "startup.json", JsonText(groups)));
    }
    // Settings and the data folder have to be in place before StartServices. With an empty server
    // the application runs on what is stored.
    void Start(const std::string& server = {}) {
        Reset();
        Engine::Files::Write(data_ / "settings.json", "{\"appId\": \"quenvar\", \"apiUrl\": \"" + server + "\"}");
        Global<Engine::Folders>().SetReadOnlyData(data_.Path());
        RegisterServiceTypes();
        StartServices();
    }
    static RemoteConfig& Options() { return *RemoteConfig::Instance(); }
    // The options are written before the start, so they play the part of what an earlier run has
    // saved.
    void Store(const std::string& options) {
        ASSERT_TRUE(Engine::Files::Write(data_ / "remote_config.json", options));
        Start();
    }
    static void Open(const std::string& link) {
        OpenURLManager::OnOpenedByURL(link);
        // The frames give the application time to act on the link before a test reads the option.
        for (int i = 0; i < 3; ++i) Frame();
    }
};

TEST_F(RemoteConfigTest, AVariantIsDrawnOnceByItsWeight) {
    // The bare 7 between the variants is no variant and takes no index: "b" is number 1, not 2.
    const auto option = [](const std::string& version, const std::string& first, const std::string& second) {
        return R"({"key": {"version": ")" + version + R"(", "variants": [{"variant_value": "a", "variant_weight": )" +
               first + R"(}, 7, {"variant_value": "b", "variant_weight": )" + second + "}]}}";
    };
    // With weights 0 and 1 the draw can have one result, which keeps the test free of chance. A
    // weight may also be written as text.
    Store(option("1", "0", "\"1\""));
    EXPECT_EQ(Options().GetValue<std::string>("key"), "b");
    // The drawn index is kept under the option's name and version, which is why version 2 below
    // draws again.
    EXPECT_EQ(Global<Engine::Preferences>().GetInt("config-key-1"), 1);
    // Other weights change nothing for this installation; a new version does.
    Store(option("1", "1", "0"));
    EXPECT_EQ(Options().GetValue<std::string>("key"), "b");
    Store(option("2", "1", "0"));
    EXPECT_EQ(Options().GetValue<std::string>("key"), "a");
    // Index 9 is past the two variants and gives the last one. A new draw with the weights 1 and 0
    // would have given "a".
    Global<Engine::Preferences>().SetInt("config-key-2", 9);  // there were more of them
    EXPECT_EQ(Options().GetValue<std::string>("key"), "b");
}

TEST_F(RemoteConfigTest, EveryVariantFindsSomebody) {
    Json options;
    // Without weights the variants share the chance equally. That 100 separate draws miss one of
    // three values has a probability of about 3 * (2/3)^100, far below one in a billion.
    for (int i = 0; i < 100; ++i) {
        options[std::to_string(i)]["variants"] = {
            {{"variant_value", 1}}, {{"variant_value", 2}}, {{"variant_value", 3}}};
    }
    Store(JsonText(options));
    std::set<int> drawn;
    for (int i = 0; i < 100; ++i) drawn.insert(Options().GetValue<int>(std::to_string(i)));
    EXPECT_EQ(drawn, (std::set{1, 2, 3}));
}

TEST_F(RemoteConfigTest, ValuesTakeTheKindThatIsAskedFor) {
    const auto option = [](const std::string& value) { return R"({"variants": [{"variant_value": )" + value + "}]}"; };
    Store("{\"half\": " + option("2.5") + ", \"text\": " + option("\"42\"") + ", \"yes\": " + option("\"yes\"") +
          ", \"true\": " + option("\"True\"") + ", \"map\": " + option("{\"a\": 1}") + "}");
    // A fraction is cut off, not rounded up, and text holding a number is read as that number.
    EXPECT_EQ(Options().GetValue<int>("half"), 2);
    EXPECT_EQ(Options().GetValue<int>("text"), 42);
    EXPECT_EQ(Options().GetValue<std::string>("half"), "2.5");
    EXPECT_TRUE(Options().GetValue<bool>("true"));
    EXPECT_EQ(Options().GetValue<Json>("map"), Json({{"a", 1}}));
    // An option that does not exist gives the default of its type and logs nothing, as the check
    // of the log below confirms.
    EXPECT_EQ(Options().GetValue<int>("missing"), 0);
    EXPECT_TRUE(log_.Errors().empty());
    // Asked after the log was found empty, because "yes" is not taken for a bool: it gives false
    // and one error.
    EXPECT_FALSE(Options().GetValue<bool>("yes"));
    EXPECT_EQ(log_.Errors().size(), 1u);
}

TEST_F(RemoteConfigTest, LinksForceOptionsForThisRun) {
    Store(
        R"({"key": {"variants": [{"variant_value": 1, "variant_weight": 1}, {"variant_value": 2, "variant_weight": 0}]}})");
    // The link names an index counted from zero, so 1 picks the second variant, whose value is 2.
    // Its weight of 0 means that no draw could have picked it.
    Open("quenvar://x/abtest/key=1");
    EXPECT_EQ(Options().GetValue<int>("key"), 2);
    // Index 9 does not exist, so the option returns to the variant that its weights give.
    Open("quenvar://x/abtest/key=9");
    EXPECT_EQ(Options().GetValue<int>("key"), 1);
    // The option is in no file: a link can create one. Its value ends at the space, for text as
    // well as for numbers.
    Open("quenvar://x/config/other=42 more");
    EXPECT_EQ(Options().GetValue<int>("other"), 42);
    EXPECT_EQ(Options().GetValue<std::string>("other"), "42");
    // A byte that is not valid UTF-8 gives no usable value, and the 42 from the link before does
    // not stay either.
    Open("quenvar://x/config/other=\xFF");
    EXPECT_EQ(Options().GetValue<int>("other"), 0);
}

TEST_F(RemoteConfigTest, AnOptionMeasuresTheScreenAnew) {
    Store(R"({"custom_dpi": {"variants": [{"variant_value": {}}]}})");
    Frame();
    Global<Engine::Screen>().Set(1080, 2340, 420, {});
    const float before = NotRoundedPixelScale(0);
    // The lower density alone changes nothing, because the scale measured at 420 is kept.
    Global<Engine::Screen>().Set(1080, 2340, 240, {});
    EXPECT_EQ(NotRoundedPixelScale(0), before);
    // The link sets some other option, not custom_dpi. Its arrival is enough to measure again, now
    // with 240, so the scale gets smaller.
    Open("quenvar://x/config/other=1");
    EXPECT_LT(NotRoundedPixelScale(0), before);
}

TEST_F(RemoteConfigTest, TheQuestionIsKnownByItsHash) {
    const std::string text =
        Configs::ConfigDataProvider::QueryText({"config", "rateConfig", "timeOfferConfig", "timeOfferLayouts", "apps"});
    // A single changed space gives another hash, so the text must stay the same byte for byte. On
    // failure the whole text is printed.
    EXPECT_EQ(Sha256Hash(text), "1c2c8f02c4f671695d53c95fcb0282d60d53fc952fde48e3e275b8a942fd8b61") << text;
    // The doubled spaces belong to the text.
    EXPECT_EQ(Configs::ConfigDataProvider::QueryText({"config"}), "query app  { app { id config  }  }");
}

TEST_F(RemoteConfigTest, TheApplicationStartsWithAnyServerAndWithNone) {
    const LocalServer good([](const LocalServer::Request&) {
        return LocalServer::Answer("200 OK", "Content-Type: application/json\r\n",
                                   R"({"data": {"app": {"config": {"key": {"variants": [{"variant_value": 5}]}}},
                                                "apps": [{"bundleId": "b", "name": "n", "platform": "android"}]}})");
    });
    const LocalServer garbage([](const LocalServer::Request&) { return std::string("\x01\x02\r\n\r\n"); });
    std::atomic<bool> isOver = false;
    // This server holds each question open until isOver is set, so the start has to get along
    // while its answer is pending. The flag is declared first, as the handler reads it by
    // reference.
    const LocalServer hanging([&](const LocalServer::Request&) {
        while (!isOver) std::this_thread::sleep_for(std::chrono::milliseconds(1));
        return std::string();
    });
    for (const std::string& server : {std::string(), hanging.Address("")}) {
        Start(server);
        WaitFor(Engine::Frames(100));
        EXPECT_EQ(log_.Errors(), Texts());
    }
    Start(garbage.Address(""));
    // The log is kept across starts: the two runs before added nothing, and this one adds both
    // errors.
    EXPECT_TRUE(WaitFor([&] { return log_.Errors().size() == 2; })) << "what failed, and what is missing for it";
    Start(good.Address(""));
    EXPECT_TRUE(WaitFor([&] { return Options().GetValue<int>("key") == 5; }));
    // The next start knows it before a server answers.
    Start("");
    EXPECT_EQ(Options().GetValue<int>("key"), 5);
    // Still the two of the garbage server, so neither the good answer nor the start without a
    // server logged anything.
    EXPECT_EQ(log_.Errors().size(), 2u);
    // Lets the waiting handler return before the servers are destroyed at the end of the test.
    isOver = true;
}

TEST_F(RemoteConfigTest, AServerThatHasNothingLeavesWhatIsKnown) {
    std::atomic<int> answers = 0;
    const LocalServer server([&](const LocalServer::Request&) {
        const char* const first = R"({"data": {"app": {"config": {"key": 5}}, "apps": []}})";
        // The first answer brings both parts, and later ones bring null for both.
        return LocalServer::Answer("200 OK", "Content-Type: application/json\r\n",
                                   answers++ == 0 ? first : R"({"data": {"app": null, "apps": null}})");
    });
    Start(server.Address(""));
    Phone().answers.network = Engine::Reachability::None;  // so that no ping counts as a question
    auto& provider = Initializer::ServiceInitializer::Instance<Initializer::ConfigInitializer>()->ConfigDataProvider();
    Texts arrived;
    const auto token = provider.DataFetchCompleted.Subscribe([&](const std::string& tag) { arrived.push_back(tag); });
    WaitFor([&] { return arrived.size() == 2; });
    EXPECT_EQ(provider.Data("config"), Json({{"key", 5}}));
    auto& clock = Global<Engine::Clock>();
    // A day later the provider asks again, and this time it gets the nulls.
    clock.SetUtc(clock.Utc() + std::chrono::days(1));
    WaitFor([&] { return answers == 2; });
    // The second answer needs frames to be taken in, and a third question would show up in them
    // too.
    WaitFor(Engine::Frames(200));
    EXPECT_EQ(answers, 2);
    EXPECT_EQ(provider.Data("config"), Json({{"key", 5}}));
    EXPECT_EQ(provider.Data("apps"), Json::array());
    // The two tags are those of the first answer: nulls are not announced as new data.
    EXPECT_EQ(arrived, (Texts{"config", "apps"}));
}

// Two options of one answer have the same value, whatever interrupts its way here.
TEST_F(RemoteConfigTest, AKilledProcessLeavesWholeOptions) {
    // Each answer carries a higher number than the one before, so a value also tells how recent
    // its file is.
    std::atomic<int> offered = 0;
    const LocalServer server([&](const LocalServer::Request&) {
        const std::string option = R"({"variants": [{"variant_value": )" + std::to_string(++offered) + "}]}";
        return LocalServer::Answer("200 OK", "Content-Type: application/json\r\n",
                                   R"({"data": {"app": {"config": {"first": )" + option + R"(, "between": ")" +
                                       std::string(20000, 'x') + R"(", "last": )" + option + "}}}}");
    });
    // Only what the options need.
    ASSERT_TRUE(Engine::Files::Write(data_ / "startup.json", R"([{"classes": ["Tovu.Dispatcher"]},
        {"classes": ["Tovu.Service.Core.BaseServiceStates", "Tovu.Metrics.AppAnalytics", "Tovu.Service.UpdateManager"]},
        {"classes": ["Tovu.Initializer.ConfigInitializer"]}])"));
    bool hasStarted = false;
    int last = 0;
    int changes = 0;
    Engine::KillBeforeEachChange(
        [&](int) {
            // Starts at the first call. Later calls go on with the running application and just
            // ask for new data.
            if (!std::exchange(hasStarted, true)) Start(server.Address(""));
            Initializer::ServiceInitializer::Instance<Metrics::AppAnalytics>()->NeedToRefreshData();
            const auto first = [] { return Options().GetValue<int>("first"); };
            const int before = first();
            // Ends as soon as a new value has arrived, and gives up after 5000 frames if none
            // does.
            for (int i = 0; i < 5000 && first() == before; ++i) {
                Frame();
                usleep(100);
            }
        },
        [&](int) {
            const auto text = Engine::Files::Read(data_ / "remote_config.json");
            // No file is fine until one has been seen. After that, a missing file is not excused.
            if (!text && last == 0) return;
            const Json options = RequireJson(text.value_or(""));
            const int first = options["first"]["variants"][0]["variant_value"];
            EXPECT_EQ(options["last"]["variants"][0]["variant_value"], first);
            // An interruption may leave the older options in place, but must not bring back ones
            // older than those already seen.
            EXPECT_GE(first, last);
            changes += first > last;
            last = first;
        });
    // Without a single change of the file the checks above would prove nothing.
    EXPECT_GT(changes, 0);
}

class UpdateManagerTest : public ServicesTest {
protected:
    // Lets the whole time pass in one long frame, then sets the short step again so that later
    // frames do not jump as well.
    static void GoOn(double seconds) {
        auto& clock = Global<Engine::Clock>();
        clock.SetFixedStep(seconds);
        Frame();
        clock.SetFixedStep(0.01);
        Frame();
    }
};

TEST_F(UpdateManagerTest, TellsOnceWhatHappensTogether) {
    using namespace std::chrono;
    auto& clock = Global<Engine::Clock>();
    clock.SetTimeZone("UTC");
    clock.SetFixedStep(0.01);
    // Half an hour before midnight, so the day ends before the first hour is over.
    clock.SetUtc(Engine::Clock::TimePoint(days(20000) + hours(23) + minutes(30)));
    auto& manager = Global<Engine::Scene>().Add("Updates").Add<UpdateManager>();
    std::string heard;
    const auto hour = manager.Subscribe(UpdateManager::HourPassed, [&] { heard += "hour "; });
    const auto day = manager.Subscribe(UpdateManager::DayPassed, [&] { heard += "day "; });
    // Subscribes to two events at once, and is to be called once even when both happen in the same
    // frame.
    const auto both =
        manager.Subscribe(UpdateManager::HourPassed | UpdateManager::DayPassed, [&] { heard += "both "; });
    const auto back = manager.SubscribeToReturn(minutes(30), [&] { heard += "back "; });
    const auto away = manager.Subscribe(UpdateManager::BackgroundEntered, [&] { heard += "away "; });
    const auto take = [&] { return std::exchange(heard, ""); };
    GoOn(29 * 60);
    EXPECT_EQ(take(), "");
    // 00:01, a new date. The hour counts from the start at 23:30 and not from the full hour, so it
    // is not over yet.
    GoOn(2 * 60);
    EXPECT_EQ(take(), "day both ");
    GoOn(28 * 60);
    EXPECT_EQ(take(), "");
    // 00:31, which is 61 minutes after the start.
    GoOn(2 * 60);
    EXPECT_EQ(take(), "hour both ");
    // 24 hours in one step are told as one hour and one day, not as 24 hours.
    GoOn(24 * 3600);
    EXPECT_EQ(take(), "hour day both ");

    Global<Engine::Scene>().Pause(true);
    clock.SetFixedStep(3 * 3600);
    // Moves the clock by three hours without a frame of the scene, as if the application were in
    // the background. It is then 03:31 on the same date, so no day is told.
    clock.NextFrame();
    clock.SetFixedStep(0.01);
    Global<Engine::Scene>().Pause(false);
    Frame();
    Frame();
    // Three hours away are more than the 30 minutes that SubscribeToReturn asks for. That the
    // application went away is heard after it is back.
    EXPECT_EQ(take(), "hour both back away ");

    // While a device sleeps, only its clock goes on.
    clock.SetUtc(clock.Utc() + hours(2));
    Frame();
    EXPECT_EQ(take(), "hour both ");
}

TEST_F(UpdateManagerTest, TellsOfTheNetworkEveryTenMinutes) {
    auto& clock = Global<Engine::Clock>();
    clock.SetFixedStep(0.01);
    clock.SetUtc(clock.Utc());
    auto& manager = Global<Engine::Scene>().Add("Updates").Add<UpdateManager>();
    Frame();
    int heard = 0;
    const auto token = manager.Subscribe(UpdateManager::NetworkAvailable, [&] { ++heard; });
    // Pairs of minutes to wait and calls heard so far. The first success is told at once, 9
    // minutes later is too early, 11 minutes is enough, and one minute after that is too early
    // again.
    for (const auto& [minutes, expected] : {std::pair(0, 1), {9, 1}, {2, 2}, {1, 2}}) {
        GoOn(minutes * 60);
        InternetChecker::Instance()->InternetAvailable();
        Frame();
        EXPECT_EQ(heard, expected) << minutes;
    }
}

}  // namespace
}  // namespace Tovu::Service
