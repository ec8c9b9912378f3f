// Who comes along: three places, and below them all heroes of the game. The preparation of a battle and the cup's entry
// have one each.
#pragma once

#include "app/Buttons.h"
#include "app/Popups.h"
#include "runtime/ui/Control.h"

namespace varnholt {

class AskToBuyHeroPopupController;
class HeroesSelectGroupController;
class HeroesSelectedGroupController;
class MapLevelSelectPopupController;

class HeroesInputGroupController : public CustomComponent {
public:
    Ref<HeroesSelectedGroupController> heroesSelectedController;  // the places
    Ref<HeroesSelectGroupController> heroesSelectController;      // all heroes
    Ref<AskToBuyHeroPopupController> askToBuyHeroPopupController;

    void BringChosen(int most) const;  // into the battle: those of the first places
    void RememberChosen() const;       // for the next time
    void Leave() const;                // its screen closes
};

// A place of the line-up. A tap sends its hero back.
class HeroSlotController : public ButtonController {
public:
    Ref<SceneObject> filledView, emptyView, closedView;
    Ref<Image> image;
    Ref<Text> heroLevelText;
    Ref<SceneObject> boosterObj;  // of the cup's blessed hero
    int slot = 0, heroID = -1;
    bool IsInitValue = false;  // a hero stands here
    bool isClosed = false;     // the map has no room for another
    Ref<HeroesInputGroupController> heroesInputGroupController;

    void Init(HeroesInputGroupController& group) { heroesInputGroupController = group; }
    void InitHeroSlot(int slot, int heroID);
    void OnClick() override;
    void ViewUnChoose();
    void SetDefaultValue();
    void SetHeroAvatar();
    void SetHeroLevel();
    void SetClosed(bool closed);
    void HopIn();  // draws the eye to its hero
    void Show() { SetActive(true); }
    void Hide() { SetActive(false); }

protected:
    void OnCreate() override;

private:
    Ref<Button> button;
};

class HeroesSelectedGroupController : public CustomComponent {
public:
    Ref<MapLevelSelectPopupController> mapLevelSelectPopupController;  // none in the cup
    Ref<HeroesInputGroupController> heroesInputGroupController;
    std::vector<Ref<HeroSlotController>> listHeroesSlot;
    int maxHeroCanBring = 0;
    std::vector<int> listHeroesIDSelected;  // by slot, -1 for none; in closed ones, who waits for more room

    int MaxHeroCanBring() const { return maxHeroCanBring; }
    void InitHeroesSlot();
    void CloseSlots(int first);  // this one and all behind it; the others open
    void InitDefaultValue();
    void ChooseHero(int heroID);
    void UnChooseHero(int slot) { listHeroesIDSelected.at(size_t(slot)) = -1; }
    int GetAvailableSlot() const;  // -1: none
    bool IsFullSlot() const;
    bool IsChooseAtLeastOneHero() const;

protected:
    void OnCreate() override { listHeroesIDSelected.assign(listHeroesSlot.size(), -1); }
    void OnStart() override;

private:
    void UpdateHeroes();
};

// A hero of the list. One that is not there yet leads to the camp.
class HeroSelectButtonController : public ButtonController {
public:
    Ref<Image> image;
    Ref<Text> heroLevelText;
    Ref<SceneObject> lockImage, chosen;
    Ref<HeroesInputGroupController> heroesInputGroupController;
    bool Selected = false;  // stands in a slot

    int HeroID() const { return heroID; }
    void Init(int heroID, HeroesInputGroupController& group);
    void OnClick() override;
    void Choose();
    void UpdateStatus();
    void SetHeroAvatar();
    void SetHeroLevel();
    void SetView(bool isSelected);
    void SetDefaultValue() { SetView(false); }
    void SendEvent_ChooseHero() const;

private:
    void Shade();  // whoever can't come, or comes already
    void ShowWhoCouldGo() const;

    int heroID = -1;
};

class HeroesSelectGroupController : public CustomComponent {
public:
    Ref<HeroesInputGroupController> heroesInputGroupController;
    Ref<SceneObject> heroSelectButtonTemplate;
    Ref<Transform> listButtonParent;
    std::vector<Ref<HeroSelectButtonController>> listHeroToSelect;
    float cellSize = 0;          // how much higher each hero makes the list
    Ref<RectTransform> content;  // what scrolls; none where all have room

    void InitListHeroToSelect();
    void UpdateButtonsStatus();
    void SetContentSize();
    void SetDefaultValue();
    void InitSavedValue();
    void UnChooseHero(int heroID);

private:
    void ChooseTheOnlyOne();
};

// The hero tapped is still at the camp.
class AskToBuyHeroPopupController : public GameplayPopupController {
public:
    int currentHeroIDSelected = -1;
    Ref<Image> portrait;
    Ref<Text> heroName;

    void Init(int heroID);
    void GoToHeroCamp();
};

}  // namespace varnholt
