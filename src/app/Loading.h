#pragma once

#include <optional>

#include "app/PersistentComponent.h"
#include "runtime/ui/Graphic.h"

namespace varnholt {

// A sentence for the time behind the curtain, about a map.
class ShowTextTips : public CustomComponent {
public:
    Ref<Text> textTipShow;
    std::string textTipContent;
    std::optional<int> nextMap;  // none: the sentence is about the map of the battle at hand

    void GetContentTextTip();
    void ShowContentTextTip() { textTipShow->text = textTipContent; }
    void EnableTextTip() { SetActive(true); }
    void DisableTextTip() { SetActive(false); }
};

// The curtain before every change of scene: two doors that close over the screen and open when the new scene
// is ready. The menus are ready when they have been loaded, a battle when its wave loader says so.
//
//     Loading::Instance().ShowLoading();
//     co_await Seconds{1};
//     GameApplication::Instance().LoadScene(GameApplication::GameplaySceneName);
class Loading : public PersistentComponent<Loading> {
public:
    Ref<SceneObject> gate;  // with all that follows; takes the taps from the screen while it is there
    Ref<SceneObject> leftDoor, rightDoor;
    Ref<SceneObject> leftLightning, rightLightning;  // lit while it is closed
    Ref<ShowTextTips> showTextTips;
    float timeToClose = 0.3f, timeToOpen = 0.5f;
    float longestRead = 3.5f;  // seconds that a sentence keeps it closed

    // Closes it, unless it is on its way or closed already. Where no battle follows, it speaks of the next map.
    void ShowLoading(std::optional<int> nextMap = {});
    void LoadSceneCompleted();  // counts the scene; opens from the second one on
    bool IsLoading() const { return isLoading; }

protected:
    void OnFirstCreate() override;

private:
    void OnShowLoadComplete();
    void OnSceneLoaded();
    Routine IEOnReloadComplete();
    void HideLoading();
    void OnHideLoadComplete();
    void ShowLight(bool on);

    bool isLoading = false;
    double tipSince = 0;  // real time
};

}  // namespace varnholt
