#pragma once

#include "app/CustomComponent.h"
#include "runtime/render/Renderer.h"

namespace varnholt {

// Draws what stands lower on the map in front of what stands higher. Later rules here override earlier ones.
class SmartSortingLayer : public CustomComponent {
public:
    bool setOneTime = false, setRealTime = false;  // when it appears; in every frame, for what moves
    bool lowerIsCover = false, higherIsCover = false;
    bool flyObject = false;
    bool isDependOnOther = false;  // `offset` above another one
    Ref<Renderer> targetSprite;
    int offset = 0;

    void SetSortingOrder(int order) { spriteRenderer->sortingOrder = order; }

protected:
    void OnCreate() override { spriteRenderer = GetComponent<Renderer>(); }
    void OnEnable() override;
    void OnLateFrame() override;

private:
    void SetOrder();

    Ref<Renderer> spriteRenderer;
};

}  // namespace varnholt
