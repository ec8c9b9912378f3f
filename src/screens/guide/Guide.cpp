/*
 * Opens the book at the towers and turns between its three pages, closing the others before the
 * wanted one is set up.
 */
#include "screens/guide/Guide.h"

#include "runtime/scene/Describe.h"
#include "save/Maps.h"
#include "services/Services.h"

namespace varnholt {

void GuidePage::LightTab(bool on) {
    constexpr Color kDim{0.953f, 0.863f, 0.753f, 1};
    tab->SetActive(on);
    tabName->color = on ? Color{} : kDim;
}

void GuidePopupController::Init() {
    OpenWithScaleAnimation();
    TurnTo(*guideTowerController);
    // Reported counting from one: map ID 4 is sent as 5.
    Analytics().SendEvent_OpenGuide(ReadWriteDataMap::Instance().GetMapIDUnlocked() + 1);
}

void GuidePopupController::TurnTo(GuidePage& page) {
    for (const Ref<GuidePage>& other : {guideTowerController, guideEnemyController, guideTipsController}) {
        if (other == &page) continue;
        if (other->isOpen) other->Close();
        // A page that has not been open yet has had no OnDisable to put out its tab, so it is done
        // here for closed pages too.
        other->LightTab(false);
    }
    page.Init();
}

COMPONENT(GuidePage, GeneralPopupController) { FIELDS(tab, tabName); }
COMPONENT(GuidePopupController, GameplayPopupController) {
    FIELDS(guideTowerController, guideEnemyController, guideTipsController);
    CALLS(OpenGuideTower, OpenGuideEnemy, OpenGuideTip);
}

}  // namespace varnholt
