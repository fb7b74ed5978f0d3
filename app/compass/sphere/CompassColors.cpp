/*
 * Answers what colour a thing on the sphere has, from the table of styles. There are two ways: by
 * name, out of a map that UpdateColors fills, and by method, which asks the table at each call.
 * After a change of styles the methods follow at once, while the names keep their old colours
 * until UpdateColors runs again. By altitude the Sun's colour is blended within bands, and the
 * Moon's is one of two.
 */
#include "app/compass/sphere/CompassColors.h"

#include <utility>

#include "common/interface/look/Styles.h"
#include "engine/base/Global.h"

namespace Tovu::Quenvar {

namespace {

// From the name of a point or line to its key in the styles. A name has to stand here to be found
// by Color; several names may share a key, as morning and evening do.
constexpr std::pair<const char*, const char*> kTags[] = {
    {"SunCurrent", "CompassSunPoint"},
    {"SunCurrentShadow", "CompassSunShadow"},
    {"SunDay", "CompassSunPoint"},
    {"SunDayRise", "CompassSunTrajectoryRise"},
    {"SunDaySet", "CompassSunTrajectorySet"},
    {"SunDayNoon", "CompassSunPoint"},
    {"SunGoldenHourMorning", "CompassSunTrajectoryGoldenHour"},
    {"SunGoldenHourEvening", "CompassSunTrajectoryGoldenHour"},
    {"SunBlueHourMorning", "CompassSunTrajectoryBlueHour"},
    {"SunBlueHourEvening", "CompassSunTrajectoryBlueHour"},
    {"SunCivilTwilightMorning", "CompassSunTrajectoryCivil"},
    {"SunCivilTwilightEvening", "CompassSunTrajectoryCivil"},
    {"SunNauticalTwilightMorning", "CompassSunTrajectoryNautical"},
    {"SunNauticalTwilightEvening", "CompassSunTrajectoryNautical"},
    {"SunAstronomicalTwilightMorning", "CompassSunTrajectoryAstronomical"},
    {"SunAstronomicalTwilightEvening", "CompassSunTrajectoryAstronomical"},
    {"MoonCurrent", "CompassMoonPoint"},
    {"MoonDay", "CompassMoonPoint"},
    {"MoonDayRise", "CompassMoonLineRise"},
    {"MoonDaySet", "CompassMoonLineSet"},
    {"MilkyWayCurrent", "CompassMilkyWayArrow"},
    {"MilkyWayDay", "CompassMilkyWayArrow"},
    {"MilkyWayDayRise", "CompassMilkyWayRise"},
    {"MilkyWayDaySet", "CompassMilkyWaySet"},
};

// The Sun's way from band to band of altitude, from above: each blends from the colour at its lower end to that at its
// upper one. Rise and set meet at the horizon, where the colour jumps.
struct Band {
    // In degrees. The limit itself belongs to the band below.
    float above;
    const char* lower;
    const char* upper;
};
// The height of a band in degrees, by which SunColor divides. It has to match the steps between
// the limits.
constexpr float kHeight = 6;
// Must stay ordered from high to low, because SunColor takes the first band whose limit lies below
// the altitude. Below the horizon the lower colour of one band is the upper colour of the next, so
// nothing jumps there.
constexpr Band kSunBands[] = {
    {0, "CompassSunTrajectoryRise", "CompassSunTrajectoryGoldenHour"},
    {-6, "CompassSunTrajectoryCivil", "CompassSunTrajectorySet"},
    {-12, "CompassSunTrajectoryNautical", "CompassSunTrajectoryCivil"},
    {-18, "CompassSunTrajectoryAstronomical", "CompassSunTrajectoryNautical"},
};

Engine::Color Style(const char* tag) {
    return Engine::Global<Interface::Styles>().ColorByKey(tag);
}

}  // namespace

void CompassColors::UpdateColors() {
    // Overwrites what is there; a plain insert would keep the old colours at a second call.
    for (const auto& [name, tag] : kTags) colors_.insert_or_assign(name, Style(tag));
}

Engine::Color CompassColors::Color(std::string_view key) const {
    // The map compares with `std::less<>`, so the key is looked up without making a string of it.
    const auto found = colors_.find(key);
    return found == colors_.end() ? Engine::Color{1, 0, 1, 1} : found->second;
}

Engine::Color CompassColors::SunColor(double altitude) const {
    for (const Band& band : kSunBands) {
        if (altitude <= band.above) continue;
        // At -3 degrees the band above -6 is taken, and the part is (-3 + 6) / 6 = 0.5, halfway
        // from civil twilight to set. At exactly 0 the same band gives 1, the plain colour of the
        // set.
        const float part = (static_cast<float>(altitude) - band.above) / kHeight;
        return Mix(Style(band.lower), Style(band.upper), part);
    }
    // At -18 degrees and below the colour stays the same; it is also the one at which the lowest
    // band ends.
    return Style("CompassSunTrajectoryAstronomical");
}

Engine::Color CompassColors::MoonColor(double altitude) const {
    // At exactly 0 the Moon counts as invisible.
    return Style(altitude > 0 ? "CompassMoonTrajectoryVisible" : "CompassMoonTrajectoryInvisible");
}

Engine::Color CompassColors::SunColor() const {
    return Style("CompassSunPoint");
}
Engine::Color CompassColors::SunLineColor() const {
    return Style("CompassSunLine");
}
Engine::Color CompassColors::SunShadowColor() const {
    return Style("CompassSunShadow");
}
Engine::Color CompassColors::SunVolumeColor() const {
    return Style("CompassSunVolume");
}
Engine::Color CompassColors::SunArrowColor() const {
    return Style("CompassSunArrow");
}
Engine::Color CompassColors::MoonColor() const {
    return Style("CompassMoonPoint");
}
Engine::Color CompassColors::MoonVolumeColor() const {
    return Style("CompassMoonVolume");
}
Engine::Color CompassColors::MoonArrowColor() const {
    return Style("CompassMoonArrow");
}
Engine::Color CompassColors::MilkyWayColor() const {
    return Style("CompassMilkyWayVisible");
}
Engine::Color CompassColors::MilkyWayLabelColor() const {
    return Style("CompassMilkyWayLabel");
}
Engine::Color CompassColors::MilkyWayArrowColor() const {
    return Style("CompassMilkyWayArrow");
}

}  // namespace Tovu::Quenvar
