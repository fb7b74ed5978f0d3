/*
 * Fills a card with a place's title and four lines of name and value. BuildLocationInfo lays out
 * the texts and measures the names once; SetInfo then turns a place into strings and hands them to
 * the lines. A line notes the width of each text when it is set, and OnLayout shares out its room
 * from these numbers. SetInfo needs a built card, as it writes through the references that the
 * builder fills in.
 */
#include "app/screens/places/LocationInfo.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstdlib>

#include "app/core/providers/States.h"
#include "app/legend/LocationTitle.h"
#include "common/foundation/texts/Localization.h"
#include "common/interface/templates/Pictures.h"
#include "common/interface/templates/Texts.h"
#include "engine/math/Rounding.h"
#include "sky/catalog/places/TimeZoneMap.h"

namespace Tovu::Quenvar::UI {
namespace {

using Engine::SceneObject;
using Interface::Anchor;
using Interface::SpriteText;
using Localization::Localize;
using LocationService::Location;

constexpr float kInfoInset = 16;
constexpr float kTop = 12;
constexpr float kTitle = 28;
constexpr float kInfoLine = 24;
constexpr float kInfoGap = 8;
constexpr float kSmallest = 11;

// The decimal number keeps its sign, while the part in brackets is made from the absolute value
// and a letter for the side: -33.5 reads as -33.5° and then 33°30'0" with the southern letter.
// Zero counts as positive.
std::string FormatDegrees(double value, const char* positive, const char* negative) {
    const Location::Degrees parts = Location::DecToDeg(std::abs(value));
    return fmt::format("{}° ({}°{}'{}\" {})", Localization::Number(value, "0.##"), parts.deg, parts.min, parts.sec,
                       Localize(value < 0 ? negative : positive));
}

}  // namespace

HeightUnit HeightUnit::Chosen() {
    constexpr double kFeetPerMetre = 1 / 0.3048;
    return States().IsImperial ? HeightUnit{kFeetPerMetre, Localize("FOOT_LETTER")}
                               : HeightUnit{1, Localize("METER_LETTER")};
}

void LocationInfoLine::SetLeft(const std::string& text) {
    left->SetText(text);
    leftWidth_ = left->GetTextWidthForCharacterSize(text, left->BaseCharacterSize()) + 1;
}

void LocationInfoLine::SetRight(const std::string& text) {
    right->SetText(text);
    // Measured in kSmallest, down to which the value may shrink, so this is the least room it can
    // do with. It has to agree with the minCharacterSize that BuildLocationInfo sets.
    leastRightWidth_ = right->GetTextWidthForCharacterSize(text, kSmallest) + 1;
}

// The name gives way to a value that does not fit even in the smallest letters: "America/Argentina/Buenos_Aires".
void LocationInfoLine::OnLayout() {
    const float room = Size(true).x - kInfoGap;
    const float width = std::min(leftWidth_, room - leastRightWidth_);
    left->borderMax.x = room + kInfoGap - width;
    right->borderMin.x = width + kInfoGap;
}

void LocationInfo::SetInfo(const Location& location) {
    title->SetText(LocationTitle(location));
    // The dashes also replace what an earlier place left in the lines.
    if (location.type == Location::Type::Default) {
        for (const auto& line : {timezone, latitude, longitude, elevation}) line->SetRight("-");
        return;
    }
    timezone->SetRight(Sky::TimeZoneOf(location).ToString());
    latitude->SetRight(FormatDegrees(location.Latitude, "NORTH_LETTER", "SOUTH_LETTER"));
    longitude->SetRight(FormatDegrees(location.Longitude, "EAST_LETTER", "WEST_LETTER"));
    // Asked anew for each place, so a changed setting shows with the next SetInfo. In feet, 100 m
    // become 328.08 and read 328.
    const HeightUnit unit = HeightUnit::Chosen();
    elevation->SetRight(Localization::Number(Engine::RoundHalfToEven(location.Altitude * unit.perMetre), "0") + " " +
                        unit.name);
}

void BuildLocationInfo(SceneObject& object) {
    auto& info = object.Add<LocationInfo>();
    info.anchor = {Anchor::BothSides, Anchor::MaxSide};
    info.designSize.y = LocationInfo::Height;
    object.Instantiate(Interface::MakeBox({.radius = 16}), "Box");
    info.title =
        object
            .Instantiate(
                Interface::MakeText({.sizeTag = "SizeLabel", .bold = true, .left = kInfoInset, .right = kInfoInset}),
                "Title")
            .Get<SpriteText>();
    info.title->anchor[1] = Anchor::MaxSide;
    info.title->designSize.y = kTitle;
    info.title->borderMax.y = kTop;

    // Each call of addLine moves this on, so the order of the calls is the order on the card: the
    // lines start at 40, 64, 88 and 112. The last ends at 136, which leaves 12 of
    // LocationInfo::Height below it; one more line needs a greater Height.
    float top = kTop + kTitle;
    const auto addLine = [&](const char* name, const char* text) {
        auto& line = object.AddChild(name).Add<LocationInfoLine>();
        line.anchor = {Anchor::BothSides, Anchor::MaxSide};
        line.designSize.y = kInfoLine;
        line.borderMin.x = line.borderMax.x = kInfoInset;
        line.borderMax.y = top;
        top += kInfoLine;
        const Interface::TextOptions quiet{.colorTag = "TextQuiet", .sizeTag = "SizeSmall"};
        line.left = line.Object().Instantiate(Interface::MakeText(quiet), "Name").Get<SpriteText>();
        const Interface::TextOptions value{.sizeTag = "SizeSmall", .alignment = SpriteText::HorizontalAlignment::Right};
        line.right = line.Object().Instantiate(Interface::MakeText(value), "Value").Get<SpriteText>();
        line.left->minCharacterSize = line.right->minCharacterSize = kSmallest;
        line.SetLeft(Localize(text));
        return &line;
    };
    info.timezone = addLine("Time zone", "LOCATION_TIMEZONE");
    info.latitude = addLine("Latitude", "LOCATION_LATITUDE");
    info.longitude = addLine("Longitude", "LOCATION_LONGITUDE");
    info.elevation = addLine("Elevation", "LOCATION_ELEVATION");
}

}  // namespace Tovu::Quenvar::UI
