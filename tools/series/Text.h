#pragma once

#include <filesystem>
#include <initializer_list>
#include <string>
#include <vector>

// What both compilers of series share: the published columns, and numbers that a source can include.

using Row = std::vector<double>;
std::vector<Row> ReadColumns(const std::filesystem::path& file);

// What stands between the braces of a struct of arrays.
using Arrays = std::vector<std::vector<std::string>>;
void WriteArrays(const Arrays& arrays, const std::filesystem::path& file);

// The shortest text that reads back as the value, which is rounded first.
std::string Number(double value, int decimals);
// "{1,2}"
std::string List(std::initializer_list<long long> numbers);
// "name(1,2)"
std::string Call(const std::string& name, std::initializer_list<long long> numbers);
