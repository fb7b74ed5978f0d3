/*
 * Sets up and arranges one line of the legend. New text for the value clears the width that the
 * line was arranged for, and the next OnLayout then shares out the width anew. The value has its
 * turn first there: once its size is found, the name gets what is left.
 */
#include "app/legend/LegendDataString.h"

#include <algorithm>
#include <cmath>

#include "app/legend/GeneralLegendDataProvider.h"
#include "common/interface/look/ColorHexExtension.h"
#include "common/interface/templates/Texts.h"
#include "engine/base/Utf8.h"

namespace Tovu::Quenvar::UI::Legend {
namespace {

using namespace Interface;

constexpr float kLine = 22;
constexpr float kSecondLine = 16;
constexpr float kGap = 8;

}  // namespace

void LegendDataString::SetValueTitle(const Engine::Color& color, const std::string& text) {
    std::size_t icon = 0;
    Engine::NextCodePoint(text, icon);
    // NextCodePoint moves the index past the first code point, however many bytes it has, so the
    // tags never split an icon.
    left->SetText("<color=#" + Hex(color) + ">" + text.substr(0, icon) + "</color>" + text.substr(icon));
}

void LegendDataString::UpdateValueText() {
    const std::string text = GeneralLegendDataProvider::Shared().GetDataString(kind_);
    if (text == right->Text()) return;
    right->SetText(text);
    // Makes the next OnLayout fit the new text, although the line is as wide as before.
    arrangedWidth_ = 0;
}

void LegendDataString::OnLayout() {
    const float width = Size(true).x;
    if (width == arrangedWidth_) return;
    arrangedWidth_ = width;
    // The name stands beside the first line only.
    const std::string value = right->Text().substr(0, right->Text().find('\n'));
    const float size = left->BaseCharacterSize();
    const float room = width - kGap - left->GetTextWidthForCharacterSize(left->Text(), left->minCharacterSize);
    // Widths are taken to grow with the character size: a value 80 wide at size 16, with room for
    // 60, gets size 12.
    const float fitting = std::floor(size * room / right->GetTextWidthForCharacterSize(value, size));
    // Where little or no room is left, the value still keeps the smallest size of the name.
    right->SetBaseCharacterSize(std::clamp(fitting, left->minCharacterSize, size));
    left->borderMax.x = right->GetTextWidth(value) + kGap;
}

Engine::Template MakeLegendDataString(bool isDouble) {
    return [isDouble](Engine::SceneObject& object) {
        auto& line = object.Add<LegendDataString>();
        line.anchor = {Anchor::BothSides, Anchor::MaxSide};
        line.designSize.y = isDouble ? kLine + kSecondLine : kLine;
        line.left =
            object.Instantiate(MakeText({.colorTag = "TextQuiet", .sizeTag = "SizeSmall"}), "Name").Get<SpriteText>();
        line.left->anchor[1] = Anchor::MaxSide;
        line.left->designSize.y = kLine;
        line.left->richText = true;
        line.right = object.Instantiate(MakeLabel({.sizeTag = "SizeSmall"}), "Value").Get<SpriteText>();
        line.right->anchor[0] = Anchor::MaxSide;
        line.right->horizontalAlignment = SpriteText::HorizontalAlignment::Right;
    };
}

}  // namespace Tovu::Quenvar::UI::Legend
