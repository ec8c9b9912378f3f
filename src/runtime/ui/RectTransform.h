// The box of an interface element. Data count from the upper left corner of the parent's box, so that numbers can be
// copied from a mock-up:
//
//     "RectTransform": {"box": [96, 108, 400, 122]}                     x, y, width, height
//     "RectTransform": {"box": [60, 6, 124, 52], "anchor": "left top"}  keeps its way to that corner when the parent grows
//     "RectTransform": {"box": [152, 169]}                              the pivot's place; as large as its contents
//     "RectTransform": {"anchor": "stretch"}                            all of the parent's box
//     "RectTransform": {"anchor": "right top", "offset": [-40, -10]}    the pivot's way from the anchor, whatever the parent's
//                                                                       size. Width and height may follow here, too; where it
//                                                                       stretches, they say how much larger it is
//
// Without an anchor the way to the parent's middle stays. Without box and offset the object's own position counts.
//
// Code measures in interface pixels, y up. Where an element stands is its object's local position: its pivot, seen from
// the parent's pivot. Code and tweens may write it at any time; when the parent's box changes, the element moves by as
// much as its anchor does.
#pragma once

#include "runtime/scene/Component.h"

namespace runtime {

struct Data;
class Reading;

// A point of a box, from its lower left corner (0,0) to its upper right one. In data: "left top", "right", "center".
struct Spot : Vector2 {
    constexpr Spot(float x = 0.5f, float y = 0.5f) : Vector2{x, y} {}
};
// The part of the parent's box that an element keeps to. In data a spot, or "stretch", "wide top", "left high".
struct Anchor {
    Spot min, max;
};
struct DrawnBox {
    float x = 0, y = 0, width = 0, height = 0;  // a width or height of 0: as the contents need
    bool given = false;
};
void ReadValue(const Data& data, Spot& value, Reading& reading);
void ReadValue(const Data& data, Anchor& value, Reading& reading);
void ReadValue(const Data& data, DrawnBox& value, Reading& reading);

class RectTransform : public Component {
public:
    // For data. Read once, when the element is placed.
    DrawnBox box, offset;
    Anchor anchor;
    Spot pivot;

    Vector2 Size() const { return size; }
    void SetSize(Vector2 newSize);
    void SetWidth(float width);
    void SetHeight(float height);
    void SetPivot(Spot newPivot);  // the pivot stays where it is, the box moves around it
    // As large as its contents need, as far as neither data nor code gave a size.
    void FitContents(Vector2 needed);
    bool FitsWidth() const { return fitsWidth; }
    bool FitsHeight() const { return fitsHeight; }
    // Around the pivot.
    Rect LocalRect() const { return {-pivot.x * size.x, -pivot.y * size.y, size.x, size.y}; }

    // The same measures against the anchor: how far from it, and how much larger.
    Vector2 AnchoredPosition() const;
    void SetAnchoredPosition(Vector2 position);
    Vector2 SizeDelta() const { return sizeDelta; }
    void SetSizeDelta(Vector2 delta);
    Vector2 OffsetMin() const;  // from the anchor's lower left corner to that of the box
    Vector2 OffsetMax() const;
    void SetOffsets(Vector2 min, Vector2 max);

    bool Contains(Vector2 worldPoint) const;

    // The one of an object, without a search by type. None if it has none.
    static RectTransform* Of(const SceneObject& object);
    static RectTransform* Above(const SceneObject& object);  // the next one further up
    static RectTransform& Ensure(SceneObject& object);       // adds one if there is none

protected:
    void OnPlaced() override;
    void Resize(Vector2 newSize);

private:
    friend class Layout;
    // What an element sees of its parent. `drawn` is its size in the mock-up, which data below it count in.
    struct Outer {
        Vector2 size, drawn;
        Spot pivot;
    };
    Outer FindOuter() const;
    Vector2 AnchorPoint(Vector2 outerSize, Spot outerPivot) const;
    Vector2 AnchorSpan(Vector2 outerSize) const;
    void TakeDrawnBox(const Outer& outer);
    void Refit(const Outer& outer);
    static void RefitBelow(const SceneObject& object, const Outer& outer);
    void Grow(Vector2 by);

    Vector2 size, sizeDelta, drawnSize;
    Vector2 anchorPoint;  // where an anchored position of 0 lies for the parent
    bool placed = false;
    bool fitsWidth = false, fitsHeight = false;
    static inline unsigned resizes = 0;  // of all elements since the start
};

}  // namespace runtime
