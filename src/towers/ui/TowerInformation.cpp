/*
 * Fills the panels that describe towers in a battle: the chosen one, the one a button would build,
 * and the skills of a branch. The first two take their words from the text tables and hand a row
 * of numbers to the TowerAbilities on their own object, which hides the lines that don't suit the
 * kind of tower. The chosen tower's panel closes itself through a repeated check, while the next
 * one's follows the menu in every frame. The skill list reads its tower and the free room from the
 * upgrade menu, which must therefore be set up first.
 */
#include "towers/ui/TowerInformation.h"

#include "app/Localization.h"
#include "app/ScreenTexts.h"
#include "battle/BattleMode.h"
#include "battle/GameData.h"
#include "battle/UIRootController.h"
#include "data/Texts.h"
#include "data/Towers.h"
#include "data/UnitAbilitiesRanking.h"
#include "runtime/animation/Animator.h"
#include "runtime/base/Format.h"
#include "runtime/render/Camera.h"
#include "runtime/scene/Describe.h"
#include "runtime/ui/Canvas.h"
#include "towers/TowerModel.h"
#include "towers/ui/UpgradeTowerPopup.h"
#include "units/TableUnits.h"

namespace varnholt {

// --- numbers -----------------------------------------------------------------------------------------------

static void ShowLine(const Ref<Text>& text, const std::string& value) {
    // An empty value stands for a line that doesn't apply, so the parent goes with its icon and
    // not just the text.
    text->transform().Parent()->object().SetActive(!value.empty());
    text->text = value;
}

static std::string SecondsOf(int milliseconds) {
    return ToText(InSeconds(milliseconds)) + GameTools::GetLocalization("UNIT_SECONDS");
}

void TowerAbilities::Show(const Tower& row) const {
    const TowerParameter& table = TowerParameter::Instance();
    const UnitAbilitiesRanking& ranks = UnitAbilitiesRanking::Instance();
    // The kind follows from the id alone: 1 has soldiers, 4 makes gold, and whatever is neither
    // shoots.
    const bool hasSoldiers = row.id == 1, makesGold = row.id == 4, shoots = !hasSoldiers && !makesGold;
    const auto line = [](const Ref<Text>& text, bool seen, const std::string& value) {
        ShowLine(text, seen ? value : "");
    };

    // Magic damage counts only where the physical value is not above 0, tested for each bound by
    // itself. Physical 0 to 0 and magic 12 to 18 give "12-18".
    const int least = row.damage_Physics_min > 0 ? row.damage_Physics_min : row.damage_Magic_min;
    const int most = row.damage_Physics_max > 0 ? row.damage_Physics_max : row.damage_Magic_max;
    line(damageText, !makesGold, std::to_string(least) + "-" + std::to_string(most));
    iconDamage->sprite = table.isPhysicsAttack(row.id) ? physicsDamageIcon : magicDamageIcon;

    line(healthText, hasSoldiers, std::to_string(row.unit_health));
    line(armorText, hasSoldiers, ranks.GetArmorDescriptionByValue(row.unit_armor_physics));
    line(reloadText, shoots, ranks.GetAttackSpeedDescriptionByValue(row.reload));
    line(attackRangeText, shoots, ranks.GetAttackRangeDescriptionByValue(row.attackRangeMax));
    line(goldProduceText, makesGold, std::to_string(row.goldProduce));
    // For a gold maker the reload is the time that one production takes, in milliseconds like the
    // others.
    line(timeProduceText, makesGold, SecondsOf(row.reload));
    // The only text here that a panel may do without.
    if (autoCollectGoldText) line(autoCollectGoldText, makesGold, SecondsOf(row.autoCollectTime));
}

// --- the chosen tower --------------------------------------------------------------------------------------

constexpr float kSecondsToRead = 4;

void CurrentLevelInformationPopup::Init(const TowerModel& tower, bool atUpperEdge) {
    constexpr float kHeight = 0.63f, kLargest = 0.5f;  // of the picture, which must fit into its frame
    isAtUpperEdge = atUpperEdge;
    SetActive(true);
    // A check left from the tower chosen before would otherwise close the panel too early for this
    // one.
    CustomCancelInvoke(&CurrentLevelInformationPopup::LeaveTheFight);
    // As long in a fast battle.
    CustomInvoke(&CurrentLevelInformationPopup::LeaveTheFight, kSecondsToRead * Clock::Scale());
    Ensure<Animator>().Play(atUpperEdge ? "Drop" : "Rise");
    avatar->sprite = Sprite::Load("Preview/Towers/p_tower_" + std::to_string(tower.id) + "_" +
                                  std::to_string(tower.level));
    // A picture 2 high gets 0.63 / 2 = 0.315; one that is 1 high would get 0.63 and is held at
    // 0.5.
    avatar->scale = std::min(kLargest, kHeight / avatar->sprite.Box().height);
    const TowerDescription& words = TowerDescription::Instance();
    nameText->text = words.GetTowerParameter(tower.id, tower.level).name;
    typeText->text = words.GetTowerType(tower.id);
    typeText->SetActive(!BattleMode::Current().IsEndless());  // the cup's clock lies there
    Ensure<TowerAbilities>().Show(tower.OriginalParameter);
}

// It lies over a road, so it goes as soon as it can have been read and somebody walks there.
void CurrentLevelInformationPopup::LeaveTheFight() {
    // While no enemy is left the panel stays, and the check orders itself again every half second.
    if (!GameData::Instance().IsNoEnemyLeft()) return Close();
    CustomInvoke(&CurrentLevelInformationPopup::LeaveTheFight, 0.5f);
}

// --- the next one ------------------------------------------------------------------------------------------

void NextLevelInformationPopup::Init(int towerID, int level, Transform& menu, const std::string& where) {
    const TowerDescription& table = TowerDescription::Instance();
    const TowerDes& words = table.GetTowerParameter(towerID, level);
    nameText->text = table.GetTowerName(towerID);
    levelText->text = words.name;
    // A level without a name of its own carries that of its kind, which would then stand there
    // twice.
    levelText->SetActive(words.name != nameText->text);
    descriptionText->text = words.shortDescription;
    whereText->text = where;
    whereText->SetActive(!where.empty());
    // The place where a locked tower comes and the numbers exclude each other. The numbers are
    // still filled below, only unseen.
    numbers->SetActive(where.empty());
    Ensure<TowerAbilities>().Show(TowerParameter::Instance().GetTowerParameter(towerID, level));
    target = &menu;
    // Needs the target from the line above, and comes before the panel is shown so that it doesn't
    // appear at its last place.
    SetPositionFolowTower();
    SetActive(true);
}

// Beside the menu, whatever the camera shows, but never beyond the screen.
void NextLevelInformationPopup::SetPositionFolowTower() const {
    constexpr float kStrip = 110, kFaces = 105;  // pixels that stay free at the upper and the lower edge
    const Rect view = Camera::View();
    // World units for one pixel of a picture 720 high: a view 7.2 high gives 0.01, so a distance
    // of 325 becomes 3.25.
    const float pixel = view.height / 720;
    const bool right = target->Position().x > view.Center().x;
    const float half = RectTransform::Ensure(object()).Size().y / 2 * pixel;
    // The bounds hold for the panel's middle, hence the half height. They stay in order, as clamp
    // demands, while the panel is at most 720 - 110 - 105 = 505 pixels high.
    const float lowest = view.y + half + kFaces * pixel;
    const float highest = view.y + view.height - half - kStrip * pixel;
    auto& follow = Ensure<FollowWorld>();
    follow.target = target;
    // The offset counts from the menu, so the clamped height has the menu's own height taken off
    // again; it is 0 where the panel fits beside the menu.
    follow.offset = {right ? -distance * pixel : distance * pixel,
                     std::clamp(target->Position().y, lowest, highest) - target->Position().y};
}

// --- skills in words ---------------------------------------------------------------------------------------

void UltimateInforItem::Init(int towerID, int towerLevel, int skillID) {
    constexpr size_t kListMark = 2;  // "- "
    const TowerDescription& words = TowerDescription::Instance();
    const std::string text = words.GetTowerUltimateDescription(towerID, towerLevel, skillID);
    ultimateName->text = words.GetTowerUltimateName(towerID, towerLevel, skillID);
    // Drops the mark at the front. The min keeps substr from throwing on a text shorter than the
    // mark, which becomes empty.
    ultimateDescription->text = ScreenTexts::WithoutMarks(text.substr(std::min(kListMark, text.size())));
}

static const UpgradeTowerPopupController& UpgradeMenu() {
    return *Gameplay::UIRootController::Instance().upgradeTowerPopupController;
}

void UltimateInforGroup::TogglePopup() { object().IsActiveSelf() ? HideList() : ShowAll(); }

void UltimateInforGroup::ShowAll() {
    // The menu must hold a tower at this moment, since it is used without a check.
    const TowerModel& tower = *UpgradeMenu().towerModel;
    for (size_t i = 0; i < listUltiInforItem.size(); ++i)
        listUltiInforItem[i]->Init(tower.id, tower.level, int(i));
    // Show may have left all but one hidden.
    for (auto& item : listUltiInforItem) item->SetActive(true);
    PlaceBesideMenu();
    SetActive(true);
}

// Filling and placing are left to ShowAll, so a single skill lies where it would lie in the pair.
// An id without an item hides them all.
void UltimateInforGroup::Show(int skillID) {
    ShowAll();
    for (size_t i = 0; i < listUltiInforItem.size(); ++i) listUltiInforItem[i]->SetActive(int(i) == skillID);
}

// One beside the other below the menu. Where there is no room, one below the other beside it, towards the middle.
void UltimateInforGroup::PlaceBesideMenu() const {
    constexpr float kEdge = 235, kBelow = 270, kBeside = 340;  // pixels
    // Two of 140 with a gap of 4 between them are 284 high, half of which is 142.
    constexpr float kHeight = 140, kHalf = kHeight + 2;        // of one; half of both
    // The strip lies at one edge of the screen, the counters and buttons are always at the upper one.
    const bool isStripAbove = UpgradeMenu().currentLevelInformationPopup->IsAtUpperEdge();
    const float lowest = isStripAbove ? -250 : -158, highest = isStripAbove ? 252 : 265;
    const Vector3 menu = UpgradeMenu().transform().LocalPosition();
    // Tests the lower edge of the row. With the strip above, the menu must be at 90 or higher (90
    // - 270 - 70 = -250), otherwise at 182 or higher.
    const bool below = menu.y - kBelow - kHeight / 2 >= lowest;
    // Positions count from the menu, so its own is subtracted after clamping: a menu at x = 300
    // puts the row at 235 - 300 = -65.
    if (below)
        transform().SetLocalPosition({std::clamp(menu.x, -kEdge, kEdge) - menu.x, -kBelow});
    else
        transform().SetLocalPosition(
            {menu.x > 0 ? -kBeside : kBeside, std::clamp(menu.y, lowest + kHalf, highest - kHalf) - menu.y});
    // The step from one item to the next; taking half a step off centres a pair, at -175 and 175
    // in a row or at 72 and -72 in a column.
    const Vector2 toNext = below ? Vector2{350, 0} : Vector2{0, -kHeight - 4};
    for (size_t i = 0; i < listUltiInforItem.size(); ++i)
        listUltiInforItem[i]->transform().SetLocalPosition(toNext * (float(i) - 0.5f));
}

COMPONENT(TowerAbilities) {
    FIELDS(damageText, healthText, armorText, reloadText, attackRangeText, goldProduceText, timeProduceText,
           autoCollectGoldText, iconDamage, physicsDamageIcon, magicDamageIcon);
}
COMPONENT(CurrentLevelInformationPopup) { FIELDS(avatar, nameText, typeText); }
COMPONENT(NextLevelInformationPopup) {
    // The target is not among these, as Init sets it at each opening.
    FIELDS(nameText, levelText, descriptionText, whereText, numbers, distance);
}
COMPONENT(UltimateInforItem) { FIELDS(ultimateName, ultimateDescription); }
COMPONENT(UltimateInforGroup) {
    FIELDS(listUltiInforItem);
    CALLS(TogglePopup);
}

}  // namespace varnholt
