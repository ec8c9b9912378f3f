// The popups of a scene. Each is made when it is first asked for, and the back key closes them in the order of the
// list. A new screen needs no code but its own:
//
//     "ScenePopups": {"parent": "Popups", "popups": ["@UI/Prepare/screen", "@UI/Guide/screen"]}     the scene
//     "tap": "ScenePopups.Open(@UI/Guide/screen)"                                                   a button
//     ScenePopups::Of<GuidePopupController>().ShowPage(2);                                          code
//
// A scene may have several such groups: what lies over all scenes is one of its own.
#pragma once

#include "app/Popups.h"
#include "runtime/ui/Canvas.h"

namespace varnholt {

class ScenePopups : public CustomComponent {
public:
    Ref<Transform> parent;                 // where they hang
    std::vector<Ref<SceneObject>> popups;  // templates, or objects that the scene has already
    Ref<CanvasGroup> underneath;           // makes room while one of any group is open
    int order = 0;                         // groups with a higher one hear the back key first
    EventList onBack;                      // it came, and nothing was open

    void Open(Ref<SceneObject> popup);  // for buttons: with a click

    // The scene's popup whose outermost object has that class.
    template <class T>
    static T& Of() {
        for (ScenePopups* group : Groups())
            for (size_t i = 0; i < group->popups.size(); ++i)
                if (group->popups[i]->GetComponent<T>()) return group->Made(i).template Ensure<T>();
        throw std::logic_error("this scene has no popup " + std::string(NameOf<T>()));
    }
    static SceneObject& Made(const SceneObject& popup);
    static ScenePopups& Instance();  // any of them

protected:
    void OnCreate() override;
    void OnFrame() override;

private:
    static std::vector<ScenePopups*> Groups();  // the first to hear the back key first
    static void GoBack();
    bool CloseOne() const;
    SceneObject& Made(size_t index);
    bool IsCovering() const;

    std::vector<Ref<SceneObject>> made;  // one for each of `popups`
    static inline std::vector<Ref<ScenePopups>> all;
};

// Only who calls it needs to include the popup's class: `settingPopupController().Init();`
template <class T>
class PopupAccessor {
public:
    T& operator()() const { return ScenePopups::Of<T>(); }
};

}  // namespace varnholt
