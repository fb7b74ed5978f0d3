/*
 * Compares formatted numbers with the exact text expected, first by pattern and then in the
 * shortest form.
 */
#include "engine/base/NumberText.h"

#include <gtest/gtest.h>

namespace Engine {
namespace {

// Covers the edges of rounding and padding. 99.95 with "00.0" carries through all its nines and
// grows wider than its pattern; 1e17 has more places than the 15 digits kept, and zeros fill the
// rest; -0.4 rounds to zero and loses its sign.
TEST(NumberText, FollowsThePattern) {
    const struct {
        double value;
        const char* pattern;
        const char* text;
    } cases[] = {
        {2.5, "0", "3"},
        {-2.5, "0", "-3"},
        {0.5, "0", "1"},
        {0.49, "0", "0"},
        {-0.4, "0", "0"},
        {0, "0.0", "0.0"},
        {5, "00", "05"},
        {125, "00", "125"},
        {1.005, "0.00", "1.01"},
        {0.285, "0.00", "0.29"},
        {9.996, "0.00", "10.00"},
        {99.95, "00.0", "100.0"},
        {12.5, "0.##", "12.5"},
        {12, "0.##", "12"},
        {1200, "0.##", "1200"},
        {0.004, "0.##", "0"},
        {-0.004, "0.##", "0"},
        {14.4, "0.###", "14.4"},
        {0.0625, "0.###", "0.063"},
        {3.04, "00.00", "03.04"},
        {1e-9, "0.00", "0.00"},
        {123456789012, "0", "123456789012"},
        {1e17, "0.0", "100000000000000000.0"},
        {0.0996, "0.00", "0.10"},
        {0.06, "0.0", "0.1"},
        {0.04, "0.0", "0.0"},
        {1.25, "0.0#", "1.25"},
        {1, "0.0#", "1.0"},
    };
    // A failure prints the value and the pattern, since all cases share this line.
    for (const auto& [value, pattern, text] : cases) EXPECT_EQ(FormatNumber(value, pattern), text) << value << pattern;
}

TEST(NumberText, ShowsNoResidueOfBinaryFractions) {
    // The product is 7.4564520000000005 as a double; the residue lies beyond the 15th digit.
    EXPECT_EQ(FormatNumber(12 * 0.621371), "7.456452");
    EXPECT_EQ(FormatNumber(0.1 + 0.2), "0.3");
    EXPECT_EQ(FormatNumber(-0.0), "0");
    EXPECT_EQ(FormatNumber(80), "80");
}

}  // namespace
}  // namespace Engine
