/*
 * Builds the side menu, its pages and two buttons over the sky, and connects them as a small
 * application would. MenuTest owns the menu's controller: a selected row raises an event there,
 * and that event opens a page, closes the panels or writes a name into the report. The buttons
 * stand outside the panels, one opening the menu directly and the other going through a named
 * action. The panel manager and the report have to exist before MenuTest, which is therefore built
 * last.
 */
#include "gallery/app/MenuScene.h"

#include <functional>
#include <optional>
#include <string>

#include "app/compass/layers/CompassManager.h"
#include "app/core/providers/ServiceProvider.h"
#include "app/screens/menu/MenuController.h"
#include "app/screens/menu/MenuPages.h"
#include "app/screens/menu/MenuView.h"
#include "common/foundation/device/Orientation.h"
#include "common/foundation/startup/Dispatcher.h"
#include "common/interface/control/BaseInterface.h"
#include "common/interface/control/HardwareInputManager.h"
#include "common/interface/control/SafeZoneControl.h"
#include "common/interface/panels/PanelManager.h"
#include "common/interface/templates/Bars.h"
#include "common/interface/templates/Buttons.h"
#include "common/interface/templates/Texts.h"
#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "engine/input/Input.h"

namespace Tovu::Quenvar {
namespace {

using Engine::SceneObject;
using Interface::AddFilling;
using Interface::Anchor;
using Interface::Control;
using UI::Menu::MenuController;
using UI::Menu::MenuFile;

// Joins the menu to its pages, as the main screen does.
class MenuTest : public Engine::Component {
public:
    // Both are assigned by the builder in BuildMenuScene. OnCreate uses panels at once, so it has
    // to run after that builder.
    Engine::Ref<Interface::PanelManager> panels;
    Engine::Ref<Interface::SpriteText> report;

    void OnCreate() override {
        Dispatcher::Instance();
        menu_.emplace(states_);
        panels->OnPanelWillOpen.Add([this](Interface::Panel& panel) { menu_->OnPanelWillOpen(panel); });
        panels->OnPanelDidClose.Add([this](Interface::Panel& panel) { menu_->OnPanelDidClose(panel); });
        panels->RegisterPanel<MenuView>(MenuView::Path);
        auto& side = *panels->GetPanel<MenuView>(true);
        // The limit is a share of the screen, so the 220 points are turned into pixels and divided
        // by its width: at a scale of 3 on a screen 1320 wide that is 660 / 1320, or half. A
        // turned screen has another width, so the same function is subscribed to the change of
        // orientation.
        const auto fit = [this, &side] {
            side.maxPanelWidth = PixelScale() * 220 / static_cast<float>(Engine::Global<Engine::Screen>().Width());
            side.InitSize();
        };
        fit();
        turned_ = Orientation::Instance()->OrientationChanged.Subscribe(fit);
        side.Init(*menu_, MenuFile("menu.json"));

        AddPage<HelpView>(menu_->HelpSelected, "help.json", [this](HelpView& help) {
            menu_->AddFAQ(help);
            menu_->AddDescription(help);
        });
        AddPage<OurAppsView>(menu_->OurAppsSelected, "ourapps.json");
        AddPage<SettingsView>(menu_->SettingsViewSelected, "settings.json",
                              [this](SettingsView& settings) { menu_->AddReminderList(settings); });
        menu_->QuenvarViewSelected.Add([this] { panels->CloseAll(); });
        // While the side menu is active it gets the key, otherwise the panel manager does. The
        // cast drops the manager's result, because both branches of the conditional need the same
        // type.
        back_ = Engine::Global<Interface::HardwareInputManager>().BackPressed.Subscribe([this, &side] {
            side.Object().IsActive() ? side.OnBackButtonPressed() : static_cast<void>(panels->OnBackButtonPressed());
        });
        Report(menu_->CalculatorViewSelected, "Position search");
        Report(menu_->NotificationsViewSelected, "Reminders");
        Report(menu_->ReminderViewSelected, "Lead time");
        Report(menu_->CalibrationViewSelected, "Calibration");
        Report(menu_->ShareSelected, "Share");
        Report(menu_->FeedbackSelected, "Feedback");
    }

    void Perform(const std::string& action) { menu_->PerformAction(action, ""); }
    void OpenMenu() { panels->Open<MenuView>(); }

private:
    float PixelScale() const { return Object().Get<Control>()->PixelScale(); }
    // Registers the page now but creates it only when its event first comes. Whether it exists has
    // to be asked before GetPanel(true), which would create it; so Init and prepare run once, and
    // later events just open the same page. The description is kept as a bare pointer, so it has
    // to be a literal or live as long as the event.
    template <class T>
    void AddPage(Engine::Event<>& event, const char* description, const std::function<void(T&)>& prepare = {}) {
        panels->RegisterPanel<T>(T::Path);
        event.Add([this, description, prepare] {
            panels->CloseAll();
            const bool isNew = !panels->GetPanel<T>(false);
            T& page = *panels->GetPanel<T>(true);
            if (isNew) {
                page.Init(*menu_, MenuFile(description));
                if (prepare) prepare(page);
            }
            page.Open();
        });
    }
    void Report(Engine::Event<>& event, const char* name) {
        event.Add([this, name] { report->SetText(name); });
    }

    // Declared before menu_, which is built on it, so that it is destroyed after it.
    States states_;
    std::optional<MenuController> menu_;
    Engine::Subscription back_, turned_;
};

}  // namespace

void BuildMenuScene(SceneObject& root) {
    root.Add<ServiceProvider>();
    auto& sphere = *root.Instantiate(BuildCompass, "Sky").Get<CompassController>();
    SceneObject& interface = root.AddChild("Interface");
    interface.Add<Interface::BaseInterface>();
    AddFilling<CompassManager>(interface, "Layers").controller = &sphere;

    SceneObject& area = AddFilling<Interface::SafeZoneControl>(interface, "Safe area").Object();
    // Margins are set on both the left and the right, so the same function serves a button at
    // either side.
    const auto addButton = [&](const char* name, const char* picture, Anchor side) -> Interface::Button& {
        auto& button =
            *area.Instantiate(Interface::MakeIconButton({.picture = picture}), name).Get<Interface::Button>();
        button.anchor = {side, Anchor::MaxSide};
        button.borderMin.x = button.borderMax.x = button.borderMax.y = 4;
        return button;
    };
    auto& open = addButton("OpenMenu", "menu", Anchor::MinSide);
    auto& settings = addButton("OpenSettings", "settings", Anchor::MaxSide);
    auto& report = *area.Instantiate(Interface::MakeLabel({}), "Report").Get<Interface::SpriteText>();

    SceneObject& screen = AddFilling(interface, "Panels", -3000).Object();
    screen.Instantiate(Interface::MakeNavigationContainer(), "Bars").SetLocalPosition({0, 0, -50});
    auto& panels = screen.Add<Interface::PanelManager>();
    panels.panelsParent = &screen;
    screen.Instantiate(
        [&](SceneObject& object) {
            // The control has to be on this object, as PixelScale() of MenuTest asks it for the
            // scale.
            object.Add<Control>();
            auto& test = object.Add<MenuTest>();
            test.panels = &panels;
            test.report = &report;
            open.OnButtonClick.Add([&test](Interface::Button&) { test.OpenMenu(); });
            settings.OnButtonClick.Add([&test](Interface::Button&) { test.Perform("OpenSettings"); });
        },
        "Test");
}

}  // namespace Tovu::Quenvar
