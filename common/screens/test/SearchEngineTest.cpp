/*
 * Checks how typed text becomes search words, which texts an item keeps, and in what order the
 * engine returns its hits. The Find helper takes the whole path: it prepares the words, then
 * searches with both these words and the raw text. Priorities are compared as numbers, and a lower
 * one is better.
 */
#include "common/screens/search/SearchEngine.h"

#include <gtest/gtest.h>

#include "engine/base/Global.h"

namespace Tovu::Interface::Search {
namespace {

using Names = std::vector<std::string>;

class SearchEngineTest : public testing::Test {
protected:
    void TearDown() override { Engine::ResetGlobals(); }

    SearchItem& Add(const std::string& name, SearchWordPriority priority = NameOfObject) {
        auto item = std::make_shared<SearchItem>();
        item->displayName = name;
        item->AddSearchString(name, priority, true);
        engine.AddItem(item);
        return *item;
    }
    Names Find(const std::string& text) {
        Names names;
        for (const auto& item : engine.FindExactSubstring(engine.PrepareSearchWordArray(text), text)) {
            names.push_back(item->displayName);
        }
        return names;
    }

    SearchEngine engine;
};

// Writes each text with its priority number, so that one comparison covers the normalized text,
// its rank and the order.
Names TextsOf(const SearchItem& item) {
    Names texts;
    for (const auto& text : item.SearchTexts()) texts.push_back(text.text + " " + std::to_string(text.orderedPriority));
    return texts;
}

TEST_F(SearchEngineTest, OfTwoTextsThatBeginAlikeTheBetterOneStays) {
    SearchItem nebula;
    nebula.AddSearchString("Orion-Nebula", NameOfObject, true);
    // With true as the last argument the text is also kept from its second word on, one step lower
    // in rank: 17 for the whole, 18 for "nebula".
    EXPECT_EQ(TextsOf(nebula), (Names{"orion nebula 17", "nebula 18"}));
    // "orion" already begins the better text "orion nebula", so as a mere type it adds nothing and
    // the count stays at 2.
    nebula.AddSearchString("Orion", TypeOfObject, true);
    EXPECT_EQ(TextsOf(nebula).size(), 2u);
    EXPECT_EQ(SearchEngine::IsRelevant(nebula, Names{"orion", "neb"})->text, "nebula");
    EXPECT_EQ(SearchEngine::IsRelevant(nebula, Names{"neb", "orion"})->text, "nebula");
    // Each word must begin one of the texts. "rion" only occurs inside "orion", so the item is not
    // relevant.
    EXPECT_FALSE(SearchEngine::IsRelevant(nebula, Names{"neb", "rion"}));

    SearchItem type;
    type.AddSearchString("Orion Nebula", TypeOfObject, false);
    // The other way round, the shorter text has the better rank (17 against 65) and drives out the
    // longer one that was there.
    type.AddSearchString("Orion", NameOfObject, false);
    type.AddSearchString("2024/04/08", Date, false);
    EXPECT_EQ(TextsOf(type), (Names{"orion 17", "2024 04 08 161"}));
    type.RemoveDateSearchTexts();
    EXPECT_EQ(TextsOf(type), Names{"orion 17"});
    // Added after the shorter one, the longer text stays, so the order of adding matters.
    type.AddSearchString("Orion Nebula", TypeOfObject, false);
    EXPECT_EQ(TextsOf(type), (Names{"orion 17", "orion nebula 65"})) << "the shorter one is the better one here";
}

TEST_F(SearchEngineTest, UnderstandsCataloguesAndDates) {
    engine.AddSpecialWord("Caldwell", {"Cald", " "});
    // A catalogue and its number become one word, and a date stays one word with blanks inside.
    // Only real dates count: 2024 02 30 falls back to the month "2024 02" and a separate "30",
    // while month 13 and year 0000 leave plain numbers.
    const std::pair<const char*, Names> kCases[] = {
        {"", {""}},
        {"Orion  Nebula ", {"orion", "nebula"}},
        {"M.31", {"m31"}},
        {"M-31", {"m31"}},
        {"M/31", {"m", "31"}},
        {"HD 12345", {"hd12345"}},
        {"norad 25544", {"norad id25544"}},
        {"nor", {"nor"}},
        {"cald 14", {"caldwell14"}},
        {"eclipse 2024-04-08", {"eclipse", "2024 04 08"}},
        {"08.04.2024 eclipse", {"08 04 2024", "eclipse"}},
        {"2024 12 25", {"2024 12 25"}},
        {"2024 02 30", {"2024 02", "30"}},
        {"30 02 2024", {"30", "02 2024"}},
        {"0000 02", {"0000", "02"}},
        {"2024 13", {"2024", "13"}},
    };
    for (const auto& [text, words] : kCases) EXPECT_EQ(engine.PrepareSearchWordArray(text), words) << text;
}

TEST_F(SearchEngineTest, NamesOfCataloguesComeByTheirNumbers) {
    for (const char* name : {"ngc2244", "ngc224", "ngcx", "ngaru"}) Add(name);
    Add("ngc", TypeOfObject);
    EXPECT_EQ(Find("ngc 224"), (Names{"ngc224", "ngc2244"}));
    // Without a number the purely lettered texts come first, even the type "ngc", and the numbered
    // names follow.
    EXPECT_EQ(Find("ng"), (Names{"ngaru", "ngcx", "ngc", "ngc224", "ngc2244"})) << "the catalogue may not be meant";
    Add("ngc224");  // another object with this number
    EXPECT_EQ(Find("ngc 224"), (Names{"ngc224", "ngc224", "ngc2244"}));
}

TEST_F(SearchEngineTest, APhraseRanksBeforeItsScatteredWords) {
    SearchItem& scattered = Add("Nebula");
    // This item matches both words, but in two separate texts. It was added first, so only the
    // phrase can put the other item before it.
    scattered.AddSearchString("Orion", AlternativeNameOfObject, true);
    Add("Orion Nebula");
    EXPECT_EQ(Find("orion nebula"), (Names{"Orion Nebula", "Nebula"}));
}

TEST_F(SearchEngineTest, ItemsKeepTheirOrderAndCountOnce) {
    const auto star = std::make_shared<SearchItem>();
    star->displayName = "Deneb";
    for (int i = 0; i < 3; ++i) engine.AddItem(star);
    Add("Ätna");
    Add("Zeta");
    Add("alpha");
    engine.AddItem(star);
    Names names;
    for (const auto& item : engine.Items()) names.push_back(item->displayName);
    // Sorted without regard to case, with Ä next to A. By plain bytes "alpha" and "Ätna" would
    // both stand after "Zeta".
    EXPECT_EQ(names, (Names{"alpha", "Ätna", "Deneb", "Zeta"}));
}

}  // namespace
}  // namespace Tovu::Interface::Search
