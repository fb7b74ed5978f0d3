/*
 * Reads and writes whole files for command line tools, and takes delimited text apart. A failure
 * becomes an exception, for files in most cases with the path in its message. What Split returns
 * are views into the caller's text, not copies, so that text must outlive them.
 */
#include "tools/shared/Text.h"

#include <zlib.h>

#include <cerrno>
#include <charconv>
#include <filesystem>
#include <memory>
#include <stdexcept>
#include <system_error>

#include "engine/files/Files.h"

namespace Tools {

std::string ReadFile(const std::string& path) {
    // gzread hands a file that is not packed through unchanged, so both kinds take this one way.
    const std::unique_ptr<gzFile_s, decltype(&gzclose)> file(gzopen(path.c_str(), "rb"), gzclose);
    if (!file) throw std::system_error(errno, std::generic_category(), path);
    std::string text;
    char part[1 << 16];
    int length = 0;
    while ((length = gzread(file.get(), part, sizeof part)) > 0) text.append(part, static_cast<std::size_t>(length));
    if (length < 0) throw std::runtime_error("cannot read " + path);
    return text;
}

void WriteFile(const std::string& path, std::string_view content) {
    std::error_code failed;  // then the file cannot be written either
    std::filesystem::create_directories(std::filesystem::path(path).parent_path(), failed);
    if (!Engine::Files::Write(path, content)) throw std::system_error(errno, std::generic_category(), path);
}

std::vector<std::string_view> Split(std::string_view text, char separator) {
    std::vector<std::string_view> parts;
    while (!text.empty()) {
        const std::string_view part = text.substr(0, text.find(separator));
        parts.push_back(part);
        // The last part has no separator behind it, hence the limit. "a,,b" gives "a", "" and "b";
        // "a," gives just "a".
        text.remove_prefix(std::min(part.size() + 1, text.size()));
    }
    return parts;
}

double ToNumber(std::string_view text) {
    double number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // from_chars stops at the first character that does not fit, so "12px" must be caught by where
    // it ended.
    if (error != std::errc() || end != text.data() + text.size()) {
        throw std::runtime_error("no number: \"" + std::string(text) + "\"");
    }
    return number;
}

}  // namespace Tools
