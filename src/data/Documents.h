// Balance values that can be newer than the game: a list of records, downloaded from an address. The path of one of
// the game's own tables is an address, too, for play without a connection.
#pragma once

#include <optional>

#include "app/CSVReader.h"
#include "runtime/net/Request.h"

namespace varnholt {

class Document {
public:
    explicit Document(std::string address);  // asks for it at once

    static bool IsReachable(std::string_view address);  // whether asking makes sense now

    bool IsDone() const { return !request || request->IsDone(); }
    // Once it is done:
    std::string Error() const;                 // why nothing came; empty if something did
    std::vector<CSVReader::Row> Rows() const;  // raises DataError if it is no list of records

private:
    std::string address;
    std::optional<runtime::Request> request;  // none for our own tables
};

}  // namespace varnholt
