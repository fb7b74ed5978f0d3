/*
 * Writes times and durations as short texts on the clocks of a place. Time and Period share Write,
 * which rounds to the minute and gives a dash for a date that is 0 or cannot be converted.
 */
#include "app/today/DayTexts.h"

#include "astronomy/mechanics/time/TimeUtils.h"
#include "common/foundation/texts/Culture.h"
#include "common/foundation/texts/DateTimeFormatter.h"
#include "common/foundation/texts/DateTimePatterns.h"
#include "common/foundation/texts/Localization.h"
#include "engine/math/Rounding.h"
#include "sky/model/texts/FormatUtils.h"

namespace Tovu::Quenvar::DayTexts {
namespace {

using Sky::SkyParams;
namespace Dates = Formatters::DateTimeFormatter;

const std::string kNone = "–";

std::string Write(double jd, const SkyParams& place, const std::string& pattern) {
    const auto exact = TimeUtils::LocalDate(jd, place.TimeZone);
    const auto nearest = TimeUtils::LocalDate(jd + SkyParams::Minute / 2, place.TimeZone);
    if (jd == 0 || !exact || !nearest) return kNone;
    // 0:00 would be the beginning of the day whose last seconds these are.
    const bool isSameDay = floor<std::chrono::days>(*exact) == floor<std::chrono::days>(*nearest);
    // The half minute added above makes a pattern without seconds round instead of cut: 12:30:40
    // becomes 12:31, but 23:59:40 stays 23:59.
    return Localization::RegionCultureInfo().Format(CalendarTime(isSameDay ? *nearest : *exact), pattern);
}

}  // namespace

std::string Time(double jd, const SkyParams& place) {
    return Write(jd, place, Dates::TimePattern(Dates::Style::Short));
}

std::string Period(double begin, double end, const SkyParams& place) {
    const std::string pattern = Formatters::WithoutHalves(Dates::TimePattern(Dates::Style::Short));
    // A missing side stays empty, as the dash from Write would stand next to the one between the
    // times.
    const auto write = [&](double jd) { return jd == 0 ? "" : Write(jd, place, pattern); };
    return write(begin) + kNone + write(end);
}

std::string Duration(double days) {
    // Rounds to whole minutes, for durations that are not negative: 0.3 days are 432 minutes, so 7
    // hours and 12 minutes.
    const int minutes = Engine::Truncate<int>(days * 1440 + 0.5);
    return Sky::FormatUtils::TimeToString(minutes / 60, minutes % 60);
}

}  // namespace Tovu::Quenvar::DayTexts
