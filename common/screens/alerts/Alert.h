#pragma once

#include <functional>
#include <string>

#include "common/interface/buttons/Button.h"
#include "common/interface/display/SpriteText.h"
#include "common/interface/panels/Panel.h"

namespace Tovu::Interface::Alerts {

class IPanelAnimation;

// A question over everything else: a box as high as its title, its message and its buttons need. The answer is the name
// of the pressed button, "ButtonOk" or "ButtonCancel". Each opening gets one answer.
//
// A template fills in the parts; all but the box may be missing.
class Alert : public Panel {
public:
    static constexpr const char* kOk = "ButtonOk";
    static constexpr const char* kCancel = "ButtonCancel";
    static constexpr const char* kBack = "ButtonBack";

    // Gets the answer and closes the alert. Without it, every answer just closes.
    std::function<void(const std::string&)> onAlert;
    std::string type;         // what the statistics call it
    bool reportBack = false;  // the back key answers "ButtonBack" instead of pressing a button

    Engine::Ref<Control> boxControl;
    Engine::Ref<Control> titleControl;
    Engine::Ref<Control> messageControl;
    Engine::Ref<SpriteText> alertTitle;
    Engine::Ref<SpriteText> alertText;
    Engine::Ref<Button> buttonOk;
    Engine::Ref<Button> buttonCancel;
    Engine::Ref<SpriteText> buttonOkCaption;
    Engine::Ref<SpriteText> buttonCancelCaption;

    Vector2 boxOuterBorders;             // what stays free between the box and the edges of the screen
    float noTitleBorder = 10;            // above a message without a title
    float buttonWidthProportion = 0.3f;  // of the box, for a button that stands alone
    bool fixAutoButtonOkWidth = true;

    std::string Title() const { return TextOf(alertTitle); }
    void SetTitle(const std::string& title);
    std::string Text() const { return TextOf(alertText); }
    void SetText(const std::string& text);
    std::string OkTitle() const { return TextOf(buttonOkCaption); }
    void SetOkTitle(const std::string& caption);
    std::string CancelTitle() const { return TextOf(buttonCancelCaption); }
    void SetCancelTitle(const std::string& caption);

    // As if a button of this name had been pressed.
    virtual void CloseAction(const std::string& action);
    // The same as the back key, without taking any time.
    void CloseImmediately();

    float AppearanceProgress() const { return appearanceProgress_; }
    void SetAppearanceProgress(float progress);

    std::string ClassName() const override { return "Alert"; }
    void OnBackButtonPressed() override;
    void OnCreate() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnLayout() override;

protected:
    // The room that a control leaves on its left and right.
    static float Sides(const Control& control) { return control.borderMin.x + control.borderMax.x; }

    // Arranges title and message, and makes the box as high as both need.
    virtual void UpdateLayout();
    // Fits the box into the screen.
    virtual void UpdateInnerLayout();
    virtual void SetAlertBoxSizes(Vector2 most, Vector2 borders);

    void WillOpen() override;
    void UpdateAppearanceProgress(float progress) override { SetAppearanceProgress(progress); }

    // Whether an answer still counts.
    bool IsWaiting() const { return IsOpened() || IsOpening(); }
    bool HasTitle() const { return !Title().empty(); }
    // Of the open box, in design points; an animation may show it smaller.
    Vector2 boxSize_;
    void ShowBoxSize();
    // The box gets its size with the next layout.
    void ResizeBox() { needsBoxSizes_ = true; }

    Vector2 initialTitleDesignSize_;
    Vector2 initialBoxDesignSize_;
    Vector2 initialTextBorderMax_;

private:
    static std::string TextOf(const Engine::Ref<SpriteText>& text) { return text ? text->Text() : std::string(); }
    static void SetCaption(const Engine::Ref<Button>& button, const Engine::Ref<SpriteText>& caption,
                           const std::string& text);
    void FitLoneButton();

    IPanelAnimation* boxAnimation_ = nullptr;  // on the same object
    float appearanceProgress_ = 0;
    float mostHeight_ = 0;  // of the box, on this screen
    bool isReady_ = false;
    bool needsBoxSizes_ = true;
    Engine::Subscription turned_;
};

}  // namespace Tovu::Interface::Alerts
