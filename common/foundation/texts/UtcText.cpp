/*
 * Turns written moments into time points in UTC and back. Parse walks through the text once with a
 * Reader, piece by piece, without looking at errors on the way: after a misfit the Reader has
 * nothing left and yields zeros. Only at the end does it ask whether all went well, check the
 * ranges and take off the zone's offset. Format cuts the moment to whole seconds.
 */
#include "common/foundation/texts/UtcText.h"

#include <fmt/format.h>

#include <chrono>

namespace Tovu::UtcText {
namespace {

using namespace std::chrono;

// Takes a text apart from the left; whatever doesn't fit makes it fail for good.
class Reader {
public:
    explicit Reader(std::string_view text) : rest_(text) {}

    int Number(std::size_t digits) {
        if (rest_.size() < digits) return Fail();
        int value = 0;
        for (const char c : rest_.substr(0, digits)) {
            if (c < '0' || c > '9') return Fail();
            value = value * 10 + (c - '0');
        }
        rest_.remove_prefix(digits);
        return value;
    }
    // A character that doesn't fit is no error here, which is how optional parts are tried. Expect
    // makes it one.
    bool Next(std::string_view any) {
        if (rest_.empty() || any.find(rest_.front()) == any.npos) return false;
        taken_ = rest_.front();
        rest_.remove_prefix(1);
        return true;
    }
    void Expect(std::string_view any) {
        if (!Next(any)) Fail();
    }
    char Taken() const { return taken_; }
    bool AtDigit() const { return !rest_.empty() && rest_.front() >= '0' && rest_.front() <= '9'; }
    bool Ended() const { return good_ && rest_.empty(); }

private:
    // With the rest emptied, later calls find nothing and loops over digits end.
    int Fail() {
        good_ = false;
        rest_ = {};
        return 0;
    }

    std::string_view rest_;
    char taken_ = 0;
    bool good_ = true;
};

}  // namespace

std::optional<Engine::Clock::TimePoint> Parse(std::string_view text) {
    while (!text.empty() && text.front() == ' ') text.remove_prefix(1);
    while (!text.empty() && text.back() == ' ') text.remove_suffix(1);
    Reader reader(text);
    const int year = reader.Number(4);
    reader.Expect("-");
    const int month = reader.Number(2);
    reader.Expect("-");
    const int day = reader.Number(2);
    // The types are written out in full because the local numbers hide their short names.
    const year_month_day date{std::chrono::year(year), std::chrono::month(static_cast<unsigned>(month)),
                              std::chrono::day(static_cast<unsigned>(day))};

    int hour = 0, minute = 0, second = 0;
    microseconds fraction{};
    minutes ahead{};
    if (reader.Next("Tt ")) {
        hour = reader.Number(2);
        reader.Expect(":");
        minute = reader.Number(2);
        if (reader.Next(":")) second = reader.Number(2);
        if (reader.Next(".,")) {
            if (!reader.AtDigit()) return std::nullopt;
            // The first digit counts 100000 microseconds, so ".250" gives 200000 + 50000. From the
            // seventh digit on the unit is 0: those digits are read but add nothing.
            for (int unit = 100000; reader.AtDigit(); unit /= 10) fraction += microseconds(reader.Number(1) * unit);
        }
        reader.Next(" ");
        if (reader.Next("+-")) {
            const int sign = reader.Taken() == '-' ? -1 : 1;
            const int hours = reader.Number(2);
            reader.Next(":");
            // The sign covers the minutes too: "-03:30" is -210. "+0530" and "+05" are read as
            // well, as 330 and 300.
            ahead = minutes(sign * (hours * 60 + (reader.AtDigit() ? reader.Number(2) : 0)));
        } else {
            reader.Next("Zz");
        }
    }
    // date.ok() turns away days such as February 30. A leap second, written as 60, is refused.
    if (!reader.Ended() || !date.ok() || year < 1 || hour > 23 || minute > 59 || second > 59) return std::nullopt;
    // A zone ahead of UTC shows a later time, so its offset is subtracted: 18:30 at +01:00 is
    // 17:30.
    return sys_days(date) + hours(hour) + minutes(minute) + seconds(second) + fraction - ahead;
}

std::string Format(Engine::Clock::TimePoint utc) {
    // Rounds down, also before 1970: one second before that year is day -1 at 23:59:59, not day 0
    // with a negative time.
    const auto day = floor<days>(utc);
    const year_month_day date(day);
    const hh_mm_ss time(floor<seconds>(utc - day));
    return fmt::format("{:04}-{:02}-{:02} {:02}:{:02}:{:02}Z", static_cast<int>(date.year()),
                       static_cast<unsigned>(date.month()), static_cast<unsigned>(date.day()), time.hours().count(),
                       time.minutes().count(), time.seconds().count());
}

}  // namespace Tovu::UtcText
