#include "play/RulePlayer.h"

#include <algorithm>
#include <numeric>
#include <optional>

#include "battle/BattleMode.h"
#include "towers/SpawnTower.h"
#include "towers/TowerModel.h"
#include "towers/TowerUltimate.h"
#include "towers/ui/BuildRegion.h"

namespace varnholt {

static int HighestLevel(int kind) { return BattleMode::Current().HighestTowerLevelNow(kind); }

// Each step is carried out or saved for; the plan never takes a cheaper one instead.
void RulePlayer::Act() {
    saving = false;
    while (!saving) {
        if (built >= plan.towersFirst && Raise(plan.raisedTo)) continue;
        if (saving || Build()) continue;
        if (saving || Raise(4)) continue;
        if (saving || Teach()) continue;
        return;  // there is nothing left to do
    }
}

int RulePlayer::NextKind() const {
    for (int i = 0; i < 4; ++i) {
        const int kind = plan.kinds[size_t(built + i) % 4];
        if (HighestLevel(kind) >= 0) return kind;
    }
    throw std::logic_error("the map allows no towers");
}

bool RulePlayer::Build() {
    const BuildRegionManager& regions = BuildRegionManager::Instance();
    if (built >= int(regions.listRegions.size())) return false;
    const int kind = NextKind();
    const bool canPay = GameData::Instance().CanPay(TowerParameter::Instance().GetPrice(kind, 0));
    if (!canPay || !BuildTower(kind, built)) return !(saving = true);
    ++built;
    return true;
}

// The lowest tower of a level below `below`, of equals the one that was built first.
bool RulePlayer::Raise(int below) {
    GameData& battle = GameData::Instance();
    TowerModel* lowest = nullptr;
    for (TowerModel* tower : battle.ListActiveTower) {
        if (tower->level >= std::min(below, 3)) continue;
        if (HighestLevel(tower->id) <= tower->level) continue;
        if (!lowest || std::pair(tower->level, tower->regionID) < std::pair(lowest->level, lowest->regionID))
            lowest = tower;
    }
    if (!lowest) return false;
    const bool bothBranches = HighestLevel(lowest->id) > 3;
    const int branch = lowest->level == 2 && bothBranches ? branches % 2 : 0;
    const bool isBranch = lowest->level == 2;
    const bool canPay = battle.CanPay(
        TowerParameter::Instance().GetPrice(lowest->id, TowerParameter::GetNextLevel(lowest->level, branch)));
    if (!canPay || !RaiseTower(*lowest, branch)) return !(saving = true);
    branches += isBranch;
    return true;
}

// The next step of a skill for the tower that has learnt least, of equals the one that was built first.
bool RulePlayer::Teach() {
    struct Lesson {
        int steps = 0, spot = 0, skill = 0, price = 0;
        TowerModel* tower = nullptr;
    };
    std::optional<Lesson> next;
    for (TowerModel* tower : GameData::Instance().ListActiveTower) {
        if (!tower->towerUltimateController) continue;
        const std::vector<int>& learnt = tower->towerUltimateController->currentLevelUpgrade;
        const int skill = int(std::ranges::min_element(learnt) - learnt.begin());
        const int price = TowerSkillParameter::Instance().GetUltimateSkillUpgradeCost(
            tower->id, TowerParameter::GetUltimateBranchByLevel(tower->level), skill,
            learnt.at(size_t(skill)) + 1);
        const int steps = std::accumulate(learnt.begin(), learnt.end(), 0);
        if (price < 0 || (next && std::pair(next->steps, next->spot) < std::pair(steps, tower->regionID)))
            continue;
        next = {steps, tower->regionID, skill, price, tower};
    }
    if (!next) return false;
    const bool canPay = GameData::Instance().CanPay(next->price);
    if (!canPay || !TeachTower(*next->tower, next->skill)) return !(saving = true);
    return true;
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
    TowerUltimateController& branch = *tower.towerUltimateController;
    const int step = branch.currentLevelUpgrade.at(size_t(skill)) + 1;
    GameData::Instance().TryToPay(TowerSkillParameter::Instance().GetUltimateSkillUpgradeCost(
        tower.id, TowerParameter::GetUltimateBranchByLevel(tower.level), skill, step));
    branch.BuyStep(skill);
    return true;
}

}  // namespace varnholt
