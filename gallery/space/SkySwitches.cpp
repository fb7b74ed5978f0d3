/*
 * Builds a row of picture switches on a glass plate and keeps each in step with the state it
 * stands for. A click passes the value of the box to Turn, while OnUpdate asks IsOn in each frame
 * and sets the box to the answer. The state itself stays with the owner, so a box whose Turn
 * changed nothing goes back to what IsOn says.
 */
#include "gallery/space/SkySwitches.h"

#include "common/interface/control/SafeZoneControl.h"
#include "common/interface/templates/Pictures.h"

namespace Tovu::Sky {

using Engine::SceneObject;
using Interface::Anchor;
using Interface::MakeBox;

namespace {

constexpr Engine::Vector2 kSwitch{48, 44};
constexpr float kMargin = 12;

}  // namespace

SkySwitches& SkySwitches::AddTo(SceneObject& window) {
    auto& area = Interface::AddFilling<Interface::SafeZoneControl>(window, "Safe area", -1000);
    auto& switches = area.Object().AddChild("Switches").Add<SkySwitches>();
    switches.anchor = {Anchor::MinSide, Anchor::MaxSide};
    switches.borderMin.x = switches.borderMax.y = kMargin;
    switches.designSize.y = kSwitch.y;
    switches.Object().Instantiate(Interface::MakeGlass(12), "Glass");
    return switches;
}

void SkySwitches::Add(const Switch& what) {
    // An empty ground leaves out the plate and an empty ink the icon: "off" is an icon alone,
    // "pressed" a plate alone.
    const auto addLook = [&](SceneObject& box, const char* name, const char* ground, const char* ink) {
        SceneObject& look = Interface::AddFilling(box, name).Object();
        if (*ground) {
            auto& plate = *look.Instantiate(MakeBox({.colorTag = ground}), "Plate").Get<Control>();
            plate.borderMin = plate.borderMax = {3, 3};
        }
        if (*ink) look.Instantiate(Interface::MakeIcon({.picture = what.picture, .colorTag = ink, .size = 22}), "Icon");
    };
    Object().Instantiate(
        [&](SceneObject& object) {
            auto& box = object.Add<Box>();
            box.anchor[0] = Anchor::MinSide;
            // Counts the boxes before this one is added, so the third starts at 96.
            box.borderMin.x = kSwitch.x * static_cast<float>(boxes_.size());
            box.designSize = kSwitch;
            box.IsOn = what.IsOn;
            // Turn is copied, since the Switch may be a temporary that is gone by the time of a
            // click.
            box.OnButtonClick.Add([Turn = what.Turn](Interface::Button& button) {
                Turn(static_cast<const Interface::CheckBox&>(button).GetOn());
            });
            addLook(object, "off", "", "TextQuiet");
            addLook(object, "on", "TabSelected", "Accent");
            addLook(object, "pressed", "PressedVeil", "");
            boxes_.push_back(&box);
        },
        what.picture);
    // Grows with the row, after the new box is counted: three switches make it 144 wide.
    designSize.x = kSwitch.x * static_cast<float>(boxes_.size());
}

void SkySwitches::OnUpdate() {
    for (Box* box : boxes_) {
        if (box->GetOn() != box->IsOn()) box->SetOn(box->IsOn());
    }
}

}  // namespace Tovu::Sky
