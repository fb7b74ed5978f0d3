#include "common/interface/display/TagProcessing.h"

#include <gtest/gtest.h>

namespace Tovu::Interface::TagProcessing {
namespace {

// The text with "." for each character that belongs to a tag.
std::u32string Visible(const TagProcessingResult& result) {
    std::u32string text = result.StringWithoutNonSceneTags;
    for (std::size_t i = 0; i < text.size(); ++i) {
        if (result.IsTagMapWithoutNonSceneTags[i]) text[i] = U'.';
    }
    return text;
}

TEST(TagProcessing, KnowsTheCharactersOfTags) {
    struct Case {
        const char32_t* text;
        const char32_t* visible;
    };
    constexpr Case kCases[] = {
        {U"1 < 2 and 3 > 2", U"1 < 2 and 3 > 2"},
        {U"<b>x</b>", U"...x...."},
        {U"<b><i>x</i></b>y", U"......x........y"},
        {U"<quad size=1 />x", U"...............x"},
        {U"<color=#ff0000>☾</color>", U"...............☾........"},
        {U"<b>x", U"<b>x"},                  // never closed
        {U"x</b>", U"x</b>"},                // never opened
        {U"<b>x</i></b>", U"...x</i>...."},  // closes something else
        {U"<a href", U"<a href"},
    };
    for (const Case& c : kCases) {
        const TagProcessingResult result = Process(c.text);
        EXPECT_EQ(result.StringWithoutNonSceneTags, c.text);
        EXPECT_EQ(Visible(result), c.visible);
        EXPECT_TRUE(result.Hrefs.empty());
    }
}

TEST(TagProcessing, LinksBecomeColours) {
    const auto result = Process(U"A <a href=\"page1\">Go</a>, <a class=\"x\" href=\"page2\">stay</a>");
    EXPECT_EQ(result.StringWithoutNonSceneTags, U"A <color=#XXXXXX>Go</color>, <color=#XXXXXX>stay</color>");
    EXPECT_EQ(Visible(result), U"A ...............Go........, ...............stay........");
    ASSERT_EQ(result.Hrefs.size(), 2u);
    const HrefInfo& first = result.Hrefs[0];
    EXPECT_EQ(first.Href, "page1");
    EXPECT_EQ(first.StartInTextWithNoTags, 2);
    EXPECT_EQ(first.StartInTextWithSceneTags, 2);
    EXPECT_EQ(first.Length, 2);
    const HrefInfo& second = result.Hrefs[1];
    EXPECT_EQ(second.Href, "page2");
    EXPECT_EQ(second.StartInTextWithNoTags, 6);
    EXPECT_EQ(second.StartInTextWithSceneTags, 2 + 15 + 2 + 8 + 2);
    EXPECT_EQ(second.Length, 4);
    EXPECT_EQ(result.StringWithoutNonSceneTags.substr(static_cast<std::size_t>(second.StartInTextWithSceneTags), 7),
              U"<color=");
}

TEST(TagProcessing, ALinkWithoutAddressIsColouredButNotListed) {
    const auto result = Process(U"<a name=\"top\">x</a><a href=\"moon\">y</a>");
    EXPECT_EQ(result.StringWithoutNonSceneTags, U"<color=#XXXXXX>x</color><color=#XXXXXX>y</color>");
    ASSERT_EQ(result.Hrefs.size(), 1u);
    EXPECT_EQ(result.Hrefs[0].Href, "moon");
    EXPECT_EQ(result.Hrefs[0].StartInTextWithNoTags, 1);
}

}  // namespace
}  // namespace Tovu::Interface::TagProcessing
