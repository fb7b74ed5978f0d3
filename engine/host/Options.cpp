/*
 * Reads the command line from left to right into Options and throws OptionError at the first thing
 * that does not fit. The small parsers above ParseOptions return an empty result for malformed
 * text, and the branch of each option turns that into a message with the expected form. An option
 * given twice keeps its last value.
 */
#include "engine/host/Options.h"

#include <charconv>
#include <string_view>
#include <vector>

namespace Engine {

// Kept in step by hand with the names in ParseOptions: a new option appears in the help only when
// it is added here too.
const char* const kOptionsHelp =
    R"(Options (for developing and picturing; the application needs none):
  --scene NAME               start with this scene
  --headless                 no window; time advances by 1/60 s a frame
  --size 1080x2340           screen size in pixels
  --density 420              dots per inch
  --insets T,R,B,L           what notch and system bars cover, in pixels
  --language de              language of the device
  --clock 2026-06-21T19:30Z  moment at which the device's clock starts
  --place 46.54,7.96         latitude and longitude of the device
  --data DIR                 folder for preferences and files
  --frames N                 quit after N frames
  --screenshot FILE.png      save the last frame; with --headless alone, the first one that stays as it is
  --script FILE              do the steps of this file, then quit
)";

namespace {

// The whole text must be the number: "12px", " 5", "+5" and an empty text give nothing, and so
// does a value too large for T. The locale plays no part, so the decimal sign is always a point.
template <class T>
std::optional<T> ParseNumber(std::string_view text) {
    T value{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
    return value;
}

// Numbers between separators; empty when any is no number or the count differs.
template <class T>
std::vector<T> ParseNumbers(std::string_view text, char separator, std::size_t count) {
    std::vector<T> values;
    while (true) {
        // For "1080x2340" the first round finds the separator at 4, reads 1080 and drops five
        // characters. The second finds none, reads 2340 and ends.
        const std::size_t end = text.find(separator);
        const std::optional<T> value = ParseNumber<T>(text.substr(0, end));
        if (!value) return {};
        values.push_back(*value);
        if (end == text.npos) break;
        // A separator at the end leaves an empty rest, which is no number, so "1080x" fails.
        text.remove_prefix(end + 1);
    }
    if (values.size() != count) return {};
    return values;
}

}  // namespace

std::optional<Clock::TimePoint> ParseUtc(const std::string& text) {
    const std::string_view view = text;
    const bool hasSeconds = view.size() == 20;
    // The length comes first, so that the characters at 7 and 10 exist. 17 is the form without
    // seconds, 20 the one with them.
    if ((view.size() != 17 && !hasSeconds) || view.back() != 'Z' || view[10] != 'T' || view[7] != '-')
        return std::nullopt;
    const auto date = ParseNumbers<int>(view.substr(0, 10), '-', 3);
    // Leaves out the eleven characters up to the T and the final Z: 17 - 12 = 5 for "19:30", 20 -
    // 12 = 8 for "19:30:45".
    const auto time = ParseNumbers<int>(view.substr(11, view.size() - 12), ':', hasSeconds ? 3 : 2);
    if (date.empty() || time.empty()) return std::nullopt;
    using namespace std::chrono;
    // The minus sign is the separator here, so no part can be negative and the casts to unsigned
    // do not wrap.
    const year_month_day day{year(date[0]), month(static_cast<unsigned>(date[1])),
                             std::chrono::day(static_cast<unsigned>(date[2]))};
    const int second = hasSeconds ? time[2] : 0;
    // The calendar refuses days such as 30 February. Parts of the time can be negative, as their
    // separator is a colon, hence the tests against 0.
    if (!day.ok() || time[0] < 0 || time[0] > 23 || time[1] < 0 || time[1] > 59 || second < 0 || second > 59) {
        return std::nullopt;
    }
    return sys_days(day) + hours(time[0]) + minutes(time[1]) + seconds(second);
}

Options ParseOptions(int count, const char* const* arguments) {
    Options options;
    // The first argument is the name of the program.
    for (int i = 1; i < count; ++i) {
        // A copy, so that messages still name the option after value() has moved on to the next
        // argument.
        const std::string name = arguments[i];
        const auto value = [&]() -> std::string {
            if (i + 1 >= count) throw OptionError("The option " + name + " needs a value.");
            // Moves the loop's own index, so the value is not read as an option afterwards. Each
            // branch may call this only once.
            return arguments[++i];
        };
        const auto wrong = [&](const std::string& given, const std::string& expected) {
            return OptionError("The option " + name + " takes " + expected + ", not \"" + given + "\".");
        };
        if (name == "--headless") {
            options.headless = true;
        } else if (name == "--help") {
            // Reading goes on, so a wrong option after --help still throws.
            options.help = true;
        } else if (name == "--size") {
            const std::string text = value();
            const auto size = ParseNumbers<int>(text, 'x', 2);
            // The test for empty comes first, because malformed text leaves no elements to
            // compare.
            if (size.empty() || size[0] < 16 || size[1] < 16 || size[0] > 8192 || size[1] > 8192) {
                throw wrong(text, "a size from 16x16 to 8192x8192");
            }
            options.width = size[0];
            options.height = size[1];
        } else if (name == "--density") {
            const std::string text = value();
            const auto density = ParseNumber<float>(text);
            // Written as a negated range because "nan" parses as a number and fails every
            // comparison: this way it is refused.
            if (!density || !(*density >= 40 && *density <= 2000)) throw wrong(text, "dots per inch from 40 to 2000");
            options.density = *density;
        } else if (name == "--insets") {
            const std::string text = value();
            const auto insets = ParseNumbers<float>(text, ',', 4);
            if (insets.empty()) throw wrong(text, "four numbers, top,right,bottom,left");
            options.insets = {insets[0], insets[1], insets[2], insets[3]};
        } else if (name == "--language") {
            options.language = value();
        } else if (name == "--clock") {
            const std::string text = value();
            options.clock = ParseUtc(text);
            if (!options.clock) throw wrong(text, "a moment such as 2026-06-21T19:30Z");
        } else if (name == "--place") {
            const std::string text = value();
            const auto place = ParseNumbers<double>(text, ',', 2);
            // Negated for the same reason as the density. Latitude comes first.
            if (place.empty() || !(std::abs(place[0]) <= 90 && std::abs(place[1]) <= 180)) {
                throw wrong(text, "latitude,longitude in degrees");
            }
            options.place = {place[0], place[1]};
        } else if (name == "--data") {
            options.dataFolder = value();
        } else if (name == "--frames") {
            const std::string text = value();
            const auto frames = ParseNumber<long>(text);
            // Zero is refused because Host::RunFrames takes it for no limit.
            if (!frames || *frames < 1) throw wrong(text, "a number of frames from 1 up");
            options.frames = *frames;
        } else if (name == "--screenshot") {
            options.screenshot = value();
        } else if (name == "--script") {
            options.script = value();
        } else if (name == "--scene") {
            options.scene = value();
        } else {
            throw OptionError("There is no option " + name + "; --help lists them.");
        }
    }
    return options;
}

}  // namespace Engine
