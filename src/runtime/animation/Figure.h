// Everybody that moves: body parts on joints, and the clips that move them. Art/<figure>/figure.txt names a
// rig, which holds what many figures share, and says what differs:
//
//     rig biped                       parts and clips of Art/rigs/biped.rig
//     scale 0.75                      of the whole figure
//     use shadow common/shadow        a picture from elsewhere; otherwise a part has the one of its name
//     joint head 34 -72 0             where a part hangs on its parent: x, y, rotation
//     aim turn                        towers: how they face a target (see Aim)
//     clip Idle 2.0                   replaces the rig's clip of that name (see Clip.h)
//
// Files count in the units of the pictures, y down; here everything is in world units, y up.
#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "runtime/animation/Clip.h"
#include "runtime/render/Sprite.h"

namespace runtime {

// What a tower does for a target on its left: `Flip` mirrors gun and crew, but not the building, which keeps
// its light. `Turn` also points the gun at the target.
enum class Aim { None, Flip, Turn };

class Figure {
public:
    static constexpr size_t kMostParts = 16;

    struct Part {
        std::string name;
        Sprite picture;
        int parent = -1;  // none: the ground point
        float x = 0, y = 0, rotation = 0;
        bool off = false;   // unseen, except in clips that give it an opacity
        bool aims = false;  // mirrored for a target on the left
        bool gun = false;   // the one that turns
    };
    struct Place {
        Matrix matrix;
        float alpha = 1;
    };
    struct Facing {
        bool left = false;
        bool atTarget = false;  // then `angle` counts, up from the horizontal, for the parts that turn
        float angle = 0;
    };
    using Motion = std::array<PartMotion, kMostParts>;
    using Pose = std::array<Place, kMostParts>;

    // "hero_0". It stays for the whole run. Faults are logged with file and line; then it has no parts.
    static const Figure& Load(std::string_view path);

    std::string path;
    std::vector<Part> parts;  // from back to front
    int shadow = -1;          // which of them lies on the ground
    int lid = -1;             // which of them closes the eyes, if there is a picture for it
    float scale = 1;
    Aim aim = Aim::None;

    const std::vector<Clip>& Clips() const { return clips; }
    const Clip* FindClip(std::string_view name) const;  // none if there is none
    int FindPart(std::string_view name) const;          // -1: none

    // Where the parts are during a clip (none: as they hang), and where that puts them.
    void Move(const Clip* clip, float time, Motion& motion) const;
    void Arrange(const Motion& motion, const Facing& facing, Pose& pose) const;

    // What it covers when it stands idle, without shadow and effects.
    const Rect& Box() const { return box; }
    // How far it gets with one round of the clip Run if its feet don't slide; 0 for those who don't walk.
    float Stride() const { return stride; }

private:
    friend class FigureReader;
    void Read();
    void MeasureBox();
    void MeasureStride();

    std::vector<int> order;  // parents before their children
    std::vector<Clip> clips;
    Rect box;
    float stride = 0;
};

}  // namespace runtime
