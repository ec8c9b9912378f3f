/*
 * Runs the hero bar of a battle: a button for each hero, another for his skill, and a popup with
 * his values. A tap goes out as a game event; the buttons hear it and choose or unchoose at
 * HeroesManager, which holds the current choice. Its callbacks reach GameplayUIHeroManager, which
 * marks the buttons and opens or closes popup and strip. Cooldowns are tweens that fill a picture
 * and make the button ready at their end, if the hero is alive.
 */
#include "heroes/HeroBar.h"

#include "app/GameEventCenter.h"
#include "app/GameTools.h"
#include "app/UISoundManager.h"
#include "battle/ArmedStrip.h"
#include "battle/GameData.h"
#include "battle/Lessons.h"
#include "battle/UIRootController.h"
#include "data/HeroSkills.h"
#include "data/Texts.h"
#include "data/UnitAbilitiesRanking.h"
#include "heroes/HeroControllers.h"
#include "heroes/HeroesManager.h"
#include "heroes/HeroSkill.h"
#include "runtime/base/Format.h"
#include "runtime/scene/Describe.h"
#include "runtime/ui/Control.h"
#include "towers/barracks/SpawnAlly.h"

namespace varnholt {

constexpr Color kReady, kResting{0.6f, 0.56f, 0.62f};

// Null if there is no manager yet or no longer, which IsHeroAlive takes for a hero who isn't
// alive. Code that uses the result unchecked, such as SelectHero::Init, needs the hero to be known
// already.
static HeroModel* HeroOf(int heroID) {
    const HeroesManager* heroes = HeroesManager::Existing();
    return heroes ? heroes->GetHero(heroID) : nullptr;
}

// --- both kinds of buttons --------------------------------------------------------------------------------

// The bar may be hidden when its heroes come, so nothing here waits for the created hook.
void HeroBarButton::SetInteractable(bool interactable) {
    const Ref<Button> button = GetComponent<Button>();
    button->interactable = interactable;
}

void HeroBarButton::ShowPicture(const std::string& path) {
    // Both images get the same sprite, so what fills up during a cooldown is the picture that is
    // grey underneath or beside it.
    imageButton->sprite = imageCooldown->sprite = Sprite::Load(path);
}

void HeroBarButton::SetSelected(bool selected) { selectedImage->SetActive(selected); }

// A fill that still runs is stopped first. Otherwise it would end later and report a cooldown for
// a button that has long been ready.
void HeroBarButton::ViewEnable() {
    StopFilling();
    SetInteractable(true);
    imageButton->color = kReady;
    imageButton->greyness = 0;
}
// Leaves a running fill alone. The callers decide about it: DoCooldown starts a new one,
// ViewDisableImmediately stops it beforehand.
void HeroBarButton::ViewDisable() {
    SetInteractable(false);
    imageButton->color = kResting;
    imageButton->greyness = 1;
}

// A new cooldown replaces the old one; two tweens at once would both write the fill and both
// report an end. The fill grows evenly: 5 seconds into a cooldown of 20 it stands at 0.25.
void HeroBarButton::Fill(float seconds) {
    StopFilling();
    imageCooldown->SetActive(true);
    const auto set = [this](float part) { imageCooldown->fill = part; };
    tween = Tween::Value(*this, 0, 1, seconds, set)
                .SetEase(Ease::Linear)
                .OnComplete(*this, &HeroBarButton::CooldownComplete);
}

void HeroBarButton::StopFilling() {
    tween.Stop();
    imageCooldown->SetActive(false);
}

// Who naps longer than that wakes up with a ready button.
void HeroBarButton::CooldownComplete() {
    imageCooldown->SetActive(false);
    // For a hero who is still down the button stays grey. It becomes ready when
    // InitListHeroesSelected is called for him again.
    if (IsHeroAlive()) ViewEnable();
}

bool HeroBarButton::IsHeroAlive() const {
    const HeroModel* hero = HeroOf(heroID);
    return hero && hero->IsAlive;
}

// --- a hero -----------------------------------------------------------------------------------------------

void SelectHero::Init(int id) {
    heroID = id;
    ShowPicture("Gameplay-HeroIcon/mini_icon_hero_" + std::to_string(id));
    // The time his button will need to fill after he falls, taken from the hero himself. So he
    // must be with HeroesManager before his button is made.
    heroSpawnTime = HeroOf(id)->GetDieDuration();
    ViewEnable();
    // Show calls Init for new buttons only, so the handlers are added once. Handling one tap twice
    // would choose the hero and give him up again at once.
    Subscribe(GameEventType::OnSelectHero, *this, &SelectHero::HandleSelectingHero);
    Subscribe(GameEventType::OnClickButton, *this, &SelectHero::OnAButtonClicked);
}

// The first event chooses this hero or gives him up. The second tells the other listeners that a
// button was tapped, which makes a chosen hero skill give way.
void SelectHero::OnClick() {
    GameEventCenter::Instance().Trigger(GameEventType::OnSelectHero, heroID);
    GameEventCenter::Instance().Trigger(GameEventType::OnClickButton,
                                        ClickedObjectData{ClickedObjectType::HeroIconBtn});
}

// The button was tapped, or the hero on the map.
void SelectHero::HandleSelectingHero(int id) {
    if (id != heroID) return;
    UISoundManager::Instance().PlayClick();
    HeroesManager& heroes = HeroesManager::Instance();
    // A toggle: with hero 2 chosen, another tap on 2 gives him up, while a tap on 3 is answered by
    // the button of 3 alone.
    heroes.heroIDChoosing == heroID ? heroes.UnChooseHero(heroID) : heroes.ChooseHero(heroID);
}

void SelectHero::OnAButtonClicked(const ClickedObjectData* clickedObjData) {
    HeroesManager& heroes = HeroesManager::Instance();
    // Hero icons are left out because OnSelectHero has dealt with them just before. Without that,
    // the tap that chose a hero would also unchoose him.
    if (clickedObjData->clickedObjType != ClickedObjectType::HeroIconBtn && heroes.heroIDChoosing == heroID)
        heroes.UnChooseHero(heroID);
}

void SelectHero::UpdateHealthBar(int currentHealth, int originHealth) {
    // Without an original health the bar is empty, and nothing is divided by zero. Clamping keeps
    // odd values within the bar. With widths from 10 to 110, a health of 30 out of 120 gives 0.25
    // and so a width of 35.
    const float part = originHealth > 0 ? Clamp01(float(currentHealth) / float(originHealth)) : 0;
    healthBar->SetWidth(Lerp(minHealthBarValue, maxHealthBarValue, part));
}

void SelectHero::DoCooldown() {
    ViewDisable();
    Fill(heroSpawnTime);
}

// --- a hero's skill ---------------------------------------------------------------------------------------

static std::string SkillPicture(int heroID) {
    return "HeroCamp/SkillIcons/hero_" + std::to_string(heroID) + "_skill_0";
}

void SelectHeroSkill::Init(int id) {
    heroID = id;
    ShowPicture(SkillPicture(id));
    // Cooldown and use type are read once, when the button is made. If they change later, an
    // existing button keeps the old ones.
    cooldownTime = SpawnAlly::Instance().GetHeroSkillCooldownTime(id);
    useTypeValue = SpawnAlly::Instance().GetHeroSkillUseType(id);
    ViewEnable();
    Subscribe(GameEventType::OnClickButton, *this, &SelectHeroSkill::HandleButtonClicked);
}

// Only reports the tap. The choice is made in HandleButtonClicked, which hears the taps of other
// buttons as well; the id tells the skill buttons whose tap it was.
void SelectHeroSkill::OnClick() {
    UISoundManager::Instance().PlayClick();
    GameEventCenter::Instance().Trigger(GameEventType::OnClickButton,
                                        ClickedObjectData{ClickedObjectType::HeroSkillBtn, heroID});
}

void SelectHeroSkill::HandleButtonClicked(const ClickedObjectData* clickedObjData) {
    HeroesManager& heroes = HeroesManager::Instance();
    const bool isMine =
        clickedObjData->clickedObjType == ClickedObjectType::HeroSkillBtn && clickedObjData->id == heroID;
    // The order matters. A chosen skill is given up at any reported tap, its own button's
    // included, so a second tap cancels it. Only a skill that isn't chosen looks at whether the
    // tap was its own, and then just the use type that needs a place on the map or a second tap is
    // chosen here.
    if (heroes.heroSkillIDChoosing == heroID)
        heroes.UnChooseHeroSkill(heroID);
    else if (isMine && useTypeValue == PlayerSkill::TAP_N_CLICK_TO_USE)
        heroes.ChooseHeroSkill(heroID);
}

// It may have been chosen again while he took aim.
void SelectHeroSkill::DoCooldown() {
    HeroesManager& heroes = HeroesManager::Instance();
    if (heroes.heroSkillIDChoosing == heroID) heroes.UnChooseHeroSkill(heroID);
    ViewDisable();
    Fill(cooldownTime);
}

// Once the battle is over, nobody waits for it, and it would ring between the stars.
void SelectHeroSkill::CooldownComplete() {
    HeroBarButton::CooldownComplete();
    if (!GameData::Instance().IsGameOver) OnCooldownDone.Dispatch();
}

// The cooldown is dropped and not paused: the button stays grey, with no fill and no end to come,
// until something enables it.
void SelectHeroSkill::ViewDisableImmediately() {
    StopFilling();
    ViewDisable();
}

// Ends the cooldown early but by the usual way, so the check for a living hero and the event are
// the same as after a full wait. The fill is stopped first, or it would end a second time.
void SelectHeroSkill::ViewEnableImmediately() {
    StopFilling();
    CooldownComplete();
}

// --- the bar ----------------------------------------------------------------------------------------------

void GameplayUIHeroManager::OnStart() {
    HeroesManager& heroes = HeroesManager::Instance();
    // Marks and popups follow the manager and not the taps, so a choice that was made or given up
    // elsewhere shows in the bar as well.
    heroes.onChooseHero.Add(*this, &GameplayUIHeroManager::Instance_onChooseHero);
    heroes.onUnChooseHero.Add(*this, &GameplayUIHeroManager::Instance_onUnChooseHero);
    heroes.onChooseHeroSkill.Add(*this, &GameplayUIHeroManager::Instance_onChooseHeroSkill);
    heroes.onUnChooseHeroSkill.Add(*this, &GameplayUIHeroManager::Instance_onUnChooseHeroSkill);
    if (Lessons::AreBringingInterface()) DisableHeroUI();
}

// Button is the template's parameter here, one of the two kinds of hero buttons, and not the
// interface control of that name. Null means that the hero has no button; the callers then do
// nothing, which also covers a battle without an interface, where both maps stay empty.
template <class Button>
static Button* Find(const std::map<int, Ref<Button>>& buttons, int heroID) {
    const auto found = buttons.find(heroID);
    return found == buttons.end() ? nullptr : found->second.Get();
}

template <class Button>
static void Show(std::map<int, Ref<Button>>& buttons, int heroID, const SceneObject& origin,
                 Transform& parent) {
    // A hero who already has a button gets it back ready, whatever was left of its cooldown. So
    // this can be called each time he comes, without a second copy or a second Init.
    if (Button* button = Find(buttons, heroID)) return button->ViewEnable();
    Button& button = SceneObject::Copy(origin, &parent).Ensure<Button>();
    buttons.emplace(heroID, button);
    button.Init(heroID);
}

void GameplayUIHeroManager::InitListHeroesSelected(int heroID) {
    if (!heroIconOrigin) return;  // a battle without an interface
    Show(listSelectHeroButton, heroID, *heroIconOrigin, *heroIconParent);
    Show(listSelectHeroSkillButton, heroID, *heroSkillIconOrigin, *heroIconSkillParent);
}

void GameplayUIHeroManager::UpdateHeroHealthBarStatus(int heroID, int currentHealth, int originHealth) {
    if (SelectHero* button = Find(listSelectHeroButton, heroID))
        button->UpdateHealthBar(currentHealth, originHealth);
}

// The choices go first, so that popup and strip close and a hero who is out of action is no longer
// chosen. Then his own button fills for heroSpawnTime, while the skill's button just turns grey,
// as its old cooldown no longer counts.
void GameplayUIHeroManager::DisableHeroesUI(int heroID) {
    HeroesManager& heroes = HeroesManager::Instance();
    if (heroes.heroIDChoosing == heroID) heroes.UnChooseHero(heroID);
    if (heroes.heroSkillIDChoosing == heroID) heroes.UnChooseHeroSkill(heroID);
    if (SelectHero* button = Find(listSelectHeroButton, heroID)) button->DoCooldown();
    if (SelectHeroSkill* button = Find(listSelectHeroSkillButton, heroID)) button->ViewDisableImmediately();
}

void GameplayUIHeroManager::DoCooldownSkill(int heroID) {
    if (SelectHeroSkill* button = Find(listSelectHeroSkillButton, heroID)) button->DoCooldown();
}

void GameplayUIHeroManager::RestoreAllCooldownSkill() {
    // Goes through all the skill buttons, resting or not; those whose hero isn't alive stay grey.
    for (const auto& [heroID, button] : listSelectHeroSkillButton) button->ViewEnableImmediately();
}

void GameplayUIHeroManager::SetHeroUI(bool shown) {
    heroMoveControllerGroup->SetActive(shown);
    heroSkillControllerGroup->SetActive(shown);
}

void GameplayUIHeroManager::Instance_onChooseHero(int heroID) {
    // Sets the mark on all buttons and not just on this one, so the hero chosen before loses his
    // in the same pass.
    for (const auto& [id, button] : listSelectHeroButton) button->SetSelected(id == heroID);
    heroCurrentLevelInformationPopup->Init(*HeroOf(heroID));
}
void GameplayUIHeroManager::Instance_onUnChooseHero(int heroID) {
    if (SelectHero* button = Find(listSelectHeroButton, heroID)) button->SetSelected(false);
    heroCurrentLevelInformationPopup->Close();
}

void GameplayUIHeroManager::Instance_onChooseHeroSkill(int heroID) {
    for (const auto& [id, button] : listSelectHeroSkillButton) button->SetSelected(id == heroID);
    Gameplay::UIRootController::Instance().armedStrip->Tell(
        SkillPicture(heroID), HeroDescription::Instance().GetHeroSkillName(heroID, 0),
        DescribeHeroSkill(heroID, 0, [&](const std::vector<float>& steps) {
            // The list begins with the value for one skill point: 3 points read place 2. A skill
            // without points is described like one with a single point; without the max, 0 - 1
            // would wrap around to a huge place and at() would throw.
            return ToText(steps.at(size_t(std::max(GetSkillPoint(heroID, 0), 1)) - 1));
        }));
}
void GameplayUIHeroManager::Instance_onUnChooseHeroSkill(int heroID) {
    Gameplay::UIRootController::Instance().armedStrip->Close();
    if (SelectHeroSkill* button = Find(listSelectHeroSkillButton, heroID)) button->SetSelected(false);
}

// --- what he can do ---------------------------------------------------------------------------------------

void HeroCurrentLevelInformationPopup::Init(const HeroModel& hero) {
    SetActive(true);
    const HeroAttackController& attack = *hero.heroAttackController;
    const HeroHealthController& health = *hero.heroHealthController;
    const UnitAbilitiesRanking& ranking = UnitAbilitiesRanking::Instance();
    // Decides on the icon and on the pair of numbers together, so that they always match. The
    // texts are written once, when the popup is opened, and don't follow the hero afterwards.
    const bool isPhysics = hero.IsPhysicsAttack();
    portrait->sprite = Sprite::Load("HeroesMiniAvatar/mini_avatar_hero_" + std::to_string(hero.heroID));
    heroName->text = HeroDescription::Instance().GetHeroName(hero.heroID);
    iconDamage->sprite = isPhysics ? physicsDamageIcon : magicDamageIcon;
    currentDamage->text = isPhysics ? Format("{0}-{1}", attack.atkPhysicsMin, attack.atkPhysicsMax)
                                    : Format("{0}-{1}", attack.atkMagicMin, attack.atkMagicMax);
    currentHealth->text = std::to_string(health.OriginHealth);
    // The armour is a fraction and the ranking is asked in hundredths: 0.25 becomes 25. The
    // conversion cuts off what remains behind the point.
    currentArmor->text = ranking.GetArmorDescriptionByValue(int(health.CurrentPhysicsArmor() * 100));
    currentAttackRange->text =
        ranking.GetAttackRangeDescriptionByValue(hero.OriginalParameter.attack_range_max);
    currentAttackSpeed->text =
        ranking.GetAttackSpeedDescriptionByValue(hero.OriginalParameter.attack_cooldown);
}

COMPONENT(HeroBarButton) { FIELDS(imageButton, imageCooldown, selectedImage); }
COMPONENT(SelectHero, HeroBarButton) {
    FIELDS(healthBar, minHealthBarValue, maxHealthBarValue);
    CALLS(OnClick);
}
COMPONENT(SelectHeroSkill, HeroBarButton) {
    FIELDS(OnCooldownDone);
    CALLS(OnClick);
}
COMPONENT(HeroCurrentLevelInformationPopup) {
    FIELDS(currentHealth, currentDamage, currentArmor, currentAttackRange, currentAttackSpeed, iconDamage,
           portrait, heroName, physicsDamageIcon, magicDamageIcon);
}
COMPONENT(PetInformationPopup) { FIELDS(petInfoText); }
COMPONENT(GameplayUIHeroManager) {
    Single<&GameplayUIHeroManager::Instance>();
    FIELDS(heroIconOrigin, heroSkillIconOrigin, heroIconParent, heroIconSkillParent,
           heroCurrentLevelInformationPopup, heroMoveControllerGroup, heroSkillControllerGroup);
    CALLS(EnableHeroUI);
}

}  // namespace varnholt
