/*
 * Asks for the user's place and takes the answer from the device or from another panel. Presses go
 * through one virtual handler, positions and errors arrive through subscriptions held while the
 * intro is enabled, and each update compares the blocks with the place now stored. Whether the
 * place counts as set is worked out anew each time from the location provider and the permission,
 * not remembered here.
 */
#include "app/screens/intro/Intro.h"

#include "app/core/providers/ServiceProvider.h"
#include "app/timeline/decorations/UpperCase.h"
#include "common/foundation/metrics/Analytics.h"
#include "common/foundation/startup/ApplicationQuit.h"
#include "common/foundation/texts/Localization.h"
#include "common/services/links/OpenURLManager.h"
#include "common/services/place/LocationManager.h"
#include "common/services/reminders/NotificationScript.h"
#include "engine/base/Global.h"

namespace Tovu::Quenvar::UI {
namespace {

using LocationService::Location;
using LocationService::LocationManager;

std::string Text(const char* key) {
    return Localization::Localize(key, "intro");
}

bool IsAskedForRegistration() {
    const auto* service = NotificationScript::Instance();
    return service && service->IsAskedForRegistration();
}

}  // namespace

// --- What is known

bool Intro::LocationIsSet() {
    // A place the user chose counts without further conditions. One from the device counts only
    // while its permission lasts: a stored GPS place whose permission was withdrawn gives false,
    // and the intro asks again.
    const Location& location = ServiceProvider::LocationProvider()->CurrentLocation();
    if (location.type == Location::Type::User) return true;
    const auto* manager = LocationManager::Instance();
    return location.type == Location::Type::GPS && manager && manager->IsLocationServiceAllowed();
}

bool Intro::IsWaitingForPosition() const {
    const auto* manager = LocationManager::Instance();
    // True only between the press on the first button and the arrival of a place, and only while
    // the manager is still updating.
    return isHere_ && !LocationIsSet() && manager && manager->IsUpdating();
}

bool Intro::NotificationIsSet() const {
    return IsAskedForRegistration() || notificationSkipped_;
}

// --- Its life

void Intro::OnCreate() {
    InitializeTexts();
    UpdateNotificationsBlock();
}

void Intro::InitializeTexts() {
    locationBlock->SetBlockTitle(Text("INTRO_LOCATION_TITLE"));
    locationBlock->SetBlockDescription(Text("INTRO_LOCATION_DESCRIPTION"));
    locationBlock->SetButtonCaption(UpperCase(Text("INTRO_LOCATION_BUTTON1")), 0);
    locationBlock->SetButtonCaption(UpperCase(Text("INTRO_LOCATION_BUTTON2")), 1);
    notificationsBlock->SetBlockTitle(Text("INTRO_NOTIFICATION_TITLE"));
    notificationsBlock->SetBlockDescription(Text("INTRO_NOTIFICATION_DESCRIPTION"));
    notificationsBlock->SetButtonCaption(UpperCase(Text("INTRO_NOTIFICATION_BUTTON1")), 0);
    notificationsBlock->SetButtonCaption(UpperCase(Text("INTRO_BUTTON_SKIP")), 1);
}

void Intro::OnStart() {
    locationBlock->SetInteractable(true);
    for (const auto& button : {setCurrentLocationButton, setCustomLocationButton, allowNotificationsButton,
                               skipNotificationsButton, closeButton}) {
        // All buttons share one handler that tells them apart by address. The call is virtual, so
        // a derived intro sees a press first and decides whether to pass it on.
        button->OnButtonClick.Add([this](Interface::Button& pressed) { OnButtonPressed(pressed); });
    }
}

// OnDisabled clears these subscriptions, so a disabled intro no longer changes the place or shows
// errors. A service that has no instance now is left out until the intro is enabled again.
void Intro::OnEnabled() {
    if (auto* manager = LocationManager::Instance()) {
        subscriptions_.push_back(manager->OnLocationUpdated.Subscribe([this](const Location& location) {
            // Another place may have been chosen meanwhile.
            if (isHere_ && !LocationIsSet()) ServiceProvider::LocationProvider()->SetCurrentLocation(location);
        }));
        subscriptions_.push_back(
            manager->OnError.Subscribe([this](const std::string& message) { LocationError(message); }));
    }
    if (auto* service = NotificationScript::Instance()) {
        subscriptions_.push_back(
            service->OnRegisterNotificationStateChanged.Subscribe([this] { UpdateNotificationsBlock(); }));
    }
}

void Intro::OnUpdate() {
    // The base update may close the panel or even end it, so the reference is checked before any
    // member is used again.
    const Engine::Ref<Intro> self = this;
    Panel::OnUpdate();
    if (self && Object().IsActive()) UpdateButtons();
}

void Intro::UpdateButtons() {
    const bool isSet = LocationIsSet();
    locationBlock->SetDone(isSet);
    locationBlock->SetBlockTitle(Text(isSet ? "INTRO_LOCATION_RESULT_TITLE" : "INTRO_LOCATION_TITLE"));
    // Notifications can be allowed only after the place is set.
    notificationsBlock->SetInteractable(isSet);
}

// The permission may have gone meanwhile.
void Intro::OnPause(bool paused) {
    const auto* manager = LocationManager::Instance();
    // The flag can only fall here, as it is asked for only when already true. Once it has fallen,
    // later positions are ignored until the person presses the button again.
    if (!paused && isHere_) isHere_ = manager && manager->IsLocationServiceAllowed();
}

void Intro::LocationError(const std::string& /*message*/) {
    if (ShowErrorAlert) ShowErrorAlert();
    // Asks again with false, where the press of the button passes true.
    LocationManager::Instance()->RequestLocation(false);
}

void Intro::UpdateNotificationsBlock() {
    notificationsBlock->SetDone(true);
    if (IsAskedForRegistration()) notificationsBlock->SetBlockTitle(Text("INTRO_NOTIFICATION_RESULT_TITLE1"));
}

// --- What the person does

void Intro::OnButtonPressed(Interface::Button& button) {
    if (&button == setCurrentLocationButton.Get()) {
        // Set before the request, because the subscription drops positions that come while this is
        // false.
        isHere_ = true;
        auto* manager = LocationManager::Instance();
        if (!manager) return;
        manager->RequestLocation(true);
        // A device that lies still has nothing new to tell.
        if (manager->IsLocationServiceAllowed() && manager->CurrentLocation()) {
            ServiceProvider::LocationProvider()->SetCurrentLocation(*manager->CurrentLocation());
        }
    } else if (&button == setCustomLocationButton.Get()) {
        OpenLocationPick();
    } else if (&button == allowNotificationsButton.Get()) {
        // Once registration has been asked for, the button leads to the settings instead of asking
        // a second time.
        if (IsAskedForRegistration()) {
            Metrics::Analytics::LogEvent("Settings", "NotificationsSettings", "Intro");
            OpenURLManager::OpenSettings();
        } else if (auto* service = NotificationScript::Instance()) {
            Metrics::Analytics::LogEvent("Settings", "NotificationsRegister", "Intro");
            service->RegisterForNotifications();
        }
    } else if (&button == skipNotificationsButton.Get()) {
        SkipNotification();
    } else if (&button == closeButton.Get()) {
        Close();
    }
}

void Intro::SkipNotification() {
    notificationSkipped_ = true;
    UpdateNotificationsBlock();
}

void Intro::OpenLocationPick() const {
    if (ShowLocationPanel) ShowLocationPanel();
}

void Intro::OnBackButtonPressed() {
    // With a place, going back is the same as pressing the close button, including what a derived
    // intro does on that press. Without one there is nothing to go back to, so the program quits.
    if (LocationIsSet()) {
        OnButtonPressed(*closeButton);
    } else {
        Engine::Global<ApplicationQuit>().Quit();
    }
}

}  // namespace Tovu::Quenvar::UI
