#pragma once

#include <string>

namespace Engine {

// Where the application's files are: Global<Folders>(). Whoever wants another place sets it before the first use.
//
// The folders to write in follow the desktop's conventions and are made when they are first asked for. What ships with
// the application lies in "resources" beside the program, or else where it was built.
class Folders {
public:
    static std::string Shipped();

    // Shipped files that are read by their full name, "versions.json".
    const std::string& ReadOnlyData();
    void SetReadOnlyData(std::string folder) { readOnlyData_ = std::move(folder); }
    // Shipped files that are asked for by path without extension; see Resources.
    const std::string& BuiltInResources();
    void SetBuiltInResources(std::string folder) { builtInResources_ = std::move(folder); }

    // Preferences and whatever must last.
    const std::string& Persistent();
    void SetPersistent(std::string folder);
    // What can be fetched or made again.
    const std::string& TemporaryCache();
    void SetTemporaryCache(std::string folder);
    // Both of them below one folder.
    void KeepAllIn(const std::string& folder);

private:
    std::string readOnlyData_;
    std::string builtInResources_;
    std::string persistent_;
    std::string temporaryCache_;
};

}  // namespace Engine
