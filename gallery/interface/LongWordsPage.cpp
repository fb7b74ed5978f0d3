/*
 * Puts long German words into tabs, switchers, buttons, fields, list rows and paragraphs, to show
 * how each copes with too little room. Each sample goes through one helper, which builds it in the
 * column and returns its Control for further changes.
 */
#include "common/interface/buttons/CheckBox.h"
#include "common/interface/buttons/Switcher.h"
#include "common/interface/lists/ListItem.h"
#include "common/interface/templates/Buttons.h"
#include "common/interface/templates/Fields.h"
#include "common/interface/templates/Lists.h"
#include "common/interface/templates/Switches.h"
#include "common/interface/templates/Texts.h"
#include "gallery/interface/Column.h"
#include "gallery/interface/Pages.h"

namespace Tovu::Interface {

// What German does to the controls.
void BuildLongWordsPage(Engine::SceneObject& page) {
    Engine::SceneObject& column = page.AddChild("Column");
    column.Add<Column>();
    // Controls that stretch over both sides stay so, and the others are moved to the left side
    // with their own width. The template must put a Control on its root object.
    const auto add = [&](const Engine::Template& build) -> Control& {
        Control& control = *column.Instantiate(build, "Sample").Get<Control>();
        if (control.anchor[0] != Anchor::BothSides) control.anchor[0] = Anchor::MinSide;
        return control;
    };
    add(MakeTabs({.texts = {"Sonnenaufgang", "Mondphasen", "Milchstraße"}}));
    add(MakeTabs({.texts = {"Heute", "Tagundnachtgleiche", "Sonnenwende", "Finsternisse"}, .selected = "1"}));
    add(MakeTwoLabelSwitcher({.left = "Kilometer", .right = "Seemeilen"}));
    add(MakeButton({.text = "Benachrichtigungen erlauben", .look = ButtonLook::Accent, .width = 288}));
    // A narrow button for a single word that has no space to break at.
    add(MakeButton({.text = "Wiederherstellen", .width = 160}));
    add(MakeTextButton({.text = "Datenschutzbestimmungen"}));
    // The width is set afterwards, through the Control that the helper returns.
    add(MakeCheckBox({.text = "Astronomische Dämmerung"})).designSize.x = 288;
    add(MakeField({.placeholder = "Sehenswürdigkeit oder Koordinaten", .icon = "search"}));
    Control& row = add(MakeListItem({.text = "Höchststand der Sonne über dem Horizont",
                                     .comment = "Mitteleuropäische Sommerzeit, Geländehöhe 3463 m",
                                     .icon = "sun",
                                     .colorTag = "SunColor",
                                     .discColorTag = "SunTint"}));
    // The switcher is made as a child of the row and then handed to it, so the long texts have to
    // share the width with it.
    row.Object().Get<ListItem>()->SetRight(row.Object().Instantiate(MakeSwitcher("SunColor"), "Right").Get<Control>());
    // The compound for the eclipse glasses has 34 letters and no space, so wrapping between words
    // alone can't shorten it.
    add(MakeParagraph({.text = "Die Sonnenfinsternisbeobachtungsbrille gehört in jedes Handgepäck: "
                               "Lichtdurchlässigkeitsprüfung vor dem Aufbruch nicht vergessen."}));
}

}  // namespace Tovu::Interface
