#pragma once

#include "app/SingletonComponent.h"
#include "battle/TapTarget.h"
#include "runtime/physics/Physics.h"
#include "runtime/scene/Event.h"

namespace varnholt {

struct ClickedObjectData;
class HeroModel;

// A tap on the battlefield: what lies on the ground there, and who stands on it.
struct ClickInputData {
    Vector2 point;
    ColliderHit mapHit, entityHit;
};

// The one reader of fingers on the battlefield. It tells drags and pinches, which belong to the camera, from taps, and
// hands each tap to whoever waits for one, else to what was tapped.
class InputFilterManager : public SingletonComponent<InputFilterManager> {
public:
    Event<> onMoveCamera, onZoomCamera;
    Event<> onClickBuildRegion;       // a build spot was tapped
    float movementThresHole = 0.12f;  // world units from where the finger went down; a drag begins beyond it
    float deltaTimeClick = 0.2f;      // seconds without taps on the map after one on a button

    void SetIsClickingUI();
    void ResetTimeout() { isClickUI = false; }
    // Battles teach to tap twice. Whatever acts at the first tap calls this where the second one would do something
    // else, such as a button that is gone by then. A tap elsewhere comes between them, or the back key. `within`:
    // pixels of 720.
    void IgnoreSecondTap(float within = 50);
    bool IsSecondTap() const;
    void OnHandleInput_ClickMapToMoveHero(const ClickInputData& tap);
    static ColliderHit WhoTakes(const Vector2& point);  // the tap, as long as nobody else waits for one

protected:
    void OnStart() override;
    void OnFrame() override;

private:
    bool Drag();
    bool Pinch();
    bool Release();
    bool IsWhereTapped(float way) const;
    bool IsHimself(const HeroModel& hero, const Vector2& point) const;
    void HandleInput(const ClickInputData& tap);
    bool Allow(const ClickInputData& tap, bool isPossible);
    void CastHeroSkill(const ClickInputData& tap);
    void CastPowerUp(const ClickInputData& tap);
    void MoveAllies(const ClickInputData& tap);
    void OnAButtonClicked(const ClickedObjectData*);

    bool isClickUI = false;       // taps on the map don't count
    bool isOnMap = false;         // where the finger went down; it may pass over buttons
    bool isMovingCamera = false;  // it drags the map
    Vector2 way;                  // that it has gone
    float timeTracking = 0;
    Vector2 tappedWhere;  // the first tap of such a pair, and when; -1 if something came between
    double tappedWhen = -1;
    float tappedWithin = 0;  // heights of the picture
};

}  // namespace varnholt
