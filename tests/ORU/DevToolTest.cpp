// What editor tools use of the framework.
#include <gmock/gmock.h>

#include "ORU/DevTool/ChangeDetectors.h"
#include "ORU/DevTool/Helpers.h"
#include "ORU/Stage.h"
#include "runtime/resources/Resources.h"
#include "runtime/ui/Graphic.h"

using namespace runtime;
using namespace varnholt::ORU::DevTool;

namespace {

// Runs one change three times against a detector and notes the running total of reports after each
// round.
struct DevTool : Stage {
    int reports = 0;
    // Counts what it tells while `change` is made twice, then once more after a reset.
    template <class Change>
    std::vector<int> Watch(EditorChangeDetector& detector, Change change) {
        reports = 0;
        // The same owner registers twice on purpose. If the check for duplicates failed, each
        // change would count double and the totals would start with 2.
        for (int i = 0; i < 2; ++i)
            detector.AddListenerWithDulicationCheck(detector, [this](EditorChangeDetector&) { ++reports; });
        // Changes count from here, so whatever happened while the object was made isn't reported.
        detector.Reset();
        std::vector<int> counts;
        for (const bool again : {false, false, true}) {
            if (again) detector.Reset();
            change(detector.object());
            // The detector gets a frame after each change to notice it and tell its listeners.
            App::Frame(0.1f);
            counts.push_back(reports);
        }
        return counts;
    }
};

}  // namespace

TEST_F(DevTool, AChangeIsToldOnceUntilTheDetectorIsReset) {
    // The first change is told (1), the second is kept silent (still 1), and after the reset the
    // third is told again (2).
    const std::vector<int> once = {1, 1, 2};
    EXPECT_EQ(Watch(Make<LocalTransformChangeDetector>(),
                    [](SceneObject& object) { object.SetLocalScale(object.LocalScale().x + 1); }),
              once);
    EXPECT_EQ(Watch(Make<NumberOfChildTransformChangeDetector>(),
                    [](SceneObject& object) { SceneObject::Create("child", &object); }),
              once);
    // The detector sits on the very object that is switched, so the first report is expected while
    // that object is inactive.
    EXPECT_EQ(Watch(Make<ObjectActiveChangeDetector>(),
                    [](SceneObject& object) { object.SetActive(!object.IsActiveSelf()); }),
              once);
    EXPECT_EQ(
        Watch(
            Make<ParametersTableChangeDetector>(
                "{}, \"ORU::Core::Architecture::ParametersTable::EditorParametersTable\": {}"),
            [](SceneObject& object) {
                // No value of the table is altered here; dispatching its event is what counts as
                // the change.
                object
                    .GetComponent<varnholt::ORU::Core::Architecture::ParametersTable::EditorParametersTable>()
                    ->DispatchChangeEvent();
            }),
        once);
}

TEST_F(DevTool, KnowsThePartsOfAPath) {
    // Both kinds of slash separate folders. A path that ends in one has an empty file name, and
    // the parent folder comes back with forward slashes only.
    EXPECT_EQ(FileNameUtil::GetFileName("a/b\\c.csv"), "c.csv");
    EXPECT_EQ(FileNameUtil::GetFileName("a/b/"), "");
    EXPECT_EQ(FileNameUtil::GetParentFolder("a\\b/c.csv"), "a/b");
    // The folder goes in with its full root, but the answers begin at /Resources. They are
    // expected in alphabetical order.
    const auto scenes = FileNameUtil::GetAssetsFilePathFromFolder(Resources::Root() + "/Scenes", "W*.json");
    EXPECT_THAT(scenes,
                testing::ElementsAre("/Resources/Scenes/Workshop.json", "/Resources/Scenes/WorldMap.json"));
}

TEST_F(DevTool, MakesCapitalsOfEveryAlphabet) {
    // Covers Vietnamese and Cyrillic letters as well as two that must stay: ß, whose usual capital
    // would be two letters, and 猫, which has no case.
    SceneObject& label = Place(R"({"components": {"Text": {"text": "tủ áo, große кот, 猫"},
        "ORU::DevTool::TextUiAllCapp": {}}})");
    label.GetComponent<TextUiAllCapp>()->ToAllCap();
    EXPECT_EQ(label.GetComponent<Text>()->text, "TỦ ÁO, GROßE КОТ, 猫");
}

TEST_F(DevTool, FindsTheComponentsOfTheSceneInItsOrder) {
    // Each copy has one active component and one on an inactive child, which tells the two modes
    // of the search apart.
    const std::string gongs =
        R"({"components": {"Gong": {}}, "children": {"Below": {"active": false, "components": {"Gong": {}}}}})";
    SceneObject &first = Place(gongs), &kept = Place(gongs), &last = Place(gongs);
    // Placed between the other two but kept across scenes, so it no longer belongs to the active
    // scene and neither answer may contain it.
    kept.KeepAcrossScenes();
    Gong *one = first.GetComponent<Gong>(), *below = first.Child(0).GetComponent<Gong>(),
         *two = last.GetComponent<Gong>(), *belowTwo = last.Child(0).GetComponent<Gong>();
    // With false, the components on inactive children are left out; with true, each follows its
    // parent's before the next object's.
    EXPECT_THAT(ObjectHelper::GetAllObjectsInCurrentActiveScene<Gong>(false), testing::ElementsAre(one, two));
    EXPECT_THAT(ObjectHelper::GetAllObjectsInCurrentActiveScene<Gong>(true),
                testing::ElementsAre(one, below, two, belowTwo));
    // The possible ancestor comes first; swapped, the answer is no.
    EXPECT_TRUE(ObjectHelper::IsChildOrSelf(first, first.Child(0)));
    EXPECT_FALSE(ObjectHelper::IsChildOrSelf(first.Child(0), first));
    // A kept object outlives a change of scene, so the test removes it itself.
    kept.Destroy();
}

TEST_F(DevTool, RefusesWhatNeedsAnEditor) {
    struct Palette : ScriptableSingletonEditor<Palette> {};
    EXPECT_THROW(Palette::Instance(), std::logic_error);
    EXPECT_THROW(TextAssetManipulator::CreateTextAsset("a.txt"), std::logic_error);
    // A path that can't be written is a runtime error, whereas the calls above are refused as
    // logic errors.
    EXPECT_THROW(TextAssetManipulator::SaveFile("text", "/no/such/folder/a.txt"), std::runtime_error);
    // Asking for temporary data doesn't throw; it answers that there is none.
    EXPECT_EQ(TemporaryDataAsset::GetTemporaryDataAsset<Palette>("colours"), nullptr);
}
