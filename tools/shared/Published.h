#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Catalogue {

// A published table: a line for each row, tabs between its fields, the names of the columns above them.
//
//   for (const Published::Row& star : Published(folder + "/stars.tsv.gz")) use(star.Number("ra"));
//
// A column that is not there, or a text in place of a number, throws.
class Published {
public:
    class Row {
    public:
        Row(const Published& table, std::string_view line);

        // Empty where nothing is known.
        std::string Text(std::string_view column) const;
        double Number(std::string_view column) const;
        int Integer(std::string_view column) const { return static_cast<int>(Number(column)); }
        std::optional<double> OptionalNumber(std::string_view column) const;

    private:
        std::string_view Field(std::string_view column) const;

        const Published* table_;
        std::vector<std::string_view> fields_;
    };

    explicit Published(const std::string& path);
    Published(const Published&) = delete;

    const std::vector<std::string_view>& Columns() const { return columns_; }
    auto begin() const { return rows_.begin(); }
    auto end() const { return rows_.end(); }

private:
    std::string text_;
    std::vector<std::string_view> columns_;
    std::vector<Row> rows_;
};

}  // namespace Catalogue
