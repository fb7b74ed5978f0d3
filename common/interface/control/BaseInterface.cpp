#include "common/interface/control/BaseInterface.h"

#include <vector>

#include "common/interface/control/HardwareInputManager.h"
#include "common/interface/control/MouseManager.h"
#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"

namespace Tovu::Interface {
namespace {

constexpr float kDepth = 10000;

struct Interfaces {
    std::vector<Engine::Ref<BaseInterface>> all;  // in the order of their creation
};

}  // namespace

void BaseInterface::OnCreate() {
    // One unit is one pixel, the origin is the middle of the screen.
    auto* camera = Object().Get<Engine::Camera>();
    if (!camera) {
        camera = &Object().Add<Engine::Camera>();
        camera->SetClear(Engine::ClearMode::DepthOnly);
    }
    camera->SetRange(-kDepth, kDepth);
    for (const char* layer : {WorldLayer, BackdropLayer, OverlayLayer}) {
        camera->SetLayers(camera->Layers() & ~Engine::LayerMask(Engine::LayerByName(layer)));
    }
    Engine::Global<Interfaces>().all.emplace_back(this);
}

bool BaseInterface::IsUppermost() const {
    auto& all = Engine::Global<Interfaces>().all;
    std::erase_if(all, [](const auto& one) { return !one; });
    const BaseInterface* upper = nullptr;
    const auto depth = [](const BaseInterface& one) { return one.Object().Get<Engine::Camera>()->Depth(); };
    for (const auto& one : all) {
        if (one->IsActiveAndEnabled() && (!upper || depth(*one) >= depth(*upper))) upper = one.Get();
    }
    return upper == this;
}

void BaseInterface::OnUpdate() {
    if (IsUppermost()) {
        if (Engine::Global<Engine::Input>().HasLostTouches()) Engine::Global<MouseManager>().ResetState();
        Engine::Global<MouseManager>().Update();
        Engine::Global<HardwareInputManager>().Update();
    }
    Object().Get<Engine::Camera>()->SetOrthographic(static_cast<float>(Engine::Global<Engine::Screen>().Height()) / 2);
    // What appeared in this frame makes its first calls before it is shown.
    Engine::Global<Engine::Scene>().RunStartHooks();
    Layout(nullptr);
}

// A finger that is down when the phone puts something over the application has not tapped.
void BaseInterface::OnPause(bool paused) {
    if (paused) Engine::Global<MouseManager>().ResetState();
}

}  // namespace Tovu::Interface
