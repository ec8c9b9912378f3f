/*
 * Brings up the player's progress: WholeStep first deals with what was left unfinished, then the
 * stores are put on one object that outlives the scenes, and a file that can't be read ends the
 * start. Progress answers the questions of PlayerProgress by passing them on to the stores.
 */
#include "save/SaveStores.h"

#include "data/PlayerProgress.h"
#include "save/Calendar.h"
#include "save/Currencies.h"
#include "save/Flags.h"
#include "save/Heroes.h"
#include "save/Maps.h"
#include "save/SaleBundle.h"
#include "save/UserProfile.h"
#include "save/WholeStep.h"

namespace varnholt {

namespace {

class Progress : public PlayerProgress {
public:
    int GetCurrentUpgradeLevel(int towerID) override {
        return ReadWriteDataGlobalUpgrade::Instance().GetCurrentUpgradeLevel(towerID);
    }
    int GetUpgradeValue(int upgradeID, int towerID) override {
        return ReadWriteDataGlobalUpgrade::Instance().GetUpgradeValue(upgradeID, towerID);
    }
    int GetCurrentDayIndex() override { return ReadWriteDataDailyTrial::Instance().GetCurrentDayIndex(); }
    int GetSkillPoint(int heroID, int skillID) override {
        return ReadWriteDataHero::Instance().GetSkillPoint(heroID, skillID);
    }
    bool IsHeroOwned(int heroID) override { return ReadWriteDataHero::Instance().IsHeroOwned(heroID); }
    int GetMapIDUnlocked() override { return ReadWriteDataMap::Instance().GetMapIDUnlocked(); }
    int GetCurrentGem() override { return ReadWriteDataPlayerCurrency::Instance().GetCurrentGem(); }
};

}  // namespace

void SaveStores::Open() {
    static Ref<SceneObject> stores;
    // A second call drops the old stores; each new one makes itself the Instance() of its class
    // when it is created.
    if (stores) stores->Destroy();
    WholeStep::TakeBackUnfinished();
    // One object for all, since SaveAll looks here for the other stores and for the SaveWarning
    // they share.
    stores = &SceneObject::Create("SaveStores");
    stores->KeepAcrossScenes();
    stores->AddComponent<SaveWarning>();
    stores->AddComponent<WholeStep>();
    stores->AddComponent<ReadWriteDataMap>();
    stores->AddComponent<ReadWriteDataHero>();
    stores->AddComponent<ReadWriteDataHeroPrepare>();
    stores->AddComponent<ReadWriteDataPlayerCurrency>();
    stores->AddComponent<ReadWriteDataPowerUpItem>();
    stores->AddComponent<ReadWriteDataGlobalUpgrade>();
    stores->AddComponent<ReadWriteDataTheme>();
    stores->AddComponent<ReadWriteDataDailyTrial>();
    stores->AddComponent<ReadWriteDataDailyReward>();
    stores->AddComponent<ReadWriteDataFreeResources>();
    stores->AddComponent<ReadWriteDataOffers>();
    stores->AddComponent<ReadWriteDataSaleBundle>();
    stores->AddComponent<ReadWriteDataTutorial>();
    stores->AddComponent<ReadWriteDataUserProfile>();
    stores->AddComponent<LostHeroesDataFixer>();
    // Each store has tried its file by now. Going on after a failed read would mean playing on a
    // record that SaveAll refuses to write.
    for (const SaveFile* store : stores->GetComponentsInChildren<SaveFile>())
        if (!store->ReadFault().empty()) throw std::runtime_error(store->ReadFault());
    // Made once, on the first call that gets this far. It serves later stores as well, because its
    // methods ask Instance() anew.
    static Progress progress;
}

}  // namespace varnholt
