#pragma once

#include <string>
#include <vector>

#include "common/interface/panels/PanelAnimator.h"
#include "common/screens/menus/NewMenuView.h"

// The full pages that are made of menus. Who loads one gives it its description before it opens:
//
//   auto& help = *panels.GetPanel<HelpView>(true);
//   help.Init(menu, UI::Menu::MenuFile("help.json"));
//   menu.AddFAQ(help);
//   menu.AddDescription(help);
namespace Tovu::Quenvar {

// A menu in a page of its own.
class MenuPage : public Interface::Menu::NewMenuView {
public:
    // What the template sets.
    Engine::Ref<Interface::PanelAnimator> panelAnimator;
    Engine::Ref<Interface::NavigationBar> navigationBar;

protected:
    void UpdateAppearanceProgress(float progress) override;
};

// One with several tabs: the bar shows the title of each, and leads back from all but the first.
class TabbedMenuPage : public MenuPage {
public:
    void OnStart() override;
    void OnUpdate() override;

protected:
    struct Title {
        std::string tab;
        std::string key;
    };
    explicit TabbedMenuPage(std::vector<Title> titles) : titles_(std::move(titles)) {}

private:
    void ShowTitle(const std::string& tab);

    std::vector<Title> titles_;  // that of the first tab first
    std::string shownTab_;
};

class SettingsView : public TabbedMenuPage {
public:
    static constexpr const char* Path = "Menu/SettingsView";  // for a PanelManager
    SettingsView();
    std::string ClassName() const override { return "SettingsView"; }
};

class HelpView : public TabbedMenuPage {
public:
    static constexpr const char* Path = "Menu/HelpView";
    HelpView();
    std::string ClassName() const override { return "HelpView"; }
};

class OurAppsView : public MenuPage {
public:
    static constexpr const char* Path = "Menu/OurAppsView";
    std::string startItem = "MENU_OUR_APPS";

    std::string ClassName() const override { return "OurAppsView"; }
    void OnStart() override;
};

void BuildSettingsView(Engine::SceneObject& object);
void BuildHelpView(Engine::SceneObject& object);
void BuildOurAppsView(Engine::SceneObject& object);

}  // namespace Tovu::Quenvar
