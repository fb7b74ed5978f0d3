/*
 * Stacks text fields in a Column, in the order in which they are added: a search field empty and
 * filled, a name with a long text, and two numeric fields with units.
 */
#include "common/interface/fields/EditText.h"
#include "common/interface/templates/Fields.h"
#include "gallery/interface/Column.h"
#include "gallery/interface/Pages.h"

namespace Tovu::Interface {

void BuildFieldsPage(Engine::SceneObject& page) {
    Engine::SceneObject& column = page.AddChild("Column");
    column.Add<Column>();
    // The name is that of the field's object. The text goes to its child "Edit", which the
    // template must therefore contain, with an EditText on it.
    const auto add = [&](const char* name, const FieldOptions& options, const char* text) {
        column.Instantiate(MakeField(options), name).Find("Edit")->Get<EditText>()->SetText(text);
    };
    add("Search", {.placeholder = "Search for a place", .icon = "search", .hasClearButton = true}, "");
    add("Found", {.placeholder = "Search for a place", .icon = "search", .hasClearButton = true}, "Jungfraujoch");
    add("Name", {.placeholder = "Name of this shot", .sizeTag = "SizeLabel"},
        "The Milky Way over the old observatory at Hochalpine Forschungsstation");
    add("Elevation", {.placeholder = "Elevation", .unit = "m", .numeric = true}, "3463");
    add("Angle", {.placeholder = "0", .unit = "°", .sizeTag = "SizeHeadline", .numeric = true}, "46.548");
}

}  // namespace Tovu::Interface
