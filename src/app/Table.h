// Reading a table into records. A record lists its columns once:
//
//     struct Enemy {
//         int id = 0;
//         std::string name;
//         bool isBoss = false;
//         static const Columns<Enemy> kColumns;
//     };
//     const Columns<Enemy> Enemy::kColumns = {
//         {"id", &Enemy::id}, {"name", &Enemy::name}, {"boss", &Enemy::isBoss}};
//
//     ReadTable<Enemy>("Parameters/enemy_parameter", [&](const Enemy& row) { rows.push_back(row); });
//
// A column goes into a whole number, a text, or a flag that is set above 0. Every row must have a cell of the
// right kind for each column; columns that are not listed are ignored.
#pragma once

#include <functional>
#include <initializer_list>

#include "app/CSVReader.h"
#include "app/CustomComponent.h"

namespace varnholt {

std::string WithLineBreaks(std::string text);  // each $ becomes one
// For lists inside of a text: "0_2" at '_'. Empty pieces are dropped.
std::vector<std::string_view> Split(std::string_view text, char separator);
int ToInt(std::string_view text);  // raises DataError for anything but a whole number

enum class Breaks { No, AtDollar };

template <class Record>
class Columns {
public:
    struct Column {
        std::string_view name;
        std::variant<int Record::*, bool Record::*, std::string Record::*> field;
        Breaks breaks = Breaks::No;
    };
    const std::vector<Column> all;

    Columns(std::initializer_list<Column> columns) : all(columns) {}

    // For downloaded records, cells that are missing can count as 0.
    Record Read(const CSVReader::Row& row, bool allCells = true) const {
        Record record{};
        for (const Column& column : all) {
            if (!allCells && !row.Find(column.name)) continue;
            if (const auto number = std::get_if<int Record::*>(&column.field))
                record.*(*number) = row.Int(column.name);
            else if (const auto flag = std::get_if<bool Record::*>(&column.field))
                record.*(*flag) = row.Int(column.name) > 0;
            else {
                std::string& text = record.*std::get<std::string Record::*>(column.field);
                text = row.Text(column.name);
                if (column.breaks == Breaks::AtDollar) text = WithLineBreaks(std::move(text));
            }
        }
        return record;
    }
};

// Hands the rows to `take` in the order of the file. What goes wrong, there or here, is told by ShowError and
// raised again; what was taken before stays.
void ReadTable(const std::string& path, const std::function<void(const CSVReader::Row&)>& take);

template <class Record, class Take>
void ReadTable(const std::string& path, Take&& take) {
    ReadTable(path, [&](const CSVReader::Row& row) { take(Record::kColumns.Read(row)); });
}

// The base of components that read tables when they are created.
class TableReader : public CustomComponent {
public:
    static void ShowError(std::string_view filePath);
};

}  // namespace varnholt
