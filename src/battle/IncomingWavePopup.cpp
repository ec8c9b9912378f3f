/*
 * Previews the enemies of the coming wave in a popup next to the button that was tapped. Init
 * opens the popup, picks the wave, fills one preview per kind of enemy and then places the box.
 * The order counts: placing measures the box, and its size can depend on which previews are shown.
 */
#include "battle/IncomingWavePopup.h"

#include "battle/BattleMode.h"
#include "battle/EndlessMode.h"
#include "battle/GameData.h"
#include "battle/GameplayManager.h"
#include "data/Enemies.h"
#include "runtime/scene/Describe.h"
#include "runtime/ui/Layout.h"

namespace varnholt {

void EnemyPreview::Init(int enemyID, int enemyAmount) {
    SetActive(true);
    avatar->sprite = Sprite::Load("Preview/Enemies/p_enemy_" + std::to_string(enemyID));
    amount->text = "X " + std::to_string(enemyAmount);
}

// Endless mode keeps to the normal waves until the last of their enemies has come, and the index
// is capped meanwhile: with TotalWave 10, a CurrentWave of 10 still gives 9.
static int NextWave() {
    const GameData& battle = GameData::Instance();
    if (!BattleMode::Current().IsEndless()) return battle.CurrentWave;
    const EndlessModeManager& endless = *GameplayManager::Instance().endlessModeManager;
    if (endless.IsLastEnemyInNormalWave) return endless.CurrentWaveEndless();
    return std::min(battle.CurrentWave, battle.TotalWave - 1);
}

void IncomingWavePopupController::Init(Vector2 buttonPosition, Vector2 buttonSize) {
    Open();
    Fill(NextWave());
    PlaceBeside(buttonPosition, buttonSize);
}

void IncomingWavePopupController::Fill(int wave) {
    const GameData& battle = GameData::Instance();
    // The previews are used again at each opening, so those the last wave filled must go first.
    for (const Ref<EnemyPreview>& preview : listEnemyPreview) preview->Hide();
    bossPreview->Hide();
    size_t next = 0;
    for (const int id : battle.GetListEnemyIDWithWave(wave)) {
        // Only the chosen branch is evaluated, so a boss uses up no slot: normal, boss, normal
        // fill slot 0, the boss preview and slot 1.
        EnemyPreview& preview =
            EnemyParameterManager::Instance().IsBoss(id) ? *bossPreview : *listEnemyPreview.at(next++);
        preview.Init(id, battle.GetTotalEnemyInWave(id, wave));
    }
}

// Towards the middle of the screen, so that all of it is seen. The button is round, so the corner may come closer.
void IncomingWavePopupController::PlaceBeside(Vector2 buttonPosition, Vector2 buttonSize) {
    std::vector<LayoutGroup*> groups = GetComponentsInChildren<LayoutGroup>();
    for (size_t i = groups.size(); i-- > 0;) groups[i]->Arrange();  // what lies within others first
    const Rect box = RectTransform::Ensure(object()).LocalRect();
    // A button 100 wide at x 200 and a box 300 wide give 30 + 150 = 180, so the middle of the box
    // lands at x 20.
    const Vector2 way = buttonSize * 0.3f + Vector2{box.width, box.height} / 2;
    const Vector2 middle{buttonPosition.x + (buttonPosition.x > 0 ? -way.x : way.x),
                         buttonPosition.y + (buttonPosition.y > 0 ? -way.y : way.y)};
    // The pivot need not be in the middle of the box, so its offset is taken out.
    transform().SetLocalPosition(middle - box.Center());
}

void IncomingWavePopupController::Open() {
    GameplayPopupController::Open();
    SetActive(true);
}

void IncomingWavePopupController::Close() {
    // A second call ends here, so the base class closes only once per opening.
    if (!isOpen) return;
    GameplayPopupController::Close();
    SetActive(false);
}

COMPONENT(EnemyPreview) { FIELDS(avatar, amount); }
COMPONENT(IncomingWavePopupController, GameplayPopupController) { FIELDS(listEnemyPreview, bossPreview); }

}  // namespace varnholt
