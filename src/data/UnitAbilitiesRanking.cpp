/*
 * Turns a unit's numbers into words: Band sorts the value into one of four bands by three bounds,
 * and Word uses the band as an index to find the message number and fetch its text. Both the
 * bounds and the message numbers come from abilitiesRank.
 */
#include "data/UnitAbilitiesRanking.h"

#include "data/Texts.h"

namespace varnholt {

// Which of the four bands a value lies in; `sign` is -1 for bounds that fall. The second and third bound still belong
// to the band below them.
static int Band(int value, const std::vector<int>& bounds, int sign = 1) {
    // The first bound belongs to the band above it. With bounds 100, 200, 300 the value 99 gives
    // 0, 100 and 200 give 1, 300 gives 2 and 301 gives 3. With sign -1 and bounds 2000, 1500, 1000
    // a value of 2500 gives 0 and 800 gives 3.
    if (sign * value < sign * Get(bounds, 0)) return 0;
    if (sign * value <= sign * Get(bounds, 1)) return 1;
    return sign * value <= sign * Get(bounds, 2) ? 2 : 3;
}

static const std::string& Word(const std::vector<int>& messages, int band) {
    return NotificationDescription::Instance().GetNotiContent(Get(messages, band));
}

const std::string& UnitAbilitiesRanking::GetAttackSpeedDescriptionByValue(int reloadTime) const {
    return Word(abilitiesRank.AttackSpeedDescription, Band(reloadTime, abilitiesRank.AttackSpeedValue, -1));
}

const std::string& UnitAbilitiesRanking::GetAttackRangeDescriptionByValue(int attackRange) const {
    return Word(abilitiesRank.AttackRangeDescription, Band(attackRange, abilitiesRank.AttackRangeValue));
}

const std::string& UnitAbilitiesRanking::GetArmorDescriptionByValue(int armor) const {
    // Zero is taken out before the bands, which end at 3, so index 4 is reached only here.
    return Word(abilitiesRank.ArmorDescription, armor == 0 ? 4 : Band(armor, abilitiesRank.ArmorValue));
}

const std::string& UnitAbilitiesRanking::GetMoveSpeedDescriptionByValue(int moveSpeed) const {
    return Word(abilitiesRank.MSpeedDescription, Band(moveSpeed, abilitiesRank.MSpeedValue));
}

RECORD(AbilitiesRank) {
    FIELDS(AttackSpeedValue, AttackSpeedDescription, AttackRangeValue, AttackRangeDescription, ArmorValue,
           ArmorDescription, MSpeedValue, MSpeedDescription);
}

COMPONENT(UnitAbilitiesRanking) { FIELDS(abilitiesRank); }

}  // namespace varnholt
