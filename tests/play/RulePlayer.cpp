/*
 * Plays a battle by the rules of a Plan, called again and again while the clock runs. Act buys
 * towers, levels and skills: Build, Raise and Teach each pick one step, the TryTo methods check
 * the gold, and the virtual hands carry it out, so a subclass can replace the hands without
 * touching the choices. A step that can't be done yet sets saving, which ends the round and keeps
 * the gold for it. CastSkills, SendHeroes and UseItem work beside that with timers or conditions
 * of their own.
 */
#include "play/RulePlayer.h"

#include <algorithm>
#include <numeric>
#include <optional>

#include "battle/BattleMode.h"
#include "data/Texts.h"
#include "enemies/EnemyModel.h"
#include "enemies/Lines.h"
#include "Hand.h"
#include "heroes/HeroBar.h"
#include "heroes/HeroesManager.h"
#include "items/PowerUpTray.h"
#include "runtime/base/Random.h"
#include "runtime/time/Clock.h"
#include "runtime/ui/Control.h"
#include "towers/SpawnTower.h"
#include "towers/TowerModel.h"
#include "towers/TowerUltimate.h"
#include "towers/ui/BuildRegion.h"

namespace varnholt {

// Below 0 means that towers of this kind can't be built on the map now.
static int HighestLevel(int kind) { return BattleMode::Current().HighestTowerLevelNow(kind); }

// Each step is carried out or saved for; the plan never takes a cheaper one instead.
void RulePlayer::Act() {
    // A child has no order of spots and never saves; it leaves before any of that is set up.
    if (plan.isChild) return TapAnywhere();
    if (spots.empty()) ChooseSpots();
    saving = false;
    while (!saving && Clock::Time() >= busyUntil) {
        // The pause starts before the step is tried, so a failed try costs it too. With a pause of
        // 0 the loop goes on within the same call; with 2 it makes one try and then rests for two
        // seconds.
        busyUntil = Clock::Time() + double(plan.pause);
        const bool isTimeToRaise = built >= plan.towersFirst;
        // With the default plan the first three rounds build. From then on each tower is brought
        // to level 1 before the next new one.
        if (isTimeToRaise && Raise(std::min(plan.raisedTo, plan.highest))) continue;
        // Skills come before new towers only if raisedTo is 4.
        if (isTimeToRaise && !saving && plan.raisedTo > 3 && Teach()) continue;
        // If saving is set, `continue` leads to the loop's condition, which ends the round; no
        // later and cheaper step gets its turn.
        if (saving || Build()) continue;
        if (saving || Raise(plan.highest)) continue;
        if (saving || Teach()) continue;
        return;  // there is nothing left to do
    }
}

int RulePlayer::NextKind() const {
    for (size_t i = 0; i < plan.kinds.size(); ++i) {
        // The turn follows the number of towers built: with kinds {0, 3, 2, 1} and five built it
        // starts at index 1, kind 3, and goes on to 2, 1 and 0 if the map forbids it.
        const int kind = plan.kinds[(size_t(built) + i) % plan.kinds.size()];
        if (HighestLevel(kind) >= 0) return kind;
    }
    throw std::logic_error("the plan has no tower for this map");
}

// Length of road within 2.5 of a place, summed over one line for each gate. A line is walked in
// steps of 0.1, and each point in reach adds one step, so 30 such points make 3.
static float RoadAround(Vector2 place) {
    constexpr float kAround = 2.5f, kStep = 0.1f;
    float road = 0;
    for (int gate = 0; gate < LineManager::Current->GateCount(); ++gate) {
        MonsterPathAnchor at = MonsterPathData(LineManager::GetLineIndex(gate, 1)).firstAnchor;
        for (; at.Way() < at.lineData->length; LineManager::MoveMonsterAnchor(at, kStep))
            if (Distance(Vector2(at.pos()), place) < kAround) road += kStep;
    }
    return road;
}

// The map names the best spots first. Whoever goes by his eye misjudges each by up to an eighth.
void RulePlayer::ChooseSpots() {
    const auto& regions = BuildRegionManager::Instance().listRegions;
    spots.resize(regions.size());
    // Without the eye the order stays 0, 1, 2 and so on, as the map lists them.
    std::iota(spots.begin(), spots.end(), 0);
    if (!plan.goesByEye) return;
    std::vector<float> roads;
    // The error is drawn once for each spot, so the ranking holds for the whole battle. A road of
    // 4 is judged at 3.5 to 4.5 and may pass for better than one of 4.2.
    for (const Ref<BuildRegionController>& region : regions)
        roads.push_back(RoadAround(Vector2(region->transform().Position())) * Random::Range(0.875f, 1.125f));
    // Longest road first. An index into listRegions serves as the spot's number here, while Rank
    // looks up a regionID, so the two must agree.
    std::ranges::sort(spots, std::greater(), [&](int spot) { return roads[size_t(spot)]; });
}

int RulePlayer::Rank(const TowerModel& tower) const {
    // A tower on an unlisted spot gets spots.size() and so ranks last.
    return int(std::ranges::find(spots, tower.regionID) - spots.begin());
}

bool RulePlayer::Build() {
    if (built >= int(spots.size())) return false;
    // The assignment sets saving and the negation makes the result false. As built stays put, the
    // next round tries the same spot and kind again.
    if (!TryToBuild(NextKind(), spots[size_t(built)])) return !(saving = true);
    ++built;
    return true;
}

// The lowest tower of a level below `below`, of equals the one that was built first.
bool RulePlayer::Raise(int below) {
    TowerModel* lowest = nullptr;
    for (TowerModel* tower : GameData::Instance().ListActiveTower) {
        // Levels 3 and 4 are the two branches and the end of raising, so the limit is 3 even for a
        // plan that goes to 4: a tower at 2 may still take a branch, one at 3 is done. With a
        // limit of 2 no tower gets into a branch.
        if (tower->level >= std::min(below, 3)) continue;
        if (HighestLevel(tower->id) <= tower->level) continue;
        // The level counts before the rank: level 1 on the fifth spot goes before level 2 on the
        // best.
        if (!lowest || std::pair(tower->level, Rank(*tower)) < std::pair(lowest->level, Rank(*lowest)))
            lowest = tower;
    }
    if (!lowest) return false;
    // The step from level 2 chooses the branch. Where the map allows level 4 the towers take
    // branch 0 and 1 in turn, counted by branches; where it ends at 3 they take 0.
    const bool bothBranches = HighestLevel(lowest->id) > 3, isBranch = lowest->level == 2;
    if (!TryToRaise(*lowest, isBranch && bothBranches ? branches % 2 : 0)) return !(saving = true);
    branches += isBranch;
    return true;
}

// Below 0: there is no next step.
static int PriceOfNextStep(const TowerModel& tower, int skill) {
    return TowerSkillParameter::Instance().GetUltimateSkillUpgradeCost(
        tower.id, TowerParameter::GetUltimateBranchByLevel(tower.level), skill,
        tower.towerUltimateController->currentLevelUpgrade.at(size_t(skill)) + 1);
}

// The next step of a skill for the tower that has learnt least; whoever goes by his eye takes the cheapest one.
bool RulePlayer::Teach() {
    struct Lesson {
        int order = 0, rank = 0, skill = 0;
        TowerModel* tower = nullptr;
    };
    if (!plan.teaches) return false;
    std::optional<Lesson> next;
    for (TowerModel* tower : GameData::Instance().ListActiveTower) {
        if (!tower->towerUltimateController) continue;
        const std::vector<int>& learnt = tower->towerUltimateController->currentLevelUpgrade;
        // Of equals the first is taken: {2, 1} gives skill 1, {1, 1} gives skill 0.
        const int skill = int(std::ranges::min_element(learnt) - learnt.begin());
        const int price = PriceOfNextStep(*tower, skill);
        if (price < 0) continue;
        // Towers compete by price for the eye, otherwise by the sum of steps learnt, so {1, 2}
        // counts 3. On a tie the better spot wins.
        const int order = plan.goesByEye ? price : std::accumulate(learnt.begin(), learnt.end(), 0);
        if (!next || std::pair(order, Rank(*tower)) < std::pair(next->order, next->rank))
            next = {order, Rank(*tower), skill, tower};
    }
    if (!next) return false;
    if (!TryToTeach(*next->tower, next->skill)) return !(saving = true);
    return true;
}

// On a free spot any tower, on a tower any next step.
void RulePlayer::TapAnywhere() {
    constexpr int kSeldom = 5;  // percent: every five seconds; most taps hit nothing
    if (!Random::Percent(kSeldom)) return;
    const int spot = Random::Range(0, int(BuildRegionManager::Instance().listRegions.size()));
    // The upper end isn't drawn, as the indexes above and below need: this is 0 or 1.
    const int either = Random::Range(0, 2);
    const auto& towers = GameData::Instance().ListActiveTower;
    const auto tower = std::ranges::find(towers, spot, &TowerModel::regionID);
    if (tower == towers.end()) {
        const int kind = plan.kinds[size_t(Random::Range(0, int(plan.kinds.size())))];
        // The result is dropped, since a child that can't pay just forgets about it.
        if (HighestLevel(kind) >= 0) TryToBuild(kind, spot);
    } else if ((*tower)->towerUltimateController) {
        TryToTeach(**tower, either);
    } else {
        const int branch = (*tower)->level == 2 ? either : 0;
        // From level 2 branch 0 leads to 3 and branch 1 to 4. On a map that ends at 3, branch 0
        // passes (3 > 2) and branch 1 doesn't (3 > 3).
        if (HighestLevel((*tower)->id) > (*tower)->level + branch) TryToRaise(**tower, branch);
    }
}

bool RulePlayer::TryToBuild(int kind, int spot) {
    // The gold is checked before the hand is called; the hands rely on it and don't check again.
    return GameData::Instance().CanPay(TowerParameter::Instance().GetPrice(kind, 0)) &&
           BuildTower(kind, spot);
}
bool RulePlayer::TryToRaise(TowerModel& tower, int branch) {
    const int price =
        TowerParameter::Instance().GetPrice(tower.id, TowerParameter::GetNextLevel(tower.level, branch));
    return GameData::Instance().CanPay(price) && RaiseTower(tower, branch);
}
bool RulePlayer::TryToTeach(TowerModel& tower, int skill) {
    return GameData::Instance().CanPay(PriceOfNextStep(tower, skill)) && TeachTower(tower, skill);
}

// --- heroes' skills ---------------------------------------------------------------------------------------

static std::vector<Vector2> Places(const auto& units) {
    std::vector<Vector2> places;
    for (const auto* unit : units) places.push_back(unit->transform().Position());
    return places;
}

// Where most of the others are around. A child takes any.
static Vector2 MiddleOfTheCrowd(const std::vector<Vector2>& crowd, bool anybody) {
    // The result is the place of one unit, not an average. Each unit counts itself too, which
    // changes nothing in the comparison. The crowd must not be empty.
    constexpr float kAround = 1.2f;
    const auto others = [&](Vector2 place) {
        return std::ranges::count_if(crowd, [&](Vector2 other) { return Distance(place, other) < kAround; });
    };
    return anybody ? crowd[size_t(Random::Range(0, int(crowd.size())))]
                   : *std::ranges::max_element(crowd, {}, others);
}

void RulePlayer::CastSkills() {
    constexpr size_t kCrowd = 3;
    const SceneObject* skills = SceneObject::FindByName("Canvas")->FindChild("Hud/Heroes/Skills");
    const auto& enemies = GameData::Instance().ListActiveEnemy;
    if (plan.castsWithin < 0) return;
    for (const SceneObject* button : skills->Children()) {
        if (!button->GetComponent<Button>()->interactable) continue;
        const double now = Clock::Time(), soon = double(Random::Range(0.f, plan.castsWithin));
        // try_emplace keeps the time drawn first, although a new one is drawn at each call. A
        // skill seen ready at 100 that draws 7.5 stays due at 107.5.
        const auto when = casts.try_emplace(button, now + soon).first;
        // A due skill waits for three enemies and keeps its time, so it is cast as soon as the
        // third one appears.
        if (now < when->second || enemies.size() < kCrowd) continue;
        const Vector2 beside = Random::InsideUnitCircle().Normalized() * plan.castsBeside;
        const bool anybody = plan.isChild || Random::Percent(plan.missesCrowd);
        // The entry goes only after a cast that came about. A failed one is tried again at the
        // next call, and a new delay is drawn once the skill is ready again.
        if (CastSkill(*button, MiddleOfTheCrowd(Places(enemies), anybody) + beside)) casts.erase(when);
    }
}

static float WayToTheDoor(const EnemyModel* enemy) {
    const MonsterPathAnchor& here = enemy->monsterPathData->firstAnchor;
    return here.lineData->length - here.Way();
}

void RulePlayer::SendHeroes() {
    constexpr double kBetweenOrders = 6;
    if (!plan.goesByEye || Clock::Time() < nextOrder) return;
    std::vector<EnemyModel*> enemies = GameData::Instance().ListActiveEnemy;
    // WayToTheDoor reads monsterPathData, so whoever has none must be gone before the search.
    std::erase_if(enemies, [](const EnemyModel* enemy) { return enemy->IsAir || !enemy->monsterPathData; });
    if (enemies.empty()) return;
    // Set only when there is somebody to meet, so an empty road doesn't delay the next order.
    nextOrder = Clock::Time() + kBetweenOrders;
    const Vector3 place = (*std::ranges::min_element(enemies, {}, WayToTheDoor))->transform().Position();
    for (const int id : BattleMode::Current().Heroes())
        HeroesManager::Instance().MoveHeroToAssignedPosition(id, place);
}

constexpr int kLadle = 2, kSock = 3;  // in the bag

// Help is called when a crowd is about to get in; gold helps at once, and soup whoever is hurt.
static std::vector<Vector2> WhereHelpIsNeeded(int item) {
    constexpr float kNear = 4;
    if (item == kLadle) {
        std::vector<CharacterModel*> hurt = GameData::Instance().ListActiveAlly;
        // Whoever has more than 70 percent of his health is left out: 71 of 100 is well, 69 is
        // hurt.
        std::erase_if(hurt, [](const CharacterModel* unit) {
            constexpr float kWell = 0.7f;
            return float(unit->GetCurHp()) > kWell * float(unit->GetMaxHp());
        });
        return Places(hurt);
    }
    std::vector<EnemyModel*> enemies = GameData::Instance().ListActiveEnemy;
    std::erase_if(enemies, [&](const EnemyModel* enemy) {
        if (!enemy->monsterPathData) return true;
        const Vector2 gate(enemy->monsterPathData->firstAnchor.lineData->endPoint);
        // For the sock any enemy on a path counts; for other items only one within 4 of its line's
        // end.
        return item != kSock && Distance(Vector2(enemy->transform().Position()), gate) > kNear;
    });
    return Places(enemies);
}

void RulePlayer::UseItem() {
    const size_t enough = plan.item == kLadle ? 2 : 4;
    if (plan.item < 0) return;
    const std::vector<Vector2> crowd = WhereHelpIsNeeded(plan.item);
    if (crowd.size() < enough) return;
    const std::string place = "Hud/Corner/Late/Bag/Place/Items/Panel/" + std::to_string(plan.item);
    const SceneObject* item = SceneObject::FindByName("Canvas")->FindChild(place);
    if (!item->GetComponent<Button>()->interactable) return;
    // The click takes the item in hand and the tap puts it down, so they must come in this order.
    item->GetComponent<Gameplay::PowerUpItem>()->OnClick();
    hand::Tap(MiddleOfTheCrowd(crowd, plan.isChild));
}

std::string WhoIsLeft() {
    std::string text = "wave " + std::to_string(GameData::Instance().CurrentWave);
    for (const EnemyModel* enemy : GameData::Instance().ListActiveEnemy)
        text += ", " + EnemyDescription::Instance().GetEnemyName(enemy->Id) + " at " +
                std::to_string(enemy->transform().Position().x) + " " +
                std::to_string(enemy->transform().Position().y);
    return text;
}

// --- without taps -----------------------------------------------------------------------------------------

bool RulePlayer::BuildTower(int kind, int spot) {
    GameData::Instance().TryToPay(TowerParameter::Instance().GetPrice(kind, 0));
    SpawnTower::Instance().Build(kind, 0, spot);
    return true;
}

bool RulePlayer::RaiseTower(TowerModel& tower, int branch) {
    tower.Upgrade(branch);
    return true;
}

bool RulePlayer::TeachTower(TowerModel& tower, int skill) {
    // The price is asked before BuyStep, because it depends on the level learnt so far and would
    // be that of the following step afterwards.
    GameData::Instance().TryToPay(PriceOfNextStep(tower, skill));
    tower.towerUltimateController->BuyStep(skill);
    return true;
}

bool RulePlayer::CastSkill(const SceneObject& button, Vector2 place) {
    HeroesManager::Instance().CastHeroSkillToAssignedPosition(button.GetComponent<SelectHeroSkill>()->heroID,
                                                              place);
    return true;
}

}  // namespace varnholt
