/*
 * Gathers actions from any thread in one locked list and runs them on the main thread when a frame
 * begins. The list is a global of its own, not a member of the component, and the same mutex
 * guards the main thread's id. Routines take the same path, wrapped in an action that starts them.
 */
#include "common/foundation/startup/Dispatcher.h"
#include "engine/base/Log.h"

#include <memory>
#include <mutex>
#include <utility>
#include <vector>

namespace Tovu {
namespace {

struct Queue {
    std::mutex mutex;
    std::vector<std::function<void()>> actions;
    std::optional<std::thread::id> mainThread;
};

}  // namespace

void Dispatcher::OnCreate() {
    auto& queue = Engine::Global<Queue>();
    {
        const std::lock_guard lock(queue.mutex);
        queue.mainThread = std::this_thread::get_id();
    }
    frame_ = Engine::Global<Engine::Scene>().FrameBegins.Subscribe([this] { Run(); });
}

void Dispatcher::Add(std::function<void()> action) {
    if (!HasInstance()) {
        if (!IsDestroyed()) {
            Engine::Log::Error(
                "Instance of Dispatcher hasn't been created. Call Dispatcher.Instance.Ensure() in main thread to use "
                "Add method");
        }
        return;
    }
    auto& queue = Engine::Global<Queue>();
    const std::lock_guard lock(queue.mutex);
    queue.actions.push_back(std::move(action));
}

void Dispatcher::Add(Engine::Routine routine) {
    // std::function needs a callable that can be copied; the shared pointer gives that even for a
    // routine that can merely be moved.
    Add([routine = std::make_shared<Engine::Routine>(std::move(routine))] {
        if (Dispatcher* dispatcher = Instance()) dispatcher->StartRoutine(std::move(*routine));
    });
}

std::optional<std::thread::id> Dispatcher::CurrentThreadId() {
    auto& queue = Engine::Global<Queue>();
    const std::lock_guard lock(queue.mutex);
    return queue.mainThread;
}

void Dispatcher::Run() {
    auto& queue = Engine::Global<Queue>();
    std::vector<std::function<void()>> actions;
    {
        const std::lock_guard lock(queue.mutex);
        // Taken out in one step, so the actions run without the lock and may call Add without a
        // deadlock. What they add waits for the next frame.
        actions.swap(queue.actions);
    }
    // Guarded one by one, so a failing action does not keep the later ones from running.
    for (const auto& action : actions) Engine::Log::Guard("Dispatcher.Run", action);
}

}  // namespace Tovu
