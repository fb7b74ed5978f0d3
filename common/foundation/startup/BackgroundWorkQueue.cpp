/*
 * Runs works in order on a pool thread. EnqueueWork starts a Serve loop if none is active, and
 * that loop takes works until the list is empty.
 */
#include "common/foundation/startup/BackgroundWorkQueue.h"

#include <deque>
#include <mutex>

#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/base/ThreadPool.h"

namespace Tovu {

using Work = QueuedWork<std::function<void()>>;

// Apart from the queue because Serve may outlive it; the pool's task holds its own share. The
// mutex guards both other fields.
struct BackgroundWorkQueue::State {
    std::mutex mutex;
    std::deque<std::shared_ptr<Work>> works;
    bool isServed = false;
};

BackgroundWorkQueue::BackgroundWorkQueue() : state_(std::make_shared<State>()) {}

BackgroundWorkQueue::~BackgroundWorkQueue() {
    Clear();
}

std::shared_ptr<ICancelable> BackgroundWorkQueue::EnqueueWork(std::function<void()> action) {
    auto work = std::make_shared<Work>(std::move(action));
    const std::lock_guard lock(state_->mutex);
    state_->works.push_back(work);
    if (!state_->isServed) {
        state_->isServed = true;
        Engine::Global<Engine::ThreadPool>().Run([state = state_] { Serve(*state); });
    }
    return work;
}

void BackgroundWorkQueue::Serve(State& state) {
    while (true) {
        std::shared_ptr<Work> work;
        {
            const std::lock_guard lock(state.mutex);
            if (state.works.empty()) {
                // Cleared under the same lock that saw the empty list. Otherwise a work added in
                // between would find isServed true, start no loop and be left lying.
                state.isServed = false;
                return;
            }
            work = std::move(state.works.front());
            state.works.pop_front();
        }
        // Runs without the lock, so a work may itself enqueue, clear or ask IsProcessing.
        if (!work->IsCanceled()) Engine::Log::Guard("BackgroundWorkQueue: Exception in work", work->action);
    }
}

void BackgroundWorkQueue::Clear() {
    // Declared before the lock, so it is destroyed after the unlock: whatever the dropped actions
    // hold may then use the queue as it goes.
    std::deque<std::shared_ptr<Work>> dropped;
    const std::lock_guard lock(state_->mutex);
    dropped.swap(state_->works);
}

bool BackgroundWorkQueue::IsProcessing() const {
    const std::lock_guard lock(state_->mutex);
    return state_->isServed;
}

}  // namespace Tovu
