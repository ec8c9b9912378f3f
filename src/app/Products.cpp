#include "app/Products.h"

#include "app/CommonData.h"

namespace varnholt {

const SaleBundleConfigData* StoreBundleData::GetDataSaleBundle(std::string_view productID) {
    const SaleBundleConfigData* found = nullptr;  // the last one, if there are several
    for (const SaleBundleConfigData& row : CommonData::Instance().saleBundleConfig.dataArray)
        if (row.productid == productID) found = &row;
    return found;
}

}  // namespace varnholt
