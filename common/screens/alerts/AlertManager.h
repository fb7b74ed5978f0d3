#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "common/screens/alerts/Alert.h"
#include "engine/Engine.h"

namespace Tovu::Interface::Alerts {

class ImageAlert;
class Rate;
enum class RateVerdict;

// Shows alerts, one at a time. A second one is refused until the first has its answer: the caller gets false, or null.
//
//   alerts.ShowAlertOkCancel("Reset", "Reset the compass?", "All layers show again.", [this](const std::string& answer)
//   {
//       if (answer == Alert::kOk) Reset();
//   });
//
// The answer is the name of the pressed button, or "ButtonBack" where the alert shall report the back key.
class AlertManager : public Engine::Component {
public:
    using OnAlert = std::function<void(const std::string& answer)>;

    // --- Of the scene, before this object starts
    Engine::Template okTemplate;
    Engine::Template okCancelTemplate;
    Engine::Template rateTemplate;
    Engine::Template imageTemplate;  // may be empty
    Engine::Ref<Engine::SceneObject> parentTransform;

    // What an alert says. Without a text for the second button there is none.
    struct Question {
        std::string type;  // what the statistics call it
        std::string title;
        std::string text;
        std::string okTitle;
        std::optional<std::string> cancelTitle;
        bool backReport = false;
    };
    bool ShowAlert(const Question& question, OnAlert onAlert = {});
    bool ShowAlertOk(const std::string& type, const std::string& title, const std::string& text, OnAlert onAlert = {});
    bool ShowAlertOkCancel(const std::string& type, const std::string& title, const std::string& text,
                           OnAlert onAlert = {});

    // Its main button opens the system's page with the settings of this application. It takes the place of an alert
    // that is open. Without captions, the buttons say "OK" and "Cancel".
    void ShowSettingsAlert(Question question, OnAlert onAlert = {});

    // From the template at a path. It is destroyed after it has closed.
    Alert* ShowCustomAlert(const std::string& type, const std::string& path, OnAlert onAlert = {});
    // The same for an alert that is there already.
    Alert* ShowAlert(Alert& alert, OnAlert onAlert);

    bool IsImageAlertSupported() const { return static_cast<bool>(imageTemplate); }
    bool ShowImageAlert(const Question& question, std::shared_ptr<Engine::Texture> picture, OnAlert onAlert = {});
    bool ShowImageAlert(const Question& question, const std::string& address, OnAlert onAlert = {});

    // Asks for a number of stars; the answer is 0 for a refusal, or what the number means.
    bool ShowRate(const std::string& title, const std::string& text, const std::string& submitTitle,
                  const std::string& cancelTitle, std::function<void(int stars)> onSubmit);
    bool ShowRate(const std::string& title, const std::string& text, const std::string& submitTitle,
                  const std::string& cancelTitle, std::function<void(RateVerdict)> onSubmit);

    // From the opening of an alert to its answer.
    bool IsAlertOpened() const { return isReplacing_ || (open_ && (open_->IsOpened() || open_->IsOpening())); }
    bool IsAnyOpened() const;
    bool IsAnyAnimating() const;
    // Gives the back key to the open alert; false when there is none.
    bool OnBackButtonPressed();

    Engine::Event<Panel&> OnAlertWillOpen;
    Engine::Event<Panel&> OnAlertDidClose;

    Alert* Ok() const { return ok_.Get(); }
    Alert* OkCancel() const { return okCancel_.Get(); }
    Alert* RateView() const { return rateView_.Get(); }
    ImageAlert* Image() const { return image_.Get(); }

    void OnCreate() override;

private:
    Alert* MakeAlert(const Engine::Template& build, const std::string& name);
    Alert* Prepare(Engine::SceneObject* object);
    void Adopt(Alert& alert);
    void Forget(Panel& panel);
    void Ask(Alert& alert, const Question& question, OnAlert onAlert);
    void Open(Alert& alert, OnAlert onAlert);
    // The answer goes to one of its two handlers.
    template <class Answer>
    bool AskForStars(const Question& question, std::function<void(Answer)> Rate::*kind,
                     std::function<void(Answer)> onSubmit);
    // Null while no picture can be shown.
    ImageAlert* FreeImageAlert();

    Engine::Ref<Alert> ok_;
    Engine::Ref<Alert> okCancel_;
    Engine::Ref<Alert> rateView_;
    Engine::Ref<ImageAlert> image_;
    std::vector<Engine::Ref<Alert>> alerts_;     // all that are there
    std::vector<Engine::Ref<Alert>> temporary_;  // destroyed after they have closed
    Engine::Ref<Alert> open_;                    // the latest one
    bool isReplacing_ = false;                   // it closes for another one, which opens right afterwards
};

}  // namespace Tovu::Interface::Alerts
