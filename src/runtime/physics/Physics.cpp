/*
 * Finds which active colliders touch and which lie at a point. One shared World holds them in a
 * list and in a tree of boxes, kept by Add and Remove. Step and AllAt first refresh the tree, take
 * candidates from it by box, then test the exact shapes as Body. Step gathers the new touches
 * before it tells any, and the life numbers show whether both colliders are still active when
 * their turn comes.
 */
#include "runtime/physics/Physics.h"

#include <box2d/b2_collision.h>
#include <box2d/b2_distance.h>
#include <box2d/b2_dynamic_tree.h>

#include <algorithm>

#include "runtime/render/Renderer.h"

namespace runtime {

namespace {

struct Touch {
    Collider* feeler;
    Collider* other;
    unsigned feelerLife, otherLife;
};

struct World {
    b2DynamicTree tree;
    std::vector<Collider*> active;
    // Scratch lists that keep their memory between calls. AllAt overwrites `near` too, so Step
    // must be done with it before any component is told.
    std::vector<Collider*> near;
    std::vector<unsigned> touching;
    std::vector<Touch> begun;

    // What lies near: the tree's answer to a box.
    void FindNear(const b2AABB& box) {
        near.clear();
        tree.Query(this, box);
    }
    bool QueryCallback(int leaf) {
        near.push_back(static_cast<Collider*>(tree.GetUserData(leaf)));
        return true;
    }
};
World& TheWorld() {
    // Never deleted, so it still exists while static objects are destroyed at exit.
    static auto* world = new World;
    return *world;
}

b2AABB BoxOf(const Rect& rect) {
    b2AABB box;
    box.lowerBound = {rect.x, rect.y};
    box.upperBound = {rect.x + rect.width, rect.y + rect.height};
    // What stands at no number, or has no extent, is put where nothing looks for it.
    if (!box.IsValid()) box.lowerBound = box.upperBound = {1e6f, 1e6f};
    return box;
}

// A convex part of a collider as the library sees it: a cloud of corners with a radius around it.
struct Body {
    // Room for two parts of four corners: where a feeler's part was and where it is now.
    b2Vec2 corners[8];
    int count = 0;
    float radius = 0;

    void Add(const Collider::Part& part) {
        for (int i = 0; i < part.count; ++i) corners[count++] = {part.corners[i].x, part.corners[i].y};
        radius = std::max(radius, part.radius);
    }
    // The library measures between the convex hulls of the corners, and the radii are added here:
    // circles of 0.5 and 0.3 touch up to a distance of 0.8 between their middles.
    bool Overlaps(const Body& other) const {
        b2DistanceInput input;
        input.proxyA.Set(corners, count, 0);
        input.proxyB.Set(other.corners, other.count, 0);
        input.transformA.SetIdentity();
        input.transformB.SetIdentity();
        input.useRadii = false;
        b2SimplexCache cache;
        cache.count = 0;
        b2DistanceOutput output;
        b2Distance(&output, &cache, &input);
        constexpr float kRounding = 1e-5f;  // also of a point that is exactly in the middle
        return output.distance <= radius + other.radius + kRounding;
    }
};

// Whoever covers more in one step did not move there but was put there.
constexpr float kLongestMove = 2;

}  // namespace

void Physics::Add(Collider& collider) {
    static unsigned lives = 0;
    World& world = TheWorld();
    // Starts at 1, as 0 means inactive. A collider that is switched on again gets a new number, so
    // a touch that lasted before is told anew.
    collider.life = ++lives;
    collider.hasBefore = false;
    collider.index = int(world.active.size());
    world.active.push_back(&collider);
    collider.bounds = collider.Bounds();
    collider.leaf = world.tree.CreateProxy(BoxOf(collider.bounds), &collider);
}

void Physics::Remove(Collider& collider) {
    World& world = TheWorld();
    world.tree.DestroyProxy(collider.leaf);
    // The last collider takes the free place, so its index must follow: of three, removing number
    // 0 moves number 2 there. If the last one itself goes, this changes nothing.
    world.active[size_t(collider.index)] = world.active.back();
    world.active[size_t(collider.index)]->index = collider.index;
    world.active.pop_back();
    // Touches still waiting to be told in Step no longer match this life and are skipped.
    collider.life = 0;
    collider.touching.clear();
}

void Physics::Refresh() {
    World& world = TheWorld();
    for (Collider* collider : world.active) {
        const Rect bounds = collider->Bounds();
        const b2Vec2 way{bounds.x - collider->bounds.x, bounds.y - collider->bounds.y};
        // The exact bounds are kept beside the tree, whose own boxes are wider; Feel sorts out
        // candidates by them.
        collider->bounds = bounds;
        world.tree.MoveProxy(collider->leaf, BoxOf(bounds), way);  // the tree leaves room that way
    }
}

bool Physics::Overlap(const Collider& feeler, const Matrix* from, const Collider& other) {
    const Matrix& place = feeler.transform().LocalToWorld();
    const Matrix& otherPlace = other.transform().LocalToWorld();
    for (int i = 0; i < feeler.PartCount(); ++i) {
        Body body;
        body.Add(feeler.PartAt(i, place));
        // Old and new corners together span the way between. Each part is swept alone, because a
        // bent band as a whole isn't convex.
        if (from) body.Add(feeler.PartAt(i, *from));
        for (int k = 0; k < other.PartCount(); ++k) {
            Body otherBody;
            otherBody.Add(other.PartAt(k, otherPlace));
            if (body.Overlaps(otherBody)) return true;
        }
    }
    return false;
}

// A fast shot must not jump over anybody, so it feels along its whole way since the last step.
void Physics::Feel(Collider& feeler) {
    World& world = TheWorld();
    const Matrix& place = feeler.transform().LocalToWorld();
    const Vector2 way{place.tx - feeler.before.tx, place.ty - feeler.before.ty};
    // A move of 1.5 is swept; from 2 on, or in the first step after becoming active, only the
    // present place counts.
    const Matrix* from = feeler.hasBefore && way.Length() < kLongestMove ? &feeler.before : nullptr;
    b2AABB box = BoxOf(feeler.BoundsAt(place));
    // The box must cover the whole way too, or the tree would not offer what was passed in
    // between.
    if (from) box.Combine(BoxOf(feeler.BoundsAt(*from)));

    world.touching.clear();
    world.FindNear(box);
    for (Collider* other : world.near) {
        if (other->object().tag != feeler.touches || &other->object() == &feeler.object()) continue;
        if (!b2TestOverlap(box, BoxOf(other->bounds)) || !Overlap(feeler, from, *other)) continue;
        world.touching.push_back(other->life);
        // Only a life missing from the last step's list is a new touch. Whoever left has dropped
        // out of that list, so coming back counts again.
        if (std::find(feeler.touching.begin(), feeler.touching.end(), other->life) == feeler.touching.end())
            world.begun.push_back({&feeler, other, feeler.life, other->life});
    }
    feeler.touching.swap(world.touching);
    feeler.before = place;
    feeler.hasBefore = true;
}

void Physics::Step() {
    World& world = TheWorld();
    const auto feels = [](const Collider* collider) { return !collider->touches.empty(); };
    // Taps don't depend on the refresh skipped here: AllAt does its own.
    if (std::none_of(world.active.begin(), world.active.end(), feels)) return;
    Refresh();
    world.begun.clear();
    for (Collider* collider : world.active)
        if (feels(collider)) Feel(*collider);
    // Removing colliders reorders the active list, and the tree answers in an order of its own.
    // Sorting by lives makes the order depend on when colliders became active: feeler 3 with 7
    // comes before feeler 4 with 1.
    std::sort(world.begun.begin(), world.begun.end(), [](const Touch& a, const Touch& b) {
        return a.feelerLife != b.feelerLife ? a.feelerLife < b.feelerLife : a.otherLife < b.otherLife;
    });
    // Only now does the game hear of them: it may take away what is still to be told.
    for (size_t i = 0; i < world.begun.size(); ++i) {
        const Touch touch = world.begun[i];
        const auto holds = [&] {
            return touch.feeler->life == touch.feelerLife && touch.other->life == touch.otherLife;
        };
        const auto tell = [&](Collider& to, Collider& other) {
            // Asked before each of the two calls, since the first may switch off either collider;
            // then the second object hears nothing.
            if (holds()) to.object().Tell("OnTriggerEnter", &Component::OnTriggerEnter, other);
        };
        tell(*touch.feeler, *touch.other);
        tell(*touch.other, *touch.feeler);
    }
}

// --- what is where ----------------------------------------------------------------------

// Of two objects the one that stands later in the tree, which is drawn later.
static bool StandsLater(const Transform& a, const Transform& b) {
    // Both ways are listed up to the root, then shared ancestors are dropped from the end. What
    // remains last are the siblings where the ways part: below child 2 stands later than below
    // child 1, however deep either lies.
    std::vector<const Transform*> wayToA, wayToB;
    for (const Transform* t = &a; t; t = t->Parent()) wayToA.push_back(t);
    for (const Transform* t = &b; t; t = t->Parent()) wayToB.push_back(t);
    while (!wayToA.empty() && !wayToB.empty() && wayToA.back() == wayToB.back()) {
        wayToA.pop_back();
        wayToB.pop_back();
    }
    if (wayToA.empty() || wayToB.empty())
        return wayToB.empty() && !wayToA.empty();  // a child lies over its parent
    return wayToA.back()->SiblingIndex() > wayToB.back()->SiblingIndex();
}

// The smaller z is nearer. At equal z the renderers decide, if both objects have one, otherwise
// the order in the tree.
static bool LiesOver(const Collider& a, const Collider& b) {
    const float depthA = a.transform().Position().z, depthB = b.transform().Position().z;
    if (depthA != depthB) return depthA < depthB;
    const auto* pictureA = a.object().GetComponentInChildren<Renderer>();
    const auto* pictureB = b.object().GetComponentInChildren<Renderer>();
    if (pictureA && pictureB) return pictureB->IsBehind(*pictureA);
    return StandsLater(a.object(), b.object());
}

std::vector<Collider*> Physics::AllAt(const Vector2& point, std::string_view layer) {
    World& world = TheWorld();
    Refresh();
    // A box without extent is still valid and finds every box around the point. These are only
    // candidates; Contains decides.
    world.FindNear(BoxOf({point.x, point.y, 0, 0}));
    std::vector<Collider*> found;
    for (Collider* collider : world.near) {
        if (collider->object().layer != layer || !collider->touches.empty() || !collider->Contains(point))
            continue;
        // Keeps the list sorted from the top down: with depths 0 and 2 found, a collider at 1 goes
        // in before the 2. One that lies over none goes to the end.
        const auto below =
            std::ranges::find_if(found, [&](Collider* other) { return LiesOver(*collider, *other); });
        found.insert(below, collider);
    }
    return found;
}

ColliderHit Physics::At(const Vector2& point, std::string_view layer) {
    const std::vector<Collider*> found = AllAt(point, layer);
    return {found.empty() ? nullptr : found.front(), point};
}

// The point becomes a body of one corner without radius, so the edge counts as inside. It uses the
// present transform, not the stored bounds, and needs no Refresh.
bool Collider::Contains(const Vector2& point) const {
    Body body;
    body.Add({{point}, 1, 0});
    const Matrix& place = transform().LocalToWorld();
    for (int i = 0; i < PartCount(); ++i) {
        Body part;
        part.Add(PartAt(i, place));
        if (part.Overlaps(body)) return true;
    }
    return false;
}

}  // namespace runtime
