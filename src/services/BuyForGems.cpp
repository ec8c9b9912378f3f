/*
 * Takes the price from the player's gems and hands over the goods in one call, or refuses and does
 * neither.
 */
#include "services/BuyForGems.h"

#include "app/LifetimeCanvas.h"
#include "app/UISoundManager.h"
#include "runtime/base/Log.h"
#include "save/Currencies.h"

namespace varnholt {

bool BuyForGems(int price, const std::function<void()>& give, bool showShop) {
    ReadWriteDataPlayerCurrency& purse = ReadWriteDataPlayerCurrency::Instance();
    if (price < 0) {  // as tables say it
        Log::Error("what costs " + std::to_string(price) + " gems is not for sale");
        return false;
    }
    if (purse.GetCurrentGem() < price) {
        Log::Info("Không đủ Gem!");
        purse.OnTooFewGemsEvent();
        UISoundManager::Instance().PlayCannot();
        LifetimeCanvas::Instance().notifyPopupController->Init(Message::NotEnoughGems, true, showShop);
        return false;
    }
    // Holding exactly the price is enough: 12 gems pay for 12 and leave 0. A price of 0 skips the
    // purse but still gives.
    if (price > 0) purse.ChangeGem(-price, true);
    give();
    return true;
}

}  // namespace varnholt
