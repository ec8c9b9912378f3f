/*
 * The tower menus are played here as a player would: taps fall on spots in the world or on buttons
 * of the canvas, frames pass while rings grow, shrink and move the view, and then the scene, the
 * money and the list of towers are read back. A button mostly takes two taps, the first arming it
 * and showing what would come, the second carrying it out. Where the way to a menu does not
 * matter, towers are built and chosen directly, without price or finger. Battle, mode, language
 * and map selection are shared by the whole program, so the order in which they are set before a
 * battle begins matters.
 */
#include "app/CommonData.h"
#include "app/Languages.h"
#include "battle/Fixture.h"
#include "data/MapRules.h"
#include "data/Texts.h"
#include "data/Towers.h"
#include "enemies/SpawnEnemy.h"
#include "runtime/physics/Collider.h"
#include "runtime/render/Camera.h"
#include "runtime/render/Screen.h"
#include "runtime/render/SpriteRenderer.h"
#include "screens/ScreenRules.h"
#include "towers/SpawnTower.h"
#include "towers/TowerModel.h"
#include "towers/TowerUltimate.h"
#include "towers/ui/BuildRegion.h"
#include "towers/ui/BuyTowerPopup.h"
#include "towers/ui/RangeCircle.h"
#include "towers/ui/TowerInformation.h"
#include "towers/ui/UpgradeTowerPopup.h"

using namespace varnholt;

namespace {

// On the first map only bows and guards are allowed, and only bows may grow, by one level.
class TowerMenus : public BattleTest {
protected:
    TowerMenus() {
        Begin(0);
        Battle().Money = 200;
    }
    static const BuildRegionController& Spot(int number) {
        return BuildRegionManager::Instance().Region(number);
    }
    static void TapSpot(int number) {
        // The tap falls slightly above the spot's own position, and the wait gives the menu time
        // to open. With the ring already open there, the same tap lands in its middle instead.
        hand::Tap(Vector2(Spot(number).transform().Position()) + Vector2{0, 0.1f});
        Pass(0.3f);
    }
    static void TapButton(const std::string& name, int times = 1) {
        for (int i = 0; i < times; ++i) TapOn("Canvas/Towers/" + name);
    }
    static bool IsSeen(const std::string& name) { return Find("Canvas/Towers/" + name).IsActive(); }
    static SceneObject& Strip() { return Find("Canvas/Hud/Building"); }
    // The path must lead to a Button, as the result is used without a check.
    static bool CanBeUsed(const std::string& name) {
        return Find("Canvas/Towers/" + name).GetComponent<Button>()->CanBeUsed();
    }
    static int Price(int tower, int level = 0) { return TowerParameter::Instance().GetPrice(tower, level); }
    // One tap opens the menu, one arms the button and one confirms. The battle must have the
    // money, and the spot must be free.
    static void Build(int tower, int spot) {
        TapSpot(spot);
        TapButton("Buy/Content/" + std::to_string(tower), 2);
        Pass(0.3f);
    }
};

}  // namespace

TEST_F(TowerMenus, BuildATowerWithTheSecondTap) {
    TapSpot(0);
    TapButton("Buy/Content/0");
    // The first tap costs nothing. It shows the next tower, its range and the place it would take.
    EXPECT_EQ(Battle().Money, 200);
    EXPECT_TRUE(IsSeen("Next"));
    EXPECT_TRUE(TowerRangeController::Current().object().IsActive());
    EXPECT_TRUE(Spot(0).buildableImage->IsActive());

    TapButton("Buy/Content/0", 3);  // as fast as a finger can, while the menu shrinks
    Pass(0.3f);
    // Four taps on the button in all: the second builds, and the two after it must not build or
    // charge again.
    ASSERT_EQ(Battle().ListActiveTower.size(), 1u);
    EXPECT_EQ(Battle().ListActiveTower[0]->transform().Position(), Spot(0).transform().Position());
    EXPECT_EQ(Battle().Money, 200 - Price(0));
    EXPECT_FALSE(Spot(0).buildableImage->IsActive());
    EXPECT_FALSE(IsSeen("Buy") || IsSeen("Next") || TowerRangeController::Current().object().IsActive());
}

// A slow frame may bring the next tap before the tower stands.
TEST_F(TowerMenus, BuildWhereItWasConfirmed) {
    TapSpot(0);
    TapButton("Buy/Content/0");
    // The tap and the tiny frame are made by hand to keep the time short: the other spot is tapped
    // before the confirmed tower stands, and the tower must still go to spot 0.
    hand::Tap(Vector2(Find("Canvas/Towers/Buy/Content/0").Position()));
    App::Frame(0.001f);
    hand::Tap(Vector2(Spot(2).transform().Position()));
    App::Frame(0.05f);
    ASSERT_EQ(Battle().ListActiveTower.size(), 1u);
    EXPECT_EQ(Battle().ListActiveTower[0]->regionID, 0);
}

TEST_F(TowerMenus, OfferWhatIsAllowedAndAffordable) {
    const int cheaper = std::min(Price(0), Price(1)), dearer = std::max(Price(0), Price(1));
    // One coin less than the cheaper price must leave both buttons dead, and exactly the dearer
    // price must open both.
    for (const auto& [money, areForSale] : {std::pair(cheaper - 1, false), {dearer, true}}) {
        Battle().Money = 0;
        Battle().IncreaseMoney(money);
        TapSpot(0);
        EXPECT_EQ(CanBeUsed("Buy/Content/0"), areForSale);
        EXPECT_EQ(CanBeUsed("Buy/Content/1"), areForSale);
        // The mortar's place in the ring stays, but a lock stands where its price would be.
        EXPECT_FALSE(CanBeUsed("Buy/Content/2"));
        EXPECT_TRUE(IsSeen("Buy/Content/2/Lock"));
        EXPECT_FALSE(IsSeen("Buy/Content/2/Price"));
        // Money that comes in while the menu is open must wake the buttons without opening it
        // anew.
        Battle().IncreaseMoney(100);
        Pass(0.25f);
        EXPECT_TRUE(CanBeUsed("Buy/Content/0"));
        // The menu is led elsewhere, so that the next round opens it afresh at spot 0 instead of
        // tapping the middle of an open ring.
        TapSpot(1);
        TapSpot(2);
    }
}

TEST_F(TowerMenus, ArmOneButtonAndForgetItWithATapElsewhere) {
    TapSpot(0);
    TapButton("Buy/Content/0");
    TapButton("Buy/Content/1");
    // Arming one button disarms the other, so a single tap can never confirm a choice made
    // earlier.
    EXPECT_FALSE(IsSeen("Buy/Content/0/Sure"));
    EXPECT_TRUE(IsSeen("Buy/Content/1/Sure"));
    TapButton("Buy/Content/2");  // it is locked
    EXPECT_FALSE(IsSeen("Buy/Content/1/Sure"));
    TapButton("Buy/Content/1");
    TapSpot(0);  // in the middle of the ring
    // A tap in the middle only takes back the choice. The ring itself stays.
    EXPECT_TRUE(IsSeen("Buy"));
    EXPECT_FALSE(IsSeen("Buy/Content/1/Sure") || IsSeen("Next"));

    TapSpot(1);  // its menu takes the place of the other one
    // The addresses are compared: the menu must hang on this very spot, not just stand near it.
    EXPECT_EQ(Find("Canvas/Towers/Buy").GetComponent<BuyTowerPopupController>()->target,
              &Spot(1).transform());
    const Vector2 spot = Spot(0).transform().Position();
    // The finger goes down 0.8 above the spot and is lifted on it, which makes it a drag and no
    // tap.
    hand::Press(spot + Vector2{0, 0.8f});
    App::Frame(0.02f);
    hand::Move(spot);
    App::Frame(0.02f);
    hand::Release();
    Pass(0.3f);
    EXPECT_FALSE(IsSeen("Buy")) << "a drag that ends on a spot chooses nothing";

    TapSpot(1);
    hand::Press(spot);
    // The second finger comes down far away and leaves first, so the last release happens on the
    // spot just as that of a tap would.
    hand::Press(1000, 600, 1);
    App::Frame(0.02f);
    hand::Release(1);
    Pass(0.1f);
    hand::Release();
    Pass(0.3f);
    EXPECT_FALSE(IsSeen("Buy")) << "nor does a pinch";
}

// The box of a ring is no ring. Fingers slip a little, and a phone's screen has many pixels.
TEST_F(TowerMenus, GiveWayToTheNextSpotThatIsTapped) {
    // Asks which spot counts as chosen, since an open ring alone does not say whose it is.
    const auto chosen = [] { return BuildRegionManager::Instance().currentTowerRegionIDSelected; };
    for (const int next : {3, 5}) {  // between two buttons, and in a corner
        TapSpot(0);
        TapSpot(1);
        TapSpot(next);
        EXPECT_TRUE(IsSeen("Buy"));
        EXPECT_EQ(chosen(), next);
    }
    // With more pixels on the screen the same small slip of 0.15 units covers more of them, and
    // must still count as a tap.
    Screen::Open(Screen::Kind::Unseen, 1920, 1080);
    const Vector2 place(Spot(1).transform().Position());
    hand::Press(place);
    App::Frame(0.02f);
    hand::Move(place + Vector2{0.15f, 0});
    hand::Release();
    Pass(0.5f, 0.1f);
    EXPECT_TRUE(IsSeen("Buy"));
    EXPECT_EQ(chosen(), 1);
    Screen::Close();
}

TEST_F(TowerMenus, LetATowerGrowAsFarAsItMay) {
    Build(0, 0);
    Build(1, 1);
    // One coin short, so that the single coin added below is what makes the step affordable.
    Battle().Money = Price(0, 1) - 1;
    TapSpot(0);
    EXPECT_TRUE(Strip().IsActive());
    EXPECT_TRUE(TowerRangeController::Current().object().IsActive());
    EXPECT_FALSE(CanBeUsed("Upgrade/Content/Step"));
    // Exactly the price is enough, and the purse must end at 0. The button has to notice the coin
    // while the menu is open.
    Battle().IncreaseMoney(1);
    EXPECT_EQ(Find("Canvas/Towers/Upgrade/Content/Step/Price/Number").GetComponent<Text>()->text,
              std::to_string(Price(0, 1)));
    // The second tap buys, and the third finds a shrinking menu and must do nothing more.
    TapButton("Upgrade/Content/Step", 3);
    Pass(0.3f);
    EXPECT_EQ(Battle().Money, 0);
    EXPECT_FALSE(Strip().IsActive());
    // The grown tower is looked for at the end of the list, behind the guards that were built
    // after it.
    EXPECT_EQ(Battle().ListActiveTower.back()->level, 1);
    // The bows have reached their last allowed level and the guards may not grow at all, so both
    // show the lock.
    for (const int spot : {0, 1}) {
        TapSpot(spot);
        EXPECT_TRUE(IsSeen("Upgrade/Content/Step/Lock"));
        EXPECT_FALSE(CanBeUsed("Upgrade/Content/Step"));
        EXPECT_EQ(IsSeen("Upgrade/Content/Rally"), spot == 1) << "only guards can be sent";
    }
}

TEST_F(TowerMenus, SellATowerOnce) {
    Build(0, 0);
    TapSpot(0);
    const int value = TowerParameter::Instance().GetTowerParameter(0, 0).value;
    EXPECT_EQ(Find("Canvas/Towers/Upgrade/Content/Sell/Price/Number").GetComponent<Text>()->text,
              "+" + std::to_string(value));
    // Arming the step shows the next tower, and arming the sale right after must take that away
    // again.
    TapButton("Upgrade/Content/Step");
    EXPECT_TRUE(IsSeen("Next"));
    TapButton("Upgrade/Content/Sell");
    EXPECT_FALSE(IsSeen("Next")) << "nothing would be built";
    // This disarms the sale. Of the four taps that follow, the first arms, the second sells, and
    // the other two must not pay out again.
    TapSpot(0);  // in the middle of the ring
    TapButton("Upgrade/Content/Sell", 4);
    Pass(0.3f);
    // The money is counted from the 200 at the start: the price went out once and the value came
    // back once.
    EXPECT_EQ(Battle().Money, 200 - Price(0) + value);
    EXPECT_TRUE(Battle().ListActiveTower.empty());
    // The spot must be free for building once its tower is sold.
    Build(0, 0);
    EXPECT_EQ(Battle().ListActiveTower.size(), 1u);
}

TEST_F(TowerMenus, BearATapInTheMiddleWhileTheyShrink) {
    Build(0, 0);
    TapSpot(0);
    const Vector2 spot = Spot(0).transform().Position();
    // The first tap, 2 units to the side, closes the ring. The second comes a frame later in its
    // middle, while the ring is still shrinking.
    for (const float beside : {2.f, 0.f}) {
        hand::Tap(spot + Vector2{beside, 0});
        App::Frame(0.02f);
    }
    // The menu is asked for its own state, because a shrinking ring can still be seen.
    EXPECT_TRUE(Find("Canvas/Towers/Upgrade").GetComponent<UpgradeTowerPopupController>()->isOpen)
        << "the tower there was chosen again";
}

TEST_F(TowerMenus, KeepTheirButtonsApart) {
    constexpr float kButton = 46 / 100.f;  // half of it, in world units
    for (int id = 0; id < 5; ++id)
        for (int level = 0; level < 5; ++level) {
            // The tower is put up directly, so neither money nor the map's rules keep a level from
            // being looked at.
            TowerModel& tower = SpawnTower::Instance().Build(id, level, 0);
            tower.ChooseTower();
            Pass(0.3f);
            std::vector<Vector2> buttons, prices;
            for (const Button* button :
                 Find("Canvas/Towers/Upgrade/Content").GetComponentsInChildren<Button>()) {
                buttons.push_back(button->transform().Position());
                const SceneObject* price = button->object().FindChild("Price");
                // A button without a visible price takes its own place instead, so that both lists
                // keep the same order and length.
                prices.push_back(price && price->IsActive() ? Vector2(price->Position()) : buttons.back());
            }
            for (size_t a = 0; a < buttons.size(); ++a)
                for (size_t b = 0; b < buttons.size(); ++b) {
                    if (a == b) continue;
                    // Two buttons side by side need 2 * 0.46 = 0.92 between their middles, and 1.9
                    // halves, about 0.87, allows a slight overlap. The next line keeps the price
                    // of one button off the other, at about 0.55.
                    EXPECT_GT((buttons[a] - buttons[b]).Length(), kButton * 1.9f) << id << " " << level;
                    EXPECT_GT((prices[a] - buttons[b]).Length(), kButton * 1.2f) << id << " " << level;
                }
            tower.Sell();
        }
}

TEST_F(TowerMenus, StayBrightOnceAllIsLearnt) {
    TowerModel& tower = SpawnTower::Instance().Build(0, 3, 0);
    const SceneObject& skill = Find("Canvas/Towers/Upgrade/Content/Skill0");
    const auto greyness = [&](std::string_view part) {
        return skill.FindChild(part)->GetComponent<Image>()->greyness;
    };
    // With one step bought and no money the picture is grey, with 500 it is bright, and with the
    // third step it stays bright at 0, since there is nothing left to pay for.
    for (const auto& [money, bought, grey, marks] :
         {std::tuple(0, 1, 1.f, 1), {500, 2, 0.f, 2}, {0, 3, 0.f, 3}}) {
        // The step is bought directly, and works even while the money is at 0. The levels count
        // from 0, so the first step gives level 0.
        tower.towerUltimateController->BuyStep(0);
        ASSERT_EQ(tower.towerUltimateController->currentLevelUpgrade[0], bought - 1);
        // The money is set before the tower is chosen, so that the menu opens with it.
        Battle().Money = money;
        tower.ChooseTower();
        Pass(0.1f);
        EXPECT_EQ(greyness("Picture"), grey) << bought;
        // The mark of a learnt step stays bright even while the picture is grey.
        EXPECT_EQ(greyness("Steps/0/On"), 0);
        int lit = 0;
        for (const char* step : {"Steps/0/On", "Steps/1/On", "Steps/2/On"})
            lit += skill.FindChild(step)->IsActive();
        EXPECT_EQ(lit, marks);
    }
    // Two taps would buy if there were a step left. Here they show the words and leave the level
    // at 2, without asking for a second tap.
    TapButton("Upgrade/Content/Skill0", 2);
    EXPECT_TRUE(IsSeen("Upgrade/Content/Words/0"));
    EXPECT_EQ(tower.towerUltimateController->currentLevelUpgrade[0], 2);
    EXPECT_FALSE(IsSeen("Upgrade/Content/Skill0/Sure"));
}

TEST_F(TowerMenus, SayWhatASkillDoesBeforeItIsBought) {
    TowerModel& tower = SpawnTower::Instance().Build(0, 3, 0);
    tower.ChooseTower();
    Pass(0.3f);
    // The words belong to the button that was tapped last: Skill1 shows the second text, Skill0
    // swaps it for the first, and selling hides both.
    for (const auto& [button, first, second] :
         {std::tuple("Skill1", false, true), {"Skill0", true, false}, {"Sell", false, false}}) {
        TapButton(std::string("Upgrade/Content/") + button);
        EXPECT_EQ(IsSeen("Upgrade/Content/Words/0"), first) << button;
        EXPECT_EQ(IsSeen("Upgrade/Content/Words/1"), second) << button;
    }
    TapButton("Upgrade/Content/Info");
    EXPECT_TRUE(IsSeen("Upgrade/Content/Words/0") && IsSeen("Upgrade/Content/Words/1"));
    // The price on the button must be the one from the table.
    EXPECT_EQ(Find("Canvas/Towers/Upgrade/Content/Skill1/Price/Number").GetComponent<Text>()->text,
              std::to_string(TowerSkillParameter::Instance().GetUltimateSkillUpgradeCost(0, 0, 1, 0)));
    // The first tap arms the skill, which the info button had not done, and the second buys it and
    // closes the menu.
    TapButton("Upgrade/Content/Skill1", 2);
    Pass(0.3f);
    EXPECT_FALSE(IsSeen("Upgrade")) << "the next step has another price";
}

TEST_F(TowerMenus, RefuseATapSoThatItIsSeen) {
    Battle().Money = 10;
    TapSpot(0);
    const SceneObject& purse = Find("Canvas/Hud/Top/Counters/Gold/Number");
    for (const auto& [button, tooDear] : {std::pair("0", true), {"2", false}}) {  // the second is locked
        SceneObject& refused = Find(std::string("Canvas/Towers/Buy/Content/") + button);
        // The place is noted before the tap, as the refused button has to come back to exactly
        // this point.
        const Vector3 place = refused.LocalPosition();
        Pass(0.4f);
        TapButton(std::string("Buy/Content/") + button);
        float way = 0, largest = 1;
        // A shake ends where it began, so a single look afterwards would miss it. Looking every
        // 0.02 seconds for 0.6 seconds catches the farthest point and the largest size.
        for (int i = 0; i < 30; ++i) {
            Pass(0.02f);
            way = std::max(way, (refused.LocalPosition() - place).Length());
            largest = std::max(largest, purse.LocalScale().x);
        }
        EXPECT_GT(way, 2) << button;
        EXPECT_EQ(refused.LocalPosition(), place);
        // The purse swells only when money is what is missing. A lock has nothing to do with it.
        EXPECT_EQ(largest > 1.3f, tooDear) << button;
        const std::string told = Find("Canvas/Towers/Next/Where").GetComponent<Text>()->text;
        EXPECT_TRUE(IsSeen("Next")) << "what it would be";
        // The numbers are shown for a tower that is sold here. For a locked one the text names the
        // map where it comes instead.
        EXPECT_EQ(IsSeen("Next/Numbers"), tooDear);
        EXPECT_EQ(told.ends_with("map 2: Millpond Bend."), !tooDear) << told;
    }
}

// A trial's towers grow with its waves.
TEST_F(TowerMenus, SayWhenALockedStepComes) {
    const std::string step = "Upgrade/Content/Step", branch = "Upgrade/Content/Branch1";
    const struct {
        GameMode mode;
        int wave, level;  // of the bows there, if there are any
        std::string button, told;
    } cases[] = {{GameMode::DailyTrialMode, 0, 0, step, "Comes with wave 2."},
                 {GameMode::DailyTrialMode, 2, 1, step, "Comes with wave 5."},
                 {GameMode::DailyTrialMode, 5, 2, branch, "Not today."},
                 {GameMode::DailyTrialMode, 5, -1, "Buy/Content/4", "Not today."},
                 {GameMode::TournamentMode, 1, 0, step, "Not in this cup: Bow Loft"}};
    // The rules are emptied for the last case. The trial cases before it must get their answers
    // without them.
    MapRuleParameter::Instance() = {};  // in a cup without rules, nothing may grow
    for (const auto& [mode, wave, level, button, told] : cases) {
        // The mode has to stand before the battle begins, and the wave is set afterwards, so that
        // beginning does not reset it.
        ModeManager::Instance().gameMode = mode;
        Begin(0);
        Battle().CurrentWave = wave;
        // A level below 0 means an empty spot, where the locked button belongs to the menu for
        // building.
        if (level < 0)
            TapSpot(0);
        else
            SpawnTower::Instance().Build(0, level, 0).ChooseTower();
        Pass(0.3f);
        // One tap on a locked button is enough for the reason. In wave 2 the bows are at level 1
        // and the next step waits for wave 5, while at level 2 there is no later wave to name.
        TapButton(button);
        EXPECT_TRUE(IsSeen("Next/Where")) << told;
        EXPECT_EQ(Find("Canvas/Towers/Next/Where").GetComponent<Text>()->text, told);
    }
}

TEST_F(TowerMenus, BringTheViewAlongAndBack) {
    Begin(1);
    const auto viewAt = [] { return Camera::View().Center(); };
    const Vector2 home = viewAt();
    const int atTheEdge = 6, inTheMiddle = 1;
    TapSpot(atTheEdge);
    // The ring does not fit at the edge, so the view has to move for it.
    EXPECT_GT((viewAt() - home).Length(), 0.1f);
    TapSpot(inTheMiddle);
    Pass(0.1f);
    EXPECT_TRUE(IsSeen("Buy"));
    // A spot in the middle needs no room, so the view is back where it was before the first tap.
    EXPECT_LT((viewAt() - home).Length(), 0.01f);

    TapSpot(atTheEdge);
    // Closing sends the view home, and the drag starts before it gets there. From then on the
    // player's own movement counts.
    Gameplay::UIRootController::Instance().buyTowerPopupController->Close();
    hand::Press(640, 360);  // and at once the player looks elsewhere
    Pass(0.04f);
    hand::Move(640, 260);
    Pass(0.04f);
    hand::Release();
    Pass(0.04f);
    const Vector2 chosen = viewAt();
    EXPECT_GT((chosen - home).Length(), 0.5f);
    Pass(0.5f);
    // Half a second later the view must still stand where the drag left it, and not drift home
    // after all.
    EXPECT_LT((viewAt() - chosen).Length(), 0.01f);
}

// Near an edge a ring has no room around its place, and one of its buttons may come to lie under the finger.
TEST_F(TowerMenus, OpenWithTwoQuickTapsAsWithOne) {
    int heard = 0, heardLater = 0;
    for (int map = 0; map < 18; ++map) {
        Begin(map);
        // Hidden buttons are included, because most rings are closed at this time. Both signals
        // are counted, so a tap on a locked button is heard as well.
        for (Button* button : Find("Canvas/Towers").GetComponentsInChildren<Button>(true))
            for (Event<>* tapped : {&button->clicked, &button->refused}) tapped->Add([&] { ++heard; });
        const auto tap = [&](const std::string& ring, const SceneObject& place) {
            // The pixel is worked out once, before the first tap. When the view moves, the same
            // pixel lies over another part of the world, as it does for a resting finger.
            const Vector2 finger = Camera::WorldToScreen(place.GetComponent<Collider>()->Bounds().Center());
            // The second tap follows after 0.25 seconds, perhaps with a button just arrived under
            // the finger, and must not press it. Then there is time for the menu to settle.
            for (const float wait : {0.25f, 0.6f}) {
                hand::Tap(finger.x, finger.y);
                Pass(wait, 0.05f);
            }
            EXPECT_EQ(Find("Canvas/Towers/" + ring).GetComponent<TowerMenu>()->target, &place) << ring;
            // The count is read and set back to 0 in one step, so the third tap is counted on its
            // own.
            EXPECT_EQ(std::exchange(heard, 0), 0) << ring;
            // Once the menu has settled, a tap at the same place may press a button.
            hand::Tap(finger.x, finger.y);
            App::Frame(0.05f);
            heardLater += std::exchange(heard, 0);
            hand::Back();
            Pass(0.5f, 0.1f);
        };
        for (size_t spot = 0; spot < BuildRegionManager::Instance().listRegions.size(); ++spot) {
            SCOPED_TRACE(std::to_string(map) + ", " + std::to_string(spot));
            tap("Buy", Spot(int(spot)).object());
            // The upgrade ring is tried at the same spot, and the tower is sold again before the
            // next spot is tapped.
            TowerModel& barracks = SpawnTower::Instance().Build(1, 0, int(spot));
            tap("Upgrade", barracks.object());
            barracks.Sell();
        }
    }
    // Somewhere a button must have lain under the finger. Otherwise the silence demanded above
    // would prove nothing.
    EXPECT_GT(heardLater, 0);
}

// Of a spot high up on the screen it goes so far that the finger is no longer on the ring.
TEST_F(TowerMenus, StayOpenAtASecondTapWhileTheViewComesAlong) {
    // The view is brought close around a point high on the screen first, and the pixel of the spot
    // is worked out after that.
    hand::Move(660, 600);
    hand::Wheel(50);
    Pass(1);
    const Vector2 finger = Camera::WorldToScreen(Vector2(Spot(1).transform().Position()));
    for (int tap = 0; tap < 2; ++tap) {
        hand::Tap(finger.x, finger.y);
        Pass(0.3f);
        EXPECT_TRUE(IsSeen("Buy"));
    }
}

// Then the view goes back, and the next spot comes to lie under the finger.
TEST_F(TowerMenus, CloseWithTwoQuickTapsAsWithOne) {
    Begin(1);
    TapSpot(6);
    for (int tap = 0; tap < 2; ++tap) {
        // The first tap closes the menu and the view starts home. The second, at the same pixel,
        // must not open the menu of the spot that arrives there.
        hand::Tap(760, 180);
        Pass(0.25f);
        EXPECT_FALSE(IsSeen("Buy"));
    }
}

TEST_F(TowerMenus, OpenAgainAtOnceAfterTheBackKey) {
    for (int time = 0; time < 2; ++time) {
        // In the second round this tap comes 0.2 seconds after the back key, and must open the
        // menu as if nothing had been there.
        TapSpot(0);
        EXPECT_TRUE(IsSeen("Buy"));
        hand::Back();
        Pass(0.2f);
    }
}

TEST_F(TowerMenus, StandAroundTheirTowersClearOfTheStrip) {
    // The middle of the ring should lie 0.62 above the spot, about at the middle of the tower,
    // give or take 0.3.
    constexpr Vector2 kToTheMiddle{0, 0.62f};
    constexpr float kNear = 0.3f, kHalfOfBoth = 2;  // world units
    const struct {
        int map, spot;
        const char* place;
    } cases[] = {{0, 0, "in the middle"}, {0, 4, "high"}, {0, 5, "higher"}, {1, 6, "at the left edge"}};
    for (const auto& [map, spot, place] : cases) {
        // Each case gets a fresh battle, so the view starts from the map's own position.
        Begin(map);
        Build(0, spot);
        TapSpot(spot);
        ASSERT_TRUE(IsSeen("Upgrade") && Strip().IsActive()) << place;
        const Vector2 ring = Find("Canvas/Towers/Upgrade").Position();
        const Vector2 tower = Spot(spot).transform().Position();
        EXPECT_LT((ring - tower - kToTheMiddle).Length(), kNear) << place;
        // The ring and the strip are compared by their middles, and must be more than 2 units
        // apart in height.
        EXPECT_GT(std::abs(ring.y - Strip().Position().y), kHalfOfBoth) << place;
    }
}

TEST_F(TowerMenus, TellOfATowerUntilItCanHaveBeenRead) {
    Build(0, 0);
    TapSpot(0);
    // The strip may stay for as long as its tower is chosen if no enemy is on the road that it
    // covers.
    Pass(5);
    EXPECT_TRUE(Strip().IsActive()) << "nobody walks below";
    hand::Back();
    Pass(0.5f, 0.1f);
    // From now on somebody walks below, and the strip has to give way after a while.
    SpawnEnemy::Instance().SpawnAdditionEnemyAtGate(0, 0);
    // The limits are the same at both speeds: still there after 3.3 seconds, gone after 4.8. The
    // time for reading must not shrink when the game runs faster.
    for (const float speed : {1.f, 2.f}) {
        Clock::SetScale(speed);
        TapSpot(0);
        Pass(3, 0.1f);
        EXPECT_TRUE(Strip().IsActive()) << speed;
        Pass(1.5f, 0.1f);
        EXPECT_FALSE(Strip().IsActive()) << "the road below is free";
        hand::Back();
        Pass(0.5f, 0.1f);
    }
}

TEST_F(TowerMenus, LeaveTheCupsClockInSight) {
    ModeManager::Instance().gameMode = GameMode::TournamentMode;
    Begin(0);
    SpawnTower::Instance().Build(0, 0, 0).ChooseTower();
    Pass(0.3f);
    // The mode is put back before the ASSERT below, which could leave the test early and hand the
    // cup on to the next one.
    ModeManager::Instance().gameMode = GameMode::CampaignMode;
    const SceneObject& clock = Find("Canvas/Hud/Clock");
    ASSERT_TRUE(Strip().IsActive() && clock.IsActive());
    const auto& drawn = Find("Canvas/Hud").Children();
    // Children are drawn in their order, so the strip has to come before the clock to lie beneath
    // it. Were the strip no child of the Hud, the search would give the end and the comparison
    // would fail.
    EXPECT_LT(std::ranges::find(drawn, &Strip()), std::ranges::find(drawn, &clock));
    EXPECT_FALSE(Strip().FindChild("Type")->IsActive()) << "it would stand behind the clock";
}

TEST_F(TowerMenus, LieOnTheScreenAndCoverNoButtonOfTheHeroes) {
    constexpr float kTouch = 0.05f;  // world units that round buttons may share at their corners
    // Turns the box of an object into world units by carrying two opposite corners over, so that
    // boxes from different parents can be compared.
    const auto boxOf = [](const SceneObject& object) {
        const Rect box = RectTransform::Of(object)->LocalRect();
        const Vector2 low = object.TransformPoint({box.x, box.y});
        const Vector2 high = object.TransformPoint({box.x + box.width, box.y + box.height});
        return Rect{low.x, low.y, high.x - low.x, high.y - low.y};
    };
    std::string where;
    // Compares the parts of a menu that take taps with the buttons of the heroes. The wait comes
    // first, as a ring still growing would have smaller boxes.
    const auto check = [&](std::string_view menu) {
        Pass(0.4f, 0.1f);
        for (const Image* image : Find(menu).GetComponentsInChildren<Image>())
            for (const Button* hero : Find("Canvas/Hud/Heroes").GetComponentsInChildren<Button>()) {
                // Pictures that take no taps may overlap a hero's button, since they cannot steal
                // its finger.
                if (!image->taps) continue;
                const Rect one = boxOf(image->object()), other = boxOf(hero->object());
                // The shared width is the nearer right edge minus the farther left one, and
                // negative if the boxes are apart. Boxes from 0 to 1 and from 0.97 to 2 share
                // 0.03, which is allowed.
                const float wide =
                    std::min(one.x + one.width, other.x + other.width) - std::max(one.x, other.x);
                const float high =
                    std::min(one.y + one.height, other.y + other.height) - std::max(one.y, other.y);
                EXPECT_FALSE(wide > kTouch && high > kTouch) << where << image->object().Path();
            }
    };
    const auto isOnScreen = [&](const SceneObject& panel) {
        const Rect box = boxOf(panel), view = Camera::View();
        return box.x > view.x && box.x + box.width < view.x + view.width && box.y > view.y &&
               box.y + box.height < view.y + view.height;
    };
    for (int map = 0; map < 18; ++map) {
        // Three heroes are brought along, so that there are buttons to be covered.
        Begin(map, {0, 1, 2});
        Pass(0.5f, 0.1f);
        for (const BuildRegionController* spot : BuildRegionManager::Instance().listRegions) {
            where = "map " + std::to_string(map) + ", spot " + std::to_string(spot->regionID) + ": ";
            // The spot is chosen without a finger, so its place on the screen plays no part.
            BuildRegionManager::Instance().InvokeClickk(spot->regionID);
            check("Canvas/Towers/Buy/Content");
            // A tower at this level has skills, whose words need the most room to be checked
            // below.
            TowerModel& tower = SpawnTower::Instance().Build(1, 3, spot->regionID);
            tower.ChooseTower();
            Pass(0.4f, 0.1f);
            // Opens both texts at once, as each of them has to fit on the screen.
            Find("Canvas/Towers/Upgrade/Content/Words").GetComponent<UltimateInforGroup>()->TogglePopup();
            check("Canvas/Towers/Upgrade/Content");
            for (const char* words : {"0", "1"})
                EXPECT_TRUE(isOnScreen(Find(std::string("Canvas/Towers/Upgrade/Content/Words/") + words)))
                    << where;
            // The panel for the next tower is shown directly, so no button has to be armed for it.
            Find("Canvas/Towers/Upgrade").GetComponent<TowerMenu>()->ShowNext(1, 3, false);
            Pass(0.1f, 0.1f);
            EXPECT_TRUE(isOnScreen(Find("Canvas/Towers/Next"))) << where;
            tower.Sell();
        }
    }
}

TEST_F(TowerMenus, LeaveTheViewToThePause) {
    TapSpot(0);
    TapOn("Canvas/Hud/Top/Pause");
    Pass(0.5f);
    EXPECT_FALSE(IsSeen("Buy"));
    // The size is noted after the pause has settled, and is compared exactly at the end.
    const float size = Camera::Main()->orthographicSize;
    // Two fingers move from 300 to 400 pixels apart, which would bring the view closer if there
    // were no pause.
    hand::Press(400, 300, 1);
    hand::Press(700, 300, 2);
    Pass(0.04f);
    hand::Move(800, 300, 2);
    Pass(0.04f);
    hand::Release(1);
    hand::Release(2);
    Pass(0.04f);
    EXPECT_EQ(Camera::Main()->orthographicSize, size);
}

TEST_F(TowerMenus, ShrinkWhereTheyStandAndLeaveWithTheBattle) {
    Build(0, 0);
    SceneObject& menu = Find("Canvas/Towers/Upgrade");
    const auto open = [&] {
        TapSpot(0);
        return Vector2(menu.Position());
    };
    const Vector2 place = open();
    TapButton("Upgrade/Content/Sell", 2);
    // After so short a time the ring is still shrinking, and must do so in its place although the
    // tower it hung on has been sold.
    Pass(0.04f);
    ASSERT_TRUE(menu.IsActive());
    EXPECT_LT((Vector2(menu.Position()) - place).Length(), 0.01f) << "its tower is gone";
    Pass(0.5f);
    Build(0, 0);
    open();
    EXPECT_TRUE(menu.IsActive());
    // The end of the battle alone has to close an open menu, without a tap.
    Battle().IsGameOver = true;
    Pass(0.3f);
    EXPECT_FALSE(menu.IsActive());
}

TEST_F(TowerMenus, LeaveSilentTowersAlone) {
    Build(0, 0);
    // The buff lasts 5 seconds, longer than the tap below, so the tower is still silent when it is
    // chosen.
    Battle().ListActiveTower[0]->buffsHolder->AddBuff(BuffKeysToTower::Silent, {.value = 1, .duration = 5});
    TapSpot(0);
    EXPECT_FALSE(IsSeen("Upgrade"));
    EXPECT_EQ(Battle().CurrentTowerSelected, nullptr);
}

TEST_F(TowerMenus, SayWhatEachKindOfTowerIsGoodAt) {
    struct Case {
        int tower, level;
        std::vector<std::string> lines;
    };
    const TowerParameter& table = TowerParameter::Instance();
    const auto damage = [&](int tower, int level) {
        return std::to_string(table.GetMinDamage(tower, level)) + "-" +
               std::to_string(table.GetMaxDamage(tower, level));
    };
    auto& panel = *Find("Canvas/Towers/Next").GetComponent<NextLevelInformationPopup>();
    // The expected lines stand in the order in which the panel shows them. Numbers come from the
    // table, so changing the balance does not break the test, and the space before the seconds is
    // one that does not break.
    for (const Case& c : {Case{0, 0, {damage(0, 0), "FAST", "MEDIUM"}},
                          {1, 2, {damage(1, 2), std::to_string(table.GetUnitHealth(1, 2)), "LOW"}},
                          {3, 0, {damage(3, 0), "MEDIUM", "NEAR"}},
                          {4, 0, {std::to_string(table.GetGoldProduce(4, 0)), "12\u00a0s", "25\u00a0s"}}}) {
        panel.Init(c.tower, c.level, Find("Canvas/Towers/Buy"));
        std::vector<std::string> seen;
        for (const Text* text : panel.object().FindChild("Numbers")->GetComponentsInChildren<Text>())
            seen.push_back(text->text);
        // Words are compared in capitals, however the panel writes them. Those that end in a small
        // s, the seconds, stay as they are.
        for (std::string& word : seen)
            for (char& letter : word)
                if (word.back() != 's') letter = char(std::toupper(letter));
        EXPECT_EQ(seen, c.lines) << c.tower;
        const auto& numbers = *panel.GetComponent<TowerAbilities>();
        // Towers 3 and 4 must show the magic icon in place of the plain one.
        EXPECT_EQ(numbers.iconDamage->sprite == numbers.magicDamageIcon, c.tower > 2) << c.tower;
    }
}

TEST_F(TowerMenus, DrawTheRangeAsFarAsItReaches) {
    TowerRangeController& circle = TowerRangeController::Current();
    circle.SetRangeAttackMax(Find("Canvas/Towers"), 3);
    const float width = circle.GetComponent<SpriteRenderer>()->Bounds().width;
    // The scale times the width of the sprite is the width that is drawn. For a range of 3 this
    // circle must be 6.75 wide, and the plain one below 6, twice its size.
    EXPECT_FLOAT_EQ(circle.transform().LocalScale().x * width, 3 * 2.25f);
    auto& plain = SceneObject::Copy(Template::FromText("plain", R"({"components": {
        "SpriteRenderer": {"sprite": "fx/range"}, "RangeCircleController": {}}})"));
    plain.GetComponent<RangeCircleController>()->SetSize(3);
    EXPECT_FLOAT_EQ(plain.LocalScale().x * plain.GetComponent<SpriteRenderer>()->Bounds().width, 6);
}

TEST_F(TowerMenus, NameTheTowerOfACard) {
    // The card finds its two texts by the names of its children, so the names in both halves of
    // the template must agree.
    const SceneObject& card = SceneObject::Copy(Template::FromText("card", R"({
        "components": {"TowerAvatarController": {
            "towerNameText": "Name", "towerLevelText": "Level", "towerID": 2, "towerLevel": 3}},
        "children": {"Name": {"components": {"Text": {}}}, "Level": {"components": {"Text": {}}}}})"));
    // A frame has to pass before the card has filled in its texts.
    Pass(0.02f);
    EXPECT_EQ(card.FindChild("Name")->GetComponent<Text>()->text, "Pudding Mortar");
    // Levels count from 0 in the data and from 1 on the card, so 3 is shown as 4.
    EXPECT_EQ(card.FindChild("Level")->GetComponent<Text>()->text, "Level 4");
}

TEST_F(TowerMenus, IntroduceTheTowersOfAMapOnce) {
    constexpr int kMap = 1;
    // Goes through the loading of the scene as the game does, because it is the start of the map
    // that decides about the introduction.
    const auto isIntroducing = [] {
        MiddleDelivery::Instance().MapIDSelected = kMap;
        GameApplication::Instance().LoadScene(GameApplication::GameplaySceneName);
        Pass(3);
        return ScenePopups::Of<NewTowerInformationPopup>().isOpen;
    };
    ASSERT_TRUE(isIntroducing());
    const auto towers = MapRuleParameter::Instance().getListTowerTutorialInMap(kMap);
    const auto& cards = ScenePopups::Of<NewTowerInformationPopup>().listNormalTowerAvatars;
    // The popup has a fixed row of cards. Those beyond the number of new towers must be hidden.
    for (size_t i = 0; i < cards.size(); ++i) EXPECT_EQ(cards[i]->object().IsActive(), i < towers.size());
    for (size_t i = 0; i < towers.size(); ++i)
        EXPECT_EQ(cards[i]->towerNameText->text,
                  TowerDescription::Instance().GetTowerParameter(towers[i].id, towers[i].level).name);
    TapOn("Canvas/Popups/new_towers(Clone)/Content/Seen");
    Pass(1);
    // The same map is loaded again, and having closed the popup once must be remembered.
    EXPECT_FALSE(isIntroducing());
}

TEST_F(TowerMenus, FitInEveryLanguage) {
    for (const Language& language : kLanguages) {
        // The language is set and the texts are read anew before the battle begins, so that the
        // scene is built with them.
        Config::Instance().SetLanguageID(language.key);
        CommonData::Instance().multiLanguaguageDataReader->ReloadParameters();
        Begin(0);
        // Gives the faults as text, empty if there are none. The short wait lets the changed texts
        // be laid out first.
        const auto faultsOf = [](std::string_view path) {
            Pass(0.04f);
            return screens::Faults(Find(path));
        };
        TowerMenu& menu = *Gameplay::UIRootController::Instance().buyTowerPopupController;
        TapSpot(0);
        for (int tower = 0; tower < 5; ++tower)
            for (int level = 0; level < 5; ++level) {
                // A tower is borrowed from the pool just to fill the strip, and goes back before
                // the strip is looked at.
                TowerModel& chosen = *SpawnTower::Instance().Get(tower, level);
                Strip().GetComponent<CurrentLevelInformationPopup>()->Init(chosen, true);
                SpawnTower::Instance().Push(chosen.object());
                EXPECT_EQ(faultsOf("Canvas/Hud/Building"), "")
                    << language.key << " " << tower << " " << level;
                menu.ShowNext(tower, level, true);
                EXPECT_EQ(faultsOf("Canvas/Towers/Next"), "") << language.key << " " << tower << " " << level;
            }
        for (int map = 0; map < 14; ++map) {
            // The popup takes its towers from the selected map, so this must come before Init.
            MiddleDelivery::Instance().MapIDSelected = map;
            auto& newTowers = ScenePopups::Of<NewTowerInformationPopup>();
            newTowers.Init();
            Pass(0.8f, 0.2f);
            EXPECT_EQ(faultsOf("Canvas/Popups/new_towers(Clone)"), "") << language.key << " " << map;
            // The popup is thrown away, so that the next map starts with a new one and not with
            // the cards of this one.
            newTowers.object().Destroy();
            Pass(0.04f);
        }
    }
    // English is put back for the tests that follow, some of which compare texts word for word.
    Config::Instance().SetLanguageID(Config::LANGUAGE_KEY_ENGLISH);
    CommonData::Instance().multiLanguaguageDataReader->ReloadParameters();
}
