/*
 * Lets the player pick a language and carries the choice through the running game. A tap on a
 * choice stores its ID in Config, has the language data read again and rewrites the texts already
 * made. Config holds the shared state, and both kinds of button read it back to draw themselves.
 */
#include "screens/Languages.h"

#include "app/CommonData.h"
#include "app/Config.h"
#include "app/Localization.h"
#include "app/ScreenParts.h"
#include "data/Texts.h"
#include "runtime/scene/Describe.h"
#include "save/Maps.h"
#include "screens/MainMenu.h"

namespace varnholt {

void LanguageButtonController::OnClick() {
    ButtonController::OnClick();
    MainMenu::UIRootController::Instance().languageChoosePanelController().Open();
}

void LanguageButtonController::UpdateButtonImage() {
    imageButton->sprite = Sprite::Load("CountryFlags/flag_" + Config::Instance().LanguageID());
}

void LanguageChooseButtonController::ShowWhetherSelected() {
    const bool isSelected = Config::Instance().LanguageID() == languageID;
    selectedImage->SetActive(isSelected);
    if (isSelected) flag->Play("Wave");
}

// Screens that are open, or made and hidden, were written in the language before.
static void WriteScreensAnew() {
    for (SceneObject* root : SceneObject::Roots()) {
        for (auto* word : root->GetComponentsInChildren<LocalizeComponent>(true)) word->SetLocalizeContent();
        for (auto* message : root->GetComponentsInChildren<NotificationDescriptionSetter>(true))
            message->SetDescription();
    }
}

void LanguageChooseButtonController::OnClick() {
    ButtonController::OnClick();
    // The ID is set before the data is read again, and the screens are rewritten last, so no text
    // is rewritten while the old language still counts.
    Config::Instance().SetLanguageID(languageID);
    CommonData::Instance().multiLanguaguageDataReader->ReloadParameters();
    ReadWriteDataTheme::Instance().ReadParameterUnlockTheme();
    WriteScreensAnew();
    // Covers this button and its siblings, so the earlier choice loses its mark as this one gains
    // it.
    for (auto* choice :
         transform().Parent()->object().GetComponentsInChildren<LanguageChooseButtonController>())
        choice->ShowWhetherSelected();
    // Without a main menu there is nothing to close or redraw, and the change itself is already
    // complete.
    if (auto* menu = MainMenu::UIRootController::Existing()) {
        menu->languageChoosePanelController().Close();
        menu->languageButtonController->UpdateButtonImage();
    }
}

COMPONENT(LanguageButtonController, ButtonController) { FIELDS(imageButton); }
COMPONENT(LanguageChooseButtonController, ButtonController) { FIELDS(languageID, selectedImage, flag); }

}  // namespace varnholt
