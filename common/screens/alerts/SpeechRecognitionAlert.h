#pragma once

#include "common/screens/alerts/Alert.h"

namespace Tovu::Interface::Alerts {

// Accompanies voice input: shows that the phone listens, and says what went wrong. Its owner knows the state:
//
//   alert.ChangeRecognitionState = [&] { return recognizer.State(); };
class SpeechRecognitionAlert : public Alert {
public:
    enum class RecognitionState { Listen, Process, PermissionError, FinalError, Error, Unavailable, Finishing };

    std::function<RecognitionState()> ChangeRecognitionState;

    // Parts of the template, which stand below each other, like the button, from the upper edge of the box.
    Engine::Ref<Control> micPicControl;
    Engine::Ref<Control> voiceImage;  // in place of the button while nothing is wrong

    RecognitionState CurrentState() const { return ChangeRecognitionState(); }
    // Whether voice input still goes on.
    static bool StateIsActive(RecognitionState state);

    std::string ClassName() const override { return "SpeechRecognitionAlert"; }
    void OnCreate() override;
    void OnLayout() override;

protected:
    void UpdateLayout() override;
    void UpdateInnerLayout() override;

private:
    bool IsChanging() const { return AppearanceProgress() != 0 && AppearanceProgress() != 1; }
};

}  // namespace Tovu::Interface::Alerts
