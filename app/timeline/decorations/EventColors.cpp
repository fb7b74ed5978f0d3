/*
 * Turns the events of the Sun and the Moon into coloured moments and tells which light reigns at a
 * given time. An update replaces colors_ with the events that kMeanings knows, either those of the
 * Sun's day or those of the year; FilterEvents and PhaseAt then only read that list. Callers must
 * therefore update first, over a span that reaches back far enough to hold the event that began
 * the light. Colours come through the settings that the helper was made with.
 */
#include "app/timeline/decorations/EventColors.h"

#include <algorithm>
#include <ranges>

#include "app/core/providers/ServiceProvider.h"
#include "app/timeline/decorations/TimeLineView.h"
#include "astronomy/mechanics/time/TimeUtils.h"
#include "common/interface/look/Styles.h"
#include "engine/base/Global.h"

namespace Tovu::Quenvar::UI {
namespace {

using C = EventColorType;
using E = SkyEventType;

// The altitude at which the golden hour ends. A noon below it begins no day.
constexpr double kDayAltitude = 6;

// An event and the light after it can differ in colour: sunrise has that of RiseSet, while the
// light it begins has that of GoldenHours.
struct Meaning {
    E event;
    C color;
    std::string_view phase;  // the light that begins; empty for events of the year
    C phaseColor;
};

// The phases are literals, so the views that PhaseAt hands out stay valid. Rows without a phase
// are the events of the year; their phaseColor is not read, as PhaseAt returns before it.
constexpr Meaning kMeanings[] = {
    {E::AstronomicalTwilightMorningBegin, C::Astronomical, "AstronomicalTwilight", C::Astronomical},
    {E::NauticalTwilightMorningBegin, C::Nautical, "NauticalTwilight", C::Nautical},
    {E::CivilTwilightMorningBegin, C::Civil, "BlueHour", C::BlueHours},
    {E::BlueHourMorningEnd, C::BlueHours, "CivilTwilight", C::Civil},
    {E::Rise, C::RiseSet, "GoldenHour", C::GoldenHours},
    {E::GoldenHourMorningEnd, C::GoldenHours, "Day", C::Day},
    {E::Transit, C::RiseSet, "Day", C::Day},
    {E::GoldenHourEveningBegin, C::GoldenHours, "GoldenHour", C::GoldenHours},
    {E::Set, C::RiseSet, "CivilTwilight", C::Civil},
    {E::BlueHourEveningBegin, C::BlueHours, "BlueHour", C::BlueHours},
    {E::CivilTwilightEveningEnd, C::Civil, "NauticalTwilight", C::Nautical},
    {E::NauticalTwilightEveningEnd, C::Nautical, "AstronomicalTwilight", C::Astronomical},
    {E::AstronomicalTwilightEveningEnd, C::Astronomical, "Night", C::Night},
    {E::SpringEquinox, C::Equinox},
    {E::AutumnalEquinox, C::Equinox},
    {E::SummerSolstice, C::Solstice},
    {E::WinterSolstice, C::Solstice},
    {E::FullMoon, C::FullMoon},
    {E::NewMoon, C::NewMoon},
};

// Null for an event without a row, which Take then leaves out.
const Meaning* Find(E event) {
    const auto* found = std::ranges::find(kMeanings, event, &Meaning::event);
    return found != std::end(kMeanings) ? found : nullptr;
}

}  // namespace

Engine::Color EventColorSettings::ColorByKey(EventColorType type) const {
    const auto found = colors.find(type);
    if (found == colors.end()) return {1, 0, 1, 1};
    return Engine::Global<Interface::Styles>().ColorByKey(found->second);
}

// Lives as long as the program, which matters because EventColorsHelper keeps only a reference to
// its settings.
const EventColorSettings& EventColorSettings::Names() {
    static const EventColorSettings settings{{{C::RiseSet, "TimeLineRiseSet"},
                                              {C::GoldenHours, "TimeLineGoldenHours"},
                                              {C::BlueHours, "TimeLineBlueHours"},
                                              {C::Astronomical, "TimeLineAstronomical"},
                                              {C::Nautical, "TimeLineNautical"},
                                              {C::Civil, "TimeLineCivil"},
                                              {C::Night, "TimeLineNight"},
                                              {C::Day, "TimeLineDay"},
                                              {C::Solstice, "TimeLineSolstice"},
                                              {C::Equinox, "TimeLineEquinox"},
                                              {C::FullMoon, "TimeLineFullMoon"},
                                              {C::NewMoon, "TimeLineNewMoon"}}};
    return settings;
}

// Has no entries for blue hours, day, night, seasons or the Moon. Whoever paints with these has to
// leave such events out, as DayBackground::IsStop does, or they turn magenta.
const EventColorSettings& EventColorSettings::Grounds() {
    static const EventColorSettings settings{{{C::RiseSet, "TimeLineGroundRiseSet"},
                                              {C::GoldenHours, "TimeLineGroundGoldenHours"},
                                              {C::Astronomical, "TimeLineGroundAstronomical"},
                                              {C::Nautical, "TimeLineGroundNautical"},
                                              {C::Civil, "TimeLineGroundCivil"}}};
    return settings;
}

void EventColorsHelper::UpdateShortEvents(const SkyParams& param, double period) {
    Take(ServiceProvider::SkyDataProvider()->SunDataCalculator().ShortEventsData(param, period), false);
}

void EventColorsHelper::UpdateLongEvents(const SkyParams& param, double period) {
    Take(LongEventsOfAll(param, period), true);
}

void EventColorsHelper::Take(const std::vector<EventData>& events, bool isLong) {
    colors_.clear();
    for (const EventData& event : events) {
        const Meaning* meaning = Find(event.Type);
        // An empty phase marks an event of the year, so each kind of update keeps its own events
        // and drops the others.
        if (!meaning || meaning->phase.empty() != isLong) continue;
        // At noon it is day already, unless the Sun stays low.
        const bool isLowNoon = event.Type == E::Transit && event.Position.Altitude < kDayAltitude;
        // If the Sun reaches only 4° at noon, Transit is still listed but begins no light, and
        // PhaseAt goes on to sunrise and its golden hour.
        colors_.push_back({Name(event.Type), event.Jd(), settings_.ColorByKey(meaning->color), !isLowNoon});
    }
}

std::vector<JdColor> EventColorsHelper::FilterEvents(const SkyParams& param, double period,
                                                     const Filter& filter) const {
    std::vector<JdColor> found;
    std::ranges::copy_if(colors_, std::back_inserter(found), [&](const JdColor& event) {
        // Both ends count, so an event exactly between two adjoining periods is found in both. An
        // empty filter lets all pass.
        return event.Jd >= param.Jd && event.Jd <= param.Jd + period && (!filter || filter(event));
    });
    return found;
}

std::optional<JdColor> EventColorsHelper::PhaseAt(double jd) const {
    // Relies on colors_ being in order of time: the first match from the back is the latest. With
    // civil twilight from 5:30 and sunrise at 6:00, 6:20 gives GoldenHour since 6:00. At 6:00
    // sharp it is still BlueHour or whatever began before, as an event counts only after its
    // moment.
    const auto backwards = colors_ | std::views::reverse;
    const auto last =
        std::ranges::find_if(backwards, [&](const JdColor& event) { return event.BeginsLight && event.Jd < jd; });
    if (last == backwards.end()) return std::nullopt;
    // Neither lookup is checked for failure, because Take stores only events that have a row here,
    // under their own names.
    const Meaning& meaning = *Find(*SkyEventTypeOf(last->Type));
    // After an update with the events of the year, this is the way out for each of them.
    if (meaning.phase.empty()) return std::nullopt;
    return JdColor{meaning.phase, last->Jd, settings_.ColorByKey(meaning.phaseColor)};
}

SkyParams DayBefore(const SkyParams& param) {
    // Days are those of the time zone. For Tuesday 15:00 it gives Monday 0:00, and kThreeDays from
    // there reach the end of Wednesday.
    return {TimeUtils::StartOfPreviousDay(param.Jd, param.TimeZone), param};
}

}  // namespace Tovu::Quenvar::UI
