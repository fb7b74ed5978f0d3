#pragma once

#include <string>

#include "common/interface/control/Control.h"

// What one taps. All are 48 points high or more, so that cold fingers find them.
//
//   auto& save = *row.Instantiate(MakeButton({.text = "Save", .width = 160}), "Save").Get<ButtonDisabled>();
//   save.OnButtonClick.Add(...);
namespace Tovu::Interface {

enum class ButtonLook {
    Accent,  // the one that matters
    Raised,
    Plain  // only its text
};

// A box with a text, and perhaps an icon before it (ButtonDisabled).
struct ButtonOptions {
    std::string text;
    ButtonLook look = ButtonLook::Raised;
    float width = 160;
    std::string picture;
};
Engine::Template MakeButton(const ButtonOptions& options);

// A square one with an icon (ButtonDisabled).
struct IconButtonOptions {
    std::string picture;
    ButtonLook look = ButtonLook::Plain;
};
Engine::Template MakeIconButton(const IconButtonOptions& options);

// A frame as wide as its text, with an icon that can be shown (TextButton).
struct TextButtonOptions {
    std::string text;
    std::string picture;
    std::string colorTag = "Text";
};
Engine::Template MakeTextButton(const TextButtonOptions& options);

// A mark with a text to its right (CheckBoxDisabled). Radio boxes are round and need a RadiobuttonGroup.
struct CheckBoxOptions {
    std::string text;
    bool isRadio = false;
};
Engine::Template MakeCheckBox(const CheckBoxOptions& options);

// A text or an icon in a frame that lights up when it is chosen (CheckBox). It is as wide as its text.
struct ChoiceOptions {
    std::string text;
    std::string picture;  // instead of the text
    float width = 0;      // 0 for that of the text
};
Engine::Template MakeChoice(const ChoiceOptions& options);

}  // namespace Tovu::Interface
