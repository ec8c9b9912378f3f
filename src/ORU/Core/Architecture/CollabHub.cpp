/*
 * Starts a group of members together and reports once when all are done. StartWorking switches the
 * frame step on, and OnFrame waits for the members, then switches itself off.
 */
#include "ORU/Core/Architecture/CollabHub.h"

#include "runtime/scene/Describe.h"

namespace varnholt::ORU::Core::Architecture {

void CollabHub::OpenRegistration() {
    isOpening = true;
    isFinished = false;
    collabMembers.clear();
}

void CollabHub::StartWorking() {
    // Must be set before SetEnabled, or OnEnable would switch the hub off again.
    working = true;
    SetEnabled(true);
    for (size_t i = 0; i < collabMembers.size(); ++i)
        if (collabMembers[i]) collabMembers[i]->OnStartWorking();
}

void CollabHub::OnEnable() {
    if (!working) SetEnabled(false);
}

void CollabHub::OnFrame() {
    // Nobody waits for a member that was destroyed.
    for (const Ref<ICollabMember>& member : collabMembers)
        if (member && !member->IsFinished()) return;
    // Put in order before finish and onFinished, so whoever they call finds the hub finished and
    // may start it again.
    working = false;
    isFinished = true;
    SetEnabled(false);
    finish();
    onFinished.Dispatch();
}

void CollabMember::OnCreate() {
    if (collabHub && registerAtWake && collabHub->IsOpening()) collabHub->Register(*this);
}

COMPONENT(CollabHub) {
    FIELDS(isOpening, onFinished);
    CALLS(OpenRegistration, CloseRegistration, StartWorking);
}
COMPONENT(CollabMember) { FIELDS(collabHub, registerAtWake); }

}  // namespace varnholt::ORU::Core::Architecture
