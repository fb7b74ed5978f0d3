/*
 * Builds the square card that ShareControl takes a picture of, laid out in pixels at fixed places,
 * together with the camera that sees it. BuildShareCard adds the ShareControl first and hands it
 * references to the parts that it needs later. The texts stay unwritten here: those with an
 * AttachedValueKind are found by ShareControl::Save and filled from the legend, the other two are
 * set there through their references. The signs and coloured bars beside the values are final as
 * soon as they are built.
 */
#include <string>
#include <vector>

#include "app/legend/LegendUtils.h"
#include "app/screens/share/ShareControl.h"
#include "common/interface/display/SpriteBase.h"
#include "common/interface/templates/MoonPhase.h"
#include "common/interface/templates/Pictures.h"
#include "engine/scene/Scene.h"

namespace Tovu::Quenvar::UI {
namespace {

using Engine::SceneObject;
using Interface::Anchor;
using Interface::Control;
using Interface::SpriteText;

constexpr float kBeside = 20000;  // from the interface, where no other camera looks
constexpr float kMargin = 64;
constexpr float kMoon = 328;
constexpr float kMoonCenter = 248;  // from the left
constexpr float kValues = 522;      // where the column of values begins
constexpr float kRow = 54;
constexpr float kGap = 30;  // between Sun, Moon and Milky Way

struct Value {
    ColumnKind kind;
    const char* colorTag;
};
// In the order of the card, from top to bottom. The first value of a group also colours its bar,
// so no group may be empty.
const std::vector<std::vector<Value>> kGroups = {
    {{ColumnKind::SunRise, "Sun_CurrentInfo_Color"},
     {ColumnKind::SunSet, "Sun_CurrentInfo_Color"},
     {ColumnKind::GoldenHourEvening, "Sun_GoldenHour_Color"},
     {ColumnKind::BlueHourEvening, "Sun_BlueHour_Color"}},
    {{ColumnKind::MoonRise, "Moon_CurrentInfo_Color"},
     {ColumnKind::MoonSet, "Moon_CurrentInfo_Color"},
     {ColumnKind::MoonIllumination, "Moon_CurrentInfo_Color"}},
    {{ColumnKind::MWVisibilityInterval, "MilkyWay_CurrentInfo_Color"},
     {ColumnKind::MWVisibilityDuration, "MilkyWay_CurrentInfo_Color"}},
};

// The sign beside the same value in the legend.
const char* Sign(ColumnKind kind) {
    // The layers are searched in the order of TableKinds, and the first item of this kind wins.
    for (const TableKind layer : TableKinds) {
        for (int i = 0; i < LegendUtils::DataItemCount(layer); ++i) {
            if (LegendUtils::DataItemToKind(layer, i) == kind) return LegendUtils::DataItemToSymbol(layer, i);
        }
    }
    return "";
}

struct Box {
    float left;
    float top;
    float width;
    float height;
};

// Places a new child by its left and upper edges; `top` counts downwards from the top of the card.
// Names may repeat, as those of the rows do.
template <class T>
T& Place(SceneObject& card, const char* name, const Box& box) {
    auto& control = card.AddChild(name).Add<T>();
    control.anchor = {Anchor::MinSide, Anchor::MaxSide};
    control.borderMin.x = box.left;
    control.borderMax.y = box.top;
    control.designSize = {box.width, box.height};
    return control;
}

SpriteText& AddText(SceneObject& card, const char* name, const Box& box, float size, const char* colorTag) {
    auto& text = Place<SpriteText>(card, name, box);
    text.SetBaseCharacterSize(size);
    // Lets a long translation shrink, but not below half: 33 may become 16.5.
    text.minCharacterSize = size / 2;
    text.colorTag = colorTag;
    return text;
}

void AddLine(SceneObject& card, const char* name, const Box& box, const char* colorTag) {
    // The frame carries place and size, as the box itself is told only its radius and colour.
    auto& frame = Place<Control>(card, name, box);
    frame.Object().Instantiate(Interface::MakeBox({.radius = 0, .colorTag = colorTag}), "Line");
}

void AddValues(SceneObject& card) {
    // Moves down with each row and gap. The groups have 4, 3 and 2 rows of 54, so the bars begin
    // at 166, 412 and 604, and the last one ends at 712.
    float top = 166;
    for (const std::vector<Value>& group : kGroups) {
        const float height = static_cast<float>(group.size()) * kRow;
        AddLine(card, "Bar", {kValues, top, 5, height}, group.front().colorTag);
        for (const Value& value : group) {
            // The sign takes 546 to 590, the value 610 to 992; both have the height of the row,
            // which keeps them on one line.
            SpriteText& sign = AddText(card, "Sign", {kValues + 24, top, 44, kRow}, 34, value.colorTag);
            sign.horizontalAlignment = SpriteText::HorizontalAlignment::Center;
            sign.SetText(Sign(value.kind));
            const float left = kValues + 88;
            SpriteText& text =
                AddText(card, "Value", {left, top, ShareControl::kPixels - left - kMargin / 2, kRow}, 33, "Text");
            // By this mark Save finds the text and knows what to write into it.
            text.Object().Add<AttachedValueKind>().columnKind = value.kind;
            top += kRow;
        }
        top += kGap;
    }
}

}  // namespace

void BuildShareCard(SceneObject& object) {
    // Moves the parent of both the card and the camera, so they stay together.
    object.SetLocalPosition({kBeside, 0, 0});
    SceneObject& card = object.AddChild("Card");
    auto& control = card.Add<ShareControl>();
    constexpr float size = ShareControl::kPixels;
    control.designSize = {size, size};

    control.ground = &card.AddChild("Ground").Add<Interface::Sprite>();
    control.ground->designSize = control.designSize;
    control.ground->textureName = "shareGround";

    constexpr float kWidth = size - 2 * kMargin;
    control.viewParametersText = &AddText(card, "View", {kMargin, 54, kWidth, 48}, 30, "Text");
    control.viewParametersText->fontStyle.bold = true;
    AddLine(card, "Rule", {kMargin, 117, kWidth, 1}, "Separator");

    // From 84 to 412, which leaves the column of values at 522 free.
    auto& moon = Place<Control>(card, "Moon", {kMoonCenter - kMoon / 2, 196, kMoon, kMoon});
    // The template gets points, not pixels: 328 / 4 = 82. ShareControl::OnStart gives the Moon a
    // scale of 4, which makes it 328 pixels again.
    control.moon = moon.Object()
                       .Instantiate(Interface::MakeMoonPhase(kMoon / ShareControl::kMoonScale), "Disc")
                       .Get<Interface::MoonPhaseControl>();
    // Runs from 40 to 456, so its middle is 248, right below the Moon's.
    SpriteText& phase = AddText(card, "Phase", {40, 554, 2 * (kMoonCenter - 40), 64}, 26, "Text");
    phase.horizontalAlignment = SpriteText::HorizontalAlignment::Center;
    phase.fontStyle.bold = true;
    phase.multiline = true;
    phase.Object().Add<AttachedValueKind>().columnKind = ColumnKind::MoonPhaseAndAge;
    AddValues(card);

    control.appText = &AddText(card, "App", {kMargin, 934, kWidth, 44}, 26, "Text");

    // It draws only when a picture is taken.
    SceneObject& eye = object.AddChild("Camera");
    control.shareCamera = &eye.Add<Engine::Camera>();
    // Half of the side: 512 above and 512 below the middle take in just the card, at one pixel for
    // each unit.
    control.shareCamera->SetOrthographic(size / 2);
    control.shareCamera->SetLayers(Engine::LayerMask(card.Layer()));  // without the sky
    // Neither the card nor the camera gets a depth of its own here, so the range has to begin
    // behind the camera to include the card.
    control.shareCamera->SetRange(-1000, 1000);
    eye.SetActive(false);
}

}  // namespace Tovu::Quenvar::UI
