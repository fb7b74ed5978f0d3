/*
 * Exercises the substring index: which parts of a name are found, how hits are ranked, and how
 * added items wait until they are taken in. Items enter a queue that UpdateIndex empties in
 * portions, and a search takes in what is still waiting. Two looser searches, by smallest
 * difference and by longest common part, are checked for their scores as well as their order.
 */
#include "common/screens/search/SearchIndex.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "engine/base/Global.h"

namespace Tovu::Interface::Search {
namespace {

using Names = std::vector<std::string>;

class SearchIndexTest : public testing::Test {
protected:
    void TearDown() override { Engine::ResetGlobals(); }

    // Sets both flags, since an item lacking either is not found. The local pointer ends here, so
    // the returned reference is good only while the index holds the item.
    SearchItem& Add(const std::string& name, const Names& texts = {}, int priority = 0) {
        auto item = std::make_shared<SearchItem>();
        item->displayName = name;
        item->priority = priority;
        item->isSelectable = item->isSearchable = true;
        for (const std::string& text : texts) item->AddSearchString(text, NameOfObject, true);
        index.AddItem(item);
        return *item;
    }
    static Names NamesOf(const SearchIndex::Items& items) {
        Names names;
        for (const SearchItemPtr& item : items) names.push_back(item->displayName);
        return names;
    }
    Names Find(const Names& words, bool prefixMatching = false) {
        return NamesOf(index.FindExactSubstring(words, prefixMatching));
    }

    SearchIndex index;
};

TEST_F(SearchIndexTest, FindsAnyPartOfAName) {
    for (const char* name : {"Pollux", "Apollo", "Titan Andromeda", "Comet C/2020 F3 (Neowise)", "M31", "ΟΔΟΣ",
                             "İstanbul", "Ёлка", "Jakobs–Turm", "aaab", "東京"}) {
        Add(name);
    }
    // Matching ignores case beyond ASCII and treats the long dash like a hyphen. "aab" in "aaab"
    // begins at the second letter, so a search must go back after its first failed attempt.
    const std::pair<const char*, const char*> kCases[] = {
        {"lux", "Pollux"},
        {"LO", "Apollo"},
        {"an andro", "Titan Andromeda"},
        {"2020 f3", "Comet C/2020 F3 (Neowise)"},
        {"m31", "M31"},
        {"οδοσ", "ΟΔΟΣ"},
        {"istan", "İstanbul"},
        {"ёл", "Ёлка"},
        {"jakobs-t", "Jakobs–Turm"},
        {"aab", "aaab"},
        {"京", "東京"},
    };
    for (const auto& [word, name] : kCases) {
        const Names found = Find({word});
        EXPECT_TRUE(std::ranges::count(found, name) == 1) << word;
    }
    EXPECT_EQ(Find({"luxe"}), Names{});
    // An empty word finds nothing, not everything.
    EXPECT_EQ(Find({""}), Names{});
}

TEST_F(SearchIndexTest, BeginningsOfWordsComeFirst) {
    Add("Mandarin");
    Add("Titan Andromeda");
    Add("Antares", {}, 5);
    Add("Red star", {"Ant"});
    Add("Anser");
    Add("Anser");
    // The item with priority 5 leads, then come names with a word that begins with "an", in the
    // order they were added. "Mandarin" has it only inside, and "Red star" only in an extra search
    // text, so it comes last.
    EXPECT_EQ(Find({"an"}), (Names{"Antares", "Titan Andromeda", "Anser", "Anser", "Mandarin", "Red star"}));
    // Prefix matching drops "Mandarin" alone, because "Ant" does begin a text of "Red star".
    EXPECT_EQ(Find({"an"}, true), (Names{"Antares", "Titan Andromeda", "Anser", "Anser", "Red star"}));
}

TEST_F(SearchIndexTest, TakesInSoManyItemsAtOnce) {
    for (int i = 0; i < 250; ++i) Add("Star");
    const auto item = std::make_shared<SearchItem>();
    for (int i = 0; i < 3; ++i) index.AddItem(item);
    // The item added three times waits three times: 250 + 3 = 253, and portions of 100 leave 153,
    // 53 and 0.
    for (const std::size_t rest : {153u, 53u, 0u}) {
        index.UpdateIndex(100);
        EXPECT_EQ(index.WaitingItems(), rest);
    }
    EXPECT_EQ(Find({"star"}).size(), 250u);
    Add("Late star");
    EXPECT_EQ(Find({"star"}).size(), 251u) << "a search does not wait for the next frame";
    index.Clear();
    EXPECT_EQ(Find({"star"}), Names{});
}

TEST_F(SearchIndexTest, WhatCannotBeChosenOrSearchedIsNotFound) {
    // The flag is changed after the item was added and before the first search, and it still
    // counts.
    Add("Star A").isSelectable = false;
    Add("Star B").isSearchable = false;
    Add("Star C");
    EXPECT_EQ(Find({"star"}), Names{"Star C"});
}

TEST_F(SearchIndexTest, FurtherWordsMustBeRelevant) {
    const auto fill = [&](int from, int to) {
        for (int i = from; i < to; ++i) Add("Galaxy", {"Galaxy", "NGC" + std::to_string(i)});
    };
    fill(0, 400);
    const auto count = [&](const char* number) { return Find({"galaxy", number}).size(); };
    // The local indices may change only how the answer is found, so both rounds expect the same
    // counts.
    for (const bool hasLocal : {false, true}) {
        if (hasLocal) index.FillLocalSearchIndices();
        // With numbers 0 to 399, "ngc39" begins NGC39 and NGC390 to NGC399, which makes 1 + 10 =
        // 11.
        EXPECT_EQ(count("ngc39"), 11u) << hasLocal;
        EXPECT_EQ(count("ngc401"), 0u) << hasLocal;
        EXPECT_EQ(Find({"galaxy", "ngc39", "moon"}).size(), 0u) << hasLocal;
    }
    // These ten come after the local indices were filled, so the search must not rely on those
    // alone.
    fill(400, 410);
    EXPECT_EQ(count("ngc401"), 1u) << "what comes later is found as well";
}

TEST_F(SearchIndexTest, NearestTextsComeFirst) {
    for (const char* name : {"Mark", "Ma", "Mars", "Ganymede"}) Add(name);
    const SearchIndex::Nearest found = index.FindMinDiff("mars");
    EXPECT_EQ(found.distance, 0);
    EXPECT_EQ(NamesOf(found.items), (Names{"Mars", "Mark", "Ma"}));
    // One letter too many already costs 4, so the distance is not a plain count of letters.
    EXPECT_EQ(index.FindMinDiff("marss").distance, 4);
    EXPECT_EQ(index.FindMinDiff("").items.size(), 0u);
}

TEST_F(SearchIndexTest, LongestCommonPartsComeFirst) {
    for (const char* name : {"Orio", "Sky", "Orion Nebula"}) Add(name);
    const SearchIndex::Longest found = index.FindMaxSubstring("orion");
    // All five letters of "orion" are shared, which gives 500. The fraction 1/12 goes with the
    // twelve characters of "Orion Nebula". "Orio" shares only four and comes second.
    EXPECT_FLOAT_EQ(found.score, 500 + 1 / 12.0f);
    EXPECT_EQ(NamesOf(found.items), (Names{"Orion Nebula", "Orio"}));
    // Of several words, the one with the longest common part decides: "orio" beats "sk", so "Sky"
    // is missing although it contains "sk".
    EXPECT_EQ(NamesOf(index.FindMaxSubstring(Names{"xxx", "sk", "orio"}).items), Names{"Orio"});
}

}  // namespace
}  // namespace Tovu::Interface::Search
