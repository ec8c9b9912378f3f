/*
 * Lets two bosses spawn minionAmount enemies of the kind minionId, with a random pause after each.
 * The base holds the rest, the choice of gates and the spawning; the bosses differ in CastSkill,
 * where one picks a gate for the whole group and the other picks one for each minion. Both casts
 * end in Finish, which starts the rest and reports the end.
 */
#include "enemies/skills/SummoningBosses.h"

#include "enemies/EnemyModel.h"
#include "enemies/SpawnEnemy.h"
#include "runtime/base/Log.h"
#include "runtime/base/Random.h"
#include "runtime/scene/Describe.h"
#include "units/Targeting.h"

namespace varnholt {

void SummoningBoss::OnAppear() { rest.Start(activateAtStart ? 0 : coolDownTime); }

void SummoningBoss::OnStart() { SpawnEnemy::Instance().InitAdditionEnemy(minionId); }

bool SummoningBoss::IsNeeded() { return enemyModel->movementController->Speed >= minSpeed; }

void SummoningBoss::Finish() {
    rest.Start(coolDownTime);
    onFinishAttack.Dispatch();
}

int SummoningBoss::ChooseGate() {
    const int count = int(minionGate.size());
    // Starting at lastGate forces at least one draw when there are several gates: with three gates
    // and lastGate 1, a 1 is drawn again until 0 or 2 comes. A single gate is taken without a
    // draw. The list must not be empty, since at() would throw.
    int chosen = count > 1 ? lastGate : 0;
    while (count > 1 && chosen == lastGate) chosen = Random::Range(0, count);
    lastGate = chosen;
    return minionGate.at(size_t(chosen));
}

void SummoningBoss::SummonMinion(int gate) const {
    SpawnEnemy::Instance().SpawnAdditionEnemyAtGate(minionId, gate);
}

float SummoningBoss::Pause() const { return Random::Range(randomTimeDelayMin, randomTimeDelayMax); }

static void Announce(int minionAmount) { Log::Info("Spawn " + std::to_string(minionAmount) + " minions"); }

// Both stop calling when they die.
Routine LogicBoss0::CastSkill() {
    onStartAttack.Dispatch();
    if (!IsCurrentSpeedGreaterThanMinSpeed()) co_await NextFrame{};
    if (GameTools::IsValidEnemy(enemyModel)) {
        enemyModel->ToSpecialAttack(attackAnimationDuration);
        co_await Seconds{attackAnimationDuration};
        const int gate = ChooseGate();
        Announce(minionAmount);
        for (int i = 0; i < minionAmount && IsEnemyAlive(); ++i) {
            SummonMinion(gate);
            co_await Seconds{Pause()};
        }
    }
    Finish();
}

Routine LogicBoss1::CastSkill() {
    onStartAttack.Dispatch();
    const auto walks = [this] { return enemyModel->movementController->Speed > minSpeed; };
    // The start has already been reported here. A boss that is held up calls nobody until it is
    // faster than minSpeed.
    co_await Until(walks);
    Announce(minionAmount);
    for (int i = 0; i < minionAmount && IsEnemyAlive(); ++i) {
        SummonMinion(ChooseGate());
        co_await Seconds{Pause()};
    }
    Finish();
}

COMPONENT(SummoningBoss) {
    FIELDS(onStartAttack, onFinishAttack, coolDownTime, minionAmount, minionId, minionGate, activateAtStart,
           minSpeed, randomTimeDelayMin, randomTimeDelayMax);
}
COMPONENT(LogicBoss0, SummoningBoss) { FIELDS(attackAnimationDuration); }
COMPONENT(LogicBoss1, SummoningBoss) {}

}  // namespace varnholt
