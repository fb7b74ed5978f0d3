#pragma once

#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "common/foundation/basics/Cancelable.h"

namespace Tovu::Sky {

// One request of the loader. It completes once, on the main thread: with a handle, or with null for what nobody has.
//
//   if (work->IsCompleted()) Show(work->LoadedResource());
//   work->Then([](const auto& loaded) { ... });  // now or later, whichever it is
template <class T>
class LodResourceLoadWork : public ICancelable {
public:
    using Result = std::shared_ptr<T>;
    using Callback = std::function<void(const Result&)>;

    const Result& LoadedResource() const { return result_; }
    bool IsCompleted() const { return isCompleted_; }
    bool IsCanceled() const override { return isCanceled_; }

    // Whatever is loaded for it from now on is given back, and nobody is called.
    void Cancel() override {
        isCanceled_ = true;
        callbacks_.clear();
        for (const auto& call : std::exchange(onCancel_, {})) call();
    }

    void Then(Callback callback) {
        if (!callback || isCanceled_) return;
        if (isCompleted_) return callback(result_);
        callbacks_.push_back(std::move(callback));
    }

    // For the loader.
    void Complete(Result result) {
        if (isCompleted_ || isCanceled_) return;
        result_ = std::move(result);
        isCompleted_ = true;
        onCancel_.clear();
        for (const Callback& callback : std::exchange(callbacks_, {})) callback(result_);
    }
    void OnCancel(std::function<void()> call) {
        if (!isCompleted_ && !isCanceled_) onCancel_.push_back(std::move(call));
    }
    // What this one waits for, and cancels with itself.
    void AddDependency(const std::shared_ptr<ICancelable>& inner) {
        OnCancel([inner = std::weak_ptr(inner)] {
            if (const auto still = inner.lock()) still->Cancel();
        });
    }

private:
    Result result_;
    bool isCompleted_ = false;
    bool isCanceled_ = false;
    std::vector<Callback> callbacks_;
    std::vector<std::function<void()>> onCancel_;
};

template <class T>
using LodWork = std::shared_ptr<LodResourceLoadWork<T>>;

}  // namespace Tovu::Sky
