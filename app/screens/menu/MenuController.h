#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "app/core/providers/States.h"
#include "app/screens/menu/RowTemplates.h"
#include "common/interface/panels/Panel.h"
#include "common/screens/menus/MenuDescription.h"

namespace Tovu::Quenvar {
class HelpView;
class ReminderList;
class SettingsView;
}  // namespace Tovu::Quenvar

namespace Tovu::Quenvar::UI::Menu {

// The application's side of its menus: what their rows show, change and lead to.
//
//   MenuController menu(states);
//   menu.HelpSelected.Add([] { ... });
//   view.Init(menu, MenuFile("menu.json"));
//
// It also knows which row of the side menu stands for what is open. Whoever has the panels tells it of them.
class MenuController : public Interface::Menu::IMenuController {
public:
    // From now on all menus can have the application's own rows.
    explicit MenuController(States& states);

    Engine::Event<> QuenvarViewSelected;  // back to the sky
    Engine::Event<> NotificationsViewSelected;
    Engine::Event<> CalculatorViewSelected;
    Engine::Event<> CalibrationViewSelected;
    Engine::Event<> SettingsViewSelected;
    Engine::Event<> ReminderViewSelected;
    Engine::Event<> ShareSelected;
    Engine::Event<> FeedbackSelected;
    Engine::Event<> OurAppsSelected;
    Engine::Event<> HelpSelected;

    // --- What rows ask for. Names that nobody knows throw std::invalid_argument.

    Interface::Menu::MenuValue Value(const std::string& name) const override;
    void SetValue(const std::string& name, const Interface::Menu::MenuValue& value) override;
    void PerformAction(const std::string& name, const std::string& parameter) override;
    bool PerformResultAction(const std::string& name, const std::string& parameter) override;
    bool IsItemVisible(const std::string& name) const override;
    Interface::SeparatorState ItemSeparatorState(Interface::Menu::SeparatorPosition position,
                                                 const Interface::Menu::SeparatorArgs& args) const override;
    void PlayClick() override {}
    float DefaultItemHeight() const override { return 48; }
    float DefaultSectionHeaderHeight() const override { return kSectionHeader; }
    std::string GetMenuSectionHeaderPath() const override { return "Header"; }

    // --- What the application adds to a page, once it has its description

    void AddReminderList(SettingsView& settingsView);
    void AddFAQ(HelpView& helpView);
    void AddDescription(HelpView& helpView);

    // --- The row that is lit

    // The text of a row of the side menu, as a key.
    const std::string& CurrentView() const { return currentView_; }
    void SetCurrentView(std::string row) { currentView_ = std::move(row); }
    void OnPanelWillOpen(const Interface::Panel& panel);
    void OnPanelDidClose(const Interface::Panel& panel);

private:
    struct MenuParameter {
        std::function<Interface::Menu::MenuValue()> getter;
        std::function<void(const Interface::Menu::MenuValue&)> setter;  // none for what can only be read
    };

    void InitParameters();
    void InitActions();
    void AddTab(HelpView& helpView, const std::string& action, const std::string& tab);
    void AddFlag(const std::string& name, bool States::*flag);
    const MenuParameter& Parameter(const std::string& name) const;

    States& states_;
    Engine::Ref<ReminderList> reminderList_;
    std::map<std::string, MenuParameter> parameters_;
    std::map<std::string, std::function<void(const std::string& parameter)>> menuActions_;
    std::vector<std::string> highlightedMenuViewItems_;  // the last one is lit
    std::string currentView_;
};

// The path of one of the descriptions that ship.
std::string MenuFile(const std::string& name);

}  // namespace Tovu::Quenvar::UI::Menu
