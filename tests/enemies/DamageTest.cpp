#include "enemies/Battlefield.h"

using namespace varnholt;

namespace {

class Hit : public Battlefield {};

}  // namespace

TEST_F(Hit, ArmorTakesItsPartAndRoundsDown) {
    struct Case {
        int physics, magic, armorPhysics, armorMagic, lost;
    };
    // What arrives is 1.64 times what was sent, rounded to the nearest whole number.
    for (const Case& hit : {Case{100, 0, 0, 0, 164},
                            {100, 0, 30, 0, 164 - 49},
                            {0, 100, 30, 50, 82},
                            {50, 50, 0, 0, 164},
                            {1, 0, 95, 0, 1},
                            {6, 0, 95, 0, 1},
                            {0, 0, 0, 0, 0}}) {
        EnemyModel& enemy =
            Send(0, {.health = 1000, .armor_physics = hit.armorPhysics, .armor_magic = hit.armorMagic});
        enemy.ProcessDamage(DamageType::Range, {.physicsDamage = hit.physics, .magicDamage = hit.magic});
        EXPECT_EQ(1000 - enemy.healthController->CurrentHealth(), hit.lost)
            << hit.physics << " " << hit.magic;
    }
}
