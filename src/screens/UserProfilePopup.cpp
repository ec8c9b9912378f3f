/*
 * Shows the player's profile and progress, and handles signing in and out, cloud backups, renaming
 * and the choice of region. The main popup fills its texts from the saved data on opening and
 * again when the profile or cloud services send an event, so the buttons start an action without
 * refreshing the popup themselves. Cloud actions first check the connection. Backups and paid
 * renames also pass through a popup that asks for confirmation.
 */
#include "screens/UserProfilePopup.h"

#include "app/GameTools.h"
#include "app/LifetimeCanvas.h"
#include "app/Localization.h"
#include "app/ScreenTexts.h"
#include "app/Tournament.h"
#include "data/Heroes.h"
#include "runtime/base/Format.h"
#include "runtime/device/Device.h"
#include "save/Calendar.h"
#include "save/Currencies.h"
#include "save/Heroes.h"
#include "save/Maps.h"
#include "save/UserProfile.h"
#include "services/BuyForGems.h"
#include "services/CloudSaver.h"
#include "services/Services.h"

namespace varnholt {

// Tells the player if not.
static bool IsCloudInReach() {
    if (Services().IsOnline()) return true;
    Tell(Message::CloudOffline);
    return false;
}

// Only two small letters make a path: "vn" loads "CountryFlags2/vn", while "VN", "vnm" or an empty
// code give an empty sprite and load nothing.
Sprite GameTools::GetCountryFlag(std::string_view code) {
    const auto isSmallLetter = [](char letter) { return letter >= 'a' && letter <= 'z'; };
    if (code.size() != 2 || !std::ranges::all_of(code, isSmallLetter)) return {};
    return Sprite::Load("CountryFlags2/" + std::string(code));
}

// --- the screen -------------------------------------------------------------------------------------------------

void UserProfilePopupController::OnCreate() {
    // Subscribed at creation and not in Init, which runs at each opening and would add the
    // handlers again.
    Services().UserProfile().OnLogStatusChangeEvent.Add(
        *this, &UserProfilePopupController::UserProfile_OnLogStatusChangeEvent);
    IDataCloudSaver& cloud = Services().DataCloudSaver();
    cloud.OnDataRestoreCompletedEvent.Add(
        *this, &UserProfilePopupController::DataCloudSaver_OnDataRestoreCompletedEvent);
    cloud.OnDataBackupCompletedEvent.Add(
        *this, &UserProfilePopupController::DataCloudSaver_OnDataBackupCompletedEvent);
    ReadWriteDataUserProfile::Instance().OnUserInforChangeEvent.Add(
        *this, &UserProfilePopupController::Instance_OnUserInforChangeEvent);
}

void UserProfilePopupController::Init() {
    OpenWithScaleAnimation();
    RefreshButtonsStatus();
    InitUserBasicInformation();
    InitUserProgress();
}

// Signing in or out changes the buttons and the profile, but not the progress, so that isn't read
// again.
void UserProfilePopupController::UserProfile_OnLogStatusChangeEvent() {
    RefreshButtonsStatus();
    InitUserBasicInformation();
}
// Restored data can change the progress too, so both parts are filled again.
void UserProfilePopupController::DataCloudSaver_OnDataRestoreCompletedEvent() {
    InitUserBasicInformation();
    InitUserProgress();
}
// Needed for the time of the last backup, which is shown among the basic information.
void UserProfilePopupController::DataCloudSaver_OnDataBackupCompletedEvent() { InitUserBasicInformation(); }
void UserProfilePopupController::Instance_OnUserInforChangeEvent() {
    InitUserBasicInformation();
    InitUserProgress();
}

void UserProfilePopupController::RefreshButtonsStatus() {
    for (const auto& button : logInNOutButtons) button->UpdateButtonStatus();
}

void UserProfilePopupController::InitUserBasicInformation() {
    ReadWriteDataUserProfile& profile = ReadWriteDataUserProfile::Instance();
    userDatabaseID->text = profile.GetUserID();
    userName->text = profile.GetUserName();
    SetUserAvatar();
    changeRegionButtonController->UpdateImage();
    userLeague->text = profile.GetLeagueName();
    // Keeps the number in the file name within the leagues there are: with 5 of them, 7 becomes 4
    // and -1 becomes 0. There must be at least one league, as clamp needs its bounds in order.
    const int league = std::clamp(profile.GetLeagueValue(), 0, GameTools::GetNumberOfLeagues() - 1);
    leagueIcon->sprite = Sprite::Load(Format("ui/league_{0}", league));
    // Without a readable time there is no value, and the line is hidden instead of showing an old
    // text.
    const auto saved = DateTime::Parse(profile.GetLastTimeBackup());
    lastBackupTime->SetActive(saved.has_value());
    if (saved)
        lastBackupTime->text =
            GameTools::GetLocalization("SAVED_ON") + "\n" +
            Format("{0:dd.MM.yyyy}, {1:00}:{2:00}", *saved, saved->Hour(), saved->Minute());
}

void UserProfilePopupController::SetUserAvatar() {
    // Without an avatar the picture already there stays.
    if (const Sprite avatar = Services().UserProfile().GetUserAvatar()) userAvatar->sprite = avatar;
}

void UserProfilePopupController::InitUserProgress() {
    constexpr int kTrialDays = 7;
    const auto show = [](Text& text, int reached, int all) { text.text = Format("{0}/{1}", reached, all); };
    const auto& themes = ReadWriteDataTheme::Instance();
    const auto& maps = ReadWriteDataMap::Instance();
    // Ids count from 0, so one is added to get a number: theme 0 shows as 1, and a passed map of
    // -1 shows as 0. The heroes below are already an amount and get nothing added.
    show(*worldUnlockProgress, themes.GetThemeIDUnlocked() + 1, themes.GetTotalTheme());
    show(*mapUnlockProgress, maps.GetMapIDPassed() + 1, maps.GetTotalMap());
    show(*dailyTrialProgress, ReadWriteDataDailyTrial::Instance().GetCurrentDayIndex() + 1, kTrialDays);
    show(*heroOwnedProgress, ReadWriteDataHero::Instance().GetHeroOwnedAmount(),
         int(HeroParameter::Instance().GetListHeroID().size()));
}

// --- signing in and out -----------------------------------------------------------------------------------------

void LoginFacebookButtonController::UpdateButtonStatus() {
    // Looks at its own service only, so a player signed in with Google can still sign in with
    // Facebook.
    Ensure<Button>().interactable = !Services().UserProfile().IsLoggedIn_Facebook();
}
void LoginFacebookButtonController::OnClick() {
    ButtonController::OnClick();
    if (IsCloudInReach()) Services().UserProfile().LogIn_Facebook();
}

void LoginGoogleButtonController::UpdateButtonStatus() {
    Ensure<Button>().interactable = !Services().UserProfile().IsLoggedIn_Google();
}
void LoginGoogleButtonController::OnClick() {
    ButtonController::OnClick();
    if (IsCloudInReach()) Services().UserProfile().LogIn_Google();
}

// Either service is enough, both for signing out and for using the cloud.
static bool IsSignedIn() {
    const IUserProfile& profile = Services().UserProfile();
    return profile.IsLoggedIn_Google() || profile.IsLoggedIn_Facebook();
}

void LogoutButtonController::UpdateButtonStatus() { Ensure<Button>().interactable = IsSignedIn(); }
void LogoutButtonController::OnClick() {
    ButtonController::OnClick();
    if (!IsCloudInReach()) return;
    IUserProfile& profile = Services().UserProfile();
    // Leaves both services, whichever was used, and Firebase as well, so that no session stays
    // behind. The popup refreshes its buttons when OnLogStatusChangeEvent comes.
    profile.LogOut_Google();
    profile.LogOut_Facebook();
    profile.FirebaseSignOut();
}

void CopyButtonController::OnClick() {
    ButtonController::OnClick();
    CopyUserID();
}
void CopyButtonController::CopyUserID() {
    // With no ID the clipboard keeps what it had; the toast tells the player which of the two
    // happened.
    const bool isThere = !userID->text.empty();
    if (isThere) Device::SetClipboard(userID->text);
    LifetimeCanvas::Instance().toastPopupController->Init(
        GameTools::GetLocalization(isThere ? "COPY_USERID_SUCCESS" : "COPY_USERID_NOT_SUCCESS"));
}

// --- the cloud --------------------------------------------------------------------------------------------------

void CloudButtonController::OnClick() {
    ButtonController::OnClick();
    if (!IsCloudInReach()) return;
    // The derived buttons share this click. What they differ in is cloudDataInteraction, which the
    // confirmation popup keeps until the player agrees.
    IsSignedIn() ? confirmPopup->Init(cloudDataInteraction) : Tell(Message::SignInFirst);
}

bool BackupButtonController::PassSpecificCondition() const {
    // Map ids start at 0, so one passed map is enough for a backup.
    return ReadWriteDataMap::Instance().GetMapIDPassed() >= 0;
}
// Checked each time the button is enabled, so a map passed in the meantime counts at the next
// showing.
void BackupButtonController::OnEnable() { Ensure<Button>().interactable = PassSpecificCondition(); }

void ConfirmPopupController::Init(CloudDataInteraction action) {
    // Remembered for Confirm, which has no parameter of its own to tell a backup from a restore.
    cloudDataInteraction = action;
    const int question = action == CloudDataInteraction::Restore ? notiID_restore : notiID_backup;
    noti->text = ScreenTexts::Shown(Message(question));
    OpenWithScaleAnimation();
}

// Starts the mark that belongs to the action, then the action, and closes without looking at the
// outcome. The profile popup learns of a finished backup or restore through its own events.
void ConfirmPopupController::Confirm() {
    const bool isBackup = cloudDataInteraction == CloudDataInteraction::Backup;
    (isBackup ? savingMark : fetchingMark)->Play("Move");
    isBackup ? Services().UserProfile().BackupData() : Services().UserProfile().RestoreData();
    CloseWithScaleAnimation();
}

// --- the name ---------------------------------------------------------------------------------------------------

void ChangeNamePopupController::Init() {
    // Starts empty at each opening, so an old entry can't be confirmed by mistake.
    inputField->text.clear();
    OpenWithScaleAnimation();
    inputField->Focus();
}

void ChangeNamePopupController::TryConfirmChangeName() {
    // An empty name is turned away before any price comes up. The first rename is free and happens
    // at once; from a count of 1 on, the confirmation popup asks for gems.
    if (inputField->text.empty()) return Tell(Message::NoName);
    if (ReadWriteDataUserProfile::Instance().GetRenameCount() == 0) return Rename();
    confirmRenamePopupController->Init();
}

// Reached directly for the free rename and from ConfirmRename for a paid one. It reads the input
// field only now, so the text has to stay there until the payment is through. Raising the count is
// what makes the next rename cost gems.
void ChangeNamePopupController::Rename() {
    ReadWriteDataUserProfile::Instance().SetUserName(inputField->text);
    ReadWriteDataUserProfile::Instance().IncreaseRenameCount();
    CloseWithScaleAnimation();
}

void ConfirmRenamePopupController::Init() {
    // Read at each opening, because the cost may differ after another rename.
    price->text = std::to_string(ReadWriteDataUserProfile::Instance().GetRenameCost());
    OpenWithScaleAnimation();
}

void ConfirmRenamePopupController::ConfirmRename() {
    // A further tap that arrives when the popup is no longer open must not pay a second time.
    if (!isOpen) return;
    // The name changes only inside the callback. If BuyForGems doesn't call it, the old name stays
    // and this popup remains open.
    BuyForGems(ReadWriteDataUserProfile::Instance().GetRenameCost(), [this] {
        changeNamePopupController->Rename();
        CloseWithScaleAnimation();
    });
}

// --- the region -------------------------------------------------------------------------------------------------

void ChangeRegionButtonController::UpdateImage() {
    // A region code that isn't two small letters leaves the image without a sprite.
    image->sprite = GameTools::GetCountryFlag(ReadWriteDataUserProfile::Instance().GetUserRegionCode());
}

void ChangeRegionPopupController::Init() {
    // All buttons are brought up to date, not just one, so that the mark also leaves the region
    // chosen before.
    for (const auto& button : selectRegionButtonController) button->UpdateButtonStatus();
    OpenWithScaleAnimation();
}

// The flag depends only on countryCode, which comes from the data, so once is enough; the mark is
// what changes later.
void SelectRegionButtonController::OnCreate() { image->sprite = GameTools::GetCountryFlag(countryCode); }

void SelectRegionButtonController::UpdateButtonStatus() {
    chosen->SetActive(countryCode == ReadWriteDataUserProfile::Instance().GetUserRegionCode());
}

// The cup shows it beside the name.
static void TellTheCup(const std::string& region) {
    // The list in memory is changed first, and even for a player without an ID, so the cup's list
    // has the new flag without being loaded again.
    for (TourPlayerInfo& player : GameTools::tourplayers)
        if (player.isYou) player.countryCode = region;
    const std::string player = ReadWriteDataUserProfile::Instance().GetUserID();
    // Without a real ID there is no entry in the cloud to write to. The word "empty" stands for
    // none, too.
    if (player.empty() || player == "empty") return;
    // Each key is a path and each value what to put there: for player "abc" and region "vn",
    // "Tournament/Users/abc/country" gets "vn".
    std::map<std::string, Data> changes = {{Format("Tournament/Users/{0}/country", player), region}};
    // The loaded entry may be absent or belong to another ID, and then its group must not be
    // touched. A negative group means that the player is in none; group 12 adds
    // "Tournament/Curseasongroups/12/abc/country".
    if (auto& own = GameTools::tourUserSelfInfo; own && GameTools::tourUserId == player) {
        own->countryCode = region;
        if (own->curgroupid >= 0)
            changes[Format("Tournament/Curseasongroups/{0}/{1}/country", own->curgroupid, player)] = region;
    }
    // Both paths go out in one call, so the user's entry and the one in the group are sent
    // together.
    Services().DataCloudSaver().UpdateData(changes, "");
}

void SelectRegionButtonController::OnClick() {
    ButtonController::OnClick();
    // Saved before the cup is told, so the choice holds on the device even if the cloud can't be
    // reached.
    ReadWriteDataUserProfile::Instance().SetRegionCode(countryCode);
    // The popup is found among the parents, so the many region buttons need no reference to it in
    // the data.
    object().GetComponentInParent<ChangeRegionPopupController>()->CloseWithScaleAnimation();
    TellTheCup(countryCode);
}

// --- data -------------------------------------------------------------------------------------------------------

COMPONENT(UserProfilePopupController, GameplayPopupController) {
    FIELDS(logInNOutButtons, userDatabaseID, userName, userLeague, lastBackupTime, userAvatar, leagueIcon,
           worldUnlockProgress, mapUnlockProgress, dailyTrialProgress, heroOwnedProgress, confirmPopup,
           changeRegionButtonController);
}
COMPONENT(LoginFacebookButtonController, ButtonController) {}
COMPONENT(LoginGoogleButtonController, ButtonController) {}
COMPONENT(LogoutButtonController, ButtonController) {}
COMPONENT(CopyButtonController, ButtonController) { FIELDS(userID); }
COMPONENT(CloudButtonController, ButtonController) { FIELDS(confirmPopup); }
COMPONENT(BackupButtonController, CloudButtonController) {}
COMPONENT(RestoreButtonController, CloudButtonController) {}
COMPONENT(ConfirmPopupController, GameplayPopupController) {
    FIELDS(noti, notiID_backup, notiID_restore, savingMark, fetchingMark);
    CALLS(Confirm);
}
COMPONENT(ChangeNamePopupController, GameplayPopupController) {
    FIELDS(inputField, confirmRenamePopupController);
    CALLS(TryConfirmChangeName);
}
COMPONENT(ConfirmRenamePopupController, GameplayPopupController) {
    FIELDS(changeNamePopupController, price);
    CALLS(ConfirmRename);
}
COMPONENT(ChangeRegionButtonController, ButtonController) { FIELDS(image); }
COMPONENT(ChangeRegionPopupController, GameplayPopupController) { FIELDS(selectRegionButtonController); }
COMPONENT(SelectRegionButtonController, ButtonController) { FIELDS(countryCode, image, chosen); }

}  // namespace varnholt
