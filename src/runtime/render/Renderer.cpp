/*
 * Keeps the list of enabled renderers that no canvas draws, and paints them from back to front
 * each time DrawRenderers is called. Each renderer remembers its index in the list, so it can
 * leave without a search; whatever moves entries must therefore renew `place`.
 */
#include "runtime/render/Renderer.h"

#include <algorithm>

#include "runtime/render/Screen.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Guard.h"
#include "runtime/ui/Canvas.h"

namespace runtime {

SortingLayer SortingLayerNamed(std::string_view name) {
    for (const auto& [known, layer] : NamesOf(SortingLayer()))
        if (known == name) return layer;
    throw DataError("there is no sorting layer \"" + std::string(name) + "\"");
}

static std::vector<Renderer*> renderers;  // each knows its place; sorted when they are drawn

void Renderer::OnEnable() {
    // A figure that stands on a canvas is drawn by it.
    if (const Canvas* canvas = Canvas::Above(object()); canvas && canvas != this) return;
    static int lastJoined = 0;
    joined = ++lastJoined;
    place = renderers.size();
    renderers.push_back(this);
}

void Renderer::OnDisable() {
    if (place == kNowhere) return;
    // The last one fills the gap, which spoils the order until the next sort. `place` is cleared
    // at the very end because a renderer that is itself the last has just been given its index
    // again.
    renderers[place] = renderers.back();
    renderers[place]->place = place;
    renderers.pop_back();
    place = kNowhere;
}

// `joined` differs for each renderer in the list, so equals keep their order from frame to frame
// although std::sort is not stable.
bool Renderer::IsBehind(const Renderer& other) const {
    if (sortingLayer != other.sortingLayer) return sortingLayer < other.sortingLayer;
    return sortingOrder != other.sortingOrder ? sortingOrder < other.sortingOrder : joined < other.joined;
}

void Screen::DrawRenderers(Painter& painter) {
    std::sort(renderers.begin(), renderers.end(),
              [](const Renderer* a, const Renderer* b) { return a->IsBehind(*b); });
    for (size_t i = 0; i < renderers.size(); ++i) renderers[i]->place = i;
    // Goes by index and asks for the size each time, as a Draw that enables or disables a renderer
    // changes the list.
    for (size_t i = 0; i < renderers.size(); ++i)
        Guard(renderers[i], "Draw", [&] { renderers[i]->Draw(painter); });
}

COMPONENT(Renderer) { FIELDS(color, sortingLayer, sortingOrder); }

}  // namespace runtime
