/*
 * Keeps one choice among sibling members. A selected member raises its event, marks itself, then
 * asks the group on its parent to deselect the others. The group's list has to be filled before
 * that, by the scene's data or by AddMember.
 */
#include "app/ToggleGroup.h"

#include "runtime/scene/Describe.h"

namespace varnholt {

void ToggleGroupController::AddMember() {
    // Emptied first, so that a second call lists nobody twice.
    listMember.clear();
    for (const SceneObject* child : object().Children())
        if (auto* member = child->GetComponent<ToggleMemberController>()) listMember.emplace_back(member);
}

// A negative index becomes a huge size_t, so at() raises for it as for one past the end.
void ToggleGroupController::SelectedMember(int index) { listMember.at(size_t(index))->Selected(); }

void ToggleGroupController::DeSelectedMember(const ToggleMemberController& member) {
    // Members already deselected are passed over, so their event does not fire again with each
    // choice.
    for (size_t i = 0; i < listMember.size(); ++i)
        if (ToggleMemberController& other = *listMember[i]; &other != &member && other.isSlected)
            other.Deselected();
}

void ToggleMemberController::Selected() {
    selected.Invoke();
    isSlected = true;
    UnSelectedOtherToggleMember();
}

void ToggleMemberController::Deselected() {
    isSlected = false;
    deselected.Invoke();
}

void ToggleMemberController::UnSelectedOtherToggleMember() {
    const Transform* parent = transform().Parent();
    auto* group = parent ? parent->object().GetComponent<ToggleGroupController>() : nullptr;
    if (!group) throw std::logic_error("Need add component to parent: ToggleGroupController");
    group->DeSelectedMember(*this);
}

void ToggleMemberController::OnStart() {
    isSlected = true;
    if (defaultSelected) Selected();
}

COMPONENT(ToggleGroupController) {
    FIELDS(listMember);
    CALLS(AddMember, SelectedMember);
}

COMPONENT(ToggleMemberController) {
    FIELDS(selected, deselected, defaultSelected);
    CALLS(Selected, Deselected);
}

}  // namespace varnholt
