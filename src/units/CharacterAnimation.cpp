/*
 * Turns a unit's states into plays on the Animator below its model. Show has to come first,
 * because the other methods use the unit and animator it stores without checking them.
 */
#include "units/CharacterAnimation.h"

#include "battle/GameData.h"
#include "runtime/animation/Animator.h"
#include "units/TableUnits.h"

namespace varnholt {

void CharacterAnimation::Show(CharacterModel& shown) {
    unit = shown;
    animator = shown.GetComponentInChildren<Animator>(true);
}

void CharacterAnimation::Play(const std::string& state) { animator->Play(state); }

void CharacterAnimation::Gesture(const std::string& state) {
    // A gesture never interrupts another state, and a figure that lacks it simply goes on idling.
    if (animator->State() == animIdle && animator->HasState(state)) Play(state);
}

// The legs keep step with the ground.
void CharacterAnimation::ToRunState() {
    animator->walkingSpeed = InUnits(unit->GetSpeed());
    Play(animRun);
}

}  // namespace varnholt
