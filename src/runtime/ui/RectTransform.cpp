/*
 * Computes boxes from a parent's size, an anchor and a pivot, and passes each change of size down
 * the tree. Data is read once, in OnPlaced, and turned into sizeDelta and a local position; from
 * then on size is the anchor's span plus sizeDelta. The setters end in Grow, which changes both
 * together, and Resize then refits the nearest elements below, which do the same for theirs.
 * Positions live only in the Transform, with anchorPoint as the reference to measure them from.
 */
#include "runtime/ui/RectTransform.h"

#include "runtime/scene/Describe.h"

namespace runtime {

constexpr Vector2 kDesignSize{1280, 720};

static Vector2 Times(Vector2 a, Vector2 b) { return {a.x * b.x, a.y * b.y}; }

RectTransform* RectTransform::Of(const SceneObject& object) {
    for (Component* component : object.Components())
        if (component->Type().role == ElementRole::Rect) return static_cast<RectTransform*>(component);
    return nullptr;
}

RectTransform* RectTransform::Above(const SceneObject& object) {
    for (const Transform* t = object.Parent(); t; t = t->Parent())
        if (RectTransform* found = Of(t->object())) return found;
    return nullptr;
}

RectTransform& RectTransform::Ensure(SceneObject& object) {
    RectTransform* found = Of(object);
    if (!found) return object.AddComponent<RectTransform>();
    // Its own turn to be placed has not come yet, but the caller needs a valid size now. A later
    // OnPlaced does no harm, since the drawn box is only read the first time.
    if (!found->placed) found->OnPlaced();  // it stands behind whoever needs it
    return *found;
}

// --- place and size -----------------------------------------------------------------------------------------------

RectTransform::Outer RectTransform::FindOuter() const {
    const RectTransform* above = Above(object());
    // An element with none above it is laid out in the design size, measured from the middle.
    return above ? Outer{above->size, above->drawnSize, above->pivot} : Outer{kDesignSize, kDesignSize, {}};
}

Vector2 RectTransform::AnchorSpan(Vector2 outerSize) const {
    return Times(anchor.max - anchor.min, outerSize);
}

Vector2 RectTransform::AnchorPoint(Vector2 outerSize, Spot outerPivot) const {
    // Seen from the outer pivot. For "left top" in a box of 400 by 200 with its pivot in the
    // middle this is (-200, 100); for "stretch" with a middle pivot it is (0, 0).
    return Times(anchor.min - outerPivot, outerSize) + Times(pivot, AnchorSpan(outerSize));
}

void RectTransform::OnPlaced() {
    const Outer outer = FindOuter();
    if (!placed) TakeDrawnBox(outer);
    placed = true;
    anchorPoint = AnchorPoint(outer.size, outer.pivot);
    Resize(AnchorSpan(outer.size) + sizeDelta);
}

void RectTransform::TakeDrawnBox(const Outer& outer) {
    const bool wide = anchor.min.x != anchor.max.x, high = anchor.min.y != anchor.max.y;
    // A stretched axis without a box of its own takes the parent's whole drawn length, which makes
    // its sizeDelta 0.
    if (!box.given && (wide || high)) box = {0, 0, wide ? outer.drawn.x : 0, high ? outer.drawn.y : 0, true};
    if (offset.given) {
        // Here width and height count on top of the anchor's span: -40 on a stretched axis means
        // 40 smaller than the parent, while on any other axis the span is 0 and the number is the
        // size itself.
        const Vector2 span = AnchorSpan(outer.drawn);
        box.width = span.x + offset.width;
        box.height = span.y + offset.height;
    }
    // Must be known before drawnSize is used: a length of 0 on an axis that does not stretch is
    // left to FitContents.
    fitsWidth = !wide && box.width == 0;
    fitsHeight = !high && box.height == 0;
    drawnSize = {box.width, box.height};
    // Measured against the drawn parent, not the present one. Drawn 360 wide in a stretched parent
    // of 400 gives -40; if that parent is now 500 wide, OnPlaced makes the element 460.
    sizeDelta = drawnSize - AnchorSpan(outer.drawn);
    const Vector2 anchorNow = AnchorPoint(outer.size, outer.pivot);
    if (offset.given) transform().SetLocalPosition(anchorNow + Vector2{offset.x, -offset.y});
    // With neither offset nor box the local position that the object already has is kept.
    if (offset.given || !box.given) return;

    // Turns y around, as data count down from the top. The box [96, 108, 400, 122] in 1280 by 720,
    // pivots in the middle, has its corner at (-544, 252) and its pivot at (-344, 191).
    const Vector2 corner{box.x - outer.pivot.x * outer.drawn.x, (1 - outer.pivot.y) * outer.drawn.y - box.y};
    const Vector2 place = corner + Vector2{pivot.x * box.width, (pivot.y - 1) * box.height};
    // The distance to the anchor is taken from the drawn parent and applied to the anchor of the
    // present one.
    transform().SetLocalPosition(anchorNow + place - AnchorPoint(outer.drawn, outer.pivot));
}

void RectTransform::Refit(const Outer& outer) {
    const Vector2 point = AnchorPoint(outer.size, outer.pivot);
    // Adds only the anchor's own movement, so a place written by code or a tween is carried along
    // and not overwritten.
    if (point != anchorPoint)
        transform().SetLocalPosition(transform().LocalPosition() + Vector3(point - anchorPoint));
    anchorPoint = point;
    Resize(AnchorSpan(outer.size) + sizeDelta);
}

void RectTransform::RefitBelow(const SceneObject& object, const Outer& outer) {
    // Objects without a RectTransform are looked through. At the first element of each branch this
    // stops, because its Resize takes care of what lies below.
    for (const SceneObject* child : object.Children()) {
        if (RectTransform* element = Of(*child))
            element->Refit(outer);
        else
            RefitBelow(*child, outer);
    }
}

void RectTransform::Resize(Vector2 newSize) {
    // Ends the recursion where nothing changes, and keeps resizes still, which Layout::Frame reads
    // as being finished.
    if (size == newSize) return;
    size = newSize;
    ++resizes;
    RefitBelow(object(), {size, drawnSize, pivot});
}

void RectTransform::SetSize(Vector2 newSize) {
    // The first size that it is given counts as the drawn one.
    if (fitsWidth) drawnSize.x = newSize.x;
    if (fitsHeight) drawnSize.y = newSize.y;
    // From now on FitContents leaves both axes alone.
    fitsWidth = fitsHeight = false;
    Grow(newSize - size);
}

void RectTransform::SetWidth(float width) {
    // SetSize clears both flags, so the other axis gets its own back and still follows its
    // contents afterwards.
    const bool fits = fitsHeight;
    SetSize({width, size.y});
    fitsHeight = fits;
}

void RectTransform::SetHeight(float height) {
    const bool fits = fitsWidth;
    SetSize({size.x, height});
    fitsWidth = fits;
}

// size - sizeDelta is the anchor's span, so this asks for the span plus the new delta.
void RectTransform::SetSizeDelta(Vector2 delta) { SetSize(size + delta - sizeDelta); }

void RectTransform::FitContents(Vector2 needed) {
    if (fitsWidth) drawnSize.x = needed.x;
    if (fitsHeight) drawnSize.y = needed.y;
    // An axis with a given size grows by 0. Adding the difference to sizeDelta as well keeps the
    // new size through the next Refit.
    Grow({fitsWidth ? needed.x - size.x : 0, fitsHeight ? needed.y - size.y : 0});
}

void RectTransform::Grow(Vector2 by) {
    sizeDelta += by;
    Resize(size + by);
}

void RectTransform::SetPivot(Spot newPivot) {
    if (pivot == newPivot) return;
    pivot = newPivot;
    const Outer outer = FindOuter();
    // On a stretched axis the anchor point depends on the pivot. The children are refitted
    // although the size is the same, since their anchors are measured from this pivot.
    anchorPoint = AnchorPoint(outer.size, outer.pivot);
    RefitBelow(object(), {size, drawnSize, pivot});
}

Vector2 RectTransform::AnchoredPosition() const { return Vector2(transform().LocalPosition()) - anchorPoint; }

void RectTransform::SetAnchoredPosition(Vector2 position) {
    const Vector2 place = anchorPoint + position;
    transform().SetLocalPosition({place.x, place.y, transform().LocalPosition().z});
}

Vector2 RectTransform::OffsetMin() const { return AnchoredPosition() - Times(pivot, sizeDelta); }
Vector2 RectTransform::OffsetMax() const { return OffsetMin() + sizeDelta; }

void RectTransform::SetOffsets(Vector2 min, Vector2 max) {
    // The size comes first: the position below is computed from the new sizeDelta.
    SetSizeDelta(max - min);
    SetAnchoredPosition(min + Times(pivot, sizeDelta));
}

bool RectTransform::Contains(Vector2 worldPoint) const {
    return LocalRect().Contains(transform().InverseTransformPoint(worldPoint));
}

// --- data ---------------------------------------------------------------------------------------------------------

void ReadValue(const Data& data, Anchor& value, Reading& reading) {
    // Both points start in the middle, so "center" needs no branch and "left" alone means the
    // middle of the left side.
    value = {};
    std::string_view words = data.text;
    if (words.empty())
        reading.Fail("expected words such as \"left top\" or \"stretch\", found " + data.ToText());
    while (!words.empty()) {
        const std::string_view word = words.substr(0, words.find(' '));
        // Takes the space along with the word; the last word has none, hence the min.
        words.remove_prefix(std::min(word.size() + 1, words.size()));
        if (word == "left")
            value.min.x = value.max.x = 0;
        else if (word == "right")
            value.min.x = value.max.x = 1;
        else if (word == "bottom")
            value.min.y = value.max.y = 0;
        else if (word == "top")
            value.min.y = value.max.y = 1;
        else if (word == "wide")
            value.min.x = 0, value.max.x = 1;
        else if (word == "high")
            value.min.y = 0, value.max.y = 1;
        else if (word == "stretch")
            value = {{0, 0}, {1, 1}};
        else if (word != "center")
            reading.Fail("\"" + std::string(word) +
                         "\" is none of left, right, top, bottom, center, wide, high, stretch");
    }
}

void ReadValue(const Data& data, Spot& value, Reading& reading) {
    Anchor anchor;
    ReadValue(data, anchor, reading);
    // Words that span a range, such as "wide" or "stretch", are no single point.
    if (anchor.min != anchor.max)
        reading.Fail("expected one point such as \"left top\", found " + data.ToText());
    value = anchor.min;
}

void ReadValue(const Data& data, DrawnBox& value, Reading& reading) {
    std::vector<float> numbers;
    ReadValue(data, numbers, reading);
    if (numbers.size() != 2 && numbers.size() != 4)
        reading.Fail("expected [x, y] or [x, y, width, height], found " + data.ToText());
    // With only x and y given, width and height become 0, which lets the contents decide.
    numbers.resize(4);
    value = {numbers[0], numbers[1], numbers[2], numbers[3], true};
}

COMPONENT(RectTransform) { FIELDS(box, offset, anchor, pivot); }

}  // namespace runtime
