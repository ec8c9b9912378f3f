/*
 * Shows popups, hides them and passes the finger on to them. Opening puts a popup into the shared
 * list of PopupRims, makes it active and holds back taps while its tweens run. Closing clears
 * isOpen and leaves that list at once, but the object stays active until the shrinking ends; only
 * then does the hook for derived classes run. The tweens run in real time, and a popup opened
 * again while it closes must first be rid of the old closing.
 */
#include "app/Popups.h"

#include "app/UISoundManager.h"
#include "runtime/input/Input.h"
#include "runtime/render/Camera.h"
#include "runtime/scene/Describe.h"
#include "runtime/ui/Canvas.h"
#include "runtime/ui/Control.h"
#include "runtime/ui/Interface.h"

namespace varnholt {

// Each answer may close the popup, so the next question asks whether it is still there.
template <class Popup>
static void FollowFinger(Popup& popup) {
    if (PopupFlags::IsAnyTutorialPopupOpen) return;
    // A popup without a RectTransform has no inside: each tap counts as beside it.
    const auto isInside = [&] {
        const RectTransform* box = RectTransform::Of(popup.object());
        return box && box->Contains(Camera::ScreenToWorld(Input::PointerPosition()));
    };
    if (Input::PointerWentDown() && popup.object().IsActive() && !isInside()) popup.OnClickOutsideDown();
    // Press and release are judged apart, so a finger that goes down inside and comes up outside
    // gives OnClickOutsideUp. If the press has hidden the popup, its release is not reported.
    if (Input::PointerWentUp() && popup.object().IsActive())
        isInside() ? popup.OnClick() : popup.OnClickOutsideUp();
}

void PopupController::OnFrame() { FollowFinger(*this); }
void PopupSingleton::OnFrame() { FollowFinger(*this); }

bool PopupController::GoBack() {
    Close();
    return true;
}
bool GameplayPopupController::GoBack() {
    CloseWithScaleAnimation();
    return true;
}
bool GeneralPopupController::GoBack() {
    Close();
    return true;
}

// --- how they come and go -----------------------------------------------------------------------------------

constexpr float kFadeSeconds = 0.15f, kSettleSeconds = 0.1f, kSmallest = 0.8f;

// Covers the growing and the settling after it: 0.2 + 0.1 = 0.3 seconds with the default
// timeToOpen.
void IPopup::RestWhileOpening(float seconds) { Interface::Rest(seconds + kSettleSeconds); }

void IPopup::RestWhileClosing(float seconds) {
    constexpr float kSecondTap = 0.25f;
    Interface::Rest(seconds + kSecondTap);
}

static CanvasGroup& GroupOf(SceneObject& part) {
    CanvasGroup* group = part.GetComponent<CanvasGroup>();
    return group ? *group : part.AddComponent<CanvasGroup>();
}

// In real time, since battles pause behind their popups.
static void Fade(SceneObject* part, float from, float to, float seconds) {
    if (!part) return;
    // The first value is set right away, so the part isn't seen with its old alpha before the
    // tween's first step.
    const auto show = [group = Ref<CanvasGroup>(GroupOf(*part))](float alpha) { group->alpha = alpha; };
    show(from);
    Tween::Value(*part, from, to, seconds, show).SetEase(Ease::Linear).SetUnscaled();
}

// What lies behind a popup grows dark.
static void Darken(SceneObject& popup) { Fade(popup.FindChild("Dim"), 0, 1, kFadeSeconds); }
static void Lighten(SceneObject& popup, float seconds) { Fade(popup.FindChild("Dim"), 1, 0, seconds); }

// --- one over the other -------------------------------------------------------------------------------------

// Its place in the content, whose parts may just be growing: their scales don't count.
static float FootOf(const SceneObject& part) {
    // Position plus the start of the box: a part at y = -300 whose box starts at -40 has its foot
    // at -340. Without a box the position alone counts.
    const RectTransform* box = RectTransform::Of(part);
    return part.LocalPosition().y + (box ? box->LocalRect().y : 0);
}

static void ShowRim(SceneObject& popup, bool on) {
    const SceneObject* content = popup.FindChild("Content");
    if (!content || content->Parent() != &popup) return;  // it belongs to a popup inside this one
    const SceneObject* frame = content->FindChild("Frame");
    if (!frame) return;
    std::vector<SceneObject*> rim = {frame->FindChild("Title"), frame->FindChild("Close")};
    // Takes the buttons whose foot is lower than that of the frame. The height of the group is
    // added to bring both into the content's coordinates: in a group at -200 a button's foot at
    // -150 counts as -350, which is below a frame that ends at -300.
    const auto add = [&](const SceneObject& group, float height) {
        for (SceneObject* part : group.Children())
            if (part->name == "Hosts" ||
                (part->GetComponent<Button>() && height + FootOf(*part) < FootOf(*frame)))
                rim.push_back(part);
    };
    add(*content, 0);
    for (const SceneObject* group : content->Children()) add(*group, group->LocalPosition().y);
    // Only the alpha changes, the parts stay active. Title and Close may be missing, hence the
    // test.
    for (SceneObject* part : rim)
        if (part) GroupOf(*part).alpha = float(on);
}

// Newcomers lie on top of their siblings, but some branches of the tree are drawn over others: rewards over any screen.
static bool LiesAbove(const SceneObject& popup, const SceneObject& newcomer) {
    // Climbs from the popup to the first ancestor that holds the newcomer too, then finds the
    // newcomer's branch below that one. The higher sibling index is drawn later: a popup in branch
    // 5 lies above a newcomer in branch 2. If the newcomer itself hangs right below the shared
    // ancestor the answer is no, since it will be on top of its siblings.
    const Transform *branch = &popup, *other = &newcomer;
    while (branch->Parent() && !newcomer.IsChildOf(*branch->Parent())) branch = branch->Parent();
    const Transform* shared = branch->Parent();
    while (other && other->Parent() != shared) other = other->Parent();
    return shared && other && other != &newcomer && branch->SiblingIndex() > other->SiblingIndex();
}

void PopupRims::Refresh() {
    // Destroyed popups go first, or one of them could be the last in the list and no living popup
    // would show its rim.
    std::erase_if(open, [](const Ref<SceneObject>& popup) { return !popup; });
    for (const Ref<SceneObject>& popup : open) ShowRim(*popup, popup == open.back());
}
void PopupRims::Cover(SceneObject& popup) {
    // Taken out before it is put in, so a popup that opens again is listed once, at its new place.
    std::erase(open, &popup);
    const auto above = [&](const Ref<SceneObject>& other) { return other && LiesAbove(*other, popup); };
    // Goes in before the first popup that lies above it: with A and a reward R open, a new B makes
    // A, B, R, and R keeps its rim.
    open.insert(std::ranges::find_if(open, above), Ref(popup));
    Refresh();
}
void PopupRims::Uncover(SceneObject& popup) {
    // The rim of the leaving popup stays as it is, since Refresh no longer meets it. The next
    // Cover sets it anew.
    std::erase(open, &popup);
    Refresh();
}

// --- with animation ----------------------------------------------------------------------------------------

void GameplayPopupController::Open() {
    PopupController::Open();
    PopupFlags::IsAnyPopupOpen = true;
    UISoundManager::Instance().PlayOpenPopup();
    Darken(object());
}

void GameplayPopupController::Close() {
    PopupController::Close();
    PopupFlags::IsAnyPopupOpen = false;
    UISoundManager::Instance().PlayClosePopup();
    Lighten(object(), kFadeSeconds);
}

// Grows beyond its size and settles.
static void PopUp(SceneObject* part, float smallest, float delay, float largest, float timeToLargest,
                  float normal, float timeToNormal) {
    if (!part) return;
    // Small from the start, so it isn't seen at full size while the delay runs.
    part->SetLocalScale(smallest);
    const Tween grow = Tween::Scale(*part, largest, timeToLargest).SetDelay(delay).SetUnscaled();
    Tween::Scale(*part, normal, timeToNormal).SetUnscaled().After(grow);
}

// While it closes its buttons must not be tapped again; whatever lies behind them takes those taps.
static void TakeTaps(SceneObject* content, bool on) {
    if (content) GroupOf(*content).taps = on;
}

void GameplayPopupController::OpenWithScaleAnimation() {
    if (tween.IsRunning()) SetActive(false);  // it was still closing, and begins anew
    // Without this the old shrinking could still end in FinishClosing and hide the popup that has
    // just opened.
    tween.Stop();
    // Called by its class, so an overridden Open doesn't run and the sound and the darkening
    // aren't started twice.
    PopupController::Open();
    SetActive(true);
    PopupFlags::IsAnyPopupOpen = true;
    UISoundManager::Instance().PlayOpenPopup();
    TakeTaps(contentHolder, true);
    Darken(object());
    RestWhileOpening(timeToOpen);
    Interface::Rest(secondsToRead);
    PopupRims::Cover(object());
    // With the default 0.2 seconds the content stands at 0.3. The buttons start at 0.2 / 1.5 =
    // 0.13 and stand at 0.53, the title starts at 0.2 and stands at 0.6.
    PopUp(contentHolder, kSmallest, 0, scaleOpen, timeToOpen, scaleNormal, kSettleSeconds);
    PopUp(buttonScalerHolder, 0, timeToOpen / 1.5f, 1.15f, 0.25f, 1, 0.15f);
    PopUp(titleScaleHolder, 0, timeToOpen, 1.25f, 0.25f, 1, 0.15f);
}

// One inside that is still closing is gone at once. Stopped halfway it would come back with the popup around it, and lie
// over all that can be tapped there.
static void HurryInside(const SceneObject& popup) {
    // Complete runs FinishClosing at once. The popup itself is left out, as its own closing is
    // only about to begin.
    for (auto* inside : popup.GetComponentsInChildren<GameplayPopupController>())
        if (&inside->object() != &popup && !inside->isOpen) inside->tween.Complete();
    for (auto* inside : popup.GetComponentsInChildren<GeneralPopupController>()) inside->closing.Complete();
}

void GameplayPopupController::CloseWithScaleAnimation() {
    PopupController::Close();
    HurryInside(object());
    Tween::StopAll(object());
    TakeTaps(contentHolder, false);
    // Before the shrinking, so the popup below has its rim back while this one is still going.
    PopupRims::Uncover(object());
    RestWhileClosing(timeToClose);
    Lighten(object(), timeToClose);
    if (contentHolder)
        tween = Tween::Scale(*contentHolder, 0, timeToClose)
                    .SetUnscaled()
                    .OnComplete(*this, &GameplayPopupController::FinishClosing);
    else
        FinishClosing();
}

// The hook comes last: it may open the next popup, which sets IsAnyPopupOpen again, or destroy
// this one, as queued popups do. Cleared after it, the flag would be wrong for the newcomer.
void GameplayPopupController::FinishClosing() {
    SetActive(false);
    PopupFlags::IsAnyPopupOpen = false;
    UISoundManager::Instance().PlayClosePopup();
    OnCloseAnimationComplete();
}

// --- plain -------------------------------------------------------------------------------------------------

void GeneralPopupController::Open() {
    isOpen = true;
    // If it was still shrinking, Vanish and OnClosed run right here, with isOpen already true, and
    // the content gets its scale and alpha back before it is shown.
    closing.Complete();  // then it begins anew
    SetActive(true);
    UISoundManager::Instance().PlayOpenPopup();
    TakeTaps(&object(), true);
    RestWhileOpening(kFadeSeconds);
    PopupRims::Cover(object());
    Darken(object());
}

// Its content shrinks first, if it has any.
void GeneralPopupController::Close() {
    isOpen = false;
    PopupRims::Uncover(object());
    UISoundManager::Instance().PlayClosePopup();
    SceneObject* content = object().FindChild("Content");
    // Nothing to shrink or nothing to see: it goes without animation, and OnClosed still follows.
    if (!content || !object().IsActive()) return Vanish();
    TakeTaps(&object(), false);
    RestWhileClosing(kFadeSeconds);
    // Must come before the new tweens, or it would stop them too.
    Tween::StopAll(object());
    Lighten(object(), kFadeSeconds);
    Fade(content, 1, 0, kFadeSeconds);
    closing = Tween::Scale(*content, kSmallest, kFadeSeconds)
                  .SetUnscaled()
                  .OnComplete(*this, &GeneralPopupController::Vanish);
}

void GeneralPopupController::Vanish() {
    // The fade lasts as long as the shrinking and may still have a step to go, which would
    // overwrite the alpha set below.
    Tween::StopAll(object());
    SetActive(false);
    if (SceneObject* content = object().FindChild("Content")) {
        // Open doesn't animate the content, so without this it would come back at 0.8 of its size
        // and transparent.
        content->SetLocalScale(1);
        GroupOf(*content).alpha = 1;
    }
    OnClosed();
}

COMPONENT(PopupController) {
    FIELDS(timeToOpen, timeToClose);
    CALLS(Init, Open, Close);
}

COMPONENT(GameplayPopupController, PopupController) {
    FIELDS(contentHolder, buttonScalerHolder, titleScaleHolder, scaleOpen, scaleNormal, secondsToRead);
    CALLS(OpenWithScaleAnimation, CloseWithScaleAnimation, CloseContentHolder);
}

COMPONENT(GeneralPopupController) { CALLS(Init, Open, Close, Toggle); }

COMPONENT(PopupSingleton) { CALLS(Open, Close, Toggle); }

}  // namespace varnholt
