// What happens once: the steps of the tutorial, and offers. Each is a flag under a key of its own.
#pragma once

#include "save/SaveStore.h"

namespace varnholt {

// Declarations are enough here because the records are only taken by reference; Flags.cpp includes
// their definitions.
struct UserData_Offer;
struct UserData_Tutorial;

using Flags = Dictionary<std::string, bool>;
using Keys = std::vector<std::string>;

struct TutorialData {
    // From the key of a step to whether it is passed. A key may be missing until somebody asks for
    // it.
    Flags listTutorialData;
    STREAMED("Data.TutorialData", listTutorialData)
};

// What the store asks of the tutorial that is being shown.
class ICurrentTutorial {
public:
    // Called by SetCurrentTutorialPass. The store itself sets no flag there, so the tutorial has
    // to record its own result.
    virtual void SetTutorialPassed() = 0;

protected:
    // Protected and not virtual: nobody can delete a tutorial through this interface, so whoever
    // holds it this way can't be its owner.
    ~ICurrentTutorial() = default;
};

// The saved answer to whether a tutorial step is done. GetTutorialStatus and SetTutorialStatus
// take any string as a key, but a new record, a restore and SkipAllTutorials cover just the keys
// in AllTutorialKeys.
class ReadWriteDataTutorial : public SaveStore<ReadWriteDataTutorial, TutorialData> {
public:
    static constexpr std::string_view DB_NAME = "/tutorialInfor.dat";

    // The text of a key is what gets saved, here and in the older key-value store. If it is
    // changed, a player who has passed the step counts as new to it.
    static constexpr const char* TUTORIAL_ID_SELECT_MAP = "TutorialSelectMapPassed";
    static constexpr const char* TUTORIAL_ID_START_GAME_MAP_LEVEL = "TutorialMapLevelStartGame";
    static constexpr const char* TUTORIAL_ID_BRING_FIRST_HERO = "TutorialBringFirstHeroPassed";
    // The next four are passed together.
    static constexpr const char* TUTORIAL_ID_BUILD_TOWER = "TutorialBuildtowerPassed";
    // This and the next two are the same string as the key for building a tower, so setting one of
    // the four sets them all.
    static constexpr const char* TUTORIAL_ID_HERO_MOVE = TUTORIAL_ID_BUILD_TOWER;
    static constexpr const char* TUTORIAL_ID_CALL_ENEMY = TUTORIAL_ID_BUILD_TOWER;
    static constexpr const char* TUTORIAL_ID_USE_SPEED_UP = TUTORIAL_ID_BUILD_TOWER;
    static constexpr const char* TUTORIAL_ID_HERO_SKILL = "TutorialUseHeroSkillPassed";
    static constexpr const char* TUTORIAL_ID_LUCKY_CHEST = "TutorialOpenLuckyChest";
    static constexpr const char* TUTORIAL_ID_GET_LUCKY_CHEST_BY_VIDEO = "TutorialGetLuckyChestByVideo";
    static constexpr const char* TUTORIAL_ID_WORLD_MAP = "WorldMapTutorialPassed";
    static constexpr const char* TUTORIAL_ID_GO_HERO_CAMP_1ST = "TutorialToHeroCampPanelPassed";
    static constexpr const char* TUTORIAL_ID_UPGRADE_HERO_LEVEL = "TutorialUpgradeHeroByGemPassed";
    static constexpr const char* TUTORIAL_ID_GO_GLOBAL_UPGRADE = "TutorialToUpgradePanelPassed";
    static constexpr const char* TUTORIAL_ID_GLOBAL_UPGRADE = "TutorialInUpgradePanelPassed";
    static constexpr const char* TUTORIAL_ID_SELECT_SECOND_MAP = "TutorialSelectSecondMapPassed";
    static constexpr const char* TUTORIAL_ID_BRING_SECOND_HERO = "TutorialBringSecondHeroPassed";
    static constexpr const char* TUTORIAL_ID_GO_HERO_CAMP_2ND = "TutorialToHeroCampPanel2Passed";
    static constexpr const char* TUTORIAL_ID_UPGRADE_HERO_SKILL = "TutorialUseHeroSkillPointPassed";
    static constexpr const char* TUTORIAL_ID_GO_TOURNAMENT = "TutorialToTournament";

    // A new step has to be added here too, or it is left out when old flags are taken over, when a
    // backup is restored and when all tutorials are skipped. The shared key stands here four
    // times, so the 20 entries make 17 flags; repeating it just sets the same flag again.
    const Keys AllTutorialKeys = {TUTORIAL_ID_SELECT_MAP,         TUTORIAL_ID_START_GAME_MAP_LEVEL,
                                  TUTORIAL_ID_BRING_FIRST_HERO,   TUTORIAL_ID_BUILD_TOWER,
                                  TUTORIAL_ID_HERO_MOVE,          TUTORIAL_ID_CALL_ENEMY,
                                  TUTORIAL_ID_USE_SPEED_UP,       TUTORIAL_ID_HERO_SKILL,
                                  TUTORIAL_ID_LUCKY_CHEST,        TUTORIAL_ID_GET_LUCKY_CHEST_BY_VIDEO,
                                  TUTORIAL_ID_WORLD_MAP,          TUTORIAL_ID_GO_HERO_CAMP_1ST,
                                  TUTORIAL_ID_UPGRADE_HERO_LEVEL, TUTORIAL_ID_GO_GLOBAL_UPGRADE,
                                  TUTORIAL_ID_GLOBAL_UPGRADE,     TUTORIAL_ID_SELECT_SECOND_MAP,
                                  TUTORIAL_ID_BRING_SECOND_HERO,  TUTORIAL_ID_GO_HERO_CAMP_2ND,
                                  TUTORIAL_ID_UPGRADE_HERO_SKILL, TUTORIAL_ID_GO_TOURNAMENT};

    // May be empty, which SetCurrentTutorialPass checks before it calls.
    Ref<ICurrentTutorial> currentTutorial;  // each sets itself here when it is shown
    void SetCurrentTutorialPass();

    // Not const, since adding an unknown key changes the record and saves it.
    bool GetTutorialStatus(const std::string& tutorialID);  // an unknown key is added as not passed
    void SetTutorialStatus(const std::string& tutorialID, bool value);
    void SkipAllTutorials();

    // Replaces all flags, so a step passed since the backup counts as not passed again.
    void RestoreDataFromCloud(const UserData_Tutorial& restoredData);

private:
    // Reads AllTutorialKeys, a member of the object, so it can't be used before the object is
    // constructed.
    TutorialData NewPlayer() const override;
};

struct OfferData {
    Flags listOfferData;
    STREAMED("Data.OfferData", listOfferData)
};

// Works like the tutorial store, with a file and keys of its own. A processed offer is one whose
// flag is true.
class ReadWriteDataOffers : public SaveStore<ReadWriteDataOffers, OfferData> {
public:
    static constexpr std::string_view DB_NAME = "/offerInfor.dat";
    static constexpr const char* KEY_OFFER_STARTER = "key_offer_starter";
    static constexpr const char* KEY_OFFER_SPECIAL = "key_offer_special";
    static constexpr const char* KEY_INSTALL_VEXA = "key_install_vexa";

    // The keys that are taken over for a new record and from a backup; an offer missing here would
    // lose its flag in a restore.
    const Keys AllOfferKeys = {KEY_OFFER_STARTER, KEY_OFFER_SPECIAL, KEY_INSTALL_VEXA};

    bool IsOfferProcessed(const std::string& offerID);  // an unknown key is added as not processed
    void SetOfferStatus(const std::string& offerID, bool value);

    // Here too the flags are replaced and not merged.
    void RestoreDataFromCloud(const UserData_Offer& restoredData);

private:
    OfferData NewPlayer() const override;
};

}  // namespace varnholt
