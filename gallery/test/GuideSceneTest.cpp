/*
 * Plays through the guide scenes for the catalogue, for satellites and for information as a reader
 * would, and checks the words on the screen. The tests fall into a few groups: searching by name
 * and number, pages about one object, lists that follow the place and the clock, and data that a
 * server sends late, twice or not at all. Where a time or height is expected, the test sets the
 * clock and place before the scene opens. A server's answers come from other threads, so tests
 * hold them back with a flag or with the server's trouble mode and then wait for the text.
 */
#include "gallery/test/GuideSceneFixture.h"

#include <atomic>
#include <thread>

#include "app/core/providers/ServiceProvider.h"
#include "common/foundation/basics/Json.h"
#include "common/foundation/texts/Localization.h"
#include "common/foundation/texts/UtcText.h"
#include "common/services/server/InternetChecker.h"
#include "engine/device/SimulatedDevice.h"
#include "engine/render/Image.h"
#include "gallery/sky/CatalogueScene.h"
#include "gallery/sky/InformationScene.h"
#include "gallery/sky/SatellitesScene.h"

namespace Tovu::Quenvar {
namespace {

TEST_F(GuideSceneTest, FindsOrionWithItsStarsAndItsNebula) {
    Open(BuildCatalogueScene);
    const auto found = Find("ori");
    // Ends the test if there are too few, as front() below needs a name.
    ASSERT_GE(found.size(), 50u);
    EXPECT_EQ(found.front(), "Orion");
    for (const char* name : {"Orion Nebula", "Betelgeuse", "Rigel"}) {
        EXPECT_TRUE(std::ranges::count(found, name)) << name;
    }
    EXPECT_EQ(log_.Errors(), Texts_{});
}

TEST_F(GuideSceneTest, FindsWhatIsMistypedOrTheOtherWayRound) {
    Open(BuildCatalogueScene);
    const std::pair<const char*, const char*> cases[] = {{"betelguese", "Betelgeuse"},
                                                         {"nebula orion", "Orion Nebula"},
                                                         {"halley's", "Halley’s Comet"},
                                                         {"xyzzyxyzzy", "Nothing more was found"}};
    for (const auto& [typed, found] : cases) {
        Type(typed);
        // Joins the names from all sections, so the comparison holds only if there is exactly one
        // result. For "xyzzyxyzzy" that one item is the notice itself.
        std::string all;
        for (const auto& section : scene_->GetBelow<Interface::Search::SearchView>()->currentPage->Tab()->Sections()) {
            for (const auto& item : section.items) all += item->displayName;
        }
        EXPECT_EQ(all, found) << typed;
    }
}

TEST_F(GuideSceneTest, FindsAnyStarByItsNumber) {
    Open(BuildCatalogueScene);
    Type("39801");
    // What a number stands for is not there after the frames of Type, unlike a name, so this has
    // to wait.
    EXPECT_TRUE(WaitFor([&] { return Shows("Betelgeuse"); }));
    Type("hip 108859");
    EXPECT_TRUE(WaitFor([&] { return Shows("HIP 108859"); }));
    TapRow("HIP 108859");
    EXPECT_TRUE(Shows("With binoculars"));
    EXPECT_EQ(log_.Errors(), Texts_{});
}

TEST_F(GuideSceneTest, FindsAnObjectByAllOfItsNames) {
    Open(BuildCatalogueScene);
    const std::pair<const char*, const char*> cases[] = {{"ngc 1952", "Crab Nebula"},
                                                         {"m1", "Crab Nebula"},
                                                         {"mel 22", "Pleiades"},
                                                         {"alpha centauri", "Rigil Kentaurus"}};
    for (const auto& [typed, found] : cases) {
        Type(typed);
        // No waiting here: the other names must be found within the three frames that Type turns.
        EXPECT_TRUE(Shows(found)) << typed;
    }
}

TEST_F(GuideSceneTest, TakesInAFeedWhileOneSearches) {
    UseServer();
    // Atomic because the answer spins on it in a thread of the server while the test goes on
    // typing in its own.
    std::atomic<bool> isReady = false;
    server_.SetAnswer("GetSkyObjectsChangesFeed", [&](const Json& variables) {
        while (!isReady) std::this_thread::sleep_for(std::chrono::milliseconds(1));
        const Json nova{{"__typename", "Star"}, {"id", 78086}, {"name", "T"},     {"l10nTag", "T Coronae Borealis"},
                        {"ra", 15.99},          {"dec", 25.9}, {"magnitude", 2.5}};
        Json edges = Json::array();
        // Only the first question, which has no "after", gets the star. A later one gets an empty
        // list, which ends the feed.
        if (variables["after"].is_null()) edges.push_back({{"removed", false}, {"node", nova}});
        return Json{{"skyObjectsChangesFeed", {{"edges", edges}}}};
    });
    Open(BuildCatalogueScene);
    Type("coronae b");
    EXPECT_TRUE(Shows("Alphecca"));
    // The feed is still held back, so the star can't be known yet; this shows that its later
    // arrival comes from the feed.
    EXPECT_FALSE(Shows("T Coronae Borealis"));
    isReady = true;
    // Nothing is typed again: the open list of results has to take in the news by itself.
    EXPECT_TRUE(WaitFor([&] { return Shows("T Coronae Borealis"); }));

    TapRow("T Coronae");
    EXPECT_TRUE(Shows("With the naked eye"));
    GoBack();
    EXPECT_TRUE(Shows("Alphecca"));
    EXPECT_FALSE(Shows("With the naked eye"));
    EXPECT_EQ(log_.Errors(), Texts_{});
}

TEST_F(GuideSceneTest, HasPagesForTheNewsOfAFeed) {
    UseServer();
    server_.SetAnswer("GetSkyObjectsChangesFeed", [&](const Json& variables) {
        const Json shower{{"__typename", "MeteorShower"}, {"id", 900}, {"name", "Newtonids"}, {"l10nTag", "Newtonids"}};
        // At magnitude 8 the star is too faint for the naked eye, so "With binoculars" at the end
        // shows that the page uses the new value and not the one it came with.
        const Json betelgeuse{{"__typename", "Star"}, {"id", 27918}, {"l10nTag", "Betelgeuse"}, {"magnitude", 8}};
        Json edges = Json::array();
        for (const Json& node : {shower, betelgeuse}) {
            if (variables["after"].is_null()) edges.push_back({{"removed", false}, {"node", node}});
        }
        return Json{{"skyObjectsChangesFeed", {{"edges", edges}}}};
    });
    Open(BuildCatalogueScene);
    Type("newtonids");
    ASSERT_TRUE(WaitFor([&] { return Shows("Newtonids"); }));
    TapRow("Newtonids");
    // Looks beyond the edges too, since this part may lie further down the page.
    EXPECT_TRUE(Shows("In the sky now", true));
    GoBack();
    Type("betelgeuse");
    TapRow("Betelgeuse");
    EXPECT_TRUE(Shows("With binoculars"));
}

TEST_F(GuideSceneTest, SaysOnAPageWhenTheMoonSetsAsInItsRow) {
    Engine::Global<Engine::Clock>().SetUtc(*UtcText::Parse("2026-12-24T18:00Z"));
    Engine::Global<Engine::SimulatedDevice>().answers.place = {39.47, -0.38, 0};
    Open(BuildCatalogueScene);
    EXPECT_TRUE(Shows("↓ 9:48"));
    TapRow("Moon");
    // Exactly once each: a page that worked out its own, slightly different time would lack the
    // one in the row.
    for (const char* time : {"18:08", "9:48"}) EXPECT_EQ(std::ranges::count(Texts(), time), 1) << time;
}

TEST_F(GuideSceneTest, SaysOnAPageHowHighTheSunStandsAsInItsRow) {
    Engine::Global<Engine::Clock>().SetUtc(*UtcText::Parse("2026-12-21T09:00Z"));
    // At the pole the sun keeps nearly the same height all day, and at the solstice that is about
    // 23°, whatever the hour.
    Engine::Global<Engine::SimulatedDevice>().answers.place = {-90, 0, 0};
    Open(BuildCatalogueScene);
    EXPECT_TRUE(Shows("23° NE"));
    TapRow("Sun");
    EXPECT_EQ(std::ranges::count(Texts(), "23°"), 1);
}

TEST_F(GuideSceneTest, SaysWhenToWatchAShowerAsLongAsItLasts) {
    Engine::Global<Engine::SimulatedDevice>().answers.place = {46.5, 8, 0};
    // Counted from new year, 24 August is day 236 in 2027 and day 237 in the leap year 2028. The
    // shower must last through both evenings and be over on the next.
    for (const auto& [evening, isOver] :
         {std::pair("2027-08-24T18:00Z", false), {"2028-08-24T18:00Z", false}, {"2028-08-25T18:00Z", true}}) {
        Engine::Global<Engine::Clock>().SetUtc(*UtcText::Parse(evening));
        Open(BuildCatalogueScene);
        Type("perseids");
        TapRow("Perseids");
        EXPECT_EQ(Shows("Best at ", true), !isOver) << evening;
        // The next evening needs a scene that is built after the clock has been set.
        scene_->Destroy();
    }
}

TEST_F(GuideSceneTest, SendsNobodyOutForAnHourThatIsOver) {
    Engine::Global<Engine::SimulatedDevice>().answers.place = {46.5, 8, 0};
    // The hour must lie ahead of the clock. In the evening that is 1:00, once this has passed it
    // is a later one, 2:10, and in the morning it is that of the next night, 0:50.
    for (const auto& [clock, hour] : {std::pair("2026-12-25T18:00Z", "Best at 1:00"),
                                      {"2026-12-26T01:02Z", "Best at 2:10"},
                                      {"2026-12-26T06:30Z", "Best at 0:50"}}) {
        Engine::Global<Engine::Clock>().SetUtc(*UtcText::Parse(clock));
        Open(BuildCatalogueScene);
        Type("sirius");
        TapRow("Sirius");
        EXPECT_TRUE(Shows(hour)) << clock;
        scene_->Destroy();
    }
}

TEST_F(GuideSceneTest, TheFieldIsOutOfReachWhileAPageIsOpen) {
    Open(BuildCatalogueScene);
    Interface::EditText& field = *scene_->GetBelow<Interface::Search::SearchView>()->currentPage->editText;
    field.color = {1, 1, 1, 1};  // without one it takes no touches
    Engine::Global<Interface::HardwareInputManager>().BackPressed();
    Frame(25);  // the list is on its way back
    TapRow("Venus");
    // The same tap comes again after the page has closed. As it works then, only the page can have
    // stopped it here.
    Tap(field.Position());
    EXPECT_FALSE(field.GetFocus());
    GoBack();
    Tap(field.Position());
    EXPECT_TRUE(field.GetFocus());
}

TEST_F(GuideSceneTest, OpensWhatIsTappedWhileTheListIsRenewed) {
    const std::pair<void (*)(Engine::SceneObject&), const char*> lists[] = {{BuildCatalogueScene, "Venus"},
                                                                            {BuildSatellitesScene, "Hubble"}};
    double latitude = 20;
    for (const auto& [build, name] : lists) {
        Open(build);
        // Copies the name into a string of its own, so that the same test of a text can serve for
        // the row and for the page.
        const auto says = [name = std::string(name)](const auto* text) { return text->Text().starts_with(name); };
        const auto texts = scene_->GetAllBelow<Interface::SpriteText>();
        const auto row = std::ranges::find_if(texts, says);
        ASSERT_NE(row, texts.end()) << name;
        Press((*row)->Position());
        // The finger is still down when the place changes and the list is made anew. Lifting must
        // open the object that was pressed, not whatever lies there now. The latitude grows each
        // time, 21 and then 22, so that it is a change for both lists.
        ServiceProvider::LocationProvider()->SetCurrentLocation({++latitude, 8, 0});
        Frame(20);
        Lift();
        Frame(60);
        const auto* page = scene_->GetBelow<GuidePage>();
        ASSERT_TRUE(page) << name;
        EXPECT_TRUE(std::ranges::any_of(page->Object().GetAllBelow<Interface::SpriteText>(), says)) << name;
        scene_->Destroy();
        Frame();
    }
}

TEST_F(GuideSceneTest, TellsOfAnotherPlaceOnAnOpenPage) {
    Open(BuildCatalogueScene);
    Type("canopus");
    TapRow("Canopus");
    EXPECT_TRUE(Shows("It stays out of sight"));
    // From this far south the star can be seen. The page is open and nobody taps, so it has to
    // renew itself within a frame.
    ServiceProvider::LocationProvider()->SetCurrentLocation({-45.9, 170.5, 0});
    Frame();
    EXPECT_TRUE(Shows("Best at"));
}

TEST_F(GuideSceneTest, NobodyWhoReadsIsTakenToTheTop) {
    Open(BuildCatalogueScene);
    TapRow("Saturn");
    // Far enough down to leave the first lines, which the assertion below makes sure of.
    scene_->GetBelow<GuidePage>()->card->ScrollToPos(400, false, false);
    Frame(2);
    ASSERT_FALSE(Shows("With the naked eye"));
    ServiceProvider::LocationProvider()->SetCurrentLocation({47, 8, 0});
    Frame(2);
    // The new place renews the page, which must stay where the reader was. Only a page that is
    // opened afresh starts at the top.
    EXPECT_FALSE(Shows("With the naked eye"));
    EXPECT_TRUE(Shows("Facts and figures"));
    GoBack();
    TapRow("Saturn");
    EXPECT_TRUE(Shows("With the naked eye"));
}

TEST_F(GuideSceneTest, HasThePicturesOfTheServerOnItsPages) {
    UseServer();
    // Two pixels by one with four channels take 8 bytes. The path is what "sourceUrl" and
    // "downloadUrl" give when joined in the answer below.
    server_.SetFile("/pictures/ring.png", Engine::EncodePng({2, 1, 4, std::vector<std::uint8_t>(8, 200)}), "image/png");
    server_.SetAnswer("getSkyObjectMediaItems", RequireJson(R"({"skyObject": {"id": "6", "galleryMediaItems": [
        {"id": "ring", "content": {"langCode": "en", "name": "Ring and shadow", "sourceUrl": "/pictures/",
         "downloadUrl": "ring.png", "copyrights": [], "thumbnails": [{"fileName": "ring.png", "width": 2,
         "height": 1}]}}]}})"));
    Open(BuildCatalogueScene);
    TapRow("Saturn");
    EXPECT_TRUE(WaitFor([&] { return Shows("Ring and shadow", true); }));
    auto& card = *scene_->GetBelow<GuidePage>()->card;
    card.ScrollToPos(card.TotalSpace(), false, false);
    // Read back after scrolling, because the card may stop short of the whole length that was
    // asked for.
    const double end = card.ScrollPosition();
    ServiceProvider::LocationProvider()->SetCurrentLocation({47, 8, 0});
    Frame(2);
    EXPECT_EQ(card.ScrollPosition(), end) << "whoever looks at them goes on";
    EXPECT_EQ(log_.Errors(), Texts_{});
}

TEST_F(GuideSceneTest, TakesInTheNewOrbitOfACometThatOneReadsAbout) {
    UseServer();
    // Holds back the new orbit until the page with the old one is open.
    std::atomic<bool> isReady = false;
    server_.SetAnswer("GetTleAndQuenvar", [&](const Json&) {
        while (!isReady) std::this_thread::sleep_for(std::chrono::milliseconds(1));
        return RequireJson(R"({"satellites": [], "asteroids": [], "dwarfs": [], "comets": [{"id": 1000036,
            "quenvarElements": {"JD": 2461000, "EC": 0.5, "QR": 1, "IN": 10, "OM": 20, "W": 30, "Tp": 2461000,
            "N": 0.35, "MA": 0, "TA": 0, "A": 2, "AD": 3, "PR": 1033}}]})");
    });
    Open(BuildInformationScene);
    auto& next = *scene_->GetBelow<GuidePage>()->bar->rightControl->Object().Get<Interface::Button>();
    // Turns at most ten pages, so that a missing comet fails the check below and does not loop for
    // ever.
    for (int page = 0; page < 10 && !Shows("75.51 years", true); ++page) {
        next.OnButtonClick(next);
        Frame(2);
    }
    EXPECT_TRUE(Shows("Halley"));
    isReady = true;
    // 360 degrees at 0.35 a day take about 1029 days, or 2.82 years, in place of the 75.51 shown
    // before.
    EXPECT_TRUE(WaitFor([&] { return Shows("2.82 years", true); }));
}

TEST_F(GuideSceneTest, ShowsSatellitesWithTheOrbitsOfToday) {
    UseServer();
    Open(BuildSatellitesScene);
    // Both at once: the list is there and the orbits from the server have replaced the old ones.
    EXPECT_TRUE(WaitFor([&] { return Shows("Stations and telescopes") && !Shows("out of date"); }));
    TapRow("Stations");
    EXPECT_TRUE(WaitFor([&] { return Shows("Tiangong"); }));
    TapRow("ISS");
    for (const char* text : {"International Space Station", "Crew", "Latitude"}) EXPECT_TRUE(Shows(text, true)) << text;
    GoBack();
    EXPECT_TRUE(Shows("Tiangong"));
    GoBack();
    EXPECT_TRUE(Shows("Rocket stages"));
    // The two steps back have led from the satellite to its category and to the first list; a
    // third must change nothing.
    GoBack();  // nowhere to go from here
    EXPECT_TRUE(Shows("Rocket stages"));
    EXPECT_EQ(log_.Errors(), Texts_{});
}

TEST_F(GuideSceneTest, TellsOfAnotherPlaceInAnOpenCategory) {
    Engine::Global<Engine::Clock>().SetUtc(*UtcText::Parse("2026-05-08T17:00Z"));
    UseServer();
    Open(BuildSatellitesScene);
    ASSERT_TRUE(WaitFor([&] { return Shows("Stations and telescopes"); }));
    TapRow("Stations");
    EXPECT_TRUE(WaitFor([&] { return Shows("22:15 · ISS"); }));
    ServiceProvider::LocationProvider()->SetCurrentLocation({-37, 145, 0});
    EXPECT_TRUE(WaitFor([&] { return Shows("17:55 · Tiangong"); }));
    // The pass for the old place must be gone, not just joined by the new one.
    EXPECT_FALSE(Shows("22:15"));
}

TEST_F(GuideSceneTest, CountsSatellitesAsTheLanguageWritesIt) {
    // Has to be set before the scene opens. The expected colon is the wide one of Japanese, not
    // the ASCII sign.
    Localization::SetActiveLanguage("ja");
    UseServer();
    Open(BuildSatellitesScene);
    EXPECT_TRUE(WaitFor([&] { return Shows("：3"); }));
}

TEST_F(GuideSceneTest, ACategoryWaitsForTheServerAlsoAtAnotherPlace) {
    UseServer();
    Open(BuildSatellitesScene);
    ASSERT_TRUE(WaitFor([&] { return Shows("Stations and telescopes"); }));
    server_.SetTrouble(Engine::StandInServer::Trouble::Hanging);
    TapRow("Stations");
    ServiceProvider::LocationProvider()->SetCurrentLocation({-37, 145, 0});
    Frame(10);
    // The change of place renews the list while the answer is outstanding. A category that counted
    // as loaded now would stay empty.
    EXPECT_FALSE(scene_->GetBelow<Interface::Search::SearchView>()->currentPage->Tab()->HasLoaded());
    server_.SetTrouble(Engine::StandInServer::Trouble::None);
    EXPECT_TRUE(WaitFor([&] { return Shows("Tiangong"); }));
}

// Satellites that only the server knows.
Json Beacons() {
    Json found = Json::array();
    for (const int id : {99001, 99002, 99003}) {
        const std::string number = std::to_string(id);
        // The numbers have five digits, so the fixed columns of the format keep their places. All
        // three share one orbit and differ only in number and name.
        const Json elements{{"tle1", "1 " + number + "U 98067A   14020.93268519  .00009878  00000-0  18200-3 0  5082"},
                            {"tle2", "2 " + number + "  51.6498 109.4756 0003572  55.9686 274.8005 15.49815350868473"}};
        found.push_back({{"__typename", "Satellite"},
                         {"id", id},
                         {"name", "Beacon " + number},
                         {"noradId", id},
                         {"cosparId", "1998-067A"},
                         {"elements", elements}});
    }
    return {{"satelliteMasterCategories", Json::array()},
            {"searchSatellite", {{"bookmark", nullptr}, {"satellites", found}}}};
}

TEST_F(GuideSceneTest, ShowsAllSatellitesTogetherThatOnlyTheServerKnows) {
    UseServer();
    server_.SetAnswer("satelliteRequest", Beacons());
    Open(BuildSatellitesScene);
    Type("beacon");
    TapRow("Search on the server");
    EXPECT_TRUE(WaitFor([&] { return Shows("Beacon 99001"); }));
    // Checked without waiting: the satellites must appear in the same step as the first, not one
    // after another.
    EXPECT_TRUE(Shows("Beacon 99003"));
    // The server was never asked for this shorter text, so the result must come from what it told
    // before.
    Type("beaco");
    EXPECT_TRUE(Shows("Beacon 99003")) << "it is known now";
    EXPECT_EQ(log_.Errors(), Texts_{});
}

TEST_F(GuideSceneTest, TellsOfAnotherPlaceAlsoWhereTheServerHasSearched) {
    // The elements of the beacons are from day 20.93 of 2014, the evening of 20 January, so on
    // this date their orbits are fresh enough for passes.
    Engine::Global<Engine::Clock>().SetUtc(*UtcText::Parse("2014-01-21T12:00Z"));
    Engine::Global<Engine::SimulatedDevice>().answers.place = {46.5, 8, 0};
    UseServer();
    server_.SetAnswer("satelliteRequest", Beacons());
    Open(BuildSatellitesScene);
    Type("beacon");
    TapRow("Search on the server");
    ASSERT_TRUE(WaitFor([&] { return Shows("5:12 · Beacon 99001"); }));
    ServiceProvider::LocationProvider()->SetCurrentLocation({-37, 145, 0});
    EXPECT_TRUE(WaitFor([&] { return Shows("23:11 · Beacon 99001"); }));
    EXPECT_FALSE(Shows("5:12"));
}

TEST_F(GuideSceneTest, FindsWhatTheServerToldWhileOneTypedSomethingElse) {
    UseServer();
    server_.SetAnswer("satelliteRequest", Beacons());
    Open(BuildSatellitesScene);
    server_.SetTrouble(Engine::StandInServer::Trouble::Hanging);
    Type("beacon");
    TapRow("Search on the server");
    // Leaves the search while its answer hangs. The answer then belongs to a text that is no
    // longer in the field.
    Type("beacons");
    server_.SetTrouble(Engine::StandInServer::Trouble::None);
    const auto& objects = scene_->GetBelow<GuideScene>()->Objects();
    ASSERT_TRUE(WaitFor([&] { return objects->SkyObject(Sky::SkyObjectType::Satellite, 99003) != nullptr; }));
    Frame(10);
    // Typed again but not sent to the server: the satellites must have been kept although nobody
    // was waiting for them.
    Type("beacon");
    EXPECT_TRUE(Shows("Beacon 99003"));
}

TEST_F(GuideSceneTest, FindsSatellitesAlsoForWhoeverAsksTwice) {
    UseServer();
    server_.SetAnswer("satelliteRequest", Beacons());
    Open(BuildSatellitesScene);
    server_.SetTrouble(Engine::StandInServer::Trouble::Hanging);
    // The third search repeats the first, which has had no answer yet. It must not wait for ever
    // just because the same question is already out.
    for (const char* text : {"beacon", "beacons", "beacon"}) {
        Type(text);
        TapRow("Search on the server");
    }
    server_.SetTrouble(Engine::StandInServer::Trouble::None);
    EXPECT_TRUE(WaitFor([&] { return Shows("Beacon 99003"); }));
}

TEST_F(GuideSceneTest, SaysThatNothingMoreCameFromAServerOutOfReach) {
    UseServer();
    Open(BuildSatellitesScene);
    // Nothing is expected to answer at this port, so the request fails and the list has to say so,
    // not go on waiting.
    states_->url = "http://127.0.0.1:1";
    Type("beacon");
    TapRow("Search on the server");
    EXPECT_TRUE(WaitFor([&] { return Shows("Nothing more was found"); }));
}

TEST_F(GuideSceneTest, FindsStarsAlsoForWhoeverAsksTwice) {
    UseServer();
    server_.SetAnswer("SearchSkyObjects", RequireJson(R"({"searchSkyObjects": {"bookmark": null, "nodes": [
        {"__typename": "Star", "id": 900001, "name": "Wolf 359", "l10nTag": "Wolf 359", "ra": 10.9, "dec": 7.0}]}})"));
    Open(BuildCatalogueScene);
    server_.SetTrouble(Engine::StandInServer::Trouble::Hanging);
    // As with the satellites, the first text comes back while its first question still hangs.
    for (const char* text : {"wolf 3", "wolf 35", "wolf 3"}) {
        Type(text);
        TapRow("Search on the server");
    }
    server_.SetTrouble(Engine::StandInServer::Trouble::None);
    EXPECT_TRUE(WaitFor([&] { return Shows("Wolf 359"); }));
}

TEST_F(GuideSceneTest, AsksForTheNextPageOfWhatIsSearchedForNow) {
    UseServer();
    std::atomic<bool> isReady = false;
    // Only the question for "wolf" is held back, so the later one for "nova" is answered first.
    // Both get the same 31 stars, numbered from 900000 to 900030.
    server_.SetAnswer("SearchSkyObjects", [&](const Json& variables) {
        while (variables["key"] == "wolf" && !isReady) std::this_thread::sleep_for(std::chrono::milliseconds(1));
        Json stars = Json::array();
        for (int i = 0; i <= 30; ++i) {
            const std::string name = i == 0 ? "Wolf" : "Nova " + std::to_string(i);
            stars.push_back({{"__typename", "Star"}, {"id", 900000 + i}, {"name", name}, {"l10nTag", name}});
        }
        return Json{{"searchSkyObjects", {{"bookmark", nullptr}, {"nodes", stars}}}};
    });
    Open(BuildCatalogueScene);
    for (const char* text : {"wolf", "nova"}) {
        Type(text);
        TapRow("Search on the server");
    }
    const auto knows = [&](int id) {
        return scene_->GetBelow<GuideScene>()->Objects()->SkyObject(Sky::SkyObjectType::Star, id) != nullptr;
    };
    ASSERT_TRUE(WaitFor([&] { return knows(900001); }));
    isReady = true;
    // Waits until the late answer has come in. It belongs to the earlier text and must not disturb
    // where the present search stands.
    ASSERT_TRUE(WaitFor([&] { return knows(900000); }));
    const auto tab = scene_->GetBelow<Interface::Search::SearchView>()->currentPage->Tab();
    // The cast is to a reference, so a tab of another kind would throw here and not pass
    // unnoticed.
    dynamic_cast<Interface::Search::SearchResultsTab&>(*tab).FindMore();
    EXPECT_TRUE(WaitFor([&] { return knows(900030); }));
    // The last question must go on after the first 25 results of the present search.
    EXPECT_EQ(server_.Asked("SearchSkyObjects").back()["after"], "25");
}

TEST_F(GuideSceneTest, AsksAgainForACategoryThatWasOutOfReach) {
    UseServer();
    Open(BuildSatellitesScene);
    ASSERT_TRUE(WaitFor([&] { return Shows("Stations and telescopes"); }));
    states_->url = "http://127.0.0.1:1";
    TapRow("Stations");
    // Gives the request 500 frames to fail; the category must not take the failure for an empty
    // answer and count as loaded.
    WaitFor(Engine::Frames(500));
    EXPECT_FALSE(scene_->GetBelow<Interface::Search::SearchView>()->currentPage->Tab()->HasLoaded());
    GoBack();
    states_->url = server_.Address("");
    // Opening it a second time has to ask again, now that the address is right.
    TapRow("Stations");
    EXPECT_TRUE(WaitFor([&] { return Shows("Tiangong"); }));
}

TEST_F(GuideSceneTest, WhatTheServerFoundStandsOnceAlsoAtAnotherPlace) {
    UseServer();
    const Json galaxy{{"__typename", "DeepSpace"}, {"id", 99001}, {"name", "Beacon"}, {"deepSpaceType", "Galaxy"}};
    server_.SetAnswer("SearchSkyObjects", {{"searchSkyObjects", {{"bookmark", nullptr}, {"nodes", {galaxy}}}}});
    Open(BuildCatalogueScene);
    Type("beacon");
    TapRow("Search on the server");
    ASSERT_TRUE(WaitFor([&] { return Shows("Beacon"); }));
    ServiceProvider::LocationProvider()->SetCurrentLocation({-37, 145, 0});
    Frame(10);
    // The place renews the list, and the galaxy is now known locally as well as found by the
    // server. It must still have one row.
    EXPECT_EQ(std::ranges::count(Texts(), "Beacon"), 1);
}

TEST_F(GuideSceneTest, SharesThePassesOfASatellite) {
    Engine::Global<Engine::Clock>().SetUtc(*UtcText::Parse("2026-05-08T17:00Z"));
    auto& device = Engine::Global<Engine::SimulatedDevice>();
    device.answers.place = {46.54, 7.96, 0};
    Open(BuildSatellitesScene);
    TapRow("ISS");
    ShareButton().OnButtonClick(ShareButton());
    const auto call = std::ranges::find(device.Calls(), "ShareSheet.Open", &Engine::SimulatedDevice::Call::name);
    ASSERT_NE(call, device.Calls().end());
    // Compares only the beginning, so further passes may follow. The first one lasts from 20:26:45
    // to 20:37:30, and its highest point lies in between.
    EXPECT_TRUE(call->arguments.at(1).starts_with(
        "International Space Station, 46.540N   7.960E\n"
        "2026-05-08 20:26:45 UTC AOS [AZ 228] 20:32:06 UTC MAX [AZ 147 EL 51.5] 20:37:30 UTC LOS [AZ 065]\n"))
        << call->arguments.at(1);
}

TEST_F(GuideSceneTest, ShowsWhatIsYetToComeToWhoeverComesBack) {
    Engine::Global<Engine::Clock>().SetUtc(*UtcText::Parse("2026-05-08T18:50Z"));
    Engine::Global<Engine::SimulatedDevice>().answers.place = {46.54, 7.96, 0};
    Open(BuildSatellitesScene);
    EXPECT_TRUE(Shows("21:16"));
    Engine::Global<Engine::Scene>().Pause(true);
    // The clock jumps while the scene is paused, as if the application had been in the background.
    // The times shown are two hours ahead of UTC, so 21:16 is 19:16 UTC and has passed by 19:30.
    Engine::Global<Engine::Clock>().SetUtc(*UtcText::Parse("2026-05-08T19:30Z"));
    Engine::Global<Engine::Scene>().Pause(false);
    Frame(20);
    EXPECT_FALSE(Shows("21:16"));
}

// Out there nobody leaves the list of what passes.
TEST_F(GuideSceneTest, ShowsWhatIsYetToComeToWhoeverStays) {
    Engine::Global<Engine::Clock>().SetUtc(*UtcText::Parse("2026-05-08T19:28Z"));
    Engine::Global<Engine::SimulatedDevice>().answers.place = {46.54, 7.96, 0};
    Open(BuildSatellitesScene);
    EXPECT_TRUE(Shows("21:28"));
    // 36000 frames, ten minutes at 60 a second, without a pause or a tap: the list has to drop the
    // pass by itself.
    Frame(10 * 60 * 60);
    EXPECT_FALSE(Shows("21:28"));
}

TEST_F(GuideSceneTest, FindsTheSameStarsForWhoeverComesBack) {
    Open(BuildCatalogueScene);
    Type("ori");
    const auto found = [&] {
        Texts_ names;
        for (const auto& section : scene_->GetBelow<Interface::Search::SearchView>()->currentPage->Tab()->Sections()) {
            for (const auto& item : section.items) names.push_back(item->displayName);
        }
        return names;
    };
    const Texts_ before = found();
    Engine::Global<Engine::Scene>().Pause(true);
    auto& clock = Engine::Global<Engine::Clock>();
    // Six minutes on, the lists may be renewed. The search must survive that with the same names
    // in the same order.
    clock.SetUtc(clock.Utc() + std::chrono::minutes(6));
    Engine::Global<Engine::Scene>().Pause(false);
    Frame(2);
    EXPECT_EQ(found(), before);
}

TEST_F(GuideSceneTest, AsksForTheOrbitsOfTodayOnceTheNetworkIsBack) {
    UseServer();
    server_.SetTrouble(Engine::StandInServer::Trouble::Errors);
    Open(BuildSatellitesScene);
    WaitFor(Engine::Frames(500));
    EXPECT_TRUE(Shows("Its orbit data is out of date."));
    server_.SetTrouble(Engine::StandInServer::Trouble::None);
    // Tells the scene that the network is back. The server works again by now, so a question sent
    // in answer to this succeeds.
    InternetChecker::Instance()->InternetAvailable();
    const auto& clock = Engine::Global<Engine::Clock>();
    const double soon = clock.RunningTime() + 4 * 60;  // before the list is renewed in any case
    // Ends with either the new orbits or the limit of 240 seconds; the check below tells which it
    // was.
    WaitFor([&] { return !Shows("out of date") || clock.RunningTime() > soon; });
    EXPECT_FALSE(Shows("out of date"));
}

TEST_F(GuideSceneTest, SaysWhichOrbitsAreTooOld) {
    Open(BuildSatellitesScene);
    EXPECT_TRUE(Shows("Its orbit data is out of date."));
    TapRow("ISS");
    EXPECT_TRUE(Shows("Crew", true));
    // What does not depend on the orbit, such as the crew, stays on the page. Position and height
    // would be wrong with old elements, so they are left out, and the button for sharing passes is
    // hidden too.
    EXPECT_FALSE(Shows("Latitude", true));
    EXPECT_FALSE(Shows("Altitude", true));
    EXPECT_FALSE(ShareButton().Object().IsActiveInHierarchy());
}

}  // namespace
}  // namespace Tovu::Quenvar
