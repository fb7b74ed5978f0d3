/*
 * Finds the folders for shipped, lasting and temporary files and remembers each in a string, where
 * empty means not chosen yet. A getter fills its string at the first call, while a setter called
 * earlier keeps the default from being used. The two folders for writing go through the same
 * setters either way, and these also make them.
 */
#include "engine/files/Folders.h"

#include <cstdlib>
#include <filesystem>

#include "engine/base/Log.h"
#include "engine/files/Files.h"

namespace Engine {
namespace {

// The folder that a variable of the desktop names, or its usual place in the home folder.
std::string OfDesktop(const char* variable, const char* usual) {
    // XDG_DATA_HOME=/data gives /data/quenvar; unset or relative, it gives .local/share/quenvar
    // below HOME. Without HOME, the system's temporary folder takes its place.
    const char* named = std::getenv(variable);
    if (named && *named == '/') return Files::Join(named, "quenvar");  // relative ones are to be ignored
    const char* home = std::getenv("HOME");
    const std::string base = home && *home ? home : std::filesystem::temp_directory_path().string();
    return Files::Join(Files::Join(base, usual), "quenvar");
}

// The person's places and plans lie there.
void Make(const std::string& folder) {
    // A folder that exists keeps its rights; only a new one is made private. A failure is just
    // logged, and the path stays in use.
    if (!Files::FolderExists(folder) && !Files::MakePrivateFolder(folder))
        Log::Error("Folders.Make: cannot make the folder " + folder);
}

}  // namespace

std::string Folders::Shipped() {
    std::error_code error;
    const std::filesystem::path program = std::filesystem::read_symlink("/proc/self/exe", error);
    const std::string beside = program.parent_path() / "resources";
    return Files::FolderExists(beside) ? beside : QUENVAR_RESOURCES;
}

const std::string& Folders::ReadOnlyData() {
    if (readOnlyData_.empty()) readOnlyData_ = Shipped();
    return readOnlyData_;
}

const std::string& Folders::BuiltInResources() {
    if (builtInResources_.empty()) builtInResources_ = Shipped();
    return builtInResources_;
}

const std::string& Folders::Persistent() {
    if (persistent_.empty()) SetPersistent(OfDesktop("XDG_DATA_HOME", ".local/share"));
    return persistent_;
}

void Folders::SetPersistent(std::string folder) {
    persistent_ = std::move(folder);
    Make(persistent_);
}

const std::string& Folders::TemporaryCache() {
    if (temporaryCache_.empty()) SetTemporaryCache(OfDesktop("XDG_CACHE_HOME", ".cache"));
    // People clear such folders at any time.
    if (!Files::FolderExists(temporaryCache_)) Files::MakePrivateFolder(temporaryCache_);
    return temporaryCache_;
}

void Folders::SetTemporaryCache(std::string folder) {
    temporaryCache_ = std::move(folder);
    Make(temporaryCache_);
}

void Folders::KeepAllIn(const std::string& folder) {
    // This goes first so that the folder itself is made private. Making "cache" first would create
    // its parent with default rights, and Make would then leave it so.
    SetPersistent(folder);
    SetTemporaryCache(Files::Join(folder, "cache"));
}

}  // namespace Engine
