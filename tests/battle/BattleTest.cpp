/*
 * Plays battles through the shared fixture and checks what the player then hears, sees and keeps.
 * A test starts a map with Begin, moves time with Pass, and acts by taps, the back key or direct
 * calls on the battle's rules. Results are read back from singletons: Battle() for the running
 * fight, the ReadWriteData stores for progress, Scenes and Clock for where the game is and how
 * fast it runs. Popups, the curtain and scene switches need frames to finish, so the length passed
 * between an act and its check matters.
 */
#include <gmock/gmock.h>

#include "app/GameEventCenter.h"
#include "app/Loading.h"
#include "app/UISoundManager.h"
#include "battle/EndGamePopup.h"
#include "battle/Fixture.h"
#include "battle/GameLogicController.h"
#include "battle/GameplayManager.h"
#include "battle/GameSpeedController.h"
#include "battle/HeroLevelUp.h"
#include "battle/SettingPopup.h"
#include "battle/UIRootController.h"
#include "data/Texts.h"
#include "enemies/Lines.h"
#include "heroes/HeroesManager.h"
#include "heroes/HeroModel.h"
#include "ORU/Core/SoundFxManager.h"
#include "save/Heroes.h"
#include "save/Maps.h"

using namespace varnholt;

TEST_F(BattleTest, TheFirstWaveIsAnnouncedWhenTheFieldIsSeen) {
    AudioClip& heard = UISoundManager::Instance().audioSourcesGameplay_Layer1->clip;
    // A reference to the channel's own clip, not a copy. It is emptied now and read again at the
    // end, so only a clip set in between can match.
    heard = {};
    // The curtain has to be down before the scene loads, so that the battle starts unseen. After
    // Begin the wave button exists already, but its sound must wait for the curtain.
    Loading::Instance().ShowLoading();
    Begin(1);
    ASSERT_TRUE(Loading::Instance().IsLoading());
    EXPECT_TRUE(SceneObject::FindFirst<InMapStartWaveButton>());
    EXPECT_FALSE(heard);
    Pass(4);
    EXPECT_FALSE(Loading::Instance().IsLoading());
    EXPECT_EQ(heard.Path(), "ui/beforeCallEnemy");
}

TEST_F(BattleTest, ALostOneLeadsBackToTheWorldMap) {
    // Where no real world map can be found, an empty scene takes its name, so that the switch at
    // the end has somewhere to go.
    if (!Template::Exists("Scenes/WorldMap")) Template::FromText("Scenes/WorldMap", R"({"children": {}})");
    Begin(0);
    EXPECT_EQ(TextOf("Lives"), "20");
    int reached = 0;
    MapController::Instance().OnEnemyReachGate.Add([&](Vector2) { ++reached; });
    // Each round passes one second in 20 coarse frames. CallWave may find no button, which doesn't
    // matter here. The bound of 400 ends the loop if the battle is never lost.
    for (int second = 0; second < 400 && !Battle().IsGameOver; ++second) {
        CallWave();
        Pass(1, 0.05f);
    }
    ASSERT_TRUE(Battle().IsGameOver) << "nobody has defended the village";
    EXPECT_GT(reached, 0) << "some skills wait for that";
    EXPECT_EQ(Battle().CurrentHealth, 0);
    EXPECT_EQ(ReadWriteDataMap::Instance().GetCurrentPlayCount_Defeat(0), 1);
    Pass(2);
    ASSERT_TRUE(Gameplay::UIRootController::Instance().endGamePopupController().isOpen);
    TapOn("Canvas/Popups/result(Clone)/Content/Defeat/Map");
    EXPECT_EQ(Scenes::Active(), "Gameplay") << "behind the curtain first";
    Pass(1.2f);
    EXPECT_EQ(Scenes::Active(), "WorldMap");
    EXPECT_EQ(ReadWriteDataMap::Instance().GetMapIDUnlocked(), 0);
}

TEST_F(BattleTest, AWonOneOpensTheNextMapAndKeepsStarsAndGems) {
    ReadWriteDataMap::Instance().IncreaseMapPlaycount(0);  // no chests this time
    Begin(0, {2});
    std::vector<std::pair<EventTriggerType, int>> quests;
    // Both listeners go by the id 1 and write into a local list, so they are taken off by that id
    // before the list goes out of scope.
    for (const GameEventType event : {GameEventType::EventCampaign, GameEventType::EventUseHero})
        GameEventCenter::Instance().Subscribe(
            event, EventTriggerSubscriberData(1, [&](const EventTriggerData* told) {
                quests.emplace_back(told->triggerType, told->triggerValue);
            }));
    const int gems = ReadWriteDataPlayerCurrency::Instance().GetCurrentGem();
    for (int second = 0; second < 200 && !Battle().IsVictory; ++second) {
        // Set again before each round, so that lives lost in one round don't add up over the next.
        // Ending with 11 lives gives the two stars, and 7 gems the "+7" checked below.
        Battle().CurrentHealth = 11;  // of 20
        Battle().GameplayGem = 7;
        CallWave();
        Pass(1, 0.05f);
        SendEverybodyHome();
    }
    ASSERT_TRUE(Battle().IsVictory);
    EXPECT_FALSE(Battle().IsGameOver) << "time to rejoice";
    const ReadWriteDataMap& maps = ReadWriteDataMap::Instance();
    EXPECT_EQ(maps.GetMapIDUnlocked(), 1);
    EXPECT_EQ(maps.GetCurrentPlayCount_Victory(0), 1);
    EXPECT_EQ(maps.GetMapModeResult(0), 1);
    EXPECT_EQ(maps.GetStarEarnedByMap(0), 2);
    EXPECT_EQ(ReadWriteDataPlayerCurrency::Instance().GetCurrentGem(), gems + 7);
    const int learnt = ReadWriteDataHero::Instance().GetCurrentHeroTotalExp(2);
    EXPECT_GT(learnt, 0) << "all of it at once: the player may leave at any moment";
    GameEventCenter::Instance().Unsubscribe(1);
    EXPECT_EQ(quests, (std::vector{std::pair(EventTriggerType::WinCampaign, 0),
                                   {EventTriggerType::UseHeroWinCampaign, 2}}));
    // The result popup plays during this time. Experience and gems were stored before it, so both
    // must read the same afterwards: showing them may not add them twice.
    Pass(5);
    EXPECT_EQ(ReadWriteDataHero::Instance().GetCurrentHeroTotalExp(2), learnt);
    EXPECT_EQ(ReadWriteDataPlayerCurrency::Instance().GetCurrentGem(), gems + 7);
    const EndGamePopupController& result = Gameplay::UIRootController::Instance().endGamePopupController();
    int seen = 0;
    for (const Ref<SceneObject>& star : result.listStar) seen += star->IsActive();
    EXPECT_EQ(seen, 2);
    EXPECT_EQ(result.gemAmountText->text, "+7");
    EXPECT_TRUE(result.gemGroup->IsActive());
    EXPECT_THAT(result.victoryText->text, testing::HasSubstr("18 lives")) << "what the third one asks for";
    // The stored level counts from zero and the card from one, hence the + 1.
    EXPECT_EQ(SceneObject::FindFirst<HeroLevelUpItem>()->heroLevelText->text,
              "Level " + std::to_string(ReadWriteDataHero::Instance().GetCurrentHeroLevel(2) + 1));

    TapOn("Canvas/Popups/result(Clone)/Content/Victory/Again");
    Pass(1.2f);
    EXPECT_EQ(Scenes::Active(), "Gameplay");
    EXPECT_FALSE(Battle().IsVictory) << "a new battle";
}

// Three heroes' numbers count up meanwhile.
TEST_F(BattleTest, TheLastStarAndANewLevelAreHeardToTheirEnd) {
    Begin(0);
    // The result is written by hand, so no fight is needed. It has to be complete before Init,
    // which is told only the outcome. Each hero's second number rises from 0 to 1, so all three
    // cards have something to count.
    Battle().Result.stars = 3;
    Battle().Result.heroesBefore = {{0, 0}, {1, 0}, {2, 0}};
    Battle().Result.heroesAfter = {{0, 1}, {1, 1}, {2, 1}};
    EndGamePopupController& result = Gameplay::UIRootController::Instance().endGamePopupController();
    result.Init(BattleStatus::Victory);
    Pass(4);
    EXPECT_FALSE(result.gemGroup->IsActive()) << "no gem was found";
    std::vector<std::string> heard;
    // A channel holds one clip, so a sound that another one replaced on its channel would not be
    // in this list. The check below asks for a superset, as other sounds may be there too.
    for (const AudioSource* channel :
         ORU::Core::SoundFxManager::Instance().GetComponentsInChildren<AudioSource>())
        if (channel->clip) heard.push_back(channel->clip.Path());
    EXPECT_THAT(heard, testing::IsSupersetOf({"effects/star_three", "effects/level_up", "effects/count_up"}));
}

TEST_F(BattleTest, TheCurtainAfterwardsSpeaksOfTheNextPlace) {
    Begin(0);
    ReadWriteDataMap& maps = ReadWriteDataMap::Instance();
    maps.IncreaseMapIdUnlock(0);
    GameplayManager::Instance().ReturnToWorldMap();
    // Checked before any frame passes: the next place must be known as soon as the curtain is
    // called, and not only when the world map is there.
    EXPECT_EQ(Loading::Instance().showTextTips->nextMap, 1);
    Pass(1.2f);
    while (maps.GetMapIDUnlocked() < maps.GetTotalMap()) maps.IncreaseMapIdUnlock(maps.GetMapIDUnlocked());
    // With every map unlocked there is no further one, yet NextMap must still give an index below
    // the total.
    EXPECT_LT(maps.NextMap(), maps.GetTotalMap()) << "all are won";
}

TEST_F(BattleTest, HeroesCheerWhenItIsWon) {
    Begin(0, {2});
    Pass(0.1f);
    // Only the flag is set and no end of battle is run, so the hero has to notice the flag on his
    // own within the next frames.
    Battle().IsVictory = true;
    Pass(0.1f);
    EXPECT_EQ(HeroesManager::Instance().GetHero(2)->curState, EntityStateEnum::HeroSpecialState);
}

// Enemies that take several lives at once, and lives that come back.
TEST_F(BattleTest, IsLostWithTheLastLife) {
    Begin(0);
    GameLogicController& rules = *GameplayManager::Instance().gameLogicController;
    // From 2 lives, +3 and -4 leave 1, so the battle goes on. The next -3 would lead to -2 but
    // stops at 0 and loses it. One more -3 after that may not count a second defeat.
    Battle().CurrentHealth = 2;
    rules.IncreaseHealth(3);
    rules.DecreaseHealth(4);
    EXPECT_FALSE(Battle().IsGameOver);
    rules.DecreaseHealth(3);
    EXPECT_TRUE(Battle().IsGameOver);
    EXPECT_EQ(Battle().CurrentHealth, 0);
    rules.DecreaseHealth(3);
    EXPECT_EQ(ReadWriteDataMap::Instance().GetCurrentPlayCount_Defeat(0), 1) << "lost once";
    EXPECT_THAT(log, testing::Contains(testing::HasSubstr("auto backup"))) << "the progress is kept";
}

TEST_F(BattleTest, ADefeatTellsWhoPutOutMostLamps) {
    Begin(0);
    // The greatest number stands in the middle, so neither the first nor the last enemy can be
    // taken by mistake. 5 and 9 leave 6 of the 20 lives, and the 8 end the battle.
    for (const auto& [enemy, lamps] : {std::pair{1, 5}, {4, 9}, {2, 8}})
        GameplayManager::Instance().gameLogicController->LetIn(enemy, lamps);
    Pass(2);
    const EndGamePopupController& result = Gameplay::UIRootController::Instance().endGamePopupController();
    EXPECT_EQ(result.tipName->text, EnemyDescription::Instance().GetEnemyName(4));
    EXPECT_EQ(result.tipText->text, EnemyDescription::Instance().GetEnemySpecialAbility(4));
}

TEST_F(BattleTest, StandsStillWhileNobodyLooks) {
    Begin(0);
    // Double speed is chosen first. A pause that simply went back to 1 would otherwise pass
    // unnoticed.
    TapOn("Canvas/Hud/Top/Speed");
    EXPECT_EQ(Clock::Scale(), 2);
    Gameplay::SettingPopupController& pause = Gameplay::UIRootController::Instance().settingPopupController();
    // Each row is one way into the pause and one way out of it. All of them must end in the same
    // state, so the loop runs the same checks on each.
    const struct {
        const char* how;
        std::function<void()> begin, end;
    } pauses[] = {
        {"another window", [] { App::Focus(false); },
         [&] { TapOn("Canvas/Popups/pause(Clone)/Panel/GoOn"); }},
        {"the back key", [] { hand::Back(); }, [] { hand::Back(); }},
        {"the button", [&] { TapOn("Canvas/Hud/Top/Pause"); },
         [&] { TapOn("Canvas/Popups/pause(Clone)/Panel/GoOn"); }},
    };
    for (const auto& [how, begin, end] : pauses) {
        begin();
        Pass(0.5f);
        EXPECT_TRUE(pause.isOpen) << how;
        // A paused battle keeps a tiny scale of 0.001 and not zero.
        EXPECT_FLOAT_EQ(Clock::Scale(), 0.001f) << how;
        end();
        Pass(0.5f);
        // The object turns inactive when the popup has finished leaving, so this waits for more
        // than the isOpen flag.
        EXPECT_FALSE(pause.object().IsActive()) << how;
        EXPECT_EQ(Clock::Scale(), 2) << how << ": the speed that was chosen";
        // The fixed step shrinks as the speed grows: 0.01 at speed 2, against 0.02 at speed 1 on
        // the world map.
        EXPECT_FLOAT_EQ(Clock::FixedStep(), 0.01f) << how;
    }

    // Opens the pause and closes it again, but lets just one frame of the closing run before the
    // window loses its focus. The pause must then come back and stay, and the closing already
    // begun may not set the battle going again.
    hand::Back();
    Pass(0.5f);
    hand::Back();
    App::Frame(0.05f);
    App::Focus(false);  // while the menu leaves
    Pass(0.5f);
    EXPECT_TRUE(pause.isOpen);
    EXPECT_FLOAT_EQ(Clock::Scale(), 0.001f);
}

TEST_F(BattleTest, CanBeGivenUp) {
    Begin(0);
    const int money = Battle().Money;
    TapOn("Canvas/Hud/Top/Pause");
    Pass(0.5f);
    TapOn("Canvas/Popups/pause(Clone)/Panel/Restart");
    // Spoils the purse, so that the check below passes only if the restart really sets the money
    // anew.
    Battle().Money = 1;
    TapOn("Canvas/Popups/pause(Clone)/Question/Yes");
    hand::Back();  // behind the curtain it does nothing
    Pass(1.3f);
    EXPECT_EQ(Battle().Money, money) << "from the beginning";
    // The battle was left out of a pause, with the clock almost still. The new one may not inherit
    // that.
    EXPECT_EQ(Clock::Scale(), 1);

    Pass(4);  // until the curtain is open
    // Speed 2 is chosen again so that leaving has to bring back both the scale and the fixed step.
    TapOn("Canvas/Hud/Top/Speed");
    TapOn("Canvas/Hud/Top/Pause");
    Pass(0.5f);
    TapOn("Canvas/Popups/pause(Clone)/Panel/Leave");
    TapOn("Canvas/Popups/pause(Clone)/Question/Yes");
    Pass(1.3f);
    EXPECT_EQ(Scenes::Active(), "WorldMap");
    EXPECT_EQ(Clock::Scale(), 1);
    EXPECT_FLOAT_EQ(Clock::FixedStep(), 0.02f);
}
