/*
 * Writes passes, their segments and single directions as text, either by the clocks of a time zone
 * or in minutes from a given date. The clock form picks a day and a zone name for the moments it
 * shows and fills gaps with dashes; the short forms leave gaps out and share EventText, which puts
 * the minutes before the direction from LookText. Angles come in as radians and go out in degrees,
 * unless radians are asked for. Nothing is kept between calls.
 */
#include "astronomy/satellites/passes/PassText.h"

#include <fmt/chrono.h>
#include <fmt/ranges.h>

#include <algorithm>

#include "astronomy/mechanics/time/AstroDate.h"
#include "mathlib/MathEx.h"

namespace Tovu::Astronomy::Satellites {

using MathLib::MathEx::Rad2Deg;

namespace {

// To the nearest second.
AstroDate DateAt(double jd, const AstronomyTimeZoneInfo& zone) {
    // Half a second on top turns the cutting of the fraction into rounding: 9.6 s becomes 10.1 s
    // and shows as 10.
    return {jd + 0.5 / 86400, zone};
}

std::string EventText(const AzElTime& event, double fromJd, bool showElevation, bool inDegrees) {
    return fmt::format("{:6.2f}: {}", (event.jd - fromJd) * 1440,
                       LookText(event.azimuth, event.elevation, showElevation, inDegrees));
}

bool IsSummerTime(const AstroDate& date) {
    // Standard time is the smaller offset of January and July, which holds north and south of the
    // equator: +1 and +2 give 1, +11 and +10 give 10. Where the clocks stay as they are both
    // offsets are equal, and no date exceeds them.
    const auto offset = [&](int month) { return AstroDate(date.year, month, 1, date.timeZone).UtcOffset(); };
    return date.UtcOffset() > std::min(offset(1), offset(7));
}

}  // namespace

std::string ToString(const PassData& pass, const AstronomyTimeZoneInfo& zone, std::string_view zoneName,
                     std::string_view zoneNameDst) {
    // The day comes from the first event that is there, so a pass over midnight carries the date
    // of its rise.
    const auto& any = pass.Aos ? pass.Aos : pass.Max ? pass.Max : pass.Los;
    if (!any && !pass.DecayJd) return {};
    const AstroDate day = DateAt(any ? any->jd : *pass.DecayJd, zone);
    // Asked anew for each moment, so a pass across the change of clocks shows both names.
    const auto nameAt = [&](const AstroDate& date) { return IsSummerTime(date) ? zoneNameDst : zoneName; };
    const auto clock = [&](double jd) {
        const AstroDate date = DateAt(jd, zone);
        return fmt::format(" {:02}:{:02}:{:02} {} ", date.hour, date.minute, date.seconds, nameAt(date));
    };
    const std::string missing = fmt::format(" --:--:-- {} ", nameAt(day));

    std::string text = fmt::format("{:04}-{:02}-{:02}", day.year, day.month, day.day);
    if (pass.DecayJd) return text + clock(*pass.DecayJd) + "DECAY";
    text += pass.Aos ? fmt::format("{}AOS [AZ {:03.0f}]", clock(pass.Aos->jd), pass.Aos->azimuth * Rad2Deg)
                     : missing + "AOS [AZ ---]";
    if (pass.Max) {
        text += fmt::format("{}MAX [AZ {:03.0f} EL {:4.1f}]", clock(pass.Max->jd), pass.Max->azimuth * Rad2Deg,
                            pass.Max->elevation * Rad2Deg);
    } else if (pass.Los) {
        text += missing + "MAX [AZ --- EL --.-]";
    }
    text += pass.Los ? fmt::format("{}LOS [AZ {:03.0f}]", clock(pass.Los->jd), pass.Los->azimuth * Rad2Deg)
                     : missing + "LOS [AZ ---]";
    return text;
}

std::string LookText(double azimuth, double elevation, bool showElevation, bool inDegrees) {
    std::string text = inDegrees ? fmt::format("[AZ {:5.1f}", azimuth * Rad2Deg) : fmt::format("[AZ {:4.2f}", azimuth);
    if (showElevation) {
        text += inDegrees ? fmt::format(" EL {:4.1f}", elevation * Rad2Deg) : fmt::format(" EL {:5.2f}", elevation);
    }
    return text + "]";
}

std::string ToString(const PassSegment& segment, double fromJd, bool showElevation, bool inDegrees) {
    // Both end seconds count: from minute 0 to minute 10 there are 601 seconds, written as 10.02.
    return fmt::format("{} {} {} {:4.2f}", EventText(segment.start, fromJd, showElevation, inDegrees),
                       EventText(segment.stop, fromJd, showElevation, inDegrees), segment.isVisible ? "T" : "F",
                       segment.DurationMin());
}

std::string ToString(const PassData& pass, double fromJd) {
    std::vector<std::string> parts;
    if (pass.Aos) parts.push_back("AOS: " + EventText(*pass.Aos, fromJd, false, true));
    if (pass.Max) parts.push_back("MAX: " + EventText(*pass.Max, fromJd, true, true));
    if (pass.Los) parts.push_back("LOS: " + EventText(*pass.Los, fromJd, false, true));
    if (pass.DecayJd) parts.push_back(fmt::format("Decay: {:7.2f}", (*pass.DecayJd - fromJd) * 1440));
    return fmt::format("{}", fmt::join(parts, " "));
}

std::string PeriodText(std::chrono::sys_seconds start, std::chrono::sys_seconds stop, int overlapCount) {
    return fmt::format("{:%F %T} {:%F %T} : {}", fmt::gmtime(start), fmt::gmtime(stop), overlapCount);
}

}  // namespace Tovu::Astronomy::Satellites
