/*
 * Drives a search view with a made-up provider of planets and moons, and checks what it shows,
 * where a tap leads and how its pages slide. A test taps, types or calls the view, lets frames
 * pass and then reads the current page. After a few frames it looks into the middle of a slide,
 * after 30 the slide is over. Names of chosen items gather in the provider's string.
 */
#include "common/screens/search/SearchView.h"

#include "common/foundation/startup/Dispatcher.h"
#include "common/screens/menus/MenuTemplates.h"
#include "common/screens/search/SearchTemplates.h"
#include "common/screens/test/ScreensFixture.h"

namespace Tovu::Interface::Search {
namespace {

struct Planets : SearchTab {
    Planets() : SearchTab("Planets", true) {}
    std::vector<std::string> SortingTypes() const override { return {"Name", "Size"}; }
    // Mode 0 gives Jupiter, Mars, Venus and mode 1 gives Mars, Venus, Jupiter, so the first row
    // tells which order is in use. Each load makes new items; children hung on an old item do not
    // pass to its successor.
    bool LoadImpl() override {
        std::vector<std::string> names{"Jupiter", "Mars", "Venus"};
        if (currentSortingMode == 1) names = {"Mars", "Venus", "Jupiter"};
        SearchSection& section = AddSection();
        for (const std::string& name : names) {
            auto item = std::make_shared<SearchItem>();
            item->displayName = name;
            item->isAccessible = name != "Venus";
            section.items.push_back(item);
        }
        return true;
    }
};

struct Provider : SearchProvider {
    std::string chosen;
    std::string redName;
    std::shared_ptr<SearchTab> moons = std::make_shared<SearchTab>("Moons", false);

    Provider() {
        tabs = {std::make_shared<Planets>(), std::make_shared<SearchTab>("Stars", true)};
        // The tab has to be loaded first, or there would be no Item(0, 0) to give children to.
        tabs[0]->Load();
        moons->AddSection().items = {std::make_shared<SearchItem>()};
        tabs[0]->Item(0, 0)->children = moons;  // not selectable: a tap on Jupiter leads there
    }
    std::vector<SearchItemPtr> FilterItems(const std::string& text) override {
        auto item = std::make_shared<SearchItem>();
        item->displayName = "found " + text;
        item->isAccessible = true;
        item->children = moons;
        return {item};
    }
    // The names are strung together, so a second choice of Mars shows as "MarsMars" and an ignored
    // tap leaves no trace.
    void SelectItem(const SearchItemPtr& item) override { chosen += item->displayName; }
    SearchColorTags GetColorTags(const SearchItem& item, const SearchTab&) const override {
        return {.title = item.displayName == redName ? "Accent" : ""};
    }
    // Mars alone gets an icon, made anew below the row with each call. A row that goes on to show
    // another planet must lose it again.
    Control* GetCustomIcon(const SearchItem& item, Engine::SceneObject& row) const override {
        if (item.displayName != "Mars") return nullptr;
        return row.Instantiate([](Engine::SceneObject& icon) { icon.Add<Control>(); }, "Icon").Get<Control>();
    }
};

class SearchViewTest : public ScreensTest {
protected:
    void SetUp() override {
        ScreensTest::SetUp();
        Dispatcher::Instance();
        // The templates have to be known before a view is made from them, and the provider is set
        // before the view opens. The 30 frames let the opening finish.
        Menu::RegisterMenuTemplates();
        RegisterSearchTemplates();
        view = root->Object().Instantiate(MakeSearchView({"star", "moon"}), "Search").Get<SearchView>();
        view->SetSearchProvider(provider);
        view->Open();
        Frame(30);
    }
    // Of the current page.
    ListItem& Row(int index) const { return dynamic_cast<ListItem&>(*view->currentPage->list->GetItem(0, index)); }
    // Reports a change without putting the text into the field itself. A test that reads the field
    // back has to call SetText() as well.
    void Type(const std::string& text) const {
        view->currentPage->editText->OnTextChanged(*view->currentPage->editText, text);
        Frame(2);
    }
    const std::string& Title() const { return view->currentPage->Tab()->title; }

    std::shared_ptr<Provider> provider = std::make_shared<Provider>();
    SearchView* view = nullptr;
};

TEST_F(SearchViewTest, TypingShowsResultsAndAnEmptyFieldWhatWasThere) {
    provider->tabs[0]->currentSortingMode = 1;
    provider->tabs[0]->Reset();
    Frame(2);
    EXPECT_EQ(Row(0).text->Text(), "Mars");
    EXPECT_TRUE(view->tabBar->Object().IsActive());
    Type("a");
    // Showing results sets the mode to 0, while the old mode, 1, has to come back later. This
    // second letter must not take the 0 for the mode to return to, or the rows would begin with
    // Jupiter in the end.
    Type("ab");
    EXPECT_EQ(Row(0).text->Text(), "found ab");
    EXPECT_FALSE(view->tabBar->Object().IsActive() || view->currentPage->sortView->Object().IsActive());
    EXPECT_EQ(provider->tabs[0]->currentSortingMode, 0);
    Type("");
    EXPECT_EQ(Row(0).text->Text(), "Mars") << "in the order in which it was left";
    EXPECT_TRUE(view->tabBar->Object().IsActive() && view->currentPage->sortView->Object().IsActive());
}

TEST_F(SearchViewTest, ASingleTabNeedsNoBar) {
    provider->tabs.pop_back();
    auto& other = *root->Object().Instantiate(MakeSearchView({"star"}), "Other").Get<SearchView>();
    other.SetSearchProvider(provider);
    other.Open();
    Frame(30);
    EXPECT_FALSE(other.tabBar->Object().IsActive());
    EXPECT_EQ(other.currentPage->list->maxInset, 0) << "the list has its room";
}

TEST_F(SearchViewTest, AGroupSlidesInAndBack) {
    Tap(Row(0).Position());
    // Three frames in, both pages are under way: the new one is already currentPage and still
    // stands to the right, the old one has become nextPage and moves out to the left.
    Frame(3);
    EXPECT_TRUE(view->IsSwitchingTabs());
    EXPECT_EQ(Title(), "Moons");
    EXPECT_GT(view->currentPage->Position().x, 0);
    EXPECT_LT(view->nextPage->Position().x, 0);
    Frame(30);
    EXPECT_EQ(view->currentPage->Position().x, 0);
    EXPECT_FALSE(view->nextPage->Object().IsActive());
    view->OnBackButtonPressed();
    Frame(3);
    EXPECT_LT(view->currentPage->Position().x, 0) << "the other way";
    view->OnBackButtonPressed();
    // With the 3 frames above this makes 30 since the first press, enough for the whole slide.
    Frame(27);
    EXPECT_EQ(Title(), "Planets");
    EXPECT_TRUE(view->IsOpened()) << "a second press comes too early for the panel";
    view->OnBackButtonPressed();
    Frame(30);
    EXPECT_TRUE(view->IsClosed());
}

TEST_F(SearchViewTest, AGroupOpensAtItsBeginning) {
    SearchSection& moons = provider->moons->AddSection();
    for (int i = 0; i < 40; ++i) moons.items.push_back(std::make_shared<SearchItem>());
    const auto open = [this] {
        Tap(Row(0).Position());
        Frame(30);
    };
    open();
    // Goes so far down that the first row leaves the list. The next opening must not take over
    // this position.
    view->currentPage->list->ScrollToItem(1, 20, false);
    Frame(2);
    EXPECT_FALSE(view->currentPage->list->GetItem(0, 0));
    view->OnBackButtonPressed();
    Frame(30);
    open();
    EXPECT_TRUE(view->currentPage->list->GetItem(0, 0));
}

TEST_F(SearchViewTest, AGroupAsksAgainForWhatWasOutOfReach) {
    struct Far : SearchTab {
        int questions = 0;
        Far() : SearchTab("Far", false) {}
        bool LoadImpl() override {
            if (++questions == 1) return false;
            AddSection().items = {std::make_shared<SearchItem>()};
            return true;
        }
    };
    const auto far = std::make_shared<Far>();
    provider->tabs[0]->Item(0, 0)->children = far;
    // The first opening meets the refusal, the second asks again and succeeds, the third uses what
    // is loaded: three openings, two questions.
    for (const bool isThere : {false, true, true}) {
        Tap(Row(0).Position());
        Frame(30);
        EXPECT_EQ(view->currentPage->list->GetItem(0, 0) != nullptr, isThere);
        view->OnBackButtonPressed();
        Frame(30);
    }
    EXPECT_EQ(far->questions, 2);
}

TEST_F(SearchViewTest, BackFromAResultLeadsToTheResults) {
    view->currentPage->editText->SetText("jup");
    Type("jup");
    Tap(Row(0).Position());
    Frame(30);
    EXPECT_EQ(Title(), "Moons");
    view->OnBackButtonPressed();
    Frame(30);
    EXPECT_EQ(Row(0).text->Text(), "found jup");
    EXPECT_EQ(view->currentPage->editText->GetText(), "jup");
    Tap(view->currentPage->editBar->leftControl->Position());
    EXPECT_EQ(Title(), "Planets") << "the first tap only clears the text";
}

TEST_F(SearchViewTest, TapsWaitUntilThePageStandsStill) {
    Tap(Row(1).Position());
    Tap(Row(2).Position());
    EXPECT_EQ(provider->chosen, "Mars") << "Venus is out of reach";
    view->OpenTab(provider->moons, true);
    view->OpenTab(provider->tabs[0], false);
    Frame(2);
    // Calls the handler directly, so it does not matter where the sliding row stands.
    Row(1).OnButtonClick(Row(1));
    EXPECT_EQ(provider->chosen, "Mars");
    Frame(30);
    Row(1).OnButtonClick(Row(1));
    EXPECT_EQ(provider->chosen, "MarsMars");
}

TEST_F(SearchViewTest, TabsAreChosenInTheirBar) {
    // The boxes count from 0, so this one belongs to the second tab, Stars.
    Tap(view->tabBar->Object().Find("Safe area/Tabs/Check Box 1")->Get<Control>()->Position());
    EXPECT_EQ(Title(), "Stars");
    EXPECT_EQ(view->tabBar->Selected, "Check Box 1");
}

TEST_F(SearchViewTest, ARowThatIsUsedAgainKeepsNothing) {
    provider->redName = "Mars";
    view->ResetContent();
    Frame(2);
    EXPECT_EQ(Row(1).text->colorTag, "Accent");
    const std::string plain = Row(0).text->colorTag;
    std::vector<const ListItem*> rows{&Row(0), &Row(1), &Row(2)};
    provider->redName = "Jupiter";
    for (int i = 0; i < 3; ++i) {
        // Modes 0, 1, 0 take Jupiter from row 0 to row 2 and back, and Mars from row 1 to row 0
        // and back. Colour and icon have to leave the rows they were on.
        provider->tabs[0]->currentSortingMode = i % 2;
        provider->tabs[0]->Reset();
        Frame(2);
        for (int row = 0; row < 3; ++row) {
            const std::string& name = Row(row).text->Text();
            EXPECT_EQ(Row(row).text->colorTag, name == "Jupiter" ? "Accent" : plain);
            EXPECT_EQ(Row(row).Left() != nullptr, name == "Mars");
            EXPECT_NE(std::ranges::find(rows, &Row(row)), rows.end()) << "no row is made anew";
        }
    }
}

}  // namespace
}  // namespace Tovu::Interface::Search
