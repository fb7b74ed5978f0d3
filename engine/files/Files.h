#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Clock.h"

// Whole files and folders. Nothing here throws: a failure is an empty answer or false, and errno tells why. All calls
// may come from any thread. Content is a std::string, whether it is text or not.
namespace Engine::Files {

std::optional<std::string> Read(const std::string& path);
// As UTF-8 without a byte-order mark; UTF-16 with one is converted.
std::optional<std::string> ReadText(const std::string& path);

enum class Flush {
    Wait,   // on the disk when the call returns
    Start,  // on its way to the disk: outlives this process, and costs the main thread no wait
};
enum class Readers {
    Everyone,
    Owner,  // nobody but the user who runs this
};
// Writes beside the target and renames over it, so that the target is always whole: the old file or the new one. The
// folder must exist.
bool Write(const std::string& path, std::string_view content, Flush flush = Flush::Wait,
           Readers readers = Readers::Everyone);

bool Exists(const std::string& path);  // a file, not a folder
bool FolderExists(const std::string& path);
// By the application's clock, like all times that Write leaves.
std::optional<Clock::TimePoint> LastWriteTime(const std::string& path);
bool SetLastWriteTime(const std::string& path, Clock::TimePoint time);

// True also when there was nothing to delete.
bool Delete(const std::string& path);
bool DeleteFolder(const std::string& path);
// With all folders above it; true also when it exists.
bool MakeFolder(const std::string& path);
// One that only the user who runs this can open.
bool MakePrivateFolder(const std::string& path);
// Both replace the target and make its folder; a copy keeps the time of the last write.
bool Move(const std::string& source, const std::string& target);
bool Copy(const std::string& source, const std::string& target, Flush flush = Flush::Wait);
// All files, into a folder that may hold others already; false when one of them could not be copied.
bool CopyFolder(const std::string& source, const std::string& target);

enum class Depth { TopOnly, AllFolders };
// Paths of the files whose names match, those of a folder in alphabetical order before those of its subfolders.
std::vector<std::string> List(const std::string& folder, std::string_view pattern = "*", Depth depth = Depth::TopOnly);
// "*" stands for any run of characters, "?" for one.
bool Matches(std::string_view name, std::string_view pattern);

// "a" + "b/c" = "a/b/c", with one slash between them.
std::string Join(std::string_view folder, std::string_view path);
// "a/b.txt" with "png" or ".png" = "a/b.png"; without an extension, the path stays as it is.
std::string ChangeExtension(std::string_view path, std::string_view extension);

}  // namespace Engine::Files
