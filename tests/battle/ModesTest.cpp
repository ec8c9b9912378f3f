// Campaign, trial and cup, one after the other.
#include "battle/BattleMode.h"
#include "battle/GameplayManager.h"
#include "battle/GameSpeedController.h"
#include "data/ReadDataMapRule.h"
#include "runtime/render/SpriteRenderer.h"
#include "runtime/ui/Control.h"
#include "save/FirstMeetings.h"
#include "screens/Village.h"

using namespace varnholt;

// All that is seen, with its words and pictures.
static std::string Seen(const SceneObject& object) {
    if (!object.IsActive()) return {};
    std::string seen = object.name;
    if (const auto* text = object.GetComponent<Text>()) seen += " says " + text->text;
    if (const auto* image = object.GetComponent<Image>()) seen += " shows " + image->sprite.Path();
    if (const auto* sprite = object.GetComponent<SpriteRenderer>()) seen += " is " + sprite->sprite.Path();
    if (const auto* button = object.GetComponent<Button>(); button && button->CanBeUsed()) seen += " opens";
    seen += "\n";
    for (const SceneObject* child : object.Children()) seen += Seen(*child);
    return seen;
}

// Each comes after each of the others.
TEST_F(Village, ABattleBeginsTheSameWhateverWasPlayedBefore) {
    using enum GameMode;
    constexpr int kMap = 3;
    Arrive(4);
    MeetTowersOf(kMap);
    WorldMapData::Instance().ReadDataMapRule->GetEditorDataTournamentMapRule();
    std::map<GameMode, std::string> first;
    // In these seven battles each of the three modes follows each of the other two once, six
    // changes in all.
    for (const GameMode mode : {CampaignMode, DailyTrialMode, TournamentMode, CampaignMode, TournamentMode,
                                DailyTrialMode, CampaignMode}) {
        MiddleDelivery::Instance().MapIDSelected = kMap;
        MiddleDelivery::Instance().ListHeroesIdsSelected = {2};
        // The campaign is not set here, so that mode has to be back by itself after a trial or a
        // cup.
        if (mode != CampaignMode) ModeManager::Instance().gameMode = mode;
        Open(GameApplication::GameplaySceneName);
        std::string seen = "at speed " + std::to_string(Clock::Scale()) + "\n";
        for (const char* part : {"Canvas", "Battle"}) seen += Seen(Find(part));
        // The first battle of a mode stores its text and is compared with itself; later ones meet
        // the stored text.
        EXPECT_EQ(first.try_emplace(mode, seen).first->second, seen);

        // A wave and another speed leave traces that the next battle must not show.
        GameplayManager::Instance().StartWave();
        GameplayManager::Instance().gameSpeedController->SetSpeed(2);
        Wait(3);
        GameplayManager::Instance().ReturnToWorldMap();
        Wait(4);
        ASSERT_EQ(Scenes::Active(), GameApplication::WorldMapSceneName);
    }
}
