/*
 * Opens a scene in steps at the start of frames: the first call brings the progress to kHeld, and
 * a later one opens the scene once that is allowed.
 */
#include "engine/scene/SceneLoad.h"

#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/scene/Scene.h"

namespace Engine {

SceneLoad::SceneLoad(std::string name)
    : name_(std::move(name)), frameBegins_(Global<Scene>().FrameBegins.Subscribe([this] { MoveOn(); })) {}

void SceneLoad::MoveOn() {
    if (progress_ < kHeld) {
        progress_ = kHeld;
    } else if (isAllowed_) {
        // Cancelled before opening, so an unknown name is reported once and the progress stays at
        // kHeld.
        frameBegins_.Cancel();
        const Ref<SceneLoad> self = this;  // the new scene may end whoever waits for it
        const bool isOpen = Global<Scene>().Open(name_);
        if (!self) return;
        if (isOpen) {
            progress_ = 1;
        } else {
            Log::Error("SceneLoad: there is no scene \"" + name_ + "\"");
        }
    }
}

}  // namespace Engine
