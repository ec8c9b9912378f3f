#pragma once

#include "app/CustomComponent.h"
#include "app/Rows.h"
#include "battle/BattleResult.h"
#include "runtime/ui/Graphic.h"

namespace varnholt {

// One hero's card after a victory: his level and how far he is to the next one.
class HeroLevelUpItem : public CustomComponent {
public:
    Ref<RectTransform> expBar;
    int minExpBarValue = 0, maxExpBarValue = 0;  // its width when empty and full
    Ref<Text> heroLevelText;
    Ref<Image> avatar;
    Ref<SceneObject> levelUpEffect;

    void Init(const HeroProgress& beforeBattle);
    void InitExpBarAfterCalculating(const HeroProgress& afterBattle);

private:
    void Display(const HeroProgress& progress, float seconds);

    HeroProgress before;
};

// Shows the heroes as they were before the battle, and two seconds later what they have learnt in it.
class HeroesLevelUpItemGroupController : public CustomComponent {
public:
    Ref<Transform> listHeroItemsParent;
    Ref<SceneObject> heroLevelUpItemTemplate;

    void InitData();

private:
    void DisplayExpBarAfterCalculating();

    Rows<HeroLevelUpItem> listHeroLevelUpItem;
};

}  // namespace varnholt
