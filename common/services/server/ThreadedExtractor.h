#pragma once

#include <functional>
#include <string>

#include "common/foundation/startup/Singleton.h"

namespace Tovu {

// Unpacks downloaded archives beside the frames:
//
//   ThreadedExtractor::Extract(archive, folder, ExtractMode::FolderMode, [](ExtractResult result) { ... });
//
// Any number at the same time. The answer comes on the main thread in a later frame.
class ThreadedExtractor : public Singleton<ThreadedExtractor> {
public:
    enum class ExtractMode {
        FileMode,    // one gzip-compressed file to another file
        FolderMode,  // a ZIP archive to a folder
    };
    enum class ExtractResult {
        NotReady,
        Extracted,
        ErrorBadArchive,  // a file in it is damaged
        ErrorUndefined,
    };

    static void Extract(const std::string& source, const std::string& destination, ExtractMode mode,
                        std::function<void(ExtractResult)> complete);

private:
    static ExtractResult Run(const std::string& source, const std::string& destination, ExtractMode mode);
    Engine::Routine Wait(std::string source, std::string destination, ExtractMode mode,
                         std::function<void(ExtractResult)> complete);
};

}  // namespace Tovu
