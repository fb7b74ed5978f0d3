#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>

namespace Engine {

// A text that people rely on, in a file of its own:
//
//   KeptFile file(path, IsJson);
//   std::string text = file.Read().value_or("{}");
//   ...
//   file.Write(text, [] { ... });  // called when that was not possible
//
// The FileWriter writes it, and a copy beside it with ".copy" added. Content that is not whole is kept with ".broken"
// added, and the copy takes its place.
class KeptFile {
public:
    using Check = bool (*)(std::string_view text);

    KeptFile(std::string path, Check isWhole) : path_(std::move(path)), isWhole_(isWhole) {}

    const std::string& Path() const { return path_; }

    // Nothing when there is no whole text.
    std::optional<std::string> Read();
    // Not so after a Read that failed for another reason. Then nobody knows what is there, and it must be read before
    // it is written over.
    bool IsKnown() const { return isKnown_; }

    // `failed` is called on the writer's thread, with errno as the write left it.
    void Write(std::string text, std::function<void()> failed) const;

private:
    std::string path_;
    Check isWhole_;
    bool isKnown_ = true;
};

}  // namespace Engine
