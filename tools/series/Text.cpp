/*
 * Reads whitespace-separated columns of numbers from text files, and writes nested lists as
 * brace-enclosed source text. Number, List and Call format the single items, which WriteArrays
 * joins with commas and wraps into lines. A file that cannot be read or written, or a word that is
 * no number, throws std::runtime_error.
 */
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
        // The loop above ends both at the end of the line and at a word it cannot read; only the
        // first leaves the stream at its end.
        if (!columns.eof()) throw std::runtime_error("not a number in " + file.string() + ": " + line);
        if (!row.empty()) rows.push_back(std::move(row));
    }
    return rows;
}

void WriteArrays(const Arrays& arrays, const std::filesystem::path& file) {
    std::ofstream out(file, std::ios::binary);
    out << "// Written by compile_series; change tools/series, not this file.\n";
    for (const auto& items : arrays) {
        std::string line = "{";
        for (const std::string& item : items) {
            // Breaks come only between items, so an item longer than the limit stands whole on its
            // own line.
            if (line.size() + item.size() > 118) {
                out << line << "\n";
                line.clear();
            }
            line += item + ",";
        }
        out << line << "},\n";
    }
    if (!out.flush()) throw std::runtime_error("cannot write " + file.string());
}

std::string Number(double value, int decimals) {
    const double scale = std::pow(10, decimals);
    char buffer[32];
    // Without a precision, to_chars gives the fewest digits that read back exactly: 0.12345 with 3
    // decimals becomes 123 / 1000 and is written as 0.123.
    return {buffer, std::to_chars(buffer, buffer + sizeof buffer, std::round(value * scale) / scale).ptr};
}

std::string List(std::initializer_list<long long> numbers) {
    std::string text;
    for (const long long number : numbers) text += (text.empty() ? "{" : ",") + std::to_string(number);
    return text + "}";
}

std::string Call(const std::string& name, std::initializer_list<long long> numbers) {
    std::string list = List(numbers);
    list.front() = '(';
    list.back() = ')';
    return name + list;
}
