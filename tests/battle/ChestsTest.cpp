#include "battle/Chests.h"

#include "battle/EndGamePopup.h"
#include "battle/Fixture.h"
#include "battle/GameLogicController.h"
#include "save/Heroes.h"
#include "save/Maps.h"

using namespace varnholt;

namespace {

class ChestsTest : public BattleTest {
protected:
    // The first victory on a map, up to the chests.
    static void Win(int map) {
        Begin(map, {2});
        Gameplay::UIRootController::Instance().endGamePopupController().Init(BattleStatus::Victory);
        ReadWriteDataMap::Instance().IncreaseMapPlaycount(map);
        Pass(4);
        TapOn("Canvas/Popups/result(Clone)/Content/Victory/GoOn");
        Pass(1);
    }
    static void TapInChests(std::string_view path) {
        const Ref<SceneObject> popup = SceneObject::FindFirst<EndGameRewardPopupController>()->object();
        hand::Tap(Vector2(popup->FindChild(path)->Position()));
        App::Frame(0.02f);
    }
    static int Opened() {
        int opened = 0;
        for (const auto& chest : SceneObject::FindFirst<ChestGroupController>()->listChestItems)
            opened += chest->IsOpened;
        return opened;
    }
};

}  // namespace

TEST(ChestPrizes, ADrawOnABoundaryBelongsToTheLaterKind) {
    const int steps[] = {10, 20, 30, 30, 90}, promised[] = {0, 0, 100, 100};
    const struct {
        std::span<const int> rates;
        int draw, kind;
    } cases[] = {{steps, 0, 0},  {steps, 9, 0},   {steps, 10, 1},   {steps, 19, 1},    {steps, 20, 2},
                 {steps, 30, 4}, {steps, 91, -1}, {promised, 0, 2}, {promised, 50, 2}, {promised, 99, 2}};
    for (const auto& [rates, draw, kind] : cases)
        EXPECT_EQ(ChestItem::GetRewardByRate(rates, draw), kind) << draw;
}

TEST_F(ChestsTest, TheFirstChestBringsThePromisedHero) {
    for (const auto& [map, hero] : {std::pair{0, 1}, {3, 0}}) {
        Win(map);
        EXPECT_FALSE(ReadWriteDataHero::Instance().IsHeroOwned(hero));
        TapInChests("Content/Chests/Chest_4");
        EXPECT_TRUE(ReadWriteDataHero::Instance().IsHeroOwned(hero));
    }
}
