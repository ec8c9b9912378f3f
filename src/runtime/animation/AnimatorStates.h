// What an Animator can play, as data say it. See Animator.h for how it is written.
#pragma once

#include <map>

#include "runtime/animation/Clip.h"
#include "runtime/scene/Describe.h"

namespace runtime {

// An operation that is called at some moment of a state.
struct AnimatorCall {
    float time = 0;
    std::string operation;
    StoredCall stored;  // if a template names it; else it is sought when the moment comes, and may be missing
};

// Keyed motion of objects, a line for each property: "Lid r 0:0 0.3:70".
struct ObjectMotion {
    std::vector<Ref<SceneObject>> objects;  // the parts of the clip
    Clip clip;
};

struct AnimatorState {
    std::string clip;  // of the figures, if none has one named like the state
    bool loops = false;
    bool walks = false;               // keeps step with the ground, see Animator::walkingSpeed
    std::string then;                 // the state that follows; none: it stays in its last moment
    std::vector<AnimatorCall> calls;  // in the order of time
    ObjectMotion motion;
    DESCRIBED_RECORD();
};

struct AnimatorStates {
    std::map<std::string, AnimatorState, std::less<>> all;

    const AnimatorState* Find(std::string_view name) const;
    // What states mean for every figure: Art/rigs/states.json.
    static const AnimatorStates& Common();
};

void ReadValue(const Data& data, AnimatorStates& value, Reading& reading);
void ReadValue(const Data& data, std::vector<AnimatorCall>& value, Reading& reading);
void ReadValue(const Data& data, ObjectMotion& value, Reading& reading);
void Relink(AnimatorStates& value, const Copying& copying);
void Relink(AnimatorCall& value, const Copying& copying);
void Relink(ObjectMotion& value, const Copying& copying);

}  // namespace runtime
