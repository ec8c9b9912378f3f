/*
 * Runs the loader of battle waves against a stage that only writes down what it is asked, and the
 * reader of tournament rules and prices against small tables. A test writes CSV text into the
 * fixture's folder or names an address, plays some frames, and then compares the recorded steps,
 * the log or the text of the popup. Mode, selected map, clock scale and templates outlast a single
 * test, so the fixture sets them up and puts several back. Tables and addresses must be in place
 * before the frames run, because the loader reads them then.
 */
#include "data/Waves.h"

#include <SDL_timer.h>

#include "app/CommonData.h"
#include "app/GameEventCenter.h"
#include "app/LifetimeCanvas.h"
#include "app/Loading.h"
#include "app/MiddleDelivery.h"
#include "app/ModeManager.h"
#include "app/UISoundManager.h"
#include "data/Fixture.h"
#include "data/MapRules.h"
#include "data/ReadDataMapRule.h"
#include "data/Texts.h"
#include "runtime/scene/Template.h"
#include "runtime/Server.h"

using namespace varnholt;
using testing::Contains;
using testing::Each;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

namespace {

// Writes down what the loader asks of the battle.
class LoadedWaves : public BattleStage {
public:
    std::vector<std::string> steps;
    std::vector<EnemyData> entries;

    // Modes other than the tournament share map_3, so the daily trial below reads the same file as
    // the campaign.
    std::string WaveScript() const override {
        return ModeManager::Instance().gameMode == GameMode::TournamentMode ? ""
                                                                            : "Parameters/MapCampaign/map_3";
    }
    // Health goes first here, although the table has money before health: money 400 and health 20
    // become "20 400 ...".
    void SetStart(int health, int money, int deltaTimeWave) override {
        steps.push_back(std::to_string(health) + " " + std::to_string(money) + " " +
                        std::to_string(deltaTimeWave));
    }
    // Accepts a row of a wave already begun or of the next one. With nothing added TotalWave is 0,
    // so only wave 0 may come; after it, wave 1 passes and wave 2 throws.
    void AddWavesEnemyData(int wave, int time, int id, int gate, int formation, int difficulty) override {
        if (wave > TotalWave())
            throw std::out_of_range("wave " + std::to_string(wave) + " comes before its turn");
        entries.push_back({wave, time, id, false, gate, formation, difficulty});
    }
    void PostprocessWavesEnemyData() override { steps.push_back("last ones"); }
    // Counts from the last entry and not from the highest, so it is right only while rows arrive
    // in the order of their waves.
    int TotalWave() const override { return entries.empty() ? 0 : entries.back().wave + 1; }
    // Hands out all entries whatever the wave. The span points into the vector and is stale once
    // another entry is added.
    std::span<const EnemyData> GetListEnemyWithWave(int) const override { return entries; }
    int CurrentOpenChestOffer() const override { return 2; }
    void InitPoolEnemies() override { steps.push_back("enemies"); }
    void InitPoolTowers() override { steps.push_back("towers"); }
    void LoadMap() override { steps.push_back("map"); }
    void InitPoolHeroes() override { steps.push_back("heroes"); }
    void InitHeroesStartPosition() override { steps.push_back("places"); }
    void InitListButtons() override { steps.push_back("buttons"); }
    void ShowListButtonOnStart() override { steps.push_back("show buttons"); }
    void InitEndlessMode() override { steps.push_back("endless"); }
};

class Waves : public TablesTest {
protected:
    // The order matters: the interface templates are loaded while the root is the shipped folder,
    // and only then does the root go back to the test's own folder, where the tables are written.
    Waves() {
        // Formation 7 sends three enemies, 0, 500 and 1200 ms after the time of its row.
        Write("Parameters/MapCampaign/enemy_formation.csv", "formation_id,time\n7,0\n7,500\n7,1200");
        SceneObject::Create("Common").AddComponent<CommonData>();
        Resources::SetRoot(shipped);
        SceneObject::Copy(Template::Load("UI/curtain"));
        Template::Load("UI/Overlay/canvas");
        // A world map with nothing but an overlay, enough for the loader to fall back to. Play
        // finds that overlay by its name and removes it.
        Template::FromText("Scenes/WorldMap",
                           R"({"children": {"Overlay": {"extends": "UI/Overlay/canvas"}}})");
        UISoundManager::Instance();
        Resources::SetRoot(folder);
        Fresh<NotificationDescription>();
        // Each text is its own number, so a popup that reads "150" proves that notification 150
        // was shown.
        for (int i = 0; i <= 150; ++i)
            NotificationDescription::Instance().SetNotiParameter({i, std::to_string(i)});
        MiddleDelivery::Instance().MapIDSelected = 3;
        MiddleDelivery::Instance().OpenSceneCount = 1;  // the curtain stays for the first scene
        // On this level a row with min_difficulty 1 is left out, which the first test relies on.
        MiddleDelivery::Instance().BattleLevel = BattleLevel::Easy;
    }
    // The short world map has replaced the real one under the same name, so the shipped text is
    // put back if there is one. The clock is reset because one test speeds it up a hundredfold.
    ~Waves() override {
        if (Resources::SetRoot(shipped); Resources::Exists("Scenes/WorldMap.json"))
            Template::FromText("Scenes/WorldMap", Resources::Text("Scenes/WorldMap.json"));
        ModeManager::Instance().gameMode = GameMode::CampaignMode;
        MiddleDelivery::Instance().MapIDSelected = 0;
        Clock::SetScale(1);
    }
    // The battle scene with its loader, for that many frames. Answers whether it has given way to the world map.
    bool Play(int frames = 1) {
        message.clear();
        const Ref<SceneObject> canvas = SceneObject::Copy(Template::Load("UI/Overlay/canvas"));
        log.clear();  // the fixture's resources have no letters
        // The reference turns false when the loader is destroyed with its scene, and that is how
        // the change to the world map is noticed.
        const Ref<ReadDataWave> loader = SceneObject::Create("Loader").AddComponent<ReadDataWave>();
        loader->jsonDataTournamentMapString = {address};
        for (int i = 0; i < frames && loader; ++i) {
            App::Frame(0.2f);
            // Frames pass faster than a real server answers, so real time is spent as long as
            // nothing was recorded or logged. 300 frames give it at least 0.6 s.
            if (stage.steps.empty() && log.empty()) SDL_Delay(2);  // for a server
        }
        if (!loader) {
            for (int i = 0; i < 30; ++i) App::Frame(0.2f);  // the curtain opens
            // Read before the overlay is destroyed, and kept in a member, so that tests can look
            // at it after the scene is cleared.
            message = LifetimeCanvas::Instance().notifyPopupController->notiText->text;
            SceneObject::FindByName("Overlay")->Destroy();
            return true;
        }
        // The loader is still there, so it and its canvas are removed by hand; otherwise the next
        // Play would run beside them.
        loader->object().Destroy();
        canvas->Destroy();
        return false;
    }

    const std::string header =
        "wave,time,enemy_id,gate,formation_id,min_difficulty,money,health,delta_time\n";
    LoadedWaves stage;
    std::string message;  // that was seen last
    // Names a table by default. Tests put a web address here to have the waves come from a server.
    std::string address = "Parameters/MapTournament/map_tournament_0";
};

}  // namespace

TEST_F(Waves, BecomeABattleStepByStep) {
    // The first row stands for three enemies through formation 7, and its last three cells start
    // the battle. The second is for a higher difficulty and may leave those cells empty. The 9,9,9
    // of the third changes nothing, as the single start "20 400 18000" below shows.
    Write("Parameters/MapCampaign/map_3.csv",
          header + "0,3000,5,1,7,0,400,20,18000\n0,0,6,0,0,1,,,\n1,10,2,0,0,0,9,9,9");
    const int opened = MiddleDelivery::Instance().OpenSceneCount;
    Play();
    // The whole list in exact order: start values and enemies come before the pools, the pools
    // before the map, and the buttons last. "endless" must not appear in a campaign.
    EXPECT_THAT(stage.steps, ElementsAre("20 400 18000", "last ones", "enemies", "towers", "map", "heroes",
                                         "places", "buttons", "show buttons"));
    EXPECT_EQ(MiddleDelivery::Instance().OpenSceneCount, opened + 1) << "the curtain opens";
    std::vector<int> times;
    for (const EnemyData& entry : stage.entries) times.push_back(entry.time);
    // 3000 + 0, 3000 + 500 and 3000 + 1200, then the lone enemy of wave 1, whose time counts anew
    // from its own wave.
    EXPECT_THAT(times, ElementsAre(3000, 3500, 4200, 10)) << "the row for harder battles is left out";
    // The third member of the formation still has the enemy and the gate of its row.
    EXPECT_EQ(stage.entries[2].id, 5);
    EXPECT_EQ(stage.entries[2].gate, 1);
}

TEST_F(Waves, OfABrokenTableLeadBackToTheWorldMap) {
    struct {
        const char *rows, *fault;
    } const cases[] = {
        {"0,0,1,0,0,0,400,20,", "map_3.csv:2, column delta_time: must be a whole number"},
        {"0,0,1,0,8,0,400,20,5", "map_3.csv:2: there is no formation 8"},
        {"0,0,1,0,0,0,4,2,5\n2,0,1,0,0,0,,,", "map_3.csv:3: wave 1 has nobody"},
        {"0,0,1,-1,0,0,400,20,5", "map_3.csv:2: a number that no battle has"},
        {"", "without waves"},
    };
    for (const auto& [rows, fault] : cases) {
        // Set anew for each case, because the way back to the world map resets the mode to the
        // campaign, as the last check shows.
        ModeManager::Instance().gameMode = GameMode::DailyTrialMode;
        Write("Parameters/MapCampaign/map_3.csv", header + rows);
        // Old entries would raise TotalWave, and old steps would make Play stop waiting.
        stage.steps.clear();
        stage.entries.clear();
        EXPECT_TRUE(Play(10));
        EXPECT_EQ(message, "150");
        // Two lines are wanted in the log: one tells the place of the fault, the other names the
        // file that was given up.
        EXPECT_THAT(log, Contains(HasSubstr(fault)));
        EXPECT_THAT(log, Contains(HasSubstr("File Parameters/MapCampaign/map_3.csv không tồn tại")));
        EXPECT_EQ(ModeManager::Instance().gameMode, GameMode::CampaignMode);
    }
}

TEST_F(Waves, OfTheTournamentComeFromOurTableOrAServer) {
    ModeManager::Instance().gameMode = GameMode::TournamentMode;
    Fresh<MapRuleParameter>();
    Write("Parameters/MapTournament/map_tournament_0.csv", header + "0,0,1,0,0,0,400,20,18000");
    Play(2);
    EXPECT_THAT(stage.steps, Contains("endless"));

    // The objects are put together from two parts. Only the first object needs the start values,
    // so the first case passes with a second object that lacks them, and the second case fails
    // because its only object does. Rows count from 1 here, since JSON has no header line.
    const std::string entry = R"("wave": 0, "time": 0, "gate": 0, "formation_id": 0, "min_difficulty": 0)";
    const std::string start = R"(, "money": 500, "health": 20, "delta_time": 9000)";
    const std::pair<std::string, std::string> cases[] = {
        {R"([{"enemy_id": 3, )" + entry + start + R"(}, {"enemy_id": 4, )" + entry + "}]", ""},
        {R"([{"enemy_id": 3, )" + entry + "}]", "waves:1, column health: there is no such cell"},
        {R"([{"enemy_id": -3, )" + entry + start + "}]", "waves:1: a number that no battle has"},
        {"<html>", "waves: parse error"},
    };
    for (const auto& [answer, fault] : cases) {
        Server server({Page("200 OK", answer)});
        address = server.Address("/waves?token=secret");
        // The entries may stay: rows here are of wave 0, which the stage accepts after any other.
        stage.steps.clear();
        Play(300);
        if (fault.empty())
            EXPECT_THAT(stage.steps, Contains("endless"));
        else
            EXPECT_THAT(log, Contains(HasSubstr(fault)));
        // Play empties the log when it begins, so this looks at the current answer alone. The
        // query of the address must not show up in any line, whether the loading worked or failed.
        EXPECT_THAT(log, Each(Not(HasSubstr("secret"))));
    }
}

TEST_F(Waves, OfTheTournamentAreAwaitedForAMinute) {
    ModeManager::Instance().gameMode = GameMode::TournamentMode;
    Fresh<MapRuleParameter>();
    address = "http://127.0.0.1:1/nobody";
    // A frame of 0.2 s now counts as 20 s. Three frames come to a minute and the loader still
    // waits; nine come to three minutes and it has given up. The second Play has a new loader,
    // which starts its own wait.
    Clock::SetScale(100);
    EXPECT_FALSE(Play(3));
    EXPECT_TRUE(Play(9));
    EXPECT_EQ(message, "150");
}

TEST_F(Waves, TournamentDocumentsAnnounceThemselves) {
    Write("Parameters/MapTournament/rule.csv", "seasonID,mapID\nss0,4\nss1,5");
    // The second row has a factor that is no number. It is read as 0 further down and doesn't
    // spoil the row before it.
    Write("Parameters/MapTournament/price.csv", "LeagueIndex,Jfactor,InitGemQuantity\n0,1.5,10\n1,x1.5,20");
    MapRuleParameter& rules = Fresh<MapRuleParameter>();
    auto& reader = SceneObject::Create("Rules").AddComponent<ReadDataMapRule>();
    reader.jsonDataTournamentMapRuleString = "Parameters/MapTournament/rule";
    reader.jsonDataTournamentPriceConstantPath = "Parameters/MapTournament/price";
    int ruleEvents = 0, priceEvents = 0;
    GameEventCenter& events = GameEventCenter::Instance();
    // Both subscriptions use the id -1, so a single Unsubscribe at the end removes them. That has
    // to happen before the test returns, because the lambdas refer to its local counters.
    events.Subscribe(GameEventType::OnTournamentMapRuleReceived,
                     SimpleSubscriberData(-1, [&] { ++ruleEvents; }));
    events.Subscribe(GameEventType::OnTournamentPriceConstantsReceived,
                     SimpleSubscriberData(-1, [&] { ++priceEvents; }));

    reader.ReadTournamentMapRule();
    reader.ReadTournamentPriceConstants();
    for (int i = 0; i < 12; ++i) App::Frame(0.1f);
    EXPECT_EQ(ruleEvents, 1);
    EXPECT_EQ(priceEvents, 1);
    EXPECT_EQ(rules.GetCurrentSeasonMapID(), 4);
    EXPECT_EQ(rules.leagueIndexToPriceConstants.at(0).jFactor, 1.5f);
    EXPECT_EQ(rules.leagueIndexToPriceConstants.at(1).jFactor, 0);
    // No frame runs between this call and the check: rules that have already arrived are announced
    // within the call.
    reader.ReadTournamentMapRule();
    EXPECT_EQ(ruleEvents, 2) << "at once, now that they are there";

    // Marks the prices as unread, so that the next call takes up the new file.
    rules.IsPriceConstantRead = false;
    rules.leagueIndexToPriceConstants.clear();
    // League 0 stands twice. The table is then refused as a whole, so not even its first row
    // remains.
    Write("Parameters/MapTournament/price.csv", "LeagueIndex,Jfactor,InitGemQuantity\n0,1,10\n0,1,20");
    reader.ReadTournamentPriceConstants();
    App::Frame(0.1f);
    App::Frame(0.1f);
    EXPECT_THAT(rules.leagueIndexToPriceConstants, IsEmpty());
    EXPECT_THAT(log, Contains(HasSubstr("column LeagueIndex: stands twice")));
    Write("Parameters/MapTournament/price.csv", "LeagueIndex,Jfactor,InitGemQuantity\n0,1,10");
    reader.ReadTournamentPriceConstants();
    for (int i = 0; i < 5; ++i) App::Frame(0.1f);
    // One event from the first table and one from the mended table; the refused one announced
    // nothing.
    EXPECT_EQ(priceEvents, 2);
    events.Unsubscribe(-1);
    reader.object().Destroy();
}
