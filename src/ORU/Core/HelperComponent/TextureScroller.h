#pragma once

#include "app/CustomComponent.h"
#include "runtime/render/SpriteRenderer.h"

namespace varnholt::ORU::Core::HelperComponent {

// Lets a picture run through its frame without end: water, clouds.
class TextureScroller : public Component {
public:
    Ref<SpriteRenderer> targetRenderer;  // that of its own object if left open
    Vector2 speed{-1, 0};                // in widths and heights a second; to the right and up

protected:
    void OnPlaced() override;
    void OnFrame() override;
};

}  // namespace varnholt::ORU::Core::HelperComponent
