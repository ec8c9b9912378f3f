#include "battle/InputFilterManager.h"

#include <algorithm>
#include <iterator>

#include "app/GameEventCenter.h"
#include "app/GameTools.h"
#include "battle/GameData.h"
#include "battle/Lessons.h"
#include "battle/TapTarget.h"
#include "heroes/HeroesManager.h"
#include "heroes/HeroModel.h"
#include "items/PowerUpTray.h"
#include "runtime/input/Input.h"
#include "runtime/render/Camera.h"
#include "runtime/render/Screen.h"
#include "runtime/scene/Describe.h"
#include "towers/barracks/AlliesManager.h"
#include "towers/TowerModel.h"
#include "units/Effects.h"

namespace varnholt {

void InputFilterManager::OnStart() {
    Subscribe(GameEventType::OnClickButton, *this, &InputFilterManager::OnAButtonClicked);
}

void InputFilterManager::SetIsClickingUI() {
    isClickUI = true;
    timeTracking = deltaTimeClick;
}

// Whatever it does, soldiers who wait for their new post no longer do.
void InputFilterManager::OnAButtonClicked(const ClickedObjectData*) {
    SetIsClickingUI();
    const GameData& battle = GameData::Instance();
    if (battle.RecordingPosition) battle.CurrentTowerSelected->UnChooseTower();
}

void InputFilterManager::OnFrame() {
    if (Input::PointerWentDown()) {
        isOnMap = !Input::IsOverInterface(0);
        isMovingCamera = false;  // whatever became of the last gesture
        way = {};
        if (!IsWhereTapped(tappedWithin)) tappedWhen = -1;
    }
    if (Input::BackWentUp()) tappedWhen = -1;
    // Also with the finger that stays, which is no tap when it goes, and beside a menu that closes.
    if (Input::Fingers().size() > 1) isMovingCamera = true;
    const GameData& battle = GameData::Instance();
    if (battle.IsGameOver || battle.IsPause || PopupFlags::IsAnyPopupOpen ||
        PopupFlags::IsAnyTutorialPopupOpen)
        return;
    if (!Lessons::AreHoldingCamera() && (Drag() || Pinch())) return;
    if (Input::PointerWentDown() && !isOnMap) SetIsClickingUI();
    if (Input::PointerWentUp() && !Release()) return;
    if (timeTracking == 0) isClickUI = false;
    CountDown(timeTracking, Clock::DeltaTime());
}

// --- gestures -----------------------------------------------------------------------------------------------------

// Nobody holds still for a tap, so a finger has to go some way before the map follows it.
bool InputFilterManager::Drag() {
    const std::vector<Finger>& fingers = Input::Fingers();
    if (fingers.size() != 1 || fingers[0].phase != FingerPhase::Moved || !isOnMap) return false;
    way = way + Camera::ScreenToWorld(fingers[0].delta) - Camera::ScreenToWorld({});
    if (std::abs(way.x) > movementThresHole || std::abs(way.y) > movementThresHole) isMovingCamera = true;
    if (isMovingCamera) onMoveCamera();
    return isMovingCamera;
}

bool InputFilterManager::Pinch() {
    if (Input::Fingers().size() != 2) return false;
    onZoomCamera();
    SetIsClickingUI();
    return true;
}

// Answers whether it was a tap on the battlefield.
bool InputFilterManager::Release() {
    const bool wasDrag = std::exchange(isMovingCamera, false);
    if (IsSecondTap()) return false;
    // Whatever was selected no longer is, wherever the finger was.
    GameEventCenter& events = GameEventCenter::Instance();
    events.Trigger(GameEventType::OnSelectEnemy, -1);
    events.Trigger(GameEventType::OnSelectPet, -1);
    events.Trigger(GameEventType::OnSelectAlly);
    if (isClickUI || wasDrag) return false;
    if (Input::IsOverInterface(0)) {
        SetIsClickingUI();
        return false;
    }
    const Vector2 point = Camera::ScreenToWorld(Input::PointerPosition());
    HandleInput({point, Physics::At(point, "Map"), WhoTakes(point)});
    return true;
}

// --- taps ---------------------------------------------------------------------------------------------------------

// How far from its middle, as a part of its own size: a small thing keeps its core, a large one has all around it.
static float Aside(const Collider& one, const Vector2& point) {
    const Rect box = one.Bounds();
    const Vector2 way = point - box.Center();
    return Vector2{way.x / box.width, way.y / box.height}.Length();
}

// Of all that lies under a finger the one whose middle is nearest. Gold comes first. A tower hides whoever is behind it,
// but not a free spot, to which there is no other way.
ColliderHit InputFilterManager::WhoTakes(const Vector2& point) {
    std::vector<Collider*> found;
    for (Collider* one : Physics::AllAt(point)) {
        if (one->object().tag == "DroppedGold") return {one, point};
        found.push_back(one);
        if (one->object().tag == "Tower") break;
    }
    std::ranges::copy(Physics::AllAt(point, "Spots"), std::back_inserter(found));
    const auto nearest =
        std::ranges::min_element(found, {}, [&](Collider* one) { return Aside(*one, point); });
    return {nearest == found.end() ? nullptr : *nearest, point};
}

void InputFilterManager::IgnoreSecondTap(float within) {
    if (!Input::PointerWentUp()) return;  // nobody has tapped
    tappedWithin = within / 720;
    tappedWhere = Input::PointerPosition();
    tappedWhen = Clock::RealTime();
}

bool InputFilterManager::IsSecondTap() const {
    constexpr float kSeconds = 0.8f;
    const double passed = Clock::RealTime() - tappedWhen;  // 0: this is still the first one
    return IsWhereTapped(tappedWithin) && passed > 0 && passed < kSeconds;
}

bool InputFilterManager::IsWhereTapped(float way) const {
    return tappedWhen >= 0 &&
           (Input::PointerPosition() - tappedWhere).Length() < way * float(Screen::Height());
}

// Whoever taps the chosen hero where he was tapped before, or in his middle, means him and not the ground behind him.
// All around there is room for a short step.
bool InputFilterManager::IsHimself(const HeroModel& hero, const Vector2& point) const {
    constexpr float kAgain = 25 / 720.f, kMiddle = 0.35f;
    const auto& body = *hero.GetComponent<Collider>();
    return body.Contains(point) && (IsWhereTapped(kAgain) || Aside(body, point) < kMiddle);
}

void InputFilterManager::HandleInput(const ClickInputData& tap) {
    auto* bag = PowerUpItemPopupController::Existing();
    if (bag) bag->RequestClose();  // else it would hide what this tap opens
    if (const HeroesManager* heroes = HeroesManager::Existing()) {
        if (const int chosen = heroes->heroIDChoosing; chosen != -1) {
            if (!IsHimself(*heroes->GetHero(chosen), tap.point)) OnHandleInput_ClickMapToMoveHero(tap);
            return;
        }
        if (heroes->heroSkillIDChoosing != -1) return CastHeroSkill(tap);
    }
    if (bag && bag->selectingItemID >= 0) return CastPowerUp(tap);
    if (GameData::Instance().RecordingPosition) return MoveAllies(tap);
    if (!tap.entityHit) return;
    const bool isBuildRegion = tap.entityHit.HasTag("BuildRegion");
    if (auto* target = tap.entityHit.collider->GetComponent<TapTarget>()) target->OnTap();
    if (isBuildRegion) onClickBuildRegion();
}

// Each order is given with one tap. A sign says where it can't be carried out.
bool InputFilterManager::Allow(const ClickInputData& tap, bool isPossible) {
    if (isPossible)
        IgnoreSecondTap(25);  // right beside may stand whom the next order is for
    else
        SpawnFX::Instance().GetEffect(SpawnFX::ICON_UNMOVEABLE).Init(1, tap.point);
    return isPossible;
}

void InputFilterManager::OnHandleInput_ClickMapToMoveHero(const ClickInputData& tap) {
    HeroesManager& heroes = HeroesManager::Instance();
    if (Allow(tap, !tap.mapHit.HasTag("UnMoveable"))) {
        heroes.MoveHeroToAssignedPosition(heroes.heroIDChoosing, tap.point);
        SpawnFX::Instance().GetEffect(SpawnFX::ICON_MOVEABLE_HERO).Init(2, tap.point);
    }
    heroes.UnChooseHero(heroes.heroIDChoosing);
}

void InputFilterManager::CastHeroSkill(const ClickInputData& tap) {
    HeroesManager& heroes = HeroesManager::Instance();
    if (Allow(tap, !tap.mapHit.HasTag("UnMoveable")))
        heroes.CastHeroSkillToAssignedPosition(heroes.heroSkillIDChoosing, tap.point);
    heroes.UnChooseHeroSkill(heroes.heroSkillIDChoosing);
}

// Where it can't be used it stays armed.
void InputFilterManager::CastPowerUp(const ClickInputData& tap) {
    if (Allow(tap, !tap.mapHit.HasTag("UnMoveable"))) PowerUpItemPopupController::Instance().CastItemSkill();
}

// The barracks says whether its soldiers go that far.
void InputFilterManager::MoveAllies(const ClickInputData& tap) {
    TowerModel& barracks = *GameData::Instance().CurrentTowerSelected;
    if (Allow(tap, tap.mapHit.HasTag("Road")))
        AlliesManager::Instance().MoveAlliesToAssignedPosition(&barracks, tap.point);
    barracks.UnChooseTower();
}

COMPONENT(InputFilterManager) {
    FIELDS(movementThresHole, deltaTimeClick);
    CALLS(ResetTimeout);
}

}  // namespace varnholt
