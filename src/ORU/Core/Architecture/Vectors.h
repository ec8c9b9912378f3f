// Where things are to be: sources of positions, and what changes a vector on its way.
#pragma once

#include <algorithm>
#include <memory>
#include <vector>

#include "runtime/base/Math.h"
#include "runtime/scene/Describe.h"

namespace varnholt::ORU::Core::Architecture {

class IPositionProvider {
public:
    virtual ~IPositionProvider() = default;
    // Not const, so an implementation may change its own state when it is asked.
    virtual runtime::Vector3 Position() = 0;
};

// Replaces single axes of a vector, then moves it.
struct Vector3Modifier {
    runtime::Vector3 offsetVector;
    runtime::Vector3 overrideVector;
    // An axis whose flag is false keeps its input, and that part of overrideVector is ignored.
    bool overrideX = false, overrideY = false, overrideZ = false;

    runtime::Vector3 GetModified(const runtime::Vector3& input) const;
    static Vector3Modifier Unchange() { return {}; }

    DESCRIBED_RECORD();
};

template <class T>
class IBoostComponent {
public:
    virtual ~IBoostComponent() = default;
    virtual T BoostValue() const = 0;
};

// Boosts are shared pointers, so whoever adds one can keep its pointer, to remove that same boost
// later.
template <class T>
class IBoostContainter {
public:
    using Component = std::shared_ptr<IBoostComponent<T>>;

    virtual ~IBoostContainter() = default;
    virtual T BoostedValue() const = 0;
    virtual void AddBoostComponent(Component component) = 0;
    virtual void RemoveBoostComponent(const Component& component) = 0;
    virtual void ClearBoostComponents() = 0;
};

// Keeps the boosts in the order they were added and leaves BoostedValue to the derived class,
// which decides how they combine.
template <class T>
class CumulativeBoostContainter : public IBoostContainter<T> {
public:
    using typename IBoostContainter<T>::Component;

    // The component must not be null, since Vector3BoostContainer::BoostedValue dereferences each
    // entry.
    void AddBoostComponent(Component component) override { componentsList.push_back(std::move(component)); }
    void RemoveBoostComponent(const Component& component) override {
        // This compares pointers, not values, so another boost of equal value is no match. A boost
        // added twice counts twice, and one removal takes away only its first entry. One that is
        // not in the list changes nothing.
        const auto first = std::find(componentsList.begin(), componentsList.end(), component);
        if (first != componentsList.end()) componentsList.erase(first);
    }
    void ClearBoostComponents() override { componentsList.clear(); }

protected:
    std::vector<Component> componentsList;
};

class Vector3BoostComponent : public IBoostComponent<runtime::Vector3> {
public:
    // Read anew for each sum, so a change here shows in the next BoostedValue without adding the
    // boost again.
    runtime::Vector3 boostValue;

    explicit Vector3BoostComponent(const runtime::Vector3& value = {}) : boostValue(value) {}
    runtime::Vector3 BoostValue() const override { return boostValue; }
};

class Vector3BoostContainer : public CumulativeBoostContainter<runtime::Vector3> {
public:
    runtime::Vector3 BoostedValue() const override;  // the sum of all
};

}  // namespace varnholt::ORU::Core::Architecture
