#pragma once

#include <functional>
#include <memory>
#include <string>

#include "common/interface/Interface.h"
#include "common/interface/control/Control.h"
#include "engine/Engine.h"
#include "engine/base/Event.h"
#include "engine/base/Ref.h"
#include "engine/device/EditField.h"

namespace Tovu::Interface {

// One line of text to type. The phone edits it in a field of its own above the control's place, which lies over
// everything: whoever opens a panel with a field hides the field until the panel stands still.
//
// Two children are optional: "PlaceHolder", a text that shows while there is none, and the button "ClearButton", which
// must stand outside the control's own rectangle.
//
// What the field reports arrives in the next frame.
class EditText : public Colored {
public:
    using ReturnKeyType = Engine::ReturnKeyType;

    // Replaced rather than added to by those who own the field: Assign.
    Engine::Event<EditText&, const std::string&> OnTextChanged;
    // `native` is false when the touch dispatcher moved its focus.
    Engine::Event<EditText&, bool /*on*/, bool /*native*/> OnFocusChanged;
    // The return key; the keyboard goes away unless this says no.
    std::function<bool(EditText&)> OnReturn;
    bool HasReturnedWithShift() const { return hasReturnedWithShift_; }

    const Engine::Font* font;  // the application's at first
    bool bold = false;
    float textSize = 20;     // design points
    int maxCharacters = -1;  // -1 for any number
    bool numeric = false;
    ReturnKeyType returnKey = ReturnKeyType::Search;  // what the keyboard writes on it
    bool enablePlaceholderOnStart = true;

    EditText();
    ~EditText() override;

    std::string GetText() const;
    void SetText(const std::string& text);
    SpriteText* Placeholder() const;

    // An inactive control shows no field either.
    void SetVisibility(bool visible);
    // Gives the field the keyboard or takes it away.
    void TurnKeyboard(bool on);
    bool GetFocus() const;

    void OnCreate() override;
    void OnDestroy() override;
    void OnEnabled() override { UpdateVisibility(); }
    void OnDisabled() override;
    void OnGetFocus() override { OnFocusChanged(*this, true, false); }
    void OnLoseFocus() override { OnFocusChanged(*this, false, false); }
    void OnLayout() override;

private:
    template <class Action>
    void Post(Action action);
    void TextChangedMessage(const std::string& text);
    void UpdateVisibility();

    std::unique_ptr<Engine::EditField> field_;
    std::string initialText_;
    bool isVisible_ = true;
    bool hasReturnedWithShift_ = false;
    Engine::Ref<Button> clearButton_;
    Engine::Ref<SpriteText> placeHolder_;
};

}  // namespace Tovu::Interface
