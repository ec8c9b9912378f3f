#pragma once

#include "app/CustomComponent.h"
#include "runtime/ui/Graphic.h"

namespace varnholt {

// Describes the kind of enemy that was tapped, for as long as it takes to read: it lies over a road.
class EnemyInformationPopup : public CustomComponent {
public:
    Ref<SceneObject> panel;
    Ref<Image> enemyAvatar;
    Ref<Text> nameText, armorText, damageText, healthText, lifeTakenText;
    Ref<SceneObject> physicsDamage, magicDamage, physicsArmor, magicArmor;  // icons: one of each pair is seen

    void Init();
    void SetInformation(int enemyId);  // below 0 hides it

protected:
    void OnStart() override { Init(); }

private:
    void Hide() { panel->SetActive(false); }
};

}  // namespace varnholt
