/*
 * Builds menus from short JSON descriptions, uses them by taps, links and the back key, and checks
 * what reaches the application and what is seen. Open writes a description to a temporary file,
 * makes a NewMenuView of it and lets it slide in; OpenRows wraps plain rows for it, and Row finds
 * them again. Controller plays the application: it holds the values and notes in heard what the
 * rows ask of it, which Heard reads and empties. Tests set its fields directly to play the
 * application's side, and open rows pick up new values in the frames that follow.
 */
#include <map>

#include "common/foundation/basics/Json.h"
#include "common/foundation/startup/Dispatcher.h"
#include "common/foundation/test/LogCapture.h"
#include "common/foundation/texts/Localization.h"
#include "common/interface/templates/Sliders.h"
#include "common/screens/help/HelpTexts.h"
#include "common/screens/menus/ActionRows.h"
#include "common/screens/menus/HelpRows.h"
#include "common/screens/menus/MenuTemplates.h"
#include "common/screens/menus/NewMenuView.h"
#include "common/screens/menus/SocialNetworkControl.h"
#include "common/screens/menus/TextRows.h"
#include "common/screens/menus/ValueRows.h"
#include "common/screens/menus/WebView.h"
#include "common/screens/test/ScreensFixture.h"
#include "engine/device/SimulatedDevice.h"
#include "engine/files/Folders.h"
#include "engine/files/test/TemporaryFolder.h"

namespace Tovu::Interface::Menu {
namespace {

using Engine::Global;

struct Controller : IMenuController {
    std::map<std::string, MenuValue> values;
    std::string hidden;
    std::string disabled;
    std::string heard;
    // PerformResultAction returns false for this one, which keeps a web page from going there.
    std::string refused;  // address

    bool PerformResultAction(const std::string&, const std::string& address) override { return address != refused; }
    void PlayClick() override { heard += "click "; }
    void PerformAction(const std::string& name, const std::string& parameter) override {
        heard += name + "(" + parameter + ") ";
    }
    MenuValue Value(const std::string& name) const override {
        const auto value = values.find(name);
        // An unknown name gives an empty value and no error.
        return value == values.end() ? MenuValue() : value->second;
    }
    void SetValue(const std::string& name, const MenuValue& value) override {
        // Noted here and not for direct writes to values, so tests can tell a change by a row from
        // one by the application.
        heard += name + " ";
        values[name] = value;
    }
    bool IsItemVisible(const std::string& name) const override { return name != hidden; }
    bool IsItemEnabled(const std::string& name) const override { return name != disabled; }
};

class MenuTest : public ScreensTest {
protected:
    void SetUp() override {
        ScreensTest::SetUp();
        Dispatcher::Instance();
        RegisterMenuTemplates();
        // A slider row looks for its template by its name: "Loudness" leads to
        // Settings/LoudnessItem.
        Global<Engine::Templates>().Register("Templates/Interface/Settings/LoudnessItem", MakeSlider());
    }

    NewMenuView& Open(const std::string& description) {
        Engine::Files::Write(folder / "menu.json", description);
        view = root->Object()
                   .Instantiate(
                       [&](Engine::SceneObject& object) {
                           auto& menu = object.Add<NewMenuView>();
                           menu.anchor = {Anchor::BothSides, Anchor::BothSides};
                           // Init belongs in the callback and Open comes after Instantiate has
                           // returned, so the view knows its description and controller before it
                           // shows a page.
                           menu.Init(controller, folder / "menu.json");
                       },
                       "Menu")
                   .Get<NewMenuView>();
        view->Open();
        // Enough for a page to finish its slide; the tests wait as long after each change of page.
        Frame(20);
        return *view;
    }
    NewMenuView& OpenRows(const std::string& rows) {
        return Open(R"({"MENU": [{"name": "", "items": [)" + rows + "]}]}");
    }
    // Of the present page.
    Control& Row(int index) const {
        // OpenRows makes a single section, hence the 0.
        Control* row = dynamic_cast<NewMenuList&>(*view->CurrentTab()->content).GetItem(0, index);
        EXPECT_TRUE(row) << index;
        return *row;
    }
    // Empties the record, so a check sees just what came since the last one.
    std::string Heard() { return std::exchange(controller.heard, {}); }

    Engine::TemporaryFolder folder;
    Controller controller;
    NewMenuView* view = nullptr;
    const LogCapture log;
};

TEST_F(MenuTest, ActionRowsTellWhatTheyAreFor) {
    OpenRows(R"({"type": "item", "text": "A", "button": "ChildButton", "action": "Do", "parameter": "it"},
                {"type": "language"}, {"type": "location"}, {"type": "reminder", "icon": ""},
                {"type": "rateItem", "text": "B"}, {"type": "appItem", "index": 1}, {"type": "text", "name": "T", "text": "C"})");
    Tap(Row(0).Position());
    // The button at the right side does the same as the row around it.
    Tap(dynamic_cast<ListItem&>(Row(0)).Right()->Position());
    EXPECT_EQ(Heard(), "click Do(it) click Do(it) ");
    for (const char* action : {"OpenLanguage", "OpenLocation", "OpenReminder"}) {
        // Raised before use, so the three actions belong to rows 1, 2 and 3.
        static int row = 0;
        Tap(Row(++row).Position());
        EXPECT_EQ(Heard(), "click " + std::string(action) + "() ");
    }
    // Stars are counted from 0, so this is the third and 3 is sent.
    Tap(GetChildRecursively<Control>(Row(4), "star2")->Position());
    Tap(GetChildRecursively<Control>(Row(4), "ButtonSubmit")->Position());
    EXPECT_EQ(Heard(), "click RateWithValue(3) ");
    // The appItem before it has a number for an index and makes no row, so the text moves up from
    // place 6 to 5.
    EXPECT_EQ(dynamic_cast<ListItem&>(Row(5)).text->Text(), "C") << "an index that is no text names no application";
}

TEST_F(MenuTest, ValueRowsFollowTheirValues) {
    controller.values = {{"On", false}, {"Loudness", 0.25f}, {"Unit", 2}};
    OpenRows(R"({"type": "switcher", "text": "A", "name": "On"}, {"type": "slider", "name": "Loudness"},
                {"type": "nestedList", "name": "Unit", "items": ["X", "Y", "Z"]})");
    auto& switcher = *Row(0).Object().GetBelow<Switcher>();
    auto& slider = *Row(1).Object().GetBelow<Slider>();
    auto& nested = *Row(2).Object().GetBelow<NestedList>();
    EXPECT_EQ(nested.Variant(), 2);
    Tap(switcher.Position());
    EXPECT_EQ(Heard(), "click On ");
    EXPECT_EQ(controller.GetValue<bool>("On"), true);

    // A tap in the middle sets about 0.5. Between the tap and SliderEnded the value may be
    // reported several times, so only the end and one entry are compared.
    Tap(slider.Position());
    const std::string slid = Heard();
    EXPECT_TRUE(slid.ends_with("SliderEnded(Loudness) ")) << slid;
    EXPECT_NE(slid.find("SliderStopped(Loudness) "), std::string::npos) << slid;
    EXPECT_NEAR(controller.GetValue<float>("Loudness"), 0.5f, 0.02f);

    Tap(nested.GetItem(0, 0)->Position());
    EXPECT_EQ(controller.GetValue<int>("Unit"), 0);

    // Throws away what the tap on the list has left, since the last check expects an empty record.
    Heard();
    // Written past SetValue, so whatever is heard after this would come from the rows themselves.
    controller.values = {{"On", false}, {"Loudness", 1.0f}, {"Unit", 1}};
    Frame(2);
    EXPECT_FALSE(switcher.GetOn());
    EXPECT_EQ(slider.Progress, 1);
    EXPECT_EQ(nested.Variant(), 1);
    EXPECT_EQ(Heard(), "") << "what comes from the application does not go back there";
}

TEST_F(MenuTest, NewsAreCountedUpToAHundred) {
    NewsFeedMenuItem item({.text = "News", .button = "ChildButton", .action = "OpenNews"});
    // The number arrives before there is a row; Init has to show it afterwards.
    item.OnUpdateNewsCount(3);
    item.Init(controller, *root);
    item.GetControl()->SetActive(true);
    const auto& row = dynamic_cast<const ListItem&>(*item.GetControl());
    const auto& counter = dynamic_cast<const SpriteText&>(*row.Right());
    EXPECT_EQ(counter.Text(), "3");
    // 100 is still written out; from 101 on the text is "99+".
    for (const auto& [count, text] : {std::pair(100, "100"), std::pair(101, "99+")}) {
        item.OnUpdateNewsCount(count);
        EXPECT_EQ(counter.Text(), text);
        EXPECT_TRUE(counter.Object().IsActive());
    }
    item.OnUpdateNewsCount(0);
    EXPECT_FALSE(counter.Object().IsActive());
}

TEST_F(MenuTest, ADisabledSwitchDoesNotReact) {
    controller.disabled = "On";
    OpenRows(R"({"type": "switcher", "text": "A", "name": "On"})");
    // Not even the click may be heard.
    Tap(Row(0).Object().GetBelow<Switcher>()->Position());
    EXPECT_EQ(Heard(), "");
}

TEST_F(MenuTest, ASectionShowsItsNameUnlessItIsHidden) {
    const auto height = [&] {
        Open(R"({"MENU": [{"name": "Units", "items": [{"type": "item", "text": "A"}]}]})");
        return dynamic_cast<NewMenuList&>(*view->CurrentTab()->content).Height();
    };
    // The name of the section adds 28 to the height of its one row.
    EXPECT_EQ(height(), 28 + controller.DefaultItemHeight());
    controller.hidden = "Units";
    EXPECT_EQ(height(), controller.DefaultItemHeight());
}

TEST_F(MenuTest, TheLastRowFillsThePage) {
    controller.hidden = "Hidden";
    OpenRows(R"({"type": "item", "text": "A"}, {"type": "item", "text": "Hidden"},
                {"type": "copyright", "text": "© %{RT_YEAR}"})");
    // A hidden row keeps its index, so the last one is still 2.
    const Control& last = Row(2);
    // The origin is in the middle of a screen 780 high, so its lower edge is at -390.
    EXPECT_NEAR(last.Position().y - last.Size().y / 2, -390, 1);
    EXPECT_GT(last.Size().y, 500);
    // A percent sign left over would mean that the placeholder for the year was not replaced.
    EXPECT_EQ(GetChildRecursively<SpriteText>(last, "Text")->Text().find('%'), std::string::npos);
}

TEST_F(MenuTest, AWebPageFillsItsPageAndAsksBeforeItGoesOn) {
    controller.values = {{"Help", std::string("https://help")}};
    OpenRows(R"({"type": "web", "name": "Help", "request": true})");
    Engine::WebPage* page = Engine::WebPage::Shown();
    ASSERT_TRUE(page);
    EXPECT_EQ(page->Address(), "https://help");
    EXPECT_EQ(page->Frame().width, 360);
    // The screen is 360 by 780; the page takes the whole width and reaches the edge at 780.
    EXPECT_NEAR(page->Frame().y + page->Frame().height, 780, 1);
    controller.refused = "https://elsewhere";
    // The row takes up the new value in a later frame, so right after the refused link the old
    // address must still stand.
    controller.values = {{"Help", std::string("https://help/2")}};
    page->FollowLink("https://elsewhere");
    EXPECT_EQ(page->Address(), "https://help");
    Frame(2);
    EXPECT_EQ(page->Address(), "https://help/2") << "the row's own page comes back";
    page->FollowLink("https://more");
    EXPECT_EQ(page->Address(), "https://more");
    root->SetActive(false);
    Frame(2);
    EXPECT_EQ(Engine::WebPage::Shown(), nullptr);
    root->SetActive(true);
    Frame(2);
    // The same object as before: hiding the menu must not destroy the page, or what was loaded
    // would be lost.
    EXPECT_EQ(Engine::WebPage::Shown(), page) << "it was only out of sight";
    view->OnBackButtonPressed();
    Frame(20);
    EXPECT_EQ(Engine::WebPage::Shown(), nullptr);
}

TEST_F(MenuTest, APageMadeNowStandsAmongTheShippedOnesUntilItIsLeft) {
    auto& folders = Global<Engine::Folders>();
    folders.KeepAllIn(folder / "phone");
    folders.SetReadOnlyData(folder.Path());
    // The list of shipped files holds an empty line and a name without a file; neither may spoil
    // the rest.
    Engine::Files::Write(folder / "html.txt", "styles/dark.css\n\nmissing.css\n");
    Engine::Files::MakeFolder(folder / "HTML/styles");
    Engine::Files::Write(folder / "HTML/styles/dark.css", "body {}");
    auto& page = root->Object().AddChild("Page").Add<WebView>();
    // Cuts off the scheme, as the file functions want a plain path.
    const auto fileOfPage = [&] { return page.Address().substr(std::string("file://").size()); };

    ASSERT_TRUE(page.LoadHtmlStringWithLocalHtmlResources("<p>One"));
    const std::string one = fileOfPage();
    EXPECT_EQ(Engine::Files::ReadText(one), "<p>One");
    EXPECT_EQ(ReadTextLocalHtmlResource("styles/dark.css"), "body {}");
    EXPECT_EQ(ReadTextLocalHtmlResource("missing.css"), std::nullopt);
    EXPECT_TRUE(one.starts_with(LocalHtmlPath()));

    ASSERT_TRUE(page.LoadHtmlStringWithLocalHtmlResources("<p>Two"));
    const std::string two = fileOfPage();
    // A new page removes the file of the one before, so they do not pile up.
    EXPECT_FALSE(Engine::Files::Exists(one));
    // A blank page does not count as leaving, unlike the real address below.
    page.LoadURL("about:blank");
    EXPECT_TRUE(Engine::Files::Exists(two)) << "it may come back";
    page.LoadURL("https://help");
    EXPECT_FALSE(Engine::Files::Exists(two));
    EXPECT_FALSE(page.LoadURL(""));
}

TEST_F(MenuTest, HelpPagesAreMadeOfTheirTexts) {
    Open(R"({"MENU": [], "HELP_FAQ": null, "HOWTO_SKY": null, "menuGlossary": null})");
    const auto count = [&](const char* page) {
        EXPECT_TRUE(view->OpenItem(page));
        Frame(20);
        return CreateHelpSections(page).front().items.size();
    };
    // Nine questions, each in two rows.
    EXPECT_EQ(count("HELP_FAQ"), 18u) << "each question alone, and again with its answer";
    Tap(Row(1).Position());
    // Rows 0 to 8 are the questions and 9 to 17 repeat them with answers, so the answer to
    // question 1 is in row 9 + 1 = 10.
    EXPECT_EQ(Heard(), "ScrollToRow(10) ");
    EXPECT_EQ(count("HOWTO_SKY"), 3u);
    EXPECT_EQ(count("menuGlossary"), 10u);
}

TEST_F(MenuTest, HelpSpeaksTheLanguage) {
    Global<Engine::Folders>().KeepAllIn(folder.Path());
    const std::pair<const char*, const char*> kTitles[] = {{"en", "Altitude"}, {"ru", "Высота"}, {"ja", "高度"}};
    for (const auto& [language, title] : kTitles) {
        Localization::SetActiveLanguage(language);
        EXPECT_EQ(Help::LoadGlossary().front().title, title);
    }
}

TEST_F(MenuTest, RenewedQuestionsComeFirstAndMustBeWhole) {
    Global<Engine::Folders>().KeepAllIn(folder.Path());
    const std::string faq = Engine::Files::Join(Global<Engine::Folders>().Persistent(), "faq");
    Engine::Files::MakeFolder(faq);
    Engine::Files::Write(faq + "/en_faq.strings", R"("Q" = "New?"; "A" = "Yes.";)");
    // The first entry lacks its question and the second is no object; both are left out and the
    // whole one remains.
    Engine::Files::Write(faq + "/faq.json", R"({"FAQ": [{"answer": "A"}, 5, {"question": "Q", "answer": "A"}]})");
    const std::vector<Help::Entry> entries = Help::LoadFAQ();
    ASSERT_EQ(entries.size(), 1u);
    EXPECT_EQ(entries[0].title + entries[0].text, "New?Yes.");
    Engine::Files::Write(faq + "/faq.json", "damaged");
    // With a damaged description the nine shipped questions return, although the renewed table is
    // still there.
    EXPECT_EQ(Help::LoadFAQ().size(), 9u);
}

// MENU is the page that a view shows first; the other two are empty and serve as places to go to.
constexpr const char* kPages = R"({"MENU": [{"name": null, "items": [{"type": "item", "text": "A"}]}],
    "One": [{"name": null, "items": []}], "Two": [{"name": null, "items": []}]})";

TEST_F(MenuTest, PagesSlideInAndBack) {
    NewMenuView& menu = Open(kPages);
    const NewMenuTab* first = menu.CurrentTab();
    EXPECT_TRUE(menu.OpenItem("One"));
    // Few enough frames to catch the slide halfway, with the first page already moving off to the
    // left.
    Frame(4);
    EXPECT_TRUE(menu.IsListAnimating());
    EXPECT_LT(first->Position().x, 0);
    menu.OnBackButtonPressed();
    EXPECT_EQ(menu.CurrentTab()->Name(), "One") << "not while they slide";
    Frame(20);
    EXPECT_FALSE(first->Object().IsActive());
    menu.OnBackButtonPressed();
    Frame(20);
    EXPECT_EQ(menu.CurrentTab(), first);
    EXPECT_EQ(first->Position().x, 0);
    // On the first page there is nothing to go back to, so the key closes the menu.
    menu.OnBackButtonPressed();
    Frame(20);
    EXPECT_TRUE(menu.IsClosed());
}

TEST_F(MenuTest, APageToSearchInBeginsWithAnEmptyField) {
    NewMenuView& menu = Open(kPages);
    EXPECT_FALSE(menu.CurrentTab()->editText);
    const NewMenuView::PageOptions options{.hasSearchField = true};
    menu.OpenItem("One", options);
    Frame(20);
    EditText& field = *menu.CurrentTab()->editText;
    const Control& content = *menu.CurrentTab()->content;
    // Heights grow upwards: the field's lower edge must not reach into the list.
    EXPECT_GE(field.Position().y - field.Size().y / 2, content.Position().y + content.Size().y / 2);
    field.SetText("sun");
    menu.OnBackButtonPressed();
    Frame(20);
    menu.OpenItem("One", options);
    // field is read after its page was left and opened again, which counts on the page being kept
    // and not made anew.
    EXPECT_EQ(field.GetText(), "");
}

TEST_F(MenuTest, APageBeginsAtItsTopWheneverItIsOpened) {
    NewMenuView& menu = Open(R"({"MENU": [], "HELP_FAQ": null})");
    const auto position = [&]() -> double {
        // Lets the page finish its slide before the position is read.
        Frame(20);
        return dynamic_cast<NewMenuList&>(*menu.CurrentTab()->content).ScrollPosition();
    };
    menu.OpenItem("HELP_FAQ");
    EXPECT_EQ(position(), 0);
    // Row 10 lies in the second half, among the answers.
    menu.ScrollToRow(10);
    Frame(60);
    EXPECT_GT(position(), 100) << "an answer";
    menu.OnBackButtonPressed();
    Frame(20);
    menu.OpenItem("HELP_FAQ");
    EXPECT_EQ(position(), 0) << "the questions";
}

TEST_F(MenuTest, SocialNetworksOpenAtTheAddressesOfTheSettings) {
    Global<Engine::Folders>().SetReadOnlyData(folder.Path());
    Engine::Files::Write(folder / "settings.json", R"({"mediumUrl": "https://m", "other": "https://o"})");
    std::vector<Button*> buttons;
    root->Object().Instantiate(
        [&](Engine::SceneObject& object) {
            auto& networks = object.Add<SocialNetworkControl>();
            // "MediumButton" leads to the setting "mediumUrl". The second has no address in the
            // settings, and the third must not open the entry that merely bears its own name.
            for (const char* name : {"MediumButton", "YouTubeButton", "other"}) {
                buttons.push_back(&object.AddChild(name).Add<Button>());
                networks.socialNetworks.push_back(buttons.back());
            }
        },
        "Networks");
    for (Button* button : buttons) button->OnButtonClick(*button);
    // Compared with the whole list of calls, so a link opened by another button would fail the
    // test.
    const std::deque<Engine::SimulatedDevice::Call> expected{{"SystemActions.OpenLink", {"https://m"}}};
    EXPECT_EQ(Global<Engine::SimulatedDevice>().Calls(), expected);
}

TEST_F(MenuTest, ATurnedScreenShowsTheTopOfTheList) {
    std::string rows = R"({"type": "item", "text": "A"})";
    // Makes 41 rows, more than fit, so that there is something to scroll.
    for (int i = 0; i < 40; ++i) rows += R"(, {"type": "item", "text": "B"})";
    OpenRows(rows);
    auto& list = dynamic_cast<NewMenuList&>(*view->CurrentTab()->content);
    list.ScrollToItem(0, 20, false);
    Frame(2);
    EXPECT_GT(list.ScrollPosition(), 100);
    controller.OrientationChanged();
    Frame();
    EXPECT_EQ(list.ScrollPosition(), 0);
}

TEST_F(MenuTest, TwoQuickTapsLeaveOnePage) {
    NewMenuView& menu = Open(kPages);
    menu.OpenItem("One");
    // The first slide is still under way when the second page is asked for.
    Frame(3);
    menu.OpenItem("Two");
    Frame(20);
    int shown = 0;
    // Counts the active pages among all below the menu; one that stays active behind the other
    // would make 2.
    for (const NewMenuTab* tab : menu.Object().GetAllBelow<NewMenuTab>()) shown += tab->Object().IsActive();
    EXPECT_EQ(shown, 1);
    EXPECT_EQ(menu.CurrentTab()->Position().x, 0);
}

TEST_F(MenuTest, AWrongDescriptionSaysWhere) {
    const std::pair<const char*, const char*> kCases[] = {
        {R"({"MENU": [{"name": "", "items": [{"type": "item", "text": "A"}, {"type": "Item"}]}]})",
         "NewMenuView.OpenItem: MENU, section 0, row 1: Unknown item type 'Item' in menu descriprion"},
        {R"({"MENU": [{"name": "", "items": []}, {"name": "", "items": [{"type": "link"}]}]})",
         "NewMenuView.OpenItem: MENU, section 1, row 0: \"link\" is missing"},
        {R"({"MENU": [{"items": []}]})",
         "NewMenuView.OpenItem: MENU, section 0, a section needs \"name\" and \"items\""},
        {R"({"MENU": [{"name": "", "items": [{"type": "slider", "name": "Nothing"}]}]})",
         "NewMenuView.OpenItem: There is no template at Settings/NothingItem"},
        {R"({"Other": []})", "NewMenuView.OpenItem: there is no page MENU"},
    };
    for (const auto& [text, error] : kCases) {
        // A fresh capture for each case, so its list holds the errors of this description alone,
        // and there must be exactly one.
        const LogCapture errors;
        // One wrong row is enough to keep the whole page from being shown.
        EXPECT_FALSE(Open(text).CurrentTab());
        EXPECT_EQ(errors.Errors(), std::vector<std::string>{error});
    }
}

TEST_F(MenuTest, ReadsValuesAsTheyAreMeant) {
    const Json row = RequireJson(R"({"a": "TRUE", "b": "yes", "c": 2.5, "d": null, "list": ["A", 3], "number": 5})");
    // The case of the letters does not matter, and a number other than 0 counts as true; "yes",
    // null and a missing key do not.
    EXPECT_TRUE(MenuUtils::GetBool(row, "a") && MenuUtils::GetBool(row, "c"));
    EXPECT_FALSE(MenuUtils::GetBool(row, "b") || MenuUtils::GetBool(row, "d") || MenuUtils::GetBool(row, "e"));
    // The 3 becomes an empty text and is not dropped, so the others keep their places.
    EXPECT_EQ(MenuUtils::GetStringArray(row, "list"), (std::vector<std::string>{"A", ""}));
    EXPECT_EQ(MenuUtils::GetString(row, "number"), "");
    // 0.5 * 255 = 127.5 is rounded up to 128, which is 80 in hexadecimal.
    EXPECT_EQ(ColorToHex({1, 0.5f, 0, 1}), "ff8000");
    const LinkItem link({.beforeLink = "See", .link = "this", .afterLink = "in %{RT_YEAR}"});
    // Blanks are put between the three parts, and the year is checked by its first digit, so the
    // test does not depend on the present one.
    EXPECT_TRUE(link.BuildText().starts_with("See <color=#000000>this</color> in 2")) << link.BuildText();
}

}  // namespace
}  // namespace Tovu::Interface::Menu
