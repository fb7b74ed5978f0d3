/*
 * Opens a speech recognition alert and feeds it states through a function that returns a field of
 * the fixture. A test changes the field and lets frames pass, in which the alert asks for the
 * state by itself. The answers are strung together, so a missing or doubled one shows.
 */
#include "common/screens/alerts/SpeechRecognitionAlert.h"

#include "common/screens/alerts/AlertTemplates.h"
#include "common/screens/test/ScreensFixture.h"

namespace Tovu::Interface::Alerts {
namespace {

using State = SpeechRecognitionAlert::RecognitionState;

class SpeechRecognitionAlertTest : public ScreensTest {
protected:
    void SetUp() override {
        ScreensTest::SetUp();
        root->Object().Instantiate(
            [this](Engine::SceneObject& object) {
                // The callbacks are set while the object is being made, and it is left switched
                // off, so Open() finds everything in place.
                MakeSpeechRecognitionAlert()(object);
                alert = object.Get<SpeechRecognitionAlert>();
                alert->ChangeRecognitionState = [this] { return state; };
                alert->onAlert = [this](const std::string& answer) {
                    answers += answer;
                    alert->Close();
                };
                object.SetActive(false);
            },
            "Alert");
        alert->Open();
        Frame(40);
    }

    State state = State::Listen;
    std::string answers;
    SpeechRecognitionAlert* alert = nullptr;
};

TEST_F(SpeechRecognitionAlertTest, AFailureCanBeConfirmed) {
    EXPECT_TRUE(alert->voiceImage->Object().IsActive());
    EXPECT_FALSE(alert->buttonOk->Object().IsActive());
    const std::string listening = alert->Text();
    EXPECT_EQ(listening, "Speak now");

    state = State::PermissionError;
    Frame(2);
    EXPECT_NE(alert->Text(), listening);
    // A percent sign would be a placeholder that was never filled in.
    EXPECT_EQ(alert->Text().find('%'), std::string::npos) << alert->Text();
    EXPECT_FALSE(alert->voiceImage->Object().IsActive());
    const Control& button = *alert->buttonOk;
    // The box has to end 10 below the lower edge of the button, and the button has to begin below
    // the text.
    EXPECT_FLOAT_EQ(alert->boxControl->designSize.y, button.borderMax.y + button.designSize.y + 10);
    EXPECT_GT(button.borderMax.y, alert->alertText->borderMax.y + alert->alertText->designSize.y);
    Tap(button.Position());
    EXPECT_EQ(answers, "ButtonOk");
}

TEST_F(SpeechRecognitionAlertTest, HasRoomForAFailureThatComesWhileItOpens) {
    alert->Close();
    Frame(40);
    state = State::Listen;
    alert->Open();
    Frame(5);
    // Comes 5 frames into the opening. The box must still end up with room for text and button.
    state = State::Error;
    Frame(40);
    const Control& button = *alert->buttonOk;
    EXPECT_FLOAT_EQ(alert->boxControl->designSize.y, button.borderMax.y + button.designSize.y + 10);
    EXPECT_GT(button.borderMax.y, alert->alertText->borderMax.y + alert->alertText->designSize.y);
}

TEST_F(SpeechRecognitionAlertTest, AnswersByItselfWhenAllIsSaid) {
    state = State::Finishing;
    // Nothing is tapped here: the answer comes from the alert, and the fixture's onAlert then
    // closes it.
    Frame(60);
    EXPECT_EQ(answers, "ButtonOk");
    EXPECT_TRUE(alert->IsClosed());
}

}  // namespace
}  // namespace Tovu::Interface::Alerts
