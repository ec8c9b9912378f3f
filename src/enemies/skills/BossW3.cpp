/*
 * Runs a boss as a chain of coroutines and, when she dies as the last enemy, a closing scene.
 * Starting her run sets off WakeUp, which leads to Teleport; from there TurnAndSummonEnemies and
 * MoveCloseToGoal lead back to Teleport until summonRoutineCountdown is used up and she walks the
 * rest of her line. Each link starts its successor as its last act, so one is pending at a time,
 * and OnReturnPool stops it. The statue manager is reached through a static instance that may be
 * null; she then wakes without the ice and dies without the supper.
 */
#include "enemies/skills/BossW3.h"

#include <algorithm>
#include <ranges>
#include <tuple>

#include "app/Config.h"
#include "app/GameEventCenter.h"
#include "app/GeneralVariable.h"
#include "battle/BattleCamera.h"
#include "battle/GameData.h"
#include "battle/GameLogicController.h"
#include "battle/GameplayManager.h"
#include "battle/UIRootController.h"
#include "enemies/BossEntrance.h"
#include "enemies/EnemyModel.h"
#include "ORU/Core/Architecture/Pool/PoolLoader.h"
#include "runtime/animation/Animator.h"
#include "runtime/animation/FigureRenderer.h"
#include "runtime/base/Backwards.h"
#include "runtime/base/Log.h"
#include "runtime/base/Random.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/time/Tween.h"
#include "towers/TowerModel.h"
#include "towers/TowerPresentation.h"
#include "units/CharacterModel.h"
#include "units/Effects.h"
#include "units/Targeting.h"

namespace varnholt {

constexpr int kJitter = 18, kHothead = 20, kSecondThought = 21;
constexpr float kCast = 0.9f;  // seconds until what she does with her umbrella happens

static void ShowEffect(const SceneObject& effect, const Vector3& place) {
    constexpr float kSeconds = 1;
    SpawnFX::Instance().GetEffect(effect.name).Init(kSeconds, Vector2(place));
}

static MonsterPathAnchor PointOnLine(int lineIndex, float part) {
    const LineData& line = LineManager::Current->GetLine(lineIndex);
    MonsterPathAnchor point{lineIndex, 0, 0, &line};
    LineManager::MoveMonsterAnchor(point, part * line.length);
    return point;
}

MonsterPathAnchor LogicEnemyBossW3::GetRandomPosOnRoad(float minLineProp, float maxLineProp) {
    // The upper bound of the whole-number Range is not drawn, so a count can be passed as it is.
    const int gate = Random::Range(0, LineManager::Current->GateCount());
    const int line = Random::Range(0, Config::Instance().LineCount);
    return PointOnLine(LineManager::GetLineIndex(gate, line), Random::Range(minLineProp, maxLineProp));
}

// --- a life ------------------------------------------------------------------------------------------------

void LogicEnemyBossW3::Initialize() {
    animator = enemyModel->GetComponentInChildren<Animator>(true);
    // These ids must cover whatever TakeSoldiers' places and SummonGroup are filled with, since
    // each pool is named after its id, such as "Enemies/enemy_18".
    for (const int id : {kJitter, kHothead, kSecondThought})
        PoolLoader::InitPool("Enemies/enemy_" + std::to_string(id), 0);
    enemyModel->OnStartRun.Add(*this, [this](int) { WakeUp(); });
    enemyModel->OnEnemyDied.Add(*this, [this] {
        if (BossW3StatueManager::instance && GameData::Instance().IsLastEnemyInBattle)
            BossW3StatueManager::instance->AskToSupper(enemyModel->transform().Position());
    });
}

void LogicEnemyBossW3::OnAppear() {
    constexpr int kVisits = 10;
    // Counted down once per landing that summons. Ten such landings leave 0, so the flight after
    // the tenth, her eleventh, ends in MoveToGoal.
    summonRoutineCountdown = kVisits;
    ShowBird(false);
}

// Whatever she was about to do.
void LogicEnemyBossW3::OnReturnPool() {
    // Comes first, so that no waiting step wakes up later and moves or hides an enemy that is back
    // in the pool. Showing the figure again undoes the Hide of WakeUp or Teleport, if she was
    // taken away in the middle of either.
    Routine::StopAll(*this);
    ShowBird(false);
    enemyModel->effectController->Show();
}

void LogicEnemyBossW3::ShowBird(bool shown) { bird->SetActive(shown); }

// Holds her in the special state for longer than any battle lasts, so it is MoveToGoal's
// transition that gets her walking again, not the clock.
void LogicEnemyBossW3::StandStill() {
    constexpr float kUntilCalled = 999999;
    enemyModel->SetSpecialStateDuration(kUntilCalled);
    enemyModel->GetFSMController()->OnInput(StateInputType::SpecialState);
}

Routine LogicEnemyBossW3::WakeUp() {
    constexpr float kIce = 1.5f, kLookRound = 2;
    StandStill();
    if (BossW3StatueManager* statue = BossW3StatueManager::instance) {
        enemyModel->transform().SetPosition(statue->Place());
        enemyModel->effectController->Hide();
        enemyModel->healthController->HideHealthBar();
        statue->BreakIce();
    }
    LookAtBoss(*enemyModel);
    co_await Seconds{kIce};
    // Looked up anew, not kept from before the wait, because the manager may have gone in the
    // meantime.
    if (BossW3StatueManager* statue = BossW3StatueManager::instance) statue->Hide();
    enemyModel->effectController->Show();
    enemyModel->healthController->SetupHealthBar();
    enemyModel->enemyAnimationController->ToSpawnFromGroundState();
    co_await Seconds{kLookRound};
    Teleport(0.55f, 0.7f);
}

// Turns into the bird, flies straight to a random point, turns back and takes up the path from
// there. The bounds are shares of the line's length, from 0 to 1.
Routine LogicEnemyBossW3::Teleport(float minLineProp, float maxLineProp) {
    constexpr float kTurn = 1.15f, kLand = 0.1f;
    StandStill();
    animator->Play("TurnToBird");
    ShowBird(true);
    co_await Seconds{kTurn};

    const MonsterPathAnchor place = GetRandomPosOnRoad(minLineProp, maxLineProp);
    const Vector3 way = place.pos() - enemyModel->transform().Position();
    // Flying time follows from the distance: 8 units at a teleSpeed of 4 take 2 seconds. teleSpeed
    // must be above zero.
    const float seconds = way.Length() / teleSpeed;
    animator->Play("Bird-Run-Right");
    enemyModel->effectController->Hide();
    enemyModel->Face(way.x);
    // Linear, so that she really flies at teleSpeed all the way. The wait below is kLand longer
    // than the tween, which has thus ended before the new path is set.
    Tween::Move(enemyModel->transform(), place.pos(), seconds).SetEase(Ease::Linear);
    co_await Seconds{seconds + kLand};

    enemyModel->effectController->Show();
    animator->Play("TurnToBoss");
    // The path has to begin at the landing point, or she would walk on from where she was before
    // the flight.
    enemyModel->SetPath(MonsterPathData(place, [this] { OnCompletePath(); }));
    co_await Seconds{kTurn};
    ShowBird(false);
    summonRoutineCountdown > 0 ? void(TurnAndSummonEnemies()) : MoveToGoal();
}

void LogicEnemyBossW3::OnCompletePath() {
    Log::Error("22222222222 ve dich roi!!!");
    GameEventCenter::Instance().Trigger(GameEventType::OnEnemyMoveToEndPoint, enemyModel.Get());
}

// --- on the ground -----------------------------------------------------------------------------------------

void LogicEnemyBossW3::MoveToGoal() {
    enemyModel->GetFSMController()->GetCurrentState()->SetTransition(EntityStateEnum::EnemyMove);
}

Routine LogicEnemyBossW3::MoveCloseToGoal() {
    constexpr float moveMaxDuration = 30;
    MoveToGoal();
    // A reference, so isThere sees her progress as she walks, while the end is fixed once, on the
    // line she is on now.
    const MonsterPathAnchor& at = enemyModel->monsterPathData->secondAnchor;
    const MonsterPathAnchor end = PointOnLine(at.curLineIndex, Random::Range(0.8f, 0.9f));
    const auto isThere = [&] {
        // Compares the segment first and the progress within it only when the segments are equal:
        // segment 5 at 0.1 is past segment 4 at 3.0.
        return std::tie(at.pathSegmentId, at.lenProgress) >= std::tie(end.pathSegmentId, end.lenProgress);
    };
    // The time limit lets the chain go on even if something holds her up and she never gets to the
    // end point.
    for (float left = moveMaxDuration; left > 0 && !isThere(); left -= Clock::DeltaTime())
        co_await NextFrame{};
    Teleport(0.35f, 0.65f);
}

Routine LogicEnemyBossW3::TurnAndSummonEnemies() {
    constexpr int kTurnChance = 70;
    constexpr float kTransform = 0.8f, kAfterwards = 1;
    --summonRoutineCountdown;
    // With 70 percent chance, and only if there is a soldier, she first turns the soldiers into
    // enemies. The group further down is summoned in either case.
    if (Random::Percent(kTurnChance) &&
        std::ranges::any_of(GameData::Instance().ListActiveAlly, &CharacterModel::IsSoldier)) {
        enemyModel->enemyAnimationController->ToSpecialAttackState();
        co_await Seconds{kCast};
        // Soldiers are gathered after the cast, not before, so those who fell meanwhile are not
        // counted. If none is left, the list is empty and nobody is summoned from it.
        const std::vector<Vector3> places = TakeSoldiers();
        co_await Seconds{kTransform};
        for (const Vector3& place : places)
            GameTools::SummonEnemy(kSecondThought, 0)->SetPath(MonsterPathData(place));
        co_await Seconds{kAfterwards};
    }
    const MonsterPathAnchor place = GetRandomPosOnRoad(0.45f, 0.65f);
    enemyModel->enemyAnimationController->ToSpecialAttackState();
    co_await Seconds{kCast};
    SummonGroup(place);
    MoveCloseToGoal();
}

// All of them, and answers where they stood.
std::vector<Vector3> LogicEnemyBossW3::TakeSoldiers() {
    std::vector<Vector3> places;
    // A copy, so that units leaving the active list as they die cannot disturb the loop.
    const std::vector<CharacterModel*> units = GameData::Instance().ListActiveAlly;
    for (CharacterModel* unit : Backwards(units)) {
        if (!unit->IsSoldier()) continue;
        // The place is noted before the unit dies and goes back to its pool; the effects then use
        // the note, not the unit.
        places.push_back(unit->transform().Position());
        unit->Dead();
        unit->ReturnPool(0);
        ShowEffect(*behitTurnAllyTemplate, places.back());
        ShowEffect(*monsterTransformationTemplate, places.back());
    }
    return places;
}

// One behind the other, the last one in front.
void LogicEnemyBossW3::SummonGroup(MonsterPathAnchor at) {
    struct Group {
        int id, least, most;
        float distance;
    };
    // One roll picks the group: below 33 the first, from 33 to below 66 the second, else the
    // third. A roll of 50 gives two or three of kHothead, 1.2 apart.
    const float roll = Random::Range(0.f, 100.f);
    const Group group = roll < 33   ? Group{kSecondThought, 4, 7, 0.55f}
                        : roll < 66 ? Group{kHothead, 2, 3, 1.2f}
                                    : Group{kJitter, 6, 11, 0.4f};
    // The + 1 makes `most` itself possible. The anchor is this method's own copy and moves on
    // after each enemy, so three of them at 1.2 stand at 0, 1.2 and 2.4 from the start.
    for (int left = Random::Range(group.least, group.most + 1); left > 0; --left) {
        ShowEffect(*summonEffectTemplate, at.pos());
        GameTools::SummonEnemy(group.id, 0)->SetPath(MonsterPathData(at));
        LineManager::MoveMonsterAnchor(at, group.distance);
    }
}

// --- the statue --------------------------------------------------------------------------------------------

void BossW3StatueManager::OnStart() {
    instance = this;
    bossStatue = SceneObject::FindByTag(GeneralVariable::ANIM_BOSS_IN_MAP);
}

void BossW3StatueManager::BreakIce() { bossStatue->Ensure<Animator>().Play("IceBreakAnim"); }

static void SendGuestsHome() {
    // Copied for the same reason as in TakeSoldiers: the damage kills while the loop runs.
    const std::vector<EnemyModel*> guests = GameData::Instance().ListActiveEnemy;
    for (EnemyModel* guest : guests)
        if (guest->IsAlive) guest->ProcessDamage(DamageType::Range, {.physicsDamage = 1'000'000});
}

// Whoever stands before the chair steps aside, and one sees it through the tower that stands there.
static void ShowChair(const Vector3& chair) {
    constexpr float kAside = 0.9f, kLower = 1.3f, kThin = 0.2f, kSeconds = 1;
    // A box below the chair, 0.9 to either side and 1.3 down, edges excluded. Something at 0.5 to
    // the right and 1 below is inside it.
    const auto isBefore = [&](const CustomComponent& other) {
        const Vector3 way = other.transform().Position() - chair;
        return std::abs(way.x) < kAside && way.y < 0 && way.y > -kLower;
    };
    for (TowerModel* tower : GameData::Instance().ListActiveTower) {
        auto* figure = tower->GetComponent<FigureRenderer>();
        if (!figure || !isBefore(*tower)) continue;
        if (auto* shows = tower->GetComponent<ShowsFighters>()) shows->SetEnabled(false);
        Tween::Value(*figure, figure->color.a, kThin, kSeconds, [figure](float a) { figure->color.a = a; });
    }
    // A unit keeps its height and goes to the nearer side, exactly kAside from the chair, which is
    // just outside the box. From 0.3 left it goes to 0.9 left; one exactly in the middle goes
    // right.
    for (CharacterModel* unit : GameData::Instance().ListActiveAlly) {
        const Vector3 at = unit->transform().Position();
        if (unit->IsAlive && isBefore(*unit))
            unit->GetFSMController()->OnInput(StateInputType::UserAssignPosition,
                                              Vector3{chair.x + (at.x < chair.x ? -kAside : kAside), at.y});
    }
}

// What she was angry with goes up in fluff. She herself flies to the chair, and everybody looks.
Routine BossW3StatueManager::AskToSupper(Vector3 place) {
    constexpr float kLook = 0.7f, kNear = 2.2f, kSigh = 2, kFlight = 1.8f, kSoup = 3;
    constexpr Vector3 kHead{0, 0.8f}, kInFront{0, -0.01f};
    const Vector3 chair = MapController::Instance().listMapDestination.at(0)->transform().Position();
    // Set before the first wait, so the game logic has it early. It adds up to 2 + 1.8 + 3 = 6.8
    // seconds, and has to be kept in step with the waits below.
    GameplayManager::Instance().gameLogicController->secondsToRejoice = kSigh + kFlight + kSoup;
    Gameplay::UIRootController::Instance().uICinematicEffectController->OpenForGood();
    PinchZoomFov& camera = *CameraController::Instance().pinchZoomFov;
    camera.MoveAndZoomToPosition(place + kHead, kLook, kNear);
    // This is started from the callback of her own death; the frame in between keeps the other
    // enemies from being killed inside it.
    co_await NextFrame{};
    SendGuestsHome();
    co_await Seconds{kSigh};

    SceneObject& guest = SceneObject::Copy(Template::Load("Enemies/gloom_at_supper"), &transform(), place);
    // Mirrored when the chair is to the left, for the flight only; after landing the scale goes
    // back to 1.
    guest.SetLocalScale({chair.x < place.x ? -1.f : 1.f, 1, 1});
    Tween::Move(guest, chair + kInFront, kFlight);
    ShowChair(chair);
    Tween::LocalMove(camera.transform(), {chair.x, chair.y + kHead.y, -10}, kFlight);
    co_await Seconds{kFlight};
    guest.SetLocalScale(1);
    guest.FindChild("Owl")->SetActive(false);
    SceneObject& seated = *guest.FindChild("Guest");
    seated.SetActive(true);
    // Set to half size before the tween, which then lets the figure pop up to full size, a little
    // beyond it at first.
    seated.SetLocalScale(0.5f);
    Tween::Scale(seated, 1, 0.4f).SetEase(Ease::OutBack);
}

COMPONENT(LogicEnemyBossW3) {
    FIELDS(behitTurnAllyTemplate, monsterTransformationTemplate, summonEffectTemplate, bird, teleSpeed);
}
COMPONENT(BossW3StatueManager) {}

}  // namespace varnholt
