// Tables of text: comma-separated values below Resources/, a header line first. Most tables are read through
// a list of columns (Table.h); this is the reader beneath.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace varnholt {

// What a cell reads as: a whole number, any other number, or a text.
using Cell = std::variant<int, float, std::string>;

class CSVReader {
public:
    class Row {
    public:
        const Cell* Find(std::string_view column) const;  // none if the header or this line has no such cell
        // These raise DataError, with file, line and column, if the cell is missing or of another kind.
        int Int(std::string_view column) const;
        const std::string& Text(std::string_view column) const;
        std::string Place() const;  // "Parameters/enemy_parameter.csv:12"
        bool HasMoreThanHeader() const { return isTooLong; }  // the rest is dropped
        [[noreturn]] void Fail(std::string_view column, std::string_view what) const;

    private:
        friend class CSVReader;
        struct Header;
        std::shared_ptr<const Header> header;
        std::vector<Cell> cells;
        int line = 0;
        bool isTooLong = false;
    };

    // `path` has no ending: "Parameters/enemy_parameter". Raises DataError if there is no such table.
    static std::vector<Row> Read(std::string_view path);
    static std::vector<Row> Parse(std::string_view text, std::string_view source);
    // The same rows from a JSON list of records. Raises DataError for anything else.
    static std::vector<Row> ParseJson(std::string_view text, std::string_view source);
};

}  // namespace varnholt
