#pragma once

#include <optional>

#include "app/screens/places/LocationInfo.h"
#include "app/screens/places/LocationList.h"
#include "app/screens/places/PanelForeground.h"
#include "common/interface/panels/NavigationBar.h"
#include "common/interface/panels/PanelAnimator.h"
#include "engine/scene/Routine.h"

namespace Tovu::Quenvar::UI {

// Where one chooses the place of the observer: where the device is, a city, or coordinates.
//
//   panel.SetState(false);
//   panels.Open<LocationPickPanel>();
//
// What it cannot do itself it asks of the main screen, through its two events.
class LocationPickPanel : public PanelForeground {
public:
    static constexpr const char* Path = "Locations/LocationPickPanel";  // for a PanelManager

    // What its template sets; see BuildLocationPickPanel.
    Engine::Ref<Interface::PanelAnimator> animator;
    Engine::Ref<Interface::NavigationBar> navigationBar;
    Engine::Template doneButtonTemplate;
    Engine::Template closeButtonTemplate;
    Engine::Ref<Interface::Control> current;  // the present place and the buttons
    Engine::Ref<LocationInfo> locationInfo;
    Engine::Ref<Interface::Button> setCurrentLocation;
    Engine::Ref<Interface::Button> setManualLocation;
    Engine::Ref<Interface::Control> waitWheel;  // while the device looks for its position
    Engine::Ref<Interface::Control> searchField;
    Engine::Ref<Interface::EditText> searchEdit;
    Engine::Ref<LocationList> locationList;
    Engine::Ref<Interface::Control> emptyText;  // in place of rows

    Engine::Event<const PanelCompletionHandler&> ShowPermissionAlert;
    Engine::Event<const PanelCompletionHandler&> ShowManualLocationAlert;

    // Shows the present place. Its bar has a button to be done, in the intro at once and otherwise after a choice.
    void SetState(bool intro);

    std::string ClassName() const override { return "LocationPickPanel"; }
    void OnUpdate() override;
    void OnLayout() override;

protected:
    void WillOpen() override;
    void DidOpen() override;
    void WillClose() override;
    void DidClose() override;
    void UpdateAppearanceProgress(float progress) override;
    void IsForegroundChange(bool newValue) override;

private:
    using Location = LocationService::Location;

    void Init();
    void ShowDone(bool isDone);
    void ChooseCurrentLocation();
    Engine::Routine SetLocationAfterFrame(Location location);
    void ChooseCustomLocation(const Location& location);
    void OnLocationUpdated(const Location& location);
    void SetSearching(bool searching);
    bool IsWide() const;

    bool isInitialised_ = false;
    std::optional<bool> isDone_;
    bool waitsForPosition_ = false;
    // While one types, the list takes the room of the present place: a keyboard covers half of the screen.
    MathLib::AnimatedFloat searching_;
    Engine::Subscription placeChanged_;
    Engine::Subscription positionUpdated_;
};

void BuildLocationPickPanel(Engine::SceneObject& object);

}  // namespace Tovu::Quenvar::UI
