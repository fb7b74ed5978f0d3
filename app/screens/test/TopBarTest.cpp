/*
 * Checks the title, the comment line and the buttons of the top bar against the place and the
 * moment held by the service providers. The tests change those providers, step frames and read
 * what the bar has made of them.
 */
#include "app/screens/main/TopBar.h"

#include "app/core/providers/ServiceProvider.h"
#include "common/screens/test/ScreensFixture.h"
#include "engine/files/test/TemporaryFolder.h"

namespace Tovu::Quenvar::UI::Controls {
namespace {

using LocationService::Location;

constexpr double kJuly = 2461239;     // 17 July 2026, 12:00 UTC
constexpr double kJanuary = 2461056;  // 15 January 2026

class TopBarTest : public Interface::ScreensTest {
protected:
    void SetUp() override {
        ScreensTest::SetUp();
        Engine::Global<Engine::Folders>().KeepAllIn(data.Path());
        Engine::Global<Engine::Scene>().Add("Services").Add<ServiceProvider>();
        // Offsets depend on the date, so a fixed day in July makes the expected titles independent
        // of today.
        ServiceProvider::TimeProvider()->SetJd(kJuly);
        bar = root->Object().Instantiate(BuildTopBar, "Bar").Get<TopBar>();
        bar->SetForcedScaleRecursive(1);
        Frame(2);
    }
    void GoTo(const Location& place) {
        ServiceProvider::LocationProvider()->SetCurrentLocation(place);
        Frame();
    }
    const std::string& Title() const { return bar->locationTitle->Text(); }

    Engine::TemporaryFolder data;
    TopBar* bar = nullptr;
};

TEST_F(TopBarTest, SaysHowFarThePlaceIsFromGreenwich) {
    struct Case {
        const char* zone;
        const char* title;
    };
    // The cases cover whole and half hours, both signs and zero, which is written without a
    // number. St. John's is 3:30 behind in winter and 2:30 behind in July.
    for (const auto& [zone, title] : {
             Case{"Asia/Tokyo", "Town (GMT+9)"},
             Case{"Asia/Kolkata", "Town (GMT+5:30)"},
             Case{"America/St_Johns", "Town (GMT-2:30)"},
             Case{"America/New_York", "Town (GMT-4)"},
             Case{"Atlantic/Reykjavik", "Town (GMT)"},
         }) {
        GoTo({1, "Town", "", zone, "XX", 10, 20, 0});
        EXPECT_EQ(Title(), title) << zone;
    }
}

TEST_F(TopBarTest, TheOffsetIsThatOfTheShownMoment) {
    GoTo({1, "Bern", "", "Europe/Zurich", "CH", 46.95, 7.45, 540});
    EXPECT_EQ(Title(), "Bern (GMT+2)");
    ServiceProvider::TimeProvider()->SetJd(kJanuary);
    Frame(2);
    EXPECT_EQ(Title(), "Bern (GMT+1)");

    GoTo({1, "Lord Howe", "", "Australia/Lord_Howe", "AU", -31.55, 159.08, 10});
    // 0.14 days after noon is 15:21 UTC, or 1:51 at GMT+10:30. Summer time begins at 15:30 UTC and
    // adds just half an hour here, so 0.16, which is 15:50 UTC, already has GMT+11.
    ServiceProvider::TimeProvider()->SetJd(2461317.14);  // 4 October 2026, 1:51, nine minutes before summer time
    Frame(2);
    EXPECT_EQ(Title(), "Lord Howe (GMT+10:30)");
    ServiceProvider::TimeProvider()->SetJd(2461317.16);
    Frame(2);
    EXPECT_EQ(Title(), "Lord Howe (GMT+11)");
    // 15:07 UTC is seven minutes after the clocks went back from 2:00 to 1:30. The same local time
    // occurred half an hour earlier with GMT+11, so the offset has to come from the moment and not
    // from the local time.
    ServiceProvider::TimeProvider()->SetJd(2461499.13);  // 4 April 2027, the second 1:37
    Frame(2);
    EXPECT_EQ(Title(), "Lord Howe (GMT+10:30)");
}

TEST_F(TopBarTest, WithoutAPlaceItSaysSoInTheMiddle) {
    EXPECT_EQ(Title(), "No place chosen");
    EXPECT_FALSE(bar->locationComment->Object().IsActive());
    EXPECT_NEAR(bar->locationTitle->Position().y, bar->Position().y, 1);
    // A place of bare coordinates has no zone name, so the offset has to be found from the
    // position. The comment line appears, and the title moves up to make room for it.
    GoTo({46.5, 8, 0});
    EXPECT_EQ(Title(), "Custom coordinates (GMT+2)");
    EXPECT_EQ(bar->locationComment->Text(), "46° 30'N 8° 00'E");
    EXPECT_GT(bar->locationTitle->Position().y, bar->Position().y);
}

TEST_F(TopBarTest, ItsTextsAndThePinAskForThePlace) {
    int places = 0;
    int menus = 0;
    // Counts just the requests that come with an empty completion, so the 2 below also proves that
    // neither tap passes one on.
    bar->ManualLocationClicked.Add([&](const PanelCompletionHandler& completion) { places += !completion; });
    bar->MenuClicked.Add([&](const PanelCompletionHandler&) { ++menus; });
    Tap(bar->locationTitle->Parent()->Parent()->Position());
    Tap(bar->customLocationButton->Position());
    EXPECT_EQ(places, 2);
    Tap(bar->menuButton->Position());
    EXPECT_EQ(menus, 1);
    // A tap on the switched off button must not be counted, so menus stays at 1.
    bar->SetIsMenuButtonActive(false);
    Tap(bar->menuButton->Position());
    EXPECT_EQ(menus, 1);
}

}  // namespace
}  // namespace Tovu::Quenvar::UI::Controls
