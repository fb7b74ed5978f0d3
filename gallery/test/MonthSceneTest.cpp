/*
 * Runs the month scene with a set clock and place, and reads the result from its day buttons and
 * texts. The month comes some frames after it is asked for, so the tests wait, through Days or
 * WaitFor, before they look. Clock, place, screen and language are mostly set before the scene is
 * built, and changed later only where the change itself is tested.
 */
#include "gallery/app/MonthScene.h"

#include "app/core/providers/ServiceProvider.h"
#include "common/interface/buttons/Button.h"
#include "common/interface/display/SpriteText.h"
#include "common/services/updates/UpdateManager.h"
#include "engine/base/ThreadPool.h"
#include "engine/device/SimulatedDevice.h"
#include "gallery/test/SkySceneFixture.h"

namespace Tovu::Quenvar {
namespace {

using Interface::Button;

class MonthSceneTest : public Sky::SkySceneTest {
protected:
    // Once the month has come.
    static std::vector<Button*> Days(const Engine::SceneObject& scene, std::size_t expected) {
        std::vector<Button*> days;
        WaitFor([&] {
            // Each round begins anew, since the buttons of an earlier round may have been
            // replaced. If the number is never reached, the last round's buttons are returned, so
            // callers check the size before they rely on it.
            days.clear();
            for (Button* button : scene.GetAllBelow<Button>()) {
                if (button->Object().Name() == "Day") days.push_back(button);
            }
            return days.size() == expected;
        });
        return days;
    }
    // Compares beginnings only: "0:00" is not found in "10:00", while "Full moon · " is found
    // whatever time follows.
    static bool Says(const Engine::SceneObject& scene, const std::string& begin) {
        return std::ranges::any_of(scene.GetAllBelow<Interface::SpriteText>(),
                                   [&](const auto* text) { return text->Text().starts_with(begin); });
    }
};

TEST_F(MonthSceneTest, KnowsTheMoonOfEachDay) {
    Engine::SceneObject& scene = Engine::Global<Engine::Scene>().Root().Instantiate(BuildMonthScene, "Month");
    const auto august = Days(scene, 31);
    ASSERT_EQ(august.size(), 31u);
    const struct {
        std::size_t day;
        const char* moon;
    } cases[] = {{12, "New moon · "}, {14, "Waxing crescent · "}, {28, "Full moon · "}};
    // Dates count from 1 and buttons from 0, so the 12th is august[11]. Nothing waits between
    // click and check: the text has to change within the click.
    for (const auto& [day, moon] : cases) {
        august[day - 1]->OnButtonClick(*august[day - 1]);
        EXPECT_TRUE(Says(scene, moon)) << day;
    }
    Button& next = *scene.Find("Bar")->GetAllBelow<Button>().back();
    next.OnButtonClick(next);
    // August has 31 days and September 30, so the wait can't end on the old month's buttons.
    EXPECT_EQ(Days(scene, 30).size(), 30u);
    EXPECT_TRUE(Says(scene, "September 2026"));
}

TEST_F(MonthSceneTest, KeepsTheChosenDayAtAnotherPlace) {
    const auto& scene = Engine::Global<Engine::Scene>().Root().Instantiate(BuildMonthScene, "Month");
    Button* full = Days(scene, 31)[27];
    full->OnButtonClick(*full);
    // Becomes empty once its button is destroyed, which shows that the month was made anew.
    // Without waiting for that, the last check could read the old month, which says the same.
    const Engine::Ref<Button> before = full;
    ServiceProvider::LocationProvider()->SetCurrentLocation({47, 8, 0});
    EXPECT_TRUE(WaitFor([&] { return !before; }));
    EXPECT_TRUE(Says(scene, "Full moon · "));
}

TEST_F(MonthSceneTest, TakesTheDayUnderAFingerWhenTheMonthComesAnew) {
    const auto& scene = Engine::Global<Engine::Scene>().Root().Instantiate(BuildMonthScene, "Month");
    const Engine::Ref<Button> full = Days(scene, 31)[27];
    // The finger stays down while the place changes. The old button has to outlast the new month's
    // making, take the tap at Lift, and go only then, with its day still chosen in the new month.
    Press(full->Position());
    ServiceProvider::LocationProvider()->SetCurrentLocation({47, 8, 0});
    Frame(2);
    WaitFor([] { return !Engine::Global<Engine::ThreadPool>().IsBusy(); });  // the new month is made, and waits
    Frame(2);
    Lift();
    EXPECT_TRUE(WaitFor([&] { return !full; }));
    EXPECT_TRUE(Says(scene, "Full moon · "));
}

TEST_F(MonthSceneTest, OpensWithTodayWhereTheDeviceIs) {
    // Honolulu is ten hours behind UTC, so there it is 19:00 on 31 August. By the UTC date the
    // scene would open with September and its 30 days.
    Engine::Global<Engine::Clock>().SetUtc(*UtcText::Parse("2026-09-01T05:00Z"));
    Engine::Global<Engine::SimulatedDevice>().answers.place = {21.3, -157.8, 0};  // Honolulu, on the evening before
    const auto& scene = Engine::Global<Engine::Scene>().Root().Instantiate(BuildMonthScene, "Month");
    const auto august = Days(scene, 31);
    ASSERT_EQ(august.size(), 31u);
    EXPECT_TRUE(august.back()->Object().Find("Chosen")->IsActive());
}

TEST_F(MonthSceneTest, LeavesAMoonsetAfterMidnightOnItsDate) {
    Engine::Global<Engine::Clock>().SetUtc(*UtcText::Parse("2026-01-25T12:00Z"));
    Engine::Global<Engine::SimulatedDevice>().answers.place = {46.5, 8, 0};
    const auto& scene = Engine::Global<Engine::Scene>().Root().Instantiate(BuildMonthScene, "Month");
    EXPECT_TRUE(WaitFor([&] { return Says(scene, "10:40"); })) << "moonrise";
    // Needs no wait of its own, as the moonrise has already shown that the times are there.
    EXPECT_TRUE(Says(scene, "0:00")) << "seven seconds after midnight";
}

TEST_F(MonthSceneTest, KnowsTheLightOfADayWithoutATransit) {
    // Transits of the Moon are nearly 25 hours apart, so now and then a date has none. The light
    // has to be known without one.
    Engine::Global<Engine::Clock>().SetUtc(*UtcText::Parse("2027-09-12T18:00Z"));
    Engine::Global<Engine::SimulatedDevice>().answers.place = {48.33, -4.77, 0};
    const auto& scene = Engine::Global<Engine::Scene>().Root().Instantiate(BuildMonthScene, "Month");
    const std::string moon = "Waxing gibbous · 89%";  // as in the table of the Moon
    EXPECT_TRUE(WaitFor([&] { return Says(scene, moon); }));
}

TEST_F(MonthSceneTest, KnowsWhenTheMoonIsFullInTheLastHourOfAnOctober) {
    Engine::Global<Engine::Clock>().SetUtc(*UtcText::Parse("2039-10-31T12:00Z"));
    Engine::Global<Engine::SimulatedDevice>().answers.place = {52.52, 13.4, 0};  // Berlin, in winter time by then
    const auto& scene = Engine::Global<Engine::Scene>().Root().Instantiate(BuildMonthScene, "Month");
    // This is 22:36 UTC. With summer time still counted it would be 0:36 on 1 November, and
    // October would lose its full moon.
    const std::string moon = "Full moon · 23:36";
    EXPECT_TRUE(WaitFor([&] { return Says(scene, moon); }));
}

TEST_F(MonthSceneTest, SaysOnWhichDateTheMilkyWayShows) {
    Engine::Global<Engine::Clock>().SetUtc(*UtcText::Parse("2027-01-07T22:00Z"));
    Engine::Global<Engine::SimulatedDevice>().answers.place = {-22.9, -68.2, 0};  // the Atacama, before the next dawn
    const auto& scene = Engine::Global<Engine::Scene>().Root().Instantiate(BuildMonthScene, "Month");
    // The evening is that of 7 January, and ⁺¹ marks times that fall on the date after, here the
    // 8th.
    const std::string night = "5:15⁺¹ – 5:29⁺¹";
    EXPECT_TRUE(WaitFor([&] { return Says(scene, night); }));
}

TEST_F(MonthSceneTest, GoesToTheNextMonthAlsoWhenThatHasBegun) {
    Engine::Global<Engine::Clock>().SetUtc(*UtcText::Parse("2026-08-31T12:00Z"));
    const auto& scene = Engine::Global<Engine::Scene>().Root().Instantiate(BuildMonthScene, "Month");
    ASSERT_EQ(Days(scene, 31).size(), 31u);
    // The clock passes into September while August is shown. The button has to go on from the
    // month shown: counted from today it would lead to October, whose 31 days would fail the check
    // below.
    Engine::Global<Engine::Clock>().SetUtc(*UtcText::Parse("2026-09-01T12:00Z"));
    Frame(2);
    Button& next = *scene.Find("Bar")->GetAllBelow<Button>().back();
    next.OnButtonClick(next);
    EXPECT_EQ(Days(scene, 30).size(), 30u);
    EXPECT_TRUE(Says(scene, "September 2026"));
}

TEST_F(MonthSceneTest, HasRoomForDatesOnASmallPhoneOnItsSide) {
    Engine::Global<Engine::Screen>().Set(1136, 640, 320, {});
    const auto& scene = Engine::Global<Engine::Scene>().Root().Instantiate(BuildMonthScene, "Month");
    const Button& last = *Days(scene, 31).back();
    Frame(2);
    const auto* date = last.Object().Find("Date")->Get<Interface::SpriteText>();
    // Measured at the base size, so the date has to fit without being made smaller.
    EXPECT_LE(date->GetTextWidthForCharacterSize("30", date->BaseCharacterSize()), date->Size(true).x);
}

TEST_F(MonthSceneTest, KeepsTheTimesOfANightBesideTheirNameOnASmallPhone) {
    Localization::SetActiveLanguage("ru");  // "Млечный Путь"
    Engine::Global<Engine::Screen>().Set(640, 1136, 320, {});
    // With AM and PM the times are longer, which leaves the least room beside the name.
    Engine::Global<Engine::SimulatedDevice>().facts.uses24HourClock = false;
    Engine::Global<Engine::Clock>().SetUtc(*UtcText::Parse("2026-03-05T02:00Z"));
    Engine::Global<Engine::SimulatedDevice>().answers.place = {-22.9, -68.2, 0};
    const auto& scene = Engine::Global<Engine::Scene>().Root().Instantiate(BuildMonthScene, "Month");
    const std::string night = "01:34 AM⁺¹ – 06:14 AM⁺¹";
    ASSERT_TRUE(WaitFor([&] { return Says(scene, night); }));
    Frame(2);
    const auto texts = scene.GetAllBelow<Interface::SpriteText>();
    const auto find = [&](const std::string& text) {
        return *std::ranges::find(texts, text, [](const auto* shown) { return shown->Text(); });
    };
    Interface::SpriteText& name = *find("Млечный Путь");
    Interface::SpriteText& times = *find(night);
    // The name runs from its left border and the times end at their right one, so the name's end
    // is compared with the start of the times. With a name from 20, 100 wide, and times 180 wide
    // in a box from 10 to 310, that is 120 < 130.
    EXPECT_LT(name.borderMin.x + name.RealTextWidth(), times.borderMin.x + times.Size(true).x - times.RealTextWidth());
}

TEST_F(MonthSceneTest, ShowsTodayAfterMidnightAndToWhoeverComesBack) {
    // Registered before the scene is built, so that it is there when the scene starts.
    auto& updates = Engine::Global<Engine::Scene>().Add("Updates").Add<Service::UpdateManager>();
    Initializer::ServiceInitializer::RegisterInstance<Service::UpdateManager>(Initializer::ServiceRef(&updates));
    const auto& scene = Engine::Global<Engine::Scene>().Root().Instantiate(BuildMonthScene, "Month");
    ASSERT_EQ(Days(scene, 31).size(), 31u);
    Engine::Global<Engine::Clock>().SetUtc(*UtcText::Parse("2026-09-02T12:00Z"));
    const auto september = Days(scene, 30);
    ASSERT_EQ(september.size(), 30u);
    EXPECT_TRUE(september[1]->Object().Find("Chosen")->IsActive());

    // The date changes while the scene is paused, so it can be noticed only on coming back.
    // October's third day is october[2].
    Engine::Global<Engine::Scene>().Pause(true);
    Engine::Global<Engine::Clock>().SetUtc(*UtcText::Parse("2026-10-03T12:00Z"));
    Engine::Global<Engine::Scene>().Pause(false);
    const auto october = Days(scene, 31);
    ASSERT_EQ(october.size(), 31u);
    EXPECT_TRUE(october[2]->Object().Find("Chosen")->IsActive());
}

}  // namespace
}  // namespace Tovu::Quenvar
