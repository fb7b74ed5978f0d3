#pragma once

#include <atomic>
#include <chrono>
#include <memory>
#include <mutex>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "sky/catalog/sqlite/SQLiteTable.h"

namespace Tovu::SQLite {

template <class Row>
class TableQuery;  // in a header of its own

// The rows of a running query, read one at a time.
template <class Row>
class Rows {
public:
    explicit Rows(Statement statement) : statement_(std::move(statement)) {
        for (int i = 0; i < statement_.ColumnCount(); ++i) {
            for (const Column<Row>& column : TableOf<Row>().columns) {
                if (column.name == statement_.ColumnName(i)) columns_.emplace_back(i, &column);
            }
        }
    }

    std::optional<Row> Next() {
        if (atEnd_ || !statement_.Step()) {
            atEnd_ = true;
            return std::nullopt;
        }
        std::optional<Row> row(std::in_place);
        for (const auto& [i, column] : columns_) column->set(*row, statement_[i]);
        return row;
    }

    std::vector<Row> All() {
        std::vector<Row> rows;
        while (std::optional<Row> row = Next()) rows.push_back(*std::move(row));
        return rows;
    }

private:
    Statement statement_;
    std::vector<std::pair<int, const Column<Row>*>> columns_;
    bool atEnd_ = false;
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
        return DeferredQuery<Row>(SelectSql(NamesOf<Row>()), {key}).Next();
    }
    template <class Row>
    Row Get(const Value& key) const {
        std::optional<Row> row = Find<Row>(key);
        return row ? *std::move(row) : throw NoRow(TableOf<Row>().name);
    }

    // These return the number of rows written or deleted. Those for many rows write all or none.
    template <class Row>
    int Insert(const Row& row, OnConflict onConflict = OnConflict::Fail) {
        return WriteRows(std::span(&row, 1), InsertSql(NamesOf<Row>(), onConflict));
    }
    template <class Row>
    int InsertOrReplace(const Row& row) {
        return Insert(row, OnConflict::Replace);
    }
    template <class Row>
    int InsertAll(const std::vector<Row>& rows, OnConflict onConflict = OnConflict::Fail) {
        int written = 0;
        RunInTransaction([&] { written = WriteRows(std::span(rows), InsertSql(NamesOf<Row>(), onConflict)); });
        return written;
    }
    template <class Row>
    int Update(const Row& row) {
        return WriteRows(std::span(&row, 1), UpdateSql(NamesOf<Row>()));
    }
    template <class Row>
    int UpdateAll(const std::vector<Row>& rows) {
        int written = 0;
        RunInTransaction([&] { written = WriteRows(std::span(rows), UpdateSql(NamesOf<Row>())); });
        return written;
    }
    template <class Row>
    int Delete(const Value& key) {
        return Execute(DeleteSql(NamesOf<Row>()), {key});
    }
    template <class Row>
    int Delete(const Row& row) {
        Value key;
        for (const Column<Row>& column : TableOf<Row>().columns) {
            if (column.isKey) key = column.get(row);
        }
        return Delete<Row>(key);
    }
    template <class Row>
    int DeleteAll() {
        return Execute("DELETE FROM " + Quoted(TableOf<Row>().name));
    }

    // What the action does happens whole or not at all: when it throws, everything since the outermost transaction
    // began is undone, and the error goes on to the caller. Another thread's transaction waits.
    template <class Action>
    void RunInTransaction(Action&& action) {
        const std::lock_guard lock(transaction_);
        const std::string savepoint = SaveTransactionPoint();
        try {
            action();
            Release(savepoint);
        } catch (...) {
            Rollback();
            throw;
        }
    }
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
    struct Names {
        std::string_view table;
        std::vector<std::string_view> columns;
        std::string_view key;
    };
    struct Closer {
        void operator()(sqlite3* database) const;
    };

    Statement Prepare(std::string_view sql, const Args& args) const { return Statement(database_.get(), sql, args); }

    template <class Row>
    static Names NamesOf() {
        Names names{TableOf<Row>().name, {}, {}};
        for (const Column<Row>& column : TableOf<Row>().columns) {
            names.columns.push_back(column.name);
            if (column.isKey) names.key = column.name;
        }
        return names;
    }
    static std::string SelectSql(const Names& names);
    static std::string InsertSql(const Names& names, OnConflict onConflict);
    static std::string UpdateSql(const Names& names);
    static std::string DeleteSql(const Names& names);

    template <class Row>
    int WriteRows(std::span<const Row> rows, const std::string& sql) {
        Statement statement = Prepare(sql, {});
        const auto& columns = TableOf<Row>().columns;
        Args values(columns.size());
        int written = 0;
        for (const Row& row : rows) {
            for (std::size_t i = 0; i < columns.size(); ++i) values[i] = columns[i].get(row);
            statement.Bind(values);
            written += statement.Run();
        }
        return written;
    }

    std::string databasePath_;
    std::unique_ptr<sqlite3, Closer> database_;
    std::chrono::milliseconds busyTimeout_{};
    std::atomic<int> savepoints_ = 0;
    std::recursive_mutex transaction_;  // held while one runs
};

}  // namespace Tovu::SQLite
