/*
 * Builds a scene with only the reminders panel and feeds it from a provider of its own. The
 * builder hands the panel to the component, whose OnStart fills the provider, connects it and
 * answers the panel's requests at once, without asking anyone. The panel must be set before
 * OnStart, which uses it unchecked.
 */
#include "gallery/app/NotificationsTest.h"

#include <random>

#include "app/core/providers/ServiceProvider.h"
#include "common/foundation/startup/Dispatcher.h"
#include "common/interface/control/BaseInterface.h"
#include "common/interface/templates/Bars.h"
#include "common/services/reminders/NotificationScript.h"
#include "gallery/interface/OnlyPanel.h"
#include "sky/catalog/places/TimeZoneMap.h"

namespace Tovu::Quenvar {
namespace {

// Counts days from now and takes the time zone from the place itself, not from the device.
SkyParams In(double days, const LocationService::Location& place) {
    return {ServiceProvider::TimeProvider()->NowJd() + days, place, Sky::TimeZoneOf(place)};
}

}  // namespace

void NotificationsTest::OnStart() {
    Dispatcher::Instance();
    NotificationScript::Instance()->RegisterForNotifications();
    provider_.emplace(states_, nullptr);
    const LocationService::Location places[] = {{32.65, -16.9167, 0}, {64.15, -21.95, 0}, {27.7, 85.32, 1400}};
    std::random_device random;
    // Whole days from 1 to 100, both included, so day 50 below lies in the middle.
    provider_->AddNotification(In(std::uniform_int_distribution(1, 100)(random), places[random() % std::size(places)]));
    panel->SetNotificationProvider(&*provider_);
    panel->NotificationEdited.Add(
        [](const NotificationRef&, const UI::Notifications::EditCompletion& completion) { completion("Test"); });
    // Grants each removal straight away; the completion carries the answer back to the panel.
    panel->NotificationRemoved.Add(
        [](const NotificationRef&, const UI::Notifications::RemoveCompletion& completion) { completion(true); });
    panel->ScrollToParams(In(50, places[0]));
    back_ = Interface::OpenOnlyPanelWithBackKey(*panel);
}

void BuildNotificationsTestScene(Engine::SceneObject& root) {
    root.Add<ServiceProvider>();
    Engine::SceneObject& interface = root.AddChild("Interface");
    interface.Add<Interface::BaseInterface>();
    Engine::SceneObject& panel = interface.Instantiate(UI::Notifications::BuildNotificationsPanel, "Reminders");
    interface.Instantiate(Interface::MakeNavigationContainer(), "Bars").SetLocalPosition({0, 0, -2000});
    interface.Add<NotificationsTest>().panel = panel.Get<UI::Notifications::NotificationsPanel>();
}

}  // namespace Tovu::Quenvar
