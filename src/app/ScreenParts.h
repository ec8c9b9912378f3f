// Small parts of many screens. Scenes put them on objects and say what belongs to them.
#pragma once

#include "app/CustomComponent.h"
#include "runtime/animation/Animator.h"
#include "runtime/base/DateTime.h"
#include "runtime/render/SpriteRenderer.h"
#include "runtime/time/Tween.h"
#include "runtime/ui/Control.h"

namespace varnholt {

// The best result on a map.
class StarGroupController : public CustomComponent {
public:
    std::vector<Ref<SceneObject>> listStarGroup;

    void DisplayStarGroup(int starAmount);
    void HideAllStars() { DisplayStarGroup(0); }
};

// The dot on a button that says: here is something to do.
class GeneralNotify : public CustomComponent {
public:
    Ref<SceneObject> notifyUnit;

    void TryShowNotify(bool isShow) { notifyUnit->SetActive(isShow); }
};

// The time left until midnight.
class NextDayCountdown : public Component {
public:
    Ref<Text> label;
    std::string textFormat = "{0:00} : {1:00} : {2:00}";

    static DateTime GetNextDay();

protected:
    void OnEnable() override;
    void OnFrame() override;

private:
    DateTime nextDay;
    std::int64_t shownSeconds = -1;
};

// Shows a numbered message in the texts that are named. Beside one in the world, the title stays as it is.
class NotificationDescriptionSetter : public Component {
public:
    int notiID = 0;
    Ref<Text> notiDescription, titleRichText;
    Ref<WorldText> worldText;
    bool setOnUpdate = false;  // where the language can change while it is seen

    void SetDescription();

protected:
    void OnCreate() override { SetDescription(); }
    void OnFrame() override;
};

// Grows into its place whenever it appears, also while the game is paused.
class PopIn : public Component {
public:
    float from = 0.8f;  // of its size
    float seconds = 0.25f, delay = 0;

protected:
    void OnEnable() override;

private:
    Tween growing;
};

// Somebody large on a page or card, who breathes. He fills his place, however tall he is and whatever he holds.
class FittedFigure : public Component {
public:
    Vector2 room;       // pixels
    float largest = 0;  // pixels for a world unit

    void Show(const std::string& figure);

protected:
    void OnCreate() override { middle = transform().LocalPosition().x; }

private:
    float middle = 0;
};

// An effect that plays and goes back to its pool after some game time.
class CFX_AutoPlayAndDestruction : public CustomComponent {
public:
    Ref<Animator> animator;
    std::string animName;  // none: the animator begins by itself
    float duration = 1;

    void SetTimer(float seconds) { countdown = seconds; }  // this time only

protected:
    void OnEnable() override;
    void OnFrame() override;

private:
    float countdown = 0;
};

// The mark on whatever is chosen.
class SelectedImageController : public CustomComponent {
public:
    Ref<Transform> targetTransform;

    void Init(Transform& target) { targetTransform = &target; }

protected:
    void OnFrame() override;
};

// Takes the colours from all pictures here and below, and gives them back.
class RGBToGrayscale : public CustomComponent {
public:
    void SwitchToRGB() { SetGreyness(0); }
    void SwitchToGrayscale() { SetGreyness(1); }

private:
    void SetGreyness(float greyness);
};

// Darkens and colours what its object draws, for event lists and animations.
class BrightnessShaderValue : public CustomComponent {
public:
    void SetMaterialBrightnessValue(float brightnessValue);  // 0 is black, 1 as it was drawn
    void SetMaterialColorValue(Color colorValue);

protected:
    void OnCreate() override;

private:
    void Tint() const;

    float brightness = 1;
    Color color;
};
class SetShaderValue : public BrightnessShaderValue {};

// Makes an element as large as the screen.
class CanvasAutoFitScreenSize : public CustomComponent {
public:
    void SetCanvasSize();

protected:
    void OnEnable() override { SetCanvasSize(); }
};

// Shrinks what was drawn for one shape of screen where the screen is wider.
class CanvasMultiAspectRatio : public CustomComponent {
public:
    float sampleWidthRatio = 16, sampleHeightRatio = 9;

    void SmartSize();

protected:
    void OnStart() override { SmartSize(); }
};

// "+ 5"; nothing is seen of none.
class ItemQuantityController : public CustomComponent {
public:
    Ref<Text> itemQuantity;
    int itemAmount = 0;

    void Init(int amount);
    void Show();
    void Hide() { SetActive(false); }
};

class AutoSetVersionName : public CustomComponent {
public:
    Ref<Text> versionName;

protected:
    void OnStart() override;
};

// Frames a second, ten times a second.
class FPSShow : public CustomComponent {
public:
    Ref<Text> currentFPS;

protected:
    void OnCreate() override { lastUpdateTime = Clock::RealTime(); }
    void OnFrame() override;

private:
    int frames = 0;
    double lastUpdateTime = 0;
};

// Shows a panel while the toggle of the same object is on.
class UITestToggle : public CustomComponent {
public:
    Ref<SceneObject> panelTest;

    void OnValueChanged() { panelTest->SetActive(Ensure<Toggle>().isOn); }
};

}  // namespace varnholt
