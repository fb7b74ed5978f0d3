#pragma once

#include <cstdint>
#include <deque>
#include <functional>
#include <memory>

#include "common/foundation/basics/Cancelable.h"
#include "engine/base/Ref.h"

namespace Tovu {

// Works of the main thread that take several frames, one at a time.
//
// Each is started with a completion, which any thread may call; the next work starts in the frame after that. A work
// that never calls it holds up the queue.
class AsyncWorkQueue : public Engine::Referable {
public:
    using Completion = std::function<void()>;
    using Action = std::function<void(Completion)>;

    // Starts the work at once when none is running.
    std::shared_ptr<ICancelable> EnqueueWork(Action action);
    // Drops the works that have not started.
    void Clear() { works_.clear(); }
    bool IsProcessing() const { return isProcessing_; }

private:
    void ProcessNextWork();
    void Complete(std::uint64_t workId);

    std::deque<std::shared_ptr<QueuedWork<Action>>> works_;
    bool isProcessing_ = false;
    std::uint64_t workId_ = 0;
};

}  // namespace Tovu
