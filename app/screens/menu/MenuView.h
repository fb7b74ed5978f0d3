#pragma once

#include "common/interface/buttons/Button.h"
#include "common/screens/menus/NewMenuView.h"

namespace Tovu::Quenvar {

// The side menu. It darkens what lies beside it; a tap there closes it.
//
//   panels.RegisterPanel<MenuView>(MenuView::Path);
//   auto& menu = *panels.GetPanel<MenuView>(true);
//   menu.maxPanelWidth = ...;
//   menu.Init(controller, UI::Menu::MenuFile("menu.json"));
class MenuView : public Interface::Menu::NewMenuView {
public:
    static constexpr const char* Path = "Menu/MenuView";  // for a PanelManager

    Engine::Ref<Interface::Button> menuButton;  // the template sets it

    std::string ClassName() const override { return "MenuView"; }
    void InitSize() override;
    void OnStart() override;

protected:
    void WillOpen() override;
    void WillClose() override;
    void UpdateAppearanceProgress(float progress) override;

private:
    void AddShadow();

    Engine::Ref<Interface::Control> shadowPanel_;
};

void BuildMenuView(Engine::SceneObject& object);
// What darkens the rest of the screen, with its "ShadowPanelButton".
void BuildShadowPanel(Engine::SceneObject& object);

}  // namespace Tovu::Quenvar
