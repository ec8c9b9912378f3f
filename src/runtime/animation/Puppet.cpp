/*
 * Turns a clip and a time into placed parts and draws them. Playing, setting the time and aiming
 * just change state and clear `posed`; Pose() does the work when a drawing or PointOf next needs
 * it. There the clip's motion is blended with the previous one, the lid may close, and the figure
 * arranges the parts with the gun's present angle. Hidden parts and exchanged pictures are looked
 * up at drawing, so they leave the pose valid.
 */
#include "runtime/animation/Puppet.h"

#include <algorithm>
#include <cmath>

#include "runtime/scene/Describe.h"

namespace runtime {

constexpr float kSoftSeconds = 0.1f, kTurnSeconds = 0.12f;  // of clips, of guns
constexpr float kFollows = 8;                               // degrees that a gun turns at once

// Starting from a fresh puppet drops hidden parts, exchanged pictures and aim, which are kept by
// the old figure's part numbers. Whatever is set for the new figure must therefore come after this
// call.
void Puppet::SetFigure(const Figure* newFigure) {
    *this = Puppet();
    figure = newFigure;
    if (figure) now.clip = figure->FindClip("Idle");
}

void Puppet::Play(const Clip* clip, bool softly) {
    // Saved before `now` is overwritten. Its time no longer advances, so a soft start blends from
    // a frozen moment of the old clip.
    before = now;
    soft = softly;
    now = {clip, 0};
    posed = false;
}

void Puppet::SetTime(float seconds) {
    // Time that runs backwards, as when a clip starts over, ends the blend too; otherwise the old
    // clip would show through again.
    if (seconds >= kSoftSeconds || seconds < now.time) soft = false;
    now.time = seconds;
    posed = false;
}

static int PartOf(const Figure* figure, std::string_view name) {
    const int part = figure ? figure->FindPart(name) : -1;
    if (part < 0) throw DataError("the figure has no part \"" + std::string(name) + "\"");
    return part;
}

void Puppet::ShowPart(std::string_view part, bool shown) {
    const unsigned bit = 1u << PartOf(figure, part);
    hidden = shown ? hidden & ~bit : hidden | bit;
}

void Puppet::SetPicture(std::string_view name, const Sprite& picture) {
    const int part = PartOf(figure, name);
    // Removing the earlier entry first leaves at most one picture for a part; an empty picture
    // then simply gives the figure's own back.
    std::erase_if(otherPictures, [&](const auto& other) { return other.first == part; });
    if (picture) otherPictures.emplace_back(part, picture);
}

void Puppet::AimAt(Vector2 target) {
    if (!figure || figure->aim == Aim::None) return;
    facing.left = target.x < 0;
    if (figure->aim == Aim::Turn) {
        constexpr float kLowest = -18, kSteepest = 50;  // lower, the gun would hide behind its parapet
        const Figure::Part& gun = figure->parts[size_t(PartOf(figure, "top"))];
        // The side is kept in `left`, so the angle is worked out as if the target stood on the
        // right: x = -2 and x = 2 give the same one.
        const Vector2 way{std::abs(target.x) - gun.x * figure->scale, target.y - gun.y * figure->scale};
        // Must be read before `facing.angle` changes, because GunAngle() depends on it. Without a
        // target the gun starts from its resting rotation.
        const float now = facing.atTarget ? GunAngle() : gun.rotation;
        facing.angle = std::clamp(std::atan2(way.y, way.x) / kRadians, kLowest, kSteepest);
        facing.atTarget = true;
        // A new target takes a moment; one that walks is followed without a lag.
        const bool turning = Clock::Time() - turnSince < double(kTurnSeconds);
        // A jump of more than 8 degrees starts a turn. During a turn, start angle and start time
        // stay as they are, so it still ends on time, at the latest angle. Going from 0 to 30
        // degrees, the gun is at 15 after 0.06 seconds.
        if (!turning && std::abs(facing.angle - now) > kFollows) {
            angleBefore = now;
            turnSince = Clock::Time();
        }
    }
    posed = false;
}

void Puppet::AimAhead() {
    facing = {};
    posed = false;
}

static float Smooth(float u) { return u >= 1 ? 1 : u * u * (3 - 2 * u); }

float Puppet::GunAngle() const {
    return Lerp(angleBefore, facing.angle, Smooth(float(Clock::Time() - turnSince) / kTurnSeconds));
}

// Turns go the short way round: some clips end a whole turn away from where the next one begins.
static void Blend(const Figure::Motion& from, Figure::Motion& to, float u, size_t count) {
    for (size_t i = 0; i < count; ++i) {
        const PartMotion &a = from[i], b = to[i];
        // `b` refers to the element being replaced, but the new value is complete before it is
        // assigned. For a rotation from 350 to 10 the remainder is -20, so the part starts at -10,
        // which looks like 350, and turns 20 degrees instead of 340.
        to[i] = {Lerp(a.x, b.x, u),
                 Lerp(a.y, b.y, u),
                 b.rotation + std::remainder(a.rotation - b.rotation, 360.f) * (1 - u),
                 Lerp(a.scaleX, b.scaleX, u),
                 Lerp(a.scaleY, b.scaleY, u),
                 Lerp(a.alpha, b.alpha, u)};
    }
}

// Now and then, and not all at once.
static bool Blinks(const Figure& figure) {
    constexpr double kEvery = 3.7, kFor = 0.12;
    // The code of the path's last character shifts the clock by that many seconds: paths ending in
    // 0 and 1 blink one second apart. The path must not be empty.
    return std::fmod(Clock::RealTime() + figure.path.back(), kEvery) < kFor;
}

const Figure::Pose& Puppet::Pose() const {
    if (posed) return pose;
    Figure::Motion motion;
    figure->Move(now.clip, now.time, motion);
    if (soft) {
        Figure::Motion old;
        figure->Move(before.clip, before.time, old);
        Blend(old, motion, Smooth(now.time / kSoftSeconds), figure->parts.size());
    }
    // Comes after the blend, so that the lid closes fully even during a soft start.
    if (figure->lid >= 0 && Blinks(*figure)) motion[size_t(figure->lid)].alpha = 1;
    Figure::Facing turned = facing;
    turned.angle = GunAngle();
    figure->Arrange(motion, turned, pose);
    // While the gun turns, its angle depends on the clock, so the pose is worked out anew at each
    // call. Afterwards it is kept until a setter clears the mark.
    posed = Clock::Time() >= turnSince + double(kTurnSeconds);
    return pose;
}

Vector2 Puppet::PointOf(std::string_view part) const {
    const int found = PartOf(figure, part);  // first: without a figure there is no pose
    const Matrix& at = Pose()[size_t(found)].matrix;
    return {at.tx, at.ty};
}

void Puppet::DrawShadow(Painter& painter, const Matrix& place, Color tint) const {
    // Takes only the opacity of the tint, so a coloured figure keeps the shadow's own colours but
    // fades together with it.
    if (figure && figure->shadow >= 0) DrawPart(painter, size_t(figure->shadow), place, {1, 1, 1, tint.a});
}

void Puppet::DrawBody(Painter& painter, const Matrix& place, Color tint) const {
    if (!figure) return;
    for (size_t i = 0; i < figure->parts.size(); ++i)
        if (int(i) != figure->shadow) DrawPart(painter, i, place, tint);
}

void Puppet::DrawPart(Painter& painter, size_t part, const Matrix& place, Color tint) const {
    const Figure::Place& at = Pose()[part];
    if (at.alpha <= 0 || hidden >> part & 1) return;
    const Sprite* picture = &figure->parts[part].picture;
    for (const auto& [other, sprite] : otherPictures)
        if (other == int(part)) picture = &sprite;
    tint.a *= at.alpha;
    if (*picture) painter.Draw(*picture, place * at.matrix, tint);
}

void ReadValue(const Data& data, Puppet& value, Reading& reading) {
    std::string name;
    // Plain text is itself the name; a record has it under a key.
    const Data* given = data.IsRecord() ? data.Find("name") : &data;
    if (!given) reading.Fail("needs the name of a figure");
    ReadValue(*given, name, reading);
    // The name is applied before the loop, wherever it stands in the record, since SetFigure would
    // wipe out "hide" and "use". With an empty name there is no figure, and naming a part fails.
    value.SetFigure(name.empty() ? nullptr : &Figure::Load(name));
    for (size_t i = 0; data.IsRecord() && i < data.names.size(); ++i) {
        const Data& item = data.items[i];
        if (data.names[i] == "hide") {
            std::vector<std::string> parts;
            ReadValue(item, parts, reading);
            for (const std::string& part : parts) value.ShowPart(part, false);
        } else if (data.names[i] == "use") {
            for (size_t k = 0; k < item.items.size(); ++k) {
                Sprite picture;
                ReadValue(item.items[k], picture, reading);
                value.SetPicture(item.names.at(k), picture);
            }
        } else if (data.names[i] != "name") {
            reading.Fail("a figure has no \"" + data.names[i] + "\"");
        }
    }
}

}  // namespace runtime
