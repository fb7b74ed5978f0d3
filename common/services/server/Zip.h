#pragma once

#include <cstdint>
#include <optional>
#include <string>

// Unpacks downloaded archives. All of this reads and writes as long as it takes, so call it on another thread; failures
// are thrown. ThreadedExtractor does both for the main thread.
namespace Tovu::Zip {

// A small archive may hold a huge file, or very many: whoever expects more than this says so.
constexpr std::int64_t kMostBytes = std::int64_t{64} << 20;

// All files of a ZIP archive with their folders, but for ".ini" files and whatever would land outside the folder. Each
// file is whole or not there; those before a damaged one stay.
void ExtractFiles(const std::string& archive, const std::string& folder, std::int64_t mostBytes = kMostBytes);

// The content of one file of a ZIP archive; nothing when it has none of this name.
std::optional<std::string> ReadFile(const std::string& archive, const std::string& name,
                                    std::int64_t mostBytes = kMostBytes);

// One gzip-compressed file.
void UnzipFile(const std::string& source, const std::string& destination, std::int64_t mostBytes = kMostBytes);

// Whether all files of a ZIP archive are sound. Throws for a file that is no archive at all.
bool TestArchive(const std::string& archive);

}  // namespace Tovu::Zip
