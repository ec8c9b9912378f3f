// What the player has, in the corner of many screens.
#pragma once

#include "app/CustomComponent.h"
#include "runtime/animation/Animator.h"
#include "runtime/ui/Graphic.h"

namespace varnholt {

class TotalGem : public CustomComponent {
public:
    Ref<Text> textGem;
    Ref<Animator> gemTextAnimator;

    void UpdateGemMessage();
    void PlayAnimationNotEnoughGem() { gemTextAnimator->SetTrigger("Anim"); }

protected:
    void OnCreate() override;
    void OnEnable() override { UpdateGemMessage(); }
};

// Of all that can be earned: "12/54".
class TotalStar : public CustomComponent {
public:
    Ref<Text> textStar;
    int totalMap = 0, maxStarPerMap = 3;

    void UpdateStar();

protected:
    void OnStart() override { UpdateStar(); }
};

}  // namespace varnholt
