/*
 * Tests the page on which a place is chosen, and the alert for entering coordinates, against the
 * real list of places and a simulated device. Text goes straight into the search field, taps go to
 * the positions of controls, and the outcome is read from Place() or from the texts on the page.
 * Many tests change the place behind the page's back, between a press and its lift or while a
 * request to the device is still pending, since what the person does must win over what arrives
 * late. Frame counts decide whether a movement has finished or is caught halfway.
 */
#include "app/screens/places/LocationPickPanel.h"

#include <set>

#include "app/core/providers/States.h"
#include "app/screens/places/AlertLocationSetCoordinates.h"
#include "app/screens/test/PlacesFixture.h"
#include "common/interface/buttons/AnimatedTabControl.h"
#include "common/interface/fields/CoordinateSection.h"
#include "common/interface/fields/CoordinateValidator.h"
#include "common/screens/alerts/AlertManager.h"
#include "common/services/links/OpenURLManager.h"
#include "engine/files/Folders.h"
#include "sky/catalog/places/LocationsDB.h"

namespace Tovu::Quenvar::UI {
namespace {

using LocationService::Location;

// Gives each test a page that is open and at rest. SetState(false) comes before Open and leaves a
// cross in the bar instead of "Done"; the 40 frames let the page arrive, so that positions read
// afterwards hold.
class LocationPickPanelTest : public PlacesTest {
protected:
    void SetUp() override {
        PlacesTest::SetUp();
        panel = &Open<LocationPickPanel>();
        panel->SetState(false);
        panel->Open();
        Frame(40);
    }
    // Sets the whole text at once, without the keyboard; the two frames give the list time to
    // follow before a test reads its rows.
    void Type(const std::string& text) {
        panel->searchEdit->SetText(text);
        Frame(2);
    }
    // The texts of the rows in view.
    std::vector<std::string> Rows() const {
        std::vector<std::string> rows;
        panel->locationList->UpdateVisibleItems([&](const Interface::Control& row, auto) {
            rows.push_back(row.Object().Get<Interface::ListItem>()->text->Text());
        });
        return rows;
    }
    // The row must be there: GetItem gives null for an index past what was found, and this would
    // follow it.
    void TapRow(int index) { Tap(panel->locationList->GetItem(0, index)->Position()); }
    // Shows a place at 10, 20 with the given height and reads the text back. As SetInfo formats
    // anew, a change of units that was saved before counts at once.
    std::string Elevation(double metres) {
        panel->locationInfo->SetInfo({10, 20, metres});
        return panel->locationInfo->elevation->right->Text();
    }

    LocationPickPanel* panel = nullptr;
};

TEST_F(LocationPickPanelTest, FindsAPlaceHoweverItIsTyped) {
    using Texts = std::vector<std::string>;
    // Small letters, an accent, an unfinished word in capitals and Japanese script must all lead
    // to the same single row.
    for (const char* text : {"reykjavik", "Reykjavík", "REYKJAV", "レイキャヴ"}) {
        Type(text);
        EXPECT_EQ(Rows(), Texts{"Reykjavik (Iceland)"}) << text;
    }
    Type("eykjavik");
    EXPECT_EQ(Rows(), Texts()) << "only the beginnings of words count";
}

TEST_F(LocationPickPanelTest, BothButtonsHaveLettersOfOneSize) {
    const auto textOf = [](const Interface::Button& button) -> Interface::SpriteText& {
        return *button.Object().GetBelow<Interface::SpriteText>();
    };
    auto& here = textOf(*panel->setCurrentLocation);
    auto& coordinates = textOf(*panel->setManualLocation);
    std::set<float> sizes;
    // Wide, narrow and lying screens, each with two languages, so that sometimes one text is the
    // longer one and has to shrink.
    constexpr std::pair<int, int> kScreens[] = {{360, 568}, {345, 568}, {330, 568}, {320, 568}, {310, 568},
                                                {568, 320}, {640, 360}, {667, 375}, {411, 400}};
    for (const auto& [first, second] : {std::pair{"I am here", "Coordinates"}, {"Sono qui", "Coordinate"}}) {
        here.SetText(first);
        coordinates.SetText(second);
        for (const auto& [width, height] : kScreens) {
            Engine::Global<Engine::Screen>().Set(width, height, 160, {});
            Frame(2);
            EXPECT_EQ(here.RealCharacterSize(), coordinates.RealCharacterSize()) << width;
            // The text on display equals the whole text, so equal sizes were not bought by cutting
            // letters off.
            for (const auto* text : {&here, &coordinates}) EXPECT_EQ(text->DisplayString(), text->Text()) << width;
            sizes.insert(here.RealCharacterSize());
        }
    }
    // If all screens gave one size, nothing would have had to shrink and the comparison above
    // would prove little.
    EXPECT_GT(sizes.size(), 1);
}

TEST_F(LocationPickPanelTest, ClosesAlsoWhenThePositionArrivesUnderTheFinger) {
    // The new place may change what the right control shows while the finger is down. The lift
    // must still count as a click on it.
    Press(panel->navigationBar->rightControl->Position());
    ServiceProvider::LocationProvider()->SetCurrentLocation({47, 8, 0});
    Frame(2);
    Lift();
    Frame(40);
    EXPECT_TRUE(panel->IsClosed());
}

// Where time goes by itself, as on a phone.
class LocationPickPanelOnAPhone : public PlacesTest {
protected:
    void SetUp() override {
        PlacesTest::SetUp();
        Engine::Global<Engine::Clock>().SetFixedStep(0);
    }
    // Runs no frame after Open, unlike the other fixture, so that a test sees the page in the very
    // moment in which it begins to open.
    LocationPickPanel& OpenPanel() {
        auto& panel = Open<LocationPickPanel>();
        panel.SetState(false);
        panel.Open();
        return panel;
    }
};

TEST_F(LocationPickPanelOnAPhone, TheFirstOneOpensWhileItsPlacesAreStillCopied) {
    auto& panel = OpenPanel();
    EXPECT_FALSE(panel.locationList->IsLoaded());
    panel.searchEdit->SetText("reykjavik");
    // The text was set before there were rows to filter. Once the list has loaded it must apply
    // that text by itself, as nobody types again.
    ASSERT_TRUE(WaitFor([&] { return panel.locationList->IsLoaded(); }));
    Frame(2);
    const auto* row = panel.locationList->GetItem(0, 0);
    ASSERT_TRUE(row);
    EXPECT_EQ(row->Object().Get<Interface::ListItem>()->text->Text(), "Reykjavik (Iceland)");
    EXPECT_EQ(panel.locationList->GetItem(0, 1), nullptr) << "what was typed meanwhile counts";
}

TEST_F(LocationPickPanelOnAPhone, OneThatWasMadeAheadOpensWithItsPlaces) {
    auto& panel = Open<LocationPickPanel>();
    // Here the waiting comes before Open, so a single frame afterwards must be enough for the
    // first row.
    ASSERT_TRUE(WaitFor([&] { return panel.locationList->IsLoaded(); }));
    panel.SetState(false);
    panel.Open();
    Frame();
    EXPECT_TRUE(panel.locationList->GetItem(0, 0));
}

TEST_F(LocationPickPanelOnAPhone, TheApplicationMayEndMeanwhile) {
    OpenPanel();
    // Resets the globals directly after the page has opened, while its places may still be copied.
    // The folders are a global too and have to be set again before the database looks for its
    // file. The full count would not come out if half a copy were taken for a whole one.
    Engine::ResetGlobals();
    Engine::Global<Engine::Folders>().KeepAllIn(data.Path());
    EXPECT_EQ(Sky::LocationsDB().GetLocations().size(), 123991u);
}

TEST_F(LocationPickPanelTest, NamesakesSayWhereTheyLie) {
    // Collects the different comments of the rows in view that carry the wanted text. Equal
    // comments fall together in the set, so more than three means that at least four namesakes can
    // be told apart.
    const auto where = [&](const std::string& wanted) {
        std::set<std::string> comments;
        panel->locationList->UpdateVisibleItems([&](const Interface::Control& row, auto) {
            const auto& item = *row.Object().Get<Interface::ListItem>();
            if (item.text->Text() == wanted) comments.insert(item.comment->Text());
        });
        return comments;
    };
    Type("springfield");
    EXPECT_GT(where("Springfield (United States)").size(), 3u);
    Type("hallstatt");
    EXPECT_EQ(where("Hallstatt (Austria)"), std::set<std::string>{""});
}

TEST_F(LocationPickPanelTest, ATapChoosesAPlace) {
    Type("Hallstatt");
    TapRow(0);
    EXPECT_EQ(Place().Name, "Hallstatt");
    Frame(30);
    EXPECT_EQ(panel->locationInfo->title->Text(), "Hallstatt");
    EXPECT_EQ(panel->locationInfo->timezone->right->Text(), "Europe/Vienna");
    // The degrees are rounded to two places, but minutes and seconds come from the full value:
    // 33'44" is 0.5622 of a degree, while 0.56 would give 33'36".
    EXPECT_EQ(panel->locationInfo->latitude->right->Text(), "47.56° (47°33'44\" N)");
    // The row is fetched anew at each call, and its colour tells whether it is marked as the
    // chosen one.
    const auto mark = [&] {
        return panel->locationList->GetItem(0, 0)->Object().Get<Interface::ListItem>()->text->colorTag;
    };
    const std::string chosen = mark();
    // A place that comes from elsewhere takes the mark from the row, although the list still shows
    // the same search. A tap on the row brings it back.
    ServiceProvider::LocationProvider()->SetCurrentLocation({46.5, 8, 0});
    Frame(20);
    EXPECT_NE(mark(), chosen);
    TapRow(0);
    Frame();
    EXPECT_EQ(mark(), chosen);
    Type("");
    EXPECT_GT(panel->locationList->ScrollPosition(), 10000) << "back to its row among all others";
    EXPECT_EQ(Rows().front(), "Hallstatt (Austria)");
}

// Field and rows move after the first tap.
TEST_F(LocationPickPanelTest, ASecondTapMeansTheSameAsTheFirst) {
    // Read once and used for both taps, so that the second goes to where the field was and not to
    // where it is now.
    const Engine::Vector2 field = panel->searchField->Position();
    for (int i = 0; i < 2; ++i) {
        Tap(field);
        Frame(6);
    }
    // Had the second tap fallen through to a row, a place would be chosen now.
    EXPECT_EQ(Place().Name, "");
    EXPECT_TRUE(panel->searchEdit->GetFocus());
    Type("lon");
    Frame(30);
    // Again the position of before the first tap: what has moved under it by the second must not
    // replace the choice.
    const Engine::Vector2 row = panel->locationList->GetItem(0, 3)->Position();
    Tap(row);
    const std::string chosen = Place().Name;
    EXPECT_NE(chosen, "");
    Frame(6);
    Tap(row);
    EXPECT_EQ(Place().Name, chosen);
}

TEST_F(LocationPickPanelTest, EachTimeItBeginsWithThePresentPlaceAndAllOthers) {
    // With the keyboard up and something typed, the part with the present place makes room for the
    // results. Closing has to undo both, as the same page is opened again.
    panel->searchEdit->TurnKeyboard(true);
    Type("hallstatt");
    Frame(30);
    EXPECT_FALSE(panel->current->Object().IsActive()) << "the list has its room";
    panel->Close();
    Frame(40);
    panel->Open();
    Frame(40);
    EXPECT_TRUE(panel->current->Object().IsActive());
    EXPECT_GT(Rows().size(), 5u);
}

TEST_F(LocationPickPanelTest, SaysWhatIsKnownOfAPlace) {
    EXPECT_EQ(panel->locationInfo->title->Text(), "No place chosen");
    EXPECT_EQ(panel->locationInfo->timezone->right->Text(), "-");
    // Halves go to the even number: 12.5 becomes 12 and 13.5 becomes 14.
    EXPECT_EQ(Elevation(12.5), "12 m");
    EXPECT_EQ(Elevation(13.5), "14 m");
    States states;
    states.IsImperial = true;
    states.Save();
    // 3463 m divided by 0.3048 are 11,361.5 ft and a little more, so it is rounded up.
    EXPECT_EQ(Elevation(3463), "11,362 ft");
    panel->locationInfo->SetInfo({-33.95, -18.4, 0});
    // The sign stays with the decimal degrees, while the brackets say it by a letter: 0.95 of a
    // degree are 57 minutes, south.
    EXPECT_EQ(panel->locationInfo->latitude->right->Text(), "-33.95° (33°57'0\" S)");
    EXPECT_EQ(panel->locationInfo->longitude->right->Text(), "-18.4° (18°24'0\" W)");
    // Without a known city the zone follows from the longitude: -18.4 / 15 is about -1.2, so one
    // hour behind UTC. Names of the kind "Etc/GMT" count the other way round, hence the plus.
    EXPECT_EQ(panel->locationInfo->timezone->right->Text(), "Etc/GMT+1");
}

TEST_F(LocationPickPanelTest, TheDeviceKnowsWhereItIs) {
    Tap(panel->setCurrentLocation->Position());
    Frame(60);
    // The type tells that the place came from the device and not from the list.
    EXPECT_EQ(Place().type, Location::Type::GPS);
    EXPECT_NEAR(Place().Latitude, Engine::Global<Engine::SimulatedDevice>().answers.place.latitude, 1e-6);
    EXPECT_EQ(panel->locationInfo->title->Text(), "Current position");
}

// It takes taps before it stands still.
TEST_F(LocationPickPanelTest, AChoiceCountsWhileThePageStillOpens) {
    panel->Close();
    Frame(40);
    panel->Open();
    // Only 15 of the 40 frames that the other tests allow for opening. The check after the tap
    // makes sure that the page was really still moving.
    Frame(15);
    Tap(panel->setCurrentLocation->Position());
    EXPECT_TRUE(panel->IsOpening());
    Frame(60);
    EXPECT_EQ(Place().type, Location::Type::GPS);
    EXPECT_EQ(panel->locationInfo->title->Text(), "Current position");
}

TEST_F(LocationPickPanelTest, ACityChosenMeanwhileStays) {
    auto& place = Engine::Global<Engine::SimulatedDevice>().answers.place;
    // NAN stands for a device that has no position yet. The true one is kept aside, to be handed
    // over once the person has decided otherwise.
    const Engine::LocationFix later = std::exchange(place, {NAN, NAN, NAN});
    Tap(panel->setCurrentLocation->Position());
    Frame(60);
    TapRow(0);
    const std::string city = Place().Name;
    EXPECT_NE(city, "");
    place = later;
    Frame(60);
    // Without this the name might be unchanged just because the position had not come yet.
    EXPECT_TRUE(LocationService::LocationManager::Instance()->CurrentLocation()) << "the device has found itself";
    EXPECT_EQ(Place().Name, city);
}

TEST_F(LocationPickPanelTest, ACityCountsAlsoWhenThePositionArrivesUnderTheFinger) {
    auto& place = Engine::Global<Engine::SimulatedDevice>().answers.place;
    const Engine::LocationFix later = std::exchange(place, {NAN, NAN, NAN});
    Tap(panel->setCurrentLocation->Position());
    Frame(60);
    const auto& row = *panel->locationList->GetItem(0, 0)->Object().Get<Interface::ListItem>();
    const std::string city = row.text->Text();
    // The finger goes down first, then the position arrives and becomes the place, and only then
    // the finger lifts. The tap is the later decision and must win.
    Press(row.Position());
    place = later;
    Frame(60);
    ASSERT_EQ(Place().type, Location::Type::GPS);
    Lift();
    // The row shows the name with the country behind it, so the name is compared as its beginning.
    // An empty name would begin any text and is ruled out first.
    EXPECT_TRUE(!Place().Name.empty() && city.starts_with(Place().Name)) << city;
    EXPECT_EQ(row.text->colorTag, "ListItemOnColor");
}

TEST_F(LocationPickPanelTest, CoordinatesEnteredMeanwhileStay) {
    auto& place = Engine::Global<Engine::SimulatedDevice>().answers.place;
    const Engine::LocationFix later = std::exchange(place, {NAN, NAN, NAN});
    Tap(panel->setCurrentLocation->Position());
    Frame(60);
    // Stands for the coordinates of the alert: it sets the place directly, past the page that
    // waits for the device.
    ServiceProvider::LocationProvider()->SetCurrentLocation({10, 20, 0});
    place = later;
    Frame(60);
    EXPECT_EQ(Place().Latitude, 10);
}

TEST_F(LocationPickPanelTest, WhoComesBackLaterIsNotMoved) {
    auto& place = Engine::Global<Engine::SimulatedDevice>().answers.place;
    const Engine::LocationFix later = std::exchange(place, {NAN, NAN, NAN});
    Tap(panel->setCurrentLocation->Position());
    Frame(60);
    // Closing the page ends the wish for the device's position, so what arrives afterwards must
    // not change the place, even when the page is open again.
    panel->Close();
    Frame(40);
    place = later;
    Frame(60);
    panel->Open();
    Frame(40);
    // Another latitude makes the next answer a new one, which could not be mistaken for the one
    // before.
    place.latitude += 1;
    LocationService::LocationManager::Instance()->RequestLocation(false);  // as after each pause
    Frame(60);
    EXPECT_EQ(Place().type, Location::Type::Default);
}

TEST_F(LocationPickPanelTest, ARefusedPositionNeedsTheSettings) {
    int alerts = 0;
    panel->ShowPermissionAlert.Add([&](const PanelCompletionHandler&) { ++alerts; });
    Engine::Global<Engine::SimulatedDevice>().answers.permission = Engine::PermissionAnswer::Denied;
    Tap(panel->setCurrentLocation->Position());
    Frame(60);
    // The second tap comes after the refusal. Of the two only one may raise the page's own alert.
    Tap(panel->setCurrentLocation->Position());
    EXPECT_EQ(alerts, 1) << "not while the device still asks itself";
    EXPECT_EQ(Place().type, Location::Type::Default);

    panel->Close();
    Frame(40);
    panel->Open();
    Frame(40);
    Tap(panel->setCurrentLocation->Position());
    // The refusal is still known after the page was closed, so this time the first tap is enough,
    // and at once.
    EXPECT_EQ(alerts, 2);
    // Set before the settings are opened, as this is what the person is to change there. The place
    // must then follow without another tap on the page.
    Engine::Global<Engine::SimulatedDevice>().answers.settingsAllowEverything = true;
    OpenURLManager::OpenSettings();
    Frame(10);
    EXPECT_EQ(Place().type, Location::Type::GPS) << "where the person is, as asked for";
}

TEST_F(LocationPickPanelTest, OnlyRowsInViewExist) {
    const auto rows = [&] { return panel->locationList->Object().GetAllBelow<Interface::ListItem>().size(); };
    const std::size_t inView = rows();
    panel->locationList->ScrollBySpace(20000, false);
    Frame(120);
    // Rows are made for what is in view, whatever the length of the list. The six allow for a few
    // more at the edges after scrolling.
    EXPECT_LE(rows(), inView + 6);
}

TEST_F(LocationPickPanelTest, TheIntroWantsToKnowWhenOneIsDone) {
    // A lambda, as SetState changes what the control contains; objects found earlier would say
    // nothing about the new state. The cross has no text, "Done" has one.
    const auto texts = [&] {
        return panel->navigationBar->rightControl->Object().GetAllBelow<Interface::SpriteText>();
    };
    EXPECT_TRUE(texts().empty()) << "a cross";
    panel->SetState(true);
    ASSERT_FALSE(texts().empty());
    EXPECT_EQ(texts().front()->Text(), "Done");
    panel->SetState(false);
    EXPECT_TRUE(texts().empty());
    Frame();
    Tap(panel->navigationBar->rightControl->Position());
    Frame(40);
    EXPECT_TRUE(panel->IsClosed());
}

TEST_F(LocationPickPanelTest, WhoHasChosenIsDone) {
    const auto isDone = [&] { return panel->navigationBar->rightControl->Object().GetBelow<Interface::SpriteText>(); };
    // A choice alone turns the cross into "Done"; SetState(false) before the next opening turns it
    // back.
    TapRow(0);
    EXPECT_TRUE(isDone());
    panel->Close();
    Frame(40);
    panel->SetState(false);
    panel->Open();
    EXPECT_FALSE(isDone());
}

TEST_F(LocationPickPanelTest, WhoErasesWhatWasTypedSeesThePresentPlaceAgain) {
    panel->searchEdit->TurnKeyboard(true);
    Type("hallstatt");
    // The keyboard goes but the text stays, and it is the text that keeps the results in view.
    panel->searchEdit->TurnKeyboard(false);
    Frame(30);
    EXPECT_FALSE(panel->current->Object().IsActive()) << "what was found stays in view";
    Type("");
    Frame(30);
    EXPECT_TRUE(panel->current->Object().IsActive());
}

TEST_F(LocationPickPanelTest, WhoFindsNothingSeesTheOtherWaysToAPlace) {
    panel->searchEdit->TurnKeyboard(true);
    Type("phare saint-mathieu");
    Frame(30);
    EXPECT_FALSE(panel->current->Object().IsActive()) << "one may still type";
    // Without any result the list needs no room once the keyboard has gone, so the buttons come
    // back, and the text is kept for correcting.
    panel->searchEdit->TurnKeyboard(false);
    Frame(30);
    EXPECT_TRUE(panel->setManualLocation->Object().IsActiveInHierarchy());
    EXPECT_EQ(panel->searchEdit->GetText(), "phare saint-mathieu");
}

// Opens the alert for coordinates over a known city that has a name, a zone and a height, so that
// the tests can tell what is taken over from it and what is dropped. The alert takes its first
// values from the present place, which is therefore set before.
class CoordinatesTest : public PlacesTest {
protected:
    void SetUp() override {
        PlacesTest::SetUp();
        ServiceProvider::LocationProvider()->SetCurrentLocation({1, "Tokyo", "", "Asia/Tokyo", "JP", 35.7, 139.7, 44});
        auto& alerts = root->Object().Add<Interface::Alerts::AlertManager>();
        alerts.parentTransform = &root->Object();
        // The answer gets the value of the button that closed the alert and stays as it is while
        // the alert refuses to close.
        alert = dynamic_cast<AlertLocationSetCoordinates*>(alerts.ShowCustomAlert(
            "Coordinates", AlertLocationSetCoordinates::Path, [this](const std::string& value) { answer = value; }));
        alert->SetForcedScaleRecursive(1);
        Frame(60);
    }
    // Fills the first field of the latitude in decimal degrees; the frames let the validator see
    // it before anything is tapped.
    void EnterLatitude(const std::string& text) const {
        alert->coordinateControl->latitude.ddd->validator->fields.front().editText->SetText(text);
        Frame(3);
    }

    AlertLocationSetCoordinates* alert = nullptr;
    std::string answer;
};

TEST_F(CoordinatesTest, BeginWithThePresentPlace) {
    EnterLatitude("36.5");
    const Location entered = alert->Location();
    // Only the latitude was entered. Longitude and height stay those of the city, while its id,
    // name and zone no longer belong to this point.
    EXPECT_NEAR(entered.Latitude, 36.5, 1e-9);
    EXPECT_NEAR(entered.Longitude, 139.7, 1e-9);
    EXPECT_NEAR(entered.Altitude, 44, 1e-9);
    EXPECT_EQ(entered.type, Location::Type::User);
    EXPECT_EQ(entered.id, -1);
    EXPECT_EQ(entered.Name + entered.TimeZone, "") << "another place may have another zone";
    EXPECT_FALSE(alert->IsCurrentModeDMS());
}

TEST_F(CoordinatesTest, WhoOnlyLooksAtThemKeepsTheCity) {
    EXPECT_EQ(alert->Location(), Place());
    EXPECT_EQ(alert->Location().Name, "Tokyo");
}

TEST_F(CoordinatesTest, OnlyAPlaceCanBeConfirmed) {
    // Beyond the pole, nothing at all, and a number that is no number. The alert must stay open
    // each time, or the next round would have no field to fill.
    for (const char* text : {"91", "", "5-"}) {
        EnterLatitude(text);
        Tap(alert->buttonOk->Position());
        EXPECT_EQ(answer, "") << text;
    }
    EnterLatitude("-89");
    Tap(alert->buttonOk->Position());
    EXPECT_EQ(answer, Interface::Alerts::Alert::kOk);
}

}  // namespace
}  // namespace Tovu::Quenvar::UI
