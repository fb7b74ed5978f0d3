/*
 * Plays the news feed from a scripted server's answers to the list a user sees, and then the links
 * and buttons of its articles. A test sets the answer, starts the provider, turns frames until a
 * load reports its end and compares the list as one line of short names. The answer has to be set
 * before the load that should see it. Restart begins another run, in which files written by
 * earlier runs still count, so the order of starts decides what is new and what can show without a
 * server.
 */
#include "common/content/media/CachePath.h"
#include "common/content/news/NewsFeedFormatter.h"
#include "common/content/news/NewsFeedLoaderGraphQL.h"
#include "common/content/news/NewsFeedProvider.h"
#include "common/content/test/ContentFixture.h"
#include "common/foundation/basics/Json.h"
#include "common/foundation/texts/Localization.h"
#include "common/services/links/AppIds.h"
#include "engine/files/test/Kill.h"

namespace Tovu::Service::NewsFeed {
namespace {

using Engine::Global;
using Trouble = Engine::StandInServer::Trouble;

class NewsTest : public ContentTest {
protected:
    // The article "news_2026_<name>_1".
    static Json Node(const std::string& name) {
        // ShortID() takes the name out of this identifier again: "news_2026_a_1" gives "a", which
        // is what List() shows. The "ü" in the title lets a test see how letters beyond ASCII are
        // stored.
        return {{"id", "news_2026_" + name + "_1"},
                {"date", "2026-12-20T18:30:00Z"},
                {"content", {{"title", name + " über uns"}, {"text", "# Look up"}, {"auto", true}}},
                {"image", {{"id", "7"}, {"content", {{"sourceUrl", "https://m/"}, {"copyrights", Json::array()}}}}}};
    }
    // Replaces the whole feed on the server, which hands it out in pages of the given size. The
    // edges carry no cursor here. With the default of 20 each feed in these tests fits on one
    // page.
    void SetNews(const Texts& names, int pageSize = 20) {
        Json edges = Json::array();
        for (const std::string& name : names) edges.push_back({{"node", Node(name)}});
        server_.SetAnswer("newsFeed", {{"newsFeed", {{"edges", edges}}}});
        server_.SetPageSize(static_cast<std::size_t>(pageSize));
    }
    static NewsFeedProvider& News() { return *NewsFeedProvider::Instance(); }
    // Turns frames until the next load has ended, and says how.
    bool WaitForLoad() {
        // The subscription is a member because the lambda returns long before the load ends. Each
        // wait replaces the subscription of the one before.
        return Answer<bool>([&](auto done) { loaded_ = News().OnItemsLoaded.Subscribe(done); });
    }
    // False means that the load failed and nothing stored could stand in for it. With a stored
    // page it is true even when the server answers with errors.
    bool Start() {
        News().Init(content_);
        return WaitForLoad();
    }
    // The entry that stands for further pages is recognized by its pointer and written as "...". A
    // blank follows each entry, so expected lists end with one: "a b ... ".
    static std::string List() {
        std::string names;
        for (const auto& item : News().Items()) {
            names += (item == News().FindMoreNews() ? "..." : item->ShortID()) + " ";
        }
        return names;
    }

    Engine::Subscription loaded_;
};

TEST_F(NewsTest, AnArticleNeedsADateAndACompletePicture) {
    // Each call changes a fresh article, so a case lacks just the one thing that it removes.
    const auto edge = [](auto change) {
        Json node = Node("aurora");
        change(node);
        return Json{{"cursor", "5"}, {"node", node}};
    };
    const NewsFeedItem item = NewsFeedItem::Parse(edge([](Json& node) {
        node["copyright"] = {{"author", "A. Person"}};
        node["skyObjects"] = {{{"__typename", "Star"}, {"id", "12"}}};
        node["actions"] = {{{"id", "1"}, {"title", "See"}, {"iconName", "star"}, {"url", "self://moon"}}};
    }));
    EXPECT_EQ(item.ShortID(), "aurora");
    EXPECT_EQ(item.Name, "aurora über uns");
    EXPECT_EQ(item.SkyObjects, (std::vector<SkyObjectId>{{"Star", "12"}}));
    EXPECT_EQ(item.Actions.at(0).Url, "self://moon");
    EXPECT_EQ(item.Links.at(0).Title, "A. Person");
    EXPECT_TRUE(item.Tags.empty() && item.CalendarEvents.empty());
    // The article is marked as translated by a machine, yet in English it still counts as an
    // original. The two questions are separate.
    EXPECT_TRUE(NewsFeedFormatter::IsAutoTranslated(item));
    EXPECT_FALSE(NewsFeedFormatter::IsTranslated(item)) << "news are written in English";

    EXPECT_THROW(NewsFeedItem::Parse(edge([](Json& node) { node.erase("date"); })), std::runtime_error);
    EXPECT_THROW(NewsFeedItem::Parse(edge([](Json& node) { node["image"].erase("id"); })), std::runtime_error);
    EXPECT_THROW(NewsFeedItem::Parse(edge([](Json& node) { node["image"].erase("content"); })), std::runtime_error);
    EXPECT_THROW(NewsFeedItem::Parse(edge([](Json& node) { node["image"]["content"].erase("copyrights"); })),
                 std::runtime_error);

    // The short form is the third part between underscores, and what follows it is dropped. With
    // fewer than three parts the identifier stays whole: "a_b" remains "a_b".
    const std::pair<const char*, const char*> ids[] = {{"", ""}, {"a_b", "a_b"}, {"a_b_c", "c"}, {"a_b_c_d", "c"}};
    for (const auto& [id, shortId] : ids) {
        NewsFeedItem article;
        article.ID = id;
        EXPECT_EQ(article.ShortID(), shortId);
    }
}

// Three articles in pages of two: the first page ends with the entry for more, and the second
// brings "c" and removes that entry.
TEST_F(NewsTest, PagesFollowUntilTheLast) {
    SetNews({"a", "b", "c"}, 2);
    EXPECT_TRUE(Start());
    EXPECT_EQ(List(), "a b ... ");
    // Index 1 is "b", the last real article, as the entry for more stands at index 2. Its cursor
    // asks for what follows it.
    News().RefreshItems(News().Items()[1]->Cursor);
    EXPECT_TRUE(WaitForLoad());
    EXPECT_EQ(List(), "a b c ");
    EXPECT_EQ(News().NewItemCount(), 0);  // whoever comes for the first time has missed nothing
}

TEST_F(NewsTest, OlderPagesFollowAlsoWhenNewArticlesHaveCome) {
    SetNews({"b", "c", "d", "e"}, 2);
    EXPECT_TRUE(Start());
    SetNews({"a", "b", "c", "d", "e"}, 2);
    // The first page is now "a b". Since "b" is known already, only "a" is added, and it goes
    // behind the articles that are there: "b c a".
    News().Load();
    EXPECT_TRUE(WaitForLoad());
    EXPECT_EQ(List(), "b c a ... ");
    // With two articles a page, two rounds are enough to reach "e". Articles that come again on
    // the way must not appear twice.
    for (int i = 0; i < 2; ++i) {
        News().RefreshItems(News().EndCursor());
        EXPECT_TRUE(WaitForLoad());
    }
    EXPECT_EQ(List(), "b c a d e ");
}

// Three rounds from the same list: the first brings "c d", the second is cut off, the third brings
// "e". After the failure both the articles and the entry for more must still be there, or nobody
// could ask again.
TEST_F(NewsTest, OlderPagesGoOnBehindOneThatDidNotCome) {
    SetNews({"a", "b", "c", "d", "e"}, 2);
    EXPECT_TRUE(Start());
    for (const auto& [trouble, list] :
         {std::pair(Trouble::None, "a b c d ... "), std::pair(Trouble::CutOff, "a b c d ... "),
          std::pair(Trouble::None, "a b c d e ")}) {
        server_.SetTrouble(trouble, "newsFeed");
        News().RefreshItems(News().EndCursor());
        // Even the round that is cut off ends with true, unlike a first start that has nothing to
        // show.
        EXPECT_TRUE(WaitForLoad());
        EXPECT_EQ(List(), list);
    }
}

TEST_F(NewsTest, WhatCameSinceTheLastStartIsNewUntilItIsRead) {
    SetNews({"a", "b"});
    // This run only makes "a" and "b" known. Without it "c" would not count as new below, because
    // a first start reports nothing as new.
    EXPECT_TRUE(Start());
    SetNews({"c", "a", "b"});
    Restart();
    EXPECT_TRUE(Start());
    EXPECT_EQ(News().NewItemCount(), 1);
    EXPECT_TRUE(News().IsAnyUnseen());
    ASSERT_EQ(News().NewItems().size(), 1u);
    // No real count is -1, so the 0 expected below can only have come through the event.
    int count = -1;
    const auto token = News().OnNewItemsCountChanged.Subscribe([&](int value) { count = value; });
    News().MarkAsSeen(*News().NewItems()[0]);
    EXPECT_FALSE(News().IsAnyUnseen());
    // A loader of its own reads what is stored and not what the provider remembers. The three are
    // "a", "b" and "c".
    EXPECT_EQ(NewsFeedLoaderGraphQL(content_).LoadSeenItemIDs().size(), 3u) << "and it is remembered";
    News().MarkAllAsSeen();
    // Seen and read are different states: "c" has been seen by now but is still among the new
    // items. Reading it brings the count to 0.
    News().MarkAsRead(*News().NewItems()[0]);
    EXPECT_EQ(count, 0);
    // Both states have to outlive the run, so the next start finds neither new nor unseen
    // articles.
    Restart();
    EXPECT_TRUE(Start());
    EXPECT_EQ(News().NewItemCount(), 0);
    EXPECT_FALSE(News().IsAnyUnseen());
}

TEST_F(NewsTest, WithoutAServerTheLastPageShows) {
    SetNews({"a", "b"});
    server_.SetTrouble(Trouble::CutOff, "newsFeed");
    // Nothing is stored yet, so the start fails. The load still counts as finished, and a later
    // Load() can succeed.
    EXPECT_FALSE(Start());
    EXPECT_TRUE(News().IsLoadFinished());
    server_.SetTrouble(Trouble::None, "newsFeed");
    News().Load();
    EXPECT_TRUE(WaitForLoad());

    // One JSON string, in nothing but ASCII.
    const std::string file = Engine::Files::Read(NewsFeedLoaderGraphQL::FilePath("en")).value_or("");
    const Json text = RequireJson(file);
    ASSERT_TRUE(text.is_string());
    // The file holds JSON within JSON: the outer value is a string, and its content has to be
    // parsed once more to get the feed.
    EXPECT_TRUE(RequireJson(text.get<std::string>()).contains("edges"));
    // The file has one backslash here, so only the outer string escapes the "ü". If the inner text
    // escaped it as well, there would be two and this search would find nothing.
    EXPECT_NE(file.find("a \\u00fcber uns"), std::string::npos);
    // The picture is stored along with the feed, under the identifier of its article and not under
    // its own "7".
    EXPECT_TRUE(Engine::Files::Exists(CachePath("Gallery", "news_2026_a_1")));

    // A feed that is null and an answer with errors lead to the same result: the stored page
    // shows, and the start counts as a success. Each case needs a restart, or the list could still
    // be the one in memory.
    server_.SetAnswer("newsFeed", {{"newsFeed", nullptr}});
    Restart();
    EXPECT_TRUE(Start());
    EXPECT_EQ(List(), "a b ");
    server_.SetTrouble(Trouble::Errors, "newsFeed");
    Restart();
    EXPECT_TRUE(Start());
    EXPECT_EQ(List(), "a b ");
}

TEST_F(NewsTest, WithoutAServerTheFirstPageShowsAlsoWhenMoreWereThere) {
    SetNews({"a", "b", "c"}, 2);
    EXPECT_TRUE(Start());
    News().RefreshItems(News().Items()[1]->Cursor);
    EXPECT_TRUE(WaitForLoad());
    server_.SetTrouble(Trouble::Errors, "newsFeed");
    Restart();
    EXPECT_TRUE(Start());
    // "c" had come with the second page, but a start without a server shows the first page alone.
    // The entry for more stays, so the rest can still be asked for.
    EXPECT_EQ(List(), "a b ... ");
}

TEST_F(NewsTest, TheyComeAsSoonAsTheNetworkIsBack) {
    Phone().answers.network = Engine::Reachability::None;
    SetOptions(Json::object());
    SetNews({"a", "b"});
    server_.SetTrouble(Trouble::CutOff);
    EXPECT_FALSE(Start());
    server_.SetTrouble(Trouble::None);
    Phone().answers.network = Engine::Reachability::Carrier;
    // Nobody calls Load() here: the change from no network to a mobile one has to start the load
    // by itself.
    EXPECT_TRUE(WaitForLoad());
    EXPECT_EQ(List(), "a b ");
}

TEST_F(NewsTest, EachHourBringsWhatIsNew) {
    Phone().answers.network = Engine::Reachability::None;  // so that nothing but the hour brings them
    SetOptions(Json::object());
    SetNews({"a", "b"});
    EXPECT_TRUE(Start());
    SetNews({"c", "a", "b"});
    auto& clock = Global<Engine::Clock>();
    // Moving the clock by one hour is the only cause for the second load, since the network stays
    // away and Load() is not called.
    clock.SetUtc(clock.Utc() + std::chrono::hours(1));
    EXPECT_TRUE(WaitForLoad());
    // The server has "c" in front, but a new article goes behind those already listed.
    EXPECT_EQ(List(), "a b c ");
    ASSERT_EQ(News().NewItems().size(), 1u);
    EXPECT_EQ(News().NewItems()[0]->ShortID(), "c");
}

// Whatever a server says, the list stays usable.
TEST_F(NewsTest, LiesDoNoHarm) {
    SetNews({"a", "b"});
    EXPECT_TRUE(Start());
    server_.SetTrouble(Trouble::Lying, "newsFeed");
    for (std::size_t i = 0; i < Engine::StandInServer::Lies(); ++i) {
        News().Load();
        // The result does not matter, as a wrong answer may end a load either way. What counts is
        // that the list stays as it was after each of them.
        WaitForLoad();
        EXPECT_EQ(List(), "a b ");
    }
}

TEST_F(NewsTest, AKilledApplicationLeavesAWholeFeed) {
    // Each answer differs from the one before in its identifiers and its number of edges: the
    // first has two edges named "1x", the fourth five named "4x", the fifth one named "5x". A file
    // mixed from two answers would therefore show.
    server_.SetAnswer("newsFeed", [count = 0](const Json&) mutable {
        Json edges = Json::array();
        for (int i = ++count % 5; i >= 0; --i) edges.push_back({{"node", Node(std::to_string(count) + "x")}});
        return Json{{"newsFeed", {{"edges", edges}}}};
    });
    int whole = 0;
    const auto work = [&](int) {
        Restart();
        Start();
    };
    const auto check = [&](int) {
        Restart();
        const auto file = Engine::Files::Read(NewsFeedLoaderGraphQL::FilePath("en"));
        // A run that ended before the first feed was written leaves no file, which is a valid
        // state. A file that exists must parse on both levels and hold as many edges as it says.
        if (!file) return;
        ++whole;
        const Json feed = RequireJson(RequireJson(*file).get<std::string>());
        EXPECT_EQ(feed["edges"].size(), feed["totalCount"]);
        for (const std::string& id : NewsFeedLoaderGraphQL(content_).LoadReadItemIDs()) {
            // Each identifier made above ends like "news_2026_3x_1", so one that was cut short is
            // noticed.
            EXPECT_TRUE(id.ends_with("x_1")) << id;
        }
    };
    Engine::KillBeforeEachChange(work, check);
    // Had no check ever found a file, everything above would pass without having tested anything.
    EXPECT_GT(whole, 0);
}

TEST_F(NewsTest, AnArticleThatCameAloneMakesRoomForTheSameOneOfTheFeed) {
    SetNews({"a", "b"});
    // Answers with the very article that is asked for, but without an edge around it and so
    // without a cursor.
    server_.SetAnswer("singleNews", [](const Json& variables) {
        return Json{{"news", Node(variables["id"].get<std::string>())}};
    });
    server_.SetTrouble(Trouble::Errors, "newsFeed");
    EXPECT_FALSE(Start());
    int singles = 0;
    const auto token = News().OnSingleItemRequestComplete.Subscribe([&] { ++singles; });
    News().Load("b");
    EXPECT_TRUE(WaitForLoad());
    // The feed itself has not come, so the entry for more stands behind the single article.
    EXPECT_EQ(List(), "b ... ");
    server_.SetTrouble(Trouble::None, "newsFeed");
    News().Load();
    EXPECT_TRUE(WaitForLoad());
    EXPECT_EQ(List(), "a b ");
    // A cursor can only come with the feed. That "b" has one now shows that the article of the
    // feed took the place of the one that came alone, and pages can go on behind it.
    EXPECT_FALSE(News().Items()[1]->Cursor.empty());
    News().Load("a");  // known already
    EXPECT_TRUE(WaitForLoad());
    EXPECT_EQ(List(), "a b ");
    // Both requests for one article report their end, even the one for "a", which was known
    // already. Loads of the whole feed do not count here.
    EXPECT_EQ(singles, 2);
}

TEST_F(NewsTest, TheOriginalTextsComeWhenTheyAreWanted) {
    // Has to be set before the start. The same article that counts as an original in English is a
    // translation in German.
    Localization::SetActiveLanguage("de");
    SetNews({"a"});
    server_.SetAnswer("news", {{"news", {{"content", {{"title", "Above us"}, {"text", "Look"}}}}}});
    EXPECT_TRUE(Start());
    const auto item = News().Items()[0];
    EXPECT_TRUE(NewsFeedFormatter::IsTranslated(*item));
    // Empty until the original has been asked for, so a caller can tell that it is not there yet.
    EXPECT_EQ(NewsFeedFormatter::FormatOriginalName(*item), "");
    EXPECT_EQ(NewsFeedFormatter::FormatName(*item) + NewsFeedFormatter::FormatDescription(*item),
              "a über uns# Look up");
    // The provider's callback has no argument while the waiting one takes a bool, hence the inner
    // lambda that passes true.
    Answer<bool>([&](auto done) { News().LoadOriginalTranslate(item, [done] { done(true); }); });
    EXPECT_EQ(NewsFeedFormatter::FormatOriginalName(*item), "Above us");
    EXPECT_EQ(NewsFeedFormatter::FormatOriginalDescription(*item), "Look");
    // The original goes into fields of its own, so the translated name stays available beside it.
    EXPECT_EQ(item->Name, "a über uns");
}

// Adds a set of installed applications and the scheme of this one, and reads from the recorded
// calls to the system which link was opened.
class NewsLinksTest : public NewsTest {
protected:
    // The maker's applications by their schemes; those that are installed, and this one.
    void SetApps(const Texts& installed, const std::string& self = "quenvar") {
        Reset();
        Json apps = Json::array();
        for (const std::string scheme :
             {"lumivex2", "lumivex2free", "orbivex2", "orbivex2free", "orbivex2edu", "quenvar"}) {
            // One name differs from its scheme in its capitals. Links expected below use
            // "orbivex2free", so they have to be built from the scheme.
            apps.push_back({{"name", scheme == "orbivex2free" ? "Orbivex2Free" : scheme},
                            {"platform", "android"},
                            {"bundleId", "com.tovuworks." + scheme},
                            {"scheme", scheme},
                            {"marketId", "com.tovuworks." + scheme}});
        }
        Phone().facts.installedPackages.clear();
        for (const std::string& scheme : installed) {
            Phone().facts.installedPackages.push_back("com.tovuworks." + scheme);
        }
        Global<Apps::AppIds>().LoadConfig(apps);
        // Without a scheme the text stays empty instead of becoming "://", which means that this
        // application has no links of its own.
        NewsFeedFormatter::SetSelfScheme(self.empty() ? "" : self + "://");
    }
    static std::string Opened(const std::string& url) {
        // The record of opened links only grows during a case. Without comparing its length, a
        // refused link would return the one opened before it.
        const std::size_t before = Asked("SystemActions.OpenLink").size();
        NewsFeedProvider::OpenUrl(url, "TextHref", "42");
        const auto links = Asked("SystemActions.OpenLink");
        return links.size() > before ? links.back() : "";
    }
};

TEST_F(NewsLinksTest, LinksOpenWhatIsInstalled) {
    // A link to "orbivex2" opens an installed edition, the free one before "edu". This application
    // comes first when it is an edition itself: "lumivex2free" wins over an installed "lumivex2".
    // With none installed the market opens, and the "42" from Opened() ends up in the campaign.
    // Web and mail addresses pass unchanged, while other schemes and an empty link open nothing.
    const struct {
        Texts installed;
        std::string self;
        std::string url;
        std::string opened;
    } cases[] = {
        {{"orbivex2edu"}, "quenvar", "orbivex2://mars", "orbivex2edu://mars"},
        {{"orbivex2edu", "orbivex2free"}, "quenvar", "orbivex2://mars", "orbivex2free://mars"},
        {{"lumivex2"}, "quenvar", "lumivex2://sun", "lumivex2://sun"},
        {{"lumivex2", "lumivex2free"}, "lumivex2free", "lumivex2://sun", "lumivex2free://sun"},
        {{},
         "quenvar",
         "orbivex2://mars",
         "market://details?id=com.tovuworks.orbivex2free&referrer=utm_source%3Dquenvar-google%26utm_campaign%3D"
         "newsfeed-42"},
        {{"quenvar"}, "quenvar", "self://moon", "quenvar://moon"},
        {{"quenvar"}, "", "self://moon", ""},
        {{}, "quenvar", "https://example.org/translate?a=1", "https://example.org/translate?a=1"},
        {{}, "quenvar", "HTTP://example.org", "HTTP://example.org"},
        {{}, "quenvar", "mailto:news@example.org", "mailto:news@example.org"},
        {{}, "quenvar", "file:///etc/passwd", ""},
        {{}, "quenvar", "javascript:alert(1)", ""},
        {{}, "quenvar", "", ""},
    };
    for (const auto& c : cases) {
        SetApps(c.installed, c.self);
        EXPECT_EQ(Opened(c.url), c.opened) << c.url;
    }
}

TEST_F(NewsLinksTest, HostsLearnWhichLinksTheyCanOpen) {
    const struct {
        std::string url;
        std::string opened;  // with the free edition of one application, and this one
        bool isAllowed;
    } cases[] = {
        {"orbivex2://mars", "orbivex2free://mars", true},
        {"orbivex2free://mars", "orbivex2free://mars", false},
        {"lumivex2://sun", "", true},
        {"self://moon", "quenvar://moon", true},
        {"https://example.org", "https://example.org", false},
    };
    SetApps({"orbivex2free", "quenvar"});
    for (const auto& [url, opened, isAllowed] : cases) {
        EXPECT_EQ(NewsFeedFormatter::FormatUrl({"", url, {}}), opened);
        EXPECT_EQ(NewsFeedFormatter::IsAllowedInternalUrl(url), isAllowed) << url;
    }
    NewsFeedFormatter::SetSelfScheme("");
    // "self" is allowed only as long as this application has a scheme.
    EXPECT_FALSE(NewsFeedFormatter::IsAllowedInternalUrl("self://moon"));
}

TEST_F(NewsLinksTest, LinksIntoThisApplicationGoToWhoeverListens) {
    SetApps({"quenvar"});
    std::string opened;
    const auto token = News().OnRedirectInternalURL.Subscribe([&](const std::string& url) { opened = url; });
    // With a listener the link goes to the event, already with the real scheme, and the system is
    // not asked. Without one the same link is opened through the system, as the cases further up
    // expect.
    EXPECT_EQ(Opened("self://moon"), "");
    EXPECT_EQ(opened, "quenvar://moon");
}

TEST_F(NewsLinksTest, ButtonsSayWhereTheyLead) {
    SetApps({}, "lumivex2free");
    // The expected titles are shipped texts, so the data folder has to be the shipped one.
    Global<Engine::Folders>().SetReadOnlyData(Engine::Folders::Shipped());
    const auto title = [](const std::string& url) { return NewsFeedFormatter::FormatLinkTitle({"", url, {}}); };
    // Editions share one title: "orbivex2edu" reads "Orbivex 2", and "self", here "lumivex2free",
    // reads "Lumivex 2".
    EXPECT_EQ(title("orbivex2edu://x"), "Open in Orbivex 2");
    EXPECT_EQ(title("self://x"), "Open in Lumivex 2");
    EXPECT_EQ(title("https://x"), "Open the web page");
    // A title that the link brings along wins over the one made from its address.
    EXPECT_EQ(NewsFeedFormatter::FormatLinkTitle({"Own title", "https://x", {}}), "Own title");
}

}  // namespace
}  // namespace Tovu::Service::NewsFeed
