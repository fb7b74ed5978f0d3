#pragma once

#include <filesystem>
#include <initializer_list>
#include <string>
#include <vector>

// What both compilers of series share: the published columns, and tables in C++.

using Row = std::vector<double>;
std::vector<Row> ReadColumns(const std::filesystem::path& file);

class SourceFile {
public:
    // Fills the tables that astronomy/mechanics/series/<header>.h declares.
    explicit SourceFile(const std::string& header);

    void Line(const std::string& text) { text_ += text + "\n"; }
    void Table(const std::string& type, const std::string& name, const std::vector<std::string>& items);
    void Save(const std::filesystem::path& file) const;

private:
    std::string text_;
};

// The shortest text that reads back as the value, which is rounded first.
std::string Number(double value, int decimals);
// "{1,2}"
std::string List(std::initializer_list<std::string> items);
std::string List(std::initializer_list<int> items);
