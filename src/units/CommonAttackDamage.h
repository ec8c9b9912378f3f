// One hit, from whoever deals it to whoever takes it. The attacker fills what it needs, by name:
//
//     enemy->ProcessDamage(DamageType::Range, {.physicsDamage = 20, .damageSource = CharacterType::Tower});
#pragma once

#include <string>

#include "runtime/scene/Object.h"

namespace varnholt {

class EnemyModel;

// How a hit is delivered. Only blows can be dodged.
enum class DamageType { Melee, Range, Magic };

enum class CharacterType { Ally, Enemy, Hero, Boss, Tower };

// Which enemies an area hit reaches beside those that walk on the ground.
struct TargetType {
    bool isGround = false, isUnderGround = false, isAir = false, isTunnel = false;
};

class CommonAttackDamage {
public:
    TargetType targetType{};
    int physicsDamage = 0, magicDamage = 0;

    // Chances in percent. Whoever rolls them sets the flag; a critical hit comes with its amounts doubled.
    int criticalStrikeChance = 0;
    bool isCrit = false;
    int instantKillChance = 0;
    bool isInstantKill = false;
    int ignoreArmorChance = 0;
    bool isIgnoreArmor = false;
    bool isNotPlayIgnoreArmorEffect = false;

    float aoeRange = 0, maxRange = 0;  // world units
    int bulletDirection = 0;           // the side to which the shot's path bends: 1 or -1

    CharacterType damageSource = CharacterType::Ally;
    int sourceId = 0;  // the hero's or soldier's id; a tower's is its id + 10 * level

    // Whom it hits; the enemy fills this in before it tells others of the hit.
    int targetInstanceId = 0;
    runtime::Ref<EnemyModel> targetEnemyModel{};
};

}  // namespace varnholt
