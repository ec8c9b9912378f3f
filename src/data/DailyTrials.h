// The seven days of the daily trial: what each lends, and what its missions pay.
#pragma once

#include "app/RewardItem.h"
#include "app/Singleton.h"
#include "app/Table.h"
#include "data/Rows.h"

namespace varnholt {

struct DailyTrialParam {
    int day = 0, map_id = 0;
    std::string title;  // for whoever reads the table; the game shows a localised one
    // As in TowerCaps: the towers that the battle prepares. The rules by wave stay within them.
    int tower_level_max_0 = 0, tower_level_max_1 = 0, tower_level_max_2 = 0, tower_level_max_3 = 0,
        tower_level_max_4 = 0;
    int input_hero_id_slot_0 = 0, input_hero_id_slot_1 = 0, input_hero_id_slot_2 = 0;  // negative: empty
    int input_hero_level = 0;
    int input_pi_freezing = 0, input_pi_meteor = 0, input_pi_healing = 0, input_pi_goldchest = 0;

    static const Columns<DailyTrialParam> kColumns;
};

// One mission: survive wave_require waves.
struct DailyTrialRewardParam {
    int day = 0, reward_level = 0;
    std::string condition;
    int wave_require = 0, gem_bonus = 0;
    int item_freezing_bonus = 0, item_meteor_bonus = 0, item_healing_bonus = 0, item_goldchest_bonus = 0;

    static const Columns<DailyTrialRewardParam> kColumns;
};

// The save store of the daily trial reads both tables into it.
class DailyTrialParameter : public Singleton<DailyTrialParameter> {
public:
    void SetParameter(const DailyTrialParam& row);  // ignored for a day that is there already
    int GetNumberOfParam() const { return int(listInputData.size()); }
    bool CheckParameter(int day) const { return day >= 0 && day < GetNumberOfParam(); }
    const DailyTrialParam& GetParameter(int day) const { return OrEmpty(Find(listInputData, day)); }

    // The day must be one of the table.
    std::vector<int> getListInputItem(int day) const;  // how many of each power-up item, by id
    std::vector<int> getListInputHeroesID(int day) const;
    int GetMaxLevelTowerCanUpgrade(int day, int towerID) const;  // -1 for an unknown tower
    bool IsTowerAllow(int day, int towerID) const { return GetMaxLevelTowerCanUpgrade(day, towerID) >= 0; }

    static std::string GetTitle(int day);

    void SetRewardParameter(const DailyTrialRewardParam& row);
    int GetNumberOfRewardParam() const { return int(listRewardData.size()); }
    int GetNumberOfLevelReward() const { return listRewardData.empty() ? 0 : int(listRewardData[0].size()); }
    bool CheckParameter(int day, int rewardLevel) const;
    const DailyTrialRewardParam& GetRewardParameter(int day, int rewardLevel) const;
    std::vector<RewardItem> GetRewards(int day, int rewardLevel) const;  // gems first
    std::vector<int> GetListWaveRank(int day) const;     // waves for each of the three missions
    std::vector<int> getListRewardValue(int day) const;  // of all missions: the four items by id, then gems

private:
    std::vector<DailyTrialParam> listInputData;
    Levels<DailyTrialRewardParam> listRewardData;
};

}  // namespace varnholt
