#include "app/compass/controls/CalibrationView.h"
#include "app/core/providers/ServiceProvider.h"
#include "app/screens/intro/Intro.h"
#include "app/screens/main/MainInterface.h"
#include "app/screens/places/LocationPickPanel.h"
#include "app/screens/search/CalculatorPanel.h"
#include "common/foundation/startup/ApplicationQuit.h"
#include "engine/base/Global.h"

// The panels of the main screen, and the back key.
namespace Tovu::Quenvar::UI {

using Calculator::CalculatorPanel;
using Controls::ARButtonType;
using Services::CalculatorSource;

// --- The first start

void MainInterface::OpenIntro(const std::function<void(Intro&)>& additionalAction) {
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
    intro.ShowMainScreen = [this] {
        topBar->SetIsMenuButtonActive(true);
        fadeBackground->SetActive(false);
    };
}

void MainInterface::IntroShowLocationPanel() {
    OpenLocations([this](LocationPickPanel& picker) {
        picker.SetState(true);
        topBar->SetIsMenuButtonActive(false);
        didCloseExecutionAction_ = [this] { OpenIntro(); };
    });
}

// --- Places

void MainInterface::OpenLocations(const std::function<void(LocationPickPanel&)>& additionalAction) {
    CloseAllAndExecute<LocationPickPanel>(
        [this] {
            auto& picker = LoadPanel<LocationPickPanel>();
            picker.SetState(false);
            picker.Open();
            return &picker;
        },
        additionalAction);
}

void MainInterface::Bind(LocationPickPanel& picker) {
    subscriptions_.push_back(picker.ShowPermissionAlert.Subscribe(
        [this](const PanelCompletionHandler& completion) { ShowPermissionAlert(completion); }));
    subscriptions_.push_back(picker.ShowManualLocationAlert.Subscribe(
        [this](const PanelCompletionHandler& completion) { ShowManualLocationAlert(completion); }));
}

void MainInterface::TopBarOnManualLocationClicked(const PanelCompletionHandler& completion) {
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
    ServiceProvider::AnalyticsHelper()->CalculatorOpened(CalculatorSource::Menu);
    OpenCalculator(std::function<void(CalculatorPanel&)>());
}

void MainInterface::OpenCalculator(ARButtonType buttonType, float altitude, float azimuth) {
    ServiceProvider::AnalyticsHelper()->CalculatorOpened(CalculatorSource::AR);
    OpenCalculator([=](CalculatorPanel& search) { search.SetCalculatorData(buttonType, altitude, azimuth); });
}

void MainInterface::Bind(CalculatorPanel& /*search*/) {}

// --- Others

void MainInterface::OpenCalibration() {
    CloseAllAndExecute<CalibrationView>([this] {
        panelManager->Open<CalibrationView>();
        return panelManager->GetPanel<CalibrationView>(true);
    });
}

// --- The back key

bool MainInterface::IsAnyAnimating() const {
    return panelManager->IsAnyAnimating() || alertManager->IsAnyAnimating();
}

void MainInterface::OnBackButtonPressed() {
    if (!IsUppermost() || alertManager->OnBackButtonPressed() || panelManager->OnBackButtonPressed()) return;
    // A second press, while the first one's panel still goes, does not mean the application.
    if (!IsAnyAnimating()) Engine::Global<ApplicationQuit>().Quit();
}

}  // namespace Tovu::Quenvar::UI
