/*
 * Plays the tournament, which the screen calls the cup, from the world map: taps open it, enter a
 * battle and collect prizes, and the tests read texts, gems and the shared state in GameTools.
 * OpenCup waits until the popup has its data, and Hold sends a result without a battle. Tests that
 * need bad answers call OpenScriptedCloud first and set the answers before the popup asks for
 * them. Seasons end by the clock, so the tests move it with DateTime::SetNow. Opening the world
 * map again makes the next visit ask the cloud anew.
 */
#include "app/CommonData.h"
#include "app/Config.h"
#include "app/LifetimeCanvas.h"
#include "app/Localization.h"
#include "app/ScenePopups.h"
#include "app/ScreenTexts.h"
#include "battle/BattleMode.h"
#include "battle/GameData.h"
#include "battle/GameLogicController.h"
#include "battle/GameplayManager.h"
#include "battle/SettingPopup.h"
#include "battle/UIRootController.h"
#include "data/Waves.h"
#include "modes/TournamentResultPopup.h"
#include "runtime/base/Format.h"
#include "runtime/resources/Resources.h"
#include "runtime/scene/Template.h"
#include "save/Calendar.h"
#include "save/Currencies.h"
#include "save/Heroes.h"
#include "save/UserProfile.h"
#include "screens/cup/StartGame.h"
#include "screens/cup/TournamentPopup.h"
#include "screens/errands/EventQuestSystem.h"
#include "screens/Visit.h"
#include "screens/WorldMap.h"
#include "services/LocalCloud.h"
#include "services/ScriptedCloud.h"
#include "services/TournamentResult.h"
#include "services/VillageCup.h"

using namespace varnholt;
using GameTools::GetLocalization;

namespace {

class CupScreen : public Visit {
protected:
    // The progress is written before the map opens, so that the scene finds it. The id 77 must
    // match the scripted answers below, which keep the player under Tournament/Users/77 and under
    // "77" in his group.
    CupScreen() {
        for (int map = 0; map < 3; ++map) ReadWriteDataMap::Instance().IncreaseMapIdUnlock(map);
        ReadWriteDataUserProfile::Instance().SetUserID("77");
        Open(GameApplication::WorldMapSceneName);
    }
    static IPlatformSpecificServices& Services() { return PlatformSpecificServicesProvider::Services(); }
    static TournamentPopupController& Cup() {
        return WorldMap::UIRootController::tournamentPopupController();
    }
    static NotifyPopupController& Message() { return *LifetimeCanvas::Instance().notifyPopupController; }
    static int Gems() { return ReadWriteDataPlayerCurrency::Instance().GetCurrentGem(); }

    static void TapCup() { Tap(1172, 650); }
    // One spot serves for several buttons: entering, starting the battle, leaving the result and
    // taking a prize. What a tap does depends on what is open, so the order of the taps matters.
    static void TapMain() {
        Wait(0.6f);  // its price has just come
        Tap(640, 660);
    }
    // The popup is open before its data has come. Until then prepareObject covers it, and being
    // open alone is not enough.
    static bool IsReady() { return Cup().isOpen && !Cup().prepareObject->IsActive(); }
    // Its tables take a moment of game time.
    static bool OpenCup() {
        TapCup();
        // A message ends the waiting too, so a refusal is reported at once and not after the whole
        // patience of Await. The result is true only if the cup itself is ready.
        return Await([] { return IsReady() || Message().isOpen; }) && IsReady();
    }
    static void Hold(int seconds) {
        // Results are kept in milliseconds: 400 seconds become a score of 400'000. The heroes are
        // 2 and 0.
        TournamentResult::Keep(seconds * 1000, {2, 0});
        // This waits for the end of the sending, not for its success. The state may be Failed
        // afterwards, and tests that care look at it themselves.
        EXPECT_TRUE(Await([] { return TournamentResult::GetState() != TournamentResult::State::OnItsWay; }));
    }

    // The same village behind a cloud that can be made to answer badly.
    ScriptedCloud& OpenScriptedCloud() const {
        const std::string tree = "Parameters/Cloud/tree.json";
        // The lambda below shares the village and keeps it alive for as long as the cloud holds
        // that function.
        const auto village = std::make_shared<VillageCup>();
        village->SetNow(GameTools::ToUnixTime(DateTime::DeviceNow()));
        ScriptedCloud& cloud = ScriptedCloud::Open();
        // Paths without a scripted answer go to this cloud, which starts from the game's own tree.
        // So a test needs to script only the one answer that it is about.
        cloud.otherwise = std::make_shared<LocalCloud>(
            File("/scripted.json"), Data::Parse(Resources::Text(tree), tree),
            [village](Data& all, const std::string&) { return village->KeepUp(all); });
        return cloud;
    }
};

// Knows some people.
class SociableProfile : public UserProfileEditor {
public:
    // Stays empty unless a test fills it. Then the player is signed in but has no friends to be
    // ranked with.
    std::vector<std::string> friends;

    bool HasFriends() const override { return true; }
    bool IsLoggedIn_Facebook() const override { return true; }
    std::string GetUidOfUser() const override { return "me"; }
    void GetUidsOfUserFriends(const std::function<void(const std::vector<std::string>&)>& callback) override {
        // Calls back before it returns, so the friends are known within the same call.
        callback(friends);
    }
};
COMPONENT(SociableProfile, UserProfileEditor) {}

}  // namespace

// From the first entry to the prize, and on into the next season: by taps alone.
TEST_F(CupScreen, ASeasonIsEnteredFoughtRankedAndPaid) {
    DateTime::SetNow(DateTime(2026, 12, 31, 12));
    TakePresents();
    ASSERT_TRUE(OpenCup());
    EXPECT_GT(GameTools::tourplayers.size(), 20u) << "the village has begun already";
    EXPECT_FALSE(Cup().curPrizeBlock->object().IsActive()) << "nothing is won yet";
    EXPECT_TRUE(ReadWriteDataTutorial::Instance().GetTutorialStatus("TutorialToTournament"))
        << "no lesson later";
    EXPECT_EQ(Cup().entry->nextFree->text, "") << "there is no need to wait";
    const int season = GameTools::tourSeasonInfo->seasonNumber, gems = Gems();
    for (int battle = 0; battle < 2; ++battle) {
        const int price = battle == 0 ? 0 : 10;
        EXPECT_EQ(Cup().entry->price->text, price == 0 ? "Free" : "10");
        // The price is laid on top of what was there. Once the entry is paid the player is back at
        // the same sum, which the check after the loop relies on.
        ReadWriteDataPlayerCurrency::Instance().Save(gems + price);
        TapMain();
        // He is chosen for the first battle only. The second has to find him in the saved line-up,
        // whose two free places hold -1.
        if (battle == 0) Tap(461, 300);  // the hero; he is remembered
        TapMain();
        ASSERT_TRUE(Await([] { return Scenes::Active() == GameApplication::GameplaySceneName; }));
        ASSERT_TRUE(Await([] { return GameData::Instance().TotalWave > 0; }));
        EXPECT_EQ(ReadWriteDataHeroPrepare::Instance().GetListHeroIDSaved(), (std::vector{2, -1, -1}));
        // The battles last 400 and then 300 seconds. The second is worse and must not replace the
        // first, so both rounds expect 400.
        GameData::Instance().tournamentBattleTime = 400 - 100 * float(battle);
        GameplayManager::Instance().gameLogicController->DecreaseHealth(100);
        const auto& result = ScenePopups::Of<TournamentResultPopupController>();
        EXPECT_TRUE(result.isOpen);
        ASSERT_TRUE(Await([&] { return result.leaderboard->object().IsActive(); }));
        Wait(1.5f);
        EXPECT_GT(GameTools::tourplayers.size(), 20u);
        const TourPlayerInfo& own =
            GameTools::tourplayers.at(size_t(GameTools::GetYourIndex(GameTools::tourplayers)));
        EXPECT_TRUE(own.isYou);
        EXPECT_EQ(int(own.time.ticks / TimeSpan::kSecond), 400) << "the best counts";
        TapMain();
        ASSERT_TRUE(Await([] { return Scenes::Active() == GameApplication::WorldMapSceneName; }));
        Wait(2);
        ASSERT_TRUE(OpenCup());
        EXPECT_EQ(GameTools::tourUserSelfInfo->score, 400'000);
        EXPECT_TRUE(Cup().curPrizeBlock->object().IsActive());
        EXPECT_EQ(Cup().curPrizeBlock->rangeOfRankText->text, "Place 2-3");
        EXPECT_EQ(Cup().nextPrizeBlock->rangeOfRankText->text, "Place 1") << "to look forward to";
        EXPECT_EQ(Cup().leagueTitleText->text, GetLocalization("LEAGUE_0"));
        // 400 seconds are written as 6:40.000. The highlight must lie on the rows with that time
        // and on no others, which fails as well if a stranger's row is lit.
        for (const auto* row : Cup().leaderboard->GetComponentsInChildren<TourRankEntryManager>())
            EXPECT_EQ(row->highlightBg->IsActive(), row->timeText->text == "6:40.000");
    }
    EXPECT_EQ(Gems(), gems);

    // It closes while the cup is being looked at.
    DateTime::SetNow(GameTools::tourSeasonInfo->seasonEndDate + TimeSpan::FromSeconds(60));
    // Nothing is tapped meanwhile. The open popup has to find out by itself that the season is
    // over, and then fetch the new one together with the prize.
    Wait(51);
    ASSERT_TRUE(Await([] { return IsReady() && Cup().tourReceiveRewardPopup->GetBtnObj->IsActive(); }));
    EXPECT_EQ(GameTools::tourSeasonInfo->seasonNumber, season + 1);
    Wait(0.5f);
    TapMain();
    EXPECT_GT(Gems(), gems);
    LifetimeCanvas::Instance().rewardPopupController->CloseWithScaleAnimation();
    Wait(0.5f);
    // In the new season the player has no group before his first result, so he stands alone in the
    // list.
    EXPECT_EQ(GameTools::tourplayers.size(), 1u) << "all begin anew";
    EXPECT_EQ(Cup().entry->price->text, "Free");

    // The game's own memory of the payment is wiped. If the prize stays away now, it is because of
    // what the cloud has recorded.
    TourReceiveRewardPopup::ForgetPaid(TournamentRewardType::SeasonReward);
    TakePresents();
    auto& breakfast = ReadWriteDataDailyReward::Instance();
    breakfast.SetReceiveRewardStatus(breakfast.GetCurrentDay());
    Visit::Open(GameApplication::WorldMapSceneName);
    ASSERT_TRUE(OpenCup());
    EXPECT_FALSE(Cup().tourReceiveRewardPopup->isOpen) << "the cloud knows, too, who has been paid";

    // The first result leads into a group of others.
    TapMain();
    TapMain();
    ASSERT_TRUE(Await([] { return Scenes::Active() == GameApplication::GameplaySceneName; }));
    ASSERT_TRUE(Await([] { return GameData::Instance().TotalWave > 0; }));
    DateTime::SetNow(DateTime::Now() + TimeSpan::FromSeconds(86400));
    GameData::Instance().tournamentBattleTime = 100;
    GameplayManager::Instance().gameLogicController->DecreaseHealth(100);
    const auto& result = ScenePopups::Of<TournamentResultPopupController>();
    // The list can come only after the result has been sent and a group found, so a waiting sign
    // stands in its place first. The one lonely row has then become more than twenty.
    EXPECT_TRUE(result.waiting->IsActive());
    EXPECT_TRUE(Await([&] { return result.leaderboard->object().IsActive(); }));
    EXPECT_GT(GameTools::tourplayers.size(), 20u);
}

// The entry holds for the next one.
TEST_F(CupScreen, ALineUpForACupThatIsOverCloses) {
    ASSERT_TRUE(OpenCup());
    // A reference, because the same popup is asked again after it has closed and reopened.
    const auto& lineUp = *Cup().entry->lineUp;
    TapMain();
    ASSERT_TRUE(lineUp.isOpen);
    const std::string before = lineUp.cupName->text;
    // The season ends while the line-up is open. It must close and the new season must load before
    // the next tap, or the player would enter a cup that no longer takes results.
    DateTime::SetNow(GameTools::tourSeasonInfo->seasonEndDate + TimeSpan::FromSeconds(60));
    Wait(0.1f);
    EXPECT_FALSE(lineUp.isOpen);
    ASSERT_TRUE(Await(&IsReady));
    TapMain();
    ASSERT_TRUE(lineUp.isOpen);
    EXPECT_NE(lineUp.cupName->text, before);
}

TEST_F(CupScreen, ThePrizesOfAllLeaguesCanBeLookedUp) {
    ASSERT_TRUE(OpenCup());
    Tap(153, 496);
    const auto leagues = Cup().tourAllPrizePopup->GetComponentsInChildren<TourAllPrizeLeagueEntry>();
    ASSERT_EQ(int(leagues.size()), GameTools::GetNumberOfLeagues());
    // A new player is in the lowest league, so only the first entry may be marked as his own.
    for (const auto* league : leagues) EXPECT_EQ(league->own->IsActive(), league == leagues[0]);
    EXPECT_EQ(leagues[1]->leagueTitleText->text, GetLocalization("LEAGUE_1"));
    // The places are joined in the order shown, from the widest range up to the winner, so one
    // comparison checks order, ranges and amounts.
    std::string prizes;
    for (const auto& place : leagues[1]->prizeBlocks)
        prizes += place->rangeOfRankText->text + ": " + place->rewardEntries[0]->itemQuantity->text + ", ";
    EXPECT_EQ(prizes, "Place 26-50: 15, Place 11-25: 25, Place 4-10: 40, Place 2-3: 65, Place 1: 100, ");
}

TEST_F(CupScreen, WhoeverOnlyEntersIsToldThatHisErrandIsDone) {
    constexpr int kEnterTheCup = 13;
    // This replaces the whole list, so the dot can come from no other errand. The end lies an hour
    // ahead, as the errand has to be running still.
    EventQuestSystem::Instance().runningEventList = {
        {.configData = *CommonData::Instance().eventIdToEventData.at(kEnterTheCup),
         .endTime = GameTools::GetNow() + TimeSpan::FromSeconds(3600)}};
    ASSERT_TRUE(OpenCup());
    EXPECT_FALSE(IsSeen("Challenges/Errands/Dot"));
    // The first tap only enters and opens the line-up. No battle is needed for the errand.
    TapMain();
    EXPECT_TRUE(IsSeen("Challenges/Errands/Dot"));
}

TEST_F(CupScreen, TheRulesSpeakTheLanguageOfTheGame) {
    ASSERT_TRUE(OpenCup());
    auto& rules = *Cup().GetComponentInChildren<TourRulePopupController>(true);
    for (const std::string_view language : {Config::LANGUAGE_KEY_ENGLISH, Config::LANGUAGE_KEY_KOREAN}) {
        Config::Instance().SetLanguageID(language);
        rules.OpenWithScaleAnimation();
        // The expected text is built after the language has changed, so the popup must fill its
        // texts each time it opens and may not keep those of the last language.
        EXPECT_EQ(rules.friendRuleText->text,
                  Format(GetLocalization("RULE_CONTENT_2"), GameTools::GetGemsForFriends()));
    }
}

TEST_F(CupScreen, WhoeverTakesANameBeforeHisFirstBattleIsCalledByIt) {
    ASSERT_TRUE(OpenCup());
    Back();
    // The cup has been seen without a name by now. The second visit must take up the new one,
    // though no result has been sent yet.
    ReadWriteDataUserProfile::Instance().SetUserName("Ottilie");
    ASSERT_TRUE(OpenCup());
    EXPECT_EQ(GameTools::tourplayers.at(size_t(GameTools::GetYourIndex(GameTools::tourplayers))).name,
              "Ottilie");
    // The result carries the name into the cloud. After the map has been opened again it is read
    // back from there.
    Hold(100);
    Open(GameApplication::WorldMapSceneName);
    ASSERT_TRUE(OpenCup());
    EXPECT_EQ(GameTools::tourUserSelfInfo->name, "Ottilie");
}

TEST_F(CupScreen, WhoeverHasNoNameIsCalledSoInHisLanguage) {
    ASSERT_TRUE(OpenCup());
    for (const std::string_view language : {Config::LANGUAGE_KEY_KOREAN, Config::LANGUAGE_KEY_ENGLISH}) {
        Config::Instance().SetLanguageID(language);
        // The texts are set when the popup is filled, so it is filled again after each change of
        // language.
        Cup().Init();
        // Names of highlighted rows are collected in a list, so the comparison with a single entry
        // also shows that exactly one row is lit.
        std::vector<std::string> own;
        for (const auto* row : Cup().leaderboard->GetComponentsInChildren<TourRankEntryManager>())
            if (row->highlightBg->IsActive()) own.push_back(row->userNameText->text);
        EXPECT_EQ(own, std::vector{GetLocalization("NAMELESS_HERO")}) << language;
    }
}

TEST_F(CupScreen, FriendsAreRankedAndWinTogether) {
    ScriptedCloud& cloud = OpenScriptedCloud();
    auto& services =
        dynamic_cast<PlatformSpecificServicesEditor&>(PlatformSpecificServicesProvider::Services());
    // Kept to be put back at the end, since the services are shared with the tests that follow.
    const Ref<UserProfileEditor> own = services.userProfileEditor;
    auto& profile = services.object().AddComponent<SociableProfile>();
    services.userProfileEditor = profile;
    // Four friends play. The lookup of the fifth fails, and the rest are no usable ids; the list
    // has to come out without them and without waiting for them.
    profile.friends = {"a", "b", "c", "d", "away", "x/../../Seasoninfo", ""};
    // The season is number 3. With 99 in recSeasonReward the season's prize counts as taken long
    // ago, while -1 in recFriendReward leaves the friends' prize open, so only that one can
    // appear.
    ScriptedCloud::Answers answers = {
        {"Tournament/Users/77",
         CloudAnswer{false, R"({"name": "Me", "curgroupid": -1, "score": 3000, "lastscore": 3000,
                              "recSeasonReward": 99, "recFriendReward": -1})"}},
        {"Tournament/Seasoninfo",
         CloudAnswer{false, R"({"number": 3, "startTime": 0, "endTime": 9000000000000})"}},
        {"Tournament/FBToUid/away", CloudAnswer{true, ""}}};
    int score = 0;
    for (const std::string id : {"a", "b", "c", "d"}) {
        answers["Tournament/FBToUid/" + id] = CloudAnswer{false, "\"uid" + id + "\""};
        // std::exchange hands out the old score and raises it for the next friend: a gets 0, b
        // 2000, c 4000 and d 6000. The player's own 3000 falls between b and c. All four have a
        // last score of 5, so together with him five played the last season.
        answers["Tournament/Users/uid" + id] =
            CloudAnswer{false, R"({"name": ")" + id + R"(", "lastscore": 5, "score": )" +
                                   std::to_string(std::exchange(score, score + 2000)) + "}"};
    }
    cloud.SetAnswers(answers);
    const auto isListThere = [] { return Cup().leaderboard->object().IsActive(); };
    ASSERT_TRUE(OpenCup());
    EXPECT_TRUE(Cup().friendRewardNotify->IsActive());
    Cup().OnFriendTabClicked();
    EXPECT_FALSE(isListThere());
    Back();
    // One second of game time passes, with real pauses in between, because the answers come in
    // real time.
    for (int frame = 0; frame < 100; ++frame) {  // time enough for all answers
        App::Frame(0.01f);
        usleep(2000);
    }
    EXPECT_FALSE(Cup().tourReceiveRewardPopup->isOpen) << "nobody looks";
    ASSERT_TRUE(OpenCup());
    Cup().OnFriendTabClicked();
    ASSERT_TRUE(Await(isListThere));
    const auto order = [] {
        std::string names;
        for (const auto* row : Cup().leaderboard->GetComponentsInChildren<TourRankEntryManager>())
            names += row->userNameText->text + " ";
        return names;
    };
    EXPECT_EQ(order(), "d c Me b ") << "a has not played yet";
    EXPECT_TRUE(Cup().freeChairs->IsActive());

    TourReceiveRewardPopup& prize = *Cup().tourReceiveRewardPopup;
    ASSERT_TRUE(prize.isOpen) << "five have played the last season";
    const int gems = Gems();
    Wait(0.7f);
    TapMain();
    EXPECT_EQ(Gems(), gems + GameTools::GetGemsForFriends());
    LifetimeCanvas::Instance().rewardPopupController->CloseWithScaleAnimation();
    // Coming back to the tab asks for the prize again, and this time it must not open.
    Cup().OnFriendTabClicked();
    EXPECT_FALSE(prize.isOpen) << "once";

    // No answer at all, unlike the error for "away" above: an error settles the question at once,
    // while silence has to be waited out.
    answers["Tournament/FBToUid/d"] = std::nullopt;
    cloud.SetAnswers(answers);
    Visit::Open(GameApplication::WorldMapSceneName);
    ASSERT_TRUE(OpenCup());
    Cup().OnFriendTabClicked();
    // The patience lasts about twenty seconds: after 19 the list is still held back, after 21 it
    // is shown without the missing friend.
    Wait(19);
    EXPECT_FALSE(isListThere()) << "one of them hasn't answered";
    Wait(2);
    EXPECT_TRUE(isListThere()) << "nobody is waited for for ever";
    ASSERT_TRUE(Await([&] { return cloud.CountLate() > 0; }));
    // The answer comes when the list is already on the screen. It must still be taken in, and d
    // moves to the top.
    cloud.AnswerLate({false, "\"uidd\""});
    EXPECT_TRUE(Await([&] { return order() == "d c Me b "; })) << order();
    services.userProfileEditor = own;
}

// Somebody who comes most weeks, and plays better as time goes by.
TEST_F(CupScreen, ThreeYearsOfSeasonsArePaidOnceEach) {
    int played = 0, paid = 0, league = 0;
    bool isOwed = false;
    DateTime today = DateTime(2026, 12, 28, 12);
    for (int week = 0; week < 156; ++week, today = today + TimeSpan::FromSeconds(7 * 86400)) {
        DateTime::SetNow(today);
        // Weeks 5, 18, 31 and so on are left out. What is owed stays owed: the result of week 4 is
        // paid in week 6.
        if (week % 13 == 5) continue;  // on holiday
        ASSERT_TRUE(OpenCup()) << "week " << week << ": " << Message().notiText->text;
        TourReceiveRewardPopup& prize = *Cup().tourReceiveRewardPopup;
        // The prize has to open exactly when the last visit brought a result, neither without one
        // nor a second time.
        ASSERT_EQ(prize.isOpen, isOwed) << "week " << week;
        if (isOwed) {
            ASSERT_TRUE(Await([&] { return prize.GetBtnObj->IsActive(); }));
            const int before = Gems();
            Wait(0.5f);
            TapMain();
            EXPECT_GT(Gems(), before);
            const int after = Gems();
            // The message with the rewards lies over the button, so the second tap must not reach
            // it and pay again.
            TapMain();  // what lies there now is the message with the rewards
            EXPECT_EQ(Gems(), after);
            LifetimeCanvas::Instance().rewardPopupController->CloseWithScaleAnimation();
            Wait(0.3f);
            ++paid;
        }
        EXPECT_GE(GameTools::tourUserSelfInfo->curtier, league) << "nobody is sent down";
        league = GameTools::tourUserSelfInfo->curtier;
        EXPECT_EQ(ReadWriteDataUserProfile::Instance().GetLeagueValue(), league);
        // In weeks 3, 10, 17 and so on the player looks in without fighting, and the next visit
        // must then bring no prize.
        isOwed = week % 7 != 3;
        if (isOwed) {
            // The times grow from 400 seconds in week 0 to 1020 in week 155, so the player climbs
            // through the leagues.
            Hold(400 + 4 * week);
            ++played;
        }
        // Coming back in the same week must not offer the prize again.
        if (week % 10 == 0) {
            Back();
            ASSERT_TRUE(OpenCup());
            EXPECT_FALSE(prize.isOpen) << "it was taken in week " << week;
        }
        Back();
    }
    // The result of the last week has nobody to collect it, as no visit follows. isOwed counts as
    // 1 then, so one payment fewer than battles is right.
    EXPECT_EQ(paid, played - isOwed);
    EXPECT_GE(league, 3);
}

TEST_F(CupScreen, ABattleIsPaidFoughtAndListed) {
    ASSERT_TRUE(OpenCup());
    EXPECT_EQ(Cup().entry->price->text, "Free") << "the first one is free";
    const int gems = Gems();
    TapMain();
    EXPECT_EQ(Gems(), gems);
    ASSERT_TRUE(Cup().entry->lineUp->isOpen);
    Back();
    EXPECT_EQ(Cup().entry->price->text, "Free") << "the entry holds until its battle";
    TapMain();
    ASSERT_TRUE(Cup().entry->lineUp->isOpen);
    Tap(461, 300);
    // This is a reference into the loaded template, so the change reaches the battle scene that is
    // made from it next.
    std::vector<std::string>& waves = Template::Load("Scenes/Gameplay")
                                          .FindChild("Tables")
                                          ->GetComponent<ReadDataWave>()
                                          ->jsonDataTournamentMapString;
    const auto theirs = std::exchange(waves, {"https://nobody.invalid/"});
    TapMain();
    // Long enough for the loading to give up. The player must end on the map again, with his entry
    // unused.
    Wait(70);
    // Put back before the check below: a failed ASSERT leaves the test at once, and the template
    // would keep the wrong list.
    waves = theirs;
    ASSERT_EQ(Scenes::Active(), GameApplication::WorldMapSceneName) << "no waves have come";
    Back();
    ASSERT_TRUE(OpenCup());
    EXPECT_EQ(Cup().entry->price->text, "Free") << "and none was fought";
    TapMain();
    TapMain();
    Wait(3);
    EXPECT_EQ(Scenes::Active(), GameApplication::GameplaySceneName);
    EXPECT_EQ(Loading::Instance().showTextTips->nextMap, 3) << "the curtain spoke of the next place";
    EXPECT_EQ(BattleMode::Current().AboutLeaving(), GetLocalization("CUP_LEFT_EARLY"));
    // Some time must have been held, or leaving would have no result to send.
    GameData::Instance().tournamentBattleTime = 100;
    Tap(1180, 55);  // a short break
    Wait(1);
    Tap(342, 660);  // leave
    const auto& pause = Gameplay::UIRootController::Instance().settingPopupController();
    EXPECT_EQ(pause.confirmGroup->warning->text, BattleMode::Current().AboutLeaving());
    // The first tap on this spot only brings up the warning; the second, at the same place,
    // confirms it.
    Tap(342, 660);  // really
    EXPECT_FALSE(pause.isOpen);
    EXPECT_TRUE(ScenePopups::Of<TournamentResultPopupController>().isOpen) << "what was held counts";
    // Nothing means that no result is on its way or left waiting.
    EXPECT_TRUE(Await([] { return TournamentResult::GetState() == TournamentResult::State::Nothing; }));
    Open(GameApplication::WorldMapSceneName);
    ASSERT_TRUE(OpenCup());
    EXPECT_NE(Cup().entry->price->text, "Free");
    EXPECT_GT(GameTools::tourUserSelfInfo->score, 0);

    // The dot changes when the manager refreshes, so this asks for it first and doesn't depend on
    // when the next round is due.
    const auto calls = [] {
        WorldMapNotificationManager::Instance().RefreshAllNotifyStatus();
        return IsSeen("Challenges/Cup/Dot");
    };
    Back();
    EXPECT_FALSE(calls());
    // The result from before now belongs to a finished season, so the dot calls for its prize.
    // Opening the cup must put it out.
    DateTime::SetNow(GameTools::tourSeasonInfo->seasonEndDate + TimeSpan::FromSeconds(60));
    EXPECT_TRUE(calls()) << "there is a prize";
    ASSERT_TRUE(OpenCup());
    EXPECT_FALSE(calls());
}

TEST_F(CupScreen, WhatWasHeldCountsHoweverTheGameIsLeft) {
    ASSERT_TRUE(OpenCup());
    TapMain();
    Tap(461, 300);
    TapMain();
    ASSERT_TRUE(Await([] { return Scenes::Active() == GameApplication::GameplaySceneName; }));
    Component& rules = *GameplayManager::Instance().gameLogicController;
    const struct {
        const char* how;
        std::function<void()> leave;
    } ways[] = {{"for another window", [] { App::Focus(false); }},
                {"with a phone's home button", [] { App::Pause(true); }},
                {"for good", [&] { rules.OnAppQuit(); }}};
    int seconds = 100;
    for (const auto& [how, leave] : ways) {
        // Each way of leaving gets one second more: 101, 102, 103. A better score can only come
        // from this way of leaving, while equal times would hide one that does nothing.
        GameData::Instance().tournamentBattleTime = float(++seconds);
        leave();
        EXPECT_EQ(GameTools::tourUserSelfInfo->score, seconds * 1000) << how;
    }
    // The second way left the game paused, so this wakes it again.
    App::Pause(false);
}

TEST_F(CupScreen, WhateverTheCloudAnswersThePlayerReadsIt) {
    const std::string later = "\n" + GetLocalization("CUP_LATER");
    // none is a cloud that stays silent, error one that answers with a failure. Both end in the
    // same message.
    const std::optional<CloudAnswer> none, error = CloudAnswer{true, ""};
    const auto says = [](std::string json) { return std::optional(CloudAnswer{false, std::move(json)}); };
    // The closing brace is missing on purpose: each case adds its own fields and closes the
    // object.
    const std::string open = R"({"number": 3, "startTime": 0, "endTime": 9000000000000)";
    // Answers that cannot be read, or have the wrong type, lead to a numbered error: 105 for the
    // season, 110 for the player and 130 for the groups. A path that ends in a slash stands for
    // what lies below it, so Tournament/Users/ covers player 77. A league of 99 is still let in,
    // whereas a group of -7 ends like a missing answer.
    const struct {
        const char* path;
        std::optional<CloudAnswer> answer;
        std::string message;  // none: the cup opens all the same
    } kAnswers[] = {
        {"Tournament/Seasoninfo", none, GetLocalization("CUP_NO_ANSWER")},
        {"Tournament/Seasoninfo", error, GetLocalization("CUP_NO_ANSWER")},
        {"Tournament/Seasoninfo", says("{\"number\": \"three\"}"), GetLocalization("CUP_ERROR_105") + later},
        {"Tournament/Seasoninfo", says("<html>"), GetLocalization("CUP_ERROR_105") + later},
        {"Tournament/Seasoninfo", says("{\"number\": -2}"), GetLocalization("CUP_ERROR_105") + later},
        {"Tournament/Seasoninfo", says(""), ""},
        {"Tournament/Seasoninfo", says(open + R"(, "lockTournament": true, "lockReason": "Tea."})"),
         "Tea.\n" + GetLocalization("CUP_SOON")},
        {"Tournament/Seasoninfo", says(open + R"(, "minVersion": "99"})"),
         GetLocalization("CUP_NEWER_VERSION")},
        {"Tournament/Users/", none, GetLocalization("CUP_NO_ANSWER")},
        {"Tournament/Users/", says("[1, 2"), GetLocalization("CUP_ERROR_110") + later},
        {"Tournament/Users/", says(R"({"country": "pl"})"), ""},
        {"Tournament/Users/", says(R"({"name": "Me", "curtier": 99, "curgroupid": -1})"), ""},
        {"Tournament/Users/", says(R"({"name": "Me", "curgroupid": -7})"), GetLocalization("CUP_NO_ANSWER")},
        {"Tournament/Groupinfo", error, GetLocalization("CUP_NO_ANSWER")},
        {"Tournament/Groupinfo", says("7"), GetLocalization("CUP_ERROR_130") + later},
        {"Tournament/Groupinfo", says(""), ""},
    };
    ScriptedCloud& cloud = OpenScriptedCloud();
    for (const auto& [path, answer, message] : kAnswers) {
        const std::string what = std::string(path) + " " + (answer ? answer->json : "nothing");
        // The map is opened anew for each case, so that nothing loaded for the last one can hide a
        // bad answer.
        Visit::Open(GameApplication::WorldMapSceneName);
        cloud.SetAnswers({{path, answer}});
        TapCup();
        // Here the message comes only once the patience of about twenty seconds is used up. The
        // other cases have their answer and are done sooner.
        if (message == GetLocalization("CUP_NO_ANSWER"))
            Wait(21);
        else
            EXPECT_TRUE(Await([] { return IsReady() || Message().isOpen; })) << what;
        if (message.empty()) {
            EXPECT_TRUE(IsReady()) << what << ": " << Message().notiText->text;
            continue;
        }
        EXPECT_EQ(Message().notiText->text, message) << what;
        EXPECT_FALSE(Cup().isOpen) << what;
        // Requests still open are answered now, after the player has been told. Such a late answer
        // must not spoil the next visit, which the last line of the loop checks.
        cloud.AnswerLate({false, "{}"});
        cloud.SetAnswers({});
        Back();
        EXPECT_TRUE(OpenCup()) << "the next time all is well, after " << what;
    }
}

TEST_F(CupScreen, GroupsAndNamesOfOthersAreTexts) {
    ScriptedCloud& cloud = OpenScriptedCloud();
    // Eve has 9 points against 5, so hers is the first row. Her name must appear letter by letter,
    // without being taken as markup. The country has no flag, so the image stays hidden, and the
    // odd number of heroes must not keep the list from opening.
    cloud.SetAnswers(
        {{"Tournament/Users/", CloudAnswer{false, R"({"name": "Me", "curgroupid": 0, "score": 5})"}},
         {"Tournament/Curseasongroups/0", CloudAnswer{false, R"({
                         "x": {"name": "<color=red>Eve</color>", "score": 9, "country": "../../secret", "heroes": 999999999},
                         "77": {"name": "Me", "score": 5}})"}}});
    ASSERT_TRUE(OpenCup());
    const auto* row = Cup().leaderboard->GetComponentsInChildren<TourRankEntryManager>().at(0);
    EXPECT_EQ(row->userNameText->text, "<color=red>Eve</color>");
    EXPECT_FALSE(row->userNameText->style.markup);
    EXPECT_FALSE(row->flagImage->object().IsActive());
}

// Oneself at the next start, one's group in its list, and friends by the id that their network knows.
TEST_F(CupScreen, ABetterResultStandsWhereEverybodyLooksForIt) {
    ScriptedCloud& cloud = OpenScriptedCloud();
    auto& services =
        dynamic_cast<PlatformSpecificServicesEditor&>(PlatformSpecificServicesProvider::Services());
    const Ref<UserProfileEditor> own = services.userProfileEditor;
    // The player has to be signed in while the results are sent, because that is when the link
    // from his network id to his own id is written.
    services.userProfileEditor = services.object().AddComponent<SociableProfile>();
    ASSERT_TRUE(OpenCup());
    // The second result is better and has to replace the first in each of the places that are
    // looked at below.
    for (const int seconds : {200, 300}) Hold(seconds);
    services.userProfileEditor = own;
    // After this the score comes from the cloud and not from what the game still remembers.
    Visit::Open(GameApplication::WorldMapSceneName);
    ASSERT_TRUE(OpenCup());
    EXPECT_EQ(GameTools::tourUserSelfInfo->score, 300'000);
    const TourPlayerInfo& row =
        GameTools::tourplayers.at(size_t(GameTools::GetYourIndex(GameTools::tourplayers)));
    EXPECT_EQ(row.time, TimeSpan::FromSeconds(300));
    EXPECT_EQ(row.heroIds, (std::vector{2, 0}));
    std::string friendsFind;
    // The answer is compared right after the call, so this cloud has to answer before Read
    // returns. It is the raw JSON, hence the quotation marks around the id.
    cloud.Read("Tournament/FBToUid/me", [&](const CloudAnswer& answer) { friendsFind = answer.json; });
    EXPECT_EQ(friendsFind, "\"77\"");
}

TEST_F(CupScreen, AResultThatCannotBeSentWaits) {
    ScriptedCloud& cloud = OpenScriptedCloud();
    ASSERT_TRUE(OpenCup());
    // The group cannot be written, so the result has to stay with the game as Failed.
    cloud.SetAnswers({{"Tournament/Curseasongroups/", CloudAnswer{true, ""}}});
    Hold(300);
    EXPECT_EQ(TournamentResult::GetState(), TournamentResult::State::Failed);
    Visit::Open(GameApplication::WorldMapSceneName);
    cloud.SetAnswers({});
    // Opening the cup sends what has been waiting. Only then may the state go back to Nothing.
    ASSERT_TRUE(OpenCup());
    EXPECT_EQ(GameTools::tourUserSelfInfo->score, 300'000);
    EXPECT_EQ(TournamentResult::GetState(), TournamentResult::State::Nothing);
    // 200 seconds are worse than the 300 that have arrived, and must leave them as they are.
    Hold(200);
    Visit::Open(GameApplication::WorldMapSceneName);
    ASSERT_TRUE(OpenCup());
    EXPECT_EQ(GameTools::tourUserSelfInfo->score, 300'000) << "only the best counts";
}

TEST_F(CupScreen, ABetterResultBringsAlongWhatWaits) {
    ScriptedCloud& cloud = OpenScriptedCloud();
    ASSERT_TRUE(OpenCup());
    cloud.SetAnswers({{"Tournament/Curseasongroups/", CloudAnswer{true, ""}}});
    Hold(200);
    EXPECT_EQ(TournamentResult::GetState(), TournamentResult::State::Failed);
    cloud.SetAnswers({});
    // The better result goes out while the 200 seconds still wait. It must settle both, so that
    // nothing is left to send, and it must also find the group that the first attempt didn't get.
    Hold(300);
    EXPECT_EQ(TournamentResult::GetState(), TournamentResult::State::Nothing);
    Visit::Open(GameApplication::WorldMapSceneName);
    ASSERT_TRUE(OpenCup());
    EXPECT_EQ(GameTools::tourUserSelfInfo->score, 300'000);
    EXPECT_GE(GameTools::tourUserSelfInfo->curgroupid, 0);
}

TEST_F(CupScreen, AWorseResultTakesThePlaceOfNoneThatWaits) {
    ScriptedCloud& cloud = OpenScriptedCloud();
    ASSERT_TRUE(OpenCup());
    for (const int seconds : {300, 200}) {
        // The path goes one step further down than in the tests above: the entries of group 0
        // cannot be written, but the group itself still opens.
        cloud.SetAnswers({{"Tournament/Curseasongroups/0/", CloudAnswer{true, ""}}});  // it can be read
        Hold(seconds);
        EXPECT_EQ(TournamentResult::GetState(), TournamentResult::State::Failed);
        // The first round leaves the 300 seconds waiting, as the cloud still refuses when the cup
        // is opened again. In the second round it gives way after the 200 have failed too, and
        // what is sent then must be the 300.
        if (seconds == 200) cloud.SetAnswers({});
        Visit::Open(GameApplication::WorldMapSceneName);
        ASSERT_TRUE(OpenCup());
    }
    EXPECT_EQ(GameTools::tourUserSelfInfo->score, 300'000);
}

TEST_F(CupScreen, APrizeThatCannotBeReadWaits) {
    ScriptedCloud& cloud = OpenScriptedCloud();
    const auto says = [](const char* json) { return std::optional(CloudAnswer{false, json}); };
    // The list of the last group is missing, fails, breaks off in the middle, and is whole at
    // last. The cup itself opens in all four cases; just the prize depends on it.
    for (const auto& last : {std::optional<CloudAnswer>(), std::optional(CloudAnswer{true, ""}), says("[7"),
                             says(R"({"77": {"name": "Me", "score": 5}})")}) {
        // The player was in group 0 last season, and with -1 in recSeasonReward he has received
        // nothing yet, so a prize is due.
        cloud.SetAnswers(
            {{"Tournament/Seasoninfo", says(R"({"number": 3, "startTime": 0, "endTime": 9000000000000})")},
             {"Tournament/Users/77",
              says(R"({"name": "Me", "curgroupid": -1, "lastgroupid": 0, "recSeasonReward": -1})")},
             {"Tournament/Lastseasongroups/", last}});
        Visit::Open(GameApplication::WorldMapSceneName);
        ASSERT_TRUE(OpenCup());
        const TourReceiveRewardPopup& prize = *Cup().tourReceiveRewardPopup;
        const bool isReadable = last && last->json.starts_with("{");
        if (isReadable)
            EXPECT_TRUE(Await([&] { return prize.GetBtnObj->IsActive(); })) << "once it can";
        else
            Wait(21);
        EXPECT_EQ(prize.isOpen, isReadable);
        EXPECT_EQ(Message().isOpen, !isReadable);
        Message().Close();
    }
    // The last round has left the prize open, and it is taken here. The loop below must not show
    // it again unless the developer's switch is on.
    Cup().tourReceiveRewardPopup->OnGetRewardBtnClicked();
    for (const bool isDeveloper : {false, true}) {
        GameTools::isTestingSeasonReward = isDeveloper;
        // The scripted answers are still in place and still say that nothing was received, so the
        // game has to remember the payment by itself.
        Visit::Open(GameApplication::WorldMapSceneName);
        ASSERT_TRUE(OpenCup());
        Wait(1);
        EXPECT_EQ(Cup().tourReceiveRewardPopup->isOpen, isDeveloper) << "only he may have it again";
    }
}

TEST_F(CupScreen, GroupsFillUpOneAfterTheOther) {
    using Groups = std::vector<
        std::tuple<std::string, int, int>>;  // with how many play there, and how many with rare heroes
    // A group with 49 players still takes one more, one with 50 doesn't. Without any groups the
    // first is 0, or, when they are kept by league, the number of the league. Hero 7 counts as
    // rare: with him the player passes by group 0, where 30 of 37 have such heroes, and goes to
    // group 1. In league 2, group 2 is filled before 102, although 102 is emptier, and group 0
    // isn't considered.
    const struct {
        Groups groups;
        bool isByLeague;
        int league;
        std::vector<int> heroes;
        int picked;
    } kChoices[] = {
        {{}, false, 0, {1}, 0},
        {{}, true, 3, {1}, 3},
        {{{"0", 49, 0}, {"1", 30, 0}}, false, 0, {1, 2}, 0},
        {{{"0", 50, 0}, {"1", 30, 0}}, false, 0, {1, 2}, 1},
        {{{"0", 44, 0}, {"1", 50, 0}}, false, 0, {1, 2}, 2},
        {{{"0", 37, 30}, {"1", 37, 0}}, false, 0, {1, 7}, 1},
        {{{"0", 37, 0}, {"2", 43, 43}, {"102", 20, 0}}, true, 2, {2}, 2},
    };
    for (const auto& [groups, isByLeague, league, heroes, picked] : kChoices) {
        // The last field decides whether groups are kept by league; the rest of the season plays
        // no part in the choice.
        GameTools::tourSeasonInfo = {0, {}, {}, "0.0.0", isByLeague};
        GameTools::tourUserSelfInfo = TourUserSelfInfo();
        GameTools::tourUserSelfInfo->curtier = league;
        // The groups are shared state, so those of the row before have to go first.
        GameTools::allGroupInfos.Clear();
        for (const auto& [id, quantity, premium] : groups)
            GameTools::allGroupInfos[id] = {quantity, 0, premium};
        EXPECT_EQ(TournamentResult::PickNewGroup(heroes), picked) << testing::PrintToString(groups);
    }
}
