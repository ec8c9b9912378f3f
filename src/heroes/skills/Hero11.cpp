// Mother Cinder, a hearth hen. Every fire in the valley is one of her chicks.
#include <cmath>

#include "app/GameEventCenter.h"
#include "enemies/EnemyModel.h"
#include "heroes/HeroSkill.h"
#include "runtime/animation/Animator.h"
#include "runtime/base/Backwards.h"
#include "runtime/base/Log.h"
#include "runtime/base/Random.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Pool.h"
#include "runtime/time/Tween.h"
#include "save/Heroes.h"
#include "units/Effects.h"
#include "units/Targeting.h"

namespace varnholt {

// The id counts only together with the hero type, so an equal number from another kind of source
// is not mistaken for hers.
static bool IsFrom(int hero, const CommonAttackDamage& damage) {
    return damage.damageSource == CharacterType::Hero && damage.sourceId == hero;
}
// Means something only while the hit has not yet been taken from the health, so call it from the
// damage event and not later. Equal counts as deadly: 30 magic against 30 health is, against 31 it
// is not.
static bool IsDeadly(const CommonAttackDamage& magic) {
    return magic.magicDamage >= magic.targetEnemyModel->healthController->CurrentHealth();
}

// --- clean sweep ------------------------------------------------------------------------------------------

// Off the screen on the right, across the whole field from the left, and home again.
class Hero11Skill0 : public HeroActiveSkill<HeroSkillParameter_11_0> {
public:
    // The crossing is 19 units in 3.2 s, about 5.9 units a second. With a burst every 0.3 s that
    // leaves some 1.8 units between bursts, which skill_range should cover if nobody is to be
    // missed.
    float flyL2RDuration = 3.2f, moveOutDur = 0.5f, delayCreateExplode = 0.3f;  // seconds
    float outsideX = 9.5f;                                                      // beyond the widest screen

private:
    void Attach() override {
        // This override replaces the base version, so the base must be called by hand or its own
        // preparations are lost.
        PlayerSkill::Attach();
        // Two, because a burst is seen for 0.4 s and the next follows after 0.3 s, so two overlap.
        SpawnFX::InitFX("CinderSweep", 2);
        SpawnFX::InitFX("CinderFeather");
        Subscribe(GameEventType::OnAfterCalculateMagicDamage, *this, &Hero11Skill0::OnAfterCalculateDamage);
    }
    // Her pecks leave a spark.
    void OnAfterCalculateDamage(CommonAttackDamage* damage) {
        constexpr float kSpark = 0.4f;
        // The event brings magic damage from other sources as well; only her own hits pass.
        if (!IsFrom(heroID, *damage)) return;
        const EnemyModel& enemy = *damage->targetEnemyModel;
        EffectController& spark = SpawnFX::Instance().GetEffect("CinderFeather");
        // An enemy this hit will beat gets a spark at a fixed point. One that lives on hands over
        // its centre itself, so the spark is tied to the enemy and not to a spot.
        if (IsDeadly(*damage))
            spark.Init(kSpark, enemy.effectController->centerPosition->Position());
        else
            spark.Init(kSpark, *enemy.effectController->centerPosition);
    }

    void CastSkill(Vector2 place) override { Sweep(place); }
    // However it ends, she is back where she was.
    Routine Sweep(Vector2 place) {
        // Her three flights take 0.5 + 3.2 + 0.5 = 4.2 s by default. The rest is margin, since the
        // state is ended by hand once she is home.
        constexpr float kUntilSheLands = 60;  // long frames delay her
        StartCooldown();
        co_await FreeMoment();
        if (!heroModel->Perform(CharacterAnimation::animActiveSkill, kUntilSheLands)) co_return;
        // Taken after the wait and before the first flight, so it is where she really stood when
        // she set out.
        const Vector3 home = heroModel->transform().Position();
        heroModel->AddTarget(nullptr);
        // All three flights go from left to right, so one facing serves for the whole sweep.
        heroModel->transform().SetLocalScale(1);
        co_await Fly({outsideX, home.y}, moveOutDur);
        // She is past the right edge here and is set down past the left one, so the jump goes
        // unseen. Only now does she take the height of the chosen place.
        heroModel->transform().SetPosition({-outsideX, place.y});
        // The flight is handed over already made, and Burn sets off bursts beside it for as long
        // as it runs.
        co_await Burn(Fly({outsideX, place.y}, flyL2RDuration));
        heroModel->transform().SetPosition({-outsideX, home.y});
        co_await Fly(home, moveOutDur);
        // When she is beaten each flight ends at once and the steps fall through to this line, so
        // she is put home without a separate way out. It also makes good any small remainder of
        // the last tween.
        heroModel->transform().SetPosition(home);
        // Perform claimed far more time than she needs, so the state is ended here. If something
        // else has already ended it, it is left alone.
        if (!heroModel->IsEmptySpecialState())
            heroModel->GetFSMController()->GetCurrentState()->SetTransition(EntityStateEnum::HeroIdle);
    }
    // Ends at once when she is beaten.
    Routine Fly(Vector3 end, float seconds) {
        // Keeps the later flights from starting a tween for a hen beaten in an earlier one.
        if (!heroModel->IsAlive) co_return;
        Tween::Move(heroModel->transform(), end, seconds).SetEase(Ease::Linear);
        // Counts frames instead of sleeping for the whole time, so her death is noticed on the
        // next frame.
        for (float left = seconds; left > 0 && heroModel->IsAlive; left -= Clock::DeltaTime())
            co_await NextFrame{};
        // Without this a tween cut short would go on pulling her about after Sweep has set her
        // position.
        Tween::StopAll(heroModel->transform());
    }
    Routine Burn(Routine flight) {
        while (flight.IsRunning()) {
            if (nextBurst.IsOver()) Burst();
            co_await NextFrame{};
        }
    }
    void Burst() {
        constexpr float kBurst = 0.4f;
        // Counted from now, so a long frame costs a burst and is not made up by several at once. A
        // crossing of 3.2 s has room for about 11 bursts.
        nextBurst.Start(delayCreateExplode);
        Shake();
        SpawnFX::Instance().GetEffect("CinderSweep").Init(kBurst, transform().Position());
        DamageAround({.targetType = {.isAir = true}, .magicDamage = param.magic_damage}, param.skill_range);
    }

    Countdown nextBurst;
};

// --- ruffled feathers -------------------------------------------------------------------------------------

class Hero11Skill1 : public HeroSkill<HeroSkillParameter_11_1, AutomaticSkill> {
public:
    // The blow falls inside the gesture: with these values after 0.4 s, halfway through 0.8 s.
    float novaCrashDuration = 0.8f, delayDealdam = 0.4f;  // seconds
    float disTriggerAttack = 1;                           // world units

private:
    float FirstRest() const override { return 0.1f; }
    void Attach() override { SpawnFX::InitFX("CinderRing"); }
    bool IsNeeded() override { return IsFacing(disTriggerAttack); }
    Routine CastSkill() override {
        constexpr float kRing = 0.4f;
        Rest();
        heroModel->Perform(CharacterAnimation::animPassiveSkill_0, novaCrashDuration);
        co_await Seconds{delayDealdam};
        Shake();
        // Her position is read after the delay, so the ring opens where she is when the blow
        // falls, not where she began.
        SpawnFX::Instance().GetEffect("CinderRing").Init(kRing, transform().Position());
        DamageAround({.magicDamage = param.magic_damage}, param.skill_range);
    }
};

// --- ember chicks -----------------------------------------------------------------------------------------

// Waits for somebody to jump at, and goes off.
class PhoenixMinion : public CustomComponent {
public:
    // Read by Hero11Skill2, which passes over a chick that is already in the air.
    bool isAttacking = false;

    // Chicks come from a pool and live many times, so the flag left over from the last jump must
    // be cleared here. From this call on the lifetime runs, and a chick that finds nobody goes off
    // by itself.
    void Init(const Hero11Skill2Param& newParam) {
        param = newParam;
        isAttacking = false;
        Ensure<Animator>().Play("Idle");
        CustomInvoke(&PhoenixMinion::Explode, InSeconds(param.minion_lifetime));
    }
    void JumpAt(const EnemyModel& enemy, float seconds, float height) {
        isAttacking = true;
        // Without this the lifetime could run out in mid-jump, and Explode would come twice and
        // give the same object back twice.
        CustomCancelInvoke(&PhoenixMinion::Explode);
        // The landing place is fixed at the start of the jump; an enemy that walks on is hurt only
        // if the burst still reaches it.
        const Vector3 place = enemy.transform().Position();
        transform().SetLocalScale({place.x > transform().Position().x ? 1.f : -1.f, 1, 1});
        Ensure<Animator>().Play("Jump");
        Tween::Jump(transform(), place, height, 1, seconds).OnComplete(*this, &PhoenixMinion::Explode);
    }

private:
    // Reached by two ways, the end of the lifetime or the end of a jump, but once in each life.
    void Explode() {
        constexpr float kBurst = 0.4f;
        const Vector3 place = transform().Position();
        SpawnFX::Instance().GetEffect("ChickBurst").Init(kBurst, place);
        Ensure<DamageToAOERange>().CastDamage(
            place, DamageType::Magic,
            {.magicDamage = param.magic_damage, .aoeRange = InUnits(param.explode_range)}, {});
        // Comes last, as the object belongs to the pool afterwards. Hero11Skill2 then finds it
        // inactive and drops it from its list.
        Pool::GiveBack(object());
    }

    Hero11Skill2Param param;
};

// Whom her magic or her pet's has beaten leaves a chick.
class Hero11Skill2 : public HeroSkill<HeroSkillParameter_11_2> {
public:
    Ref<SceneObject> minionTemplate;
    // jumpDuration is the time for a jump of the full disTriggerAttack; shorter ways take their
    // share, down to a least time set in SendOneTo.
    float delaySpawnMinion = 0.2f, jumpDuration = 0.3f;  // seconds
    float disTriggerAttack = 1, jumpHeight = 0.3f;       // world units

private:
    void BeginLife() override {
        constexpr float kFirstRest = 0.35f;
        // The first rest is about a third of a full one: a cooldown_time of 20000 ms gives 7 s.
        rest.Start(kFirstRest * InSeconds(param.cooldown_time));
        minionCountdown = param.minion_quantity + (GameTools::IsUltimateHero(heroID) ? 1 : 0);
    }

    // Hits with this id count as hers. IsFrom also asks for the hero type, so the pet's damage
    // must carry that as well.
    static constexpr int petId = 1011;

    void Attach() override {
        Pool::Register(*minionTemplate, param.minion_quantity);
        SpawnFX::InitFX("ChickBurst");
        SpawnFX::InitFX("ChickHatch");
        Subscribe(GameEventType::OnAfterCalculateMagicDamage, *this, &Hero11Skill2::OnAfterCalculateDamage);
    }
    void OnAfterCalculateDamage(CommonAttackDamage* damage) {
        const bool isOurs = IsFrom(heroID, *damage) || IsFrom(petId, *damage);
        // The place is passed by value because the enemy is about to fall, while SpawnMinion runs
        // on for more than two seconds.
        if (isOurs && rest.IsOver() && IsDeadly(*damage))
            SpawnMinion(damage->targetEnemyModel->transform().Position());
    }
    Routine SpawnMinion(Vector3 place) {
        constexpr float kHatch = 0.5f, kLookRound = 2;
        // Counted before the first wait, so another deadly hit in the meantime already sees the
        // new count and the rest.
        if (--minionCountdown < 1) rest.Start(InSeconds(param.cooldown_time));
        SpawnFX::Instance().GetEffect("ChickHatch").Init(kHatch, place);
        co_await Seconds{delaySpawnMinion};
        const Ref<SceneObject> chick = Pool::For(*minionTemplate).Take(place);
        chick->SetLocalScale({Random::Percent(50) ? 1.f : -1.f, 1, 1});
        co_await Seconds{kLookRound};
        // The chick joins the list only after its look round, so it cannot be sent off sooner. Its
        // lifetime begins with Init, which makes its whole stay two seconds longer than
        // minion_lifetime.
        minionList.push_back(chick->GetComponent<PhoenixMinion>());
        minionList.back()->Init(param);
    }

    void OnFrame() override {
        constexpr float kBetweenLooks = 0.5f;
        if (!nextLook.IsOver()) return;
        nextLook.Start(kBetweenLooks);
        // Must come before the sending: chicks that went off are back in the pool and may not be
        // told to jump.
        std::erase_if(minionList, [](const PhoenixMinion* chick) { return !chick->object().IsActive(); });
        if (minionList.empty()) return;
        // Each enemy within reach of a free chick gets one per look, so a crowd can draw several
        // chicks at once. Those in a tunnel or underground are left out; flyers are not.
        for (const EnemyModel* enemy : Backwards(GameData::Instance().ListActiveEnemy))
            if (GameTools::IsValidEnemy(enemy) && !enemy->IsInTunnel && !enemy->IsUnderground)
                SendOneTo(*enemy);
    }
    // Takes the first free chick that is near enough, searching from the youngest, and not the
    // nearest one. If none is free, nothing happens.
    void SendOneTo(const EnemyModel& enemy) {
        constexpr float kLeast = 0.4f, kLanding = 0.1f;
        for (PhoenixMinion* chick : Backwards(minionList)) {
            // The distance test also guards the division below: with disTriggerAttack at 0 no way
            // is short enough, and the line is never reached.
            const float way = Distance(chick->transform().Position(), enemy.transform().Position());
            if (chick->isAttacking || way >= disTriggerAttack) continue;
            // For a way of 0.5 the share is 0.5 * 0.3 / 1 = 0.15 s, which is raised to 0.4 and
            // gets 0.1 for the landing, so 0.5 s. With the default values the least time always
            // wins.
            return chick->JumpAt(enemy, std::max(way * jumpDuration / disTriggerAttack, kLeast) + kLanding,
                                 jumpHeight);
        }
    }

    int minionCountdown = 0;  // that come before she must rest
    Countdown rest, nextLook;
    // Points at chicks without owning them; the objects belong to the pool.
    std::vector<PhoenixMinion*> minionList;
};

// --- under my wing ----------------------------------------------------------------------------------------

class Hero11Skill3 : public HeroSkill<HeroSkillParameter_11_3, AutomaticSkill> {
public:
    // The heal duration is divided by this, so it must stay above zero.
    float delayBtwHeal = 0.3f;  // seconds

private:
    float FirstRest() const override { return 0.7f; }
    void Attach() override { SpawnFX::InitFX("CinderWarm"); }
    bool IsNeeded() override { return heroModel->IsEmptySpecialState(); }  // not while she sweeps
    Routine CastSkill() override {
        Rest();
        const float seconds = InSeconds(param.heal_duration), range = InUnits(param.heal_range);
        // Rounded to the nearest whole number: 4 s at 0.3 s gives 13.3, so 13 times, and 3.2 s
        // gives 10.7, so 11.
        const int numOfHealTimes = int(std::nearbyint(seconds / delayBtwHeal));
        // The remainder is dropped: 100 health over 13 times is 7 each, 91 in all. A duration too
        // short for even one time gives 0 and skips the division.
        const int healPerTime = numOfHealTimes > 0 ? param.total_heal / numOfHealTimes : 0;
        heroModel->heroAnimationController->Gesture(CharacterAnimation::animPassiveSkill_2);
        const Vector3 nest = heroModel->transform().Position();  // stays warm, wherever she is called
        SpawnFX::Instance().GetEffect("CinderWarm").Init(seconds, nest);
        Log::Info("heal " + std::to_string(numOfHealTimes) + " times in " +
                  std::to_string(param.heal_duration) + "s, each time heals " + std::to_string(healPerTime) +
                  "hp");
        // Each round waits first, so the first warmth comes after delayBtwHeal. Her death ends the
        // rounds that are left.
        for (int i = 0; i < numOfHealTimes; ++i) {
            co_await Seconds{delayBtwHeal};
            if (!heroModel->IsAlive) co_return;
            // The allies are looked up afresh each time, so whoever comes to the nest late is
            // healed from then on, and whoever leaves it is not. Comparing squares saves the root.
            for (CharacterModel* unit : GameData::Instance().ListActiveAlly)
                if (unit->IsAlive &&
                    GameData::SqrDistance(unit->transform().Position(), nest) < range * range)
                    unit->IncreaseHealth(healPerTime);
        }
    }
};

COMPONENT(Hero11Skill0) { FIELDS(flyL2RDuration, moveOutDur, delayCreateExplode, outsideX); }
COMPONENT(Hero11Skill1) { FIELDS(novaCrashDuration, delayDealdam, disTriggerAttack); }
// No fields to set: a chick gets all its numbers through Init.
COMPONENT(PhoenixMinion) {}
COMPONENT(Hero11Skill2) {
    FIELDS(minionTemplate, delaySpawnMinion, jumpDuration, disTriggerAttack, jumpHeight);
}
COMPONENT(Hero11Skill3) { FIELDS(delayBtwHeal); }

}  // namespace varnholt
