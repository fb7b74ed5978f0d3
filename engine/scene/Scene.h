#pragma once

#include <deque>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <tuple>
#include <vector>

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

// The tree of all objects and the order of a frame: Global<Scene>().
//
// For each frame the host calls BeginFrame (posted work, first calls of new components), Update (calls per frame,
// routines, late calls, destruction), then draws, then EndFrame (routines that wait for the picture).
class Scene {
public:
    Scene();
    ~Scene();

    SceneObject& Root() { return *root_; }
    SceneObject& Add(std::string name) { return root_->AddChild(std::move(name)); }
    // Makes a scene, the template "Scenes/<name>", beside those that are there. Null for one that nobody registered.
    SceneObject* Open(const std::string& name);

    // The first object with this name, tag or component; active ones only.
    SceneObject* FindByName(std::string_view name) const;
    SceneObject* FindByTag(std::string_view tag) const;
    template <class T>
    T* Find() const {
        for (T* found : root_->GetAllBelow<T>()) {
            const auto* component = dynamic_cast<const Component*>(found);
            if (component->IsActiveAndEnabled()) return found;
        }
        return nullptr;
    }

    void BeginFrame();
    void Update();
    void EndFrame();

    // Raised first in each frame, before any component is called: the place for work that other threads posted.
    Event<> FrameBegins;

    // Makes the OnStart calls that are due. BeginFrame does it; a layout that must not show a new control unprepared
    // may ask for it in the middle of a frame.
    void RunStartHooks();

    // While paused there are no frames; the host stops calling them.
    void Pause(bool paused);
    bool IsPaused() const { return paused_; }
    // Tells everybody that the application ends, and destroys all objects, the newest first.
    void Quit();

private:
    friend class Component;
    friend class SceneObject;

    // Components in the order of their calls; they may come and go while the list is walked.
    class CallList {
    public:
        void Add(Component& component);
        void Remove(const Component& component);
        void Run(void (Component::*hook)(), const char* name);

    private:
        struct Entry {
            int order;
            unsigned sequence;
            Component* component;  // null where one was removed
            auto operator<=>(const Entry& other) const {
                return std::tie(order, sequence) <=> std::tie(other.order, other.sequence);
            }
        };
        std::vector<Entry> entries_;
        std::vector<Entry> added_;
        bool hasGaps_ = false;
    };

    struct RunningRoutine {
        std::shared_ptr<Detail::RoutineState> state;
        Component* owner;
        Routine routine;
        bool stepping = false;
    };

    static void Call(Component& component, void (Component::*hook)(), const char* name);
    std::vector<Ref<Component>> RunningComponents() const;
    void AddCalls(Component& component);
    void RemoveCalls(Component& component);
    RoutineHandle StartRoutine(Component& owner, Routine routine);
    void StopRoutines(const Component& owner);
    void RunRoutines(bool atEndOfFrame);
    void Step(RunningRoutine& running);

    std::unique_ptr<SceneObject> root_;
    CallList updates_;
    CallList lateUpdates_;
    std::deque<Ref<Component>> starting_;
    std::vector<std::unique_ptr<RunningRoutine>> routines_;
    std::vector<std::unique_ptr<SceneObject>> graveyard_;
    unsigned nextSequence_ = 0;
    bool paused_ = false;
};

// The templates that others ask for by path, "Templates/Interface/Alert": Global<Templates>().
class Templates {
public:
    // One path, one template: a second one is an error in the log, and holds.
    void Register(std::string path, Template build);
    // For a template that holds on to the scene it was made for, and is made again with it.
    void Replace(std::string path, Template build) { templates_.insert_or_assign(std::move(path), std::move(build)); }
    // Null for a path that nobody registered.
    const Template* Find(std::string_view path) const;
    // What is registered below a folder, without its name, by the alphabet.
    std::vector<std::string> Below(std::string_view folder) const;
    // The object takes the last part of the path as its name. Null for a path that nobody registered.
    SceneObject* Instantiate(std::string_view path, SceneObject& parent) const;

private:
    std::map<std::string, Template, std::less<>> templates_;
};

// Render layers have names and small numbers, 0 is "Default". A camera draws the layers of its mask.
int LayerByName(std::string_view name);
constexpr unsigned LayerMask(int layer) {
    return 1u << layer;
}

}  // namespace Engine
