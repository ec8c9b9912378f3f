/*
 * Checks how scene objects convert between their own space and the world when parents are turned,
 * scaled or mirrored, and how children are ordered. The first test builds a chain of unit, barrel
 * and muzzle, aims the barrel, then takes it off and hangs it on again while the muzzle shows
 * whether anything moved.
 */
#include "runtime/scene/Transform.h"

#include "runtime/Probe.h"

using namespace runtime;

namespace {

using TransformTest = RuntimeTest;

void ExpectAt(Vector2 actual, Vector2 wanted) {
    EXPECT_NEAR(actual.x, wanted.x, 1e-4f);
    EXPECT_NEAR(actual.y, wanted.y, 1e-4f);
}

}  // namespace

// Units face left by a scale of -1; what hangs on them still has to aim and to be taken off in place.
TEST_F(TransformTest, AimingAndTakingOffWorkOnMirroredUnits) {
    for (const float facing : {1.f, -1.f}) {
        SCOPED_TRACE(facing);
        SceneObject& unit = SceneObject::Create("unit");
        unit.SetPosition({2, 1});
        unit.SetLocalAngles({0, 0, 30});
        unit.SetLocalScale({facing * 2, 2, 1});
        SceneObject& barrel = SceneObject::Create("barrel", &unit);
        barrel.SetLocalPosition({1, 0, 0.5f});
        SceneObject& muzzle = SceneObject::Create("muzzle", &barrel);
        muzzle.SetLocalPosition({1, 0.5f});

        const Vector2 at = barrel.Position();
        // Turned by 30 degrees and scaled by 2, the local (1, 0) becomes (1.732, 1); mirroring
        // turns both signs before the unit's (2, 1) is added.
        ExpectAt(at, {2 + facing * std::sqrt(3.f), 1 + facing});
        barrel.PointRightAlong({3, 4});
        // The direction (3, 4) has length 5, so one local unit at scale 2 reaches (1.2, 1.6),
        // mirrored or not.
        ExpectAt(Vector2(barrel.TransformPoint({1, 0})) - at, {1.2f, 1.6f});
        EXPECT_NEAR(barrel.Rotation(), 53.1301f, 1e-3f);
        ExpectAt(barrel.InverseTransformPoint(muzzle.Position()), {1, 0.5f});

        const Vector2 before = muzzle.Position();
        barrel.SetParent(nullptr);
        ExpectAt(muzzle.Position(), before);
        EXPECT_EQ(barrel.Position().z, 0.5f);
        barrel.SetParent(&unit);
        ExpectAt(muzzle.Position(), before);
        EXPECT_NEAR(barrel.LocalScale().y, 1, 1e-5f);
        // With false the local values stay instead of the place in the world, so the local (1, 0)
        // becomes the position.
        barrel.SetParent(nullptr, false);
        ExpectAt(barrel.Position(), {1, 0});
    }
}

TEST_F(TransformTest, SiblingsKeepTheirOrder) {
    SceneObject& parent = SceneObject::Create("p");
    SceneObject* children[3];
    for (SceneObject*& child : children) child = &SceneObject::Create("c", &parent);
    children[0]->SetAsLastSibling();
    children[2]->SetSiblingIndex(0);
    // From 0, 1, 2 the first call makes 1, 2, 0 and the second 2, 1, 0.
    EXPECT_EQ(parent.Children(), (std::vector<SceneObject*>{children[2], children[1], children[0]}));
    children[1]->SetParent(nullptr);
    EXPECT_EQ(children[0]->SiblingIndex(), 1);
    EXPECT_THROW(parent.SetParent(children[0]), std::logic_error);
}
