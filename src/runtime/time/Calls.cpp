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
    ++owner.object().waiting;
}

static void Drop(Pending& call, int& waiting) {
    call.owner = nullptr;
    --waiting;
}

void Calls::Cancel(const Component& owner, Method method) {
    if (!owner.object().waiting) return;
    for (Pending& call : pending)
        if (call.owner == &owner && call.method == method) Drop(call, owner.object().waiting);
}

void Calls::CancelAll(const SceneObject& object) {
    for (Pending& call : pending)
        if (call.owner && call.owner->object().IsChildOf(object)) Drop(call, call.owner->object().waiting);
}

void Calls::CancelAll(const Component& owner) {
    for (Pending& call : pending)
        if (call.owner == &owner) Drop(call, owner.object().waiting);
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
            Drop(call, owner.object().waiting);
        Guard(&owner, "delayed call", [&] { (owner.*method)(); });
    }
    std::erase_if(pending, [](const Pending& call) { return !call.owner; });
}

}  // namespace runtime
