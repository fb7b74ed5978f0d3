#include "gallery/space/SpaceScene.h"

#include <algorithm>
#include <cmath>

#include "common/foundation/device/Device.h"
#include "common/interface/control/BaseInterface.h"
#include "common/interface/display/UIUtils.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"
#include "gallery/space/SpaceNames.h"
#include "sky/render/bodies/Darkroom.h"

namespace Tovu::Sky {
namespace {

using Engine::SceneObject;
using Engine::Vector2;
using Interface::Anchor;
using Interface::Control;

// The whole screen, for fingers.
struct Window : Control {
    Space* space = nullptr;

    Window() {
        SetMouseControl(true);
        anchor = {Anchor::BothSides, Anchor::BothSides};
    }

    void OnMove(Vector2, Vector2 delta) override {
        const float degrees = 180 / Size().x;
        space->flight.Turn(-delta.x * degrees, -delta.y * degrees);
    }
    void OnMove2(const std::array<Vector2, 2>& now, const std::array<Vector2, 2>& delta) override {
        const float before = Length(now[0] - delta[0] - now[1] + delta[1]);
        space->flight.Approach(before / std::max(Length(now[0] - now[1]), 1.0f));
    }
    bool OnWheel(float notches) override {
        space->flight.Approach(std::pow(0.85, notches));
        return true;
    }
};

}  // namespace

void BuildSpaceScene(SceneObject& root) {
    SceneObject& sky = root.AddChild("Sky");
    sky.SetLayer(Engine::LayerByName(Interface::BaseInterface::WorldLayer));
    sky.AddChild("Trajectories");
    SceneObject& eye = sky.AddChild("Camera");
    auto& camera = eye.Add<Engine::Camera>();
    camera.SetDepth(-1);
    camera.SetLayers(Engine::LayerMask(sky.Layer()));
    eye.Add<Darkroom>();
    sky.Add<DeviceFPSQuality>();
    auto& space = sky.Add<Space>();
    space.camera = &camera;

    root.Add<Interface::BaseInterface>();
    auto& window = root.AddChild("Window").Add<Window>();
    window.space = &space;
    auto& names = window.Object().AddChild("Names").Add<Control>();
    names.anchor = window.anchor;
    space.names = &names;
    AddNames(space);
    Interface::UIUtils::ChangeStyleRecursively(window.Object());
}

}  // namespace Tovu::Sky
