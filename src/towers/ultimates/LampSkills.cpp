// What the branches of the moon lamps can learn.

#include "battle/GameData.h"
#include "enemies/EnemyModel.h"
#include "enemies/Lines.h"
#include "enemies/Tow.h"
#include "runtime/animation/Animator.h"
#include "runtime/base/Backwards.h"
#include "runtime/base/Log.h"
#include "runtime/base/Random.h"
#include "runtime/render/LineRenderer.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Pool.h"
#include "runtime/time/Tween.h"
#include "towers/BulletModel.h"
#include "towers/SpawnBullet.h"
#include "towers/SpawnTower.h"
#include "towers/TowerFindEnemyController.h"
#include "towers/TowerModel.h"
#include "towers/TowerUltimate.h"
#include "units/AreaDamage.h"
#include "units/CharacterModel.h"
#include "units/Effects.h"
#include "units/Missile.h"
#include "units/Targeting.h"

namespace varnholt {

// A string from its object to whoever holds the other end. It needs a LineRenderer.
class Leash : public Component {
public:
    // Must be set before the first late frame, which reads its position.
    Ref<Transform> holder;

protected:
    void OnCreate() override { line = GetComponent<LineRenderer>(); }
    // Done late in the frame, when both ends have had their chance to move; earlier, the string
    // would trail behind them. The two points replace those of the frame before.
    void OnLateFrame() override { line->points.assign({holder->Position(), transform().Position()}); }

private:
    Ref<LineRenderer> line;
};

// --- paper dragons -----------------------------------------------------------------------------------------

// Spits when its tower attacks.
class MiniDragonController : public CustomComponent {
public:
    float delayTime = 0;  // seconds from the order to the shot
    Ref<Transform> gunPos;
    std::string bulletName;
    Ref<Leash> leash;

    void Init(TowerModel& tower, int damage) {
        towerModel = tower;
        magicDamage = damage;
        leash->holder = tower.gunBarrel;
    }
    void StartAttack(EnemyModel* enemy) {
        const bool right = enemy->transform().Position().x > transform().Position().x;
        const Vector3 scale = transform().LocalScale();
        // Uses the width remembered at creation, not the present scale, whose sign changes with
        // each turn. With a width of 0.8, an enemy to the right gives 0.8 and one to the left, or
        // straight above, -0.8.
        transform().SetLocalScale({right ? width : -width, scale.y, scale.z});
        Spit(enemy);
    }
    void ReturnPool() { SpawnTower::Instance().Push(object()); }

protected:
    void OnCreate() override {
        animator = GetComponentInChildren<Animator>(true);
        // Read once, before a first attack can mirror the figure.
        width = transform().LocalScale().x;
    }

private:
    // The enemy is held by a Ref because the wait lies between order and shot, and it may be gone
    // by then. The muzzle's position is read after the wait, so the shot starts where the dragon
    // is at that moment.
    Routine Spit(Ref<EnemyModel> enemy) {
        co_await Seconds{delayTime};
        animator->Play("Attack");
        SpawnBullet::Instance()
            .GetBulletByName(bulletName, gunPos->Position())
            ->InitFromTower(*towerModel, {.magicDamage = magicDamage}, enemy);
    }

    Ref<TowerModel> towerModel;
    Ref<Animator> animator;
    int magicDamage = 0;
    float width = 1;  // of its scale while it looks to the right
};

// One more dragon with each step. Those that are there keep the strength that they came with.
class Tower3Ultimate0Skill0 : public Ultimate<3, 0, 0> {
public:
    Ref<SceneObject> miniDragonTemplate, miniDragonBullet;
    std::vector<Ref<Transform>> miniDragonPositions;
    std::vector<std::string> nest;  // parts of the tower's figure; one is hidden when a dragon leaves

    void UnlockUltimate(int ultiLevel) override {
        TowerUltimateCommon::UnlockUltimate(ultiLevel);
        SpawnBullet::Instance().InitExtendBullet(*miniDragonBullet);
        // Only the new dragon gets this damage, which is why it is passed on directly and not kept
        // in a field.
        TryToCreateMiniDragon(Param(ultiLevel, 1));
        PlayCastSound();
    }
    // Tidies up at both ends of a tower's use: here so that a reused tower begins without dragons
    // and with its whole nest, and in OnReturnPool so that the dragons go back along with it. The
    // base comes first, as ClearData needs the new tower to show the parts again.
    void InitTowerModel(TowerModel& tower) override {
        TowerUltimateCommon::InitTowerModel(tower);
        ClearData();
    }
    void OnReturnPool() override {
        TowerUltimateCommon::OnReturnPool();
        ClearData();
    }
    void StartAttack() {
        const std::vector<EnemyModel*>& targets = towerModel->towerFindEnemyController->targets;
        // Without this an empty list would leave nothing to draw from, and at() would throw.
        if (targets.empty() || miniDragonControllers.empty()) return;
        // One target is drawn for all dragons together, so they spit at the same enemy.
        EnemyModel* target = targets.at(size_t(Random::Range(0, int(targets.size()))));
        for (const auto& dragon : miniDragonControllers) dragon->StartAttack(target);
    }

private:
    void TryToCreateMiniDragon(int damage) {
        constexpr float kLeavesNest = 0.6f;  // seconds
        // The count before the new one is also its index: the first dragon hides nest[0] and flies
        // to miniDragonPositions[0]. The nest may have fewer parts than there are dragons, but
        // each dragon needs a position, or at() throws.
        const size_t number = miniDragonControllers.size();
        if (number < nest.size()) towerModel->Ensure<FigureRenderer>().HidePart(nest[number]);
        // Taken inactive and switched on only at the end, so that it doesn't act before it has its
        // tower, damage and string.
        SceneObject& object = Pool::For(*miniDragonTemplate).TakeInactive();
        object.SetParent(&transform(), false);
        // Starts at the middle of this object and flies out to its place from there.
        object.SetLocalPosition({});
        Tween::Move(object, miniDragonPositions.at(number)->Position(), kLeavesNest);
        auto& dragon = object.Ensure<MiniDragonController>();
        dragon.Init(*towerModel, damage);
        miniDragonControllers.emplace_back(dragon);
        object.SetActive(true);
    }
    void ClearData() {
        // A dragon may already be gone, so each reference is tested before use.
        for (const auto& dragon : miniDragonControllers)
            if (dragon) dragon->ReturnPool();
        miniDragonControllers.clear();
        // There may be no tower yet when this is called, and then no figure whose parts could be
        // shown.
        if (!towerModel) return;
        for (const std::string& part : nest) towerModel->Ensure<FigureRenderer>().ShowPart(part);
    }

    std::vector<Ref<MiniDragonController>> miniDragonControllers;
};

// --- a warm ring -------------------------------------------------------------------------------------------

// In it friends heal and strike faster.
class Tower3Ultimate0Skill1 : public Ultimate<3, 0, 1, AutomaticUltimate> {
public:
    Ref<SceneObject> magicCircle;

    void UnlockUltimate(int ultiLevel) override {
        TowerUltimateCommon::UnlockUltimate(ultiLevel);
        magicCircle->SetActive(true);
        SpawnFX::InitFX(SpawnFX::EFFECT_HEAL_1);
        PlayCastSound();
    }
    void OnReturnPool() override {
        TowerUltimateCommon::OnReturnPool();
        magicCircle->SetActive(false);
    }

private:
    void ReadParameter(int currentSkillLevel) override {
        hpGenerate = Param(currentSkillLevel, 0);
        reloadDecrease = Param(currentSkillLevel, 1);
        skillRange = ParamInUnits(currentSkillLevel, 2);
        cooldownTime = float(Param(currentSkillLevel, 3));
        // Comes after cooldownTime, so that the wait is that of the new level. Buying a step
        // therefore doesn't heal at once.
        Rest();
    }
    Routine CastSkill() override {
        constexpr float kLonger = 0.5f;  // seconds than until the next time
        // The wait begins before anybody is looked for, so a cast with no friend nearby uses it up
        // as well.
        Rest();
        GetAlliesInRange();
        for (CharacterModel* ally : allyInRange) {
            if (ally->IsAlive) {
                ally->IncreaseHealth(hpGenerate);
                // Lasts a little longer than the wait, so that it doesn't go out between two
                // casts: with 4 seconds of wait it is seen for 4.5.
                SpawnFX::ShowOn(*ally, SpawnFX::EFFECT_HEAL_1, cooldownTime + kLonger);
            }
            // Lasts as long as the wait, so the next cast renews it for those still inside.
            // Whoever leaves keeps it until it runs out.
            ally->buffsHolder->AddEffect("IncreaseAttackSpeed", {true, float(reloadDecrease), cooldownTime});
        }
        co_return;
    }
    void GetAlliesInRange() {
        // Gathered anew for each cast, since the plain pointers say nothing about friends who have
        // gone since the last one.
        allyInRange.clear();
        for (CharacterModel* ally : GameData::Instance().ListActiveAlly)
            if (GameData::IsInRange(transform(), ally->transform(), skillRange * skillRange, 0))
                allyInRange.push_back(ally);
        Log::Info("ally in range " + std::to_string(allyInRange.size()));
    }

    int hpGenerate = 0, reloadDecrease = 0;
    float skillRange = 0;
    std::vector<CharacterModel*> allyInRange;
};

// --- back along the road -----------------------------------------------------------------------------------

// A knitted dragon walks back along the road and takes along whom it meets.
class Tower3Ultimate1Skill0 : public Ultimate<3, 1, 0, AutomaticUltimate> {
public:
    float dragonSpd = 0.4f, dragonRadius = 0.65f;  // world units, and a second
    std::string spawnEffect;                       // where it comes and goes
    Ref<SceneObject> dragonTemplate;

    void UnlockUltimate(int ultiLevel) override {
        TowerUltimateCommon::UnlockUltimate(ultiLevel);
        // Unlike the warm ring, this skill doesn't make its buyer wait for the first time.
        CastNow();
    }

private:
    void ReadParameter(int currentSkillLevel) override {
        maxEnemyAffected = Param(currentSkillLevel, 0);
        cooldownTime = float(Param(currentSkillLevel, 1));
        distance = ParamInUnits(currentSkillLevel, 2);
        commonAttackDamage.aoeRange = ParamInUnits(currentSkillLevel, 3);
    }
    bool IsAwake() const override { return unlock && GameData::Instance().IsGameStart; }
    bool IsNeeded() override {
        // More than a question: it also fills the list from which GetNearest chooses during the
        // cast, so it has to run before CastSkill.
        GameTools::GetListEnemiesInRange(transform().Position(), commonAttackDamage, listNearbyEnemies);
        return !listNearbyEnemies.empty();
    }
    // It rests, even if nobody nearby can be pulled.
    Routine CastSkill() override {
        Rest();
        PlayCastSound();
        // The walk isn't waited for, so the cast is over at once while the dragon goes on by
        // itself. It gets its own copy of the enemy's anchor and moves that along the road.
        if (const EnemyModel* nearest = GetNearest())
            PushbackSequence(nearest->monsterPathData->secondAnchor);
        co_return;
    }

    EnemyModel* GetNearest() const {
        EnemyModel* nearest = nullptr;
        float least = 0;
        // Squares are enough to compare distances. Going backwards and replacing only by a smaller
        // one, the later in the list wins a tie: of distances 4, 2, 2 the third is taken.
        for (EnemyModel* enemy : Backwards(listNearbyEnemies)) {
            const float away = GameData::SqrDistance(enemy->transform(), transform());
            // Testing nearest first lets the first suitable enemy in, although least is still 0
            // then.
            if (!Tow::CanBeTaken(*enemy) || (nearest && away >= least)) continue;
            nearest = enemy;
            least = away;
        }
        return nearest;
    }

    // Each has its own dragon, which is gone at the latest with the tower.
    Routine PushbackSequence(MonsterPathAnchor way) {
        constexpr float kPuff = 0.1f;  // seconds
        // The puff has a moment to spread before the dragon appears in it.
        ShowPuff(way.pos());
        co_await Seconds{kPuff};
        // Lives as long as this routine, and the dragon with it, so the dragon also goes if the
        // routine is ended early.
        const Missile flight(*dragonTemplate, way.pos());
        SceneObject& dragon = flight.transform().object();
        Ref(dragon.GetComponentInChildren<Leash>())->holder = towerModel->gunBarrel;
        Tow tow;
        tow.Begin(maxEnemyAffected, dragonRadius);
        // Counts down the way that is left, one step per frame. A distance of 2 at a speed of 0.4
        // takes 5 seconds.
        for (float left = distance; left > 0; co_await NextFrame{}) {
            const float step = dragonSpd * Clock::DeltaTime();
            left -= step;
            // The negative step leads against the direction in which enemies walk.
            LineManager::MoveMonsterAnchor(way, -step);
            // Has to be asked before SetPosition, while the dragon still stands where it was in
            // the last frame.
            const bool toTheRight = way.pos().x > dragon.Position().x;
            dragon.SetLocalScale({toTheRight ? -1.f : 1.f, 1, 1});  // it walks backwards
            dragon.SetPosition(way.pos());
            // Picks up enemies on the whole way, not just at the start, and passes the seconds
            // that are left: with 1 unit to go at 0.4, that is 2.5. It comes before Pull so that
            // those just taken move in the same frame.
            tow.TakeAlong(way.pos(), left / dragonSpd);
            tow.Pull(step);
        }
        ShowPuff(way.pos());
        // The dragon stays until the second puff covers it, and vanishes when the routine ends.
        co_await Seconds{kPuff};
    }
    void ShowPuff(const Vector3& place) const {
        constexpr float kSeconds = 0.5f;
        SpawnFX::Instance().GetEffect(spawnEffect).Init(kSeconds, Vector2(place));
    }

    int maxEnemyAffected = 0;
    float distance = 0;
    CommonAttackDamage commonAttackDamage;  // only says who is near enough
    std::vector<EnemyModel*> listNearbyEnemies;
};

// --- unravelled armour -------------------------------------------------------------------------------------

// The magic armour of all nearby comes undone for a while.
class Tower3Ultimate1Skill1 : public Ultimate<3, 1, 1, AutomaticUltimate> {
public:
    float duration = 0;  // seconds
    DamageFXType damageFXType = DamageFXType::None;
    Ref<DamageToAOERange> damageToAOERange;

private:
    void ReadParameter(int currentSkillLevel) override {
        commonAttackDamage.aoeRange = ParamInUnits(currentSkillLevel, 1);
        // The strength comes from the table, but the duration from the template, like
        // cooldownTime, which is therefore listed among the fields below and isn't read here.
        effectAttack = {std::string(BuffKeysToEnemy::REDUCE_MAGIC_ARMOR), 100, Param(currentSkillLevel, 0),
                        duration, damageFXType};
    }
    bool IsAwake() const override { return unlock && GameData::Instance().IsGameStart; }
    Routine CastSkill() override {
        Rest();
        // Only the range is filled in for the damage; what the cast is meant to bring is the
        // effect.
        damageToAOERange->CastDamage(DamageType::Range, commonAttackDamage, effectAttack);
        PlayCastSound();
        co_return;
    }

    CommonAttackDamage commonAttackDamage;
    EffectAttack effectAttack;
};

COMPONENT(Leash) {}
COMPONENT(MiniDragonController) { FIELDS(delayTime, gunPos, bulletName, leash); }
COMPONENT(Tower3Ultimate0Skill0, TowerUltimateCommon) {
    FIELDS(miniDragonTemplate, miniDragonBullet, miniDragonPositions, nest);
    CALLS(StartAttack);
}
COMPONENT(Tower3Ultimate0Skill1, TowerUltimateCommon) { FIELDS(magicCircle); }
COMPONENT(Tower3Ultimate1Skill0, TowerUltimateCommon) {
    FIELDS(dragonSpd, dragonRadius, spawnEffect, dragonTemplate);
}
COMPONENT(Tower3Ultimate1Skill1, TowerUltimateCommon) {
    FIELDS(duration, cooldownTime, damageFXType, damageToAOERange);
}

}  // namespace varnholt
