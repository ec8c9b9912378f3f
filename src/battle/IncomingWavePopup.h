#pragma once

#include "app/Popups.h"
#include "runtime/ui/Graphic.h"

namespace varnholt {

// One kind of enemy and how many of it come.
class EnemyPreview : public CustomComponent {
public:
    Ref<Image> avatar;
    Ref<Text> amount;

    void Init(int enemyID, int enemyAmount);
    void Hide() { SetActive(false); }
};

// Who comes when the player calls the next wave. It opens beside the button that was tapped.
class IncomingWavePopupController : public GameplayPopupController {
public:
    std::vector<Ref<EnemyPreview>> listEnemyPreview;
    Ref<EnemyPreview> bossPreview;

    // Both in pixels of the canvas.
    void Init(Vector2 buttonPosition, Vector2 buttonSize);
    void Open() override;
    void Close() override;

private:
    void Fill(int wave);
    void PlaceBeside(Vector2 buttonPosition, Vector2 buttonSize);
};

}  // namespace varnholt
