// Components that turn an object to a place, or let it move as another one does.
#pragma once

#include <array>

#include "ORU/Core/OutsiteTargetTransform.h"

namespace varnholt::ORU::Core::HelperComponent {

// Points the object's x axis, or else its y axis, at a place.
class LookAtTartget2D : public OutsiteTargetTransform {
public:
    Ref<PositionProvider> destination;
    bool useRightAxis = true;

protected:
    void OnFrame() override;
};

// Keeps one object from its anchor as far as another is from its own.
class DeltaPositionSync : public Component {
public:
    Ref<Transform> sourceAnchor, sourceObject;
    Ref<Transform> targetAnchor, targetObject;
    bool ignoreZ = true;

    // Goes over to the new pair within that time.
    void ChangeSources(Ref<Transform> newAnchor, Ref<Transform> newObject, float transitionTime);

protected:
    void OnLateFrame() override;
    void OnDisable() override;

private:
    Routine Blend(float seconds);

    Ref<Transform> oldSourceAnchor, oldSourceObject;
    float transitionProgress = 1;
    Routine transition;
};

// Makes its own object the one that a DeltaPositionSync follows, or the anchor of that.
class DeltaPositionSourceSetter : public Component {
public:
    enum class SourceType { sourceObject, sourceAnchor };
    friend constexpr auto NamesOf(SourceType) {
        using Name = std::pair<std::string_view, SourceType>;
        return std::array{Name("sourceObject", SourceType::sourceObject),
                          Name("sourceAnchor", SourceType::sourceAnchor)};
    }

    Ref<DeltaPositionSync> deltaPositionSync;
    SourceType sourceType = SourceType::sourceAnchor;
    float transitionTime = 0;
    bool setWhenEnabled = false;

    void Set();

protected:
    void OnEnable() override;
};

}  // namespace varnholt::ORU::Core::HelperComponent
