/*
 * Loads panels by class on first request, keeps them in a list and passes their events on as its
 * own. A class must be registered with its template path before anything asks for its panel to be
 * loaded. Opening and closing also go to the analytics. When the device turns, the panels that are
 * not closed get a new size.
 */
#include "common/interface/panels/PanelManager.h"

#include <stdexcept>

#include "common/foundation/basics/ClassName.h"
#include "common/foundation/device/Orientation.h"
#include "common/foundation/metrics/Analytics.h"
#include "common/interface/display/UIUtils.h"
#include "engine/scene/Scene.h"

namespace Tovu::Interface {

using Metrics::Analytics;

void PanelManager::OnCreate() {
    if (Orientation* orientation = Orientation::Instance()) {
        turned_ = orientation->OrientationChanged.Subscribe([this] { UpdatePanels(); });
    }
}

void PanelManager::OnDestroy() {
    turned_.Cancel();
    relays_.clear();
    loaded_.clear();
}

void PanelManager::Register(const std::type_info& type, const std::string& path) {
    // A second registration throws and leaves the first path in place.
    if (!paths_.emplace(type, path).second) throw std::invalid_argument("Panel is registered twice: " + path);
}

Panel* PanelManager::Find(const std::type_info& type) const {
    // Entries whose panel has been destroyed are passed over, so the next request loads a new one.
    const auto found =
        std::ranges::find_if(loaded_, [&](const Loaded& loaded) { return loaded.type == type && loaded.panel; });
    return found == loaded_.end() ? nullptr : found->panel.Get();
}

Panel& PanelManager::FindOrLoad(const std::type_info& type) {
    if (Panel* panel = Find(type)) return *panel;
    const auto path = paths_.find(type);
    if (path == paths_.end()) throw std::invalid_argument("Panel is not registered: " + Tovu::ClassName(type));
    Panel& panel = Load(path->second);
    // The entry comes before the event, so a listener that asks for the same class finds this
    // panel instead of loading a second.
    loaded_.push_back({type, &panel});
    OnPanelLoaded(panel);
    Relay(panel);
    return panel;
}

Panel& PanelManager::Load(const std::string& path) const {
    auto* object = Engine::Global<Engine::Templates>().Instantiate(kTemplates + path, *panelsParent);
    Panel* panel = object ? object->Get<Panel>() : nullptr;
    if (!panel) {
        // An object without a Panel would otherwise stay behind under panelsParent.
        if (object) object->Destroy();
        throw std::invalid_argument("There is no panel at " + path);
    }
    UIUtils::ChangeStyleRecursively(*object);
    // A new panel is inactive until WillOpen activates it.
    object->SetActive(false);
    return *panel;
}

void PanelManager::Relay(Panel& panel) {
    relays_.push_back(panel.OnWillOpen.Subscribe([this](Panel& opening) {
        // The event is logged before the listeners run, the screen after them.
        Analytics::LogEvent("Screen", "Open", opening.ClassName());
        OnPanelWillOpen(opening);
        Analytics::LogScreen(opening.ClassName());
    }));
    relays_.push_back(panel.OnDidOpen.Subscribe([this](Panel& opened) { OnPanelDidOpen(opened); }));
    relays_.push_back(panel.OnWillClose.Subscribe([this](Panel& closing) {
        Analytics::LogEvent("Screen", "Close", closing.ClassName());
        OnPanelWillClose(closing);
    }));
    relays_.push_back(panel.OnDidClose.Subscribe([this](Panel& closed) { OnPanelDidClose(closed); }));
}

std::vector<Engine::Ref<Panel>> PanelManager::Panels() const {
    std::vector<Engine::Ref<Panel>> panels;
    for (const Loaded& loaded : loaded_) {
        if (loaded.panel) panels.push_back(loaded.panel);
    }
    return panels;
}

// Closing a panel may load, open and destroy others.

void PanelManager::CloseAll() {
    // Panels returns a copy, so a panel loaded meanwhile cannot disturb the loop, and each
    // reference is tested again at its turn.
    for (const auto& panel : Panels()) {
        if (panel) panel->Close();
    }
}

bool PanelManager::OnBackButtonPressed() {
    bool isTaken = false;
    for (const auto& panel : Panels()) {
        // The state is read at each panel's turn: one that an earlier handler has begun to close
        // gets no key.
        if (!panel || !panel->IsOpened()) continue;
        panel->OnBackButtonPressed();
        isTaken = true;
    }
    return isTaken;
}

void PanelManager::UpdatePanels() {
    for (const Loaded& loaded : loaded_) {
        // Closed panels can wait, since WillOpen calls InitSize.
        if (loaded.panel && !loaded.panel->IsClosed()) loaded.panel->InitSize();
    }
}

}  // namespace Tovu::Interface
