/*
 * Fills one page with samples of localized text: the time and date, three places, directions,
 * distances, periods, month names and years. The builder sets up camera, interface and a page
 * inside the safe zone, then hands a running position from one line to the next, so the order of
 * the calls is the order on the screen. The moment comes from the engine's clock and the names
 * from the active language, so both can be changed from outside.
 */
#include "gallery/TextsScene.h"

#include <algorithm>

#include "common/foundation/texts/DateTimeFormatter.h"
#include "common/foundation/texts/GreekLetters.h"
#include "common/foundation/texts/Localization.h"
#include "common/interface/control/BaseInterface.h"
#include "common/interface/control/SafeZoneControl.h"
#include "common/interface/display/UIUtils.h"
#include "common/interface/look/Styles.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"
#include "gallery/interface/Gallery.h"
#include "sky/catalog/places/LocationsDB.h"
#include "sky/model/texts/FormatUtils.h"

namespace Tovu::Quenvar {
namespace {

using Engine::Global;
using Engine::SceneObject;
using Interface::AddCaption;
using Localization::Localize;
using LocationService::Location;
using enum Formatters::DateTimeFormatterStyle;
namespace Dates = Formatters::DateTimeFormatter;
namespace Values = Sky::FormatUtils;

// Space between two lines, in the units of the interface's design.
constexpr float kGap = 10;

// Lines below each other.
struct Lines {
    SceneObject& page;
    // The upper edge of the next line, counted downwards from the top of the page.
    float y = 0;

    void Add(const std::string& text, const std::string& size = "SizeBody", const std::string& color = "Text") {
        Interface::Control& line = AddCaption(page, text, {0, 0}, size, color);
        line.borderMax.y = y;
        y += line.designSize.y + kGap;
    }
    // Comes on top of the gap that the last line has left, so 30 lie between two groups.
    void Space() { y += 2 * kGap; }
};

// Shows, for each pair of latitude and longitude, the nearest place that the database knows, with
// its country, coordinates and altitude.
void AddPlaces(Lines& lines) {
    constexpr std::pair<double, double> kNear[] = {{47.37, 8.54}, {35.68, 139.69}, {39.9, 116.4}};
    const std::vector<Location> places = Global<Sky::LocationsDB>().GetLocations(Localization::ActiveLanguage());
    for (const auto& [latitude, longitude] : kNear) {
        const Location wanted(latitude, longitude, 0);
        // The distance is the projection, so the default comparison finds the smallest one. An
        // empty list gives end(), which must not be dereferenced.
        const auto place =
            std::ranges::min_element(places, {}, [&](const Location& candidate) { return candidate.Distance(wanted); });
        if (place == places.end()) return;
        lines.Add(place->Name + " (" + Localize("iso3166_" + place->Country, "iso") + ")", "SizeTitle");
        lines.Add(place->ToString() + "   " + Values::FormatM(place->Altitude), "SizeSmall", "TextQuiet");
    }
}

void AddTexts(Lines& lines) {
    const CalendarTime now = CalendarTime::Local(Global<Engine::Clock>().Utc());
    lines.Add(Dates::FormatTime(now, Short), "SizeDisplay");
    lines.Add(Dates::FormatDate(now, Long), "SizeTitle");
    lines.Add(Dates::Format(now, Medium, Short) + "   " + Dates::FormatDate(now, Short), "SizeSmall", "TextQuiet");
    lines.Space();
    AddPlaces(lines);
    lines.Space();
    lines.Add(Localize("name_Sun", "name") + "   " + Values::FormatDirection(45) + "   " + Values::FormatDistanceAU(1),
              "SizeBody", "SunColor");
    lines.Add(Localize("name_Moon", "name") + "   " + Values::FormatDirection(247) + "   " + Values::FormatKM(384400),
              "SizeBody", "MoonColor");
    lines.Add(Localize("name_MilkyWay", "name") + "   " + Values::FormatDirection(170) + "   " +
                  Values::FormatDistanceLY(26000),
              "SizeBody", "MilkyWayColor");
    lines.Add(LocalizeGreekAndSuperscript("α² Cen") + "   " + Values::HourToString(14.66));
    // One period of many days and one of less than a day, to see both ends of the format.
    lines.Add(Localize("name_Jupiter", "name") + "   " + Values::FormatPeriod(4332.6) + "   " +
              Values::FormatPeriod(0.41));
    lines.Space();
    std::string months;
    for (int month = 1; month <= 12; ++month) months += Dates::FormatMonthName(month, false) + " ";
    lines.Add(months, "SizeCaption", "TextQuiet");
    // A year below zero, one of two digits and the current one.
    lines.Add(Dates::FormatYear(-44) + "   " + Dates::FormatYear(50) + "   " + Dates::FormatYear(now.year), "SizeSmall",
              "TextQuiet");
}

}  // namespace

void BuildTextsScene(SceneObject& root) {
    root.Add<Engine::Camera>().SetBackground(Global<Interface::Styles>().ColorByKey("ScreenBackground"));
    root.Add<Interface::BaseInterface>();
    SceneObject& page = root.AddChild("Texts");
    auto& control = page.Add<Interface::SafeZoneControl>();
    control.anchor = {Interface::Anchor::BothSides, Interface::Anchor::BothSides};
    SceneObject& content = page.AddChild("Lines");
    auto& frame = content.Add<Interface::Control>();
    frame.anchor = control.anchor;
    frame.borderMin = {16, 16};
    frame.borderMax = {16, 16};
    Lines lines{content};
    AddTexts(lines);
    // Has to follow AddTexts, as it walks through the captions that exist by now.
    Interface::UIUtils::ChangeStyleRecursively(content);
}

}  // namespace Tovu::Quenvar
