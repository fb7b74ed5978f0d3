/*
 * Opens the main screen's panels, its menu and the pages made of a menu, and decides who gets the
 * back key. Most opening goes through CloseAllAndExecute: its first step loads and opens the panel
 * once the others are closed, while its additional step also reaches a panel that was open
 * already. Panels stay loaded between openings, so binding and Init happen at the first load only,
 * and whatever must be fresh is set at each opening. The menu is handled apart from the full
 * panels: actions that start in it close it first.
 */
#include "app/compass/controls/CalibrationView.h"
#include "app/core/providers/ServiceProvider.h"
#include "app/screens/intro/Intro.h"
#include "app/screens/main/MainInterface.h"
#include "app/screens/menu/DescriptionProvider.h"
#include "app/screens/menu/MenuPages.h"
#include "app/screens/menu/MenuView.h"
#include "app/screens/places/LocationPickPanel.h"
#include "app/screens/reminders/NotificationsPanel.h"
#include "app/screens/reminders/ReminderList.h"
#include "app/screens/search/CalculatorPanel.h"
#include "app/screens/share/ShareControl.h"
#include "common/foundation/startup/ApplicationQuit.h"
#include "common/screens/help/HelpTexts.h"
#include "common/services/links/Sharing.h"
#include "engine/base/Global.h"
#include "engine/base/Screen.h"

// The panels of the main screen, and the back key.
namespace Tovu::Quenvar::UI {

using Calculator::CalculatorPanel;
using Controls::ARButtonType;
using Notifications::NotificationsPanel;
using Services::CalculatorSource;

// --- The first start

void MainInterface::OpenIntro(const std::function<void(Intro&)>& additionalAction) {
    // If the intro is open already, only additionalAction runs; the step that loads and opens it
    // is skipped.
    CloseAllAndExecute<Intro>(
        [this] {
            auto& intro = LoadPanel<Intro>();
            intro.Open();
            return &intro;
        },
        additionalAction);
}

void MainInterface::OpenLocationIntro() {
    CloseAllAndExecute<Intro>([this] {
        auto& intro = LoadPanel<Intro>();
        // Comes before Open so that it applies to this showing. An intro that is already open or
        // opening is left as it is, since this step does not run then.
        intro.SkipNotification();
        intro.Open();
        return &intro;
    });
}

void MainInterface::Bind(Intro& intro) {
    intro.SetStates(&states_);
    intro.ShowPermissionAlert = [this] { ShowPermissionAlert(); };
    intro.ShowErrorAlert = [this] { ShowLocationErrorAlert(); };
    intro.ShowLocationPanel = [this] { IntroShowLocationPanel(); };
    // The intro's way out: it uncovers the main screen and gives back the menu button that
    // IntroShowLocationPanel switched off.
    intro.ShowMainScreen = [this] {
        topBar->SetIsMenuButtonActive(true);
        fadeBackground->SetActive(false);
    };
}

void MainInterface::IntroShowLocationPanel() {
    OpenLocations([this](LocationPickPanel& picker) {
        // Overrides the false that OpenLocations has just set, which works because the additional
        // step runs after the opening one.
        picker.SetState(true);
        topBar->SetIsMenuButtonActive(false);
        // Brings the intro back once the picker closes. It is set here, with the picker opened, so
        // that it waits for the picker's closing and not for the closing of the intro that made
        // room for it.
        didCloseExecutionAction_ = [this] { OpenIntro(); };
    });
}

// --- Places

void MainInterface::OpenLocations(const std::function<void(LocationPickPanel&)>& additionalAction) {
    CloseAllAndExecute<LocationPickPanel>(
        [this] {
            auto& picker = LoadPanel<LocationPickPanel>();
            // The picker is reused, and the intro may have left the state at true, so each new
            // opening resets it.
            picker.SetState(false);
            picker.Open();
            return &picker;
        },
        additionalAction);
}

void MainInterface::Bind(LocationPickPanel& picker) {
    // The picker's completion goes along with the question, so the picker hears when the alert is
    // over. Bound only at the first load; a second binding would ask everything twice.
    subscriptions_.push_back(picker.ShowPermissionAlert.Subscribe(
        [this](const PanelCompletionHandler& completion) { ShowPermissionAlert(completion); }));
    subscriptions_.push_back(picker.ShowManualLocationAlert.Subscribe(
        [this](const PanelCompletionHandler& completion) { ShowManualLocationAlert(completion); }));
}

void MainInterface::TopBarOnManualLocationClicked(const PanelCompletionHandler& completion) {
    // Completion tells that the picker is open or about to be, not that a place has been chosen.
    OpenLocations([completion](LocationPickPanel&) {
        if (completion) completion();
    });
}

// --- The search for a position

void MainInterface::OpenCalculator(const std::function<void(CalculatorPanel&)>& additionalAction) {
    CloseAllAndExecute<CalculatorPanel>(
        [this] {
            auto& search = LoadPanel<CalculatorPanel>();
            search.Open();
            return &search;
        },
        additionalAction);
}

void MainInterface::OpenCalculator() {
    CloseMenu();
    ServiceProvider::AnalyticsHelper()->CalculatorOpened(CalculatorSource::Menu);
    // The empty function selects the overload that does the work; without an argument this would
    // call itself.
    OpenCalculator(std::function<void(CalculatorPanel&)>());
}

void MainInterface::OpenCalculator(ARButtonType buttonType, float altitude, float azimuth) {
    ServiceProvider::AnalyticsHelper()->CalculatorOpened(CalculatorSource::AR);
    // The values are copied because the step may run only after other panels have closed. A search
    // that is open already gets them too, without being opened anew.
    OpenCalculator([=](CalculatorPanel& search) { search.SetCalculatorData(buttonType, altitude, azimuth); });
}

void MainInterface::Bind(CalculatorPanel& search) {
    search.PickDate = [this](double jd, const std::function<void(double)>& completion) { OnPickDate(jd, completion); };
    subscriptions_.push_back(
        search.resultList->ItemClicked.Subscribe([this](const ResultItemData&) { legendController->Hide(); }));
}

// --- Reminders

void MainInterface::OpenNotification(const std::function<void(NotificationsPanel&)>& additionalAction) {
    CloseAllAndExecute<NotificationsPanel>(
        [this] {
            auto& panel = LoadPanel<NotificationsPanel>();
            // Given before Open, so the list has its source when it appears. The optional must
            // hold a value by now, and must not be filled anew while the panel uses this address.
            panel.SetNotificationProvider(&*notificationProvider_);
            panel.Open();
            return &panel;
        },
        additionalAction);
}

void MainInterface::OpenNotification() {
    CloseMenu();
    // The type is spelled out because a bare {} could also mean the overload that takes SkyParams.
    OpenNotification(std::function<void(NotificationsPanel&)>());
}

void MainInterface::OpenNotification(const SkyParams& param) {
    // Scrolls in a list that is already open, too.
    OpenNotification([param](NotificationsPanel& panel) { panel.ScrollToParams(param); });
}

void MainInterface::Bind(NotificationsPanel& panel) {
    subscriptions_.push_back(panel.NotificationSelected.Subscribe(
        [this](const NotificationRef& notification) { NotificationPanelOnNotificationSelected(notification); }));
    subscriptions_.push_back(
        panel.NotificationEdited.Subscribe([this](const NotificationRef& notification, const auto& completion) {
            NotificationPanelOnNotificationEdited(notification, completion);
        }));
    subscriptions_.push_back(
        panel.NotificationRemoved.Subscribe([this](const NotificationRef&, const auto& completion) {
            NotificationPanelOnNotificationRemoved(completion);
        }));
}

void MainInterface::OpenReminderView() {
    // The settings have a tab of their own for it, which leads back to them.
    auto* settings = panelManager->GetPanel<SettingsView>(false);
    if (settings && (settings->IsOpened() || settings->IsOpening())) {
        settings->OpenItem("SUBMENU_REMINDER", {.createDefaultBar = false});
        return;
    }
    CloseMenu();
    CloseAllAndExecute<ReminderView>([this] {
        // Has to be asked before the next line, which loads the view and would make the answer
        // always false. Init is for the first load only.
        const bool isNew = !panelManager->GetPanel<ReminderView>(false);
        auto* view = panelManager->GetPanel<ReminderView>(true);
        if (isNew) view->Init(states_);
        view->Open();
        return view;
    });
}

// --- The menu

void MainInterface::InitMenuController() {
    constexpr const char* kServerFolder = "Quenvar/v1/";
    // Made once and kept: InitMenu subscribes to its events and the pages are built from it, so a
    // second emplace would cut those links. Both InitMenu and OpenMenuPage come through here, in
    // either order.
    if (!menuController_) menuController_.emplace(states_);
    Help::PrepareFAQ(kServerFolder);
    DescriptionProvider::PrepareDescription(kServerFolder);
}

void MainInterface::InitMenu() {
    // The loaded view is the sign that all this has been done. Without the test, each opening of
    // the menu would add the subscriptions again, and one tap would act several times.
    if (panelManager->GetPanel<MenuView>(false)) return;
    InitMenuController();
    // The event is used only during the call, but the method pointer is copied into the
    // subscription, which outlives it.
    const auto lead = [this](Engine::Event<>& selected, auto open) {
        subscriptions_.push_back(selected.Subscribe([this, open] { (this->*open)(); }));
    };
    Menu::MenuController& menu = *menuController_;
    lead(menu.QuenvarViewSelected, &MainInterface::ShowSky);
    lead(menu.ReminderViewSelected, &MainInterface::OpenReminderView);
    // The cast picks the overload without parameters; the bare name would be ambiguous.
    lead(menu.NotificationsViewSelected, static_cast<void (MainInterface::*)()>(&MainInterface::OpenNotification));
    lead(menu.OurAppsSelected, &MainInterface::OpenOurApps);
    lead(menu.CalibrationViewSelected, &MainInterface::OpenCalibration);
    lead(menu.CalculatorViewSelected, static_cast<void (MainInterface::*)()>(&MainInterface::OpenCalculator));
    lead(menu.FeedbackSelected, &MainInterface::SendFeedback);
    lead(menu.ShareSelected, &MainInterface::Share);
    lead(menu.HelpSelected, &MainInterface::OpenHelp);
    lead(menu.SettingsViewSelected, &MainInterface::OpenSettings);
    subscriptions_.push_back(panelManager->OnPanelWillOpen.Subscribe(
        [this](Interface::Panel& panel) { menuController_->OnPanelWillOpen(panel); }));
    subscriptions_.push_back(panelManager->OnPanelDidClose.Subscribe(
        [this](Interface::Panel& panel) { menuController_->OnPanelDidClose(panel); }));
    auto& view = *panelManager->GetPanel<MenuView>(true);
    // Does nothing before the view is loaded, so it stands after GetPanel.
    FitMenu();
    view.Init(menu, Menu::MenuFile("menu.json"));
}

void MainInterface::FitMenu() {
    constexpr float kWidth = 220;
    if (auto* menu = panelManager->GetPanel<MenuView>(false)) {
        // The width is a share of the screen: at a scale of 2 on a screen 1100 pixels wide, 2 *
        // 220 / 1100 = 0.4. It has to be worked out again whenever the screen's width changes.
        menu->maxPanelWidth = PixelScale() * kWidth / static_cast<float>(Engine::Global<Engine::Screen>().Width());
    }
}

void MainInterface::OpenMenu() {
    InitMenu();
    panelManager->Open<MenuView>();
}

void MainInterface::CloseMenu() {
    if (auto* menu = panelManager->GetPanel<MenuView>(false)) menu->Close();
}

template <class T>
void MainInterface::OpenMenuPage(const char* description, const std::function<void(T&)>& addTabs) {
    CloseMenu();
    // The step may run later, so it keeps copies. Of description that is only the pointer: pass a
    // literal or something that lives as long.
    CloseAllAndExecute<T>([=, this] {
        const bool isNew = !panelManager->GetPanel<T>(false);
        T* page = panelManager->GetPanel<T>(true);
        if (isNew) {
            // A page can be opened before the menu ever was, so the controller is made sure of
            // here. Init and addTabs both use it, and the tabs are added once, after Init.
            InitMenuController();
            page->Init(*menuController_, Menu::MenuFile(description));
            if (addTabs) addTabs(*page);
        }
        page->Open();
        return page;
    });
}

void MainInterface::OpenHelp() {
    OpenMenuPage<HelpView>("help.json", [this](HelpView& help) {
        menuController_->AddFAQ(help);
        menuController_->AddDescription(help);
    });
}

void MainInterface::OpenOurApps() {
    OpenMenuPage<OurAppsView>("ourapps.json");
}

void MainInterface::OpenSettings() {
    OpenMenuPage<SettingsView>("settings.json",
                               [this](SettingsView& settings) { menuController_->AddReminderList(settings); });
}

void MainInterface::ShowSky() {
    // Closes the panels and the legend. Tables are not touched.
    panelManager->CloseAll();
    legendController->Hide();
}

void MainInterface::OpenCalibration() {
    CloseMenu();
    CloseAllAndExecute<CalibrationView>([this] {
        panelManager->Open<CalibrationView>();
        // Opened by the manager directly, as it needs no binding; it is fetched only to be
        // returned.
        return panelManager->GetPanel<CalibrationView>(true);
    });
}

void MainInterface::SendFeedback() {
    Sharing::Instance()->SendFeedback({});
}

void MainInterface::Share() {
    // Without a card in the scene nothing happens.
    if (auto* card = Engine::Global<Engine::Scene>().Find<ShareControl>()) card->Save();
}

// --- The back key

bool MainInterface::IsAnyAnimating() const {
    return panelManager->IsAnyAnimating() || alertManager->IsAnyAnimating() || legendController->IsAnimating();
}

// What still opens, or is about to, takes the key from all that lies below it.
void MainInterface::OnBackButtonPressed() {
    // An open alert holds the key even if it makes no use of it. isPanelComing_ covers the gap
    // between one panel's closing and the next one's opening: nothing is open then, and the press
    // would otherwise reach Quit below.
    if (!IsUppermost() || alertManager->OnBackButtonPressed() || alertManager->IsAlertOpened() || isPanelComing_)
        return;
    // An active menu comes before the panels, whether or not it does anything with the key.
    if (auto* menu = panelManager->GetPanel<MenuView>(false); menu && menu->Object().IsActive()) {
        return menu->OnBackButtonPressed();
    }
    // Who has opened the wrong page need not wait for it.
    for (const auto& panel : panelManager->Panels()) {
        if (panel->IsOpening()) return panel->OnBackButtonPressed();
    }
    // The first to take the key ends the search: panels, then tables, then the legend.
    if (panelManager->OnBackButtonPressed() || tableController->OnBackButtonPressed() ||
        legendController->OnBackButtonPressed()) {
        return;
    }
    // A second press, while the first one's panel still goes, does not mean the application.
    if (!IsAnyAnimating()) Engine::Global<ApplicationQuit>().Quit();
}

}  // namespace Tovu::Quenvar::UI
