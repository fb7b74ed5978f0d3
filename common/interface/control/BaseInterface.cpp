#include "common/interface/control/BaseInterface.h"

#include "common/interface/control/HardwareInputManager.h"
#include "common/interface/control/MouseManager.h"
#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"

namespace Tovu::Interface {
namespace {

constexpr float kDepth = 10000;

}  // namespace

void BaseInterface::OnCreate() {
    // One unit is one pixel, the origin is the middle of the screen.
    auto& camera = Object().GetOrAdd<Engine::Camera>();
    camera.SetRange(-kDepth, kDepth);
}

void BaseInterface::OnUpdate() {
    Engine::Global<MouseManager>().Update();
    Engine::Global<HardwareInputManager>().Update();
    Object().Get<Engine::Camera>()->SetOrthographic(static_cast<float>(Engine::Global<Engine::Screen>().Height()) / 2);
    // What appeared in this frame makes its first calls before it is shown.
    Engine::Global<Engine::Scene>().RunStartHooks();
    Layout(nullptr);
}

}  // namespace Tovu::Interface
