/*
 * Edits one line of text from what Input delivers. The shared `current` lets at most one field
 * have the focus, and only that one passes each frame's input to Type. UpdateLook afterwards
 * brings label, placeholder and caret in line with the text and the focus.
 */
#include "runtime/ui/InputField.h"

#include <algorithm>
#include <cmath>

#include "runtime/input/Input.h"
#include "runtime/render/Font.h"
#include "runtime/render/PenLetters.h"
#include "runtime/scene/Describe.h"

namespace runtime {

void InputField::Focus() {
    // Must come before BeginText: the other field's Leave calls EndText, which would end the new
    // input.
    if (current && !HasFocus()) current->Leave();
    Input::BeginText();  // each time: players put a phone's keyboard away and want it back
    if (HasFocus()) return;
    current = this;
    focused(true);
}

void InputField::Leave() {
    if (!HasFocus()) return;
    // Cleared before the event, so listeners already find the field without focus.
    current = nullptr;
    Input::EndText();
    focused(false);
}

void InputField::LeaveFor(const SceneObject* other) {
    // Null counts as elsewhere, so a tap on nothing takes the focus, too.
    if (current && &current->object() != other) current->Leave();
}

void InputField::OnFrame() {
    if (HasFocus() && !Input::Text().empty()) Type(Input::Text());
}

// Bytes behind the first of a letter.
static bool IsInside(char byte) { return (byte & 0xc0) == 0x80; }

// Nobody types what he wouldn't see, nor a name of blanks alone: none stands at the beginning.
static bool IsSeen(std::string_view letter, bool first) {
    const bool isBlank = letter == " " || letter == "\u00a0" || letter == "\u3000";
    return !(first && isBlank) && Font::IsThere(NextLetter(letter));
}

void InputField::Type(std::string_view typed) {
    for (size_t at = 0; at < typed.size();) {
        // Takes a UTF-8 letter whole: "é" is two bytes and must not be split.
        size_t end = at + 1;
        while (end < typed.size() && IsInside(typed[end])) ++end;
        const std::string_view letter = typed.substr(at, end - at);
        at = end;
        if (letter == "\n") {
            // Leaves first, so onSubmit may give the focus to a field again. Whatever was typed
            // after the line's end is dropped.
            Leave();
            onSubmit.Invoke();
            return;
        }
        if (letter == "\b") {
            while (!text.empty() && IsInside(text.back())) text.pop_back();
            // The loop took the following bytes; this takes the letter's first one.
            if (!text.empty()) text.pop_back();
        } else if (const bool fits =
                       digitsOnly ? letter[0] >= '0' && letter[0] <= '9' : IsSeen(letter, text.empty());
                   fits &&
                   std::count_if(text.begin(), text.end(), [](char c) { return !IsInside(c); }) < longest) {
            text += letter;
        }
    }
}

void InputField::UpdateLook() {
    if (placeholder) placeholder->SetEnabled(text.empty() && !HasFocus());
    if (!label) return;
    label->style.markup = false;
    if (label->text != text) label->text = text;
    if (!caret) return;
    const bool seen = HasFocus() && std::fmod(Clock::RealTime(), 1.0) < 0.5;
    caret->object().SetActive(seen);
    if (!seen) return;
    const Rect box = label->Rectangle().LocalRect();
    const float width = text.empty() ? 0 : label->PreferredSize().x;
    // With a box from -100 to 100, a text 80 wide and align.x = 0.5, the text ends at 40 and the
    // caret stands at 48.
    const float end = box.x + (box.width - width) * label->align.x + width;
    const Vector2 place = label->transform().LocalToWorld() * Vector2{end + 8, box.Center().y};
    caret->SetPosition(place);
}

COMPONENT(InputField, Control) {
    FIELDS(text, longest, digitsOnly, label, placeholder, caret, onSubmit);
    CALLS(Focus, Leave);
}

}  // namespace runtime
