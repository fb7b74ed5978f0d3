#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "sky/catalog/sqlite/SQLiteConnection.h"

namespace Tovu::SQLite {

// Which rows of a table, in which order. For what each operation does, see TableQuery.
class Selection {
public:
    explicit Selection(std::string_view table) : table_(table) {}

    Selection Where(std::string_view column, Value value) const;
    Selection WhereAnyBeginsWith(const std::vector<std::string>& columns, std::string_view text) const;
    Selection OrderBy(std::string_view column, const char* direction) const;
    Selection Skip(int n) const;
    Selection Take(int n) const;

    std::string Sql() const;
    const std::vector<Value>& Args() const { return args_; }

private:
    static constexpr int noLimit = -1;

    std::string_view table_;
    std::string conditions_;
    std::vector<Value> args_;
    std::string order_;
    int limit_ = noLimit;
    int offset_ = 0;
};

// The rows of one table that meet some conditions.
//
//   const TableQuery<Star> bright = connection.Table<Star>().Where("constellationId", 3).OrderBy("magnitude");
//   for (const Star& star : bright.Take(10).ToVector()) ...
//
// Each operation answers a new query and leaves this one as it is. Nothing is read before one of the last operations.
template <class Row>
class TableQuery {
public:
    explicit TableQuery(const SQLiteConnection& connection, Selection selection = Selection(TableOf<Row>().name))
        : connection_(&connection), selection_(std::move(selection)) {}

    // Two conditions must both hold. Nothing equals nothing.
    TableQuery Where(std::string_view column, Value value) const {
        return With(selection_.Where(column, std::move(value)));
    }
    // One of the columns begins with the text, whatever characters that holds. Small Latin letters equal capitals.
    TableQuery WhereAnyBeginsWith(const std::vector<std::string>& columns, std::string_view text) const {
        return With(selection_.WhereAnyBeginsWith(columns, text));
    }
    // Later keys order what the earlier ones leave equal.
    TableQuery OrderBy(std::string_view column) const { return With(selection_.OrderBy(column, "ASC")); }
    TableQuery OrderByDescending(std::string_view column) const { return With(selection_.OrderBy(column, "DESC")); }
    TableQuery Skip(int n) const { return With(selection_.Skip(n)); }
    TableQuery Take(int n) const { return With(selection_.Take(n)); }

    std::vector<Row> ToVector() const { return Deferred().All(); }
    Rows<Row> Deferred() const { return connection_->template DeferredQuery<Row>(selection_.Sql(), selection_.Args()); }
    int Count() const {
        const std::string sql = "SELECT count(*) FROM (" + selection_.Sql() + ")";
        return connection_->template ExecuteScalar<int>(sql, selection_.Args()).value_or(0);
    }
    std::optional<Row> FirstOrDefault() const { return Take(1).Deferred().Next(); }
    // These throw when there is no such row.
    Row First() const { return ElementAt(0); }
    Row ElementAt(int index) const {
        std::optional<Row> row = Skip(index).FirstOrDefault();
        return row ? *std::move(row) : throw SQLiteConnection::NoRow(TableOf<Row>().name);
    }

private:
    TableQuery With(Selection selection) const { return TableQuery(*connection_, std::move(selection)); }

    const SQLiteConnection* connection_;
    Selection selection_;
};

template <class Row>
TableQuery<Row> SQLiteConnection::Table() const {
    return TableQuery<Row>(*this);
}

}  // namespace Tovu::SQLite
