// What is new in a battle, a kind of enemy or a tip, lies as a card at the lower edge for a minute. A tap on it
// explains it while the battle waits.
#pragma once

#include "app/Popups.h"
#include "app/ScreenParts.h"
#include "app/SingletonComponent.h"
#include "runtime/ui/Canvas.h"
#include "runtime/ui/Graphic.h"

namespace varnholt {

class NewInformationPopup : public GameplayPopupController {
public:
    void OpenWithScaleAnimation() override;
    void CloseWithScaleAnimation() override;
};

class NewEnemyInformationPopup : public NewInformationPopup {
public:
    Ref<FittedFigure> avatar;
    Ref<Text> enemyName, enemyDescription, enemySpecialAbility;

    using GameplayPopupController::Init;
    void Init(int enemyID);
};

class GameplayTipInformationPopup : public NewInformationPopup {
public:
    Ref<Image> imageAvatar;
    Ref<Text> tipName, tipDescription;

    using GameplayPopupController::Init;
    void Init(int tipID);
};

class NewInformationButton : public CustomComponent {
public:
    Ref<Image> avatar;

    void ShowButton(int newId, float buttonLifeTime);
    void HideButton();
    void OnClick();

    int place = -1;  // from the right

protected:
    virtual void ShowCard() = 0;

    int id = 0;
};

class NewEnemyInformationButton : public NewInformationButton {
    void ShowCard() override;
};
class NewTipInformationButton : public NewInformationButton {
    void ShowCard() override;
};

template <class Self>
class NewInformationUIManager : public SingletonComponent<Self> {
public:
    Ref<SceneObject> buttonTemplate;
    Ref<Transform> cardsRoot;   // its cards' first place
    float buttonLifeTime = 60;  // seconds

protected:
    Image& Show(int id) {
        const Ref button =
            SceneObject::Copy(*buttonTemplate, cardsRoot).template GetComponent<NewInformationButton>();
        button->ShowButton(id, buttonLifeTime);
        return *button->avatar;
    }
};

class NewEnemyInformationUIManager : public NewInformationUIManager<NewEnemyInformationUIManager> {
public:
    void TryActivateButton(int enemyId);
    void SetCardsSeen(bool seen);  // tips, too; a lesson stands in their place
};

class NewTipInformationUIManager : public NewInformationUIManager<NewTipInformationUIManager> {
public:
    void TryActivateButton(int tipID);
};

// Stands wherever the moment is that a tip fits. Each tip comes once.
class FirstTimeTipAppear : public CustomComponent {
public:
    int tipID = 0;
    float after = 0;  // seconds: it also comes by itself, so long after the beginning

    void TryToGetTip();

protected:
    void OnStart() override {
        if (after > 0) CustomInvoke(&FirstTimeTipAppear::TryToGetTip, after);
    }
};

}  // namespace varnholt
