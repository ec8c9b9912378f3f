/*
 * Sends an object back to the pool it keeps, if any, and describes both components.
 */
#include "ORU/Core/Architecture/Pool/GeneralObjectPool.h"

#include "runtime/scene/Describe.h"

namespace varnholt {

void GeneralPoolMember::TryReturnToPool() {
    if (const Home home = Pool()) home->PushInstance(*this);
}

COMPONENT(GeneralPoolMember) { CALLS(TryReturnToPool); }
COMPONENT(GeneralObjectPool) {}

}  // namespace varnholt
