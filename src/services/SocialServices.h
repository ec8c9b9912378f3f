// The game among the player's friends: signing in, inviting, sharing. Each is paid with gems.
#pragma once

#include "app/GameApplication.h"
#include "runtime/scene/Describe.h"
#include "services/Analytics.h"

namespace varnholt {

class IFacebookServices {
public:
    virtual ~IFacebookServices() = default;
    virtual void LogIn() = 0;
    virtual void LogOut() = 0;
    virtual void LikeFanpage() = 0;
    virtual void InviteFriend() = 0;
    virtual void ShareFanpage() = 0;
    virtual void ShareLinkGame(SceneName sceneName, int currentMapID) = 0;
    virtual void SharePromotionImage(int imageID) = 0;
    virtual void ShareScreenShot() = 0;
    virtual void InviteToGroup() = 0;
    virtual int GetFreeResources(std::string_view rewardID) const = 0;  // gems; ids: FreeResourceConfig
    virtual void SendEvent_GetFreeResourcesComplete(FreeResourcesType freeResourcesType) = 0;
};

struct FBSReward {
    std::string name, rewardID;
    int rewardAmount_Gem = 0;
    int rewardAmount_ItemFreezing = 0, rewardAmount_ItemMeteor = 0;
    int rewardAmount_ItemHealingWard = 0, rewardAmount_ItemGoldChest = 0;
    DESCRIBED_RECORD();
};
struct FacebookServicesReward {
    std::vector<FBSReward> listReward;
    DESCRIBED_RECORD();
};

class ReadDataFacebookServicesReward : public Component {
public:
    varnholt::FacebookServicesReward facebookServicesReward;

    int GetRewardAmount_Gem(std::string_view rewardID) const;  // of the last such row; -1 without one
};

// Takes the player's word: everything is paid at once, and what is given once is given once.
class FacebookServicesEditor : public Component, public IFacebookServices {
public:
    Ref<varnholt::ReadDataFacebookServicesReward> readDataFacebookServicesReward;

    void LogIn() override;
    void LogOut() override;
    void LikeFanpage() override;
    void InviteFriend() override;
    void ShareFanpage() override;
    void ShareLinkGame(SceneName sceneName, int currentMapID) override;
    void SharePromotionImage(int imageID) override;
    void ShareScreenShot() override;
    void InviteToGroup() override;
    int GetFreeResources(std::string_view rewardID) const override;
    void SendEvent_GetFreeResourcesComplete(FreeResourcesType freeResourcesType) override;

private:
    void Pay(std::string_view rewardID, std::string_view onceKey = {});
};

}  // namespace varnholt
