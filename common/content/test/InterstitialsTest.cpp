/*
 * Checks when interstitial advertisements are loaded, shown, skipped and delayed, and how the
 * panel that offers them closes. Rules go in as remote options through SetRules before
 * CreateAdCenter, and later changes reach a living controller. Its units are made through
 * CreateAd, which keeps each TestAd in ads_ so that a test can close it by hand. Time is counted
 * in frames of a fixed length, so a number of frames is a known span.
 */
#include "common/content/promotion/AdsPanel.h"
#include "common/content/promotion/InterstitialsController.h"
#include "common/content/test/ContentFixture.h"
#include "common/foundation/basics/Json.h"
#include "common/foundation/startup/ApplicationQuit.h"
#include "common/interface/control/BaseInterface.h"
#include "engine/base/Screen.h"
#include "engine/files/Preferences.h"

namespace Tovu::Service::Ads {
namespace {

using Engine::Global;

// A network whose advertisements are there as soon as somebody asks.
struct TestAd : IInterstitialAd {
    explicit TestAd(std::string unit) : unit(std::move(unit)) {}

    void Refresh() override { isRequested = isLoaded = false; }
    void LoadAd() override {
        // The flags are set before the callback, which may ask for them at once. The unit "broken"
        // fails within the call.
        isRequested = true;
        isLoaded = unit != "broken";
        isLoaded ? OnAdLoaded() : OnAdFailedToLoad("no advertisement");
    }
    bool IsLoaded() const override { return isLoaded; }
    bool IsRequested() const override { return isRequested; }
    bool IsPerforming() const override { return isPerforming; }
    std::string AdUnit() const override { return unit; }
    void Show() override {
        isPerforming = true;
        // Showing uses the advertisement up; it must be loaded anew to count as loaded again.
        isLoaded = false;
        OnAdOpening();
    }
    void Close() {
        // The flag falls before the callback, so a listener finds the advertisement no longer
        // performing.
        isPerforming = false;
        OnAdClosed();
    }

    std::string unit;
    bool isRequested = false;
    bool isLoaded = false;
    bool isPerforming = false;
};

class InterstitialsTest : public ContentTest {
protected:
    InterstitialsTest() { Global<Engine::Clock>().SetFixedStep(1 / 60.0); }

    static Json Block(const std::string& id, const Texts& units) {
        Json block{{"adID", id}, {"adUnits", Json::array()}};
        for (const std::string& unit : units) {
            block["adUnits"].push_back({{"type", "Search"}, {"value", unit}, {"unitID", unit}});
        }
        return block;
    }
    void SetRules(const std::vector<Json>& blocks) { SetOptions(Json{{"ads_config_json", blocks}}); }
    InterstitialsController::Settings WithNetwork() {
        return {.CreateAd = [this](auto, const std::string& id) {
            // Counts each unit made, even one that replaces an older entry of the same name in
            // ads_. The lambda holds the fixture, so the controller must not outlive it.
            ++made_;
            return ads_[id] = std::make_shared<TestAd>(id);
        }};
    }

    std::map<std::string, std::shared_ptr<TestAd>> ads_;
    int made_ = 0;
};

TEST_F(InterstitialsTest, TheFirstLoadedOneShowsAndComesAgain) {
    SetRules({Block("search", {"broken", "a", "b"})});
    InterstitialsController controller(WithNetwork());
    controller.CreateAdCenter();
    EXPECT_FALSE(controller.CanShowAd("elsewhere"));
    EXPECT_TRUE(controller.CanShowAd("search"));
    // The broken unit is passed over for the next one that has loaded.
    EXPECT_EQ(controller.LoadedAdUnit("search"), "a");
    controller.TryToShowInterstitial("search");
    EXPECT_TRUE(ads_["a"]->isPerforming);
    EXPECT_TRUE(controller.AdInProgress());
    Global<ApplicationQuit>().Quit();
    // Quitting while an advertisement is up doesn't send the application to the background.
    EXPECT_EQ(Asked("SystemActions.MoveToBack"), Texts());
    ads_["a"]->Close();
    EXPECT_FALSE(controller.AdInProgress());
    EXPECT_TRUE(ads_["a"]->isLoaded);
    // A unit asked for by name shows, though "a" comes first and is loaded too.
    EXPECT_TRUE(controller.ShowInterstitialForced("search", "b", true));
    EXPECT_TRUE(ads_["b"]->isPerforming);
    EXPECT_FALSE(controller.ShowInterstitialForced("search", "unknown", true));
}

TEST_F(InterstitialsTest, PausesSurroundAnAdvertisement) {
    SetRules({Block("search", {"a"})});
    Texts calls;
    auto settings = WithNetwork();
    settings.OnBeforeAdShow = [&] { calls.push_back("before"); };
    settings.OnAfterAdShow = [&] { calls.push_back("after"); };
    settings.Caller = &Global<Engine::Scene>().Add("Caller").Add<Engine::Component>();
    InterstitialsController controller(settings);
    controller.CreateAdCenter();
    controller.TryToShowInterstitial("search");
    EXPECT_EQ(calls, Texts{"before"});
    EXPECT_FALSE(ads_["a"]->isPerforming);
    // 65 frames are 1.08 s: the advertisement waits after "before" and is up by then.
    for (int i = 0; i < 65; ++i) Frame();
    EXPECT_TRUE(ads_["a"]->isPerforming);
    ads_["a"]->Close();
    for (int i = 0; i < 3; ++i) Frame();
    EXPECT_EQ(calls, (Texts{"before", "after"}));
}

TEST_F(InterstitialsTest, TheSameRulesKeepWhatIsLoaded) {
    const std::vector<Json> rules{Block("search", {"a"}), Block("start", {"b"})};
    SetRules(rules);
    InterstitialsController controller(WithNetwork());
    controller.CreateAdCenter();
    EXPECT_EQ(made_, 2);
    SetRules(rules);
    // Equal rules leave the loaded units alone; the changed ones below bring in "c" and drop
    // "start".
    EXPECT_EQ(log_.Lines().back(), "Ads: Interstital controller [Same AdInfos were found]");
    SetRules({Block("search", {"c"})});
    EXPECT_EQ(controller.LoadedAdUnit("search"), "c");
    EXPECT_EQ(controller.LoadedAdUnit("start"), "");
}

TEST_F(InterstitialsTest, WithoutANetworkNothingShows) {
    SetRules({Block("search", {"a"})});
    InterstitialsController controller;
    controller.CreateAdCenter();
    EXPECT_FALSE(controller.AdSupported());
    EXPECT_FALSE(controller.CanShowAd("search"));
    EXPECT_FALSE(controller.ShowInterstitialForced("search", "", true));
}

TEST_F(InterstitialsTest, BrokenUnitsAreLeftOut) {
    // One of the five units is made. The first has no type, the second an unknown one and the
    // third no value, and each of these leaves an error. The fourth is dropped without an error on
    // account of its unitID. The fifth stays, as the case of a type doesn't matter.
    SetRules({{{"adID", "search"},
               {"adUnits",
                {{{"value", "x"}},
                 {{"type", "unknown"}, {"value", "x"}},
                 {{"type", "PHONE"}},
                 {{"type", "phone"}, {"value", "x"}, {"unitID", "Chartboost 1"}},
                 {{"type", "sOcial"}, {"value", "good"}}}}},
              {{"adID", "none"}}});
    InterstitialsController controller(WithNetwork());
    controller.CreateAdCenter();
    EXPECT_EQ(controller.LoadedAdUnit("search"), "good");
    EXPECT_EQ(made_, 1);
    EXPECT_EQ(log_.Errors(), (Texts{"search: ad unit has no type", "Unknown ad type: unknown",
                                    "search: ad unit has no id", "Ad none has no adUnits tag"}));
}

TEST_F(InterstitialsTest, AttemptsAreIgnoredAsOftenAsTheRulesSay) {
    const auto rule = [](const char* id, double probability) {
        return Json{{"adID", id}, {"adProbability", probability}};
    };
    const auto balanced = [&](const char* id, double coef) {
        Json block = rule(id, 0.7);
        block["coef"] = coef;
        return block;
    };
    // A probability of 1.5 acts as 1, and with 0 each attempt is ignored; an id without a rule is
    // not held back. With 0.7, three of ten attempts are ignored.
    SetRules({rule("", 0), rule("always", 1.5), rule("never", 0), balanced("even", 1), balanced("late", 0.1)});
    // A fixed seed makes the draws the same in each run.
    AdCenter center(60, Engine::Random(1));
    const auto ignored = [&](const char* id, int attempts) {
        int count = 0;
        for (int i = 0; i < attempts; ++i) count += center.ShouldIgnoreAd(id);
        return count;
    };
    EXPECT_EQ(ignored("always", 100), 0);
    EXPECT_EQ(ignored("never", 100), 100);
    EXPECT_EQ(ignored("unknown", 10), 0);
    int early = 0;
    for (int cycle = 0; cycle < 50; ++cycle) {
        EXPECT_EQ(ignored("even", 10), 3);
        // The ten attempts of a cycle are split in halves: the sum stays 3, but a coef of 0.1
        // moves most of the ignored ones into the second half. An even spread would put 1.5 into
        // each half.
        const int first = ignored("late", 5);
        early += first;
        EXPECT_EQ(first + ignored("late", 5), 3);
    }
    EXPECT_LT(early, 15);  // 75 if they were spread evenly
}

TEST_F(InterstitialsTest, EachSessionCountsForTheUsualLength) {
    const auto length = [] { return Global<Engine::Preferences>().GetFloat("MediumSession", 0); };
    // Held in an optional so that reset can end the session in mid-test; the length is stored by
    // then.
    std::optional<InterstitialsController> controller(std::in_place);
    controller->CreateAdCenter();
    for (int i = 0; i < 360; ++i) Frame();
    controller.reset();
    // The old length weighs as five sessions: 300 s and the new 6 s make 306 s, and a sixth of
    // that is 51 s.
    EXPECT_NEAR(length(), (5 * 60 + 6) / 6.0, 0.1) << "a minute at first, and these six seconds";
}

TEST_F(InterstitialsTest, TheFirstPartOfASessionIsQuiet) {
    // The first rule waits 2 s, the second half of the 6 s given to the center, so 3 s. After 150
    // frames 2.5 s have passed, and after 60 more 3.5 s.
    SetRules({{{"adID", "a"}, {"adDelayInSeconds", "2"}}, {{"adID", "b"}, {"adDelayInPercents", 0.5}}});
    const AdCenter center(6);
    const auto delayed = [&] { return std::pair(center.ShouldDelayAd("a"), center.ShouldDelayAd("b")); };
    EXPECT_EQ(delayed(), std::pair(true, true));
    for (int i = 0; i < 150; ++i) Frame();
    EXPECT_EQ(delayed(), std::pair(false, true));
    for (int i = 0; i < 60; ++i) Frame();
    EXPECT_EQ(delayed(), std::pair(false, false));
}

class AdsPanelTest : public InterstitialsTest {
protected:
    AdsPanelTest() {
        Global<Engine::Clock>().SetFixedStep(kFrame);
        Global<Engine::Folders>().SetBuiltInResources(Engine::Folders::Shipped());
        Global<Engine::Screen>().Set(360, 780, 160, {});
        auto& root = Global<Engine::Scene>().Add("root").Add<Interface::BaseInterface>();
        panel_ = root.Object().Instantiate(Interface::MakeAdsPanel(), "Ads").Get<Interface::AdsPanel>();
        panel_->dontShowAds = [this] { ++closed_; };
        panel_->adId = "search";
    }
    void Open(InterstitialsController* controller) {
        panel_->interstitialsController = controller;
        panel_->Open();
        Pass(0.5);
    }
    static void Pass(double seconds) {
        for (int i = 0; i < seconds / kFrame; ++i) Frame();
    }
    static constexpr double kFrame = 1 / 64.0;  // halves of seconds are exact

    Interface::AdsPanel* panel_ = nullptr;
    int closed_ = 0;
};

TEST_F(AdsPanelTest, ItClosesByItselfAfterTheTimeOfTheServer) {
    SetOptions({{"ads_panel_show_time", 10}});
    Open(nullptr);
    // Neither the back button nor a click without a controller closes the panel.
    panel_->OnBackButtonPressed();
    panel_->showAdButton->OnButtonClick(*panel_->showAdButton);  // without a controller
    const std::string text = panel_->caption->Text();
    EXPECT_NE(text.find("10"), text.npos) << text;  // 9.5 s
    Pass(1);
    // Halves go to the even number: 9.5 s show as 10 and 8.5 s as 8. Rounding always up or always
    // down would not fit both.
    EXPECT_NE(panel_->caption->Text().find("8"), text.npos);  // 8.5 s
    EXPECT_TRUE(panel_->IsOpened());
    Pass(9);
    EXPECT_TRUE(panel_->IsClosed());
    EXPECT_EQ(closed_, 1);
    // Zero is not taken as a time; the panel shows 10 as before.
    SetOptions({{"ads_panel_show_time", 0}});
    Open(nullptr);
    EXPECT_NE(panel_->caption->Text().find("10"), text.npos);
}

TEST_F(AdsPanelTest, ItClosesWithTheAdvertisement) {
    SetRules({Block("search", {"a"})});
    InterstitialsController controller(WithNetwork());
    controller.CreateAdCenter();
    Open(&controller);
    panel_->showAdButton->OnButtonClick(*panel_->showAdButton);
    // Far longer than the countdown, which must not close the panel while the advertisement is up.
    Pass(40);
    EXPECT_TRUE(panel_->IsOpened());
    EXPECT_FALSE(panel_->showAdButton->Object().IsActive());
    ads_["a"]->Close();
    Pass(0.5);
    EXPECT_TRUE(panel_->IsClosed());
}

TEST_F(AdsPanelTest, ItClosesWithAnAdvertisementThatNewRulesNoLongerName) {
    SetRules({Block("search", {"a"})});
    InterstitialsController controller(WithNetwork());
    controller.CreateAdCenter();
    Open(&controller);
    panel_->showAdButton->OnButtonClick(*panel_->showAdButton);
    // The new rules drop "a" while it is performing. Its closing must still reach panel and
    // controller, or the panel would stay open and AdInProgress true.
    SetRules({Block("search", {"b"})});
    ads_["a"]->Close();
    Pass(0.5);
    EXPECT_TRUE(panel_->IsClosed());
    EXPECT_FALSE(controller.AdInProgress());
    EXPECT_EQ(controller.LoadedAdUnit("search"), "b");
}

TEST_F(AdsPanelTest, ItClosesWhenThereIsNothingToShow) {
    SetRules({Block("search", {"broken"})});
    InterstitialsController controller(WithNetwork());
    controller.CreateAdCenter();
    Open(&controller);
    panel_->showAdButton->OnButtonClick(*panel_->showAdButton);
    // The one unit fails to load, so the click ends the offer, and dontShowAds is called once.
    Pass(0.5);
    EXPECT_TRUE(panel_->IsClosed());
    EXPECT_EQ(closed_, 1);
}

}  // namespace
}  // namespace Tovu::Service::Ads
