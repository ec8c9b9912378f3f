// A player on the world map, and the village's own screens.
#pragma once

#include "app/ScenePopups.h"
#include "data/Texts.h"
#include "runtime/ui/Control.h"
#include "save/Currencies.h"
#include "screens/Messages.h"
#include "screens/Visit.h"

namespace varnholt {

class Village : public Visit {
protected:
    // After so many victories, with three stars each.
    static void Arrive(int victories, int gems = 20) {
        for (int map = 0; map < victories; ++map) {
            ReadWriteDataMap::Instance().SaveStarEarned(map, 3);
            ReadWriteDataMap::Instance().IncreaseMapIdUnlock(map);
        }
        ReadWriteDataPlayerCurrency::Instance().Save(gems);
        Open(GameApplication::WorldMapSceneName);
    }
    static int Gems() { return ReadWriteDataPlayerCurrency::Instance().GetCurrentGem(); }
    static void TapOn(const SceneObject& button, int times = 1) {
        for (int i = 0; i < times; ++i) {
            hand::Tap(Vector2(button.Position()));
            Wait(0.05f);
        }
        Wait(0.7f);
    }
    // A part of a popup that is open.
    template <class Popup>
    static SceneObject& In(std::string_view part) {
        if (SceneObject* found = ScenePopups::Of<Popup>().object().FindChild(part)) return *found;
        throw std::runtime_error("there is no " + std::string(part));
    }
    template <class Popup>
    static void Tap(std::string_view part, int times = 1) {
        TapOn(In<Popup>(part), times);
    }
    template <class Popup>
    static bool CanTap(std::string_view part) {
        const SceneObject& button = In<Popup>(part);
        return button.IsActive() && button.GetComponent<Button>()->CanBeUsed();
    }
    template <class Popup>
    static std::string TextOf(std::string_view part) {
        return In<Popup>(part).template GetComponent<Text>()->text;
    }
    // What the message on the screen says; empty without one. It is gone after that.
    static std::string TakeMessage() {
        const std::string text = ShownMessage();
        if (!text.empty()) LifetimeCanvas::Instance().notifyPopupController->Close();
        return text;
    }
};

}  // namespace varnholt
