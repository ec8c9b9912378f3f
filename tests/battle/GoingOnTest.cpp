// Films in a battle: going on after the last lamp, and help from next door.
#include "app/ScenePopups.h"
#include "app/Tournament.h"
#include "battle/EndGameVideo.h"
#include "battle/Fixture.h"
#include "battle/FreeResources.h"
#include "battle/GameLogicController.h"
#include "battle/GameplayManager.h"
#include "battle/SettingPopup.h"
#include "modes/TournamentResultPopup.h"
#include "runtime/scene/Describe.h"
#include "runtime/ui/Control.h"
#include "save/Maps.h"

using namespace varnholt;

namespace {

class GoingOnTest : public BattleTest {
protected:
    // Takes three lamps from two, which leaves -1, so that a film worth five lamps ends at 4. The
    // tap half a second later must not count as an answer. On return 1.2 seconds have gone by
    // since the loss, and the waiting times in the tests below build on that.
    static void LoseAllLamps() {
        Battle().CurrentHealth = 2;
        GameplayManager::Instance().gameLogicController->DecreaseHealth(3);
        Pass(0.5f);
        hand::Tap(640, 572);  // meant for the battle: it comes too early for an answer
        Pass(0.7f);
    }
    static EndGameVideoController& Offer() {
        return Gameplay::UIRootController::Instance().endGameVideoController();
    }
    static bool IsLost() { return Battle().IsGameOver; }
    static int Defeats() { return ReadWriteDataMap::Instance().GetCurrentPlayCount_Defeat(1); }
};

const std::string kOffer = "Canvas/Popups/last_lamp(Clone)/Content/";

// Its films are broken off.
class BrokenFilms : public AdEditor {
public:
    bool IsOfferVideoAvailable() const override { return true; }
    // Calls back inside ShowOfferVideo itself, so the offer has to cope with an answer before the
    // call has returned.
    void ShowOfferVideo(OfferVideoCallback callback) override { callback(false); }
};
COMPONENT(BrokenFilms, AdEditor) {}

// They last until the test ends them.
class LongFilms : public AdEditor {
public:
    static inline OfferVideoCallback end;
    bool IsOfferVideoAvailable() const override { return true; }
    void ShowOfferVideo(OfferVideoCallback callback) override { end = std::move(callback); }
};
COMPONENT(LongFilms, AdEditor) {}

}  // namespace

TEST_F(GoingOnTest, AFilmLightsAFewLampsOnce) {
    WaitForAFilm();
    Begin(1);
    LoseAllLamps();
    EXPECT_TRUE(Offer().isOpen);
    EXPECT_FALSE(IsLost());
    EXPECT_EQ(TextOf("Lives"), "-1") << "so that the lamps for a film add up";
    EXPECT_FLOAT_EQ(Clock::Scale(), 0.001f);
    hand::Back();
    Pass(0.1f);
    EXPECT_TRUE(Offer().isOpen) << "it wants an answer";
    TapOn(kOffer + "Watch");
    Pass(0.3f);
    EXPECT_EQ(Battle().CurrentHealth, 4) << "five more than one too few";
    EXPECT_FALSE(Offer().object().IsActive());
    EXPECT_EQ(Clock::Scale(), 1);
    Pass(12);
    EXPECT_FALSE(IsLost()) << "the clock has stopped";
    // A second film is ready, so the loss that follows is due to the offer having been used and
    // not to a lack of films.
    WaitForAFilm();
    LoseAllLamps();
    EXPECT_TRUE(IsLost()) << "once in a battle";
    EXPECT_EQ(Defeats(), 1);
}

// With the 1.2 seconds from LoseAllLamps the offer is 10.3 seconds old when the film starts.
// Fifteen seconds more would lose the battle if the countdown went on beneath the film.
TEST_F(GoingOnTest, TheTimeToDecideStandsStillDuringAFilm) {
    WaitForAFilm();
    Begin(1);
    LoseAllLamps();
    Pass(9.1f);  // in the last second
    auto& services =
        dynamic_cast<PlatformSpecificServicesEditor&>(PlatformSpecificServicesProvider::Services());
    const Ref<AdEditor> usual = services.adEditor;
    services.adEditor = services.object().AddComponent<LongFilms>();
    TapOn(kOffer + "Watch");
    // The usual films can come back at once, because the callback of the running one is kept in
    // LongFilms::end.
    services.adEditor = usual;
    Pass(15);
    EXPECT_FALSE(IsLost());
    LongFilms::end(true);
    Pass(2);
    EXPECT_FALSE(IsLost());
    EXPECT_EQ(Battle().CurrentHealth, 4);
}

// Runs three ways of not watching through the same checks. Without an answer the battle still
// stands 10.3 seconds after the last lamp and is lost at 11.3; after a broken film it is lost by
// 12.2 seconds.
TEST_F(GoingOnTest, WhoDoesNotWatchHasLost) {
    const struct {
        const char* how;
        std::function<void()> answer;
    } cases[] = {
        {"no thanks", [] { TapOn(kOffer + "Skip"); }},
        {"a film that breaks off",
         [] {
             auto& services =
                 dynamic_cast<PlatformSpecificServicesEditor&>(PlatformSpecificServicesProvider::Services());
             const Ref<AdEditor> whole = services.adEditor;
             services.adEditor = services.object().AddComponent<BrokenFilms>();
             TapOn(kOffer + "Watch");
             EXPECT_TRUE(Offer().isOpen) << "and may be tried again";
             services.adEditor = whole;
             Pass(11);
         }},
        {"no answer",
         [] {
             Pass(9.1f);
             EXPECT_FALSE(IsLost()) << "the last second is a whole one";
             Pass(1);
         }},
    };
    for (const auto& [how, answer] : cases) {
        WaitForAFilm();
        Begin(1);
        // Read anew for each case, since the defeats of earlier cases stay in the save. The twelve
        // seconds further down show that a battle adds one defeat and not another one later.
        const int defeats = Defeats();
        LoseAllLamps();
        answer();
        EXPECT_TRUE(IsLost()) << how;
        Pass(12);
        EXPECT_EQ(Defeats(), defeats + 1) << how;
        EXPECT_EQ(Clock::Scale(), 1) << how;
    }
}

TEST_F(GoingOnTest, WithoutAFilmThatHelpsABattleIsLostAtOnce) {
    Begin(1);
    LoseAllLamps();
    EXPECT_TRUE(IsLost());

    WaitForAFilm();
    Begin(1);
    Battle().CurrentHealth = 2;
    // Two minus seven is -5, and five lamps from a film would bring that to 0, which is still
    // lost. So no offer is made although a film is ready.
    GameplayManager::Instance().gameLogicController->DecreaseHealth(7);
    EXPECT_TRUE(IsLost()) << "five lamps would not be enough";
}

TEST_F(GoingOnTest, TheNeighboursHelpOnceEach) {
    const std::string help = "Canvas/Hud/Corner/Late/Help/Button",
                      cards = "Canvas/Popups/free_help(Clone)/Panel/";
    Begin(1);
    EXPECT_FALSE(Find(help).IsActive()) << "there is no film";
    const int gold = Battle().Money, lamps = Battle().CurrentHealth;
    // Gold and lamps are counted from the start of the battle and not from film to film, so the
    // second row keeps the 200 gold of the first and adds five lamps.
    const struct {
        const char* card;
        int gold, lamps;
    } films[] = {{"Gold", 200, 0}, {"Lamps", 200, 5}};
    for (const auto& film : films) {
        WaitForAFilm();
        Pass(0.6f);
        TapOn(help);
        Pass(0.5f);
        // The address tells the first round from the second: the gold card can be used in the
        // first and is spent in the second.
        EXPECT_EQ(Find(cards + "Gold").GetComponent<Button>()->CanBeUsed(), &film == films) << "once each";
        TapOn(cards + film.card);
        Pass(0.5f);
        TapOn("Overlay/Rewards/Content/Lovely");
        EXPECT_EQ(Battle().Money, gold + film.gold);
        EXPECT_EQ(Battle().CurrentHealth, lamps + film.lamps);
        Pass(0.6f);
        EXPECT_FALSE(Find(help).IsActive()) << "the next film takes a while";
        EXPECT_EQ(Clock::Scale(), 1) << "and the battle goes on";
    }
    WaitForAFilm();
    Pass(0.6f);
    EXPECT_FALSE(Find(help).IsActive()) << "both are used";
    Gameplay::UIRootController::Instance().freeResourcesPopupController().Open();
    Pass(0.5f);
    for (const auto& film : films)
        EXPECT_FALSE(Find(cards + film.card).GetComponent<Button>()->CanBeUsed()) << film.card;
}

// Two presses of Back come one short frame apart, so the second arrives right after the first has
// dismissed the neighbours' popup. If that popup set the clock back to 1 when it was done, the
// battle would run behind the menu; the scale half a second later tells.
TEST_F(GoingOnTest, ABattleStandsStillBehindThePauseMenuHoweverFastItFollowsTheNeighbours) {
    WaitForAFilm();
    Begin(1);
    Pass(0.6f);
    TapOn("Canvas/Hud/Corner/Late/Help/Button");
    Pass(0.5f);
    for (int press = 0; press < 2; ++press) {
        hand::Back();
        App::Frame(0.05f);
    }
    Pass(0.5f);
    EXPECT_TRUE(Find("Canvas/Popups/pause(Clone)/Panel/GoOn").IsActive());
    EXPECT_FLOAT_EQ(Clock::Scale(), 0.001f);
    hand::Back();
    Pass(0.5f);
    EXPECT_EQ(Clock::Scale(), 1);
}

// A film is ready from the start, so the missing help and the loss without an offer come from the
// mode alone.
TEST_F(GoingOnTest, InACupEverybodyIsOnHisOwn) {
    WaitForAFilm();
    ModeManager::Instance().gameMode = GameMode::TournamentMode;
    Begin(0);
    Pass(0.6f);
    EXPECT_FALSE(Find("Canvas/Hud/Corner/Late/Help/Button").IsActive());
    Gameplay::UIRootController::Instance().settingPopupController().Open();
    EXPECT_FALSE(Find("Canvas/Popups/pause(Clone)/Panel/Restart").GetComponent<Button>()->CanBeUsed())
        << "one entry, one battle";
    EXPECT_TRUE(Find("Canvas/Popups/pause(Clone)/Panel/Message")
                    .GetComponent<Text>()
                    ->text.starts_with("Your entry is stamped for one battle. "));
    Gameplay::UIRootController::Instance().settingPopupController().Close();
    Pass(0.5f);
    const auto player = [](const char* name, double seconds, bool isYou) {
        return TourPlayerInfo{name, {}, TimeSpan::FromSeconds(seconds), isYou};
    };
    // The player is listed with 100 seconds, but this battle brings 400. That belongs between 500
    // and 300, so the row moves from last to second.
    GameTools::tourplayers = {player("Ann", 500, false), player("Ben", 300, false), player("Me", 100, true)};
    Battle().tournamentBattleTime = 400;
    LoseAllLamps();
    EXPECT_TRUE(IsLost());
    Pass(1);
    std::string order;
    for (const auto* row : ScenePopups::Of<TournamentResultPopupController>()
                               .leaderboard->GetComponentsInChildren<TourRankEntryManager>())
        order += row->userNameText->text + " ";
    EXPECT_EQ(order, "Ann Me Ben ");
    // The list outlives this test and would otherwise reach into the next one.
    GameTools::tourplayers.clear();
}
