// What helps or harms a unit for a while, by key. Whoever gives a buff says how it joins one that is there
// already; unless he does, the stronger value and the longer time count:
//
//     enemy->buffsHolder->AddBuff(BuffKeysToEnemy::SLOW, {.isPositive = false, .value = 30, .duration = 2});
//
// The unit's components listen for changes and work out anew what depends on the keys that they know.
#pragma once

#include <algorithm>
#include <span>

#include "app/CustomComponent.h"
#include "runtime/scene/Event.h"

namespace varnholt {

struct Buff {
    bool isPositive = false;
    float value = 0;  // percent, damage a second, px: what the key means
    float duration = 0;

    static constexpr float kForGood = 999999;  // seconds
};

enum class BuffStackLogic { StackUp, ChooseMin, ChooseMax, ChooseNew };

namespace BuffStackLogicHelper {
float GetStackedValue(BuffStackLogic stackLogic, float oldValue, float newValue);
}

using BuffKeys = std::vector<std::string>;
inline bool IsAmong(const BuffKeys& keys, std::string_view buffKey) {
    return std::find(keys.begin(), keys.end(), buffKey) != keys.end();
}

class BuffsHolder : public CustomComponent {
public:
    Event<std::string_view, bool> OnBuffValueChanged;  // the key; whether it came or went

    bool ContainsBuffKey(std::string_view buffKey) const { return Find(buffKey); }
    bool TryGetBuffValue(std::string_view buffKey, float& buffValue) const;  // 0 if it is not there
    float GetBuffsValue(std::span<const std::string> buffKeys) const;        // of all these together

    void AddBuff(std::string_view buffKey, const Buff& buff,
                 BuffStackLogic valueStackLogic = BuffStackLogic::ChooseMax,
                 BuffStackLogic timeStackLogic = BuffStackLogic::ChooseMax);
    // Of several under one key the strongest counts, and each ends when its own time is over: a short stop leaves a long
    // slowness as it was.
    void AddEffect(std::string_view buffKey, const Buff& buff);
    void RemoveBuffs(std::span<const std::string> buffKeys);  // tells of each key, also of absent ones
    void RemoveBuffs(bool isPositive);
    void ResetBuffs() { buffs.clear(); }  // tells nobody
    void TellAgain();  // of those that are there for good: what they change has been set back
    void CopyBuff(BuffsHolder& targetBuffsHolder) const;

protected:
    void OnFrame() override;

private:
    struct Entry {
        std::string key;
        Buff buff;
    };
    const Entry* Find(std::string_view buffKey) const;

    std::vector<Entry> buffs;  // in the order in which they came
    BuffKeys endedKeys;
};

namespace BuffKeysToEnemy {
inline constexpr std::string_view NONE = "None", SLOW = "Slow", BURNING = "Burning", STUN = "Stun",
                                  BLEED = "Bleed", REDUCE_MAGIC_ARMOR = "ReduceMagicArmor",
                                  DEF_DOWN = "DefDown",
                                  DECREASE_ATTACK_BY_PERCENTAGE = "DecreaseAttackByPercentage";
}

namespace BuffKeysToTower {
inline constexpr std::string_view Silent = "Silent", DamageDecrementCommon = "DamageDecrementCommon",
                                  DamageIncrementCommon = "DamageIncrementCommon",
                                  AttackRangeIncrementCommon = "AttackRangeIncrementCommon",
                                  HellfireCooldownTimeDecrementCommon = "HellfireCooldownTimeDecrementCommon",
                                  InstantKillRateIncrementCommon = "InstantKillRateIncrementCommon",
                                  INCREASE_ATTACK_SPEED_BY_PERCENTAGE = "IncreaseAttackSpeedByPercentage";
}

}  // namespace varnholt
