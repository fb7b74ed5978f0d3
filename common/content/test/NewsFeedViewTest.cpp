/*
 * Drives the whole news view as a user would, with taps and frames, against a fake server that
 * holds three articles in its list and one reachable by id alone. SetUp hands the fake to the
 * shared NewsFeedProvider and keeps a plain pointer to it, so tests can change its answers or
 * delay them while the view is open. Pages slide, and many steps run 30 frames first so that the
 * next tap meets a page at rest. What leaves the app is read from the calls recorded by the
 * simulated device.
 */
#include "common/content/news/NewsFeedFormatter.h"
#include "common/content/pages/LinkVisibilityInfo.h"
#include "common/content/pages/NewsFeedView.h"
#include "common/content/test/FakeNews.h"
#include "common/foundation/startup/Dispatcher.h"
#include "common/foundation/texts/Localization.h"
#include "common/screens/test/ScreensFixture.h"
#include "engine/device/SimulatedDevice.h"
#include "engine/files/test/TemporaryFolder.h"

namespace Tovu::Interface::NewsFeed {
namespace {

using Engine::Global;
// Rows 0 to 2 are the articles "read", "new" and "last"; row 3 loads more. At the start "new" and
// "last" carry a dot.
class NewsFeedViewTest : public ScreensTest {
protected:
    void SetUp() override {
        ScreensTest::SetUp();
        // Comes before the provider and the view are set up, so what they store goes to the
        // temporary folder.
        Global<Engine::Folders>().KeepAllIn(data.Path());
        Dispatcher::Instance();
        auto loader = std::make_unique<FakeNews>();
        // Taken before the move below, after which the provider owns the loader.
        server = loader.get();
        server->first = {Article("read", "Old"), Article("new", "## Head\ntext\n\n- one\n- two\n\nend"),
                         Article("last", "[open](https://example.org/translate)", "3")};
        // Copied once, here. A test that wants another state later has to set it on server.
        server->isReachable = isReachable;
        server->others = {Article("late", "By its id", "")};
        NewsFeedProvider::Instance()->Init(std::move(loader));
        RegisterNewsFeedTemplates();
        view = Global<Engine::Templates>()
                   .Instantiate("Templates/Interface/NewsFeed/NewsFeedView", root->Object())
                   ->Get<NewsFeedView>();
        view->Open();
        // Lets the opening slide finish before a test begins.
        Frame(30);
    }
    // By the names of the rows with a dot.
    std::string Dots() const {
        std::string names;
        // Visits visible rows, so an article scrolled out of sight would be missing. Each name is
        // followed by a space, as in "new last ".
        view->list->UpdateVisibleItems([&](const Control& control, KineticList::ItemIndex) {
            const auto& row = dynamic_cast<const ListItem&>(control);
            if (row.Right() && row.Right()->Object().IsActive()) names += row.text->Text() + " ";
        });
        return names;
    }
    void TapRow(int index) {
        Tap(view->list->GetItem(0, index)->Position());
        Frame(30);
    }
    void TapText(int row) {
        const SpriteText& text = *dynamic_cast<InfoBlock&>(*view->detail->infoControl->GetItem(0, row)).text;
        // Position is the middle of the text, so this hits a point 10 inside its upper left
        // corner. For a text of 200x40 at 0, 0 that is -90, 10. A link at the beginning is met
        // however long the text is.
        Tap({text.Position().x - text.Size().x / 2 + 10, text.Position().y + text.Size().y / 2 - 10});
        Frame();
    }
    const std::string& Title() const { return view->detail->infoControl->titleControl->Text(); }

    bool isReachable = true;
    const Engine::TemporaryFolder data;
    FakeNews* server = nullptr;
    NewsFeedView* view = nullptr;
};

TEST_F(NewsFeedViewTest, ATapOpensAnArticleAndBackLeadsToTheList) {
    EXPECT_EQ(Dots(), "new last ");
    Tap(view->list->GetItem(0, 1)->Position());
    Frame(5);
    EXPECT_LT(view->listPage->Position().x, 0) << "the list slides out";
    EXPECT_GT(view->detailPage->Position().x, 0);
    // Choosing another article during the slide has no effect: the title is still "new" when the
    // pages have come to rest.
    view->list->OnSelectItem(server->first[2]);
    Frame(30);
    EXPECT_FALSE(view->listPage->Object().IsActive());
    EXPECT_EQ(view->detailPage->Position().x, 0);
    EXPECT_EQ(Title(), "new");

    view->OnBackButtonPressed();
    Frame(30);
    EXPECT_FALSE(view->IsItemOpened());
    EXPECT_EQ(Dots(), "last ");
    EXPECT_EQ(NewsFeedProvider::Instance()->NewItemCount(), 1);
    EXPECT_TRUE(view->bar->rightControl->Object().IsActive());
    // Marks everything as read, after which the button has nothing left to do and hides.
    Tap(view->bar->rightControl->Position());
    EXPECT_EQ(Dots(), "");
    EXPECT_FALSE(view->bar->rightControl->Object().IsActive());
    // With no article open, going back closes the view itself.
    view->OnBackButtonPressed();
    Frame(30);
    EXPECT_TRUE(view->IsClosed());
}

struct UnreachableNewsTest : NewsFeedViewTest {
    // The constructor runs before SetUp, which reads the flag. Setting it in the test body would
    // be too late for the first load.
    UnreachableNewsTest() { isReachable = false; }
};

TEST_F(UnreachableNewsTest, OpenedAgainItAsksAgain) {
    EXPECT_TRUE(view->errorMessage->Object().IsActive());
    view->Close();
    Frame(30);
    server->isReachable = true;
    // Opening again starts a new load, which clears the error left from the first try.
    view->Open();
    Frame(30);
    EXPECT_FALSE(view->errorMessage->Object().IsActive());
    EXPECT_FALSE(view->wheel->Object().IsActive());
    EXPECT_EQ(Dots(), "new last ");
}

TEST_F(NewsFeedViewTest, AnArticleOpensByItsId) {
    view->SetItemIdToOpen("new");
    Frame(30);
    EXPECT_EQ(Title(), "new");
    EXPECT_EQ(NewsFeedProvider::Instance()->NewItemCount(), 1) << "it counts as read";
    // One frame would be enough for the list page to become active if the article were opened
    // anew.
    view->SetItemIdToOpen("new");
    Frame();
    EXPECT_EQ(view->listPage->Object().IsActive(), false) << "it is there already";
    // Not in the list, so it is requested from the server by its id. Once it is open, the wanted
    // id is cleared.
    view->SetItemIdToOpen("late");
    Frame(60);
    EXPECT_EQ(server->asked.back(), "late");
    EXPECT_TRUE(view->IsItemOpened());
    EXPECT_EQ(Title(), "late");
    EXPECT_EQ(view->ItemIdToOpen(), "");
    // Nothing is found, so the view ends at the list and keeps the id as still wanted.
    view->SetItemIdToOpen("nowhere");
    Frame(60);
    EXPECT_FALSE(view->IsItemOpened());
    EXPECT_EQ(view->ItemIdToOpen(), "nowhere");
}

TEST_F(NewsFeedViewTest, AnArticleStaysNewWhenATapDoesNotOpenIt) {
    TapRow(1);
    view->OnBackButtonPressed();
    // Twelve frames are too few for the way back, so the article still counts as open and the tap
    // on row 2 is ignored. Its dot must stay too, since nobody has read it.
    Frame(12);
    ASSERT_TRUE(view->IsItemOpened()) << "the list still slides in";
    Tap(view->list->GetItem(0, 2)->Position());
    Frame(30);
    EXPECT_FALSE(view->IsItemOpened());
    EXPECT_EQ(Dots(), "last ");
}

TEST_F(NewsFeedViewTest, AnArticleThatComesLateReplacesNoneThatWasChosenMeanwhile) {
    // From now on the fake holds back its answer until the test calls single.
    server->isSlow = true;
    view->SetItemIdToOpen("late");
    // The user's own choice cancels the wait for "late". Its answer may neither replace "new" now
    // nor open once the list is back.
    TapRow(1);
    server->single();
    Frame(30);
    EXPECT_EQ(Title(), "new");
    view->OnBackButtonPressed();
    Frame(60);
    EXPECT_FALSE(view->IsItemOpened()) << "nobody waits for it any more";
}

TEST_F(NewsFeedViewTest, AnArticleThatComesAfterTheEndOpensNothing) {
    // Runs once with no answer at all and once with an answer that arrives while the view is
    // closed.
    for (const bool comes : {false, true}) {
        server->isSlow = true;
        view->SetItemIdToOpen("late");
        view->Close();
        Frame(30);
        if (comes) server->single();
        Frame(30);
        view->Open();
        Frame(60);
        EXPECT_FALSE(view->IsItemOpened()) << comes;
    }
    view->Close();
    Frame(30);
    // Close drops an id that was waiting, but one set afterwards is kept and opens with the view.
    view->SetItemIdToOpen("new");
    view->Open();
    Frame(60);
    EXPECT_EQ(Title(), "new") << "what is asked for before it opens";
}

TEST_F(NewsFeedViewTest, ATapOpensItsArticleAlsoWhileOthersArrive) {
    Press(view->list->GetItem(0, 1)->Position());
    // The list is loaded anew between press and lift, and the lift still has to open the article
    // that was under the finger.
    News().Load();
    Frame(2);
    Lift();
    Frame(30);
    EXPECT_EQ(Title(), "new");
}

TEST_F(NewsFeedViewTest, TheLastRowLoadsMore) {
    server->isReachable = false;
    // A failed load does not show the error message while there are articles to look at.
    NewsFeedProvider::Instance()->Load();
    EXPECT_FALSE(view->errorMessage->Object().IsActive()) << "what is there stays";
    // Row 3 lies below the three articles. Its tap asks for what comes after them, and the wheel
    // takes the place of the icon.
    TapRow(3);
    EXPECT_EQ(server->asked.back(), "after 3");
    const auto& row = dynamic_cast<ListItem&>(*view->list->GetItem(0, 3));
    EXPECT_TRUE(row.Left()->Object().Find("WaitWheel")->IsActive());
    EXPECT_FALSE(row.Left()->Object().Find("Icon")->IsActive());
}

TEST_F(NewsFeedViewTest, BlocksKeepTheirDistances) {
    TapRow(1);
    NewsFeedDetailInfo& info = *view->detail->infoControl;
    // The space above each block of "new", in order: the heading, "text", "one", "two" and "end".
    // They begin at row 2, so i = 3 is row 5, "two", with the distance between list entries.
    const float spaces[] = {info.spaceBeforeH2, info.spaceBetweenHeaderAndText, info.spaceAroundList, info.spaceInList,
                            info.spaceAroundList};
    for (int i = 0; i < 5; ++i) {
        const auto* row = dynamic_cast<InfoBlock*>(info.GetItem(0, i + 2));
        ASSERT_TRUE(row) << i;
        EXPECT_EQ(row->text->borderMax.y, spaces[i]) << i;
    }
}

TEST_F(NewsFeedViewTest, ALinkWithTheWordTranslateOpens) {
    TapRow(2);
    // The word in the address must not be taken for a wish to see the original: the link goes to
    // the system, and the article stays open.
    TapText(2);
    const auto& calls = Global<Engine::SimulatedDevice>().Calls();
    ASSERT_FALSE(calls.empty());
    EXPECT_EQ(calls.back(),
              (Engine::SimulatedDevice::Call{"SystemActions.OpenLink", {"https://example.org/translate"}}));
    EXPECT_EQ(Title(), "last");
    view->Close();
    Frame(30);
    view->Open();
    Frame(30);
    EXPECT_FALSE(view->IsItemOpened()) << "it begins with the list again";
}

TEST_F(NewsFeedViewTest, ButtonsOpenWhatTheServerSaysAndShareTheArticle) {
    // A reference into the fake's own article, which the view shows as well, so changes made
    // before the tap appear when it opens.
    Service::NewsFeed::NewsFeedItem& item = *server->first[1];
    for (const char* name : {"one", "two", "three"}) {
        item.Actions.push_back({.Title = name, .Url = std::string("https://example.org/") + name});
    }
    item.ShareURL = "https://example.org/new";
    item.Tags = {"Moon", "eclipse"};
    TapRow(1);
    const auto& buttons = view->detail->infoControl->buttons;
    EXPECT_EQ(GetChildRecursively<SpriteText>(*buttons[1], "Text")->Text(), "two");
    Tap(buttons[1]->Position());
    Frame(30);  // until one is back
    Tap(view->detailBar->rightControl->Position());
    Frame(2);
    using Call = Engine::SimulatedDevice::Call;
    const auto& calls = Global<Engine::SimulatedDevice>().Calls();
    EXPECT_TRUE(std::ranges::count(calls, Call{"SystemActions.OpenLink", {"https://example.org/two"}}));
    // Found by name, as the link opened before is among the recorded calls too.
    const auto shared = std::ranges::find(calls, "ShareSheet.Open", &Call::name);
    ASSERT_NE(shared, calls.end());
    EXPECT_TRUE(shared->arguments.at(1).ends_with(" #Moon #eclipse https://example.org/new")) << shared->arguments[1];

    view->OnBackButtonPressed();
    Frame(30);
    // This article has no actions and no address to share. The buttons are reused from one article
    // to the next, so those of "new" have to be hidden again.
    TapRow(0);
    EXPECT_FALSE(buttons[0]->Object().IsActive());
    EXPECT_FALSE(view->detailBar->rightControl->Object().IsActive());
}

TEST_F(NewsFeedViewTest, AHostNamesSourcesInItsOwnWay) {
    auto& info = *view->detail->infoControl;
    // Set before the article opens, because the texts and buttons are filled from these functions
    // then.
    info.customizer.FormatCopyright = [](const NewsFeedItem& item) { return "Owed to " + item.Name; };
    info.customizer.Links = [](const NewsFeedItem&) {
        return std::vector<NewsFeedAction>{{.Title = "Source", .Url = "https://example.org/source"}};
    };
    TapRow(1);
    const auto texts = info.Object().GetAllBelow<SpriteText>();
    EXPECT_TRUE(std::ranges::count(texts, "Owed to new", [](const auto* text) { return text->Text(); }));
    // One link was supplied, so the second button stays hidden.
    EXPECT_FALSE(info.buttons[1]->Object().IsActive());
    Tap(info.buttons[0]->Position());
    const auto& calls = Global<Engine::SimulatedDevice>().Calls();
    EXPECT_TRUE(std::ranges::count(
        calls, Engine::SimulatedDevice::Call{"SystemActions.OpenLink", {"https://example.org/source"}}));
}

TEST_F(NewsFeedViewTest, TheOriginalComesWhenSomebodyAsksForIt) {
    Localization::SetActiveLanguage("de");
    // Marks the German text as translated by machine. A tap on row 2 then asks for the original.
    server->first[1]->AutoLocalization["de"] = true;
    TapRow(1);
    TapText(2);
    EXPECT_EQ(Title(), "new") << "until it is here";
    ASSERT_TRUE(server->originals);
    // Delivers the original that the fake has held back; until then the translated article stays
    // on show.
    server->originals();
    Frame(2);
    EXPECT_EQ(Title(), "Original");
    Frame(30);  // a double tap would ask once
    // Goes back to the translation at once, with no further answer from the server.
    TapText(2);
    EXPECT_EQ(Title(), "new");
}

TEST_F(NewsFeedViewTest, ThePictureClosesAsTheTextRises) {
    // Long enough to scroll by 300, where the picture is fully closed.
    server->first[1]->Description = std::string(5000, 'x');
    TapRow(1);
    NewsFeedDetailInfo& info = *view->detail->infoControl;
    EXPECT_EQ(info.FakeOffset(), 0);
    info.ScrollToPos(50, false, false);
    Frame();
    const float half = info.FakeOffset();
    EXPECT_GT(half, 0.3f);
    EXPECT_LT(half, 0.7f);
    // The picture follows the same value as the text, so the two cannot drift apart: 0 is open,
    // about half is reached at 50, and it ends at 1.
    EXPECT_EQ(view->detail->pictureControl->modeProgress, half);
    info.ScrollToPos(300, false, false);
    Frame();
    EXPECT_EQ(info.FakeOffset(), 1);
    EXPECT_FALSE(info.backgrounds->mid->Object().IsActive());
}

TEST_F(NewsFeedViewTest, LinksTellWhereTheyLead) {
    Service::NewsFeed::NewsFeedFormatter::SetSelfScheme("");
    const struct {
        const char* url;
        std::vector<std::string> relations;
        LinkType type;
        const char* title;
        bool visible;
    } cases[] = {
        {"lumivex2://sun", {"related"}, LinkType::Lumivex2, "In the sky", true},
        {"orbivex2edu://mars", {"related"}, LinkType::Orbivex2, "In space", true},
        {"https://play.google.com/x", {"related"}, LinkType::Store, "Install", true},
        {"https://apps.apple.com/x", {"related"}, LinkType::Store, "Install", false},
        {"https://example.org", {"author"}, LinkType::Copyright, "Source", false},
        {"https://example.org", {"related"}, LinkType::External, "Web page", true},
    };
    for (const auto& c : cases) {
        LinkVisibilityInfo info({.Title = "Own", .Url = c.url, .Relations = c.relations});
        EXPECT_EQ(info.type, c.type) << c.url;
        EXPECT_EQ(info.Title(), c.title);
        EXPECT_EQ(info.visible, c.visible) << c.url;
        // Read when Title is called, so it may be set after construction; the link's own title
        // then replaces the one chosen by type.
        info.useSecondaryTitle = true;
        EXPECT_EQ(info.Title(), "Own");
    }
}

}  // namespace
}  // namespace Tovu::Interface::NewsFeed
