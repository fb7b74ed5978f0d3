/*
 * Answers what the legend shows for a kind, by asking the calculators of the sun, the moon and the
 * Milky Way and writing the result through Format. GetDataString picks the calculator and passes
 * either the shown moment or the shown day; the helpers above it put together texts of several
 * parts, such as a time with its azimuth or a period with two ends. Nothing is stored between
 * calls, so each answer fits the moment and place that the data provider has when asked. A Julian
 * date of 0 stands for something that does not happen.
 */
#include "app/legend/GeneralLegendDataProvider.h"

#include "app/core/providers/ServiceProvider.h"
#include "app/legend/Format.h"
#include "app/legend/LegendUtils.h"
#include "app/legend/LocationTitle.h"
#include "astronomy/mechanics/time/TimeUtils.h"
#include "common/foundation/texts/Localization.h"
#include "engine/base/Global.h"

namespace Tovu::Quenvar::UI::Legend {
namespace {

using enum ColumnKind;
using Format::FormatTableValue;

const std::string kNone = "-";

const SkyDataProvider& Data() {
    return *ServiceProvider::SkyDataProvider();
}

// A time of the shown day, or of the dates beside it.
std::string TimeText(double jd, ColumnKind kind) {
    const SkyParams day = Data().CurrentDayParam();
    // The next midnight is worked out with the time zone and not as day.Jd + 1, since a day on
    // which the clocks change is not 24 hours long.
    const double nextDay = TimeUtils::StartOfNextDay(day.Jd, day.TimeZone);
    // Without the check for 0 a missing time would read "-⁻¹". A set at 0:20 after the shown day
    // gets "⁺¹" behind it.
    return FormatTableValue(jd, kind) + (jd == 0 ? "" : Format::DateSign(jd, day.Jd, nextDay));
}

std::string AzimuthText(double azimuth, ColumnKind kind) {
    return LegendUtils::IconForColumn(kind) + FormatTableValue(azimuth, kind);
}

std::string RiseSetText(const BasicPositionDataCalculator& body, double jd, ColumnKind kind, ColumnKind azimuthKind) {
    if (jd == 0) return kNone;
    // The direction is that of the rise or set itself, not of the shown moment, so jd takes the
    // place of the current time.
    const double azimuth = body.PositionData({jd, Data().CurrentParam()}).Azimuth;
    return TimeText(jd, kind) + " (" + AzimuthText(azimuth, azimuthKind) + ")";
}

std::string NoonText(double jd) {
    if (jd == 0) return kNone;
    const auto sun = Data().SunDataCalculator().PositionData({jd, Data().CurrentParam()});
    return TimeText(jd, Noon) + "\n(" + AzimuthText(sun.Azimuth, SunAzimuth) + ", " +
           LegendUtils::IconForColumn(SunAltitude) + FormatTableValue(sun.Altitude, SunAltitude) + ")";
}

std::string PeriodText(double start, double end, ColumnKind kind) {
    // The dash stands for the whole period if both ends are missing. If one is, the other is still
    // written, with "-" in the place of the missing one.
    if (start == 0 && end == 0) return kNone;
    return TimeText(start, kind) + " - " + TimeText(end, kind);
}
std::string MorningText(const Sky::MorningEveningPeriodData& light, ColumnKind kind) {
    return PeriodText(light.MorningStart.Jd, light.MorningFinish.Jd, kind);
}
std::string EveningText(const Sky::MorningEveningPeriodData& light, ColumnKind kind) {
    return PeriodText(light.EveningStart.Jd, light.EveningFinish.Jd, kind);
}

std::string LengthText(double start, double end, ColumnKind kind) {
    // With one end missing the difference would be millions of days. -1 is passed instead, which
    // the form Duration writes as "-", so kind has to be one of that form.
    return FormatTableValue(start == 0 || end == 0 ? -1 : end - start, kind);
}
std::string MorningLength(const Sky::MorningEveningPeriodData& light, ColumnKind kind) {
    return LengthText(light.MorningStart.Jd, light.MorningFinish.Jd, kind);
}
std::string EveningLength(const Sky::MorningEveningPeriodData& light, ColumnKind kind) {
    return LengthText(light.EveningStart.Jd, light.EveningFinish.Jd, kind);
}

std::string PhaseText(const SkyParams& day) {
    // Indexed by the number of the phase that the calculator returns, so the keys must keep the
    // order of that enum, from the full moon on, with the entry for no phase last.
    constexpr const char* keys[] = {
        "phase_FullMoon",           "phase_WaningGibbousMoon", "phase_LastQuarterMoon",
        "phase_WaningCrescentMoon", "phase_NewMoon",           "phase_WaxingCrescentMoon",
        "phase_FirstQuarterMoon",   "phase_WaxingGibbousMoon", "phase_NoneMoon",
    };
    return Localization::Localize(keys[static_cast<int>(Data().MoonDataCalculator().Phase(day))]);
}

}  // namespace

const GeneralLegendDataProvider& GeneralLegendDataProvider::Shared() {
    return Engine::Global<GeneralLegendDataProvider>();
}

// Cases that take now change with the shown moment; those that take day hold for the whole day.
// The legend's controller refreshes lines of the day only when the shown day, the place or the
// clocks may have changed, so a line of that sort would grow stale if its case took now instead.
std::string GeneralLegendDataProvider::GetDataString(ColumnKind kind) const {
    const BasicSunDataCalculator& sun = Data().SunDataCalculator();
    const BasicMoonDataCalculator& moon = Data().MoonDataCalculator();
    const BasicMilkyWayDataCalculator& milkyWay = Data().MilkyWayDataCalculator();
    const SkyParams now = Data().CurrentParam();
    const SkyParams day = Data().CurrentDayParam();
    const auto write = [kind](double value) { return FormatTableValue(value, kind); };
    const auto writeTime = [kind](double jd) { return TimeText(jd, kind); };
    switch (kind) {
        case SunAltitude:
            return write(sun.PositionData(now).Altitude);
        case SunAzimuth:
            return write(sun.PositionData(now).Azimuth);
        case ShadowRatio:
            return write(sun.ShadowLength(now));
        case SunRise:
            return RiseSetText(sun, sun.RiseSet(day).Rise, kind, SunAzimuth);
        case SunSet:
            return RiseSetText(sun, sun.RiseSet(day).Set, kind, SunAzimuth);
        case Noon:
            // MaxAltitude is used as a moment here, the Julian date at which the sun stands
            // highest; NoonText works out the altitude itself.
            return NoonText(sun.RiseSet(day).MaxAltitude);
        case SunDayLength:
            return write(sun.DayLength(day));
        case SunSize:
            return write(sun.AngularSize(day));

        case ATwDawn:
            // Dawn is the start of the morning period and dusk the finish of the evening one, so
            // each twilight is given by its ends towards the night.
            return writeTime(sun.AstronomicalTwilight(day).MorningStart.Jd);
        case ATwDusk:
            return writeTime(sun.AstronomicalTwilight(day).EveningFinish.Jd);
        case NTwDawn:
            return writeTime(sun.NauticalTwilight(day).MorningStart.Jd);
        case NTwDusk:
            return writeTime(sun.NauticalTwilight(day).EveningFinish.Jd);
        case CTwDawn:
            return writeTime(sun.CivilTwilight(day).MorningStart.Jd);
        case CTwDusk:
            return writeTime(sun.CivilTwilight(day).EveningFinish.Jd);
        case BlueHourMorning:
            return MorningText(sun.BlueHour(day), kind);
        case BlueHourEvening:
            return EveningText(sun.BlueHour(day), kind);
        case BlueHourMorningDuration:
            return MorningLength(sun.BlueHour(day), kind);
        case BlueHourEveningDuration:
            return EveningLength(sun.BlueHour(day), kind);
        case GoldenHourMorning:
            return MorningText(sun.GoldenHour(day), kind);
        case GoldenHourEvening:
            return EveningText(sun.GoldenHour(day), kind);
        case GoldenHourMorningDuration:
            return MorningLength(sun.GoldenHour(day), kind);
        case GoldenHourEveningDuration:
            return EveningLength(sun.GoldenHour(day), kind);

        case MoonAltitude:
            return write(moon.PositionData(now).Altitude);
        case MoonAzimuth:
            return write(moon.PositionData(now).Azimuth);
        case MoonIllumination:
            return write(moon.IlluminationPercent(now));
        case MoonAge:
            return write(moon.Age(now));
        case MoonRise:
            return RiseSetText(moon, moon.RiseSet(day).Rise, kind, MoonAzimuth);
        case MoonSet:
            return RiseSetText(moon, moon.RiseSet(day).Set, kind, MoonAzimuth);
        case MoonSize:
            return write(moon.AngularSize(day));
        case MoonPhase:
            return PhaseText(day);
        case MoonPhaseAndAge:
            // The phase is named for the day, but the age follows the shown moment. It is written
            // with the kind MoonAge, because the form of this kind is Time.
            return PhaseText(day) + " (" + FormatTableValue(moon.Age(now), MoonAge) + ")";

        case MWAltitude:
            return write(milkyWay.PositionData(now).Altitude);
        case MWAzimuth:
            return write(milkyWay.PositionData(now).Azimuth);
        case MWVisibility:
            // The form Answer says yes to values above 0, so the flag is turned into a number on
            // either side of it.
            return write(milkyWay.Visible(now) ? 1 : -1);
        case MWRise:
            return writeTime(milkyWay.RiseSet(day).Rise);
        case MWSet:
            return writeTime(milkyWay.RiseSet(day).Set);
        case MWVisibilityInterval:
        case MWVisibilityDuration: {
            const RiseSetData visible = milkyWay.NightVisibility(day);
            // Rise and Set hold the beginning and the end of the visible time here. If either is
            // missing, the interval has room to say why, while the duration shows a dash.
            if (visible.Rise == 0 || visible.Set == 0) {
                return kind == MWVisibilityDuration ? kNone : MilkyWayObstacle(day);
            }
            return kind == MWVisibilityDuration ? write(visible.Set - visible.Rise)
                                                : PeriodText(visible.Rise, visible.Set, kind);
        }
        // A kind added to the enum ends up here without a warning and shows "-" until it has a
        // case of its own.
        default:
            return kNone;
    }
}

std::string GeneralLegendDataProvider::MilkyWayObstacle(const SkyParams& day) const {
    const BasicMilkyWayDataCalculator& milkyWay = Data().MilkyWayDataCalculator();
    // A core that stays up all day has no rise, so its altitude at the start of the day is looked
    // at too.
    const bool isUp = milkyWay.RiseSet(day).Rise != 0 || milkyWay.PositionData(day).Altitude > 0;
    const bool isDark = Data().SunDataCalculator().AstronomicalTwilight(day).EveningFinish.Jd != 0;
    // Light is blamed only if the core is up and the evening twilight has no end. If the night
    // does get dark, the core counts as below the horizon, even if it was up at other hours.
    return Localization::Localize(isUp && !isDark ? "format_TooLight" : "format_BelowHorizon");
}

GeneralLegendDataProvider::MoonPhaseParameters GeneralLegendDataProvider::GetMoonPhaseParameters() const {
    const SkyParams now = Data().CurrentParam();
    // The fields are filled by position: first the angle of illumination for phaseAngle, then the
    // angle of the moon for moonAngle.
    return {Data().MoonDataCalculator().IlluminationAngle(now), Data().MoonDataCalculator().Angle(now)};
}

std::string GeneralLegendDataProvider::ViewParameters() const {
    const SkyParams day = Data().CurrentDayParam();
    // The day's own start is written as its date. This relies on the small shift in the form Date,
    // or a start a hair early would show the day before.
    const std::string date = FormatTableValue(day.Jd, Date) + "  ";
    const std::string coordinates = LocationComment(day.Location);
    // A place without a name is told by its coordinates, which then move to the front, before the
    // offset from Greenwich.
    if (day.Location.Name.empty()) return date + coordinates + " " + LocationTimeZone();
    return date + day.Location.Name + " " + LocationTimeZone() + " " + coordinates;
}

std::string GeneralLegendDataProvider::LocationTimeZone() const {
    // Takes the shown moment and not the start of the day, since the offset differs between the
    // two once the clocks have changed on that day.
    const SkyParams now = Data().CurrentParam();
    return GreenwichOffset(now.Jd, now.TimeZone);
}

}  // namespace Tovu::Quenvar::UI::Legend
