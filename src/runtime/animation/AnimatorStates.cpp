/*
 * Turns data into the states that an Animator plays. The states of a template are laid over the
 * common ones, then the calls it writes are bound to components; lines of motion find their
 * objects while they are read. When objects are copied, the Relink functions point these
 * references to the copies. The common states are read once, without objects, so their calls stay
 * unbound and are sought when their moment comes.
 */
#include "runtime/animation/AnimatorStates.h"

#include <algorithm>

#include "runtime/resources/Resources.h"
#include "runtime/scene/Template.h"

namespace runtime {

const AnimatorState* AnimatorStates::Find(std::string_view name) const {
    const auto found = all.find(name);
    return found == all.end() ? nullptr : &found->second;
}

// A text stands for another state; a record changes what is known of the state already.
static void ReadStates(const Data& data, AnimatorStates& states, const AnimatorStates& known,
                       Reading& reading) {
    if (!data.IsRecord()) reading.Fail("expected a record of states, found " + data.ToText());
    for (size_t i = 0; i < data.names.size(); ++i) {
        const Data& given = data.items[i];
        // For "Effect": "ActiveSkill" this is ActiveSkill; for a record it is the state's own
        // name.
        const std::string& from = given.IsText() ? given.text : data.names[i];
        // States read earlier from the same data come before the known ones, so the order counts:
        // another name for a changed state must stand below it to get the changes.
        const AnimatorState* base = states.Find(from);
        if (!base) base = known.Find(from);
        AnimatorState state = base ? *base : AnimatorState();
        // A text whose state names no clip becomes the clip itself. "Effect" then plays the
        // figure's clip ActiveSkill, though the figure has none called Effect.
        if (!given.IsText())
            ReadValue(given, state, reading);
        else if (state.clip.empty())
            state.clip = from;
        states.all[data.names[i]] = std::move(state);
    }
}

const AnimatorStates& AnimatorStates::Common() {
    static const AnimatorStates common = [] {
        const std::string file = "Art/rigs/states.json";
        AnimatorStates states;
        // Nothing in there refers to objects.
        Reading reading(Template::FromText("states", "{}"));
        // ReadValue would ask for Common() while it is still being built here, so ReadStates is
        // called directly, with nothing known before.
        ReadStates(Data::Parse(Resources::Text(file), file), states, {}, reading);
        return states;
    }();
    return common;
}

// "OnHitEnemy" may stand on this object or on one further up; "Sounds: PlayClick" says where.
static StoredCall ReadNearestCall(const std::string& text, const Reading& reading) {
    const Transform* above = reading.object.Parent();
    // At the topmost object, or where the text says the place, there is nowhere else to look, and
    // an error goes on to whoever reads the template.
    if (!above || text.find(": ") != text.npos) return reading.ReadCall(text);
    try {
        return reading.ReadCall(text);
    } catch (const DataError&) {
        // The error only meant that this object can't take the call, so the search goes on one
        // object up.
        return ReadNearestCall(text, Reading(above->object()));
    }
}

void ReadValue(const Data& data, AnimatorStates& value, Reading& reading) {
    value.all.clear();
    ReadStates(data, value, AnimatorStates::Common(), reading);
    // Binds only calls that this template writes, and one that can't be found is an error. Calls
    // taken over from the common states stay unbound; if nobody has the operation, CallNearest
    // does nothing.
    for (size_t i = 0; i < data.names.size(); ++i)
        if (const Data* calls = data.items[i].Find("calls"))
            for (AnimatorCall& call : value.all[data.names[i]].calls)
                if (calls->Find(call.operation)) call.stored = ReadNearestCall(call.operation, reading);
}

// {"OnHitEnemy": 0.3, "PlayStep": [0, 0.3]}. Takes the place of what is known of the same operation.
void ReadValue(const Data& data, std::vector<AnimatorCall>& value, Reading& reading) {
    if (!data.IsRecord()) reading.Fail("expected {\"Operation\": seconds}, found " + data.ToText());
    for (size_t i = 0; i < data.names.size(); ++i) {
        // A single number is treated as a list of one. Each time becomes an entry of its own.
        std::vector<float> times(1);
        if (data.items[i].IsList())
            ReadValue(data.items[i], times, reading);
        else
            ReadValue(data.items[i], times[0], reading);
        std::erase_if(value, [&](const AnimatorCall& call) { return call.operation == data.names[i]; });
        for (const float time : times) value.push_back({time, data.names[i], {}});
    }
    // Calls at the same time keep the order in which they were added.
    std::stable_sort(value.begin(), value.end(),
                     [](const auto& a, const auto& b) { return a.time < b.time; });
}

void ReadValue(const Data& data, ObjectMotion& value, Reading& reading) {
    std::vector<std::string> lines;
    ReadValue(data, lines, reading);
    value = {};
    // AddTrack refuses keys behind the clip's end, but a motion states no length, so the limit is
    // first put out of reach.
    value.clip.length = 1e9f;  // until all keys are known
    for (std::string_view line : lines) {
        const std::string_view name = TakeWord(line), property = TakeWord(line);
        SceneObject* moved = name == "." ? &reading.object : &reading.FindObject(name);
        // Lines for the same object share one part, whose number is its place in objects. Show
        // relies on that when it pairs parts with objects.
        auto part = std::find(value.objects.begin(), value.objects.end(), moved);
        if (part == value.objects.end()) part = value.objects.insert(part, moved);
        value.clip.AddTrack(int(part - value.objects.begin()), property, line);
    }
    // "Lid r 0:0 0.3:70" alone makes the motion 0.3 seconds long.
    value.clip.length = value.clip.LastKey();
}

void Relink(AnimatorStates& value, const Copying& copying) {
    for (auto& [name, state] : value.all) Relink(state, copying);
}
void Relink(AnimatorCall& value, const Copying& copying) {
    // A target that was not copied along has no copy and stays as it is.
    if (Object* copy = copying.CopyOf(value.stored.target)) value.stored.target = copy;
}
void Relink(ObjectMotion& value, const Copying& copying) { Relink(value.objects, copying); }

RECORD(AnimatorState) { FIELDS(clip, loops, walks, then, calls, motion); }

}  // namespace runtime
