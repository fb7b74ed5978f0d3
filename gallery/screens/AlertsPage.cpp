#include "common/interface/control/BaseInterface.h"
#include "common/interface/control/HardwareInputManager.h"
#include "common/screens/alerts/AlertManager.h"
#include "common/screens/alerts/AlertTemplates.h"
#include "common/screens/alerts/SpeechRecognitionAlert.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/scene/Scene.h"
#include "gallery/interface/Gallery.h"
#include "gallery/interface/Landscape.h"
#include "gallery/interface/Pages.h"

namespace Tovu::Interface {
namespace {

using Alerts::AlertManager;
using Engine::SceneObject;

constexpr float kAlertsDepth = -300;  // before everything else

constexpr const char* kLongText =
    "The compass of this device is disturbed by something magnetic nearby. Take it out of its case, keep away from "
    "cars, railings and loudspeakers, and turn it slowly around all three axes until the accuracy is high.\n\nUntil "
    "then the sky may stand some degrees beside its true place. Times of rise and set do not depend on the compass: "
    "they are right in any case. You can also turn the sky by hand until the Sun on the screen covers the real one; "
    "the correction holds until the application ends.";

// Gives the back key to the open alert.
struct BackKey : Engine::Component {
    Engine::Subscription pressed;

    void OnStart() override {
        auto& alerts = *Object().Get<AlertManager>();
        alerts.OnAlertWillOpen.Add([&](Panel&) {
            pressed =
                Engine::Global<HardwareInputManager>().BackPressed.Subscribe([&] { alerts.OnBackButtonPressed(); });
        });
        alerts.OnAlertDidClose.Add([this](Panel&) { pressed.Cancel(); });
    }
};

AlertManager& AddManager(SceneObject& root) {
    SceneObject& screen = root.AddChild("Alerts");
    screen.SetLocalPosition({0, 0, kAlertsDepth});
    screen.Add<Control>().anchor = {Anchor::BothSides, Anchor::BothSides};
    SceneObject* manager = &screen.Instantiate(
        [&](SceneObject& object) {
            auto& alerts = object.Add<AlertManager>();
            alerts.okTemplate = Alerts::MakeOkAlert();
            alerts.okCancelTemplate = Alerts::MakeOkCancelAlert();
            alerts.rateTemplate = Alerts::MakeRateAlert();
            alerts.imageTemplate = Alerts::MakeImageAlert();
            alerts.parentTransform = &screen;
            object.Add<BackKey>();
        },
        "Manager");
    return *manager->Get<AlertManager>();
}

// Listens for some seconds, and then finds that it may not.
void ShowSpeechAlert(AlertManager& alerts, const AlertManager::OnAlert& answered) {
    using Speech = Alerts::SpeechRecognitionAlert;
    Engine::Global<Engine::Templates>().Replace("Gallery/Speech", Alerts::MakeSpeechRecognitionAlert());
    auto* alert = dynamic_cast<Speech*>(alerts.ShowCustomAlert("Speech", "Gallery/Speech", answered));
    if (!alert) return;
    alert->ChangeRecognitionState = [begin = Engine::Global<Engine::Clock>().RunningTime()] {
        const double time = Engine::Global<Engine::Clock>().RunningTime() - begin;
        if (time < 2) return Speech::RecognitionState::Listen;
        return time < 3 ? Speech::RecognitionState::Process : Speech::RecognitionState::PermissionError;
    };
}

}  // namespace

void BuildAlertsPage(SceneObject& page) {
    AlertManager& alerts = AddManager(page.GetUpward<BaseInterface>()->Object());
    auto& caption = *AddCaption(page, "No answer yet", {0, 16}).Object().Get<SpriteText>();
    const auto show = [&caption](const std::string& answer) { caption.SetText(answer); };

    const AlertManager::Question picture{.type = "Picture",
                                         .title = "Milky Way",
                                         .text = "Its core stands in the south shortly after midnight.",
                                         .okTitle = "Show",
                                         .cancelTitle = "Later"};
    const std::pair<const char*, std::function<void()>> kAlerts[] = {
        {"Message", [=, &alerts] { alerts.ShowAlertOk("Saved", "Reminder saved", "It rings at 21:40.", show); }},
        {"Question",
         [=, &alerts] {
             alerts.ShowAlertOkCancel("Reset", "Reset the compass?", "All layers show again as at first.", show);
         }},
        {"Untitled", [=, &alerts] { alerts.ShowAlertOkCancel("Delete", "", "Delete this reminder?", show); }},
        {"Long",
         [=, &alerts] {
             alerts.ShowAlert({.type = "Accuracy",
                               .title = "The compass needs your help before it can show the true sky",
                               .text = kLongText,
                               .okTitle = "Calibrate the compass now",
                               .cancelTitle = "Not now",
                               .backReport = true},
                              show);
         }},
        {"Settings",
         [=, &alerts] {
             alerts.ShowSettingsAlert(
                 {.type = "CameraUnavailable", .title = "No camera", .text = "Allow the camera in the settings."},
                 show);
         }},
        {"Stars",
         [=, &alerts] {
             alerts.ShowRate("Do you like Quenvar?", "Tap a star.", "Send", "Later",
                             [=](int stars) { show(std::to_string(stars) + " stars"); });
         }},
        {"Picture", [=, &alerts] { alerts.ShowImageAlert(picture, MakeLandscape(720, 720), show); }},
        {"Speech", [=, &alerts] { ShowSpeechAlert(alerts, show); }},
    };
    float y = 36;
    for (const auto& [name, action] : kAlerts) {
        AddButton(page, {.text = name, .width = 240}, {0, y}, action);
        y += 60;
    }
}

}  // namespace Tovu::Interface
