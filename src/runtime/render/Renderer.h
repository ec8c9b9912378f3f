// The base of all that is drawn: sorted by layer, then order, then who joined first. A canvas is one of them; it
// draws the elements below it, and renderers among them, in the order of its tree.
#pragma once

#include <array>
#include <string_view>
#include <utility>

#include "runtime/render/Painter.h"
#include "runtime/scene/Component.h"

namespace runtime {

// From back to front. Units, towers and scenery stand on Default and are ordered by their height on the map.
enum class SortingLayer { Ground, Default, Effects, Cover, Interface, Curtain };

constexpr auto NamesOf(SortingLayer) {
    using enum SortingLayer;
    using Name = std::pair<std::string_view, SortingLayer>;
    return std::array{Name("Ground", Ground), Name("Default", Default),     Name("Effects", Effects),
                      Name("Cover", Cover),   Name("Interface", Interface), Name("Curtain", Curtain)};
}
SortingLayer SortingLayerNamed(std::string_view name);  // raises for a name that there is not

class Renderer : public Component {
public:
    Color color;
    SortingLayer sortingLayer = SortingLayer::Default;
    int sortingOrder = 0;

    virtual void Draw(Painter& painter) = 0;
    bool IsBehind(const Renderer& other) const;
    virtual Rect Bounds() const { return {}; }  // in its own units, at scale 1; empty if it has no fixed size

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    friend class Screen;
    static constexpr size_t kNowhere = size_t(-1);
    size_t place = kNowhere;  // among all that are drawn
    int joined = 0;
};

}  // namespace runtime
