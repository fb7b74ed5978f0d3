#include <gtest/gtest.h>

#include "common/screens/search/SearchProvider.h"
#include "engine/base/Global.h"

namespace Tovu::Interface::Search {
namespace {

using Names = std::vector<std::string>;

SearchItemPtr Make(const std::string& name) {
    auto item = std::make_shared<SearchItem>();
    item->displayName = name;
    item->AddSearchString(name, NameOfObject, true);
    return item;
}

Names NamesOf(const std::vector<SearchItemPtr>& items) {
    Names names;
    for (const auto& item : items) names.push_back(item->displayName);
    return names;
}

// Starting a search only notes the text and the state. isEnded is set by the tests and stays as it
// is when an answer arrives.
struct Source : IExternalSearchSource {
    bool isEnded = true;
    bool isSearching = false;
    int searches = 0;
    Names words;

    bool IsSearchEnded() const override { return isEnded; }
    bool IsSearching() const override { return isSearching; }
    Names SearchWords() const override { return words; }
    void StartSearching(const std::string& text) override {
        isSearching = true;
        ++searches;
        words = {text};
    }
    void StopSearching() override { isSearching = false; }
    void Answer(const Names& names) {
        // Cleared before Found is raised, so listeners already see the source as idle.
        isSearching = false;
        std::vector<SearchItemPtr> items;
        for (const std::string& name : names) items.push_back(Make(name));
        Found(*this, items);
    }
};

class SearchTabTest : public testing::Test {
protected:
    void TearDown() override { Engine::ResetGlobals(); }
};

// Counts the attempts to load and adds its section only once isReady is set. Returning false tells
// the tab to try again at the next Load.
struct LateTab : SearchTab {
    int loads = 0;
    bool isReady = false;

    LateTab() : SearchTab("Late", true) {}
    bool LoadImpl() override {
        ++loads;
        if (isReady) AddSection().items = {Make("A")};
        return isReady;
    }
};

TEST_F(SearchTabTest, ATabAsksUntilItsContentIsThere) {
    LateTab tab;
    int changes = 0;
    tab.Loaded.Add([&] { ++changes; });
    tab.Load();
    tab.Load();
    // A failed attempt is repeated by each Load and raises no event. After the success below, a
    // further Load no longer reaches LoadImpl, so the count stops at 3.
    EXPECT_EQ(tab.loads, 2);
    EXPECT_EQ(changes, 0);
    tab.isReady = true;
    tab.Load();
    tab.Load();
    EXPECT_EQ(tab.loads, 3);
    EXPECT_EQ(changes, 1);
    // Raises Loaded twice, once for the emptied tab and once for the refilled one: 1 + 2 = 3. The
    // single item shows that the old section was dropped first.
    tab.Reset();
    EXPECT_EQ(changes, 3) << "gone, and there again";
    EXPECT_EQ(tab.Items().size(), 1u);
}

// Finds one item named like the text, and nothing for "none", so the tests choose between a hit
// and an empty result by the text alone.
struct Stars : SearchProvider {
    std::vector<SearchItemPtr> FilterItems(const std::string& text) override {
        if (text == "none") return {};
        return {Make(text)};
    }
};

TEST_F(SearchTabTest, ItemsComeWithWhatOpensBelowThem) {
    Stars provider;
    for (const char* name : {"A", "B"}) {
        provider.tabs.push_back(std::make_shared<SearchTab>(name, true));
        const SearchItemPtr item = Make(name);
        item->children = std::make_shared<SearchTab>("", false);
        item->children->AddSection().items = {Make(name + std::string("1"))};
        provider.tabs.back()->AddSection().items = {item, Make(name + std::string("2"))};
    }
    // Children come directly after their own item and before its next sibling, tab by tab.
    EXPECT_EQ(NamesOf(provider.Items()), (Names{"A", "A1", "A2", "B", "B1", "B2"}));
}

TEST_F(SearchTabTest, OneSpecialRowStandsBelowTheResults) {
    const SearchItemPtr more = Make("more");
    const SearchItemPtr nothing = Make("nothing");
    // The "more" row wins if there is a source or a result. With neither, the "nothing" row goes
    // first and "more" only fills in when that is null. With a result but no "more" item there is
    // no row at all.
    const struct {
        bool hasSource;
        SearchItemPtr more;
        SearchItemPtr nothing;
        const char* text;
        SearchItemPtr expected;
    } cases[] = {
        {true, more, nothing, "none", more},  {false, more, nothing, "none", nothing},
        {false, more, nullptr, "none", more}, {true, nullptr, nothing, "none", nothing},
        {false, more, nothing, "some", more}, {false, nullptr, nothing, "some", nullptr},
    };
    for (const auto& c : cases) {
        Stars provider;
        SearchResultsTab& results = *provider.SearchResults();
        if (c.hasSource) results.SetExternalSearchSource(std::make_shared<Source>());
        results.findMoreItem = c.more;
        results.nothingFoundItem = c.nothing;
        results.SetSearchText(c.text);
        // Section 0 holds the results and section 1 the special row. The pointer difference prints
        // the index of the failing case.
        EXPECT_EQ(results.Item(1, 0), c.expected) << &c - cases;
    }
}

TEST_F(SearchTabTest, BlanksAroundTheTextChangeNothing) {
    Stars provider;
    SearchResultsTab& results = *provider.SearchResults();
    const auto source = std::make_shared<Source>();
    results.SetExternalSearchSource(source);
    // The wide blank U+3000 is cut off like an ordinary one, while the blank between the words
    // stays.
    for (const char* text : {"mars express ", " mars express", "\u3000mars express \u3000"}) {
        results.SetSearchText(text);
        EXPECT_EQ(NamesOf(results.Items()), Names{"mars express"});
        results.FindMore();
        EXPECT_EQ(source->words, Names{"mars express"});
    }
}

TEST_F(SearchTabTest, AnExternalSourceAddsWhatIsNewAndRelevant) {
    Stars provider;
    SearchResultsTab& results = *provider.SearchResults();
    const auto source = std::make_shared<Source>();
    results.SetExternalSearchSource(source);
    results.findMoreItem = Make("more");
    results.noMoreItem = Make("no more");
    results.SetSearchText("mars");
    results.FindMore();
    results.FindMore();
    EXPECT_EQ(source->searches, 1) << "who asks again waits for the first answer";
    source->isEnded = false;
    // "venus express" does not match "mars" and is dropped. The source has not ended, so the
    // "more" row stays.
    source->Answer({"mars express", "venus express"});
    EXPECT_EQ(NamesOf(results.Items()), (Names{"mars", "mars express", "more"}));
    // This answer brings nothing that fits, and that alone switches the row to "no more", although
    // the source has not ended.
    source->Answer({"venus"});
    EXPECT_EQ(NamesOf(results.Items()), (Names{"mars", "mars express", "no more"}));
    source->isEnded = true;
    // An answer nobody asked for is still added as long as it fits the current text.
    source->Answer({"mars rover"});
    EXPECT_EQ(NamesOf(results.Items()), (Names{"mars", "mars express", "mars rover", "no more"}));
    results.FindMore();
    results.SetSearchText("moon");
    EXPECT_FALSE(source->isSearching) << "nobody waits for the old text any more";
    // Answers from outside become part of the provider's own items and outlast the change of text.
    // The local hit "mars" is not among them.
    EXPECT_EQ(NamesOf(provider.Items()), (Names{"mars express", "mars rover"}))
        << "it can be found without the source from now on";
}

TEST_F(SearchTabTest, SeveralSourcesAnswerAsOne) {
    const auto a = std::make_shared<Source>();
    const auto b = std::make_shared<Source>();
    ProxySearchSource both({a, b});
    std::vector<Names> answers;
    // Collects one entry for each time the proxy reports, so the final comparison shows both how
    // often it answered and with what.
    both.Found.Add([&](const IExternalSearchSource&, const auto& items) { answers.push_back(NamesOf(items)); });
    both.StartSearching("M 31");
    EXPECT_EQ(both.SearchWords(), Names{"m31"});
    b->Answer({"B"});
    // The proxy keeps searching until both sources have answered, then reports once, with the
    // items in the order they arrived: B before A.
    EXPECT_TRUE(both.IsSearching());
    a->Answer({"A"});
    EXPECT_FALSE(both.IsSearching());
    both.StartSearching("x");
    // The search for "x" is stopped with one answer in and one open. Neither "old" nor "late" may
    // turn up, not even in the next search.
    a->Answer({"old"});
    both.StopSearching();
    b->Answer({"late"});
    both.StartSearching("y");
    a->Answer({"C"});
    // An empty answer counts as an answer too, and without it the search for "y" would stay open
    // and "C" would not be reported.
    b->Answer({});
    EXPECT_EQ(answers, (std::vector<Names>{{"B", "A"}, {"C"}}));
}

}  // namespace
}  // namespace Tovu::Interface::Search
