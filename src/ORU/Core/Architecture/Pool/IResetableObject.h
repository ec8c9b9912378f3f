#pragma once

namespace varnholt::ORU::Core::Architecture::Pool {

// What has a state that can be kept and brought back, for objects that are used again.
class IResetableObject {
public:
    virtual ~IResetableObject() = default;
    virtual void SaveCurrentState() = 0;
    virtual void ResetToLastSavedState() = 0;
};

}  // namespace varnholt::ORU::Core::Architecture::Pool
