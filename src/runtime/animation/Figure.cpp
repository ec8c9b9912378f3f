/*
 * Reads figures from their text files, keeps them by path, and works out where their parts are at
 * a moment of a clip. The reader gathers parts and clips line by line, and JoinParts then finds
 * the parents and an order that has them before their children. Move fills in the motion of each
 * part and Arrange turns it into matrices, which needs that order. Previews and the measuring of
 * the box use the same two steps.
 */
#include "runtime/animation/Figure.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <memory>

#include "runtime/base/Data.h"
#include "runtime/resources/Resources.h"
#include "runtime/scene/Template.h"

namespace runtime {

constexpr float kUnit = 1 / 200.f;  // of the pictures, in the world

// Reads figure.txt and the rig that it names.
class FigureReader {
public:
    FigureReader(Figure& figure) : figure(figure) {}

    void Read(const std::string& file) {
        const std::string text = Resources::Text(file);
        int number = 1;
        for (size_t at = 0; at < text.size(); ++number) {
            const size_t end = std::min(text.find('\n', at), text.size());
            std::string_view line(text.data() + at, end - at);
            // Everything from # on is left out. Without one, find gives npos and the line stays
            // whole.
            line = line.substr(0, line.find('#'));
            at = end + 1;
            try {
                if (const std::string_view word = TakeWord(line); !word.empty()) ReadLine(word, line);
            } catch (const DataError& error) {
                // An error in a rig comes through here once more for the file that named it, so
                // the message shows both places.
                throw DataError(file + ":" + std::to_string(number) + ": " + error.what());
            }
        }
        // Closes the last clip of this file. After a rig line, the outer file must begin a clip of
        // its own before it can add tracks.
        clip = nullptr;
    }

    // Parts are named before their parents are, so that the files can list them from back to front.
    void JoinParts() {
        std::vector<bool> placed(parents.size());
        // "root" is no part, so it is not looked up. Parts that hang on it are placed without
        // waiting for another.
        for (size_t i = 0; i < parents.size(); ++i)
            if (parents[i] != "root") figure.parts[i].parent = PartOf(parents[i]);
        // Each round places the parts whose parent is placed. With hand, arm and body listed in
        // that order, the first round places body, the second arm, the third hand. A round that
        // places nothing has found a ring.
        while (figure.order.size() < parents.size()) {
            const size_t before = figure.order.size();
            for (size_t i = 0; i < parents.size(); ++i) {
                const int parent = figure.parts[i].parent;
                if (placed[i] || (parent >= 0 && !placed[size_t(parent)])) continue;
                placed[i] = true;
                figure.order.push_back(int(i));
            }
            if (figure.order.size() == before) throw DataError("parts hang on each other in a ring");
        }
    }

private:
    // Lines take effect one after the other, so what a figure says after its rig line wins: a
    // joint is moved, a picture replaced, and a clip of the same name begins again without its old
    // tracks.
    void ReadLine(std::string_view word, std::string_view line) {
        // The words of the format are tried first. Anything else is taken for the name of a part
        // in the clip that is open.
        if (word == "rig")
            Read("Art/rigs/" + std::string(TakeWord(line)) + ".rig");
        else if (word == "part")
            ReadPart(line);
        else if (word == "scale")
            figure.scale = ReadNumber(TakeWord(line));
        else if (word == "aim")
            figure.aim = ReadAim(TakeWord(line));
        else if (word == "use")
            ReadUse(line);
        else if (word == "joint")
            ReadJoint(figure.parts[size_t(PartOf(TakeWord(line)))], line);
        else if (word == "clip")
            BeginClip(line);
        else
            ReadTrack(word, line);
    }

    int PartOf(std::string_view name) const {
        const int part = figure.FindPart(name);
        if (part < 0) throw DataError("there is no part \"" + std::string(name) + "\"");
        return part;
    }

    void ReadPart(std::string_view line) {
        // Move and Arrange write an entry for each part without asking for room, so the number is
        // limited here.
        if (figure.parts.size() == Figure::kMostParts) throw DataError("too many parts");
        Figure::Part part;
        part.name = TakeWord(line);
        // Stands at the same index as the part in figure.parts; JoinParts relies on that.
        parents.emplace_back(TakeWord(line));
        ReadJoint(part, line);
        // ReadJoint takes a third word as the rotation, so "off" can only follow a rotation, as in
        // "0 0 0 off".
        part.off = TakeWord(line) == "off";
        // Parts that aim are mirrored when the figure faces left, and the gun also takes the angle
        // of the target. Both are decided by the name alone.
        part.aims = part.name == "top" || part.name.starts_with("crew_");
        part.gun = part.name == "top";
        const std::string picture = figure.path + "/" + part.name;
        // No picture is no error: the part may only be a joint for others, or get its picture from
        // a use line.
        if (Resources::Exists("Art/" + picture + ".svg")) part.picture = Sprite::Load(picture);
        figure.parts.push_back(std::move(part));
    }

    static void ReadJoint(Figure::Part& part, std::string_view& line) {
        // The files count in units of the pictures, with y and rotation the other way round than
        // in the world: "40 100 15" becomes x 0.2, y -0.5 and rotation -15.
        part.x = ReadNumber(TakeWord(line)) * kUnit;
        part.y = -ReadNumber(TakeWord(line)) * kUnit;
        // Without a third number the rotation is kept, so a joint line can move a part of the rig
        // and leave its angle.
        if (const std::string_view rotation = TakeWord(line); !rotation.empty())
            part.rotation = -ReadNumber(rotation);
    }

    static Aim ReadAim(std::string_view word) {
        if (word == "none") return Aim::None;
        if (word == "flip") return Aim::Flip;
        if (word == "turn") return Aim::Turn;
        throw DataError("\"" + std::string(word) + "\" is none of none, flip, turn");
    }

    void ReadUse(std::string_view line) {
        Figure::Part& part = figure.parts[size_t(PartOf(TakeWord(line)))];
        const std::string picture(TakeWord(line));
        // Here the picture was asked for by name, so a missing one is an error, unlike in
        // ReadPart.
        if (!Resources::Exists("Art/" + picture + ".svg"))
            throw DataError("there is no picture \"" + picture + "\"");
        part.picture = Sprite::Load(picture);
    }

    void BeginClip(std::string_view line) {
        const std::string_view name = TakeWord(line);
        auto known = std::find_if(figure.clips.begin(), figure.clips.end(),
                                  [&](const Clip& c) { return c.name == name; });
        if (known == figure.clips.end()) known = figure.clips.emplace(known);
        *known = Clip();
        known->name = name;
        known->length = ReadNumber(TakeWord(line));
        // The animator takes the time modulo the length when a state goes round, which needs more
        // than 0.
        if (known->length <= 0) throw DataError("a clip must last some time");
        clip = &*known;
    }

    void ReadTrack(std::string_view part, std::string_view line) {
        if (!clip) throw DataError("unknown word \"" + std::string(part) + "\"");
        const std::string_view property = TakeWord(line);
        // Turns values into the world's units and directions, as ReadJoint does: a y of 10 becomes
        // -0.05. Scales and opacity are factors already and stay as they are.
        const float factor = property == "x" ? kUnit : property == "y" ? -kUnit : property == "r" ? -1 : 1;
        clip->AddTrack(PartOf(part), property, line, factor);
    }

    Figure& figure;
    Clip* clip = nullptr;
    std::vector<std::string> parents;
};

void Figure::Read() {
    FigureReader reader(*this);
    reader.Read("Art/" + path + "/figure.txt");
    reader.JoinParts();
    shadow = FindPart("shadow");
    lid = FindPart("lid");
    // A lid without a picture counts as none.
    if (lid >= 0 && !parts[size_t(lid)].picture) lid = -1;
    // Must come after JoinParts, since Arrange goes through the parts in the order found there.
    MeasureBox();
    MeasureStride();
}

const Figure& Figure::Load(std::string_view path) {
    static std::map<std::string, std::unique_ptr<Figure>, std::less<>> all;
    if (const auto known = all.find(path); known != all.end()) return *known->second;
    const std::string name(path);
    auto figure = std::make_unique<Figure>();
    figure->path = name;
    try {
        figure->Read();
    } catch (const DataError& error) {
        // Whatever was read before the error is thrown away. The empty figure is stored under the
        // path like a good one, so the file is not read again at the next request.
        Template::Fault(error.what());
        figure = std::make_unique<Figure>();
        figure->path = name;
    }
    return *(all[name] = std::move(figure));
}

const Clip* Figure::FindClip(std::string_view name) const {
    for (const Clip& clip : clips)
        if (clip.name == name) return &clip;
    return nullptr;
}

int Figure::FindPart(std::string_view name) const {
    for (size_t i = 0; i < parts.size(); ++i)
        if (parts[i].name == name) return int(i);
    return -1;
}

void Figure::Move(const Clip* clip, float time, Motion& motion) const {
    // Apply writes only what has a track, so each part is put at rest first. A part that is off
    // stays hidden unless the clip has an opacity track for it.
    for (size_t i = 0; i < parts.size(); ++i) {
        motion[i] = PartMotion();
        if (parts[i].off) motion[i].alpha = 0;
    }
    if (clip) clip->Apply(time, motion);
}

void Figure::Arrange(const Motion& motion, const Facing& facing, Pose& pose) const {
    const Matrix root{scale, 0, 0, scale, 0, 0};
    // Parents come first here, so the matrix of a parent is ready when its children multiply by
    // it.
    for (const int i : order) {
        const Part& part = parts[size_t(i)];
        const PartMotion& moved = motion[size_t(i)];
        float x = part.x + moved.x, rotation = part.rotation + moved.rotation, scaleX = moved.scaleX;
        // The target's angle takes the place of the gun's angle at rest; what the clip adds to it
        // still counts.
        if (part.gun && facing.atTarget) rotation = facing.angle + moved.rotation;
        // Mirrors the part within its parent. With an angle of 30 the gun's x axis becomes about
        // (-0.87, 0.5): it points left and still upwards, so the angle counts from straight ahead
        // on both sides.
        if (part.aims && facing.left) x = -x, rotation = -rotation, scaleX = -scaleX;
        const float c = std::cos(rotation * kRadians), s = std::sin(rotation * kRadians);
        const Matrix local{c * scaleX, s * scaleX, -s * moved.scaleY, c * moved.scaleY, x, part.y + moved.y};
        // The matrix includes the parent's, the opacity doesn't: a child of a faded part keeps its
        // own.
        pose[size_t(i)] = {(part.parent < 0 ? root : pose[size_t(part.parent)].matrix) * local, moved.alpha};
    }
}

void Figure::MeasureBox() {
    Motion motion;
    Pose pose;
    Move(FindClip("Idle"), 0, motion);
    Arrange(motion, {}, pose);
    Vector2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
    for (size_t i = 0; i < parts.size(); ++i) {
        const Part& part = parts[i];
        // Leaves out what can't be seen at rest, the shadow, and the parts fx and flash, so that
        // they don't widen the box.
        if (!part.picture || pose[i].alpha <= 0 || int(i) == shadow || part.name == "fx" ||
            part.name == "flash")
            continue;
        const Rect of = part.picture.Box();
        // Any corner of a turned picture may be the outermost, so all four are measured.
        for (const Vector2 corner : {Vector2{0, 0}, Vector2{1, 0}, Vector2{0, 1}, Vector2{1, 1}}) {
            const Vector2 p =
                pose[i].matrix * Vector2{of.x + of.width * corner.x, of.y + of.height * corner.y};
            low = {std::min(low.x, p.x), std::min(low.y, p.y)};
            high = {std::max(high.x, p.x), std::max(high.y, p.y)};
        }
    }
    // If no picture was measured, low is still above high and the box stays as it was.
    if (low.x < high.x) box = {low.x, low.y, high.x - low.x, high.y - low.y};
}

// A foot on the ground goes back as far as the body goes forward, and each of two steps is half a round.
void Figure::MeasureStride() {
    const Clip* run = FindClip("Run");
    // A missing part gives -1, so the larger number is a leg that exists, and below 0 there is
    // neither.
    const int leg = std::max(FindPart("leg_front"), FindPart("leg_ff"));
    if (!run || leg < 0) return;
    float back = 0, ahead = 0;
    constexpr int kMoments = 32;
    for (int i = 0; i < kMoments; ++i) {
        Motion motion;
        // Takes 32 moments spread over the round. The end is left out, as it is the start of the
        // next round.
        Move(run, run->length * float(i) / kMoments, motion);
        const float foot = std::sin(motion[size_t(leg)].rotation * kRadians);
        back = std::min(back, foot), ahead = std::max(ahead, foot);
    }
    constexpr float kSmallest = 0.6f;  // whoever moves the legs less glides along, in a gown or on a cloud
    // The height of the leg's joint serves as the length of the leg. A swing of 30 degrees to each
    // side gives 0.5 + 0.5 = 1; with the joint at 0.5 and scale 1 the stride is 2 * 0.5 * 1 = 1.
    // At 17 degrees the sum is about 0.58, and stride is left alone.
    if (ahead - back > kSmallest) stride = 2 * parts[size_t(leg)].y * (ahead - back) * scale;
}

// For previews and lists: the figure standing idle, without its shadow.
static std::vector<SpritePart> StandingParts(std::string_view path) {
    const Figure& figure = Figure::Load(path);
    Figure::Motion motion;
    Figure::Pose pose;
    figure.Move(figure.FindClip("Idle"), 0, motion);
    figure.Arrange(motion, {}, pose);
    std::vector<SpritePart> parts;
    // Follows the order of the files, which goes from back to front, and not figure.order, which
    // has parents first.
    for (size_t i = 0; i < figure.parts.size(); ++i)
        if (int(i) != figure.shadow)
            parts.push_back({figure.parts[i].picture, pose[i].matrix, pose[i].alpha});
    return parts;
}
// Hands the function to Sprite while static objects are set up. The variable exists only to make
// that assignment happen.
[[maybe_unused]] static const bool known = (Sprite::figureParts = StandingParts, true);

}  // namespace runtime
