/*
 * Checks small helpers: lookup with a default, SHA-256 digests, comparison of names, and ranges
 * kept as a low end and a length.
 */
#include "common/foundation/basics/Extensions.h"

#include <gtest/gtest.h>

#include <map>

#include "common/foundation/basics/Range.h"

namespace Tovu {
namespace {

TEST(ExtensionsTest, AStoredZeroIsAValue) {
    const std::map<std::string, int> map{{"zero", 0}};
    EXPECT_EQ(GetOrElse(map, "zero", 7), 0);
    EXPECT_EQ(GetOrElse(map, "other", 7), 7);
}

// FIPS 180-2, and the digest of nothing.
TEST(ExtensionsTest, DigestsAreThePublishedOnes) {
    EXPECT_EQ(Sha256Hash(""), "e3b0c44298fc1c149afbf4c8996fb92427ae41e4649b934ca495991b7852b855");
    EXPECT_EQ(Sha256Hash("abc"), "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
}

TEST(ExtensionsTest, NamesStandAsInADictionary) {
    const char* names[] = {"Albor", "Čapek", "Clavius", "Élysée", "Von Kármán", "zach"};
    // Comparing bytes would put "Čapek" and "Élysée" after "zach", as their first letters lie
    // outside ASCII.
    for (std::size_t i = 1; i < std::size(names); ++i) EXPECT_LT(CompareInvariant(names[i - 1], names[i]), 0) << i;
    EXPECT_EQ(CompareInvariant("Mare", "Mare"), 0);
}

TEST(RangeTest, KeepsLowAndLength) {
    EXPECT_EQ(DoubleRange::CreateFromBounds(2, 5), (DoubleRange{2, 3}));
    EXPECT_EQ((FloatRange{1.5f, 2}).ToString(), "(1.5 ; 3.5)");
    // Bounds in the wrong order aren't swapped: 3 and 1 give the length -2, and so the high end 3
    // - 2 = 1.
    EXPECT_EQ(DoubleRange::CreateFromBounds(3, 1).High(), 1);
}

}  // namespace
}  // namespace Tovu
