// Who can be hit, who should be, and how to get there: the questions that units, towers and skills ask in a
// battle. Distances are in world units. Lists are filled by the caller's leave: keep them and nothing is
// allocated.
#pragma once

#include <functional>
#include <vector>

#include "app/GameTools.h"
#include "runtime/base/Math.h"
#include "units/CommonAttackDamage.h"

namespace varnholt {
class CharacterModel;
}

namespace varnholt::GameTools {

using runtime::Vector3;

bool IsValidEnemy(const EnemyModel* enemyModel);  // alive and within everybody's sight
bool IsValidCharacter(const CharacterModel* characterModel);
bool IsCharacterVisible(const CharacterModel& characterModel);
bool IsEnemyAbleToGoTunnel(const EnemyModel& enemyModel);
constexpr int GetTowerSourceId(int level, int id) { return id + 10 * level; }

// Enemies that an area hit reaches: of the kinds that it allows, at most aoeRange away.
void GetListEnemiesInRange(const Vector3& sourcePos, const CommonAttackDamage& commonAttackDamage,
                           std::vector<EnemyModel*>& result);
void GetListFlyingEnemiesInRange(const Vector3& sourcePos, const CommonAttackDamage& commonAttackDamage,
                                 std::vector<EnemyModel*>& result);
EnemyModel* GetRandomEnemyInRange(const Vector3& sourcePos, const CommonAttackDamage& commonAttackDamage);

// --- fights ------------------------------------------------------------------------------------------------
bool IsUnderTargetOfASpecificHero(const EnemyModel* enemy, const CharacterModel* unit);
// A friendly unit other than `exception` strikes it, or it is no longer valid.
bool IsUnderTargetOfAnyHero(const EnemyModel* enemy, const CharacterModel* exception = nullptr);

// --- a friendly unit chooses an enemy ----------------------------------------------------------------------
float GetEnemyHeroDistanceScore(const EnemyModel& enemy, const CharacterModel& unit);
bool IsEnemyUnderAttackOfSpecificAlly(const EnemyModel& enemy, const CharacterModel& unit);
bool IsEnemyUnderAttackAndBlockingOfAnotherAlly(const EnemyModel& enemy, const CharacterModel& unit);
float GetEnemyTypeBonusScore(const EnemyModel& enemy, const CharacterModel& unit);
float GetEnemyScore(const CharacterModel& unit, const EnemyModel& enemy);
EnemyModel* GetEnemyWithHighestScore(const CharacterModel& unit);  // none if none is in its reach

// --- an enemy's skill chooses a friendly unit --------------------------------------------------------------
using CustomIsValidAlly = std::function<bool(const CharacterModel&)>;
using CustomScoreModifier = std::function<float(const CharacterModel&, const EnemyModel&)>;

void GetAllyInRange(const Vector3& centerPos, const CustomIsValidAlly& customIsValidAlly, float detectRange,
                    std::vector<CharacterModel*>& result);
float GetCharacterScore(const CharacterModel& unit, const EnemyModel& enemy,
                        const CustomScoreModifier& customScoreModifier = {});
CharacterModel* GetAllyWithHighestScore(const EnemyModel& enemy, const CustomIsValidAlly& customIsValidAlly,
                                        float detectRange,
                                        const CustomScoreModifier& customScoreModifier = {});

// --- walking -----------------------------------------------------------------------------------------------
// Speeds are in px a second. Answers are seconds.
float CalculatePosition(const CharacterModel& unit, float speed, const Vector3& targetPosition);
Vector3 CalculateAttackPosition(const CharacterModel& unit, const EnemyModel& enemy);  // beside the enemy
float MoveToAttackPosition(CharacterModel& unit, const EnemyModel& enemy, float speed,
                           std::function<void()> CallbackWhencompleteMove = {});
float TimeMoveToPosition(CharacterModel& unit, float speed, const Vector3& targetPosition,
                         std::function<void()> CallbackWhencompleteMove = {});

// Moves a valid enemy back on its way, by so many world units.
void PushBack(EnemyModel& enemy, float distance);

// An enemy that a boss calls in; see SpawnEnemy.
EnemyModel* SummonEnemy(int enemyId, int gate);

}  // namespace varnholt::GameTools
