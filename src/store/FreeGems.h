// Gems for small favours, and for a look at the neighbours' game. Favours that need an address are hidden without one.
#pragma once

#include "app/Buttons.h"
#include "app/LifetimeCanvas.h"
#include "app/Outside.h"
#include "app/Singleton.h"
#include "runtime/scene/Event.h"
#include "runtime/time/Countdown.h"

namespace varnholt {

namespace FreeResources {

// Watched for gems. What is earned is given here; the buttons only ask.
class VideoPlayerManager : public Singleton<VideoPlayerManager> {
public:
    Event<> OnRewarded;

    bool CheckIfVideoExits() const;
    void PlayRewardVideo(std::function<void(bool completed)> callback) const;
    void playVideoGameplay_ForGem();

private:
    void OfferVideoGameplayCallback_Gem(bool completed);
    void GetReward();
};

enum class FavourState { Open, Tomorrow, Done };

// What somebody may do for gems.
struct Favour {
    std::string_view reward;
    std::string_view link;  // without a real one it is not offered; empty: it needs none
    FavourState (*state)();
    void (*act)();
    std::string_view doneMessage = {};  // for the log, when there is no more to earn
    std::optional<Outside> thing = {};  // that it needs
};

// A card that is one favour: to be had, done for today, or done for good.
class FreeResourcesButtonController : public ButtonController {
public:
    Ref<Text> gemAmount;
    Ref<SceneObject> titleReceived, timeCountDown, notification;  // the last one may be missing
    Ref<SceneObject> highlight;                                   // seen while there is something to earn
    Ref<Image> icon;
    bool visualDependOnRemoteSetting = false;  // some days have no free gems

    bool IsOffered() const;
    virtual void InitData();
    void OnClick() final;

protected:
    virtual const Favour& About() const = 0;
    virtual bool IsReady() const { return true; }

private:
    void Refuse();
    void SetDisplayByRemoteSetting(bool isOpen);
};

template <const Favour& favour>
class FavourButton : public FreeResourcesButtonController {
protected:
    const Favour& About() const final { return favour; }
};

extern const Favour kSignIn, kVisitPage, kJoinGroup, kTellOthers, kInviteFriends, kWatchFilm;

class LoginButtonController : public FavourButton<kSignIn> {};
class LikeFanpageButtonController : public FavourButton<kVisitPage> {};
class JoinGroupButtonController : public FavourButton<kJoinGroup> {};
class ShareFanpageButtonController : public FavourButton<kTellOthers> {};

class InviteFriendsButtonController : public FavourButton<kInviteFriends> {
public:
    Ref<Text> currentGemRewardProgress;
    Ref<Image> progress;

    void InitData() override;
};

class WatchAdButtonController : public FavourButton<kWatchFilm> {
public:
    Ref<SceneObject> waiting;  // seen while no film is ready
    Ref<Text> timeToWait;      // if it is known

    void InitData() override;

protected:
    bool IsReady() const override;
    void OnCreate() override;
    void OnFrame() override;

private:
    bool wasReady = true;
    Countdown nextLook;
};

// All cards of one screen, and who stands beside them while there are only a few.
class FavoursController : public Component {
public:
    std::vector<Ref<FreeResourcesButtonController>> listFreeResourcesButton;
    Ref<SceneObject> few, many;

    void InitData();

protected:
    void OnCreate() override;
    void OnEnable() override { InitData(); }
};

class FreeResourcesPopupController : public GameplayPopupController {
public:
    void Init() override;
};

}  // namespace FreeResources

namespace LifetimePopup {

class FreeResourcesButtonController : public ButtonController {
public:
    void OnClick() override;
};

}  // namespace LifetimePopup

// --- the neighbours' game ---------------------------------------------------------------------------------------

class LinkGamePopupController : public GameplayPopupController {
public:
    Ref<SceneObject> linkWithoutGems, linkWithGems;
    Ref<Text> gemAmount;

    void Init() override;
    void DirectLinkToGame();
};

class LinkGameButtonController : public ButtonController {
public:
    void OnClick() override;

private:
    void ClaimReward(int gems);
};

}  // namespace varnholt
