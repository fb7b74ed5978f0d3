#pragma once

#include <deque>
#include <functional>
#include <optional>
#include <vector>

#include "app/compass/controls/CompassTabController.h"
#include "app/compass/layers/CompassManager.h"
#include "app/core/providers/States.h"
#include "app/legend/LegendController.h"
#include "app/screens/main/BaseInterface.h"
#include "app/screens/main/TopBar.h"
#include "app/screens/menu/MenuController.h"
#include "app/screens/reminders/AlertSetDateTime.h"
#include "app/screens/reminders/NotificationProvider.h"
#include "app/tables/TableController.h"
#include "app/timeline/TimeMachine.h"
#include "common/screens/alerts/AlertManager.h"

namespace Tovu::Quenvar::UI {

class Intro;
class LocationPickPanel;
namespace Calculator {
class CalculatorPanel;
}
namespace Notifications {
class NotificationsPanel;
}

// The main screen: joins the sky, the clock and the bars to the panels, and asks what has to be asked.
//
// Only one full panel is open at a time. Whoever opens one closes the others first (CloseAllAndExecute).
class MainInterface : public BaseInterface {
public:
    // What its scene sets; see BuildMainScene.
    Engine::Ref<Interface::Alerts::AlertManager> alertManager;
    Engine::Ref<TimeMachine> timeMachine;
    Engine::Ref<Controls::TopBar> topBar;
    Engine::Ref<Quenvar::CompassManager> compassManager;
    Engine::Ref<UI::CompassTabController> compassTabController;
    Engine::Ref<Interface::Control> fadeBackground;  // covers all this until the place is known

    Engine::Ref<LegendController> legendController;
    Engine::Ref<Tables::TableController> tableController;

    States& UserStates() { return states_; }

    // --- Panels. What an optional action gets is open, or about to be.

    void OpenIntro(const std::function<void(Intro&)>& additionalAction = {});
    void OpenLocationIntro();
    void OpenLocations(const std::function<void(LocationPickPanel&)>& additionalAction = {});
    void OpenCalculator(const std::function<void(Calculator::CalculatorPanel&)>& additionalAction);
    void OpenCalculator();
    void OpenCalculator(Controls::ARButtonType buttonType, float altitude, float azimuth);
    void OpenNotification(const std::function<void(Notifications::NotificationsPanel&)>& additionalAction);
    void OpenNotification();
    // The list begins with the reminder of that moment.
    void OpenNotification(const SkyParams& param);
    void OpenReminderView();
    void OpenCalibration();
    void OpenMenu();
    void OpenHelp();
    void OpenOurApps();
    void OpenSettings();
    // Without anything over it.
    void ShowSky();

    // --- Questions

    using DrumMode = AlertSetDateTime::DrumMode;
    void ShowSetTimeAlert(const SkyParams& param, const std::function<void(double jd)>& completion, bool showSwitcher,
                          DrumMode drumMode);
    // Whoever refuses leaves the application. Nothing is asked twice.
    void AgreePolicy();
    void ShowPermissionAlert(const PanelCompletionHandler& completion = {});
    void ShowLocationErrorAlert(const PanelCompletionHandler& completion = {});

    void OnCreate() override;
    void OnUpdate() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnStart() override;

protected:
    void RegisterPanels() override;

private:
    // Opens a panel when no other one is open any more. For one that is open already there is only the additional step.
    template <class T>
    void CloseAllAndExecute(const std::function<T*()>& main, const std::function<void(T&)>& additional = {});
    void ExecuteWhenAllClosed(std::function<void()> open);
    // Of a panel that is loaded now, this binds what it asks of the main screen.
    template <class T>
    T& LoadPanel() {
        T* panel = panelManager->GetPanel<T>(false);
        if (!panel) Bind(*(panel = panelManager->GetPanel<T>(true)));
        return *panel;
    }

    void StartSession();
    Engine::Routine PrepareAtRest();
    void PanelManagerOnPanelWillOpen(const Interface::Panel& opening);
    void PanelManagerOnPanelDidClose(const Interface::Panel& closed);
    void PanelManagerOnAllPanelsDidClose();
    // Tells each open panel that an alert covers it, or no longer does.
    void SetOpenPanelsForeground(bool value);

    void InitMenuController();
    void InitMenu();
    // The menu is as wide as its texts need, however the screen is held.
    void FitMenu();
    void CloseMenu();
    // For a page that is made of a menu.
    template <class T>
    void OpenMenuPage(const char* description, const std::function<void(T&)>& addTabs = {});
    void SendFeedback();
    void Share();

    void Bind(Intro& intro);
    void Bind(LocationPickPanel& picker);
    void Bind(Calculator::CalculatorPanel& search);
    void Bind(Notifications::NotificationsPanel& panel);
    void IntroShowLocationPanel();
    void TopBarOnManualLocationClicked(const PanelCompletionHandler& completion);
    void OnBackButtonPressed();
    bool IsAnyAnimating() const;

    void OnPickDate(double jd, const std::function<void(double jd)>& completion);
    void ReminderStateChanged();
    void TimeMachineOnTimeScaleClicked(TimeLineType newType);
    void TimeMachineOnSetTimeButtonClicked();
    void TimeMachineOnNotificationClicked(const SkyParams& param);
    void TimeMachineOnPastNotificationClicked();
    void CheckNotificationPermission();
    void NotificationPanelOnNotificationSelected(const NotificationRef& notification);
    void NotificationPanelOnNotificationEdited(const NotificationRef& notification,
                                               const std::function<void(const std::string& name)>& completion);
    void NotificationPanelOnNotificationRemoved(const std::function<void(bool success)>& completion);
    // Shows what the person tapped in the system's list, one after the other; each waits until no alert is open.
    void ShowTappedNotifications();
    void ShowLostChange();
    void GoTo(const Notification& notification);
    void ShowManualLocationAlert(const PanelCompletionHandler& completion);
    void CompassManagerOnCameraUnavailable(const PanelCompletionHandler& completion);

    States states_;
    std::optional<NotificationProvider> notificationProvider_;
    std::deque<NotificationRef> tappedNotifications_;  // that are still to be shown
    std::optional<Menu::MenuController> menuController_;
    bool hasLostChange_ = false;                     // and nobody has been told yet
    std::function<void()> didCloseExecutionAction_;  // what waits for all panels to be closed
    bool isPanelComing_ = false;                     // in the next frame, after the last one has closed
    std::vector<Engine::Subscription> subscriptions_;
};

template <class T>
void MainInterface::CloseAllAndExecute(const std::function<T*()>& main, const std::function<void(T&)>& additional) {
    T* panel = panelManager->GetPanel<T>(false);
    if (panel && (panel->IsOpened() || panel->IsOpening())) {
        if (additional) additional(*panel);
        Layout(nullptr);
        return;
    }
    ExecuteWhenAllClosed([this, main, additional] {
        T* opened = main ? main() : nullptr;
        if (opened && additional) additional(*opened);
        Layout(nullptr);
    });
}

}  // namespace Tovu::Quenvar::UI
