#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "sky/catalog/sqlite/SQLiteStatement.h"

// How the fields of a plain record stand for the columns of a table. Each row type says it once:
//
//   template <>
//   const Table<Planet>& TableOf<Planet>() {
//       static const Table<Planet> table{"planet", {Key<&Planet::id>{"id"}, Field<&Planet::name>{"name"}}};
//       return table;
//   }
//
// Fields are integers, floating-point numbers, bools, enumerations, texts, or one of them in a std::optional. An empty
// text and an empty optional are NULL in the database.
namespace Tovu::SQLite {

template <class T>
inline constexpr bool IsOptional = false;
template <class T>
inline constexpr bool IsOptional<std::optional<T>> = true;

template <class T>
Value ToValue(const T& field) {
    if constexpr (IsOptional<T>) {
        return field ? ToValue(*field) : Value();
    } else if constexpr (std::is_floating_point_v<T>) {
        return static_cast<double>(field);
    } else if constexpr (std::is_same_v<T, std::string>) {
        return field.empty() ? Value() : Value(field);
    } else {
        return static_cast<std::int64_t>(field);
    }
}

template <class T>
T FromCell(const Cell& cell) {
    if constexpr (IsOptional<T>) {
        return cell.IsNull() ? T() : T(FromCell<typename T::value_type>(cell));
    } else if constexpr (std::is_floating_point_v<T>) {
        return static_cast<T>(cell.Real());
    } else if constexpr (std::is_same_v<T, std::string>) {
        return cell.Text();
    } else {
        return static_cast<T>(cell.Integer());
    }
}

template <class Row>
struct Column {
    std::string_view name;
    Value (*get)(const Row&);
    void (*set)(Row&, const Cell&);
    bool isKey = false;
};

template <auto Member>
struct Field {
    std::string_view name;

    template <class Row>
    operator Column<Row>() const {
        return {name, [](const Row& row) { return ToValue(row.*Member); },
                [](Row& row, const Cell& cell) {
                    row.*Member = FromCell<std::remove_reference_t<decltype(row.*Member)>>(cell);
                }};
    }
};

// The column that single rows are found, updated and deleted by.
template <auto Member>
struct Key {
    std::string_view name;

    template <class Row>
    operator Column<Row>() const {
        Column<Row> column = Field<Member>{name};
        column.isKey = true;
        return column;
    }
};

template <class Row>
struct Table {
    std::string_view name;
    std::vector<Column<Row>> columns;
};

template <class Row>
const Table<Row>& TableOf();

}  // namespace Tovu::SQLite
