#pragma once

#include <algorithm>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "sky/catalog/sqlite/SQLiteConnection.h"

namespace Tovu::SQLite {

// The rows of one table that meet some conditions.
//
//   const TableQuery<Star> bright = connection.Table<Star>().Where("constellationId", 3).OrderBy("magnitude");
//   for (const Star& star : bright.Take(10).ToVector()) ...
//
// Each operation answers a new query and leaves this one as it is. Nothing is read before one of the last operations.
template <class Row>
class TableQuery {
public:
    explicit TableQuery(const SQLiteConnection& connection) : connection_(&connection) {}

    // Two conditions must both hold. Nothing equals nothing.
    TableQuery Where(std::string_view column, Value value) const {
        TableQuery query = *this;
        query.conditions_ += (conditions_.empty() ? " WHERE " : " AND ") + SQLiteConnection::Quoted(column) + " IS ?";
        query.args_.push_back(std::move(value));
        return query;
    }
    // One of the columns begins with the text, whatever characters that holds. Small Latin letters equal capitals.
    TableQuery WhereAnyBeginsWith(const std::vector<std::string>& columns, std::string_view text) const {
        // A range is compared faster than a pattern.
        const Value first = std::string(text);
        const Value last = std::string(text) + "\U0010FFFF";
        TableQuery query = *this;
        std::string alternatives = "FALSE";
        for (const std::string& column : columns) {
            const std::string value = "CAST(" + SQLiteConnection::Quoted(column) + " AS TEXT)";
            alternatives += " OR " + value + " COLLATE NOCASE BETWEEN ? AND ?";
            query.args_.insert(query.args_.end(), {first, last});
        }
        query.conditions_ += (conditions_.empty() ? " WHERE (" : " AND (") + alternatives + ")";
        return query;
    }
    // Later keys order what the earlier ones leave equal.
    TableQuery OrderBy(std::string_view column) const { return Ordered(SQLiteConnection::Quoted(column)); }
    TableQuery OrderByDescending(std::string_view column) const {
        return Ordered(SQLiteConnection::Quoted(column) + " DESC");
    }
    TableQuery Skip(int n) const {
        TableQuery query = *this;
        query.offset_ += n;
        if (limit_ != noLimit) query.limit_ = std::max(limit_ - n, 0);
        return query;
    }
    TableQuery Take(int n) const {
        TableQuery query = *this;
        query.limit_ = limit_ == noLimit ? n : std::min(limit_, n);
        return query;
    }

    std::vector<Row> ToVector() const { return Deferred().All(); }
    Rows<Row> Deferred() const { return connection_->template DeferredQuery<Row>(Sql(), args_); }
    int Count() const {
        return connection_->template ExecuteScalar<int>("SELECT count(*) FROM (" + Sql() + ")", args_).value_or(0);
    }
    std::optional<Row> FirstOrDefault() const { return Take(1).Deferred().Next(); }
    // These throw when there is no such row.
    Row First() const { return ElementAt(0); }
    Row ElementAt(int index) const {
        std::optional<Row> row = Skip(index).FirstOrDefault();
        return row ? *std::move(row) : throw SQLiteConnection::NoRow(TableOf<Row>().name);
    }

private:
    static constexpr int noLimit = -1;

    TableQuery Ordered(const std::string& key) const {
        TableQuery query = *this;
        query.order_ += (order_.empty() ? " ORDER BY " : ", ") + key;
        return query;
    }
    std::string Sql() const {
        return "SELECT * FROM " + SQLiteConnection::Quoted(TableOf<Row>().name) + conditions_ + order_ + " LIMIT " +
               std::to_string(limit_) + " OFFSET " + std::to_string(offset_);
    }

    const SQLiteConnection* connection_;
    std::string conditions_;
    std::vector<Value> args_;
    std::string order_;
    int limit_ = noLimit;
    int offset_ = 0;
};

template <class Row>
TableQuery<Row> SQLiteConnection::Table() const {
    return TableQuery<Row>(*this);
}

}  // namespace Tovu::SQLite
