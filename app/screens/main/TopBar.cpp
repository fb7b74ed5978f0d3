/*
 * Shows the place, its offset from Greenwich and its coordinates, and turns presses into events
 * for others to answer. While the bar is enabled, changes of place and time lead to
 * UpdateLocation, which writes both lines and keeps the width they need in textWidth_. OnLayout
 * later reads that width to size the pressable text. BuildTopBar makes the children and sets the
 * references, which the methods use without a check, so they must be set before OnCreate runs.
 */
#include "app/screens/main/TopBar.h"

#include <algorithm>

#include "app/core/providers/ServiceProvider.h"
#include "app/legend/LocationTitle.h"
#include "common/foundation/device/SafeZones.h"
#include "common/interface/display/Shadow.h"
#include "common/interface/display/UIUtils.h"
#include "common/interface/templates/Buttons.h"
#include "common/interface/templates/Pictures.h"
#include "common/interface/templates/Texts.h"

namespace Tovu::Quenvar::UI::Controls {
namespace {

using Engine::SceneObject;
using Interface::Anchor;
using Interface::Control;
using Interface::SpriteText;
using Interface::Vector2;
using LocationService::Location;

constexpr float kHeight = 56;
constexpr float kButton = 48;
constexpr float kInset = 4;
constexpr float kPadding = 4;  // between the edge of a pressed text and its letters
// Both lines together: 24 for the title and 22 for the comment.
constexpr float kLines = 46;
constexpr float kTitleHeight = 24;
constexpr float kCommentHeight = 22;
constexpr float kSmallest = 11;
constexpr float kFade = 48;  // the background ends softly, half of that below the bar

}  // namespace

void TopBar::OnCreate() {
    menuButton->OnButtonClick.Add([this](Interface::Button&) { MenuClicked(PanelCompletionHandler()); });
    // The text and the pin raise the same event, so a listener can't tell them apart.
    for (const auto& button : {currentLocationButton, customLocationButton}) {
        button->OnButtonClick.Add([this](Interface::Button&) { ManualLocationClicked(PanelCompletionHandler()); });
    }
}

// Subscribes anew each time, as OnDisabled cancels both subscriptions.
void TopBar::OnEnabled() {
    LocationProvider& provider = *ServiceProvider::LocationProvider();
    placeChanged_ =
        provider.CurrentLocationChanged.Subscribe([this](const Location& location) { UpdateLocation(location); });
    timeChanged_ = ServiceProvider::TimeProvider()->TimeChanged.Subscribe([this](double) { UpdateOffset(); });
    // A change while the bar was disabled went unheard, so the present place is read once.
    UpdateLocation(provider.CurrentLocation());
}

// The handlers hold a bare pointer to this bar; from here on they are not called.
void TopBar::OnDisabled() {
    placeChanged_.Cancel();
    timeChanged_.Cancel();
}

// Runs at each change of time, so it compares the finished titles and leaves the texts and their
// measuring alone while they are equal. When the shown time crosses into summer time, the offset
// in the title differs and the lines are written again.
void TopBar::UpdateOffset() {
    const Location& location = ServiceProvider::LocationProvider()->CurrentLocation();
    if (locationTitle->Text() != LocationTitle(location)) UpdateLocation(location);
}

// The texts are set first, because the measuring below reads them back.
void TopBar::UpdateLocation(const Location& location) {
    locationTitle->SetText(LocationTitle(location));
    FormatLocationComment(location);
    const auto width = [](const SpriteText& line) {
        // Measured at the base size and not at the one a narrow bar may have shrunk the text to,
        // or a shrunken line would ask for too little room.
        return line.GetTextWidthForCharacterSize(line.Text(), line.BaseCharacterSize());
    };
    textWidth_ = std::max(width(*locationTitle), width(*locationComment));
}

// The offset belongs to the time shown, not to the present moment, and to the time zone of the
// provider, not of the argument. The two agree as long as the provider's current location is
// passed.
std::string TopBar::LocationTitle(const Location& location) const {
    // Qualified, since the member of the same name would otherwise hide the free function.
    const std::string title = UI::LocationTitle(location);
    if (location.type == Location::Type::Default) return title;
    return title + " " +
           GreenwichOffset(ServiceProvider::TimeProvider()->Jd(), ServiceProvider::LocationProvider()->TimeZone());
}

// Without a chosen place there are no coordinates: the title moves to the middle of the height and
// the second line is switched off.
void TopBar::FormatLocationComment(const Location& location) {
    const bool isSet = location.type != Location::Type::Default;
    locationTitle->anchor[1] = isSet ? Anchor::MaxSide : Anchor::Center;
    // Emptied as well as hidden, so that old coordinates don't count when UpdateLocation measures
    // the lines.
    locationComment->SetText(isSet ? location.ToString(false) : "");
    locationComment->SetActive(isSet);
}

void TopBar::OnLayout() {
    const Engine::Insets insets = GetInterfaceSafeZoneInsets();
    // Negative borders let the background reach past the bar to the edges of the screen. The
    // insets are divided by the scale to get design points: 132 pixels at a scale of 3 give -44.
    // The lower border is left as the template set it, for the fade.
    background->borderMin.x = -insets.left / PixelScale();
    background->borderMax = -Vector2{insets.right, insets.top} / PixelScale();
    const Vector2 size = Size(true);
    const float room = size.x - 2 * (kInset + kButton);
    // A bar 360 wide leaves 360 - 2 * 52 = 256 between the buttons. A text of 180 makes the button
    // 188 wide; one of 280 is held to 256 and has to shrink.
    currentLocationButton->designSize.x = std::min(room, textWidth_ + 2 * kPadding);
    locationTitle->Parent()->designSize.y = std::min(kLines, size.y - 4);  // in a low bar they stand closer together
}

// --- The template

namespace {

Interface::Button& AddIconButton(SceneObject& bar, const char* name, const char* picture, Anchor side) {
    SceneObject& object = bar.Instantiate(Interface::MakeIconButton({.picture = picture}), name);
    auto& button = *object.Get<Interface::Button>();
    button.anchor[0] = side;
    // Both borders are set, so the inset holds whichever side the button is anchored to.
    button.borderMin.x = button.borderMax.x = kInset;
    return button;
}

SpriteText& AddLine(Control& lines, const char* name, Interface::TextOptions look, Anchor side, float height) {
    auto& text = *lines.Object().Instantiate(Interface::MakeText(look), name).Get<SpriteText>();
    text.anchor[1] = side;
    text.designSize.y = height;
    text.minCharacterSize = kSmallest;  // the end of a title matters too
    return text;
}

}  // namespace

void BuildTopBar(SceneObject& object) {
    auto& bar = object.Add<TopBar>();
    bar.anchor = {Anchor::BothSides, Anchor::MaxSide};
    bar.designSize.y = kHeight;
    bar.SetMouseControl(true);  // a tap beside its buttons is not one on the sky

    auto& shade = object.AddChild("Background").Add<Interface::Shadow>();
    shade.isBelowBar = true;
    shade.blur = kFade;
    shade.strength = 0.8f;
    shade.colorTag = "ScreenBackground";
    shade.anchor = {Anchor::BothSides, Anchor::BothSides};
    shade.borderMin.y = -kFade / 2;
    bar.background = &shade;

    auto& texts = object.AddChild("Place").Add<Interface::Button>();
    texts.anchor = {Anchor::MinSide, Anchor::BothSides};
    // Begins where the menu button ends, at 4 + 48 = 52. The width comes from OnLayout.
    texts.borderMin.x = kInset + kButton;
    texts.SetMouseControl(true);
    texts.Object().Instantiate(Interface::MakeBox({.radius = 12, .colorTag = "PressedVeil"}), "pressed");
    // OnLayout sets its height through the parent of the title, so the title has to stay a direct
    // child of it.
    auto& lines = texts.Object().AddChild("Lines").Add<Control>();
    lines.anchor[0] = Anchor::BothSides;
    lines.borderMin.x = lines.borderMax.x = kPadding;
    bar.currentLocationButton = &texts;
    bar.locationTitle = &AddLine(lines, "Title", {.sizeTag = "SizeLabel", .bold = true}, Anchor::MaxSide, kTitleHeight);
    bar.locationComment = &AddLine(lines, "Coordinates", {.colorTag = "TextQuiet", .sizeTag = "SizeSmall"},
                                   Anchor::MinSide, kCommentHeight);

    bar.menuButton = &AddIconButton(object, "Menu", "menu", Anchor::MinSide);
    bar.customLocationButton = &AddIconButton(object, "Pin", "place", Anchor::MaxSide);
    // Comes last, so that the style reaches the children added above.
    Interface::UIUtils::ChangeStyleRecursively(object);
}

}  // namespace Tovu::Quenvar::UI::Controls
