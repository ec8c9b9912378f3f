/*
 * Keeps a barracks tower manned: it spawns soldiers, sends them to places around a rally point and
 * replaces the fallen. The array listAllyControl is the shared state; an empty entry is a free
 * place, and its index also decides where the soldier stands. OnAppear starts a life with delayed
 * calls, after which OnFrame watches for free places and runs the countdown. Each spawn fills the
 * places, then dispatches OnSpawnAllies so that skills can be taught, and only then sends the
 * newcomers off. Upgrade and sale both end in DismissAllies.
 */
#include "towers/barracks/TowerSpawnAllyController.h"

#include <algorithm>

#include "runtime/base/Log.h"
#include "runtime/base/Random.h"
#include "runtime/scene/Describe.h"
#include "runtime/time/Tween.h"
#include "towers/barracks/AlliesManager.h"
#include "towers/barracks/AllyControllers.h"
#include "towers/barracks/AllyModel.h"
#include "towers/barracks/SpawnAlly.h"
#include "towers/ui/BuildRegion.h"
#include "units/Effects.h"
#include "units/TableUnits.h"
#include "units/UnitSounds.h"

namespace varnholt {

// Skips free places, so actions can take their soldier by reference.
template <class Action>
void TowerSpawnAllyController::ForEachAlly(Action action) const {
    for (AllyModel* ally : listAllyControl)
        if (ally) action(*ally);
}

// --- a life -----------------------------------------------------------------------------------------------

void TowerSpawnAllyController::Initialize() {
    const Tower& row = towerModel->OriginalParameter;
    // TowerModel_OnUpgrade of the previous tower finds this controller through that field.
    towerModel->towerSpawnAllyController = this;
    towerModel->OnUpgrade.Add(*this, &TowerSpawnAllyController::TowerModel_OnUpgrade);
    towerModel->OnSell.Add(*this, &TowerSpawnAllyController::TowerModel_OnSell);
    towerModel->buffsHolder->OnBuffValueChanged.Add(*this, &TowerSpawnAllyController::OnBuffValueChanged);
    // This event names a tower, and the handler drops orders meant for other ones.
    AlliesManager::Instance().onAlliesMoveToAssignedPosition.Add(
        *this, &TowerSpawnAllyController::Instance_onAlliesMoveToAssignedPosition);
    SpawnAlly::Instance().PushAlliesToPool(row.id, row.level, kMostAllies);
    // There are only three places. With 5 wanted, two would count as missing forever, and OnFrame
    // would open the door after every reload for nobody.
    desiredAlliesNumber = std::min(desiredAlliesNumber, kMostAllies);
}

// The soldiers come when the tower has landed.
void TowerSpawnAllyController::OnAppear() {
    constexpr float kUntilSpawn = 0.2f, kUntilChecks = 1;
    listAllyControl.fill(nullptr);
    towerModel->IsSilent = startChecking = false;
    rallyPoint = currentTargetPosition;
    // The origin stands for no order from the player, so the gathering point of the build spot is
    // used. The position is read only here, so one handed over by an earlier tower must have
    // arrived before.
    if (rallyPoint == Vector2{}) {
        const auto& spots = BuildRegionManager::Instance().listRegions;
        rallyPoint = spots.at(size_t(towerModel->regionID))->spawnAllyPosition->Position();
    }
    untilReplaced.Start(InSeconds(towerModel->OriginalParameter.reload));
    // The first soldiers come after 0.2 seconds and checking starts after 1. In between OnFrame
    // holds the countdown, and SpawnAllies can tell the first group from replacements.
    CustomInvoke(&TowerSpawnAllyController::SpawnAllAllies, kUntilSpawn);
    CustomInvoke(&TowerSpawnAllyController::SetStartChecking, kUntilChecks);
}

void TowerSpawnAllyController::OnReturnPool() {
    listAllyControl.fill(nullptr);
    towerModel->IsSilent = startChecking = false;
    // Otherwise the next life of this tower would begin with the old rally point.
    currentTargetPosition = {};
}

void TowerSpawnAllyController::TowerModel_OnUpgrade(TowerModel* oldTower, TowerModel* newTower) {
    Log::Info("tower upgrade from " + std::to_string(oldTower->level) + " to " +
              std::to_string(newTower->level));
    // The new tower may have no soldiers of its own; then there is nobody to hand the position to.
    if (TowerSpawnAllyController* next = newTower->towerSpawnAllyController)
        next->currentTargetPosition = currentTargetPosition;
    DismissAllies(SpawnFX::EFFECT_UPGRADE_TOWER_ON_ALLY, 1);
}

void TowerSpawnAllyController::TowerModel_OnSell(TowerModel*) {
    DismissAllies(SpawnFX::EFFECT_SELL_TOWER_ON_ALLY, 0.5f);
}

void TowerSpawnAllyController::DismissAllies(std::string_view effectName, float effectTime) {
    // A tower upgraded or sold within its first 0.2 seconds still has this call waiting, and
    // soldiers would come after the dismissal.
    CustomCancelInvoke(&TowerSpawnAllyController::SpawnAllAllies);
    ForEachAlly([&](AllyModel& ally) {
        // The effect takes the soldier's position before he is returned.
        SpawnFX::Instance().GetEffect(effectName).Init(effectTime, Vector2(ally.transform().Position()));
        ally.ReturnPool(0);
    });
}

void TowerSpawnAllyController::OnBuffValueChanged(std::string_view, bool) {
    // Asks for the value anew whichever buff changed, so the arguments are not needed.
    towerModel->IsSilent = towerModel->buffsHolder->GetBuffsValue(silentBuffKeys) > 0;
}

// --- soldiers come and fall -------------------------------------------------------------------------------

int TowerSpawnAllyController::GetNumberOfLivingAllies() const {
    int living = 0;
    ForEachAlly([&](AllyModel&) { ++living; });
    return living;
}

bool TowerSpawnAllyController::IsAnyoneFighting() const {
    return std::ranges::any_of(listAllyControl, [](const AllyModel* ally) {
        // A soldier still on his way to a target counts as fighting too.
        return ally && (ally->curState == EntityStateEnum::HeroMovetoTarget ||
                        ally->curState == EntityStateEnum::HeroMeleeAtk);
    });
}

// All that are missing come back together. While nobody is missing, the time stands still.
void TowerSpawnAllyController::OnFrame() {
    const int missing = desiredAlliesNumber - GetNumberOfLivingAllies();
    // The countdown is full after a spawn and is held until someone falls. With a reload of 10
    // seconds, if a second soldier falls 4 seconds after the first, both return 10 seconds after
    // the first fell.
    if (!startChecking || towerModel->IsSilent || missing == 0) return untilReplaced.Hold();
    if (!untilReplaced.IsOver()) return;
    untilReplaced.Start(InSeconds(towerModel->OriginalParameter.reload));
    SpawnAllies(missing);
}

void TowerSpawnAllyController::SpawnAllies(int amount) {
    const Tower& row = towerModel->OriginalParameter;
    // The places are noted first, because the last loop must send only the newcomers and not those
    // already standing. With places 0 and 2 free and an amount of 2, this holds 0 and 2.
    std::vector<size_t> places;
    for (size_t i = 0; i < listAllyControl.size() && int(places.size()) < amount; ++i)
        if (!listAllyControl[i]) places.push_back(i);
    OpenDoor();
    for (const size_t place : places) {
        AllyModel& ally = SpawnAlly::Instance().Get(row.id, row.level);
        // The soldier gets his values and position while inactive, so he does not appear with
        // those of an earlier life.
        ally.InitFromTower(row, *this);
        ally.transform().SetPosition(spawnPosition->Position());
        ally.SetActive(true);
        if (startChecking) ally.unitSoundController->PlayRespawn();  // back from tea
        listAllyControl[place] = ally;
    }
    // Comes after all places are filled, since the skill methods below walk listAllyControl and
    // would miss anyone not yet in it.
    OnSpawnAllies.Dispatch();
    for (const size_t place : places) SendToPlace(place);
}

void TowerSpawnAllyController::OpenDoor() {
    constexpr float kHeight = 0.11f, kOpens = 0.2f, kStaysOpen = 1, kCloses = 0.6f;
    if (!door) return;
    // A second opening may begin while the first still runs; stopping it and starting from the
    // closed position keeps the two from pulling at the door together. It is up after 0.2 seconds,
    // starts down at 1.2 and is shut at 1.8.
    Tween::StopAll(*door);
    door->SetLocalPosition({});
    Tween::LocalMoveY(*door, kHeight, kOpens);
    Tween::LocalMoveY(*door, 0, kCloses).SetDelay(kOpens + kStaysOpen);
}

void TowerSpawnAllyController::RemoveAllyFromListControl(const AllyModel& ally) {
    const auto place = std::find(listAllyControl.begin(), listAllyControl.end(), &ally);
    // A soldier who is no longer listed, for instance after the places were cleared, changes
    // nothing and gets no roll for a quick return.
    if (place == listAllyControl.end()) return;
    *place = nullptr;
    const int ignoreReloadChance = towerModel->OriginalParameter.ignoreReloadChance;
    // Ends the wait for everyone who is missing, not just for this soldier, as OnFrame brings them
    // back together.
    if (ignoreReloadChance > 0 && Random::Percent(ignoreReloadChance)) untilReplaced.Finish();
}

// --- where they stand -------------------------------------------------------------------------------------

void TowerSpawnAllyController::SendToPlace(size_t place) {
    const auto [x, y] = offsetSpawnPosition;
    // With offsets 0.4 and 0.22 and a rally point of (5, 2), the places are (5, 2.22), (5.4, 1.78)
    // and (4.6, 1.78).
    const Vector2 around[kMostAllies] = {{0, y}, {x, -y}, {-x, -y}};
    listAllyControl[place]->allyMovementController->MoveToReadyPos(rallyPoint + around[place]);
}

void TowerSpawnAllyController::Instance_onAlliesMoveToAssignedPosition(TowerModel* tower,
                                                                       Vector2 targetPosition) {
    if (tower != towerModel) return;
    SpawnFX& effects = SpawnFX::Instance();
    const float range = InUnits(towerModel->OriginalParameter.attackRangeMax);
    // Measured from the tower; a point exactly at the range is refused. The old rally point then
    // stays.
    if ((targetPosition - Vector2(transform().Position())).Length() >= range)
        return effects.GetEffect(SpawnFX::ICON_UNMOVEABLE).Init(1, targetPosition);
    // Replacements walk to rallyPoint, while currentTargetPosition is what an upgrade hands on.
    rallyPoint = currentTargetPosition = targetPosition;
    for (size_t place = 0; place < listAllyControl.size(); ++place)
        if (listAllyControl[place]) SendToPlace(place);
    effects.GetEffect(SpawnFX::ICON_MOVEABLE_AllY).Init(2, targetPosition);
}

// --- skills of the ultimate branches ----------------------------------------------------------------------

void TowerSpawnAllyController::UnlockRangeAttackAbility(float attackRangeBonus) {
    ForEachAlly([&](AllyModel& ally) {
        ally.allyAttackController->rangeAttack = true;
        // Counted from the soldier's own range, not the current one, so teaching it again does not
        // add up. The other skills with a bonus work the same way, which matters because
        // OnSpawnAllies comes with each replacement and these methods also reach the survivors.
        ally.CurrentAttackRangeMax = ally.AttackRangeMax + attackRangeBonus;
    });
}

void TowerSpawnAllyController::AddPassiveArmor(float bonusPhysicsArmor, float bonusMagicArmor) {
    ForEachAlly([&](AllyModel& ally) {
        AllyHealthController& health = *ally.allyHealthController;
        health.SetCurrentPhysicsArmor(health.OriginPhysicsArmor + bonusPhysicsArmor);
        health.SetCurrentMagicArmor(health.OriginMagicArmor + bonusMagicArmor);
    });
}

void TowerSpawnAllyController::UnlockDodgeAbility(int dodgeRateBonus) {
    // From a base of 0, a bonus of 30 and later one of 40 leave 40, not 70.
    ForEachAlly([&](AllyModel& ally) { ally.CurrentDodgeChance = ally.DodgeChance + dodgeRateBonus; });
}

void TowerSpawnAllyController::UnlockIgnoreArmorAbility(int ignoreArmorRateBonus) {
    ForEachAlly([&](AllyModel& ally) {
        ally.CurrentIgnoreArmorChance = ally.IgnoreArmorChance + ignoreArmorRateBonus;
    });
}

void TowerSpawnAllyController::UnlockSkillSlash(float duration, float cooldown,
                                                const std::string& description, bool isActiveAtStart) {
    ForEachAlly([&](AllyModel& ally) {
        // Soldiers without this skill component are passed over.
        if (auto* slash = ally.GetComponentInChildren<AllySkillSlash>())
            slash->Init(duration, cooldown, description, isActiveAtStart);
    });
}

COMPONENT(TowerSpawnAllyController) {
    FIELDS(OnSpawnAllies, desiredAlliesNumber, offsetSpawnPosition, spawnPosition, door);
}

}  // namespace varnholt
