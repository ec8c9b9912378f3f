#include "units/Pickups.h"

#include "runtime/render/SpriteRenderer.h"
#include "runtime/scene/Describe.h"
#include "units/Effects.h"

namespace varnholt {

void DroppedAmount::Init(Vector2 place, int amount) {
    amountText->SetText("+ " + std::to_string(amount));
    GetComponent<EffectController>()->Init(lifeTime, place);
}

COMPONENT(DroppedAmount) {
    Field("lifeTime", &Self::lifeTime);
    Field("amountText", &Self::amountText);
}
COMPONENT(GemController, DroppedAmount) {}
COMPONENT(DroppedGoldController, DroppedAmount) {}

}  // namespace varnholt
