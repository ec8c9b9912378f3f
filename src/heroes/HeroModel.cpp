/*
 * Runs the life of a hero or pet, from entering the battle through defeat and nap to waking.
 * OnCreate finds the parts and ties them to this model, OnStart enters it into the battle, and
 * ReloadData begins each life by loading the row, telling the controllers and repeating the buffs.
 * Dead sets a timer that leads to Resurge, which goes through ReloadData again. Questions about
 * health, range and speed are passed on to the controllers, whose values include buffs, or
 * answered from the row. Pets share all this but stay out of the hero list and the hero bar.
 */
#include "heroes/HeroModel.h"

#include "app/CommonData.h"
#include "app/GameEventCenter.h"
#include "app/GameTools.h"
#include "battle/InputFilterManager.h"
#include "heroes/HeroBar.h"
#include "heroes/HeroControllers.h"
#include "heroes/HeroesManager.h"
#include "heroes/HeroSkill.h"
#include "heroes/PetStates.h"
#include "runtime/base/Log.h"
#include "runtime/base/Random.h"
#include "runtime/physics/Collider.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Pool.h"
#include "runtime/scene/Template.h"
#include "save/Heroes.h"
#include "towers/barracks/SpawnAlly.h"
#include "units/Effects.h"
#include "units/FriendlyStates.h"
#include "units/TableUnits.h"
#include "units/UnitSounds.h"

namespace varnholt {

void HeroModel::OnCreate() {
    // The type to look for comes from the member that is passed in, so each line fills its own
    // reference.
    const auto find = [this]<class T>(Ref<T>& component) { component = GetComponentInChildren<T>(true); };
    find(heroMovementController);
    find(heroAttackController);
    find(heroHealthController);
    find(heroAnimationController);
    find(heroSkillController);
    find(unitSoundController);
    find(collider);
    // Must be done before InitializeControllers, since their Initialize already follows heroModel
    // to the buffs. The health controller is no HeroController and uses characterModel instead.
    for (HeroController* controller : GetComponentsInChildren<HeroController>(true))
        controller->heroModel = this;
    InitializeControllers();
}

// It comes into the battle, once.
void HeroModel::OnStart() {
    HeroesManager& heroes = HeroesManager::Instance();
    if (!IsPet()) heroes.AddToList(heroID, *this);
    // Comes before the question below whether a pet fights, because a pet's kinds of attack are
    // read from the row that is loaded here.
    ReloadData();
    if (!IsPet() || GameTools::IsPetHavingAtkState(*this))
        GameData::Instance().ListActiveAlly.push_back(this);
    buffsHolder->ResetBuffs();
    if (HavePet()) SummonPet();
    if (IsPet())
        heroFsmController = std::make_shared<PetFSMController>(*this);
    else
        heroFsmController = std::make_shared<HeroFsmController>(*this);
    // Started only after the pointer is stored, so that states which ask GetFSMController at once
    // get this machine.
    heroFsmController->Start();
    heroes.onChooseHero.Add(*this, &HeroModel::Instance_onChooseHero);
    heroes.onUnChooseHero.Add(*this, &HeroModel::Instance_onUnChooseHero);
}

// --- a life -----------------------------------------------------------------------------------------------

void HeroModel::SetParameter() {
    // The level is read anew at each life, so experience gained in between counts from the next
    // waking on. The row has to be in place before the skills are set up.
    if (IsPet()) {
        OriginalParameter = HeroParameter::GetPetParameter(PetConfigData());
        heroSkillController->InitPetSkills();
    } else {
        const int level = ReadWriteDataHero::Instance().GetCurrentHeroLevel(heroID);
        OriginalParameter = HeroParameter::Instance().GetHeroParameter(heroID, level);
        heroSkillController->InitHeroSkills();
    }
}

// The order matters. Skills are set up first and can already listen when OnAppear sends
// onAppearEvent. OnAppear then puts the plain row into the controllers, and only after that may
// the buffs raise it; the other way round their effect would be overwritten.
void HeroModel::ReloadData() {
    SetParameter();
    IsAlive = true;
    SetColliderEnabled(true);
    UnChooseHero();
    TellControllers(&CharacterController::OnAppear);
    buffsHolder->TellAgain();
    if (!IsPet()) GameplayUIHeroManager::Instance().InitListHeroesSelected(heroID);
}

// Needs the state machine, so it may only be called after OnStart. The hero stays on the map: he
// can no longer be tapped, his button rests, and Resurge follows after the respawn time of his
// row.
void HeroModel::Dead() {
    SetColliderEnabled(false);
    IsAlive = false;
    heroFsmController->OnInput(StateInputType::Die);
    IsSpecialState = false;
    TellControllers(&CharacterController::OnDead);
    if (!IsPet()) GameplayUIHeroManager::Instance().DisableHeroesUI(heroID);
    CustomInvoke(&HeroModel::Resurge, GetDieDuration());
    SpawnFX::TakeOff(transform());
    nap = SpawnFX::Instance().GetEffect(SpawnFX::EFFECT_NAP);
    nap->Init(*dreams);
    unitSoundController->PlayDie();
}

void HeroModel::Resurge() {
    // RestoreHealth can wake him before the time is up; without this the timer would wake him a
    // second time and reset his life.
    CustomCancelInvoke(&HeroModel::Resurge);
    EndNap();
    // Without this his old post would still be set when the state machine leaves death, and he
    // might set out for it.
    SetAssignedPosition(transform().Position());  // it gets up where it lies
    heroFsmController->OnInput(StateInputType::Resurge);
    ReloadData();
    heroAnimationController->Gesture("WakeUp");
    SpawnFX::Instance().GetEffect("Dust").Init(0.4f, Vector2(transform().Position()));
    SpawnFX::Instance().GetEffect(SpawnFX::EFFECT_HEAL_0).Init(1, transform());
    unitSoundController->PlayRespawn();
    heroHealthController->UpdateHealthView();
}

void HeroModel::ReturnPool(float) {
    IsAlive = IsSpecialState = false;
    EndNap();
    SpawnFX::TakeOff(transform());
    // The list holds bare pointers, so he has to leave it before Push hands the object over for
    // its next use.
    std::erase(GameData::Instance().ListActiveAlly, this);
    TellControllers(&CharacterController::OnReturnPool);
    SpawnAlly::Instance().Push(*this);
}

void HeroModel::EndNap() {
    // Both waking and returning to the pool end the nap. Forgetting the effect keeps a second call
    // from returning it twice.
    if (nap) nap->ReturnPool();
    nap = nullptr;
}

// Pets can be tapped and felt as long as they are there.
void HeroModel::SetColliderEnabled(bool on) {
    if (!IsPet()) collider->SetEnabled(on);
}

// --- its health -------------------------------------------------------------------------------------------

void HeroModel::ProcessDamage(DamageType, const CommonAttackDamage& damage) {
    ChangeHealth(damage.physicsDamage, damage.magicDamage, damage.criticalStrikeChance);
}

void HeroModel::ChangeHealth(int damagePhysics, int damageMagic, int criticalStrikeChance) {
    // Negative damage would otherwise turn into healing. A critical strike doubles the physical
    // part only: 30 and 20 become 60 and 20.
    damagePhysics = std::max(damagePhysics, 0);
    if (criticalStrikeChance >= 1 && Random::Percent(criticalStrikeChance)) damagePhysics *= 2;
    heroHealthController->ChangeHealth(damagePhysics, std::max(damageMagic, 0));
}

// A beaten hero is woken instead, which fills his health by way of ReloadData.
void HeroModel::RestoreHealth() { IsAlive ? heroHealthController->RestoreHealth() : Resurge(); }
void HeroModel::IncreaseHealth(int hpAmount) { heroHealthController->AddHealth(hpAmount); }
int HeroModel::GetCurHp() const { return heroHealthController->CurrentHealth(); }
int HeroModel::GetMaxHp() const { return heroHealthController->OriginHealth; }

// --- its pet ----------------------------------------------------------------------------------------------

const PetConfigData& HeroModel::PetConfigData() const {
    // The pet with the ID 1003 belongs to hero 3 and reads entry 3. An ID without an entry makes
    // at() throw.
    return CommonData::Instance().petConfig.dataArray.at(size_t(heroID % 1000));
}

bool HeroModel::HavePet() const { return !IsPet() && GameTools::IsUltimateHero(heroID); }

void HeroModel::SummonPet() {
    constexpr Vector3 kBesideOwner{0, -0.3f};
    SceneObject& object =
        Pool::For(Template::Load("Pet/pet_" + std::to_string(HeroParameter::GetPetID(heroID))))
            .TakeInactive();
    // The owner and the place are set while the object is still inactive. The pet takes the place
    // where it stands as its post when its life begins, so it must not start before it has been
    // moved.
    pet = object.Ensure<HeroModel>();
    pet->petOwner = this;
    object.SetPosition(transform().Position() + kBesideOwner);
    object.SetActive(true);
}

// A pet's answer depends on its row, so this is false for one that has not loaded it yet.
bool GameTools::IsPetHavingAtkState(const HeroModel& model) {
    return model.IsPet() && (model.IsPhysicsAttack() || model.IsMagicAttack());
}

// --- the player chooses it --------------------------------------------------------------------------------

// The next tap sends a hero.
void HeroModel::OnTap() {
    if (!IsPet()) InputFilterManager::Instance().IgnoreSecondTap();
    GameEventCenter::Instance().Trigger(IsPet() ? GameEventType::OnSelectPet : GameEventType::OnSelectHero,
                                        heroID);
}

// The ring reaches as far as the hero does.
void HeroModel::ChooseHero() {
    constexpr float kRadius = 1.5625f;  // of its picture
    // The scale is the range divided by the picture's own radius: a range of 3.125 units gives a
    // scale of 2.
    selectedImage->SetLocalScale(GetRangerRange() / kRadius);
    selectedImage->SetActive(true);
    // Made at the first choice, as a child that walks along, and from then on only shown and
    // hidden.
    if (!selectIndicator)
        selectIndicator = SceneObject::Copy(Template::Load("FXs/SelectIndicator"), &transform());
    selectIndicator->SetActive(true);
}

// Also called at the start of each life, when there may be no indicator yet.
void HeroModel::UnChooseHero() {
    if (selectedImage) selectedImage->SetActive(false);
    if (selectIndicator) selectIndicator->SetActive(false);
}

void HeroModel::Instance_onChooseHero(int currentHeroID) {
    // Choosing one hero drops all others, since each of them hears the event and compares the ID.
    if (currentHeroID != heroID) return UnChooseHero();
    ChooseHero();
    unitSoundController->PlaySelect();
}

void HeroModel::Instance_onUnChooseHero(int currentHeroID) {
    if (currentHeroID == heroID) UnChooseHero();
}

void HeroModel::AddExp(int amountEXP) {
    ReadWriteDataHero::Instance().AddExp(heroID, amountEXP);
    Log::Info("Hero " + std::to_string(heroID) + " add exp " + std::to_string(amountEXP));
}

// --- what it is asked -------------------------------------------------------------------------------------

bool HeroModel::IsPhysicsAttack() const {
    // Pets are judged by their own row, heroes by the common table.
    return IsPet() ? OriginalParameter.attack_physics_min > 0
                   : HeroParameter::Instance().IsPhysicsAttack(heroID);
}
bool HeroModel::IsMagicAttack() const {
    return IsPet() ? OriginalParameter.attack_magic_min > 0 : HeroParameter::Instance().IsMagicAttack(heroID);
}
bool HeroModel::CanAttackAirEnemy() const {
    return IsPet() ? OriginalParameter.canAttackAir > 0 : HeroParameter::Instance().CanAttackAir(heroID);
}
// This one includes buffs; the two below come straight from the row.
float HeroModel::GetRangerRange() const { return heroAttackController->CurrentAttackRangeMax; }
float HeroModel::GetMeleeRange() const { return InUnits(OriginalParameter.attack_range_average); }
float HeroModel::GetAttackRangeMin() const { return InUnits(OriginalParameter.attack_range_min); }
float HeroModel::GetSpeed() const { return heroMovementController->speed; }
IAnimationController* HeroModel::GetAnimationController() const { return heroAnimationController; }
float HeroModel::GetAtkCooldownDuration() const { return heroAttackController->CooldownTime; }
Vector3 HeroModel::GetAssignedPosition() const { return heroMovementController->assignedPosition; }
void HeroModel::SetAssignedPosition(const Vector3& assignedPos) {
    heroMovementController->assignedPosition = assignedPos;
}

void HeroModel::DoRangeAttack() {
    // Skills hear of the attack before the first bullet is on its way.
    OnAttackEvent();
    heroAttackController->PrepareToRangeAttack();
}

COMPONENT(HeroModel, CharacterModel) {
    FIELDS(heroID, selectedImage, dreams);
    CALLS(Dead, OnHitEnemy, OnSpecialState, OnBeHit, OnAttack);
}

}  // namespace varnholt
