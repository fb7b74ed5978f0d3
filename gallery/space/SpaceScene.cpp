/*
 * Puts the scene together: a camera with its sky, the Space that steers it, and a window whose
 * gestures are handed on to that Space. The handlers and the switch hold the Space by reference,
 * so it has to live as long as the window does.
 */
#include "gallery/space/SpaceScene.h"

#include "app/core/providers/ServiceProvider.h"
#include "common/interface/control/BaseInterface.h"
#include "common/interface/display/UIUtils.h"
#include "gallery/guide/DevicePlace.h"
#include "gallery/space/SkySwitches.h"
#include "gallery/space/SkyWindow.h"
#include "gallery/space/SpaceLayers.h"
#include "gallery/space/SpaceNames.h"

namespace Tovu::Sky {

void BuildSpaceScene(Engine::SceneObject& root) {
    root.Add<Quenvar::ServiceProvider>();
    root.Add<Quenvar::DevicePlace>();
    Engine::Camera& camera = AddSky(root);
    auto& space = camera.Object().Parent()->Add<Space>();
    space.camera = &camera;

    root.Add<Interface::BaseInterface>();
    auto& window = root.AddChild("Window").Add<SkyWindow>();
    window.Drag = [&space](Engine::Vector2 way) { space.Drag(way); };
    window.Tap = [&space](Engine::Vector2 pos) { space.Touch(pos); };
    window.Approach = [&space](double factor) { space.Approach(factor); };
    auto& names = window.Object().AddChild("Names").Add<Interface::Control>();
    names.anchor = window.anchor;
    space.names = &names;
    auto& switches = SkySwitches::AddTo(window.Object());
    // The switch keeps no state of its own but asks the ground, so it stays right when a typed
    // line leads there or away.
    switches.Add({"hills", [&space] { return space.ground->IsStanding(); },
                  [&space](bool on) {
                      if (on) return space.Do({"stand"});
                      while (space.ground->IsStanding()) space.Return();  // also from a date that was chosen there
                  }});
    space.switches = &switches;
    AddNames(space);
    AddLayerNames(space);
    // Comes last, so that the names and switches added above are reached too.
    Interface::UIUtils::ChangeStyleRecursively(window.Object());
}

}  // namespace Tovu::Sky
