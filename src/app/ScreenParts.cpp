/*
 * Implements small, independent components that scenes attach to their objects: counters,
 * countdowns, effects, fitted sizes and tints. They share no state with each other; each works on
 * its own object or on the references the scene gave it. Most of the work happens when an object
 * is enabled or once a frame, and some is started by calls from code or event lists. The blocks at
 * the end name the fields and calls that scenes can use.
 */
#include "app/ScreenParts.h"

#include <algorithm>
#include <utility>

#include "app/IntToFixedString.h"
#include "app/ScreenTexts.h"
#include "runtime/animation/FigureRenderer.h"
#include "runtime/base/Format.h"
#include "runtime/device/Device.h"
#include "runtime/render/Camera.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Pool.h"
#include "runtime/time/Tween.h"
#include "runtime/ui/Canvas.h"

namespace varnholt {

// With 2 of 3 stars, places 0 and 1 are shown and 2 is hidden. The index is cast to int so that a
// negative amount hides all of them instead of turning into a huge unsigned number.
void StarGroupController::DisplayStarGroup(int starAmount) {
    for (size_t i = 0; i < listStarGroup.size(); ++i) listStarGroup[i]->SetActive(int(i) < starAmount);
}

// Date() drops the time of day, so adding 86400 seconds gives the coming midnight: at 22:30 it is
// an hour and a half away.
DateTime NextDayCountdown::GetNextDay() { return DateTime::Now().Date() + TimeSpan::FromSeconds(86400); }

void NextDayCountdown::OnEnable() { nextDay = GetNextDay(); }

void NextDayCountdown::OnFrame() {
    TimeSpan left = nextDay - DateTime::Now();
    // Midnight has passed while the label was in use, so the count starts again towards the next
    // one.
    if (left < TimeSpan{}) {
        nextDay = GetNextDay();
        left = nextDay - DateTime::Now();
    }
    // Stores the new whole second and compares the old one with it, so the text is built once a
    // second and not every frame. The initial -1 makes the first frame write.
    if (std::exchange(shownSeconds, left.ticks / TimeSpan::kSecond) == left.ticks / TimeSpan::kSecond) return;
    label->text = Format(textFormat, left.Hours(), left.Minutes(), left.Seconds());
}

// notiDescription is filled independently of the other two; of those, worldText goes before
// titleRichText.
void NotificationDescriptionSetter::SetDescription() {
    const std::string message = ScreenTexts::Shown(Message(notiID));
    if (notiDescription) notiDescription->text = message;
    if (worldText)
        worldText->text = message;
    else if (titleRichText)
        titleRichText->text = message;
}

void NotificationDescriptionSetter::OnFrame() {
    if (setOnUpdate) SetDescription();
}

void PopIn::OnEnable() {
    const auto show = [part = &object()](float scale) { part->SetLocalScale(scale); };
    growing.Stop();  // it goes on while nobody sees it
    // With a delay the object waits at size 0, so it doesn't show up small before its turn.
    // Without one it starts at `from` at once, before the tween's first step.
    show(delay > 0 ? 0 : from);
    growing = Tween::Value(object(), from, 1, seconds, show);
    // OutBack goes a little beyond full size and then settles at 1.
    growing.SetDelay(delay).SetEase(Ease::OutBack).SetUnscaled();
}

// Scales the figure to its room and moves it sideways just as far as its outline needs.
void FittedFigure::Show(const std::string& name) {
    auto& body = Ensure<FigureRenderer>();
    body.figure.SetFigure(&Figure::Load(name));
    const Rect box = body.Bounds();
    // The tightest limit wins: in a room of 200 by 300, a body of 2 by 4 units with `largest` 80
    // gets min(80, 100, 75) = 75.
    const float scale = std::min({largest, room.x / box.width, room.y / box.height});
    transform().SetLocalScale(scale);
    // Who reaches far to one side steps to the other.
    const float left = std::max(-room.x / 2 - box.x * scale, 0.f);
    // If that body begins at x = -0.5, it reaches from -37.5 to 112.5; the room ends at 100, so
    // `right` is -12.5. The scaled width fits the room, so at most one of the two shifts is not 0.
    const float right = std::min(room.x / 2 - (box.x + box.width) * scale, 0.f);
    const Vector3 place = transform().LocalPosition();
    // Counts from the `middle` kept by OnCreate, not from the present x, or the shifts of several
    // figures shown in turn would add up.
    transform().SetLocalPosition({middle + left + right, place.y, place.z});
    Ensure<Animator>().Play("Idle");
}

void CFX_AutoPlayAndDestruction::OnEnable() {
    // Pooled objects are used again, so each appearance needs a fresh countdown. This overwrites
    // an earlier SetTimer, which must therefore come after enabling.
    countdown = duration;
    if (!animName.empty()) animator->Play(animName);
}

void CFX_AutoPlayAndDestruction::OnFrame() {
    countdown -= Clock::DeltaTime();
    if (countdown <= 0) Pool::GiveBack(object());
}

void SelectedImageController::OnFrame() {
    // Copies the position each frame, so the mark follows a moving target; without a target it
    // stays where it is.
    if (targetTransform) transform().SetPosition(targetTransform->Position());
}

void RGBToGrayscale::SetGreyness(float greyness) {
    for (Image* image : GetComponentsInChildren<Image>(true)) image->greyness = greyness;
}

// Keeps the colour as drawn. Tint multiplies this one, so 0.8 at brightness 0.5 gives 0.4, and
// brightness 1 brings back 0.8; alpha is left alone.
void BrightnessShaderValue::OnCreate() { color = Ref(GetComponent<Renderer>())->color; }
void BrightnessShaderValue::SetMaterialBrightnessValue(float brightnessValue) {
    brightness = brightnessValue;
    Tint();
}
void BrightnessShaderValue::SetMaterialColorValue(Color colorValue) {
    color = colorValue;
    Tint();
}
void BrightnessShaderValue::Tint() const {
    Ref(GetComponent<Renderer>())->color = {color.r * brightness, color.g * brightness, color.b * brightness,
                                            color.a};
}

void CanvasAutoFitScreenSize::SetCanvasSize() {
    // With no canvas above, the element keeps its size.
    if (const Canvas* screen = Canvas::Above(object()))
        RectTransform::Ensure(object()).SetSize(RectTransform::Of(screen->object())->Size());
}

void CanvasMultiAspectRatio::SmartSize() {
    // Made for 16:9, about 1.78, on a screen of 2:1 the scale is 0.89. On 4:3 the quotient is
    // 1.33, and the limit of 1 keeps it from growing.
    const float scale = std::min(sampleWidthRatio / sampleHeightRatio / Camera::Aspect(), 1.f);
    transform().SetLocalScale({scale, scale, transform().LocalScale().z});
}

// Stores the amount before Show, which builds its text from it; 0 and less hide the object.
void ItemQuantityController::Init(int amount) {
    itemAmount = amount;
    amount > 0 ? Show() : Hide();
}
void ItemQuantityController::Show() {
    SetActive(true);
    itemQuantity->text = "+ " + std::to_string(itemAmount);
}

void AutoSetVersionName::OnStart() { versionName->text = std::string("v") + Device::AppVersion(); }

void FPSShow::OnFrame() {
    ++frames;
    const double seconds = Clock::RealTime() - lastUpdateTime;
    // Frames are gathered over at least a tenth of a second of real time: 8 frames in 0.12 s show
    // 66. The count and the time start again together, or the next quotient would be wrong.
    if (seconds <= 0.1) return;
    currentFPS->text =
        IntToFixedString::ToFixedString(std::min(int(frames / seconds), IntToFixedString::MaxValue));
    lastUpdateTime = Clock::RealTime();
    frames = 0;
}

COMPONENT(StarGroupController) { FIELDS(listStarGroup); }
COMPONENT(GeneralNotify) { FIELDS(notifyUnit); }
COMPONENT(NextDayCountdown) { FIELDS(label, textFormat); }
COMPONENT(NotificationDescriptionSetter) {
    FIELDS(notiID, notiDescription, worldText, titleRichText, setOnUpdate);
}
COMPONENT(PopIn) { FIELDS(from, seconds, delay); }
COMPONENT(FittedFigure) { FIELDS(room, largest); }
COMPONENT(CFX_AutoPlayAndDestruction) { FIELDS(animator, animName, duration); }
COMPONENT(SelectedImageController) { FIELDS(targetTransform); }
COMPONENT(RGBToGrayscale) { CALLS(SwitchToRGB, SwitchToGrayscale); }
COMPONENT(BrightnessShaderValue) { CALLS(SetMaterialBrightnessValue, SetMaterialColorValue); }
// Names its base class and adds no fields or calls of its own.
COMPONENT(SetShaderValue, BrightnessShaderValue) {}
COMPONENT(CanvasAutoFitScreenSize) { CALLS(SetCanvasSize); }
COMPONENT(CanvasMultiAspectRatio) {
    FIELDS(sampleWidthRatio, sampleHeightRatio);
    CALLS(SmartSize);
}
COMPONENT(ItemQuantityController) {
    FIELDS(itemQuantity, itemAmount);
    CALLS(Init, Show, Hide);
}
COMPONENT(AutoSetVersionName) { FIELDS(versionName); }
COMPONENT(FPSShow) { FIELDS(currentFPS); }
COMPONENT(UITestToggle) {
    FIELDS(panelTest);
    CALLS(OnValueChanged);
}

}  // namespace varnholt
