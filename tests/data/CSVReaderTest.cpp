/*
 * Pins down how table text becomes rows: which cells turn into numbers, where lines and cells end,
 * and how a cell is found by its header. Text and downloaded JSON give the same kind of row, so
 * both are read through Find, Int and Text. Errors are part of the contract: asking for the wrong
 * type throws a DataError that names table, line and column.
 */
#include "app/CSVReader.h"

#include <gtest/gtest.h>

#include "app/Table.h"
#include "runtime/base/Data.h"

using namespace varnholt;

namespace {

// The text goes into the row raw, so its quotes and commas take part in the splitting as they
// would in a file.
Cell CellOf(const std::string& text) { return *CSVReader::Parse("a,b\nx," + text, "t").at(0).Find("b"); }

}  // namespace

TEST(CSVReader, TypesItsCells) {
    // Whole numbers stay whole while they fit an int, and 3000000000 becomes a float. Brackets and
    // a minus at the end negate, so (2) is -2. What no float can hold, such as 1e99, stays text.
    const std::pair<const char*, Cell> cases[] = {
        {" 12 ", 12},
        {"+7", 7},
        {"-2147483648", -2147483647 - 1},
        {"3000000000", 3e9f},
        {"1.5", 1.5f},
        {"1e3", 1000.f},
        {".5", .5f},
        {"(2)", -2.f},
        {"7-", -7.f},
        {"\"1,000\"", 1000.f},
        {"¤5", 5.f},
        {"12 a", "12 a"},
        {"", ""},
        {" ", " "},
        {"-", "-"},
        {"1e", "1e"},
        {"()", "()"},
        {"+-5", "+-5"},
        {"5-3", "5-3"},
        {"nan", "nan"},
        {"-inf", "-inf"},
        {"0x10", "0x10"},
        {"1e99", "1e99"},
        {"C:\\dir", "C:dir"},
        {"\"Fire, Ice\"", "Fire, Ice"},
        {"\"say \"\"hi\"\"\"", "say \"\"hi"},
        {"é", "é"},
    };
    for (const auto& [text, value] : cases) EXPECT_EQ(CellOf(text), value) << text;
}

TEST(CSVReader, SplitsLinesAtEveryKindOfBreakAndCellsOutsideOfQuotes) {
    // Each gives two rows. Empty lines are left out, and so is ",9", whose first cell is empty.
    for (const char* text :
         {"a,b\r1,2\r\r3,4", "a,b\r\n1,2\r\n3,4\r\n", "a,b\n1,2\n\n,9\n3,4", "a,b\n\r1,2\n\r3,4"}) {
        const auto rows = CSVReader::Parse(text, "t");
        ASSERT_EQ(rows.size(), 2u) << text;
        EXPECT_EQ(rows[1].Int("b"), 4);
    }
    EXPECT_TRUE(CSVReader::Parse("a,b", "t").empty());
    EXPECT_TRUE(CSVReader::Parse("", "t").empty());
    // A comma before a quote that never closes doesn't split, so the whole line is one cell. A
    // blank in the first cell is not empty and keeps its row.
    const auto unbalanced = CSVReader::Parse("a,b\nx,\"y\n,\"z\n ,5", "t");
    ASSERT_EQ(unbalanced.size(), 3u);
    EXPECT_EQ(unbalanced[0].Text("a"), "x,\"y");
    EXPECT_EQ(unbalanced[0].Find("b"), nullptr);
    EXPECT_EQ(unbalanced[1].Text("a"), ",\"z");
    EXPECT_EQ(unbalanced[2].Text("a"), " ");
}

TEST(CSVReader, GivesCellsByHeader) {
    // The byte-order mark is no part of the first header. Of two equal headers the later wins, so
    // id is 2 and not 1; a cell beyond the headers is ignored.
    const auto rows = CSVReader::Parse("\xef\xbb\xbfid,id, name\n1,2,x,beyond\n3", "t");
    EXPECT_EQ(rows[0].Int("id"), 2);
    EXPECT_EQ(rows[0].Text(" name"), "x");
    EXPECT_EQ(rows[1].Int("id"), 3) << "the later column has no cell in this line";
    try {
        rows[0].Text("id");
        FAIL();
    } catch (const DataError& error) {
        EXPECT_STREQ(error.what(), "t:2, column id: must be a text, but reads as a number");
    }
    EXPECT_THROW(CSVReader::Read("Parameters/no_such_table"), DataError);
}

TEST(CSVReader, ReadsDownloadedListsAsTheSameRows) {
    // A quoted "2" stays text, and a whole number too large for an int fails only when it is asked
    // for as one.
    const auto rows = CSVReader::ParseJson(R"([{"a": 1, "b": "2"}, {"b": 1.5}, {"a": 3000000000}])", "t");
    EXPECT_EQ(rows[0].Int("a"), 1);
    EXPECT_EQ(rows[0].Text("b"), "2");
    EXPECT_EQ(rows[1].Find("a"), nullptr);
    EXPECT_EQ(*rows[1].Find("b"), Cell(1.5f));
    EXPECT_THROW(rows[2].Int("a"), DataError);
    const auto more = CSVReader::ParseJson(R"([{"x": null, "y": [1], "a": 1, "z": true}])", "t");
    EXPECT_EQ(more[0].Int("a"), 1) << "what nobody asks for may be anything";
    EXPECT_THROW(more[0].Int("x"), DataError);
    for (const char* text : {"", "{}", "[1]", "<html>"})
        EXPECT_THROW(CSVReader::ParseJson(text, "t"), DataError) << text;
}
