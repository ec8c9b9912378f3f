#include "app/Table.h"

#include <algorithm>
#include <stdexcept>

#include "runtime/base/Data.h"
#include "runtime/base/Log.h"

namespace varnholt {

std::string WithLineBreaks(std::string text) {
    std::replace(text.begin(), text.end(), '$', '\n');
    return text;
}

void ReadTable(const std::string& path, const std::function<void(const CSVReader::Row&)>& take) {
    try {
        for (const CSVReader::Row& row : CSVReader::Read(path)) {
            try {
                take(row);
            } catch (const std::out_of_range& error) {
                throw DataError(row.Place() + ": " + error.what());
            }
        }
    } catch (...) {
        TableReader::ShowError(path);
        throw;
    }
}

void TableReader::ShowError(std::string_view filePath) {
    Log::Error("File " + std::string(filePath) +
               ".csv không tồn tại hoặc dữ liệu trong file không đúng định dạng.");
}

}  // namespace varnholt
