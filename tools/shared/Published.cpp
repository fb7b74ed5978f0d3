/*
 * Loads a table once and serves its fields as views into the loaded text. Each row keeps a pointer
 * to its table, through which it finds columns by name, so rows must not outlive the table. Text
 * and the number methods all go through Field.
 */
#include "tools/shared/Published.h"

#include <algorithm>
#include <stdexcept>

#include "tools/shared/Text.h"

namespace Catalogue {

Published::Row::Row(const Published& table, std::string_view line)
    : table_(&table), fields_(Tools::Split(line, '\t')) {}

std::string_view Published::Row::Field(std::string_view column) const {
    const auto found = std::ranges::find(table_->columns_, column);
    if (found == table_->columns_.end()) throw std::runtime_error("no column " + std::string(column));
    const auto i = static_cast<std::size_t>(found - table_->columns_.begin());
    // A line may end before its last columns; those count as empty, like fields with nothing in
    // them.
    return i < fields_.size() ? fields_[i] : std::string_view();
}

std::string Published::Row::Text(std::string_view column) const {
    return std::string(Field(column));
}

double Published::Row::Number(std::string_view column) const {
    const std::optional<double> number = OptionalNumber(column);
    return number ? *number
                  : throw std::runtime_error("no " + std::string(column) + " of " + std::string(fields_.at(0)));
}

std::optional<double> Published::Row::OptionalNumber(std::string_view column) const {
    const std::string_view text = Field(column);
    // Only an empty field means unknown; a written 0 is a number.
    return text.empty() ? std::nullopt : std::optional(Tools::ToNumber(text));
}

// The text is stored before it is split, as the column names and rows are views into it.
Published::Published(const std::string& path) : text_(Tools::ReadFile(path)) {
    const std::vector<std::string_view> lines = Tools::Split(text_, '\n');
    columns_ = Tools::Split(lines.at(0), '\t');
    rows_.reserve(lines.size());
    for (std::size_t i = 1; i < lines.size(); ++i) rows_.emplace_back(*this, lines[i]);
}

}  // namespace Catalogue
