/*
 * Plays evenings of the game by taps and reads the saved data to decide where to tap and whether a
 * tap has worked. An evening goes from the menu to the map, then battles and shopping take turns.
 * Each battle opens a diary entry with Begin, Fight writes how it went, and End takes the gains;
 * what is bought afterwards joins the same entry when Complete runs, at the next Begin or at the
 * end of the evening. `known` decides what is new, so whichever list is filled first gets the
 * thing. An ASSERT leaves only the method it stands in, which is why the evening asks for failures
 * before it goes on.
 */
#include "play/Campaigner.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <numeric>

#include "battle/GameData.h"
#include "data/Heroes.h"
#include "data/MapRules.h"
#include "data/Texts.h"
#include "enemies/EnemyModel.h"
#include "Game.h"
#include "Hand.h"
#include "heroes/HeroBar.h"
#include "heroes/HeroesManager.h"
#include "runtime/scene/Scenes.h"
#include "runtime/time/Clock.h"
#include "runtime/ui/Control.h"
#include "runtime/ui/Interface.h"
#include "save/Calendar.h"
#include "save/Currencies.h"
#include "save/FirstMeetings.h"
#include "save/Heroes.h"
#include "save/Maps.h"
#include "save/Prices.h"
#include "screens/camp/HeroCamp.h"
#include "screens/cup/StartGame.h"
#include "screens/cup/TournamentPopup.h"
#include "screens/errands/Errands.h"
#include "screens/errands/EventQuestSystem.h"
#include "screens/HeroLineUp.h"
#include "screens/LevelSelect.h"
#include "screens/MapThemes.h"
#include "screens/trial/DailyTrials.h"
#include "screens/Upgrades.h"
#include "services/ScriptedCloud.h"
#include "store/Offers.h"
#include "towers/TowerModel.h"
#include "towers/TowerUltimate.h"
#include "towers/ui/BuildRegion.h"

namespace varnholt {

static GameData& Battle() { return GameData::Instance(); }
static ReadWriteDataMap& Maps() { return ReadWriteDataMap::Instance(); }
static int Gems() { return ReadWriteDataPlayerCurrency::Instance().GetCurrentGem(); }

// Levels count from 0 here, while the diary's texts add 1. That does no harm, as Begin and End use
// only the difference between two sums.
static int SumOfLevels() {
    const std::vector<int>& owned = Heroes().GetListHeroIDOwned();
    return std::accumulate(owned.begin(), owned.end(), 0,
                           [](int sum, int hero) { return sum + Heroes().GetCurrentHeroLevel(hero); });
}

// --- the diary --------------------------------------------------------------------------------------------

static std::string Join(const std::vector<std::string>& words) {
    std::string text;
    for (const std::string& word : words) text += (text.empty() ? "" : ", ") + word;
    return text.empty() ? "-" : text;
}

std::string Campaigner::Entry::ToText() const {
    char numbers[160];
    // Days count from 0 inside and from 1 in the text. Gains carry their sign, so a battle that
    // brought nothing shows +0. A line longer than the buffer would be cut off, not overrun it.
    std::snprintf(numbers, sizeof numbers, "day %d, %s: %s %d, %.1f minutes; gems %+d, stars %+d, levels %+d",
                  day + 1, battle.c_str(), won ? "won with" : "lost in wave", left, double(minutes), gems,
                  stars, levels);
    return std::string(numbers) + "\n    heroes: " + heroes + "\n    new: " + Join(news) +
           "\n    bought: " + Join(bought) + "; " + std::to_string(gemsLeft) + " gems left";
}

// Whatever the player has or has met, in words.
static std::vector<std::string> All() {
    // Things are told apart by their words alone, so each needs a text of its own: two with the
    // same words would count as one in `known`.
    std::vector<std::string> all;
    for (size_t enemy = 0; enemy < UnlockedEnemies::enemiesFirstTime.size(); ++enemy)
        if (!UnlockedEnemies::enemiesFirstTime[enemy])
            all.push_back(EnemyDescription::Instance().GetEnemyName(int(enemy)));
    for (const int hero : Heroes().GetListHeroIDOwned()) {
        const std::string& name = HeroDescription::Instance().GetHeroName(hero);
        all.push_back(name);
        if (Heroes().IsPetUnlocked(hero)) all.push_back(name + "'s pet");
        // Every level up to the present one is listed, not just the last. A skill that goes from 1
        // to 3 between two looks therefore brings two new lines, for 2 and for 3.
        for (int skill = 0; skill < 4; ++skill)
            for (int level = 1; level <= Heroes().GetSkillPoint(hero, skill); ++level)
                all.push_back(HeroDescription::Instance().GetHeroSkillName(hero, skill) + " " +
                              std::to_string(level));
    }
    // The present level is included, so a tower at level 0 already has its "star 1".
    for (int tower = 0; tower < 4; ++tower)
        for (int tier = 0; tier <= ReadWriteDataGlobalUpgrade::Instance().GetCurrentUpgradeLevel(tower);
             ++tier)
            all.push_back(TowerDescription::Instance().GetTowerName(tower) + " star " +
                          std::to_string(tier + 1));
    // A thing that has been used up drops out of this list but stays in `known`, so getting the
    // same kind again isn't noted a second time.
    for (int item = 0; item < ReadWriteDataPowerUpItem::totalPowerupItem; ++item)
        if (ReadWriteDataPowerUpItem::Instance().GetCurrentItemQuantity(item) > 0)
            all.push_back(PowerupItemDescription::Instance().GetName(item));
    // The first country isn't listed; theme 1 is told as "country 2".
    for (int theme = 1; theme <= ReadWriteDataTheme::Instance().GetThemeIDUnlocked(); ++theme)
        all.push_back("country " + std::to_string(theme + 1));
    return all;
}

// At the first call `known` is empty, so all that the player owned from the start lands in that
// list, which is the news of the first battle. The set gets a copy before the text is moved away.
void Campaigner::Note(std::vector<std::string>& list) {
    for (std::string& thing : All())
        if (known.insert(thing).second) list.push_back(std::move(thing));
}

// Begin and SpendEvening both call this, so an entry that has been told is passed over. The
// comparison also covers an empty diary, where back() would be undefined. `tell` comes last, for
// by then the purchases and the remaining gems are filled in.
void Campaigner::Complete() {
    if (told == diary.size()) return;
    told = diary.size();
    Entry& last = diary.back();
    Note(last.bought);
    last.gemsLeft = Gems();
    tell(last);
}

void Campaigner::Begin(const std::string& battle) {
    // This must come before the new entry is added: it works on the last one, and afterwards that
    // would be the wrong one.
    Complete();
    Entry& entry = diary.emplace_back();
    entry.day = day;
    entry.battle = battle;
    gemsBefore = Gems();
    starsBefore = Maps().GetTotalStarEarned();
    levelsBefore = SumOfLevels();
}

// Has to run before Settle and Shop. Gems, stars and levels that change later are left out of the
// entry's numbers, and new things found later are written down as bought.
void Campaigner::End() {
    Entry& entry = diary.back();
    Note(entry.news);
    entry.gems = Gems() - gemsBefore;
    entry.stars = Maps().GetTotalStarEarned() - starsBefore;
    entry.levels = SumOfLevels() - levelsBefore;
}

// --- evenings ---------------------------------------------------------------------------------------------

void Campaigner::SpendEvening(int battles) {
    // Days count from 0, so this is the fourth evening.
    constexpr int kDayOfTheCup = 3;
    Game::Start();
    player.Arrive("MainMenu");
    player.Tap(640, 660);
    player.Arrive("WorldMap");
    Settle();
    if (day == kDayOfTheCup) PlayCup();
    triedToday = false;
    for (int i = 0; i < battles && !hasWon && !testing::Test::HasFailure(); ++i) {
        // Trials aren't counted in `battles`. PlayTrial leaves triedToday false as long as there
        // is no trial to tap, so a trial that appears after the evening's first battle is still
        // played before the second.
        if (!triedToday) PlayTrial();
        PlayCampaign();
        hasWon = Maps().GetMapIDPassed() == ReadWriteDataMap::currentMapIDMax;
        Settle();
        Shop();
    }
    // The last purchases of the evening have no Begin after them, so they are closed here, while
    // the game that holds the data still runs.
    Complete();
    Game::End();
    // Only now, since the entries of this evening carry the old number and Day() counts evenings
    // that are over.
    ++day;
}

// The button of the settings stands where all screens have their own.
static bool IsMapFree() {
    const SceneObject* button = SceneObject::FindByName("WorldMap")->FindChild("Hub/Settings");
    const SceneObject* top = Interface::TopAt(Vector2(button->Position()));
    return top && top->GetComponentInParent<Button>() == button->GetComponent<Button>();
}

// Lessons and presents come first, and some lessons leave a screen open.
void Campaigner::Settle() {
    constexpr int kMost = 30;
    player.Wait(1);
    // The scene is asked anew each round, because a lesson may lead right into a battle;
    // PlayCampaign copes with that. The limit keeps a screen that won't close from holding the
    // test forever.
    for (int i = 0; i < kMost && Scenes::Active() == "WorldMap"; ++i) {
        if (PopupFlags::IsAnyTutorialPopupOpen) {
            player.FollowTheHand();
            player.Wait(2);
        } else if (ScenePopups::Of<MapLevelSelectPopupController>().isOpen) {
            // The screen is left open on purpose: Shop then does nothing, and PlayCampaign goes on
            // from there without tapping the place on the map.
            return;  // a lesson led there
        } else if (!IsMapFree()) {
            player.look("popup");
            player.TakePresents();
            // Taking the presents may have closed the screen already, so the map is looked at
            // again: Back is meant for a screen that is still there.
            if (!IsMapFree()) hand::Back();
            player.Wait(1);
        } else {
            return;
        }
    }
}

// --- what gems, stars and points are for ------------------------------------------------------------------

void Campaigner::Shop() {
    if (ScenePopups::Of<MapLevelSelectPopupController>().isOpen) return;  // a lesson leads to the next battle
    TakeBreakfast();
    ClaimErrands();
    VisitCamp();
    ImproveTowers();
}

// The present of the day.
void Campaigner::TakeBreakfast() {
    const std::string button = "WorldMap/Hub/Own/Breakfast";
    const SceneObject* dot = SceneObject::FindByName("WorldMap")->FindChild("Hub/Own/Breakfast/Dot");
    if (!dot->IsActive() || !player.TapOn(button, 1.2f)) return;
    player.look("breakfast");
    player.Tap(640, 660, 2);
    // The dot has to be gone, for it alone tells the next visit, which may be on the same evening,
    // that there is nothing to fetch.
    EXPECT_FALSE(dot->IsActive());
}

void Campaigner::ClaimErrands() {
    // A reference to the living list, which gets shorter with each reward.
    const auto& done = EventQuestSystem::Instance().unclaimedRewardList;
    if (done.empty() || !player.TapOn("WorldMap/Hub/Challenges/Errands", 1.2f)) return;
    player.look("errands");
    // The number is taken once at the start and counts down with the list: of 3 errands, 2 must be
    // left after the first tap. A claim that isn't paid ends the method at once.
    for (size_t left = done.size(); left > 0; --left) {
        player.TapIn<EventQuestPopup>("Content/List/Window/Rows/errand(Clone)/Claim", 1);
        ASSERT_EQ(done.size(), left - 1) << "an errand isn't paid";
        hand::Back();  // the reward
        player.Wait(0.6f);
    }
    player.TapIn<EventQuestPopup>("Content/Frame/Close", 1);
}

void Campaigner::VisitCamp() {
    ASSERT_TRUE(player.TapOn("WorldMap/Hub/Own/Heroes", 1));
    player.look("camp");
    SpendGems();
    // Taken after SpendGems, so that a hero who was bought a moment ago is trained as well.
    const std::vector<int> owned = Heroes().GetListHeroIDOwned();
    for (const int hero : owned)
        if (Heroes().GetCurrentSkillPoint(hero) > 0) TrainHero(hero);
    player.TapIn<HeroCampPopupController>("Content/Frame/Close", 1);
    Settle();
}

// The skill that is least trained comes next.
void Campaigner::TrainHero(int hero) {
    player.TapIn<HeroCampPopupController>("Content/Heroes/" + std::to_string(hero));
    for (int points = Heroes().GetCurrentSkillPoint(hero); points > 0; --points) {
        int next = 0;
        // Only a smaller value replaces the choice, so the first of equal skills wins. With 2, 1,
        // 1, 0 points the last skill is trained, and then, at 2, 1, 1, 1, the second one.
        for (int skill = 1; skill < 4; ++skill)
            if (Heroes().GetSkillPoint(hero, skill) < Heroes().GetSkillPoint(hero, next)) next = skill;
        player.TapIn<HeroCampPopupController>("Content/Skills/" + std::to_string(next));
        player.TapIn<HeroCampPopupController>("Content/Skills/About/Train", 0.6f);
        ASSERT_EQ(Heroes().GetCurrentSkillPoint(hero), points - 1) << "a skill can't be trained";
    }
}

// Pets and heroes, as soon as there is enough for one; the newest hero catches up a little.
void Campaigner::SpendGems() {
    const std::vector<int> owned = Heroes().GetListHeroIDOwned();
    for (const int hero : owned) {
        // A pet needs three things: its hero has reached the highest level, has no pet yet, and
        // there are gems enough. The gems are asked for again with each hero, as the pet before
        // may have used them up.
        if (!Heroes().IsReachMaxLevel(hero) || Heroes().IsPetUnlocked(hero) ||
            !HeroesLevelGemCalculator::IsEnoughGemToUnlockPet(hero))
            continue;
        player.TapIn<HeroCampPopupController>("Content/Heroes/" + std::to_string(hero), 1);
        player.TapIn<HeroCampPopupController>("Content/Place/ShowPet", 1);
        player.look("pet");
        player.TapIn<HeroCampPopupController>("pet/Content/Adopt", 1);
        ASSERT_TRUE(Heroes().IsPetUnlocked(hero));
        player.TapIn<HeroCampPopupController>("pet/Content/Frame/Close", 1);
    }
    for (const int hero : Heroes().GetListHeroIDNotOwned()) {
        const auto& ways = UnlockHeroParameter::Instance();
        // Gems() is read anew for each hero, so a purchase counts against the next one in the same
        // loop.
        if (!ways.IsHeroUnlockByGem(hero) || ways.GetGemAmountToUnlockHero(hero) > Gems()) continue;
        player.TapIn<HeroCampPopupController>("Content/Heroes/" + std::to_string(hero), 1);
        player.TapIn<HeroCampPopupController>("Content/Next/Buy", 1);
        player.look("hero-bought");
        ASSERT_TRUE(Heroes().IsHeroOwned(hero));
        hand::Back();  // from his greeting
        player.Wait(1);
    }
    // Read again after the purchases, so that a new hero at the end of the list is the one who
    // catches up.
    const int newest = Heroes().GetListHeroIDOwned().back();
    // A level may cost less than an eighth of what is there, in whole numbers. With 800 gems the
    // limit is 100, so 99 is paid; with the 701 that remain it is 87, so the next level may cost
    // 86 at most. Most of the gems stay saved for heroes and pets.
    while (!Heroes().IsReachMaxLevel(newest) &&
           HeroesLevelGemCalculator::GetGemAmountToLevelUp(newest) < Gems() / 8) {
        const int level = Heroes().GetCurrentHeroLevel(newest);
        player.TapIn<HeroCampPopupController>("Content/Heroes/" + std::to_string(newest), 1);
        player.TapIn<HeroCampPopupController>("Content/Next/LevelUp", 1);
        ASSERT_EQ(Heroes().GetCurrentHeroLevel(newest), level + 1);
        // `level` is the one before the purchase and counts from 0. From 3 the hero goes to 4,
        // which players read as level 5. All() knows no hero levels, so this is written by hand.
        diary.back().bought.push_back("level " + std::to_string(level + 2));
    }
}

void Campaigner::ImproveTowers() {
    auto& upgrades = ReadWriteDataGlobalUpgrade::Instance();
    // Finds the cheapest next step that the stars can pay for, or -1. The price starts one above
    // the stars owned, so with 5 stars a step for 5 still passes and one for 6 doesn't. At equal
    // prices the order 0, 3, 2, 1 decides. A requirement of 0 or less is never chosen.
    const auto cheapest = [&] {
        int best = -1, price = UpgradeStarCalculator::GetCurrentStar() + 1;
        for (const int tower : {0, 3, 2, 1}) {
            const int next =
                upgrades.GetStarRequireForUpgrade(tower, upgrades.GetCurrentUpgradeLevel(tower) + 1);
            if (next > 0 && next < price) best = tower, price = next;
        }
        return best;
    };
    // Asked before the screen is opened, so that nobody goes there for nothing.
    if (cheapest() < 0) return;
    ASSERT_TRUE(player.TapOn("WorldMap/Hub/Own/Towers", 1));
    player.look("upgrades");
    for (int tower = cheapest(); tower >= 0; tower = cheapest()) {
        const int next = upgrades.GetCurrentUpgradeLevel(tower) + 1;
        const std::string row = std::to_string(tower);
        player.TapIn<UpgradePopupController>("Content/" + row + "/Step_" + row + "_" + std::to_string(next),
                                             0.7f);
        player.TapIn<UpgradePopupController>("Content/BuildIt", 1);
        // This also ends the loop if a tap buys nothing, for cheapest() would then name the same
        // tower again and again.
        ASSERT_EQ(upgrades.GetCurrentUpgradeLevel(tower), next);
    }
    player.TapIn<UpgradePopupController>("Content/Frame/Close", 1);
    Settle();
}

void Campaigner::OpenCountry() {
    const auto* key = SceneObject::FindFirst<UnlockThemeButtonController>();
    // Leaves only this method. PlayCampaign then tries the place once more and stops at its own
    // check.
    ASSERT_TRUE(key) << "the next country can't be opened";
    player.Tap(Vector2(key->transform().Position()), 1);
    player.look("next-country");
    player.Tap(640, 660, 2);
}

// --- battles ----------------------------------------------------------------------------------------------

namespace {

// Carries out a plan through the menus of the battle.
class Hands : public RulePlayer {
public:
    Hands(Player& player, const Plan& plan) : RulePlayer(plan), player(player) {}

protected:
    bool BuildTower(int kind, int spot) override {
        const BuildRegionController& place = BuildRegionManager::Instance().Region(spot);
        // A spot whose image is off gets no tap and is answered with true.
        return !place.buildableImage->IsActive() || player.Build(kind, spot);
    }
    bool RaiseTower(TowerModel& tower, int branch) override {
        // Spot and level are copied before the taps, and `tower` isn't read after them. The result
        // is looked up by the spot in the list of active towers, so it is also found if another
        // model stands there now.
        const int spot = tower.regionID, level = tower.level;
        if (!Open(tower)) return false;
        // Below level 2 there is one way up; from level 2 on the plan's branch picks the button.
        TapTwice(level < 2 ? "Step" : "Branch" + std::to_string(branch));
        return std::ranges::any_of(Battle().ListActiveTower, [&](const TowerModel* now) {
            return now->regionID == spot && now->level > level;
        });
    }
    bool TeachTower(TowerModel& tower, int skill) override {
        // The list is held by reference and read again after the taps, while `before` is a copy;
        // both are needed to see the rise.
        const std::vector<int>& learnt = tower.towerUltimateController->currentLevelUpgrade;
        const int before = learnt.at(size_t(skill));
        if (!Open(tower)) return false;
        TapTwice("Skill" + std::to_string(skill));
        return learnt.at(size_t(skill)) > before;
    }
    bool CastSkill(const SceneObject& button, Vector2 place) override {
        // Looked at before the skill is chosen, for otherwise the second tap would go to whatever
        // covers the place.
        if (Interface::TopAt(place)) return false;  // something lies over it
        player.Tap(Vector2(button.Position()), 0.3f);
        player.Tap(place, 0.1f);
        return true;
    }

private:
    // Whoever stands before a tower hides its lower part.
    bool Open(const TowerModel& tower) {
        constexpr float kRingIsRead = 0.9f;  // a button that has come under the finger isn't heard before
        // The lower part is tried first and then a point higher up.
        for (const float height : {0.3f, 0.8f}) {
            player.Tap(Vector2(tower.transform().Position()) + Vector2{0, height}, kRingIsRead);
            const SceneObject* menu = SceneObject::FindByName("Canvas")->FindChild("Towers/Upgrade");
            if (menu->IsActive()) return true;
            // A hero who was met by the tap is now chosen and would take the next tap as the place
            // to go, so this tap comes in between.
            if (HeroesManager::Instance().heroIDChoosing >= 0) player.Tap(106, 656);
        }
        return false;
    }
    void TapTwice(const std::string& button) {
        for (const float wait : {0.1f, 0.4f}) player.TapOn("Canvas/Towers/Upgrade/Content/" + button, wait);
    }
    Player& player;
};

}  // namespace

void Campaigner::Fight(const Plan& plan) {
    // Writes into the entry that Begin has added, so Begin must have been called.
    Entry& entry = diary.back();
    for (const int hero : Battle().ListHeroesIdsSelected)
        entry.heroes += HeroDescription::Instance().GetHeroName(hero) + " " +
                        std::to_string(Heroes().GetCurrentHeroLevel(hero) + 1) + ", ";
    entry.heroes += "stars in towers";
    for (int tower = 0; tower < 4; ++tower)
        entry.heroes +=
            " " + std::to_string(ReadWriteDataGlobalUpgrade::Instance().GetCurrentUpgradeLevel(tower) + 1);
    Hands hands(player, plan);
    const double start = Clock::RealTime();
    // An upper limit, so that a battle that hangs ends in a failure with those who are left. At
    // half a second a round it is about 2500 seconds.
    for (int i = 0; i < 5000 && !Battle().IsGameOver; ++i) {
        if (PopupFlags::IsAnyTutorialPopupOpen) player.FollowTheHand();
        if (player.TapOn("Canvas/Popups/last_lamp(Clone)/Content/Skip", 3)) continue;  // no film
        if (PopupFlags::IsAnyPopupOpen) {                                              // new towers
            player.look("popup");
            player.Tap(640, 660, 0.6f);
        }
        hands.Act();
        hands.CastSkills();
        // The counter sets the pace: this comes every 40 rounds, about 20 seconds apart, long
        // enough for a walking enemy to have moved on.
        if (i % 40 == 0) VisitWhoStandsStill();
        if (Battle().IsNoEnemyLeft()) player.CallWave();
        player.Wait(0.5f);
        if (i % 100 == 50) player.look("battle");
    }
    ASSERT_TRUE(Battle().IsGameOver) << entry.battle << " never ends: " << WhoIsLeft();
    entry.won = Battle().IsVictory;
    // The same field has two meanings, and `won` says which one: health after a victory, the wave
    // after a defeat.
    entry.left = entry.won ? Battle().CurrentHealth : Battle().CurrentWave;
    entry.minutes = float(Clock::RealTime() - start) / 60;
}

// Those who shoot from afar may stand there for most of a minute: a hero goes to whoever hasn't moved since the last
// look.
void Campaigner::VisitWhoStandsStill() {
    constexpr float kStep = 0.5f;
    const auto& enemies = Battle().ListActiveEnemy;
    if (enemies.empty()) return;
    const Vector2 place(enemies.front()->transform().Position());
    // The exchange stands first so that the new place is remembered even when the method returns
    // here. Only places are compared: a different enemy within half a unit of the old place counts
    // as one that hasn't moved.
    if ((place - std::exchange(lastSeen, place)).Length() > kStep || Interface::TopAt(place)) return;
    const SceneObject* faces = SceneObject::FindByName("Canvas")->FindChild("Hud/Heroes/Faces");
    const SceneObject& hero = *faces->Children().front();
    if (!hero.GetComponent<Button>()->interactable) return;
    player.Tap(Vector2(hero.Position()), 0.3f);
    player.Tap(place, 0.1f);
}

// The oldest friends, and the newest one with them where there is room; after a defeat, who is best among the others.
void Campaigner::ChooseHeroes(const HeroesInputGroupController& lineUp, size_t places) {
    constexpr int kFriends = 2;
    // A battle that stands in the diary twice in a row was lost the first time. Begin has already
    // added the present one, so the one before is at size() - 2.
    const bool isCautious = diary.size() > 1 && diary[diary.size() - 2].battle == diary.back().battle;
    std::vector<int> best = Heroes().GetListHeroIDOwned();
    // Whoever should stay at home is left out only if there are more heroes than places, so that
    // no place stays empty because of him.
    if (best.size() > places) std::erase(best, staysAtHome);
    if (best.size() > kFriends) {
        // The first two keep their places and the rest is turned round, newest first. With heroes
        // 2, 0, 1, 4, 5 and three places, 2, 0 and 5 go. After a defeat the highest level among 1,
        // 4 and 5 goes instead of 5; the stable sort lets the newer one win a tie.
        const auto others = best.begin() + kFriends;
        std::reverse(others, best.end());
        if (isCautious)
            std::stable_sort(others, best.end(), [](int one, int other) {
                return Heroes().GetCurrentHeroLevel(one) > Heroes().GetCurrentHeroLevel(other);
            });
    }
    best.resize(std::min(best.size(), places));
    // Those who aren't wanted leave first, for a full line-up may have no place for the others.
    // Heroes who are right already aren't touched, as a tap would send them away.
    for (const auto& slot : lineUp.heroesSelectedController->listHeroesSlot)
        if (slot->IsInitValue && std::ranges::find(best, slot->heroID) == best.end())
            player.Tap(Vector2(slot->transform().Position()));
    for (const auto& button : lineUp.heroesSelectController->listHeroToSelect)
        if (!button->Selected && std::ranges::find(best, button->HeroID()) != best.end())
            player.Tap(Vector2(button->transform().Position()));
    player.look("line-up");
}

void Campaigner::PlayCampaign() {
    const int map = Maps().GetMapIDUnlocked();
    // Begin comes before the line-up, because ChooseHeroes compares this entry with the one before
    // it.
    Begin("map " + std::to_string(map));
    // A lesson in Settle may have led into the battle already; then there is no map to tap and the
    // menus are skipped.
    if (Scenes::Active() == "WorldMap") {
        const std::string place = "Map_" + std::to_string(map);
        // If the place can't be tapped, it is taken to lie in a country that is still closed,
        // which is opened before the second and last try.
        if (!ScenePopups::Of<MapLevelSelectPopupController>().isOpen && !player.TapOn(place, 1)) {
            OpenCountry();
            player.look("country");
            ASSERT_TRUE(player.TapOn(place, 1)) << "the next place isn't there";
        }
        ChooseHeroes(*ScenePopups::Of<MapLevelSelectPopupController>().heroesInputGroupController,
                     size_t(MapRuleParameter::Instance().GetMaxHeroAllowed(map)));
        player.TapIn<MapLevelSelectPopupController>("Content/Levels/Normal");
        player.Tap(640, 660);
    }
    player.Arrive("Gameplay");
    // Makes sure that the battle is the one the diary names, whichever way led there.
    ASSERT_EQ(Battle().MapID(), map);
    Fight({});
    for (const TowerTutorial& tower : MapRuleParameter::Instance().getListTowerTutorialInMap(map)) {
        const std::string name =
            TowerDescription::Instance().GetTowerName(tower.id) + " " + std::to_string(tower.level + 1);
        // Towers that the map teaches are news even after a defeat. `known` keeps the second try
        // from telling them again, and End adds the other news to the same list.
        if (known.insert(name).second) diary.back().news.push_back(name);
    }
    LeaveCampaign();
    End();
}

void Campaigner::LeaveCampaign() {
    constexpr int kExtraKeys = 2;  // they are worth it
    player.Wait(6);
    player.look("result");
    if (!Battle().IsVictory) {
        player.look("defeat");
        ASSERT_TRUE(player.TapOn("Canvas/Popups/result(Clone)/Content/Defeat/Map"));
        player.Arrive("WorldMap");
    } else if (Maps().IsFirstVictory(Battle().MapID())) {
        player.OpenChests(kExtraKeys);
    } else {
        ASSERT_TRUE(player.TapOn("Canvas/Popups/result(Clone)/Content/Victory/GoOn"));
        player.Arrive("WorldMap");
    }
}

// Once a day, as soon as there are trials.
void Campaigner::PlayTrial() {
    // Returning here leaves triedToday as it was, so the trial is looked for again before the next
    // battle.
    if (!player.TapOn("WorldMap/Hub/Challenges/Trial", 1.2f)) return;
    triedToday = true;
    Begin("trial " + std::to_string(ReadWriteDataDailyTrial::Instance().GetCurrentDayIndex()));
    player.look("trials");
    player.TapIn<DailyTrialPopupController>("Content/Play", 1.2f);
    player.TapIn<LevelSelectPopupController>("Content/Start");
    player.Arrive("Gameplay");
    Fight({.kinds = {2, 0, 3, 1}, .towersFirst = 4, .raisedTo = 2});
    player.Wait(8);
    player.look("trial-result");
    player.Tap(640, 660, 2);
    if (SceneObject::FindFirst<SingleHeroOfferController>()) {
        player.look("hero-offered");
        hand::Back();
    }
    player.Arrive("WorldMap");
    // Closed before Settle and Shop, so that the prize counts as a gain and what is bought with it
    // doesn't lessen it.
    End();
    Settle();
    Shop();
}

void Campaigner::PlayCup() {
    // A part that doesn't exist counts as closed, so waiting for the loading sign also ends when
    // the sign is gone altogether.
    const auto isOpen = [](const char* popup) {
        const SceneObject* found =
            SceneObject::FindByName("WorldMap")->FindChild("Popups/" + std::string(popup));
        return found && found->IsActive();
    };
    Begin("cup");
    ASSERT_TRUE(player.TapOn("WorldMap/Hub/Challenges/Cup"));
    ASSERT_TRUE(Await([&] { return !isOpen("cup(Clone)/Content/Loading"); }));
    player.Wait(1);
    player.look("cup");
    ASSERT_TRUE(player.TapOn("WorldMap/Popups/cup(Clone)/Content/Enter", 1));
    const auto& entry = *ScenePopups::Of<TournamentPopupController>().entry->lineUp;
    ASSERT_TRUE(entry.isOpen);
    ChooseHeroes(*entry.heroesInputGroupController, 3);
    player.Tap(640, 660);
    player.Arrive("Gameplay");
    Fight({});
    player.Wait(5);
    player.look("cup-result");
    player.Tap(640, 660, 2);
    player.Arrive("WorldMap");
    End();
    Settle();
    Shop();
}

}  // namespace varnholt
