#pragma once

#include <atomic>
#include <chrono>
#include <functional>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "sky/catalog/sqlite/SQLiteTable.h"

namespace Tovu::SQLite {

template <class Row>
class TableQuery;  // in a header of its own

// Reads the rows of a running query, whatever their type.
class RowReader {
public:
    RowReader(Statement statement, const Table& table);

    // Fills a new row; false when there is none left.
    bool Read(void* row);

private:
    Statement statement_;
    std::vector<std::pair<int, const Column*>> columns_;
    bool atEnd_ = false;
};

// The rows of a running query, read one at a time.
template <class Row>
class Rows {
public:
    explicit Rows(Statement statement) : reader_(std::move(statement), TableOf<Row>()) {}

    std::optional<Row> Next() {
        std::optional<Row> row(std::in_place);
        if (!reader_.Read(&*row)) row.reset();
        return row;
    }

    std::vector<Row> All() {
        std::vector<Row> rows;
        while (reader_.Read(&rows.emplace_back())) {
        }
        rows.pop_back();
        return rows;
    }

private:
    RowReader reader_;
};

// One open database file.
//
//   SQLiteConnection connection("planets.sqlite");
//   connection.RunInTransaction([&] { connection.InsertAll(planets); });
//   connection.Table<Planet>().Where("parentId", 5).ToVector();
//   connection.Query<Planet>("SELECT * FROM planet WHERE radius > ?", {1000.0});
//
// Tables are read and written through row types; see SQLiteTable.h. Whatever fails throws SQLiteError. Calls may come
// from several threads, but a transaction belongs to the connection: whoever shares one keeps its statements together.
class SQLiteConnection {
public:
    using Args = std::vector<Value>;
    enum class OnConflict { Fail, Replace };

    // A missing file is made, without tables.
    explicit SQLiteConnection(std::string databasePath);

    const std::string& DatabasePath() const { return databasePath_; }
    void Close() { database_.reset(); }

    // How long a statement waits for a file that another connection has locked.
    std::chrono::milliseconds BusyTimeout() const { return busyTimeout_; }
    void SetBusyTimeout(std::chrono::milliseconds timeout);

    Statement Prepare(std::string_view sql, const Args& args = {}) const {
        return Statement(database_.get(), sql, args);
    }
    // Returns the number of rows changed.
    int Execute(std::string_view sql, const Args& args = {}) const { return Prepare(sql, args).Run(); }
    template <class T>
    std::optional<T> ExecuteScalar(std::string_view sql, const Args& args = {}) const {
        Statement statement = Prepare(sql, args);
        return statement.Step() ? std::optional(FromCell<T>(statement[0])) : std::nullopt;
    }
    // Each column of the result fills the field of its name.
    template <class Row>
    std::vector<Row> Query(std::string_view sql, const Args& args = {}) const {
        return DeferredQuery<Row>(sql, args).All();
    }
    template <class Row>
    Rows<Row> DeferredQuery(std::string_view sql, const Args& args = {}) const {
        return Rows<Row>(Prepare(sql, args));
    }

    template <class Row>
    TableQuery<Row> Table() const;
    // The row with this key; Get throws when there is none.
    template <class Row>
    std::optional<Row> Find(const Value& key) const {
        std::optional<Row> row(std::in_place);
        if (!Read(TableOf<Row>(), key, &*row)) row.reset();
        return row;
    }
    // Fills a new row of the table's type; false when there is none.
    bool Read(const SQLite::Table& table, const Value& key, void* row) const;
    template <class Row>
    Row Get(const Value& key) const {
        std::optional<Row> row = Find<Row>(key);
        return row ? *std::move(row) : throw NoRow(TableOf<Row>().name);
    }

    // These return the number of rows written or deleted. Those for many rows write all or none.
    template <class Row>
    int Insert(const Row& row, OnConflict onConflict = OnConflict::Fail) {
        return Insert(AnyRows(row), onConflict);
    }
    template <class Row>
    int InsertOrReplace(const Row& row) {
        return Insert(row, OnConflict::Replace);
    }
    template <class Row>
    int InsertAll(const std::vector<Row>& rows, OnConflict onConflict = OnConflict::Fail) {
        return Insert(AnyRows(rows), onConflict);
    }
    template <class Row>
    int Update(const Row& row) {
        return Update(AnyRows(row));
    }
    template <class Row>
    int UpdateAll(const std::vector<Row>& rows) {
        return Update(AnyRows(rows));
    }
    int Delete(const SQLite::Table& table, const Value& key);
    template <class Row>
    int Delete(const Value& key) {
        return Delete(TableOf<Row>(), key);
    }
    template <class Row>
    int Delete(const Row& row) {
        return Delete(TableOf<Row>(), KeyOf(TableOf<Row>()).Get(&row));
    }
    template <class Row>
    int DeleteAll() {
        return Execute("DELETE FROM " + Quoted(TableOf<Row>().name));
    }

    // What the action does happens whole or not at all: when it throws, everything since the outermost transaction
    // began is undone, and the error goes on to the caller. Another thread's transaction waits.
    void RunInTransaction(const std::function<void()>& action);
    bool IsInTransaction() const;
    void BeginTransaction() { Execute("BEGIN"); }
    void Commit() { Execute("COMMIT"); }
    void Rollback();
    // Points to go back to within a transaction; the first one begins it.
    std::string SaveTransactionPoint();
    void Release(std::string_view savepoint) { Execute("RELEASE " + Quoted(savepoint)); }
    void RollbackTo(std::string_view savepoint) { Execute("ROLLBACK TO " + Quoted(savepoint)); }

    // What goes to the log of each statement.
    enum class Trace { Nothing, Statements, Times };
    void SetTrace(Trace trace);

    // Any text as a name in a statement.
    static std::string Quoted(std::string_view name);
    static SQLiteError NoRow(std::string_view table);

private:
    // One row, or all of a list.
    struct AnyRows {
        template <class Row>
        explicit AnyRows(const Row& row) : table(TableOf<Row>()), first(&row), size(sizeof(Row)) {}
        template <class Row>
        explicit AnyRows(const std::vector<Row>& rows)
            : table(TableOf<Row>()), first(rows.data()), size(sizeof(Row)), count(rows.size()) {}

        const SQLite::Table& table;
        const void* first;
        std::size_t size;
        std::optional<std::size_t> count;
    };
    struct Closer {
        void operator()(sqlite3* database) const;
    };

    static const Column& KeyOf(const SQLite::Table& table);
    int Insert(const AnyRows& rows, OnConflict onConflict);
    int Update(const AnyRows& rows);
    int Write(const AnyRows& rows, const std::string& sql);
    std::string databasePath_;
    std::unique_ptr<sqlite3, Closer> database_;
    std::chrono::milliseconds busyTimeout_{};
    std::atomic<int> savepoints_ = 0;
    std::recursive_mutex transaction_;  // held while one runs
};

}  // namespace Tovu::SQLite
