#pragma once

#include <functional>
#include <string>

#include "app/core/providers/States.h"
#include "app/screens/intro/IntroBlock.h"
#include "common/interface/buttons/Button.h"
#include "common/interface/panels/Panel.h"

namespace Tovu::Quenvar::UI {

// What a new user sees first, and everybody whose place is no longer known: it asks for the place. It may also offer
// notifications.
class Intro : public Interface::Panel {
public:
    // What its template sets.
    Engine::Ref<Interface::Button> setCurrentLocationButton;
    Engine::Ref<Interface::Button> setCustomLocationButton;
    Engine::Ref<Interface::Button> allowNotificationsButton;
    Engine::Ref<Interface::Button> skipNotificationsButton;
    Engine::Ref<Interface::Button> closeButton;
    Engine::Ref<IntroBlock> locationBlock;
    Engine::Ref<IntroBlock> notificationsBlock;

    // What it asks of the main screen, which may be asked to show itself more than once.
    using OpenPanelDelegate = std::function<void()>;
    OpenPanelDelegate ShowLocationPanel;
    OpenPanelDelegate ShowErrorAlert;
    OpenPanelDelegate ShowMainScreen;
    OpenPanelDelegate ShowPermissionAlert;

    Quenvar::States* States() const { return states_; }
    // They outlive the intro, and remember that it was seen.
    void SetStates(Quenvar::States* states) { states_ = states; }

    // Only asks for the place.
    virtual void SkipNotification();
    void OpenLocationPick() const;

    // Whether the present place was chosen, or is the device's and may still be read.
    static bool LocationIsSet();
    // Whether the device still looks for its position.
    bool IsWaitingForPosition() const;
    bool NotificationIsSet() const;

    std::string ClassName() const override { return "Intro"; }
    void OnBackButtonPressed() override;
    void OnCreate() override;
    void OnEnabled() override;
    void OnDisabled() override { subscriptions_.clear(); }
    void OnStart() override;
    void OnUpdate() override;
    void OnPause(bool paused) override;

protected:
    virtual void InitializeTexts();
    virtual void UpdateButtons();
    virtual void OnButtonPressed(Interface::Button& button);

private:
    void LocationError(const std::string& message);
    void UpdateNotificationsBlock();

    Quenvar::States* states_ = nullptr;
    bool isHere_ = false;  // the person asked for the device's position
    bool notificationSkipped_ = false;
    std::vector<Engine::Subscription> subscriptions_;
};

}  // namespace Tovu::Quenvar::UI
