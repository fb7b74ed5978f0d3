/*
 * Tests the search panel from the wishes to the results. The fixture chooses language, place and
 * moment, opens the panel and lets it settle; Search then taps the button of a tab and waits until
 * the search is over. The wishes are set by taps, through SetCalculatorData or directly on the
 * sliders, and the results are held against what the Sun and the Moon can do at that place.
 * tabs[0] belongs to the Sun, tabs[1] to the Moon. Other tests look at touches, the labels of the
 * scales and the table of a result.
 */
#include "app/screens/search/CalculatorPanel.h"

#include <algorithm>

#include "app/core/providers/ServiceProvider.h"
#include "app/screens/search/ResultItemTable.h"
#include "common/foundation/startup/Dispatcher.h"
#include "common/foundation/test/LogCapture.h"
#include "common/foundation/texts/Localization.h"
#include "common/interface/test/InterfaceFixture.h"
#include "engine/device/SimulatedDevice.h"
#include "engine/files/Folders.h"
#include "engine/files/test/TemporaryFolder.h"
#include "sky/model/search/TimeManager.h"

namespace Tovu::Quenvar::UI::Calculator {
namespace {

class CalculatorPanelTest : public Interface::InterfaceTest {
protected:
    void SetUp() override { Start("en"); }

    // Can be called again within a test: it sets the base up anew and builds another panel, which
    // then speaks the new language.
    void Start(const std::string& language) {
        InterfaceTest::SetUp();
        Localization::SetActiveLanguage(language);
        Engine::Global<Engine::Folders>().KeepAllIn(data.Path());
        Dispatcher::Instance();
        Engine::Global<Engine::Scene>().Add("Services").Add<ServiceProvider>();
        ServiceProvider::LocationProvider()->SetCurrentLocation({46.5, 8, 0});
        // Julian days begin at noon, so .25 is 18:00 UTC. It is 17 July 2026, and 20:00 on the
        // summer clocks of this place.
        ServiceProvider::TimeProvider()->SetJd(2461239.25);
        panel = root->Object().Instantiate(BuildCalculatorPanel, "Search").Get<CalculatorPanel>();
        // One unit is one pixel then, so that lengths do not depend on the screen.
        panel->Object().Get<Interface::Control>()->SetForcedScaleRecursive(1);
        panel->Open();
        Frame(40);
    }

    void Search(std::size_t body) {
        Tap(panel->tabs[body].search->Position());
        EXPECT_TRUE(panel->ShowsResults()) << "from the beginning; the search may be over already";
        // The search runs on over several frames, so its end has to be awaited before the list is
        // read.
        EXPECT_TRUE(WaitFor([&] { return !panel->Search().IsRunning(); }));
        Frame(30);
    }

    Engine::TemporaryFolder data;
    LogCapture log;
    CalculatorPanel* panel = nullptr;
};

TEST_F(CalculatorPanelTest, APickedResultSetsTheTime) {
    const CalculatorPanel::Tab& sun = panel->tabs[0];
    Tap(sun.altitude->boxes[0]->Position());
    EXPECT_FALSE(sun.altitude->SelectedValue()) << "the box stands for the horizon";
    Search(0);
    EXPECT_TRUE(panel->ShowsResults());
    const auto results = panel->resultList->Results();
    // Half of what ZeroDegreesAreTheHorizon expects: here one pass of the horizon counts each day,
    // not both.
    ASSERT_NEAR(results.size(), 31, 1);
    EXPECT_FALSE(
        panel->resultList->GetItem(0, 1)->Object().Find("Date")->Get<Interface::SpriteText>()->DisplayString().empty());
    Tap(panel->resultList->GetItem(0, 1)->Position());
    // Row 1 of the list has to lead to result 1, to the very same moment and not to a rounded one.
    EXPECT_DOUBLE_EQ(ServiceProvider::TimeProvider()->Jd(), results[1].jd);
    Frame(40);
    EXPECT_TRUE(panel->IsClosed());
}

// It is evening.
TEST_F(CalculatorPanelTest, APickedDateBeginsWithItsSunrise) {
    const double evening = ServiceProvider::TimeProvider()->Jd() + 7;
    // Answers at once in place of the alert that would ask for the date.
    panel->PickDate = [&](double, const std::function<void(double)>& completion) { completion(evening); };
    const CalculatorPanel::Tab& sun = panel->tabs[0];
    Tap(sun.time->startButton->Position());
    Tap(sun.altitude->boxes[0]->Position());
    Search(0);
    ASSERT_FALSE(panel->resultList->Results().empty());
    // The picked moment is 20:00, and 14 hours earlier it is 6:00 on the same day, about sunrise.
    // The search therefore begins with the day and not with the picked hour.
    EXPECT_NEAR(panel->resultList->Results().front().jd, evening - 14 / 24.0, 1 / 24.0);
}

// At 20:00; three hours later that sunset is still the first one.
TEST_F(CalculatorPanelTest, SearchesFromTheMomentAtWhichThePageWasOpened) {
    const double opened = ServiceProvider::TimeProvider()->Jd();
    ServiceProvider::TimeProvider()->SetJd(opened + 3 / 24.0);
    Search(0);
    ASSERT_FALSE(panel->resultList->Results().empty());
    // The clock has moved to 23:00, and sunset lies between. A search from 23:00 would begin with
    // the next sunrise, about ten hours after 20:00 and far outside these three.
    EXPECT_NEAR(panel->resultList->Results().front().jd, opened, 3 / 24.0);
}

TEST_F(CalculatorPanelTest, ResultsFollowTheClocksOfThePhone) {
    Search(0);
    // Asks for the item each time, as the list may have filled its rows anew.
    const auto date = [&] {
        return panel->resultList->GetItem(0, 0)->Object().Find("Date")->Get<Interface::SpriteText>()->Text();
    };
    // A clock of 12 hours ends in AM or PM, one of 24 hours in a digit.
    EXPECT_FALSE(date().ends_with("M")) << date();
    // The setting changes while the application is paused, as it does when somebody visits the
    // system's settings. The list has to notice on its return.
    Engine::Global<Engine::Scene>().Pause(true);
    Engine::Global<Engine::SimulatedDevice>().facts.uses24HourClock = false;
    Engine::Global<Engine::Scene>().Pause(false);
    Frame(2);
    EXPECT_TRUE(date().ends_with("M")) << date();
}

TEST_F(CalculatorPanelTest, BeginsWhereTheDeviceIsAimed) {
    panel->SetCalculatorData(Controls::ARButtonType::Moon, 12.4f, 250);
    Frame();
    const CalculatorPanel::Tab& moon = panel->tabs[1];
    EXPECT_TRUE(moon.view->Object().IsActive());
    EXPECT_FALSE(panel->tabs[0].view->Object().IsActive());
    // The value itself is not rounded as its label is. It comes back from a progress of (12.4 +
    // 90) / 180, about 0.569, hence the small tolerance.
    EXPECT_NEAR(moon.altitude->SelectedValue().value(), 12.4f, 1e-4f);
    EXPECT_NEAR(moon.azimuth->SelectedValue().value(), 250, 1e-3f);
    EXPECT_EQ(moon.altitude->scale->Object().Get<SliderText>()->value->Text(), "12°");

    panel->SetCalculatorData(Controls::ARButtonType::Moon, 12.4f, 359.7f);
    Frame();
    // 359.7 rounds to 360, which is north again and has to be written as 0.
    EXPECT_EQ(moon.azimuth->scale->Object().Get<SliderText>()->value->Text(), "0°");
}

// A finger seldom leaves the scale exactly there.
TEST_F(CalculatorPanelTest, ZeroDegreesAreTheHorizon) {
    const CalculatorPanel::Tab& sun = panel->tabs[0];
    // Both round to 0, and the one below zero must not be written with a minus.
    for (const float altitude : {0.45f, -0.45f}) {
        sun.altitude->SetSelectedValue(altitude);
        Frame();
        ASSERT_EQ(sun.altitude->scale->Object().Get<SliderText>()->value->Text(), "0°");
        Search(0);
        // The Sun passes the horizon twice a day, in about thirty days some 61 times.
        ASSERT_NEAR(panel->resultList->Results().size(), 61, 1);
        // The search has to take the 0 of the label: with the slider's own 0.45 each result would
        // miss by far more than 0.001.
        for (const ResultItemData& result : panel->resultList->Results()) EXPECT_NEAR(result.sunAlt, 0, 0.001);
        panel->OnBackButtonPressed();
        Frame(40);
    }
}

TEST_F(CalculatorPanelTest, ThumbsThatSayTheSameAreOneValue) {
    const CalculatorPanel::Tab& moon = panel->tabs[1];
    panel->SetCalculatorData(Controls::ARButtonType::Moon, 0, 0);
    Tap(moon.azimuth->boxes[0]->Position());
    Tap(moon.time->durationBoxes[2]->Position());  // a year
    auto& light = *moon.illumination->scale->Object().Get<RangeSliderText>();
    // A progress holds the low end and a length, so the thumbs stand at 49.8 and 50.1 and both
    // labels round to 50.
    light.Slider->Progress = {0.498f, 0.003f};
    Frame();
    ASSERT_EQ(light.low->Text() + light.high->Text(), "50%50%");
    Search(1);
    // An interval of 0.3 percent would hardly ever be met, as the Moon's light changes by much
    // more from one day to the next. As the single value 50 it is found several times a year.
    EXPECT_GT(panel->resultList->Results().size(), 5u);
    for (const ResultItemData& result : panel->resultList->Results()) EXPECT_NEAR(result.moonIllumination, 50, 1.01);
}

// A finger has left the upper thumb a little beside the end of its track.
TEST_F(CalculatorPanelTest, AFullMoonIsOneOfAHundredPercent) {
    const CalculatorPanel::Tab& moon = panel->tabs[1];
    panel->SetCalculatorData(Controls::ARButtonType::Moon, 0, 0);
    Tap(moon.azimuth->boxes[0]->Position());
    Tap(moon.time->durationBoxes[2]->Position());  // a year
    auto& light = *moon.illumination->scale->Object().Get<RangeSliderText>();
    // The upper end is 0.9 + 0.0955 = 0.9955, or 99.55 percent, which the label rounds to 100.
    light.Slider->Progress = {0.9f, 0.0955f};
    Frame();
    ASSERT_EQ(light.high->Text(), "100%");
    Search(1);
    // Above the 99.55 at which the thumb really stands. These results appear only if the search
    // goes as far as the label says.
    const auto isFull = [](const ResultItemData& result) { return result.moonIllumination > 99.7f; };
    // A year has 12 or 13 full Moons.
    EXPECT_GT(std::ranges::count_if(panel->resultList->Results(), isFull), 12);
}

// On the last days that there are.
TEST_F(CalculatorPanelTest, EachResultCanBeShown) {
    panel->PickDate = [](double, const auto& completion) { completion(Sky::TimeManager::ToJd - 3); };
    Tap(panel->tabs[0].time->startButton->Position());
    Search(0);
    // Two passes on each of the three days that are left. The usual duration would reach further,
    // but the search stops where the sky does.
    ASSERT_EQ(panel->resultList->Results().size(), 6u);
    EXPECT_LT(panel->resultList->Results().back().jd, Sky::TimeManager::ToJd);
}

TEST_F(CalculatorPanelTest, BackLeadsToTheWishesFirst) {
    // At 46.5 degrees north the Sun climbs to about 67 degrees at most, so 89 finds nothing.
    panel->SetCalculatorData(Controls::ARButtonType::Sun, 89, 10);  // where it never stands
    Frame();
    Search(0);
    EXPECT_TRUE(panel->emptyText->Object().IsActive());
    panel->OnBackButtonPressed();
    Frame(30);
    EXPECT_FALSE(panel->ShowsResults());
    EXPECT_TRUE(panel->IsOpened());
    // The first step back only left the results. The second one, from the wishes, closes the
    // panel.
    panel->OnBackButtonPressed();
    Frame(40);
    EXPECT_TRUE(panel->IsClosed());
}

// What it had found by then looked like all there is.
TEST_F(CalculatorPanelTest, ASearchThatWasLeftBeginsWithItsWishesAgain) {
    // Searches a whole year, which gives the panel a good chance to close before the end.
    Tap(panel->tabs[0].time->durationBoxes[2]->Position());
    Tap(panel->tabs[0].search->Position());
    // Read before Close, because a fast machine may have finished already. The test holds for both
    // cases: a cut search returns to its wishes, a complete one keeps its results.
    const bool isCut = panel->Search().IsRunning();
    panel->Close();
    Frame(40);
    panel->Open();
    EXPECT_EQ(panel->ShowsResults(), !isCut);
}

TEST_F(CalculatorPanelTest, ASearchEndsWithItsScreen) {
    Tap(panel->tabs[0].time->durationBoxes[2]->Position());
    Tap(panel->tabs[0].search->Position());
    panel->Object().Destroy();
    // Asked at once, without another frame: the search must not go on to fill a list that is being
    // destroyed.
    EXPECT_FALSE(panel->Search().IsRunning());
}

TEST_F(CalculatorPanelTest, ADirectionIsEnoughToFindTheMoon) {
    panel->SetCalculatorData(Controls::ARButtonType::Moon, 0, 200);  // it rises and sets elsewhere
    Frame();
    Search(1);
    // Compares two states and not a fixed one, since the first hits may or may not be there yet.
    EXPECT_EQ(panel->emptyText->Object().IsActive(), panel->resultList->Results().empty())
        << "more is still looked for";
    WaitFor([&] { return !panel->resultList->Results().empty(); });
    EXPECT_FALSE(panel->emptyText->Object().IsActive());
    // The Moon passes a direction about once a day, a little later each time.
    ASSERT_NEAR(panel->resultList->Results().size(), 30, 1);
    for (const ResultItemData& passage : panel->resultList->Results()) {
        EXPECT_NEAR(passage.moonAz, 200, 1);
        // The altitude of 0 in the wish cannot be met in this direction, so these passages are
        // found well above the horizon.
        EXPECT_GT(passage.moonAlt, 1);
    }
}

TEST_F(CalculatorPanelTest, ADragWakesAScaleThatRests) {
    CalculatorSliderBlock& azimuth = *panel->tabs[0].azimuth;
    EXPECT_FALSE(azimuth.SelectedValue());
    const auto& slider = *azimuth.scale->Object().Get<SliderText>()->Slider;
    auto& input = Engine::Global<Engine::Input>();
    // Positions count from the middle of the screen and touches from its corner, hence the half
    // size.
    const Engine::Vector2 middle = slider.Position() + Engine::Global<Engine::Screen>().Size() / 2;
    input.PressTouch(1, middle);
    Frame();
    EXPECT_FALSE(azimuth.SelectedValue()) << "a list is scrolled like this, too";
    // Goes away by 10 and back again, so the thumb ends in the middle of the scale, at 360 / 2 =
    // 180. If the scale still rested, value_or would give 0.
    for (const float way : {5.0f, 10.0f, 0.0f}) {
        input.MoveTouch(1, middle + Engine::Vector2{way, 0});
        Frame();
    }
    input.ReleaseTouch(1);
    Frame(2);
    EXPECT_NEAR(azimuth.SelectedValue().value_or(0), 180, 1);
}

TEST_F(CalculatorPanelTest, ATapOnABoxThatTremblesLeavesTheSliderAlone) {
    CalculatorSliderBlock& azimuth = *panel->tabs[0].azimuth;
    const Engine::Vector2 any = azimuth.boxes[0]->Position();
    Press(any);
    // Moves sideways as a drag of the slider would, but the finger began on the box. This has to
    // wake the scale and leave the thumb at its 90.
    MoveTo(any + Engine::Vector2{20, 0});
    Lift();
    EXPECT_NEAR(azimuth.SelectedValue().value_or(0), 90, 1e-3f) << "where it was";
}

TEST_F(CalculatorPanelTest, LabelsOfAnIntervalMakeRoomForEachOther) {
    panel->SetCalculatorData(Controls::ARButtonType::Moon, 0, 0);
    auto& scale = *panel->tabs[1].illumination->scale->Object().Get<RangeSliderText>();
    // The left end, a place on the track and the right end, so PlaceLabels has to push the pair
    // inwards from either side.
    for (const float place : {0.0f, 0.4f, 1.0f}) {
        // With a length of 0 both thumbs stand on one spot, and their labels would lie on top of
        // each other.
        scale.Slider->Progress = {place, 0};
        Frame(2);
        const float low = scale.low->borderMin.x;
        const float high = scale.high->borderMin.x;
        // From the end of the low label to the start of the high one.
        EXPECT_NEAR(high - low - scale.low->RealTextWidth(), RangeSliderText::LowHighGap, 0.01f) << place;
        EXPECT_GE(low, 0);
        EXPECT_LE(high + scale.high->RealTextWidth(), scale.Size(true).x);
    }
}

TEST_F(CalculatorPanelTest, WishesAndResultsWriteSignsAsTheLanguageDoes) {
    // French sets a no-break space before the colon, the semicolon and the percent sign; Japanese
    // has its own full-width signs.
    const std::pair<const char*, std::string> cases[] = {
        {"en", "Moon: illuminated 0-100%; altitude 10°; azimuth 200°"},
        {"fr", "Lune\u00a0: éclairée 0-100\u00a0%\u00a0; hauteur 10°\u00a0; azimut 200°"},
        {"ja", "月：輝面比 0-100%、高度 10°、方位角 200°"}};
    for (const auto& [language, text] : cases) {
        Start(language);
        panel->SetCalculatorData(Controls::ARButtonType::Moon, 10, 200);
        Frame();
        const std::string most = panel->tabs[1].illumination->scale->Object().Get<RangeSliderText>()->max->Text();
        // The scale and the summary must write percents alike: the upper label of the slider has
        // to appear in the text as it is.
        EXPECT_NE(text.find("0-" + most), text.npos) << most;
        Search(1);
        // Nothing is there; what passes at other heights may be below already.
        const std::string shown = panel->resultParamText->Text();
        // Compares the first line only. Without a line break find returns npos, and substr takes
        // the whole text.
        EXPECT_EQ(shown.substr(0, shown.find('\n')), text);
    }
}

TEST_F(CalculatorPanelTest, ShadowsAreWrittenShortly) {
    auto& table = *root->Object().Instantiate(MakeResultItemTable(), "Table").Get<ResultItemTable>();
    // One decimal at most: 2.04 becomes 2, and 2.27 becomes 2.3. A dash stands where there is no
    // shadow to speak of, at 0 as well as at 100.
    const std::pair<float, std::string> cases[] = {
        {2.04f, "1:2"}, {2.27f, "1:2.3"}, {2.96f, "1:3.0"}, {0, "–"}, {100, "–"}};
    for (const auto& [ratio, text] : cases) {
        table.SetData({.sunShadowRatio = ratio});
        // The two spaces are part of the check, so that nothing else can stand right before the
        // ratio.
        EXPECT_TRUE(table.texts[0][3]->Text().ends_with("  " + text)) << table.texts[0][3]->Text();
    }
}

TEST_F(CalculatorPanelTest, TheTableWritesNorthAsZero) {
    auto& table = *root->Object().Instantiate(MakeResultItemTable(), "Table").Get<ResultItemTable>();
    table.SetData({.moonAz = 359.7f});
    // 359.7 rounds to 360. Without the spaces "360°" would pass as well, since it also ends with
    // "0°".
    EXPECT_TRUE(table.texts[1][2]->Text().ends_with("  0°")) << table.texts[1][2]->Text();
}

TEST_F(CalculatorPanelTest, TheTableFitsTheNarrowestPhone) {
    Localization::SetActiveLanguage("ru");  // "Млечный Путь"
    auto& frame = root->Object().AddChild("Frame").Add<Interface::Control>();
    frame.designSize = {248, 100};
    auto& table = *frame.Object().Instantiate(MakeResultItemTable(), "Table").Get<ResultItemTable>();
    frame.SetForcedScaleRecursive(1);
    // Long values in each row: a minus with two digits, and three digits for the direction.
    table.SetData({.sunAlt = -42, .sunAz = 351, .moonAlt = -42, .moonAz = 351, .milkyWayAlt = -42, .milkyWayAz = 351});
    Frame(2);
    for (const auto& row : table.texts) {
        for (const auto& text : row) {
            // Dots would mean that a text was cut to fit.
            EXPECT_EQ(text->DisplayString().find("..."), std::string::npos) << text->DisplayString();
            // A text that had shrunk alone would differ from the first cell, so the whole table
            // has to share one size.
            EXPECT_EQ(text->RealCharacterSize(), table.texts[0][0]->RealCharacterSize()) << text->Text();
        }
    }
}

}  // namespace
}  // namespace Tovu::Quenvar::UI::Calculator
