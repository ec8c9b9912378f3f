/*
 * Checks how gold reaches the player: a bubble that adds up its gold and pays it out on a tap, and
 * coins that leave a chest one after another for the purse.
 */
#include "units/Pickups.h"

#include <gtest/gtest.h>

#include "battle/GameData.h"
#include "runtime/App.h"
#include "runtime/render/SpriteRenderer.h"
#include "runtime/scene/Template.h"
#include "save/Fixture.h"
#include "units/Effects.h"

using namespace varnholt;

class Pickups : public ProgressTest {};

TEST_F(Pickups, AGoldBubbleGathersUntilItIsTapped) {
    SceneObject& bubble = SceneObject::Copy(Template::Load("Towers/gold_bubble"));
    auto& gold = *bubble.GetComponent<ProducedGoldController>();
    GameData& battle = GameData::Instance();
    battle.Money = 100;
    gold.Init(10);
    // A second Init adds to the first, 10 + 10 = 20, so the tap raises the money from 100 to 120.
    gold.Init(10);
    EXPECT_TRUE(bubble.IsActive());
    EXPECT_EQ(gold.totalGoldText->text, "20");
    gold.OnTap();
    EXPECT_EQ(battle.Money, 120);
    EXPECT_FALSE(bubble.IsActive());

    gold.Init(10);
    // The reset takes back the gold just given, so the next tap pays nothing and the money stays
    // at 120.
    gold.ResetParameter();  // its tower was sold
    gold.OnTap();
    EXPECT_EQ(battle.Money, 120);
    bubble.Destroy();
    battle.object().Destroy();
}

TEST_F(Pickups, CoinsFlyOneByOneToThePurse) {
    SceneObject& scene = SceneObject::Copy(Template::FromText("chest", R"({"children": {
        "Purse": {"tag": "CoinPosition", "position": [-6, 3]},
        "Chest": {"position": [2, 0], "components": {
            "SpawnExtendFX": {"delayTime": 0.1, "timeStepBetweenEffect": 0.2, "amountOfEffect": 3}}}}})"));
    App::Frame(0.05f);
    scene.FindChild("Chest")->GetComponent<SpawnExtendFX>()->Init();
    // Starts above any distance here, as chest and purse are about 8.5 apart. Below 1 at the end
    // means that a coin has come to the purse.
    float nearest = 100;
    size_t most = 0;
    for (float passed = 0; passed < 1.5f; passed += 0.05f) {
        App::Frame(0.05f);
        const auto coins = SpawnFX::Instance().GetComponentsInChildren<FlyingCoinController>();
        most = std::max(most, coins.size());
        for (const FlyingCoinController* coin : coins)
            nearest = std::min(nearest, (coin->transform().Position() - Vector3(-6, 3, 0)).Length());
    }
    EXPECT_EQ(most, 3u);
    EXPECT_LT(nearest, 1);
    scene.Destroy();
    SpawnFX::Instance().object().Destroy();
}
