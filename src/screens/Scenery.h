// What stands still behind a screen: many pictures in one element.
#pragma once

#include "app/CustomComponent.h"
#include "runtime/ui/Graphic.h"

namespace varnholt {

// In data a line: "map/green/pine 490 512 0.6". Picture, place in pixels of 1280 x 720, size; "flip" behind it mirrors.
struct PlacedPicture {
    Sprite sprite;
    Matrix place;  // in interface pixels around the middle, y up
};
void ReadValue(const Data& data, PlacedPicture& value, Reading& reading);

class Scenery : public Graphic {
public:
    std::vector<PlacedPicture> pictures;

    Vector2 PreferredSize() const override { return {1280, 720}; }
    void Draw(Painter& painter, const Matrix& place, float opacity) override;
};

// Shows one of several, such as the places of the campaign.
class SceneryChoice : public Scenery {
public:
    std::vector<std::vector<PlacedPicture>> choices;

    void Show(int choice) { pictures = choices.at(size_t(choice)); }
};

// A dotted way along the objects named. Its dots appear one by one.
class Trail : public Graphic {
public:
    std::vector<Ref<Transform>> places;
    Sprite dot;
    float secondsPerDot = 0.02f;

    Vector2 PreferredSize() const override { return {}; }
    void Draw(Painter& painter, const Matrix& place, float opacity) override;

protected:
    void OnEnable() override;
    void OnFrame() override;

private:
    void Walk();

    std::vector<Vector2> dots;
    float shown = 0;  // dots
};

// Grows with wide screens, so that what was drawn for 1280 x 720 still covers all of them. Its pivot stays.
class Backdrop : public Component {
protected:
    void OnStart() override { Fit(); }
    void OnFrame() override { Fit(); }

private:
    void Fit();
};

}  // namespace varnholt
