/*
 * Fills Config with the general battle rules, keeps the list of sold items and turns remaining
 * lives into stars. StarParameter reads its limits from Config at each call, so ReadGameConfig has
 * to run first. The items are taken over in OnStart, so CommonData must hold its sheet by then.
 */
#include "data/GameConfig.h"

#include "app/CommonData.h"
#include "app/Config.h"

namespace varnholt {

void ReadDataGameConfig::ReadGameConfig() {
    ReadTable("Parameters/game_config", [](const CSVReader::Row& row) {
        // Each row writes the same fields, so of several rows the last one counts.
        Config& config = Config::Instance();
        config.LineCount = row.Int("line_count");
        config.EarlyCallMoney = row.Int("early_call_money");
        config.LifePercent2Star = row.Int("life_2_star");
        config.LifePercent3Star = row.Int("life_3_star");
        config.FirstTimeGemTakenPercentage = row.Int("gem_taken_first_time");
        config.SecondTimeGemTakenPercentage = row.Int("gem_taken_second_time");
        config.ThirdTimeGemTakenPercentage = row.Int("gem_taken_third_time");
    });
}

int StarParameter::GetStar(int percent) const {
    const Config& config = Config::Instance();
    // The limit for three stars is inclusive, the one for two is not: with limits 90 and 50, 90
    // gives 3, 51 gives 2 and 50 gives 1.
    if (percent >= config.LifePercent3Star) return 3;
    if (percent > config.LifePercent2Star) return 2;
    return percent > 0 ? 1 : 0;
}

int StarParameter::LivesForThree(int total) const {
    // Adding 99 rounds up, so the answer reaches the limit of GetStar: 88 percent of 20 lives is
    // 17.6 and gives 18.
    return (total * Config::Instance().LifePercent3Star + 99) / 100;
}

void PowerUpItemParameter::SetWeaponParameter(const Parameter::PowerUpItem& item) {
    // An id below the number of items counts as present, so new items must come in ascending order
    // of id.
    if (item.id >= int(listWeapon.size())) listWeapon.push_back(item);
}

void ReadDataPowerUpItem::ReadWeaponParameter() {
    for (const ItemConfigData& row : CommonData::Instance().itemConfig.dataArray)
        if (row.price_to_buy > 0)
            PowerUpItemParameter::Instance().SetWeaponParameter({row.id, row.name, row.price_to_buy,
                                                                 row.activation_time, row.time_cooldown,
                                                                 row.customvalues});
}

RECORD(EndGameVideo) { FIELDS(countDownTimeSecond, lifeReward); }

COMPONENT(ReadDataGameConfig) {}
COMPONENT(ReadDataPowerUpItem) {}
COMPONENT(ReadDataEndGameVideo) { FIELDS(endGameVideoParam); }

}  // namespace varnholt
