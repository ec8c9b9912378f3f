#include "app/Products.h"

#include "app/CommonData.h"
#include "runtime/device/Device.h"

namespace varnholt {

bool MarketingConfig::LeadsSomewhere(std::string_view link) {
    const size_t scheme = link.find("://");
    if (scheme != link.npos) link.remove_prefix(scheme + 3);
    return !link.substr(0, link.find_first_of("/?")).ends_with(".example") || Device::IsDevelopmentBuild();
}

const SaleBundleConfigData* StoreBundleData::GetDataSaleBundle(std::string_view productID) {
    const SaleBundleConfigData* found = nullptr;  // the last one, if there are several
    for (const SaleBundleConfigData& row : CommonData::Instance().saleBundleConfig.dataArray)
        if (row.productid == productID) found = &row;
    return found;
}

}  // namespace varnholt
