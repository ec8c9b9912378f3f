// How gems are spent, wherever. What they are for comes in the same frame, so that both are kept or neither.
//
//     BuyForGems(12, [] { ReadWriteDataPowerUpItem::Instance().ChangeItemQuantity(0, 1); });
#pragma once

#include <functional>

namespace varnholt {

// False with too few gems, and the player is told. `showShop`: the message leads there, too.
bool BuyForGems(int price, const std::function<void()>& give, bool showShop = true);

}  // namespace varnholt
