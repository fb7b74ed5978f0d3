/*
 * Checks the way of an advertisement from the server's JSON to an alert on the screen and back to
 * the server. The AdUnits tests only read and print units. The AdsTest cases, except the last,
 * build an AdCoreCenter on prepared answers, wait for the ads to come, try to show them and look
 * at what the server was asked. The last one leaves the center out and watches how content_ keeps
 * and renews its states.
 */
#include "common/content/media/CacheMediaDataProvider.h"
#include "common/content/promotion/AdCoreCenter.h"
#include "common/content/promotion/TovuInterfaceProvider.h"
#include "common/content/test/ContentFixture.h"
#include "common/foundation/basics/Json.h"
#include "common/foundation/device/Orientation.h"
#include "common/interface/control/BaseInterface.h"
#include "common/screens/alerts/AlertTemplates.h"
#include "engine/base/Screen.h"

namespace Tovu::Service::AdCore {
namespace {

using Engine::Global;
using Interface::Alerts::Alert;
using Interface::Alerts::AlertManager;

// A text advertisement that may show at once: its delays are 0 and it expires far ahead. The
// actions are named b0, b1 and so on, which tells later which button was pressed.
Json Ad(int buttons = 2) {
    Json ad = {{"id", 5},
               {"campaignId", "winter"},
               {"adId", "a1"},
               {"__typename", "TextAd"},
               {"expiresAt", "2100-01-01T00:00:00Z"},
               {"adUnitTriggerCountDelay", 0},
               {"sessionStartSecDelay", 0},
               {"initialSessionsCountDelay", 0},
               {"title", "Clear nights"},
               {"text", "A cap against dew."},
               {"actions", Json::array()}};
    for (int i = 0; i < buttons; ++i) {
        ad["actions"].push_back({{"id", "b" + std::to_string(i)}, {"title", "Button"}, {"targetUrl", "https://cap"}});
    }
    return ad;
}
// Takes the JSON by value, so the caller's original stays whole and calls can be nested to change
// several fields.
Json With(Json ad, const char* key, Json value) {
    ad[key] = std::move(value);
    return ad;
}

// With real alerts.
class AdsTest : public ContentTest {
protected:
    AdsTest() {
        Global<Engine::Clock>().SetFixedStep(1 / 60.0);
        Global<Engine::Folders>().SetBuiltInResources(Engine::Folders::Shipped());
        Global<Engine::Screen>().Set(360, 780, 160, {});
        Orientation::Instance();
        SetOptions(Json::object());
        Initializer::ServiceInitializer::RegisterInstance<Media::IMediaDataProvider>(
            std::make_shared<Media::CacheMediaDataProvider>());
        auto& root = Global<Engine::Scene>().Add("root").Add<Interface::BaseInterface>();
        alerts_ = root.Object()
                      .Instantiate(
                          [&](Engine::SceneObject& object) {
                              auto& manager = object.Add<AlertManager>();
                              manager.okTemplate = Interface::Alerts::MakeOkAlert();
                              manager.okCancelTemplate = Interface::Alerts::MakeOkCancelAlert();
                              manager.imageTemplate = Interface::Alerts::MakeImageAlert();
                              manager.parentTransform = &root.Object();
                          },
                          "Alerts")
                      .Get<AlertManager>();
        Frame();
        // This must be set before a center asks: without it the list of places is empty.
        content_.GetAdUnitIds = [] { return Texts{"start", "search"}; };
        server_.SetAnswer("adImpressionStart", {{"adImpressionStart", true}});
        server_.SetAnswer("adImpressionFinish", {{"adImpressionFinish", true}});
    }

    // Only "start" gets an advertisement; "search" is asked for as well but gets none.
    void SetAd(const Json& ad) { server_.SetAnswer("adUnits", {{"adUnits", {{{"id", "start"}, {"ad", ad}}}}}); }

    AlertManager* alerts_ = nullptr;
};

TEST(AdUnits, ABrokenUnitCostsOnlyItself) {
    const LogCapture log;
    const Json good = Ad();
    const auto video = With(good, "__typename", "VideoAd");
    // Eight units: the two without an advertisement and the good one are kept, the other five cost
    // one error each. Their faults are a text for a number, a missing video address, an unknown
    // type, a wrong date and a missing id, in that order.
    const Json units = {{{"id", "none"}},
                        {{"id", "null"}, {"ad", nullptr}},
                        {{"id", "text"}, {"ad", With(good, "adUnitTriggerCountDelay", "3")}},
                        {{"id", "film"}, {"ad", video}},
                        {{"id", "other"}, {"ad", With(good, "__typename", "SongAd")}},
                        {{"id", "late"}, {"ad", With(good, "expiresAt", "soon")}},
                        {{"id", "good"}, {"ad", good}},
                        {{"ad", good}}};
    const auto read = ParseAdUnits(units);
    ASSERT_TRUE(read);
    Texts ids;
    for (const auto& [id, ad] : *read) ids.push_back(id);
    // The ids come sorted, not in the order of the list.
    EXPECT_EQ(ids, (Texts{"good", "none", "null"}));
    EXPECT_EQ(read->at("good")->Id, "5");
    EXPECT_EQ(log.Errors(),
              (Texts{"Can't parse FillAdUnits: TriggerCountDelay is null", "Can't parse FillAdUnits: VideoURL is null",
                     "Can't parse FillAdUnits: Unsupported type of ad",
                     "Can't parse FillAdUnits: ExpiresAt is wrong: \"soon\"", "Can't parse FillAdUnits: Id is null"}));
    EXPECT_FALSE(ParseAdUnits(Json::object()));
}

TEST(AdUnits, StandInTheLog) {
    const LogCapture log;
    PrintAllAdUnits({});
    PrintAllAdUnits(ParseAdUnits({{{"id", "film"}, {"ad", With(With(Ad(1), "__typename", "VideoAd"), "videoUrl", "v")}},
                                  {{"id", "none"}}})
                        .value());
    EXPECT_EQ(log.Lines(), (Texts{"AdCore.AdUnit: no ad units",
                                  "AdCore.AdUnit: Id: film\nAd: Id: 5\nTitle: Clear nights\nText: A cap against dew.\n"
                                  "ExpiresAt: 2100-01-01 00:00:00Z\nActions: \nId: b0\nTitle: Button\n"
                                  "TargetURL: https://cap\n\nType: Video\nVideoURL: v",
                                  "AdCore.AdUnit: Id: none\nAd: null"}));
}

TEST_F(AdsTest, TheServerDecidesWhenAnAdvertisementShows) {
    // With a delay of 2 the third attempt after arrival shows. The attempt before arrival and the
    // one for "search" don't count for "start".
    SetAd(With(Ad(), "adUnitTriggerCountDelay", 2));
    TovuInterfaceProvider interfaceProvider(*alerts_);
    AdCoreCenter center(content_, interfaceProvider);
    EXPECT_FALSE(center.TryToShowAd("start"));  // it has not come yet
    WaitFor([&] { return center.Ad("start") != nullptr; });
    const Json asked = server_.Asked("adUnits").at(0);
    EXPECT_EQ(asked["adUnitIds"], Json({"start", "search"}));
    EXPECT_EQ(asked["supportedAdTypes"], Json({"TextAd", "ImageAd"}));
    EXPECT_TRUE(asked["tzOffset"].is_string());
    EXPECT_FALSE(asked.contains("excludeTags"));

    EXPECT_FALSE(center.TryToShowAd("start"));
    EXPECT_FALSE(center.TryToShowAd("start"));
    EXPECT_FALSE(center.TryToShowAd("search"));
    EXPECT_TRUE(center.TryToShowAd("start"));
    EXPECT_FALSE(center.TryToShowAd("start"));  // while it is open
    for (int i = 0; i < 30; ++i) Frame();
    Alert& alert = *alerts_->OkCancel();
    EXPECT_EQ(alert.Title(), "Clear nights");
    // Cancel stands for the second action, hence b1 below; both buttons are actions of the
    // advertisement, so the link opens here too.
    alert.CloseAction(Alert::kCancel);
    WaitFor([&] { return server_.Asked("adImpressionFinish").size() == 1; });
    // The adId reported is the "id" field, 5, and not the "adId" field, a1.
    EXPECT_EQ(server_.Asked("adImpressionFinish").at(0), (Json{{"adId", "5"}, {"actionId", "b1"}}));
    EXPECT_EQ(Asked("SystemActions.OpenLink"), Texts{"https://cap"});
    WaitFor([&] { return server_.Asked("adImpressionStart").size() == 1; });
    EXPECT_EQ(server_.Asked("adImpressionStart").size(), 1u);
    WaitFor([&] { return server_.Asked("adUnits").size() == 2; });  // what comes next
    EXPECT_EQ(server_.Asked("adUnits").size(), 2u);
}

TEST_F(AdsTest, TheBackKeyOpensNothing) {
    SetAd(Ad(1));
    TovuInterfaceProvider interfaceProvider(*alerts_);
    AdCoreCenter center(content_, interfaceProvider);
    WaitFor([&] { return center.Ad("start") != nullptr; });
    EXPECT_TRUE(center.TryToShowAd("start"));
    for (int i = 0; i < 30; ++i) Frame();
    // The back key is neither OK nor cancel, so ButtonAdAction gives null: the server hears "back"
    // and no link opens, though cancel would have chosen the only action.
    EXPECT_TRUE(alerts_->OnBackButtonPressed());
    WaitFor([&] { return server_.Asked("adImpressionFinish").size() == 1; });
    EXPECT_EQ(server_.Asked("adImpressionFinish").at(0)["actionId"], "back");
    EXPECT_EQ(Asked("SystemActions.OpenLink"), Texts());
}

TEST_F(AdsTest, ThisLaunchCounts) {
    // A delay of 1 session is met by the running one; SomeAreNeverShown has the case of 2, which
    // is not.
    SetAd(With(Ad(), "initialSessionsCountDelay", 1));
    TovuInterfaceProvider interfaceProvider(*alerts_);
    AdCoreCenter center(content_, interfaceProvider);
    WaitFor([&] { return center.Ad("start") != nullptr; });
    EXPECT_TRUE(center.TryToShowAd("start"));
}

TEST_F(AdsTest, SomeAreNeverShown) {
    // In order: no action, more actions than an alert takes, too few sessions, too short a
    // session, expired, and a type that the provider doesn't support.
    const Json cases[] = {Ad(0),
                          Ad(3),
                          With(Ad(), "initialSessionsCountDelay", 2),
                          With(Ad(), "sessionStartSecDelay", 10000),
                          With(Ad(), "expiresAt", "2000-01-01"),
                          With(With(Ad(), "__typename", "VideoAd"), "videoUrl", "https://film")};
    for (const Json& ad : cases) {
        SetAd(ad);
        TovuInterfaceProvider interfaceProvider(*alerts_);
        AdCoreCenter center(content_, interfaceProvider);
        // Waiting first makes sure that the refusal comes from the ad's own terms and not from its
        // absence.
        WaitFor([&] { return center.Ad("start") != nullptr; });
        EXPECT_FALSE(center.TryToShowAd("start")) << ad;
    }
}

TEST_F(AdsTest, APictureComesFirst) {
    const Media::MediaFile file = AddPicture("cap.png", 500, 450);
    // The first thumbnail is 300 wide and so under the limit of 420; the second, 500 x 450, fits.
    Json small = file.ToJson();
    small["width"] = 300;
    SetAd(With(With(Ad(1), "__typename", "ImageAd"), "image",
               {{"id", "7"}, {"content", {{"sourceUrl", Pictures()}, {"thumbnails", {small, file.ToJson()}}}}}));
    TovuInterfaceProvider interfaceProvider(*alerts_);
    AdCoreCenter center(content_, interfaceProvider);
    WaitFor([&] { return center.Ad("start") != nullptr; });
    // The ad has come but its picture has not, so it can't show yet.
    EXPECT_FALSE(center.TryToShowAd("start"));
    // 600 x 420 just reaches the limit on its shorter side; 400 x 900 fails by its width, however
    // tall.
    const std::vector<Media::MediaFile> sizes{{.Width = 600, .Height = 420}, {.Width = 400, .Height = 900}};
    EXPECT_EQ(interfaceProvider.AppropriateThumbnail(sizes), &sizes[0]);
    WaitFor([&] { return center.Ad("start")->IsReady(); });
    EXPECT_TRUE(center.TryToShowAd("start"));
}

TEST_F(AdsTest, ALongPauseBringsNewOnes) {
    SetAd(Ad());
    TovuInterfaceProvider interfaceProvider(*alerts_);
    AdCoreCenter center(content_, interfaceProvider);
    // The clock is moved between the two calls, so that the center sees a pause of that length
    // without any waiting.
    const auto pause = [&](int minutes) {
        center.ApplicationPaused(true);
        auto& clock = Global<Engine::Clock>();
        clock.SetUtc(clock.Utc() + std::chrono::minutes(minutes));
        center.ApplicationPaused(false);
    };
    WaitFor([&] { return server_.Asked("adUnits").size() == 1; });
    pause(9);
    // Nine minutes are too short for a new question, eleven are enough; had both asked, the count
    // would reach 3.
    pause(11);
    WaitFor([&] { return server_.Asked("adUnits").size() == 2; });
    Settle();
    EXPECT_EQ(server_.Asked("adUnits").size(), 2u);
}

TEST_F(AdsTest, OnlyKnownStatesAreToldWhenTheyChange) {
    // In Etc names the sign is reversed: GMT-2 lies two hours ahead of UTC, hence 120 minutes.
    Global<Engine::Clock>().SetTimeZone("Etc/GMT-2");
    int updates = 0;
    const auto token = content_.StatesUpdated.Subscribe([&] { ++updates; });
    // The offset has not been asked for yet, so this Update has no old one to compare and raises
    // no event.
    content_.Update();
    EXPECT_EQ(content_.TimeZoneOffset(), 120);
    Global<Engine::Clock>().SetTimeZone("Asia/Kolkata");
    EXPECT_EQ(content_.TimeZoneOffset(), 120);
    // The first Update finds 330 minutes, 5 h 30 min, in place of 120; the second finds no
    // difference, so there is one event.
    content_.Update();
    content_.Update();
    EXPECT_EQ(content_.TimeZoneOffset(), 330);
    EXPECT_EQ(updates, 1);
}

}  // namespace
}  // namespace Tovu::Service::AdCore
