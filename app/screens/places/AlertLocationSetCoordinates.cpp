/*
 * Lets the person type in a location, starting from the current one. WillOpen fills the fields and
 * remembers what they then say, and Location compares with that to tell whether anything was
 * changed. While the entry is not valid, SetIsValid blocks the OK button. SetAlertBoxSizes picks
 * one column or two by the height of the screen, and Arrange places the lines.
 */
#include "app/screens/places/AlertLocationSetCoordinates.h"

#include <algorithm>

#include "app/core/providers/ServiceProvider.h"
#include "app/screens/places/LocationInfo.h"
#include "common/foundation/texts/Localization.h"
#include "common/interface/buttons/AnimatedTabControl.h"
#include "common/interface/display/UIUtils.h"
#include "common/interface/templates/Coordinates.h"
#include "common/interface/templates/Pictures.h"
#include "common/screens/alerts/AlertTemplates.h"

namespace Tovu::Quenvar::UI {
namespace {

using Engine::SceneObject;
using Interface::Anchor;
using Interface::Control;
using Interface::Vector2;

constexpr float kPadding = 16;
constexpr float kButtons = 72;
constexpr float kGap = 12;
constexpr float kLine = 72;  // a name and its field
constexpr float kField = 48;
constexpr float kWidth = 400;
// 16 + 48 + 3 * (12 + 72) + 72 = 388: the padding, the mode's switch, three lines with their gaps,
// and the buttons.
constexpr float kHeight = kPadding + kField + 3 * (kGap + kLine) + kButtons;
constexpr float kLowWidth = 640;

}  // namespace

void AlertLocationSetCoordinates::WillOpen() {
    Alert::WillOpen();
    // The alert can open many times, but the handler may be added only once; otherwise each change
    // would be reported once more after every opening.
    if (!isInitialised_) {
        isInitialised_ = true;
        coordinateControl->TextChanged.Add([this](bool valid) { SetIsValid(valid); });
    }
    // An invalid entry in an earlier opening may have left the button blocked.
    SetIsValid(true);
    const HeightUnit unit = HeightUnit::Chosen();
    present_ = ServiceProvider::LocationProvider()->CurrentLocation();
    coordinateControl->SetState(present_, unit.perMetre, unit.name);
    // Read back from the control and not copied from present_, so that rounding in the fields
    // affects both sides of the comparison in Location.
    written_ = coordinateControl->GetLocation();
    // The fields stay hidden while the alert moves: DidOpen shows them, and WillClose hides them
    // before the base class starts to close.
    coordinateControl->SetVisibilityFields(false);
}

void AlertLocationSetCoordinates::DidOpen() {
    Alert::DidOpen();
    coordinateControl->SetVisibilityFields(true);
}

void AlertLocationSetCoordinates::WillClose() {
    coordinateControl->SetVisibilityFields(false);
    Alert::WillClose();
}

LocationService::Location AlertLocationSetCoordinates::Location() const {
    const auto entered = coordinateControl->GetLocation();
    // If a location of type User was left untouched, it is returned as it was, with whatever the
    // fields do not carry. One of another type gives way to the entered one, even if nobody
    // changed a field.
    return present_.type == LocationService::Location::Type::User && entered == written_ ? present_ : entered;
}

void AlertLocationSetCoordinates::SetIsValid(bool valid) {
    // The cover only shows the state; switching off mouse control is what stops the tap.
    buttonOkNonactiveCover->SetActive(!valid);
    buttonOk->SetMouseControl(valid);
}

// --- Layout

void AlertLocationSetCoordinates::SetAlertBoxSizes(Vector2 most, Vector2 borders) {
    const Vector2 room = Size(true) - borders * 2.0f;
    const bool isLow = room.y < most.y;
    // With room for only 300 of the 388, the box becomes 16 + 2 * 72 + 12 + 72 = 244 high and up
    // to 640 wide.
    if (isLow) most = {std::min(kLowWidth, room.x), kPadding + 2 * kLine + kGap + kButtons};
    // At 640 each column gets (640 - 32 - 12) / 2 = 298. Zero is not a width but tells Arrange to
    // use a single column.
    Arrange(isLow ? (most.x - 2 * kPadding - kGap) / 2 : 0);
    Alert::SetAlertBoxSizes(most, borders);
}

// One below the other, or on a low screen in two columns.
void AlertLocationSetCoordinates::Arrange(float column) {
    const auto place = [column](Control& line, float top, Anchor side) {
        line.anchor[0] = column == 0 ? Anchor::BothSides : side;
        line.designSize.x = column;
        line.borderMax.y = top;
    };
    const Interface::CoordinateControl& entry = *coordinateControl;
    Control& mode = *entry.tabControl;
    // The title's parent is the whole line, so the name and its field move together.
    Control& latitude = *entry.latitude.title->Parent();
    Control& longitude = *entry.longitude.title->Parent();
    Control& elevation = *entry.elevation.title->Parent();
    constexpr float kNext = kLine + kGap;
    if (column == 0) {
        // The tops are 0, 60, 144 and 228, and the last line ends at 300, which is kHeight without
        // padding and buttons.
        place(mode, 0, Anchor::BothSides);
        place(latitude, kField + kGap, Anchor::BothSides);
        place(longitude, kField + kGap + kNext, Anchor::BothSides);
        place(elevation, kField + kGap + 2 * kNext, Anchor::BothSides);
    } else {
        place(latitude, 0, Anchor::MinSide);
        place(longitude, 0, Anchor::MaxSide);
        place(elevation, kNext, Anchor::MinSide);
        // The switch has no name above it. Starting at 84 + 72 - 48 = 108, it ends level with the
        // elevation's field at 156.
        place(mode, kNext + kLine - kField, Anchor::MaxSide);
    }
}

// --- The template

void BuildAlertSetCoordinates(SceneObject& object) {
    auto& alert = object.Add<AlertLocationSetCoordinates>();
    Interface::Alerts::FillAlert(alert, {.size = {kWidth, kHeight}});
    alert.SetOkTitle(Localization::Common("COMMON_OK"));
    alert.SetCancelTitle(Localization::Common("COMMON_CANCEL"));

    SceneObject& entry = alert.messageControl->Object().Instantiate(Interface::MakeCoordinateControl(), "Coordinates");
    alert.coordinateControl = entry.Get<Interface::CoordinateControl>();
    alert.coordinateControl->anchor[1] = Anchor::MaxSide;
    alert.coordinateControl->borderMin.x = alert.coordinateControl->borderMax.x = kPadding;
    alert.coordinateControl->borderMax.y = kPadding;

    SceneObject& cover =
        alert.buttonOk->Object().Instantiate(Interface::MakeBox({.radius = 12, .colorTag = "ButtonDisabled"}), "Cover");
    alert.buttonOkNonactiveCover = cover.Get<Control>();
    const Control& face = *alert.buttonOkCaption->Parent();
    // Takes over the borders of the visible face, so that the cover lies exactly on it and not on
    // the larger area of the button.
    alert.buttonOkNonactiveCover->borderMin = face.borderMin;
    alert.buttonOkNonactiveCover->borderMax = face.borderMax;
    alert.buttonOkNonactiveCover->SetActive(false);
    // Comes last so that it also reaches the parts that were added above.
    Interface::UIUtils::ChangeStyleRecursively(object);
}

}  // namespace Tovu::Quenvar::UI
