#pragma once

#include <string>

#include "sky/catalog/sqlite/ShippedDatabase.h"

namespace Tovu::Sky {

// Where the last page of a server's changes ended that a database has taken, by the name of the feed.

// Empty at first, and when the database fails: never throws.
std::string GetFeedCursor(ShippedDatabase& database, const std::string& feed);
void SetFeedCursor(SQLite::SQLiteConnection& connection, const std::string& feed, const std::string& cursor);

}  // namespace Tovu::Sky
