/*
 * Shows the time machine with a button for each of a few places, so the time line can be seen
 * under different latitudes and time zones. A press sets the current location of the shared
 * provider and nothing else in this scene. A second builder makes the same scene and adds figures
 * and a band of colour to it.
 */
#include "gallery/app/TimeScene.h"

#include <utility>

#include "app/core/providers/ServiceProvider.h"
#include "app/timeline/TimeMachineTemplate.h"
#include "app/timeline/decorations/Backgrounds.h"
#include "common/interface/buttons/Button.h"
#include "common/interface/control/BaseInterface.h"
#include "common/interface/control/SafeZoneControl.h"
#include "common/interface/display/UIUtils.h"
#include "common/interface/look/Styles.h"
#include "common/interface/templates/Buttons.h"
#include "engine/base/Global.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"
#include "gallery/app/TimeLineTest.h"

namespace Tovu::Quenvar {
namespace {

using LocationService::Location;

struct Place {
    const char* name;
    double latitude;
    double longitude;
    const char* timeZone;
};
// The handlers of the buttons keep references to these entries, so the table must last beyond the
// builder; at namespace scope it does.
constexpr Place kPlaces[] = {{"Funchal", 32.65, -16.92, "Atlantic/Madeira"},
                             {"Berlin", 52.52, 13.4, "Europe/Berlin"},
                             {"Kathmandu", 27.7, 85.32, "Asia/Kathmandu"},
                             {"Longyearbyen", 78.22, 15.65, "Arctic/Longyearbyen"}};

// Gives the time zone along with the coordinates and marks the location as one set by the user.
// The altitude is taken as 0.
void GoTo(const Place& place) {
    ServiceProvider::LocationProvider()->SetCurrentLocation(
        {place.latitude, place.longitude, 0, place.timeZone, Location::Type::User});
}

}  // namespace

void BuildTimeScene(Engine::SceneObject& root) {
    using namespace Interface;
    root.Add<ServiceProvider>();
    root.Add<Engine::Camera>().SetBackground(Engine::Global<Styles>().ColorByKey("ScreenBackground"));
    root.Add<BaseInterface>();
    Engine::SceneObject& safe = root.AddChild("Safe area");
    auto& zone = safe.Add<SafeZoneControl>();
    zone.anchor = {Anchor::BothSides, Anchor::BothSides};
    zone.forcedLeftSafeZone = zone.forcedRightSafeZone = SafeZoneControl::ForcedState::ForcedDisabled;
    float y = 16;
    for (const Place& place : kPlaces) {
        Engine::SceneObject& object = safe.Instantiate(MakeButton({.text = place.name}), place.name);
        UIUtils::ChangeStyleRecursively(object);
        auto& button = *object.Get<Button>();
        button.anchor[1] = Anchor::MaxSide;
        // Uses the present y and moves it on by 56 for the next button, so the four stand at 16,
        // 72, 128 and 184.
        button.borderMax.y = std::exchange(y, y + 56);
        button.OnButtonClick.Add([&place](Button&) { GoTo(place); });
    }
    Engine::SceneObject& machine = safe.Instantiate(UI::BuildTimeMachine, "TimeMachine");
    // Done after the machine is complete, as each button was styled on its own in the loop.
    UIUtils::ChangeStyleRecursively(machine);
}

void BuildTimeFiguresScene(Engine::SceneObject& root) {
    BuildTimeScene(root);
    // The time line is looked up below the root, so the other scene has to be built first.
    root.Add<TimeLineTest>().timeLine = root.GetBelow<UI::TimeLine>();
    // What the gradients of the time line are drawn with, in colours that nobody mixes up.
    auto& bands = root.GetBelow<Interface::SafeZoneControl>()->Object().AddChild("Bands").Add<UI::DaySprite>();
    bands.designSize = {120, 24};
}

}  // namespace Tovu::Quenvar
