/*
 * Plays one named state at a time, on figures and on objects with keyed motion. Play chooses the
 * state and starts its clips; OnFrame moves the time on, makes the calls that are due and goes
 * over to the state that follows; Show writes the pose for that time. They share the current
 * state, its time and a counter of plays, by which a running Call notices that an operation began
 * another state. Figures are searched once, when a state is first asked for, so one that is added
 * later is not played.
 */
#include "runtime/animation/Animator.h"

#include <cmath>
#include <limits>

#include "runtime/base/Log.h"
#include "runtime/scene/Guard.h"
#include "runtime/ui/Canvas.h"

namespace runtime {

// --- what there is to play ---------------------------------------------------------------------------------

const AnimatorState* Animator::Find(const std::string& name) const {
    // An own state hides the common one of that name as a whole. What it takes over from the
    // common one was merged when the template was read.
    const AnimatorState* own = states.Find(name);
    return own ? own : AnimatorStates::Common().Find(name);
}

// A figure's own clip of that name comes before the one that the state borrows.
static const Clip* FindClip(const FigureRenderer& shown, const std::string& name,
                            const AnimatorState* state) {
    const Figure* figure = shown.figure.OfFigure();
    if (!figure) return nullptr;
    const Clip* clip = figure->FindClip(name);
    return clip || !state ? clip : figure->FindClip(state->clip);
}

void Animator::FindFigures() {
    if (searched) return;
    searched = true;
    for (FigureRenderer* shown : object().GetComponentsInChildren<FigureRenderer>(true))
        figures.emplace_back(shown);
}

// A record alone is not enough: there must be objects to move or a clip in at least one figure. On
// the other hand, a figure's clip without a record is a state, too.
bool Animator::HasState(const std::string& name) {
    FindFigures();
    const AnimatorState* found = Find(name);
    if (found && !found->motion.objects.empty()) return true;
    for (const FigureRenderer* shown : figures)
        if (shown && FindClip(*shown, name, found)) return true;
    return false;
}

// --- playing -----------------------------------------------------------------------------------------------

void Animator::Play(const std::string& name) {
    // Stands in for a clip that no record describes: it doesn't go round, calls nothing and has no
    // state after it.
    static const AnimatorState plain;
    if (!HasState(name)) {
        Log::Warning(object().Path() + ": the animator has no state \"" + name + "\"");
        return;
    }
    const AnimatorState* found = Find(name);
    // True only for a state that goes round and takes over on an active object where something was
    // played since it became active.
    const bool softly = found && found->loops && !fresh && object().IsActive();
    // A motion without objects still has a clip of the default length 1. The factor 0 leaves it
    // out, or a figure's clip of 0.4 seconds would last a whole second.
    length = found ? found->motion.clip.length * float(!found->motion.objects.empty()) : 0;
    stride = 0;
    for (FigureRenderer* shown : figures) {
        const Clip* clip = shown ? FindClip(*shown, name, found) : nullptr;
        if (!clip) continue;
        shown->figure.Play(clip, softly);
        length = std::max(length, clip->length);
        if (found && found->walks) stride = shown->figure.OfFigure()->Stride();
    }
    // Takes back what earlier states did to objects, as the new state may not mention them and
    // would leave them where they are.
    for (const Moved& moved : movedObjects)
        if (SceneObject* object = moved.object) Move(*object, {});
    state = found ? found : &plain;
    current = name;
    time = 0;
    over = fresh = false;
    ++plays;
    // Sets the first pose at once instead of at the next frame step.
    Show();
}

void Animator::OnEnable() {
    // "Idle" is the default and may be missing without a word. Any other name was written on
    // purpose, so Play logs it if there is no such state.
    if (fresh && !play.empty() && (play != "Idle" || HasState(play))) Play(play);
}

// Switched off alone it only pauses; its object begins anew when it comes back.
void Animator::OnDisable() {
    if (!object().IsActive()) fresh = true;
}

void Animator::OnFrame() {
    if (!state || over) return;
    float seconds = (unscaled ? Clock::UnscaledDeltaTime() : Clock::DeltaTime()) * speed;
    // Makes one round of the clip last as long as walking one stride does. With length 0.8, stride
    // 2 and walkingSpeed 5 the factor is 5 * 0.8 / 2 = 2: a round takes 0.4 seconds, in which 2
    // units are walked.
    if (stride > 0 && walkingSpeed > 0) seconds *= walkingSpeed * length / stride;
    if (seconds <= 0) return;

    const float from = time;
    time += seconds;
    if (time >= length && state->loops) {
        // A step over the end is called in two parts. From 0.9 with a step of 0.3 and length 1
        // these are 0.9 to 1 and 0 to 0.2. Rounds that a long step skips as a whole make no calls.
        if (!Call(from, length)) return;
        time = std::fmod(time, length);
        if (!Call(0, time)) return;
    } else if (time >= length) {
        time = length;
        over = true;
        // Call leaves out its upper bound, so the limit lies far off: calls at the very end of the
        // state, or written for a later time, still happen.
        if (!Call(from, std::numeric_limits<float>::max())) return;
        // Play shows the first moment of the next state itself. The time by which this step went
        // past the end is dropped.
        if (HasState(state->then)) return Play(state->then);
    } else if (!Call(from, time)) {
        return;
    }
    Show();
}

void Animator::Show() {
    for (FigureRenderer* shown : figures)
        if (shown) shown->figure.SetTime(time);
    const ObjectMotion& motion = state->motion;
    if (motion.objects.empty()) return;
    // One buffer serves all animators. It is filled with motion at rest each time, because Apply
    // writes only those properties that have a track.
    static std::vector<PartMotion> parts;
    parts.assign(motion.objects.size(), {});
    motion.clip.Apply(time, parts);
    for (size_t i = 0; i < parts.size(); ++i)
        if (SceneObject* moved = motion.objects[i]) Move(*moved, parts[i]);
}

// In an interface with all that is below, in the world of this object alone.
void Animator::SetOpacity(Moved& moved, float opacity) {
    if (!moved.renderer && Canvas::Above(*moved.object)) {
        moved.object->Ensure<CanvasGroup>().alpha = opacity;
        return;
    }
    if (!moved.renderer) moved.renderer = moved.object->GetComponent<Renderer>();
    if (moved.renderer) moved.renderer->color.a = opacity;
}

// Others may move the object, too: only the difference to the last time is added.
void Animator::Move(SceneObject& moved, const PartMotion& to) {
    auto at = std::find_if(movedObjects.begin(), movedObjects.end(),
                           [&](const Moved& m) { return m.object == &moved; });
    // The scale that an object has when it is first moved counts as its rest, and later factors
    // apply to that. Place and angle need no such value, since they change by differences.
    if (at == movedObjects.end()) at = movedObjects.insert(at, {&moved, {}, moved.LocalScale(), {}});
    const Vector3 place = moved.LocalPosition(), angles = moved.LocalAngles();
    // If the last x was 3 and the clip now says 5, the object goes 2 further from wherever it is.
    moved.SetLocalPosition({place.x + to.x - at->by.x, place.y + to.y - at->by.y, place.z});
    moved.SetLocalAngles({angles.x, angles.y, angles.z + to.rotation - at->by.rotation});
    // Scale is set from rest and not by difference, so it replaces what others have set, but only
    // when a factor changes. Opacity below is left alone in the same way.
    if (to.scaleX != at->by.scaleX || to.scaleY != at->by.scaleY)
        moved.SetLocalScale({at->scale.x * to.scaleX, at->scale.y * to.scaleY, at->scale.z});
    if (to.alpha != at->by.alpha) SetOpacity(*at, to.alpha);
    at->by = to;
}

// --- calls at a moment -------------------------------------------------------------------------------------

bool Animator::Call(float from, float to) {
    // An operation may begin another state, switch this animator off or destroy it. The remaining
    // calls of the old state are dropped then, and the caller must stop without showing anything.
    const int playing = plays;
    for (const AnimatorCall& call : state->calls) {
        // The lower bound belongs to the step and the upper one doesn't, so a call on the border
        // of two frames happens once.
        if (call.time < from || call.time >= to) continue;
        Guard(this, call.operation, [&] { call.stored.call ? call.stored() : CallNearest(call.operation); });
        if (plays != playing || !IsActiveAndEnabled() || IsDestroyed()) return false;
    }
    return true;
}

// "OnHitEnemy", or "EnemySoundController.PlayAttack" where several classes have such an operation. An object
// without it does without.
void Animator::CallNearest(const std::string& operation) {
    // A name without a dot leaves the class name empty and is the operation as a whole.
    const size_t dot = operation.rfind('.');
    const std::string_view className(operation.data(), dot == operation.npos ? 0 : dot);
    const std::string_view name = std::string_view(operation).substr(dot == operation.npos ? 0 : dot + 1);
    // Goes upwards from this object and stops at the first component that has the operation, so a
    // nearer one hides those further up.
    for (Transform* t = &transform(); t; t = t->Parent())
        for (Component* component : t->object().Components()) {
            // Climbs to the base classes until the class name fits, so a derived component also
            // answers to the name of its base. Without a class name the search begins at its own
            // type.
            const ComponentType* type = &component->Type();
            while (type && !className.empty() && type->name != className) type = type->base;
            const runtime::Call* call = type ? type->FindCall(name) : nullptr;
            if (!call) continue;
            Reading reading(t->object());
            return call->Run(*component, call->ReadArgument(nullptr, reading));
        }
}

COMPONENT(Animator) {
    FIELDS(play, speed, walkingSpeed, unscaled, states);
    CALLS(Play, SetTrigger);
}

}  // namespace runtime
