// The states of heroes, soldiers and fighting pets, and the machines that heroes and soldiers make of them.
#pragma once

#include <vector>

#include "units/StateMachine.h"

namespace varnholt {

class IAnimationController;

// Understands the orders that every friendly unit obeys, as far as it may hand over.
class NewHeroState : public NewEntityState {
public:
    NewHeroState(EntityFSMController& fsmController, CharacterModel& heroModel)
        : NewEntityState(fsmController), heroModel(heroModel) {}
    void OnInput(StateInputType inputType, const StateArgument& argument) override;

protected:
    EnemyModel* FindTargetInRange() const;
    IAnimationController& Animation() const;

    CharacterModel& heroModel;
};

// Stands and takes on the best enemy that comes within its reach.
class NewHeroIdleState : public NewHeroState {
public:
    using NewHeroState::NewHeroState;
    void OnInput(StateInputType inputType, const StateArgument& argument) override;
    void OnStartState() override;

protected:
    void LookAround();
};

// After a fight; then it goes back to its post.
class NewHeroIdleForAwhileState : public NewHeroIdleState {
public:
    using NewHeroIdleState::NewHeroIdleState;
    void Update(float dt) override;
    void OnStartState() override;

private:
    float idleCountdown = 0;
};

// A soldier comes into the battle.
class NewHeroWakeUpState : public NewHeroIdleState {
public:
    using NewHeroIdleState::NewHeroIdleState;
    void Update(float dt) override;
    void OnStartState() override;

private:
    float countdown = 0;
};

class NewHeroRangeAtkState : public NewHeroState {
public:
    using NewHeroState::NewHeroState;
    void Update(float dt) override;
    void OnStartState() override { cooldownCountdown = 0; }

private:
    float cooldownCountdown = 0;
};

class NewHeroMoveToTargetState : public NewHeroState {
public:
    using NewHeroState::NewHeroState;
    void Update(float dt) override;
    void OnInput(StateInputType inputType, const StateArgument& argument) override;
    void OnStartState() override;
    void OnExitState() override;

private:
    void Approach();

    runtime::Ref<EnemyModel> enemy;
};

class NewHeroMeleeAtkState : public NewHeroState {
public:
    using NewHeroState::NewHeroState;
    void Update(float dt) override;
    void OnInput(StateInputType inputType, const StateArgument& argument) override;
    void OnStartState() override { cooldownCountdown = 0; }

private:
    float cooldownCountdown = 0;
};

// Walks to its post.
class NewHeroMoveState : public NewHeroState {
public:
    using NewHeroState::NewHeroState;
    void OnStartState() override;
    void OnExitState() override;
};

class NewHeroDieState : public NewHeroState {
public:
    NewHeroDieState(EntityFSMController& fsmController, CharacterModel& heroModel,
                    EntityStateEnum defaultReturnState)
        : NewHeroState(fsmController, heroModel), defaultReturnState(defaultReturnState) {}
    void Update(float dt) override;
    void OnInput(StateInputType inputType, const StateArgument& argument) override;
    void OnStartState() override;

private:
    const EntityStateEnum defaultReturnState;
    float countdown = 0;
};

// Performs a skill.
class NewHeroSpecialState : public NewHeroState {
public:
    using NewHeroState::NewHeroState;
    void Update(float dt) override;
    void OnStartState() override;
    void OnExitState() override;

private:
    float countdown = 0;
};

// A soldier leaves the battle: at once, or fading out.
class NewHeroDisappearState : public NewHeroState {
public:
    NewHeroDisappearState(EntityFSMController& fsmController, CharacterModel& heroModel,
                          bool isDiappearedIntermediate)
        : NewHeroState(fsmController, heroModel), isDiappearedIntermediate(isDiappearedIntermediate) {}
    void OnStartState() override;

private:
    const bool isDiappearedIntermediate;
};

// In the background: tells the current state of each enemy that newly comes within reach.
class NewEntityDetectEnemyState : public NewEntityState {
public:
    NewEntityDetectEnemyState(EntityFSMController& fsmController, CharacterModel& heroModel)
        : NewEntityState(fsmController), heroModel(heroModel) {}
    void Update(float dt) override;

private:
    void DetectEnemies();

    CharacterModel& heroModel;
    float countdown = 0;
    std::vector<int> enemiesInReach, enemiesBefore;  // by their objects: in the last look, and before
};

class HeroFsmController : public EntityFSMController {
public:
    explicit HeroFsmController(CharacterModel& heroModel);
};

class NewAllyFsmController : public EntityFSMController {
public:
    explicit NewAllyFsmController(CharacterModel& allyModel);
};

}  // namespace varnholt
