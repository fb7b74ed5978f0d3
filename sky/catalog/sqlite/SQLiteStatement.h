#pragma once

#include <cstdint>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

struct sqlite3;
struct sqlite3_stmt;

namespace Tovu::SQLite {

class SQLiteError : public std::runtime_error {
public:
    SQLiteError(int code, const std::string& message) : std::runtime_error(message), code_(code) {}

    int Code() const { return code_; }  // as SQLite numbers them
    bool IsDamage() const;              // of the file

private:
    int code_;
};

// Whether a statement has found this file damaged.
bool IsFoundDamaged(const std::string& path);

// What a column can hold, and what is bound to a "?".
using Value = std::variant<std::nullptr_t, std::int64_t, double, std::string>;

// One column of the present row of a result.
class Cell {
public:
    Cell(sqlite3_stmt* statement, int column) : statement_(statement), column_(column) {}

    bool IsNull() const;
    std::int64_t Integer() const;
    double Real() const;
    std::string Text() const;

private:
    sqlite3_stmt* statement_;
    int column_;
};

// A prepared statement with its values. Everything here throws SQLiteError.
class Statement {
public:
    Statement(sqlite3* database, std::string_view sql, const std::vector<Value>& args = {});

    void Bind(const std::vector<Value>& args);
    // Goes to the next row of the result; false when there is none.
    bool Step();
    // Runs a statement without result and gets ready for the next values; returns the number of rows it changed.
    int Run();

    int ColumnCount() const;
    std::string_view ColumnName(int column) const;
    Cell operator[](int column) const { return Cell(statement_.get(), column); }

private:
    struct Finalize {
        void operator()(sqlite3_stmt* statement) const;
    };

    sqlite3* database_;
    std::unique_ptr<sqlite3_stmt, Finalize> statement_;
};

}  // namespace Tovu::SQLite
