/*
 * Builds the text of a SELECT and the list of its arguments side by side. Each operation copies
 * the selection, extends the copy and returns it, and Sql joins the pieces at the end. Conditions
 * and arguments grow together, because the question marks are filled in the order of the list.
 */
#include "sky/catalog/sqlite/TableQuery.h"

#include <algorithm>

namespace Tovu::SQLite {

Selection Selection::Where(std::string_view column, Value value) const {
    Selection selection = *this;
    // IS, unlike =, also holds between two nulls.
    selection.conditions_ += (conditions_.empty() ? " WHERE " : " AND ") + SQLiteConnection::Quoted(column) + " IS ?";
    selection.args_.push_back(std::move(value));
    return selection;
}

Selection Selection::WhereAnyBeginsWith(const std::vector<std::string>& columns, std::string_view text) const {
    // A range is compared faster than a pattern.
    const Value first = std::string(text);
    const Value last = std::string(text) + "\U0010FFFF";
    Selection selection = *this;
    // FALSE lets each column add its part with OR, and without columns no row matches.
    std::string alternatives = "FALSE";
    for (const std::string& column : columns) {
        const std::string value = "CAST(" + SQLiteConnection::Quoted(column) + " AS TEXT)";
        alternatives += " OR " + value + " COLLATE NOCASE BETWEEN ? AND ?";
        selection.args_.insert(selection.args_.end(), {first, last});
    }
    selection.conditions_ += (conditions_.empty() ? " WHERE (" : " AND (") + alternatives + ")";
    return selection;
}

Selection Selection::OrderBy(std::string_view column, const char* direction) const {
    Selection selection = *this;
    selection.order_ += (order_.empty() ? " ORDER BY " : ", ") + SQLiteConnection::Quoted(column) + " " + direction;
    return selection;
}

Selection Selection::Skip(int n) const {
    Selection selection = *this;
    selection.offset_ += n;
    // Take(10).Skip(3) leaves rows 4 to 10: limit 7, offset 3.
    if (limit_ != noLimit) selection.limit_ = std::max(limit_ - n, 0);
    return selection;
}

Selection Selection::Take(int n) const {
    Selection selection = *this;
    selection.limit_ = limit_ == noLimit ? n : std::min(limit_, n);
    return selection;
}

// SQLite takes OFFSET only after LIMIT, and a limit of -1 means none.
std::string Selection::Sql() const {
    return "SELECT * FROM " + SQLiteConnection::Quoted(table_) + conditions_ + order_ + " LIMIT " +
           std::to_string(limit_) + " OFFSET " + std::to_string(offset_);
}

}  // namespace Tovu::SQLite
