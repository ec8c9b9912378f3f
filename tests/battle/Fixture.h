// The real battle scene, with all that a player finds around it: tables, the curtain, the switch between scenes.
#pragma once

#include "app/GameApplication.h"
#include "app/MiddleDelivery.h"
#include "battle/GameData.h"
#include "battle/UIRootController.h"
#include "enemies/EnemyModel.h"
#include "enemies/WaveButtons.h"
#include "Hand.h"
#include "runtime/base/Random.h"
#include "runtime/scene/Template.h"
#include "save/Currencies.h"
#include "save/Fixture.h"
#include "save/Flags.h"
#include "services/Services.h"
#include "towers/ui/NewTowerPopup.h"

namespace varnholt {

// Tests call Begin first and then alternate their acts with Pass. The helpers are static because
// all they touch lies in singletons and the scene.
class BattleTest : public ProgressTest {
protected:
    BattleTest() {
        Random::Seed(1);
        MiddleDelivery::Instance().BattleLevel = BattleLevel::Easy;
        ReadWriteDataTutorial::Instance().SkipAllTutorials();
        Scenes::Load("start");
        // Frames of no length let the start scene come up without any time passing.
        App::Frame(0);
        App::Frame(0);
        PlatformSpecificServicesProvider::Services().Ad().ShowOfferVideo([](bool) {});  // no film for a while
    }
    ~BattleTest() override {
        // Takes back the clock that WaitForAFilm may have moved, so the next test starts with the
        // real time.
        DateTime::SetNow({});
        // A copy, because destroying a root changes the list of roots.
        const std::vector<SceneObject*> roots = SceneObject::Roots();
        for (SceneObject* root : roots)
            if (root->name != "SaveStores") root->Destroy();
        MiddleDelivery::Instance().MapIDSelected = 0;
        MiddleDelivery::Instance().ClearListHeroID();
        // Asked last, so that errors logged while the scene was taken down count too.
        EXPECT_EQ(errors, "") << "whatever a test does, a battle runs without errors";
    }

    // Nobody introduces the map's new towers.
    static void Begin(int map, std::vector<int> heroes = {}) {
        MiddleDelivery::Instance().MapIDSelected = map;
        MiddleDelivery::Instance().ListHeroesIdsSelected = std::move(heroes);
        GameApplication::Instance().LoadScene(GameApplication::GameplaySceneName);
        // The scene's objects must be up before the delayed call below can be found and cancelled.
        Pass(0.1f);
        Gameplay::UIRootController::Instance().newTowerInformationUIManager->CustomCancelInvoke(
            &NewTowerInformationUIManager::InitNewTowerInformationPanel);
    }
    static void Pass(float seconds, float step = 0.02f) {
        // Half a step is taken off because the sum of floats isn't exact. For 0.1 in steps of 0.02
        // the loop ends after five frames even if the sum falls just short of 0.1.
        for (float passed = 0; passed < seconds - step / 2; passed += step) App::Frame(step);
    }
    static void WaitForAFilm() { DateTime::SetNow(DateTime::Now() + TimeSpan::FromSeconds(16 * 60)); }
    static GameData& Battle() { return GameData::Instance(); }

    // The first name is looked up in the whole scene and the rest of the path below it. Both must
    // exist.
    static SceneObject& Find(std::string_view path) {
        const size_t slash = path.find('/');
        Ref<SceneObject> found = SceneObject::FindByName(path.substr(0, slash));
        if (slash != path.npos) found = found->FindChild(path.substr(slash + 1));
        return *found;
    }
    static std::string TextOf(const std::string& counter) {
        return Find("Canvas/Hud/Top/Counters/" + counter + "/Number").GetComponent<Text>()->text;
    }
    // Taps the place where the object is, so whatever lies above it gets the tap. The frame
    // afterwards lets it take effect.
    static void TapOn(std::string_view path) {
        hand::Tap(Vector2(Find(path).Position()));
        App::Frame(0.02f);
    }

    // Two taps on a button at a gate. False if there is none.
    static bool CallWave() {
        auto* button = SceneObject::FindFirst<InMapStartWaveButton>();
        if (!button) return false;
        for (int tap = 0; tap < 2; ++tap) {
            hand::Tap(Vector2(button->transform().Position()));
            App::Frame(0.02f);
        }
        return true;
    }
    static void SendEverybodyHome() {
        // A copy, because enemies leave the active list as they die.
        const std::vector<EnemyModel*> enemies = Battle().ListActiveEnemy;
        for (EnemyModel* enemy : enemies)
            if (enemy->IsAlive) enemy->ProcessDamage(DamageType::Range, {.physicsDamage = 100'000});
    }

private:
    // Declared before the listener, which writes into it: members are built in this order and
    // destroyed in reverse.
    std::string errors;
    const Log::Listener errorListener{[this](Log::Level level, std::string_view line) {
        log.emplace_back(line);
        if (level == Log::Level::Error) errors += std::string(line) + "\n";
    }};
};

}  // namespace varnholt
