// The bases of all popups.
//
//     PopupController          learns of taps beside it
//     GameplayPopupController  also grows and shrinks, and keeps taps from the battlefield: most popups
//     GeneralPopupController   plain: its object is active while it is open, its Content shrinks when it closes
//     PopupSingleton           one of its kind in the scene, opened and closed by the same tap
//
// Only the animated and the plain ones show themselves; others do that in their own Open and Close.
//
// Battles teach to tap twice, and the second tap must neither meet what has just come nor what lay below what has gone.
// So nothing takes taps until a popup stands, nor right after one has closed.
#pragma once

#include "app/SingletonComponent.h"
#include "runtime/time/Tween.h"

namespace varnholt {

// What popups and the battlefield must know of each other. GameData has these flags too, and resets them.
struct PopupFlags {
    static inline bool IsAnyTutorialPopupOpen = false;  // other popups, wave buttons and the map take no taps
    static inline bool IsAnyPopupOpen = false;     // the map takes no taps. No count: the last popup decides
    static inline bool IsPlayingVideoAds = false;  // the back key belongs to the film
};

// What all popups answer, whatever else they are. The scene's popups are made and opened through ScenePopups.
class IPopup {
public:
    bool isOpen = false;

    virtual void Init() = 0;    // opens it, as its button does
    virtual bool GoBack() = 0;  // for the back key, while it is open. False: the key goes on to others

protected:
    ~IPopup() = default;

    static void RestWhileOpening(float seconds);
    static void RestWhileClosing(float seconds);
};

// Of several popups only the topmost shows what sticks out of its frame: the ribbon, who looks over the upper edge, and the
// buttons at the foot. All below a Content, as UI/popup has it.
class PopupRims {
public:
    static void Cover(SceneObject& popup);    // it comes, over all others
    static void Uncover(SceneObject& popup);  // it goes

private:
    static void Refresh();
    static inline std::vector<Ref<SceneObject>> open;  // the topmost last
};

class PopupController : public CustomComponent, public IPopup {
public:
    float timeToOpen = 0.2f, timeToClose = 0.1f;  // seconds
    Tween tween;                                  // of the animation under way

    // A finger on the popup's own box or beside it. Not while a tutorial panel is open.
    virtual void OnClickOutsideUp() {}
    virtual void OnClickOutsideDown() {}
    virtual void OnClick() {}

    virtual void Open() { isOpen = true; }
    virtual void Close() { isOpen = false; }
    void Init() override { Open(); }
    bool GoBack() override;

protected:
    void OnFrame() override;
};

class GameplayPopupController : public PopupController {
public:
    // Each is optional. The content grows first, the buttons pop up next, the title last.
    Ref<SceneObject> contentHolder, buttonScalerHolder, titleScaleHolder;
    float scaleOpen = 1.1f, scaleNormal = 1;
    float secondsToRead = 0;  // before it takes taps, if it comes by itself and takes gems

    void Open() override;  // neither shows nor animates it
    void Close() override;

    void Init() override { OpenWithScaleAnimation(); }
    bool GoBack() override;
    virtual void DefaultInit() {}  // when it is made ahead, before it opens
    virtual void OpenWithScaleAnimation();
    virtual void CloseWithScaleAnimation();
    virtual void OnCloseAnimationComplete() {}
    virtual void CloseContentHolder() { contentHolder->SetActive(false); }

private:
    void FinishClosing();
};

class GeneralPopupController : public CustomComponent, public IPopup {
public:
    Tween closing;  // while it shrinks

    virtual void OnClick() {}
    virtual void Open();
    virtual void Close();
    virtual void Toggle() { isOpen ? Close() : Open(); }
    void Init() override { Open(); }
    bool GoBack() override;

protected:
    virtual void OnClosed() {}  // it can't be seen any more

private:
    void Vanish();
};

// All classes derived from it share the one instance.
class PopupSingleton : public SingletonComponent<PopupSingleton> {
public:
    bool isOpen = false;  // kept by derived classes

    virtual void OnClickOutsideUp() {}
    virtual void OnClickOutsideDown() {}
    virtual void OnClick() {}

    virtual void Toggle() { isOpen ? Close() : Open(); }
    virtual void Open() {}
    virtual void Close() {}

protected:
    void OnFrame() override;
};

}  // namespace varnholt
