// Who the player is and how far he has come; signing in and out, and his progress in the cloud.
#pragma once

#include "app/Buttons.h"
#include "app/Popups.h"
#include "runtime/animation/Animator.h"
#include "runtime/ui/InputField.h"

namespace varnholt {

class ConfirmPopupController;

// The region's flag. It opens the choice.
class ChangeRegionButtonController : public ButtonController {
public:
    Ref<Image> image;

    void UpdateImage();
};

class UserProfilePopupController : public GameplayPopupController {
public:
    std::vector<Ref<ButtonController>> logInNOutButtons;
    Ref<Text> userDatabaseID, userName, userLeague, lastBackupTime;
    Ref<Image> userAvatar, leagueIcon;
    Ref<Text> worldUnlockProgress, mapUnlockProgress, dailyTrialProgress, heroOwnedProgress;
    Ref<varnholt::ConfirmPopupController> confirmPopup;
    Ref<varnholt::ChangeRegionButtonController> changeRegionButtonController;

    void Init() override;
    void RefreshButtonsStatus();
    void InitUserBasicInformation();
    void InitUserProgress();
    void SetUserAvatar();

protected:
    void OnCreate() override;

private:
    void UserProfile_OnLogStatusChangeEvent();
    void DataCloudSaver_OnDataRestoreCompletedEvent();
    void DataCloudSaver_OnDataBackupCompletedEvent();
    void Instance_OnUserInforChangeEvent();
};

// --- signing in and out -----------------------------------------------------------------------------------------

class LoginFacebookButtonController : public ButtonController {
public:
    void OnClick() override;
    void UpdateButtonStatus() override;
};
class LoginGoogleButtonController : public ButtonController {
public:
    void OnClick() override;
    void UpdateButtonStatus() override;
};
class LogoutButtonController : public ButtonController {
public:
    void OnClick() override;
    void UpdateButtonStatus() override;
};

class CopyButtonController : public ButtonController {
public:
    Ref<Text> userID;

    void OnClick() override;
    void CopyUserID();
};

// --- the cloud --------------------------------------------------------------------------------------------------

enum class CloudDataInteraction { Backup, Restore };

// Both ask once more before they do it.
class CloudButtonController : public ButtonController {
public:
    CloudDataInteraction cloudDataInteraction = CloudDataInteraction::Backup;
    Ref<ConfirmPopupController> confirmPopup;

    void OnClick() override;
};
class BackupButtonController : public CloudButtonController {
public:
    bool PassSpecificCondition() const;  // there is something to save

protected:
    void OnEnable() override;
};
class RestoreButtonController : public CloudButtonController {
public:
    RestoreButtonController() { cloudDataInteraction = CloudDataInteraction::Restore; }
};

class ConfirmPopupController : public GameplayPopupController {
public:
    Ref<Text> noti;
    int notiID_backup = 0, notiID_restore = 0;  // messages
    Ref<Animator> savingMark, fetchingMark;     // of the two buttons

    using GameplayPopupController::Init;
    void Init(CloudDataInteraction action);
    void Confirm();

private:
    CloudDataInteraction cloudDataInteraction = CloudDataInteraction::Backup;
};

// --- name and region --------------------------------------------------------------------------------------------

class ConfirmRenamePopupController;

class ChangeNamePopupController : public GameplayPopupController {
public:
    Ref<InputField> inputField;
    Ref<varnholt::ConfirmRenamePopupController> confirmRenamePopupController;

    void Init() override;
    void TryConfirmChangeName();
    void Rename();
};

// The first new name is free; this one asks for the price of the others.
class ConfirmRenamePopupController : public GameplayPopupController {
public:
    Ref<varnholt::ChangeNamePopupController> changeNamePopupController;
    Ref<Text> price;

    void Init() override;
    void ConfirmRename();
};

class SelectRegionButtonController : public ButtonController {
public:
    std::string countryCode;  // two small letters
    Ref<Image> image;
    Ref<SceneObject> chosen;

    void OnClick() override;
    void UpdateButtonStatus() override;

protected:
    void OnCreate() override;
};

class ChangeRegionPopupController : public GameplayPopupController {
public:
    std::vector<Ref<SelectRegionButtonController>> selectRegionButtonController;

    void Init() override;
};

namespace GameTools {
// The flag of somebody's country, whatever text stands there.
Sprite GetCountryFlag(std::string_view countryCode);
}  // namespace GameTools

}  // namespace varnholt
