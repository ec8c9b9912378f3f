// A week of play: what comes each day comes once, whether the program ran through the night or not.
#include "app/CommonData.h"
#include "app/Config.h"
#include "app/MiddleDelivery.h"
#include "app/PriorityPopups.h"
#include "app/StaticMethod.h"
#include "app/Tournament.h"
#include "battle/BattleMode.h"
#include "battle/GameData.h"
#include "battle/GameLogicController.h"
#include "battle/GameplayManager.h"
#include "data/DailyTrials.h"
#include "data/Texts.h"
#include "Game.h"
#include "modes/TrialResult.h"
#include "runtime/base/Random.h"
#include "save/Backup.h"
#include "save/Currencies.h"
#include "save/Heroes.h"
#include "screens/errands/Errands.h"
#include "screens/errands/EventQuestSystem.h"
#include "screens/gift/GiftCodes.h"
#include "screens/trial/DailyTrials.h"
#include "screens/Village.h"
#include "services/ApplicationEntry.h"
#include "store/DailyReward.h"
#include "store/Rating.h"
#include "store/Store.h"

using namespace varnholt;

namespace {

// Lets days follow one another. A test sets the date with DateTime::SetNow, then starts the
// program anew (StartAgain) or lets it run on (WaitForMorning), visits the map and compares what
// popped up as a text such as "day basket ", in which every word ends with a space.
class Days : public Village {
protected:
    // A player who has never been here.
    Days() {
        // Time zero counts as never having been here: it makes one basket wait, not the fifteen of
        // a long absence.
        GameTools::SetLastTimeCheckInSubscription(0, GameTools::FromUnixTimeToDateTime(0));
        ReadWriteDataDailyReward::Instance().ResetData();
        // Maps 0 to 3 are won, which also opens the daily trials; the next place on the way is map
        // 4.
        for (int map = 0; map < 4; ++map) {
            ReadWriteDataMap::Instance().SaveStarEarned(map, 3);
            ReadWriteDataMap::Instance().IncreaseMapIdUnlock(map);
        }
    }
    // Plays a new start within the same process: all objects go, the store is closed, and
    // Game::Start builds everything up from what was saved. The roots are copied first, since
    // destroying one may change the list that is being walked.
    void StartAgain() {
        const std::vector<SceneObject*> roots = SceneObject::Roots();
        for (SceneObject* root : roots) root->Destroy();
        App::Frame(0);
        KeyValueStore::Close();
        Game::Start();
        Wait(2);
    }
    // Lets 62.5 seconds pass in the program, enough for it to notice a new date. A date given to
    // SetNow stands still meanwhile, so the caller has to set the new one beforehand.
    static void WaitForMorning() {
        for (int i = 0; i < 250; ++i) App::Frame(0.25f);
    }
    static std::string Come() {
        Open(GameApplication::WorldMapSceneName);
        return WhatIsThere();
    }
    // One visit after the other, until nothing comes any more.
    static std::string ComeOften() {
        // The loop ends with the first visit that shows nothing, so that visit is always made,
        // too.
        std::string seen;
        for (std::string news = Come(); !news.empty(); news = Come()) seen += news;
        return seen;
    }
    // The popups that come by themselves; each is answered by its main button, then left.
    static std::string WhatIsThere() {
        std::string seen;
        // Eight rounds at most, so that a popup that will not go away cannot hold the test
        // forever.
        for (int i = 0; i < 8; ++i) {
            auto* popup = SceneObject::FindFirst<GameplayPriorityPopupController>();
            if (!popup) break;
            const bool isDaily = dynamic_cast<DailyRewardPopupController*>(popup);
            // The first three are told apart by their type; any other priority popup counts as an
            // offer.
            seen += isDaily                                               ? "day "
                    : dynamic_cast<AskToRatePopupController*>(popup)      ? "rating "
                    : dynamic_cast<RewardPriorityPopupController*>(popup) ? "basket "
                                                                          : "offer ";
            if (isDaily)
                hand::Tap(640, 660);
            else
                Back();
            // Gives the popup time to close, or the next round might find and count it again.
            Wait(0.8f);
        }
        return seen;
    }
    // Nothing is really fought: health is filled up, and the victory is recorded and shown
    // directly. Afterwards the end screen is tapped through until the battle scene is left.
    static void WinAgain(int map) {
        MiddleDelivery::Instance().MapIDSelected = map;
        MiddleDelivery::Instance().ListHeroesIdsSelected = {2};
        Open(GameApplication::GameplaySceneName);
        Back();  // new towers
        GameData::Instance().CurrentHealth = GameData::Instance().TotalHealth;
        BattleMode::Current().Keep(BattleStatus::Victory);
        BattleMode::Current().ShowEnd(BattleStatus::Victory);
        Wait(4);
        const auto isInBattle = [] { return Scenes::Active() == GameApplication::GameplaySceneName; };
        // The number of screens after a victory varies, so the active scene decides when to stop.
        // Six rounds keep it from going on forever.
        for (int i = 0; i < 6 && isInBattle(); ++i) {
            hand::Tap(640, 660);  // on through the chests, if there are any
            Wait(3);
            // If the tap did not lead out of the battle, stepping back does.
            if (isInBattle()) hand::Back();  // no more keys
            Wait(0.5f);
        }
        Wait(2);
    }
    // The items of all nine kinds together, for tests that care how many came and not which.
    static int Things() {
        int sum = 0;
        for (int id = 0; id < 9; ++id) sum += Items(id);
        return sum;
    }
    static int Items(int id) { return ReadWriteDataPowerUpItem::Instance().GetCurrentItemQuantity(id); }
};

}  // namespace

TEST_F(Days, SevenInARow) {
    const std::vector<DailyRewardConfigData> rewards = CommonData::Instance().dailyRewardConfig.dataArray;
    // One minute before midnight, which is why the countdown to tomorrow reads 00:01:00 on each of
    // the days.
    const DateTime first(2026, 12, 25, 23, 59);
    for (int day = 0; day < 7; ++day) {
        SCOPED_TRACE("day " + std::to_string(day));
        DateTime::SetNow(DateTime(first.ticks + day * 86400 * TimeSpan::kSecond));
        // Days 0, 2, 4 and 6 begin with a new start; on days 1, 3 and 5 the program has run
        // through the night. Both ways have to bring the same.
        if (day % 2 == 0) {
            StartAgain();
        } else {
            WaitForMorning();
            EXPECT_TRUE(IsSeen("Trial/Dot")) << "on the map, too";
        }
        EXPECT_EQ(ReadWriteDataDailyTrial::Instance().GetCurrentDayIndex(), day);
        const int gems = Gems(), things = Things();
        // Breakfast and basket come once each, in this order, however many visits it takes.
        EXPECT_EQ(ComeOften(), "day basket ");
        const auto& breakfast = rewards[size_t(day)];
        // A breakfast has a main part and a bonus, and both may be of the same type, so they are
        // added up. A type that is in neither gives 0.
        const auto served = [&](RewardType type) {
            return (breakfast.rewardtype == type ? breakfast.rewardquantity : 0) +
                   (breakfast.bonustype == type ? breakfast.bonusquantity : 0);
        };
        EXPECT_EQ(Gems() - gems, served(RewardType::Gem));
        // The 1 is the thing in the basket, which comes on top of whatever items breakfast serves.
        EXPECT_EQ(Things() - things, 1 + served(RewardType::Item));
        EXPECT_TRUE(IsSeen("Trial/Dot"));
        // Tier 2 is the last of the three missions. With it done, nothing is left to play today
        // and the dot has to go.
        ReadWriteDataDailyTrial::Instance().SetDoneMissionTier(day, 2);
        EXPECT_EQ(Come(), "") << "a second visit";
        EXPECT_FALSE(IsSeen("Trial/Dot"));
        EXPECT_EQ(IsSeen("Trial/Tomorrow"), day < 6) << "the seventh is the last";
        if (day < 6) {
            EXPECT_EQ(Find("Trial/Tomorrow/Time").GetComponent<Text>()->text, "00:01:00");
        }

        const auto& errands = EventQuestSystem::Instance().runningEventList;
        const auto count = [&](EventQuestType type) {
            // Counts by type, because the errands themselves may differ from day to day while
            // their mixture stays the same.
            return std::ranges::count_if(
                errands, [&](const auto& errand) { return errand.configData.eventquesttype == type; });
        };
        EXPECT_EQ(count(EventQuestType::Easy), 2);
        EXPECT_EQ(count(EventQuestType::Hard), 1);
        EXPECT_EQ(count(EventQuestType::Event), day == 0) << "Long Table Week ends with the 25th";
        for (const RunningEventData& errand : errands) EXPECT_GT(errand.endTime, GameTools::GetNow());
    }
    // The last day of the loop was the 31st, so this is a step back of more than a day. Neither
    // breakfast nor basket may be handed out again.
    DateTime::SetNow(DateTime(2026, 12, 30, 12));
    StartAgain();
    const int gems = Gems(), things = Things();
    ComeOften();
    EXPECT_EQ(Gems(), gems) << "the clock was set back";
    EXPECT_EQ(Things(), things);
}

TEST_F(Days, TheShopShowsWhatTodaysBasketHolds) {
    for (int day = 1; day < 4; ++day) {
        DateTime::SetNow(DateTime(2027, 1, day, 20));
        BeHereForBreakfast();
        // The last check-in is exactly one day back, so one basket is waiting. Breakfast has been
        // dealt with, and the basket comes alone.
        GameTools::SetLastTimeCheckInSubscription(0,
                                                  DateTime(2027, 1, day, 20) + TimeSpan::FromSeconds(-86400));
        std::vector<int> before;
        for (int id = 0; id < 9; ++id) before.push_back(Items(id));
        ASSERT_EQ(Come(), "basket ");
        // Searches for the first kind whose number has changed. It stops at 8 without comparing
        // that one, so 8 stands for the last kind when none of the others has grown.
        int given = 0;
        while (given < 8 && Items(given) == before[size_t(given)]) ++given;
        LifetimeCanvas::Instance().storePopupController().OpenAt(StorePopupController::kOffers);
        const auto shown = Find("Presents/Daily").GetComponentsInChildren<GeneralItem>();
        ASSERT_EQ(shown.size(), 1u);
        // The picture is named after the kind: if item 3 was given, lucky_item_pw_3 has to be
        // shown. Shop and basket must therefore agree on the thing of the day.
        EXPECT_EQ(shown[0]->itemAvatar->sprite,
                  Sprite::Load("LuckyChest/Items/lucky_item_pw_" + std::to_string(given)));
    }
}

TEST_F(Days, BreakfastThatWasClosedWaitsBehindItsButton) {
    // A check-in just now keeps the basket away, so breakfast is the one popup to expect.
    GameTools::SetLastTimeCheckInSubscription(0, GameTools::GetNow());
    const auto isServed = [] { return SceneObject::FindFirst<DailyRewardPopupController>() != nullptr; };
    Open(GameApplication::WorldMapSceneName);
    EXPECT_TRUE(isServed());
    // Closed without being taken: it does not force itself on the next visit, yet it must stay
    // available behind the button.
    Back();
    Open(GameApplication::WorldMapSceneName);
    EXPECT_FALSE(isServed());
    TapOn(Find("Own/Breakfast"));
    EXPECT_TRUE(isServed());
    Visit::Tap(640, 660);
    EXPECT_TRUE(ReadWriteDataDailyReward::Instance().IsReceivedReward(0));
}

TEST_F(Days, AnOfferComesEveryThirdDayAndNeverTwiceInARow) {
    // With 100 gems nothing is offered, with 2000 an offer comes on the same day. On day 4 three
    // days have passed, but something comes only after more maps have been won, as the same offer
    // is not repeated. Day 5 is too early again, day 7 is not.
    const struct {
        int day, gems, mapsWon;
        const char* seen;
    } visits[] = {{1, 100, 4, ""},        {1, 2000, 4, "offer "}, {2, 2000, 4, ""},      {4, 2000, 4, ""},
                  {4, 2000, 7, "offer "}, {5, 2000, 7, ""},       {7, 2000, 7, "offer "}};
    for (const auto& [day, gems, mapsWon, seen] : visits) {
        DateTime::SetNow(DateTime(2027, 1, day, 20));
        // Basket and breakfast are out of the way, so whatever Come reports can only be about the
        // offer.
        GameTools::SetLastTimeCheckInSubscription(0, GameTools::GetNow());
        BeHereForBreakfast();
        ReadWriteDataPlayerCurrency::Instance().Save(gems);
        // Begins at 4 because the fixture has already unlocked maps 0 to 3.
        for (int map = 4; map < mapsWon; ++map) ReadWriteDataMap::Instance().IncreaseMapIdUnlock(map);
        EXPECT_EQ(Come(), seen) << "day " << day << ", " << gems << " gems";
    }
}

TEST_F(Days, OneThingComesByItselfAfterAVictory) {
    Random::Seed(1);  // with luck, a chest offers a hero, and that will do for the day
    // A chance of 100 takes the luck out of the question for a rating.
    RemoteSettings::Receive({{"chance_to_show_ask_rating", "100"}});
    // Each battle may be followed by one popup at most. The empty text at the end shows that the
    // day's supply is used up; the offer needs the 2000 gems of the second row.
    const struct {
        int gems;
        std::vector<std::pair<int, std::string>> battles;  // the map, and what comes after it
    } players[] = {{20, {{2, "day "}, {3, "basket "}, {3, "rating "}, {3, ""}}},
                   {2000, {{3, "day "}, {2, "basket "}, {3, "rating "}, {3, "offer "}, {3, ""}}}};
    int day = 1;
    for (const auto& [gems, battles] : players) {
        // Counted up before use, so the two rows are played on the 2nd and 3rd of January. They
        // share one saved game, and the new day is what makes breakfast and basket come again.
        DateTime::SetNow(DateTime(2027, 1, ++day, 20));
        WaitForMorning();
        ReadWriteDataPlayerCurrency::Instance().Save(gems);
        for (const auto& [map, seen] : battles) {
            WinAgain(map);
            EXPECT_EQ(WhatIsThere(), seen) << gems << " gems, map " << map;
        }
    }
}

// Between two runs; the device went on running.
TEST_F(Days, AClockSetForwardBringsNothing) {
    // Takes the fixed date away, because this test is about the clock that really runs.
    DateTime::SetNow({});
    DateTime::Resume();
    // Midnight of today less 43200 seconds, which is twelve hours.
    const DateTime yesterdayNoon = DateTime::Now().Date() + TimeSpan::FromSeconds(-43200);
    // The difference to yesterday noon is added to the offset that is stored. That offset counts
    // in hundredths of a tick, hence the factor 100.
    const std::int64_t offset = std::stoll(KeyValueStore::GetText("clockOffset"));
    KeyValueStore::SetText("clockOffset",
                           std::to_string(offset + (yesterdayNoon - DateTime::Now()).ticks * 100));
    // Returns how many gems and how many of item 3 a new start has brought; (0, 0) means that
    // neither was given.
    const auto play = [&] {  // as the program starts
        StartAgain();
        const int gems = Gems(), basket = Items(3);
        ComeOften();
        return std::pair(Gems() - gems, Items(3) - basket);
    };
    // A saved date from years ago, so that yesterday noon does not look like a step back in time.
    KeyValueStore::SetText("savedDateTime", "2020-01-01 00:00:00");
    EXPECT_NE(play(), std::pair(0, 0)) << "yesterday at noon";
    const std::string errands = KeyValueStore::GetText("evList_");
    // The device is at least one calendar day ahead of the game's own time here. The next start
    // must go by the latter, or a day would be gained by changing the clock.
    EXPECT_GE(DateTime::DeviceNow().Date(), DateTime::Now().Date() + TimeSpan::FromSeconds(86400));
    const int trial = ReadWriteDataDailyTrial::Instance().GetCurrentDayIndex();
    EXPECT_EQ(play(), std::pair(0, 0)) << "the device says that it is today";
    EXPECT_EQ(ReadWriteDataDailyTrial::Instance().GetCurrentDayIndex(), trial);
    // The stored text is compared as a whole, so neither the choice of errands nor their progress
    // may change.
    EXPECT_EQ(KeyValueStore::GetText("evList_"), errands);
    KeyValueStore::Remove("clockStart");
    DateTime::Resume();
}

// A visit in June by mistake must not swallow the baskets until June: the 26th of December still
// brings one. Dates that had theirs, and dates before the first, bring none, whatever was visited
// in between.
TEST_F(Days, AWrongClockTakesNoBasketAndGivesNoneTwice) {
    const struct {
        DateTime now;
        bool brings;
    } evenings[] = {{{2026, 12, 25}, true}, {{2027, 6, 5}, true},  {{2026, 12, 25}, false},
                    {{2026, 12, 26}, true}, {{2020, 1, 1}, false}, {{2026, 12, 26}, false},
                    {{2026, 12, 27}, true}};
    for (const auto& [now, brings] : evenings) {
        DateTime::SetNow(now);
        EXPECT_EQ(ComeOften().find("basket") != std::string::npos, brings) << now.ToText();
    }
}

// Calendar days count, not hours: from 23:59 to 8:00 is one day, from 0:01 to 8:00 of the same day
// none. The 1st of November is 54 days back but gives 15, the upper limit. A last visit in the
// future gives 0, and time zero, for a newcomer, 1.
TEST_F(Days, ABasketForEachDayThatPassed) {
    const DateTime now(2026, 12, 25, 8);
    const struct {
        DateTime last;
        int days;
    } cases[] = {{GameTools::FromUnixTimeToDateTime(0), 1},
                 {{2026, 12, 25, 0, 1}, 0},
                 {{2026, 12, 24, 23, 59}, 1},
                 {{2026, 12, 22}, 3},
                 {{2026, 11, 1}, 15},
                 {{2025, 12, 25}, 15},
                 {{2026, 12, 26}, 0}};
    for (const auto& [last, days] : cases)
        EXPECT_EQ(DailyCheckinManager::DaysSince(last, now), days) << last.ToText();
}

// --- errands ------------------------------------------------------------------------------------------------------

TEST_F(Days, AnErrandCountsWhatItAsksForAndIsPaidOnce) {
    EventQuestSystem& errands = EventQuestSystem::Instance();
    EventConfigData row;
    row.eventid = 21;
    row.durationinday = 2;
    // With OneAmong, an enemy counts if its number is in this list, so 3 and 5 do and 4 does not.
    row.triggervalue = {3, 5};
    row.comparevaluemode = CompareValueMode::OneAmong;
    row.targetquantity = 3;
    const DateTime end = GameTools::GetNow() + TimeSpan{TimeSpan::kSecond * 86400};
    // Replaces whatever errands the day has brought, so that index 0 is this one.
    errands.runningEventList = {{.configData = row, .endTime = end}};
    const auto send = [](int enemy) {
        GameEventCenter::Instance().Trigger(GameEventType::EventKillMonster,
                                            EventTriggerData(EventTriggerType::KillMonster, enemy, 1, false));
    };
    // Two of the three enemies match, which makes a progress of 2 out of 3.
    for (const int enemy : {3, 4, 5}) send(enemy);
    EXPECT_EQ(errands.runningEventList.at(0).curProgress, 2);
    // The first of these completes the errand and moves it to the unclaimed rewards. The second
    // finds nothing running and must not create another reward.
    send(3);
    send(3);
    EXPECT_TRUE(errands.runningEventList.empty());
    ASSERT_EQ(errands.unclaimedRewardList.size(), 1u);
    // Init reads the saved lists again, as a new start would.
    errands.Init();
    EXPECT_EQ(errands.unclaimedRewardList.size(), 1u) << "it is kept";
    // There is one reward, so index 1 is out of range and must be ignored without removing
    // anything.
    errands.ClaimEventReward(1);
    EXPECT_EQ(errands.unclaimedRewardList.size(), 1u);
    errands.ClaimEventReward(0);
    // Reading once more shows that the claim itself was saved; otherwise the reward could be
    // collected again after the next start.
    errands.Init();
    EXPECT_TRUE(errands.unclaimedRewardList.empty());
}

TEST_F(Days, TheListOfErrandsShowsHowFarTheyAreAndPaysForWhatIsDone) {
    constexpr int kGrumbles = 3, kSnits = 4;  // 40 and 60 of them
    DateTime::SetNow(DateTime(2027, 1, 5, 20));
    TakePresents();
    Open(GameApplication::WorldMapSceneName);
    EventQuestSystem& errands = EventQuestSystem::Instance();
    errands.RefreshOnNewDay();
    errands.runningEventList.clear();
    // The order matters: the rows of the popup follow the list, so kSnits is row 0 and kGrumbles
    // row 1.
    for (const int id : {kSnits, kGrumbles})
        errands.runningEventList.push_back({.configData = *CommonData::Instance().eventIdToEventData.at(id),
                                            .endTime = GameTools::GetNow() + TimeSpan::FromSeconds(9000)});
    // The list was filled by hand, and the Init calls below read the stored one, so it has to be
    // saved first.
    errands.SaveEvent();
    const auto meet = [](int enemy, int times) {
        GameEventCenter::Instance().Trigger(
            GameEventType::EventKillMonster,
            EventTriggerData(EventTriggerType::KillMonster, enemy, times, false));
    };
    // Opens the list if it is closed, so it can be called at any point; the rows are fetched anew
    // each time.
    const auto rows = [] {
        if (!ScenePopups::Of<EventQuestPopup>().isOpen) TapOn(Find("Hub/Challenges/Errands"));
        return ScenePopups::Of<EventQuestPopup>().GetComponentsInChildren<EventQuestEntry>();
    };
    meet(0, 31);
    // Four occasions that have to save progress that has not been written yet: opening the list,
    // losing the focus, a pause, and the end of the program.
    const std::function<void()> beforeTheEnd[] = {[&] { rows(); },  // what was shown
                                                  [] { App::Focus(false); }, [] { App::Pause(true); },
                                                  [&] { static_cast<Component&>(errands).OnAppQuit(); }};
    // Each round adds 2 and then reloads from the store, so a second kill that was not saved would
    // be lost. 31 + 4 * 2 = 39, one short of the 40.
    for (const auto& happen : beforeTheEnd) {
        meet(0, 1);
        meet(0, 1);  // too soon to be kept
        happen();
        errands.Init();  // as after a new start
    }
    App::Pause(false);
    Back();
    EXPECT_EQ(errands.runningEventList.size(), 2u) << "others come tomorrow";
    meet(1, 5);
    EXPECT_FALSE(rows().at(0)->claimBtn->IsActive());
    EXPECT_EQ(rows().at(0)->textProgress->text, "5/60");
    EXPECT_EQ(rows().at(1)->textProgress->text, "39/40");
    // 9000 seconds are two and a half hours. The number and its unit are joined by a no-break
    // space.
    EXPECT_EQ(rows().at(1)->timeRemainText->text, "Time left: 2\u00a0h 30\u00a0min");
    const SceneObject& later = *rows().at(1)->inactiveBtn;
    // The position before the tap, as the only sign of a refusal is that the button moves.
    const Vector3 place = later.LocalPosition();
    hand::Tap(Vector2(later.Position()));
    Wait(0.1f);
    EXPECT_NE(later.LocalPosition(), place) << "it shakes its head";
    Back();
    // The fortieth. The finished errand now moves to the top of the list, which is why its button
    // is looked for in row 0.
    meet(0, 1);
    const int gems = Gems();
    TapOn(*rows().at(0)->claimBtn);
    EXPECT_EQ(Gems(), gems + 20);
    LifetimeCanvas::Instance().rewardPopupController->CloseWithScaleAnimation();
    EXPECT_TRUE(errands.unclaimedRewardList.empty());
    // Once the reward is claimed its row is gone, and the errand with 60 is the first again.
    EXPECT_EQ(rows().at(0)->textProgress->text, "5/60");
}

TEST_F(Days, WhoeverLooksAtTheErrandsOrTheShopAtMidnightSeesWhatIsNew) {
    const DateTime evening(2027, 1, 5, 23, 59);
    DateTime::SetNow(evening);
    ComeOften();
    auto& shop = LifetimeCanvas::Instance().storePopupController();
    auto& list = ScenePopups::Of<EventQuestPopup>();
    EventQuestSystem& errands = EventQuestSystem::Instance();
    // All of them end at 23:59:30, so none is still running when the clock is set to 0:01.
    for (RunningEventData& errand : errands.runningEventList)
        errand.endTime = evening + TimeSpan::FromSeconds(30);
    shop.OpenAt(StorePopupController::kOffers);
    // Both are open at the same time; each has to renew itself while it is being looked at.
    list.Init();
    const auto present = [] {
        return Find("Presents/Daily").GetComponentInChildren<GeneralItem>()->itemAvatar->sprite;
    };
    const Sprite before = present();
    // 120 seconds after 23:59 it is 0:01 of the next day.
    DateTime::SetNow(evening + TimeSpan::FromSeconds(120));
    WaitForMorning();
    EXPECT_NE(present(), before);
    const auto rows = list.GetComponentsInChildren<EventQuestEntry>();
    // The rows must belong to the new errands one by one and in the same order, not just be as
    // many.
    ASSERT_EQ(rows.size(), errands.runningEventList.size());
    for (size_t i = 0; i < rows.size(); ++i) {
        EXPECT_EQ(rows[i]->curEventData.eventid, errands.runningEventList[i].configData.eventid);
        EXPECT_FALSE(rows[i]->timeRemainText->text.empty());
    }
}

TEST_F(Days, WhoeverLooksAtHisBreakfastsAtMidnightIsServedTheNext) {
    DateTime::SetNow(DateTime(2027, 1, 5, 23, 59));
    ComeOften();
    TapOn(Find("Hub/Own/Breakfast"));
    EXPECT_TRUE(IsSeen("Panels/Days"));
    // The open panel has to go away by itself when the day changes, so that the tap below reaches
    // the new breakfast.
    DateTime::SetNow(DateTime(2027, 1, 6));
    Wait(2);
    EXPECT_FALSE(IsSeen("Panels/Days"));
    // Asked after midnight, as the day that is to be marked as received is the new one.
    const int day = ReadWriteDataDailyReward::Instance().GetCurrentDay();
    Visit::Tap(640, 660);
    EXPECT_TRUE(ReadWriteDataDailyReward::Instance().IsReceivedReward(day));
}

TEST_F(Days, ErrandsOutliveAGlanceAtTheWindowBeforeTheGameHasBegun) {
    ComeOften();
    const std::vector<int> before = GameTools::GetListRunningEvent();
    ASSERT_FALSE(before.empty());
    // The old system is gone and the new one has not had a frame yet, so it has not read its list.
    // The change of focus normally saves; doing so now would write an empty list over the stored
    // one.
    EventQuestSystem::Instance().object().Destroy();
    App::Frame(0);
    SceneObject::Create("errands").AddComponent<EventQuestSystem>();  // begins with the next frame
    App::Focus(true);
    EXPECT_EQ(GameTools::GetListRunningEvent(), before);
}

TEST_F(Days, AHolidaysErrandDoesNotComeTwice) {
    EventQuestSystem& errands = EventQuestSystem::Instance();
    // Sets the date, renews the errands as a new morning would, and tells whether the holiday's
    // errand, number 42, is among them.
    const auto nextDay = [&](DateTime now) {
        DateTime::SetNow(now);
        errands.RefreshOnNewDay();
        return errands.IsEventRunning(42);
    };
    EXPECT_FALSE(nextDay({2027, 4, 4}));
    EXPECT_TRUE(nextDay({2027, 4, 5})) << "announced three days before";
    const auto win = [] {
        GameEventCenter::Instance().Trigger(GameEventType::EventCampaign,
                                            EventTriggerData(EventTriggerType::WinCampaign, 20, true));
    };
    // Won between the announcement and the holiday itself, this victory must not count. The same
    // victory on the 8th completes the errand.
    win();
    EXPECT_TRUE(errands.IsEventRunning(42)) << "it hasn't begun";
    EXPECT_TRUE(nextDay({2027, 4, 8}));
    win();
    EXPECT_FALSE(errands.IsEventRunning(42));
    // Done errands of a holiday have to be remembered, or the next refresh would bring this one
    // back. The memory holds for one year's holiday and not for the next.
    EXPECT_FALSE(nextDay({2027, 4, 9}));
    EXPECT_TRUE(nextDay({2028, 4, 9})) << "next year's";
}

TEST_F(Days, AHolidayFromAfarTakesThePlaceOfTheCalendars) {
    EventQuestSystem& errands = EventQuestSystem::Instance();
    // Milliseconds since 1970: a second has kSecond ticks, so dividing by a thousandth of that
    // turns ticks into milliseconds.
    const std::int64_t start =
        (DateTime(2027, 4, 6) - GameTools::FromUnixTimeToDateTime(0)).ticks / (TimeSpan::kSecond / 1000);
    RemoteSettings::Receive({{"holiday_event_id", "46"}, {"holiday_event_start_day", std::to_string(start)}});
    // On both days the calendar would have errand 42 on offer, as the test above shows, so its
    // absence is due to the one that was received.
    for (const int day : {6, 7}) {
        DateTime::SetNow(DateTime(2027, 4, day));
        errands.RefreshOnNewDay();
        EXPECT_TRUE(errands.IsEventRunning(46)) << day;
        EXPECT_FALSE(errands.IsEventRunning(42)) << day;
    }
    // Settings that arrive replace the earlier ones as a whole. These do not mention a holiday, so
    // the calendar's own comes back.
    RemoteSettings::Receive({{"rating_behavior", "tostore"}});
    DateTime::SetNow(DateTime(2027, 4, 8));
    errands.RefreshOnNewDay();
    EXPECT_TRUE(errands.IsEventRunning(42)) << "nobody speaks of holidays any more";
}

// Whoever comes to them late begins with the first.
TEST_F(Visit, TrialsCountTheirDaysOnceTheyAreOpen) {
    // The same 62.5 seconds as in WaitForMorning, which belongs to the other fixture.
    const auto sleep = [] {
        for (int i = 0; i < 250; ++i) App::Frame(0.25f);
    };
    DateTime::SetNow(DateTime(2026, 12, 26, 8));
    sleep();
    // A day has gone by, but the trials are still closed and the index has to wait at 0.
    EXPECT_EQ(ReadWriteDataDailyTrial::Instance().GetCurrentDayIndex(), 0);
    // Two unlocked maps open the trials; from then on a new morning counts.
    for (int map = 0; map < 2; ++map) ReadWriteDataMap::Instance().IncreaseMapIdUnlock(map);
    DateTime::SetNow(DateTime(2026, 12, 27, 8));
    sleep();
    EXPECT_EQ(ReadWriteDataDailyTrial::Instance().GetCurrentDayIndex(), 1);
}

// --- trials -------------------------------------------------------------------------------------------------------

TEST_F(Days, WhoeverLooksAtTheTrialAtMidnightSeesTheNextOne) {
    const DateTime evening(2026, 12, 25, 23, 59);
    DateTime::SetNow(evening);
    ComeOften();
    auto& days = ScenePopups::Of<DailyTrialPopupController>();
    auto& today = ScenePopups::Of<LevelSelectPopupController>();
    days.Init();
    today.Init();
    const int before = today.currentDay;
    const std::string play = days.play->text;
    // One word group for each mission in order: "done " if it is ticked off, "prize " if its
    // reward is still shown.
    const auto missions = [&] {
        std::string seen;
        for (const auto& mission : today.missionGroupController->listMission)
            seen += std::string(mission->notifyDone->IsActive() ? "done " : "") +
                    (mission->rewardGroup->IsActive() ? "prize " : "");
        return seen;
    };
    // Tier 0 is the first mission, so only that one loses its prize; Init is needed to show it.
    ReadWriteDataDailyTrial::Instance().SetDoneMissionTier(before, 0);
    today.Init();
    EXPECT_EQ(missions(), "done prize prize ");
    DateTime::SetNow(evening + TimeSpan::FromSeconds(120));
    WaitForMorning();
    EXPECT_EQ(ReadWriteDataDailyTrial::Instance().GetCurrentDayIndex(), before + 1);
    EXPECT_EQ(today.currentDay, before + 1);
    EXPECT_EQ(today.title->text, DailyTrialParameter::GetTitle(before + 1));
    // None of yesterday's ticks may remain on the new day's missions.
    EXPECT_EQ(missions(), "prize prize prize ");
    EXPECT_NE(days.play->text, play);
}

// Not of the first one, which is long won.
TEST_F(Days, TheCurtainBeforeATrialSpeaksOfTheNextPlace) {
    ComeOften();
    ScenePopups::Of<LevelSelectPopupController>().Init();
    Wait(0.7f);
    hand::Tap(640, 660);
    Wait(0.7f);
    const TextTipParameter& all = TextTipParameter::Instance();
    // One tip is picked out of several, so the test asks whether the sentence is among those for
    // map 4 and not which one it is.
    const std::string& sentence = Loading::Instance().showTextTips->textTipContent;
    bool isOfNext = false;
    for (int id = 0; id < all.GetNumberTextTipByLevel(4); ++id)
        isOfNext = isOfNext || all.GetTextTipParameter(4, id).textTipContent == sentence;
    EXPECT_TRUE(isOfNext) << sentence;
}

TEST_F(Days, TheTrialsButtonsLeadIntoItsBattle) {
    // Clears the popups of the day away first, since they would take the taps meant for the
    // buttons.
    ComeOften();
    TapOn(Find("Hub/Challenges/Trial"));
    Tap<DailyTrialPopupController>("Content/Play");
    Tap<LevelSelectPopupController>("Content/Start");
    Wait(2);
    EXPECT_EQ(Scenes::Active(), GameApplication::GameplaySceneName);
    EXPECT_EQ(ModeManager::Instance().gameMode, GameMode::DailyTrialMode);
    // The heroes are those set down for day 0 and not the player's own choice.
    EXPECT_EQ(BattleMode::Current().Heroes(), DailyTrialParameter::Instance().getListInputHeroesID(0));
}

TEST_F(Days, ATrialPaysEachMissionOnce) {
    // The highest mission done so far is kept, with -1 for none. 4 waves reach tier 0, 7 reach
    // tier 1, and the 3 that follow neither lower the tier nor pay. 9 reach tier 2, which pays in
    // ladles instead of gems.
    const struct {
        int waves, tier, gems;
    } tries[] = {{0, -1, 0}, {2, -1, 0}, {4, 0, 10}, {7, 1, 15}, {3, 1, 0}, {9, 2, 0}, {9, 2, 0}};
    const int ladles = Items(0);
    for (const auto& [waves, tier, gems] : tries) {
        const int before = Gems();
        TrialMissions::Begin(0);
        TrialMissions::Pay(waves);
        EXPECT_EQ(ReadWriteDataDailyTrial::Instance().GetDoneMissionTier(0), tier) << waves;
        EXPECT_EQ(Gems() - before, gems) << waves;
    }
    // Both tries with 9 waves are behind us, and just the first has brought a ladle.
    EXPECT_EQ(Items(0), ladles + 1);
}

TEST_F(Days, WhoWasLentForATrialMayStay) {
    // Day 2 comes twice on purpose: the hero is bought the first time and no longer offered the
    // second. The days must not go down, because the index can only be raised to them.
    const struct {
        int day;
        bool isOffered;
        std::vector<int> towers;  // of this day, though others have been played in this run
    } trials[] = {{0, false, {0, 1}},
                  {2, true, {0, 3}},
                  {2, false, {0, 3}},  // she is there already
                  {6, false, {0, 1, 2, 3}}};
    TakePresents();
    for (const auto& [day, isOffered, towers] : trials) {
        SCOPED_TRACE("day " + std::to_string(day) + (isOffered ? ", offered" : ""));
        auto& saved = ReadWriteDataDailyTrial::Instance();
        while (saved.GetCurrentDayIndex() < day) saved.IncreaseDay();
        // The first hero on the day's list is the one the offer is about.
        const int hero = DailyTrialParameter::Instance().getListInputHeroesID(day).front();
        const bool wasOwned = ReadWriteDataHero::Instance().IsHeroOwned(hero);
        ModeManager::Instance().gameMode = GameMode::DailyTrialMode;
        Open(GameApplication::GameplaySceneName);
        // Starts with all five towers and strikes out those whose highest level is below 0, which
        // means that they may not be built.
        std::vector<int> allowed{0, 1, 2, 3, 4};
        std::erase_if(allowed,
                      [](int tower) { return BattleMode::Current().HighestTowerLevelNow(tower) < 0; });
        EXPECT_EQ(allowed, towers);
        // Ends the battle by losing it, which leads to the screen with the ways to go on.
        GameplayManager::Instance().gameLogicController->DecreaseHealth(100);
        Wait(2);
        EXPECT_EQ(IsSeen("Ways/WatchOffer"), isOffered);
        TapOn(Find(isOffered ? "Ways/WatchOffer" : "Ways/GoOn"));
        // A known sum that is enough for the purchase: fewer than 1000 gems afterwards mean that
        // something was bought.
        ReadWriteDataPlayerCurrency::Instance().Save(1000);
        Wait(0.5f);
        if (isOffered) Visit::Tap(868, 660);
        Wait(4);
        EXPECT_EQ(ReadWriteDataHero::Instance().IsHeroOwned(hero), wasOwned || isOffered);
        EXPECT_EQ(Gems() < 1000, isOffered);
        // The greeting keeps the player in the battle scene until it is closed; without an offer
        // the way leads straight back to the map.
        if (isOffered) {
            EXPECT_EQ(Scenes::Active(), GameApplication::GameplaySceneName) << "she is greeted first";
            LifetimeCanvas::Instance().rewardPopupController->CloseWithScaleAnimation();
            Wait(4);
        }
        EXPECT_EQ(Scenes::Active(), GameApplication::WorldMapSceneName);
        // The mode has to be reset on the way out, or the next battle on the map would be treated
        // as a trial.
        EXPECT_EQ(ModeManager::Instance().gameMode, GameMode::CampaignMode);
    }
}

// The level chosen by the player counts in the campaign alone. The other two modes are Normal
// whatever was chosen, and the choice itself is kept.
TEST_F(Days, TrialsAndCupsHaveTheirOwnDifficulty) {
    for (const BattleLevel chosen : {BattleLevel::Easy, BattleLevel::Hard}) {
        MiddleDelivery::Instance().BattleLevel = chosen;
        ModeManager::Instance().gameMode = GameMode::CampaignMode;
        EXPECT_EQ(MiddleDelivery::Instance().LevelNow(), chosen);
        for (const GameMode mode : {GameMode::TournamentMode, GameMode::DailyTrialMode}) {
            ModeManager::Instance().gameMode = mode;
            EXPECT_EQ(MiddleDelivery::Instance().LevelNow(), BattleLevel::Normal);
        }
    }
}

// --- gift codes ---------------------------------------------------------------------------------------------------

TEST_F(Days, AGiftCodeWorksOnceHoweverItIsTyped) {
    Come();
    GiftCodeManager& manager = *SceneObject::FindFirst<GiftCodeManager>();
    int gems = Gems();
    // Returns what this code alone has brought, by moving the remembered sum along after each
    // call.
    const auto brings = [&](const std::string& code) {
        manager.SubmitGiftCode(code, "me");
        const int more = Gems() - gems;
        gems += more;
        return more;
    };
    EXPECT_EQ(brings("mampf7"), 15);
    // Capitals, spaces and hyphens make no difference, so this is the same code as above and is
    // refused.
    EXPECT_EQ(brings("MAMPF-7"), 0) << "used";
    EXPECT_EQ(brings("bbrr brrrr"), 20);
    EXPECT_EQ(brings("-"), 0);
    // A quote, a brace and a byte that is not valid UTF-8 must be handled like any wrong code and
    // not upset the request they are put into.
    EXPECT_EQ(brings("\"}\xff"), 0);
    // Use is remembered for each user, so the same code works for another name.
    manager.SubmitGiftCode("mampf 7", "somebody else");
    EXPECT_EQ(Gems(), gems + 15);
}

TEST_F(Days, EveryGiftCodeAlsoBringsSomethingToWhoeverHasAllHeroes) {
    Come();
    // Twelve heroes, all owned: a code that would bring one of them has to give gems instead.
    for (int hero = 0; hero < 12; ++hero) ReadWriteDataHero::Instance().UnlockHero(hero);
    for (const GiftCodeRow& row : SceneObject::FindFirst<GiftCodeTable>()->codes) {
        const int gems = Gems();
        SceneObject::FindFirst<GiftCodeManager>()->SubmitGiftCode(row.giftcode, "me");
        EXPECT_GT(Gems(), gems) << row.giftcode;
    }
}

// What it brought has gone with the progress.
TEST_F(Days, AGiftCodeWorksAgainAfterGoingBackToACopyFromBefore) {
    Come();
    const auto brings = [] {
        const int gems = Gems();
        SceneObject::FindFirst<GiftCodeManager>()->SubmitGiftCode("NO-MOODS-AT-SUPPER",
                                                                  StaticMethod::GetDeviceUniqueID());
        // Holds after each attempt, also after the refused one, because the copy restored before
        // it already contains the hero.
        EXPECT_TRUE(ReadWriteDataHero::Instance().IsHeroOwned(6));
        return Gems() - gems;
    };
    const Data before = Backup::ToNodes(Backup::Collect());
    EXPECT_EQ(brings(), 40);
    const Data after = Backup::ToNodes(Backup::Collect());
    // Going back takes away the hero and the note that the code was used, so it pays its 40 gems
    // again. Going forward to the later copy brings the note back, and nothing is paid.
    Backup::Restore(before, true);
    EXPECT_FALSE(ReadWriteDataHero::Instance().IsHeroOwned(6));
    EXPECT_EQ(brings(), 40);
    Backup::Restore(after, true);
    EXPECT_EQ(brings(), 0);
}

// So do the gems that were paid for it.
TEST_F(Days, AnEntryToTheCupGoesBackWithTheCopy) {
    Come();
    const Data before = Backup::ToNodes(Backup::Collect());
    // The flag has to be part of the copy in both directions: restoring must clear it as well as
    // set it.
    GameTools::SetTourEntryPaid(true);
    const Data after = Backup::ToNodes(Backup::Collect());
    Backup::Restore(before, true);
    EXPECT_FALSE(GameTools::HasPaidTourEntry());
    Backup::Restore(after, true);
    EXPECT_TRUE(GameTools::HasPaidTourEntry());
}

TEST_F(Days, WhoeverMisspellsAGiftCodeGoesOnTyping) {
    Come();
    Visit::Tap(1180, 54);  // settings
    TapOn(Find("Languages/GiftCode"));
    const auto& dialog = ScenePopups::Of<GiftCodePopupController>();
    const int gems = Gems();
    // Typing adds to what is already in the field, as the second call below relies on.
    const auto send = [](const std::string& typed) {
        hand::Type(typed);
        Wait(0.1f);
        Tap<GiftCodePopupController>("Content/Open");
    };
    send("mampf8");
    EXPECT_EQ(ShownMessage(), ScreenTexts::Shown(Message::CodeBringsNothing));
    // Closes the message only; the dialog behind it has to stay open with its text.
    Back();
    EXPECT_TRUE(dialog.isOpen);
    // A backspace and a 7 turn the "mampf8" that is still there into "mampf7".
    send("\b7");
    EXPECT_EQ(Gems(), gems + 15);
    EXPECT_FALSE(dialog.isOpen);
}

TEST_F(Days, AnAnswerThatMakesNoSenseGivesNothing) {
    Come();
    auto& handler = *SceneObject::FindFirst<GiftCodeHandler>();
    const int gems = Gems();
    // From empty and broken texts to a missing, a negative and an unreadable number of gems and
    // heroes that do not exist. In the last one the 5 gems would be fine, but the wrong hero
    // spoils the whole gift.
    for (const char* bonus : {"", "{", "[]", R"({"type":"GEMS"})", R"({"type":"GEMS","gems":"-5"})",
                              R"({"type":"GEMS","gems":"x"})", R"({"type":"HERO","heroid":"77"})",
                              R"({"type":"HERONGEM","heroid":"-1","gems":"5"})"}) {
        handler.GiftCodeManager_onGiftCodeSubmited({bonus, "", 1});
        EXPECT_EQ(TakeMessage(), ScreenTexts::Shown(Message::CodeBringsNothing)) << bonus;
    }
    EXPECT_EQ(Gems(), gems);
    // Without a number it is hero 0 that is given; asking again yields a message of its own
    // instead of a second gift.
    handler.GiftCodeManager_onGiftCodeSubmited({R"({"type":"HERO"})", "", 1});
    EXPECT_TRUE(ReadWriteDataHero::Instance().IsHeroOwned(0));
    handler.GiftCodeManager_onGiftCodeSubmited({R"({"type":"HERO"})", "", 1});
    EXPECT_EQ(TakeMessage(), ScreenTexts::Shown(Message::HeroIsThere));
}

namespace {

// A service that never answers by itself. It keeps the callback, and the test calls it when the
// time has come.
class SlowGifts : public GiftCodeService {
public:
    // Static, because the component goes with the map scene while the answer is still to come.
    static inline std::function<void(std::string)> answer;

    void Post(const std::string&, std::function<void(std::string)> callback) override {
        answer = std::move(callback);
    }
};
COMPONENT(SlowGifts) {}

}  // namespace

TEST_F(Days, AGiftThatComesWhenTheMapWasLeftWaitsForTheNextVisit) {
    Come();
    GiftCodeManager& manager = *SceneObject::FindFirst<GiftCodeManager>();
    // Has to be exchanged before the code is submitted, since the request goes to whatever service
    // is set at that moment.
    manager.service = &manager.Ensure<SlowGifts>();
    const int gems = Gems();
    manager.SubmitGiftCode("mampf7", "me");
    Open(GameApplication::MainMenuSceneName);
    // The map and its manager are gone when this arrives, so the gift has to be kept elsewhere.
    // The bonus is itself JSON within a JSON text, hence the doubled escapes.
    SlowGifts::answer(R"({"bonus":"{\"type\":\"GEMS\",\"gems\":\"15\"}"})");
    // The first visit hands the 15 gems over, the second must not do it again.
    for (int visit = 0; visit < 2; ++visit) {
        Open(GameApplication::WorldMapSceneName);
        EXPECT_EQ(Gems(), gems + 15);
    }
}

TEST_F(Days, RemindersAreMadeAnewNotAdded) {
    Config::Instance().SetAllowPushNoti(true);
    const DateTime now = GameTools::GetNow();
    // Sets the free entry and the end of the season relative to now, opens a scene and collects
    // the delays of all reminders from the log, in the order in which they were made.
    const auto schedule = [&](int freeEntry, int seasonEnd,
                              std::string_view scene = GameApplication::MainMenuSceneName) {
        GameTools::WriteTimeStamp("NEXTFTKEY", now + TimeSpan::FromSeconds(freeEntry));
        GameTools::WriteTimeStamp("ENDSSTKEY", now + TimeSpan::FromSeconds(seasonEnd));
        // Only the reminders made by this opening are to be collected and counted.
        log.clear();
        Open(scene);
        std::string delays;
        for (const std::string& line : log)
            if (const size_t place = line.find("delay time: "); place != line.npos)
                delays += line.substr(place + 12) + " ";
        return delays;
    };
    // Two, three and five days are there in any case. An entry in 30 seconds is too near for a
    // reminder, one in 61 is not. A season that ended 600 seconds ago still gets one in 300, which
    // is 900 after its end; for one that ended 3600 seconds ago that moment has passed.
    EXPECT_EQ(schedule(30, -3600), "172800 259200 432000 ");
    EXPECT_EQ(schedule(61, -600, GameApplication::WorldMapSceneName), "172800 259200 432000 61 300 ");
    // The earlier reminders are cancelled once per opening, so the second set replaces the first.
    EXPECT_EQ(std::ranges::count(log, "Cancel all notifications!"), 1);
}
