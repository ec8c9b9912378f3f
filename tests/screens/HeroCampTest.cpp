/*
 * Plays through the hero camp by taps: buying and raising heroes, training skills and adopting
 * pets, with the gems, the saved heroes and the visible parts checked after each deal. Enter sets
 * the gems anew, while heroes and levels gained earlier in the same test remain, so the rows of a
 * loop build on each other and their order matters. Many steps tap a button several times in a
 * row, to prove that a deal is made and paid for once.
 */
#include "screens/camp/HeroCamp.h"

#include <algorithm>

#include "battle/Chests.h"
#include "data/Heroes.h"
#include "save/Heroes.h"
#include "save/Prices.h"
#include "screens/camp/HeroSkills.h"
#include "screens/camp/Pets.h"
#include "screens/Village.h"

using namespace varnholt;

namespace {

class Camp : public Village {
protected:
    using Popup = HeroCampPopupController;

    static ReadWriteDataHero& Heroes() { return ReadWriteDataHero::Instance(); }
    static void Enter(int gems) {
        Arrive(3, gems);
        TapOn(Find("Hub/Own/Heroes"));
    }
    // Selects a hero in the list; the parts under Next, Stats, Skills and Place then refer to that
    // one.
    static void TapHero(int hero) { Tap<Popup>("Content/Heroes/" + std::to_string(hero)); }
    static bool IsSeen(std::string_view part) { return In<Popup>(part).IsActive(); }
};

}  // namespace

TEST_F(Camp, SellsAHeroOnce) {
    // Each row holds hero, gems before and gems after. The first is refused, the second spends
    // exactly the price of 320, and the third pays 350 out of 2000.
    for (const auto& [hero, gems, left] : {std::tuple(3, 249, 249), {4, 320, 0}, {5, 2000, 1650}}) {
        SCOPED_TRACE(gems);
        const bool enough = left < gems;
        Enter(gems);
        TapHero(hero);
        EXPECT_TRUE(IsSeen("Content/Next/Buy"));
        EXPECT_EQ(
            ScenePopups::Of<Popup>().upgradeNBuyGroupController->buyButtonController->buyValue_Gem->text,
            std::to_string(UnlockHeroParameter::Instance().GetGemAmountToUnlockHero(hero)));
        Tap<Popup>("Content/Next/Buy", 3);  // the button for the next level takes its place
        // The count is compared with a bool, so it must be 1 after a sale and 0 otherwise; a hero
        // listed twice fails too.
        EXPECT_EQ(std::ranges::count(Heroes().GetListHeroIDOwned(), hero), enough);
        EXPECT_EQ(Gems(), left);
        // The surplus taps may land on the level button that has just appeared, and must not raise
        // the new hero.
        EXPECT_EQ(Heroes().GetCurrentHeroLevel(hero), 0);
        EXPECT_EQ(TakeMessage(), enough ? "" : ScreenTexts::Shown(Message::NotEnoughGems));
        EXPECT_EQ(IsSeen("Content/Next/LevelUp"), enough);
        EXPECT_EQ(IsSeen("Content/Heroes/" + std::to_string(hero) + "/Lock"), !enough);
    }
    // The last row sold a hero, whose greeting still covers the camp and would catch the next tap.
    hand::Back();  // from his greeting
    Wait(0.7f);
    TapHero(0);  // joins on the road
    EXPECT_TRUE(IsSeen("Content/Next/OnTheWay"));
    EXPECT_FALSE(IsSeen("Content/Next/Buy") || IsSeen("Content/Next/LevelUp"));
    Start();
    EXPECT_TRUE(Heroes().IsHeroOwned(4) && Heroes().IsHeroOwned(5) && !Heroes().IsHeroOwned(3));
}

TEST_F(Camp, MarksWhomTheGemsSufficeForAsTheMapDoes) {
    Enter(249);
    // Packs both dots into one number: 1 for hero 3, 2 for hero 4, and 3 for both.
    const auto marks = [] { return IsSeen("Content/Heroes/3/Dot") + 2 * IsSeen("Content/Heroes/4/Dot"); };
    EXPECT_EQ(marks(), 0);
    Back();
    ReadWriteDataPlayerCurrency::Instance().ChangeGem(71, true);  // such as an errand's
    TapOn(Find("Hub/Own/Heroes"));
    // 249 + 71 = 320 gems are enough for either hero, but not for both. Hero 3 costs more than
    // 249, so at most 70 remain after the purchase and hero 4 loses the dot as well.
    EXPECT_EQ(marks(), 3);
    TapHero(3);
    Tap<Popup>("Content/Next/Buy");
    EXPECT_EQ(marks(), 0);
}

TEST_F(Camp, TwoQuickPressesOfTheBackKeyLeaveNoPetOverIt) {
    Enter(0);
    Tap<Popup>("Content/Place/ShowPet");
    EXPECT_TRUE(IsSeen("pet"));
    for (int press = 0; press < 2; ++press) {
        hand::Back();
        // Only a single short frame lies between the presses, so the second one meets whatever
        // state the first has left half done.
        App::Frame(0.05f);
    }
    Wait(0.5f);
    TapOn(Find("Hub/Own/Heroes"));
    EXPECT_FALSE(IsSeen("pet"));
}

TEST_F(Camp, GreetsWhomItSoldAndTapsOutOfHabitBuyNothing) {
    constexpr int kHero = 3;
    Enter(2000);
    TapHero(kHero);
    const auto tapOn = [](const SceneObject& button) {
        // The place is read once, before the first tap. All 20 taps, spread over 3 seconds, hit
        // the same spot even when something else has appeared there.
        const Vector2 place = button.Position();
        for (int i = 0; i < 20; ++i) {
            hand::Tap(place);
            Wait(0.15f);
        }
    };
    tapOn(In<Popup>("Content/Next/Buy"));
    ASSERT_TRUE(Heroes().IsHeroOwned(kHero));
    const auto& greeting = ScenePopups::Of<HeroGreetingController>();
    // The taps that went on after the sale must not have dismissed the greeting unread.
    ASSERT_TRUE(greeting.isOpen);
    EXPECT_EQ(greeting.title->text, HeroDescription::Instance().GetHeroName(kHero));
    tapOn(*greeting.object().FindChild("Content/Welcome"));
    EXPECT_FALSE(greeting.isOpen);
    // The taps that followed the closing of the greeting fell on the camp, and only the hero's
    // price may be gone.
    EXPECT_EQ(Gems(), 2000 - UnlockHeroParameter::Instance().GetGemAmountToUnlockHero(kHero));
    // A deliberate tap must still work afterwards, so the protection from habitual taps has to
    // end.
    Tap<Popup>("Content/Next/LevelUp");
    EXPECT_EQ(Heroes().GetCurrentHeroLevel(kHero), 1);
}

TEST_F(Camp, RaisesAHeroByOneLevelForEachTap) {
    // Levels carry over from row to row: the first step costs 20, and the last row starts at level
    // 1 and pays 45 for level 2. Three quick taps count as one.
    for (const auto& [gems, left, level] : {std::tuple(19, 19, 0), {20, 0, 1}, {1000, 955, 2}}) {
        SCOPED_TRACE(gems);
        Enter(gems);
        Tap<Popup>("Content/Next/LevelUp", 3);
        EXPECT_EQ(Gems(), left);
        EXPECT_EQ(Heroes().GetCurrentHeroLevel(2), level);
        EXPECT_EQ(Heroes().GetCurrentExp(2), 0);
        EXPECT_EQ(TakeMessage(), level > 0 ? "" : ScreenTexts::Shown(Message::NotEnoughGems));
        // Saved levels start at 0 and shown ones at 1.
        EXPECT_EQ(TextOf<Popup>("Content/Stats/Level/Number"), std::to_string(level + 1));
        EXPECT_EQ(IsSeen("Content/Heroes/2/Dot"), level > 0) << "a new level brings a skill point";
    }
    EXPECT_TRUE(IsSeen("Content/Stats/Health/Next"));
    // The 6 is added to the level reached in the loop: 2 + 6 = 8, and the single tap below leads
    // to 9, the highest.
    Heroes().LevelUpTo(2, 6);
    Enter(100'000);
    Tap<Popup>("Content/Next/LevelUp");
    EXPECT_EQ(Heroes().GetCurrentHeroLevel(2), 9);
    EXPECT_FALSE(CanTap<Popup>("Content/Next/LevelUp"));
    EXPECT_EQ(TextOf<Popup>("Content/Next/LevelUp/Face/Word"), ScreenTexts::Shown(Message::TopLevel));
    EXPECT_FALSE(IsSeen("Content/Stats/Health/Next") || IsSeen("Content/Stats/Damage/Next"));
    EXPECT_FLOAT_EQ(RectTransform::Of(In<Popup>("Content/Stats/Bar/Fill"))->Size().x, 430);
}

TEST_F(Camp, SpendsSkillPointsAndGivesThemBack) {
    const char *const train = "Content/Skills/About/Train", *const points =
                                                                "Content/Skills/About/Points/Number";
    Enter(20);
    EXPECT_FALSE(CanTap<Popup>(train));
    Heroes().LevelUpTo(2, 4);
    Enter(20);
    EXPECT_TRUE(IsSeen("Content/Heroes/2/Dot"));
    // This comes to 4: three points go into skill 1 and one into skill 2, after which none may be
    // left.
    const int free = Heroes().GetCurrentSkillPoint(2);
    ASSERT_GE(free, 3);
    Tap<Popup>("Content/Skills/1");
    Tap<Popup>(train, 3);  // quickly
    EXPECT_EQ(Heroes().GetSkillPoint(2, 1), 1);
    EXPECT_EQ(TextOf<Popup>(points), std::to_string(free - 1));
    EXPECT_TRUE(IsSeen("Content/Skills/1/On1"));
    EXPECT_FALSE(IsSeen("Content/Skills/1/On2"));
    Tap<Popup>(train);
    // The values for the skill's steps are separated by slashes and the current one is coloured. A
    // slash right before the colour means that it is no longer the first, as in
    // "5/<color=lime>8</color>/12".
    EXPECT_NE(TextOf<Popup>("Content/Skills/About/Text").find("/<color=lime>"), std::string::npos);
    Tap<Popup>(train);
    EXPECT_EQ(Heroes().GetSkillPoint(2, 1), 3);
    EXPECT_FALSE(CanTap<Popup>(train)) << "it can't be learned any better";
    Tap<Popup>("Content/Skills/2");
    EXPECT_TRUE(CanTap<Popup>(train)) << "another one can";
    Tap<Popup>(train);
    EXPECT_EQ(Heroes().GetCurrentSkillPoint(2), 0);
    EXPECT_FALSE(IsSeen("Content/Heroes/2/Dot"));
    Tap<Popup>("Content/Skills/1");
    // A slash after the coloured value means that higher ones follow. That is false at 3 points,
    // where the last value is coloured, and true again after the reset.
    const auto isBeginner = [] {
        return TextOf<Popup>("Content/Skills/About/Text").find("</color>/") != std::string::npos;
    };
    EXPECT_FALSE(isBeginner());
    // The second tap must not hand out points again: the number returns to exactly what was free
    // before. Skill 0 keeps its one point.
    Tap<Popup>("Content/Skills/Reset", 2);
    EXPECT_TRUE(isBeginner());
    EXPECT_EQ(Heroes().GetSkillPoint(2, 0), 1);
    EXPECT_EQ(Heroes().GetSkillPoint(2, 1), 0);
    EXPECT_EQ(TextOf<Popup>(points), std::to_string(free));
    TapHero(3);
    EXPECT_FALSE(CanTap<Popup>("Content/Skills/Reset"));
}

TEST_F(Camp, SaysWhereAHeroIsWhoCannotBeBought) {
    Enter(0);
    TapHero(0);
    Tap<Popup>("Content/Next/OnTheWay");
    const std::string answer = TakeMessage();
    // Only the two names are looked for, so the sentence around them may change.
    EXPECT_NE(answer.find("Pip Tumbledown"), std::string::npos) << answer;
    EXPECT_NE(answer.find("Fox Hollow"), std::string::npos) << answer;
}

TEST_F(Camp, GivesAPetToAHeroOfTheHighestLevel) {
    const int price = HeroesLevelGemCalculator::GetGemAmountToUnlockPet(2);
    for (const int hero : {4, 5}) Heroes().UnlockHero(hero);
    for (const int hero : {2, 5}) Heroes().LevelUpTo(hero, 9);
    const int other = HeroesLevelGemCalculator::GetGemAmountToUnlockPet(5);
    // The type of the list comes from the first row, which is why the optional is spelled out
    // there. Hero 3 isn't owned, hero 4 is owned but still at level 0, and heroes 2 and 5 are at
    // level 9, so for these two the gems alone decide.
    for (const auto& [hero, gems, left, message] :
         {std::tuple(3, 9000, 9000, std::optional(Message::FirstTheHero)),
          {4, 9000, 9000, Message::PetAtTopLevel},
          {2, price - 1, price - 1, Message::NotEnoughGems},
          {2, price, 0, std::nullopt},
          {5, other + 500, 500, std::nullopt}}) {
        SCOPED_TRACE(std::to_string(hero) + ", " + std::to_string(gems));
        Enter(gems);
        TapHero(hero);
        Tap<Popup>("Content/Place/ShowPet");
        // The button turns grey when the hero is the obstacle, but not when only gems are missing.
        // Even a grey one answers a tap with the reason.
        EXPECT_EQ(In<Popup>("pet/Content/Adopt").GetComponent<Image>()->greyness > 0,
                  message == Message::FirstTheHero || message == Message::PetAtTopLevel);
        EXPECT_EQ(TextOf<Popup>("pet/Content/Note/Text") == ScreenTexts::Shown(Message::FirstTheHero),
                  hero == 3);
        // A refusal is tapped once for its message, a purchase three times: hero 5 must keep the
        // 500 gems left over.
        Tap<Popup>("pet/Content/Adopt", message ? 1 : 3);
        EXPECT_EQ(TakeMessage(), message ? ScreenTexts::Shown(*message) : "");
        EXPECT_EQ(Heroes().IsPetUnlocked(hero), !message);
        EXPECT_EQ(Gems(), left);
    }
    Enter(0);
    TapHero(5);
    EXPECT_TRUE(IsSeen("Content/Place/Pet/action_avatar_hero_1005(Clone)"));
    Tap<Popup>("Content/Place/ShowPet");
    EXPECT_FALSE(IsSeen("pet/Content/Adopt"));
    // The pet's window lies over the camp, so the first step back closes just that and the second
    // closes the camp.
    Back();
    EXPECT_FALSE(IsSeen("pet"));
    EXPECT_TRUE(IsSeen("Content"));
    Back();
    EXPECT_FALSE(IsSeen("Content"));
}
