#include "common/services/server/ThreadedExtractor.h"

#include <atomic>

#include "common/services/server/Zip.h"
#include "engine/base/Log.h"
#include "engine/base/ThreadPool.h"

namespace Tovu {

using Engine::Log::Info;

void ThreadedExtractor::Extract(const std::string& source, const std::string& destination, ExtractMode mode,
                                std::function<void(ExtractResult)> complete) {
    auto* extractor = Instance();
    if (extractor) extractor->StartRoutine(extractor->Wait(source, destination, mode, std::move(complete)));
}

ThreadedExtractor::ExtractResult ThreadedExtractor::Run(const std::string& source, const std::string& destination,
                                                        ExtractMode mode) {
    try {
        if (mode == ExtractMode::FolderMode) {
            Zip::ExtractFiles(source, destination);
        } else {
            Zip::UnzipFile(source, destination);
        }
        return ExtractResult::Extracted;
    } catch (const std::exception& error) {
        Info(std::string("ThreadedExtractor.ThreadedExtractor exception: ") + error.what());
    }
    // What went wrong, the archive or the writing?
    try {
        if (mode == ExtractMode::FileMode || Zip::TestArchive(source)) return ExtractResult::ErrorUndefined;
        Info("TestArchive " + source + " failed");
        return ExtractResult::ErrorBadArchive;
    } catch (const std::exception& error) {
        Info(std::string("ThreadedExtractor.ThreadedExtractor exception: ") + error.what());
    }
    return ExtractResult::ErrorUndefined;
}

Engine::Routine ThreadedExtractor::Wait(std::string source, std::string destination, ExtractMode mode,
                                        std::function<void(ExtractResult)> complete) {
    const auto result = std::make_shared<std::atomic<ExtractResult>>(ExtractResult::NotReady);
    Engine::Global<Engine::ThreadPool>().Run([=] { *result = Run(source, destination, mode); });
    co_await Engine::Until([&] { return *result != ExtractResult::NotReady; });
    complete(*result);
}

}  // namespace Tovu
