/*
 * Turns changes of the enabled state and of the object's activity into hook calls, and keeps the
 * scene's call lists in step with them.
 */
#include "engine/scene/Component.h"

#include "engine/scene/Scene.h"

namespace Engine {

const std::string& Component::Name() const {
    return object_->Name();
}

void Component::SetEnabled(bool enabled) {
    if (enabled_ == enabled) return;
    enabled_ = enabled;
    if (created_) SetRunning(enabled && object_->running_);
}

RoutineHandle Component::StartRoutine(Routine routine) {
    return object_->scene_.StartRoutine(*this, std::move(routine));
}

void Component::Create() {
    if (created_) return;
    // Set before the hook, so that a nested call cannot run OnCreate twice.
    created_ = true;
    Scene::Call(*this, &Component::OnCreate, "OnCreate");
}

void Component::SetRunning(bool running) {
    if (running_ == running) return;
    // Set before the hooks: OnEnable may already start routines, while OnDisable no longer can.
    running_ = running;
    if (running) {
        object_->scene_.AddCalls(*this);
        Scene::Call(*this, &Component::OnEnable, "OnEnable");
    } else {
        object_->scene_.RemoveCalls(*this);
        Scene::Call(*this, &Component::OnDisable, "OnDisable");
    }
}

}  // namespace Engine
