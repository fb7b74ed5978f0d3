#include "sky/catalog/places/LocationSearch.h"

#include <gtest/gtest.h>

namespace Tovu::Sky {
namespace {

TEST(LocationSearch, FindsTheBeginningsOfWords) {
    std::vector<LocationService::Location> places(4);
    places[0].Name = "Нью-Йорк";
    places[0].Search = "new york new york city";
    places[1].Name = "Йорк";
    places[1].Search = "york";
    places[2].Name = "Cape York (Nord)";
    places[3].Name = "Newport";

    struct Case {
        const char* text;
        std::vector<std::size_t> found;
    };
    const LocationSearch search(places);
    for (const auto& [text, found] : {
             Case{"", {0, 1, 2, 3}},
             Case{"YORK", {0, 1, 2}},
             Case{"new", {0, 3}},
             Case{"new y", {0}},
             Case{"йорк", {1}},
             Case{"ork", {}},
             Case{"york (", {2}},  // not a pattern
             Case{".", {}},
             Case{"york york", {}},
             Case{"york\xC2\xA0"
                  "c",
                  {0}},
         }) {
        EXPECT_EQ(search.Find(text), found) << text;
    }
}

}  // namespace
}  // namespace Tovu::Sky
