/*
 * Gets records from the game's own tables or from the network; the constructor decides which, and
 * whether request is set then steers the other methods.
 */
#include "data/Documents.h"

#include "runtime/base/Log.h"
#include "runtime/device/Device.h"
#include "runtime/resources/Resources.h"

namespace varnholt {

using namespace runtime;

static bool IsOurs(std::string_view address) { return Resources::Exists(std::string(address) + ".csv"); }

bool Document::IsReachable(std::string_view address) { return IsOurs(address) || Device::IsOnline(); }

Document::Document(std::string address) : address(std::move(address)) {
    // The member has to be named through this, since the parameter of the same name has already
    // been moved from.
    if (!IsOurs(this->address)) request = Request::Get(this->address);
}

std::string Document::Error() const { return request ? request->Error() : ""; }

std::vector<CSVReader::Row> Document::Rows() const {
    return request ? CSVReader::ParseJson(request->Body(), Log::WithoutQueries(address))
                   : CSVReader::Read(address);
}

}  // namespace varnholt
