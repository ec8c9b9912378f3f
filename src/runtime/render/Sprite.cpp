/*
 * Turns names into sprites and keeps the Picture behind each name in one map. Load looks in that
 * map first, then for an SVG, then for a figure whose parts Compose puts together, and last for a
 * line of names.json that leads to another name. Compose writes its parts into one SVG and gives
 * it to FromSvg, which makes the picture or replaces the one of that name. Outside, world units
 * with y up hold; Compose and Box convert them to and from SVG units with y down.
 */
#include "runtime/render/Sprite.h"

#include <array>
#include <map>
#include <memory>

#include "runtime/base/Log.h"
#include "runtime/render/Picture.h"
#include "runtime/resources/Resources.h"
#include "runtime/scene/Describe.h"

namespace runtime {

static constexpr float kUnitsPerWorldUnit = 200;

// Every name that was ever asked for; none for those without a picture. Several names may mean one picture.
static std::map<std::string, std::shared_ptr<Picture>, std::less<>>& Pictures() {
    // Never deleted, so that sprites, which are made from bare pointers to its pictures, stay good
    // even while other statics are destroyed at the end.
    static auto* all = new std::map<std::string, std::shared_ptr<Picture>, std::less<>>;
    return *all;
}

// --- the names in Art/names.json ---

// Compares `name` with a pattern such as "hero_{id}_{skill}" and notes what stands for each placeholder.
static bool Fits(std::string_view pattern, std::string_view name,
                 std::map<std::string_view, std::string_view>& values) {
    values.clear();
    const auto isWord = [](char c) {
        return (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z');
    };
    while (!pattern.empty()) {
        if (pattern.front() != '{') {
            if (name.empty() || name.front() != pattern.front()) return false;
            pattern.remove_prefix(1);
            name.remove_prefix(1);
            continue;
        }
        const size_t end = pattern.find('}');
        // A placeholder takes all letters and digits up to the next other character: with the
        // pattern above, "hero_7_fire" gives id = 7 and skill = fire, while "hero_7" fails at the
        // second underscore. The values are views into `pattern` and `name` and last no longer
        // than those.
        size_t length = 0;
        while (length < name.size() && isWord(name[length])) ++length;
        if (length == 0 || end == pattern.npos) return false;
        values[pattern.substr(1, end - 1)] = name.substr(0, length);
        pattern.remove_prefix(end + 1);
        name.remove_prefix(length);
    }
    return name.empty();
}

// The file that `name` stands for; empty if no line fits.
static std::string Resolve(std::string_view name) {
    static const Data names = Data::Parse(Resources::Text("Art/names.json"), "Art/names.json");
    std::map<std::string_view, std::string_view> values;
    for (size_t i = 0; i < names.names.size(); ++i) {
        // The first line that fits wins, so their order in the file counts.
        if (!Fits(names.names[i], name, values)) continue;
        std::string file = names.items[i].text;
        for (const auto& [placeholder, value] : values) {
            const std::string mark = "{" + std::string(placeholder) + "}";
            // This comes to an end because a value has only letters and digits and cannot bring in
            // another mark.
            for (size_t at; (at = file.find(mark)) != file.npos;) file.replace(at, mark.size(), value);
        }
        return file;
    }
    return {};
}

// --- sprites ---

bool Sprite::Exists(std::string_view path) {
    const std::string file = "Art/" + std::string(path);
    return Pictures().contains(path) || Resources::Exists(file + ".svg") ||
           Resources::Exists(file + "/figure.txt") || !Resolve(path).empty();
}

Sprite Sprite::Load(std::string_view path) {
    if (path.empty()) return {};
    const auto known = Pictures().find(path);
    // Also for a name whose loading failed: it is in the map without a picture, so its error is
    // logged only once.
    if (known != Pictures().end()) return Sprite(known->second.get());

    const std::string name(path), file = "Art/" + name;
    std::shared_ptr<Picture> picture;
    try {
        if (Resources::Exists(file + ".svg")) {
            picture = std::make_shared<Picture>(name, Resources::Text(file + ".svg"));
        } else if (Resources::Exists(file + "/figure.txt")) {
            if (!figureParts) throw DataError("nobody puts figures together");
            // Leaves without reaching the end of Load, because FromSvg has already put the picture
            // into the map.
            return Compose(name, figureParts(name));
        } else if (const std::string meant = Resolve(name); !meant.empty()) {
            // Both names then share one Picture. If `meant` has none, neither has this name, and
            // the reason is logged already.
            Load(meant);
            picture = Pictures()[meant];
        } else {
            throw DataError("there is no such file below Art, nor does Art/names.json know it");
        }
    } catch (const std::exception& error) {
        Log::Error("picture \"" + name + "\": " + error.what());
    }
    Pictures()[name] = picture;
    return Sprite(picture.get());
}

Sprite Sprite::FromSvg(std::string_view name, std::string svg) {
    std::shared_ptr<Picture>& place = Pictures()[std::string(name)];
    if (place && place->Text() == svg) return Sprite(place.get());  // what was rasterised from it still holds
    Picture picture(std::string(name), std::move(svg));
    // Assigned in place, so the address stays and sprites handed out earlier, under whatever name,
    // show the new picture.
    if (place)
        *place = std::move(picture);
    else
        place = std::make_shared<Picture>(std::move(picture));
    return Sprite(place.get());
}

// The names of gradients hold for a whole SVG, so each part gets its own.
static void AppendRenamed(std::string& svg, std::string_view inside, const std::string& prefix) {
    // With the prefix p0_, id="g" becomes id="p0_g" and url(#g) becomes url(#p0_g). The space
    // before id keeps out attributes such as data-id.
    constexpr std::string_view marks[] = {" id=\"", "url(#"};
    while (!inside.empty()) {
        size_t next = inside.size();
        for (std::string_view mark : marks)
            if (const size_t at = inside.find(mark); at != inside.npos)
                next = std::min(next, at + mark.size());
        svg.append(inside.substr(0, next));
        if (next < inside.size()) svg.append(prefix);
        inside.remove_prefix(next);
    }
}

Sprite Sprite::Compose(std::string_view name, std::span<const SpritePart> parts) {
    float left = 1e9f, top = 1e9f, right = -1e9f, bottom = -1e9f;
    std::string body;
    int count = 0;
    for (const SpritePart& part : parts) {
        if (!part.sprite || part.opacity <= 0) continue;
        // The same place in SVG units, y down.
        const Matrix& p = part.place;
        // Turning y over on both sides changes the signs of b, c and ty: a place with tx = 1.5 and
        // ty = 0.5 moves by 300 and -100.
        const Matrix m{p.a, -p.b, -p.c, p.d, p.tx * kUnitsPerWorldUnit, -p.ty * kUnitsPerWorldUnit};
        const Rect& box = part.sprite.picture->box;
        // Bit 0 picks left or right, bit 1 top or bottom. All four are needed, as a turned part
        // may reach furthest with any of them.
        for (int corner = 0; corner < 4; ++corner) {
            const Vector2 at =
                m * Vector2{box.x + float(corner & 1) * box.width, box.y + float(corner >> 1) * box.height};
            left = std::min(left, at.x), right = std::max(right, at.x);
            top = std::min(top, at.y), bottom = std::max(bottom, at.y);
        }
        char group[200];
        std::snprintf(group, sizeof group, "<g transform=\"matrix(%.5f %.5f %.5f %.5f %.3f %.3f)\"",
                      double(m.a), double(m.b), double(m.c), double(m.d), double(m.tx), double(m.ty));
        body += group;
        if (part.opacity < 1) body += " opacity=\"" + std::to_string(part.opacity) + "\"";
        body += '>';
        AppendRenamed(body, part.sprite.picture->Inside(), "p" + std::to_string(count++) + "_");
        body += "</g>";
    }
    if (!count) throw DataError("no part has a picture");
    char head[200];
    // The viewBox begins at left and top instead of the parts being moved, so the point 0, 0 stays
    // the origin of the whole.
    std::snprintf(head, sizeof head,
                  "<svg xmlns=\"http://www.w3.org/2000/svg\" viewBox=\"%.2f %.2f %.2f %.2f\">", double(left),
                  double(top), double(right - left), double(bottom - top));
    return FromSvg(name, head + body + "</svg>");
}

Rect Sprite::Box() const {
    if (!picture) return {};
    const Rect& box = picture->box;
    // With y turned over, the bottom of the SVG box becomes the y of the result: {-100, -300, 200,
    // 300} gives {-0.5, 0, 1, 1.5}.
    return {box.x / kUnitsPerWorldUnit, -(box.y + box.height) / kUnitsPerWorldUnit,
            box.width / kUnitsPerWorldUnit, box.height / kUnitsPerWorldUnit};
}

const std::string& Sprite::Path() const {
    static const std::string none;
    return picture ? picture->path : none;
}

void ReadValue(const Data& data, Sprite& value, Reading& reading) {
    value = {};
    if (data.IsNone()) return;
    if (!data.IsText()) reading.Fail("expected the name of a picture, found " + data.ToText());
    // Asked before Load, which would only log a missing picture and return an empty sprite.
    if (!data.text.empty() && !Sprite::Exists(data.text))
        reading.Fail("there is no picture \"" + data.text + "\"");
    value = Sprite::Load(data.text);
}

}  // namespace runtime
