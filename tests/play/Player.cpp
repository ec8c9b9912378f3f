/*
 * Steers the running program from a test: taps go out through hand::, and Wait then steps
 * App::Frame, so game time passes only while a method here waits. Objects are found by their path
 * in the scene, so a tap lands wherever they stand at that moment. Arrive, FollowTheHand,
 * OpenChests and FightOn are loops of looking, tapping and waiting built on these, and they report
 * what they meet through look. FindWrongNumbers stands apart: it compares the texts on the screen
 * with the purse and the battle.
 */
#include "play/Player.h"

#include <gtest/gtest.h>

#include "app/Loading.h"
#include "app/PriorityPopups.h"
#include "battle/BattleMode.h"
#include "battle/Chests.h"
#include "battle/Counters.h"
#include "battle/EndlessMode.h"
#include "battle/GameData.h"
#include "enemies/WaveButtons.h"
#include "Hand.h"
#include "runtime/App.h"
#include "runtime/scene/Scenes.h"
#include "save/Currencies.h"
#include "screens/Counters.h"
#include "screens/tutorial/TutorialPanels.h"
#include "store/Offers.h"
#include "towers/TowerModel.h"
#include "towers/ui/BuildRegion.h"

namespace varnholt {

static GameData& Battle() { return GameData::Instance(); }

std::string FindWrongNumbers() {
    App::Frame(0);  // some counters look once a frame
    std::string wrong;
    const auto check = [&](const Text& text, const std::string& right) {
        // A hidden text may hold anything; what counts is what can be seen.
        if (text.IsActiveAndEnabled() && text.text != right)
            wrong += text.object().Path() + " says " + text.text + " instead of " + right + "\n";
    };
    ReadWriteDataPlayerCurrency& purse = ReadWriteDataPlayerCurrency::Instance();
    const GameData* battle = GameData::Existing();
    for (const SceneObject* root : SceneObject::Roots()) {
        // The counter may lag behind the purse by the gems that the battle hasn't shown yet: with
        // 120 in the purse and 20 unseen it has to say 100.
        for (const TotalGem* gems : root->GetComponentsInChildren<TotalGem>())
            check(*gems->textGem,
                  std::to_string(purse.GetCurrentGem() - (battle ? battle->Result.UnseenGems() : 0)));
        for (const TotalStar* stars : root->GetComponentsInChildren<TotalStar>())
            check(*stars->textStar, std::to_string(purse.GetCurrentStar()) + "/54");
        for (const Text* text : root->GetComponentsInChildren<Text>()) {
            // No "+0" equals "nothing", so each one in sight is reported.
            if (text->text == "+0") check(*text, "nothing");
            if (!battle) continue;
            if (text->GetComponent<MoneyController>()) check(*text, std::to_string(battle->Money));
            if (text->GetComponent<PlayerHealthController>())
                check(*text, std::to_string(battle->CurrentHealth));
            if (text->GetComponent<WaveMessageController>() && !BattleMode::Current().IsEndless())
                check(*text, std::to_string(battle->CurrentWave) + "/" + std::to_string(battle->TotalWave));
        }
    }
    return wrong;
}

void Player::Wait(float seconds) {
    // A remainder costs a whole frame: 0.05 seconds take two frames of 1/30. Zero or less takes
    // none.
    for (; seconds > 0; seconds -= 1 / 30.f) App::Frame(1 / 30.f);
}

void Player::Tap(float x, float y, float wait) {
    hand::Tap(x, y);
    Wait(wait);
}
void Player::Tap(const Vector2& place, float wait) {
    hand::Tap(place);
    Wait(wait);
}

bool Player::TapOn(std::string_view path, float wait) {
    // The part before the first slash is sought by name among the scene's objects, the rest below
    // it. Without a slash the whole path is the name.
    const size_t slash = path.find('/');
    SceneObject* found = SceneObject::FindByName(path.substr(0, slash));
    if (found && slash != path.npos) found = found->FindChild(path.substr(slash + 1));
    if (!found || !found->IsActive()) return false;
    Tap(Vector2(found->Position()), wait);
    return true;
}

void Player::Arrive(std::string_view scene) {
    // At most 20 waits of half a second, so a scene that never comes fails after ten seconds of
    // game time. The assertion leaves only this method; the calling test goes on.
    for (int i = 0; i < 20 && Scenes::Active() != scene; ++i) Wait(0.5f);
    ASSERT_EQ(Scenes::Active(), scene);
    while (Loading::Existing() && Loading::Existing()->IsLoading()) Wait(0.5f);
    Wait(2);
    TakePresents();
    look(std::string(scene));
}

void Player::TakePresents() {
    // The bound ends the loop even if a popup ignores the back key.
    for (int i = 0; i < 10 && SceneObject::FindFirst<GameplayPriorityPopupController>(); ++i) {
        look("present");
        hand::Back();
        Wait(1);
    }
}

void Player::FollowTheHand() {
    for (int i = 0; i < 40 && PopupFlags::IsAnyTutorialPopupOpen; ++i) {
        Wait(0.6f);
        look("lesson");
        // An open menu goes before the pointer: its first tower is tapped and the round is over.
        // Without menu or pointer a tap at a fixed place moves the lesson on.
        if (TapOn("Canvas/Towers/Buy/Content/0")) continue;
        if (const auto* pointer = SceneObject::FindFirst<TutorialPointer>())
            Tap(Vector2(pointer->transform().Position()));
        else
            Tap(640, 300);
    }
}

void Player::SkipLessons() {
    while (const auto* button = SceneObject::FindFirst<SkipTutorialButtonController>())
        Tap(Vector2(button->transform().Position()));
    Wait(0.6f);  // the presents have waited for the lessons
    TakePresents();
}

void Player::OpenChests(int extraKeys) {
    const std::string result = "Canvas/Popups/result(Clone)/Content/", chests = result + "Chests/";
    ASSERT_TRUE(TapOn(result + "Victory/GoOn", 1));
    look("chests");
    FollowTheHand();
    // The price is a number, or a word if there is none.
    const auto canPay = [] {
        // atoi makes 0 of a word, so an offer without a price counts as payable.
        const auto* offer = SceneObject::FindFirst<ChestOfferController>();
        return offer && std::atoi(offer->gemAmountToBuyText.front()->text.c_str()) <=
                            ReadWriteDataPlayerCurrency::Instance().GetCurrentGem();
    };
    const auto buyKeys = [&] {
        TapOn(chests + "Content/GoOn", 1);
        look("chests-offer");
        // TapOn is false for a button out of sight, so gems are spent only where there is nothing
        // to watch.
        return TapOn(chests + "Offer/Buttons/Watch") || (canPay() && TapOn(chests + "Offer/Buttons/Pay"));
    };
    // The first round needs no purchase. With extraKeys at 2 there are up to three rounds; at 0
    // buyKeys isn't even called.
    for (bool more = true; more; more = extraKeys-- > 0 && buyKeys()) {
        ASSERT_TRUE(TapOn(chests + "Content/OpenAll", 1));
        look("chests-open");
        Wait(1);
        while (SceneObject::FindFirst<SingleHeroOfferController>() ||
               SceneObject::FindFirst<HeroGreetingController>()) {
            look("hero");
            hand::Back();
            Wait(1);
        }
    }
    TapOn(chests + "Content/GoOn", 1);
    TapOn(chests + "Offer/Buttons/NotNow");
    Arrive("WorldMap");
}

TowerModel* Player::Build(int kind, int spot) {
    constexpr float kRingIsRead = 0.9f;  // a button that has come under the finger isn't heard before
    Tap(Vector2(BuildRegionManager::Instance().Region(spot).transform().Position()), kRingIsRead);
    const std::string button = "Canvas/Towers/Buy/Content/" + std::to_string(kind);
    // The first tap arms the button, the second one buys.
    TapOn(button, 0.1f);
    TapOn(button, 1);
    for (TowerModel* tower : Battle().ListActiveTower)
        if (tower->regionID == spot) return tower;
    return nullptr;
}

void Player::Open(const TowerModel& tower) { Tap(Vector2(tower.transform().Position()) + Vector2{0, 0.3f}); }

// A bow on every spot, then each of them higher.
void Player::BuildAndRaise() {
    const auto& spots = BuildRegionManager::Instance().listRegions;
    for (const Ref<BuildRegionController>& spot : spots)
        if (Battle().Money >= 70 && spot->buildableImage->IsActive()) Build(0, spot->regionID);
    // A copy, so the loop holds even if a tap changes the battle's list.
    const std::vector<TowerModel*> towers = Battle().ListActiveTower;
    for (const TowerModel* tower : towers) {
        if (Battle().Money < 90 || tower->level > 0) continue;
        Open(*tower);
        TapOn("Canvas/Towers/Upgrade/Content/Step", 0.1f);
        TapOn("Canvas/Towers/Upgrade/Content/Step");
    }
}

void Player::CallWave() {
    // The button is sought again for the second tap, as it may have gone after the first.
    for (int tap = 0; tap < 2; ++tap)
        if (auto* button = SceneObject::FindFirst<InMapStartWaveButton>())
            Tap(Vector2(button->transform().Position()), 0.1f);
}

void Player::FightOn() {
    for (int i = 0; i < 800 && !Battle().IsGameOver; ++i) {
        BuildAndRaise();
        if (Battle().IsNoEnemyLeft()) CallWave();
        Wait(0.5f);
        if (i % 20 == 0) look("battle");
    }
}

}  // namespace varnholt
