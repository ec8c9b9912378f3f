/*
 * Checks components that switch, restore or re-parent other objects: helpers that follow a toggle,
 * resetters that save one kind of value and bring it back, and setters that move a transform to
 * another parent. The tests place objects from template texts, act on the component and read the
 * objects around it. The components' own methods are called by name through Do, as a list in a
 * template would call them, and directly where an exception is expected.
 */
#include "ORU/Core/Gameplay/HelperComponent/ParentSetters.h"
#include "ORU/Core/Gameplay/HelperComponent/Resetters.h"
#include "ORU/Core/HelperComponent/ToggleHelpers.h"
#include "ORU/Stage.h"
#include "runtime/render/Sketch.h"
#include "runtime/ui/Control.h"

using namespace varnholt;
using namespace varnholt::ORU::Core::Gameplay::HelperComponent;
using namespace varnholt::ORU::Core::HelperComponent;

namespace {

// Adds nothing to Stage, whose teardown expects an empty log: a test that provokes a logged error
// must read the log itself.
struct States : Stage {};

}  // namespace

TEST_F(States, ThingsGoAlongWithAToggle) {
    Sketch::Plain("test/on", {0, 0, 10, 10}, "#ffffff");
    Sketch::Plain("test/off", {0, 0, 10, 10}, "#000000");
    SceneObject& object = Place(R"({"components": {
            "Image": {}, "Toggle": {},
            "ORU::Core::HelperComponent::ToggleObjectAttacher": {"attachedObject": "lamp"},
            "ORU::Core::HelperComponent::ToggleObjectSwaper": {
                "onObject": {"mainObject": "day", "targetGraphic": ""}, "offObject": {"mainObject": "night"}},
            "ORU::Core::HelperComponent::ToggleSpriteSwaper": {"onSprite": "test/on", "offSprite": "test/off"}},
        "children": {"lamp": {"active": false}, "day": {}, "night": {}}})");
    const auto active = [&](const char* name) { return object.FindChild(name)->IsActive(); };
    // The template has the lamp inactive and nobody has touched the toggle, so the attacher itself
    // brought the lamp in line with it.
    EXPECT_TRUE(active("lamp")) << "from the beginning";
    // Off comes first because the toggle starts on; this way both rounds are real changes.
    for (const bool on : {false, true}) {
        object.GetComponent<Toggle>()->SetIsOn(on);
        EXPECT_EQ(active("lamp"), on) << "in the same moment";
        // Only the attached object has to follow at once. The swapers are read after a frame has
        // run.
        RungIn(1);
        EXPECT_EQ(active("day"), on);
        EXPECT_EQ(active("night"), !on);
        // Only onObject gives a graphic, here the Image of the same object, so the toggle has none
        // while it is off.
        EXPECT_EQ(object.GetComponent<Toggle>()->targetGraphic, on ? object.GetComponent<Image>() : nullptr);
        EXPECT_EQ(object.GetComponent<Image>()->sprite.Path(), on ? "test/on" : "test/off");
    }
}

TEST_F(States, EachResetterBringsBackItsKindOfValue) {
    // Holds all four values together, so that a resetter fails too if it brings back one that is
    // not its own.
    struct Look {
        Vector3 position, angles, scale;
        bool active;
        bool operator==(const Look&) const = default;
    };
    // The two states differ in each value, so a mixture shows where every part came from.
    const Look before{{1, 2, 3}, {0, 0, 30}, {2, 2, 2}, false}, after{{4, 5, 6}, {0, 0, 60}, {3, 3, 3}, true};
    const auto put = [](SceneObject& object, const Look& look) {
        object.SetLocalPosition(look.position);
        object.SetLocalAngles(look.angles);
        object.SetLocalScale(look.scale);
        object.SetActive(look.active);
    };
    // The list names only a and b; c comes in later through AddAllChildrenTransform.
    const std::string members = R"({"transforms": ["a", "b"]})",
                      children = R"("children": {"a": {}, "b": {}, "c": {}})";
    // Each expected Look is the later state with a single value from the earlier one, the value
    // its resetter is in charge of.
    for (const auto& [resetter, expected] :
         {std::pair<ObjectLocalResetter*, Look>(&Make<LocalPositionResetter>(members, children),
                                                {before.position, after.angles, after.scale, after.active}),
          {&Make<LocalRotationResetter>(members, children),
           {after.position, before.angles, after.scale, after.active}},
          {&Make<LocalScaleResetter>(members, children),
           {after.position, after.angles, before.scale, after.active}},
          {&Make<SelfActivationResetter>(members, children),
           {after.position, after.angles, after.scale, before.active}}}) {
        const std::vector<SceneObject*>& all = resetter->transform().Children();
        for (SceneObject* object : all) put(*object, before);
        // Must neither throw nor change that value: the next call saves what it finds, and a wrong
        // value would come back in the comparison below.
        Do(*resetter, "ResetToLastSavedState");  // nothing was saved yet
        Do(*resetter, "SaveCurrentState");
        // Has to follow the saving, so that c is listed without a saved value. Adding three
        // children to a list of two gives 3 and not 5.
        Do(*resetter, "AddAllChildrenTransform");
        EXPECT_EQ(resetter->transforms.size(), 3u) << "each only once";
        for (SceneObject* object : all) put(*object, after);
        Do(*resetter, "ResetToLastSavedState");
        const auto look = [](const SceneObject& o) {
            return Look{o.LocalPosition(), o.LocalAngles(), o.LocalScale(), o.IsActiveSelf()};
        };
        EXPECT_TRUE(look(*all[0]) == expected && look(*all[1]) == expected) << resetter->Type().name;
        EXPECT_TRUE(look(*all[2]) == after) << "it joined after the saving";

        for (SceneObject* object : all) put(*object, after);
        // Two states are saved but only one transform is left. The reset goes through the saved
        // states in order, restores a, then throws at the second, and a stays restored.
        resetter->transforms.resize(1);
        EXPECT_THROW(resetter->ResetToLastSavedState(), std::out_of_range);
        EXPECT_TRUE(look(*all[0]) == expected) << "those before the missing one are done";
    }
}

TEST_F(States, SwitchedComponentsAreRemembered) {
    // An entry names an object and one of its components. One collider starts enabled and the
    // other disabled, so a reset that merely switches everything on would fail.
    auto& resetter = Make<ComponentsActivationResetter>(
        R"({"components": ["arm: BoxCollider", "arm: CircleCollider"]})",
        R"("children": {"arm": {"components": {"BoxCollider": {}, "CircleCollider": {"enabled": false}}}})");
    const std::vector<Component*> colliders = resetter.transform().Child(0).Components();
    Do(resetter, "SaveCurrentState");
    colliders[0]->SetEnabled(false);
    colliders[1]->SetEnabled(true);
    Do(resetter, "ResetToLastSavedState");
    EXPECT_TRUE(colliders[0]->IsEnabled());
    EXPECT_FALSE(colliders[1]->IsEnabled());

    // Both colliders are listed already, and the count stays at 2 because nothing is entered
    // twice.
    Do(resetter, "GetAllComponentsFromChildrenOnly");
    EXPECT_EQ(resetter.components.size(), 2u);
    Do(resetter, "GetAllComponents");
    EXPECT_EQ(resetter.components.size(), 3u) << "the gong, too, but not itself";
    // The destroyed collider stays in the list as a dead entry. Saving throws because of it until
    // RemoveNoneElements takes it out, which leaves 2 of 3.
    colliders[0]->Destroy();
    EXPECT_THROW(resetter.SaveCurrentState(), MissingReference);
    // Reading the log also empties it, which the teardown of Stage relies on.
    EXPECT_NE(Logged().find("ComponentsActivationResetter.SaveCurrentState"), std::string::npos);
    Do(resetter, "RemoveNoneElements");
    EXPECT_EQ(resetter.components.size(), 2u);
}

TEST_F(States, ObjectsChangeTheirParents) {
    // The object stands at 5, so in the world pond is at 5 + 5 = 10 and boat at 5 + 1 = 6.
    const std::string family = R"("position": [5, 0], "children": {
        "pond": {"position": [5, 0]}, "boat": {"position": [1, 0]}})";
    struct Case {
        const char* call;
        const char* parent;
        Vector3 place;  // in the world
    };
    // SetParent and SetToRoot keep the place in the world, 6. The call in between keeps the local
    // position 1 instead, so under pond the boat lands at 10 + 1 = 11.
    for (const Case& c : {Case{"SetParent(0)", "pond", {6, 0}},
                          {"SetParentWithoutChangingTransform(0)", "pond", {11, 0}},
                          {"SetToRoot", "", {6, 0}}}) {
        auto& setter =
            Make<TransformParentSetter>(R"({"targetTransform": "boat", "parentsList": ["pond"]})", family);
        Do(setter, c.call);
        Transform& boat = *setter.targetTransform;
        EXPECT_EQ(boat.Parent() ? boat.Parent()->object().name : "", c.parent);
        EXPECT_EQ(boat.Position(), c.place) << c.call;
        EXPECT_THROW(setter.SetParent(1), std::out_of_range);
    }
    // Placed in another object, it is a root as soon as it exists; the other one waits for its call.
    const std::string setter = "{\"components\": {\"" + std::string(NameOf<TransformRootSetter>()) + "\": ";
    SceneObject& house = Place("{\"position\": [2, 0], \"children\": {\"bird\": " + setter +
                               "{}}}, \"cat\": " + setter + "{\"setAtCreation\": false}}}}}");
    EXPECT_EQ(house.ChildCount(), 1);
    // The bird had no offset in the house, so its place in the world was that of the house, and it
    // keeps it as a root.
    EXPECT_EQ(SceneObject::FindByName("bird")->Position(), Vector3(2, 0));
    // With the bird gone, the cat is the first child.
    Do(*house.Child(0).GetComponent<TransformRootSetter>(), "Set");
    EXPECT_EQ(house.ChildCount(), 0);
}
