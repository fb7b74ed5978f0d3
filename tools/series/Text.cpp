#include "tools/series/Text.h"

#include <charconv>
#include <cmath>
#include <fstream>
#include <sstream>
#include <stdexcept>

std::vector<Row> ReadColumns(const std::filesystem::path& file) {
    std::ifstream in(file);
    if (!in) throw std::runtime_error("cannot read " + file.string());
    std::vector<Row> rows;
    for (std::string line; std::getline(in, line);) {
        std::istringstream columns(line);
        Row row;
        for (double value; columns >> value;) row.push_back(value);
        if (!columns.eof()) throw std::runtime_error("not a number in " + file.string() + ": " + line);
        if (!row.empty()) rows.push_back(std::move(row));
    }
    return rows;
}

SourceFile::SourceFile(const std::string& header) {
    Line("// Written by compile_series; change tools/series, not this file.");
    Line("// clang-format off");
    Line("#include \"astronomy/mechanics/series/" + header + ".h\"");
    Line("");
    Line("namespace Tovu::Astronomy::Planets::Theory {");
}

void SourceFile::Table(const std::string& type, const std::string& name, const std::vector<std::string>& items) {
    Line("constexpr " + type + " " + name + "[] = {");
    std::string line;
    for (const std::string& item : items) {
        if (line.size() + item.size() > 118) {
            Line(line);
            line.clear();
        }
        line += item + ",";
    }
    Line(line + "};");
}

void SourceFile::Save(const std::filesystem::path& file) const {
    std::ofstream out(file, std::ios::binary);
    out << text_ << "}\n";
    if (!out.flush()) throw std::runtime_error("cannot write " + file.string());
}

std::string Number(double value, int decimals) {
    const double scale = std::pow(10, decimals);
    char buffer[32];
    return {buffer, std::to_chars(buffer, buffer + sizeof buffer, std::round(value * scale) / scale).ptr};
}

std::string List(std::initializer_list<std::string> items) {
    std::string text;
    for (const std::string& item : items) text += (text.empty() ? "{" : ",") + item;
    return text + "}";
}

std::string List(std::initializer_list<int> items) {
    std::string text;
    for (int item : items) text += (text.empty() ? "{" : ",") + std::to_string(item);
    return text + "}";
}
