#include "common/interface/templates/Fields.h"

#include "common/interface/Button.h"
#include "common/interface/EditText.h"
#include "common/interface/Styles.h"
#include "common/interface/templates/Pictures.h"
#include "common/interface/templates/Texts.h"
#include "engine/base/Global.h"

namespace Tovu::Interface {
namespace {

using Engine::SceneObject;

constexpr float kHeight = 48;
constexpr float kInset = 12;
constexpr float kIcon = 24;

// Frames the box while one types in it.
struct Field : Control {
    EditText* edit = nullptr;
    Control* frame = nullptr;

    void OnLayout() override { frame->alpha = edit->GetFocus() ? 1.0f : 0.0f; }
};

void AddClearButton(SceneObject& edit) {
    auto& button = edit.AddChild("ClearButton").Add<Button>();
    button.Anchor = {anchor::MAX_SIDE, anchor::BOTH_SIDE};
    button.DesignSize.x = kHeight;
    button.BorderMax.x = -kHeight;
    button.SetMouseControl(true);
    button.Object().Instantiate(MakeIcon({.picture = "close", .colorTag = "TextQuiet", .size = 20}), "normal");
    button.Object().Instantiate(MakeIcon({.picture = "close", .colorTag = "IconPressed", .size = 20}), "pressed");
}

}  // namespace

Engine::Template MakeField(const FieldOptions& options) {
    return [options](SceneObject& object) {
        auto& field = object.Add<Field>();
        field.Anchor[0] = anchor::BOTH_SIDE;
        field.DesignSize.y = kHeight;
        object.Instantiate(MakeBox({.radius = 8, .colorTag = "FieldBackground"}), "Background");
        field.frame = object.Instantiate(MakeBox({.radius = 8, .isFrame = true, .colorTag = "FieldFocus"}), "Frame")
                          .Get<Control>();

        float left = kInset;
        float right = options.hasClearButton ? kHeight : kInset;
        if (!options.icon.empty()) {
            auto& icon = *object.Instantiate(MakeIcon({.picture = options.icon, .colorTag = "TextQuiet"}), "Icon")
                              .Get<Control>();
            icon.Anchor[0] = anchor::MIN_SIDE;
            icon.BorderMin.x = kInset;
            left += kIcon + 8;
        }
        if (!options.unit.empty()) {
            auto& unit =
                *object
                     .Instantiate(
                         MakeLabel({.text = options.unit, .colorTag = "TextQuiet", .sizeTag = options.sizeTag}), "Unit")
                     .Get<SpriteText>();
            unit.Anchor[0] = anchor::MAX_SIDE;
            unit.BorderMax.x = kInset;
            right += unit.DesignSize.x + 4;
        }

        auto& edit = object.AddChild("Edit").Add<EditText>();
        field.edit = &edit;
        edit.Anchor = {anchor::BOTH_SIDE, anchor::BOTH_SIDE};
        edit.BorderMin.x = left;
        edit.BorderMax.x = right;
        edit.colorTag = "Text";
        edit.textSize = static_cast<float>(Engine::Global<Styles>().FontSizeByKey(options.sizeTag));
        edit.numeric = options.numeric;
        edit.Object().Instantiate(
            MakeText({.text = options.placeholder, .colorTag = "Placeholder", .sizeTag = options.sizeTag}),
            "PlaceHolder");
        if (options.hasClearButton) AddClearButton(edit.Object());
    };
}

}  // namespace Tovu::Interface
