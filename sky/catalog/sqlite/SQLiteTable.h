#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "sky/catalog/sqlite/SQLiteStatement.h"

// How the fields of a plain record stand for the columns of a table. Each row type says it once, of any row:
//
//   template <>
//   Table Describe(const Planet& row) {
//       return {"planet", {Key("id", row.id), {"name", row.name}}};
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

struct Column {
    template <class T>
    Column(std::string_view name, const T& field)
        : name(name),
          field(reinterpret_cast<std::intptr_t>(&field)),
          get([](const void* field) { return ToValue(*static_cast<const T*>(field)); }),
          set([](void* field, const Cell& cell) { *static_cast<T*>(field) = FromCell<T>(cell); }) {}

    Value Get(const void* row) const { return get(static_cast<const char*>(row) + field); }
    void Set(void* row, const Cell& cell) const { set(static_cast<char*>(row) + field, cell); }

    std::string_view name;
    std::intptr_t field;  // where it is in a row
    Value (*get)(const void* field);
    void (*set)(void* field, const Cell& cell);
    bool isKey = false;
};

// The column that single rows are found, updated and deleted by.
template <class T>
Column Key(std::string_view name, const T& field) {
    Column column(name, field);
    column.isKey = true;
    return column;
}

struct Table {
    std::string_view name;
    std::vector<Column> columns;
};

template <class Row>
Table Describe(const Row& row);

template <class Row>
const Table& TableOf() {
    static const Table table = [] {
        const Row row{};
        Table described = Describe(row);
        for (Column& column : described.columns) column.field -= reinterpret_cast<std::intptr_t>(&row);
        return described;
    }();
    return table;
}

}  // namespace Tovu::SQLite
