#pragma once

#include <optional>
#include <stdexcept>
#include <string>
#include <utility>

#include "engine/base/Clock.h"
#include "engine/base/Screen.h"

namespace Engine {

// What a person may ask of the host on the command line. The application itself has none.
struct Options {
    bool headless = false;
    int width = 1080;
    int height = 2340;
    float density = 420;
    Insets insets;
    std::string language;                            // empty: the system's
    std::optional<Clock::TimePoint> clock;           // the moment at which the device's clock starts
    std::optional<std::pair<double, double>> place;  // latitude and longitude of the device
    std::string dataFolder;                          // empty: the usual one
    long frames = 0;                                 // quit after so many; 0: when the person or the script does
    std::string screenshot;
    std::string script;
    std::string scene;
    bool help = false;

    // Whether the run is over with the first picture that stays.
    bool EndsAtRest() const { return headless && frames == 0 && script.empty() && !screenshot.empty(); }
};

// The message names the option and says what is wrong.
struct OptionError : std::runtime_error {
    using runtime_error::runtime_error;
};

Options ParseOptions(int count, const char* const* arguments);
extern const char* const kOptionsHelp;

// "2026-06-21T19:30Z", also with seconds; nothing for any other text or an impossible date.
std::optional<Clock::TimePoint> ParseUtc(const std::string& text);

}  // namespace Engine
