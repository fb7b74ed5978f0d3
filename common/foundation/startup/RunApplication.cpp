/*
 * Waits until IsReady, shows the loading screen, then loads the scenes in a routine that reports
 * their mean progress frame by frame. When all are in, it restores the frame rate, waits out the
 * minimum time, hides the screen and destroys both the screen and its own object.
 */
#include "common/foundation/startup/RunApplication.h"

#include <memory>

#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/host/Host.h"
#include "engine/scene/SceneLoad.h"

namespace Tovu::Initializer::Scenes {
namespace {

using Engine::Global;
using Engine::SceneLoad;

// While scenes are loaded, few pictures leave more time for that.
constexpr int kRateWhileLoading = 10;
constexpr int kUsualRate = 60;

}  // namespace

void RunApplication::OnCreate() {
    Global<Engine::Host>().SetTargetFrameRate(kRateWhileLoading);
}

ILoadingControl* RunApplication::Control() const {
    return loadingControl ? loadingControl->Get<ILoadingControl>() : nullptr;
}

void RunApplication::OnUpdate() {
    // isLoading_ is never reset, so the start happens once; a missing control is therefore logged
    // once and not in each frame.
    if (isLoading_ || !IsReady()) return;
    isLoading_ = true;
    ILoadingControl* control = Control();
    if (!control) return Engine::Log::Error("No implementation of ILoadingControl");
    control->Show([self = Engine::Ref(this)] {
        if (self) self->StartRoutine(self->LoadScenes());
    });
}

// The mean over the scenes: 1, 0.5 and 0 give 0.5. Before there are entries it is 0, which also
// avoids dividing by zero.
float RunApplication::TotalProgress() const {
    float sum = 0;
    for (const auto& [name, progress] : progress_) sum += progress;
    return progress_.empty() ? 0 : sum / static_cast<float>(progress_.size());
}

Engine::Routine RunApplication::LoadScenes() {
    const double start = Global<Engine::Clock>().RealTime();
    std::map<std::string, std::unique_ptr<SceneLoad>> loads;
    for (const std::string& name : scenesToLoad) {
        progress_[name] = 0;
        loads.emplace(name, std::make_unique<SceneLoad>(name));
    }
    // Without scenes the total stays 0, and the loop below would never end.
    if (loads.empty()) co_return;
    while (TotalProgress() < 1) {
        co_await Engine::NextFrame{};
        for (const auto& [name, load] : loads) {
            progress_[name] = load->Progress();
            // A scene is let in as soon as it gets to kHeld itself, without waiting for the
            // others.
            if (load->Progress() >= SceneLoad::kHeld) load->AllowActivation();
        }
        if (ILoadingControl* control = Control()) control->UpdateProgress(TotalProgress());
    }
    Global<Engine::Host>().SetTargetFrameRate(kUsualRate);
    // With a minimum of 3 seconds and 2.2 spent loading, 0.8 are left; after 4 seconds the result
    // is negative and there is no wait.
    const double left = minLoadingTime - (Global<Engine::Clock>().RealTime() - start);
    if (left > 0) co_await Engine::RealSeconds{left};

    // Hide may call this later, when the component is already gone, hence the Ref.
    const auto leave = [self = Engine::Ref(this)] {
        if (!self) return;
        if (self->loadingControl) self->loadingControl->Destroy();
        self->Object().Destroy();
    };
    if (ILoadingControl* control = Control()) {
        control->Hide(leave);
    } else {
        leave();
    }
}

}  // namespace Tovu::Initializer::Scenes
