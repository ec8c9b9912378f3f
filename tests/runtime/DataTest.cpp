/*
 * Checks the JSON form of Data by exact text, written, parsed and written again, and makes sure
 * that runaway nesting ends in a DataError instead of a stack overflow.
 */
#include "runtime/base/Data.h"

#include <gtest/gtest.h>

using namespace runtime;

TEST(Data, IsWrittenAsJsonThatReadsBackTheSame) {
    Data list = Data::List();
    // The second number needs more than 32 bits, so it shows that whole numbers are neither
    // narrowed nor rounded.
    list.items = {7, 1767225600123, -0.25, true, false, Data(), "", Data::Record(), Data::List()};
    Data record = Data::Record();
    record.Member("all") = list;
    record.Member("a \"name\"") = "line\nand \\ \t\x01 Žofie";
    const std::string json = record.ToJson();
    EXPECT_EQ(json, R"({"all":[7,1767225600123,-0.25,true,false,null,"",{},[]],)"
                    R"("a \"name\"":"line\nand \\ \t\u0001 Žofie"})");
    EXPECT_EQ(Data::Parse(json, "").ToJson(), json);
    // A lead byte without its continuation becomes U+FFFD, which keeps the output valid UTF-8.
    EXPECT_EQ(Data("half a letter: \xc3").ToJson(), "\"half a letter: \ufffd\"");
}

TEST(Data, NestedBeyondAllMeasureIsDamaged) {
    EXPECT_EQ(Data::Parse("[[[1]]]", "").ToJson(), "[[[1]]]");
    for (const char* open : {"[", "{\"a\":"}) {
        std::string text;
        for (int i = 0; i < 1'000'000; ++i) text += open;
        EXPECT_THROW(Data::Parse(text, "an answer"), DataError);
    }
}
