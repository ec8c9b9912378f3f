// The way from the cup into a battle: what an entry costs, and when the next one is free.
#pragma once

#include "app/CustomComponent.h"
#include "runtime/ui/Graphic.h"

namespace varnholt {

class StartGamePopupController;
class TournamentPopupController;

class TournamentEntryController : public CustomComponent {
public:
    Ref<StartGamePopupController> lineUp;
    Ref<Text> price, nextFree;
    Ref<SceneObject> gem;     // beside the price
    Ref<SceneObject> noFilm;  // covers the button that asks for one

    static constexpr std::string_view NEXT_FREE_TIME_KEY = "NEXTFTKEY";

    void Refresh();
    void LookForFilm();
    void OnStartWithGemButtonClicked();
    void OnStartWithAdsButtonClicked();
    void IncreaseNumOfPlayTime();

protected:
    void OnCreate() override;

private:
    bool IsReadyToStart() const;  // tells the player if the cloud is out of reach
    void Enter();

    Ref<TournamentPopupController> cup;
    bool isFilmThere = false;
};

}  // namespace varnholt
