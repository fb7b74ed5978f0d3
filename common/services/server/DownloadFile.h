#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "common/foundation/basics/Cancelable.h"

// Fetches a file of the web:
//
//   DownloadFile::Load(address, path, {.etagCheck = true}, [](DownloadFile::DownloadStatus status) { ... });
//
// The old file stays until the new one is whole. The answer comes on the main thread in a later frame.
namespace Tovu::Network::DownloadFile {

struct Params {
    bool existCheck = false;                          // a file that is there already is good enough
    bool etagCheck = false;                           // asks whether it has changed, by the tag that came with it
    bool dateCheck = false;                           // the same by its date
    bool isTakenLater = false;                        // the tag that comes with it counts from Taken on
    std::string contentType;                          // "image/*"; empty for any
    std::int64_t mostBytes = std::int64_t{32} << 20;  // a longer file is refused
    std::vector<std::pair<std::string, std::string>> header;
};

enum class DownloadStatus {
    Complete,
    NotModified,   // the old file is still right
    LoadingError,  // and the old file stays
    WriteError,
};
using Complete = std::function<void(DownloadStatus)>;

void Load(const std::string& url, const std::string& path, Params parameters, Complete complete);
// Looks at the old file on another thread, one after the other. Until then the download can be cancelled: nothing
// happens then.
std::shared_ptr<ICancelable> EnqueueLoad(const std::string& url, const std::string& path, Params parameters,
                                         Complete complete);

// What is in the file has its place. Where the application ended before that, the next start fetches it again.
void Taken(const std::string& path);

// The tag that came with the file; empty for none, and for a file that is not there.
std::string LoadEtagFromFile(const std::string& path);

}  // namespace Tovu::Network::DownloadFile
