#pragma once

#include <atomic>
#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

namespace Engine {

// Writes whole files on a thread of its own, in the order in which they were handed over: Global<FileWriter>().
//
// Only the user of this machine can read them, and each has a copy beside it. What is handed over is on the disk after
// Finish(), which the host calls when the application pauses, and after the end of the application.
class FileWriter {
public:
    FileWriter();
    ~FileWriter();

    // `failed` is called on the writer's thread, with errno as the write left it; also when a newer state of the same
    // file, which makes this one needless, could not be written.
    void Write(std::string path, std::string content, std::function<void()> failed);
    void Finish();
    // Waits for this file only.
    void Finish(const std::string& path);

    // Whether a change that a person made has been lost since somebody asked last, so that they can be told.
    bool TakeLoss() { return hasLoss_.exchange(false); }
    void ReportLoss() { hasLoss_ = true; }

    static std::string CopyOf(const std::string& path) { return path + ".copy"; }

private:
    struct Work {
        std::string path;
        std::string content;
        std::vector<std::function<void()>> failed;
    };
    void Run();

    std::mutex mutex_;
    std::condition_variable changed_;
    std::deque<Work> waiting_;
    std::string busyWith_;  // the path of the file that is being written
    bool stops_ = false;
    std::atomic<bool> hasLoss_ = false;
    std::thread thread_;  // begins with the first file
};

}  // namespace Engine
