// Shares, invitations and the log-in of the social network, each paid when the network says that it was done.
#pragma once

#include "services/phone/PhoneEar.h"
#include "services/SocialServices.h"

namespace varnholt {

class FacebookServicesAndroid : public FacebookServicesEditor {
public:
    std::string appPackage;  // of the network's own app, which opens its pages

    void LogIn() override;
    void LikeFanpage() override;
    void InviteFriend() override;
    void ShareFanpage() override;
    void ShareLinkGame(SceneName sceneName, int currentMapID) override;
    void SharePromotionImage(int imageID) override;
    void ShareScreenShot() override;
    void InviteToGroup() override;

protected:
    void OnFrame() override { ear.Listen(); }

private:
    void WhenLoggedIn(std::function<void()> next);
    void Share(std::string_view link, std::string_view what, std::function<void()> pay);
    void Post(std::string_view what, std::function<std::string()> picture, std::string name,
              std::function<void()> pay);
    bool OpenPage(std::string_view inApp, std::string_view inBrowser) const;
    void PayInvitations(int count);

    PhoneEar ear;
};

}  // namespace varnholt
