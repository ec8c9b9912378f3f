#include "ORU/Core/HelperComponent/TextureScroller.h"

#include "runtime/scene/Describe.h"

namespace varnholt::ORU::Core::HelperComponent {

void TextureScroller::OnPlaced() {
    if (!targetRenderer) targetRenderer = GetComponent<SpriteRenderer>();
}

void TextureScroller::OnFrame() {
    const Vector2 scroll = targetRenderer->scroll + speed * Clock::DeltaTime();
    targetRenderer->scroll = {scroll.x - std::floor(scroll.x), scroll.y - std::floor(scroll.y)};
}

COMPONENT(TextureScroller) { FIELDS(targetRenderer, speed); }

}  // namespace varnholt::ORU::Core::HelperComponent
