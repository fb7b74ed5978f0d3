/*
 * Runs the built page against a set clock and a temporary data folder and checks the texts it
 * shows. The fixture builds the page and lets a few frames pass; the tests then tap a place or set
 * the date, let frames pass again and look for texts among those visible. The last test leaves the
 * page aside and asks DayTexts directly.
 */
#include "app/today/TodayScene.h"

#include <algorithm>

#include "app/core/providers/ServiceProvider.h"
#include "app/core/test/Days.h"
#include "app/today/DayTexts.h"
#include "common/foundation/test/LogCapture.h"
#include "common/interface/display/SpriteText.h"
#include "common/interface/test/InterfaceFixture.h"
#include "engine/files/Folders.h"
#include "engine/files/test/TemporaryFolder.h"

namespace Tovu::Quenvar {
namespace {

class TodaySceneTest : public Interface::InterfaceTest {
protected:
    void SetUp() override {
        using namespace std::chrono;
        InterfaceTest::SetUp();
        root->Object().Destroy();
        // Folder and clock are set before the page is built, so that nothing it reads on the way
        // comes from outside the test.
        Engine::Global<Engine::Folders>().KeepAllIn(data_.Path());
        Engine::Global<Engine::Clock>().SetUtc(sys_days(2020y / January / 1) + 5h);
        page_ = &Engine::Global<Engine::Scene>().Root().Instantiate(BuildTodayScene, "Today");
        Frame(3);
    }

    // Compares whole texts: "1:47" is not found in "11:47". Texts on inactive objects do not
    // count.
    bool Shows(const std::string& text) const {
        return std::ranges::any_of(page_->GetAllBelow<Interface::SpriteText>(),
                                   [&](const Interface::SpriteText* shown) {
                                       return shown->Object().IsActiveInHierarchy() && shown->Text() == text;
                                   });
    }
    void TapPlace(const std::string& number) {
        Tap(page_->Find("Safe area/Places/Items/" + number)->Get<Interface::Control>()->Position());
        Frame(30);
    }

    Engine::TemporaryFolder data_;
    LogCapture log_;
    Engine::SceneObject* page_ = nullptr;
};

TEST_F(TodaySceneTest, ShowsTheDayOfThePlace) {
    // The clock was set to 5:00 UTC, and this place is seven hours ahead.
    for (const char* text : {"12:00:00", "January 1, 2020", "9:53", "13:31", "17:10"}) EXPECT_TRUE(Shows(text)) << text;
    Frame(60);
    EXPECT_TRUE(Shows("12:00:01"));
    EXPECT_EQ(log_.Errors(), std::vector<std::string>{});
}

TEST_F(TodaySceneTest, ATapChangesThePlaceOnce) {
    int changes = 0;
    const auto token =
        ServiceProvider::LocationProvider()->CurrentLocationChanged.Subscribe([&](const auto&) { ++changes; });
    TapPlace("1");
    // The place is already chosen, so this tap must not raise the event again.
    TapPlace("1");
    EXPECT_EQ(changes, 1);
    EXPECT_TRUE(Shows("69° 38'N 18° 57'E   6 m"));
    EXPECT_TRUE(Shows("6:00:01"));  // in Norway
    EXPECT_TRUE(Shows("Does not rise today"));
}

// The night before is longer: the core sets four minutes earlier from day to day.
TEST_F(TodaySceneTest, TellsAboutTheNightThatIsThereOrComes) {
    TapPlace("2");
    const auto showAt = [](double jd) {
        ServiceProvider::TimeProvider()->SetJd(jd);
        Frame(3);
    };
    showAt(Utc(2024, 9, 1, 4));  // one o'clock in Rio
    EXPECT_TRUE(Shows("1:51"));
    // Noon in Rio: the night of 1:51 is over, and the next one has its time four minutes earlier.
    showAt(Utc(2024, 9, 1, 15));
    EXPECT_TRUE(Shows("1:47"));
    EXPECT_FALSE(Shows("1:51"));
    // In summer the core rises after midnight only: tonight, but on another date.
    showAt(Utc(2024, 2, 20, 23));
    EXPECT_TRUE(Shows("0:44"));
    EXPECT_FALSE(Shows("Not visible tonight"));
}

TEST_F(TodaySceneTest, TheLastSecondsOfADayAreNotTheFirstOfIt) {
    const Sky::SkyParams day = Day("Asia/Novosibirsk", 55, 83, 2024, 6, 21);
    // 15 seconds before midnight, rounding to the nearest minute would give the next day's 0:00.
    // At noon, below, the same 15 seconds do round up.
    EXPECT_EQ(DayTexts::Time(day.Jd + 1 - Minute / 4, day), "23:59");
    EXPECT_EQ(DayTexts::Time(day.Jd + 0.5 - Minute / 4, day), "12:00");
}

}  // namespace
}  // namespace Tovu::Quenvar
