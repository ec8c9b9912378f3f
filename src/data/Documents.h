// Balance values that can be newer than the game: a list of records, downloaded from an address. The path of one of the
// game's own tables is an address, too, for play without a connection.
#pragma once

#include "app/CSVReader.h"

namespace varnholt {

class Document {
public:
    explicit Document(std::string address);  // asks for it at once

    static bool IsReachable(std::string_view address);  // whether it is worth asking
    bool IsDone() const { return true; }
    const std::string& Error() const { return error; }  // why nothing came; empty if something did
    std::vector<CSVReader::Row> Rows() const;           // raises DataError if it is no list of records

private:
    std::string address;
    std::string error;
};

}  // namespace varnholt
