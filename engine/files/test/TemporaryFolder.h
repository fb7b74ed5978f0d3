#pragma once

#include <stdlib.h>

#include <filesystem>
#include <string>

#include "engine/files/Files.h"

namespace Engine {

// For tests: an empty folder that goes with its content when this object does.
class TemporaryFolder {
public:
    TemporaryFolder() : path_(std::filesystem::temp_directory_path() / "quenvar-XXXXXX") {
        if (!mkdtemp(path_.data())) throw std::filesystem::filesystem_error("no temporary folder", path_, {});
    }
    TemporaryFolder(const TemporaryFolder&) = delete;
    ~TemporaryFolder() { Files::DeleteFolder(path_); }

    const std::string& Path() const { return path_; }
    std::string operator/(std::string_view path) const { return Files::Join(path_, path); }

private:
    std::string path_;
};

}  // namespace Engine
