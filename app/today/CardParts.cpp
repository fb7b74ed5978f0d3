#include "app/today/CardParts.h"

#include "common/interface/templates/Pictures.h"

namespace Tovu::Quenvar::CardParts {

using namespace Interface;

Control& AddRow(Control& parent, float top, float height, float padding) {
    auto& row = parent.Object().AddChild("Row").Add<Control>();
    row.Anchor = {anchor::BOTH_SIDE, anchor::MAX_SIDE};
    row.BorderMin.x = row.BorderMax.x = padding;
    row.BorderMax.y = top;
    row.DesignSize.y = height;
    return row;
}

Control& AddColumn(Control& row, int columns, int column) {
    row.DesignSize.x = row.InitialSize.x = static_cast<float>(columns);
    auto& part = row.Object().AddChild("Column").Add<Control>();
    part.Anchor = {anchor::RATIO, anchor::BOTH_SIDE};
    part.DesignSize.x = 1;
    part.BorderMin.x = static_cast<float>(column);
    return part;
}

SpriteText& AddText(Control& place, const TextOptions& options) {
    return *place.Object().Instantiate(MakeText(options), "Text").Get<SpriteText>();
}

SpriteText& AddFigure(Control& place, const char* icon, const std::string& colorTag) {
    constexpr float kIcon = 24;
    Engine::SceneObject& symbol =
        place.Object().Instantiate(MakeIcon({.picture = icon, .colorTag = colorTag, .size = kIcon}), "Icon");
    symbol.Get<Control>()->Anchor[1] = anchor::MAX_SIDE;
    SpriteText& value = AddText(place, {.sizeTag = "SizeLabel", .alignment = SpriteText::HorizontalAlignment::Center});
    value.BorderMax.y = kIcon + 2;
    return value;
}

SpriteText& AddValue(Control& place, const char* icon, const std::string& colorTag) {
    constexpr float kIcon = 18;
    Engine::SceneObject& symbol =
        place.Object().Instantiate(MakeIcon({.picture = icon, .colorTag = colorTag, .size = kIcon}), "Icon");
    symbol.Get<Control>()->Anchor[0] = anchor::MIN_SIDE;
    return AddText(place, {.sizeTag = "SizeSmall", .left = kIcon + 4});
}

}  // namespace Tovu::Quenvar::CardParts
