/*
 * Plays through the legend as a user would: fingers tap and pull its cards, the screen is turned,
 * the back key pressed, and simulated time passes in steps of 1/60 s. The fixture builds the
 * legend between two bars, and the helpers find cards, move a finger and wait. Since the
 * animations run one after another, most tests wait for a stated stretch and then check what has
 * or has not happened yet. Whether touches are accepted is read from the MouseManager.
 */
#include "app/legend/LegendController.h"

#include <map>

#include "app/compass/test/CompassFixture.h"
#include "app/core/test/Days.h"
#include "app/legend/GeneralLegendDataProvider.h"
#include "app/legend/LegendTemplate.h"
#include "app/legend/LegendUtils.h"
#include "common/foundation/device/PixelScale.h"
#include "common/foundation/texts/Localization.h"
#include "common/interface/control/BaseInterface.h"
#include "common/interface/control/MouseManager.h"
#include "engine/base/Screen.h"
#include "engine/files/Folders.h"
#include "engine/input/Input.h"

namespace Tovu::Quenvar::UI {
namespace {

using Engine::Global;
using Interface::Control;
using Interface::Vector2;

// Seconds a card takes to slide, and below, to change its height. With 12/30 s for the twelve
// cards to start one after another, a whole opening takes 0.4 + 0.5 + 0.5 = 1.4 s, to which the
// tests add a little.
constexpr float kSlide = 0.5f;
constexpr float kExpand = 0.5f;

// The legend between two bars and beside the sky, on a screen of 360 x 640 points with one pixel for each, touched with
// raw fingers.
class LegendTest : public CompassTest {
protected:
    LegendTest() {
        Engine::Global<Engine::Folders>().SetBuiltInResources(Engine::Folders::Shipped());
        Global<Engine::Clock>().SetFixedStep(1 / 60.0);
        SetSupportedScales({1});
        Build(360, 640);
    }

    // Can be called again for another size; the legend then points to the new one, and the caller
    // has to put the old one out of the way.
    void Build(int width, int height) {
        Global<Engine::Screen>().Set(width, height, 160, {});
        auto& root = Global<Engine::Scene>().Add("root").Add<Interface::BaseInterface>();
        const auto addBar = [&](const char* name, float height) {
            auto& bar = root.Object().AddChild(name).Add<Control>();
            bar.designSize.y = height;
            return &bar;
        };
        legend = root.Object().Instantiate(BuildLegend, "Legend").Get<LegendController>();
        legend->topBar = addBar("Top", 40);
        legend->bottomBar = addBar("Bottom", 200);
        legend->TableOpened.Add([this](TableKind kind) { opened.push_back(kind); });
        // Lets the layout settle before positions are read.
        Run(0.1f);
    }

    // Rounds up to whole frames: 0.01 s is 0.6 of a frame and runs one, 0.04 s runs three. The
    // input advances before the scene, so that a touch set beforehand is seen in the very next
    // frame.
    static void Run(float seconds) {
        for (int i = 0; i < seconds * 60; ++i) {
            Global<Engine::Input>().NextFrame(1 / 60.0f);
            CoreTest::Frame();
        }
    }
    // Cards are found by their kind and not by their order in the scene, so the index is that of
    // TableKinds.
    Legend::LegendListItem& Card(int index) const {
        Legend::LegendListItem* found = nullptr;
        for (auto* item : legend->Object().GetAllBelow<Legend::LegendListItem>()) {
            if (item->kind == TableKinds[static_cast<std::size_t>(index)]) found = item;
        }
        return *found;
    }
    // In the middle of what shows of a card, from the bottom left.
    Vector2 On(int index) const { return {345, Card(index).Position().y + 320}; }

    // A positive tremble goes to the left, the way in which a card is pulled out.
    static void Tap(Vector2 place, float tremble = 0) {
        Global<Engine::Input>().PressTouch(1, place);
        Run(0.05f);
        Global<Engine::Input>().MoveTouch(1, place - Vector2{tremble, 0});
        Run(0.05f);
        Global<Engine::Input>().ReleaseTouch(1);
        Run(0.05f);
    }
    // Ten moves, a frame for each; a negative way goes left. No frame follows the release, so
    // whatever a test waits afterwards counts from the moment the finger lifts.
    static void Pull(Vector2 from, float way) {
        Global<Engine::Input>().PressTouch(1, from);
        for (int i = 1; i <= 10; ++i) {
            Run(0.01f);
            Global<Engine::Input>().MoveTouch(1, from + Vector2{way * static_cast<float>(i) / 10, 0});
        }
        Run(0.01f);
        Global<Engine::Input>().ReleaseTouch(1);
    }
    // Starts with the first card and waits until all of them have come out and grown, with 0.1 s
    // to spare.
    void Open() {
        legend->MoveToLeft(0);
        Run(12 / 30.0f + kSlide + kExpand + 0.1f);
    }
    // The legend is expected to switch this off while cards or a table are on their way.
    static bool TakesTouches() { return Global<Interface::MouseManager>().Active(); }

    LegendController* legend = nullptr;
    std::vector<TableKind> opened;
};

TEST_F(LegendTest, ATabSwitchesItsLayer) {
    EXPECT_TRUE(Card(1).On());
    EXPECT_FALSE(Card(2).On());
    // Two points to either side are still a tap and not a pull.
    for (const float tremble : {0.0f, 2.0f, -2.0f}) {
        Tap(On(1), tremble);
        EXPECT_FALSE(layers_->IsKindEnabled(TableKind::Sun_DayInfo));
        Tap(On(1), tremble);
        EXPECT_TRUE(layers_->IsKindEnabled(TableKind::Sun_DayInfo));
        EXPECT_TRUE(TakesTouches());
    }
    // Switched from elsewhere and not by a tap; the card has to follow within two frames.
    layers_->SetKind(TableKind::Sun_GoldenHour, true);
    Run(0.02f);
    EXPECT_TRUE(Card(2).On()) << "whoever turned it on";
}

TEST_F(LegendTest, ATabPushedToTheEdgeHoldsNothingUp) {
    // From 345 to 395, beyond the edge of the screen at 360.
    Pull(On(1), 50);
    Run(0.05f);
    EXPECT_TRUE(TakesTouches());
    EXPECT_FALSE(legend->IsShown());
}

TEST_F(LegendTest, APulledTabOpensAllAndStaysUnderTheFinger) {
    const float place = On(6).y;
    Pull(On(6), -150);
    // 0.65 s after the release: the pulled card is out, while card 0, six cards away and so 6/30 s
    // later, is still sliding.
    Run(6 / 30.0f + kSlide - 0.05f);
    EXPECT_FALSE(TakesTouches());
    EXPECT_EQ(Card(6).XProgress(), 1);
    EXPECT_LT(Card(0).XProgress(), 1) << "the last one to come";
    // The cards grow only after the sliding, so this one is still low.
    EXPECT_LT(Card(6).Size().y, 50);
    Run(0.1f + kExpand / 2);
    // Positions are those of centres, measured from the middle of the screen; half the height of
    // the card and half the screen's 640 make it the upper edge, counted from the bottom like the
    // finger's place.
    const float top = Card(6).Position().y + Card(6).Size().y / 2 + 320;
    EXPECT_NEAR(top - 20, place, 5);
    Run(kExpand / 2 + 0.05f);
    EXPECT_TRUE(TakesTouches());
    EXPECT_TRUE(legend->IsShown());
    for (int i = 0; i < 12; ++i) EXPECT_EQ(Card(i).XProgress(), 1) << i;
    EXPECT_EQ(Card(6).Size().y, Card(6).fullSize);

    // An open card can be held anywhere on its width; pulling it right by 200 closes them all.
    Pull(On(6) - Vector2{200, 0}, 200);
    Run(12 / 30.0f + kSlide + kExpand + 0.1f);
    EXPECT_FALSE(legend->IsShown());
    EXPECT_TRUE(TakesTouches());
}

TEST_F(LegendTest, ACardThatIsHardlyPulledGoesBack) {
    Open();
    // 80 points are too few to close, where 200 were enough above.
    Pull(On(0) - Vector2{200, 0}, 80);
    Run(0.05f);
    EXPECT_LT(Card(0).XProgress(), 1) << "it takes its time";
    Run(12 / 30.0f + kSlide + kExpand + 0.1f);
    EXPECT_EQ(Card(0).XProgress(), 1);
    EXPECT_TRUE(TakesTouches());
}

TEST_F(LegendTest, AnOpenCardLeadsToItsTable) {
    std::vector<float> way;
    legend->TableMoved.Add([&](float progress) { way.push_back(progress); });
    Open();
    // A tap on an open card opens its table instead of switching its layer, even with a tremble of
    // 12 points.
    Tap(On(0) - Vector2{150, 0}, 12);
    EXPECT_EQ(opened, std::vector{TableKind::Sun_CurrentInfo});
    EXPECT_TRUE(layers_->IsKindEnabled(TableKind::Sun_CurrentInfo));
    // The table is still on its way, so this tap must not open a second one.
    Tap(On(0) - Vector2{150, 0});
    EXPECT_EQ(opened.size(), 1u) << "while it comes";
    Run(0.95f);
    // The progress of the table is 1 when it has come and 0 when it has gone.
    EXPECT_EQ(way.back(), 1);
    EXPECT_TRUE(TakesTouches());
    legend->CloseTable();
    Run(1);
    EXPECT_EQ(way.back(), 0);
    EXPECT_TRUE(legend->IsShown());
}

TEST_F(LegendTest, TakesNoTouchesUntilTheTableAndTheCardsHaveLeft) {
    Open();
    float table = 0;
    legend->TableMoved.Add([&](float progress) { table = progress; });
    legend->OpenTable(TableKind::Sun_DayInfo);
    Run(1);
    legend->Hide();
    const auto isOpen = [&] {
        for (int i = 0; i < 12; ++i) {
            if (Card(i).XProgress() > 0) return true;
        }
        return table > 0;
    };
    // Goes on frame by frame, since touches let through in a single one would already be wrong.
    while (isOpen()) {
        ASSERT_FALSE(TakesTouches());
        Run(0.01f);
    }
    Run(0.05f);
    EXPECT_TRUE(TakesTouches());
    Run(kExpand);
    EXPECT_FALSE(legend->IsShown());
    legend->MoveToLeft(0);
    Run(12 / 30.0f + kSlide + kExpand + 0.1f);
    // After 0.95 s the cards are tucked away but still shrinking. The legend then counts as
    // animating, yet it no longer holds up the rest of the screen.
    legend->MoveToRight(0);
    Run(12 / 30.0f + kSlide + 0.05f);
    ASSERT_TRUE(legend->IsAnimating()) << "the tabs become low";
    EXPECT_TRUE(TakesTouches()) << "the rest of the screen does";
    Tap(On(0));
    EXPECT_TRUE(layers_->IsKindEnabled(TableKind::Sun_CurrentInfo)) << "but none of them";
    Run(kExpand);

    // Table and cards set out together. Turning the screen ends the movement of the cards at once
    // but not that of the table, so touches come back only when the table has arrived.
    legend->OpenTable(TableKind::Sun_DayInfo);
    legend->MoveToLeft(0);
    Run(0.3f);
    Global<Engine::Screen>().Set(640, 360, 160, {});
    Run(0.1f);
    EXPECT_FALSE(legend->IsAnimating());
    EXPECT_FALSE(TakesTouches()) << "the table still comes";
    Run(0.6f);
    EXPECT_TRUE(TakesTouches());
}

// The answer tells whether the key was used. It is not while the legend is closed, but it is
// during the whole way back, so that a second press does not go on to something else.
TEST_F(LegendTest, TheBackKeyClosesIt) {
    EXPECT_FALSE(legend->OnBackButtonPressed());
    Open();
    EXPECT_TRUE(legend->OnBackButtonPressed());
    Run(7 / 30.0f + kSlide);
    EXPECT_TRUE(legend->OnBackButtonPressed()) << "used up on the way";
    Run(kExpand + 0.05f);
    EXPECT_FALSE(legend->OnBackButtonPressed());
}

// Turned in the middle of opening, the legend gives up the movement and starts from the closed
// state, from which it can be opened again.
TEST_F(LegendTest, ATurnedScreenFindsTheCardsTuckedAway) {
    legend->MoveToLeft(0);
    Run(0.3f);
    Global<Engine::Screen>().Set(640, 360, 160, {});
    Run(0.1f);
    EXPECT_TRUE(TakesTouches());
    EXPECT_FALSE(legend->IsShown());
    EXPECT_EQ(Card(11).XProgress(), 0);
    // All twelve between the bars.
    const float bottom = Card(11).Position().y - Card(11).Size().y / 2 + 180;
    // Of the 360 points the bars take 40 and 200, which leaves 120, ten for each of the twelve
    // cards. The last must end above the lower bar, less than 12 points from it.
    EXPECT_GE(bottom, 200);
    EXPECT_LT(bottom, 212);
    Open();
    EXPECT_EQ(Card(0).XProgress(), 1);
}

TEST_F(LegendTest, TheSkyBehindATableStaysDarkWhenTheScreenIsTurned) {
    Open();
    legend->OpenTable(TableKind::Sun_DayInfo);
    Run(1);
    Global<Engine::Screen>().Set(640, 360, 160, {});
    Run(0.1f);
    // The cards are tucked away by the turn although the table stays open, so the dark background
    // has to depend on the table as well.
    EXPECT_FALSE(legend->IsShown());
    EXPECT_EQ(legend->background->alpha, 1);
    legend->CloseTable();
    Run(1);
    EXPECT_EQ(legend->background->alpha, 0);
}

// On its side the screen has round corners, from which the bars keep away.
TEST_F(LegendTest, CardsComeOutOfTheEdgeOfTheScreen) {
    legend->borderMin.x = 20;
    legend->borderMax.x = 30;
    Run(0.1f);
    const auto leftEnd = [&] {
        const Control& content = *Card(0).content;
        return content.Position().x - content.Size().x / 2 + 180;
    };
    // The tab, 44 points wide, stands in front of the right border of 30.
    EXPECT_EQ(leftEnd(), 360 - 30 - 44);
    Open();
    // Once open, the content begins 12 points after the left border of 20, while the card itself
    // still reaches the right edge of the screen, 180 from its middle.
    EXPECT_EQ(leftEnd(), 20 + 12);
    EXPECT_EQ(Card(0).Position().x + Card(0).Size().x / 2, 180);
}

// On the narrowest phone, in every language, beside times such as "05:28 a. m. - 06:29 a. m.".
TEST_F(LegendTest, NamesAreWhole) {
    for (const std::string& language : Localization::SupportedLanguages()) {
        // The legend of the last round is switched off first. Language and clock are set before
        // the new one is built, so that its texts are made with them from the start.
        legend->Parent()->SetActive(false);
        Localization::SetActiveLanguage(language);
        Phone().facts.uses24HourClock = false;
        Build(320, 568);
        Open();
        for (const auto* line : legend->Object().GetAllBelow<Legend::LegendDataString>()) {
            // Three dots in the displayed text show that a name was shortened to fit beside its
            // value.
            EXPECT_EQ(line->left->DisplayString().find("..."), std::string::npos)
                << language << ": " << line->left->DisplayString() << " " << line->right->Text();
        }
    }
}

// The expected texts come from the provider itself, so this checks only that the cards are up to
// date. An hour's change must show within three frames; another day, place or clock format gets
// 0.3 s.
TEST_F(LegendTest, ValuesFollowTheClock) {
    const auto expectFresh = [&](const char* when) {
        for (int i = 0; i < 12; ++i) {
            const Legend::LegendListItem& card = Card(i);
            for (std::size_t line = 0; line < card.dataStrings.size(); ++line) {
                const ColumnKind kind = LegendUtils::DataItemToKind(card.kind, static_cast<int>(line));
                EXPECT_EQ(card.dataStrings[line]->right->Text(),
                          Legend::GeneralLegendDataProvider::Shared().GetDataString(kind))
                    << when << ": " << Name(kind);
            }
        }
    };
    Time().SetJd(Utc(2026, 6, 21, 12));
    Open();
    expectFresh("opened");
    Time().SetJd(Utc(2026, 6, 21, 13));
    Run(0.04f);
    expectFresh("an hour later");
    Time().SetJd(Utc(2026, 8, 1, 13));
    Run(0.3f);
    expectFresh("on another day");
    GoTo(47, 8);
    Run(0.3f);
    expectFresh("elsewhere");
    // The setting changes while the scene is paused, as when someone leaves for the phone's
    // settings and returns; the texts must be written anew though time and place are the same.
    Global<Engine::Scene>().Pause(true);
    Phone().facts.uses24HourClock = false;
    Global<Engine::Scene>().Pause(false);
    Run(0.3f);
    expectFresh("with other clocks");
}

// The finger pulls the year along, a day in each frame.
TEST_F(LegendTest, AllValuesFollowWhileTheDaysPassBy) {
    Time().SetJd(Utc(2026, 3, 1, 12));
    Open();
    const auto texts = [&] {
        std::map<ColumnKind, std::string> texts;
        for (int i = 0; i < 12; ++i) {
            const Legend::LegendListItem& card = Card(i);
            for (std::size_t line = 0; line < card.dataStrings.size(); ++line) {
                texts[LegendUtils::DataItemToKind(card.kind, static_cast<int>(line))] =
                    card.dataStrings[line]->right->Text();
            }
        }
        return texts;
    };
    const auto before = texts();
    // Twenty days in twenty frames, and the texts are read without a pause, so values put off
    // until the days stand still would be found unchanged.
    for (int day = 0; day < 20; ++day) {
        Time().SetJd(Time().Jd() + 1);
        Run(1 / 60.0f);
    }
    for (const auto& [kind, text] : texts()) {
        // This one knows only yes and no, so it may rightly be the same after twenty days.
        if (kind == ColumnKind::MWVisibility) continue;
        EXPECT_NE(text, before.at(kind)) << Name(kind);
    }
}

}  // namespace
}  // namespace Tovu::Quenvar::UI
