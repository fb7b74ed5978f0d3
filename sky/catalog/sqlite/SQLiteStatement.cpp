/*
 * Wraps SQLite's prepared statements: the constructor compiles the SQL and binds the first values,
 * Step walks the rows that Cell reads, and Run finishes a statement and resets it for the next
 * Bind. Failures become SQLiteError. When preparing or stepping finds the file damaged, the file's
 * time is set to a fixed mark, which IsFoundDamaged looks for later.
 */
#include "sky/catalog/sqlite/SQLiteStatement.h"

#include <sqlite3.h>

#include "engine/files/Files.h"

namespace Tovu::SQLite {
namespace {

// Holds the connection's own lock, so that a result and what SQLite says about it belong together.
class Lock {
public:
    // SQLite's mutex is recursive, so Run can hold it while Step enters it again.
    explicit Lock(sqlite3* database) : mutex_(sqlite3_db_mutex(database)) { sqlite3_mutex_enter(mutex_); }
    Lock(const Lock&) = delete;
    ~Lock() { sqlite3_mutex_leave(mutex_); }

private:
    sqlite3_mutex* mutex_;
};

constexpr Engine::Clock::TimePoint kTimeOfDamage;  // of the last write, so that others see it

SQLiteError LastError(sqlite3* database, int code) {
    SQLiteError error(code, sqlite3_errmsg(database));
    if (error.IsDamage()) Engine::Files::SetLastWriteTime(sqlite3_db_filename(database, "main"), kTimeOfDamage);
    return error;
}

struct Binder {
    sqlite3_stmt* statement;
    int position;

    int operator()(std::nullptr_t) const { return sqlite3_bind_null(statement, position); }
    int operator()(std::int64_t value) const { return sqlite3_bind_int64(statement, position, value); }
    int operator()(double value) const { return sqlite3_bind_double(statement, position, value); }
    int operator()(const std::string& value) const {
        // SQLite copies the text, as the value may be gone before the statement steps.
        return sqlite3_bind_text64(statement, position, value.data(), value.size(), SQLITE_TRANSIENT, SQLITE_UTF8);
    }
};

}  // namespace

bool SQLiteError::IsDamage() const {
    return code_ == SQLITE_CORRUPT || code_ == SQLITE_NOTADB;
}

bool IsFoundDamaged(const std::string& path) {
    // A later write to the file gives it a new time and so removes the mark.
    return Engine::Files::LastWriteTime(path) == kTimeOfDamage;
}

bool Cell::IsNull() const {
    return sqlite3_column_type(statement_, column_) == SQLITE_NULL;
}

std::int64_t Cell::Integer() const {
    return sqlite3_column_int64(statement_, column_);
}

double Cell::Real() const {
    return sqlite3_column_double(statement_, column_);
}

std::string Cell::Text() const {
    // Fetched before its length, since this call may convert the value and sqlite3_column_bytes
    // then counts the converted text.
    const unsigned char* text = sqlite3_column_text(statement_, column_);
    if (!text) return {};
    return {reinterpret_cast<const char*>(text), static_cast<std::size_t>(sqlite3_column_bytes(statement_, column_))};
}

void Statement::Finalize::operator()(sqlite3_stmt* statement) const {
    sqlite3_finalize(statement);
}

Statement::Statement(sqlite3* database, std::string_view sql, const std::vector<Value>& args) : database_(database) {
    if (!database) throw SQLiteError(SQLITE_MISUSE, "the connection is closed");
    const Lock lock(database);
    sqlite3_stmt* statement = nullptr;
    const int code = sqlite3_prepare_v2(database, sql.data(), static_cast<int>(sql.size()), &statement, nullptr);
    if (code != SQLITE_OK) throw LastError(database, code);
    statement_.reset(statement);
    Bind(args);
}

void Statement::Bind(const std::vector<Value>& args) {
    int position = 0;
    for (const Value& value : args) {
        // Places count from 1. Too many values fail; places without a value keep what they had, at
        // first NULL.
        const int code = std::visit(Binder{statement_.get(), ++position}, value);
        if (code != SQLITE_OK) throw SQLiteError(code, sqlite3_errstr(code));
    }
}

bool Statement::Step() {
    const Lock lock(database_);
    const int code = sqlite3_step(statement_.get());
    if (code == SQLITE_ROW) return true;
    if (code == SQLITE_DONE) return false;
    // Read before the reset, and under the same lock, so that no other call replaces the message.
    const SQLiteError error = LastError(database_, code);
    sqlite3_reset(statement_.get());
    throw error;
}

int Statement::Run() {
    const Lock lock(database_);
    // The lock keeps other threads' changes out of the difference: 40 before and 43 after give 3,
    // rows changed by triggers included.
    const int before = sqlite3_total_changes(database_);
    while (Step()) {
    }
    sqlite3_reset(statement_.get());
    return sqlite3_total_changes(database_) - before;
}

int Statement::ColumnCount() const {
    return sqlite3_column_count(statement_.get());
}

std::string_view Statement::ColumnName(int column) const {
    return sqlite3_column_name(statement_.get(), column);
}

}  // namespace Tovu::SQLite
