/*
 * Builds the three switches over the sky and sets them out in rows. MakeCompassSwitches adds a
 * Rows control and a tab controller to one object and fills the controller's references through
 * AddSwitch, which makes a box with its glass, its sliding highlight and its tabs. Rows reaches
 * the horizon switch through that controller, so the references must be set before the first
 * layout.
 */
#include "app/compass/controls/CompassSwitches.h"

#include "app/compass/controls/CompassTabController.h"
#include "common/interface/control/BridgeControl.h"
#include "common/interface/control/LowScreen.h"
#include "common/interface/templates/Pictures.h"

namespace Tovu::Quenvar {
namespace {

using Engine::SceneObject;
using Interface::Anchor;
using Interface::AnimatedTabControl;
using Interface::Control;
using Interface::MakeBox;
using Interface::MakeIcon;

constexpr Engine::Vector2 kTab{48, 44};
constexpr float kGap = 8;
constexpr float kInset = 3;  // from a switch's edge to its highlight

// The name becomes the name of the tab's object, by which CompassTabController selects it, so both
// files must use the same words. The picture serves for both icons of the tab.
struct Tab {
    const char* name;
    const char* picture;
};

// The place is counted from the left and upper edges of the parent. Three tabs make a switch 144
// wide, two make one of 96.
AnimatedTabControl& AddSwitch(SceneObject& parent, const char* name, Engine::Vector2 place,
                              const std::vector<Tab>& tabs) {
    // Fixes the width and the distance from the left, while the height follows the parent through
    // the anchor on both sides.
    const auto putAt = [](Control& control, float x, float width) {
        control.anchor = {Anchor::MinSide, Anchor::BothSides};
        control.designSize = {width, kTab.y};
        control.borderMin.x = x;
    };
    const float width = kTab.x * static_cast<float>(tabs.size());
    SceneObject& box = parent.AddChild(name);
    auto& area = box.Add<Control>();
    area.anchor = {Anchor::MinSide, Anchor::MaxSide};
    area.designSize = {width, kTab.y};
    area.borderMin.x = place.x;
    area.borderMax.y = place.y;
    box.Instantiate(MakeBox({.colorTag = "GlassBackground"}), "Glass");
    box.Instantiate(MakeBox({.isFrame = true, .colorTag = "GlassEdge"}), "Edge");

    SceneObject& bar = box.Instantiate(
        [&](SceneObject& object) {
            auto& control = object.Add<AnimatedTabControl>();
            control.anchor = {Anchor::BothSides, Anchor::BothSides};
            auto& highlight = object.AddChild("Highlight").Add<Interface::BridgeControl>();
            putAt(highlight, 0, kTab.x);
            highlight.destination = &control;
            highlight.SetMouseControl(true);
            // The controller reaches the highlight through this reference to block it together
            // with the tabs.
            control.slider = &highlight;
            SceneObject& plate = highlight.Object().Instantiate(MakeBox({.colorTag = "TabSelected"}), "Plate");
            // Within a tab of 48 by 44 the inset leaves a plate of 42 by 38.
            plate.Get<Control>()->borderMin = plate.Get<Control>()->borderMax = {kInset, kInset};
            // It takes touches before the tabs, but lies behind their icons.
            highlight.Object().SetLocalPosition({0, 0, -1});
            plate.SetLocalPosition({0, 0, 1});

            float x = 0;
            for (const Tab& tab : tabs) {
                object.Instantiate(
                    [&](SceneObject& child) {
                        putAt(child.Add<Interface::CheckBox>(), x, kTab.x);
                        child.Instantiate(MakeIcon({.picture = tab.picture, .colorTag = "TextQuiet", .size = 22}),
                                          "off");
                        child.Instantiate(MakeIcon({.picture = tab.picture, .colorTag = "Accent", .size = 22}), "on");
                    },
                    tab.name);
                // Puts the tabs at 0, 48 and 96, side by side without a gap.
                x += kTab.x;
            }
        },
        "Tabs");
    return *bar.Get<AnimatedTabControl>();
}

// The last switch stands beside the second one. On a wide screen it is below it: the globe stands beside them there.
struct Rows : Control {
    void Layout(const Control* parent) override {
        const bool isWide = Interface::IsWideScreen();
        const float row = kTab.y + kGap;
        // A row takes 44 + 8 = 52. On a wide screen this gives 144 by 148 for three rows,
        // otherwise 248 by 96 for two, where the second row holds the three grid tabs, a gap and
        // the two horizon tabs.
        designSize = {isWide ? 3 * kTab.x : 5 * kTab.x + kGap, (isWide ? 3 : 2) * row - kGap};
        // The reference points at the tabs inside the box, so the box that has to move is their
        // parent.
        auto& last = *Object().Get<UI::CompassTabController>()->underHorizonMode->Parent();
        // Either at the left of the third row, 104 down, or 152 to the right in the second row, 52
        // down.
        last.borderMin.x = isWide ? 0 : 3 * kTab.x + kGap;
        last.borderMax.y = isWide ? 2 * row : row;
        // Comes last, because the base class lays the control out with the size set above.
        Control::Layout(parent);
    }
};

}  // namespace

Engine::Template MakeCompassSwitches(CompassController& sphere, States& states) {
    return [&sphere, &states](SceneObject& object) {
        object.Add<Rows>();
        auto& tabs = object.Add<UI::CompassTabController>();
        tabs.controller = &sphere;
        tabs.States = &states;
        tabs.compassMode = &AddSwitch(object, "SwitcherArCompass", {},
                                      {{"CompassHand", "hand"}, {"Compass", "compass"}, {"AR", "camera"}});
        tabs.gridMode = &AddSwitch(
            object, "SwitcherGridMode", {0, kTab.y + kGap},
            {{"GridAzimuthal", "gridAzimuthal"}, {"GridEquatorial", "gridEquatorial"}, {"GridNone", "gridOff"}});
        // Its place is left empty here, since Rows sets it at each layout.
        tabs.underHorizonMode =
            &AddSwitch(object, "SwitcherHorizonMode", {}, {{"Above", "halfSphere"}, {"All", "wholeSphere"}});
    };
}

}  // namespace Tovu::Quenvar
