// A walk through the game. With VARNHOLT_SHOTS set to a folder (./test shots DIR) it leaves a picture of all that it sees.
#include "battle/Fixture.h"
#include "play/RulePlayer.h"
#include "runtime/render/Screen.h"
#include "save/Heroes.h"
#include "save/Maps.h"

using namespace varnholt;

class Tour : public BattleTest {
protected:
    Tour() {
        if (folder) Screen::Open(Screen::Kind::Unseen);
    }
    ~Tour() override { Screen::Close(); }

    void Show(const std::string& what) {
        if (!folder) return;
        const std::string number = std::to_string(100 + ++pictures).substr(1);
        Screen::SavePicture(std::string(folder) + "/" + number + "-" + what + ".png");
    }

private:
    const char* folder = std::getenv("VARNHOLT_SHOTS");
    int pictures = 0;
};

TEST_F(Tour, FromTheMenuIntoABattle) {
    const auto tap = [](float x, float y) {
        hand::Tap(x, y);
        Pass(1);
    };
    ReadWriteDataMap::Instance().SaveStarEarned(0, 3);
    ReadWriteDataMap::Instance().SaveMapModeResult(0, 2);
    ReadWriteDataMap::Instance().IncreaseMapIdUnlock(0);
    ReadWriteDataHero::Instance().UnlockHero(1);
    Scenes::Load("MainMenu");
    Pass(2);
    Show("menu");
    tap(1180, 54);
    Show("menu-settings");
    hand::Back();
    Pass(0.5f);
    tap(640, 660);
    Show("curtain");
    Pass(2);
    Show("world-map");
    tap(352, 396);
    tap(461, 300);
    tap(461, 300);
    Show("preparation");
    tap(640, 660);
    Pass(1);
    EXPECT_EQ(Scenes::Active(), "Gameplay");
    Show("battle");
}

TEST_F(Tour, ThroughABattle) {
    Begin(2);
    Pass(1.5f);
    Show("battle-begins");
    Battle().Money = 900;
    RulePlayer player(Plan{.kinds = {0, 3, 2, 0}});
    player.Act();
    CallWave();
    Pass(9);
    Show("battle-first-wave");
    CallWave();
    Pass(8);
    Show("battle-second-wave");
    TapOn("Canvas/Hud/Top/Pause");
    Pass(0.5f);
    Show("battle-paused");
}
