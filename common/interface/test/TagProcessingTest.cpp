/*
 * Checks how rich text is divided into tags and visible characters, and how links become colour
 * tags. Process returns the converted text, a map that marks the characters belonging to tags, and
 * the links with their positions counted both with and without tags. Visible lays the map over the
 * text, so a case can state its result as a string of the same length.
 */
#include "common/interface/display/TagProcessing.h"

#include <gtest/gtest.h>

namespace Tovu::Interface::TagProcessing {
namespace {

// The text with "." for each character that belongs to a tag.
std::u32string Visible(const TagProcessingResult& result) {
    // The map belongs to the converted text, not to the input, so one index serves both.
    std::u32string text = result.stringWithoutNonSceneTags;
    for (std::size_t i = 0; i < text.size(); ++i) {
        if (result.isTagMapWithoutNonSceneTags[i]) text[i] = U'.';
    }
    return text;
}

TEST(TagProcessing, KnowsTheCharactersOfTags) {
    struct Case {
        const char32_t* text;
        const char32_t* visible;
    };
    // Each dot stands for one character of a tag: three for "<b>", four for "</b>". A tag without
    // its partner stays visible text.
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
        // None of the cases holds a link, so the text comes back unchanged.
        EXPECT_EQ(result.stringWithoutNonSceneTags, c.text);
        EXPECT_EQ(Visible(result), c.visible);
        EXPECT_TRUE(result.hrefs.empty());
    }
}

TEST(TagProcessing, LinksBecomeColours) {
    const auto result = Process(U"A <a href=\"page1\">Go</a>, <a class=\"x\" href=\"page2\">stay</a>");
    EXPECT_EQ(result.stringWithoutNonSceneTags, U"A <color=#XXXXXX>Go</color>, <color=#XXXXXX>stay</color>");
    EXPECT_EQ(Visible(result), U"A ...............Go........, ...............stay........");
    ASSERT_EQ(result.hrefs.size(), 2u);
    const HrefInfo& first = result.hrefs[0];
    EXPECT_EQ(first.href, "page1");
    EXPECT_EQ(first.startInTextWithNoTags, 2);
    EXPECT_EQ(first.startInTextWithSceneTags, 2);
    EXPECT_EQ(first.length, 2);
    const HrefInfo& second = result.hrefs[1];
    EXPECT_EQ(second.href, "page2");
    // Visible characters only: "A ", "Go" and ", " make 6.
    EXPECT_EQ(second.startInTextWithNoTags, 6);
    // The opening colour tag has 15 characters and the closing one 8, which gives 29. The position
    // is that of the tag's bracket, not of the first letter.
    EXPECT_EQ(second.startInTextWithSceneTags, 2 + 15 + 2 + 8 + 2);
    EXPECT_EQ(second.length, 4);
    EXPECT_EQ(result.stringWithoutNonSceneTags.substr(static_cast<std::size_t>(second.startInTextWithSceneTags), 7),
              U"<color=");
}

TEST(TagProcessing, ALinkWithoutAddressIsColouredButNotListed) {
    const auto result = Process(U"<a name=\"top\">x</a><a href=\"moon\">y</a>");
    EXPECT_EQ(result.stringWithoutNonSceneTags, U"<color=#XXXXXX>x</color><color=#XXXXXX>y</color>");
    ASSERT_EQ(result.hrefs.size(), 1u);
    EXPECT_EQ(result.hrefs[0].href, "moon");
    // The "x" of the unlisted link still counts as visible text, so "y" starts at 1.
    EXPECT_EQ(result.hrefs[0].startInTextWithNoTags, 1);
}

TEST(TagProcessing, ManyBracketsAreReadInOneGo) {
    // No bracket is ever closed. Searching the rest of the text anew from each one would take
    // about 11 billion steps.
    const std::u32string brackets(150000, U'<');
    EXPECT_EQ(Process(brackets).stringWithoutNonSceneTags, brackets);
}

}  // namespace
}  // namespace Tovu::Interface::TagProcessing
