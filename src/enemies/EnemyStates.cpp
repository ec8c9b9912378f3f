/*
 * Decides what an enemy does from moment to moment, as a machine of states. Walking is the hub:
 * fights, shots, rests and skills lead back to it, and it picks up the same path where it was
 * left. The states share the enemy model, above all its path and the target held by its target
 * controller. A state that hands over to a fight sets the target first, since the next one reads
 * it when it starts. The constructor at the end lists the states and the steps between them.
 */
#include "enemies/EnemyStates.h"

#include <algorithm>
#include <cmath>

#include "app/Config.h"
#include "battle/GameData.h"
#include "enemies/EnemyModel.h"
#include "runtime/base/Random.h"
#include "units/Targeting.h"

namespace varnholt {

using enum EntityStateEnum;
using enum StateInputType;

namespace {

// What the states have in common. An enemy may lack a target controller: then Target gives none
// and SetTarget does nothing.
class NewEnemyState : public NewEntityState {
public:
    NewEnemyState(EntityFSMController& fsmController, EnemyModel& enemyModel)
        : NewEntityState(fsmController), enemyModel(enemyModel) {}

    // A state with an OnInput of its own has to call this one, or skills could not interrupt it.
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
    // Whoever only shoots at it, or has gone elsewhere, keeps it from nothing.
    bool IsFoughtBy(CharacterModel* unit) const {
        if (!GameTools::IsUnderTargetOfASpecificHero(&enemyModel, unit)) return false;
        const EntityFSMController* machine = unit->GetFSMController();
        // A unit without a machine counts as None, and so as fighting, as long as it has this
        // enemy for its target.
        const EntityStateEnum state = machine ? machine->GetCurrentStateEnum() : None;
        return state != HeroIdle && state != HeroRangeAtk && state != HeroMove;
    }

    EnemyModel& enemyModel;
};

// Follows the path and adds a small offset to it. The path and the offset outlast a fight or a
// rest, because the state object stays and only its start is run again.
class NewEnemyMoveState : public NewEnemyState {
public:
    using NewEnemyState::NewEnemyState;

    void OnStartState() override {
        // Only the first start of a life finds no path. It must be there before the next call,
        // which reads it.
        if (!enemyModel.monsterPathData) BeginPath();
        SeeWhereItStands();
        // Nobody can strike it in a tunnel, although it is on no list of the living there.
        if (!enemyModel.IsInTunnel && GameTools::IsUnderTargetOfAnyHero(&enemyModel))
            return SetTransition(EnemyWaitForAtk);
        // So the first step after a pause looks for a target at once.
        countdownFindTarget = 0;
        enemyModel.FaceTheWay();  // a fight may have turned it round
        enemyModel.enemyAnimationController->ToRunState(enemyModel.IsUnderground
                                                            ? EnemyAnimationController::animRunUnderground
                                                            : EnemyAnimationController::animRunRight);
    }

    void Update(float dt) override {
        Rest(dt);
        LookForTarget(dt);
        // Resting or shooting may have begun in the two calls above; then this step must not move
        // it any more.
        if (!enemyModel.monsterPathData || fsmController.GetCurrentState() != this) return;
        LineManager::RequestMove(enemyModel, *enemyModel.monsterPathData,
                                 enemyModel.movementController->Speed * dt);
        // The move may have reached the end of the way and ended this life. The calls below read
        // the path, which may be gone by then.
        if (!enemyModel.IsAlive || fsmController.GetCurrentState() != this) return;
        // The move has just put it on the bare path, so the offset has to be added after it, on
        // each step.
        StepAside(dt);
        ChooseRunAnimation();
    }

    void OnInput(StateInputType inputType, const StateArgument& argument) override {
        NewEnemyState::OnInput(inputType, argument);
        if (inputType == StateInputType::Die) enemyModel.monsterPathData.reset();
        if (inputType == SetEnemyIdleWaitForMeleeAtk) {
            // Set before the transition, because the waiting state takes its hero from the target
            // when it starts.
            SetTarget(std::get<CharacterModel*>(argument));
            SetTransition(EnemyWaitForAtk);
        }
    }

private:
    void BeginPath() {
        EnemyMovementController& movement = *enemyModel.movementController;
        movement.currentLine = enemyModel.OriginalParameter.isBoss ? 0 : enemyModel.moveLine;
        enemyModel.SetPath(MonsterPathData(LineManager::GetLineIndex(enemyModel.Gate, movement.currentLine)));
        countdownToRest = movement.timeStepToRest;
        ChooseAside();
    }

    void Rest(float dt) {
        const EnemyMovementController& movement = *enemyModel.movementController;
        if (!movement.haveRestOnTheWay) return;
        countdownToRest -= dt;
        if (countdownToRest > 0) return;
        // Adding keeps what was overrun: at -0.02 with a step of 5 the next rest comes after 4.98
        // seconds. The count runs only while it walks, so fights do not bring a rest nearer.
        countdownToRest += movement.timeStepToRest;
        SetTransition(EnemyRest);
    }

    void LookForTarget(float dt) {
        constexpr float delayFindTarget = 0.12f;
        const EnemyAttackController* attack = enemyModel.enemyAttackController;
        if (!attack || !attack->rangeAttack || enemyModel.IsInTunnel) return;
        countdownFindTarget -= dt;
        if (countdownFindTarget > 0) return;
        // Looking through the allies is spread out in time, instead of being done on each frame.
        countdownFindTarget = delayFindTarget;
        const std::vector<CharacterModel*>& allies = GameData::Instance().ListActiveAlly;
        const auto inRange = [&](const CharacterModel* unit) { return attack->CanShoot(unit); };
        // The last ally on the list within reach is taken, which need not be the nearest.
        const auto found = std::find_if(allies.rbegin(), allies.rend(), inRange);
        // If the place is taken it walks on and looks again after the delay, so the shooters
        // spread along the road.
        if (found == allies.rend() || IsPlaceTaken()) return;
        SetTarget(*found);
        SetTransition(EnemyRangerAtk);
    }

    // Those who throw things would all stop on one spot, and hide each other.
    bool IsPlaceTaken() const {
        constexpr float kApart = 0.3f;
        const Vector3 place = enemyModel.transform().Position();
        return std::ranges::any_of(GameData::Instance().ListActiveEnemy, [&](const EnemyModel* other) {
            // Only those already shooting count. Two that are 0.2 apart give 0.04, which is below
            // 0.09, so the second walks on.
            return other->curState == EnemyRangerAtk &&
                   (other->transform().Position() - place).SquaredLength() < kApart * kApart;
        });
    }

    // Each walks a little beside his place on the lane, and the next one elsewhere: in a crowd it is to be seen who
    // comes, and how many they are.
    void ChooseAside() {
        constexpr Vector2 kFarthest{0.45f, 0.22f};  // world units, ahead and to the side
        aside = wantedAside = {};
        // With a single line, or as a boss, it keeps to the middle of its path.
        if (Config::Instance().LineCount < 2 || enemyModel.OriginalParameter.isBoss) return;
        // Two numbers whose multiples never gather anywhere.
        const auto number = float(GameData::Instance().ListActiveEnemy.size());
        // Takes the fraction behind the point and stretches it from 0..1 to -1..1. For 1 enemy on
        // the list 0.7549 becomes about 0.51, which is 0.23 units ahead; for 2 the fraction is
        // 0.5098, and it stays almost level.
        const auto spread = [&](float part) { return 2 * (number * part - std::floor(number * part)) - 1; };
        wantedAside = {kFarthest.x * spread(0.7549f), kFarthest.y * spread(0.5698f)};
    }

    void StepAside(float dt) {
        constexpr float kPace = 0.25f;  // world units a second
        const Vector2 way = wantedAside - aside;
        // The shorter of both lengths keeps it from overshooting. An offset of 0.2 is reached
        // after 0.8 seconds, so nobody jumps to the side.
        aside += way.Normalized() * std::min(kPace * dt, way.Length());
        if (aside == Vector2{}) return;
        const MonsterPathData& path = *enemyModel.monsterPathData;
        const Vector2 ahead = Ahead();
        // Turns the offset into the direction of the way. Walking up, with ahead (0, 1), an offset
        // of (0.2, 0.1) becomes (-0.1, 0.2): ahead is up and the side is to the left.
        const Vector2 step = ahead * aside.x + Vector2{-ahead.y, ahead.x} * aside.y;
        enemyModel.transform().SetPosition(path.GetCurPos() + Vector3(step * UntilTheDoor(path.firstAnchor)));
    }

    // It goes on from where it fought, unless something has carried it away.
    void SeeWhereItStands() {
        constexpr float kAway = 0.5f;
        const Vector2 way = enemyModel.transform().Position() - enemyModel.monsterPathData->GetCurPos();
        const Vector2 ahead = Ahead();
        // The reverse of the turn in StepAside: (-0.1, 0.2) with ahead (0, 1) gives (0.2, 0.1)
        // again. So the first step after a fight starts from where it stands.
        aside = {way.x * ahead.x + way.y * ahead.y, way.y * ahead.x - way.x * ahead.y};
        // Farther off than this the offset is dropped, and the next step sets it back on its path.
        if (way.SquaredLength() > kAway * kAway) aside = {};
    }

    Vector2 Ahead() const {
        const MonsterPathData& path = *enemyModel.monsterPathData;
        // Taken between the two anchors, not from the piece it is on, so the direction turns
        // gradually in a corner.
        return Vector2(path.secondAnchor.pos() - path.firstAnchor.pos()).Normalized();
    }

    // Everybody goes in by its middle. 1 before the last piece of the way, 0 at its end.
    static float UntilTheDoor(const MonsterPathAnchor& anchor) {
        const std::vector<float>& lengths = anchor.lineData->segmentLengths;
        const bool isLastPiece = anchor.pathSegmentId + 1 == int(lengths.size());
        // On a last piece 4 long, 3 units in, a quarter of the offset is left. Past the end it
        // stays 0.
        return isLastPiece ? Clamp01(1 - anchor.lenProgress / lengths.back()) : 1;
    }

    // Up and down have pictures of their own from 60 to 120 degrees.
    void ChooseRunAnimation() const {
        constexpr float kTangent60 = 1.7320508f;
        EnemyAnimationController& animation = *enemyModel.enemyAnimationController;
        if (enemyModel.IsUnderground)
            return animation.ToRunState(EnemyAnimationController::animRunUnderground);
        // Measured against a place up to 0.3 seconds old, as a single step would be too short to
        // tell a direction.
        const Vector3 way = enemyModel.transform().Position() - enemyModel.CachedPosition;
        const float steep = std::abs(way.x) * kTangent60;
        // The way (0.1, 0.2) is steep, as 0.2 is more than 0.173; (0.2, 0.2) is not. When both are
        // equal, as for one that has not moved, neither branch runs and the picture stays.
        if (std::abs(way.y) > steep) {
            animation.ToRunState(way.y > 0 ? EnemyAnimationController::animRunUp
                                           : EnemyAnimationController::animRunDown);
        } else if (std::abs(way.y) < steep) {
            animation.ToRunState(EnemyAnimationController::animRunRight);
            enemyModel.Face(way.x);
        }
    }

    float countdownToRest = 0, countdownFindTarget = 0;
    Vector2 aside, wantedAside;  // from its place on its lane: ahead, and to the left
};

// Somebody is on his way to fight it.
class NewEnemyWaitForAtkState : public NewEnemyState {
public:
    using NewEnemyState::NewEnemyState;

    void OnStartState() override {
        attackingHero = Target();
        EnemyAnimationController& animation = *enemyModel.enemyAnimationController;
        if (!enemyModel.IsUnderground) return animation.ToIdleState();
        // It comes up to be fought, and afterwards walks on above the ground.
        enemyModel.IsUnderground = false;
        animation.ToSpawnFromGroundState();
    }

    void Update(float) override {
        // The hero remembered at the start is asked about, not whoever has become the target
        // since.
        if (!IsFoughtBy(attackingHero) || !GameTools::IsValidEnemy(&enemyModel)) SetTransition(EnemyMove);
    }

    void OnInput(StateInputType inputType, const StateArgument& argument) override {
        NewEnemyState::OnInput(inputType, argument);
        if (inputType != HeroMeleeAttackEnemy) return;
        // The one who strikes becomes the target, even if another was awaited.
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
        // It strikes back after half a cooldown: with 2 seconds first after 1, then every 2.
        countdownCooldown = CooldownTime() / 2;
        FaceTarget();
    }

    void Update(float dt) override {
        constexpr float kLeastBetweenShots = 3;
        countdownCooldown -= dt;
        if (countdownCooldown > 0) return;
        countdownCooldown = CooldownTime();
        // Looked at only when a blow is due, so it stands until then although its hero may have
        // left.
        if (!IsFoughtBy(Target())) return SetTransition(EnemyMove);
        FaceTarget();  // who may have gone round it, or turned it round
        EnemyAttackController* attack = enemyModel.enemyAttackController;
        if (!attack) return;
        // A negative value marks one that shoots even at close quarters. Its cooldown is at least
        // 3 seconds: 1.4 becomes 3, while 4 stays 4.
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

    // The first shot comes on the first step.
    void OnStartState() override { countdownCooldown = 0; }

    void Update(float dt) override {
        countdownCooldown -= dt;
        if (countdownCooldown > 0) return;
        // Not checked, because the walking state comes here only with an attack controller.
        EnemyAttackController& attack = *enemyModel.enemyAttackController;
        countdownCooldown = attack.GetCooldownTime();
        if (enemyModel.IsInTunnel || !attack.CanShoot(Target())) return SetTransition(EnemyMove);
        FaceTarget();
        attack.PrepareToRangeAttack();
    }

    // A hero who reaches it in melee ends the shooting and draws it into a fight.
    void OnInput(StateInputType inputType, const StateArgument& argument) override {
        NewEnemyState::OnInput(inputType, argument);
        if (inputType != HeroMeleeAttackEnemy) return;
        SetTarget(std::get<CharacterModel*>(argument));
        SetTransition(EnemyAttack);
    }

private:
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
        countdown = Random::Range(movement.restTimeMin, movement.restTimeMax);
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
        // With 3 seconds left a new hold of 2 changes nothing; with half a second left it lasts 2
        // more.
        if (inputType == SpecialState) countdown = std::max(countdown, enemyModel.GetSpecialStateDuration());
    }
};

class NewEnemyDieState : public NewEnemyState {
public:
    using NewEnemyState::NewEnemyState;

    void OnStartState() override {
        enemyModel.enemyAnimationController->ToDieState();
        // Stays on the field long enough for its death to be seen.
        enemyModel.ReturnPool(EnemyModel::GetDieDuration());
    }
};

}  // namespace

// The states keep references to this machine and to the enemy, so neither may go before them.
EnemyFsmController::EnemyFsmController(EnemyModel& enemyModel) {
    AddState(EnemyMove, std::make_unique<NewEnemyMoveState>(*this, enemyModel));
    AddState(EnemyWaitForAtk, std::make_unique<NewEnemyWaitForAtkState>(*this, enemyModel));
    AddState(EnemyAttack, std::make_unique<NewEnemyAttackState>(*this, enemyModel));
    AddState(EnemyRangerAtk, std::make_unique<NewEnemyRangeAtkState>(*this, enemyModel));
    AddState(EnemyRest, std::make_unique<NewEnemyRestState>(*this, enemyModel));
    AddState(EnemySpecialState, std::make_unique<NewEnemySpecialState>(*this, enemyModel));
    AddState(EnemyDie, std::make_unique<NewEnemyDieState>(*this, enemyModel));

    // A SetTransition in a state needs its entry here. A fight does not lead straight back to
    // waiting: it goes by way of walking, whose start sends the enemy to wait if a hero still has
    // it as a target.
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
