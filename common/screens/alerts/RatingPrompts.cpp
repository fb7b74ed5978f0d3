/*
 * Decides at each place whether to ask for a rating, and carries out what follows from the answer.
 * ShowServerAlert offers the place to the system's prompt, then to the app's own alert, then to
 * the listeners, and stops at the first that shows something. Answers go to the store or into a
 * mail, and are recorded as a state in rateCenter_. For a mail that state waits until sharing has
 * finished, with waitsForFeedback_ bridging the time between.
 */
#include "common/screens/alerts/RatingPrompts.h"

#include <fmt/format.h>

#include "common/foundation/device/Device.h"
#include "common/foundation/metrics/Analytics.h"
#include "common/foundation/startup/Identity.h"
#include "common/foundation/startup/Settings.h"
#include "common/foundation/startup/Versions.h"
#include "common/foundation/texts/Localization.h"
#include "common/services/links/Market.h"
#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/device/DeviceServices.h"
#include "engine/device/SystemActions.h"

namespace Tovu::Interface::Alerts {
namespace {

using Engine::Global;
using Answer = Service::RateNotificationCenter::RuleType;

// Replaces each mark, so a rating of 3 puts "3/5" in its place. The search goes on behind the
// inserted value.
std::string WithRating(std::string text, int rating) {
    constexpr std::string_view kMark = "%{RT_VALUE}";
    const std::string value = std::to_string(rating) + "/5";
    for (std::size_t at = 0; (at = text.find(kMark, at)) != text.npos; at += value.size()) {
        text.replace(at, kMark.size(), value);
    }
    return text;
}

// The empty owner makes a pointer that counts no references and deletes nothing. Without the
// config service the result is null.
std::shared_ptr<Service::Configs::ConfigDataProvider> RulesProvider() {
    auto* config = Initializer::ServiceInitializer::Instance<Initializer::ConfigInitializer>();
    // It belongs to the service, which stays until the application ends.
    return config ? std::shared_ptr<Service::Configs::ConfigDataProvider>(std::shared_ptr<void>(),
                                                                          &config->ConfigDataProvider())
                  : nullptr;
}

}  // namespace

void RatingPrompts::OnStart() {
    // Has to come first: ShowServerAlert and RateCenter() use the centre without a test for null.
    rateCenter_ = std::make_unique<Service::RateNotificationCenter>(RulesProvider());
    ShowServerAlert("launch");
    if (panelManager) {
        subscriptions_.push_back(
            panelManager->OnPanelDidClose.Subscribe([this](Panel& panel) { ShowServerAlert(panel.panelTag); }));
    }
    subscriptions_.push_back(Sharing::Instance()->OnSharingFinished.Subscribe(
        [this](Sharing::SharingMode mode, Sharing::SharingResult result) { OnSharingFinished(mode, result); }));
}

Engine::Subscription RatingPrompts::AddListener(TryToShow listener) {
    // The event still reaches the later listeners, but the flag in the shared Question keeps their
    // functions from being called once one has said yes.
    return listeners_.Subscribe([listener = std::move(listener)](Question& question) {
        if (!question.isAnswered) question.isAnswered = listener(question.place);
    });
}

// --- Prompts

bool RatingPrompts::ShowServerAlert(const std::string& place) {
    if (ignoreAlert && ignoreAlert(place)) return false;
    // The lambda refers to place instead of copying it, so it must run before this call returns.
    if (rateCenter_->TryShowNativeRate(place, [&] { ShowNativeRate(place); })) return true;
    // The app's own alert is tried only where the system has no prompt, not when the rules have
    // merely turned the system's prompt down.
    if (!Service::RateNotificationCenter::IsNativeRateSupported() &&
        rateCenter_->TryShow(place, [this] { ShowRate(); })) {
        return true;
    }
    Question question{place};
    listeners_(question);
    return question.isAnswered;
}

bool RatingPrompts::TryShowServerAlertHandler(const std::string& place, AlertManager::Question question,
                                              AlertManager::OnAlert onAlert) {
    if (shouldShowServerAlert && !shouldShowServerAlert(place)) return false;
    // Replaces whatever type the caller has set; the question is a copy, so the caller's own stays
    // as it was.
    question.type = "ServerNotification";
    return Object().Get<AlertManager>()->ShowAlert(question, std::move(onAlert));
}

void RatingPrompts::ShowRate() {
    Object().Get<AlertManager>()->ShowAlert({.type = "Rate",
                                             .title = ReplaceAppName(Localization::Common("COMMON_RATE_TITLE")),
                                             .text = ReplaceAppName(Localization::Common("COMMON_RATE_MESSAGE")),
                                             .okTitle = Localization::Common("COMMON_OK"),
                                             .cancelTitle = Localization::Common("COMMON_NO_THANKS")},
                                            [self = Engine::Ref<RatingPrompts>(this)](const std::string& answer) {
                                                // The alert may be answered after this component has
                                                // gone. Answers other than these two change nothing,
                                                // and leave the rules' state as it was.
                                                if (!self) return;
                                                if (answer == Alert::kOk) self->RateResult();
                                                if (answer == Alert::kCancel) self->RateResultWithValue(0);
                                            });
}

void RatingPrompts::ShowNativeRate(const std::string& place) {
    Metrics::Analytics::LogEvent("Rate", "Native", place);
    Global<Engine::DeviceServices>().system.RequestReview([](int error) {
        // An error of 0 means success. The review is launched only after a successful request, and
        // failures are only logged.
        if (error != 0) {
            Engine::Log::Error(fmt::format("RequestNativeGoogleReview.RequestError: {}", error));
        } else if (const int launchError = Global<Engine::DeviceServices>().system.LaunchReview()) {
            Engine::Log::Error(fmt::format("RequestNativeGoogleReview.LaunchError: {}", launchError));
        }
    });
}

// --- Answers

void RatingPrompts::RateResultWithValue(int rating, bool filtering) {
    Engine::Log::Info(fmt::format("RateResultWithValue: {}", rating));
    Metrics::Analytics::LogEvent("Rate", "Click", rating != 0 ? "Ok" : "Cancel");
    // With filtering, 3 stars lead to a mail. Without it they lead to the store, yet count as
    // NoFeedback; 4 lead to the store and count as Like. A setting in filteringEnabled outweighs
    // the argument, and a value outside 1 to 5 counts as Ignore.
    if (rating < 1 || rating > 5) {
        rateCenter_->ChangeState(Answer::Ignore);
    } else if (rating < 4 && rateCenter_->filteringEnabled.value_or(filtering)) {
        SendFeedback(rating);
    } else {
        Market::OpenMarket(Global<Versions>().bundleId);
        rateCenter_->ChangeState(rating < 4 ? Answer::NoFeedback : Answer::Like);
    }
}

void RatingPrompts::RateResult() {
    Engine::Log::Info("RateResult");
    Metrics::Analytics::LogEvent("Rate", "Click", "Ok");
    Market::OpenMarket(Global<Versions>().bundleId);
    rateCenter_->ChangeState(Answer::Like);
}

void RatingPrompts::SendFeedback(int rating) {
    // Raised before the mail is started, so that even a result that comes at once finds it.
    waitsForFeedback_ = true;
    const std::string subject = WithRating(ReplaceAppName(Localization::Common("COMMON_RATE_MAIL_SUBJECT")), rating);
    const std::string body = WithRating(ReplaceAppName(Localization::Common("COMMON_RATE_MAIL_BODY")), rating);
    Sharing::Instance()->ShareEmail(body + "\n\n\n" + Global<Device>().GetDeviceDescription(), {}, subject,
                                    Global<Settings>().Text("supportMail"));
}

void RatingPrompts::OnSharingFinished(Sharing::SharingMode mode, Sharing::SharingResult result) {
    // The mode is tested first, so sharing of another kind leaves the flag up. The exchange takes
    // it down, and mails that were not begun by SendFeedback are passed over.
    if (mode != Sharing::SharingMode::Email || !std::exchange(waitsForFeedback_, false)) return;
    rateCenter_->ChangeState(result == Sharing::SharingResult::Success ? Answer::Feedback : Answer::NoFeedback);
}

}  // namespace Tovu::Interface::Alerts
