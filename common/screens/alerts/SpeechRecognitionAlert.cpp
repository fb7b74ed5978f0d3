/*
 * Follows the state of a speech recognizer with a text and either a voice image or a button.
 * OnLayout asks for the state on every pass and changes the parts only when the text or the
 * activity differs. The box is then fitted to whichever part is visible, but only while the alert
 * is neither opening nor closing.
 */
#include "common/screens/alerts/SpeechRecognitionAlert.h"

#include "common/foundation/startup/Identity.h"
#include "common/foundation/texts/Localization.h"

namespace Tovu::Interface::Alerts {
namespace {

// In design points.
constexpr float kTextWidth = 240;
constexpr float kAbove = 20;
constexpr float kBelow = 10;
constexpr float kBetween = 5;

// By their states.
constexpr const char* kTexts[] = {"LISTENING", "PROCESSING",  "PERMISSION_ERROR", "FINAL_ERROR",
                                  "ERROR",     "UNAVAILABLE", "PROCESSING"};

float Below(const Control& control) {
    return control.borderMax.y + control.designSize.y;
}

}  // namespace

bool SpeechRecognitionAlert::StateIsActive(RecognitionState state) {
    return state == RecognitionState::Listen || state == RecognitionState::Process ||
           state == RecognitionState::Finishing;
}

void SpeechRecognitionAlert::OnCreate() {
    SetOkTitle(Localization::Common("COMMON_OK"));
    if (buttonOk) {
        // Both stay hidden until OnLayout has a state to choose by.
        buttonOk->SetActive(false);
        voiceImage->SetActive(false);
    }
    Alert::OnCreate();
}

void SpeechRecognitionAlert::OnLayout() {
    if (ChangeRecognitionState) {
        const RecognitionState state = CurrentState();
        // The state is the index, so kTexts must keep the order of the enum.
        const std::string key = std::string("COMMON_SPEECH_RECOGNITION_") + kTexts[static_cast<std::size_t>(state)];
        const std::string text = ReplaceAppName(Localization::Common(key));
        const bool isActive = StateIsActive(state);
        if (text != Text() || voiceImage->Object().IsActive() != isActive) {
            voiceImage->SetActive(isActive);
            if (buttonOk) buttonOk->SetActive(!isActive);
            SetText(text);
        }
        // Answers the alert as a tap on the button would, though the button is hidden in this
        // state.
        if (state == RecognitionState::Finishing && buttonOk) buttonOk->OnButtonClick(*buttonOk);
    }
    Alert::OnLayout();
}

// The box keeps its size while it opens or closes.
void SpeechRecognitionAlert::UpdateInnerLayout() {
    IsChanging() ? ResizeBox() : Alert::UpdateInnerLayout();
}

void SpeechRecognitionAlert::UpdateLayout() {
    if (IsChanging()) return ResizeBox();
    alertText->SetExpectedWidthAndHeight(kTextWidth, 0);
    // From top to bottom: with a microphone of 100 and a text of 40, the text starts at 20 + 100 +
    // 5 = 125 and the last part at 170. A button of 60 then makes the box 240 high.
    micPicControl->borderMax.y = kAbove;
    alertText->borderMax.y = Below(*micPicControl) + kBetween;
    const float last = Below(*alertText) + kBetween;
    voiceImage->borderMax.y = last;
    if (buttonOk) buttonOk->borderMax.y = last;
    // Image and button share one position, so only the visible one may set the lower edge.
    const bool endsWithVoice = voiceImage->Object().IsActive() || !buttonOk;
    boxSize_.y = Below(endsWithVoice ? *voiceImage : *buttonOk) + kBelow;
    ShowBoxSize();
}

}  // namespace Tovu::Interface::Alerts
