#pragma once

#include "common/interface/Interface.h"
#include "common/interface/control/Control.h"
#include "engine/base/Event.h"
#include "engine/base/Ref.h"

namespace Tovu::Interface {

// A control to tap. While a finger is on it, it shows its child "pressed" in place of its child "normal"; both are
// optional.
//
// It takes touches when SetMouseControl(true) was called. Its events may be replaced with Assign, and others may raise
// OnButtonClick to act as if it had been tapped.
class Button : public Control {
public:
    Engine::Event<Button&> OnButtonClick;
    Engine::Event<Button&> OnButtonDown;
    // The finger was lifted, or a list took the touch over.
    Engine::Event<Button&> OnButtonUp;

    // Shows one of the looks, without an event.
    void SetPressed(bool pressed);
    // Other looks from now on; the normal one shows.
    void SetButtonStates(Engine::SceneObject* normal, Engine::SceneObject* pressed);

    void OnCreate() override;
    void OnBegin(Vector2 pos) override;
    void OnEnd() override;
    void OnClick(Vector2 pos) override;
    void OnLoseFocus() override;

protected:
    Control* NormalControl() const;
    Control* PressedControl() const;

private:
    Engine::Ref<Engine::SceneObject> normal_;
    Engine::Ref<Engine::SceneObject> pressed_;
    bool isPressed_ = false;
};

// A button that can be out of use: its child "disabled" covers it then, and no touch reaches it.
class ButtonDisabled : public Button {
public:
    // Whether it can be tapped. Without a child "disabled" it always can. The component itself stays at work.
    bool Enabled() const { return isEnabled_; }
    void SetEnabled(bool enabled);

    // Gives each look that is a sprite the icon's part of the texture.
    void SetTexture(const SpriteBase& icon);

    void OnCreate() override;

private:
    void ShowEnabled();

    Engine::Ref<Control> disabled_;
    bool isEnabled_ = true;
};

}  // namespace Tovu::Interface
