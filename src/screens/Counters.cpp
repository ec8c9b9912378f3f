/*
 * Writes the gem and star counts as text. The gems follow the purse's events and are written again
 * at each enabling; the stars change only when UpdateStar is called.
 */
#include "screens/Counters.h"

#include "battle/GameData.h"
#include "runtime/scene/Describe.h"
#include "save/Currencies.h"
#include "save/Maps.h"

namespace varnholt {

void TotalGem::OnCreate() {
    auto& purse = ReadWriteDataPlayerCurrency::Instance();
    purse.OnGemChangeEvent.Add(*this, &TotalGem::UpdateGemMessage);
    purse.OnTooFewGemsEvent.Add(*this, &TotalGem::PlayAnimationNotEnoughGem);
}

void TotalGem::UpdateGemMessage() {
    const GameData* battle = GameData::Existing();
    // Gems not yet seen in a battle are held back: 120 in the purse with 20 unseen shows 100.
    const int unseen = battle ? battle->Result.UnseenGems() : 0;
    textGem->text = std::to_string(ReadWriteDataPlayerCurrency::Instance().GetCurrentGem() - unseen);
}

void TotalStar::UpdateStar() {
    totalMap = ReadWriteDataMap::Instance().GetTotalMap();
    textStar->text = std::to_string(ReadWriteDataPlayerCurrency::Instance().GetCurrentStar()) + "/" +
                     std::to_string(totalMap * maxStarPerMap);
}

COMPONENT(TotalGem) { FIELDS(textGem, gemTextAnimator); }
COMPONENT(TotalStar) { FIELDS(textStar, maxStarPerMap); }

}  // namespace varnholt
