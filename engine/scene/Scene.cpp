/*
 * Drives the tree of objects through a frame and keeps the registered templates. BeginFrame gives
 * new components their OnStart, Update runs the call list, due routines and the late list and then
 * frees destroyed objects, and EndFrame resumes routines that wait for the picture.
 * Component::SetRunning feeds the lists through AddCalls and RemoveCalls. Hooks may add, stop or
 * destroy others meanwhile, so removed entries leave null slots, and destroyed objects stay in
 * graveyard_ until Update ends or Quit clears it.
 */
#include "engine/scene/Scene.h"

#include <algorithm>
#include <string>

#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/base/Log.h"

namespace Engine {
namespace {

// Searches depth first, a parent before its children; an inactive object hides its whole branch.
template <class F>
SceneObject* FindActive(SceneObject& object, const F& matches) {
    if (!object.IsActiveInHierarchy()) return nullptr;
    if (matches(object)) return &object;
    for (int i = 0; i < object.ChildCount(); ++i) {
        if (SceneObject* found = FindActive(*object.Child(i), matches)) return found;
    }
    return nullptr;
}

}  // namespace

Scene::Scene() : root_(new SceneObject(*this, "")) {
    root_->UpdateActivity();
}

Scene::~Scene() {
    // Set first, so that Destroy called from the hooks below does nothing.
    root_->destroyed_ = true;
    root_->UpdateActivity();
    root_->EndLife();
}

SceneObject* Scene::Open(const std::string& name) {
    return Global<Templates>().Instantiate("Scenes/" + name, *root_);
}

SceneObject* Scene::FindByName(std::string_view name) const {
    return FindActive(*root_, [&](const SceneObject& object) { return object.Name() == name; });
}

SceneObject* Scene::FindByTag(std::string_view tag) const {
    return FindActive(*root_, [&](const SceneObject& object) { return object.Tag() == tag; });
}

void Scene::Call(Component& component, void (Component::*hook)(), const char* name) {
    try {
        (component.*hook)();
    } catch (...) {
        Log::CurrentException(std::string("Scene.") + name + " of \"" + component.Name() + "\"");
    }
}

// --- The order of a frame

void Scene::BeginFrame() {
    FrameBegins();
    RunStartHooks();
}

void Scene::Update() {
    updates_.Run(&Component::OnUpdate, "OnUpdate");
    RunRoutines(false);
    lateUpdates_.Run(&Component::OnLateUpdate, "OnLateUpdate");
    // What destructors destroy goes with the next frame.
    const std::vector<std::unique_ptr<SceneObject>> dead = std::exchange(graveyard_, {});
}

void Scene::EndFrame() {
    RunRoutines(true);
}

void Scene::RunStartHooks() {
    // What a first call makes belongs to the same frame. It may also ask for these calls itself.
    while (!starting_.empty()) {
        const Ref<Component> component = std::move(starting_.front());
        starting_.pop_front();
        // One that was deactivated meanwhile comes back into the list with its activation.
        if (!component || component->started_ || !component->running_) continue;
        // A component switched off and on while it waits is listed twice; this flag lets the
        // second entry pass without a call. CallList::Run also leaves a component out until it is
        // set.
        component->started_ = true;
        Call(*component, &Component::OnStart, "OnStart");
    }
}

void Scene::AddCalls(Component& component) {
    if (component.hasUpdate_) updates_.Add(component);
    if (component.hasLateUpdate_) lateUpdates_.Add(component);
    if (!component.started_) starting_.push_back(&component);
}

void Scene::RemoveCalls(Component& component) {
    if (component.hasUpdate_) updates_.Remove(component);
    if (component.hasLateUpdate_) lateUpdates_.Remove(component);
    StopRoutines(component);
}

void Scene::CallList::Add(Component& component) {
    // Goes to the waiting list, since Run may be walking entries_, which must not grow then.
    added_.push_back({component.updateOrder_, component.sequence_, &component});
}

// Finds the entry by its key, order and sequence, which a removed entry keeps, so entries_ stays
// sorted. After a removal and a new Add before the next Run, the key leads to the null slot; the
// comparison of the component then sends the search on to added_.
void Scene::CallList::Remove(const Component& component) {
    const Entry entry{component.updateOrder_, component.sequence_, nullptr};
    const auto place = std::lower_bound(entries_.begin(), entries_.end(), entry);
    if (place != entries_.end() && place->component == &component) {
        place->component = nullptr;
        hasGaps_ = true;
        return;
    }
    const auto waiting = std::ranges::find(added_, &component, &Entry::component);
    if (waiting != added_.end()) added_.erase(waiting);
}

void Scene::CallList::Run(void (Component::*hook)(), const char* name) {
    // Gaps are cleared before the merge, so a component that came back is left with one entry.
    // With entries (0, 2), (0, 5) and (500, 1), an added (0, 3) lands between the first two.
    if (hasGaps_) {
        std::erase_if(entries_, [](const Entry& entry) { return !entry.component; });
        hasGaps_ = false;
    }
    if (!added_.empty()) {
        std::sort(added_.begin(), added_.end());
        const auto middle = static_cast<std::ptrdiff_t>(entries_.size());
        entries_.insert(entries_.end(), added_.begin(), added_.end());
        std::inplace_merge(entries_.begin(), entries_.begin() + middle, entries_.end());
        added_.clear();
    }
    for (const Entry& entry : entries_) {
        if (entry.component && entry.component->started_) Call(*entry.component, hook, name);
    }
}

std::vector<Ref<Component>> Scene::RunningComponents() const {
    std::vector<Ref<Component>> found;
    root_->Visit([&](const SceneObject& object) {
        for (const auto& component : object.Components()) {
            if (component->running_) found.emplace_back(component.get());
        }
    });
    return found;
}

void Scene::Pause(bool paused) {
    if (paused_ == paused) return;
    paused_ = paused;
    for (const Ref<Component>& component : RunningComponents()) {
        if (component) Log::Guard("Scene.OnPause", [&] { component->OnPause(paused); });
    }
}

// Counting the children anew in each round lets hooks add or destroy others; the graveyard is
// emptied in rounds too, as destructors may fill it again.
void Scene::Quit() {
    for (const Ref<Component>& component : RunningComponents()) {
        if (component) Call(*component, &Component::OnQuit, "OnQuit");
    }
    // The services that all others use were the first to come.
    while (const int count = root_->ChildCount()) root_->Child(count - 1)->Destroy();
    // Now, while all that their destructors use is still there.
    while (!graveyard_.empty()) const auto dead = std::exchange(graveyard_, {});
}

// --- Routines

RoutineHandle Scene::StartRoutine(Component& owner, Routine routine) {
    if (!owner.running_) {
        Log::Warning("Scene.StartRoutine: \"" + owner.Name() + "\" is not active");
        return {};
    }
    auto state = std::make_shared<Detail::RoutineState>();
    state->current = routine.handle_;
    routine.handle_.promise().state = state.get();
    // Each entry is allocated on its own, so the reference given to Step survives when that step
    // starts more routines and the vector grows.
    routines_.push_back(std::make_unique<RunningRoutine>(RunningRoutine{state, &owner, std::move(routine)}));
    Step(*routines_.back());
    return RoutineHandle(state);
}

void Scene::Step(RunningRoutine& running) {
    running.stepping = true;
    // Resumes the innermost routine, while the end is judged by the outermost one. An error in a
    // nested routine is rethrown in its caller, so just those that leave the outermost are logged.
    running.state->current.resume();
    running.stepping = false;
    if (!running.routine.handle_.done()) return;
    running.state->stopped = true;
    if (const std::exception_ptr error = running.routine.handle_.promise().error) {
        Log::Guard("Scene.Routine", [&] { std::rethrow_exception(error); });
    }
}

void Scene::StopRoutines(const Component& owner) {
    // Goes by index and leaves a null slot, since RunRoutines may be in the middle of the same
    // vector.
    for (std::size_t i = 0; i < routines_.size(); ++i) {
        if (!routines_[i] || routines_[i]->owner != &owner) continue;
        routines_[i]->state->stopped = true;
        // One that stops itself goes when its step is over.
        if (!routines_[i]->stepping) const auto dead = std::move(routines_[i]);
    }
}

void Scene::RunRoutines(bool atEndOfFrame) {
    using Wait = Detail::RoutineState::Wait;
    const Clock& clock = Global<Clock>();
    const auto isDue = [&](const Detail::RoutineState& state) {
        // At the end of the frame just the EndOfFrame waits are due, and in Update just the
        // others.
        if (atEndOfFrame || state.wait == Wait::EndOfFrame) return atEndOfFrame && state.wait == Wait::EndOfFrame;
        if (state.wait == Wait::RunningTime) return clock.RunningTime() >= state.until;
        if (state.wait == Wait::RealTime) return clock.RealTime() >= state.until;
        return static_cast<double>(clock.FrameNumber()) > state.until;
    };
    // Routines started during this pass had their first step already, so they wait for the next
    // pass.
    const std::size_t count = routines_.size();
    for (std::size_t i = 0; i < count; ++i) {
        RunningRoutine* running = routines_[i].get();
        if (running && !running->state->stopped && isDue(*running->state)) Step(*running);
    }
    std::erase_if(routines_, [](const auto& running) { return !running || running->state->stopped; });
}

// --- Templates and layers

void Templates::Register(std::string path, Template build) {
    if (Find(path)) Log::Error("Templates.Register: more than one template has the path " + path);
    Replace(std::move(path), std::move(build));
}

const Template* Templates::Find(std::string_view path) const {
    const auto found = templates_.find(path);
    return found == templates_.end() ? nullptr : &found->second;
}

std::vector<std::string> Templates::Below(std::string_view folder) const {
    std::vector<std::string> paths;
    // Sorting puts the paths that share the prefix in one run. The folder needs its closing slash:
    // "Templates/Interface/" gives "Alert", without it "/Alert".
    for (auto i = templates_.lower_bound(folder); i != templates_.end() && i->first.starts_with(folder); ++i) {
        paths.push_back(i->first.substr(folder.size()));
    }
    return paths;
}

SceneObject* Templates::Instantiate(std::string_view path, SceneObject& parent) const {
    const Template* build = Find(path);
    if (!build) return nullptr;
    const std::size_t slash = path.rfind('/');
    // "Scenes/main" gives the name "main"; a path without a slash is taken whole.
    return &parent.Instantiate(*build, std::string(path.substr(slash == path.npos ? 0 : slash + 1)));
}

int LayerByName(std::string_view name) {
    struct Names {
        std::vector<std::string> list{"Default"};
    };
    std::vector<std::string>& names = Global<Names>().list;
    const auto found = std::ranges::find(names, name);
    // A new name gets the next number and keeps it: the first one after "Default" is 1. The
    // insertion may invalidate `found`, so the next line searches again.
    if (found == names.end()) names.emplace_back(name);
    return static_cast<int>(std::ranges::find(names, name) - names.begin());
}

}  // namespace Engine
