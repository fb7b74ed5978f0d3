/*
 * Drives the alerts of an AlertManager as a person would: shows them, lets frames pass, taps or
 * presses the back key, then looks at answers, sizes and positions. The fixture builds one manager
 * with its four templates and gathers answers in one string, so that their number and order can be
 * compared. The usual course is to show an alert, wait kOpening frames until it stands, act, and
 * wait as long again until it has closed; a check made earlier meets an alert that still moves.
 * The test of the animation needs no scene and asks for states and sizes directly.
 */
#include "common/foundation/test/LogCapture.h"
#include "common/screens/alerts/AlertAnimation.h"
#include "common/screens/alerts/AlertManager.h"
#include "common/screens/alerts/AlertTemplates.h"
#include "common/screens/alerts/ImageAlert.h"
#include "common/screens/alerts/Rate.h"
#include "common/screens/test/ScreensFixture.h"
#include "engine/device/SimulatedDevice.h"

namespace Tovu::Interface::Alerts {
namespace {

using Engine::Global;
using Engine::SceneObject;

class AlertTest : public ScreensTest {
protected:
    void SetUp() override {
        ScreensTest::SetUp();
        alerts = root->Object()
                     .Instantiate(
                         [&](SceneObject& object) {
                             auto& manager = object.Add<AlertManager>();
                             manager.okTemplate = MakeOkAlert();
                             manager.okCancelTemplate = MakeOkCancelAlert();
                             manager.rateTemplate = MakeRateAlert();
                             manager.imageTemplate = MakeImageAlert();
                             manager.parentTransform = &root->Object();
                         },
                         "Alerts")
                     .Get<AlertManager>();
        Frame();
    }

    // The callback appends, so an answer that comes twice or to the wrong alert shows up in the
    // string. It refers to the fixture and must not outlive it.
    auto Answer() {
        return [this](const std::string& answer) { answers += answer + " "; };
    }
    // In frames. Enough for an alert to open, and the tests wait as long for one to close.
    static constexpr int kOpening = 18;

    AlertManager* alerts = nullptr;
    std::string answers;
    const LogCapture log;
};

TEST_F(AlertTest, OnlyOneIsOpenAndEachGetsOneAnswer) {
    EXPECT_TRUE(alerts->ShowAlertOkCancel("Reset", "Reset?", "All of it.", Answer()));
    EXPECT_FALSE(alerts->ShowAlertOk("Other", "Other", "", Answer()));
    EXPECT_EQ(alerts->ShowCustomAlert("Other", "Nowhere"), nullptr);
    Frame(kOpening);
    Alert& alert = *alerts->OkCancel();
    EXPECT_EQ(alert.Title(), "Reset?");
    EXPECT_TRUE(alerts->IsAnyOpened());

    // Kept from before the first tap, so that the later ones hit the same spot while the box
    // folds.
    const Engine::Vector2 ok = alert.buttonOk->Position();
    Tap(ok);
    EXPECT_EQ(answers, "ButtonOk ");
    EXPECT_TRUE(alert.IsClosing());
    Tap(ok);
    EXPECT_EQ(answers, "ButtonOk ") << "a second tap meets a button that still fades";

    EXPECT_TRUE(alerts->ShowAlertOk("Next", "Next", "", Answer())) << "the answer is what counts, not the fading";
    Tap(ok);
    EXPECT_TRUE(alerts->IsAlertOpened()) << "the old alert answers for nobody else";
}

TEST_F(AlertTest, TheSameAlertTurnsAroundWithItsFullBox) {
    alerts->ShowAlertOkCancel("One", "One", "Short");
    Frame(kOpening);
    Alert& alert = *alerts->OkCancel();
    // Taken while the alert is fully open, as the measure for the second time.
    const Engine::Vector2 size = alert.boxControl->Size();
    alert.OnBackButtonPressed();
    Frame(12);  // half folded
    EXPECT_LT(alert.boxControl->Size().x * alert.boxControl->Size().y, size.x * size.y);
    // The same alert is shown again while its box is small. If it took the present size for the
    // full one, it would stop short of size; the texts are equally long, so both sizes must agree.
    alerts->ShowAlertOkCancel("Two", "Two", "Short");
    Frame(kOpening);
    EXPECT_EQ(alert.boxControl->Size(), size);
}

// The back key stands for Cancel where there is such a button and for OK where there is none. With
// backReport it gives an answer of its own, even though a Cancel button exists.
TEST_F(AlertTest, TheBackKeyAnswers) {
    struct Case {
        std::optional<std::string> cancel;
        bool reports;
        const char* answer;
    };
    for (const Case& c :
         {Case{"No", false, "ButtonCancel "}, Case{{}, false, "ButtonOk "}, Case{"No", true, "ButtonBack "}}) {
        answers.clear();
        // With no alert open the key is not used up, and others may still react to it.
        EXPECT_FALSE(alerts->OnBackButtonPressed());
        alerts->ShowAlert(
            {.type = "T", .title = "T", .okTitle = "Yes", .cancelTitle = c.cancel, .backReport = c.reports}, Answer());
        EXPECT_FALSE(alerts->OnBackButtonPressed()) << "it is still opening";
        Frame(kOpening);
        EXPECT_TRUE(alerts->OnBackButtonPressed());
        EXPECT_EQ(answers, c.answer);
        // The alert has to be gone before the next round, which begins by expecting that the key
        // finds none.
        Frame(kOpening);
    }
}

TEST_F(AlertTest, AnAlertForTheSettingsTakesThePlaceOfAnOpenOne) {
    alerts->ShowAlertOkCancel("First", "First", "", Answer());
    // The open alert is answered with Cancel at once, before any frame passes, and its view then
    // serves for the new question.
    alerts->ShowSettingsAlert({.type = "Camera", .title = "Camera", .text = "Allow it."}, Answer());
    EXPECT_EQ(answers, "ButtonCancel ");
    Frame(kOpening);
    EXPECT_EQ(alerts->OkCancel()->Title(), "Camera");
    Tap(alerts->OkCancel()->buttonOk->Position());
    EXPECT_EQ(answers, "ButtonCancel ButtonOk ");
    // OK on this alert also leads to the settings of the system, which the simulated device notes
    // as its latest call.
    EXPECT_EQ(Global<Engine::SimulatedDevice>().Calls().back().name, "SystemActions.OpenSettings");
}

TEST_F(AlertTest, AnAlertForTheSettingsComesBeforeTheOnesThatWait) {
    bool isWaiting = true;
    // Tries to show an alert whenever one has closed, as a queue would. Once a try succeeds,
    // isWaiting is false and the short circuit prevents further ones.
    alerts->OnAlertDidClose.Add(
        [&](Panel&) { isWaiting = isWaiting && !alerts->ShowAlertOk("Waiting", "Waiting", ""); });
    alerts->ShowAlertOkCancel("First", "First", "", Answer());
    alerts->ShowSettingsAlert({.type = "Camera", .title = "Camera", .text = "Allow it."}, Answer());
    Frame(kOpening);
    // The closing of the first alert gave the listener no gap to slip into; the one for the
    // settings already held the place.
    EXPECT_TRUE(isWaiting);
    Tap(alerts->OkCancel()->buttonOk->Position());
    EXPECT_EQ(answers, "ButtonCancel ButtonOk ");
    Frame(kOpening);
    EXPECT_FALSE(isWaiting);
}

TEST_F(AlertTest, CustomAlertsVanishAfterwards) {
    Global<Engine::Templates>().Register("Templates/Interface/Own", MakeOkAlert());
    // Without a path to a template there is nothing to show, although a template with a fitting
    // name is registered.
    EXPECT_EQ(alerts->ShowCustomAlert("Own", ""), nullptr);
    // A Ref turns false when its object is gone, which a plain pointer could not tell afterwards.
    Engine::Ref<Alert> own = alerts->ShowCustomAlert("Own", "Templates/Interface/Own", Answer());
    ASSERT_TRUE(own);
    int closed = 0;
    // The comparison works only while own still refers to the panel, so the event has to come
    // before the alert is destroyed.
    alerts->OnAlertDidClose.Add([&](Panel& panel) { closed += &panel == own.Get(); });
    Frame(kOpening);
    own->CloseAction(Alert::kOk);
    Frame(kOpening);
    EXPECT_FALSE(own);
    EXPECT_EQ(closed, 1);
    EXPECT_FALSE(alerts->IsAnyOpened());
}

TEST_F(AlertTest, TheBoxFitsItsTextsAndTheScreen) {
    std::string text;
    // 80 times 32 characters make 2560, so that the height of the screen matters and not just that
    // of the text.
    for (int i = 0; i < 80; ++i) text += "Turn it slowly around all axes. ";
    alerts->ShowAlert({.type = "Long", .title = "Long", .text = text, .okTitle = "OK", .cancelTitle = "No"});
    Frame(kOpening);
    const Alert& alert = *alerts->OkCancel();
    const auto expectInside = [&](const Engine::Vector2 screen) {
        // 32 is what the box leaves free in all, as in its width: 360 - 32 = 328.
        EXPECT_LE(alert.boxControl->Size().y, screen.y - 32);
        // Heights grow upwards. The lower edge of the text must not fall below the upper edge of
        // the button.
        EXPECT_GE(alert.alertText->Position().y - alert.alertText->Size().y / 2,
                  alert.buttonOk->Position().y + alert.buttonOk->Size().y / 2);
    };
    expectInside({360, 780});
    EXPECT_EQ(alert.boxControl->Size().x, 328);
    Global<Engine::Screen>().Turn();
    Frame(3);
    expectInside({780, 360});
    // 780 - 32 would be 748, but the box stops at 400.
    EXPECT_EQ(alert.boxControl->Size().x, 400);
    Global<Engine::Screen>().Turn();
    Frame(3);
    EXPECT_EQ(alert.boxControl->Size().x, 328);

    alerts->OnBackButtonPressed();
    Frame(kOpening);
    // It opens in the same view as the long one, so alert stays usable and the box has to shrink
    // again.
    alerts->ShowAlertOkCancel("Short", "", "Delete it?");
    Frame(kOpening);
    EXPECT_FALSE(alert.titleControl->Object().IsActive());
    EXPECT_LT(alert.boxControl->Size().y, 140);
    const auto top = [](const Control& control) { return control.Position().y + control.Size().y / 2; };
    // Without a title the text moves up, but keeps this distance from the upper edge of the box.
    EXPECT_GE(top(*alert.boxControl) - top(*alert.alertText), alert.noTitleBorder);
}

TEST_F(AlertTest, TheBoxFitsAScreenThatWasTurnedMeanwhile) {
    // The widths of the upright, the turned and again the upright screen.
    for (const float width : {328, 400, 328}) {
        alerts->ShowAlertOkCancel("Reset", "Reset?", "All of it.");
        Frame(kOpening);
        EXPECT_EQ(alerts->OkCancel()->boxControl->Size().x, width);
        alerts->OnBackButtonPressed();
        Frame(kOpening);
        // No alert is open during the turn, so the box has to take its width from the screen when
        // it is shown next.
        Global<Engine::Screen>().Turn();
        Frame();
    }
}

TEST_F(AlertTest, ALoneButtonStandsInTheMiddle) {
    Alert& alert = *alerts->Ok();
    alert.buttonWidthProportion = 0.3f;
    // With these borders at 0 the button's parent is as wide as the box, and the numbers below
    // depend on the proportion alone.
    alert.buttonOk->Parent()->borderMin.x = alert.buttonOk->Parent()->borderMax.x = 0;
    alert.buttonOkCaption->borderMin.x = alert.buttonOkCaption->borderMax.x = 0;
    Global<Engine::Screen>().Set(332, 780, 160, {});
    alerts->ShowAlertOk("T", "T", "");
    Frame(kOpening);
    // The box is 332 - 32 = 300 wide and the button 0.3 of it, 90; (300 - 90) / 2 = 105 remain on
    // either side.
    EXPECT_EQ(alert.buttonOk->borderMin.x, 105);
    // A caption with this border needs more than the 300 there are, so the button gives up its own
    // borders and takes the full width.
    alert.buttonOkCaption->borderMin.x = 400;
    alert.SetOkTitle("Fine");
    EXPECT_EQ(alert.buttonOk->borderMin.x, 0);
}

TEST_F(AlertTest, StarsAreCounted) {
    auto& rate = dynamic_cast<Rate&>(*alerts->RateView());
    const auto ask = [&] {
        // ASSERT_TRUE returns from the lambda alone, not from the test.
        ASSERT_TRUE(
            alerts->ShowRate("Stars?", "", "Send", "Later", [&](int stars) { answers += std::to_string(stars); }));
        Frame(kOpening);
    };
    ask();
    EXPECT_TRUE(rate.stars[4]->GetOn());
    Tap(rate.stars[2]->Position());
    Tap(rate.buttonOk->Position());
    // The second tap meets an alert that is already answered and must add nothing.
    Tap(rate.buttonOk->Position());
    EXPECT_EQ(answers, "3");
    Frame(kOpening);
    ask();
    EXPECT_TRUE(rate.stars[4]->GetOn()) << "as if nobody had been asked before";
    Tap(rate.buttonCancel->Position());
    // A 3 from the first round and a 0 for Cancel, not thirty.
    EXPECT_EQ(answers, "30");
    Frame(kOpening);
    ASSERT_TRUE(alerts->ShowRate("Stars?", "", "Send", "Later",
                                 [&](RateVerdict verdict) { answers += verdict == RateVerdict::Like ? "+" : "-"; }));
    Frame(kOpening);
    // Index 3 is the fourth star, and four count as Like.
    Tap(rate.stars[3]->Position());
    Tap(rate.buttonOk->Position());
    EXPECT_EQ(answers, "30+");
}

TEST_F(AlertTest, APictureStandsAboveOrBesideTheMessage) {
    const AlertManager::Question question{.type = "P", .title = "Title", .text = "Text", .okTitle = "Show"};
    // The empty pointer has a type, so the overload for textures is taken and not the one for an
    // address.
    ASSERT_TRUE(alerts->ShowImageAlert(question, std::shared_ptr<Engine::Texture>()));
    Frame(kOpening);
    const ImageAlert& alert = *alerts->Image();
    EXPECT_EQ(alert.imageControl->Size(), Engine::Vector2(328, 328));
    EXPECT_FALSE(alert.buttonCancel->Object().IsActive());
    // 164 is half the picture's height of 328, so the middle of the text lies below its lower
    // edge.
    EXPECT_LT(alert.alertText->Position().y, alert.imageControl->Position().y - 164);

    alerts->Image()->boxOuterBorders = {20, 20};
    Global<Engine::Screen>().Set(1000, 400, 160, {});
    Frame(3);
    // The height is 400 - 2 * 20 = 360. The picture is a square of that size, and as much again
    // beside it holds the message: 2 * 360 = 720.
    EXPECT_EQ(alert.boxControl->Size(), Engine::Vector2(720, 360));
    EXPECT_GT(alert.alertText->Position().x, alert.imageControl->Position().x + 180);

    // A picture that has an address comes each time.
    const std::string address = "file://" + Engine::Folders::Shipped() + "/Textures/Interface/circle@1.png";
    for (int i = 0; i < 2; ++i) {
        alerts->OnBackButtonPressed();
        Frame(kOpening);
        // A closed alert lets go of its picture; otherwise the wait below would be met by the old
        // one.
        EXPECT_FALSE(alert.ImageTexture());
        ASSERT_TRUE(alerts->ShowImageAlert(question, address));
        EXPECT_TRUE(WaitFor([&] { return alert.ImageTexture() != nullptr; })) << i;
        Frame(kOpening);
    }
}

TEST(AlertAnimationTest, UnfoldsTheBoxStepByStep) {
    using State = AlertAnimation::AnimationState;
    // A limit belongs to the state that begins there: at 0.1 the width already grows.
    const std::pair<float, State> kStates[] = {{0, State::Hide},           {0.05f, State::BlurFade},
                                               {0.1f, State::BoxWidth},    {0.3f, State::BoxHeight},
                                               {0.6f, State::ContentFade}, {1, State::Complete}};
    for (const auto& [progress, state] : kStates) EXPECT_EQ(AlertAnimation::StateAt(progress), state) << progress;

    Control box;
    Control content;
    AlertAnimation animation;
    animation.box = &box;
    animation.boxAlertContent = {&content};
    animation.Init({300, 200});
    // The width grows from 10 to 300 between 0.1 and 0.3, so 0.2 gives (10 + 300) / 2 = 155. The
    // height follows between 0.3 and 0.6, from 10 to 200.
    const std::pair<float, Engine::Vector2> kSizes[] = {
        {0.05f, {10, 10}}, {0.2f, {155, 10}}, {0.3f, {300, 10}}, {0.6f, {300, 200}}};
    for (const auto& [progress, size] : kSizes) {
        animation.UpdateAnimationState(progress);
        EXPECT_NEAR(box.designSize.x, size.x, 1e-3) << progress;
        EXPECT_NEAR(box.designSize.y, size.y, 1e-3) << progress;
    }
    EXPECT_EQ(content.alpha, 0);
    // Halfway from 0.6, where the content begins to appear, to 1.
    animation.UpdateAnimationState(0.8f);
    EXPECT_NEAR(content.alpha, 0.5f, 1e-5);
}

}  // namespace
}  // namespace Tovu::Interface::Alerts
