// What the items of the bag do. Each of these stands on its item's button, which calls it; whatever strikes a
// place strikes where the finger is.
#include "app/GameEventCenter.h"
#include "battle/GameData.h"
#include "data/GameConfig.h"
#include "enemies/EnemyModel.h"
#include "enemies/Lines.h"
#include "items/FrostEffect.h"
#include "items/PowerUpAreas.h"
#include "items/PowerUpTray.h"
#include "runtime/animation/FigureRenderer.h"
#include "runtime/base/Random.h"
#include "runtime/input/Input.h"
#include "runtime/render/Camera.h"
#include "runtime/scene/Describe.h"
#include "towers/barracks/AllyControllers.h"
#include "towers/barracks/AllyModel.h"
#include "towers/barracks/SpawnAlly.h"
#include "towers/MeteorController.h"
#include "towers/SpawnBullet.h"
#include "units/Effects.h"
#include "units/Pickups.h"
#include "units/TableUnits.h"

namespace varnholt {

// Shared groundwork of the items. On start it reads the table row for the PowerUpItem on the same
// object, gives that item its cooldown, keeps the activation time, and hands the remaining values
// to the subclass through Prepare. The cast method of each subclass then works with what Prepare
// stored, so it must not run before OnStart.
class ItemController : public CustomComponent {
protected:
    // The item is used without a check, so a PowerUpItem has to stand on the same object. Both
    // times go through InSeconds here, while the custom values are handed on raw and each Prepare
    // converts its own.
    void OnStart() override {
        powerUpItem = GetComponent<Gameplay::PowerUpItem>();
        const PowerUpItemParameter& table = PowerUpItemParameter::Instance();
        const int id = powerUpItem->powerUpItemID;
        activationTime = InSeconds(float(table.GetWeaponActivationTime(id)));
        powerUpItem->Init(InSeconds(float(table.GetCooldownTime(id))));
        Prepare(table.GetCustomValue(id));
    }
    // The meaning of a value depends on its position, and the order differs from item to item.
    // They are read with at(), so a table row that is too short throws instead of giving a wrong
    // number.
    virtual void Prepare(const std::vector<int>& values) = 0;

    // Reports one use of this item. Every cast has to call it once, since nothing in this base
    // class does so.
    void TellQuests() const {
        GameEventCenter::Instance().Trigger(
            GameEventType::EventUseItem,
            EventTriggerData(EventTriggerType::UseItem, powerUpItem->powerUpItemID, 1, true));
    }
    // Reads the pointer anew on each call. A cast that goes on for a while has to take the result
    // once and keep it, as Fall does with its parameter, or it would follow the finger.
    static Vector2 Finger() { return Camera::ScreenToWorld(Input::PointerPosition()); }

    // Puts an effect on the map that works by itself from then on.
    template <class Area>
    static Area& Place(std::string_view effect, Vector2 place) {
        // The effect is moved before it is switched on, so it doesn't show up first at its former
        // place. The caller still has to call Init on the area it gets back, because no range or
        // duration is passed here.
        EffectController& placed = SpawnFX::Instance().GetEffect(effect);
        placed.transform().SetPosition(place);
        placed.SetActive(true);
        return placed.Ensure<Area>();
    }

    float activationTime = 0;  // seconds

private:
    Ref<Gameplay::PowerUpItem> powerUpItem;
};

// Everybody holds still.
class ItemFreezingController : public ItemController {
public:
    std::string buffkey = "Slow";

    // A second cast replaces the first. With an activation time of 4 seconds and a new cast after
    // 3, the old routine would otherwise fade the frost out one second into the new freeze.
    void FreezeAllEnemy() {
        freezing.Stop();
        freezing = Freeze();
    }

private:
    // The table's custom values are ignored: the strength is fixed in Freeze, and only the
    // activation time varies.
    void Prepare(const std::vector<int>&) override { SpawnFX::InitFX(SpawnFX::EFFECT_ITEM_FREEZE); }
    Routine Freeze() {
        constexpr int slowPercent = 100;
        constexpr float kFrost = 0.25f;
        TellQuests();
        FrostEffect& frost = FrostEffect::Instance();
        // Twice the time covers both spans below: with 3 seconds it is 6, of which 3 are waited
        // and 3 are given to DoEffectOut.
        frost.Init(2 * activationTime);
        frost.DoEffectIn(kFrost);
        // A copy, so the loop stays valid even if an enemy leaves the active list while it is
        // processed. Enemies that appear after this moment are not in it and walk on.
        const std::vector<EnemyModel*> enemies = GameData::Instance().ListActiveEnemy;
        for (EnemyModel* enemy : enemies)
            enemy->ProcessEffect(buffkey, slowPercent, activationTime, DamageFXType::Freezing);
        // Only the picture waits here. Each enemy was given its own duration above.
        co_await Seconds{activationTime};
        frost.DoEffectOut(activationTime, 0);
    }

    Routine freezing;
};

// Drops a number of meteors one after the other, scattered around the place where the finger was
// at the cast.
class ItemMeteorStrikeController : public ItemController {
public:
    Ref<SceneObject> meteor;
    float singleAoeRange = 0, offsetHigh = 0;  // world units: what one reaches, and how high they appear
    float timeStep = 0;                        // seconds of fall for each unit

    void CastMeteorStrike() { Fall(Finger()); }

private:
    // Order in the table: scatter radius, damage, number of meteors, pause between them. The
    // radius and the pause are converted, the other two are taken as they are. The meteor is
    // registered here because Fall asks for it by its name.
    void Prepare(const std::vector<int>& values) override {
        aoeRange = InUnits(float(values.at(0)));
        damage = values.at(1);
        amount = values.at(2);
        delayTime = InSeconds(float(values.at(3)));
        SpawnBullet::Instance().InitExtendBullet(*meteor);
        for (const std::string_view effect :
             {SpawnFX::LIGHTNING_PROJECTILE_SHADOW, SpawnFX::GROUND_AIMING_1, SpawnFX::METEOR_EXPLOSION})
            SpawnFX::InitFX(effect);
    }
    Routine Fall(Vector2 place) {
        constexpr float kMarker = 0.75f;
        SpawnFX::Instance().GetEffect(SpawnFX::GROUND_AIMING_1).Init(kMarker, place);
        TellQuests();
        // The drop is measured from the finger's place. With offsetHigh 8 and a finger at y -2 it
        // is 10 units, and a timeStep of 0.1 makes that a fall of 1 second.
        const float height = offsetHigh - place.y;
        for (int i = 0; i < amount; ++i) {
            // The pause comes before the first meteor too, so the marker is seen before anything
            // falls. Five meteors with a pause of 0.5 are all launched after 2.5 seconds.
            co_await Seconds{delayTime};
            // The scatter is applied at the top, while the height is the same for all. A meteor
            // that starts 0.5 further right and drops by that height comes down 0.5 to the right
            // of the finger.
            const Vector2 start = Vector2{place.x, offsetHigh} + Random::InsideUnitCircle() * aoeRange;
            SpawnBullet::Instance()
                .GetBulletByName<MeteorController>(meteor->name, start)
                ->Init(damage, singleAoeRange, timeStep * height, height);
        }
    }

    float aoeRange = 0, delayTime = 0;
    int damage = 0, amount = 0;
};

class ItemHealingWandController : public ItemController {
public:
    // Place isn't used here: the effect itself takes duration and position in its Init, and the
    // wand's controller is then given the same duration.
    void CastHealingWand() {
        constexpr float timeTracking = 1;
        EffectController& soup = SpawnFX::Instance().GetEffect(SpawnFX::HEALING_WAND);
        soup.Init(activationTime, Finger());
        soup.Ensure<HealingWandController>().Init(activationTime, hpPerSecond, healingRange, timeTracking);
        TellQuests();
    }

private:
    // Here the range comes first and the strength second, the reverse of the speed and poison
    // items.
    void Prepare(const std::vector<int>& values) override {
        healingRange = InUnits(float(values.at(0)));
        hpPerSecond = values.at(1);
        SpawnFX::InitFX(SpawnFX::HEALING_WAND);
        SpawnFX::InitFX(SpawnFX::EFFECT_HEAL_2);
    }

    float healingRange = 0;
    int hpPerSecond = 0;
};

class ItemIncreaseGoldController : public ItemController {
public:
    float delaytimeFX = 0;  // seconds from the chest to the gold

    // The chest is shown at once, but the money and the report to the quests follow together after
    // delaytimeFX seconds.
    void IncreaseGold() {
        SpawnExtendFX::Show(SpawnFX::GOLD_CHEST, {});
        CustomInvoke(&ItemIncreaseGoldController::Pay, delaytimeFX);
    }

private:
    void Prepare(const std::vector<int>& values) override {
        goldAmount = values.at(0);
        SpawnFX::InitFX(SpawnFX::GOLD_CHEST);
    }
    void Pay() {
        TellQuests();
        GameData::Instance().IncreaseMoney(goldAmount);
    }

    int goldAmount = 0;
};

class ItemSpeedUpController : public ItemController {
public:
    void CastSkill() {
        TellQuests();
        Place<SpeedUpAuraController>(SpawnFX::BUFF_SPEED_AURA, Finger())
            .Init(aoeRange, activationTime, attackSpeedIncreasePercentage);
    }

private:
    // The percentage comes first, then the range, which alone is converted to world units.
    void Prepare(const std::vector<int>& values) override {
        attackSpeedIncreasePercentage = values.at(0);
        aoeRange = InUnits(float(values.at(1)));
        SpawnFX::InitFX(SpawnFX::BUFF_SPEED_AURA);
        SpawnFX::InitFX(SpawnFX::BUFF_SPEED_ON_TOWER);
    }

    int attackSpeedIncreasePercentage = 0;
    float aoeRange = 0;
};

class ItemPoisonController : public ItemController {
public:
    void CastSkill() {
        TellQuests();
        Place<PoisonAreaController>(SpawnFX::POISON_AREA, Finger())
            .Init(aoeRange, activationTime, burnDamage);
    }

private:
    // Damage first, then the range.
    void Prepare(const std::vector<int>& values) override {
        burnDamage = values.at(0);
        aoeRange = InUnits(float(values.at(1)));
        SpawnFX::InitFX(SpawnFX::POISON_AREA);
    }

    int burnDamage = 0;
    float aoeRange = 0;
};

// Neighbours who help for a while. They look as the list says, one after the other.
class ItemReinforcement : public ItemController {
public:
    int allyID = 0;
    // Needs at least one entry, since Call takes the helper's number modulo the size of this list.
    std::vector<std::string> figures;

    void CastSkill() {
        // Shooters stand exactly where the finger is; for the others the line manager picks the
        // place. It is chosen once, so all helpers of a cast gather around the same point.
        const Vector2 place = Shoots() ? Finger() : LineManager::Current->GetPlaceForHelper(Finger());
        TellQuests();
        for (int i = 0; i < reinforcementAmount; ++i) Call(i, place);
    }

private:
    void Prepare(const std::vector<int>& values) override {
        // The position in this list is the position in the table: value 5 is the health, value 9
        // the number of helpers. All ten must be there. The loop has to run before the lines below
        // it, which need the number of helpers and, through Shoots, the maximum range.
        int* const fields[] = {&heroParameter.attack_physics_min, &heroParameter.attack_physics_max,
                               &heroParameter.attack_range_min,   &heroParameter.attack_range_average,
                               &heroParameter.attack_range_max,   &heroParameter.health,
                               &heroParameter.armor_physics,      &heroParameter.speed,
                               &heroParameter.attack_cooldown,    &reinforcementAmount};
        for (size_t i = 0; i < std::size(fields); ++i) *fields[i] = values.at(i);
        heroParameter.id = allyID;
        SpawnAlly::Instance().PushAlliesToPool(allyID, allyID, reinforcementAmount);
        if (Shoots()) SpawnBullet::Instance().InitBulletsFromTower(allyID, allyID);
    }
    // Compares the raw table value, which isn't converted to world units. A range of exactly 100
    // still counts as close combat.
    bool Shoots() const { return heroParameter.attack_range_max > 100; }

    void Call(int number, Vector2 place) {
        constexpr Vector2 vectorXUnit{0.3f, 0};
        // A single helper stands on the place itself. Of two, number 0 goes 0.3 to the left and
        // number 1 goes 0.3 to the right, so they are 0.6 apart.
        if (reinforcementAmount > 1) place = number == 0 ? place - vectorXUnit : place + vectorXUnit;
        AllyModel& ally = SpawnAlly::Instance().Get(allyID, allyID);
        // With two figures, helpers 0, 1 and 2 look like figures 0, 1 and 0.
        Ref(ally.GetComponentInChildren<FigureRenderer>(true))
            ->figure.SetFigure(&Figure::Load(figures.at(size_t(number) % figures.size())));
        ally.transform().SetPosition(place);
        ally.InitFromHero(heroParameter, 1, activationTime);
        ally.SetActive(true);
        ally.allyAttackController->rangeAttack = Shoots();
    }

    Hero heroParameter;
    int reinforcementAmount = 0;
};

class ItemStormController : public ItemController {
public:
    void CastSkill() {
        TellQuests();
        Place<StormController>(SpawnFX::STORM, Finger())
            .Init(aoeRange, activationTime, pushBackDistance, maxEnemyAffected);
    }

private:
    // Push distance, range, and the greatest number of enemies; the last is a plain count and
    // isn't converted.
    void Prepare(const std::vector<int>& values) override {
        pushBackDistance = InUnits(float(values.at(0)));
        aoeRange = InUnits(float(values.at(1)));
        maxEnemyAffected = values.at(2);
        SpawnFX::InitFX(SpawnFX::STORM);
    }

    float pushBackDistance = 0, aoeRange = 0;
    int maxEnemyAffected = 0;
};

// Only what is set by hand on the button is listed under FIELDS here and below. Ranges, damage and
// amounts are left out because Prepare fills them from the table.
COMPONENT(ItemFreezingController) {
    FIELDS(buffkey);
    CALLS(FreezeAllEnemy);
}
COMPONENT(ItemMeteorStrikeController) {
    FIELDS(meteor, singleAoeRange, offsetHigh, timeStep);
    CALLS(CastMeteorStrike);
}
COMPONENT(ItemHealingWandController) { CALLS(CastHealingWand); }
COMPONENT(ItemIncreaseGoldController) {
    FIELDS(delaytimeFX);
    CALLS(IncreaseGold);
}
COMPONENT(ItemSpeedUpController) { CALLS(CastSkill); }
COMPONENT(ItemPoisonController) { CALLS(CastSkill); }
COMPONENT(ItemReinforcement) {
    FIELDS(allyID, figures);
    CALLS(CastSkill);
}
COMPONENT(ItemStormController) { CALLS(CastSkill); }

}  // namespace varnholt
