/*
 * Loads the prizes of the selected map when the scene's reader starts, and answers lookups by kind
 * and turn. The map is taken from MiddleDelivery, so it has to be selected before OnStart runs.
 */
#include "data/LuckyChests.h"

#include "app/MiddleDelivery.h"
#include "data/BattleStage.h"

namespace varnholt {

const Columns<LuckyChest> LuckyChest::kColumns = {
    {"id", &LuckyChest::id},           {"name", &LuckyChest::name},   {"turn", &LuckyChest::turn},
    {"rate_scale", &LuckyChest::rate}, {"value", &LuckyChest::value}, {"preview", &LuckyChest::isPreview},
};

// Only the row of turn 0 decides whether a kind is previewed; the flag on later turns is not
// looked at.
std::vector<int> LuckyChestParameter::GetListItemsPreview() const {
    std::vector<int> ids;
    for (int id = 0; id < GetNumberOfItem(); ++id)
        if (GetChestParameter(id, 0).isPreview == 1) ids.push_back(id);
    return ids;
}

int LuckyChestParameter::GetChestRate(int id, int turn) const {
    return Find(listParam, id) ? GetChestParameter(id, turn).rate : -1;
}

int LuckyChestParameter::GetChestValue(int id, int turn) const {
    return Find(listParam, id) ? GetChestParameter(id, turn).value : -1;
}

void ReadDataLuckyChest::OnStart() { ReadParameter(MiddleDelivery::Instance().MapIDSelected); }

void ReadDataLuckyChest::ReadParameter(int mapID) {
    ReadTable<LuckyChest>("Parameters/LuckyChest/lucky_chest_param_map_" + std::to_string(mapID),
                          [](const LuckyChest& row) { LuckyChestParameter::Instance().SetParameter(row); });
}

// The battle's counter runs against the price list: 2 gives the first price, 1 the second and 0
// the third.
int ReadDataLuckyChest::GetGemAmountToBuyTurn() const {
    return Get(freeChestOffer.gemAmountToBuyTurn, 2 - BattleStage::Instance().CurrentOpenChestOffer());
}

RECORD(FreeChestOffer) { FIELDS(turnAmountToBuyEach, gemAmountToBuyTurn); }

COMPONENT(ReadDataLuckyChest) { FIELDS(freeChestOffer); }

}  // namespace varnholt
