/*
 * Hands file contents from callers to one background thread, through a queue under a mutex.
 * Callers add at the back and return; the thread takes from the front, writes with the mutex
 * released and calls the failure callbacks itself. One condition variable serves both directions:
 * new work wakes the thread, finished work wakes those who wait in Finish.
 */
#include "engine/files/FileWriter.h"

#include <algorithm>
#include <cerrno>
#include <utility>

#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/files/Files.h"

namespace Engine {

// Its thread needs the clock up to the end, and only what was made before the writer outlives it.
FileWriter::FileWriter() {
    Global<Clock>();
}

FileWriter::~FileWriter() {
    {
        const std::lock_guard lock(mutex_);
        stops_ = true;
    }
    changed_.notify_all();
    if (thread_.joinable()) thread_.join();
}

void FileWriter::Write(std::string path, std::string content, std::function<void()> failed) {
    {
        const std::lock_guard lock(mutex_);
        // Only the last waiting entry is replaced, which keeps the order between files: A, A, B, A
        // becomes A, B, A.
        if (waiting_.empty() || waiting_.back().path != path) waiting_.push_back({std::move(path), {}, {}});
        waiting_.back().content = std::move(content);
        waiting_.back().failed.push_back(std::move(failed));
        if (!thread_.joinable()) thread_ = std::thread([this] { Run(); });
    }
    changed_.notify_all();
}

// Must not be called from a `failed` callback: busyWith_ is cleared only after the callbacks
// return, so the wait would not end.
void FileWriter::Finish() {
    std::unique_lock lock(mutex_);
    changed_.wait(lock, [this] { return waiting_.empty() && busyWith_.empty(); });
}

void FileWriter::Finish(const std::string& path) {
    std::unique_lock lock(mutex_);
    changed_.wait(lock, [&] { return busyWith_ != path && !std::ranges::count(waiting_, path, &Work::path); });
}

void FileWriter::Run() {
    std::unique_lock lock(mutex_);
    while (true) {
        changed_.wait(lock, [this] { return stops_ || !waiting_.empty(); });
        // Stops only with an empty queue, so that the destructor still gets everything written.
        if (waiting_.empty()) return;
        const Work work = std::move(waiting_.front());
        waiting_.pop_front();
        busyWith_ = work.path;
        lock.unlock();
        if (Files::Write(work.path, work.content, Files::Flush::Wait, Files::Readers::Owner)) {
            // For the case that the file gets damaged: the copy may come to the disk when it likes.
            Files::Write(CopyOf(work.path), work.content, Files::Flush::Start, Files::Readers::Owner);
        } else {
            const int error = errno;
            for (const auto& failed : work.failed) {
                // A callback may change errno, so the next one gets it anew.
                errno = error;
                failed();
            }
        }
        lock.lock();
        busyWith_.clear();
        changed_.notify_all();
    }
}

}  // namespace Engine
