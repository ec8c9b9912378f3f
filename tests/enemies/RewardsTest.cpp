/*
 * Beats enemies, or lets them walk in, and reads from the battle what gold, experience and gems
 * that gave. Kill sends a weak enemy and beats it with one hit, while the gem share in Config and
 * the mode in ModeManager decide what it leaves. Both are shared by the whole program, so a test
 * has to set what it relies on, and the fixture takes back the first gem share when it ends.
 */
#include "app/ModeManager.h"
#include "enemies/Battlefield.h"
#include "runtime/animation/Animator.h"
#include "runtime/render/SpriteRenderer.h"
#include "units/Pickups.h"

using namespace varnholt;

namespace {

class Rewards : public Battlefield {
protected:
    Rewards() { Config::Instance().FirstTimeGemTakenPercentage = 50; }
    ~Rewards() override { Config::Instance().FirstTimeGemTakenPercentage = 0; }
    // With the fixture's share of 50 percent, a drop chance of 200 becomes 100, so a gem is
    // certain where gems are given at all.
    static inline const Enemy kRich{.health = 1,
                                    .speed = 8,
                                    .value = 6,
                                    .lifeTaken = 2,
                                    .lifeCount = 1,
                                    .dropGemPercent = 200,
                                    .dropGemAmountMin = 1,
                                    .dropGemAmountMax = 3};
    void Kill(const Enemy& row) { Send(0, row).ProcessDamage(DamageType::Range, {.physicsDamage = 10}); }
};

}  // namespace

TEST_F(Rewards, WhatAKillGivesDependsOnTheBattle) {
    struct Case {
        GameMode mode;
        bool over;
        int gold;
        bool gems;
    };
    for (const Case& in : {Case{GameMode::CampaignMode, false, 6, true},
                           {GameMode::CampaignMode, true, 6, false},
                           {GameMode::DailyTrialMode, false, 0, false},
                           {GameMode::TournamentMode, false, 6, false}}) {
        ModeManager::Instance().gameMode = in.mode;
        battle.IsGameOver = in.over;
        // Cleared for every case, as the same battle serves all four and sums would run on.
        battle.Money = battle.TotalExp = battle.GameplayGem = 0;
        Kill(kRich);
        EXPECT_EQ(battle.Money, in.gold) << int(in.mode);
        EXPECT_EQ(battle.TotalExp, 2);
        EXPECT_EQ(battle.GameplayGem > 0, in.gems) << int(in.mode);
    }
}

TEST_F(Rewards, GoldHopsOutOfTheBeatenWhoGoUpInFluff) {
    EnemyModel& enemy = Send(0, kRich);
    enemy.ProcessDamage(DamageType::Range, {.physicsDamage = 10});
    Pass(0.5f);
    const auto* gold = SceneObject::FindFirst<DroppedGoldController>();
    ASSERT_TRUE(gold);
    EXPECT_EQ(gold->amountText->text, "+ 6");
    const auto* figure = enemy.GetComponentInChildren<Renderer>();
    EXPECT_TRUE(figure->IsEnabled()) << "it still falls";
    // The figure has to vanish between 0.5 and 0.9 seconds after the blow.
    Pass(0.4f);
    EXPECT_FALSE(figure->IsEnabled());
    EXPECT_TRUE(SceneObject::FindByName("Fluff(Clone)"));
}

TEST_F(Rewards, GemsComeWithTheirChanceAndNeverTheLargestAmount) {
    int drops = 0, most = 0;
    Enemy row = kRich;
    row.dropGemPercent = 60;  // of which half counts when a map is new
    for (int i = 0; i < 200; ++i) {
        battle.GameplayGem = 0;
        Kill(row);
        drops += battle.GameplayGem > 0;
        most = std::max(most, battle.GameplayGem);
        Pass(1.1f, 0.1f);
    }
    // Half of 60 percent is 30, which makes 60 drops in 200 kills. Amounts run from 1 to 3 without
    // the 3, so the largest is 2.
    EXPECT_NEAR(drops, 60, 20);
    EXPECT_EQ(most, 2);
}

TEST_F(Rewards, AKnownMapHasAShareOfItsOwn) {
    Config& config = Config::Instance();
    int* const shares[] = {&config.FirstTimeGemTakenPercentage, &config.SecondTimeGemTakenPercentage,
                           &config.ThirdTimeGemTakenPercentage};
    for (int played = 0; played < 5; ++played) {
        // Only the share that should apply is above 0, so any gem proves the right choice. The
        // first and second game have their own, and from the third on, played 2, 3 and 4, the last
        // one stays.
        for (int i = 0; i < 3; ++i) *shares[i] = i == std::min(played, 2) ? 50 : 0;
        battle.PlayCountMapInCampaign = played;
        battle.GameplayGem = 0;
        Kill(kRich);
        EXPECT_GT(battle.GameplayGem, 0) << played;
    }
    // The fixture clears only the first share; the other two would leak into later tests.
    for (int* share : shares) *share = 0;
}

TEST_F(Rewards, NobodyIsAwaitedOutOfWhomGotIn) {
    Enemy row = kRich;
    row.lifeCount = LivesOf(12);
    EnemyModel& enemy = Send(12, row);
    // One enemy of this kind counts as seven from the start. When it gets in, all seven must be
    // struck off, or the battle would wait for enemies that can no longer come.
    EXPECT_EQ(battle.TotalEnemy, 7);
    enemy.SetPath(MonsterPathData(Vector3{5, 0}));
    Pass(9, 0.1f);
    EXPECT_TRUE(battle.IsNoEnemyLeft());
    EXPECT_EQ(battle.TotalEnemy, 0);
}

TEST_F(Rewards, WhoGetsInGivesNothing) {
    EnemyModel& enemy = Send(0, kRich);
    enemy.SetPath(MonsterPathData(Vector3{5, 0}));
    // Small steps stop the loop close to the moment of arrival, from which the next two waits are
    // measured.
    for (int i = 0; i < 300 && enemy.IsAlive; ++i) Pass(0.02f);
    EXPECT_FALSE(enemy.IsAlive);
    EXPECT_TRUE(battle.IsNoEnemyLeft());
    Pass(0.2f);
    EXPECT_TRUE(enemy.object().IsActive()) << "it is seen in the light of the door";
    Pass(0.5f);
    EXPECT_FALSE(enemy.object().IsActive());
    EXPECT_EQ(battle.TotalEnemy, 0);
    EXPECT_EQ(battle.Money, 0);
}
