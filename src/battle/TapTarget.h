#pragma once

namespace varnholt {

// Something on the battlefield that answers a tap: an enemy tells who it is, a build spot opens its menu. It stands on
// the object with the collider.
class TapTarget {
public:
    virtual ~TapTarget() = default;
    virtual void OnTap() = 0;
};

}  // namespace varnholt
