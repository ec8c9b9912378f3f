// The cup's battle: its clock, and what it came to.
#pragma once

#include "runtime/animation/Animator.h"
#include "screens/cup/Leaderboard.h"

namespace varnholt {

// Seen in endless battles only.
class BattleTimeCounter : public Component {
public:
    Ref<Text> timeValue;
    Ref<Animator> beat;  // once a minute

    void UpdateTime();

protected:
    void OnStart() override;
    void OnFrame() override;

private:
    int shownSeconds = -1;
};

class TournamentResultPopupController : public GameplayPopupController {
public:
    Ref<Text> timeResult;
    Ref<TourLeaderboard> leaderboard;
    Ref<SceneObject> waiting;  // in its place until the group is known

    void Init() override;
    bool GoBack() override { return true; }  // it wants an answer
    void Continue();                         // to the world map

private:
    void InitResult();
    void ShowPlace();
    void ShowList();
    void StopWaiting();
    Routine AwaitSending();
    Routine ReadNewGroup();

    int milliseconds = 0;
    bool awaitsGroup = false;
};

}  // namespace varnholt
