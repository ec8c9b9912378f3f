/*
 * Plays the hero bar with simulated taps on faces, skills and the map, then checks what got
 * chosen, sent, cast or refused. Enter has to come first, because it starts the battle in which
 * Button and Hero look things up. A tap ends up in the two ids that HeroesManager keeps, one for
 * the chosen hero and one for the chosen skill, and Chosen reads both back as text. Rests and naps
 * are followed through the buttons' interactable flag while Pass moves the battle's time on.
 */
#include "app/GameEventCenter.h"
#include "enemies/EnemyInformation.h"
#include "heroes/Fixture.h"
#include "heroes/HeroBar.h"
#include "ORU/Core/SoundFxManager.h"
#include "runtime/audio/AudioSource.h"
#include "runtime/ui/Control.h"
#include "towers/barracks/AllyModel.h"
#include "towers/barracks/AllyPanels.h"
#include "towers/barracks/SpawnAlly.h"
#include "units/HealthBars.h"
#include "units/Presentation.h"

using namespace varnholt;

namespace {

class HeroBarTest : public HeroTest {
protected:
    // The index follows the order of the ids given to Enter, not the ids themselves: after
    // Enter({2, 1}), child 0 of "Faces" belongs to hero 2 and child 1 to hero 1.
    static SceneObject& Button(const std::string& row, int index) {
        return Find("Canvas/Hud/Heroes/" + row).Child(index);
    }
    static void Tap(SceneObject& button) {
        hand::Tap(Vector2(button.Position()));
        Pass(0.3f);
    }
    static void TapMap(Vector2 place) {
        hand::Tap(place);
        Pass(0.3f);
    }
    // False both while a skill rests and while the hero sleeps, so a test has to set up just the
    // cause it means to check.
    static bool IsReady(const SceneObject& button) {
        return button.GetComponent<runtime::Button>()->interactable;
    }
    // The hero and the skill. Only he has a ring.
    static std::string Chosen() {
        // Reading the choice also checks the rings of all heroes in the battle. With a skill
        // chosen the hero id is -1, so no ring may show. The result "2 -1" means hero 2, "-1 0"
        // the skill of hero 0, and "-1 -1" nothing.
        for (const int id : Battle().ListHeroesIdsSelected)
            EXPECT_EQ(Hero(id).selectedImage->IsActive(), Heroes().heroIDChoosing == id) << id;
        return std::to_string(Heroes().heroIDChoosing) + " " + std::to_string(Heroes().heroSkillIDChoosing);
    }
};

}  // namespace

TEST_F(HeroBarTest, OneTapChoosesAndTheNextOneSendsTheHero) {
    Enter({2, 1});
    Tap(Button("Faces", 0));
    EXPECT_EQ(Chosen(), "2 -1");
    Tap(Button("Faces", 1));
    EXPECT_EQ(Chosen(), "1 -1") << "one at a time";
    Tap(Button("Faces", 1));
    EXPECT_EQ(Chosen(), "-1 -1") << "a second tap cancels";
    Tap(Button("Faces", 1));
    TapMap({0, 1.5f});
    EXPECT_EQ(Chosen(), "-1 -1");
    EXPECT_LT(Distance(Hero(1).GetAssignedPosition(), {0, 1.5f}), 0.02f);
    EXPECT_TRUE(Hero(1).heroMovementController->isMoving());

    hand::Tap(Vector2(Hero(2).transform().Position()) + Vector2{0, 0.3f});
    Pass(0.3f);
    EXPECT_EQ(Chosen(), "2 -1") << "he can be tapped himself";
    // Kept from before the tap and compared exactly: a refused order must leave his post
    // untouched, although it still uses up the choice.
    const Vector3 post = Hero(2).GetAssignedPosition();
    TapMap({0.1f, 3.3f});
    EXPECT_EQ(Chosen(), "-1 -1");
    EXPECT_EQ(Hero(2).GetAssignedPosition(), post) << "nobody goes into the water";
}

TEST_F(HeroBarTest, ASceneMayLetGoOfWhateverIsChosen) {
    Enter({2});
    // The reset is called by its name from an animation event, the way a scene would do it, and
    // not directly from C++.
    auto& bell = SceneObject::Copy(Template::FromText("bell", R"({"components": {
        "EventAnimation": {"play": ["HeroesManager.InitDefaultData"]}}})"));
    for (const char* row : {"Faces", "Skills"}) {
        Tap(Button(row, 0));
        // The mark must be seen lit before the reset, or finding it dark afterwards would prove
        // nothing.
        const SceneObject& mark = *Button(row, 0).GetComponent<HeroBarButton>()->selectedImage;
        EXPECT_TRUE(mark.IsActive());
        bell.GetComponent<EventAnimation>()->Play();
        EXPECT_EQ(Chosen(), "-1 -1");
        EXPECT_FALSE(mark.IsActive());
    }
}

TEST_F(HeroBarTest, NobodySendsAHeroWhoFellAsleepMeanwhile) {
    Enter({2});
    Tap(Button("Faces", 0));
    // Far more than his health, so one blow fells him. No time passes before the check: the choice
    // has to be dropped within this very call.
    Hero(2).ProcessDamage(DamageType::Melee, {.physicsDamage = 99'999});
    EXPECT_EQ(Chosen(), "-1 -1") << "the next tap is free for something else";
}

TEST_F(HeroBarTest, ATapPutsOtherCardsAway) {
    Enter({2});
    GameEventCenter::Instance().Trigger(GameEventType::OnSelectEnemy, 0);
    const SceneObject& card = *SceneObject::FindFirst<EnemyInformationPopup>()->panel;
    ASSERT_TRUE(card.IsActive());
    Tap(Button("Faces", 0));  // down and up within one frame
    EXPECT_FALSE(card.IsActive());
}

TEST_F(HeroBarTest, ASkillIsCastWhereTheMapIsTappedAndRests) {
    Enter({0, 2});
    SceneObject& skill = Button("Skills", 0);
    Tap(Button("Faces", 1));
    Tap(skill);
    EXPECT_EQ(Chosen(), "-1 0");
    Tap(skill);
    EXPECT_EQ(Chosen(), "-1 -1");
    Tap(skill);
    Tap(Button("Faces", 1));
    EXPECT_EQ(Chosen(), "2 -1");
    Tap(skill);
    TapMap({0, 1.5f});
    EXPECT_EQ(Battle().ListActiveAlly.size(), 4u) << "two heroes and two understudies";
    // The newest ally is last in the list. It came from the cast and is no hero, which the
    // downcast relies on.
    GameEventCenter::Instance().Trigger(GameEventType::OnSelectAlly,
                                        static_cast<AllyModel*>(Battle().ListActiveAlly.back()));
    EXPECT_EQ(SceneObject::FindFirst<AllyInformationPopup>()->nameText->text, "Understudies");
    EXPECT_FALSE(IsReady(skill));
    Tap(skill);
    EXPECT_EQ(Chosen(), "-1 -1") << "it does not answer";
    // Goes straight to the manager, past the button that no longer answers, while the skill still
    // rests.
    Heroes().CastHeroSkillToAssignedPosition(0, {0, 1.5f});

    // The two taps since the cast took 0.3 seconds each, so this makes about 25.6 of the 26
    // seconds, and the next two make 27.6.
    Pass(25, 0.05f);
    EXPECT_FALSE(IsReady(skill));
    Pass(2, 0.05f);
    EXPECT_TRUE(IsReady(skill)) << "after 26 seconds";
}

TEST_F(HeroBarTest, ASkillChosenAgainWhileItIsCastRestsAllTheSame) {
    Enter({4});
    SceneObject& skill = Button("Skills", 0);
    Tap(skill);
    TapMap({0, 1.5f});
    Tap(skill);  // the door is still in the air
    Pass(1);
    EXPECT_FALSE(IsReady(skill));
    EXPECT_EQ(Chosen(), "-1 -1") << "the next tap on the map casts nothing";
}

TEST_F(HeroBarTest, EveryHerosSkillRestsAndComesAgain) {
    for (int id = 0; id < 12; ++id) {
        Enter({id}, 1);
        const SceneObject& skill = Button("Skills", 0);
        // The second round shows that a skill which has rested can be cast and rests once more.
        for (int time = 0; time < 2; ++time) {
            Heroes().CastHeroSkillToAssignedPosition(id, {0, 1.5f});
            Pass(2, 0.05f);
            EXPECT_FALSE(IsReady(skill)) << id;
            // Comes on top of the two seconds above, which leaves room for a rest that begins a
            // little after the cast was ordered.
            Pass(SpawnAlly::Instance().GetHeroSkillCooldownTime(id), 0.1f);
            EXPECT_TRUE(IsReady(skill)) << id;
        }
    }
}

TEST_F(HeroBarTest, AReadySkillRingsOnlyWhileTheBattleLasts) {
    Enter({2});
    auto& skill = *Button("Skills", 0).GetComponent<SelectHeroSkill>();
    const auto channels = ORU::Core::SoundFxManager::Instance().GetComponentsInChildren<AudioSource>();
    for (const bool isOver : {true, false}) {
        // Emptied before each round, so that a clip found afterwards must come from the call
        // below. Which channel plays it does not matter.
        for (AudioSource* channel : channels) channel->clip = {};
        Battle().IsGameOver = isOver;
        skill.ViewEnableImmediately();
        EXPECT_EQ(std::ranges::any_of(channels, [](const auto* channel) { return bool(channel->clip); }),
                  !isOver);
    }
}

TEST_F(HeroBarTest, ASkillIsExplainedTheFirstTimeOnly) {
    Enter({2}, 2);
    const SceneObject& strip = Find("Canvas/Hud/Armed");
    SceneObject& skill = Button("Skills", 0);
    Tap(skill);
    ASSERT_TRUE(strip.IsActive());
    EXPECT_EQ(Find("Canvas/Hud/Armed/Words").GetComponent<Text>()->text,
              "Calls one kitchen hand, later two, each 50% as stout as he is.");
    Tap(skill);
    EXPECT_FALSE(strip.IsActive()) << "it is no longer chosen";
    // Chosen once more, so the strip is missing because it has been shown before and not because
    // nothing is chosen.
    Tap(skill);
    EXPECT_FALSE(strip.IsActive()) << "the player knows";
}

TEST_F(HeroBarTest, AWaveThatThePlayerCallsEndsAllRests) {
    Enter({0, 2});
    for (const int id : {0, 2}) Heroes().CastHeroSkillToAssignedPosition(id, {0, 1.5f});
    Beat(Hero(2));
    Pass(1);
    // None of the three may be ready, or the check after the wave would pass without the wave
    // having done anything.
    EXPECT_FALSE(IsReady(Button("Skills", 0)) || IsReady(Button("Skills", 1)) || IsReady(Button("Faces", 1)));
    CallWave();
    EXPECT_TRUE(IsReady(Button("Skills", 0)) && IsReady(Button("Skills", 1)) && IsReady(Button("Faces", 1)));
    Heroes().CastHeroSkillToAssignedPosition(0, {0, 1.5f});
    // The first cast is at least a second older than this one. Its 26 seconds would have ended by
    // now, at 26.5, while the new rest has about half a second left.
    Pass(25.5f, 0.05f);
    EXPECT_FALSE(IsReady(Button("Skills", 0))) << "only the first rest would be over";
}

TEST_F(HeroBarTest, ASleeperTakesNoOrders) {
    Enter({0, 2});
    HeroModel& hero = Hero(0);
    Tap(Button("Skills", 0));
    Beat(hero);
    EXPECT_EQ(Chosen(), "-1 -1") << "his skill is no longer chosen";
    TapMap(Vector2(hero.transform().Position()) + Vector2{0, 0.3f});
    EXPECT_EQ(Chosen(), "-1 -1") << "nor is he when he is tapped";
    // Counted before the cast, since this skill would otherwise add two understudies to the list.
    const size_t friends = Battle().ListActiveAlly.size();
    Heroes().CastHeroSkillToAssignedPosition(0, {0, 1.5f});
    EXPECT_EQ(Battle().ListActiveAlly.size(), friends);

    // Woken early and beaten again: the time of the first nap must not give him his buttons back.
    Pass(hero.GetDieDuration() - 2, 0.05f);
    // Nearly two seconds of the first nap are left here. One passes before he is beaten again and
    // two after, so the first nap's end falls inside the second nap, where the buttons must stay
    // off.
    hero.RestoreHealth();
    Pass(1);
    EXPECT_TRUE(IsReady(Button("Skills", 0)));
    Beat(hero);
    Pass(2);
    EXPECT_FALSE(IsReady(Button("Faces", 0)) || IsReady(Button("Skills", 0)));
    Pass(hero.GetDieDuration(), 0.05f);
    EXPECT_TRUE(IsReady(Button("Faces", 0)) && IsReady(Button("Skills", 0)));
    TapMap(Vector2(hero.transform().Position()) + Vector2{0, 0.3f});
    EXPECT_EQ(Chosen(), "0 -1") << "he obeys again";
}

TEST_F(HeroBarTest, ASkillIsReadyWhenItsHeroWakesUp) {
    Enter({4});
    Heroes().CastHeroSkillToAssignedPosition(4, {0, 1.5f});
    Beat(Hero(4));  // before the blow has landed
    Pass(1);
    // Wakes him at once, without waiting for the nap to end. The button and the cooldown picture
    // over it are checked separately, as one could recover without the other.
    Hero(4).Resurge();
    const SceneObject& skill = Button("Skills", 0);
    EXPECT_TRUE(IsReady(skill));
    EXPECT_FALSE(skill.GetComponent<SelectHeroSkill>()->imageCooldown->object().IsActive());
}

TEST_F(HeroBarTest, ACardSaysWhatTheChosenHeroCanDo) {
    Enter({2, 3});
    const auto& card = *GameplayUIHeroManager::Instance().heroCurrentLevelInformationPopup;
    // Chooses a hero by his face and joins the card's texts, each followed by a space, which is
    // why the expected strings end in one. The second call goes from one hero to the other without
    // closing the card.
    const auto read = [&](int face) {
        Tap(Button("Faces", face));
        EXPECT_TRUE(card.object().IsActive());
        std::string text;
        for (const Ref<Text>& part : {card.heroName, card.currentDamage, card.currentHealth,
                                      card.currentArmor, card.currentAttackRange, card.currentAttackSpeed})
            text += part->text + " ";
        return text;
    };
    EXPECT_EQ(read(0), "Sir Humbert Pott 11-17 320 Low Near Fast ");
    EXPECT_EQ(card.iconDamage->sprite, card.physicsDamageIcon);
    EXPECT_EQ(read(1), "Umber Almanac 10-15 200 None Medium Medium ");
    EXPECT_EQ(card.iconDamage->sprite, card.magicDamageIcon);
    Tap(Button("Faces", 1));
    EXPECT_FALSE(card.object().IsActive());
}

TEST_F(HeroBarTest, ShowsHealth) {
    Enter({2});
    HeroModel& hero = Hero(2);
    const RectTransform& bar = *RectTransform::Of(*Button("Faces", 0).FindChild("Health/Fill"));
    EXPECT_EQ(bar.Size().x, 62);
    const auto isSeenAboveHim = [] {
        // Finding no health view at all counts as not seen.
        const auto* view = SceneObject::FindFirst<UnitHealthView>();
        return view && view->IsEnabled();
    };
    EXPECT_FALSE(isSeenAboveHim());
    // Round numbers without armour make the loss exact: 250 of 500 is half, so the bar shrinks
    // from 62 to 31.
    hero.heroHealthController->OriginHealth = 500;
    hero.heroHealthController->SetCurrentHealth(500);
    hero.heroHealthController->SetCurrentPhysicsArmor(0);
    hero.ChangeHealth(250, 0, 0);
    EXPECT_EQ(bar.Size().x, 31);
    EXPECT_TRUE(isSeenAboveHim());
    hero.Resurge();
    EXPECT_EQ(bar.Size().x, 62);
}
