#pragma once

#include <string>
#include <type_traits>

#include "engine/Engine.h"
#include "engine/base/Ref.h"
#include "engine/scene/Routine.h"

namespace Engine {

// What an object of the scene can do. Constructors only set fields; the scene calls the rest:
//
//   OnCreate      once, when the object is active for the first time (at once when it already is)
//   OnEnable      each time that it becomes active, after OnCreate
//   OnStart       once, before its first frame and after OnCreate of everything made together with it
//   OnUpdate      each frame; a class may declare `static constexpr int kUpdateOrder` (see UpdateOrder), otherwise
//                 components run in the order in which they were made
//   OnLateUpdate  each frame, after all OnUpdate
//   OnDisable     when it stops being active
//   OnDestroy     when it is destroyed, if OnCreate ran
//   OnPause       when the application goes to the background and comes back
//   OnQuit        before the application ends
//
// Parents come before children and components in the order in which they were added. An inactive object gets no call
// at all, but its fields and operations may be used. A hook that throws is logged, and the others still run.
class Component : public Referable {
public:
    virtual ~Component() = default;

    virtual void OnCreate() {}
    virtual void OnEnable() {}
    virtual void OnStart() {}
    virtual void OnUpdate() {}
    virtual void OnLateUpdate() {}
    virtual void OnDisable() {}
    virtual void OnDestroy() {}
    virtual void OnPause(bool /*paused*/) {}
    virtual void OnQuit() {}

    SceneObject& Object() const { return *object_; }
    const std::string& Name() const;  // of the object

    // A component that is not enabled gets no calls per frame; its object stays active.
    bool IsEnabled() const { return enabled_; }
    void SetEnabled(bool enabled);
    bool IsActiveAndEnabled() const { return running_; }
    bool IsCreated() const { return created_; }

    // Runs a routine's first step at once and one step a frame from then on. It ends with this component: when its
    // object is deactivated or destroyed.
    RoutineHandle StartRoutine(Routine routine);

private:
    friend class Scene;
    friend class SceneObject;

    void Create();
    void SetRunning(bool running);

    SceneObject* object_ = nullptr;
    unsigned sequence_ = 0;
    int updateOrder_ = 0;
    bool hasUpdate_ = false;
    bool hasLateUpdate_ = false;
    bool enabled_ = true;
    bool created_ = false;
    bool started_ = false;
    bool running_ = false;
};

// The fixed places in the order of a frame.
struct UpdateOrder {
    static constexpr int kTime = -1000;
    static constexpr int kDefault = 0;
    static constexpr int kFollowers = 500;   // what reads where others moved to: captions, sights
    static constexpr int kInterface = 1000;  // touch, keys and the layout of the whole interface
};

namespace Detail {

// Whether T has a hook of its own, so that the others cost nothing in a frame. A hook that cannot be seen from here
// counts as one.
template <class T>
constexpr bool HasUpdate() {
    if constexpr (requires { &T::OnUpdate; }) {
        return !std::is_same_v<decltype(&T::OnUpdate), decltype(&Component::OnUpdate)>;
    }
    return true;
}
template <class T>
constexpr bool HasLateUpdate() {
    if constexpr (requires { &T::OnLateUpdate; }) {
        return !std::is_same_v<decltype(&T::OnLateUpdate), decltype(&Component::OnLateUpdate)>;
    }
    return true;
}
template <class T>
constexpr int UpdateOrderOf() {
    if constexpr (requires { T::kUpdateOrder; }) return T::kUpdateOrder;
    return UpdateOrder::kDefault;
}

}  // namespace Detail
}  // namespace Engine
