// Words in place of numbers: how fast a unit strikes, how far it reaches, how well it is armoured, how fast it walks.
#pragma once

#include "app/CustomComponent.h"
#include "runtime/scene/Describe.h"

namespace varnholt {

// Three bounds for each ability, and the numbers of the messages with its words, worst first. The bounds of the time
// between attacks fall, the others rise. Armour has a fifth word, for none at all.
struct AbilitiesRank {
    std::vector<int> AttackSpeedValue, AttackSpeedDescription;
    std::vector<int> AttackRangeValue, AttackRangeDescription;
    std::vector<int> ArmorValue, ArmorDescription;
    std::vector<int> MSpeedValue, MSpeedDescription;
    DESCRIBED_RECORD();
};

// Values are those of the tables: ms, px, percent, px a second.
class UnitAbilitiesRanking : public CustomComponent {
public:
    static UnitAbilitiesRanking& Instance() { return *instance; }  // the one created last

    AbilitiesRank abilitiesRank;

    const std::string& GetAttackSpeedDescriptionByValue(int reloadTime) const;
    const std::string& GetAttackRangeDescriptionByValue(int attackRange) const;
    const std::string& GetArmorDescriptionByValue(int armor) const;
    const std::string& GetMoveSpeedDescriptionByValue(int moveSpeed) const;

protected:
    void OnCreate() override { instance = this; }

private:
    static inline Ref<UnitAbilitiesRanking> instance;
};

}  // namespace varnholt
