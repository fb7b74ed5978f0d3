/*
 * Shows the entry of coordinates with a line below it that tells whether the text entered is
 * valid, both stacked by a Column.
 */
#include "common/interface/fields/CoordinateControl.h"
#include "common/interface/templates/Coordinates.h"
#include "common/interface/templates/Texts.h"
#include "gallery/interface/Column.h"
#include "gallery/interface/Pages.h"

namespace Tovu::Interface {

void BuildCoordinatesPage(Engine::SceneObject& page) {
    Engine::SceneObject& column = page.AddChild("Column");
    column.Add<Column>();
    auto& entry = *column.Instantiate(MakeCoordinateControl(), "Entry").Get<CoordinateControl>();
    auto& state = *column.Instantiate(MakeParagraph({.colorTag = "TextQuiet"}), "State").Get<SpriteText>();
    // Connected before the entry gets its first state, so that a report made while it is set
    // reaches the line too.
    entry.TextChanged.Add([&](bool valid) { state.SetText(valid ? "This is a place" : "This is no place yet"); });
    entry.SetState({46.5475, 7.9806, 3463}, 1, "m");
    entry.SetVisibilityFields(true);
}

}  // namespace Tovu::Interface
