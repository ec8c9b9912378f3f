/*
 * Waits for the battle's victory, then lets each living ally who isn't a soldier perform the
 * active skill animation for one second. The flag is never reset, so it happens once per
 * component.
 */
#include "units/VictoryCheer.h"

#include "battle/GameData.h"
#include "runtime/scene/Describe.h"
#include "units/CharacterAnimation.h"
#include "units/CharacterModel.h"

namespace varnholt {

void VictoryCheer::OnFrame() {
    constexpr float kSeconds = 1;
    const GameData& battle = GameData::Instance();
    if (cheered || !battle.IsVictory) return;
    cheered = true;
    for (CharacterModel* unit : battle.ListActiveAlly)
        if (unit->IsAlive && !unit->IsSoldier()) unit->Perform(CharacterAnimation::animActiveSkill, kSeconds);
}

COMPONENT(VictoryCheer) {}

}  // namespace varnholt
