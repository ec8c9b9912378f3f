#include "runtime/time/Calls.h"

#include <vector>

#include "runtime/scene/Component.h"
#include "runtime/scene/Guard.h"

namespace runtime {

namespace {
struct Pending {
    Component* owner;  // none: cancelled or done
    Method method;
    float left, period;
    int frame;  // that made it
};
std::vector<Pending> pending;
}  // namespace

void Calls::Add(Component& owner, Method method, float delay, float period) {
    if (owner.IsDestroyed()) return;
    pending.push_back({&owner, method, delay, period, Clock::FrameCount()});
    ++owner.calls;
    ++owner.object().waiting;
}

void Calls::Drop(Component*& owner) {
    --owner->calls;
    --owner->object().waiting;
    owner = nullptr;
}

// From the newest, until all of the owner have been seen: what is called off has mostly just been asked for.
void Calls::Cancel(const Component& owner, Method method) {
    int left = owner.calls;
    for (size_t i = pending.size(); left > 0 && i-- > 0;) {
        if (pending[i].owner != &owner) continue;
        if (pending[i].method == method) Drop(pending[i].owner);
        --left;
    }
}

void Calls::CancelAll(const SceneObject& object) {
    for (Pending& call : pending)
        if (call.owner && call.owner->object().IsChildOf(object)) Drop(call.owner);
}

void Calls::CancelAll(const Component& owner) {
    if (!owner.calls) return;
    for (Pending& call : pending)
        if (call.owner == &owner) Drop(call.owner);
}

void Calls::Frame() {
    // By index and for a fixed number: a call may add others.
    const size_t count = pending.size();
    for (size_t i = 0; i < count; ++i) {
        Pending& call = pending[i];
        if (!call.owner || call.frame == Clock::FrameCount()) continue;
        call.left -= Clock::DeltaTime();
        if (call.left > 0) continue;
        Component& owner = *call.owner;
        const Method method = call.method;
        if (call.period >= 0)
            call.left += call.period;
        else
            Drop(call.owner);
        Guard(&owner, "delayed call", [&] { (owner.*method)(); });
    }
    std::erase_if(pending, [](const Pending& call) { return !call.owner; });
}

}  // namespace runtime
