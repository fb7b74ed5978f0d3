/*
 * Starts works one after another: EnqueueWork and Complete both lead to ProcessNextWork, which
 * does nothing while isProcessing_ is set. A completion comes back through the dispatcher, so the
 * members are touched on the main thread and need no lock.
 */
#include "common/foundation/startup/AsyncWorkQueue.h"

#include "common/foundation/startup/Dispatcher.h"
#include "engine/base/Log.h"

namespace Tovu {

std::shared_ptr<ICancelable> AsyncWorkQueue::EnqueueWork(Action action) {
    auto work = std::make_shared<QueuedWork<Action>>(std::move(action));
    works_.push_back(work);
    ProcessNextWork();
    return work;
}

void AsyncWorkQueue::ProcessNextWork() {
    while (!isProcessing_ && !works_.empty()) {
        const auto work = std::move(works_.front());
        works_.pop_front();
        if (work->IsCanceled()) continue;
        isProcessing_ = true;  // before the start, which may enqueue more
        // Tells a late completion from the current one: if work 3 completes twice while work 4
        // runs, the second call brings 3, not 4, and is ignored.
        const std::uint64_t id = ++workId_;
        const Completion completion = [queue = Engine::Ref<AsyncWorkQueue>(this), id] {
            Dispatcher::Add([queue, id] {
                if (queue) queue->Complete(id);
            });
        };
        const bool started =
            Engine::Log::Guard("AsyncWorkQueue.ProcessNextWork: action crash", [&] { work->action(completion); });
        // Frees the queue, so the loop goes on to the next work.
        if (!started) isProcessing_ = false;
    }
}

void AsyncWorkQueue::Complete(std::uint64_t workId) {
    if (!isProcessing_ || workId != workId_) return;  // called twice, or by a work whose start failed
    isProcessing_ = false;
    ProcessNextWork();
}

}  // namespace Tovu
