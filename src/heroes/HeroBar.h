// The player's heroes in the lower left corner: a button that chooses a hero, whose next tap on the map says
// where to go, and one for his skill, whose next tap says where it strikes. A second tap on either cancels.
#pragma once

#include <map>

#include "app/SingletonComponent.h"
#include "runtime/render/Sprite.h"
#include "runtime/time/Tween.h"

namespace runtime {
class Button;
class Image;
class RectTransform;
class Text;
}  // namespace runtime

namespace varnholt {

class HeroModel;
struct ClickedObjectData;

// What both kinds have in common. While one rests it is grey, and its picture fills up again until it is
// ready.
class HeroBarButton : public CustomComponent {
public:
    Ref<Image> imageButton, imageCooldown;
    Ref<SceneObject> selectedImage;
    int heroID = -1;

    void ViewEnable();
    void ViewDisable();
    void SetSelected(bool selected);  // the next tap on the map is for it

protected:
    void ShowPicture(const std::string& path);
    void Fill(float seconds);
    void StopFilling();
    virtual void CooldownComplete();
    bool IsHeroAlive() const;

private:
    void SetInteractable(bool interactable);
    Tween tween;
};

class SelectHero : public HeroBarButton {
public:
    Ref<RectTransform> healthBar;
    float minHealthBarValue = 0, maxHealthBarValue = 1;  // its width

    void Init(int id);
    void UpdateHealthBar(int currentHealth, int originHealth);
    void OnClick();
    void DoCooldown();  // he naps

private:
    void HandleSelectingHero(int id);
    void OnAButtonClicked(const ClickedObjectData* clickedObjData);

    float heroSpawnTime = 0;
};

class SelectHeroSkill : public HeroBarButton {
public:
    OrderedEventDispatcher OnCooldownDone;

    void Init(int id);
    void OnClick();
    void DoCooldown();  // the skill was cast
    void ViewEnableImmediately();
    void ViewDisableImmediately();

protected:
    void CooldownComplete() override;

private:
    void HandleButtonClicked(const ClickedObjectData* clickedObjData);

    float cooldownTime = 0;
    std::string useTypeValue;
};

// What the chosen hero can do right now.
class HeroCurrentLevelInformationPopup : public CustomComponent {
public:
    Ref<Text> currentHealth, currentDamage, currentArmor, currentAttackRange, currentAttackSpeed;
    Ref<Image> iconDamage, portrait;
    Ref<Text> heroName;
    Sprite physicsDamageIcon, magicDamageIcon;

    void Init(const HeroModel& hero);
    void Close() { SetActive(false); }
};

// Of a pet nothing is told: a name in scenes, without any work.
class PetInformationPopup : public CustomComponent {
public:
    Ref<Text> petInfoText;
};

class GameplayUIHeroManager : public SingletonComponent<GameplayUIHeroManager> {
public:
    Ref<SceneObject> heroIconOrigin, heroSkillIconOrigin;  // templates of the buttons
    Ref<Transform> heroIconParent, heroIconSkillParent;
    Ref<HeroCurrentLevelInformationPopup> heroCurrentLevelInformationPopup;
    Ref<SceneObject> heroMoveControllerGroup, heroSkillControllerGroup;

    void InitListHeroesSelected(int heroID);  // he comes, or wakes up
    void UpdateHeroHealthBarStatus(int heroID, int currentHealth, int originHealth);
    void DisableHeroesUI(int heroID);  // he naps
    void DoCooldownSkill(int heroID);
    void RestoreAllCooldownSkill();

    void EnableHeroUI() { SetHeroUI(true); }
    void DisableHeroUI() { SetHeroUI(false); }

protected:
    void OnStart() override;

private:
    void SetHeroUI(bool shown);
    void Instance_onChooseHero(int heroID);
    void Instance_onUnChooseHero(int heroID);
    void Instance_onChooseHeroSkill(int heroID);
    void Instance_onUnChooseHeroSkill(int heroID);

    std::map<int, Ref<SelectHero>> listSelectHeroButton;  // by hero
    std::map<int, Ref<SelectHeroSkill>> listSelectHeroSkillButton;
};

}  // namespace varnholt
