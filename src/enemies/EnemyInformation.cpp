/*
 * Fills a panel with the table's numbers for one kind of enemy at the present level, and hides it
 * after a while. It listens for the selection event, which a tapped enemy sends with its id.
 */
#include "enemies/EnemyInformation.h"

#include "app/GameEventCenter.h"
#include "app/GameTools.h"
#include "app/MiddleDelivery.h"
#include "data/Enemies.h"
#include "data/Texts.h"
#include "data/UnitAbilitiesRanking.h"
#include "runtime/scene/Describe.h"

namespace varnholt {

void EnemyInformationPopup::Init() {
    Subscribe(GameEventType::OnSelectEnemy, *this, &EnemyInformationPopup::SetInformation);
}

void EnemyInformationPopup::SetInformation(int enemyId) {
    constexpr float kSecondsToRead = 6;
    const int level = int(MiddleDelivery::Instance().LevelNow());
    panel->SetActive(enemyId >= 0);
    // Drops the hiding planned for the last tap, which would close the panel too early for this
    // one.
    CustomCancelInvoke(&EnemyInformationPopup::Hide);
    if (enemyId < 0) return;
    // At double speed this asks for 12 seconds of the battle, which pass in 6 real ones.
    CustomInvoke(&EnemyInformationPopup::Hide, kSecondsToRead * Clock::Scale());  // as long in a fast battle
    const EnemyParameterManager& enemies = EnemyParameterManager::Instance();
    enemyAvatar->sprite = Sprite::Load("Preview/Enemies/p_enemy_" + std::to_string(enemyId));
    nameText->text = EnemyDescription::Instance().GetEnemyName(enemyId);

    const bool physical = enemies.isPhysicsAttack(enemyId);
    physicsDamage->SetActive(physical);
    magicDamage->SetActive(!physical);
    damageText->text = std::to_string(enemies.GetMinDamage(enemyId, level)) + "-" +
                       std::to_string(enemies.GetMaxDamage(enemyId, level));
    healthText->text = std::to_string(enemies.GetHealth(enemyId, level));

    // There is room for one armour: the magic one if there is any, otherwise the physical one,
    // even if that is 0.
    const int magic = enemies.GetMagicArmor(enemyId, level);
    physicsArmor->SetActive(magic <= 0);
    magicArmor->SetActive(magic > 0);
    armorText->text = UnitAbilitiesRanking::Instance().GetArmorDescriptionByValue(
        magic > 0 ? magic : enemies.GetPhysicsArmor(enemyId, level));
    lifeTakenText->text = std::to_string(enemies.GetLifeTaken(enemyId, level));
}

COMPONENT(EnemyInformationPopup) {
    FIELDS(panel, enemyAvatar, nameText, armorText, damageText, healthText, lifeTakenText, physicsDamage,
           magicDamage, physicsArmor, magicArmor);
}

}  // namespace varnholt
