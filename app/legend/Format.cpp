/*
 * Turns the numbers of the legend and the tables into short texts. FormatTableValue looks up the
 * form of a kind and hands the value to the function that writes this form;
 * FormatDefaultTableValue sends sample values mostly through the same path, so that columns are
 * measured by real texts. Missing values become "-", but what counts as missing depends on the
 * form: 0 for times, a negative number for percentages, either of them for ratios and short
 * durations. Colours of events are chosen apart from this, by the layer that an event belongs to.
 */
#include "app/legend/Format.h"

#include <fmt/format.h>

#include <cmath>
#include <cstdint>

#include "app/core/providers/ServiceProvider.h"
#include "common/foundation/texts/Culture.h"
#include "common/foundation/texts/Localization.h"
#include "common/interface/look/Styles.h"
#include "engine/base/Global.h"
#include "engine/base/NumberText.h"
#include "engine/math/Rounding.h"
#include "sky/model/texts/AstroDateFormatter.h"

namespace Tovu::Quenvar::Format {
namespace {

using Astronomy::AstroDate;
using Localization::Localize;
using Localization::Number;
using Form = ColumnForm;
using Style = Formatters::DateTimeFormatterStyle;

const std::string kNone = "-";

const char* Sign(double value, bool withPlus) {
    return value < 0 ? "-" : withPlus ? "+" : "";
}

// Whole hours, minutes or seconds.
int Whole(double days, int partsOfDay) {
    // This is the whole length in that unit, cut towards zero, not what is left over. Callers take
    // it % 60 where a larger unit stands before it.
    return Engine::Truncate<int>(days * partsOfDay);
}

}  // namespace

std::string FormatTableValue(double value, ColumnKind kind) {
    const auto local = [&](double jd) { return AstroDate(jd, ServiceProvider::LocationProvider()->TimeZone()); };
    switch (TraitsOf(kind).form) {
        case Form::Time:
            return value == 0 ? kNone : Sky::AstroDateFormatter::FormatTime(local(value), Style::Short);
        // The beginning of a day may fall a hair before midnight.
        case Form::Date:
            // The shift is 0.432 seconds, enough to bring 23:59:59.9 to the date that it is meant
            // for.
            return FormatDateSimple(local(value + 5e-6));
        case Form::SignedAngle:
            return ShortDegreeToString(value, true);
        case Form::Angle:
            // From 359.95 on, one decimal would round up to 360.0: 359.97 is written as 0.0°,
            // 359.94 still as 359.9°.
            return ShortDegreeToString(value < 359.95 ? value : 0, false);  // north is not 360.0°
        case Form::ExactAngle:
            return DegreeToString(value, false);
        case Form::Ratio:
            return FormatRatio(value);
        case Form::Percent:
            return FormatPercent(value);
        case Form::DayLength:
            // A length of 0 is written out in zeros here, while the short form gives "-" for it.
            return FormatTimeInterval(value);
        case Form::Change:
            return FormatTimeIntervalShort(value, true);
        case Form::Duration:
            return value < 0 ? kNone : FormatTimeIntervalShort(value, false);
        case Form::Answer:
            return Localize(value > 0 ? "format_Yes" : "format_No");
        case Form::Age:
            return Localization::RegionCultureInfo().Format(Engine::FormatNumber(value, "0.00"),
                                                            Localize("format_Days"));
    }
    return kNone;
}

// Midnight belongs to the day that it begins. A missing moment, 0, lies before the start of the
// day and would get "⁻¹", so callers have to sort it out first.
const char* DateSign(double moment, double startOfDay, double startOfNextDay) {
    return moment >= startOfNextDay ? "⁺¹" : moment < startOfDay ? "⁻¹" : "";
}

std::string FormatDefaultTableValue(ColumnKind kind) {
    // Julian days begin at noon, so .4322 is 10:22:22 after noon. The sample is read in UTC, or
    // the clocks of the place would change its digits.
    constexpr double day = 1640693.4322;  // 22 December at 22:22:22
    const AstroDate date(day, AstronomyTimeZoneInfo::Utc());
    switch (TraitsOf(kind).form) {
        case Form::Time:
            return Sky::AstroDateFormatter::FormatTime(date, Style::Short);
        case Form::Date:
            return FormatDateSimple(date);
        case Form::Angle:
            return FormatTableValue(222.22, kind);
        case Form::SignedAngle:
        case Form::Ratio:
        case Form::Percent:
            return FormatTableValue(22.22, kind);
        case Form::DayLength:
            // This is 80542 seconds, or 22h 22m 22s. The last decimal is rounded up, because a
            // value a hair too small would be cut to 21 seconds.
            return FormatTableValue(0.932199075, kind);
        case Form::Change:
        case Form::Duration:
            return FormatTableValue(0.0155324075, kind);
        case Form::Answer: {
            const std::string yes = Localize("format_Yes");
            const std::string no = Localize("format_No");
            return yes.size() > no.size() ? yes : no;
        }
        case Form::ExactAngle:
        case Form::Age:
            break;  // in no table
    }
    return FormatTableValue(22.22, kind);
}

std::string FormatDateSimple(const AstroDate& date) {
    return Sky::AstroDateFormatter::FormatDate(date, Style::Short);
}

std::string ShortDegreeToString(double degrees, bool withPlus) {
    return Sign(degrees, withPlus) + Number(std::abs(degrees), "0.0") + "°";
}

std::string DegreeToString(double degrees, bool withPlus) {
    // Rounded before it is split: 59.996 seconds are a minute.
    const auto all = Engine::Truncate<std::int64_t>(std::round(std::abs(degrees) * 360000));
    return fmt::format("{}{}° {:02}' {}\"", Sign(degrees, withPlus), all / 360000, all / 6000 % 60,
                       Number(static_cast<double>(all % 6000) / 100, "00.00"));
}

std::string FormatRatio(double ratio) {
    return ratio <= 0 ? kNone : Number(ratio, "0.0") + " : 1";
}

std::string FormatPercent(double percent) {
    return percent < 0 ? kNone : Localization::Percent(percent, "0.00");
}

std::string FormatTimeInterval(double days) {
    return fmt::format("{:02}{} {:02}{} {:02}{}", Whole(days, 24), Localize("HOUR_SHORT"), Whole(days, 1440) % 60,
                       Localize("MINUTE_SHORT"), Whole(days, 86400) % 60, Localize("SECOND_SHORT"));
}

// Two units are shown: hours and minutes from one hour on, minutes and seconds below that. The
// sign is taken off before the cutting and put in front once, so -0.00173612 days, 150 seconds,
// become "-2m 30s".
std::string FormatTimeIntervalShort(double days, bool useSign) {
    if (days == 0) return kNone;
    const double length = std::abs(days);
    const std::string sign = useSign ? Sign(days, true) : "";
    if (const int hours = Whole(length, 24); hours > 0) {
        return sign + fmt::format("{}{} {:02}{}", hours, Localize("HOUR_SHORT"), Whole(length, 1440) % 60,
                                  Localize("MINUTE_SHORT"));
    }
    return sign + fmt::format("{}{} {:02}{}", Whole(length, 1440), Localize("MINUTE_SHORT"), Whole(length, 86400) % 60,
                              Localize("SECOND_SHORT"));
}

Engine::Color FormatEventColor(TableKind table, std::optional<SkyEventType> event) {
    using enum SkyEventType;
    // Finds the layer whose colour a row takes. Rise, transit and set belong to the day layer of
    // the sun or the moon, and other events have a layer in the sun's table alone. There one end
    // of each light period in the morning and one in the evening is coloured: the end towards the
    // day for the golden hour, the outer end for the twilights. What is not listed gets no layer
    // and so stays transparent.
    const auto layerOf = [&]() -> std::optional<TableKind> {
        if (!event) return {};
        const bool isOfDay = *event == Rise || *event == Transit || *event == Set;
        if (table == TableKind::Moon_CurrentInfo && isOfDay) return TableKind::Moon_DayInfo;
        if (table != TableKind::Sun_CurrentInfo) return {};
        if (isOfDay) return TableKind::Sun_DayInfo;
        switch (*event) {
            case GoldenHourMorningEnd:
            case GoldenHourEveningBegin:
                return TableKind::Sun_GoldenHour;
            case BlueHourMorningEnd:
            case BlueHourEveningBegin:
                return TableKind::Sun_BlueHour;
            case CivilTwilightMorningBegin:
            case CivilTwilightEveningEnd:
                return TableKind::Sun_CivilTwilight;
            case NauticalTwilightMorningBegin:
            case NauticalTwilightEveningEnd:
                return TableKind::Sun_NauticalTwilight;
            case AstronomicalTwilightMorningBegin:
            case AstronomicalTwilightEveningEnd:
                return TableKind::Sun_AstronomicalTwilight;
            default:
                return {};
        }
    };
    const auto layer = layerOf();
    if (!layer) return {0, 0, 0, 0};
    return Engine::Global<Interface::Styles>().ColorByKey(std::string(Name(*layer)) + "_Color");
}

}  // namespace Tovu::Quenvar::Format
