// A pool that a scene has for any of its objects.
#pragma once

#include "ORU/Core/Architecture/Pool/MultiPrototypesPool.h"

namespace varnholt {

class GeneralPoolMember
    : public ORU::Core::Architecture::Pool::MultiPrototypesPoolMemberComponent<GeneralPoolMember> {
public:
    void TryReturnToPool();  // does nothing for one that belongs to none
};

class GeneralObjectPool : public runtime::Component {
public:
    using ObjectPool = ORU::Core::Architecture::Pool::MultiPrototypesPool<GeneralPoolMember>;

    const std::shared_ptr<ObjectPool> pool = std::make_shared<ObjectPool>();

    static GeneralObjectPool& Current() { return *current; }  // the newest

protected:
    void OnCreate() override { current = this; }

private:
    static inline runtime::Ref<GeneralObjectPool> current;
};

}  // namespace varnholt
