/*
 * Follows the cards that appear in the corner of a battle when an enemy comes for the first time
 * or a tip has its moment. BeginAnew removes the stored keys of earlier meetings before it begins,
 * while a plain Begin keeps them, and the tests use the two in turn to show that a card comes
 * once. Cards looks into the corner afresh at each call, so counts and positions have to be read
 * after the frame in which they change.
 */
#include "battle/NewCards.h"

#include "battle/Fixture.h"
#include "battle/GameLogicController.h"
#include "battle/GameplayManager.h"
#include "data/Texts.h"
#include "enemies/SpawnEnemy.h"
#include "runtime/base/Format.h"
#include "save/FirstMeetings.h"

using namespace varnholt;

namespace {

class NewCardsTest : public BattleTest {
protected:
    // The first battles of a new player: nobody was ever met.
    static void BeginAnew(int map) {
        for (int id = 0; id < 28; ++id) KeyValueStore::Remove(Format(UnlockedEnemies::KeyFormat, id));
        for (int id = 0; id < 7; ++id) KeyValueStore::Remove(Format(UnlockedGameplayTips::KeyFormat, id));
        Begin(map);
    }
    template <class Card>
    static std::vector<Card*> Cards() {
        return Find("Canvas/Hud/Corner/Cards").GetComponentsInChildren<Card>();
    }
    static size_t Tips() { return Cards<NewTipInformationButton>().size(); }
    static size_t Enemies() { return Cards<NewEnemyInformationButton>().size(); }
};

}  // namespace

TEST_F(NewCardsTest, AnEnemyIsExplainedWhenItFirstComes) {
    BeginAnew(6);
    for (int i = 0; i < 2; ++i) SpawnEnemy::Instance().SpawnAdditionEnemyAtGate(8, 0);
    ASSERT_EQ(Enemies(), 1u) << "one card for all of a kind";
    Pass(0.5f);
    hand::Tap(Vector2(Cards<NewEnemyInformationButton>()[0]->transform().Position()));
    Pass(0.5f);
    const auto& popup = Gameplay::UIRootController::Instance().NewEnemyInformationPopup();
    EXPECT_TRUE(popup.isOpen);
    EXPECT_EQ(popup.enemyName->text, EnemyDescription::Instance().GetEnemyName(8));
    EXPECT_FLOAT_EQ(Clock::Scale(), 0.001f);
    EXPECT_EQ(Enemies(), 0u);
    hand::Back();
    Pass(0.5f);
    EXPECT_FALSE(popup.isOpen);
    EXPECT_EQ(Clock::Scale(), 1);
    Begin(6);
    SpawnEnemy::Instance().SpawnAdditionEnemyAtGate(8, 0);
    EXPECT_EQ(Enemies(), 0u) << "known by now";
}

TEST_F(NewCardsTest, LeaveAfterAMinuteAndMakeRoom) {
    BeginAnew(6);
    const auto show = [](int enemy) { NewEnemyInformationUIManager::Instance().TryActivateButton(enemy); };
    for (const int enemy : {0, 1}) show(enemy);
    const Vector3 first = Cards<NewEnemyInformationButton>()[0]->transform().Position();
    Pass(30, 0.1f);
    // Frees the first place after 30 seconds. The empty frame lets the card leave the corner, so
    // that the new one is found at index 1, behind the older one.
    Cards<NewEnemyInformationButton>()[0]->HideButton();
    App::Frame(0);
    show(2);
    EXPECT_EQ(Cards<NewEnemyInformationButton>()[1]->transform().Position(), first)
        << "the free place is taken";
    // Now 61 seconds are over: the second card has had its minute, while the third is 31 seconds
    // old and stays.
    Pass(31, 0.1f);
    EXPECT_EQ(Enemies(), 1u);

    // One card is there and five more come, which makes six; the row keeps four, so two have to
    // go.
    for (const int enemy : {3, 4, 5, 6, 7}) show(enemy);
    App::Frame(0);
    EXPECT_EQ(Enemies(), 4u) << "the oldest ones leave";
    for (const auto* card : Cards<NewEnemyInformationButton>())
        EXPECT_EQ(card->transform().Position().y, first.y) << "the road above stays free";
}

TEST_F(NewCardsTest, EachTipHasItsMomentAndComesOnce) {
    const auto come = [](int enemy) {
        // Captured by value, since the inner function is called long after come has returned.
        return [enemy] { SpawnEnemy::Instance().SpawnAdditionEnemyAtGate(enemy, 0); };
    };
    const struct {
        const char* tip;
        int map;
        std::function<void()> moment;
        size_t tips;
    } moments[] = {
        {"call them early", 1, [] { Pass(46, 0.1f); }, 1},
        {"guards stop", 1, come(2), 1},
        {"crowds", 4, come(5), 1},
        {"plates and wool", 3, come(4), 1},
        {"things with wings", 2, come(3), 1},
        {"gold", 2, [] { Pass(121, 0.1f); }, 1},
        {"lamps", 9, [] { GameplayManager::Instance().gameLogicController->DecreaseHealth(1); }, 1},
        {"lamps, while the lessons are given", 0,
         [] { GameplayManager::Instance().gameLogicController->DecreaseHealth(1); }, 0},
    };
    // Runs each moment twice, first for a new player and then after Begin alone, when the stored
    // key must hold the tip back. The last row expects no tip even the first time.
    for (const auto& [tip, map, moment, tips] : moments) {
        BeginAnew(map);
        EXPECT_EQ(Tips(), 0u) << tip;
        moment();
        Pass(0.1f);
        EXPECT_EQ(Tips(), tips) << tip;
        for (const auto* card : Cards<NewTipInformationButton>()) {
            hand::Tap(Vector2(card->transform().Position()));
            Pass(0.1f);
            EXPECT_TRUE(Gameplay::UIRootController::Instance().GameplayTipPopup().isOpen) << tip;
        }
        Begin(map);
        moment();
        Pass(0.1f);
        EXPECT_EQ(Tips(), 0u) << tip << ": once is enough";
    }
}
