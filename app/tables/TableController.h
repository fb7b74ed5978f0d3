#pragma once

#include "app/tables/TableWithBar.h"

namespace Tovu::Quenvar::UI::Tables {

// Shows the table of a layer between the bars of the main screen:
//
//   auto& tables = *screen.Instantiate(BuildTables, "Tables").Get<TableController>();
//   tables.topBar = &topBar;
//   tables.bottomBar = &timeMachine;
//   tables.ShowTable(TableKind::Sun_DayInfo);
//   tables.SetShowProgress(1);
//
// Whoever opens it also moves it in and out, from 0 to 1.
class TableController : public Engine::Component {
public:
    Engine::Ref<TableWithBar> tableContainer;
    Engine::Ref<Interface::Control> topBar;
    Engine::Ref<Interface::Control> bottomBar;

    // The way back was tapped.
    Engine::Event<> CloseRequested;

    void ShowTable(TableKind kind);

    float ShowProgress() const { return showProgress_; }
    void SetShowProgress(float progress);

    // Whether the key was meant for the table.
    bool OnBackButtonPressed();

    void OnCreate() override;
    void OnUpdate() override;

private:
    void StayBetweenBars();

    BaseTableProvider tableProvider_;
    float showProgress_ = 0;
    Engine::Subscription dayChanged_;
    Engine::Subscription placeChanged_;
};

// As large as its parent, which holds the two bars.
void BuildTables(Engine::SceneObject& object);

}  // namespace Tovu::Quenvar::UI::Tables
