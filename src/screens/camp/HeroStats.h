// The hero's level, and what he is worth now and one level later.
#pragma once

#include "app/CustomComponent.h"
#include "runtime/ui/Graphic.h"

namespace varnholt {

// One value. The second one is seen where the next level changes something.
class HeroInformationItem : public CustomComponent {
public:
    Ref<Text> currentLevelValue, nextLevelValue;
    Ref<SceneObject> next;  // that value with its arrow
    int heroMaxLevel = 9;

    void Init(int heroID, int heroLevel);

protected:
    virtual std::string ValueOf(int heroID, int heroLevel) = 0;
};

class HeroLevelInformation : public CustomComponent {
public:
    Ref<Text> levelText, heroname;
    Ref<HeroInformationItem> inforHealth, inforAttackDamage, inforArmor, inforSpeed;
    Ref<RectTransform> expBar;
    int minExpBarValue = 0, maxExpBarValue = 0;  // its width in pixels
    int currentHeroID = -1, currentHeroLevel = 0;

    void Init(int heroID, int heroLevel);
    void DisplayLevelUpHero();  // once he has the new level

private:
    void InitExpBar();
};

}  // namespace varnholt
