/*
 * Lets a figure on the map fish while a battle runs, with a countdown between two casts. A cast
 * only sets off an animation; the gold and the sounds wait for OnCatch and OnMiss, which are
 * offered by name through CALLS.
 */
#include "modes/Fisher.h"

#include "battle/GameData.h"
#include "battle/MapPicture.h"
#include "runtime/animation/Animator.h"
#include "runtime/audio/AudioSource.h"
#include "runtime/base/Random.h"
#include "runtime/scene/Describe.h"
#include "units/Effects.h"
#include "units/Pickups.h"
#include "units/UnitSounds.h"

namespace varnholt {

void FisherController::OnStart() {
    animator = Ref(Ensure<MapPicture>().Marker("fisher"))->GetComponent<Animator>();
    audioSource = GetComponent<AudioSource>();
}

void FisherController::OnFrame() {
    const GameData& battle = GameData::Instance();
    // Starting the countdown again in each idle frame keeps it full, so the first cast comes a
    // whole cooldownTime after the battle starts.
    if (!battle.IsGameStart || battle.IsGameOver || battle.IsVictory) return rest.Start(cooldownTime);
    if (rest.IsOver()) ProcessFishing();
}

void FisherController::ProcessFishing() {
    // A higher value means fewer catches: at 30, a roll of 31 is a catch and a roll of 30 a miss.
    animator->SetTrigger(chanceToSuccessFishing < Random::Range(0, 100) ? "Catch" : "Miss");
    rest.Start(cooldownTime);
}

void FisherController::OnCatch() {
    constexpr Vector2 kAboveHim{0, 0.8f};
    PlayInBattle(*audioSource, fish);
    EffectController& gold = SpawnFX::Instance().GetEffect(SpawnFX::DROPPED_GOLD_NAME);
    gold.Ensure<DroppedGoldController>().Init(Vector2(animator->transform().Position()) + kAboveHim,
                                              goldAmount);
    GameData::Instance().IncreaseMoney(goldAmount);
}

void FisherController::OnMiss() { PlayInBattle(*audioSource, boot); }

COMPONENT(FisherController) {
    FIELDS(chanceToSuccessFishing, goldAmount, cooldownTime, fish, boot);
    CALLS(OnCatch, OnMiss);
}

}  // namespace varnholt
