#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

// The files that ship with the application, by path without extension: Global<Resources>().
//
//   Global<Resources>().Find("Textures/Interface/Arrow@2", "png jpg")
//
// The paths are read once, so that asking for what is missing costs next to nothing.
class Resources {
public:
    Resources();

    // The whole path of the file that has one of these extensions (empty: any); null when there is none.
    const std::string* Find(std::string_view path, std::string_view extensions = {}) const;

    std::optional<std::string> Read(std::string_view path, std::string_view extensions = {}) const;
    std::optional<std::string> ReadText(std::string_view path, std::string_view extensions = {}) const;

private:
    std::map<std::string, std::vector<std::string>, std::less<>> files_;
};

}  // namespace Engine
