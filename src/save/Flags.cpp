/*
 * Keeps two sets of named flags, tutorial steps and offers, each in a store of its own. A new
 * player's record is filled from the older key-value store, so progress kept there carries over.
 * Later reads and writes go through Reloaded(), and a change is followed by SaveAll.
 */
#include "save/Flags.h"

#include "runtime/base/Log.h"
#include "runtime/storage/KeyValueStore.h"
#include "save/CloudRecords.h"

namespace varnholt {

// These flags once stood in the key-value store.
static Flags FromKeyValueStore(const Keys& keys) {
    Flags flags;
    for (const std::string& key : keys) flags[key] = KeyValueStore::GetInt(key) == 1;
    return flags;
}

// Goes by the keys of the game, not those of the backup: a key that the backup lacks becomes
// false, and one that the game doesn't know is dropped.
static Flags Restored(const Keys& keys, const Flags& backup) {
    Flags flags;
    for (const std::string& key : keys) {
        const bool* flag = backup.Find(key);
        flags[key] = flag && *flag;
    }
    return flags;
}

TutorialData ReadWriteDataTutorial::NewPlayer() const { return {FromKeyValueStore(AllTutorialKeys)}; }

bool ReadWriteDataTutorial::GetTutorialStatus(const std::string& tutorialID) {
    // Asking about an unknown key therefore also writes the record.
    if (!Reloaded().listTutorialData.Find(tutorialID)) SetTutorialStatus(tutorialID, false);
    return data.listTutorialData[tutorialID];
}
void ReadWriteDataTutorial::SetTutorialStatus(const std::string& tutorialID, bool value) {
    Reloaded().listTutorialData[tutorialID] = value;
    SaveAll();
}
void ReadWriteDataTutorial::SkipAllTutorials() {
    // The record is saved once for each entry of the list, not once at the end.
    for (const std::string& key : AllTutorialKeys) SetTutorialStatus(key, true);
    Log::Info("Skip All Tutorial!");
}
void ReadWriteDataTutorial::SetCurrentTutorialPass() {
    // Nothing happens when no tutorial has set itself.
    if (currentTutorial) currentTutorial->SetTutorialPassed();
}

void ReadWriteDataTutorial::RestoreDataFromCloud(const UserData_Tutorial& restoredData) {
    data.listTutorialData = Restored(AllTutorialKeys, restoredData.ListTutorialData);
    SaveRestored();
}

OfferData ReadWriteDataOffers::NewPlayer() const { return {FromKeyValueStore(AllOfferKeys)}; }

bool ReadWriteDataOffers::IsOfferProcessed(const std::string& offerID) {
    if (!Reloaded().listOfferData.Find(offerID)) SetOfferStatus(offerID, false);
    return data.listOfferData[offerID];
}
void ReadWriteDataOffers::SetOfferStatus(const std::string& offerID, bool value) {
    Reloaded().listOfferData[offerID] = value;
    SaveAll();
}

void ReadWriteDataOffers::RestoreDataFromCloud(const UserData_Offer& restoredData) {
    data.listOfferData = Restored(AllOfferKeys, restoredData.ListOfferData);
    SaveRestored();
}

}  // namespace varnholt
