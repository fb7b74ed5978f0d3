#pragma once

#include <functional>
#include <string>
#include <unordered_map>
#include <vector>

#include "sky/catalog/sqlite/SQLiteConnection.h"

namespace Tovu::SQLite {

// The rows whose column holds one of the keys.
RowReader RowsOfKeys(const SQLiteConnection& connection, const Table& table, const std::string& column,
                     const std::vector<Value>& keys, const std::string& rest);

// Hands the rows of another table to the records that they belong to, with one question for all of them.
//
//   ForRelatedRows(connection, satellites, &Satellite::Id, &Tle::satelliteId, "satelliteId",
//                  [](Satellite& satellite, const Tle& row) { satellite.Tle = row; });
//
// Records may also be pointers. The rest of the statement may narrow and order the rows.
template <class Row, class Record, class KeyMember, class Key, class Take>
void ForRelatedRows(const SQLiteConnection& connection, std::vector<Record>& records, KeyMember key, Key Row::*owner,
                    const std::string& column, Take take, const std::string& rest = {}) {
    std::unordered_map<Key, std::size_t> places;
    std::vector<Value> keys;
    for (const Record& record : records) {
        places[std::invoke(key, record)] = keys.size();
        keys.push_back(ToValue(std::invoke(key, record)));
    }
    RowReader rows = RowsOfKeys(connection, TableOf<Row>(), column, keys, rest);
    for (Row row; rows.Read(&row);) take(records[places.at(row.*owner)], row);
}

}  // namespace Tovu::SQLite
