#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "engine/base/Clock.h"
#include "engine/scene/Routine.h"

namespace Tovu::Sky {

// saved: what is stored is what the server has. notModified: nothing had to be written for it.
using DownloadAndSaveCallback = std::function<void(bool saved, bool notModified)>;

// One download for all who ask for it meanwhile, and none within an hour of the last success:
//
//   if (download->Join(completion)) Dispatcher::Add(Run(download));  // which ends with download->End(...)
//
// It belongs to the main thread.
class SharedDownload {
public:
    // False when a download runs already, or when there is no need for one. The completion may be empty.
    bool Join(DownloadAndSaveCallback completion);
    void End(bool saved, bool notModified);

private:
    std::optional<Engine::Clock::TimePoint> lastSuccess_;
    std::vector<DownloadAndSaveCallback> waiting_;
};

// Reads or writes a database beside the frames, after all that was asked for before. What the work throws comes out
// where it is awaited:
//
//   Engine::Routine writing = StorageWork([=] { database->Apply(*page); });  // GCC 12 breaks captures within co_await
//   co_await writing;
Engine::Routine StorageWork(std::function<void()> work);

}  // namespace Tovu::Sky
