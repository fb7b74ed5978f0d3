/*
 * Follows links and shortcuts from their arrival to whoever handles them, and applications from
 * the shipped list to the store. The first half feeds OpenURLManager and ExternalActivity through
 * their static entry points, as the system would, and notes what the listeners hear. The second
 * half fills AppIds with made-up records and sets the installed packages on the simulated phone,
 * since these decide whether a link opens an application or its store page.
 */
#include "common/services/links/AppIds.h"
#include "common/services/links/ExternalActivity.h"
#include "common/services/links/Market.h"
#include "common/services/links/OpenURLManager.h"

#include <nlohmann/json.hpp>

#include "common/foundation/basics/Json.h"
#include "common/foundation/startup/Dispatcher.h"
#include "common/foundation/test/Fixture.h"
#include "common/services/Startup.h"
#include "engine/files/Files.h"

namespace Tovu {
namespace {

using Engine::Global;
using Service::Apps::AppIds;
using Service::Apps::AppInfo;
using Pair = std::pair<std::string, std::string>;

class LinksTest : public ServicesTest {
protected:
    static OpenURLManager& Links() { return *OpenURLManager::Instance(); }
    // Waiting links are handed out in later frames, so the tests let some pass before they look.
    static void Frames() {
        for (int i = 0; i < 4; ++i) Frame();
    }
};

TEST_F(LinksTest, LinksWaitForSomebodyWhoTakesThem) {
    Dispatcher::Instance();
    Phone().OpenApplication("quenvar://start");
    Links();
    for (int i = 0; i < 2; ++i) OpenURLManager::OnOpenedByURL("quenvar://second");
    Frames();
    Texts seen;
    const auto listen = [&](const std::string& name, bool takes) {
        // The name and the flag are copied, because the listener outlives this call; the list is
        // shared by reference.
        return [&seen, name, takes](const std::string& link) {
            seen.push_back(name + " " + link);
            return takes;
        };
    };
    // A listener that returns false leaves the links waiting. It sees the repeated link twice, as
    // nobody has taken it yet.
    const auto first = Links().OpenedByURL(listen("first", false));
    Frames();
    EXPECT_EQ(seen, (Texts{"first quenvar://start", "first quenvar://second", "first quenvar://second"}));
    seen.clear();
    const auto second = Links().OpenedByURL(listen("second", true));
    Frames();
    EXPECT_EQ(seen, (Texts{"second quenvar://start", "second quenvar://second"}));
    seen.clear();
    // Coming back from a pause must not bring up the link the application was started with once
    // more, so the third listener hears nothing.
    Global<Engine::Scene>().Pause(true);
    Global<Engine::Scene>().Pause(false);
    const auto third = Links().OpenedByURL(listen("third", true));
    Frames();
    EXPECT_EQ(seen, Texts{});
}

TEST_F(LinksTest, SecretsInLinksStayOutOfTheLog) {
    Dispatcher::Instance();
    OpenURLManager::OnOpenedByURL("quenvar://in?access_token=abc&state=1#id_token=def");
    // The token's value becomes "...", the harmless parameter stays, and everything from the "#"
    // on is left out.
    EXPECT_EQ(log_.Lines().back(), "OnOpenedByURL: quenvar://in?access_token=...&state=1");
}

TEST_F(LinksTest, ReadsCommandsAndParameters) {
    // The part up to "app/" is dropped when a plain command follows, so "start/app/settings/units"
    // gives "settings" and "units". With a query behind it that form no longer fits, and "start"
    // itself becomes the command. Links that can't be read give two empty strings.
    const std::pair<std::string, Pair> commands[] = {
        {"sample://start/app/settings/units", {"settings", "units"}},
        {"sample://start/app/settings", {"settings", ""}},
        {"sample://start/myapp/x", {"x", ""}},
        {"sample://settings/units", {"settings", "units"}},
        {"sample://start/app/settings?x=1", {"start", "app/settings?x=1"}},
        {"sample://a1/news/a-12", {"news", "a-12"}},
        {"sample://a.b/c", {"", ""}},
        {"settings", {"", ""}},
    };
    for (const auto& [link, expected] : commands) EXPECT_EQ(OpenURLManager::ParseURL(link), expected) << link;
    // Two of the links give nothing, but a single error is logged.
    EXPECT_EQ(log_.Errors().size(), 1u);
    // The separators are mended as well: taking out the first parameter keeps the "?", taking out
    // the last removes its "&", and taking out the only one removes the "?".
    const std::pair<std::string, Pair> sources[] = {
        {"sample://a?from=mail&b=1", {"sample://a?b=1", "mail"}},
        {"sample://a?b=1&from=mail", {"sample://a?b=1", "mail"}},
        {"sample://a?from=mail", {"sample://a", "mail"}},
        {"sample://a?b=1", {"sample://a?b=1", ""}},
    };
    for (const auto& [link, expected] : sources) EXPECT_EQ(OpenURLManager::ExtractFromParameter(link), expected);
    // Whatever stands before the "?" is ignored. A parameter without "=" has an empty value, and
    // so has "d=1=2" with its two.
    EXPECT_EQ(ParseQueryString("x?a=1&b=&c&d=1=2"), (std::vector<Pair>{{"a", "1"}, {"b", ""}, {"c", ""}, {"d", ""}}));
}

TEST_F(LinksTest, AShortcutNeedsATypeOfThisApplication) {
    Initializer::ShortcutInitializer shortcuts;
    Texts heard;
    const auto token = shortcuts.ShortcutReceived.Subscribe([&](const std::string& type) { heard.push_back(type); });
    // None of the four may be heard: the wrong JSON form, no type, a type that is no string, and
    // one of another application. Three of them log an error.
    for (const char* info : {"[]", "{}", R"({"type": 1})", R"({"type": "org.other.search"})"}) {
        ExternalActivity::ShortcutCallAccepted(info);
    }
    EXPECT_EQ(log_.Errors().size(), 3u);
    EXPECT_TRUE(heard.empty());
    ExternalActivity::ShortcutCallAccepted(R"({"type": "com.tovuworks.quenvar.search"})");
    // The shortcut is kept for those who ask later, until ResetShortcut() forgets it: the last
    // check adds nothing, so two reports remain.
    shortcuts.CheckShortcut();
    shortcuts.ResetShortcut();
    shortcuts.CheckShortcut();
    EXPECT_EQ(heard, Texts(2, "com.tovuworks.quenvar.search"));
}

TEST_F(LinksTest, EveryWayIntoTheApplicationHasItsListeners) {
    // Nobody has created the instance yet, so this call is lost, unlike a link, which would wait.
    // It must not crash either.
    ExternalActivity::SpotlightCallAccepted("too early");
    auto& activity = *ExternalActivity::Instance();
    Texts heard;
    const auto listen = [&](const char* way) {
        return [&heard, way](const std::string& info) { heard.push_back(way + info); };
    };
    // The subscriptions are held to the end of the test, and each way in reaches just its own
    // listener.
    const auto found = activity.OnSpotlight.Subscribe(listen("found "));
    const auto begun = activity.OnUserActivity.Subscribe(listen("begun "));
    ExternalActivity::SpotlightCallAccepted("moon");
    ExternalActivity::UserActivityCallAccepted("search");
    EXPECT_EQ(heard, (Texts{"found moon", "begun search"}));
}

class AppIdsTest : public LinksTest {
protected:
    // A complete record, from which the tests remove or change single fields. The package is
    // always "com.tovuworks." plus the name, which is what installedPackages is compared with.
    static Json App(const std::string& name, const std::string& scheme, const std::string& baseScheme) {
        return {{"bundleId", "com.tovuworks." + name},
                {"name", name},
                {"platform", "android"},
                {"scheme", scheme},
                {"baseScheme", baseScheme},
                {"marketId", "id." + name},
                {"marketUrl", "market:" + name},
                {"icon", {{"id", name}}}};
    }
};

TEST_F(AppIdsTest, TheShippedListKnowsThisApplication) {
    RegisterServiceTypes();
    StartServices();
    const AppIds& apps = Global<AppIds>();
    ASSERT_TRUE(apps.SelfApp());
    EXPECT_TRUE(apps.SelfApp()->IsInstalled());
    // "self" stands for the scheme of this application and is replaced with or without the
    // slashes.
    EXPECT_EQ(apps.ReplaceSelfScheme("self://moon"), "quenvar://moon");
    EXPECT_EQ(apps.AnalyzeURL("self:moon").link, "quenvar:moon");
    EXPECT_FALSE(apps.CanBeInstalledApps().empty());
    EXPECT_TRUE(OpenURLManager::CanOpenURL("quenvar://moon"));
    EXPECT_FALSE(OpenURLManager::CanOpenURL("tovuorrery://moon"));

    // Without a campaign no referrer is added, even though a source is given. With one, "=" and
    // "&" are percent-encoded, so that the store sees a single referrer parameter.
    Market::OpenMarket("%BUNDLE_ID%", "menu");
    Market::OpenMarket("quenvar", "menu", "spring");
    Market::OpenMarket("%TOVU_APPS%");
    EXPECT_EQ(Asked("SystemActions.OpenLink"),
              (Texts{"market://details?id=com.tovuworks.quenvar",
                     "market://details?id=com.tovuworks.quenvar&referrer=utm_source%3Dmenu%26utm_campaign%3Dspring",
                     "market://search?q=pub:Tovu%20Works"}));
}

TEST_F(AppIdsTest, ABadRecordCostsOnlyItself) {
    AppIds apps;
    Json bad = App("b", "b", "b");
    // Without a bundle identifier a record is skipped and logged, while its neighbours are loaded
    // and the call still succeeds.
    bad.erase("bundleId");
    EXPECT_TRUE(apps.LoadConfig(Json::array({App("a", "a", "a"), bad, App("c", "c", "c")})));
    EXPECT_EQ(apps.SupportedSchemes(), (Texts{"a", "c"}));
    EXPECT_EQ(log_.Lines().back(), "AppCenter.LoadConfig: can't parse app: Bundle identifier is empty");
    // Something other than an array is refused as a whole, and the list from before stays: "c" is
    // still found below.
    EXPECT_FALSE(apps.LoadConfig(Json::object()));
    EXPECT_TRUE(apps.AppByName("c"));
}

TEST_F(AppIdsTest, OthersAreShownWhenNoEditionOfThemIsInstalled) {
    Phone().facts.installedPackages = {"com.tovuworks.here"};
    Json apps = Json::array();
    // The second value is the base scheme, which editions of one product share: "edition" belongs
    // to the installed "here".
    for (const auto& [name, product] : {std::pair("here", "x"), {"edition", "x"}, {"other", "y"}, {"plain", "z"}}) {
        apps.push_back(App(name, name, product));
        // The size is looked at after adding, so the first three get an icon address and "plain"
        // does not.
        if (apps.size() < 4) apps.back()["icon"]["sourceUrl"] = "https://icons/";
    }
    Global<AppIds>().LoadConfig(apps);
    EXPECT_EQ(Global<AppIds>().InstalledApps().size(), 1u);
    // All three that are not installed count here, but OurApps leaves out "edition", as "here" is
    // installed, and "plain", which has no icon address. That leaves "other".
    EXPECT_EQ(Global<AppIds>().CanBeInstalledApps().size(), 3u);
    const auto& shown = Global<Service::Apps::OurApps>();
    ASSERT_TRUE(shown.GetAppInfo(0));
    EXPECT_EQ(shown.GetAppInfo(0)->name, "other");
    // Indexes past the end and below zero give nothing.
    EXPECT_FALSE(shown.GetAppInfo(1) || shown.GetAppInfo(-1));
}

TEST_F(AppIdsTest, LinksLeadToTheApplicationOrItsPageInTheStore) {
    Phone().facts.installedPackages = {"com.tovuworks.a"};
    AppIds apps;
    apps.LoadConfig(Json::array({App("a", "s1", "base"), App("ab", "base", "base"), App("c", "s2", "s3")}));
    struct Case {
        std::string link, app, opened;
        bool isMarket;
    };
    // "base" is the own scheme of "ab", but the installed "a" shares it and wins, so the link is
    // rewritten to "s1". "c" is not installed: its own scheme leads to the store, its base scheme
    // nowhere. In the store link "id.ab" must be compared whole, as it begins with the "id.a" of
    // another application. The same identifier on a foreign site means nothing.
    const Case cases[] = {
        {"base://x:1", "a", "s1://x:1", false},
        {"s2://x", "c", "market:c", true},
        {"s3://x", "", "s3://x", false},
        {"no link", "", "no link", false},
        {"https://play.google.com/store?id=id.ab", "ab", "https://play.google.com/store?id=id.ab", true},
        {"https://example.org/id.ab", "", "https://example.org/id.ab", false},
    };
    for (const Case& c : cases) {
        const AppIds::Analysis analysis = apps.AnalyzeURL(c.link);
        EXPECT_EQ(analysis.app ? analysis.app->name : "", c.app) << c.link;
        EXPECT_EQ(analysis.link, c.opened);
        EXPECT_EQ(analysis.isMarketURL, c.isMarket);
    }
}

}  // namespace
}  // namespace Tovu
