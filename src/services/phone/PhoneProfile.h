// Two identities, one player: whoever signs in with the second one keeps his user of the cloud, and with it his backup.
#pragma once

#include "services/phone/PhoneEar.h"
#include "services/Services.h"

namespace varnholt {

class UserProfileAndroid : public Component, public IUserProfile {
public:
    void FirebaseInit();  // until then nobody is signed in

    bool HasAccounts() const override { return Phone::Instance().Has(Outside::Accounts); }
    bool HasFriends() const override { return Phone::Instance().Has(Outside::Friends); }
    void LogIn_Google() override;
    void LogOut_Google() override;
    bool IsLoggedIn_Google() const override { return IsAttached(Identity::GamesPlatform); }
    void LogIn_Facebook() override;
    void LogOut_Facebook() override;
    bool IsLoggedIn_Facebook() const override { return IsAttached(Identity::SocialNetwork); }
    void InviteFriend_Facebook() override;
    std::string GetUidOfUser() const override;
    void GetUidsOfUserFriends(const std::function<void(const std::vector<std::string>&)>& callback) override;
    Sprite GetUserAvatar() override;
    void BackupData() override;
    void RestoreData() override;
    std::string GetFireseBaseUserID() const override { return User().id; }
    void FirebaseSignOut() override;
    void TakePremiumUserInfor() override;

protected:
    void OnStart() override;
    void OnFrame() override { ear.Listen(); }
    void OnDestroy() override { isReady = false; }

private:
    CloudUser User() const;  // an empty one if nobody is signed in
    bool IsAttached(Identity identity) const;
    void OnHideGame(bool isGameShown);
    void AuthStateChanged();
    void TakeSocialIdentity();
    void SignIn(Identity identity, const std::string& token);
    void LinkingAccount(Identity identity, const std::string& token);
    void SaveUser();

    bool isReady = false;
    std::optional<float> speedBeforeHiding;
    Sprite currentUserAvatar;
    PhoneEar ear;
};

}  // namespace varnholt
