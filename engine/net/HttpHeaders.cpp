#include "engine/net/HttpHeaders.h"

#include <algorithm>
#include <stdexcept>

#include "engine/net/Address.h"

namespace Engine {
namespace {

char Lower(char c) {
    return c >= 'A' && c <= 'Z' ? static_cast<char>(c + 32) : c;
}

bool IsSame(std::string_view a, std::string_view b) {
    return std::ranges::equal(a, b, {}, Lower, Lower);
}

bool IsNameCharacter(char c) {
    return (c >= '0' && c <= '9') || (Lower(c) >= 'a' && Lower(c) <= 'z') ||
           (c != '\0' && std::string_view("!#$%&'*+-.^_`|~").find(c) != std::string_view::npos);
}

std::string_view Trim(std::string_view text) {
    const auto isBlank = [](char c) { return c == ' ' || c == '\t' || c == '\r' || c == '\n'; };
    while (!text.empty() && isBlank(text.front())) text.remove_prefix(1);
    while (!text.empty() && isBlank(text.back())) text.remove_suffix(1);
    return text;
}

}  // namespace

void HttpHeaders::Set(std::string_view name, std::string_view value) {
    if (name.empty() || !std::ranges::all_of(name, IsNameCharacter)) {
        throw std::invalid_argument("\"" + Address::EscapeValue(name) + "\" is no name of a header");
    }
    const std::size_t bad = value.find_first_of(std::string_view("\r\n\0", 3));
    if (bad != value.npos) {
        const char* const what = value[bad] == '\r' ? "CR" : value[bad] == '\n' ? "LF" : "NUL";
        throw std::invalid_argument("The header \"" + std::string(name) + "\" may not hold the character " + what);
    }
    for (auto& [known, old] : lines_) {
        if (!IsSame(known, name)) continue;
        old = value;
        return;
    }
    lines_.emplace_back(name, value);
}

void HttpHeaders::Remove(std::string_view name) {
    std::erase_if(lines_, [&](const auto& line) { return IsSame(line.first, name); });
}

const std::string* HttpHeaders::Find(std::string_view name) const {
    for (const auto& [known, value] : lines_) {
        if (IsSame(known, name)) return &value;
    }
    return nullptr;
}

std::string HttpHeaders::Get(std::string_view name) const {
    const std::string* value = Find(name);
    return value ? *value : std::string();
}

void HttpHeaders::Receive(std::string_view line) {
    const std::size_t colon = line.find(':');
    if (colon == line.npos) return;
    const std::string_view name = Trim(line.substr(0, colon));
    const std::string_view value = Trim(line.substr(colon + 1));
    for (auto& [known, old] : lines_) {
        if (!IsSame(known, name)) continue;
        old.append(", ").append(value);
        return;
    }
    lines_.emplace_back(name, value);
}

}  // namespace Engine
