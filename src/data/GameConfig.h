// The small tables of the battle: its general rules, stars, power-up items, and going on after a defeat.
#pragma once

#include "app/Singleton.h"
#include "app/Table.h"
#include "data/Rows.h"
#include "runtime/scene/Describe.h"

namespace varnholt {

// Puts "Parameters/game_config" into Config.
class ReadDataGameConfig : public TableReader {
public:
    void ReadGameConfig();

protected:
    void OnCreate() override { ReadGameConfig(); }
};

class StarParameter : public Singleton<StarParameter> {
public:
    int GetStar(int percent) const;      // 0 to 3, for the percentage of lives that are left
    int LivesForThree(int total) const;  // that must be left
};

namespace Parameter {
struct PowerUpItem {
    int id = 0;
    std::string name;
    int priceToBuy = 0;                        // gems
    int activationTime = 0, cooldownTime = 0;  // ms
    std::vector<int> customValues;             // what they mean stands with the item's effect
};
}  // namespace Parameter

// The items that are sold. For an unknown one the lookups answer 0 or an empty list.
class PowerUpItemParameter : public Singleton<PowerUpItemParameter> {
public:
    void SetWeaponParameter(const Parameter::PowerUpItem& item);  // ignored if it is there already

    bool CheckId(int puItemId) const { return Find(listWeapon, puItemId); }
    int GetPrice(int puItemId) const { return OrEmpty(Find(listWeapon, puItemId)).priceToBuy; }
    int GetCooldownTime(int puItemId) const { return OrEmpty(Find(listWeapon, puItemId)).cooldownTime; }
    int GetWeaponActivationTime(int puItemId) const {
        return OrEmpty(Find(listWeapon, puItemId)).activationTime;
    }
    const std::vector<int>& GetCustomValue(int puItemId) const {
        return OrEmpty(Find(listWeapon, puItemId)).customValues;
    }
    const Parameter::PowerUpItem& GetWeapon(int puItemId) const { return Get(listWeapon, puItemId); }

private:
    std::vector<Parameter::PowerUpItem> listWeapon;
};

// Takes the items from the common data's sheet.
class ReadDataPowerUpItem : public TableReader {
public:
    void ReadWeaponParameter();

protected:
    void OnStart() override { ReadWeaponParameter(); }
};

struct EndGameVideo {
    int countDownTimeSecond = 0;  // to decide
    int lifeReward = 0;
    DESCRIBED_RECORD();
};

class ReadDataEndGameVideo : public CustomComponent {
public:
    EndGameVideo endGameVideoParam;

    int GetCountdownTime() const { return endGameVideoParam.countDownTimeSecond; }
    int GetEndGameVideoReward() const { return endGameVideoParam.lifeReward; }
};

}  // namespace varnholt
