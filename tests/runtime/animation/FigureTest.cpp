/*
 * Checks figures from their text files to the screen: how parts take their place from parent, clip
 * and facing, how faults are logged, and how puppets and renderers show the result. Each fixture
 * test writes rig and figure lines to a temporary resource folder, loads them and compares poses,
 * a puppet's points or the colours of a sketch. In the files 200 units make one unit of the world,
 * y points down and angles turn clockwise. The last test reads the shipped figures instead.
 */
#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>

#include "runtime/animation/FigureRenderer.h"
#include "runtime/App.h"
#include "runtime/base/Log.h"
#include "runtime/render/Sketch.h"
#include "runtime/resources/Resources.h"

using namespace runtime;
using testing::HasSubstr;

namespace {

constexpr float kClose = 1e-4f;

// A folder in place of Resources/. Figures stay for the whole run, so each test has its own.
class FigureTest : public testing::Test {
protected:
    // The root goes back first, so that the tests that follow find the shipped files and nothing
    // looks into a folder that is being removed.
    ~FigureTest() override {
        Resources::SetRoot(shipped);
        std::filesystem::remove_all(folder);
    }

    const Figure& Load(const std::string& rig, const std::string& figure) {
        const std::string name =
            testing::UnitTest::GetInstance()->current_test_info()->name() + std::to_string(++made);
        Write("Art/rigs/" + name + ".rig", rig);
        Write("Art/" + name + "/figure.txt", "rig " + name + "\n" + figure);
        Resources::SetRoot(folder);
        return Figure::Load(name);
    }

    // A picture that `use` finds, around its joint.
    void Draw(const std::string& picture, const std::string& viewBox) const {
        Write("Art/" + picture + ".svg", "<svg viewBox=\"" + viewBox + "\"></svg>");
    }

    // Takes the two steps to a pose by hand: Move reads the clip at `time`, Arrange turns those
    // values and the facing into matrices and alphas. The pose keeps the order of the rig's part
    // lines, so pose[0] is the part named first.
    static Figure::Pose PoseOf(const Figure& figure, const std::string& clip, float time,
                               Figure::Facing facing = {}) {
        Figure::Motion motion;
        Figure::Pose pose;
        figure.Move(figure.FindClip(clip), time, motion);
        figure.Arrange(motion, facing, pose);
        return pose;
    }

private:
    void Write(const std::string& path, const std::string& text) const {
        const std::filesystem::path file = folder + "/" + path;
        std::filesystem::create_directories(file.parent_path());
        std::ofstream(file) << text;
    }

    const std::string shipped = Resources::Root();
    const std::string folder =
        (std::filesystem::temp_directory_path() / ("figures-" + std::to_string(getpid()))).string();
    // Counts on through the whole run, as each test gets a new fixture and one test may load
    // several figures.
    static inline int made = 0;
};

}  // namespace

// The hand is listed before its parent, so the order of part lines must not matter. The figure's
// joint line replaces the rig's 100 with 200; with the 100, ty would be 0.25 in Idle.
TEST_F(FigureTest, PartsHangOnTheirParentsAndMoveWithThem) {
    const Figure& figure = Load(
        "part hand arm 0 100 0\n"
        "part arm root 200 -200 0\n"
        "part lid root 0 0 0 off\n"
        "clip Wave 1\n"
        "arm r 0:0 0.5:90\n"
        "hand x 0:0 1:20\n"
        "lid a 0.5:0 1:1\n"
        "clip Idle 1\n",
        "scale 0.5\n"
        "joint hand 0 200\n");
    // The hand hangs one unit below the arm, which is one to the right and one up; all of it half as large.
    Figure::Pose pose = PoseOf(figure, "Idle", 0);
    EXPECT_NEAR(pose[0].matrix.tx, 0.5f, kClose);
    EXPECT_NEAR(pose[0].matrix.ty, 0, kClose);
    EXPECT_EQ(pose[2].alpha, 0) << "a part that is off";
    // A quarter turn, clockwise in files: the hand is left of the arm, and its way to the right leads down.
    pose = PoseOf(figure, "Wave", 1);
    EXPECT_NEAR(pose[0].matrix.tx, 0, kClose);
    // The 20 along x are 0.1 units, halved by the scale. The arm's last key is at 0.5, and it
    // still holds its 90 degrees at 1.
    EXPECT_NEAR(pose[0].matrix.ty, 0.5f - 0.05f, kClose);
    // The clip's alpha wins over `off`, which still counts in Idle, where no line names the lid.
    EXPECT_EQ(pose[2].alpha, 1);
}

TEST_F(FigureTest, ValuesEaseBetweenKeysAndStayBeforeAndBehindThem) {
    const Figure& figure = Load("part body root 0 0 0\nclip Idle 4\nbody a 1:0 3:1\n", "");
    // The curve is 3t² - 2t³. At 1.5 seconds t is 0.25, which gives 0.1875 - 0.03125 = 0.15625,
    // where a straight line would give 0.25.
    const std::pair<float, float> cases[] = {{0, 0}, {1, 0}, {1.5f, 0.15625f}, {2, 0.5f}, {3, 1}, {4, 1}};
    for (const auto& [time, alpha] : cases)
        EXPECT_NEAR(PoseOf(figure, "Idle", time)[0].alpha, alpha, kClose) << time;
}

// The figure's clip replaces the rig's as a whole, not line by line: x is 400, or 2 units, and the
// rig's y of 200 is gone, so ty is 0 and not 1.
TEST_F(FigureTest, AFiguresOwnClipTakesThePlaceOfTheRigs) {
    const Figure& figure =
        Load("part body root 0 0 0\nclip Run 1\nbody x 0:200\nbody y 0:200\n", "clip Run 2\nbody x 0:400\n");
    EXPECT_EQ(figure.Clips().size(), 1u);
    EXPECT_EQ(figure.FindClip("Run")->length, 2);
    EXPECT_EQ(PoseOf(figure, "Run", 0)[0].matrix.tx, 2);
    EXPECT_EQ(PoseOf(figure, "Run", 0)[0].matrix.ty, 0);
}

TEST_F(FigureTest, CoversWhatIsSeenOfItWhenItStands) {
    // Far larger than the result, so the box would show it if one of its three users counted: the
    // shadow is left out, the lid is off, and fx has alpha 0 in Idle.
    Draw("covers/all", "-400 -400 800 800");
    Draw("covers/body", "-50 -300 200 300");
    const Figure& figure = Load(
        "part shadow root 0 0 0\npart body root 0 0 0\npart head body 0 -300 0\npart lid body 0 0 0 off\n"
        "part fx body 0 0 0\nclip Idle 1\nfx a 0:0\nhead x 0:50\n",
        "scale 0.5\nuse shadow covers/all\nuse lid covers/all\nuse fx covers/all\nuse body covers/body\n"
        "use head covers/body\n");
    // At half size the body covers x from -0.125 to 0.375 and y from 0 to 0.75. The head sits 300
    // higher and, by its key in Idle, 50 to the right: 0 to 0.5 and 0.75 to 1.5.
    EXPECT_EQ(figure.Box(), (Rect{-0.125f, 0, 0.625f, 1.5f}));
    EXPECT_EQ(Sprite::Load(figure.path).Box(), figure.Box()) << "its picture for lists";
}

TEST_F(FigureTest, GetsAsFarAsItsLegsReach) {
    // The leg is 0.25 units long after the scale. Between 30 and -30 degrees its foot covers 2 *
    // 0.25 * sin 30 = 0.25, there and back 0.5. By the same sum 10 degrees would give 0.17, but so
    // small a swing counts as no step.
    const std::pair<std::string, float> cases[] = {{"30", 0.5f}, {"10", 0}};  // the second one glides
    for (const auto& [swing, stride] : cases)
        EXPECT_NEAR(Load("part leg_front root 0 -100 0\nclip Run 1\nleg_front r 0:" + swing + " 0.5:-" +
                             swing + " 1:" + swing + "\n",
                         "scale 0.5\n")
                        .Stride(),
                    stride, kClose);
}

TEST_F(FigureTest, FaultsAreToldWithFileAndLine) {
    const std::pair<const char*, const char*> cases[] = {
        {"joint hed 0 0 0", "figure.txt:2: there is no part \"hed\""},
        {"\nuse body fx/nothing", "figure.txt:3: there is no picture \"fx/nothing\""},
        {"scale big", "figure.txt:2: expected a number, found \"big\""},
        {"aim up", "figure.txt:2: \"up\" is none of none, flip, turn"},
        {"body x 0:1", "figure.txt:2: unknown word \"body\""},
        {"clip Idle 1\nbody z 0:1", "figure.txt:3: \"z\" is none of x, y, r, sx, sy, a"},
        {"clip Idle 1\nbody x 0.5:1 0.2:1", "figure.txt:3: keys must stand in the order of time"},
        {"clip Idle 1\nbody x 0:1 1.2:1", "figure.txt:3: a key lies outside of the clip"},
        {"clip Idle 1\nbody x 0:1\nbody x 0:2", "figure.txt:4: a second line for \"x\""},
    };
    std::string logged;
    // Keeps just the last line, so the expected message must be the last one that a load writes.
    Log::Listener listener([&](Log::Level, std::string_view line) { logged = line; });
    for (const auto& [text, message] : cases) {
        // A figure with a fault comes back without parts rather than half read.
        EXPECT_TRUE(Load("part body root 0 0 0\n", text).parts.empty());
        EXPECT_THAT(logged, HasSubstr(message));
    }
    Load("part a b 0 0 0\npart b a 0 0 0\n", "");
    EXPECT_THAT(logged, HasSubstr("parts hang on each other"));
}

// In world units the base is at 0.1, the crew at -0.2 and the top at 0.2, with the flash one unit
// along a gun that is drawn 10 degrees upward. `turn` mirrors and tilts, `flip` only mirrors,
// `none` does neither, and the base stays where it is in all cases.
TEST_F(FigureTest, TowersAimWithGunAndCrewButKeepTheBuilding) {
    const std::string rig =
        "part base root 20 0 0\npart crew_a root -40 0 0\npart top root 40 0 -10\npart flash top 200 0 0\n";
    struct Case {
        const char* aim;
        Vector2 target;
        Vector2 flash;  // where the muzzle is
        float crew;
    };
    const float c = std::cos(50 * kRadians), s = std::sin(50 * kRadians);
    const float c10 = std::cos(10 * kRadians), s10 = std::sin(10 * kRadians);
    const float c18 = std::cos(18 * kRadians), s18 = std::sin(18 * kRadians);
    // Seen from the top, the third target is about 89 degrees up and is held at 50; the fourth is
    // almost straight down and is held at 18.
    const Case cases[] = {
        {"turn", {5, 0}, {1.2f, 0}, -0.2f},
        {"turn", {-5, 0}, {-1.2f, 0}, 0.2f},
        {"turn", {0.3f, 5}, {0.2f + c, s}, -0.2f},         // no steeper than 50 degrees
        {"turn", {-0.3f, -5}, {-0.2f - c18, -s18}, 0.2f},  // and hardly down
        {"flip", {-5, 5}, {-0.2f - c10, s10}, 0.2f},       // the gun stays as it was drawn
        {"none", {-5, 5}, {0.2f + c10, s10}, -0.2f},
    };
    for (const Case& one : cases) {
        Puppet puppet(Load(rig, std::string("aim ") + one.aim));
        puppet.AimAt(one.target);
        App::Frame(0.2f);  // the gun takes a moment
        SCOPED_TRACE(one.aim + std::to_string(one.target.x));
        EXPECT_NEAR(puppet.PointOf("flash").x, one.flash.x, kClose);
        EXPECT_NEAR(puppet.PointOf("flash").y, one.flash.y, kClose);
        EXPECT_NEAR(puppet.PointOf("crew_a").x, one.crew, kClose);
        EXPECT_NEAR(puppet.PointOf("base").x, 0.1f, kClose);
    }
}

TEST_F(FigureTest, ASoftChangeStartsWhereThePartsWereAndTurnsTheShortWay) {
    Puppet puppet(
        Load("part arm root 0 0 0\npart hand arm 200 0 0\nclip Idle 1\nclip Swing 1\narm r 0:-350\n", ""));
    puppet.Play(puppet.OfFigure()->FindClip("Swing"));
    const float before = puppet.PointOf("hand").y;
    puppet.Play(puppet.OfFigure()->FindClip("Idle"), true);
    EXPECT_NEAR(puppet.PointOf("hand").y, before, kClose);
    // The change takes 0.1 seconds, so this is its middle. An angle of -350 looks like 10, of
    // which 5 are left. Blending the plain numbers would give -175 and swing the arm to the other
    // side.
    puppet.SetTime(0.05f);
    EXPECT_NEAR(puppet.PointOf("hand").y, std::sin(-5 * kRadians), kClose) << "half of ten degrees";
    puppet.SetTime(0.1f);
    EXPECT_NEAR(puppet.PointOf("hand").y, 0, kClose);
}

// The left figure is mirrored, the right one is green without its hand. The right shadow reaches
// from -1 to 3 and has the higher order, yet must not cover the left body: both shadows are drawn
// before both bodies.
TEST_F(FigureTest, IsDrawnMirroredAndTintedAboveAllShadows) {
    const Figure& figure = Load(
        "part shadow root 0 0 0\npart body root 0 0 0\npart hand body 300 0 0\nclip Idle 1\nhand a 0:0.5\n",
        "");
    Sketch sketch;
    const auto place = [&](float x, float scaleX, int order) -> FigureRenderer& {
        SceneObject& object = SceneObject::Create("Unit", sketch.root);
        object.SetLocalPosition({x, 0});
        object.SetLocalScale({scaleX, 1, 1});
        auto& shown = object.AddComponent<FigureRenderer>();
        shown.figure.SetFigure(&figure);
        shown.figure.SetPicture("shadow", Sketch::Plain("figure shadow", {-400, -100, 800, 200}, "#0000ff"));
        shown.figure.SetPicture("body", Sketch::Plain("figure body", {-100, -100, 200, 200}, "#ffffff"));
        shown.figure.SetPicture("hand", Sketch::Plain("figure hand", {-50, -50, 100, 100}, "#ff0000"));
        shown.sortingOrder = order;
        return shown;
    };
    place(-1, -1, 0);
    FigureRenderer& green = place(1, 1, 1);
    green.color = {0, 1, 0, 1};
    green.figure.ShowPart("hand", false);
    sketch.Look();
    // At -2.5 a half transparent red hand lies on blue. At 2.5 the shadow is still blue, so the
    // tint leaves it alone: green times blue would be black.
    const std::pair<float, std::string> cases[] = {
        {-2.5f, "128 0 127"}, {-1, "w"}, {0, "b"}, {1, "g"}, {2.5f, "b"}};
    for (const auto& [x, color] : cases) EXPECT_EQ(sketch.At(160 + int(x * 25), 90), color) << x;
}

TEST_F(FigureTest, BlinksNowAndThen) {
    Draw("blinks/lid", "0 0 1 1");
    const Figure& figure = Load("part lid root 0 0 0 off\n", "use lid blinks/lid\n");
    Sketch sketch;
    auto& shown = SceneObject::Create("Hero", sketch.root).AddComponent<FigureRenderer>();
    shown.figure.SetFigure(&figure);
    shown.figure.SetPicture("lid", Sketch::Plain("figure lid", {-100, -100, 200, 200}, "#ff0000"));
    int shut = 0;
    for (int i = 0; i < 38; ++i) {
        App::Frame(0.1f);
        // The clip is held at its start, so it is the passing of frames that shuts the lid.
        shown.figure.SetTime(0);
        sketch.Look();
        shut += sketch.At(160, 90) == "r";
    }
    EXPECT_GE(shut, 1);
    EXPECT_LE(shut, 3);
}

// What ships: every figure can do what the game asks of its kind.
TEST(Figures, HaveTheClipsThatTheGamePlays) {
    // The keys are beginnings of names. A figure that fits none of them is still loaded, but not
    // asked for clips.
    const std::pair<std::string, std::vector<const char*>> kinds[] = {
        {"hero_",
         {"Idle", "Run", "MeleeAttack", "RangeAttack", "Die", "ActiveSkill", "Passive0", "Passive1",
          "Passive2"}},
        {"enemy_", {"Idle", "Run", "MeleeAttack", "RangeAttack", "Die", "Appear"}},
        {"soldier_",
         {"Idle", "Run", "MeleeAttack", "RangeAttack", "Die", "Appear", "Disappear", "ActiveSkill"}},
        {"reinforcement_", {"Idle", "Run", "MeleeAttack", "RangeAttack", "Appear", "SitDown", "Disappear"}},
        {"pet_", {"Idle", "Run", "MeleeAttack", "Die", "ActiveSkill"}},
        {"tower", {"Idle", "RangeAttack", "Appear", "Die"}},
        {"station", {"Appear", "Attack", "Disappear"}},
        {"fisher", {"Idle", "Catch", "Miss"}},
    };
    size_t count = 0;
    for (const std::string& file : Resources::List("/figure.txt")) {
        // Cuts off "Art/" in front and the file's name behind, which leaves the name that Load
        // takes.
        const std::string name = file.substr(4, file.size() - 4 - std::string("/figure.txt").size());
        const Figure& figure = Figure::Load(name);
        ++count;
        for (const auto& [kind, clips] : kinds) {
            if (!name.starts_with(kind) || name.find('/') != name.npos) continue;
            for (const char* clip : clips) EXPECT_TRUE(figure.FindClip(clip)) << name << " " << clip;
        }
    }
    // Without this, an empty list would pass.
    EXPECT_GT(count, 0u);
}
