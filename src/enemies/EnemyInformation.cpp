#include "enemies/EnemyInformation.h"

#include "app/GameEventCenter.h"
#include "app/GameTools.h"
#include "data/Enemies.h"
#include "data/Texts.h"
#include "data/UnitAbilitiesRanking.h"
#include "runtime/scene/Describe.h"

namespace varnholt {

void EnemyInformationPopup::Init() {
    GameEventCenter::Instance().Subscribe(
        GameEventType::OnSelectEnemy, SelectCharacterSubscriberData(GameTools::GetUniqueId(), *this,
                                                                    &EnemyInformationPopup::SetInformation));
}

void EnemyInformationPopup::SetInformation(int enemyId) {
    constexpr int kLevel = 1;
    panel->SetActive(enemyId >= 0);
    if (enemyId < 0) return;
    const EnemyParameterManager& enemies = EnemyParameterManager::Instance();
    enemyAvatar->sprite = Sprite::Load("Preview/Enemies/p_enemy_" + std::to_string(enemyId));
    nameText->text = EnemyDescription::Instance().GetEnemyName(enemyId);

    const bool physical = enemies.isPhysicsAttack(enemyId);
    physicsDamage->SetActive(physical);
    magicDamage->SetActive(!physical);
    damageText->text = std::to_string(enemies.GetMinDamage(enemyId, kLevel)) + "-" +
                       std::to_string(enemies.GetMaxDamage(enemyId, kLevel));
    healthText->text = std::to_string(enemies.GetHealth(enemyId, kLevel));

    const int magic = enemies.GetMagicArmor(enemyId, kLevel);
    physicsArmor->SetActive(magic <= 0);
    magicArmor->SetActive(magic > 0);
    armorText->text = UnitAbilitiesRanking::Instance().GetArmorDescriptionByValue(
        magic > 0 ? magic : enemies.GetPhysicsArmor(enemyId, kLevel));
    lifeTakenText->text = std::to_string(enemies.GetLifeTaken(enemyId, kLevel));
}

COMPONENT(EnemyInformationPopup) {
    Field("panel", &Self::panel);
    Field("enemyAvatar", &Self::enemyAvatar);
    Field("nameText", &Self::nameText);
    Field("armorText", &Self::armorText);
    Field("damageText", &Self::damageText);
    Field("healthText", &Self::healthText);
    Field("lifeTakenText", &Self::lifeTakenText);
    Field("physicsDamage", &Self::physicsDamage);
    Field("magicDamage", &Self::magicDamage);
    Field("physicsArmor", &Self::physicsArmor);
    Field("magicArmor", &Self::magicArmor);
}

}  // namespace varnholt
