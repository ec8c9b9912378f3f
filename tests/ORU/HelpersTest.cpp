/*
 * Exercises small services and value helpers directly, then components that need a scene. For the
 * latter, JSON text becomes a Template, SceneObject::Copy turns it into live objects, and the
 * outcome is read from components, transforms or painted pixels. Herb, Tree and Tally exist for
 * these checks: the first two give the dictionary builder keyed components, and Tally leaves a
 * trace of each content update. Their COMPONENT registrations let the JSON name them.
 */
#include "ORU/Core/Architecture/Helper/Helpers.h"

#include <gmock/gmock.h>

#include <set>

#include "ORU/Core/Architecture/SimpleRenderer.h"
#include "ORU/Core/Architecture/UI/ContentSetter.h"
#include "ORU/Core/Architecture/Vectors.h"
#include "ORU/Core/Gameplay/Helper/TransformHelper.h"
#include "runtime/Probe.h"
#include "runtime/render/Sketch.h"
#include "runtime/scene/Describe.h"
#include "runtime/ui/Graphic.h"

using namespace varnholt;
using namespace varnholt::ORU::Core::Architecture;
using namespace varnholt::ORU::Core::Architecture::Helper;
namespace TransformHelper = varnholt::ORU::Core::Gameplay::Helper::TransformHelper;

namespace {

struct Helpers : RuntimeTest {};

class Herb : public Component, public IDictionaryValue<std::string_view> {
public:
    std::string key;
    // The view points into key, so it is good only while the component lives and its key stays
    // unchanged.
    std::string_view DictionaryKey() const override { return key; }
};
class Tree : public Herb {};

// Counts in a text how often it was written.
class Tally : public UI::TextContentSetter {
protected:
    // Appending instead of assigning makes a repeated call visible: two calls leave "||", where a
    // fixed text would look the same after one or two.
    void SetContent() override { Text().text += "|"; }
};

COMPONENT(Herb) { FIELDS(key); }
// Naming Herb as the base is what lets the JSON give a Tree a key, although no field is listed
// here.
COMPONENT(Tree, Herb) {}
COMPONENT(Tally, UI::TextContentSetter) {}

}  // namespace

// Freed ids are handed out from a stack before the counter moves on. With 0 and 5 in use the
// counter starts at 6, and the gap from 1 to 4 is not filled. After freeing 6, then 7, the service
// gives 7, 6 and then 8.
TEST_F(Helpers, FreedIdsComeAgainTheLastOneFirst) {
    IdsService service;
    const int used[] = {0, 5};
    service.Initialize(used);
    EXPECT_EQ(service.GetNewId(), 6);
    EXPECT_EQ(service.GetNewId(), 7);
    service.FreeId(6);
    service.FreeId(7);
    EXPECT_EQ(service.GetNewId(), 7);
    EXPECT_EQ(service.GetNewId(), 6);
    EXPECT_EQ(service.GetNewId(), 8);
    service.Initialize({});
    EXPECT_EQ(service.GetNewId(), 9) << "an id is never given out twice, whatever happened between";
}

// The signed value is compared with the threshold, so -2000 keeps its plain form. From the
// threshold on, the quotient is rounded and padded to two digits: 1.5 million becomes 02M. The
// choice comes before the rounding: 999'999 stays plain in the mega format, though 0.999999 would
// round to 1.
TEST_F(Helpers, LongNumbersGetShort) {
    for (const auto& [value, mega, kilo] : {std::tuple(1'500'000.f, "02M", "1500K"),
                                            {12'345'678.f, "12M", "12346K"},
                                            {999'999.f, "999999", "1000K"},
                                            {1'000.f, "1000", "01K"},
                                            {999.f, "999", "999"},
                                            {-2'000.f, "-2000", "-2000"}}) {
        EXPECT_EQ(NumberReducer::ToMegaFormat(value), mega);
        EXPECT_EQ(NumberReducer::ToKiloFormat(value), kilo);
    }
}

TEST_F(Helpers, ABagGivesEachIndexOncePerRound) {
    PermutationList bag(3);
    std::set<std::vector<int>> orders;
    for (int round = 0; round < 200; ++round) {
        // A braced list evaluates its elements from left to right, so the vector holds the indices
        // in the order drawn; function arguments would not promise that.
        const std::vector<int> drawn{bag.GetNextIndex(), bag.GetNextIndex(), bag.GetNextIndex()};
        EXPECT_THAT(drawn, testing::UnorderedElementsAre(0, 1, 2));
        orders.insert(drawn);
    }
    // Three indices have 3 * 2 * 1 = 6 orders. If they are equally likely, 200 rounds miss one
    // with a chance far too small to matter.
    EXPECT_EQ(orders.size(), 6u);
    EXPECT_THROW(PermutationList(0).GetNextIndex(), std::out_of_range);
}

// One factor serves both sides, so the proportions stay: for 400 x 200 in 100 x 100 it is
// min(0.25, 0.5) = 0.25, giving 100 x 50. A size that fits already is not enlarged.
TEST_F(Helpers, ASizeShrinksUntilItFits) {
    EXPECT_EQ(SMath::ClampSize({400, 200}, {100, 100}), (Vector2{100, 50}));
    EXPECT_EQ(SMath::ClampSize({100, 400}, {100, 100}), (Vector2{25, 100}));
    EXPECT_EQ(SMath::ClampSize({400, 400}, {200, 100}), (Vector2{100, 100}));
    EXPECT_EQ(SMath::ClampSize({30, 100}, {100, 100}), (Vector2{30, 100}));
}

TEST_F(Helpers, ADictionaryOfComponentsByTheirKeys) {
    SceneObject& garden = SceneObject::Copy(Template::FromText("garden", R"({"children": {
        "a": {"components": {"Tree": {"key": "oak"}, "Herb": {"key": "mint"}}},
        "b": {"components": {"Tree": {"key": "elm"}}, "children": {"c": {"components": {"Tree": {"key": "ash"}}}}},
        "d": {"components": {"Tree": {"key": "oak"}}, "active": false}}})"));
    // The search goes down through nested children and takes Trees on active objects: oak, elm
    // and, one level deeper, ash. The second oak on the inactive d is left out, so it does not
    // clash yet.
    const auto trees = DictionaryBuilder::GetDictionary<std::string_view, Tree>(garden);
    EXPECT_EQ(trees.size(), 3u);
    EXPECT_EQ(DictionaryExtension::TryGetValue(trees, std::string_view("ash"))->object().name, "c");
    EXPECT_FALSE(DictionaryExtension::TryGetValue(trees, std::string_view("mint"))) << "of another class";

    garden.FindChild("d")->SetActive(true);
    // The message is compared as well, hence the explicit try; ADD_FAILURE is reached only if the
    // call returns in spite of the two oaks.
    try {
        DictionaryBuilder::GetDictionary<std::string_view, Tree>(garden);
        ADD_FAILURE();
    } catch (const std::runtime_error& error) {
        EXPECT_STREQ(error.what(), "Key oak is duplicated");
    }
}

TEST_F(Helpers, VectorsOnTheirWay) {
    // The first vector is added, the second replaces the axes whose flag is true: x becomes 5, y
    // is 2 + 1 = 3 and z stays 3.
    const Vector3Modifier modifier{{0, 1, 0}, {5, 6, 7}, true, false, false};
    EXPECT_EQ(modifier.GetModified({1, 2, 3}), (Vector3{5, 3, 3}));
    EXPECT_EQ(Vector3Modifier::Unchange().GetModified({1, 2, 3}), (Vector3{1, 2, 3}));

    Vector3BoostContainer boosts;
    const auto wind = std::make_shared<Vector3BoostComponent>(Vector3{1, 2, 3});
    boosts.AddBoostComponent(wind);
    // A component added twice counts twice: 2 * (1, 2, 3) + (0, 0, 4) = (2, 4, 10). Removing it
    // once takes away one of the two entries.
    boosts.AddBoostComponent(wind);
    boosts.AddBoostComponent(std::make_shared<Vector3BoostComponent>(Vector3{0, 0, 4}));
    EXPECT_EQ(boosts.BoostedValue(), (Vector3{2, 4, 10}));
    boosts.RemoveBoostComponent(wind);
    EXPECT_EQ(boosts.BoostedValue(), (Vector3{1, 2, 7}));
    boosts.ClearBoostComponents();
    EXPECT_EQ(boosts.BoostedValue(), Vector3());
}

TEST_F(Helpers, SingleValuesOfATransform) {
    SceneObject& parent = SceneObject::Create("parent");
    parent.SetLocalPosition({10, 0, 1});
    SceneObject& a = SceneObject::Create("a", &parent);
    SceneObject& b = SceneObject::Create("b", &parent);
    a.SetLocalPosition({1, 2, 3});
    TransformHelper::SetLocalPositionX(a, 7);
    EXPECT_EQ(a.LocalPosition(), (Vector3{7, 2, 3}));
    TransformHelper::SetLocalPositionY(a, 8);
    EXPECT_EQ(a.LocalPosition(), (Vector3{7, 8, 3}));
    // Takes world coordinates: the parent stands at x 10, so world 5 becomes local -5. The z of 3
    // is kept.
    TransformHelper::SetPositionXY(a, 5, 6);
    EXPECT_EQ(a.LocalPosition(), (Vector3{-5, 6, 3}));
    TransformHelper::SetLocalScaleX(a, 4);
    TransformHelper::SetLocalScaleY(a, 5);
    EXPECT_EQ(a.LocalScale(), (Vector3{4, 5, 1}));

    EXPECT_EQ(TransformHelper::TransformPositionXComparer(a, b), -1);
    EXPECT_EQ(TransformHelper::TransformPositionYComparer(a, b), 1);
    EXPECT_EQ(TransformHelper::TransformSilblingIndexComparer(a, b), -1);
    // NaN is neither less nor greater than a number, so the comparer ends at 0.
    TransformHelper::SetLocalPositionX(b, NAN);
    EXPECT_EQ(TransformHelper::TransformPositionXComparer(a, b), 0);
}

TEST_F(Helpers, ContentIsSetWhenItsFlagsSay) {
    const struct {
        const char* flags;
        // Without flags the content is set once, at creation. With setContentWhenEnabled the first
        // enabling adds a stroke at once and the later switch another. Setting it each frame
        // counts frames, so the switch, which runs none, adds nothing.
        const char *atOnce, *afterTwoFrames, *afterSwitch;
    } cases[] = {
        {R"({})", "|", "|", "|"},
        {R"({"setContentAtCreation": false})", "", "", ""},
        {R"({"setContentWhenEnabled": true})", "||", "||", "|||"},
        {R"({"setContentAtCreation": false, "setContentEachFrame": true})", "", "||", "||"},
    };
    for (const auto& [flags, atOnce, afterTwoFrames, afterSwitch] : cases) {
        SceneObject& label = SceneObject::Copy(Template::FromText(
            "label", R"({"components": {"Text": {}, "Tally": )" + std::string(flags) + "}}"));
        const std::string& text = label.GetComponent<runtime::Text>()->text;
        EXPECT_EQ(text, atOnce) << flags;
        InFrames(2);
        EXPECT_EQ(text, afterTwoFrames) << flags;
        label.SetActive(false);
        label.SetActive(true);
        EXPECT_EQ(text, afterSwitch) << flags;
    }
}

TEST_F(Helpers, ARefresherReachesItsDirectChildren) {
    SceneObject& list = SceneObject::Copy(Template::FromText("list", R"({
        "components": {"ORU::Core::Architecture::UI::UIChildrenRefresher": {}}, "children": {
        "plain": {"children": {"below": {"components": {"Text": {}, "Tally": {}}}}},
        "label": {"components": {"Text": {}, "Tally": {}}},
        "group": {"components": {"ORU::Core::Architecture::UI::UIRefresherEvent": {"onRefresh": ["inner: Refresh"]}},
                  "children": {"inner": {"components": {"Text": {}, "Tally": {}}}}}}})"));
    list.GetComponent<UI::IUIRefresher>()->Refresh();
    const auto shown = [&](const char* path) {
        return list.FindChild(path)->GetComponent<runtime::Text>()->text;
    };
    // This stroke is from creation: plain carries no refresher, and the call does not look below
    // it. The inner label gets its second stroke because the event on group passes the refresh on.
    EXPECT_EQ(shown("plain/below"), "|");
    EXPECT_EQ(shown("label"), "||");
    EXPECT_EQ(shown("group/inner"), "||");
}

TEST_F(Helpers, ASimpleRendererHidesItsObject) {
    SceneObject& parent = SceneObject::Create("parent");
    SimpleRenderer& shown = SceneObject::Create("shown", &parent).AddComponent<SimpleRenderer>();
    parent.SetActive(false);
    // SelfVisible tells the object's own state, while Visible also depends on its parents.
    EXPECT_TRUE(shown.SelfVisible() && !shown.Visible());
    parent.SetActive(true);
    shown.SelfVisible(false);
    EXPECT_FALSE(shown.SelfVisible() || shown.Visible());
    shown.SelfVisible(true);
    EXPECT_TRUE(shown.Visible());
}

TEST_F(Helpers, ASkewRectangleIsPaintedBetweenItsCorners) {
    Sketch sketch;
    SceneObject::Copy(Template::FromText("roof", R"({"components": {"ORU::Core::Architecture::SkewRectangle":
        {"color": "#ff0000", "v1": [3, 1], "v2": [1, -1]}}})"),
                      sketch.root);
    sketch.Look();
    // 25 pixels to a unit. The right side runs from x 3 at the top to x 1 at the bottom.
    EXPECT_EQ(sketch.Row(70, 120, 250, 20), "krrrrrk");
    // Samples lie at x 120, 140 and so on to 240. Near the top the right edge falls between 220
    // and 240, here near the bottom between 180 and 200.
    EXPECT_EQ(sketch.Row(110, 120, 250, 20), "krrrkkk");
}
