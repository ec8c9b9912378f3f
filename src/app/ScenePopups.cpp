/*
 * Keeps the popups of each scene group, makes them on demand and decides which one the back key
 * reaches. Groups enter a shared list when they are created, sorted by falling order, and those in
 * use are picked from it at each request. A popup asked for by index, template or class ends up in
 * Made(size_t), which remembers it in `made`. Each frame a group fades what lies underneath it,
 * and the first group in use also handles the back key for all the others.
 */
#include "app/ScenePopups.h"

#include <algorithm>

#include "app/Loading.h"
#include "app/UISoundManager.h"
#include "runtime/input/Input.h"
#include "runtime/scene/Describe.h"

namespace varnholt {

// Empty references are dropped first, because the search for a place reads the order of each group
// left. The new group goes before the first one with a lower order: 5 put into 10, 5, 0 lands
// behind the old 5.
void ScenePopups::OnCreate() {
    std::erase_if(all, [](const Ref<ScenePopups>& group) { return !group; });
    const auto place =
        std::ranges::find_if(all, [&](const Ref<ScenePopups>& group) { return group->order < order; });
    all.insert(place, Ref<ScenePopups>(this));
    // Objects that the scene has already are entered in `made` at once, so CloseOne and IsCovering
    // see them from the start.
    for (size_t i = 0; i < popups.size(); ++i)
        if (!popups[i]->IsTemplate()) Made(i);  // it may open without being asked for here
}

static bool IsInUse(const Ref<ScenePopups>& group) { return group && group->IsActiveAndEnabled(); }

// The shared list is sorted already, so the filtered copy keeps the order for the back key.
std::vector<ScenePopups*> ScenePopups::Groups() {
    std::vector<ScenePopups*> groups;
    std::ranges::copy_if(all, std::back_inserter(groups), IsInUse);
    return groups;
}

// Gives the group in use with the highest order, and throws if there is none.
ScenePopups& ScenePopups::Instance() {
    const std::vector<ScenePopups*> groups = Groups();
    if (groups.empty()) throw std::logic_error("this scene has no popups");
    return *groups.front();
}

// Makes the popup at its first request and gives the same object at later ones. A template is
// copied below `parent`; an object of the scene is used as it is.
SceneObject& ScenePopups::Made(size_t index) {
    // Filled places survive this; it adds the empty ones that the index below needs.
    made.resize(popups.size());
    Ref<SceneObject>& popup = made.at(index);
    if (!popup)
        popup = popups[index]->IsTemplate() ? SceneObject::Copy(*popups[index], parent) : *popups[index];
    return *popup;
}

// Compares addresses, so it takes the very object listed in `popups`; the copy made of a template
// is not found and throws. Groups that are not in use are not searched.
SceneObject& ScenePopups::Made(const SceneObject& popup) {
    for (ScenePopups* group : Groups())
        for (size_t i = 0; i < group->popups.size(); ++i)
            if (group->popups[i] == &popup) return group->Made(i);
    throw std::logic_error("\"" + popup.Path() + "\" is no popup of this scene");
}

void ScenePopups::Open(Ref<SceneObject> popup) {
    UISoundManager::Instance().PlayClick();
    // The popup is made even if its outermost object has no IPopup; then nothing is initialised.
    if (IPopup* made = Made(*popup).GetComponent<IPopup>()) made->Init();
}

// --- the back key ------------------------------------------------------------------------------------------

// Inner popups stand behind the outer one in the tree, and close first.
static bool GoBackIn(const SceneObject* popup) {
    // Places in `made` stay empty until their popup is asked for.
    if (!popup) return false;
    const std::vector<IPopup*> inside = popup->GetComponentsInChildren<IPopup>();
    // An open popup whose GoBack returns false passes the key on to the next one outwards.
    return std::any_of(inside.rbegin(), inside.rend(),
                       [](IPopup* one) { return one->isOpen && one->GoBack(); });
}

// Others may hang popups of their own below the parent; the one on top closes first.
bool ScenePopups::CloseOne() const {
    // The group's own popups come first, in the order of `popups`, whatever their place in the
    // tree.
    if (std::ranges::any_of(made, &GoBackIn)) return true;
    if (!parent) return false;
    const auto& hung = parent->Children();
    return std::any_of(hung.rbegin(), hung.rend(), [this](const SceneObject* popup) {
        // Those in `made` were asked a moment ago and must not get the same key twice.
        return std::ranges::find(made, popup) == made.end() && GoBackIn(popup);
    });
}

// One press has one effect: it closes a popup, or else runs the onBack of the first group that has
// calls in it.
void ScenePopups::GoBack() {
    const std::vector<ScenePopups*> groups = Groups();
    if (std::ranges::any_of(groups, &ScenePopups::CloseOne)) return;
    for (ScenePopups* group : groups)
        if (!group->onBack.calls.empty()) return group->onBack.Invoke();
}

// --- what lies underneath -----------------------------------------------------------------------------------

bool ScenePopups::IsCovering() const {
    // Looks at the parent's children as well as `made`, as either may hold popups that the other
    // lacks. What counts is being active, not isOpen.
    const auto isSeen = [](const SceneObject* popup) { return popup && popup->IsActive(); };
    return std::ranges::any_of(made, isSeen) || (parent && std::ranges::any_of(parent->Children(), isSeen));
}

void ScenePopups::OnFrame() {
    if (underneath) {
        constexpr float kFadeSeconds = 0.15f;
        // Unscaled time keeps the fade going while the game is paused. A frame of 0.03 s changes
        // alpha by 0.2, so a full fade takes five of them.
        const float step = Clock::UnscaledDeltaTime() / kFadeSeconds;
        const bool covered =
            std::ranges::any_of(all, [](const auto& group) { return IsInUse(group) && group->IsCovering(); });
        // The clamp lets the step be added every frame: at 0 or 1 alpha simply stays there.
        underneath->alpha = Clamp01(underneath->alpha + (covered ? -step : step));
    }
    const Loading* curtain = Loading::Existing();
    // Each group runs this, so the test for the first one in use keeps a single press from going
    // back several times. The key is ignored during video ads and while the curtain is loading.
    if (*std::ranges::find_if(all, IsInUse) == this && Input::BackWentUp() &&
        !PopupFlags::IsPlayingVideoAds && !(curtain && curtain->IsLoading()))
        GoBack();
}

COMPONENT(ScenePopups) {
    Single<&ScenePopups::Instance>();
    FIELDS(parent, popups, underneath, order, onBack);
    CALLS(Open);
}

}  // namespace varnholt
