/*
 * Builds a scene for listing, adding, renaming and removing reminders, with a column of buttons to
 * reach its screens. ReminderDesk owns the states and the provider and sits between the panels,
 * which ask for something, and the alerts, which bring the user's answer. Reminders received from
 * outside wait in a queue, which moves on whenever an alert closes. The builder sets the desk's
 * pointers to both managers, which OnStart and the buttons use unchecked.
 */
#include "gallery/app/RemindersScene.h"

#include <algorithm>
#include <deque>
#include <optional>

#include "app/core/providers/ServiceProvider.h"
#include "app/screens/reminders/AlertSetDateTime.h"
#include "app/screens/reminders/NotificationsPanel.h"
#include "app/screens/reminders/ReminderAlerts.h"
#include "app/screens/reminders/ReminderList.h"
#include "astronomy/mechanics/time/TimeUtils.h"
#include "common/foundation/startup/Dispatcher.h"
#include "common/interface/control/BaseInterface.h"
#include "common/interface/control/HardwareInputManager.h"
#include "common/interface/control/SafeZoneControl.h"
#include "common/interface/display/UIUtils.h"
#include "common/interface/panels/PanelManager.h"
#include "common/interface/templates/Bars.h"
#include "common/interface/templates/Buttons.h"
#include "common/interface/templates/Pictures.h"
#include "common/screens/alerts/AlertManager.h"
#include "common/screens/alerts/AlertTemplates.h"
#include "engine/base/Global.h"
#include "sky/catalog/places/TimeZoneMap.h"

namespace Tovu::Quenvar {
namespace {

using Engine::SceneObject;
using Interface::AddFilling;
using Interface::Anchor;
using Interface::Control;
using Interface::PanelManager;
using Interface::Alerts::Alert;
using Interface::Alerts::AlertManager;
using UI::Notifications::NotificationsPanel;

// Nearer things have lower values: panels at -1000, then the bars, then the alerts.
constexpr float kBarsDepth = -2000;
constexpr float kAlertsDepth = -3000;  // before everything else

constexpr const char* kExamples[] = {"Full Moon over the islands", "Moonrise at the harbour", "Moon beside the chapel",
                                     "Long lens, lighthouse"};

// Does for these screens what the main screen does.
struct ReminderDesk : Engine::Component {
    PanelManager* panels = nullptr;
    AlertManager* alerts = nullptr;
    States states;
    // Created in OnStart, where its callback is made. It is declared after states, which it is
    // given, and so is destroyed before them.
    std::optional<NotificationProvider> reminders;
    std::deque<NotificationRef> tapped;  // on the phone, and not shown yet
    Engine::Subscription backPressed, received, answered;

    void OnStart() override {
        Dispatcher::Instance();
        // Queues first and shows second, so that a reminder arriving while another alert is open
        // is kept. The same function serves the provider's start and its later events.
        const auto receive = [this](const NotificationRef& reminder, bool) {
            tapped.push_back(reminder);
            ShowTapped();
        };
        reminders.emplace(states, receive);
        received = reminders->EventNotificationReceived.Subscribe(receive);
        // Each closed alert gives the next waiting reminder its turn.
        answered = alerts->OnAlertDidClose.Subscribe([this](Interface::Panel&) { ShowTapped(); });
        // Examples go only into an empty list, so they never mix with reminders that are already
        // there.
        if (reminders->Notifications().empty()) AddExamples();
        panels->RegisterPanel<NotificationsPanel>(NotificationsPanel::Path);
        panels->RegisterPanel<ReminderView>(ReminderView::Path);
        panels->GetPanel<ReminderView>(true)->Init(states);
        auto& list = *panels->GetPanel<NotificationsPanel>(true);
        // The panel gets a pointer into the optional, so the provider must not be replaced while
        // the panel uses it.
        list.SetNotificationProvider(&*reminders);
        list.NotificationSelected.Add([this](const NotificationRef& reminder) { ShowReceived(reminder); });
        list.NotificationEdited.Add(
            [this](const NotificationRef& reminder, const auto& completion) { Rename(reminder, completion); });
        list.NotificationRemoved.Add([this](const NotificationRef&, const auto& completion) {
            // The completion is copied, as the answer comes after this handler has returned. It is
            // told false for any answer but OK, so the panel also learns of a refusal.
            alerts->ShowCustomAlert("RemoveNotification", UI::AlertDeleteNotification::Path,
                                    [completion](const std::string& answer) { completion(answer == Alert::kOk); });
        });
        backPressed = Engine::Global<Interface::HardwareInputManager>().BackPressed.Subscribe([this] {
            if (!alerts->OnBackButtonPressed()) panels->OnBackButtonPressed();
        });
        list.Open();
    }

    // The next full Moons, as they rise.
    void AddExamples() {
        LocationService::Location place(32.65, -16.9167, 0);
        place.Name = "Funchal";
        const SkyParams now(ServiceProvider::TimeProvider()->NowJd(), place, Sky::TimeZoneOf(place));
        const auto& moon = ServiceProvider::SkyDataProvider()->MoonDataCalculator();
        // Four examples give a span of 120 days. Full Moons are about 29.5 days apart, four of
        // them about 118, so the span has room for one per name.
        auto events = moon.LongEventsData(now, 30.0 * std::size(kExamples));
        std::erase_if(events, [](const EventData& event) { return event.Type != SkyEventType::FullMoon; });
        // Stops at the shorter of the two lists, so neither is read past its end.
        for (std::size_t i = 0; i < std::min(events.size(), std::size(kExamples)); ++i) {
            // Goes from the moment of the full Moon back to the start of that day in the place's
            // time zone, then asks for the moonrise of that day. A full Moon at 15:00 is thus
            // looked up from 0:00 of the same date. Place and zone are carried over from now.
            const SkyParams day(TimeUtils::StartOfDay(events[i].Jd(), now.TimeZone), now);
            const SkyParams rise(moon.RiseSet(day).Rise, now);
            reminders->AddNotification(kExamples[i], rise, NotificationProvider::CreateData(rise));
        }
    }

    // Opens the alert of type T by its path. The result is null when no alert comes back or it is
    // of another type, so callers test it before filling it in.
    template <class T>
    T* Show(const char* type, AlertManager::OnAlert onAlert) {
        return dynamic_cast<T*>(alerts->ShowCustomAlert(type, T::Path, std::move(onAlert)));
    }

    // Tells whether the alert was shown, which ShowTapped needs to know before it drops the
    // reminder from the queue.
    bool ShowReceived(const NotificationRef& reminder) {
        auto* alert = Show<UI::AlertNotification>("Notification", {});
        if (alert) alert->SetNotification(reminder);
        return alert != nullptr;
    }
    // When another question is open, it follows.
    void ShowTapped() {
        // Shows one reminder at a time and removes it only after success; otherwise it stays at
        // the front for the next call.
        if (!tapped.empty() && ShowReceived(tapped.front())) tapped.pop_front();
    }

    void Rename(const NotificationRef& reminder, const UI::Notifications::EditCompletion& completion) {
        // The callback needs the alert, but the alert is known only after Show has been given the
        // callback. Both therefore share this holder, which is empty at first and filled when Show
        // returns.
        const auto alert = std::make_shared<Engine::Ref<UI::AlertEditField>>();
        *alert = Show<UI::AlertEditField>("EditField", [alert, completion](const std::string& answer) {
            // Unlike a removal, a cancelled renaming does not call the completion at all.
            if (answer == Alert::kOk) completion((*alert)->EditText());
        });
        if (*alert) (*alert)->SetEditText(reminder->Name());
    }

    void AddReminder() {
        SkyParams param = ServiceProvider::SkyDataProvider()->CurrentParam();
        // Proposes the time one day after the one the sky currently shows, at the same place.
        param.Jd += 1;
        // The reminder is only created here. It joins the provider's list after OK, with its name
        // already set; on any other answer it is dropped.
        const auto reminder = reminders->CreateNotification(param);
        const auto alert = std::make_shared<Engine::Ref<UI::AlertEditNotification>>();
        *alert = Show<UI::AlertEditNotification>("EditNotification", [=, this](const std::string& answer) {
            if (answer != Alert::kOk) return;
            reminder->SetName((*alert)->NotificationName());
            reminders->AddNotification(reminder);
        });
        if (*alert) (*alert)->SetNotification(reminder);
    }

    void AskForDate() {
        const auto alert = std::make_shared<Engine::Ref<UI::AlertSetDateTime>>();
        *alert = Show<UI::AlertSetDateTime>("DateTime", [alert](const std::string& answer) {
            // Sets the time for the whole scene through the time provider, and only after OK.
            if (answer == Alert::kOk) ServiceProvider::TimeProvider()->SetJd((*alert)->JDTimePick().Jd);
        });
        if (!*alert) return;
        (*alert)->SetDrumModeChanger(true);
        (*alert)->SetMode(UI::AlertSetDateTime::DrumMode::DateAndTime);
        (*alert)->SetJDTimePick(ServiceProvider::SkyDataProvider()->CurrentParam());
    }
};

void AddButtons(SceneObject& interface, ReminderDesk& desk) {
    SceneObject& safe = interface.AddChild("Buttons");
    safe.Add<Interface::SafeZoneControl>().anchor = {Anchor::BothSides, Anchor::BothSides};
    // The actions hold the desk by reference and read its panels when clicked. This matters
    // because the builder calls AddButtons before it has set them.
    const std::pair<const char*, std::function<void()>> kButtons[] = {
        {"Reminders", [&desk] { desk.panels->Open<NotificationsPanel>(); }},
        {"Before", [&desk] { desk.panels->Open<ReminderView>(); }},
        {"New", [&desk] { desk.AddReminder(); }},
        {"Date", [&desk] { desk.AskForDate(); }},
    };
    // Distances from the far edge: the four buttons get 16, 76, 136 and 196, in the order of the
    // list.
    float y = 16;
    for (const auto& [name, action] : kButtons) {
        auto& button =
            *safe.Instantiate(Interface::MakeButton({.text = name, .width = 240}), name).Get<Interface::Button>();
        button.anchor[1] = Anchor::MaxSide;
        button.borderMax.y = y;
        // Copies the action into the handler, since the list of buttons ends with this function.
        button.OnButtonClick.Add([action = action](Interface::Button&) { action(); });
        y += 60;
    }
}

}  // namespace

void BuildRemindersScene(SceneObject& root) {
    root.Add<ServiceProvider>();
    SceneObject& interface = root.AddChild("Interface");
    interface.Add<Interface::BaseInterface>();
    interface.Instantiate(Interface::MakeBox({.radius = 0, .colorTag = "ScreenBackground"}), "Ground");
    auto& desk = interface.Add<ReminderDesk>();
    AddButtons(interface, desk);
    SceneObject& panels = AddFilling(interface, "Panels", -1000).Object();
    desk.panels = &panels.Add<PanelManager>();
    desk.panels->panelsParent = &panels;
    interface.Instantiate(Interface::MakeNavigationContainer(), "Bars").SetLocalPosition({0, 0, kBarsDepth});
    SceneObject& alerts = AddFilling(interface, "Alerts", kAlertsDepth).Object();
    // The manager gets a child object of its own, while the alerts it opens are placed under the
    // filling area above it.
    const auto build = [&](SceneObject& object) {
        desk.alerts = &object.Add<AlertManager>();
        desk.alerts->okTemplate = Interface::Alerts::MakeOkAlert();
        desk.alerts->okCancelTemplate = Interface::Alerts::MakeOkCancelAlert();
        desk.alerts->parentTransform = &alerts;
    };
    alerts.Instantiate(build, "Manager");
    // Comes last, so that it reaches everything built above.
    Interface::UIUtils::ChangeStyleRecursively(root);
}

}  // namespace Tovu::Quenvar
