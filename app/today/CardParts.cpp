/*
 * Builds the pieces that cards are laid out from: rows, columns, texts and symbols with a value.
 * The functions hang new children under the control that they get and return a reference to the
 * row, column or text, so that the caller can fill or move it later.
 */
#include "app/today/CardParts.h"

#include "common/interface/templates/Pictures.h"

namespace Tovu::Quenvar::CardParts {

using namespace Interface;

Control& AddRow(Control& parent, float top, float height, float padding) {
    auto& row = parent.Object().AddChild("Row").Add<Control>();
    row.anchor = {Anchor::BothSides, Anchor::MaxSide};
    row.borderMin.x = row.borderMax.x = padding;
    row.borderMax.y = top;
    row.designSize.y = height;
    return row;
}

Control& AddColumn(Control& row, int columns, int column) {
    // The row counts its width in columns, so a part of width 1 that begins at its own index fills
    // an equal share: column 1 of 3 runs from one third to two thirds.
    row.designSize.x = row.initialSize.x = static_cast<float>(columns);
    auto& part = row.Object().AddChild("Column").Add<Control>();
    part.anchor = {Anchor::Ratio, Anchor::BothSides};
    part.designSize.x = 1;
    part.borderMin.x = static_cast<float>(column);
    return part;
}

SpriteText& AddText(Control& place, const TextOptions& options) {
    return *place.Object().Instantiate(MakeText(options), "Text").Get<SpriteText>();
}

SpriteText& AddFigure(Control& place, const char* icon, const std::string& colorTag) {
    constexpr float kIcon = 24;
    Engine::SceneObject& symbol =
        place.Object().Instantiate(MakeIcon({.picture = icon, .colorTag = colorTag, .size = kIcon}), "Icon");
    symbol.Get<Control>()->anchor[1] = Anchor::MaxSide;
    SpriteText& value = AddText(place, {.sizeTag = "SizeLabel", .alignment = SpriteText::HorizontalAlignment::Center});
    // The text begins 26 below the upper edge, clear of the symbol, which takes the first 24.
    value.borderMax.y = kIcon + 2;
    return value;
}

SpriteText& AddValue(Control& place, const char* icon, const std::string& colorTag) {
    constexpr float kIcon = 18;
    Engine::SceneObject& symbol =
        place.Object().Instantiate(MakeIcon({.picture = icon, .colorTag = colorTag, .size = kIcon}), "Icon");
    symbol.Get<Control>()->anchor[0] = Anchor::MinSide;
    // Likewise 18 + 4 = 22 from the left, beside the symbol.
    return AddText(place, {.sizeTag = "SizeSmall", .left = kIcon + 4});
}

}  // namespace Tovu::Quenvar::CardParts
