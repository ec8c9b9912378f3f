// A line that the player types. A tap gives it the focus; a tap elsewhere takes it away.
#pragma once

#include "runtime/ui/Control.h"

namespace runtime {

class InputField : public Control {
public:
    std::string text;
    int longest = 30;  // in letters
    bool digitsOnly = false;
    Ref<Text> label;           // shows the text, without markup
    Ref<Graphic> placeholder;  // seen while there is no text
    Ref<Transform> caret;      // blinks behind the text
    EventList onSubmit;        // the end of the line was typed
    Event<bool> focused;       // true when it got the focus, false when it lost it

    void Focus();
    void Leave();
    bool HasFocus() const { return current == this; }

    void UpdateLook() override;

    static void LeaveFor(const SceneObject* other);  // unless the other one is the field with the focus

protected:
    void OnFrame() override;
    void OnPointerClick() override { Focus(); }
    void OnDisable() override { Leave(); }

private:
    void Type(std::string_view typed);

    static inline Ref<InputField> current;
};

}  // namespace runtime
