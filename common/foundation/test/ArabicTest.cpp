/*
 * Checks the shaping of Arabic letters, first with whole texts and then letter by letter against
 * the character data of ICU. The first test covers the choice of a shape from the neighbours, the
 * second the tables behind LinkChar(), UnlinkChar() and the lam-alef functions. Their expected
 * values come from the library, so no second table has to be kept here.
 */
#include "common/foundation/scripts/Arabic.h"

#include <gtest/gtest.h>
#include <unicode/uchar.h>
#include <unicode/unorm2.h>

namespace Tovu {
namespace {

TEST(Arabic, LettersTakeTheShapesOfTheirPlaces) {
    const struct {
        const char* text;
        const char* linked;
    } cases[] = {
        {"", ""},
        {"ب", "\uFE8F"},
        {"بب", "\uFE91\uFE90"},
        {"ببب", "\uFE91\uFE92\uFE90"},
        {"باب", "\uFE91\uFE8E\uFE8F"},                   // nothing joins behind an alef
        {"سلام", "\uFEB3\uFEFC\uFEE1"},                  // lam and alef become one
        {"لا", "\uFEFB"},                                //
        {"ل\u064Eا", "\uFEFB"},                          // with the vowel sign between them
        {"ب\u064Eب\u064E", "\uFE91\u064E\uFE90\u064E"},  // past vowel signs
        {"ب\u0653ب", "\uFE91\u0653\uFE90"},              // and past other signs
        {"بـب", "\uFE91ـ\uFE90"},                        // along a tatweel
        {"ء", "\uFE80"},                                 //
        {"بء", "\uFE8F\uFE80"},                          // the hamza joins nobody
        {"ab ب1ب", "ab \uFE8F1\uFE8F"},                  // others part them
        {"عىى", "\uFECB\uFBE9\uFEF0"},                   // an alef maksura gets no dots
    };
    for (const auto& [text, linked] : cases) EXPECT_EQ(Arabic::LinkText(text), linked) << text;
}

// Unicode tells from each shape which letter it is, and where.
TEST(Arabic, ShapesAreThoseOfTheStandard) {
    UErrorCode status = U_ZERO_ERROR;
    const UNormalizer2* normalizer = unorm2_getNFKDInstance(&status);
    const auto letterOf = [&](char32_t shape) {
        UChar letters[8];
        // The raw decomposition of a shape begins with its base letter. For a lam-alef shape this
        // is the lam, 0x644, which the lam-alef loop relies on.
        unorm2_getRawDecomposition(normalizer, static_cast<UChar32>(shape), letters, 8, &status);
        return char32_t{letters[0]};
    };
    // The index is also cast to Arabic::Join below, so this order must stay that of its
    // enumerators.
    constexpr int kKinds[] = {U_DT_ISOLATED, U_DT_FINAL, U_DT_INITIAL, U_DT_MEDIAL};
    int shapes = 0;
    for (char32_t letter = 0x621; letter <= 0x64A; ++letter) {
        const int joining = u_getIntPropertyValue(static_cast<UChar32>(letter), UCHAR_JOINING_TYPE);
        if (Arabic::LinkChar(letter, Arabic::Join::Isolated) == letter) continue;  // has no shapes
        EXPECT_EQ(Arabic::IsLinkableAfter(letter), joining == U_JT_DUAL_JOINING);
        EXPECT_EQ(Arabic::IsLinkableBefore(letter), joining != U_JT_NON_JOINING);
        // A letter that joins on both sides has four shapes, one that joins just the letter before
        // it has isolated and final, and one that joins nothing has the isolated one.
        const int count = joining == U_JT_DUAL_JOINING ? 4 : joining == U_JT_RIGHT_JOINING ? 2 : 1;
        for (int join = 0; join < count; ++join, ++shapes) {
            const char32_t shape = Arabic::LinkChar(letter, static_cast<Arabic::Join>(join));
            EXPECT_EQ(letterOf(shape), letter);
            EXPECT_EQ(u_getIntPropertyValue(static_cast<UChar32>(shape), UCHAR_DECOMPOSITION_TYPE), kKinds[join]);
            EXPECT_EQ(Arabic::UnlinkChar(shape), letter);
            // The initial and medial shapes of the alef maksura lie below 0xFE80, outside the
            // range, yet UnlinkChar() still has to know them.
            EXPECT_EQ(Arabic::InUnlinkRange(shape), shape >= 0xFE80) << "but for the alef maksura";
        }
    }
    // Guards against letters skipped by mistake: 24 letters with four shapes, 11 with two and the
    // hamza with one make 96 + 22 + 1 = 119.
    EXPECT_EQ(shapes, 119);
    for (const char32_t alef : {0x622, 0x623, 0x625, 0x627}) {
        // Nothing joins behind an alef, so the pair has no initial or medial shape.
        for (const Arabic::Join join : {Arabic::Join::Isolated, Arabic::Join::Final}) {
            const char32_t shape = Arabic::LinkLamAlef(alef, join);
            EXPECT_TRUE(letterOf(shape) == 0x644 && Arabic::IsLamAlefChar(shape));
            EXPECT_EQ(Arabic::UnlinkLamAlef(shape), alef);
            EXPECT_TRUE(Arabic::InUnlinkRange(shape));
        }
    }
    // 0x624 is a waw with hamza and no alef, so it comes back unchanged, as does a Latin letter
    // from UnlinkChar().
    EXPECT_EQ(Arabic::LinkLamAlef(0x624, Arabic::Join::Final), char32_t{0x624});
    EXPECT_EQ(Arabic::UnlinkChar('a'), U'a');
    // Tries a plain letter and the two neighbours of the range, which runs from 0xFE80 to 0xFEFC.
    EXPECT_FALSE(Arabic::InUnlinkRange(0x644) || Arabic::InUnlinkRange(0xFE7F) || Arabic::InUnlinkRange(0xFEFD));
}

}  // namespace
}  // namespace Tovu
