/*
 * Ties a table to the main screen. ShowTable picks the rows, SetShowProgress moves the table in
 * and out, and changes of day or place are passed on while the progress is above 0. The way back
 * merely raises CloseRequested; whoever opened the table has to answer by lowering the progress.
 */
#include "app/tables/TableController.h"

#include "app/core/providers/ServiceProvider.h"
#include "common/interface/control/MouseManager.h"
#include "engine/base/Global.h"

namespace Tovu::Quenvar::UI::Tables {

void TableController::OnCreate() {
    tableContainer->SetProvider(tableProvider_);
    tableContainer->bar->backButton->OnButtonClick.Add([this](Interface::Button&) { CloseRequested(); });
    SetShowProgress(0);
    // Out of sight it is of no day: it is filled anew when it opens.
    dayChanged_ = ServiceProvider::TimeProvider()->DayChanged.Subscribe([this](double startOfDay) {
        if (showProgress_ > 0) tableProvider_.ApplyTime(startOfDay);
    });
    placeChanged_ = ServiceProvider::LocationProvider()->CurrentLocationChanged.Subscribe([this](const auto&) {
        if (showProgress_ > 0) tableProvider_.ApplyLocation();
    });
}

// The bars change their heights when the screen is turned.
void TableController::OnUpdate() {
    if (showProgress_ > 0) StayBetweenBars();
}

void TableController::StayBetweenBars() {
    // OnCreate already comes through here by way of SetShowProgress, before the owner has had a
    // chance to set the bars.
    if (!topBar || !bottomBar) return;
    tableContainer->UpdateBorders(topBar->designSize.y + topBar->borderMax.y,
                                  bottomBar->designSize.y + bottomBar->borderMin.y);
}

void TableController::ShowTable(TableKind kind) {
    ServiceProvider::AnalyticsHelper()->TableOpened(std::string(Quenvar::Name(kind)));
    tableProvider_.Configure(kind);
}

void TableController::SetShowProgress(float progress) {
    showProgress_ = progress;
    StayBetweenBars();
    tableContainer->SetXProgress(progress);
}

bool TableController::OnBackButtonPressed() {
    if (showProgress_ <= 0) return false;
    // While the mouse manager is not active the key asks for nothing, yet it still counts as used
    // by the table.
    if (Engine::Global<Interface::MouseManager>().Active()) CloseRequested();
    return true;
}

}  // namespace Tovu::Quenvar::UI::Tables
