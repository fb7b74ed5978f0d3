/*
 * Keeps one fixed table that gives each ColumnKind its name, the form in which its values are
 * written and, for some, a sign for the head of a column. Rows are reached by the number of the
 * kind, so their order must be that of the enum in the header: SunRise is number 5 and finds the
 * sixth row.
 */
#include "app/legend/ColumnKind.h"

#include <array>

#include "common/interface/look/Signs.h"

namespace Tovu::Quenvar {

// The reference stays valid for the whole run, since the table is static. The index is not
// checked, so a number outside the enum must not be cast to a kind.
const ColumnTraits& TraitsOf(ColumnKind kind) {
    using Form = ColumnForm;
    namespace Signs = Interface::Signs;
    // For a period such as BlueHourMorning the form is that of its two ends, which the legend
    // writes one by one with the same kind. Rows without a third value keep a null icon.
    static constexpr auto traits = std::to_array<ColumnTraits>({
        {"Time", Form::Time},
        {"Date", Form::Date},
        {"SunAltitude", Form::SignedAngle, Signs::Altitude},
        {"SunAzimuth", Form::Angle, Signs::Azimuth},
        {"ShadowRatio", Form::Ratio, Signs::Shadow},
        {"SunRise", Form::Time, Signs::SunRise},
        {"SunSet", Form::Time, Signs::SunSet},
        {"SunDayLength", Form::DayLength, Signs::DayLength},
        {"SunDayDifference", Form::Change, "+/-"},
        {"GoldenHourBegin", Form::Time, Signs::Begin},
        {"GoldenHourEnd", Form::Time, Signs::End},
        {"GoldenHourLength", Form::Duration, Signs::Duration},
        {"BlueHourBegin", Form::Time, Signs::Begin},
        {"BlueHourEnd", Form::Time, Signs::End},
        {"BlueHourLength", Form::Duration, Signs::Duration},
        {"ATwDawn", Form::Time, Signs::Dawn},
        {"ATwDusk", Form::Time, Signs::Dusk},
        {"NTwDawn", Form::Time, Signs::Dawn},
        {"NTwDusk", Form::Time, Signs::Dusk},
        {"CTwDawn", Form::Time, Signs::Dawn},
        {"CTwDusk", Form::Time, Signs::Dusk},
        {"MoonAltitude", Form::SignedAngle, Signs::Altitude},
        {"MoonAzimuth", Form::Angle, Signs::Azimuth},
        {"MoonIllumination", Form::Percent, Signs::Illumination},
        {"MoonPhaseImage", Form::Time},
        {"MoonRise", Form::Time, Signs::MoonRise},
        {"MoonSet", Form::Time, Signs::MoonSet},
        {"MWAltitude", Form::SignedAngle, Signs::Altitude},
        {"MWAzimuth", Form::Angle, Signs::Azimuth},
        {"MWVisibility", Form::Answer, Signs::Visibility},
        {"MWRise", Form::Time, Signs::CoreRise},
        {"MWSet", Form::Time, Signs::CoreSet},
        {"MWVisibilityBegin", Form::Time, Signs::Begin},
        {"MWVisibilityEnd", Form::Time, Signs::End},
        {"MWVisibilityDuration", Form::Duration, Signs::Duration},
        {"Count", Form::Time},
        {"Noon", Form::Time},
        {"SunSize", Form::ExactAngle},
        {"MoonSize", Form::ExactAngle},
        {"MoonAge", Form::Age},
        {"MoonPhase", Form::Time},
        {"MoonPhaseAndAge", Form::Time},
        {"BlueHourMorning", Form::Time},
        {"BlueHourMorningDuration", Form::Duration},
        {"BlueHourEvening", Form::Time},
        {"BlueHourEveningDuration", Form::Duration},
        {"GoldenHourMorning", Form::Time},
        {"GoldenHourMorningDuration", Form::Duration},
        {"GoldenHourEvening", Form::Time},
        {"GoldenHourEveningDuration", Form::Duration},
        {"MWVisibilityInterval", Form::Time},
        {"Error", Form::Time},
    });
    // Notices a missing or surplus row at compile time, but not two rows that have changed places.
    // Error has to stay the last kind for this to hold.
    static_assert(traits.size() == static_cast<std::size_t>(ColumnKind::Error) + 1);
    return traits[static_cast<std::size_t>(kind)];
}

}  // namespace Tovu::Quenvar
