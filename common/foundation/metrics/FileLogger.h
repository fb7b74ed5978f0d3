#pragma once

#include <fstream>
#include <mutex>
#include <string>

#include "common/foundation/startup/Singleton.h"
#include "engine/base/Log.h"

namespace Tovu {

// Copies every line of the log to "current_log.txt" in the data folder and to the crash reporter, from any thread. The
// log of the run before is "prev_log.txt".
class FileLogger : public Singleton<FileLogger> {
public:
    static std::string LogPath();
    static std::string PrevLogPath();

    void StartLog();
    void StopLog();
    void Flush();

    void OnDestroy() override { StopLog(); }

private:
    void HandleLog(const Engine::Log::Line& line);

    std::mutex mutex_;
    std::ofstream stream_;
    int count_ = 0;
    int listener_ = 0;
    bool isRunning_ = false;
};

}  // namespace Tovu
