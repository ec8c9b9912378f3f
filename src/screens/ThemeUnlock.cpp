/*
 * Checks what a theme asks for before it can be unlocked, shows it row by row, and unlocks it. One
 * table ties each condition's id to the function that reads its text and to its row on the screen.
 * The popup evaluates the conditions into listConditionsValue, from which the unlock button takes
 * its state; AreThemeConditionsMet uses the same table without any popup.
 */
#include "screens/ThemeUnlock.h"

#include <algorithm>

#include "app/GameTools.h"
#include "runtime/base/Log.h"
#include "runtime/scene/Describe.h"
#include "save/Currencies.h"
#include "save/Heroes.h"
#include "save/Maps.h"
#include "screens/MapThemes.h"
#include "screens/WorldMap.h"

namespace varnholt {

// Shows the row itself, as the popup hides all rows before it fills those it needs.
void UnlockConditionContent::InitContent(int conditionType, int themeID, bool isPassDescription) {
    Show();
    descriptionText->text = ReadWriteDataTheme::Instance().GetDescription(conditionType, themeID);
    unlockStateToggle->SetIsOn(isPassDescription);
    stillOpen->SetActive(!isPassDescription);
}

// The index is the row on the screen, not the condition's id. A row that the list doesn't have
// throws.
void UnlockConditionGroupController::InitConditionContent(int index, int conditionType, int themeID,
                                                          bool isPassedCondition) {
    listUnlockConditionContents.at(size_t(index))->InitContent(conditionType, themeID, isPassedCondition);
}

void UnlockConditionGroupController::HideAll() {
    for (const Ref<UnlockConditionContent>& row : listUnlockConditionContents) row->Hide();
}

void UnlockThemePopupController::Init(int themeID) {
    currentThemeIDToUnlock = themeID;
    ReadWriteDataTheme::Instance()
        .ReadParameterUnlockTheme();  // a new player's language came after the first reading
    OpenWithScaleAnimation();
    // All rows go first, since the next call shows only those this theme asks for. The button
    // comes last because it depends on the results of that call.
    unlockConditionGroupController->HideAll();
    InitAllUnlockCondition(themeID);
    InitUnlockButton();
}

// --- conditions ------------------------------------------------------------------------------------------------

// Of texts like "ha_3" and "2_4".
static int NumberBehind(std::string_view text, size_t begin) {
    // A start beyond the end would make substr throw its own error, so it is held at the end and
    // leaves an empty piece to read.
    const auto number = GameTools::ReadWholeNumber(text.substr(std::min(begin, text.size())));
    if (!number) throw std::runtime_error("no condition for a theme: " + std::string(text));
    return int(*number);
}

static bool IsMapPassed(std::string_view text) {
    // More than, not equal: for the number 4 the unlocked map must be at least 5, as an unlocked
    // map 4 is still to be passed.
    return ReadWriteDataMap::Instance().GetMapIDUnlocked() > NumberBehind(text, 2);
}
static bool AreStarsEarned(std::string_view text) {
    return ReadWriteDataPlayerCurrency::Instance().GetCurrentStar() >= NumberBehind(text, 2);
}
static bool AreHeroesOwned(std::string_view text) {
    // The number starts behind three characters: "ha_3" asks for 3 heroes.
    return ReadWriteDataHero::Instance().GetHeroOwnedAmount() >= NumberBehind(text, 3);
}
static bool IsHeroAtLevel(std::string_view text) {
    // "2_4" splits at index 1 into hero 2 and level 4. The level is asked for only if the hero is
    // owned.
    const size_t between = text.find('_');
    const int hero = NumberBehind(text.substr(0, between), 0), level = NumberBehind(text, between + 1);
    const auto& heroes = ReadWriteDataHero::Instance();
    return heroes.IsHeroOwned(hero) && heroes.GetCurrentHeroLevel(hero) >= level;
}
static bool IsPetThere(std::string_view text) {
    const int hero = NumberBehind(text, 2);
    const auto& heroes = ReadWriteDataHero::Instance();
    return heroes.IsHeroOwned(hero) && heroes.IsPetUnlocked(hero);
}

struct Condition {
    int id;  // in the table
    bool (*isMet)(std::string_view text);
    std::string_view note;
};
// In the order of their rows on the screen.
static constexpr Condition kConditions[] = {
    {0, IsMapPassed, "dieu kien: vuot qua map "},
    {1, AreStarsEarned, "dieu kien: dat so sao "},
    {2, AreHeroesOwned, "dieu kien: dat du so luong hero "},
    {3, IsHeroAtLevel, "dieu kien: so huu hero thu nhat dat level "},
    {4, IsHeroAtLevel, "dieu kien: so huu hero thu hai dat level "},
    {6, IsPetThere, "dieu kien: hero thu nhat so huu pet "},
};

// None for rows of the table that mean nothing.
static const Condition* FindCondition(int id) {
    const auto* found = std::find_if(std::begin(kConditions), std::end(kConditions),
                                     [id](const Condition& condition) { return condition.id == id; });
    return found == std::end(kConditions) ? nullptr : found;
}

// Ids that the table doesn't know are passed over and don't hold a theme back. A theme with no
// conditions is met.
bool AreThemeConditionsMet(int themeID) {
    for (const auto& [id, text] : ReadWriteDataTheme::Instance().GetListCondition(themeID))
        if (const Condition* condition = FindCondition(id); condition && !condition->isMet(text))
            return false;
    return true;
}

void UnlockThemePopupController::InitAllUnlockCondition(int themeID) {
    // Back to NotRequired everywhere, or an unmet condition of the theme shown before could keep
    // the button locked.
    listConditionsValue = {};
    for (const auto& [id, text] : ReadWriteDataTheme::Instance().GetListCondition(themeID)) {
        const Condition* known = FindCondition(id);
        if (!known) continue;
        Log::Info(std::string(known->note) + text);
        // The position in kConditions, which differs from the id: id 6 stands in row 5. A new
        // entry there also needs a place in listConditionsValue and a row on the screen.
        const int row = int(known - kConditions);
        const bool met = known->isMet(text);
        listConditionsValue[size_t(row)] = met ? Met : NotMet;
        unlockConditionGroupController->InitConditionContent(row, id, themeID, met);
    }
}

// Only NotMet counts against the theme; rows it doesn't ask for stay NotRequired.
bool UnlockThemePopupController::IsAllConditionPass() const {
    return std::count(listConditionsValue.begin(), listConditionsValue.end(), NotMet) == 0;
}

void UnlockThemePopupController::OnClick_UnlockTheme() {
    auto& store = ReadWriteDataTheme::Instance();
    store.SaveThemeUnlockData(currentThemeIDToUnlock);
    // Read back after saving, so that the map spawns and remembers the theme the store now holds
    // as unlocked.
    const int theme = store.GetThemeIDUnlocked();
    auto& map = WorldMap::UIRootController::Instance().MapThemesController();
    map.SpawnTheme(theme);
    store.SaveLastThemePlayed(theme);
    map.RefreshUnlockThemesStatus();
    map.RefreshSelectThemesButtonStatus();
    CloseWithScaleAnimation();
}

COMPONENT(UnlockConditionContent) { FIELDS(descriptionText, unlockStateToggle, stillOpen); }
COMPONENT(UnlockConditionGroupController) { FIELDS(listUnlockConditionContents); }
COMPONENT(UnlockThemePopupController, GameplayPopupController) {
    FIELDS(unlockButton, unlockConditionGroupController);
    CALLS(OnClick_UnlockTheme);
}

}  // namespace varnholt
