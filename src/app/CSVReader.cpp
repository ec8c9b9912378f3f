/*
 * Turns text tables, or JSON lists of records, into rows whose cells are already typed. Parse
 * takes the text line by line, splits each line at its commas, and lets Convert decide for each
 * cell whether it is a whole number, another number or a text. ParseJson fills the same rows from
 * parsed data. Rows share ownership of a header with the source and the column names, by which
 * Find looks up cells and Place and Fail say where an error lies.
 */
#include "app/CSVReader.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>
#include <optional>

#include "runtime/base/Data.h"
#include "runtime/resources/Resources.h"

namespace varnholt {

using runtime::Data;
using runtime::DataError;

struct CSVReader::Row::Header {
    std::string source;
    std::vector<std::string> columns;
};

// --- numbers, always written with a point ------------------------------------------------------------------

static std::string_view Trim(std::string_view text) {
    constexpr std::string_view kBlanks = " \t\n\v\f\r";
    const size_t first = text.find_first_not_of(kBlanks);
    return first == text.npos ? "" : text.substr(first, text.find_last_not_of(kBlanks) - first + 1);
}

static std::optional<int> ReadWhole(std::string_view text) {
    text = Trim(text);
    // from_chars takes a minus but no plus, so a plus is dropped here. In "+-5" it stays, and the
    // text is refused instead of read as -5.
    if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
    int value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    // The whole text must be used up: "12a" and "1.5" are refused, and so is 3000000000, which
    // doesn't fit an int. ReadDecimal gets the next try.
    if (error != std::errc() || end != text.data() + text.size()) return {};
    return value;
}

// Sign before or behind, or (2) for -2; a currency sign; 1,000; .5; 1e3.
static std::optional<float> ReadDecimal(std::string_view text) {
    constexpr std::string_view kCurrency = "¤";
    const auto dropCurrency = [&] {
        if (text.starts_with(kCurrency))
            text.remove_prefix(kCurrency.size());
        else if (text.ends_with(kCurrency))
            text.remove_suffix(kCurrency.size());
        text = Trim(text);
    };
    const auto isSign = [](char c) { return c == '+' || c == '-'; };

    text = Trim(text);
    bool negative = false;
    if (text.starts_with('(') && text.ends_with(')')) {
        negative = true;
        text = text.substr(1, text.size() - 2);
    }
    dropCurrency();
    // Brackets have already given the sign, so another one inside them, as in "(-2)", is left in
    // place and refused below.
    if (!negative && !text.empty() && (isSign(text.front()) || isSign(text.back()))) {
        const bool before = isSign(text.front());
        negative = (before ? text.front() : text.back()) == '-';
        before ? text.remove_prefix(1) : text.remove_suffix(1);
        // Again, for a currency sign that stood behind the sign: "-¤5" has its ¤ in front only
        // now.
        dropCurrency();
    }
    // What is left starts with a digit, or with a point and a digit; "inf", "nan" and hexadecimal forms
    // don't.
    const auto isDigit = [&](size_t at) { return at < text.size() && text[at] >= '0' && text[at] <= '9'; };
    // The bool serves as an index: ".5" is checked at 1, "5" at 0.
    if (!isDigit(text.starts_with('.'))) return {};

    std::string digits(text);
    // Commas go only from the part before the point or exponent: "1,000.5" becomes 1000.5, while
    // "1.0,5" keeps its comma and is refused. Where they stand isn't checked, so "1,5" reads as
    // 15. Even "1,000" comes back as a float, which Row::Int doesn't accept.
    const size_t groupsEnd = std::min(digits.find_first_of(".eE"), digits.size());
    digits.erase(std::remove(digits.begin(), digits.begin() + long(groupsEnd), ','),
                 digits.begin() + long(groupsEnd));
    double value = 0;
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), value);
    if (error != std::errc() || end != digits.data() + digits.size()) return {};
    // A double beyond the range of float has no defined conversion. The value has no sign yet, so
    // one comparison is enough; the cell stays a text.
    if (value > double(std::numeric_limits<float>::max())) return {};
    return float(negative ? -value : value);
}

static Cell Convert(std::string_view text) {
    // Most cells that are no numbers show it with their first character.
    if (text.empty() || (static_cast<unsigned char>(text.front()) >= 'A' && text.front() != "¤"[0]))
        return std::string(text);
    // Whole numbers go first, or 12 would become a float and fail in Row::Int.
    if (const auto whole = ReadWhole(text)) return *whole;
    if (const auto decimal = ReadDecimal(text)) return *decimal;
    return std::string(text);
}

// --- lines and cells ---------------------------------------------------------------------------------------

// Takes the first line off `text`. CR LF and LF CR are one break.
static std::string_view TakeLine(std::string_view& text) {
    const size_t end = text.find_first_of("\r\n");
    const std::string_view line = text.substr(0, end);
    if (end == text.npos) {
        text = {};
        return line;
    }
    // Only two different characters make one break. "\n\n" is two, so the empty line between them
    // is still returned and counted.
    const bool pair = end + 1 < text.size() && (text[end + 1] == '\r' || text[end + 1] == '\n') &&
                      text[end] != text[end + 1];
    text.remove_prefix(end + (pair ? 2 : 1));
    return line;
}

// A comma separates if an even number of double quotes follows it in the line.
template <class Take>
static void Split(std::string_view line, Take take) {
    // In a,"b,c",d the commas have 2, 1 and 0 quotes after them, so the middle one stays in its
    // cell. At least one cell is taken, even from an empty line.
    auto quotesLeft = std::count(line.begin(), line.end(), '"');
    size_t start = 0;
    for (size_t i = 0; i < line.size(); ++i) {
        if (line[i] == '"') --quotesLeft;
        if (line[i] != ',' || quotesLeft % 2 != 0) continue;
        take(line.substr(start, i - start));
        start = i + 1;
    }
    take(line.substr(start));
}

// Quotes at both ends go before the conversion, so "5" in quotes is still a number. Doubled quotes
// inside a cell stay doubled.
static Cell ReadCell(std::string_view cell) {
    while (cell.starts_with('"')) cell.remove_prefix(1);
    while (cell.ends_with('"')) cell.remove_suffix(1);
    if (cell.find('\\') == cell.npos) return Convert(cell);
    std::string text(cell);
    // Backslashes are dropped, not interpreted: a backslash and an n leave just the n.
    std::erase(text, '\\');
    return Convert(text);
}

std::vector<CSVReader::Row> CSVReader::Parse(std::string_view text, std::string_view source) {
    // The UTF-8 byte order mark would otherwise become part of the first column's name, and Find
    // would miss that column.
    if (text.starts_with("\xef\xbb\xbf")) text.remove_prefix(3);
    const auto header = std::make_shared<Row::Header>();
    header->source = source;
    Split(TakeLine(text), [&](std::string_view column) { header->columns.emplace_back(column); });

    std::vector<Row> rows;
    for (int number = 2; !text.empty(); ++number) {
        const std::string_view line = TakeLine(text);
        // A line whose first cell is empty is no row. With an odd number of quotes the leading
        // comma doesn't separate, so that line is kept.
        const bool beginsEmpty = line.starts_with(',') && std::count(line.begin(), line.end(), '"') % 2 == 0;
        if (line.empty() || beginsEmpty) continue;
        Row& row = rows.emplace_back();
        row.header = header;
        row.line = number;
        row.cells.reserve(header->columns.size());
        Split(line, [&](std::string_view cell) {
            // With 3 columns, a fourth cell finds 3 stored and sets the flag; as nothing more is
            // stored, it stays set. A shorter line just has fewer cells, and Find returns null for
            // the rest.
            row.isTooLong = row.cells.size() == header->columns.size();
            if (!row.isTooLong) row.cells.push_back(ReadCell(cell));
        });
    }
    return rows;
}

std::vector<CSVReader::Row> CSVReader::Read(std::string_view path) {
    const std::string file = std::string(path) + ".csv";
    return Parse(runtime::Resources::Text(file), file);
}

std::vector<CSVReader::Row> CSVReader::ParseJson(std::string_view text, std::string_view source) {
    const Data document = Data::Parse(text, source);
    if (!document.IsList())
        throw DataError(std::string(source) + ": expected a list, found " + document.ToText());
    std::vector<Row> rows;
    for (const Data& record : document.items) {
        Row& row = rows.emplace_back();
        // Each record gets a header of its own, since records may differ in their names.
        const auto header = std::make_shared<Row::Header>();
        header->source = source;
        row.header = header;
        // The position in the list, from 1, not a line of the text. It and the header are set
        // before the check below because Place needs both.
        row.line = int(rows.size());
        if (!record.IsRecord())
            throw DataError(row.Place() + ": expected a record, found " + record.ToText());
        for (size_t i = 0; i < record.items.size(); ++i) {
            const Data& value = record.items[i];
            const double number = value.number;
            if (value.IsText())
                row.cells.emplace_back(value.text);
            else if (!value.IsNumber())
                continue;  // no column has such values
            else if (number == std::floor(number) && std::abs(number) <= std::numeric_limits<int>::max())
                row.cells.emplace_back(int(number));
            else
                row.cells.emplace_back(float(number));
            // Reached only if a cell was added, so that names and cells keep the same indices when
            // a value is skipped.
            header->columns.push_back(record.names[i]);
        }
    }
    return rows;
}

// --- a row -------------------------------------------------------------------------------------------------

// Of two columns with one name, the later one counts.
const Cell* CSVReader::Row::Find(std::string_view column) const {
    // Goes through the cells, not the columns: there are never more cells than columns, so both
    // indices hold.
    for (size_t i = cells.size(); i-- > 0;)
        if (header->columns[i] == column) return &cells[i];
    return nullptr;
}

std::string CSVReader::Row::Place() const { return header->source + ":" + std::to_string(line); }

void CSVReader::Row::Fail(std::string_view column, std::string_view what) const {
    throw DataError(Place() + ", column " + std::string(column) + ": " + std::string(what));
}

int CSVReader::Row::Int(std::string_view column) const {
    const Cell* cell = Find(column);
    if (!cell) Fail(column, "there is no such cell");
    const int* value = std::get_if<int>(cell);
    if (!value) Fail(column, "must be a whole number");
    // So that sums and products of what tables hold don't overflow.
    constexpr int kMostInATable = 100'000'000;
    // Widened first, because the absolute value of the lowest int doesn't fit an int. 100,000,000
    // itself still passes.
    if (std::abs(std::int64_t(*value)) > kMostInATable) Fail(column, "is larger than any number needs to be");
    return *value;
}

// The reference points into this row and lives no longer than its cells. An empty cell is a text,
// but a name such as 123 was read as a number and fails here.
const std::string& CSVReader::Row::Text(std::string_view column) const {
    const Cell* cell = Find(column);
    if (!cell) Fail(column, "there is no such cell");
    if (const std::string* value = std::get_if<std::string>(cell)) return *value;
    Fail(column, "must be a text, but reads as a number");
}

}  // namespace varnholt
