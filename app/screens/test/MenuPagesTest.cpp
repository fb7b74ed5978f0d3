/*
 * These tests drive the application's menu pages as a user would, by taps and simulated frames,
 * and check rows, titles, events and stored values. The fixture builds one controller over one set
 * of states, and a panel manager that reports each opening and closing back to the controller. A
 * test usually opens a page from its description file, taps a row found by its text, lets frames
 * pass and then looks at the result. Checks of stored settings create a second States, so they see
 * what was saved and not just what is held in memory.
 */
#include "app/screens/menu/MenuPages.h"

#include "app/screens/menu/MenuController.h"
#include "app/screens/menu/MenuView.h"
#include "app/templates/Templates.h"
#include "common/foundation/basics/Json.h"
#include "common/foundation/startup/Dispatcher.h"
#include "common/foundation/startup/Settings.h"
#include "common/foundation/startup/Versions.h"
#include "common/foundation/test/LogCapture.h"
#include "common/interface/display/SpriteText.h"
#include "common/interface/panels/PanelManager.h"
#include "common/screens/menus/ActionRows.h"
#include "common/screens/test/ScreensFixture.h"
#include "common/services/links/AppIds.h"
#include "engine/device/Person.h"
#include "engine/device/SimulatedDevice.h"
#include "engine/files/Files.h"
#include "engine/files/test/TemporaryFolder.h"

namespace Tovu::Quenvar {
namespace {

using Engine::Global;
using Interface::Control;
using Interface::ListItem;
using Interface::SpriteText;
using Interface::Menu::MenuValue;
using UI::Menu::MenuController;
using UI::Menu::MenuFile;

// The application's menus with their shipped descriptions.
class MenuPagesTest : public Interface::ScreensTest {
protected:
    void SetUp() override {
        ScreensTest::SetUp();
        // Folders are redirected before the states are created, so that values are read from and
        // saved to the temporary folder.
        Global<Engine::Folders>().KeepAllIn(data.Path());
        Dispatcher::Instance();
        RegisterTemplates();
        states.emplace();
        menu.emplace(*states);
        panels = &root->Object().AddChild("Panels").Add<Interface::PanelManager>();
        panels->Object().Add<Control>().anchor = {Interface::Anchor::BothSides, Interface::Anchor::BothSides};
        panels->panelsParent = &panels->Object();
        // The controller learns of opened and closed panels through these two handlers alone. The
        // lit row of the side menu depends on them.
        panels->OnPanelWillOpen.Add([this](Interface::Panel& panel) { menu->OnPanelWillOpen(panel); });
        panels->OnPanelDidClose.Add([this](Interface::Panel& panel) { menu->OnPanelDidClose(panel); });
    }
    void TearDown() override {
        // The menu goes before the base class takes the scene down. Left to the destructor of the
        // fixture, it would outlive that scene.
        menu.reset();
        ScreensTest::TearDown();
    }

    // Registers, fills and opens a page, then runs 40 frames so that the opening animation is over
    // and rows can be tapped where they stand. Init comes before the additions and Open comes
    // last, so the page is complete when it appears.
    template <class T>
    T& Open(const std::string& description) {
        panels->RegisterPanel<T>(T::Path);
        T& panel = *panels->GetPanel<T>(true);
        panel.Init(*menu, MenuFile(description));
        panel.maxPanelWidth = 0.6f;  // of the side menu
        // The choice is made at compile time, because these additions are meant for one page type
        // each.
        if constexpr (std::is_same_v<T, SettingsView>) menu->AddReminderList(panel);
        if constexpr (std::is_same_v<T, HelpView>) {
            menu->AddFAQ(panel);
            menu->AddDescription(panel);
        }
        panel.Open();
        Frame(40);
        return panel;
    }
    // The row of the present tab that begins with a text.
    static ListItem* Row(const Interface::Menu::NewMenuView& view, const std::string& text) {
        for (ListItem* row : view.CurrentTab()->Object().GetAllBelow<ListItem>()) {
            // Hidden rows are passed over and the first match wins, so a text must be long enough
            // to be unique: "Reminder" would fit both "Reminders" and "Reminder time". Colour
            // markup counts as part of the text.
            if (row->Object().IsActiveInHierarchy() && row->text->Text().starts_with(text)) return row;
        }
        ADD_FAILURE() << "There is no row " << text;
        return nullptr;
    }
    static void TapRow(const Interface::Menu::NewMenuView& view, const std::string& text) {
        // When the row is missing, Row has already recorded the failure and the tap is left out.
        if (const ListItem* row = Row(view, text)) Tap(row->Position());
        Frame(40);
    }

    // Declared first and therefore destroyed last, so the folder is still there while the states
    // and the menu are destroyed.
    Engine::TemporaryFolder data;
    const LogCapture log;
    // Optional, because both can be built only after SetUp has redirected the folders. The menu is
    // built from the states and so comes second.
    std::optional<States> states;
    std::optional<MenuController> menu;
    Interface::PanelManager* panels = nullptr;
};

TEST_F(MenuPagesTest, TheSideMenuLightsWhatIsOpen) {
    auto& side = Open<MenuView>("menu.json");
    panels->RegisterPanel<HelpView>(HelpView::Path);
    panels->RegisterPanel<OurAppsView>(OurAppsView::Path);
    // Joins the texts of all highlighted rows, each followed by a space. Two lit rows at once
    // would give a longer text such as "Sky Help " and fail the comparison.
    const auto lit = [&] {
        std::string rows;
        for (const ListItem* row : side.Object().GetAllBelow<ListItem>()) {
            if (row->text->colorTag == "ListItemOnColor") rows += row->text->Text() + " ";
        }
        return rows;
    };
    EXPECT_EQ(lit(), "Sky ");
    auto& help = *panels->GetPanel<HelpView>(true);
    help.Init(*menu, MenuFile("help.json"));
    auto& apps = *panels->GetPanel<OurAppsView>(true);
    apps.Init(*menu, MenuFile("ourapps.json"));
    // The steps cover both orders of closing. Closing Help while it lies over Other apps lights
    // Other apps again; closing Other apps underneath leaves Help lit. With neither open, the
    // light returns to Sky.
    const std::pair<std::function<void()>, const char*> kSteps[] = {
        {[&] { apps.Open(); }, "Other apps "}, {[&] { help.Open(); }, "Help "},  {[&] { help.Close(); }, "Other apps "},
        {[&] { help.Open(); }, "Help "},       {[&] { apps.Close(); }, "Help "}, {[&] { help.Close(); }, "Sky "},
    };
    for (const auto& [step, row] : kSteps) {
        step();
        Frame(40);
        EXPECT_EQ(lit(), row);
    }
}

TEST_F(MenuPagesTest, EachRowOfTheSideMenuLeadsSomewhere) {
    std::string opened;
    const std::pair<Engine::Event<>*, const char*> kEvents[] = {
        {&menu->QuenvarViewSelected, "Sky"},
        {&menu->CalculatorViewSelected, "Position search"},
        {&menu->NotificationsViewSelected, "Reminders"},
        {&menu->ReminderViewSelected, "Reminder time"},
        {&menu->CalibrationViewSelected, "Calibration"},
        {&menu->HelpSelected, "Help"},
        {&menu->OurAppsSelected, "Other apps"},
        {&menu->ShareSelected, "Share"},
        {&menu->FeedbackSelected, "Feedback"},
    };
    // The handler keeps its own copy of the name pointer, since it runs long after this loop has
    // ended.
    for (const auto& [event, row] : kEvents) event->Add([&opened, row = row] { opened += row; });
    const auto& side = Open<MenuView>("menu.json");
    for (const auto& [event, row] : kEvents) {
        TapRow(side, row);
        // The text is emptied for the next row. Because handlers append, a tap that raised no
        // event, or two of them, would not equal the row's name.
        EXPECT_EQ(std::exchange(opened, {}), row);
    }
}

TEST_F(MenuPagesTest, ATapBesideTheSideMenuClosesIt) {
    auto& side = Open<MenuView>("menu.json");
    const Control& shadow = *side.Object().Find("ShadowPanel")->Get<Control>();
    EXPECT_EQ(shadow.alpha, 1);
    Tap({170, 0});
    // Five frames catch the shadow while it fades; the 30 that follow let the closing finish.
    Frame(5);
    EXPECT_LT(shadow.alpha, 1);
    Frame(30);
    EXPECT_TRUE(side.IsClosed());
    EXPECT_EQ(shadow.alpha, 0);
    side.Open();
    Frame(40);
    Tap(side.menuButton->Position());
    // No frames pass after this tap, so the panel is still on its way and not yet closed.
    EXPECT_TRUE(side.IsClosing());
}

TEST_F(MenuPagesTest, SettingsAreKept) {
    auto& settings = Open<SettingsView>("settings.json");
    menu->SetValue("TrueNorth", false);
    Tap(Interface::GetChildRecursively<Control>(settings, "Imperial")
            ->Object()
            .Find("Imperial")
            ->Get<Control>()
            ->Position());
    Frame(20);
    // A fresh States reads the saved values. The quick location was not touched and must still be
    // on.
    const States stored;
    EXPECT_FALSE(stored.IsTrueNorth);
    EXPECT_TRUE(stored.IsImperial);
    EXPECT_TRUE(stored.IsQuickLocation);
    // The unit is a text, unlike the true north switch. The lower-case word turns the units from
    // imperial to metric, as the next two checks show.
    menu->SetValue("Imperial", std::string("imperial"));
    EXPECT_FALSE(States().IsImperial);
    EXPECT_EQ(menu->GetValue<std::string>("Imperial"), "Metric");
}

TEST_F(MenuPagesTest, SettingsHoldTheLeadTimeOfReminders) {
    states->SetChosenReminder(3);
    int selected = 0;
    menu->ReminderViewSelected.Add([&selected] { ++selected; });
    auto& settings = Open<SettingsView>("settings.json");
    const std::string chosen = menu->GetValue<std::string>("ReminderAlert");
    // The row shows the chosen lead time as its comment, taken from the same value that the
    // controller returns.
    EXPECT_EQ(Row(settings, "Reminder")->comment->Text(), chosen);
    TapRow(settings, "Reminder");
    EXPECT_EQ(selected, 1);

    // The tap above was only counted, so the test opens the submenu itself.
    settings.OpenItem("SUBMENU_REMINDER", {.createDefaultBar = false});
    Frame(5);
    const auto title = [&] { return dynamic_cast<SpriteText&>(*settings.navigationBar->centerControl).Text(); };
    EXPECT_EQ(title(), "Settings") << "up to the middle of the way";
    Frame(30);
    EXPECT_EQ(title(), "Remind me");
    TapRow(settings, chosen);
    // The states in memory hold 3, while a fresh States reads 0, so tapping the line already
    // chosen wrote nothing.
    EXPECT_EQ(States().ChosenReminder(), 0) << "what was chosen already is not stored again";
    settings.OnBackButtonPressed();
    Frame(30);
    EXPECT_EQ(title(), "Settings");
}

TEST_F(MenuPagesTest, ValuesWithoutAPlaceAreErrors) {
    // Reading fails softly: it returns the default of the type and logs one error. Hence the two
    // errors below, one for the wrong type and one for the unknown name. Writing and performing
    // actions throw instead.
    EXPECT_EQ(menu->GetValue<bool>("Imperial"), false) << "it is a text";
    EXPECT_EQ(menu->GetValue<std::string>("Nothing"), "");
    EXPECT_EQ(log.Errors().size(), 2u);
    EXPECT_TRUE(log.Errors().back().ends_with("Couldn't convert Nothing. Invalid menu parameter: Nothing"));
    EXPECT_THROW(menu->SetValue("Imperial", true), std::invalid_argument);
    EXPECT_THROW(menu->PerformAction("Nothing", ""), std::invalid_argument);
}

TEST_F(MenuPagesTest, HelpLeadsThereAndBack) {
    auto& help = Open<HelpView>("help.json");
    // Describes the bar in one text: the title, then "<" if the back button is active and "x" if
    // the close button is. The top page offers only closing and a page below it only going back.
    const auto shown = [&] {
        const Interface::NavigationBar& bar = *help.navigationBar;
        return dynamic_cast<SpriteText&>(*bar.centerControl).Text() +
               (bar.leftControl->Object().IsActive() ? " <" : "") + (bar.rightControl->Object().IsActive() ? " x" : "");
    };
    EXPECT_EQ(shown(), "Help x");
    for (const char* tab : {"Questions", "The main screen"}) {
        TapRow(help, tab);
        EXPECT_EQ(shown(), std::string(tab) + " <");
        Tap(help.navigationBar->leftControl->Position());
        Frame(40);
        EXPECT_EQ(shown(), "Help x");
    }
    Tap(help.navigationBar->rightControl->Position());
    Frame(40);
    EXPECT_TRUE(help.IsClosed());
}

TEST_F(MenuPagesTest, ASecondTapLeavesThePageOnItsWay) {
    auto& help = Open<HelpView>("help.json");
    // The place is read once, so that both taps land on the same point even if the first sets the
    // row moving.
    const Engine::Vector2 place = Row(help, "Questions")->Position();
    Tap(place);
    Tap(place);
    EXPECT_TRUE(help.IsListAnimating());
    Frame(40);
    EXPECT_EQ(dynamic_cast<SpriteText&>(*help.navigationBar->centerControl).Text(), "Questions");
}

TEST_F(MenuPagesTest, AQuestionLeadsToItsAnswer) {
    auto& help = Open<HelpView>("help.json");
    TapRow(help, "Questions");
    // In the list the question carries colour markup, which must be given too. On the answer page
    // the text begins without it.
    TapRow(help, "<color=#a8b4c9ff>When can I photograph");
    Frame(60);
    EXPECT_TRUE(Row(help, "When can I photograph")) << "the answer begins with the question";
}

TEST_F(MenuPagesTest, OtherApplicationsLeadToTheStore) {
    const auto shipped = Engine::Files::Read(Engine::Folders::Shipped() + "/reserve_apps.json");
    ASSERT_TRUE(Global<Service::Apps::AppIds>().LoadConfig(ParseJson(shipped.value_or(""))));
    const auto& page = Open<OurAppsView>("ourapps.json");
    const auto& apps = Global<Service::Apps::OurApps>();
    // At least one application must be present, or the loop below would pass without checking
    // anything. The loop ends at the first index that yields null.
    ASSERT_TRUE(apps.GetAppInfo(0));
    for (int i = 0; const auto* app = apps.GetAppInfo(i); ++i) {
        TapRow(page, app->title);
        const auto& asked = Global<Engine::SimulatedDevice>().Calls().back();
        // The referrer is itself a query, so its "=" and "&" are escaped as %3D and %26.
        // Unescaped, the "&" would end the referrer early and start another parameter of the outer
        // address.
        EXPECT_EQ(asked.arguments.at(0), "market://details?id=" + app->marketIdentifier +
                                             "&referrer=utm_source%3Dmenu%26utm_campaign%3DQuenvar");
    }
}

TEST_F(MenuPagesTest, LinesSeparateTheRowsOfASection) {
    // A bare item that has only a name. Inside this test it hides the fixture's Row function.
    struct Row : Interface::Menu::SimpleMenuItem {
        explicit Row(const char* name) : SimpleMenuItem({.text = name}) {}
    };
    using Interface::SeparatorState;
    using Interface::Menu::SeparatorPosition;
    // In a section of three, the rows at index 0 and 1 have a line below and the last, at index 2,
    // has none. Nothing is drawn above the first row, and UnitSystem has no line even where
    // HELP_FAQ has one.
    const std::tuple<SeparatorPosition, const char*, int, SeparatorState> kCases[] = {
        {SeparatorPosition::Top, "HELP_FAQ", 0, SeparatorState::None},
        {SeparatorPosition::Bottom, "HELP_FAQ", 0, SeparatorState::Bordered},
        {SeparatorPosition::Bottom, "HELP_FAQ", 1, SeparatorState::Bordered},
        {SeparatorPosition::Bottom, "HELP_FAQ", 2, SeparatorState::None},
        {SeparatorPosition::Bottom, "UnitSystem", 0, SeparatorState::None},
    };
    for (const auto& [position, name, index, state] : kCases) {
        Row row(name);
        EXPECT_EQ(menu->ItemSeparatorState(position, {.index = index, .sectionLength = 3, .currentItem = &row}), state)
            << name << index;
    }
}

TEST_F(MenuPagesTest, TheLegalNoticeTellsVersionAndYear) {
    // The clock is set before the page is opened, because the notice contains the year. Noon on
    // the last day still falls in 2031 in time zones less than twelve hours ahead.
    Global<Engine::Clock>().SetUtc(std::chrono::sys_days(std::chrono::year(2031) / 12 / 31) + std::chrono::hours(12));
    const auto& side = Open<MenuView>("menu.json");
    const std::string notice = Global<Versions>().version.ToString() + "</color>\n© 2031 Quenvar";
    EXPECT_TRUE(std::ranges::any_of(side.Object().GetAllBelow<SpriteText>(),
                                    [&](const SpriteText* text) { return text->Text().ends_with(notice); }));
}

TEST_F(MenuPagesTest, TheFilmNeedsAServerAndAYoungSystem) {
    EXPECT_FALSE(menu->IsItemVisible("HELP_VIDEO")) << "without a server";
    Engine::Files::Write(data / "settings.json", R"({"mediaGalleryUrl": "https://films"})");
    Global<Engine::Folders>().SetReadOnlyData(data.Path());
    // The settings are replaced only after the file is written and its folder announced, so that
    // the new ones can pick up the address.
    Global<Settings>() = Settings();
    // Level 20 hides the film and 21 shows it. Zero shows it as well, so it is not treated as a
    // level below 21.
    const std::pair<int, bool> kLevels[] = {{20, false}, {21, true}, {0, true}};
    for (const auto& [level, isVisible] : kLevels) {
        Global<Engine::SimulatedDevice>().facts.apiLevel = level;
        EXPECT_EQ(menu->IsItemVisible("HELP_VIDEO"), isVisible) << level;
    }
}

}  // namespace
}  // namespace Tovu::Quenvar
