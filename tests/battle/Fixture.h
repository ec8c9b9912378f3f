// The real battle scene, with all that a player finds around it: tables, the curtain, the switch between scenes.
#pragma once

#include "app/GameApplication.h"
#include "app/Loading.h"
#include "app/MiddleDelivery.h"
#include "battle/GameData.h"
#include "Hand.h"
#include "runtime/base/Random.h"
#include "runtime/scene/Template.h"
#include "save/Fixture.h"

namespace varnholt {

class BattleTest : public ProgressTest {
protected:
    BattleTest() {
        Random::Seed(1);
        SceneObject::Copy(Template::Load("Tables/Common"));
        SceneObject::Copy(Template::FromText("Over", R"({
            "components": {
                "GameApplication": {}, "ShowTextTips": {"textTipShow": ""}, "Text": {},
                "Loading": {"leftDoor": "Door", "rightDoor": "Door", "leftLightning": "Lamp", "rightLightning": "Lamp", "showTextTips": ""}},
            "children": {"Door": {}, "Lamp": {}}})"));
        App::Frame(0);
    }
    ~BattleTest() override {
        const std::vector<SceneObject*> roots = SceneObject::Roots();
        for (SceneObject* root : roots)
            if (root->name != "SaveStores") root->Destroy();
        MiddleDelivery::Instance().MapIDSelected = 0;
        MiddleDelivery::Instance().ClearListHeroID();
        Clock::SetScale(1);
    }

    static void Begin(int map, std::vector<int> heroes = {}) {
        MiddleDelivery::Instance().MapIDSelected = map;
        MiddleDelivery::Instance().ListHeroesIdsSelected = std::move(heroes);
        GameApplication::Instance().LoadScene(GameApplication::GameplaySceneName);
        Pass(0.1f);
    }
    static void Pass(float seconds, float step = 0.02f) {
        for (float passed = 0; passed < seconds - step / 2; passed += step) App::Frame(step);
    }
    static GameData& Battle() { return GameData::Instance(); }
};

}  // namespace varnholt
