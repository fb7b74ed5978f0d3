/*
 * Builds a box to type in: a background, a frame for the focus, an optional icon and unit, and the
 * EditText between them. MakeField first adds up the space that icon, unit and clear button take
 * at either side and then gives the rest to the text. The Field component keeps pointers to the
 * parts and sets at each layout which of them can be seen.
 */
#include "common/interface/templates/Fields.h"

#include "common/interface/buttons/Button.h"
#include "common/interface/fields/EditText.h"
#include "common/interface/look/Styles.h"
#include "common/interface/templates/Pictures.h"
#include "common/interface/templates/Texts.h"
#include "engine/base/Global.h"

namespace Tovu::Interface {
namespace {

using Engine::SceneObject;

constexpr float kFieldIcon = 24;

// frames the box while one types in it, and shows the unit only behind a number. A tap anywhere on it counts.
struct Field : Control {
    // MakeField sets these; only unit may stay null, when there is none.
    EditText* edit = nullptr;
    Control* placeholder = nullptr;
    Control* frame = nullptr;
    Control* unit = nullptr;

    void OnClick(Vector2) override { edit->TurnKeyboard(true); }
    void OnLayout() override {
        frame->alpha = edit->GetFocus() ? 1.0f : 0.0f;
        // The placeholder is active as long as it is shown, and then the unit makes way for it.
        if (unit) unit->alpha = placeholder->Object().IsActive() ? 0.0f : 1.0f;
    }
};

// The template must put a Control on its object, as the result is used unchecked.
Control& Add(SceneObject& parent, const Engine::Template& build, const std::string& name) {
    return *parent.Instantiate(build, name).Get<Control>();
}

void AddClearButton(SceneObject& edit) {
    auto& button = edit.AddChild("ClearButton").Add<Button>();
    button.anchor = {Anchor::MaxSide, Anchor::BothSides};
    button.designSize.x = kControlHeight;
    // Pushes the button out past the right edge of the text, into the 48 points that MakeField
    // keeps free there. So it never covers what is typed.
    button.borderMax.x = -kControlHeight;
    button.SetMouseControl(true);
    button.Object().Instantiate(MakeIcon({.picture = "close", .colorTag = "TextQuiet", .size = 20}), "normal");
    button.Object().Instantiate(MakeIcon({.picture = "close", .colorTag = "IconPressed", .size = 20}), "pressed");
}

}  // namespace

Engine::Template MakeField(const FieldOptions& options) {
    return [options](SceneObject& object) {
        auto& field = object.Add<Field>();
        field.anchor[0] = Anchor::BothSides;
        field.designSize.y = kControlHeight;
        field.SetMouseControl(true);
        Add(object, MakeBox({.radius = 8, .colorTag = "FieldBackground"}), "Background");
        field.frame = &Add(object, MakeBox({.radius = 8, .isFrame = true, .colorTag = "FieldFocus"}), "Frame");

        float left = options.inset;
        float right = options.hasClearButton ? kControlHeight : options.inset;
        float unitWidth = 0;
        if (!options.icon.empty()) {
            Control& icon = Add(object, MakeIcon({.picture = options.icon, .colorTag = "TextQuiet"}), "Icon");
            icon.anchor[0] = Anchor::MinSide;
            icon.borderMin.x = options.inset;
            // With an inset of 12 the text starts at 12 + 24 + 8 = 44.
            left += kFieldIcon + 8;
        }
        if (!options.unit.empty()) {
            const TextOptions look{.text = options.unit, .colorTag = "TextQuiet", .sizeTag = options.sizeTag};
            field.unit = &Add(object, MakeLabel(look), "Unit");
            field.unit->anchor[0] = Anchor::MaxSide;
            field.unit->borderMax.x = options.inset;
            // A unit 10 wide with an inset of 12 makes the right border 12 + 10 + 4 = 26, the 4
            // being the gap to the text.
            unitWidth = field.unit->designSize.x + 4;
            right += unitWidth;
        }

        auto& edit = object.AddChild("Edit").Add<EditText>();
        field.edit = &edit;
        edit.anchor = {Anchor::BothSides, Anchor::BothSides};
        edit.borderMin.x = left;
        edit.borderMax.x = right;
        edit.colorTag = "Text";
        // Read once, while the field is built, so the Styles must be there by then.
        edit.textSize = static_cast<float>(Engine::Global<Styles>().FontSizeByKey(options.sizeTag));
        edit.numeric = options.numeric;
        // The negative border lets the placeholder run on over the place of the unit, which is
        // hidden meanwhile.
        const TextOptions hint{
            .text = options.placeholder, .colorTag = "Placeholder", .sizeTag = options.sizeTag, .right = -unitWidth};
        field.placeholder = &Add(edit.Object(), MakeText(hint), "PlaceHolder");
        if (options.hasClearButton) AddClearButton(edit.Object());
    };
}

}  // namespace Tovu::Interface
