#pragma once

#include <cstddef>
#include <map>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace Tovu {

class StringReader;

// A table of texts by tag, in the order of its file:
//
//   // Shown on buttons
//   "COMMON_OK" = "OK";
class StringList {
public:
    using Item = std::pair<std::string, std::string>;

    struct FormatError : std::runtime_error {
        using runtime_error::runtime_error;
    };
    // Throw a FormatError that says what is wrong, and where.
    static StringList Read(std::string_view text);
    static StringList Read(StringReader& reader);
    std::string ToString() const;

    std::size_t Count() const { return items_.size(); }
    auto begin() const { return items_.begin(); }
    auto end() const { return items_.end(); }
    std::vector<std::string> GetKeys() const;

    // Null for a tag that is not there.
    const std::string* Find(std::string_view key) const;
    bool Contains(std::string_view key) const { return Find(key); }

    // An empty text replaces nothing.
    void Add(std::string key, std::string value);
    bool Remove(std::string_view key);
    void Clear();

private:
    std::vector<Item> items_;
    std::map<std::string, std::size_t, std::less<>> positions_;
};

}  // namespace Tovu
