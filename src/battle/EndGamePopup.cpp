/*
 * Shows how a battle ended and leads on from there. Init ends the battle and opens the popup after
 * a delay; Open then fills either the victory or the defeat group. From the victory the way leads
 * through the chests if this was the first one on the map, otherwise straight to the world map.
 * Most of what is shown is read from GameData; the tip after a defeat comes from the lives that
 * GameLogicController has counted for each enemy.
 */
#include "battle/EndGamePopup.h"

#include <algorithm>

#include "app/LifetimeCanvas.h"
#include "app/Localization.h"
#include "app/ScreenTexts.h"
#include "battle/BattleReports.h"
#include "battle/GameData.h"
#include "battle/GameLogicController.h"
#include "battle/GameplayManager.h"
#include "battle/VideoPlayerManager.h"
#include "data/GameConfig.h"
#include "data/Texts.h"
#include "runtime/animation/FigureRenderer.h"
#include "runtime/base/Format.h"
#include "runtime/base/Random.h"
#include "runtime/scene/Describe.h"
#include "save/Maps.h"

namespace varnholt {

void EndGamePopupController::Init(BattleStatus status) {
    // Kept in a field because Open runs only later and takes no argument.
    battleStatus = status;
    GameplayManager::Instance().gameLogicController->EndGame();
    CustomInvoke(&EndGamePopupController::Open, delayTimeToOpen);
    BattleReports::Ended();
}

void EndGamePopupController::Open() {
    const bool isVictory = battleStatus == BattleStatus::Victory;
    victoryGroup->SetActive(isVictory);
    defeatGroup->SetActive(!isVictory);
    OpenWithScaleAnimation();
    isVictory ? Victory() : Defeat();
}

// --- victory ------------------------------------------------------------------------------------------------------

// The first victory on a map is rewarded with chests.
static bool AreChestsWaiting() {
    return ReadWriteDataMap::Instance().IsFirstVictory(GameData::Instance().MapID());
}

void EndGamePopupController::ShowWinners() const {
    constexpr int kEmptyChair = 17;
    const std::vector<HeroProgress>& heroes = GameData::Instance().Result.heroesBefore;
    // Places without a hero get a soldier: with two heroes and four places, places 0 and 1 show
    // the heroes, 2 and 3 "soldier_l1".
    for (size_t i = 0; i < winners.size(); ++i)
        winners[i]->figure = Puppet(Figure::Load(i < heroes.size() ? "hero_" + std::to_string(heroes[i].hero)
                                                                   : std::string("soldier_l1")));
    const bool isLastMap = GameData::Instance().MapID() == kEmptyChair;
    guest->SetActive(isLastMap);
    // The guest replaces the last of the winners, so `winners` must not be empty.
    winners.back()->SetActive(!isLastMap);
}

void EndGamePopupController::Victory() {
    const GameData& battle = GameData::Instance();
    // The sentences are found by adding the map's number to the first message, map 3 taking
    // VictoryOnMap0 + 3, so these messages have to stay together and in the order of the maps.
    victoryText->text = ScreenTexts::Shown(Message::VictoryOnMap0 + battle.MapID());
    if (battle.Result.stars < 3)
        victoryText->text += "\n" + Format(GameTools::GetLocalization("THREE_STARS"),
                                           StarParameter::Instance().LivesForThree(battle.TotalHealth));
    livesText->text = std::to_string(battle.CurrentHealth) + "/" + std::to_string(battle.TotalHealth);
    const int gems = battle.GetActuallyGemAmount();
    gemAmountText->text = "+" + std::to_string(gems);
    gemGroup->SetActive(gems > 0);
    ShowWinners();
    restartGroup->SetActive(!AreChestsWaiting());  // who fights again at once would never see them
    heroesLevelUpItemGroupController->InitData();
    PlayStarsEffect(battle.Result.stars);
    BattleReports::Won(battle.Result.stars);
}

// Runs beside the popup: Victory doesn't wait for it and reports the result while the stars are
// still to come. `listStar` needs an object for each star won, since at() throws beyond its end.
Routine EndGamePopupController::PlayStarsEffect(int stars) {
    co_await Seconds{delayTImeToInvokeStars};
    for (int i = 0; i < stars; ++i) {
        listStar.at(size_t(i))->SetActive(true);
        co_await Seconds{timeBetweenStars};
    }
}

// --- defeat -------------------------------------------------------------------------------------------------------

// Says who put out most of the lamps, and what helps against them.
void EndGamePopupController::Defeat() {
    constexpr int kSentences = 6;
    defeatText->text = ScreenTexts::Shown(Message::Defeat + Random::Range(0, kSentences));
    const std::map<int, int>& taken = GameplayManager::Instance().gameLogicController->livesTakenBy;
    // Compares the lives taken, not the enemies' numbers. On a tie the lowest number wins, because
    // the map is sorted and max_element keeps the first: of {3: 2, 5: 4, 8: 4} it picks 5. An
    // empty map gives end().
    const auto most = std::ranges::max_element(taken, {}, &std::pair<const int, int>::second);
    // Switches the parent of the text, so the object around it disappears too when no enemy has
    // taken a life.
    tipText->transform().Parent()->object().SetActive(most != taken.end());
    if (most == taken.end()) return;
    const EnemyDescription& words = EnemyDescription::Instance();
    tipName->text = words.GetEnemyName(most->first);
    tipText->text = words.GetEnemySpecialAbility(most->first);
    tipAvatar->sprite = Sprite::Load("Preview/Enemies/p_enemy_" + std::to_string(most->first));
}

// --- ways on ------------------------------------------------------------------------------------------------------

void EndGamePopupController::TryInitEndGameRewardPopup() {
    if (!AreChestsWaiting()) return Continue();
    // Only the victory group makes room for the chests; the popup itself stays active.
    victoryGroup->SetActive(false);
    endGameRewardPopupController->Init();
}
void EndGamePopupController::Continue() {
    GameplayManager::Instance().ReturnToWorldMap();
    // The advertisement and the request for a rating follow one second after the return has been
    // asked for.
    CustomInvoke(&EndGamePopupController::Leave, 1);
}
void EndGamePopupController::Leave() {
    Gameplay::VideoPlayerManager::Instance().TryToShowInterstitialAds_EndGame();
    LifetimeCanvas::Instance().TryToOpenPopupAskRate(GameData::Instance().MapID());
}
void EndGamePopupController::Restart() {
    GameplayManager::Instance().ReloadCurrentScene();
    BattleReports::RestartedAfterEnd();
}

COMPONENT(EndGamePopupController, GameplayPopupController) {
    FIELDS(victoryGroup, defeatGroup, restartGroup, gemGroup, endGameRewardPopupController,
           heroesLevelUpItemGroupController, gemAmountText, livesText, victoryText, defeatText, tipName,
           tipText, tipAvatar, listStar, winners, guest, delayTimeToOpen, delayTImeToInvokeStars,
           timeBetweenStars);
    CALLS(TryInitEndGameRewardPopup, Continue, Restart);
}

}  // namespace varnholt
