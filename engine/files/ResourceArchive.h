#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>

namespace Engine {

// Resources that come together in one ZIP file. Opening it unpacks them all, on whatever thread it happens.
class ResourceArchive {
public:
    // Null for content that is no whole archive.
    static std::shared_ptr<const ResourceArchive> Open(std::string_view content);

    // The content of such a ZIP file, for files by their names with extension: the same for the same files.
    static std::string Pack(const std::map<std::string, std::string>& files);

    // The content of a file, by its name without folder and extension; null when there is none.
    const std::string* Find(std::string_view name) const;

private:
    std::map<std::string, std::string, std::less<>> files_;
};

}  // namespace Engine
