#pragma once

#include <mutex>
#include <string>
#include <vector>

#include "common/foundation/basics/ClassName.h"
#include "engine/base/Global.h"
#include "engine/scene/Scene.h"

namespace Tovu {

namespace Detail {
void LogAdoptedSingleton(const Engine::Component& component, bool alone);
void LogDestroyedSingleton(const std::string& className);
}  // namespace Detail

// Base of the services that must be components, one object for the whole process:
//
//   class Dispatcher : public Singleton<Dispatcher> { ... };
//   Dispatcher::Instance()
//
// The first question makes the object, or takes the one that a scene holds already. Once destroyed it never comes back:
// Instance() answers null from then on.
template <class T>
class Singleton : public Engine::Component {
public:
    // The first call belongs on the main thread.
    static T* Instance() {
        State& state = Engine::Global<State>();
        const std::lock_guard lock(state.mutex);
        if (T* instance = state.instance.Get()) return instance;
        if (state.existed) {
            Detail::LogDestroyedSingleton(ClassName(typeid(T)));
            return nullptr;
        }
        auto& scene = Engine::Global<Engine::Scene>();
        std::vector<T*> placed = scene.Root().template GetAllBelow<T>();
        std::erase_if(placed, [](const T* found) { return !found->Object().IsActiveInHierarchy(); });
        if (!placed.empty()) {
            state.Set(*placed.front());
            Detail::LogAdoptedSingleton(*placed.front(), placed.size() == 1);
            return placed.front();
        }
        Engine::SceneObject& object = scene.Add("(singleton) " + ClassName(typeid(T)));
        object.SetActive(false);
        T& made = object.Add<T>();
        state.Set(made);  // before OnCreate, which may ask for the instance itself
        object.SetActive(true);
        return &made;
    }

    // These two create nothing and may be asked from any thread.
    static bool HasInstance() {
        State& state = Engine::Global<State>();
        const std::lock_guard lock(state.mutex);
        return static_cast<bool>(state.instance);
    }
    static bool IsDestroyed() {
        State& state = Engine::Global<State>();
        const std::lock_guard lock(state.mutex);
        return state.existed && !state.instance;
    }

private:
    struct State {
        std::recursive_mutex mutex;
        Engine::Ref<T> instance;
        bool existed = false;

        void Set(T& object) {
            instance = &object;
            existed = true;
        }
    };
};

}  // namespace Tovu
