/*
 * Shows how a PortionsControl shares the width of a row among its children. AddRow makes a caption
 * and a row, hands over the portions and then fills the row through AddCell, which the button
 * "Add" also uses to extend the first row later.
 */
#include "common/interface/control/PortionsControl.h"
#include "common/interface/display/UIUtils.h"
#include "common/interface/templates/Pictures.h"
#include "common/interface/templates/Texts.h"
#include "gallery/interface/Gallery.h"
#include "gallery/interface/Pages.h"

namespace Tovu::Interface {
namespace {

using Engine::SceneObject;

void AddCell(SceneObject& row) {
    static constexpr const char* kColors[] = {"SunTint", "MoonTint", "MilkyWayTint"};
    // Taken before the new cell exists, so it is that cell's own index: the fourth gets the number
    // 4 and, as 3 % 3 is 0, the first colour again.
    const int index = row.ChildCount();
    row.Instantiate(
        [&](SceneObject& cell) {
            cell.Add<Control>();
            cell.Instantiate(MakeBox({.radius = 0, .colorTag = kColors[index % 3]}), "Box");
            cell.Instantiate(
                MakeText({.text = std::to_string(index + 1), .alignment = SpriteText::HorizontalAlignment::Center}),
                "Text");
            UIUtils::ChangeStyleRecursively(cell);
        },
        "Cell");
}

SceneObject& AddRow(SceneObject& page, const std::string& caption, float y, int count,
                    const std::vector<float>& portions = {}) {
    AddCaption(page, caption, {0, y + 16});
    SceneObject& row = page.AddChild("Row");
    auto& control = row.Add<PortionsControl>();
    PlaceOnPage(control, {0, y + 32, 288, 56});
    control.SetPortions(portions);
    for (int i = 0; i < count; ++i) AddCell(row);
    return row;
}

}  // namespace

void BuildPortionsPage(SceneObject& page) {
    SceneObject& row = AddRow(page, "Equal parts", 0, 3);
    AddButton(page, {.text = "Add"}, {0, 104}, [&row] { AddCell(row); });
    // By the captions, a number above 1 is a width in points, a fraction is a share, and 0 takes
    // what remains. The first row passes no portions, which gives equal parts.
    AddRow(page, "80 points, a half, and the rest", 184, 3, {80, 0.5f, 0});
    AddRow(page, "A quarter and the rest", 296, 2, {0.25f, 0});
    AddRow(page, "Alone", 408, 1, {0.25f});
}

}  // namespace Tovu::Interface
