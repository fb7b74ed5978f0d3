/*
 * Records log lines for tests from its construction to its destruction. A listener added to the
 * log sorts them into two lists under a mutex, so lines may come from other threads while a test
 * reads.
 */
#pragma once

#include <mutex>
#include <string>
#include <vector>

#include "engine/base/Log.h"

namespace Tovu {

// Collects what is logged while it lives, and keeps it off the console.
class LogCapture {
public:
    LogCapture() {
        Engine::Log::SetEcho(false);
        // The listener holds the address of this object, which is why the class can't be copied.
        listener_ = Engine::Log::AddListener([this](const Engine::Log::Line& line) {
            const std::lock_guard lock(mutex_);
            lines_.emplace_back(line.message);
            // An error goes into both lists, so Lines() keeps the full order.
            if (line.kind == Engine::Log::Kind::Error || line.kind == Engine::Log::Kind::Exception) {
                errors_.emplace_back(line.message);
            }
        });
    }
    ~LogCapture() {
        // The listener has to go while the lists and the mutex it uses still exist.
        Engine::Log::RemoveListener(listener_);
        Engine::Log::SetEcho(true);
    }
    LogCapture(const LogCapture&) = delete;
    LogCapture& operator=(const LogCapture&) = delete;

    // Returns a copy, which later lines don't change.
    std::vector<std::string> Lines() const {
        const std::lock_guard lock(mutex_);
        return lines_;
    }
    // Error and exception lines.
    std::vector<std::string> Errors() const {
        const std::lock_guard lock(mutex_);
        return errors_;
    }

private:
    mutable std::mutex mutex_;
    std::vector<std::string> lines_;
    std::vector<std::string> errors_;
    int listener_;
};

}  // namespace Tovu
