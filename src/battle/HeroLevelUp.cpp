#include "battle/HeroLevelUp.h"

#include "app/Localization.h"
#include "battle/BattleCamera.h"
#include "battle/GameData.h"
#include "data/Heroes.h"
#include "heroes/HeroesManager.h"
#include "runtime/scene/Describe.h"
#include "runtime/time/Tween.h"
#include "save/Heroes.h"

namespace varnholt {

void HeroLevelUpItem::Init(int hero) {
    heroID = hero;
    avatar->sprite = Sprite::Load("HeroesAvatar/avatar_hero_" + std::to_string(hero));
    heroLevelBeforeCalculate = ReadWriteDataHero::Instance().GetCurrentHeroLevel(hero);
    Display(heroLevelBeforeCalculate, 0);
}

void HeroLevelUpItem::InitExpBarAfterCalculating() {
    const int level = ReadWriteDataHero::Instance().GetCurrentHeroLevel(heroID);
    Display(level, 0.5f);
    levelUpEffect->SetActive(level > heroLevelBeforeCalculate);
}

void HeroLevelUpItem::Display(int level, float seconds) {
    heroLevelText->text = GameTools::GetLocalization("LEVEL") + " " + std::to_string(level + 1);
    const int span = HeroParameter::Instance().GetEXPForNextLevel(heroID, level);
    float part = 1;  // also at the highest level
    if (level < ReadWriteDataHero::maxLevel && span > 0)
        part = float(ReadWriteDataHero::Instance().GetCurrentExp(heroID)) / float(span);
    Tween::Value(*this, expBar->Size().x, Lerp(float(minExpBarValue), float(maxExpBarValue), part), seconds,
                 [this](float width) { expBar->SetWidth(width); });
}

void HeroesLevelUpItemGroupController::InitData() {
    constexpr float kSecondsToLook = 2;
    CameraController::Instance().pinchZoomFov->MoveToOriginPos();
    for (const int hero : GameData::Instance().ListHeroesIdsSelected) {
        auto* card =
            SceneObject::Copy(*heroLevelUpItemTemplate, listHeroItemsParent).GetComponent<HeroLevelUpItem>();
        card->Init(hero);
        listHeroLevelUpItem.push_back(card);
    }
    CustomInvoke(&HeroesLevelUpItemGroupController::DisplayExpBarAfterCalculating, kSecondsToLook);
}

void HeroesLevelUpItemGroupController::DisplayExpBarAfterCalculating() {
    HeroesManager::Instance().CalculateExp();
    for (const Ref<HeroLevelUpItem>& card : listHeroLevelUpItem) card->InitExpBarAfterCalculating();
}

COMPONENT(HeroLevelUpItem) {
    FIELDS(expBar, minExpBarValue, maxExpBarValue, heroLevelText, avatar, levelUpEffect);
}
COMPONENT(HeroesLevelUpItemGroupController) { FIELDS(listHeroItemsParent, heroLevelUpItemTemplate); }

}  // namespace varnholt
