/*
 * Joins the parts of the main screen by listening to their events and passing them on to a panel,
 * a question or another part. OnCreate makes the notification provider, OnEnabled subscribes, and
 * OnStart chooses between the intro, the location intro and the session. Tapped notifications
 * gather in a list, which is shown at the start, when another one comes and after an alert has
 * closed. A panel that has to wait for the others to close is kept as didCloseExecutionAction_.
 */
#include "app/screens/main/MainInterface.h"

#include <algorithm>
#include <utility>

#include "app/compass/controls/CalibrationView.h"
#include "app/core/providers/ServiceProvider.h"
#include "app/screens/intro/IntroMultipage.h"
#include "app/screens/menu/MenuPages.h"
#include "app/screens/menu/MenuView.h"
#include "app/screens/places/LocationPickPanel.h"
#include "app/screens/reminders/NotificationsPanel.h"
#include "app/screens/reminders/ReminderList.h"
#include "app/screens/search/CalculatorPanel.h"
#include "common/foundation/device/Orientation.h"
#include "common/foundation/startup/Dispatcher.h"
#include "common/interface/control/HardwareInputManager.h"
#include "common/interface/control/MouseManager.h"
#include "common/services/reminders/NotificationScript.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/files/FileWriter.h"

// How the main screen starts, and how its parts are joined. Its panels are in MainInterfacePanels.cpp, its questions in
// MainInterfaceAlerts.cpp.
namespace Tovu::Quenvar::UI {

using Interface::Panel;

void MainInterface::RegisterPanels() {
    panelManager->RegisterPanel<Notifications::NotificationsPanel>(Notifications::NotificationsPanel::Path);
    panelManager->RegisterPanel<LocationPickPanel>(LocationPickPanel::Path);
    panelManager->RegisterPanel<MenuView>(MenuView::Path);
    panelManager->RegisterPanel<ReminderView>(ReminderView::Path);
    panelManager->RegisterPanel<CalibrationView>(CalibrationView::Path);
    panelManager->RegisterPanel<Calculator::CalculatorPanel>(Calculator::CalculatorPanel::Path);
    panelManager->RegisterPanel<OurAppsView>(OurAppsView::Path);
    panelManager->RegisterPanel<Intro>(IntroMultipage::Path);
    panelManager->RegisterPanel<HelpView>(HelpView::Path);
    panelManager->RegisterPanel<SettingsView>(SettingsView::Path);
}

void MainInterface::OnCreate() {
    Dispatcher::Instance();
    BaseInterface::OnCreate();
    // Must exist before OnEnabled, which subscribes to it. A notification that comes in through
    // this handler is only kept, as the screen is not ready to show it; OnStart does that.
    notificationProvider_.emplace(
        states_, [this](const NotificationRef& notification, bool) { tappedNotifications_.push_back(notification); });
    compassTabController->States = &states_;
    // Called by hand for the first state, since the subscription to its changes begins only in
    // OnEnabled.
    ReminderStateChanged();
}

void MainInterface::OnEnabled() {
    BaseInterface::OnEnabled();
    const auto listen = [this](auto& event, auto handler) { subscriptions_.push_back(event.Subscribe(handler)); };

    timeMachine->HasNotificationOnTime = [this](const SkyParams& param) {
        return notificationProvider_->HasNotification(param);
    };
    timeMachine->ButtonTimeScaleClicked = [this](TimeLineType type) { TimeMachineOnTimeScaleClicked(type); };
    listen(timeMachine->NotificationClicked,
           [this](const SkyParams& param) { TimeMachineOnNotificationClicked(param); });
    listen(timeMachine->PastNotificationClicked, [this](const SkyParams&) { TimeMachineOnPastNotificationClicked(); });
    listen(timeMachine->SetTimeButtonClicked, [this] { TimeMachineOnSetTimeButtonClicked(); });
    // One of two handlers for this event: this one settles which panel is in front, the other
    // starts what waits until all are closed.
    listen(panelManager->OnPanelDidClose, [this](Panel& panel) { PanelManagerOnPanelDidClose(panel); });
    listen(panelManager->OnPanelWillOpen, [this](Panel& panel) { PanelManagerOnPanelWillOpen(panel); });
    listen(panelManager->OnPanelDidClose, [this](Panel&) { PanelManagerOnAllPanelsDidClose(); });
    listen(topBar->ManualLocationClicked,
           [this](const PanelCompletionHandler& completion) { TopBarOnManualLocationClicked(completion); });
    listen(topBar->MenuClicked, [this](const PanelCompletionHandler&) { OpenMenu(); });
    listen(NotificationScript::Instance()->OnRegisterNotificationStateChanged,
           [this] { notificationProvider_->UpdateNotification(); });
    listen(compassManager->CameraUnavailable,
           [this](const PanelCompletionHandler& completion) { CompassManagerOnCameraUnavailable(completion); });
    listen(compassManager->ARTargetButtonClick, [this](Controls::ARButtonType type, float altitude, float azimuth) {
        OpenCalculator(type, altitude, azimuth);
    });
    listen(notificationProvider_->EventNotificationReceived, [this](const NotificationRef& notification, bool) {
        tappedNotifications_.push_back(notification);
        ShowTappedNotifications();
    });
    listen(Engine::Global<Interface::HardwareInputManager>().BackPressed, [this] { OnBackButtonPressed(); });
    listen(states_.ReminderStateChanged, [this](int) { ReminderStateChanged(); });
    listen(alertManager->OnAlertWillOpen, [this](Panel&) { SetOpenPanelsForeground(false); });
    listen(alertManager->OnAlertDidClose, [this](Panel&) {
        SetOpenPanelsForeground(!alertManager->IsAlertOpened());  // another one may have followed it
        ShowTappedNotifications();
    });
    listen(legendController->TableOpened, [this](TableKind kind) { tableController->ShowTable(kind); });
    listen(legendController->TableMoved, [this](float progress) { tableController->SetShowProgress(progress); });
    // The legend leads: the table only asks to be closed, and the legend does it.
    listen(tableController->CloseRequested, [this] { legendController->CloseTable(); });
    listen(Orientation::Instance()->OrientationChanged, [this] { FitMenu(); });
}

void MainInterface::OnDisabled() {
    BaseInterface::OnDisabled();
    // A plain function and not a subscription, so clearing the list below does not reach it.
    timeMachine->HasNotificationOnTime = {};
    subscriptions_.clear();
}

void MainInterface::OnStart() {
    RefreshColors();
    // A due intro comes first, even if the location is set. Only the middle case takes the
    // background away and starts the session here.
    if (states_.ShouldShowIntro) {
        OpenIntro();
    } else if (Intro::LocationIsSet()) {
        fadeBackground->SetActive(false);
        StartSession();
    } else {
        OpenLocationIntro();
    }
    // Before anything else may ask something.
    ShowTappedNotifications();
    StartRoutine(PrepareAtRest());
}

// The list of places takes a while to be read, so that begins before it is opened: when nothing moves any more.
Engine::Routine MainInterface::PrepareAtRest() {
    constexpr double kRest = 2;  // seconds since the last touch
    const auto& clock = Engine::Global<Engine::Clock>();
    const auto& mouse = Engine::Global<Interface::MouseManager>();
    const double start = clock.RealTime();
    // Looks again in each frame, and a new touch moves the end. Started at 10 s with no touch, it
    // goes on at 12 s; with a touch at 11.5 s, at 13.5 s. An animation holds it up for as long as
    // it runs.
    while (IsAnyAnimating() || clock.RealTime() < std::max(start, mouse.LastActivityTime()) + kRest) {
        co_await Engine::NextFrame{};
    }
    // Already loaded, perhaps because it was opened meanwhile: its state must not be touched then.
    if (panelManager->GetPanel<LocationPickPanel>(false)) co_return;
    auto& picker = LoadPanel<LocationPickPanel>();
    picker.SetState(false);
    // One layout finds its pictures and measures its texts.
    picker.SetActive(true);
    picker.SetActive(false);
}

void MainInterface::OnUpdate() {
    BaseInterface::OnUpdate();
    if (Engine::Global<Engine::FileWriter>().TakeLoss()) {
        hasLostChange_ = true;
        // A reminder that was removed may be there again.
        if (auto* panel = panelManager->GetPanel<Notifications::NotificationsPanel>(false)) {
            // The qualified name runs the version of KineticList itself, not an override of it.
            panel->list->KineticList::ResetContent();
        }
    }
    // The loss is taken from the writer at once, but its message may have to wait: the flag keeps
    // it until no alert is open.
    if (hasLostChange_ && !alertManager->IsAnyOpened()) ShowLostChange();
}

void MainInterface::StartSession() {
    ServiceProvider::AnalyticsHelper()->StartSession();
}

// --- One panel after the other

void MainInterface::ExecuteWhenAllClosed(std::function<void()> open) {
    // Runs at once if no panel is open or moving. Otherwise the action is stored, and a later call
    // replaces one that still waits.
    if (!panelManager->IsAnyOpened() && !panelManager->IsAnyAnimating()) return open();
    didCloseExecutionAction_ = [this, open = std::move(open)] {
        // Marks the gap between the last panel's closing and the next one's opening, when no panel
        // is open though one is about to be.
        isPanelComing_ = true;
        Dispatcher::Add([self = Engine::Ref(this), open] {
            if (!self) return;
            self->isPanelComing_ = false;
            self->ExecuteWhenAllClosed(open);  // a quick finger may have opened another one meanwhile
        });
    };
    // Comes after the action is stored, so that it is found even if a panel reports its closing
    // within this call.
    panelManager->CloseAll();
}

void MainInterface::PanelManagerOnAllPanelsDidClose() {
    // With two panels open, the first to close ends here, and the second one lets the action run.
    if (panelManager->IsAnyOpened() || panelManager->IsAnyAnimating()) return;
    // It may leave another one.
    if (const auto action = std::exchange(didCloseExecutionAction_, {})) action();
}

// --- Which panel is in front

void MainInterface::PanelManagerOnPanelWillOpen(const Panel& opening) {
    for (const auto& panel : panelManager->Panels()) {
        if (auto* one = dynamic_cast<PanelForeground*>(panel.Get())) one->SetIsForeground(one == &opening);
    }
}

void MainInterface::PanelManagerOnPanelDidClose(const Panel& closed) {
    // The reverse of opening: there only the new panel is in front, here each one but the closed.
    // Panels that are no PanelForeground are passed over.
    for (const auto& panel : panelManager->Panels()) {
        if (auto* one = dynamic_cast<PanelForeground*>(panel.Get())) one->SetIsForeground(one != &closed);
    }
}

void MainInterface::SetOpenPanelsForeground(bool value) {
    for (const auto& panel : panelManager->Panels()) {
        auto* one = dynamic_cast<PanelForeground*>(panel.Get());
        // Closed panels keep their value, as an alert concerns only what is open behind it.
        if (one && !one->IsClosed()) one->SetIsForeground(value);
    }
}

}  // namespace Tovu::Quenvar::UI
