#pragma once

#include <string>

#include "app/screens/places/PanelForeground.h"
#include "common/interface/buttons/Button.h"
#include "common/interface/display/SpriteText.h"
#include "common/services/place/Location.h"

namespace Tovu::Quenvar::UI::Controls {

// Says for which place the sky is shown, and how far its clocks are from Greenwich. It opens nothing itself.
//
//   auto& bar = *area.Instantiate(BuildTopBar, "Top bar").Get<TopBar>();
//   token_ = bar.MenuClicked.Subscribe([this](const PanelCompletionHandler&) { OpenMenu(); });
//
// It is as wide as its parent and 56 points high; on a low screen it may be made lower.
class TopBar : public Interface::Control {
public:
    // What its template sets.
    Engine::Ref<Interface::Control> background;
    Engine::Ref<Interface::Button> menuButton;
    Engine::Ref<Interface::Button> currentLocationButton;  // the texts
    Engine::Ref<Interface::Button> customLocationButton;
    Engine::Ref<Interface::SpriteText> locationTitle;
    Engine::Ref<Interface::SpriteText> locationComment;

    Engine::Event<const PanelCompletionHandler&> ManualLocationClicked;
    Engine::Event<const PanelCompletionHandler&> MenuClicked;

    bool IsMenuButtonActive() const { return menuButton->Object().IsActive(); }
    void SetIsMenuButtonActive(bool value) { menuButton->SetActive(value); }

    void UpdateLocation(const LocationService::Location& location);
    std::string LocationTitle(const LocationService::Location& location) const;
    void FormatLocationComment(const LocationService::Location& location);
    // Summer time begins and ends in the middle of a night.
    void UpdateOffset();

    void OnCreate() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnLayout() override;

private:
    float textWidth_ = 0;  // that both lines need
    Engine::Subscription placeChanged_;
    Engine::Subscription timeChanged_;
};

void BuildTopBar(Engine::SceneObject& object);

}  // namespace Tovu::Quenvar::UI::Controls
