#pragma once

#include <optional>

#include "app/screens/reminders/NotificationsPanel.h"

namespace Tovu::Quenvar {

// Adds a reminder somewhere in the next hundred days and opens the page of reminders in their middle. Each that is
// edited gets the same new name.
class NotificationsTest : public Engine::Component {
public:
    Engine::Ref<UI::Notifications::NotificationsPanel> panel;

    void OnStart() override;

private:
    States states_;
    std::optional<NotificationProvider> provider_;
    Engine::Subscription back_;
};

void BuildNotificationsTestScene(Engine::SceneObject& root);

}  // namespace Tovu::Quenvar
