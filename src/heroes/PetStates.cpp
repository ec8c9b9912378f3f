/*
 * Builds the state machine of a pet. Its home is the idle state, which keeps it near a spot beside
 * the owner and, if it can fight, looks for enemies and hands them to the attack states. A
 * background state watches the owner and calls the pet away from other states when he walks. Which
 * states exist depends on whether the pet has an attack and whether its row gives it health.
 */
#include "heroes/PetStates.h"

#include "app/GameTools.h"
#include "heroes/HeroControllers.h"
#include "runtime/base/Random.h"
#include "units/FriendlyStates.h"
#include "units/TableUnits.h"

namespace varnholt {

using enum EntityStateEnum;
using enum StateInputType;

// A pet without an owner, or with a dead one, counts as having an owner who stands still.
static bool IsOwnerWalking(const HeroModel& pet) {
    const HeroModel* owner = pet.PetOwner();
    return owner && owner->IsAlive && owner->heroMovementController->isMoving();
}

namespace {

// Alternates between resting at a spot and following it. The spot is an offset from the owner, so
// it moves along with him, and the pet sets off once it is too far away, whoever caused the
// distance.
class PetStayAroundState : public NewHeroState {
public:
    PetStayAroundState(EntityFSMController& fsmController, HeroModel& petModel)
        : NewHeroState(fsmController, petModel), petModel(petModel) {
        // Rest already needs an offset when the state first starts, long before the countdown
        // would choose one.
        ChangeSpot();
    }

    void OnStartState() override {
        countdown = Random::Range(kMinDelayChangeSpot, kMaxDelayChangeSpot);
        // Zero makes the first Update search at once instead of after a second.
        countdownFindTarget = 0;
        petModel.AddTarget(nullptr);
        Rest();
    }

    void Update(float dt) override {
        countdown -= dt;
        if (countdown <= 0) {
            countdown = Random::Range(kMinDelayChangeSpot, kMaxDelayChangeSpot);
            // Only the offset changes here; Idle notices the new distance and starts the run.
            ChangeSpot();
        }
        isFollowing ? Follow(dt) : Idle(dt);
        // A pet without an attack stops here. The attack states are not added for it, so a target
        // would lead nowhere.
        if (!GameTools::IsPetHavingAtkState(petModel)) return;
        countdownFindTarget -= dt;
        if (countdownFindTarget > 0) return;
        countdownFindTarget = 1;
        if (EnemyModel* enemy = FindTargetInRange()) OnInput(MonsterInAtkRange, enemy);
    }

    void OnInput(StateInputType inputType, const StateArgument& argument) override {
        NewHeroState::OnInput(inputType, argument);
        // While the owner walks, enemies are ignored, so following goes before fighting.
        if (inputType != MonsterInAtkRange || IsOwnerWalking(petModel)) return;
        EnemyModel* enemy = std::get<EnemyModel*>(argument);
        // Melee wins when both ranges fit. An enemy outside both is dropped without becoming the
        // target.
        const bool isNear = petModel.IsInMeleeRange(enemy);
        if (!isNear && !petModel.IsInRangerRange(enemy)) return;
        petModel.AddTarget(enemy);
        SetTransition(isNear ? HeroMovetoTarget : HeroRangeAtk);
    }

private:
    static constexpr float kMinDelayChangeSpot = 3.5f, kMaxDelayChangeSpot = 7;

    void ChangeSpot() {
        constexpr float kDisToOwner = 0.8f, kBehindHim = 0.35f;  // where it would not be seen
        Vector2 direction;
        // Starts at zero, so at least one direction is drawn, and draws again while it points too
        // far up. For example (0.6, 0.8) is refused because 0.8 is above 0.35, while (0.8, -0.6)
        // passes and gives the offset (0.64, -0.48).
        while (direction == Vector2{} || direction.y > kBehindHim)
            direction = Random::InsideUnitCircle().Normalized();
        ownerToIdleSpotOffset = direction * kDisToOwner;
    }
    Vector3 Spot() const {
        // The owner is used without a check, so a pet needs one whenever this state runs.
        return petModel.PetOwner()->transform().Position() + Vector3(ownerToIdleSpotOffset);
    }
    Vector2 WayToSpot() const { return Vector2(Spot()) - Vector2(petModel.transform().Position()); }

    void Rest() {
        isFollowing = false;
        Animation().ToIdleState();
        petModel.SetAssignedPosition(Spot());
        // About half of the rests get a flourish, 0.8 to 2.1 seconds after they begin.
        countdownToPlay = Random::Range(0.f, 1.f) < 0.5f ? Random::Range(0.8f, 2.1f) : -1;
    }

    void Idle(float dt) {
        if (WayToSpot().SquaredLength() > GameTools::sqPetDisToOwnerThreshold) {
            isFollowing = true;
            return Animation().ToRunState();
        }
        // Below zero means none is due. The countdown also ends below zero, so the flourish comes
        // at most once in a rest.
        if (countdownToPlay < 0) return;
        countdownToPlay -= dt;
        if (countdownToPlay < 0) Animation().ToPlayState();
    }

    // Beside a walking owner it keeps step.
    void Follow(float dt) {
        constexpr float kFar = 3;  // then it hurries
        const Vector2 way = WayToSpot();
        // Half of the squared distance at which Idle sets off. The gap between the two limits
        // keeps the pet from switching between running and resting at the edge.
        const bool isThere = way.SquaredLength() <= GameTools::sqPetDisToOwnerThreshold / 2;
        if (isThere && !IsOwnerWalking(petModel)) return Rest();
        const Vector3 at = petModel.transform().Position();
        // Once there, it takes the owner's speed to stay beside him. Otherwise it uses its own,
        // doubled beyond 3 units: a pet with speed 60 runs at 120 when 4 units away and at 60 when
        // 2 away.
        const float speed =
            isThere ? petModel.PetOwner()->GetSpeed() : petModel.GetSpeed() * (way.Length() > kFar ? 2 : 1);
        petModel.LookAt(at + Vector3(way));
        petModel.transform().SetPosition(at + Vector3(way.Normalized() * (InUnits(speed) * dt)));
    }

    HeroModel& petModel;
    Vector2 ownerToIdleSpotOffset;
    bool isFollowing = false;
    float countdown = 0, countdownFindTarget = 0;
    float countdownToPlay = -1;  // below 0: no flourish this time
};

// Whatever sends it away sends it back to its owner.
class PetMoveState : public NewHeroState {
public:
    using NewHeroState::NewHeroState;
    void OnStartState() override { SetTransition(HeroIdle); }
};

// Needed because the attack states know nothing of the owner. HeroIdle is left out, since
// PetStayAroundState follows him by itself.
class PetWatchStateOfOwnerBgState : public NewEntityState {
public:
    PetWatchStateOfOwnerBgState(EntityFSMController& fsmController, const HeroModel& petModel)
        : NewEntityState(fsmController), petModel(petModel) {}
    void Update(float) override {
        if (IsOwnerWalking(petModel) && fsmController.GetCurrentStateEnum() != HeroIdle)
            fsmController.OnInput(ThePetOwnerIsMoving);
    }

private:
    const HeroModel& petModel;
};

}  // namespace

PetFSMController::PetFSMController(HeroModel& petModel) {
    AddState(HeroIdle, std::make_unique<PetStayAroundState>(*this, petModel));
    AddState(HeroSpecialState, std::make_unique<NewHeroSpecialState>(*this, petModel));
    if (GameTools::IsPetHavingAtkState(petModel)) {
        AddState(HeroRangeAtk, std::make_unique<NewHeroRangeAtkState>(*this, petModel));
        AddState(HeroMovetoTarget, std::make_unique<NewHeroMoveToTargetState>(*this, petModel));
        AddState(HeroMeleeAtk, std::make_unique<NewHeroMeleeAtkState>(*this, petModel));
        AddState(HeroIdleForAWhile, std::make_unique<NewHeroIdleForAwhileState>(*this, petModel));
        AddState(HeroMove, std::make_unique<PetMoveState>(*this, petModel));
        AddBackgroundState(std::make_unique<NewEntityDetectEnemyState>(*this, petModel));
        AddBackgroundState(std::make_unique<PetWatchStateOfOwnerBgState>(*this, petModel));

        // Neither attack state nor the walk to the target lists HeroIdle as a way out. From there
        // a pet comes home through HeroIdleForAWhile, or through HeroMove, which passes it on to
        // HeroIdle as soon as it starts.
        CreateTransitions(HeroIdle, {HeroRangeAtk, HeroMovetoTarget});
        CreateTransitions(HeroRangeAtk, {HeroMovetoTarget, HeroIdleForAWhile});
        CreateTransitions(HeroMovetoTarget, {HeroMeleeAtk, HeroIdleForAWhile});
        CreateTransitions(HeroMeleeAtk, {HeroMovetoTarget, HeroIdleForAWhile, HeroRangeAtk});
        CreateTransitions(HeroIdleForAWhile, {HeroMovetoTarget, HeroRangeAtk, HeroIdle});
        CreateTransitions(HeroMove, {HeroIdle});
        CreateTransitionFromAllState(HeroMove);
    }
    // A pet whose row has no health gets no state for dying. One that has it goes from HeroDie
    // back to HeroIdle.
    if (petModel.OriginalParameter.health > 0) {
        AddState(HeroDie, std::make_unique<NewHeroDieState>(*this, petModel, HeroIdle));
        CreateTransitionFromAllState(HeroDie);
        CreateTransitions(HeroDie, {HeroIdle});
    }
    CreateTransitions(HeroSpecialState, {HeroIdle, HeroSpecialState});
    CreateTransitionFromAllState(HeroSpecialState, {HeroDie});
    firstState = HeroIdle;
}

}  // namespace varnholt
