#pragma once

#include "app/CustomComponent.h"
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

    void Init(int hero);                // as he was before the battle
    void InitExpBarAfterCalculating();  // as he is now

private:
    void Display(int level, float seconds);

    int heroID = -1;
    int heroLevelBeforeCalculate = 0;
};

// Shows the heroes of the battle, shares out its experience two seconds later, and shows what that did.
class HeroesLevelUpItemGroupController : public CustomComponent {
public:
    Ref<Transform> listHeroItemsParent;
    Ref<SceneObject> heroLevelUpItemTemplate;

    void InitData();

private:
    void DisplayExpBarAfterCalculating();

    std::vector<Ref<HeroLevelUpItem>> listHeroLevelUpItem;
};

}  // namespace varnholt
