/*
 * Works out from the time since it was enabled which picture is due, and has the sprite renderer
 * draw it.
 */
#include "runtime/animation/SpriteSequence.h"

#include <algorithm>

#include "runtime/scene/Describe.h"

namespace runtime {

void SpriteSequence::OnEnable() {
    since = Now();
    if (!pictures.empty()) sprite = pictures.front();
    SpriteRenderer::OnEnable();
}

void SpriteSequence::Draw(Painter& painter) {
    if (pictures.empty()) return;
    // The lower limit avoids a division by zero.
    const float at = float(Now() - since) / std::max(seconds, 0.001f);
    const size_t count = pictures.size();
    const size_t shown = loops ? size_t(at) % count : std::min(size_t(at), count - 1);
    sprite = pictures[shown];
    const Color full = color;
    // Four pictures of 0.1 seconds: the last appears at 0.3, is half faded at 0.35 and gone at
    // 0.4. The full colour is put back after drawing, or the fades would multiply from frame to
    // frame.
    if (!loops && shown == count - 1) color.a *= 1 - Clamp01(at - float(shown));
    SpriteRenderer::Draw(painter);
    color = full;
}

COMPONENT(SpriteSequence, SpriteRenderer) { FIELDS(pictures, seconds, loops, unscaled); }

}  // namespace runtime
