/*
 * Fills the page of enemies: a button for each, and beside them the details of the chosen one. The
 * buttons are made at the first opening and kept, while their locks are set anew at each. A click
 * leads from the button through its `page` to Select, which moves the frame and fills in the
 * details.
 */
#include "screens/guide/GuideEnemies.h"

#include "app/ScreenTexts.h"
#include "data/Enemies.h"
#include "data/Texts.h"
#include "data/UnitAbilitiesRanking.h"
#include "runtime/base/Format.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "save/FirstMeetings.h"

namespace varnholt {

void SelectEnemyButtonController::Init(int newEnemyID) {
    enemyID = newEnemyID;
    enemyAvatar->sprite = Sprite::Load(Format("Preview/Enemies/p_enemy_{0}", enemyID));
}

void SelectEnemyButtonController::SetLocked(bool locked) {
    constexpr Color kDim{0.725f, 0.678f, 0.714f, 1}, kShadow{0.29f, 0.2f, 0.282f, 1};
    // This is what keeps unmet enemies secret: Select itself does not ask whether the enemy has
    // been met.
    Ensure<Button>().interactable = !locked;
    frame->color = locked ? kDim : Color{};
    enemyAvatar->color = locked ? kShadow : Color{};
}

void SelectEnemyButtonController::OnClick() {
    ButtonController::OnClick();
    page->Select(*this);
}

void GuideEnemyController::MakeButtons() {
    const SceneObject& source = Template::Load("UI WorldMap/Guide/SelectEnemy/select_enemy");
    for (const int enemy : EnemyParameterManager::Instance().GetAllEnemyIds()) {
        auto& button =
            *SceneObject::Copy(source, listButtonsHolder).GetComponent<SelectEnemyButtonController>();
        // `page` is not among the described fields, so it must be set here; OnClick follows it
        // without a test.
        button.page = this;
        button.Init(enemy);
        listSelectEnemy.emplace_back(button);
    }
}

void GuideEnemyController::Init() {
    Open();
    if (listSelectEnemy.empty()) MakeButtons();
    const std::vector<bool> met = UnlockedEnemies::Instance().GetListEnemyUnlockStatus();
    // Buttons and flags are matched by position, not by ID: the third button takes the third flag.
    // The list of flags must have the order of GetAllEnemyIds and be no shorter, or at() throws.
    for (size_t i = 0; i < listSelectEnemy.size(); ++i) listSelectEnemy[i]->SetLocked(!met.at(i));
    // Only the first enemy is asked about. If it is unmet, the frame and the details stay hidden
    // even when others are known, until the player clicks one of those.
    const bool knowsTheFirst = !met.empty() && met.front();
    selectedEnemyImage->SetActive(knowsTheFirst);
    enemyInformationController->SetActive(knowsTheFirst);
    if (knowsTheFirst) Select(*listSelectEnemy.front());
}

void GuideEnemyController::Select(SelectEnemyButtonController& enemy) {
    // Init may have hidden both parts, so a click has to bring them back.
    selectedEnemyImage->SetActive(true);
    selectedEnemyImage->Init(enemy.transform());
    enemyInformationController->SetActive(true);
    enemyInformationController->Init(enemy.enemyID);
}

void EnemyInformationController::Init(int enemyID) {
    // All numbers below are read for this one difficulty, whatever the player has chosen
    // elsewhere.
    constexpr int kNormal = 1;  // difficulty
    const EnemyDescription& words = EnemyDescription::Instance();
    enemyName->text = words.GetEnemyName(enemyID);
    description->text = ScreenTexts::WithoutMarks(words.GetEnemyDescription(enemyID));
    specialAbilityDescription->text = ScreenTexts::WithoutMarks(words.GetEnemySpecialAbility(enemyID));
    figure->Show("enemy_" + std::to_string(enemyID));

    const EnemyParameterManager& table = EnemyParameterManager::Instance();
    const UnitAbilitiesRanking& ranks = UnitAbilitiesRanking::Instance();
    health->text = std::to_string(table.GetHealth(enemyID, kNormal));
    // A range such as "4-8", from the least to the greatest damage.
    damage->text =
        Format("{0}-{1}", table.GetMinDamage(enemyID, kNormal), table.GetMaxDamage(enemyID, kNormal));
    iconDamage->sprite = table.isPhysicsAttack(enemyID) ? physicsDamageIcon : magicDamageIcon;
    // Armour and speed are shown as the words for their rank, while health, damage and lives taken
    // are shown as plain numbers.
    physicsArmor->text = ranks.GetArmorDescriptionByValue(table.GetPhysicsArmor(enemyID, kNormal));
    magicArmor->text = ranks.GetArmorDescriptionByValue(table.GetMagicArmor(enemyID, kNormal));
    movementSpeed->text = ranks.GetMoveSpeedDescriptionByValue(table.GetSpeed(enemyID, kNormal));
    lifeTaken->text = std::to_string(table.GetLifeTaken(enemyID, kNormal));
}

// enemyID and page are missing here because MakeButtons sets them on each copy.
COMPONENT(SelectEnemyButtonController, ButtonController) { FIELDS(frame, enemyAvatar); }
COMPONENT(EnemyInformationController) {
    FIELDS(figure, enemyName, description, specialAbilityDescription, health, damage, physicsArmor,
           magicArmor, movementSpeed, lifeTaken, iconDamage, physicsDamageIcon, magicDamageIcon);
}
COMPONENT(GuideEnemyController, GuidePage) {
    FIELDS(listButtonsHolder, enemyInformationController, selectedEnemyImage);
}

}  // namespace varnholt
