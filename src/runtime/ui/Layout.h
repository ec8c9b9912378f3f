// Elements that size or arrange themselves by what they hold. It happens once a frame, after all steps, and only where
// something has changed since; tweens may move what was arranged.
#pragma once

#include <vector>

#include "runtime/ui/RectTransform.h"

namespace runtime {

// Knows how large it would like to be. Where its RectTransform was given no width or height, it gets them from here.
class LayoutElement : public Component {
public:
    virtual Vector2 PreferredSize() const = 0;
    RectTransform& Rectangle() const { return *rect; }  // of the same object; made if it has none

protected:
    void OnPlaced() override;
    void OnEnable() override;
    void OnDisable() override;
    virtual void Fit() { rect->FitContents(PreferredSize()); }

private:
    friend class Layout;
    RectTransform* rect = nullptr;
};

enum class Flow { Row, Column, Grid };

// Places the active children one after the other, in the order of the tree. A child without a RectTransform is left
// alone.
class LayoutGroup : public LayoutElement {
public:
    Flow flow = Flow::Row;
    int columns = 1;  // of a grid
    Vector2 spacing;
    Vector2 padding;   // left and right, top and bottom
    Spot align;        // of the children in the box, and of each in its row and column
    float widest = 0;  // it shrinks to be no wider; 0: as wide as need be

    Vector2 PreferredSize() const override;
    void Arrange();  // at once, for code that needs the places now

protected:
    void Fit() override;

private:
    struct Member {
        RectTransform* element;
        int id;  // another one may come to lie at the same address
        Vector2 size;
        bool operator==(const Member&) const = default;
    };
    void Collect() const;
    void Measure() const;

    mutable std::vector<Member> members;
    mutable std::vector<float> widths, heights;  // of the columns and rows that they need
    std::vector<Member> arranged;
    Vector2 arrangedIn;
};

class Layout {
public:
    static void Frame();

private:
    friend class LayoutElement;
    static std::vector<LayoutElement*>& Elements();
};

}  // namespace runtime
