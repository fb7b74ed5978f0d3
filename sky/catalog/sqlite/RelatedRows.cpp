/*
 * Selects the rows of a table by a whole list of keys in one statement.
 */
#include "sky/catalog/sqlite/RelatedRows.h"

#include <nlohmann/json.hpp>

#include "common/foundation/basics/Json.h"

namespace Tovu::SQLite {

RowReader RowsOfKeys(const SQLiteConnection& connection, const Table& table, const std::string& column,
                     const std::vector<Value>& keys, const std::string& rest) {
    // All keys travel as one JSON text, so a single "?" serves 3 keys or 3000, and an empty list
    // finds no rows.
    Json list = Json::array();
    for (const Value& key : keys) std::visit([&](const auto& value) { list.push_back(value); }, key);
    const std::string sql = "SELECT * FROM " + SQLiteConnection::Quoted(table.name) + " WHERE " + column +
                            " IN (SELECT value FROM json_each(?))" + rest;
    return RowReader(connection.Prepare(sql, {JsonText(list)}), table);
}

}  // namespace Tovu::SQLite
