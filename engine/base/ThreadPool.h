#pragma once

#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <thread>
#include <vector>

namespace Engine {

// Threads for work that must not hold up a frame: Global<ThreadPool>().
//
// They start when there is work for them. The destructor waits for what runs and drops what waits.
class ThreadPool {
public:
    ThreadPool();
    ~ThreadPool();

    // What the work throws is logged.
    void Run(std::function<void()> work);
    // Whether any work runs or waits.
    bool IsBusy();

private:
    void StartThread();
    void Serve();

    std::mutex mutex_;
    std::condition_variable changed_;
    std::deque<std::function<void()>> works_;
    std::vector<std::thread> threads_;
    std::size_t limit_;
    std::size_t idle_ = 0;
    bool isStarting_ = false;
    bool ending_ = false;
};

}  // namespace Engine
