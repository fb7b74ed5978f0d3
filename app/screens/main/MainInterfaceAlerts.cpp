/*
 * Puts the main screen's questions to the person and carries out what the answers lead to: a new
 * time or place, a reminder added, renamed or visited, the terms accepted. Plain messages use the
 * alert manager's ready forms; an alert whose contents are needed goes through Ask, which shows it
 * first and returns it to be filled in. The answer arrives after the method has returned, so the
 * callbacks keep copies of completions and reminders. Since Ask yields null while another alert is
 * open, a follow-up question is put off through the Dispatcher, and a tapped reminder stays in its
 * queue until its alert is there.
 */
#include <charconv>

#include "app/core/providers/ServiceProvider.h"
#include "app/screens/intro/Intro.h"
#include "app/screens/main/AlertPolicy.h"
#include "app/screens/main/MainInterface.h"
#include "app/screens/places/AlertLocationSetCoordinates.h"
#include "app/screens/reminders/ReminderAlerts.h"
#include "common/foundation/startup/ApplicationQuit.h"
#include "common/foundation/startup/Dispatcher.h"
#include "common/foundation/startup/Identity.h"
#include "common/foundation/texts/Localization.h"
#include "common/interface/buttons/HintControl.h"
#include "common/services/reminders/NotificationScript.h"
#include "engine/base/Global.h"
#include "engine/base/Utf8.h"
#include "engine/device/DeviceServices.h"
#include "engine/device/SystemActions.h"
#include "engine/files/FileWriter.h"

// What the main screen asks and tells, and what follows from the answers.
namespace Tovu::Quenvar::UI {

using Interface::HintType;
using Interface::Alerts::Alert;
using Interface::Alerts::AlertManager;
using Localization::Localize;
using Services::NotificationOpenSource;
using Services::NotificationResult;

namespace {

// Leads to the system's page of this application. Its texts begin with the prefix.
void AskForPermission(AlertManager& alerts, const char* type, const std::string& prefix,
                      const PanelCompletionHandler& completion) {
    // The answer is not looked at: completion runs after OK and after cancel alike, so the caller
    // learns that the question is over, not how it ended. An empty completion is allowed.
    alerts.ShowSettingsAlert({.type = type,
                              .text = Localize(prefix + "_ALERT_MESSAGE"),
                              .okTitle = Localize(prefix + "_ALERT_OK"),
                              .cancelTitle = Localize(prefix + "_ALERT_CANCEL")},
                             [completion](const std::string&) {
                                 if (completion) completion();
                             });
}

// Counts UTF-16 units, not bytes or characters. A code point above 0xffff takes a surrogate pair
// there, so the letter "a" followed by an emoji gives 1 + 2 = 3, while the UTF-8 string holds 5
// bytes.
int LengthInUtf16(const std::string& text) {
    int length = 0;
    for (const char32_t character : Engine::ToCodePoints(text)) length += character > 0xffff ? 2 : 1;
    return length;
}

// Shows an alert of its own template, and answers while it is still there. Null while another one is open.
template <class T>
T* Ask(AlertManager& alerts, const char* type, std::function<void(const T& alert, bool isOk)> onAnswer) {
    // The callback must be handed over before the alert exists, so both sides share this holder:
    // it is filled once ShowCustomAlert returns and read when the answer comes. A captured plain
    // pointer would be copied while still unset.
    const auto alert = std::make_shared<Engine::Ref<T>>();
    *alert = dynamic_cast<T*>(alerts.ShowCustomAlert(type, T::Path, [alert, onAnswer](const std::string& answer) {
        // When the alert is gone by now, onAnswer is not called, and a completion inside it does
        // not run either. Every answer other than kOk counts as a refusal.
        if (*alert) onAnswer(**alert, answer == Alert::kOk);
    }));
    // Null as well when the alert shown is not a T, because the cast fails then. Callers with
    // something to fill in test for it first.
    return alert->Get();
}

}  // namespace

// --- The disk

// When another alert is open, this one follows. Several files may have failed for the same reason.
void MainInterface::ShowLostChange() {
    alertManager->ShowAlertOk("NotSaved", Localize("NOT_SAVED_ALERT_TITLE"), Localize("NOT_SAVED_ALERT_MESSAGE"),
                              [this](const std::string&) {
                                  // Both are cleared by the answer, not by the showing, so the
                                  // loss stays on record until somebody has confirmed the message.
                                  Engine::Global<Engine::FileWriter>().TakeLoss();
                                  hasLostChange_ = false;
                              });
}

// --- The place

void MainInterface::ShowPermissionAlert(const PanelCompletionHandler& completion) {
    // The prefix is completed to LOCATION_PERMISSION_ALERT_MESSAGE, _ALERT_OK and _ALERT_CANCEL,
    // so a new kind of permission needs all three texts.
    AskForPermission(*alertManager, "LocationPermission", "LOCATION_PERMISSION", completion);
}

void MainInterface::ShowLocationErrorAlert(const PanelCompletionHandler& completion) {
    // These texts come from the "intro" table, though the message is not bound to the intro.
    // Completion may be empty and runs when the message is answered.
    alertManager->ShowAlertOk("LocationError", Localize("INTRO_LOCATION_ERROR_ALERT_TITLE", "intro"),
                              Localize("INTRO_LOCATION_ERROR_ALERT_MESSAGE", "intro"),
                              [completion](const std::string&) {
                                  if (completion) completion();
                              });
}

void MainInterface::ShowManualLocationAlert(const PanelCompletionHandler& completion) {
    using Question = AlertLocationSetCoordinates;
    Ask<Question>(*alertManager, "DateTime", [completion](const Question& alert, bool isOk) {
        // The place is read from the alert here because the answer is the last moment at which it
        // is sure to exist.
        if (isOk) {
            ServiceProvider::AnalyticsHelper()->ManualLocationMode(alert.IsCurrentModeDMS());
            ServiceProvider::LocationProvider()->SetCurrentLocation(alert.Location());
        }
        // Runs after a refusal too. After OK it comes behind SetCurrentLocation, so whoever waits
        // already finds the new place set.
        if (completion) completion();
    });
}

// --- The sky

void MainInterface::CompassManagerOnCameraUnavailable(const PanelCompletionHandler& completion) {
    AskForPermission(*alertManager, "CameraUnavailable", "CAMERA_PERMISSION", completion);
}

void MainInterface::TimeMachineOnTimeScaleClicked(TimeLineType newType) {
    // Indexed by the value of TimeLineType, so the order must follow that type: value 0 gives
    // HINT_TIMESCALE_DAY, value 2 HINT_TIMESCALE_YEAR. A further type needs its name here and its
    // text.
    constexpr const char* names[] = {"DAY", "HOUR", "YEAR"};
    // A table counts as soon as its progress leaves 0, so the hint already takes the table
    // screen's position while the table is still moving in.
    const bool isSkyHidden = tableController->ShowProgress() > 0 || legendController->IsShown();
    Interface::HintControl::ShowText(isSkyHidden ? HintType::BottomTableScreen : HintType::BottomMainScreen,
                                     std::string("HINT_TIMESCALE_") + names[static_cast<int>(newType)]);
}

// --- The time

void MainInterface::ShowSetTimeAlert(const SkyParams& param, const std::function<void(double jd)>& completion,
                                     bool showSwitcher, DrumMode drumMode) {
    const auto onAnswer = [completion](const AlertSetDateTime& alert, bool isOk) {
        // In the order of DrumMode, whose value is the index.
        constexpr const char* modes[] = {"DateAndTime", "Date", "Time"};
        // Reported for a refusal as well. The mode is asked of the alert now, not taken from
        // drumMode, because the switcher lets the person change it in between.
        ServiceProvider::AnalyticsHelper()->ManualTimeSelection(modes[static_cast<int>(alert.Mode())], isOk);
        if (isOk && completion) completion(alert.JDTimePick().Jd);
    };
    // Null while another alert is open. Then nothing is asked and completion never runs, so a
    // caller must not depend on being called back.
    if (auto* alert = Ask<AlertSetDateTime>(*alertManager, "DateTime", onAnswer)) {
        alert->SetDrumModeChanger(showSwitcher);
        alert->SetMode(drumMode);
        alert->SetJDTimePick(param);
        auto& places = *ServiceProvider::LocationProvider();
        // The place or its time zone can change while the question is open, and the alert has to
        // follow. The callback holds the bare alert pointer; keeping the subscription in the alert
        // ties the two together, so it must not be moved to a longer-lived owner.
        alert->placeChanged = places.CurrentLocationChanged.Subscribe(
            [alert, &places](const auto& place) { alert->SetPlace(place, places.TimeZone()); });
    }
}

void MainInterface::TimeMachineOnSetTimeButtonClicked() {
    // Starts from the moment the sky shows now. The switcher is on, so the person can go from date
    // and time together to one of them alone.
    ShowSetTimeAlert(
        ServiceProvider::SkyDataProvider()->CurrentParam(),
        [](double jd) { ServiceProvider::TimeProvider()->SetJd(jd); }, true, DrumMode::DateAndTime);
}

void MainInterface::OnPickDate(double jd, const std::function<void(double jd)>& completion) {
    // Starts from the caller's date instead of the one the sky shows; the sky's current parameters
    // are the base for the rest. Without the switcher the person stays with the date.
    const SkyParams param(jd, ServiceProvider::SkyDataProvider()->CurrentParam());
    ShowSetTimeAlert(param, completion, false, DrumMode::Date);
}

// --- The bell

void MainInterface::ReminderStateChanged() {
    // The time machine counts in days, so minutes are divided by 24 and 60: 90 minutes become
    // 0.0625. The cast comes first, as whole-number division would turn anything under a day into
    // 0.
    timeMachine->NotificationReminderMin = static_cast<float>(notificationProvider_->FireDateMinutes()) / 24 / 60;
}

void MainInterface::TimeMachineOnNotificationClicked(const SkyParams& param) {
    // A moment that already has a reminder gets no second one; the list opens at the existing one
    // instead.
    if (notificationProvider_->HasNotification(param)) return OpenNotification(param);
    // Made now so that the alert can show it, but handed to AddNotification only after OK. A
    // refusal needs no clean-up.
    const NotificationRef notification = notificationProvider_->CreateNotification(param);
    const auto onAnswer = [this, notification](const AlertEditNotification& alert, bool isOk) {
        auto& analytics = *ServiceProvider::AnalyticsHelper();
        if (!isOk) return analytics.NotificationScheduled(NotificationResult::UserCanceled, 0);
        if (timeMachine->IsTooLate(notification->Param().Jd)) {  // names take their time
            // The message is an alert too and this one is still answering, so it waits for the
            // Dispatcher. By then the main screen may be gone, hence the checked reference instead
            // of a bare this.
            return Dispatcher::Add([self = Engine::Ref(this)] {
                if (self) self->TimeMachineOnPastNotificationClicked();
            });
        }
        // The name is set before the report and before adding, since the length is taken from the
        // reminder itself.
        notification->SetName(alert.NotificationName());
        analytics.NotificationScheduled(NotificationResult::Scheduled, LengthInUtf16(notification->Name()));
        notificationProvider_->AddNotification(notification);
        // Put off for the same reason as the message above: this check may open an alert of its
        // own.
        Dispatcher::Add([self = Engine::Ref(this)] {
            if (self) self->CheckNotificationPermission();
        });
    };
    if (auto* alert = Ask<AlertEditNotification>(*alertManager, "EditNotification", onAnswer)) {
        alert->SetNotification(notification);
    }
}

void MainInterface::TimeMachineOnPastNotificationClicked() {
    // Also reached when the moment passed while the name was being typed. Either way it is
    // reported as a canceled reminder with no name length.
    ServiceProvider::AnalyticsHelper()->NotificationScheduled(NotificationResult::Canceled, 0);
    alertManager->ShowAlertOk("NotificationPastForbidden", Localize("NOTIFICATION_FORBIDDEN_ALERT_TITLE"),
                              Localize("NOTIFICATION_FORBIDDEN_ALERT_MESSAGE"));
}

void MainInterface::CheckNotificationPermission() {
    auto& analytics = *ServiceProvider::AnalyticsHelper();
    auto& notifications = *NotificationScript::Instance();
    // Three cases: already registered, nothing is asked; never asked, the system puts its own
    // question; asked before without success, only our alert can still lead to the settings. The
    // reminder has been added by now and stays, whatever comes of this.
    if (notifications.IsRegisteredNotifications()) {
        analytics.NotificationScheduled(NotificationResult::Scheduled, 0);
    } else if (!notifications.IsAskedForRegistration()) {
        notifications.RegisterForNotifications();
    } else {
        analytics.NotificationScheduled(NotificationResult::PermissionDenied, 0);
        AskForPermission(*alertManager, "NotificationPermission", "NOTIFICATION_PERMISSION", {});
    }
}

// --- Reminders

// Where the place follows the device, it goes on doing so for a reminder that is meant for here. It does not for one of
// elsewhere, even if the device has been there.
void MainInterface::GoTo(const Notification& notification) {
    using LocationService::Location;
    constexpr double kHere = 1000;  // metres
    LocationProvider& provider = *ServiceProvider::LocationProvider();
    const Location& present = provider.CurrentLocation();
    const Location& wanted = notification.Location();
    // All four conditions must hold to keep following the device. An unnamed reminder 400 metres
    // away leaves the place alone; at 1500 metres, or with a named place, the reminder's location
    // is set as the user's choice. The time is set in both cases.
    const bool isHere = present.type == Location::Type::GPS && Intro::LocationIsSet() && wanted.Name.empty() &&
                        wanted.Distance(present) < kHere;
    if (!isHere) provider.SetCurrentLocation({Location::Type::User, wanted});
    ServiceProvider::TimeProvider()->SetJd(notification.Param().Jd);
}

void MainInterface::ShowTappedNotifications() {
    if (tappedNotifications_.empty()) return;
    // A copy, because the queue drops its entry below while the alert still needs the reminder.
    const NotificationRef notification = tappedNotifications_.front();
    const auto onAnswer = [this, notification](const AlertNotification&, bool isOk) {
        ServiceProvider::AnalyticsHelper()->NotificationOpened(NotificationOpenSource::Push, isOk);
        if (!isOk) return;
        // The sky lies behind whatever was open last. The intro goes by itself.
        if (!fadeBackground->Object().IsActive()) ShowSky();
        GoTo(*notification);
    };
    if (auto* alert = Ask<AlertNotification>(*alertManager, "Notification", onAnswer)) {
        // Removed only once its alert is really there. If Ask gave null, the reminder stays in
        // front for a later call.
        tappedNotifications_.pop_front();
        alert->SetNotification(notification);
    }
}

void MainInterface::NotificationPanelOnNotificationSelected(const NotificationRef& notification) {
    alertManager->ShowAlert({.type = "NotificationSelected",
                             .title = Localize("NOTIFICATION_SELECTED_ALERT_TITLE"),
                             .text = Localize("NOTIFICATION_SELECTED_ALERT_MESSAGE"),
                             .okTitle = Localize("NOTIFICATION_SELECTED_ALERT_OK"),
                             .cancelTitle = Localize("NOTIFICATION_SELECTED_ALERT_CANCEL")},
                            [this, notification](const std::string& answer) {
                                const bool isOk = answer == Alert::kOk;
                                ServiceProvider::AnalyticsHelper()->NotificationOpened(NotificationOpenSource::List,
                                                                                       isOk);
                                if (!isOk) return;
                                // The list is itself a panel over the sky, so it is closed before
                                // place and time change.
                                ShowSky();
                                GoTo(*notification);
                            });
}

void MainInterface::NotificationPanelOnNotificationEdited(
    const NotificationRef& notification, const std::function<void(const std::string& name)>& completion) {
    const auto onAnswer = [notification, completion](const AlertEditField& alert, bool isOk) {
        if (!isOk) return;
        const std::string name = alert.EditText();
        // Only a real change is reported, but completion gets the name even when it is the same.
        // After a refusal it is not called at all.
        if (name != notification->Name()) ServiceProvider::AnalyticsHelper()->NotificationRenamed();
        completion(name);
    };
    if (auto* alert = Ask<AlertEditField>(*alertManager, "EditField", onAnswer)) {
        alert->SetEditText(notification->Name());
    }
}

void MainInterface::NotificationPanelOnNotificationRemoved(const std::function<void(bool success)>& completion) {
    Ask<AlertDeleteNotification>(*alertManager, "RemoveNotification",
                                 [completion](const AlertDeleteNotification&, bool isOk) {
                                     if (isOk) ServiceProvider::AnalyticsHelper()->NotificationRemoved();
                                     // Unlike with renaming, the panel is told of a refusal too,
                                     // with false. Completion is called untested, so it must not
                                     // be empty.
                                     completion(isOk);
                                 });
}

// --- The terms of use

void MainInterface::AgreePolicy() {
    // May be called repeatedly: it does nothing once the terms are accepted, and while another
    // alert is open or moving it leaves the question for a later call.
    if (states_.AgreePolicy || alertManager->IsAnyOpened() || alertManager->IsAnyAnimating()) return;
    // Completes the key, so "TITLE" reads POLICY_ALERT_TITLE. It captures nothing, which lets the
    // link handler below keep a copy after this method has returned.
    const auto text = [](const char* key) { return Localize(std::string("POLICY_ALERT_") + key, "alerts"); };
    Alert* alert = alertManager->ShowCustomAlert("privacyPolicy", kAlertPolicyPath, [this](const std::string& answer) {
        if (answer == Alert::kOk) {
            states_.AgreePolicy = true;
        } else {
            Engine::Global<ApplicationQuit>().Quit();
        }
    });
    if (!alert) return;
    alert->SetTitle(ReplaceAppName(text("TITLE")));
    alert->SetText(text("MESSAGE"));
    alert->SetOkTitle(text("BUTTON_OK"));
    alert->SetCancelTitle(text("BUTTON_CANCEL"));
    alert->alertText->OpenHref.Add([text](Interface::SpriteText&, const Interface::OpenHrefEventsArg& link) {
        int number = 0;
        const char* end = link.href.data() + link.href.size();
        // A link carries a number: 0 opens the terms, 1 the privacy policy. The whole text must be
        // read, so "1a" is ignored. An empty one needs its own test, because reading nothing also
        // stops at the end.
        if (std::from_chars(link.href.data(), end, number).ptr != end || link.href.empty()) return;
        Engine::Global<Engine::DeviceServices>().system.OpenLink(
            text(number == 0 ? "TERMS_OF_USE_URL" : "PRIVACY_POLICY_URL"));
    });
}

}  // namespace Tovu::Quenvar::UI
