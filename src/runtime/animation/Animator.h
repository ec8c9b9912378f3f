// Plays states by name, each from its start: clips of the figures on its object and below it, and keyed
// motion of any objects there. A figure needs no more than "Animator": {}. All its clips are states, and
// Art/rigs/states.json says which of them go round, what follows them and which operations they call. What
// differs stands in the template:
//
//     "Animator": {"play": "Appear", "states": {
//         "MeleeAttack": {"calls": {"OnHitEnemy": [0.2, 0.36], "Sounds: PlayClick": 0.2}},
//         "Effect": "ActiveSkill",                                   // the same under another name
//         "Open": {"then": "Shine", "motion": ["Lid r 0:0 0.3:70", ". sx 0:0 0.2:1.1 0.3:1"]}
//     }}
//
// A line of motion names an object (. is this one), then goes on as in Clip.h; x and y count in the object's
// units, y up, and r turns counter-clockwise.
#pragma once

#include "runtime/animation/AnimatorStates.h"
#include "runtime/animation/FigureRenderer.h"

namespace runtime {

class Animator : public Component {
public:
    std::string play = "Idle";  // when its object becomes active, unless another state was asked for before
    float speed = 1;
    float walkingSpeed = 0;  // world units a second at speed 1, so that feet don't slide; 0: as drawn
    bool unscaled = false;   // goes on while the game is paused
    AnimatorStates states;

    void Play(const std::string& state);  // one that there is not is logged, and nothing changes
    bool HasState(const std::string& state);
    const std::string& State() const { return current; }
    float Time() const { return time; }  // in seconds; of a state that goes round, in its round

    // A trigger is a state that the game asks for under the name of an occasion.
    void SetTrigger(const std::string& name) { Play(name); }
    bool HasTrigger(const std::string& name) { return HasState(name); }

protected:
    void OnEnable() override;
    void OnDisable() override;
    void OnFrame() override;

private:
    struct Moved {
        Ref<SceneObject> object;
        PartMotion by;
        Vector3 scale;  // at rest
        Ref<Renderer> renderer;
    };
    const AnimatorState* Find(const std::string& name) const;
    void FindFigures();
    void Show();
    void Move(SceneObject& moved, const PartMotion& to);
    static void SetOpacity(Moved& moved, float opacity);
    bool Call(float from, float to);  // false: one of them began another state or ended this object
    void CallNearest(const std::string& operation);

    std::vector<Ref<FigureRenderer>> figures;
    std::vector<Moved> movedObjects;
    std::string current;
    const AnimatorState* state = nullptr;
    float time = 0, length = 1, stride = 0;
    int plays = 0;
    bool over = false;
    bool fresh = true;  // nothing was asked for since its object became active
    bool searched = false;
};

}  // namespace runtime
