/*
 * Fills the panel with a hero's level, name, values and experience bar. Each kind of value turns a
 * level into text through its own ValueOf; the base class calls it for the present and the next
 * level and compares the results. HeroLevelInformation keeps the hero from Init for the bar and
 * for DisplayLevelUpHero, which makes the whole camp redraw. Levels count from 0 inside and from 1
 * on the screen.
 */
#include "screens/camp/HeroStats.h"

#include <algorithm>

#include "battle/BattleResult.h"
#include "data/Heroes.h"
#include "data/Texts.h"
#include "data/UnitAbilitiesRanking.h"
#include "runtime/base/Log.h"
#include "runtime/scene/Describe.h"
#include "runtime/time/Tween.h"
#include "save/Heroes.h"
#include "screens/camp/HeroCamp.h"

namespace varnholt {

static const HeroParameter& Table() { return HeroParameter::Instance(); }

void HeroInformationItem::Init(int heroID, int heroLevel) {
    const std::string now = ValueOf(heroID, heroLevel);
    // Level 3 is compared with 4. At a heroMaxLevel of 9, level 9 is compared with itself, so the
    // texts match and the second value is hidden.
    const std::string then = ValueOf(heroID, std::min(heroLevel + 1, heroMaxLevel));
    currentLevelValue->text = now;
    nextLevelValue->text = then;
    // The texts are compared, not the numbers behind them: a change that reads the same is not
    // shown.
    next->SetActive(then != now);
}

class HeroInforItemHealth : public HeroInformationItem {
protected:
    std::string ValueOf(int heroID, int heroLevel) override {
        return std::to_string(Table().GetHeroHealth(heroID, heroLevel));
    }
};

class HeroInforItemAttackDamage : public HeroInformationItem {
public:
    Ref<Image> iconAttack;
    Sprite physicsAtkSprite, magicAtkSprite;

protected:
    std::string ValueOf(int heroID, int heroLevel) override {
        // The icon depends on the hero alone, so it does no harm that Init comes through here
        // twice.
        iconAttack->sprite = Table().IsPhysicsAttack(heroID) ? physicsAtkSprite : magicAtkSprite;
        std::string range = Table().GetHeroDamageRange(heroID, heroLevel);
        // "10 - 14" becomes "10-14".
        std::erase(range, ' ');
        return range;
    }
};

class HeroInforItemArmor : public HeroInformationItem {
protected:
    std::string ValueOf(int heroID, int heroLevel) override {
        // A description stands in for the number, so two levels with the same description count as
        // no change.
        return UnitAbilitiesRanking::Instance().GetArmorDescriptionByValue(
            Table().GetHeroPhysicsArmor(heroID, heroLevel));
    }
};

class HeroInforItemSpeed : public HeroInformationItem {
protected:
    std::string ValueOf(int heroID, int heroLevel) override {
        // Speed is looked up by the attack cooldown, the time between blows.
        return UnitAbilitiesRanking::Instance().GetAttackSpeedDescriptionByValue(
            Table().GetHeroAttackCooldown(heroID, heroLevel));
    }
};

void HeroLevelInformation::Init(int heroID, int heroLevel) {
    currentHeroID = heroID;
    currentHeroLevel = heroLevel;
    levelText->text = std::to_string(heroLevel + 1);
    heroname->text = HeroDescription::Instance().GetHeroName(heroID);
    for (const auto& item : {inforHealth, inforAttackDamage, inforArmor, inforSpeed})
        item->Init(heroID, heroLevel);
    InitExpBar();
}

void HeroLevelInformation::InitExpBar() {
    constexpr float kSeconds = 0.3f;
    // With ends of 20 and 220, a part of 0.25 gives a width of 70.
    const float width =
        Lerp(float(minExpBarValue), float(maxExpBarValue), HeroProgress::Of(currentHeroID).part);
    // A bar still moving for an earlier call is stopped first, or both tweens would set the width.
    // The new one starts from the width the bar has now, so it doesn't jump.
    Tween::StopAll(*this);
    Tween::Value(*this, expBar->Size().x, width, kSeconds, [this](float size) { expBar->SetWidth(size); });
}

void HeroLevelInformation::DisplayLevelUpHero() {
    const auto& heroes = ReadWriteDataHero::Instance();
    Log::Info("current level = " + std::to_string(heroes.GetCurrentHeroLevel(currentHeroID)) +
              " exp dư ra = " + std::to_string(heroes.GetCurrentExp(currentHeroID)));
    // The new values are in place before the effect plays over them.
    HeroCampPopupController::Instance().RefreshHeroInformation();
    HeroCampPopupController::Instance().ShowLevelUpEffect();
}

COMPONENT(HeroInformationItem) { FIELDS(currentLevelValue, nextLevelValue, next, heroMaxLevel); }
COMPONENT(HeroInforItemHealth, HeroInformationItem) {}
COMPONENT(HeroInforItemAttackDamage, HeroInformationItem) {
    FIELDS(iconAttack, physicsAtkSprite, magicAtkSprite);
}
COMPONENT(HeroInforItemArmor, HeroInformationItem) {}
COMPONENT(HeroInforItemSpeed, HeroInformationItem) {}
COMPONENT(HeroLevelInformation) {
    FIELDS(levelText, heroname, inforHealth, inforAttackDamage, inforArmor, inforSpeed, expBar,
           minExpBarValue, maxExpBarValue);
}

}  // namespace varnholt
