/*
 * Tells links that lead somewhere from placeholders, and finds the bundle row of a product.
 */
#include "app/Products.h"

#include "app/CommonData.h"
#include "app/LastRow.h"
#include "runtime/device/Device.h"

namespace varnholt {

bool MarketingConfig::LeadsSomewhere(std::string_view link) {
    const size_t scheme = link.find("://");
    if (scheme != link.npos) link.remove_prefix(scheme + 3);
    return !link.substr(0, link.find_first_of("/?")).ends_with(".example") || Device::IsDevelopmentBuild();
}

const SaleBundleConfigData* StoreBundleData::GetDataSaleBundle(std::string_view productID) {
    return LastRow(CommonData::Instance().saleBundleConfig.dataArray, &SaleBundleConfigData::productid,
                   productID);
}

}  // namespace varnholt
