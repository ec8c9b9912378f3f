/*
 * Answers what a friendly unit can reach, drives its state machine once a frame and binds its
 * components to it. Reach from the post is judged through CombatReach, whose squared ranges spare
 * a root for each enemy, while IsInMeleeActionRange measures from where the unit stands.
 * InitializeControllers must run before TellControllers, which walks the list it gathers.
 */
#include "units/CharacterModel.h"

#include "battle/GameData.h"
#include "enemies/EnemyModel.h"
#include "runtime/physics/Collider.h"
#include "runtime/scene/Describe.h"
#include "units/CharacterController.h"
#include "units/TableUnits.h"

namespace varnholt {

bool CombatReach::IsInMeleeRange(const EnemyModel& enemy) const {
    return !enemy.IsAir && sqMelee >= GameData::SqrDistance(post, enemy.transform().Position());
}

bool CombatReach::IsInRangerRange(const EnemyModel& enemy) const {
    if (sqRanger < 0 || (canAttackAir && enemy.IsUnderground)) return false;
    return sqRanger >= GameData::SqrDistance(post, enemy.transform().Position());
}

CombatReach CharacterModel::GetReach() const {
    const float melee = GetMeleeRange(), ranger = GetRangerRange();
    // The mark for a unit that does not shoot has to be negative, since a range of 0 squares to 0
    // and would still match an enemy right on the post.
    return {GetAssignedPosition(), melee * melee, IsRanger() ? ranger * ranger : -1, CanAttackAirEnemy()};
}

bool CharacterModel::IsInMeleeActionRange(const EnemyModel* enemy) const {
    if (!enemy) return false;
    const float reach = GetAttackRangeMin() + InUnits(enemy->OriginalParameter.body_size);
    // The tolerance is on the square, so it lengthens the reach by about 5 percent: a reach of 2
    // gives 4.4, which is a distance of nearly 2.1.
    return reach * reach * 1.1f >= GameData::SqrDistance(transform(), enemy->transform());
}

void CharacterModel::AddTarget(EnemyModel* enemy) { currentTarget = enemy; }
EnemyModel* CharacterModel::GetCurrentTarget() const { return currentTarget; }

bool CharacterModel::IsMeleeAttacking() {
    const EntityFSMController* machine = GetFSMController();
    return machine && machine->GetCurrentStateEnum() == EntityStateEnum::HeroMeleeAtk;
}

bool CharacterModel::IsEmptySpecialState() {
    // A unit without a machine counts as not performing.
    const EntityFSMController* machine = GetFSMController();
    return !machine || machine->GetCurrentStateEnum() != EntityStateEnum::HeroSpecialState;
}

bool CharacterModel::Perform(const std::string& animationName, float seconds) {
    // Duration and name are stored before the input, so that the state can read them as it begins.
    // They stay stored even if the machine refuses.
    SetSpecialStateDuration(seconds);
    SetSpecialStateAnimationName(animationName);
    EntityFSMController* machine = GetFSMController();
    return machine && machine->OnInput(StateInputType::SpecialState);
}

void CharacterModel::LookAt(const Vector3& place) {
    // Turning is done by mirroring, which sets the whole scale anew; a place with the same x gives
    // -1.
    transform().SetLocalScale({place.x > transform().Position().x ? 1.f : -1.f, 1, 1});
}

void CharacterModel::LookAtEnemy() {
    if (const EnemyModel* enemy = GetCurrentTarget()) LookAt(enemy->transform().Position());
}

float CharacterModel::GetCharacterHeight() {
    // Looked up at the first call and kept; a unit without a collider counts as 1 high.
    if (!boxCollider) boxCollider = GetComponent<BoxCollider>();
    return boxCollider ? boxCollider->size.y : 1;
}

void CharacterModel::OnFrame() {
    // A unit out of the battle is not stepped, so curState keeps its last value.
    if (!IsAlive || GameData::Instance().IsGameOver) return;
    const Ref<EntityFSMController> machine = GetFSMController();
    if (!machine) return;
    machine->OnUpdate(Clock::DeltaTime());
    if (machine) curState = machine->GetCurrentStateEnum();  // else its life ended in this step
}

// Runs before the created hooks of the components below, which find everything here.
void CharacterModel::InitializeControllers() {
    if (!buffsHolder) buffsHolder = GetComponent<BuffsHolder>();
    controllers = GetComponentsInChildren<CharacterController>(true);
    for (CharacterController* controller : controllers) {
        // Set before Initialize, so that the hook can already use the model.
        controller->characterModel = this;
        controller->Initialize();
    }
}

void CharacterModel::TellControllers(void (CharacterController::*hook)()) const {
    for (CharacterController* controller : controllers) (controller->*hook)();
}

COMPONENT(CharacterModel) { FIELDS(buffsHolder); }

}  // namespace varnholt
