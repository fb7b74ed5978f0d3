/*
 * Carries out the untyped half of the database access: the header's templates reduce a row type to
 * its table, an address and a size, and the code here builds the SQL, binds the fields and reads
 * them back by column name. A single row is written by one statement, a list inside
 * RunInTransaction. That method may be nested within a thread, because it holds a recursive mutex
 * and sets a savepoint for each call.
 */
#include "sky/catalog/sqlite/SQLiteConnection.h"

#include <sqlite3.h>

#include <algorithm>

#include "engine/base/Log.h"

namespace Tovu::SQLite {
namespace {

// The event decides what detail points to: the SQL text, or the running time in nanoseconds, of
// which 1500000 is logged as 1500 µs.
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

RowReader::RowReader(Statement statement, const Table& table) : statement_(std::move(statement)) {
    for (int i = 0; i < statement_.ColumnCount(); ++i) {
        // Result columns without a field are skipped, and fields without a result column keep the
        // value they had.
        for (const Column& column : table.columns) {
            if (column.name == statement_.ColumnName(i)) columns_.emplace_back(i, &column);
        }
    }
}

bool RowReader::Read(void* row) {
    // Stays at the end once there, because another step would start the statement over.
    atEnd_ = atEnd_ || !statement_.Step();
    if (atEnd_) return false;
    for (const auto& [i, column] : columns_) column->Set(row, statement_[i]);
    return true;
}

void SQLiteConnection::Closer::operator()(sqlite3* database) const {
    // Statements that are still alive keep the database open until the last of them is finalized.
    sqlite3_close_v2(database);
}

SQLiteConnection::SQLiteConnection(std::string databasePath) : databasePath_(std::move(databasePath)) {
    sqlite3* database = nullptr;
    const int code = sqlite3_open_v2(databasePath_.c_str(), &database,
                                     SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE | SQLITE_OPEN_FULLMUTEX, nullptr);
    // Owned before the check, since a failed open usually leaves a handle that must be closed too.
    database_.reset(database);
    if (code != SQLITE_OK) throw SQLiteError(code, std::string(sqlite3_errstr(code)) + ": " + databasePath_);
    // Otherwise a misspelt column reads as a text.
    sqlite3_db_config(database, SQLITE_DBCONFIG_DQS_DML, 0, nullptr);
}

void SQLiteConnection::SetBusyTimeout(std::chrono::milliseconds timeout) {
    busyTimeout_ = timeout;
    sqlite3_busy_timeout(database_.get(), static_cast<int>(timeout.count()));
}

void SQLiteConnection::RunInTransaction(const std::function<void()>& action) {
    const std::lock_guard lock(transaction_);
    const std::string savepoint = SaveTransactionPoint();
    try {
        action();
        // Releasing the outermost savepoint commits, and as that may fail it stands inside the
        // try.
        Release(savepoint);
    } catch (...) {
        // Undoes the work of outer calls as well; when the error reaches them, no transaction is
        // left and their Rollback does nothing.
        Rollback();
        throw;
    }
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
    // Doubles each quotation mark: a"b becomes "a""b".
    for (const char c : name) quoted.append(c == '"' ? 2 : 1, c);
    return quoted + '"';
}

SQLiteError SQLiteConnection::NoRow(std::string_view table) {
    return SQLiteError(SQLITE_NOTFOUND, "no such row in " + std::string(table));
}

const Column& SQLiteConnection::KeyOf(const SQLite::Table& table) {
    // Needs a table with a key column; the first one counts.
    return *std::ranges::find(table.columns, true, &Column::isKey);
}

bool SQLiteConnection::Read(const SQLite::Table& table, const Value& key, void* row) const {
    const std::string sql = "SELECT * FROM " + Quoted(table.name) + " WHERE " + Quoted(KeyOf(table).name) + " = ?";
    return RowReader(Prepare(sql, {key}), table).Read(row);
}

int SQLiteConnection::Insert(const AnyRows& rows, OnConflict onConflict) {
    std::string columns;
    std::string places;
    for (const Column& column : rows.table.columns) {
        columns += (columns.empty() ? "" : ", ") + Quoted(column.name);
        places += places.empty() ? "?" : ", ?";
    }
    return Write(rows, (onConflict == OnConflict::Replace ? "INSERT OR REPLACE INTO " : "INSERT INTO ") +
                           Quoted(rows.table.name) + " (" + columns + ") VALUES (" + places + ")");
}

int SQLiteConnection::Update(const AnyRows& rows) {
    std::string settings;
    std::string condition;
    for (const Column& column : rows.table.columns) {
        // Numbered places let the key stand in both SET and WHERE while bound once: a key id and a
        // name give SET "id" = ?1, "name" = ?2 WHERE "id" = ?1.
        const std::string setting = Quoted(column.name) + " = ?" + std::to_string(&column - &rows.table.columns[0] + 1);
        settings += (settings.empty() ? "" : ", ") + setting;
        if (column.isKey) condition = setting;
    }
    return Write(rows, "UPDATE " + Quoted(rows.table.name) + " SET " + settings + " WHERE " + condition);
}

int SQLiteConnection::Write(const AnyRows& rows, const std::string& sql) {
    int written = 0;
    const auto write = [&] {
        Statement statement = Prepare(sql);
        Args values(rows.table.columns.size());
        for (std::size_t i = 0; i < rows.count.value_or(1); ++i) {
            const void* row = static_cast<const char*>(rows.first) + i * rows.size;
            std::ranges::transform(rows.table.columns, values.begin(),
                                   [&](const Column& column) { return column.Get(row); });
            statement.Bind(values);
            written += statement.Run();
        }
    };
    // A list has a count, even when it is 0; a single row has none and needs no transaction of its
    // own, since one statement is atomic anyway.
    if (rows.count) {
        RunInTransaction(write);
    } else {
        write();
    }
    return written;
}

int SQLiteConnection::Delete(const SQLite::Table& table, const Value& key) {
    return Execute("DELETE FROM " + Quoted(table.name) + " WHERE " + Quoted(KeyOf(table).name) + " = ?", {key});
}

}  // namespace Tovu::SQLite
