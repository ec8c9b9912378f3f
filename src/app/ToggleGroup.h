// Choices of which one holds: tabs, kinds, languages. The members lie directly below the group's object.
#pragma once

#include "app/CustomComponent.h"

namespace varnholt {

class ToggleMemberController;

class ToggleGroupController : public Component {
public:
    std::vector<Ref<ToggleMemberController>> listMember;

    void AddMember();  // finds them all anew
    void SelectedMember(int index);
    void DeSelectedMember(const ToggleMemberController& member);  // all others that are selected
};

class ToggleMemberController : public Component {
public:
    EventList selected, deselected;
    bool defaultSelected = false;
    // All begin selected, so that the first choice tells every other member that it is not chosen.
    bool isSlected = true;

    void Selected();
    void Deselected();
    void UnSelectedOtherToggleMember();

protected:
    void OnStart() override;
};

}  // namespace varnholt
