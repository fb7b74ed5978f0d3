/*
 * Sets the clock and the place of a simulated phone, opens the page for the coming night and looks
 * for the sentences, dates and hours that it should show. Times go in as UTC and come out in the
 * local time of the place. The page fills in after it has opened, so tests wait for texts and do
 * not count frames. Some then move the place to see the page follow, or open the catalogue to see
 * that both say the same.
 */
#include "gallery/sky/TonightScene.h"

#include "app/core/providers/ServiceProvider.h"
#include "common/foundation/texts/UtcText.h"
#include "common/interface/display/SimpleWaitWheel.h"
#include "common/interface/display/Sprite9.h"
#include "engine/device/SimulatedDevice.h"
#include "gallery/server/Forecast.h"
#include "gallery/sky/CatalogueScene.h"
#include "gallery/test/GuideSceneFixture.h"

namespace Tovu::Quenvar {
namespace {

class TonightSceneTest : public GuideSceneTest {
protected:
    void OpenAt(const char* clock, double latitude, double longitude) {
        Engine::Global<Engine::Clock>().SetUtc(*UtcText::Parse(clock));
        Frame();  // nobody is there yet who would look for news after so long a sleep
        // The phone has to know its answer before the page opens and asks for it.
        Engine::Global<Engine::SimulatedDevice>().answers.place = {latitude, longitude, 0};
        Open(BuildTonightScene);
        // The first page is that of no place.
        EXPECT_TRUE(WaitFor([&] { return Shows("Worth going out for", true); }));
    }
};

TEST_F(TonightSceneTest, StandsAtOnceAndShowsThatItLooks) {
    Engine::Global<Engine::Clock>().SetUtc(*UtcText::Parse("2026-12-24T16:40Z"));
    // Not through OpenAt, which would wait until the page is filled: this is about the first
    // frame, when the wheel still turns.
    scene_ = &Engine::Global<Engine::Scene>().Root().Instantiate(BuildTonightScene, "Scene");
    Frame();
    EXPECT_TRUE(Shows("Tonight"));
    EXPECT_TRUE(scene_->GetBelow<Interface::SimpleWaitWheel>());
    EXPECT_TRUE(WaitFor([&] { return Shows("Worth going out for", true); }));
    EXPECT_FALSE(scene_->GetBelow<Interface::SimpleWaitWheel>());
    const auto* ring = scene_->Find("Card/Row/Picture")->Get<Interface::Sprite9>();
    EXPECT_EQ(ring->color.a, 1) << "it comes with its score";
}

TEST_F(TonightSceneTest, SaysWhatIsWorthGoingOutForAndWhen) {
    OpenAt("2026-08-12T12:00Z", 51.5, 0);
    for (const char* text :
         {"The Moon moves in front of the Sun from 18:17, and at 19:13 it covers the most.", "19:13 · 10° W · 91%",
          "Perseids: the nights with the most meteors.", "if it stays clear (no forecast)",
          "Dark without the Moon: 22:", "Greatest elongation", "Partial lunar eclipse"})
        EXPECT_TRUE(Shows(text, true)) << text;
    EXPECT_EQ(log_.Errors(), Texts_{});
}

TEST_F(TonightSceneTest, SaysWhereToLookWhenThePlanetVanishes) {
    // This is 22:00 of the evening before in New York, so the planet vanishes later in the same
    // night.
    OpenAt("2026-10-06T02:00Z", 40.7, -74);
    const Texts_ texts = Texts(true);
    const auto tip = std::ranges::find(texts, "Jupiter vanishes behind the Moon at 4:23.");
    // Also fails if the sentence is missing, as the distance is then 0; otherwise there is a text
    // after it to read.
    ASSERT_GT(texts.end() - tip, 1);
    EXPECT_EQ(tip[1], "4:23 · 20° E");
}

TEST_F(TonightSceneTest, SendsNobodyOutForAPlanetThatHasVanished) {
    // In New York it is 4:40, 17 minutes after Jupiter went behind the Moon at 4:23.
    OpenAt("2026-10-06T08:40Z", 40.7, -74);
    EXPECT_FALSE(Shows("vanishes", true));
}

TEST_F(TonightSceneTest, SaysThatItDoesNotKnowThePlace) {
    auto& phone = Engine::Global<Engine::SimulatedDevice>();
    // With permission denied the place given below never reaches the page; only the one set by
    // hand does.
    phone.answers.permission = Engine::PermissionAnswer::Denied;
    OpenAt("2026-12-24T16:40Z", 52.52, 13.4);
    EXPECT_TRUE(Shows("No place chosen · December 24"));
    ServiceProvider::LocationProvider()->SetCurrentLocation({52.52, 13.4, 0});
    EXPECT_TRUE(WaitFor([&] { return !Shows("No place chosen"); }));
}

TEST_F(TonightSceneTest, NamesANightAfterItsEveningAlsoWhenTheSunSetsAfterMidnight) {
    OpenAt("2026-06-21T20:00Z", 52.52, 13.4);
    ServiceProvider::LocationProvider()->SetCurrentLocation({64.1, -21.9, 0});
    // Sunset is two minutes into June 22, yet the night keeps the name of June 21.
    EXPECT_TRUE(WaitFor([&] { return Shows("0:02"); })) << "Reykjavík";
    EXPECT_TRUE(Shows("June 21"));
}

// There is no sunrise to wait for in Tromsø.
TEST_F(TonightSceneTest, LooksAheadInThePolarNightOnceTheStarsAreGone) {
    // 3:30 in the morning there, which still belongs to the night of December 19. Six hours later
    // the page has moved on to the next one.
    OpenAt("2026-12-20T02:30Z", 69.65, 18.96);
    EXPECT_TRUE(WaitFor([&] { return Shows("December 19"); }));
    scene_->Destroy();
    OpenAt("2026-12-20T08:30Z", 69.65, 18.96);
    EXPECT_TRUE(WaitFor([&] { return Shows("↑ 12:05", true); })) << "Saturn, at noon";
    EXPECT_TRUE(Shows("December 20"));
    scene_->Destroy();
    Open(BuildCatalogueScene);
    TapRow("Mars");
    EXPECT_TRUE(Shows("Best at 4:30"));
}

TEST_F(TonightSceneTest, SaysNothingOfTheNextNightBeforeSunrise) {
    // 5:00 in London, so the page still bears the date of the evening before.
    OpenAt("2026-08-13T04:00Z", 51.5, 0);
    EXPECT_TRUE(Shows("August 12", true));
    EXPECT_FALSE(Shows("Dark without the Moon", true));
}

TEST_F(TonightSceneTest, KnowsThatItWasDarkUntilTheMoonRose) {
    OpenAt("2026-12-04T03:30Z", 52.52, 13.4);
    EXPECT_FALSE(Shows("No fully dark hours"));
}

TEST_F(TonightSceneTest, StaysWhereOneReadsWhenThePlaceChanges) {
    OpenAt("2026-12-24T16:40Z", 52.52, 13.4);
    auto& card = *scene_->GetBelow<GuideCard>();
    card.ScrollToPos(300, false, false);
    Frame();
    ServiceProvider::LocationProvider()->SetCurrentLocation({48.86, 2.35, 0});
    // Fits any minute from 16:50 to 16:59. In Berlin the Sun sets before 16:00 on this day, so the
    // text is a sign that the page has changed.
    EXPECT_TRUE(WaitFor([&] { return Shows("16:5", true); })) << "sunset in Paris";
    EXPECT_EQ(card.ScrollPosition(), 300);
    card.ScrollToPos(1e6, false, false);
    ServiceProvider::LocationProvider()->SetCurrentLocation({71, 25.8, 0});
    EXPECT_TRUE(WaitFor([&] { return !Shows("16:5", true); })) << "the North Cape has no sunset";
    Frame();
    // The limit is asked for only now, because the page for the new place may have another length
    // and the old end may lie beyond it.
    EXPECT_EQ(card.ScrollPosition(), card.ClampPos(1e6));
}

TEST_F(TonightSceneTest, SaysWhatANightLacks) {
    OpenAt("2026-12-24T16:40Z", 52.52, 13.4);
    EXPECT_TRUE(Shows("No fully dark hours")) << "Berlin, under a full Moon";
    ServiceProvider::LocationProvider()->SetCurrentLocation({21.3, -157.9, 0});
    EXPECT_TRUE(WaitFor([&] { return Shows("Too light for stars"); })) << "Honolulu, at dawn";
}

TEST_F(TonightSceneTest, CallsAnEclipseTotalOnlyWhereNothingIsLeftOfTheSun) {
    OpenAt("2026-08-12T12:00Z", 42.34, -3.7);
    EXPECT_TRUE(Shows("20:29 · 10° WNW · total", true)) << "Burgos";
    ServiceProvider::LocationProvider()->SetCurrentLocation({40.4168, -3.7038, 0});
    // The share is cut and not rounded: 99.98 would round to 100 and promise a total eclipse that
    // Madrid does not get.
    EXPECT_TRUE(WaitFor([&] { return Shows("20:32 · 10° WNW · 99%", true); })) << "Madrid, 99.98 %";
}

// The page has the date of the evening before.
TEST_F(TonightSceneTest, GivesTheEclipseOfTheNextEveningItsDate) {
    // 4:00 in the morning in Burgos. The eclipse comes on the evening after the night shown, so
    // its row has a date in place of an hour.
    OpenAt("2026-08-12T02:00Z", 42.34, -3.7);
    EXPECT_TRUE(Shows("August 11", true));
    EXPECT_FALSE(Shows("20:29", true));
    const Texts_ texts = Texts(true);
    const auto eclipse = std::ranges::find(texts, "Total solar eclipse");
    ASSERT_GT(texts.end() - eclipse, 1);
    EXPECT_EQ(eclipse[1], "Aug 12");
}

TEST_F(TonightSceneTest, TellsOfAnEclipseFromMoonriseOnAlsoBeforeSunset) {
    OpenAt("2028-12-31T12:00Z", 42.34, -3.7);
    // The first time is that of moonrise, when the eclipse is already under way.
    EXPECT_TRUE(Shows("touches the Moon from 17:46, and at 17:52 it covers the most.", true));
}

TEST_F(TonightSceneTest, WaitsForNoServerThatHangs) {
    UseServer();
    server_.SetAnswer("GetEventsChangesFeed", Json::object());
    server_.SetTrouble(Engine::StandInServer::Trouble::Hanging);
    // The check is within OpenAt: the page has to fill in although the server never answers.
    OpenAt("2026-12-24T16:00Z", 51.5, 0);
}

TEST_F(TonightSceneTest, FollowsThePlaceAndAsksTheServerForItsClouds) {
    UseServer();
    OpenAt("2026-08-12T12:00Z", 51.5, 0);
    EXPECT_TRUE(Shows("no forecast", true));
    EXPECT_TRUE(Shows("20:28", true)) << "sunset in London";
    ServeForecast(server_);
    ServiceProvider::LocationProvider()->SetCurrentLocation({48.86, 2.35, 0});
    // Both conditions together, so that the wait ends only when the verdict and its source are
    // those of the new place.
    EXPECT_TRUE(WaitFor([&] { return Shows("A great night", true) && !Shows("no forecast", true); }));
    EXPECT_TRUE(Shows("21:11", true)) << "sunset in Paris";

    // From here on nothing new can be fetched. Berlin has no forecast, but the one for Paris is
    // still at hand and also serves a place 0.02 degrees further north.
    states_->url.clear();
    ServiceProvider::LocationProvider()->SetCurrentLocation({52.52, 13.4, 0});
    EXPECT_TRUE(WaitFor([&] { return Shows("no forecast", true); })) << "Berlin, without a network";
    ServiceProvider::LocationProvider()->SetCurrentLocation({48.88, 2.35, 0});
    EXPECT_TRUE(WaitFor([&] { return Shows("A great night", true) && !Shows("no forecast", true); }))
        << "two kilometres from where the server was asked";
}

// In June it never gets dark in Berlin, and still one sees the brightest of the deep sky.
TEST_F(TonightSceneTest, PagesTellTheSameHourForWhatIsWorthGoingOutFor) {
    OpenAt("2026-06-21T20:00Z", 52.52, 13.4);
    Texts_ tonight = Texts(true);
    // Drops all that comes before the list, so that a name found below is one from the list
    // itself.
    tonight.erase(tonight.begin(), std::ranges::find(tonight, "Worth going out for"));
    scene_->Destroy();
    Open(BuildCatalogueScene);
    for (const auto& [name, time] : {std::pair<std::string, std::string>("Andromeda Galaxy", "2:50"),
                                     {"Cygnus", "2:50"},
                                     {"Arcturus", "23:20"},
                                     {"Venus", "22:10"},
                                     {"Saturn", "4:00"}}) {
        const auto sight = std::ranges::find(tonight, name);
        ASSERT_GT(tonight.end() - sight, 3) << name;
        // Looks at the name and the three texts after it; the assertion above makes sure that
        // there are so many.
        EXPECT_TRUE(std::any_of(sight, sight + 4, [&](const auto& text) { return text.starts_with(time); })) << name;
        Type(name);
        TapRow(name);
        EXPECT_TRUE(Shows("Best at " + time)) << name;
        GoBack();
    }
}

// The Quadrantids come within hours: on the next evening it is too late.
TEST_F(TonightSceneTest, PagesNameTheSameNightForAShower) {
    OpenAt("2026-12-28T18:00Z", 46.5, 8);
    const Texts_ texts = Texts(true);
    const auto shower = std::ranges::find(texts, "Quadrantids");
    EXPECT_TRUE(std::find(shower, std::min(shower + 4, texts.end()), "Jan 3") != texts.end());
    scene_->Destroy();
    Open(BuildCatalogueScene);
    Type("quadrantids");
    EXPECT_TRUE(Shows("Jan 3"));
    TapRow("Quadrantids");
    // A third would mean that the date shows twice in one place, and a single one that the row or
    // the page lacks it.
    EXPECT_EQ(std::ranges::count(Texts(true), "Jan 3"), 2) << "in its row and on its page";
    EXPECT_FALSE(Shows("Jan 4", true));
}

TEST_F(TonightSceneTest, WritesTheHoursOfTheNightAsClocksDo) {
    Engine::Global<Engine::Screen>().Set(640, 1136, 320, {});
    // Both the narrow screen and the clock of twelve hours are set before the page opens.
    Engine::Global<Engine::SimulatedDevice>().facts.uses24HourClock = false;
    OpenAt("2026-12-24T16:00Z", 52.52, 13.4);
    const auto hours = [&] {
        Texts_ shown;
        for (const auto* text : scene_->GetAllBelow<Interface::SpriteText>()) {
            if (text->Object().Name() == "Hour" && text->Object().IsActiveInHierarchy()) shown.push_back(text->Text());
        }
        return shown;
    };
    // Sunset and sunrise come first, with their minutes, then the full hours along the night, four
    // apart. On the page of Saturn they are six apart.
    EXPECT_EQ(hours(), (Texts_{"3:55 PM", "8:16 AM", "8 PM", "12 AM", "4 AM"}));
    scene_->Destroy();
    Open(BuildCatalogueScene);
    TapRow("Saturn");
    EXPECT_EQ(hours(), (Texts_{"6 PM", "12 AM", "6 AM"}));
}

}  // namespace
}  // namespace Tovu::Quenvar
