// One figure on the stage: what it plays, whom it faces, what it holds. In data its name is enough:
//
//     "figure": "hero_0"
//     "figure": {"name": "hero_0", "hide": ["back"], "use": {"weapon": "hero_2/ladle"}}
#pragma once

#include "runtime/animation/Figure.h"
#include "runtime/render/Painter.h"

namespace runtime {

class Puppet {
public:
    Puppet() = default;
    explicit Puppet(const Figure& figure) { SetFigure(&figure); }

    const Figure* OfFigure() const { return figure; }  // none: nothing is drawn
    void SetFigure(const Figure* newFigure);

    // `softly`: the parts move over from where they are instead of jumping there.
    void Play(const Clip* clip, bool softly = false);
    void SetTime(float seconds);

    void ShowPart(std::string_view part, bool shown);
    void SetPicture(std::string_view part, const Sprite& picture);  // an empty one: the figure's own again
    // For towers: where the target is, seen from the figure's ground point.
    void AimAt(Vector2 target);
    void AimAhead();

    Vector2 PointOf(std::string_view part) const;  // where its joint is now, seen from the ground point

    void DrawShadow(Painter& painter, const Matrix& place, Color tint) const;
    void DrawBody(Painter& painter, const Matrix& place, Color tint) const;

private:
    const Figure::Pose& Pose() const;
    float GunAngle() const;
    void DrawPart(Painter& painter, size_t part, const Matrix& place, Color tint) const;

    struct Moment {
        const Clip* clip = nullptr;
        float time = 0;
    };
    const Figure* figure = nullptr;
    Moment now, before;
    bool soft = false;      // on its way from `before`
    double turnSince = -1;  // game time at which the gun began to turn
    Figure::Facing facing;
    float angleBefore = 0;
    unsigned hidden = 0;                                // a bit for each part
    std::vector<std::pair<int, Sprite>> otherPictures;  // by part
    mutable Figure::Pose pose;
    mutable bool posed = false;
};

void ReadValue(const Data& data, Puppet& value, Reading& reading);

}  // namespace runtime
