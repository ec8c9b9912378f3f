#include "data/Documents.h"

#include "runtime/resources/Resources.h"

namespace varnholt {

static bool IsOurs(std::string_view address) {
    return runtime::Resources::Exists(std::string(address) + ".csv");
}

bool Document::IsReachable(std::string_view address) { return IsOurs(address); }

Document::Document(std::string address) : address(std::move(address)) {
    if (!IsOurs(this->address)) error = "no connection";
}

std::vector<CSVReader::Row> Document::Rows() const { return CSVReader::Read(address); }

}  // namespace varnholt
