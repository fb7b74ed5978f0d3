/*
 * Reads and writes whole files, splits text and parses numbers, and reports failures as
 * exceptions.
 */
#include "tools/places/Text.h"

#include <cerrno>
#include <charconv>
#include <stdexcept>
#include <system_error>

#include "engine/files/Files.h"

namespace Places {

std::string ReadFile(const std::string& path) {
    auto content = Engine::Files::Read(path);
    // errno has to be read before another call can change it.
    if (!content) throw std::system_error(errno, std::generic_category(), path);
    return *std::move(content);
}

void WriteFile(const std::string& path, std::string_view content) {
    if (!Engine::Files::Write(path, content)) throw std::system_error(errno, std::generic_category(), path);
}

// The parts are views into the caller's text. With a comma, "a,,b" gives an empty part in the
// middle, but "a," gives only "a", and empty text gives no parts.
std::vector<std::string_view> Split(std::string_view text, char separator) {
    std::vector<std::string_view> parts;
    while (!text.empty()) {
        const std::string_view part = text.substr(0, text.find(separator));
        parts.push_back(part);
        text.remove_prefix(std::min(part.size() + 1, text.size()));
    }
    return parts;
}

double ToNumber(std::string_view text) {
    double number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // The number must fill the whole text, so "12 " throws, and so does an empty text.
    if (error != std::errc() || end != text.data() + text.size()) {
        throw std::runtime_error("no number: \"" + std::string(text) + "\"");
    }
    return number;
}

}  // namespace Places
