/*
 * Puts the scene together and joins its parts by callbacks. Touches on the window go straight to
 * methods of NightSky, while most switches send it the commands that could also be typed. Each
 * switch asks the sky for its state and keeps none.
 */
#include "gallery/stars/StarsScene.h"

#include "app/core/providers/ServiceProvider.h"
#include "common/interface/control/BaseInterface.h"
#include "common/interface/display/UIUtils.h"
#include "gallery/guide/DevicePlace.h"
#include "gallery/space/SkySwitches.h"
#include "gallery/stars/NightSky.h"
#include "gallery/stars/StarNames.h"

namespace Tovu::Sky {

void BuildStarsScene(Engine::SceneObject& root) {
    root.Add<Quenvar::ServiceProvider>();
    root.Add<Quenvar::DevicePlace>();
    Engine::Camera& camera = AddSky(root);
    auto& sky = camera.Object().Parent()->Add<NightSky>();
    sky.camera = &camera;

    root.Add<Interface::BaseInterface>();
    auto& window = root.AddChild("Window").Add<SkyWindow>();
    window.Drag = [&](Engine::Vector2 way) { sky.Drag(way); };
    window.Approach = [&](double factor) { sky.Zoom(factor); };
    window.Tap = [&](Engine::Vector2 pos) { sky.Select(pos); };
    auto& names = window.Object().AddChild("Names").Add<Interface::Control>();
    names.anchor = window.anchor;
    sky.names = &names;
    auto& switches = SkySwitches::AddTo(window.Object());
    switches.Add({"hills", [&] { return sky.IsStanding(); }, [&](bool) { sky.StandHere(); }});
    const auto add = [&](const char* picture, auto isOn, const char* on, const char* off) {
        // Both words are copied, since the parameters end with this call and the switch remains.
        // Where they are the same, the command itself has to toggle.
        switches.Add({picture, isOn, [&sky, on, off](bool turnsOn) { sky.Do({turnsOn ? on : off}); }});
    };
    add(
        "trails", [&] { return sky.IsExposed(); }, "expose 1", "expose 0");
    add(
        "figure", [&] { return sky.lines->Object().IsActive(); }, "lines", "lines");
    add(
        "eye", [&] { return sky.ShowsDrawings(); }, "drawings", "drawings");
    add(
        "letter", [&] { return sky.names->Object().IsActive(); }, "names", "names");
    sky.switches = &switches;
    // Comes after sky.names is set, because the names are added to its object.
    AddStarNames(sky);
    // Last, so that it reaches all that was added to the window.
    Interface::UIUtils::ChangeStyleRecursively(window.Object());
}

}  // namespace Tovu::Sky
