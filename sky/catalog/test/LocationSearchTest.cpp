/*
 * Builds small place lists by hand and checks which of them a typed text finds. Find answers with
 * positions in the list given to the constructor, so the order in which a test writes its places
 * is part of what it expects. Where several places match, their order in the answer is compared
 * too.
 */
#include "sky/catalog/places/LocationSearch.h"

#include <gtest/gtest.h>

namespace Tovu::Sky {
namespace {

TEST(LocationSearch, MindsNoAccents) {
    std::vector<LocationService::Location> places(7);
    const char* const names[] = {"Reykjavík", "Munich", "東京", "Łódź", "Тверь", "ガザ", "Izmir"};
    for (std::size_t i = 0; i < places.size(); ++i) places[i].Name = names[i];
    // Only Munich gets further spellings. "münchen" and "muenchen" can match nothing in the name
    // "Munich" and depend on this field, while each other place has to be found by its name alone.
    places[1].Search = "munich muenchen munchen";
    const LocationSearch search(places);
    // Letters are compared without accents and capitals, even "ł", which Unicode does not split
    // into "l" and an accent. Kana are the exception: "ガ" can be split into "カ" and a mark, but
    // dropping the mark would make another letter of it.
    for (const auto& [text, found] : std::initializer_list<std::pair<const char*, std::vector<std::size_t>>>{
             {"reykjavik", {0}},
             {"REYKJAVÍK", {0}},
             {"reykjavi\u0301k", {0}},  // typed as a letter and its accent
             {"münchen", {1}},
             {"muenchen", {1}},
             {"東京", {2}},
             {"lodz", {3}},
             {"łodź", {3}},
             {"тверь", {4}},
             {"カ", {}},  // another letter
             {"ガ", {5}},
             {"İzmir", {6}},  // as Turkish keyboards begin a name
             {"IZMIR", {6}},
             {"ızmir", {6}},
         }) {
        EXPECT_EQ(search.Find(text), found) << text;
    }
}

TEST(LocationSearch, FindsTheBeginningsOfWords) {
    std::vector<LocationService::Location> places(4);
    places[0].Name = "Нью-Йорк";
    places[0].Search = "new york new york city";
    places[1].Name = "Йорк";
    places[1].Search = "york";
    places[2].Name = "Cape York (Nord)";
    places[3].Name = "Newport";

    // With the type named in each row, the braced list of the loop below can be deduced as a list
    // of Case.
    struct Case {
        const char* text;
        std::vector<std::size_t> found;
    };
    const LocationSearch search(places);
    // Typed words have to follow each other as in the name: "york york" finds nothing, although
    // "new york new york city" contains the word twice. A blank at the end closes the last word,
    // so "new " loses Newport. The final text is split into two literals because "c" is a
    // hexadecimal digit and would otherwise be read as part of the escape before it.
    for (const auto& [text, found] : {
             Case{"", {0, 1, 2, 3}},
             Case{"\u0301", {0, 1, 2, 3}},  // an accent that waits for its letter
             Case{"YORK", {1, 0, 2}},
             Case{"new", {0, 3}},
             Case{"new y", {0}},
             Case{" York ", {1, 0, 2}},
             Case{"new  york", {0}},
             Case{"new ", {0}},  // the word is complete
             Case{" ", {0, 1, 2, 3}},
             Case{"йорк", {1}},
             Case{"ork", {}},
             Case{"york (", {2}},  // not a pattern
             Case{"y.rk", {}},
             Case{"york york", {}},
             Case{"york\xC2\xA0"
                  "c",
                  {0}},
         }) {
        EXPECT_EQ(search.Find(text), found) << text;
    }
}

// "O Fallon" and "Ростов на Дону" are written in both ways, and so are kana and Latin letters in Japan.
TEST(LocationSearch, MindsNoHyphensApostrophesNorWidths) {
    std::vector<LocationService::Location> places(7);
    const char* const names[] = {"O'Fallon", "L’Aquila",  "Ростов-на-Дону", "New York",
                                 "パリ",     "Gaziantep", "Sankt Moritz"};
    for (std::size_t i = 0; i < places.size(); ++i) places[i].Name = names[i];
    const LocationSearch search(places);
    const char* const typed[][3] = {{"O Fallon", "o’fallon", "O-Fallon "},
                                    {"L Aquila", "l'aq", "L’Aquila"},
                                    {"ростов на дону", "Ростов–на–", "ростов-"},
                                    {"new-york", "Ｎｅｗ", "new　y"},
                                    {"ﾊﾟﾘ", "パ", "ﾊﾟ"},
                                    {"Ｇａｚｉ", "ｇ", "gaz"},
                                    {"St. Moritz", "St M", "sankt-"}};
    for (std::size_t i = 0; i < places.size(); ++i) {
        // The braces make a list with the one element i, not i zeros.
        for (const char* text : typed[i]) EXPECT_EQ(search.Find(text), std::vector<std::size_t>{i}) << text;
    }
}

// Each place gets the id 0, so that only its position tells it from the others. The last number is
// the population.
LocationService::Location Place(const char* name, const char* search, int population) {
    return {0, name, search, "", "", 0, 0, 0, population};
}

TEST(LocationSearch, MindsNoDotsBehindShortWords) {
    // "St", "St." and "Saint" stand for each other wherever the word is in the name, and "DC" is
    // found although the name has dots between the letters.
    const LocationSearch search({Place("St Ives", "", 4), Place("St. John's", "", 3), Place("Port Saint Lucie", "", 2),
                                 Place("Washington D.C.", "", 1), Place("West Point", "", 0)});
    for (const auto& [text, found] : std::initializer_list<std::pair<const char*, std::vector<std::size_t>>>{
             {"St. Ives", {0}},
             {"st ives. ", {0}},  // keyboards end a sentence at two blanks
             {"St John's", {1}},
             {"Port St. L", {2}},
             {"Washington DC", {3}},
             {"west p", {4}},
         }) {
        EXPECT_EQ(search.Find(text), found) << text;
    }
}

TEST(LocationSearch, BeginsWithWhatIsMostLikelyMeant) {
    // Whole names go before longer ones whatever their size: Romeoville with 39000 people stands
    // behind the Rome with 32000. Among the whole names the population decides, 2300000 before
    // 37000 before 32000. Tabs in the search text separate names, so "rome r" must not match
    // across the one between "rome" and "roma".
    const LocationSearch search({Place("New Rome", "new rome", 900), Place("Rome City", "rome city", 1600),
                                 Place("Rome", "rome", 37000), Place("Romeoville", "romeoville", 39000),
                                 Place("Rom", "rome\troma\trom", 2300000), Place("Rome", "rome", 32000)});
    EXPECT_EQ(search.Find("rome"), (std::vector<std::size_t>{4, 2, 5, 3, 1, 0}));
    EXPECT_EQ(search.Find("roma"), (std::vector<std::size_t>{4}));
    EXPECT_EQ(search.Find("rome r"), (std::vector<std::size_t>{})) << "two names are not one";
}

// People write "西宁市" for Xining, and Tây Ninh in Vietnam has no other name.
TEST(LocationSearch, KnowsWhatIsPutBehindNamesInEastAsia) {
    // A typed ending such as "市" may be missing in the name, but a name that has it wins: "西宁市"
    // gives 1 before 0 despite the smaller population. "市" alone must not shrink to an empty text,
    // as that would find every place.
    const LocationSearch search({Place("西宁", "", 1700000), Place("西宁市", "", 200000), Place("西宁镇东", "", 0),
                                 Place("부산", "", 3400000), Place("塩竈", "", 52000), Place("恆春", "", 0)});
    for (const auto& [text, found] : std::initializer_list<std::pair<const char*, std::vector<std::size_t>>>{
             {"西宁市", {1, 0}},
             {"西宁", {0, 1, 2}},
             {"西宁镇", {0, 2}},
             {"부산광역시 ", {3}},
             {"塩釜市", {4}},
             {"恆春鎮", {5}},
             {"市", {}},
         }) {
        EXPECT_EQ(search.Find(text), found) << text;
    }
}

}  // namespace
}  // namespace Tovu::Sky
