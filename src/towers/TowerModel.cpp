/*
 * Leads one tower through its lives: it connects the parts once, and from then on the object is
 * built, appears, is upgraded or sold, and returns to the pool. When it is built, appears or
 * returns, the model first calls the matching hook of its controllers and then raises an event for
 * others. StartBuild must come before Appear. An upgrade starts a different object on the same
 * spot and parks this one. Gold, the list of active towers and the current selection are kept in
 * GameData.
 */
#include "towers/TowerModel.h"

#include "battle/GameData.h"
#include "battle/UIRootController.h"
#include "runtime/animation/FigureRenderer.h"
#include "runtime/base/Log.h"
#include "runtime/scene/Describe.h"
#include "towers/SpawnTower.h"
#include "towers/TowerAttack.h"
#include "towers/TowerFindEnemyController.h"
#include "towers/TowerPresentation.h"
#include "towers/TowerUltimate.h"
#include "towers/ui/BuildRegion.h"
#include "towers/ui/RangeCircle.h"
#include "towers/ui/UpgradeTowerPopup.h"
#include "units/Effects.h"

namespace varnholt {

// --- numbers -----------------------------------------------------------------------------------------------

static int Raised(int value, int percent) { return int(float(value) * (1 + float(percent) / 100)); }

// Raised cuts off the fraction: 15 with a bonus of 10 percent is 16.5 and becomes 16.
int TowerModel::finalDamagePhysics_min() const {
    return Raised(OriginalParameter.damage_Physics_min, bonusDmgPercent);
}
int TowerModel::finalDamagePhysics_max() const {
    return Raised(OriginalParameter.damage_Physics_max, bonusDmgPercent);
}
int TowerModel::finalDamageMagic_min() const {
    return Raised(OriginalParameter.damage_Magic_min, bonusDmgPercent);
}
int TowerModel::finalDamageMagic_max() const {
    return Raised(OriginalParameter.damage_Magic_max, bonusDmgPercent);
}
int TowerModel::finalCriticalStrikeChange() const {
    return Raised(OriginalParameter.criticalStrikeChance, bonusCriticalStrikeChange);
}

// --- a life ------------------------------------------------------------------------------------------------

// Runs before the created hooks of the components below, which find everything here.
void TowerModel::OnCreate() {
    OriginalParameter = TowerParameter::Instance().GetTowerParameter(id, level);
    buffsHolder = GetComponent<BuffsHolder>();
    towerAttackController = GetComponentInChildren<TowerAttackController>();
    towerFindEnemyController = GetComponentInChildren<TowerFindEnemyController>();
    towerSoundController = GetComponent<TowerSoundController>();
    towerUltimateController = GetComponentInChildren<TowerUltimateController>(true);
    controllers = GetComponentsInChildren<TowerController>(true);
    // Must come after the lookups above, and towerModel must be set before Initialize: the attack
    // controller's hook reaches towerFindEnemyController and buffsHolder through it.
    for (TowerController* controller : controllers) {
        controller->towerModel = this;
        controller->Initialize();
    }
}

void TowerModel::StartBuild(int towerID, int towerLevel, int spot) {
    constexpr float kDust = 2;  // seconds
    regionID = spot;
    const Vector2 place = BuildRegionManager::Instance().Region(spot).transform().Position();
    SpawnFX::Instance().GetEffect(SpawnFX::EFFECT_BUILD_TOWER).Init(kDust, place);
    // Level 0 is a new tower and no upgrade, so it doesn't get this sound.
    if (towerLevel > 0 && towerSoundController)
        TowerControlSoundController::Instance().PlayUpgradeNormal(towerID);
    GameData::Instance().AddTowerToActiveList(this);
    // Before the hooks, because attackers compute their damage from the buffs in OnBuildFinished;
    // buffs from the last life would otherwise count.
    buffsHolder->ResetBuffs();
    for (TowerController* controller : controllers) controller->OnBuildFinished();
    OnBuildFinished(this);
}

void TowerModel::Appear() {
    for (TowerController* controller : controllers) controller->OnAppear();
    OnAppearEvent.Dispatch();
}

void TowerModel::Upgrade(int ultiNo) {
    const TowerParameter& table = TowerParameter::Instance();
    const int newLevel = TowerParameter::GetNextLevel(OriginalParameter.level, ultiNo);
    // This test and the payment come before any change, so a refused upgrade leaves the tower
    // standing as it was.
    if (OriginalParameter.level + 1 >= table.GetNumberOfLevel()) {
        Log::Error("Can't upgrade: Max level!");
        return;
    }
    if (!GameData::Instance().TryToPay(table.GetPrice(id, newLevel))) return;
    TowerModel& newTower = *SpawnTower::Instance().Get(OriginalParameter.id, newLevel);
    // Raised while the old tower still stands and works, so listeners can hand things over from
    // one to the other.
    OnUpgrade(this, &newTower);
    newTower.transform().SetPosition(transform().Position());
    // The new gun goes on pointing where the old one did, so it doesn't jump.
    if (gun && newTower.gun) newTower.gun->SetRotation(gun->Rotation());
    newTower.StartBuild(OriginalParameter.id, newLevel, regionID);
    newTower.Appear();
    // Has to follow StartBuild, which resets the new tower's buffs, and Appear, whose hooks set
    // range and reload time back to the unbuffed values. It also has to come before this tower is
    // parked.
    buffsHolder->CopyBuff(*newTower.buffsHolder);
    // Not sold but replaced; the flag is handed on to GameData.
    ReturnPool(false);
    Log::Info("Upgrade Tower Done!");
}

// Its object goes at once; what is seen falling down is an effect.
void TowerModel::ShowRuin() const {
    constexpr float kFall = 0.8f;  // seconds
    EffectController& ruin = SpawnFX::Instance().GetEffect("TowerSold");
    // Lends the tower's own figure to the effect, so one effect serves towers of different looks.
    ruin.Ensure<FigureRenderer>().figure = Ensure<FigureRenderer>().figure;
    ruin.Init(kFall, Vector2(transform().Position()));
}

void TowerModel::Sell() {
    GameData::Instance().IncreaseMoney(OriginalParameter.value);
    TowerControlSoundController::Instance().PlaySell();
    BuildRegionManager::Instance().Region(regionID).DisplayBuildable();
    OnSell(this);
    // Has to happen before ReturnPool, while the figure and position are still those of the
    // standing tower. Without a figure on the root there is nothing to show falling.
    if (GetComponent<FigureRenderer>()) ShowRuin();
    ReturnPool(true);
}

void TowerModel::ReturnPool(bool isSold) {
    GameData::Instance().RemoveTowerFromActiveList(this, isSold);
    // The object is parked before the hooks run, so these should only tidy up and not start
    // anything that needs further frames.
    SpawnTower::Instance().Push(object());
    for (TowerController* controller : controllers) controller->OnReturnPool();
    OnReturnToPool(this);
}

void TowerModel::ChooseTower() {
    if (IsSilent) return;
    GameData& battle = GameData::Instance();
    Gameplay::UIRootController::Instance().upgradeTowerPopupController->Init(*this);
    BuildRegionManager::Instance().currentTowerRegionIDSelected = regionID;
    battle.RecordingPosition = false;
    battle.CurrentTowerSelected = this;
}

void TowerModel::UnChooseTower() {
    GameData& battle = GameData::Instance();
    Gameplay::UIRootController::Instance().upgradeTowerPopupController->Close();
    TowerRangeController::Current().HideRange();
    battle.RecordingPosition = false;
    battle.CurrentTowerSelected = nullptr;
}

CanUpgradeStatus TowerModel::GetUpgradeEnable(int towerLevel) const {
    // A branch is priced itself, another level by its successor: for 1 the price of the next level
    // is asked, for 3 the price of 3.
    const int price = TowerParameter::Instance().GetPrice(
        id, TowerParameter::IsBranch(towerLevel) ? towerLevel : TowerParameter::GetNextLevel(towerLevel));
    // A price below 0 stands for a level that can't be bought, so it must be sorted out before
    // CanPay sees it.
    if (price < 0) return CanUpgradeStatus::MaxUpgrade;
    return GameData::Instance().CanPay(price) ? CanUpgradeStatus::CanUpgrade
                                              : CanUpgradeStatus::CannotUpgrade;
}

COMPONENT(TowerModel) {
    FIELDS(id, level, bonusDmgPercent, bonusCriticalStrikeChange, gun, gunBarrel, OnAppearEvent);
}

}  // namespace varnholt
