#pragma once

#include <string>

#include "app/core/providers/States.h"
#include "common/interface/lists/ListControl.h"
#include "common/interface/panels/Panel.h"
#include "common/interface/panels/PanelAnimator.h"

namespace Tovu::Quenvar {

// How long before its moment a reminder comes: one of five.
//
//   auto& list = object.Add<ReminderList>();
//   list.Init(states);
class ReminderList : public Interface::ListControl {
public:
    ReminderList();

    // They must outlive the list.
    void Init(States& states);
    std::string CurrentAlertText() const;

    void OnLayout() override;

protected:
    int ItemCount(int section) const override;
    float GetItemSpace(int section, int index) const override;
    Interface::Control* CreateItem(int section, int index) override;
    void OnItemClick(int section, int index) override;

private:
    int Chosen() const;

    States* states_ = nullptr;
};

// The same as a page.
class ReminderView : public Interface::Panel {
public:
    static constexpr const char* Path = "Menu/ReminderView";  // for a PanelManager

    Engine::Ref<Interface::PanelAnimator> panelAnimator;
    Engine::Ref<Interface::NavigationBar> navigationBar;
    Engine::Ref<ReminderList> reminderList;

    void Init(States& states) { reminderList->Init(states); }

    std::string ClassName() const override { return "ReminderView"; }
    void OnCreate() override;

protected:
    void WillOpen() override;
    void UpdateAppearanceProgress(float progress) override;
};

void BuildReminderView(Engine::SceneObject& object);

}  // namespace Tovu::Quenvar
