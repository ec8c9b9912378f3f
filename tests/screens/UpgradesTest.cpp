/*
 * Buys star upgrades as a player would: arrives in the village after some victories, chooses a
 * step in a tower's row, builds it, and reads the star counter and the stored level. Steps are
 * built in order, and the first three cost 1, 2 and 3 stars. The stored level is the index of the
 * last step built, or -1 for none.
 */
#include "screens/Upgrades.h"

#include "data/Towers.h"
#include "screens/Village.h"

using namespace varnholt;

namespace {

class StarUpgrades : public Village {
protected:
    using Popup = UpgradePopupController;

    static void Enter(int victories) {
        Arrive(victories);
        TapOn(Find("Hub/Own/Towers"));
    }
    static void Choose(int tower, int step) { Tap<Popup>(Path(tower, step)); }
    // More than one tap tries whether pressing on buys too much.
    static void Build(int tower, int step, int taps = 1) {
        Choose(tower, step);
        Tap<Popup>("Content/BuildIt", taps);
    }
    static int Level(int tower) {
        return ReadWriteDataGlobalUpgrade::Instance().GetCurrentUpgradeLevel(tower);
    }
    static std::string Stars() { return TextOf<Popup>("Content/Counters/Stars/Number"); }
    static bool IsGlowing(int tower, int step) { return In<Popup>(Path(tower, step) + "/Glow").IsActive(); }

private:
    static std::string Path(int tower, int step) {
        const std::string row = std::to_string(tower);
        return "Content/" + row + "/Step_" + row + "_" + std::to_string(step);
    }
};

}  // namespace

TEST_F(StarUpgrades, AreBuiltOneAfterTheOther) {
    Enter(2);  // six stars
    EXPECT_EQ(Stars(), "6/6");
    Choose(0, 1);
    EXPECT_FALSE(CanTap<Popup>("Content/BuildIt")) << "the first step comes first";
    // Three taps must build and charge once: 6 - 1 leaves 5, and the level is 0.
    Build(0, 0, 3);
    EXPECT_EQ(Level(0), 0);
    EXPECT_EQ(Stars(), "5/6");
    // The second step costs 2 and leaves 3, just enough for the third, which glows. The star spent
    // on tower 1 then puts that glow out.
    Build(0, 1);
    EXPECT_EQ(Stars(), "3/6");
    EXPECT_TRUE(IsGlowing(0, 2));
    Build(1, 0);
    EXPECT_EQ(Stars(), "2/6");
    EXPECT_FALSE(IsGlowing(0, 2));
    Choose(0, 2);
    EXPECT_TRUE(In<Popup>("Content/BuildIt").IsActive());
    EXPECT_FALSE(CanTap<Popup>("Content/BuildIt")) << "three stars are asked for";
    Build(1, 1, 3);
    EXPECT_EQ(Stars(), "0/6") << "just enough";
    EXPECT_EQ(Level(1), 1);
    Choose(2, 1);
    EXPECT_EQ(TextOf<Popup>("Content/About/Description"), "The next shot or guard comes 0.15 s sooner.");
    Start();
    EXPECT_EQ(Level(0), 1);
    EXPECT_EQ(Level(1), 1);
}

TEST_F(StarUpgrades, OfferWhatCanBePaidNext) {
    Enter(2);
    // Chooses nothing first, so it builds what the popup itself has picked.
    const auto buildWhatIsOffered = [] { Tap<Popup>("Content/BuildIt"); };
    buildWhatIsOffered();
    buildWhatIsOffered();
    EXPECT_EQ(Level(0), 1) << "first the steps of one tower";
    Build(1, 0);
    Build(2, 0);
    EXPECT_EQ(Stars(), "1/6");
    buildWhatIsOffered();
    EXPECT_EQ(Level(3), 0) << "the only one for a single star";
    EXPECT_TRUE(In<Popup>("Content/BuildIt").IsActive());
    EXPECT_FALSE(CanTap<Popup>("Content/BuildIt"));
}

TEST_F(StarUpgrades, AreNotTakenBackWhereNoneIsBuilt) {
    Enter(2);
    Choose(2, 1);
    const std::string chosen = TextOf<Popup>("Content/About/Description");
    const SceneObject& reset = In<Popup>("Content/Reset");
    const Vector3 place = reset.LocalPosition();
    // The wait is short, to catch the button while it is still out of its place.
    hand::Tap(Vector2(reset.Position()));
    Wait(0.1f);
    EXPECT_NE(reset.LocalPosition(), place) << "it shakes its head";
    EXPECT_EQ(TextOf<Popup>("Content/About/Description"), chosen);
}

TEST_F(StarUpgrades, ChangeTheTowersOfTheNextSceneUntilTheyAreTakenBack) {
    const auto price = [] { return TowerParameter::Instance().GetPrice(0, 0); };
    Enter(2);
    const int before = price();
    Build(0, 0);
    // Prices change with the next scene, so the village is entered again before comparing, here
    // and after the reset.
    Enter(2);
    EXPECT_LT(price(), before);
    Choose(0, 0);
    EXPECT_FALSE(In<Popup>("Content/BuildIt").IsActive());
    Tap<Popup>("Content/Reset", 2);
    EXPECT_EQ(Stars(), "6/6");
    EXPECT_EQ(Level(0), -1);
    Back();
    EXPECT_FALSE(In<Popup>("Content").IsActive());
    Enter(2);
    EXPECT_EQ(price(), before);
}
