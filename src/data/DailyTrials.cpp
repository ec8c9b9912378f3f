/*
 * Keeps the rows of both trial tables and answers by day what is lent, how far towers may go and
 * what the missions pay. Rows come in through SetParameter and SetRewardParameter, and the lookups
 * read the two lists that these fill. Items have no names here: their id is their position in the
 * arrays, and that order has to be the same in each method that lists them.
 */
#include "data/DailyTrials.h"

#include "app/Localization.h"
#include "runtime/base/Format.h"

namespace varnholt {

// The strings are the column headings of the table, the members the fields that take their values.
// A new column needs both an entry here and a field in the struct.
const Columns<DailyTrialParam> DailyTrialParam::kColumns = {
    {"day", &DailyTrialParam::day},
    {"map_id", &DailyTrialParam::map_id},
    {"title", &DailyTrialParam::title},
    {"tower_level_max_0", &DailyTrialParam::tower_level_max_0},
    {"tower_level_max_1", &DailyTrialParam::tower_level_max_1},
    {"tower_level_max_2", &DailyTrialParam::tower_level_max_2},
    {"tower_level_max_3", &DailyTrialParam::tower_level_max_3},
    {"tower_level_max_4", &DailyTrialParam::tower_level_max_4},
    {"input_hero_id_slot_0", &DailyTrialParam::input_hero_id_slot_0},
    {"input_hero_id_slot_1", &DailyTrialParam::input_hero_id_slot_1},
    {"input_hero_id_slot_2", &DailyTrialParam::input_hero_id_slot_2},
    {"input_hero_level", &DailyTrialParam::input_hero_level},
    {"input_pi_freezing", &DailyTrialParam::input_pi_freezing},
    {"input_pi_meteor", &DailyTrialParam::input_pi_meteor},
    {"input_pi_healing", &DailyTrialParam::input_pi_healing},
    {"input_pi_goldchest", &DailyTrialParam::input_pi_goldchest},
};

const Columns<DailyTrialRewardParam> DailyTrialRewardParam::kColumns = {
    {"day", &DailyTrialRewardParam::day},
    {"reward_level", &DailyTrialRewardParam::reward_level},
    {"condition", &DailyTrialRewardParam::condition},
    {"wave_require", &DailyTrialRewardParam::wave_require},
    {"gem_bonus", &DailyTrialRewardParam::gem_bonus},
    {"item_freezing_bonus", &DailyTrialRewardParam::item_freezing_bonus},
    {"item_meteor_bonus", &DailyTrialRewardParam::item_meteor_bonus},
    {"item_healing_bonus", &DailyTrialRewardParam::item_healing_bonus},
    {"item_goldchest_bonus", &DailyTrialRewardParam::item_goldchest_bonus},
};

void DailyTrialParameter::SetParameter(const DailyTrialParam& row) {
    // The day is compared with the number of rows, so the table has to list its days in order from
    // 0. With days 0 and 1 stored, another row for day 1 is dropped and day 2 is added.
    if (row.day >= GetNumberOfParam()) listInputData.push_back(row);
}

std::vector<int> DailyTrialParameter::getListInputItem(int day) const {
    const DailyTrialParam& row = Get(listInputData, day);
    // Ids 0 to 3 have columns in the table; ids 4 to 8 have none and get 0, so the list has nine
    // entries for whoever indexes it by item id.
    return {row.input_pi_freezing,
            row.input_pi_meteor,
            row.input_pi_healing,
            row.input_pi_goldchest,
            0,
            0,
            0,
            0,
            0};
}

std::vector<int> DailyTrialParameter::getListInputHeroesID(int day) const {
    const DailyTrialParam& row = Get(listInputData, day);
    std::vector<int> heroes;
    // Empty slots are left out, so a position in the result does not tell the slot: 2, -1, 5 gives
    // {2, 5}. Hero 0 is a valid hero and stays.
    for (int hero : {row.input_hero_id_slot_0, row.input_hero_id_slot_1, row.input_hero_id_slot_2})
        if (hero >= 0) heroes.push_back(hero);
    return heroes;
}

int DailyTrialParameter::GetMaxLevelTowerCanUpgrade(int day, int towerID) const {
    const DailyTrialParam& row = Get(listInputData, day);
    const int caps[] = {row.tower_level_max_0, row.tower_level_max_1, row.tower_level_max_2,
                        row.tower_level_max_3, row.tower_level_max_4};
    // IsTowerAllow counts on a negative answer for towers outside the five caps. A cap of 0 still
    // allows the tower, while a negative cap in the table forbids it.
    return towerID >= 0 && towerID < int(std::size(caps)) ? caps[towerID] : -1;
}

std::string DailyTrialParameter::GetTitle(int day) {
    return GameTools::GetLocalization(Format("TITLE_DAILY_TRIAL_{0}", day));
}

void DailyTrialParameter::SetRewardParameter(const DailyTrialRewardParam& row) {
    Insert(listRewardData, row.day, row.reward_level, row);
}

bool DailyTrialParameter::CheckParameter(int day, int rewardLevel) const {
    // The number of levels is that of the first day, so the test fits the other days only if they
    // have as many missions.
    return day >= 0 && day < GetNumberOfRewardParam() && rewardLevel >= 0 &&
           rewardLevel < GetNumberOfLevelReward();
}

const DailyTrialRewardParam& DailyTrialParameter::GetRewardParameter(int day, int rewardLevel) const {
    // Without such a row the answer is the empty one. Its zeros make GetRewards return an empty
    // list and add nothing to the sums of getListRewardValue.
    return OrEmpty(Find(listRewardData, day, rewardLevel));
}

std::vector<RewardItem> DailyTrialParameter::GetRewards(int day, int rewardLevel) const {
    const DailyTrialRewardParam& row = GetRewardParameter(day, rewardLevel);
    std::vector<RewardItem> rewards;
    if (row.gem_bonus > 0) rewards.emplace_back(RewardType::Gem, row.gem_bonus, true);
    const int items[] = {row.item_freezing_bonus, row.item_meteor_bonus, row.item_healing_bonus,
                         row.item_goldchest_bonus};
    // The loop index is the item id passed to RewardItem, so the array must keep its order.
    // Amounts of 0 give no entry: 10 gems and 2 healing items make two rewards, the gems and then
    // item 2 with amount 2.
    for (int item = 0; item < 4; ++item)
        if (items[item] > 0) rewards.emplace_back(RewardType::Item, item, items[item], true);
    return rewards;
}

std::vector<int> DailyTrialParameter::GetListWaveRank(int day) const {
    std::vector<int> waves;
    // The result has three entries whatever the table holds; a mission without a row adds 0.
    for (int level = 0; level < 3; ++level) waves.push_back(GetRewardParameter(day, level).wave_require);
    return waves;
}

std::vector<int> DailyTrialParameter::getListRewardValue(int day) const {
    std::vector<int> sums(5);
    for (int level = 0; level < GetNumberOfLevelReward(); ++level) {
        const DailyTrialRewardParam& row = GetRewardParameter(day, level);
        // Must have as many values as sums has places, gems last. Two missions that pay 1 and 2
        // freezing items, and 5 and 10 gems, give {3, 0, 0, 0, 15}.
        const int values[] = {row.item_freezing_bonus, row.item_meteor_bonus, row.item_healing_bonus,
                              row.item_goldchest_bonus, row.gem_bonus};
        for (size_t i = 0; i < sums.size(); ++i) sums[i] += values[i];
    }
    return sums;
}

}  // namespace varnholt
