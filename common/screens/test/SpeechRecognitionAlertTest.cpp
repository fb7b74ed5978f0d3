#include "common/screens/alerts/SpeechRecognitionAlert.h"

#include "common/interface/test/InterfaceFixture.h"
#include "engine/files/Folders.h"

namespace Tovu::Interface::Alerts {
namespace {

using State = SpeechRecognitionAlert::RecognitionState;

class SpeechRecognitionAlertTest : public InterfaceTest {
protected:
    void SetUp() override {
        InterfaceTest::SetUp();
        Engine::Global<Engine::Folders>().SetBuiltInResources(QUENVAR_RESOURCES);
        Engine::Global<Engine::Folders>().SetReadOnlyData(QUENVAR_RESOURCES);
        root->Object().Instantiate(
            [this](Engine::SceneObject& object) {
                alert = &object.Add<SpeechRecognitionAlert>();
                alert->anchor = {Anchor::BothSides, Anchor::BothSides};
                alert->ChangeRecognitionState = [this] { return state; };
                alert->onAlert = [this](const std::string& answer) {
                    answers += answer;
                    alert->Close();
                };
                auto& box = object.AddChild("Box").Add<Control>();
                box.designSize = {300, 400};
                alert->boxControl = &box;
                const auto add = [&]<class T>(const char* name, T*) {
                    auto& part = box.Object().AddChild(name).template Add<T>();
                    part.anchor[1] = Anchor::MaxSide;
                    part.designSize = {240, 40};
                    return &part;
                };
                alert->micPicControl = add("Microphone", static_cast<Control*>(nullptr));
                alert->voiceImage = add("Voice", static_cast<Control*>(nullptr));
                alert->alertText = add("Text", static_cast<SpriteText*>(nullptr));
                alert->alertText->multiline = true;
                alert->alertText->hasVerticalLimit = false;
                alert->buttonOk = add(Alert::kOk, static_cast<Button*>(nullptr));
                alert->buttonOk->SetMouseControl(true);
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
    EXPECT_FALSE(listening.starts_with("COMMON_"));

    state = State::PermissionError;
    Frame(2);
    EXPECT_NE(alert->Text(), listening);
    EXPECT_EQ(alert->Text().find('%'), std::string::npos) << alert->Text();
    EXPECT_FALSE(alert->voiceImage->Object().IsActive());
    const Control& button = *alert->buttonOk;
    EXPECT_FLOAT_EQ(alert->boxControl->designSize.y, button.borderMax.y + button.designSize.y + 10);
    EXPECT_GT(button.borderMax.y, alert->alertText->borderMax.y + alert->alertText->designSize.y);
    Tap(button.Position());
    EXPECT_EQ(answers, "ButtonOk");
}

TEST_F(SpeechRecognitionAlertTest, AnswersByItselfWhenAllIsSaid) {
    state = State::Finishing;
    Frame(60);
    EXPECT_EQ(answers, "ButtonOk");
    EXPECT_TRUE(alert->IsClosed());
}

}  // namespace
}  // namespace Tovu::Interface::Alerts
