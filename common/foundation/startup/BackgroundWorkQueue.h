#pragma once

#include <functional>
#include <memory>

#include "common/foundation/basics/Cancelable.h"

namespace Tovu {

// Works that block, one after another on a thread of the pool. They hand their results back through the dispatcher.
//
// Any thread may use the queue. When it dies, the running work still ends and the others are dropped.
class BackgroundWorkQueue {
public:
    BackgroundWorkQueue();
    ~BackgroundWorkQueue();

    std::shared_ptr<ICancelable> EnqueueWork(std::function<void()> action);
    // Drops the works that have not started.
    void Clear();
    bool IsProcessing() const;

private:
    struct State;
    static void Serve(State& state);

    std::shared_ptr<State> state_;
};

}  // namespace Tovu
