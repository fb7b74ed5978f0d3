/*
 * Reads and moves the place where a feed stopped, kept by name in the table feed_cursors.
 */
#include "sky/catalog/sqlite/FeedCursor.h"

#include "engine/base/Log.h"

namespace Tovu::Sky {

std::string GetFeedCursor(ShippedDatabase& database, const std::string& feed) {
    std::string cursor;
    Engine::Log::Guard("GetFeedCursor", [&] {
        if (const auto* connection = database.Find()) {
            const char* const sql = "SELECT cursor FROM feed_cursors WHERE name = ?";
            // A missing row and a NULL cursor both give an empty text.
            cursor = connection->ExecuteScalar<std::string>(sql, {feed}).value_or("");
        }
    });
    return cursor;
}

void SetFeedCursor(SQLite::SQLiteConnection& connection, const std::string& feed, const std::string& cursor) {
    // Changes only a row that exists already; an empty cursor is stored as NULL.
    connection.Execute("UPDATE feed_cursors SET cursor = ? WHERE name = ?", {SQLite::ToValue(cursor), feed});
}

}  // namespace Tovu::Sky
