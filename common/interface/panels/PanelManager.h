#pragma once

#include <algorithm>
#include <functional>
#include <string>
#include <typeindex>
#include <unordered_map>
#include <vector>

#include "common/interface/panels/Panel.h"
#include "engine/base/Event.h"
#include "engine/base/Ref.h"

namespace Tovu::Interface {

// The panels of an interface: each is made from the template of its class when it is needed first, and kept.
//
//   panels.RegisterPanel<SettingsView>("Menu/SettingsView");
//   panels.Open<SettingsView>();
//
// Throws std::invalid_argument for a class that is registered twice, and for one whose panel cannot be made.
class PanelManager : public Engine::Component {
public:
    static constexpr const char* kTemplates = "Templates/Interface/";

    Engine::Ref<Engine::SceneObject> panelsParent;

    // Of any panel.
    Engine::Event<Panel&> OnPanelLoaded;
    Engine::Event<Panel&> OnPanelWillOpen;
    Engine::Event<Panel&> OnPanelDidOpen;
    Engine::Event<Panel&> OnPanelWillClose;
    Engine::Event<Panel&> OnPanelDidClose;

    // By a path below kTemplates.
    template <class T>
    void RegisterPanel(const std::string& path) {
        Register(typeid(T), path);
    }
    // Null for one that is not there and shall not be loaded.
    template <class T>
    T* GetPanel(bool load) {
        return dynamic_cast<T*>(load ? &FindOrLoad(typeid(T)) : Find(typeid(T)));
    }
    template <class T>
    void Open() {
        FindOrLoad(typeid(T)).Open();
    }
    template <class T>
    void Close() {
        FindOrLoad(typeid(T)).Close();
    }
    template <class T>
    bool IsOpen() const {
        const Panel* panel = Find(typeid(T));
        return panel && panel->IsOpened();
    }

    template <class T>
    bool IsAnyOpenExceptOne() const {
        return Any([](const Panel& panel) { return panel.IsOpened() && typeid(panel) != typeid(T); });
    }
    template <class T>
    bool IsAnyOpeningExceptOne() const {
        return Any([](const Panel& panel) { return panel.IsOpening() && typeid(panel) != typeid(T); });
    }
    bool IsAnyOpened() const { return Any(&Panel::IsOpened); }
    bool IsAnyAnimating() const { return Any(&Panel::IsAnimating); }
    // Whether an opened panel puts the view below it out of reach.
    bool ShouldSkipTouch() const {
        return Any([](const Panel& panel) { return panel.IsOpened() && panel.ShouldSkipTouch(); });
    }

    // All that are loaded, the oldest first.
    std::vector<Engine::Ref<Panel>> Panels() const;
    void CloseAll();
    // Gives the back key to every opened panel; false when there is none.
    bool OnBackButtonPressed();
    // Gives side panels the width that suits the screen.
    void UpdatePanels();

    void OnCreate() override;
    void OnDestroy() override;

private:
    struct Loaded {
        std::type_index type;  // that it was asked for as
        Engine::Ref<Panel> panel;
    };

    void Register(const std::type_info& type, const std::string& path);
    Panel* Find(const std::type_info& type) const;
    Panel& FindOrLoad(const std::type_info& type);
    Panel& Load(const std::string& path) const;
    void Relay(Panel& panel);

    template <class Test>
    bool Any(const Test& test) const {
        return std::ranges::any_of(
            loaded_, [&](const Loaded& loaded) { return loaded.panel && std::invoke(test, *loaded.panel); });
    }

    std::unordered_map<std::type_index, std::string> paths_;
    std::vector<Loaded> loaded_;
    std::vector<Engine::Subscription> relays_;
    Engine::Subscription turned_;
};

}  // namespace Tovu::Interface
