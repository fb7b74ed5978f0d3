#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace Engine {

// Header lines in their order; names count without case.
class HttpHeaders {
public:
    // Replaces an earlier value. A name or value that could end its line, or a name with letters that none may have,
    // is refused: std::invalid_argument says which one and why.
    void Set(std::string_view name, std::string_view value);
    void Remove(std::string_view name);

    // Null when there is none.
    const std::string* Find(std::string_view name) const;
    // Empty when there is none.
    std::string Get(std::string_view name) const;

    // For what a server sent: lines with the same name become one list.
    void Receive(std::string_view line);

    auto begin() const { return lines_.begin(); }
    auto end() const { return lines_.end(); }

private:
    std::vector<std::pair<std::string, std::string>> lines_;
};

}  // namespace Engine
