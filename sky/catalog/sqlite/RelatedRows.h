#pragma once

#include <nlohmann/json.hpp>
#include <string>
#include <unordered_map>
#include <vector>

#include "sky/catalog/sqlite/SQLiteConnection.h"

namespace Tovu::SQLite {

// Hands the rows of another table to the records that they belong to, with one question for all of them.
//
//   ForRelatedRows(connection, satellites, &Satellite::Id, &Tle::satelliteId, "satelliteId",
//                  [](Satellite& satellite, const Tle& row) { satellite.Tle = row; });
//
// The rest of the statement may narrow and order the rows.
template <class Row, class Record, class KeyMember, class Key, class Take>
void ForRelatedRows(const SQLiteConnection& connection, std::vector<Record>& records, KeyMember key, Key Row::*owner,
                    const std::string& column, Take take, const std::string& rest = {}) {
    std::unordered_map<Key, Record*> byKey;
    nlohmann::json keys = nlohmann::json::array();
    for (Record& record : records) {
        byKey[record.*key] = &record;
        keys.push_back(record.*key);
    }
    auto rows = connection.DeferredQuery<Row>("SELECT * FROM " + SQLiteConnection::Quoted(TableOf<Row>().name) +
                                                  " WHERE " + column + " IN (SELECT value FROM json_each(?))" + rest,
                                              {keys.dump()});
    while (const std::optional<Row> row = rows.Next()) take(*byKey.at((*row).*owner), *row);
}

}  // namespace Tovu::SQLite
