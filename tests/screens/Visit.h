// The game from its start, with a new player whose taps and waits the test tells.
#pragma once

#include "app/GameApplication.h"
#include "app/GameTools.h"
#include "app/Loading.h"
#include "app/MiddleDelivery.h"
#include "app/StaticMethod.h"
#include "Hand.h"
#include "runtime/render/Camera.h"
#include "save/Calendar.h"
#include "save/Fixture.h"
#include "save/Flags.h"
#include "save/Maps.h"
#include "store/DailyCheckin.h"

namespace varnholt {

class Visit : public ProgressTest {
protected:
    Visit() {
        MiddleDelivery::Instance().OpenSceneCount = 0;
        ReadWriteDataTutorial::Instance().SkipAllTutorials();
        Open(GameApplication::MainMenuSceneName);
        Loading::Instance().longestRead = 1;  // whoever tests has read it all
        TakePresents();
    }
    ~Visit() override {
        ResetSettings();
        const std::vector<SceneObject*> roots = SceneObject::Roots();
        for (SceneObject* root : roots)
            if (root->name != "SaveStores") root->Destroy();
    }

    // The day has begun, and its present is taken.
    static void BeHereForBreakfast() {
        Wait(1.5f);
        ReadWriteDataDailyReward& presents = ReadWriteDataDailyReward::Instance();
        presents.SetReceiveRewardStatus(presents.GetCurrentDay());
    }
    // Whatever would come by itself today has been there.
    static void TakePresents() {
        BeHereForBreakfast();
        GameTools::SetLastTimeCheckInSubscription(0, GameTools::GetNow());
        KeyValueStore::SetInt(DailyCheckinManager::kDayOfOffer, StaticMethod::Today());
    }
    static void Open(std::string_view scene) {
        Scenes::Load(std::string(scene));
        Wait(2);  // until the curtain is open, and the last button is there
    }
    static void Wait(float seconds) {
        for (; seconds > 0; seconds -= 0.05f) App::Frame(0.05f);
    }
    static void Tap(float x, float y) {
        hand::Tap(x, y);
        Wait(0.7f);
    }
    static void Back() {
        hand::Back();
        Wait(0.5f);
    }

    // An object by its name, or the way to it from any object; whether it is seen does not matter.
    static SceneObject& Find(std::string_view path) {
        if (SceneObject* found = Look(path, false)) return *found;
        throw std::runtime_error("there is no " + std::string(path));
    }
    static bool IsSeen(std::string_view path) { return Look(path, true); }

private:
    static SceneObject* Look(std::string_view path, bool seen) {
        for (SceneObject* root : SceneObject::Roots()) {
            const bool fromHere = path.starts_with(root->name + "/");
            SceneObject* found = root->name == path ? root
                                 : fromHere         ? root->FindChild(path.substr(root->name.size() + 1))
                                                    : root->FindChild(path);
            if (found && (!seen || found->IsActive())) return found;
        }
        return nullptr;
    }
};

}  // namespace varnholt
