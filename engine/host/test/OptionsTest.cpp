/*
 * Checks that ParseOptions reads each kind of value and that a wrong one raises an OptionError
 * which names its option.
 */
#include "engine/host/Options.h"

#include <gtest/gtest.h>

namespace Engine {
namespace {

// Puts a program name in front, since the first entry of a command line is no option.
Options Parse(std::vector<const char*> arguments) {
    arguments.insert(arguments.begin(), "quenvar");
    return ParseOptions(static_cast<int>(arguments.size()), arguments.data());
}

TEST(Options, AreRead) {
    const Options o = Parse({"--headless", "--size", "800x600", "--insets", "1,2,3,4.5", "--clock", "2026-06-21T19:30Z",
                             "--place", "46.54,-7.96", "--frames", "3"});
    EXPECT_TRUE(o.headless);
    EXPECT_EQ(o.width, 800);
    EXPECT_EQ(o.insets, (Insets{1, 2, 3, 4.5f}));
    // Seconds since 1970, followed by six digits for the microseconds.
    EXPECT_EQ(o.clock->time_since_epoch().count(), 1782070200'000000);
    EXPECT_EQ(o.place->second, -7.96);
    EXPECT_EQ(o.frames, 3);
}

TEST(Options, AWrongOneIsNamed) {
    // Some look right at first: nan fails no simple comparison with a limit, and the last date has
    // the right length but its signs in other places.
    const std::vector<std::vector<const char*>> cases = {
        {"--speed"},
        {"--size", "800"},
        {"--size", "0x10"},
        {"--density", "high"},
        {"--insets", "1,2,3"},
        {"--clock", "2026-02-30T10:00Z"},
        {"--place", "91,0"},
        {"--frames", "0"},
        {"--place", "nan,0"},
        {"--script"},
        {"--clock", "2026-262-1T10:00Z"},
    };
    for (const auto& arguments : cases) {
        try {
            Parse(arguments);
            ADD_FAILURE() << arguments[0];
        } catch (const OptionError& error) {
            EXPECT_NE(std::string(error.what()).find(arguments[0]), std::string::npos) << error.what();
        }
    }
}

}  // namespace
}  // namespace Engine
