/*
 * Tells in words, values and pictures about one sky object, as seen from one place at one moment.
 * BeHere sets both, in navigator_ and now_, and the answers are reckoned from them until it is
 * called again. Positions and brightness come from the objects, names and figures from info_, to
 * which GuideInfo adds the missions. Satellites go their own way through Passes; other objects are
 * searched for through the night that begins at Noon. Pictures are handed to the assets as
 * functions that hold copies of what they draw.
 */
#include "gallery/guide/GuideSky.h"

#include <fmt/ranges.h>

#include <algorithm>
#include <cmath>

#include "app/core/providers/ServiceProvider.h"
#include "astronomy/satellites/passes/PassText.h"
#include "astronomy/satellites/tracks/GeoMarker.h"
#include "common/foundation/device/PixelScale.h"
#include "common/foundation/texts/Localization.h"
#include "engine/assets/Assets.h"
#include "engine/base/Global.h"
#include "engine/files/Resources.h"
#include "gallery/guide/CatalogueMissions.h"
#include "mathlib/MathEx.h"
#include "sky/catalog/objects/ObjectsDB.h"
#include "sky/catalog/objects/SkyObjectsDataProvider.h"
#include "sky/info/DebugISkyObjectsInfoProvider.h"
#include "sky/info/FiguresKeys.h"
#include "sky/info/InfoSolarObject.h"
#include "sky/info/LocalizationExtensions.h"
#include "sky/model/bodies/SolarConstructor.h"
#include "sky/model/fixed/Meteor.h"
#include "sky/model/frames/SkyObjectCalculator.h"
#include "sky/model/registry/CreateObject.h"
#include "sky/model/satellites/Satellite.h"
#include "sky/model/search/PositionData.h"
#include "sky/model/texts/AstroDateFormatter.h"
#include "sky/model/texts/FormatUtils.h"

namespace Tovu::Quenvar {
namespace {

using namespace Sky;
using Engine::Global;
using enum SkyObjectType;
using Initializer::ServiceInitializer;

// Knows the spacecraft too.
struct GuideInfo : SkyObjectsInfoProvider {
    const CatalogueMissions missions;

    Info CreateInfoObject(const Key& key) override {
        if (key.first != Mission) return SkyObjectsInfoProvider::CreateInfoObject(key);
        const auto mission = missions.Mission(key.second);
        if (!mission) return nullptr;
        const auto info =
            std::make_shared<InfoMission>(Mission, Data::SkyObject{mission->Id, mission->Name, mission->Name});
        info->Title = mission->Name;  // Juno is an asteroid, too, with a name in each language
        return info;
    }
};

// To the nearest whole number and without a sign for degrees: 44.6 gives 45, and -0.3 gives 0, not
// -0.
std::string Degrees(double value) {
    return std::to_string(std::lround(value));
}

// The days are counted within the year of the date. A shower that runs over New Year starts on a
// higher day than it finishes, say 362 to 12: then day 364 counts as it is after the start, and
// day 5 as it is before the end. One condition is enough there, while other showers need both.
bool IsActive(const Meteor& shower, const Astronomy::AstroDate& date) {
    const auto dayOf = [&](int days) { return Astronomy::AstroDate::EachYear(date.year, days, date.timeZone); };
    const bool isAfterStart = date >= dayOf(shower.StartDay), isBeforeEnd = date.Date() <= dayOf(shower.FinishDay);
    return shower.StartDay <= shower.FinishDay ? isAfterStart && isBeforeEnd : isAfterStart || isBeforeEnd;
}

constexpr double kFaintest = 15;  // in the telescopes of amateurs

// Place lists its values in this order, and Figures leaves the same keys out, so that nothing is
// told twice.
constexpr std::string_view kPlaceKeys[] = {"ALT", "AZM", "RISE", "SET", "RA", "DEC"};

bool IsKnown(const SkyObject& object, double jd) {
    const auto* satellite = dynamic_cast<const Sky::Satellite*>(&object);
    return !satellite || satellite->IsKnownAt(jd);
}

}  // namespace

// Magnitudes fall as brightness grows: a planet of magnitude 1 may be looked for with the Sun at
// -4, one of 5.7 at -10, one of 7.8 at -15. Showers get the limit for stars whatever their
// magnitude. For other objects, a magnitude that is not a number fails the comparisons and gives
// -15.
double HighestSunFor(const SkyObject& object, double magnitude) {
    constexpr double kForPlanets = -4, kForTelescopes = -15;
    if (object.type() == Planet && magnitude < 3) return kForPlanets;
    return magnitude < 6 || object.type() == MeteorShower ? kSunForStars : kForTelescopes;
}

std::string BestNight(Sky::Calendar::CalendarDataProvider& calendar, int shower, int peakDay,
                      const Astronomy::AstroDate& today) {
    calendar.SetTimeZone(today.timeZone);
    constexpr double year = 366, lastNight = 1.5;  // it may not be over
    // The window is longer than the time between two yearly peaks, so when the last one has just
    // dropped out at its front, the next has already come in at its end.
    const auto events = calendar.GetEvents({.jd = today.Date().JulianDate() - lastNight,
                                            .period = year,
                                            .startDuringPeriod = true,
                                            .object = {{MeteorShower, shower}}});
    const auto peak = std::ranges::find(events, SkyCalculator::CalendarEventType::MeteorShowerPeak,
                                        &SkyCalculator::CalendarEvent::Type);
    if (peak == events.end()) return AstroDateFormatter::FormatDayMonthFromStartOfYear(today, peakDay);
    return AstroDateFormatter::FormatMonthDay({peak->StartDate, today.timeZone}, AstroDateFormatter::Style::Medium);
}

// navigator_ is made from the member objects_, since the parameter has been moved from by then;
// this needs objects_ to stay declared before it. The icon loader is made after info_ is
// registered, and BeHere comes last because it writes into the navigator.
GuideSky::GuideSky(std::shared_ptr<const IObjects> objects)
    : objects_(std::move(objects)), info_(std::make_shared<GuideInfo>()), navigator_(objects_->Earth(), {}) {
    ServiceInitializer::RegisterInstance<SkyObjectsInfoProvider>(Initializer::ServiceRef(info_));
    icons_.emplace();
    BeHere();
}

// Between two calls the time stands still, so texts and pictures made one after the other agree.
// The zone comes with the place, so hours are local there.
void GuideSky::BeHere() {
    const auto& place = *ServiceProvider::LocationProvider();
    navigator_.Observer().SetCurrentLocation(place.CurrentLocation());
    now_ = {ServiceProvider::TimeProvider()->Jd(), place.TimeZone()};
}

std::string GuideSky::ValueOf(const SkyObject& object, const std::string& key) const {
    return info_->GetValueForKey(KeyOf(object), key, now_, object, *objects_->Sun(), navigator_);
}

// The Sun borrows the picture of a star. Of the other objects' paths the first that exists as a
// png wins, so their order is their rank; if none exists, the picture is empty.
LatePicture GuideSky::Icon(const SkyObject& object) const {
    const std::vector<std::string> paths =
        IsSun(object) ? std::vector<std::string>{"Textures/Interface/Search/Stars/Star_G@2x"} : icons_->PathsOf(object);
    const auto path = std::ranges::find_if(
        paths, [](const std::string& one) { return Global<Engine::Resources>().Find(one, "png") != nullptr; });
    return path == paths.end() ? LatePicture() : Global<Engine::Assets>().Load<Engine::Texture>(*path);
}

std::string GuideSky::Chapter(const SkyObject& object) const {
    const auto types = info_->GetLocalizedTypes(KeyOf(object));
    return types.empty() ? std::string() : types.front();
}

std::string GuideSky::Title(const SkyObject& object) const {
    const std::string fullName = info_->GetFullName(KeyOf(object));
    return fullName.empty() ? info_->GetTitle(KeyOf(object)) : fullName;
}

std::string GuideSky::Subtitle(const SkyObject& object) const {
    std::vector<std::string> parts;
    const auto add = [&](const std::string& part) {
        if (!part.empty() && part != "-") parts.push_back(part);
    };
    add(object.type() == Mission || object.type() == MeteorShower ? info_->GetComment(KeyOf(object))
                                                                  : ValueOf(object, "DSO_TYPE"));
    const bool hasPlace = object.type() != Mission && IsKnown(object, Jd());
    if (hasPlace) add(ValueOf(object, "CONSTELLATION"));
    if (hasPlace && object.type() != MeteorShower) {
        const double magnitude = Magnitude(object);
        // The first condition that holds decides, so the limits must grow from line to line: 7
        // gives SEEN_1, 12 gives SEEN_2, and 15 or no number at all gives SEEN_3. The Sun comes
        // first, as its magnitude would otherwise pass for SEEN_0.
        add(GuideText(IsSun(object)           ? "SEEN_SUN"
                      : magnitude < 6         ? "SEEN_0"
                      : magnitude < 9.5       ? "SEEN_1"
                      : magnitude < kFaintest ? "SEEN_2"
                                              : "SEEN_3"));
    }
    return fmt::format("{}", fmt::join(parts, " · "));
}

std::string GuideSky::Description(const SkyObject& object) const {
    return LocalizationExtensions::Localize("GUIDE_", info_->GetTags(KeyOf(object)), "guide");
}

std::string GuideSky::Time(double jd) const {
    return AstroDateFormatter::FormatTime(Astronomy::AstroDate(jd, now_.timeZone), AstroDateFormatter::Style::Short);
}

// Before the night that is or that comes. Without a sunrise, a night ends with the last stars.
double GuideSky::Noon() const {
    const double noon = now_.Date().JulianDate() + 0.5;
    const double dawn = SunAltitude(noon) > 0 ? 0 : kSunForStars;
    // At three in the morning, with the Sun at -30, the night began yesterday, and so its noon is
    // yesterday's. At nine, with the Sun up, the coming night counts, and from noon on it does so
    // however dark it is.
    return now_.hour < 12 && SunAltitude(Jd()) < dawn ? noon - 1 : noon;
}

// A satellite without a valid orbit is turned away before anything asks for its passes. An empty
// text stands for the Sun, for showers out of season and for what is too faint.
std::string GuideSky::Tonight(const SkyObject& object) const {
    if (IsSun(object)) return {};
    if (!IsKnown(object, Jd())) return GuideText("OLD_ORBIT");
    if (object.type() == Satellite) {
        const std::vector<Pass> passes = Passes(object);
        if (passes.empty()) return GuideText("NO_PASS");
        const Pass& next = passes.front();
        return GuideText("PASS",
                         {{"FROM", Time(next.rise)}, {"TO", Time(next.set)}, {"ALTITUDE", HeightText(next.way)}});
    }
    if (const auto* shower = dynamic_cast<const Meteor*>(&object); shower && !IsActive(*shower, now_)) return {};
    const double magnitude = Magnitude(object);
    // A magnitude that is not finite says nothing about faintness, so such objects are still
    // searched for, and so are missions.
    if (std::isfinite(magnitude) && magnitude >= kFaintest && object.type() != Mission) return {};
    const double darkness = HighestSunFor(object, magnitude);
    // A best of 0 means that nothing has been found yet, in both searches below.
    double best = 0, highest = 5;  // lower it is lost in the haze
    const auto look = [&](double from, double to) {
        constexpr int aDay = 24 * 6;  // every ten minutes
        // The steps lie on full ten minutes of the Julian day, not on steps from now: from 20:03
        // UTC it looks at 20:10, 20:20 and so on. So the time told does not creep along with the
        // clock.
        for (double jd = std::ceil(from * aDay) / aDay; jd < to; jd += 1.0 / aDay) {
            const double altitude = object.GetCorrectedAltitude(jd, navigator_);
            if (altitude <= highest || objects_->Sun()->GetCorrectedAltitude(jd, navigator_) > darkness) continue;
            best = jd;
            highest = altitude;
        }
    };
    const double end = Noon() + 1;
    // What is past of this night is left out. In the morning, once the night is over, the search
    // starts at noon.
    look(std::max(Noon(), Jd()), end);
    // After midnight, what is over comes again in the evening.
    if (best == 0 && end - Jd() < 0.5) look(end, end + 1);
    if (best == 0) return GuideText("HIDDEN");
    return GuideText("BEST", {{"TIME", Time(best)},
                              {"ALTITUDE", Degrees(highest)},
                              {"DIRECTION", FormatUtils::FormatDirection(object.GetAzimuth(best, navigator_))}});
}

// The orbit proposes up to 20 crossings of the next 24 hours, and IsSeen keeps those in which the
// satellite shines high enough. So an empty list can also mean crossings by day or in the Earth's
// shadow.
std::vector<GuideSky::Pass> GuideSky::Passes(const SkyObject& object) const {
    std::vector<Pass> passes;
    const auto* satellite = dynamic_cast<const Sky::Satellite*>(&object);
    if (!satellite) return passes;
    constexpr int most = 20;
    constexpr double lowest = 10;
    const auto found = satellite->FindAppearances(navigator_, most, Jd(), Jd() + 1, lowest, 0);
    for (const Appearance& pass : found.value_or(std::vector<Appearance>())) {
        if (pass.set == 0) break;  // tomorrow's
        // A pass that has begun is told from now on. If its highest moment is past, it moves along
        // too, so that rise, max and set stay in order.
        const double rise = std::max(pass.rise, Jd());
        auto way = WayOf(*satellite, *objects_->Sun(), navigator_, rise, pass.set);
        if (!IsSeen(way)) continue;
        passes.push_back({rise, std::max(pass.max, rise), pass.set, SunAltitude(pass.max), std::move(way)});
    }
    return passes;
}

std::string GuideSky::PassList(const SkyObject& satellite, const std::vector<Pass>& passes) const {
    using namespace Astronomy::Satellites;
    using MathLib::MathEx::Deg2Rad;
    const auto at = [&](double jd) {
        return AzElTime{jd, satellite.GetAzimuth(jd, navigator_) * Deg2Rad,
                        satellite.GetAltitude(jd, navigator_) * Deg2Rad};
    };
    const LocationService::Location& place = navigator_.Observer().CurrentLocation();
    std::string text = Title(satellite) + ", " + GeoMarker(place.Latitude, place.Longitude).ToString();
    for (const Pass& pass : passes) {
        PassData data;
        data.Aos = at(pass.rise);
        data.Max = at(pass.max);
        data.Los = at(pass.set);
        text += "\n" + ToStringUtc(data);
    }
    return text;
}

LatePicture GuideSky::Pass::Picture(float width) const {
    // The whole pass is copied, so the list it came from may be gone when the picture is drawn.
    return Global<Engine::Assets>().Draw([*this, pixels = static_cast<int>(std::ceil(width * PixelScale(1)))] {
        return DrawPass(way, sunAltitude, pixels);
    });
}

LatePicture GuideSky::TrackPicture(const SkyObject& object) const {
    const auto* satellite = dynamic_cast<const Sky::Satellite*>(&object);
    if (!satellite || !satellite->IsKnownAt(Jd())) return {};
    return Global<Engine::Assets>().Draw([orbit = satellite->OrbitAt(Jd()), place = Sky::Satellite::Place(navigator_),
                                          jd = Jd()] { return DrawTrack(orbit, place, jd); });
}

LatePicture GuideSky::NightPicture(const SkyObject& object) const {
    if (object.type() == Satellite) return {};
    const double noon = Noon();
    // Sampled calls these functions at once and keeps just the numbers. That is needed, because
    // they refer to the object, to this and to a local variable, which the drawing may outlive.
    // Parts of the night run from noon to noon, so nine in the evening is 9 / 24 = 0.375.
    const NightSky night{.sunAltitude = Sampled([&](double part) { return SunAltitude(noon + part); }),
                         .paths = {{Sampled([&](double part) { return object.GetAltitude(noon + part, navigator_); })}},
                         .now = now_.JulianDate() - noon};
    return Global<Engine::Assets>().Draw([night] { return DrawNight(night); });
}

std::vector<GuideSky::Value> GuideSky::Place(const SkyObject& object) const {
    std::vector<Value> values;
    if (!IsKnown(object, Jd())) return values;
    const double jd = Jd();
    // Of the time in which it is up, or next will be: a day may end one and begin another.
    const Appearance up = object.type() == Satellite
                              ? Appearance()
                              : SkyObjectCalculator::GetNextAppearance(object, navigator_, jd, jd + 1);
    for (const std::string_view key : kPlaceKeys) {
        std::string text = ValueOf(object, std::string(key));
        // A time of 0 means that none was found. Satellites keep the empty Appearance, so they get
        // neither time, and empty texts are left out below.
        if (key == "RISE") text = up.rise == 0 ? "" : Time(up.rise);
        if (key == "SET") text = up.set == 0 ? "" : Time(up.set);
        // Nobody measures these in the sky to a second.
        if (key == "ALT") text = Degrees(PositionData::GetPositionData(object, jd, navigator_).CorrectedAltitude) + "°";
        if (key == "AZM") {
            const double azimuth = object.GetAzimuth(jd, navigator_);
            text = FormatUtils::FormatAzimuth(azimuth) + " " + FormatUtils::FormatDirection(azimuth);
        }
        if (!text.empty()) values.push_back({Localization::Localize(std::string(key) + "_TAG_NAME", "infotags"), text});
    }
    return values;
}

std::vector<GuideSky::Value> GuideSky::Figures(const SkyObject& object) const {
    std::vector<Value> values;
    const std::string kind = object.type() == Mission ? "satellite" : info_->GetFiguresKind(KeyOf(object));
    for (const std::string_view figure : FiguresKeys(kind)) {
        const std::string key(figure);
        if (std::ranges::find(kPlaceKeys, figure) != std::end(kPlaceKeys)) continue;
        std::string text = ValueOf(object, key);
        // The calendar's date takes the place of the provider's text. The cast relies on this key
        // being listed for showers alone, since PeakDay belongs to Meteor.
        if (key == "METEOR_PEAK") {
            Sky::Calendar::CalendarDataProvider calendar;
            text = BestNight(calendar, object.id, static_cast<const Meteor&>(object).PeakDay, now_);
        }
        if (text.empty() || text == "-") continue;
        const std::string imperial = ValueOf(object, key + "_IMP");
        if (!imperial.empty() && imperial != text) text += " · " + imperial;
        values.push_back({Localization::Localize(key + "_TAG_NAME", "infotags"), text});
    }
    return values;
}

std::vector<GuideSky::Value> GuideSky::Layers(const SkyObject& object) const {
    std::vector<Value> values;
    if (object.type() != Planet) return values;
    double below = 0;
    // Radii are measured from the middle, so a layer is as thick as its radius less that of the
    // layer below: 1200 and 3500 give 1200 and 2300. This needs the layers in order from the
    // inside outwards.
    for (const Objects::InteriorObject& layer : Global<ObjectsDB>().GetInteriorObjects(object.id)) {
        std::string key = "LAYER_";
        for (const char c : layer.Name) key += c == ' ' ? '_' : static_cast<char>(std::toupper(c));
        values.push_back({Localization::Localize(key, "astroterms"), FormatUtils::FormatKM(layer.Radius - below)});
        below = layer.Radius;
    }
    return values;
}

void GuideSky::WriteToLog(const SkyObject& object) const {
    DebugISkyObjectsInfoProvider::PrintObject(KeyOf(object), *info_, now_, navigator_);
}

}  // namespace Tovu::Quenvar
