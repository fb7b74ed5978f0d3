#include "sky/catalog/sqlite/SQLiteConnection.h"

#include <sqlite3.h>

#include "engine/base/Log.h"

namespace Tovu::SQLite {
namespace {

int LogStatement(unsigned event, void*, void* statement, void* detail) {
    if (event == SQLITE_TRACE_STMT) {
        Engine::Log::Info(std::string("SQLite: ") + static_cast<const char*>(detail));
    } else {
        const auto nanoseconds = *static_cast<const sqlite3_int64*>(detail);
        Engine::Log::Info("SQLite: " + std::to_string(nanoseconds / 1000) +
                          " µs: " + sqlite3_sql(static_cast<sqlite3_stmt*>(statement)));
    }
    return 0;
}

}  // namespace

void SQLiteConnection::Closer::operator()(sqlite3* database) const {
    sqlite3_close_v2(database);
}

SQLiteConnection::SQLiteConnection(std::string databasePath) : databasePath_(std::move(databasePath)) {
    sqlite3* database = nullptr;
    const int code = sqlite3_open_v2(databasePath_.c_str(), &database,
                                     SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE | SQLITE_OPEN_FULLMUTEX, nullptr);
    database_.reset(database);
    if (code != SQLITE_OK) throw SQLiteError(code, std::string(sqlite3_errstr(code)) + ": " + databasePath_);
    // Otherwise a misspelt column reads as a text.
    sqlite3_db_config(database, SQLITE_DBCONFIG_DQS_DML, 0, nullptr);
}

void SQLiteConnection::SetBusyTimeout(std::chrono::milliseconds timeout) {
    busyTimeout_ = timeout;
    sqlite3_busy_timeout(database_.get(), static_cast<int>(timeout.count()));
}

bool SQLiteConnection::IsInTransaction() const {
    return database_ && !sqlite3_get_autocommit(database_.get());
}

void SQLiteConnection::Rollback() {
    if (IsInTransaction()) Execute("ROLLBACK");
}

std::string SQLiteConnection::SaveTransactionPoint() {
    std::string savepoint = "S" + std::to_string(++savepoints_);
    Execute("SAVEPOINT " + Quoted(savepoint));
    return savepoint;
}

void SQLiteConnection::SetTrace(Trace trace) {
    const unsigned events = trace == Trace::Times        ? SQLITE_TRACE_PROFILE
                            : trace == Trace::Statements ? SQLITE_TRACE_STMT
                                                         : 0;
    sqlite3_trace_v2(database_.get(), events, events ? LogStatement : nullptr, nullptr);
}

std::string SQLiteConnection::Quoted(std::string_view name) {
    std::string quoted = "\"";
    for (const char c : name) quoted.append(c == '"' ? 2 : 1, c);
    return quoted + '"';
}

SQLiteError SQLiteConnection::NoRow(std::string_view table) {
    return SQLiteError(SQLITE_NOTFOUND, "no such row in " + std::string(table));
}

std::string SQLiteConnection::SelectSql(const Names& names) {
    return "SELECT * FROM " + Quoted(names.table) + " WHERE " + Quoted(names.key) + " = ?";
}

std::string SQLiteConnection::InsertSql(const Names& names, OnConflict onConflict) {
    std::string columns;
    std::string places;
    for (const std::string_view column : names.columns) {
        columns += (columns.empty() ? "" : ", ") + Quoted(column);
        places += places.empty() ? "?" : ", ?";
    }
    return (onConflict == OnConflict::Replace ? "INSERT OR REPLACE INTO " : "INSERT INTO ") + Quoted(names.table) +
           " (" + columns + ") VALUES (" + places + ")";
}

std::string SQLiteConnection::UpdateSql(const Names& names) {
    std::string settings;
    std::string condition;
    for (std::size_t i = 0; i < names.columns.size(); ++i) {
        const std::string setting = Quoted(names.columns[i]) + " = ?" + std::to_string(i + 1);
        settings += (settings.empty() ? "" : ", ") + setting;
        if (names.columns[i] == names.key) condition = setting;
    }
    return "UPDATE " + Quoted(names.table) + " SET " + settings + " WHERE " + condition;
}

std::string SQLiteConnection::DeleteSql(const Names& names) {
    return "DELETE FROM " + Quoted(names.table) + " WHERE " + Quoted(names.key) + " = ?";
}

}  // namespace Tovu::SQLite
