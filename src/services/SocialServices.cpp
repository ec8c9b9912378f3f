/*
 * Pays gems at once for what the player does with the social network, in amounts looked up by
 * reward id in listReward. A paid action tests whether it may still be paid, calls Pay, and then
 * reports to analytics where it has an event. Login, fanpage like and group joining are barred by
 * saved one-time flags, which Pay sets; invitations are barred by a saved total of gems. The
 * shares have no such bar and pay on each call.
 */
#include "services/SocialServices.h"

#include "app/FreeResourceConfig.h"
#include "app/LastRow.h"
#include "app/LifetimeCanvas.h"
#include "runtime/base/Log.h"
#include "save/Calendar.h"
#include "save/Maps.h"
#include "save/Rewards.h"
#include "services/Services.h"

namespace varnholt {

using namespace FreeResourceConfig;
using Store = ReadWriteDataFreeResources;

int ReadDataFacebookServicesReward::GetRewardAmount_Gem(std::string_view rewardID) const {
    const FBSReward* reward = LastRow(facebookServicesReward.listReward, &FBSReward::rewardID, rewardID);
    // -1 keeps a missing row apart from one that pays 0 gems: Pay refuses the first and goes on
    // with the second.
    return reward ? reward->rewardAmount_Gem : -1;
}

void FacebookServicesEditor::Pay(std::string_view rewardID, std::string_view onceKey) {
    const int gems = GetFreeResources(rewardID);
    // This comes before the flag is set and before the gems are given, so an unknown id leaves the
    // one-time reward still to be earned.
    if (gems < 0) throw std::runtime_error("no reward is called " + std::string(rewardID));
    Log::Info(std::string(rewardID) + ": " + std::to_string(gems) + " gems");
    if (!onceKey.empty()) Store::Instance().SetOneTimeRewardStatus(onceKey);
    GiveAndShow({RewardItem(RewardType::Gem, gems, true)});
}

void FacebookServicesEditor::LogIn() {
    if (Store::Instance().IsUserGetReward_LogInFacebook()) return;
    Pay(REWARD_ID_LOGIN, Store::KEY_ONCE_LOGIN);
    SendEvent_GetFreeResourcesComplete(FreeResourcesType::Login);
}
void FacebookServicesEditor::LogOut() { Log::Info("signed out of the social network"); }

void FacebookServicesEditor::LikeFanpage() {
    if (Store::Instance().IsUserGetReward_LikeFanpage()) return;
    Pay(REWARD_ID_LIKE_FANPAGE, Store::KEY_ONCE_LIKE_FANPAGE);
    SendEvent_GetFreeResourcesComplete(FreeResourcesType::LikeFanpage);
}
void FacebookServicesEditor::InviteToGroup() {
    if (Store::Instance().IsUserGetReward_JoinGroup()) return;
    Pay(REWARD_ID_JOIN_GROUP, Store::KEY_ONCE_JOIN_GROUP);
    SendEvent_GetFreeResourcesComplete(FreeResourcesType::JoinGroup);
}

// Nobody gets these letters, so that their gems must have an end.
void FacebookServicesEditor::InviteFriend() {
    const int collected = Store::Instance().GetCurrentGemCollectedByInvite();
    if (collected >= Store::MAX_INVITE_GEM) return Tell(Message::FavourDone);
    // Pay throws when the row is missing, so the total below grows only after a payment. It counts
    // gems, not invitations: two at 5 gems make 10.
    Pay(REWARD_ID_INVITE_FRIEND);
    Store::Instance().SetCurrentGemCollectedByInvite(collected + GetFreeResources(REWARD_ID_INVITE_FRIEND));
    SendEvent_GetFreeResourcesComplete(FreeResourcesType::InviteFriend);
}

void FacebookServicesEditor::ShareFanpage() {
    Pay(REWARD_ID_SHARE_FANPAGE);
    SendEvent_GetFreeResourcesComplete(FreeResourcesType::ShareFanpage);
}
void FacebookServicesEditor::ShareLinkGame(SceneName sceneName, int currentMapID) {
    Pay(REWARD_ID_SHARE_LINK_GAME);
    Analytics().SendEvent_ShareLinkGameComplete(sceneName, currentMapID);
}
// The amount depends on the reward id alone, so the image is not named.
void FacebookServicesEditor::SharePromotionImage(int) { Pay(REWARD_ID_SHARE_PROMOTION_IMAGE); }
void FacebookServicesEditor::ShareScreenShot() { Pay(REWARD_ID_SHARE_SCREENSHOT); }

int FacebookServicesEditor::GetFreeResources(std::string_view rewardID) const {
    return readDataFacebookServicesReward->GetRewardAmount_Gem(rewardID);
}
void FacebookServicesEditor::SendEvent_GetFreeResourcesComplete(FreeResourcesType freeResourcesType) {
    Analytics().SendEvent_GetFreeResourcesComplete(freeResourcesType,
                                                   ReadWriteDataMap::Instance().GetMapIDUnlocked() + 1);
}

RECORD(FBSReward) {
    FIELDS(name, rewardID, rewardAmount_Gem, rewardAmount_ItemFreezing, rewardAmount_ItemMeteor,
           rewardAmount_ItemHealingWard, rewardAmount_ItemGoldChest);
}
RECORD(FacebookServicesReward) { FIELDS(listReward); }

COMPONENT(ReadDataFacebookServicesReward) { FIELDS(facebookServicesReward); }
COMPONENT(FacebookServicesEditor) { FIELDS(readDataFacebookServicesReward); }

}  // namespace varnholt
