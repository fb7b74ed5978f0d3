/*
 * Writes numbered log lines to a file and passes the same text to the crash reporter. StartLog and
 * StopLog bracket the time in which a listener is attached; in between HandleLog runs on whichever
 * thread logs, and the mutex guards the stream and the counter.
 */
#include "common/foundation/metrics/FileLogger.h"

#include <fmt/format.h>

#include "common/foundation/metrics/CrashlyticsHelper.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"

namespace Tovu {
namespace {

std::string InData(const char* name) {
    return Engine::Files::Join(Engine::Global<Engine::Folders>().Persistent(), name);
}

}  // namespace

std::string FileLogger::LogPath() {
    return InData("current_log.txt");
}

std::string FileLogger::PrevLogPath() {
    return InData("prev_log.txt");
}

void FileLogger::StartLog() {
    if (isRunning_) return;
    // Has to come before the open, which empties the file.
    if (Engine::Files::Exists(LogPath())) Engine::Files::Move(LogPath(), PrevLogPath());
    stream_.open(LogPath(), std::ios::trunc);
    isRunning_ = true;
    listener_ = Engine::Log::AddListener([this](const Engine::Log::Line& line) { HandleLog(line); });
}

void FileLogger::HandleLog(const Engine::Log::Line& line) {
    // Indexed by the number of the kind, so the order must follow the log's enumeration.
    constexpr const char* kKinds[] = {"Error", "Assert", "Warning", "Log", "Exception"};
    const std::lock_guard lock(mutex_);
    const std::string text =
        fmt::format("{}: {}: {} stack: {}", count_++, kKinds[static_cast<int>(line.kind)], line.message, line.stack);
    stream_ << text << "\n";
    Metrics::CrashlyticsHelper::Log(text);
}

void FileLogger::Flush() {
    const std::lock_guard lock(mutex_);
    if (isRunning_) stream_.flush();
}

void FileLogger::StopLog() {
    if (!isRunning_) return;
    // Detached before the stream closes; the lock then lets a line that is being written finish.
    Engine::Log::RemoveListener(listener_);
    const std::lock_guard lock(mutex_);
    stream_.close();
    isRunning_ = false;
}

}  // namespace Tovu
