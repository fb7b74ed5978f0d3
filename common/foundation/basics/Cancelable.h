#pragma once

#include <atomic>

namespace Tovu {

// Work that its owner may call off before it starts.
class ICancelable {
public:
    virtual ~ICancelable() = default;
    virtual bool IsCanceled() const = 0;
    virtual void Cancel() = 0;
};

// One entry of a work queue.
template <class Action>
class QueuedWork : public ICancelable {
public:
    explicit QueuedWork(Action work) : action(std::move(work)) {}
    bool IsCanceled() const override { return canceled_; }
    void Cancel() override { canceled_ = true; }

    const Action action;

private:
    std::atomic<bool> canceled_ = false;
};

}  // namespace Tovu
