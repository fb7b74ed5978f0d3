/*
 * Keeps a set of alerts built from templates and lets one of them ask at a time. The usual way
 * leads through a check of IsAlertOpened to Ask, which writes the question into an alert, and on
 * to Open, which wraps the caller's handler and opens the alert. Adopt ties the events of an alert
 * to this manager, which passes them to its own listeners and, through Forget, destroys alerts
 * meant for one use. ShowSettingsAlert does not give way to an open alert but closes it and takes
 * its place.
 */
#include "common/screens/alerts/AlertManager.h"

#include <algorithm>

#include "common/foundation/metrics/Analytics.h"
#include "common/foundation/texts/Localization.h"
#include "common/interface/display/UIUtils.h"
#include "common/screens/alerts/ImageAlert.h"
#include "common/screens/alerts/Rate.h"
#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/device/DeviceServices.h"
#include "engine/device/SystemActions.h"
#include "engine/scene/Scene.h"

namespace Tovu::Interface::Alerts {
namespace {

using Engine::Global;
using Engine::SceneObject;

void Report(const char* action, const Alert& alert) {
    Metrics::Analytics::LogEvent("Alert", action, alert.type);
}

}  // namespace

void AlertManager::OnCreate() {
    ok_ = MakeAlert(okTemplate, "Ok");
    okCancel_ = MakeAlert(okCancelTemplate, "OkCancel");
    rateView_ = MakeAlert(rateTemplate, "Rate");
}

// --- Making alerts

Alert* AlertManager::MakeAlert(const Engine::Template& build, const std::string& name) {
    return build ? Prepare(&parentTransform->Instantiate(build, name)) : nullptr;
}

// Switches a newly built object off, styles it and adopts its alert. An object without an Alert is
// destroyed, and the result is null, as it is for a null object.
Alert* AlertManager::Prepare(SceneObject* object) {
    auto* alert = object ? object->Get<Alert>() : nullptr;
    if (alert) {
        object->SetActive(false);
        UIUtils::ChangeStyleRecursively(*object);
        Adopt(*alert);
    } else if (object) {
        object->Destroy();
    }
    return alert;
}

void AlertManager::Adopt(Alert& alert) {
    const Engine::Ref<AlertManager> self = this;
    alert.OnWillOpen.Add([self](Panel& panel) {
        if (self) self->OnAlertWillOpen(panel);
    });
    // The order matters: listeners still get a living panel, and Forget may destroy it afterwards.
    // The manager is tested again in between, because a listener can do anything, even remove it.
    alert.OnDidClose.Add([self](Panel& panel) {
        if (self) self->OnAlertDidClose(panel);
        if (self) self->Forget(panel);
    });
    alerts_.push_back(&alert);
}

void AlertManager::Forget(Panel& panel) {
    const auto isIt = [&](const Engine::Ref<Alert>& alert) { return alert.Get() == &panel; };
    // The alerts that stay for reuse are not in temporary_, so nothing is erased and they are left
    // alone.
    if (std::erase_if(temporary_, isIt) == 0) return;
    std::erase_if(alerts_, isIt);
    panel.Object().Destroy();
}

// --- One at a time

void AlertManager::Open(Alert& alert, OnAlert onAlert) {
    // The alert is told to close before the caller's handler runs, so the handler finds it already
    // on its way out.
    alert.onAlert = [&alert, onAlert = std::move(onAlert)](const std::string& answer) {
        Report("Close", alert);
        alert.Close();
        if (onAlert) onAlert(answer);
    };
    open_ = &alert;
    Report("Open", alert);
    alert.Open();
}

void AlertManager::Ask(Alert& alert, const Question& question, OnAlert onAlert) {
    // The same alert serves many questions, so each of these parts is written anew, even when
    // empty; otherwise a caption of the previous question would remain.
    alert.type = question.type;
    alert.reportBack = question.backReport;
    alert.SetTitle(question.title);
    alert.SetText(question.text);
    alert.SetOkTitle(question.okTitle);
    alert.SetCancelTitle(question.cancelTitle.value_or(""));
    Open(alert, std::move(onAlert));
}

bool AlertManager::ShowAlert(const Question& question, OnAlert onAlert) {
    // After a refusal the handler is dropped and never called; the caller learns of it only
    // through the false.
    if (IsAlertOpened()) return false;
    // What counts is whether cancelTitle is present, not whether it has text: an empty string
    // still picks the alert with two buttons.
    Ask(question.cancelTitle ? *okCancel_ : *ok_, question, std::move(onAlert));
    return true;
}

bool AlertManager::ShowAlertOk(const std::string& type, const std::string& title, const std::string& text,
                               OnAlert onAlert) {
    return ShowAlert({.type = type, .title = title, .text = text, .okTitle = Localization::Common("COMMON_OK")},
                     std::move(onAlert));
}

bool AlertManager::ShowAlertOkCancel(const std::string& type, const std::string& title, const std::string& text,
                                     OnAlert onAlert) {
    return ShowAlert({.type = type,
                      .title = title,
                      .text = text,
                      .okTitle = Localization::Common("COMMON_OK"),
                      .cancelTitle = Localization::Common("COMMON_NO_THANKS")},
                     std::move(onAlert));
}

void AlertManager::ShowSettingsAlert(Question question, OnAlert onAlert) {
    if (IsAlertOpened()) {
        // What waits for the end of that alert goes on waiting.
        isReplacing_ = true;
        // Closing can run the handler of the old alert. While the flag is set, IsAlertOpened stays
        // true, so a handler that tries to show the next alert is refused and the place stays free
        // for this question.
        open_->CloseImmediately();
        // Has to be reset before ShowAlert below, which would otherwise refuse this question as
        // well.
        isReplacing_ = false;
    }
    // A missing main caption replaces both captions, even a given cancelTitle. With a main caption
    // and no cancelTitle, the question gets a single button.
    if (question.okTitle.empty()) {
        question.okTitle = Localization::Common("COMMON_OK");
        question.cancelTitle = Localization::Common("COMMON_CANCEL");
    }
    // The caller's handler runs first, so it can finish its work before the system's page opens.
    ShowAlert(question, [onAlert = std::move(onAlert)](const std::string& answer) {
        if (onAlert) onAlert(answer);
        if (answer == Alert::kOk) Global<Engine::DeviceServices>().system.OpenSettings();
    });
}

Alert* AlertManager::ShowCustomAlert(const std::string& type, const std::string& path, OnAlert onAlert) {
    if (path.empty() || IsAlertOpened()) return nullptr;
    Alert* alert = Prepare(Global<Engine::Templates>().Instantiate(path, *parentTransform));
    if (!alert) {
        Engine::Log::Error("AlertManager.ShowCustomAlert: there is no alert at " + path);
        return nullptr;
    }
    alert->type = type;
    return ShowAlert(*alert, std::move(onAlert));
}

Alert* AlertManager::ShowAlert(Alert& alert, OnAlert onAlert) {
    if (IsAlertOpened()) return nullptr;
    // An alert from ShowCustomAlert has been adopted by Prepare already. Adopting it twice would
    // call the listeners twice for each opening and closing.
    if (std::ranges::find(alerts_, &alert, &Engine::Ref<Alert>::Get) == alerts_.end()) Adopt(alert);
    temporary_.push_back(&alert);
    Open(alert, std::move(onAlert));
    return &alert;
}

ImageAlert* AlertManager::FreeImageAlert() {
    if (IsAlertOpened()) return nullptr;
    // Built when first needed and kept for later questions, unlike the three alerts that OnCreate
    // makes.
    if (!image_) image_ = dynamic_cast<ImageAlert*>(MakeAlert(imageTemplate, "Image"));
    return image_.Get();
}

bool AlertManager::ShowImageAlert(const Question& question, std::shared_ptr<Engine::Texture> picture, OnAlert onAlert) {
    ImageAlert* alert = FreeImageAlert();
    if (!alert) return false;
    // The alert is reused, so the other source of a picture is cleared first; the overload with an
    // address does the reverse.
    alert->SetImagePath({});
    alert->SetImageTexture(std::move(picture));
    Ask(*alert, question, std::move(onAlert));
    return true;
}

bool AlertManager::ShowImageAlert(const Question& question, const std::string& address, OnAlert onAlert) {
    ImageAlert* alert = FreeImageAlert();
    if (!alert) return false;
    alert->SetImageTexture(nullptr);
    alert->SetImagePath(address);
    Ask(*alert, question, std::move(onAlert));
    return true;
}

// The pointer to member chooses which handler of Rate gets the answer: ShowRate with an int takes
// onSubmitWithValue, the one with a RateVerdict takes onSubmit. Both are emptied first, so that
// none is left from an earlier question of the other kind.
template <class Answer>
bool AlertManager::AskForStars(const Question& question, std::function<void(Answer)> Rate::*kind,
                               std::function<void(Answer)> onSubmit) {
    if (IsAlertOpened()) return false;
    auto* rate = dynamic_cast<Rate*>(rateView_.Get());
    if (!rate) {
        Engine::Log::Error("Can't show rate");
        return false;
    }
    rate->onSubmit = {};
    rate->onSubmitWithValue = {};
    rate->*kind = [rate, onSubmit = std::move(onSubmit)](Answer answer) {
        Report("Close", *rate);
        if (onSubmit) onSubmit(answer);
    };
    // No handler is passed here, since the caller's one has just been set on the Rate itself.
    Ask(*rate, question, {});
    return true;
}

bool AlertManager::ShowRate(const std::string& title, const std::string& text, const std::string& submitTitle,
                            const std::string& cancelTitle, std::function<void(int)> onSubmit) {
    return AskForStars({"Rate", title, text, submitTitle, cancelTitle}, &Rate::onSubmitWithValue, std::move(onSubmit));
}

bool AlertManager::ShowRate(const std::string& title, const std::string& text, const std::string& submitTitle,
                            const std::string& cancelTitle, std::function<void(RateVerdict)> onSubmit) {
    return AskForStars({"Rate", title, text, submitTitle, cancelTitle}, &Rate::onSubmit, std::move(onSubmit));
}

// --- States

bool AlertManager::IsAnyOpened() const {
    return std::ranges::any_of(alerts_, [](const auto& alert) { return alert && alert->IsOpened(); });
}

bool AlertManager::IsAnyAnimating() const {
    return std::ranges::any_of(alerts_, [](const auto& alert) { return alert && alert->IsAnimating(); });
}

bool AlertManager::OnBackButtonPressed() {
    bool wasAny = false;
    // Goes through a copy, because an alert that closes on the key may reach Forget, which erases
    // from alerts_ and would break a loop over it.
    for (const Engine::Ref<Alert>& alert : std::vector(alerts_)) {
        if (!alert || !alert->IsOpened()) continue;
        alert->OnBackButtonPressed();
        wasAny = true;
    }
    return wasAny;
}

}  // namespace Tovu::Interface::Alerts
