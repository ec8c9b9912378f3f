/*
 * Drives heroes and allied soldiers through a battle as a state machine: stand, walk to a post,
 * close in or shoot, strike, perform a skill, die. The target is shared through the model, so a
 * state calls AddTarget before it asks for a fight, and the next state reads GetCurrentTarget.
 * Beside the current state a background state looks for enemies at short intervals and reports
 * newcomers as MonsterInAtkRange, which the idle, approach and melee states answer. The
 * constructors at the end set out which changes of state each kind of unit has.
 */
#include "units/FriendlyStates.h"

#include <algorithm>

#include "battle/GameData.h"
#include "enemies/EnemyModel.h"
#include "runtime/base/Backwards.h"
#include "runtime/render/Renderer.h"
#include "runtime/time/Tween.h"
#include "units/Targeting.h"

namespace varnholt {

using enum EntityStateEnum;
using enum StateInputType;

// --- what all have in common -------------------------------------------------------------------------------

void NewHeroState::OnInput(StateInputType inputType, const StateArgument& argument) {
    // Overrides call this first and then look at the input they add, so an order such as Die works
    // in them too. MonsterInAtkRange ends in the default, which is why shooting or walking units
    // pay no heed to newcomers.
    switch (inputType) {
        case UserAssignPosition:
            // Stored even when HeroMove is closed, as for a hero during a skill:
            // NewHeroIdleState::OnStartState later finds him away from his post and sends him
            // there.
            heroModel.SetAssignedPosition(std::get<Vector3>(argument));
            return SetTransition(HeroMove);
        case StateInputType::Die:
            return SetTransition(HeroDie);
        case SpecialState:
            return SetTransition(HeroSpecialState);
        case Disappear:
            return SetTransition(HeroDisappear);
        // Brings no position of its own; the unit walks to the one that the model already holds.
        case ThePetOwnerIsMoving:
            return SetTransition(HeroMove);
        default:
            return;
    }
}

// States that hear of a newcomer ask here again instead of using the enemy in the argument, so a
// newcomer with a lower score does not draw them from a better one.
EnemyModel* NewHeroState::FindTargetInRange() const { return GameTools::GetEnemyWithHighestScore(heroModel); }

// A missing controller becomes an exception that names the object, so the states can use the
// reference without a null check.
IAnimationController& NewHeroState::Animation() const {
    if (IAnimationController* animation = heroModel.GetAnimationController()) return *animation;
    throw std::logic_error(heroModel.object().Path() + " has no animations");
}

// --- idle --------------------------------------------------------------------------------------------------

void NewHeroIdleState::LookAround() {
    Animation().ToIdleState();
    // The background state announces an enemy only when it is new, so one that was in reach before
    // this state began has to be found here.
    if (EnemyModel* enemy = FindTargetInRange()) OnInput(MonsterInAtkRange, enemy);
}

// An order may have come while it performed a skill, or the skill has carried it away.
void NewHeroIdleState::OnStartState() {
    constexpr float kBeside = 0.1f;
    LookAround();
    const Vector2 way = heroModel.GetAssignedPosition() - heroModel.transform().Position();
    // Squared lengths are compared: 0.06 aside in both directions gives 0.0072, below 0.01, and it
    // stays; 0.1 and 0.05 give 0.0125 and it walks.
    if (way.SquaredLength() > kBeside * kBeside) SetTransition(HeroMove);
}

void NewHeroIdleState::OnInput(StateInputType inputType, const StateArgument& argument) {
    NewHeroState::OnInput(inputType, argument);
    if (inputType != MonsterInAtkRange) return;
    EnemyModel* enemy = FindTargetInRange();
    // Melee goes first, so an enemy within both reaches is met hand to hand. If neither fits, the
    // old target stays and so does the unit.
    if (heroModel.IsInMeleeRange(enemy)) {
        // Has to come before the change, since NewHeroMoveToTargetState::OnStartState takes its
        // enemy from the model.
        heroModel.AddTarget(enemy);
        SetTransition(HeroMovetoTarget);
    } else if (heroModel.IsInRangerRange(enemy)) {
        heroModel.AddTarget(enemy);
        SetTransition(HeroRangeAtk);
    }
}

// Leaves out the base version, which would send a unit away from its post back at once; here the
// walk waits for the countdown.
void NewHeroIdleForAwhileState::OnStartState() {
    LookAround();
    idleCountdown = heroModel.GetShortIdleDuration();
}

void NewHeroIdleForAwhileState::Update(float dt) {
    idleCountdown -= dt;
    // Goes through HeroMove even if the unit has not left its post, and that state drops the old
    // target.
    if (idleCountdown <= 0) SetTransition(HeroMove);
}

void NewHeroWakeUpState::OnStartState() {
    constexpr float kAppearSeconds = 0.8f;
    // It may have faded out in its last life.
    if (auto* renderer = heroModel.GetComponentInChildren<Renderer>(true)) renderer->color = {};
    // Set in every case: it ends the appear animation, and also the wait when an enemy was found
    // but OnInput asked for no fight.
    countdown = kAppearSeconds;
    if (EnemyModel* enemy = FindTargetInRange())
        OnInput(MonsterInAtkRange, enemy);
    else if (Animation().ContainAppearAnim())
        Animation().ToAppearState();
    else
        SetTransition(HeroIdle);
}

void NewHeroWakeUpState::Update(float dt) {
    countdown -= dt;
    if (countdown <= 0) SetTransition(HeroIdle);
}

// --- fights ------------------------------------------------------------------------------------------------

void NewHeroRangeAtkState::Update(float dt) {
    cooldownCountdown -= dt;
    if (cooldownCountdown > 0) return;
    // The state starts with the countdown at 0, so the first shot comes with the first Update. It
    // is set and not added to, so the overshoot is lost: a cooldown of 1 in steps of 0.4 goes 0.6,
    // 0.2, -0.2, and the shots are 1.2 seconds apart.
    cooldownCountdown = heroModel.GetAtkCooldownDuration();
    const EnemyModel* enemy = heroModel.GetCurrentTarget();
    // Checked only when a shot is due, so between shots the state outlasts an enemy that dies or
    // walks off.
    if (!GameTools::IsValidEnemy(enemy) || !heroModel.IsInRangerRange(enemy))
        return SetTransition(HeroIdleForAWhile);
    heroModel.LookAtEnemy();
    if (heroModel.IsInMeleeRange(enemy)) return SetTransition(HeroMovetoTarget);
    Animation().ToRangeAttackState();
    heroModel.DoRangeAttack();
}

void NewHeroMoveToTargetState::OnStartState() {
    // Whoever asks for this state must have set a target, because it is dereferenced right away.
    enemy = heroModel.GetCurrentTarget();
    if (enemy->enemyFindTargetController) enemy->enemyFindTargetController->AddTarget(&heroModel);
    if (EntityFSMController* machine = enemy->GetFSMController())
        machine->OnInput(SetEnemyIdleWaitForMeleeAtk, &heroModel);
    Approach();
}

void NewHeroMoveToTargetState::Approach() {
    // Arrival itself asks for HeroMeleeAtk through the callback, so Update only has to watch
    // whether the enemy gets away.
    GameTools::MoveToAttackPosition(heroModel, *enemy, heroModel.GetSpeed(), Later(HeroMeleeAtk));
}

void NewHeroMoveToTargetState::Update(float) {
    if (heroModel.IsInMeleeRange(enemy)) return;
    heroModel.AddTarget(nullptr);
    SetTransition(HeroIdleForAWhile);
}

// Otherwise the walk would go on under the next state, for instance while the unit dies.
void NewHeroMoveToTargetState::OnExitState() { Tween::StopAll(heroModel.transform()); }

void NewHeroMoveToTargetState::OnInput(StateInputType inputType, const StateArgument& argument) {
    NewHeroState::OnInput(inputType, argument);
    if (inputType != MonsterInAtkRange) return;
    EnemyModel* better = FindTargetInRange();
    if (!better || better == heroModel.GetCurrentTarget()) return;
    // The old walk must end before Approach begins another, or two tweens would pull at the same
    // transform.
    Tween::StopAll(heroModel.transform());
    // The model's target and the enemy kept here change together: Update and Approach use the
    // latter, the melee state reads the former.
    heroModel.AddTarget(better);
    enemy = better;
    Approach();
}

void NewHeroMeleeAtkState::Update(float dt) {
    cooldownCountdown -= dt;
    if (cooldownCountdown > 0) return;
    cooldownCountdown = heroModel.GetAtkCooldownDuration();
    EnemyModel* enemy = heroModel.GetCurrentTarget();
    if (!GameTools::IsValidEnemy(enemy) || !heroModel.IsInMeleeActionRange(enemy))
        return SetTransition(HeroIdleForAWhile);
    // Told at each blow, and after the checks, so that a blow which is not struck is not
    // announced.
    if (EntityFSMController* machine = enemy->GetFSMController())
        machine->OnInput(HeroMeleeAttackEnemy, &heroModel);
    Animation().ToMeleeAttackState();
    heroModel.DoMeleeAttack();
    heroModel.LookAtEnemy();
}

void NewHeroMeleeAtkState::OnInput(StateInputType inputType, const StateArgument& argument) {
    NewHeroState::OnInput(inputType, argument);
    if (inputType != MonsterInAtkRange) return;
    EnemyModel* better = FindTargetInRange();
    if (!GameTools::IsValidEnemy(better) || better == heroModel.GetCurrentTarget()) return;
    heroModel.AddTarget(better);
    SetTransition(heroModel.IsInMeleeRange(better) ? HeroMovetoTarget : HeroRangeAtk);
}

// --- the rest ----------------------------------------------------------------------------------------------

void NewHeroMoveState::OnStartState() {
    // An order ends the fight. Newcomers on the way are ignored too, and HeroIdle looks around on
    // arrival.
    heroModel.AddTarget(nullptr);
    const Vector3 post = heroModel.GetAssignedPosition();
    GameTools::TimeMoveToPosition(heroModel, heroModel.GetSpeed(), post, Later(HeroIdle));
    heroModel.LookAt(post);
}

void NewHeroMoveState::OnExitState() { Tween::StopAll(heroModel.transform()); }

void NewHeroDieState::OnStartState() {
    countdown = heroModel.GetDieDuration();
    Animation().ToDieState();
}

void NewHeroDieState::Update(float dt) {
    countdown -= dt;
    // For a hero this is HeroIdle, so he stands again; for an ally it is HeroDestroy, which gives
    // it back to its pool.
    if (countdown <= 0) SetTransition(defaultReturnState);
}

void NewHeroDieState::OnInput(StateInputType inputType, const StateArgument& argument) {
    NewHeroState::OnInput(inputType, argument);
    // Cuts the countdown short and leads where its end would have led.
    if (inputType == Resurge) SetTransition(defaultReturnState);
}

// Whatever he shows is meant for his opponent, who may have been driven behind his back.
void NewHeroSpecialState::OnStartState() {
    countdown = heroModel.GetSpecialStateDuration();
    if (GameTools::IsValidEnemy(heroModel.GetCurrentTarget())) heroModel.LookAtEnemy();
    Animation().ToSpecialState(heroModel.GetSpecialStateAnimationName(), countdown);
    // Cleared in OnExitState and not when the countdown ends, so a death that interrupts the skill
    // clears it as well.
    heroModel.IsSpecialState = true;
}

void NewHeroSpecialState::Update(float dt) {
    countdown -= dt;
    if (countdown <= 0) SetTransition(HeroIdle);
}

// It may have been carried somewhere.
void NewHeroSpecialState::OnExitState() {
    heroModel.IsSpecialState = false;
    Tween::StopAll(heroModel.transform());
}

void NewHeroDisappearState::OnStartState() {
    // One class serves two states: HeroDestroy, after the dying animation, returns the unit at
    // once, while HeroDisappear first plays its own animation for a second.
    if (isDiappearedIntermediate) return heroModel.ReturnPool(0);
    constexpr float kSeconds = 1;
    Animation().ToSpecialState("Disappear", kSeconds);
    Tween::Wait(heroModel, kSeconds).OnComplete([&unit = heroModel] { unit.ReturnPool(0); });
}

// --- new enemies -------------------------------------------------------------------------------------------

void NewEntityDetectEnemyState::Update(float dt) {
    constexpr float delayCheckNewEnemy = 0.12f;
    countdown -= dt;
    if (countdown > 0) return;
    // Added and not set, so the overshoot counts towards the next look: after -0.03 the wait is
    // 0.09 and not 0.12.
    countdown += delayCheckNewEnemy;
    DetectEnemies();
    // Catches a unit that is no longer alive but has not entered HeroDie; the second test keeps
    // Dead from being called at each look while it lies there.
    if (!heroModel.IsAlive && fsmController.GetCurrentStateEnum() != HeroDie) heroModel.Dead();
}

// Whoever hears of a newcomer looks at all of them, so one of several is enough.
void NewEntityDetectEnemyState::DetectEnemies() {
    std::swap(enemiesInReach, enemiesBefore);
    // Needed by the binary search below. The new list stays in the order of the loop until it
    // becomes the old one.
    std::ranges::sort(enemiesBefore);
    enemiesInReach.clear();
    const CombatReach reach = heroModel.GetReach();
    EnemyModel* newcomer = nullptr;
    for (EnemyModel* enemy : Backwards(GameData::Instance().ListActiveEnemy)) {
        // An enemy in a tunnel is not listed, so it counts as new when it comes out within reach.
        if (enemy->IsInTunnel || !(reach.IsInRangerRange(*enemy) || reach.IsInMeleeRange(*enemy))) continue;
        enemiesInReach.push_back(enemy->InstanceId());
        // With 3 and 7 before and 7 and 9 now, 9 is the newcomer; 3 is forgotten and would be
        // announced again on its return.
        if (!newcomer && !std::ranges::binary_search(enemiesBefore, enemy->InstanceId())) newcomer = enemy;
    }
    // Waits for the end of the loop, since the input can change the state and should not do so
    // while the enemies are being walked through.
    if (newcomer) fsmController.OnInput(MonsterInAtkRange, newcomer);
}

// --- machines ----------------------------------------------------------------------------------------------

HeroFsmController::HeroFsmController(CharacterModel& heroModel) {
    // The states keep references to the model, which therefore has to outlive this machine.
    AddState(HeroIdle, std::make_unique<NewHeroIdleState>(*this, heroModel));
    AddState(HeroRangeAtk, std::make_unique<NewHeroRangeAtkState>(*this, heroModel));
    AddState(HeroMovetoTarget, std::make_unique<NewHeroMoveToTargetState>(*this, heroModel));
    AddState(HeroMeleeAtk, std::make_unique<NewHeroMeleeAtkState>(*this, heroModel));
    AddState(HeroIdleForAWhile, std::make_unique<NewHeroIdleForAwhileState>(*this, heroModel));
    AddState(HeroMove, std::make_unique<NewHeroMoveState>(*this, heroModel));
    AddState(HeroDie, std::make_unique<NewHeroDieState>(*this, heroModel, HeroIdle));
    AddState(HeroSpecialState, std::make_unique<NewHeroSpecialState>(*this, heroModel));
    AddBackgroundState(std::make_unique<NewEntityDetectEnemyState>(*this, heroModel));

    // These lists have to match what the states ask for. HeroMove is missing here, though HeroIdle
    // asks for it, because it is opened for all states below.
    CreateTransitions(HeroIdle, {HeroRangeAtk, HeroMovetoTarget});
    CreateTransitions(HeroRangeAtk, {HeroMovetoTarget, HeroIdleForAWhile});
    CreateTransitions(HeroMovetoTarget, {HeroMeleeAtk, HeroIdleForAWhile});
    CreateTransitions(HeroMeleeAtk, {HeroMovetoTarget, HeroIdleForAWhile, HeroRangeAtk});
    CreateTransitions(HeroIdleForAWhile, {HeroMovetoTarget, HeroRangeAtk});
    CreateTransitions(HeroMove, {HeroIdle, HeroMove});  // a new order while it walks
    CreateTransitions(HeroDie, {HeroIdle});
    CreateTransitions(HeroSpecialState, {HeroIdle});
    // The second list names the states from which the change stays closed.
    CreateTransitionFromAllState(HeroMove, {HeroDie, HeroSpecialState});
    CreateTransitionFromAllState(HeroDie);
    CreateTransitionFromAllState(HeroSpecialState, {HeroDie});
    firstState = HeroIdle;
}

// Unlike a hero it leaves the battle when it is done, obeys orders also while it performs a skill, and does
// not begin to shoot in the middle of a brawl.
NewAllyFsmController::NewAllyFsmController(CharacterModel& allyModel) {
    AddState(HeroIdle, std::make_unique<NewHeroIdleState>(*this, allyModel));
    AddState(HeroWakeUp, std::make_unique<NewHeroWakeUpState>(*this, allyModel));
    AddState(HeroRangeAtk, std::make_unique<NewHeroRangeAtkState>(*this, allyModel));
    AddState(HeroMovetoTarget, std::make_unique<NewHeroMoveToTargetState>(*this, allyModel));
    AddState(HeroMeleeAtk, std::make_unique<NewHeroMeleeAtkState>(*this, allyModel));
    AddState(HeroIdleForAWhile, std::make_unique<NewHeroIdleForAwhileState>(*this, allyModel));
    AddState(HeroMove, std::make_unique<NewHeroMoveState>(*this, allyModel));
    AddState(HeroDie, std::make_unique<NewHeroDieState>(*this, allyModel, HeroDestroy));
    AddState(HeroDisappear, std::make_unique<NewHeroDisappearState>(*this, allyModel, false));
    AddState(HeroDestroy, std::make_unique<NewHeroDisappearState>(*this, allyModel, true));
    AddState(HeroSpecialState, std::make_unique<NewHeroSpecialState>(*this, allyModel));
    AddBackgroundState(std::make_unique<NewEntityDetectEnemyState>(*this, allyModel));

    CreateTransitions(HeroIdle, {HeroRangeAtk, HeroMovetoTarget});
    CreateTransitions(HeroWakeUp, {HeroIdle, HeroRangeAtk, HeroMovetoTarget});
    CreateTransitions(HeroRangeAtk, {HeroMovetoTarget, HeroIdleForAWhile});
    CreateTransitions(HeroMovetoTarget, {HeroMeleeAtk, HeroIdleForAWhile});
    CreateTransitions(HeroMeleeAtk, {HeroMovetoTarget, HeroIdleForAWhile});
    CreateTransitions(HeroIdleForAWhile, {HeroMovetoTarget, HeroRangeAtk});
    CreateTransitions(HeroMove, {HeroIdle, HeroMove});
    CreateTransitions(HeroDie, {HeroDestroy});
    CreateTransitions(HeroSpecialState, {HeroIdle});
    CreateTransitionFromAllState(HeroMove, {HeroDie, HeroDestroy, HeroDisappear});
    CreateTransitionFromAllState(HeroDie, {HeroDisappear, HeroDestroy});
    // A dying ally does not fade out as well, for its death already ends in HeroDestroy.
    CreateTransitionFromAllState(HeroDisappear, {HeroDestroy, HeroDie});
    CreateTransitionFromAllState(HeroSpecialState, {HeroDie, HeroDisappear, HeroDestroy});
    firstState = HeroWakeUp;
}

}  // namespace varnholt
