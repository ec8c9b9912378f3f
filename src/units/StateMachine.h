// What drives a unit: one state at a time, which decides when to hand over and to which other. Every machine
// is built once for each life of its unit:
//
//     AddState(EntityStateEnum::HeroIdle, std::make_unique<NewHeroIdleState>(*this, hero));
//     CreateTransition(EntityStateEnum::HeroIdle, EntityStateEnum::HeroMove);
//
// Others steer a unit by an input to its current state, which may take no notice:
//
//     enemy->SetSpecialStateDuration(2);
//     enemy->GetFSMController()->OnInput(StateInputType::SpecialState);
//
// Units make their machine when it is first needed, and start it once they hold it:
//
//     machine = std::make_shared<NewAllyFsmController>(*this);
//     machine->Start();
#pragma once

#include <array>
#include <functional>
#include <memory>
#include <span>
#include <variant>
#include <vector>

#include "runtime/base/Math.h"
#include "runtime/scene/Object.h"

namespace varnholt {

class CharacterModel;
class EnemyModel;
class EntityFSMController;

enum class EntityStateEnum {
    None,
    // Heroes, pets and soldiers.
    HeroIdle,
    HeroWakeUp,
    HeroMovetoTarget,
    HeroMeleeAtk,
    HeroRangeAtk,
    HeroIdleForAWhile,
    HeroMove,
    HeroDie,
    HeroSpecialState,
    HeroDisappear,
    HeroDestroy,
    // Enemies.
    EnemyMove,
    EnemyWaitForAtk,
    EnemyAttack,
    EnemyRangerAtk,
    EnemyRest,
    EnemySpecialState,
    EnemyDie
};
inline constexpr size_t kEntityStates = size_t(EntityStateEnum::EnemyDie) + 1;

enum class StateInputType {
    UserAssignPosition,  // the new post
    MonsterInAtkRange,   // the enemy
    Die,
    SpecialState,  // its length and animation have been set on the unit before
    Disappear,
    Resurge,
    SetEnemyIdleWaitForMeleeAtk,  // the friendly unit that comes
    HeroMeleeAttackEnemy,         // the friendly unit that struck
    PetReachFollowSpot,
    PetFarFromOwner,
    ThePetOwnerIsMoving
};
// What an input carries.
using StateArgument = std::variant<std::monostate, runtime::Vector3, EnemyModel*, CharacterModel*>;

class NewEntityState {
public:
    explicit NewEntityState(EntityFSMController& fsmController) : fsmController(fsmController) {}
    virtual ~NewEntityState() = default;
    NewEntityState(const NewEntityState&) = delete;

    EntityStateEnum entityStateEnum = EntityStateEnum::None;  // its key in the machine

    virtual void Update(float /*dt*/) {}
    virtual void OnInput(StateInputType /*inputType*/, const StateArgument& /*argument*/) {}
    virtual void OnStartState() {}
    virtual void OnExitState() {}

    void InitTransition(EntityStateEnum stateEnum, NewEntityState& state);  // the first one given stays
    // Hands over, if this is the current state and may hand over to that one. Else nothing happens, so a call
    // that comes too late does no harm.
    void SetTransition(EntityStateEnum stateEnum);

protected:
    // For the end of a walk or a fade: asks for that state, if the machine is still there.
    std::function<void()> Later(EntityStateEnum stateEnum);

    EntityFSMController& fsmController;

private:
    std::array<NewEntityState*, kEntityStates> targetEnumToTargetState{};
};

// A unit holds its machine in a std::shared_ptr and may let go of it at any time, also in the middle of a
// step.
class EntityFSMController : public runtime::Object, public std::enable_shared_from_this<EntityFSMController> {
public:
    ~EntityFSMController() override = default;

    // Enters the first state. The unit must know its machine by then, since others may already ask for it.
    void Start() { SetCurrentState(StateOf(firstState)); }
    NewEntityState* GetCurrentState() const { return currentState; }
    EntityStateEnum GetCurrentStateEnum() const {
        return currentState ? currentState->entityStateEnum : EntityStateEnum::None;
    }
    void SetCurrentState(NewEntityState& state);  // without the old one's exit: see SetTransition
    void OnUpdate(float dt);
    // To the current state. Answers whether that has handed over.
    bool OnInput(StateInputType inputType, const StateArgument& argument = {});

protected:
    void AddState(EntityStateEnum stateEnum, std::unique_ptr<NewEntityState> state);
    // Runs beside the current state, whichever that is. The one added last runs first.
    void AddBackgroundState(std::unique_ptr<NewEntityState> state) {
        backgroundStates.push_back(std::move(state));
    }
    void CreateTransition(EntityStateEnum fromState, EntityStateEnum toState);
    void CreateTransitions(EntityStateEnum fromState, std::initializer_list<EntityStateEnum> toStates) {
        for (const EntityStateEnum toState : toStates) CreateTransition(fromState, toState);
    }
    // From all that have been added by now.
    void CreateTransitionFromAllState(EntityStateEnum toState,
                                      std::initializer_list<EntityStateEnum> exceptionStates = {});
    EntityStateEnum firstState = EntityStateEnum::HeroIdle;

private:
    NewEntityState& StateOf(EntityStateEnum stateEnum) const;

    std::array<std::unique_ptr<NewEntityState>, kEntityStates> stateDictionary;
    std::vector<std::unique_ptr<NewEntityState>> backgroundStates;
    NewEntityState* currentState = nullptr;
    int changes = 0;  // of the current state
};

}  // namespace varnholt
