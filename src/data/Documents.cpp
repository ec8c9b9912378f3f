#include "data/Documents.h"

#include "runtime/device/Device.h"
#include "runtime/resources/Resources.h"

namespace varnholt {

using namespace runtime;

static bool IsOurs(std::string_view address) { return Resources::Exists(std::string(address) + ".csv"); }

// The query behind an address can hold a key, which must not reach the log.
static std::string WithoutQueries(std::string text) {
    for (size_t at = 0; (at = text.find('?', at)) != text.npos;)
        text.erase(at, text.find_first_of(" '\"", at) - at);
    return text;
}

bool Document::IsReachable(std::string_view address) { return IsOurs(address) || Device::IsOnline(); }

Document::Document(std::string address) : address(std::move(address)) {
    if (!IsOurs(this->address)) request = Request::Get(this->address);
}

std::string Document::Error() const { return request ? WithoutQueries(request->Error()) : ""; }

std::vector<CSVReader::Row> Document::Rows() const {
    return request ? CSVReader::ParseJson(request->Body(), WithoutQueries(address))
                   : CSVReader::Read(address);
}

}  // namespace varnholt
