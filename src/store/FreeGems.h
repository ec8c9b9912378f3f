// Gems for small favours, and for a look at the neighbours' game. Favours that need an address are hidden without one.
#pragma once

#include "app/Buttons.h"
#include "app/LifetimeCanvas.h"
#include "app/Singleton.h"
#include "runtime/time/Countdown.h"

namespace varnholt {

class ReadWriteDataFreeResources;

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

// A card that is one favour: to be had, done for today, or done for good.
class FreeResourcesButtonController : public ButtonController {
public:
    Ref<Text> gemAmount;
    Ref<SceneObject> titleReceived, timeCountDown, notification;  // the last one may be missing
    Ref<SceneObject> highlight;                                   // seen while there is something to earn
    Ref<Image> icon;
    bool visualDependOnRemoteSetting = false;  // some days have no free gems

    virtual bool IsOffered() const { return true; }
    virtual void InitData();
    void OnClick() final;

protected:
    enum class State { Open, Tomorrow, Done };
    virtual std::string_view RewardID() const = 0;
    virtual State GetState() const = 0;
    virtual void Do() = 0;
    virtual std::string_view DoneMessage() const { return ""; }  // for the log, when there is no more to earn
    static ReadWriteDataFreeResources& Saved();

private:
    void Refuse();
    void SetDisplayByRemoteSetting(bool isOpen);
};

class LoginButtonController : public FreeResourcesButtonController {
protected:
    std::string_view RewardID() const override;
    State GetState() const override;
    void Do() override;
};

class LikeFanpageButtonController : public FreeResourcesButtonController {
public:
    bool IsOffered() const override;

protected:
    std::string_view RewardID() const override;
    State GetState() const override;
    void Do() override;
};

class JoinGroupButtonController : public FreeResourcesButtonController {
public:
    bool IsOffered() const override;

protected:
    std::string_view RewardID() const override;
    State GetState() const override;
    void Do() override;
};

class ShareFanpageButtonController : public FreeResourcesButtonController {
public:
    bool IsOffered() const override;

protected:
    std::string_view RewardID() const override;
    State GetState() const override;
    void Do() override;
    std::string_view DoneMessage() const override { return "Da het luot share trong ngay!"; }
};

class InviteFriendsButtonController : public FreeResourcesButtonController {
public:
    Ref<Text> currentGemRewardProgress;
    Ref<Image> progress;

    void InitData() override;

protected:
    std::string_view RewardID() const override;
    State GetState() const override;
    void Do() override;
    std::string_view DoneMessage() const override {
        return "Đã đạt max số lượng nhận thưởng invite friends!";
    }
};

class WatchAdButtonController : public FreeResourcesButtonController {
public:
    Ref<SceneObject> waiting;  // seen while no film is ready

    void InitData() override;

protected:
    void OnCreate() override;
    void OnFrame() override;
    std::string_view RewardID() const override;
    State GetState() const override;
    void Do() override;
    std::string_view DoneMessage() const override { return "Da het luot xem video trong ngay!"; }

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
