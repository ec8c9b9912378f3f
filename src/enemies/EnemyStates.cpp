#include "enemies/EnemyStates.h"

#include <algorithm>

#include "battle/GameData.h"
#include "enemies/EnemyModel.h"
#include "runtime/base/Random.h"
#include "units/Targeting.h"

namespace varnholt {

using enum EntityStateEnum;
using enum StateInputType;

namespace {

class NewEnemyState : public NewEntityState {
public:
    NewEnemyState(EntityFSMController& fsmController, EnemyModel& enemyModel)
        : NewEntityState(fsmController), enemyModel(enemyModel) {}

    void OnInput(StateInputType inputType, const StateArgument&) override {
        if (inputType == SpecialState) SetTransition(EnemySpecialState);
    }

protected:
    CharacterModel* Target() const {
        return enemyModel.enemyFindTargetController ? enemyModel.enemyFindTargetController->Target.Get()
                                                    : nullptr;
    }
    void SetTarget(CharacterModel* unit) const {
        if (enemyModel.enemyFindTargetController) enemyModel.enemyFindTargetController->Target = unit;
    }
    void FaceTarget() const {
        if (const CharacterModel* unit = Target())
            enemyModel.Face(unit->transform().Position().x - enemyModel.transform().Position().x);
    }

    EnemyModel& enemyModel;
};

class NewEnemyMoveState : public NewEnemyState {
public:
    using NewEnemyState::NewEnemyState;

    void OnStartState() override {
        if (!enemyModel.monsterPathData) BeginPath();
        // Nobody can strike it in a tunnel, although it is on no list of the living there.
        if (!enemyModel.IsInTunnel && GameTools::IsUnderTargetOfAnyHero(&enemyModel))
            return SetTransition(EnemyWaitForAtk);
        countdownFindTarget = 0;
        enemyModel.FaceTheWay();  // a fight may have turned it round
        enemyModel.enemyAnimationController->ToRunState(enemyModel.IsUnderground
                                                            ? EnemyAnimationController::animRunUnderground
                                                            : EnemyAnimationController::animRunRight);
    }

    void Update(float dt) override {
        Rest(dt);
        LookForTarget(dt);
        if (!enemyModel.monsterPathData) return;
        LineManager::RequestMove(enemyModel, *enemyModel.monsterPathData,
                                 enemyModel.movementController->Speed * dt);
        if (enemyModel.IsAlive && fsmController.GetCurrentState() == this) ChooseRunAnimation();
    }

    void OnInput(StateInputType inputType, const StateArgument& argument) override {
        NewEnemyState::OnInput(inputType, argument);
        if (inputType == StateInputType::Die) enemyModel.monsterPathData.reset();
        if (inputType == SetEnemyIdleWaitForMeleeAtk) {
            SetTarget(std::get<CharacterModel*>(argument));
            SetTransition(EnemyWaitForAtk);
        }
    }

private:
    void BeginPath() {
        EnemyMovementController& movement = *enemyModel.movementController;
        movement.currentLine = enemyModel.OriginalParameter.isBoss ? 0 : enemyModel.moveLine;
        enemyModel.SetPath(MonsterPathData(LineManager::GetLineIndex(enemyModel.Gate, movement.currentLine)));
        countdownToRest = movement.DelayToRest();
    }

    void Rest(float dt) {
        const EnemyMovementController& movement = *enemyModel.movementController;
        if (!movement.haveRestOnTheWay) return;
        countdownToRest -= dt;
        if (countdownToRest > 0) return;
        countdownToRest += movement.DelayToRest();
        SetTransition(EnemyRest);
    }

    void LookForTarget(float dt) {
        constexpr float delayFindTarget = 0.12f;
        const EnemyAttackController* attack = enemyModel.enemyAttackController;
        if (!attack || !attack->rangeAttack || enemyModel.IsInTunnel) return;
        countdownFindTarget -= dt;
        if (countdownFindTarget > 0) return;
        countdownFindTarget = delayFindTarget;
        const std::vector<CharacterModel*>& allies = GameData::Instance().ListActiveAlly;
        const auto inRange = [&](const CharacterModel* unit) { return attack->CanShoot(unit); };
        const auto found = std::find_if(allies.rbegin(), allies.rend(), inRange);
        if (found == allies.rend()) return;
        SetTarget(*found);
        SetTransition(EnemyRangerAtk);
    }

    // Up and down have pictures of their own from 60 to 120 degrees. What walks exactly to the right stays as
    // it is.
    void ChooseRunAnimation() const {
        constexpr float kTangent60 = 1.7320508f;
        EnemyAnimationController& animation = *enemyModel.enemyAnimationController;
        if (enemyModel.IsUnderground)
            return animation.ToRunState(EnemyAnimationController::animRunUnderground);
        const Vector3 way = enemyModel.transform().Position() - enemyModel.CachedPosition;
        const float steep = std::abs(way.x) * kTangent60;
        if (std::abs(way.y) > steep) {
            animation.ToRunState(way.y > 0 ? EnemyAnimationController::animRunUp
                                           : EnemyAnimationController::animRunDown);
        } else if (std::abs(way.y) < steep && (way.y != 0 || way.x < 0)) {
            animation.ToRunState(EnemyAnimationController::animRunRight);
            enemyModel.Face(way.x);
        }
    }

    float countdownToRest = 0, countdownFindTarget = 0;
};

// Somebody is on his way to fight it.
class NewEnemyWaitForAtkState : public NewEnemyState {
public:
    using NewEnemyState::NewEnemyState;

    void OnStartState() override {
        attackingHero = Target();
        EnemyAnimationController& animation = *enemyModel.enemyAnimationController;
        if (!enemyModel.IsUnderground) return animation.ToIdleState();
        enemyModel.IsUnderground = false;
        animation.ToSpawnFromGroundState();
    }

    void Update(float) override {
        if (!GameTools::IsUnderTargetOfASpecificHero(&enemyModel, attackingHero) ||
            !GameTools::IsValidEnemy(&enemyModel))
            SetTransition(EnemyMove);
    }

    void OnInput(StateInputType inputType, const StateArgument& argument) override {
        NewEnemyState::OnInput(inputType, argument);
        if (inputType != HeroMeleeAttackEnemy) return;
        SetTarget(std::get<CharacterModel*>(argument));
        SetTransition(EnemyAttack);
    }

private:
    Ref<CharacterModel> attackingHero;
};

class NewEnemyAttackState : public NewEnemyState {
public:
    using NewEnemyState::NewEnemyState;

    void OnStartState() override {
        countdownCooldown = CooldownTime() / 2;
        FaceTarget();
    }

    void Update(float dt) override {
        constexpr float kLeastBetweenShots = 3;
        countdownCooldown -= dt;
        if (countdownCooldown > 0) return;
        countdownCooldown = CooldownTime();
        if (!GameTools::IsUnderTargetOfASpecificHero(&enemyModel, Target())) return SetTransition(EnemyMove);
        EnemyAttackController* attack = enemyModel.enemyAttackController;
        if (!attack) return;
        if (enemyModel.OriginalParameter.attack_range_average < 0) {
            countdownCooldown = std::max(kLeastBetweenShots, countdownCooldown);
            attack->PrepareToRangeAttack();
        } else {
            attack->PrepareToMeleeAttack();
        }
    }

private:
    float CooldownTime() const {
        return enemyModel.enemyAttackController ? enemyModel.enemyAttackController->GetCooldownTime() : 0;
    }
    float countdownCooldown = 0;
};

class NewEnemyRangeAtkState : public NewEnemyState {
public:
    using NewEnemyState::NewEnemyState;

    void OnStartState() override {
        attackingHero = Target();
        countdownCooldown = 0;
    }

    void Update(float dt) override {
        countdownCooldown -= dt;
        if (countdownCooldown > 0) return;
        EnemyAttackController& attack = *enemyModel.enemyAttackController;
        countdownCooldown = attack.GetCooldownTime();
        if (enemyModel.IsInTunnel || !attack.CanShoot(attackingHero)) return SetTransition(EnemyMove);
        FaceTarget();
        attack.PrepareToRangeAttack();
    }

    void OnInput(StateInputType inputType, const StateArgument& argument) override {
        NewEnemyState::OnInput(inputType, argument);
        if (inputType != HeroMeleeAttackEnemy) return;
        SetTarget(std::get<CharacterModel*>(argument));
        SetTransition(EnemyAttack);
    }

private:
    Ref<CharacterModel> attackingHero;
    float countdownCooldown = 0;
};

// Stands still for a while.
class NewEnemyPauseState : public NewEnemyState {
public:
    using NewEnemyState::NewEnemyState;

    void Update(float dt) override {
        countdown -= dt;
        if (countdown <= 0) SetTransition(EnemyMove);
    }

protected:
    float countdown = 0;
};

class NewEnemyRestState : public NewEnemyPauseState {
public:
    using NewEnemyPauseState::NewEnemyPauseState;

    void OnStartState() override {
        const EnemyMovementController& movement = *enemyModel.movementController;
        countdown = Random::Range(movement.MinRestDuration(), movement.MaxRestDuration());
        enemyModel.enemyAnimationController->ToIdleState();
    }
};

// Whoever sent it here plays the animation. Of several who hold it the last to let go counts.
class NewEnemySpecialState : public NewEnemyPauseState {
public:
    using NewEnemyPauseState::NewEnemyPauseState;

    void OnStartState() override { countdown = enemyModel.GetSpecialStateDuration(); }
    void OnInput(StateInputType inputType, const StateArgument& argument) override {
        NewEnemyPauseState::OnInput(inputType, argument);
        if (inputType == SpecialState) countdown = std::max(countdown, enemyModel.GetSpecialStateDuration());
    }
};

class NewEnemyDieState : public NewEnemyState {
public:
    using NewEnemyState::NewEnemyState;

    void OnStartState() override {
        enemyModel.enemyAnimationController->ToDieState();
        enemyModel.ReturnPool(EnemyModel::GetDieDuration());
    }
};

}  // namespace

EnemyFsmController::EnemyFsmController(EnemyModel& enemyModel) {
    AddState(EnemyMove, std::make_unique<NewEnemyMoveState>(*this, enemyModel));
    AddState(EnemyWaitForAtk, std::make_unique<NewEnemyWaitForAtkState>(*this, enemyModel));
    AddState(EnemyAttack, std::make_unique<NewEnemyAttackState>(*this, enemyModel));
    AddState(EnemyRangerAtk, std::make_unique<NewEnemyRangeAtkState>(*this, enemyModel));
    AddState(EnemyRest, std::make_unique<NewEnemyRestState>(*this, enemyModel));
    AddState(EnemySpecialState, std::make_unique<NewEnemySpecialState>(*this, enemyModel));
    AddState(EnemyDie, std::make_unique<NewEnemyDieState>(*this, enemyModel));

    CreateTransitions(EnemyMove, {EnemyWaitForAtk, EnemyRangerAtk, EnemyRest});
    CreateTransitions(EnemyWaitForAtk, {EnemyMove, EnemyAttack});
    CreateTransitions(EnemyAttack, {EnemyMove});
    CreateTransitions(EnemyRangerAtk, {EnemyAttack, EnemyMove});
    CreateTransitions(EnemyRest, {EnemyMove});
    CreateTransitions(EnemySpecialState, {EnemyMove});
    CreateTransitionFromAllState(EnemySpecialState, {EnemyDie});
    CreateTransitionFromAllState(EnemyDie);
    firstState = EnemyMove;
}

}  // namespace varnholt
