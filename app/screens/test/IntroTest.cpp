/*
 * Drives the intro with simulated frames, taps and a simulated device, and checks when it closes
 * and which place wins. SetUp opens it with callbacks that merely note what was asked, and Wait
 * moves time on by frames. A test sets a place directly or lets the device find one, then looks at
 * the intro, at the saved states or at the current place. To delay the device's answer, tests put
 * NAN into its place and later restore the real one.
 */
#include "app/screens/intro/IntroMultipage.h"
#include "app/screens/test/PlacesFixture.h"
#include "common/foundation/startup/ApplicationQuit.h"

namespace Tovu::Quenvar::UI {
namespace {

using LocationService::Location;

class IntroTest : public PlacesTest {
protected:
    void SetUp() override {
        PlacesTest::SetUp();
        intro = &Open<Intro, IntroMultipage>();
        // States and callbacks are handed over before Open, so that they are in place from the
        // first frame on.
        intro->SetStates(&states);
        intro->ShowMainScreen = [this] { isMainScreenShown = true; };
        intro->ShowErrorAlert = [this] { ++errors; };
        intro->Open();
        Frame(30);
    }
    // The cast drops a part of a frame, so the wait may be up to one frame shorter than asked.
    static void Wait(double seconds) { Frame(static_cast<int>(seconds / kFrame)); }

    States states;
    IntroMultipage* intro = nullptr;
    bool isMainScreenShown = false;
    int errors = 0;
};

TEST_F(IntroTest, EndsAMomentAfterThePlaceIsChosen) {
    Wait(10);
    EXPECT_TRUE(intro->IsOpened());
    EXPECT_FALSE(intro->closeButton->Object().IsActive());
    ServiceProvider::LocationProvider()->SetCurrentLocation({46.5, 8, 0});
    // Still open at 2.9 seconds and closed at 3.6, so the delay lies between the two. A change of
    // the delay has to move these numbers, and those of the next test.
    Wait(2.9);
    EXPECT_TRUE(intro->IsOpened());
    EXPECT_TRUE(intro->locationBlock->Done());
    EXPECT_TRUE(states.ShouldShowIntro);
    Wait(0.7);
    EXPECT_TRUE(intro->IsClosed());
    EXPECT_TRUE(isMainScreenShown);
    // A new States is made here instead of asking the member, so the answer has to come from what
    // was saved.
    EXPECT_FALSE(States().ShouldShowIntro) << "and it is remembered";
}

TEST_F(IntroTest, OpenedAgainItWaitsAgain) {
    ServiceProvider::LocationProvider()->SetCurrentLocation({46.5, 8, 0});
    Wait(1);
    intro->Close();
    Wait(1);
    intro->Open();
    // Had the second before the closing counted, 1 + 2.9 = 3.9 seconds would be past the delay and
    // the intro already closed.
    Wait(2.9);
    EXPECT_TRUE(intro->IsOpened());
    Wait(1);
    EXPECT_TRUE(intro->IsClosed());
}

TEST_F(IntroTest, TheBackKeyEndsItOrTheApplication) {
    int quits = 0;
    Engine::Global<ApplicationQuit>().CanQuit.Add([&](bool& can) {
        ++quits;
        // The refusal keeps the application running, so the test can go on and count how often it
        // was asked.
        can = false;
    });
    intro->OnBackButtonPressed();
    EXPECT_EQ(quits, 1);
    EXPECT_TRUE(intro->IsOpened());
    ServiceProvider::LocationProvider()->SetCurrentLocation({46.5, 8, 0});
    intro->OnBackButtonPressed();
    // One second is well below the delay, so it is the key that closes the intro and not the time.
    Wait(1);
    EXPECT_EQ(quits, 1);
    EXPECT_TRUE(intro->IsClosed());
}

TEST_F(IntroTest, ThePositionOfTheDeviceNeedsItsPermission) {
    auto& answers = Engine::Global<Engine::SimulatedDevice>().answers;
    answers.permission = Engine::PermissionAnswer::Denied;
    Tap(intro->setCurrentLocationButton->Position());
    Wait(1);
    EXPECT_EQ(errors, 1);
    EXPECT_FALSE(intro->LocationIsSet());
    // The place has the type GPS but was set while the permission is denied, so it does not count
    // as chosen.
    ServiceProvider::LocationProvider()->SetCurrentLocation({46.5, 8, 0, Location::Type::GPS});
    EXPECT_FALSE(intro->LocationIsSet()) << "an old one does not help";
    answers.permission = Engine::PermissionAnswer::Granted;
    Tap(intro->setCurrentLocationButton->Position());
    Wait(1);
    EXPECT_TRUE(intro->LocationIsSet());
    EXPECT_NEAR(Place().Latitude, answers.place.latitude, 1e-6);
}

// Also where it has known that since the start.
TEST_F(IntroTest, OnlyWhoAsksIsPlacedWhereTheDeviceIs) {
    auto& manager = *LocationService::LocationManager::Instance();
    auto& place = Engine::Global<Engine::SimulatedDevice>().answers.place;
    // With NAN the device has no position to give. The exchange keeps the real one, to be put back
    // as if it had been found late.
    const Engine::LocationFix later = std::exchange(place, {NAN, NAN, NAN});
    manager.RequestLocation(true);
    Wait(1);
    EXPECT_TRUE(manager.IsUpdating());
    // The request came from the manager and not from the button, so the intro must not take its
    // result as the user's choice.
    EXPECT_FALSE(intro->IsWaitingForPosition());
    place = later;
    Wait(1);
    ASSERT_TRUE(manager.CurrentLocation());
    // The manager knows the position by now, but the place keeps its default type until the button
    // is tapped.
    EXPECT_EQ(Place().type, Location::Type::Default);
    Tap(intro->setCurrentLocationButton->Position());
    Wait(1);
    EXPECT_EQ(Place().type, Location::Type::GPS);
}

TEST_F(IntroTest, APlaceFromTheListStaysWhenTheDeviceFindsItselfAtLast) {
    auto& place = Engine::Global<Engine::SimulatedDevice>().answers.place;
    const Engine::LocationFix later = std::exchange(place, {NAN, NAN, NAN});
    // This tap starts a search that is still without a result when the intro closes. The place set
    // afterwards must outlive it, so the late position may not replace latitude 10.
    Tap(intro->setCurrentLocationButton->Position());
    Wait(1);
    intro->Close();
    Wait(1);
    ServiceProvider::LocationProvider()->SetCurrentLocation({10, 20, 0});
    intro->Open();
    Wait(1);
    place = later;
    Wait(1);
    // Two seconds have passed since it was opened again, less than the delay, so the late position
    // arrives while the intro still shows.
    EXPECT_TRUE(intro->IsOpened());
    EXPECT_EQ(Place().Latitude, 10);
}

TEST_F(IntroTest, APlaceChosenMeanwhileStays) {
    auto& place = Engine::Global<Engine::SimulatedDevice>().answers.place;
    const Engine::LocationFix later = std::exchange(place, {NAN, NAN, NAN});
    Tap(intro->setCurrentLocationButton->Position());
    Wait(1);
    // Unlike in the test before, the intro stays open here, so the new place alone has to end the
    // wait for the device.
    ServiceProvider::LocationProvider()->SetCurrentLocation({10, 20, 0});  // that of a reminder
    Wait(1);
    place = later;
    Wait(1);
    EXPECT_EQ(Place().Latitude, 10);
}

TEST_F(IntroTest, AsksForTheListOfPlaces) {
    bool isAsked = false;
    intro->ShowLocationPanel = [&] { isAsked = true; };
    Tap(intro->setCustomLocationButton->Position());
    EXPECT_TRUE(isAsked);
}

TEST_F(IntroTest, TheQuestionIsWholeOnHalfAScreen) {
    Engine::Global<Engine::Screen>().Set(411, 420, 160, {});
    // A few frames let the layout follow the new size before the text is read.
    Frame(3);
    const Interface::SpriteText& question = *intro->locationBlock->blockTitle;
    EXPECT_EQ(question.DisplayString(), "Where is your sky?");
}

}  // namespace
}  // namespace Tovu::Quenvar::UI
