#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace Tools {

// These throw when the file cannot be read or written. One packed by gzip is unpacked; missing folders are made.
std::string ReadFile(const std::string& path);
void WriteFile(const std::string& path, std::string_view content);

// The parts between the separators; a last one that is empty does not count.
std::vector<std::string_view> Split(std::string_view text, char separator);

// Throws for what is no number.
double ToNumber(std::string_view text);

}  // namespace Tools
