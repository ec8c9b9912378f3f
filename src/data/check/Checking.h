// What all checks of the game's data share. A check reads its tables into rows that know where they stand:
//
//     for (const auto& tower : ReadRows<Tower>("Parameters/tower_parameter"))
//         if (tower.price <= 0) Fault(tower, &Tower::price, "must be above 0");
#pragma once

#include <set>

#include "app/Languages.h"
#include "app/Table.h"
#include "runtime/resources/Resources.h"
#include "runtime/scene/Describe.h"

namespace varnholt::Checking {

// The parts of the check. They use what those before them found.
void CheckTowers();
void CheckEnemies();
void CheckHeroes();
void CheckMaps();
void CheckChests();
void CheckTexts(const std::string& language);
void CheckWords();
void CheckPromises();
void CheckRanking();
void CheckShop();
void CheckPresents();
void CheckPrizes();
void CheckSounds();

void Fault(const std::string& place, const std::string& what);
int FaultCount();
void ForgetFaults();
std::set<std::string>& FilesRead();
std::set<std::string>& BrokenTables();  // with rows that can't be read; their order is no matter then

template <class Record>
struct Row : Record {
    std::string place;  // "Parameters/tower_parameter.csv:12"
};

template <class Record, class Value>
std::string ColumnOf(Value Record::*field) {
    for (const auto& column : Record::kColumns.all)
        if (const auto* found = std::get_if<Value Record::*>(&column.field); found && *found == field)
            return std::string(column.name);
    return "";
}
template <class Record, class Owner, class Value>
void Fault(const Row<Record>& row, Value Owner::*field, const std::string& what) {
    Fault(row.place + ", column " + ColumnOf(static_cast<Value Record::*>(field)), what);
}

// Lines that the reader would skip, columns that stand twice.
std::vector<CSVReader::Row> ReadLines(const std::string& path);
void CheckText(const CSVReader::Row& row, std::string_view column, Breaks breaks);

// Rows with a cell that can't be read are left out; their faults are logged.
template <class Record>
std::vector<Row<Record>> ReadRows(const std::string& path) {
    std::vector<Row<Record>> rows;
    for (const CSVReader::Row& line : ReadLines(path)) {
        try {
            rows.push_back({Record::kColumns.Read(line), line.Place()});
            for (const auto& column : Record::kColumns.all)
                if (std::holds_alternative<std::string Record::*>(column.field))
                    CheckText(line, column.name, column.breaks);
        } catch (const DataError& error) {
            Fault(error.what(), "the game would not read this table");
            BrokenTables().insert(path);
        }
    }
    return rows;
}

// Every combination once, from 0 and in order: {{&Tower::id, 5}, {&Tower::level, 5}}. Answers whether it is so.
template <class Record>
bool InOrder(const std::vector<Row<Record>>& rows, const std::string& path,
             const std::vector<std::pair<int Record::*, int>>& numbers) {
    if (BrokenTables().contains(path)) return false;
    size_t wanted = 1;
    for (const auto& [field, count] : numbers) wanted *= size_t(count);
    for (size_t i = 0; i < rows.size(); ++i) {
        size_t rest = i;
        for (size_t n = numbers.size(); n-- > 0; rest /= size_t(numbers[n].second)) {
            const int expected = int(rest % size_t(numbers[n].second));
            if (i < wanted && rows[i].*numbers[n].first == expected) continue;
            Fault(rows[i], numbers[n].first,
                  i < wanted ? "expected " + std::to_string(expected) : "one row too many");
            return false;
        }
    }
    if (rows.size() == wanted) return true;
    std::string missing;
    for (size_t rest = rows.size(), n = numbers.size(); n-- > 0; rest /= size_t(numbers[n].second))
        missing = ", " + ColumnOf(numbers[n].first) + " " + std::to_string(rest % size_t(numbers[n].second)) +
                  missing;
    Fault(path + ".csv", "has " + std::to_string(rows.size()) + " rows in place of " +
                             std::to_string(wanted) + "; the next is that of " + missing.substr(2));
    return false;
}

// A sheet below Parameters/Sheets, as a record or a sheet of records. Empty if it can't be read.
std::string SheetRow(const std::string& name, size_t row);  // for messages
Data ReadSheetData(const std::string& name);
template <class Value>
Value ReadSheet(const std::string& name) {
    Value value{};
    try {
        SceneObject& object = SceneObject::Create("Sheet");
        object.Destroy();
        Reading reading(object);
        ReadValue(ReadSheetData(name), value, reading);
    } catch (const DataError& error) {
        Fault("Parameters/Sheets/" + name + ".json", error.what());
    }
    return value;
}
template <class Record>
void IdsInOrder(const std::vector<Record>& rows, const std::string& sheet, int Record::*id, size_t count) {
    if (rows.size() != count) Fault(SheetRow(sheet, rows.size()), "needs " + std::to_string(count) + " rows");
    for (size_t i = 0; i < rows.size(); ++i)
        if (rows[i].*id != int(i)) Fault(SheetRow(sheet, i), "expected id " + std::to_string(i));
}

}  // namespace varnholt::Checking
