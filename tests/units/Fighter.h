// A friendly unit whose abilities the test sets. It writes down what it plays and deals blows of 1.
#pragma once

#include "battle/GameData.h"
#include "enemies/EnemyModel.h"
#include "units/FriendlyStates.h"

namespace varnholt {

// Is its own animation controller, so what a state machine wants to play ends up as words in one
// string, in order. Attacks are only counted and damage only summed, so the states can be tested
// without real fights.
class Fighter : public CharacterModel, public IAnimationController {
public:
    // These are returned as they stand by the getters below, so a test can change them even while
    // the machine runs.
    float meleeRange = 1, rangerRange = 2, reach = 0.25f;
    bool shoots = false, hitsAir = false, appears = false;
    float speed = 80;  // one world unit a second
    Vector3 post;
    std::string played;  // since it was last cleared
    int shots = 0, blows = 0, taken = 0;
    bool returned = false;
    // Empty until Stand has made it. State must not be called before that.
    std::shared_ptr<EntityFSMController> machine;

    // At its post and in the battle.
    template <class Machine>
    static Fighter& Stand(const Vector3& at, const std::function<void(Fighter&)>& prepare = {}) {
        Fighter& fighter = SceneObject::Create("Fighter").AddComponent<Fighter>();
        fighter.transform().SetPosition(fighter.post = at);
        // Runs before the machine is made and started, so its first state already sees the test's
        // settings.
        if (prepare) prepare(fighter);
        fighter.IsAlive = true;
        GameData::Instance().ListActiveAlly.push_back(&fighter);
        fighter.machine = std::make_shared<Machine>(fighter);
        fighter.machine->Start();
        return fighter;
    }
    EntityStateEnum State() const { return machine->GetCurrentStateEnum(); }

    void ProcessDamage(DamageType, const CommonAttackDamage& damage) override {
        // Sums physical damage alone. Nothing dies of it.
        taken += damage.physicsDamage;
    }
    void AddTarget(EnemyModel* enemy) override { target = enemy; }
    EnemyModel* GetCurrentTarget() const override { return target; }
    // Only notes the wish. The object stays, so a test can still look at it afterwards.
    void ReturnPool(float) override { returned = true; }
    bool CanAttackAirEnemy() const override { return hitsAir; }
    float GetRangerRange() const override { return rangerRange; }
    float GetMeleeRange() const override { return meleeRange; }
    float GetAttackRangeMin() const override { return reach; }
    float GetSpeed() const override { return speed; }
    bool IsRanger() const override { return shoots; }
    Vector3 GetAssignedPosition() const override { return post; }
    void SetAssignedPosition(const Vector3& assignedPos) override { post = assignedPos; }
    void DoRangeAttack() override { ++shots; }
    void DoMeleeAttack() override { ++blows; }
    EntityFSMController* GetFSMController() override { return machine.get(); }
    // The interface asks for a changeable controller from a const method, and here that controller
    // is the fighter itself.
    IAnimationController* GetAnimationController() const override { return const_cast<Fighter*>(this); }

    void ToRunState() override { played += "run "; }
    void ToIdleState() override { played += "idle "; }
    void ToMeleeAttackState() override { played += "strike "; }
    void ToRangeAttackState() override { played += "shoot "; }
    void ToDieState() override { played += "die "; }
    void ToAppearState() override { played += "appear "; }
    bool ContainAppearAnim() override { return appears; }
    void ToPlayState() override { played += "play "; }
    // Keeps the name of the animation and drops the number that comes with it.
    void ToSpecialState(const std::string& animationName, float) override { played += animationName + " "; }

private:
    // Holds one enemy at a time: a new target replaces the last.
    Ref<EnemyModel> target;
};

}  // namespace varnholt
