/*
 * Fills one row per hero after a battle, then moves each row from the state before it to the state
 * after it. InitData builds the rows from Result.heroesBefore and schedules the second pass, which
 * reads Result.heroesAfter by the same index, so both lists must hold the heroes in the same
 * order.
 */
#include "battle/HeroLevelUp.h"

#include "app/Localization.h"
#include "battle/BattleCamera.h"
#include "battle/GameData.h"
#include "runtime/scene/Describe.h"
#include "runtime/time/Tween.h"

namespace varnholt {

void HeroLevelUpItem::Init(const HeroProgress& beforeBattle) {
    before = beforeBattle;
    avatar->sprite = Sprite::Load("HeroesAvatar/avatar_hero_" + std::to_string(before.hero));
    Display(before, 0);
}

void HeroLevelUpItem::InitExpBarAfterCalculating(const HeroProgress& afterBattle) {
    Display(afterBattle, 0.5f);
    levelUpEffect->SetActive(afterBattle.level > before.level);
}

void HeroLevelUpItem::Display(const HeroProgress& progress, float seconds) {
    // Levels count from 0 in the data, so level 0 reads as 1.
    heroLevelText->text = GameTools::GetLocalization("LEVEL") + " " + std::to_string(progress.level + 1);
    // Starts at the bar's present width, so the second pass goes on from where the first ended.
    // With limits 20 and 220, a part of 0.25 ends at 70. After a level up the bar moves straight
    // to the part of the new level, even if that is shorter.
    Tween::Value(*this, expBar->Size().x, Lerp(float(minExpBarValue), float(maxExpBarValue), progress.part),
                 seconds, [this](float width) { expBar->SetWidth(width); });
}

void HeroesLevelUpItemGroupController::InitData() {
    constexpr float kSecondsToLook = 2;
    CameraController::Instance().pinchZoomFov->MoveToOriginPos();
    const auto& heroes = GameData::Instance().Result.heroesBefore;
    listHeroLevelUpItem.Show(heroes.size(), *heroLevelUpItemTemplate, *listHeroItemsParent);
    for (size_t i = 0; i < heroes.size(); ++i) listHeroLevelUpItem[i].Init(heroes[i]);
    CustomInvoke(&HeroesLevelUpItemGroupController::DisplayExpBarAfterCalculating, kSecondsToLook);
}

void HeroesLevelUpItemGroupController::DisplayExpBarAfterCalculating() {
    for (size_t i = 0; i < listHeroLevelUpItem.Count(); ++i)
        listHeroLevelUpItem[i].InitExpBarAfterCalculating(GameData::Instance().Result.heroesAfter.at(i));
}

COMPONENT(HeroLevelUpItem) {
    FIELDS(expBar, minExpBarValue, maxExpBarValue, heroLevelText, avatar, levelUpEffect);
}
COMPONENT(HeroesLevelUpItemGroupController) { FIELDS(listHeroItemsParent, heroLevelUpItemTemplate); }

}  // namespace varnholt
