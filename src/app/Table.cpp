/*
 * Turns table files into rows for a callback and cell texts into values. ReadTable passes each row
 * on as it comes, adds the row's place to range errors, and logs the file before raising again, so
 * callers still have to handle the failure.
 */
#include "app/Table.h"

#include <algorithm>
#include <charconv>
#include <stdexcept>

#include "runtime/base/Data.h"
#include "runtime/base/Log.h"

namespace varnholt {

std::string WithLineBreaks(std::string text) {
    std::replace(text.begin(), text.end(), '$', '\n');
    return text;
}

std::vector<std::string_view> Split(std::string_view text, char separator) {
    std::vector<std::string_view> pieces;
    while (!text.empty()) {
        const size_t end = std::min(text.find(separator), text.size());
        if (end > 0) pieces.push_back(text.substr(0, end));
        // The last piece has no separator behind it, so the step is capped at what is left. "a__b"
        // at '_' gives "a" and "b".
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    return pieces;
}

int ToInt(std::string_view text) {
    int value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    // Parsing stops at the first foreign character, so the end is compared too: "12a" would
    // otherwise pass as 12. An empty text is refused as well.
    if (error != std::errc() || end != text.data() + text.size())
        throw DataError("\"" + std::string(text) + "\" is no whole number");
    return value;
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
