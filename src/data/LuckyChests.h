// What the chests after a victory can hold, by map.
#pragma once

#include "app/Singleton.h"
#include "app/Table.h"
#include "data/Rows.h"
#include "runtime/scene/Describe.h"

namespace varnholt {

// One kind of present at one turn. What the kinds are stands with the chests.
struct LuckyChest {
    int id = 0;
    std::string name;
    int turn = 0;
    int rate = 0;   // percent, added up from kind to kind
    int value = 0;  // how much of it
    int isPreview = 0;

    static const Columns<LuckyChest> kColumns;
};

// A table read later stands before the earlier ones: the lookups answer for the map read last.
class LuckyChestParameter : public Singleton<LuckyChestParameter> {
public:
    static constexpr int kKinds = 15;  // of prizes

    void SetParameter(const LuckyChest& row) { Insert(listParam, row.id, row.turn, row); }

    int GetNumberOfItem() const { return int(listParam.size()); }
    int GetNumberOfLevel() const { return listParam.empty() ? 0 : int(listParam[0].size()); }
    bool CheckParameter(int id, int level) const {
        return id >= 0 && id < GetNumberOfItem() && level >= 0 && level < GetNumberOfLevel();
    }
    const LuckyChest& GetChestParameter(int id, int level) const {
        return OrEmpty(Find(listParam, id, level));
    }
    std::vector<int> GetListItemsPreview() const;
    int GetChestRate(int id, int turn) const;  // -1 for an unknown kind
    int GetChestValue(int id, int turn) const;

private:
    Levels<LuckyChest> listParam;
};

// More chests for gems.
struct FreeChestOffer {
    int turnAmountToBuyEach = 0;
    std::vector<int> gemAmountToBuyTurn;  // for the first, second and third time
    DESCRIBED_RECORD();
};

class ReadDataLuckyChest : public TableReader {
public:
    FreeChestOffer freeChestOffer;

    void ReadParameter(int mapID);
    int GetTurnAmountToBuyEach() const { return freeChestOffer.turnAmountToBuyEach; }
    int GetGemAmountToBuyTurn() const;  // of the next offer in this battle

protected:
    void OnStart() override;
};

}  // namespace varnholt
