#include "sky/catalog/feeds/SharedDownload.h"

#include <atomic>
#include <exception>
#include <memory>
#include <utility>

#include "common/foundation/startup/BackgroundWorkQueue.h"
#include "engine/base/Global.h"
#include "engine/base/Log.h"

namespace Tovu::Sky {
namespace {

constexpr std::chrono::hours kDownloadDelay(1);

struct Storage {
    BackgroundWorkQueue queue;
};

void Call(const DownloadAndSaveCallback& completion, bool saved, bool notModified) {
    if (completion) Engine::Log::Guard("SharedDownload", [&] { completion(saved, notModified); });
}

}  // namespace

bool SharedDownload::Join(DownloadAndSaveCallback completion) {
    if (lastSuccess_ && Engine::Global<Engine::Clock>().IsRecent(*lastSuccess_, kDownloadDelay)) {
        Call(completion, true, true);
        return false;
    }
    waiting_.push_back(std::move(completion));
    return waiting_.size() == 1;
}

void SharedDownload::End(bool saved, bool notModified) {
    if (saved) lastSuccess_ = Engine::Global<Engine::Clock>().Utc();
    for (const auto& completion : std::exchange(waiting_, {})) Call(completion, saved, notModified);
}

Engine::Routine StorageWork(std::function<void()> work) {
    struct Result {
        std::exception_ptr error;
        std::atomic<bool> isThere = false;
    };
    const auto result = std::make_shared<Result>();
    Engine::Global<Storage>().queue.EnqueueWork([work = std::move(work), result] {
        try {
            work();
        } catch (...) {
            result->error = std::current_exception();
        }
        result->isThere = true;
    });
    co_await Engine::Until([&] { return result->isThere.load(); });
    // If the storage thread were the last to let go of it, the thread sanitizer would see a race.
    if (const std::exception_ptr error = std::exchange(result->error, nullptr)) std::rethrow_exception(error);
}

}  // namespace Tovu::Sky
