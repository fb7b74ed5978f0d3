#include "engine/base/ThreadPool.h"

#include <algorithm>

#include "engine/base/Log.h"

namespace Engine {

ThreadPool::ThreadPool() : limit_(std::max(2u, std::thread::hardware_concurrency())) {}

ThreadPool::~ThreadPool() {
    std::deque<std::function<void()>> dropped;
    {
        const std::lock_guard lock(mutex_);
        ending_ = true;
        dropped.swap(works_);
    }
    changed_.notify_all();
    for (std::thread& thread : threads_) thread.join();
}

void ThreadPool::Run(std::function<void()> work) {
    const std::lock_guard lock(mutex_);
    if (ending_) return;
    works_.push_back(std::move(work));
    StartThread();
    changed_.notify_one();
}

// If there is work for more of them, each thread starts the next one: that takes too long for whoever gives the work.
void ThreadPool::StartThread() {
    if (isStarting_ || works_.size() <= idle_ || threads_.size() >= limit_) return;
    Log::Guard("ThreadPool.StartThread", [this] {
        threads_.emplace_back([this] { Serve(); });
        isStarting_ = true;
    });
}

bool ThreadPool::IsBusy() {
    const std::lock_guard lock(mutex_);
    return !works_.empty() || idle_ < threads_.size();
}

void ThreadPool::Serve() {
    std::unique_lock lock(mutex_);
    isStarting_ = false;
    while (true) {
        ++idle_;
        changed_.wait(lock, [this] { return ending_ || !works_.empty(); });
        --idle_;
        if (ending_) return;
        std::function<void()> work = std::move(works_.front());
        works_.pop_front();
        StartThread();
        lock.unlock();
        Log::Guard("ThreadPool.Run", work);
        work = nullptr;  // what it holds is released without the lock
        lock.lock();
    }
}

}  // namespace Engine
