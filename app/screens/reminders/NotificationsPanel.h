#pragma once

#include <functional>
#include <optional>
#include <string>

#include "app/screens/reminders/NotificationProvider.h"
#include "app/screens/search/ResultItemTable.h"
#include "common/interface/lists/ListControl.h"
#include "common/interface/lists/ListItem.h"
#include "common/interface/panels/NavigationBar.h"
#include "common/interface/panels/Panel.h"
#include "common/interface/panels/PanelAnimator.h"

// The page of all reminders.
namespace Tovu::Quenvar::UI::Notifications {

// The answers to what a row asks for: the new name, and whether the reminder shall go. They may come at any time.
using EditCompletion = std::function<void(const std::string& name)>;
using RemoveCompletion = std::function<void(bool success)>;

// A card with a reminder and the sky of its moment.
class NotificationCell : public Interface::ListItem {
public:
    Engine::Ref<Interface::SpriteText> title;
    Engine::Ref<Interface::SpriteText> time;
    Engine::Ref<Interface::SpriteText> location;
    Engine::Ref<Calculator::ResultItemTable> dataTable;
    Engine::Ref<Interface::Button> editButton;
    Engine::Ref<Interface::Button> removeButton;

    void SetNotification(const Notification& notification);

    // No wider than is good to read.
    void Layout(const Control* parent) override;
};

class NotificationsList : public Interface::ListControl {
public:
    Engine::Template itemCellTemplate;
    float itemSpace = 0;

    Engine::Event<const NotificationRef&> NotificationSelected;
    Engine::Event<const NotificationRef&, const EditCompletion&> NotificationEdited;
    Engine::Event<const NotificationRef&, const RemoveCompletion&> NotificationRemoved;

    // It must outlive the list, or be taken away with null.
    Quenvar::NotificationProvider* NotificationProvider() const { return provider_; }
    void SetNotificationProvider(Quenvar::NotificationProvider* provider);
    // With the next layout: to the reminder of that moment, or the first one behind it.
    void ScrollToParams(const SkyParams& param) { scrollToParams_ = param; }

    void OnLayout() override;

protected:
    int ItemCount(int section) const override;
    float GetItemSpace(int /*section*/, int /*index*/) const override { return itemSpace; }
    Interface::Control* CreateItem(int section, int index) override;
    void OnItemClick(int section, int index) override;

private:
    std::optional<int> IndexOf(const NotificationCell& cell) const;
    void Edit(const NotificationCell& cell);
    void Remove(const NotificationCell& cell);
    void Scroll(const SkyParams& param);

    Quenvar::NotificationProvider* provider_ = nullptr;
    std::optional<SkyParams> scrollToParams_;
};

// Whoever shows it answers what its events ask for.
//
//   panel.SetNotificationProvider(&reminders);
//   panel.ScrollToParams(shown);  // optional; before or after it opens
//   panel.Open();
class NotificationsPanel : public Interface::Panel {
public:
    static constexpr const char* Path = "Notifications/NotificationsPanel";  // for a PanelManager

    Engine::Event<const NotificationRef&> NotificationSelected;
    Engine::Event<const NotificationRef&, const EditCompletion&> NotificationEdited;
    Engine::Event<const NotificationRef&, const RemoveCompletion&> NotificationRemoved;

    // --- Of its template

    Engine::Ref<Interface::NavigationBar> navigation;
    Engine::Ref<NotificationsList> list;
    Engine::Ref<Interface::SpriteText> emptyText;
    Engine::Ref<Interface::PanelAnimator> animator;

    Quenvar::NotificationProvider* NotificationProvider() const { return list->NotificationProvider(); }
    void SetNotificationProvider(Quenvar::NotificationProvider* provider) { list->SetNotificationProvider(provider); }
    void ScrollToParams(const SkyParams& param);

    std::string ClassName() const override { return "NotificationsPanel"; }
    void OnCreate() override;
    void OnPause(bool paused) override;
    void OnLayout() override;

protected:
    void WillOpen() override;
    void UpdateAppearanceProgress(float progress) override;

private:
    void ForgetPast();

    std::optional<SkyParams> scrollToParams_;  // until it opens
};

void BuildNotificationsPanel(Engine::SceneObject& object);

}  // namespace Tovu::Quenvar::UI::Notifications
