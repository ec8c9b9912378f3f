/*
 * Keeps a list of the enabled layout elements and lets each fit itself, round after round, until
 * no box changes size any more. A group collects its active children, measures the columns and
 * rows they need, sizes its own box by that and then sets the children's places. It remembers
 * which members and which size it last arranged for, so an unchanged group costs one comparison.
 */
#include "runtime/ui/Layout.h"

#include <algorithm>
#include <array>
#include <numeric>

#include "runtime/scene/Describe.h"
#include "runtime/scene/Guard.h"

namespace runtime {

// --- what fits itself ---------------------------------------------------------------------------------------------

std::vector<LayoutElement*>& Layout::Elements() {
    static auto* all = new std::vector<LayoutElement*>;
    return *all;
}

// Rounds end as soon as one passes without RectTransform::resizes moving. Nesting deeper than the
// limit goes on in the next call.
void Layout::Frame() {
    // A size that changed may change those around it: from the inside out, one level in each round.
    constexpr int kMostRounds = 10;
    for (int round = 0; round < kMostRounds; ++round) {
        const unsigned before = RectTransform::resizes;
        // Fit may enable or disable elements and so change the list, which is why index and size
        // are looked up anew each time; an iterator could become invalid here.
        for (size_t i = 0; i < Elements().size(); ++i)
            Guard(Elements()[i], "layout", [&] { Elements()[i]->Fit(); });
        if (RectTransform::resizes == before) break;
    }
}

void LayoutElement::OnPlaced() { rect = &RectTransform::Ensure(object()); }

void LayoutElement::OnEnable() { Layout::Elements().push_back(this); }
void LayoutElement::OnDisable() { std::erase(Layout::Elements(), this); }

// --- groups -------------------------------------------------------------------------------------------------------

void LayoutGroup::Collect() const {
    members.clear();
    for (const SceneObject* child : object().Children())
        if (child->IsActiveSelf())
            if (RectTransform* element = RectTransform::Of(*child))
                members.push_back({element, element->InstanceId(), element->Size()});
}

void LayoutGroup::Measure() const {
    Collect();
    // A grid of 3 columns with 7 members gets 3 widths and (7 - 1) / 3 + 1 = 3 heights. With no
    // members the division is skipped, since a row would then divide by 0.
    const size_t across = flow == Flow::Row      ? members.size()
                          : flow == Flow::Column ? 1
                                                 : size_t(std::max(columns, 1));
    widths.assign(std::min(across, members.size()), 0);
    heights.assign(members.empty() ? 0 : (members.size() - 1) / across + 1, 0);
    for (size_t i = 0; i < members.size(); ++i) {
        widths[i % across] = std::max(widths[i % across], members[i].size.x);
        heights[i / across] = std::max(heights[i / across], members[i].size.y);
    }
}

static float Total(const std::vector<float>& tracks, float spacing) {
    // There is one gap fewer than tracks. The max keeps the unsigned subtraction from wrapping
    // when there are none.
    return std::accumulate(tracks.begin(), tracks.end(), 0.f) +
           spacing * float(std::max<size_t>(tracks.size(), 1) - 1);
}

Vector2 LayoutGroup::PreferredSize() const {
    Measure();
    return Vector2{Total(widths, spacing.x), Total(heights, spacing.y)} + padding * 2;
}

void LayoutGroup::Fit() {
    Collect();
    // Places are not compared, only members and sizes, so a child moved by a tween stays where it
    // is until one of these changes.
    if (members != arranged || Rectangle().Size() != arrangedIn) Arrange();
}

void LayoutGroup::Arrange() {
    const Vector2 needed = PreferredSize();
    Rectangle().FitContents(needed);
    // With widest 300 and 400 needed the scale becomes 0.75. It never exceeds 1, so narrow
    // contents are not blown up.
    if (widest > 0) transform().SetLocalScale(std::min(1.f, widest / std::max(needed.x, 1.f)));
    const Rect box = Rectangle().LocalRect();
    // Taken after FitContents, so an axis that follows its contents has nothing to spare.
    const Vector2 spare = Rectangle().Size() - needed;
    const float left = box.x + padding.x + spare.x * align.x;
    float top = box.y + box.height - padding.y - spare.y * (1 - align.y);
    size_t next = 0;
    for (const float height : heights) {
        float x = left;
        for (const float width : widths) {
            // The last row of a grid may be short.
            if (next == members.size()) break;
            const auto& [element, id, size] = members[next++];
            Transform& child = element->transform();
            // A child stands by its pivot: 60 wide in a column of 100, with align and pivot at
            // 0.5, it lands 20 + 30 = 50 right of x.
            child.SetLocalPosition({x + (width - size.x) * align.x + size.x * element->pivot.x,
                                    top - (height - size.y) * (1 - align.y) - size.y * (1 - element->pivot.y),
                                    child.LocalPosition().z});
            x += width + spacing.x;
        }
        top -= height + spacing.y;
    }
    arranged = members;
    arrangedIn = Rectangle().Size();
}

constexpr auto NamesOf(Flow) {
    using Name = std::pair<std::string_view, Flow>;
    return std::array{Name("row", Flow::Row), Name("column", Flow::Column), Name("grid", Flow::Grid)};
}

COMPONENT(LayoutGroup) { FIELDS(flow, columns, spacing, padding, align, widest); }

}  // namespace runtime
