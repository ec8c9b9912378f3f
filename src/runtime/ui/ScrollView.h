// A window onto something larger. It goes on for a while after a quick drag, gives way a little beyond its ends, and
// brings back whatever place code writes into the content. The content scrolls within its parent's box; a Mask there
// cuts it off.
#pragma once

#include "runtime/ui/Control.h"

namespace runtime {

class ScrollView : public DragArea {
public:
    Ref<RectTransform> content;
    bool horizontal = false, vertical = true;
    bool bounded = true;       // off: whoever uses it keeps the content in its place
    Ref<RectTransform> thumb;  // of the scroll bar: its length and place within its parent show what is seen

    void Stop();  // where it is

    bool TakesDrag(Vector2 way) const override;
    void OnDrag(Vector2 from, Vector2 to) override;
    void OnDragEnd() override;
    bool Catch() override;

    static void SettleAll();  // at the end of a frame, when all sizes are known

protected:
    void OnEnable() override;
    void OnFrame() override;
    void OnDisable() override;

private:
    void TurnWheel();
    void Glide(float seconds);
    void Settle();
    void MoveContent(Vector2 way);
    Vector2 WayBack() const;  // from beyond an end
    Rect Window() const;
    Rect ContentBox() const;  // in the window's pixels
    bool IsLonger() const;    // than the window
    void ShowThumb() const;

    bool dragging = false, returning = false;
    bool gliding = false;  // as a player sees it
    Vector2 speed;         // in pixels a second
    Vector2 dragged;       // in this frame
    Vector2 settledAt;
};

}  // namespace runtime
