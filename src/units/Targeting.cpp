/*
 * Chooses whom units and enemies fight, and moves units to their places. The lists in GameData are
 * filtered by range and kind, candidates get a score, and the highest wins; for an attack, a spot
 * beside the enemy is worked out and a tween walks the unit there. Scores read the targets that
 * other units already hold, and spots read their attackSpot, so a result depends on who chose
 * before.
 */
#include "units/Targeting.h"

#include <algorithm>

#include "battle/GameData.h"
#include "enemies/EnemyModel.h"
#include "runtime/base/Backwards.h"
#include "runtime/base/Random.h"
#include "runtime/time/Tween.h"
#include "units/CharacterModel.h"
#include "units/TableUnits.h"

namespace varnholt::GameTools {

using runtime::Tween;

static const std::vector<EnemyModel*>& Enemies() { return GameData::Instance().ListActiveEnemy; }
static const std::vector<CharacterModel*>& Allies() { return GameData::Instance().ListActiveAlly; }

bool IsValidEnemy(const EnemyModel* enemyModel) {
    return enemyModel && enemyModel->IsAlive && GameData::Instance().IsListActiveEnemyContainThis(enemyModel);
}

bool IsValidCharacter(const CharacterModel* characterModel) {
    return characterModel && characterModel->IsAlive;
}

bool IsCharacterVisible(const CharacterModel& characterModel) { return !characterModel.IsInvisible; }

bool IsEnemyAbleToGoTunnel(const EnemyModel& enemyModel) {
    return !enemyModel.IsAir && !enemyModel.IsUnderground;
}

// --- areas -------------------------------------------------------------------------------------------------

static float SqrDistance(const EnemyModel& enemy, const Vector3& place) {
    return GameData::SqrDistance(enemy.transform().Position(), place);
}

void GetListEnemiesInRange(const Vector3& sourcePos, const CommonAttackDamage& commonAttackDamage,
                           std::vector<EnemyModel*>& result) {
    const TargetType& kinds = commonAttackDamage.targetType;
    const float range = commonAttackDamage.aoeRange;
    result.clear();
    for (EnemyModel* enemy : Enemies()) {
        // Every one of these traits that an enemy has must be allowed: one both underground and in
        // a tunnel needs isUnderGround and isTunnel. An enemy with none of the three passes
        // whatever the kinds say.
        if ((enemy->IsAir && !kinds.isAir) || (enemy->IsUnderground && !kinds.isUnderGround) ||
            (enemy->IsInTunnel && !kinds.isTunnel))
            continue;
        if (SqrDistance(*enemy, sourcePos) <= range * range) result.push_back(enemy);
    }
}

void GetListFlyingEnemiesInRange(const Vector3& sourcePos, const CommonAttackDamage& commonAttackDamage,
                                 std::vector<EnemyModel*>& result) {
    GetListEnemiesInRange(sourcePos, commonAttackDamage, result);
    std::erase_if(result, [](const EnemyModel* enemy) { return !enemy->IsAir; });
}

EnemyModel* GetRandomEnemyInRange(const Vector3& sourcePos, const CommonAttackDamage& commonAttackDamage) {
    static std::vector<EnemyModel*> inRange;
    GetListEnemiesInRange(sourcePos, commonAttackDamage, inRange);
    return inRange.empty() ? nullptr : inRange[size_t(runtime::Random::Range(0, int(inRange.size())))];
}

// --- fights ------------------------------------------------------------------------------------------------

bool IsUnderTargetOfASpecificHero(const EnemyModel* enemy, const CharacterModel* unit) {
    return enemy && IsValidCharacter(unit) && unit->GetCurrentTarget() == enemy;
}

bool IsUnderTargetOfAnyHero(const EnemyModel* enemy, const CharacterModel* exception) {
    // An enemy that isn't valid counts as taken, so it is not picked as a free one. A unit that
    // asks for itself passes itself as the exception, or its own blows would count.
    if (!IsValidEnemy(enemy)) return true;
    for (CharacterModel* unit : Backwards(Allies()))
        if (unit != exception && IsUnderTargetOfASpecificHero(enemy, unit) && unit->IsMeleeAttacking())
            return true;
    return false;
}

// --- a friendly unit chooses an enemy ----------------------------------------------------------------------

float GetEnemyHeroDistanceScore(const EnemyModel& enemy, const CharacterModel& unit) {
    const float range = unit.GetRangerRange();
    // Falls from 10 at the unit's place to 0 at the edge of its range, and below 0 beyond: with a
    // range of 4, a distance of 2 gives (1 - 4 / 16) * 10 = 7.5 and one of 8 gives -30. A range of
    // 0 would divide by zero, so distance then counts for nothing.
    return range == 0 ? 0 : (1 - SqrDistance(enemy, unit.transform().Position()) / (range * range)) * 10;
}

bool IsEnemyUnderAttackOfSpecificAlly(const EnemyModel& enemy, const CharacterModel& unit) {
    if (!IsValidEnemy(&enemy)) return true;
    return unit.GetCurrentTarget() == &enemy;
}

bool IsEnemyUnderAttackAndBlockingOfAnotherAlly(const EnemyModel& enemy, const CharacterModel& unit) {
    if (!IsValidEnemy(&enemy) || !enemy.enemyFindTargetController) return true;
    const CharacterModel* fought = enemy.enemyFindTargetController->Target;
    if (fought && fought != &unit) return true;
    return IsUnderTargetOfAnyHero(&enemy, &unit);
}

float GetEnemyTypeBonusScore(const EnemyModel& enemy, const CharacterModel& unit) {
    return unit.CanAttackAirEnemy() && enemy.IsAir ? 5 : 0;
}

// Within ranger range, distance and air bonus come to 15 at most, so a free rival can't outweigh
// the 20 for staying. Once another unit blocks the target, 20 - 30 leaves -10: a target worth 8
// drops to -2, behind a free one worth 1.
static constexpr float kStay = 20, kLeaveOthersTheirs = 30;

float GetEnemyScore(const CharacterModel& unit, const EnemyModel& enemy) {
    float score = GetEnemyHeroDistanceScore(enemy, unit) + GetEnemyTypeBonusScore(enemy, unit);
    // An invalid enemy answers true to both questions and so ends 10 lower.
    if (IsEnemyUnderAttackOfSpecificAlly(enemy, unit)) score += kStay;
    if (IsEnemyUnderAttackAndBlockingOfAnotherAlly(enemy, unit)) score -= kLeaveOthersTheirs;
    return score;
}

// Quickly answered: it can't be more than this.
static float HighestPossibleScore(const CharacterModel& unit, const EnemyModel& enemy) {
    // Leaves out the search through the allies, which can only lower the score. The bound holds
    // for an invalid enemy too, since its extra 20 comes together with the loss of 30.
    return GetEnemyHeroDistanceScore(enemy, unit) + GetEnemyTypeBonusScore(enemy, unit) +
           (unit.GetCurrentTarget() == &enemy ? kStay : 0);
}

// Of equals the later one is chosen, here and below.
EnemyModel* GetEnemyWithHighestScore(const CharacterModel& unit) {
    const CombatReach reach = unit.GetReach();
    EnemyModel* best = nullptr;
    float bestScore = -1000000;
    for (EnemyModel* enemy : Backwards(Enemies())) {
        if (enemy->IsInTunnel || !(reach.IsInRangerRange(*enemy) || reach.IsInMeleeRange(*enemy))) continue;
        // An enemy that can't beat the best even at its highest is passed over before the full
        // score is worked out.
        if (HighestPossibleScore(unit, *enemy) <= bestScore) continue;
        const float score = GetEnemyScore(unit, *enemy);
        if (score <= bestScore) continue;
        best = enemy;
        bestScore = score;
    }
    return best;
}

// --- an enemy's skill chooses a friendly unit --------------------------------------------------------------

void GetAllyInRange(const Vector3& centerPos, const CustomIsValidAlly& customIsValidAlly, float detectRange,
                    std::vector<CharacterModel*>& result) {
    result.clear();
    // The custom test comes last and so sees only living units within range. Invisible ones stay
    // in the result; GetAllyWithHighestScore drops them itself.
    for (CharacterModel* unit : Backwards(Allies()))
        if (IsValidCharacter(unit) &&
            GameData::SqrDistance(unit->transform().Position(), centerPos) <= detectRange * detectRange &&
            customIsValidAlly(*unit))
            result.push_back(unit);
}

float GetCharacterScore(const CharacterModel& unit, const EnemyModel& enemy,
                        const CustomScoreModifier& customScoreModifier) {
    return GetEnemyHeroDistanceScore(enemy, unit) +
           (customScoreModifier ? customScoreModifier(unit, enemy) : 0);
}

CharacterModel* GetAllyWithHighestScore(const EnemyModel& enemy, const CustomIsValidAlly& customIsValidAlly,
                                        float detectRange, const CustomScoreModifier& customScoreModifier) {
    // Kept between calls to reuse its memory. customScoreModifier must not call this function, as
    // that would refill the list under the loop below.
    static std::vector<CharacterModel*> inRange;
    GetAllyInRange(enemy.transform().Position(), customIsValidAlly, detectRange, inRange);
    CharacterModel* best = nullptr;
    float bestScore = -1000000;
    for (CharacterModel* unit : inRange) {
        const float score = GetCharacterScore(*unit, enemy, customScoreModifier);
        if (!IsCharacterVisible(*unit) || score <= bestScore) continue;
        best = unit;
        bestScore = score;
    }
    return best;
}

// --- walking -----------------------------------------------------------------------------------------------

float CalculatePosition(const CharacterModel& unit, float speed, const Vector3& targetPosition) {
    const float distance = (Vector2(targetPosition) - Vector2(unit.transform().Position())).Length();
    // Speed is in pixels a second: at PIXEL_PER_UNIT of them, 3 units take 3 seconds. A unit
    // already there gets 0 without a division.
    return distance == 0 ? 0 : distance / InUnits(speed);
}

// How far it is from there to the nearest comrade who strikes somebody, or is on his way to.
static float Room(const CharacterModel& unit, const Vector3& spot) {
    // Measured from each attackSpot, not from where a comrade is now, so the places of those still
    // walking are kept free. With no such comrade the 1000 stays, more than anybody asks for.
    float room = 1000;
    for (const CharacterModel* other : Allies())
        if (other != &unit && other->GetCurrentTarget() && other->curState != EntityStateEnum::HeroRangeAtk)
            room = std::min(room, Distance(other->attackSpot, spot));
    return room;
}

// Everybody comes from the direction of his post; but nobody quite from above or below, where a blow would not be seen.
// Where a comrade stands he chooses a place beside him, and at last one behind the enemy. Heroes need more room.
Vector3 CalculateAttackPosition(const CharacterModel& unit, const EnemyModel& enemy) {
    constexpr float kFlatter = 1.4f, kSteepest = 0.7f, kRows[] = {0, -0.2f, 0.2f, -0.4f, 0.4f};
    const float reach = unit.GetAttackRangeMin() + InUnits(enemy.OriginalParameter.body_size);
    const float enough = unit.IsHero() ? 0.5f : 0.19f;
    const Vector3 at = enemy.transform().Position();
    const Vector2 toPost = Vector2(unit.GetAssignedPosition() - at).Normalized();
    // Flattens steep directions: with a reach of 1 and the post straight above, 1 / 2.4 gives
    // about 0.42 instead of 1.
    const float fromPost = reach * toPost.y / (1 + kFlatter * std::abs(toPost.y));
    const float side = at.x >= unit.transform().Position().x ? -1 : 1;
    Vector3 best;
    float mostRoom = -1;
    for (const float way : {side, -side})
        for (const float row : kRows) {
            // The limit also keeps the root below real: with a reach of 1, 0.42 + 0.4 is cut to
            // 0.7, which leaves sqrt(1 - 0.49), about 0.71, to the side. So the spot stays one
            // reach away from him.
            const float up = std::clamp(fromPost + row, -kSteepest * reach, kSteepest * reach);
            const Vector3 spot = at + Vector3{way * std::sqrt(reach * reach - up * up), up};
            // Room beyond enough doesn't count, so the first spot that has enough wins: for a
            // hero, 0.3, 0.6 and 0.9 become 0.3, 0.5 and 0.5, and the second is taken. If none has
            // enough, the roomiest wins.
            const float room = std::min(Room(unit, spot), enough);
            if (room <= mostRoom) continue;
            best = spot;
            mostRoom = room;
        }
    return best;
}

float MoveToAttackPosition(CharacterModel& unit, const EnemyModel& enemy, float speed,
                           std::function<void()> CallbackWhencompleteMove) {
    constexpr float kStep = 0.25f;  // is taken without turning away from him
    // Stored before the walk begins, since Room reads it when comrades look for their own places.
    const Vector3 spot = unit.attackSpot = CalculateAttackPosition(unit, enemy);
    unit.LookAt(Distance(unit.transform().Position(), spot) < kStep ? enemy.transform().Position() : spot);
    return TimeMoveToPosition(unit, speed, spot, std::move(CallbackWhencompleteMove));
}

float TimeMoveToPosition(CharacterModel& unit, float speed, const Vector3& targetPosition,
                         std::function<void()> CallbackWhencompleteMove) {
    const float seconds = CalculatePosition(unit, speed, targetPosition);
    Tween walk = Tween::Move(unit.transform(), targetPosition, seconds).SetEase(runtime::Ease::Linear);
    if (CallbackWhencompleteMove) walk.OnComplete(std::move(CallbackWhencompleteMove));
    if (IAnimationController* animation = unit.GetAnimationController()) animation->ToRunState();
    return seconds;
}

// Whoever walked beside his place on the lane comes back to it on the way.
void PushBack(EnemyModel& enemy, float distance) {
    constexpr float kUntilThere = 0.5f;
    if (!IsValidEnemy(&enemy) || enemy.IsInTunnel || !enemy.monsterPathData) return;
    MonsterPathData& path = *enemy.monsterPathData;
    // Has to be taken before RequestMove, which shifts the point on the path that it is measured
    // from.
    const Vector3 beside = enemy.transform().Position() - path.GetCurPos();
    LineManager::RequestMove(enemy, path, -distance);
    // A push of 0.2 leaves 1 - 0.4 = 0.6 of the way beside the lane; one of 0.5 or more leaves
    // nothing.
    enemy.transform().SetPosition(path.GetCurPos() + beside * (1 - Clamp01(distance / kUntilThere)));
}

}  // namespace varnholt::GameTools
