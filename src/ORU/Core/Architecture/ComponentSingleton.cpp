#include "ORU/Core/Architecture/ComponentSingleton.h"

#include "runtime/scene/Describe.h"

namespace varnholt::ORU::Core::Architecture {

using runtime::SceneObject;

static bool IsKept(const runtime::Transform& transform) {
    const runtime::Transform* root = &transform;
    while (root->Parent()) root = root->Parent();
    return root->object().IsKeptAcrossScenes();
}

void FirstWakeService::OnCreate() {
    const bool kept = IsKept(transform());
    const std::vector<SceneObject*> roots = SceneObject::Roots();  // by copy: a woken component may add some
    for (const SceneObject* root : roots) {
        if (root->IsKeptAcrossScenes() != kept) continue;
        for (IFirstWakeComponent* component : root->GetComponentsInChildren<IFirstWakeComponent>()) {
            if (component->Awoke()) continue;
            component->FirstWake();
            component->Awoke(true);
        }
    }
}

void OneTimeFixedStepService::RemoveFixedStepObject(IOneTimeFixedStepObject& object) {
    const auto first = std::find(fixedStepObjects.begin(), fixedStepObjects.end(), &object);
    if (first != fixedStepObjects.end()) fixedStepObjects.erase(first);
}

void OneTimeFixedStepService::OnFixedStep() {
    const int frame = runtime::Clock::FrameCount();
    if (frame == lastFrameCount) return;
    lastFrameCount = frame;
    std::erase_if(fixedStepObjects, [](const auto& object) { return !object; });
    // The last one first. A step may take objects away or add some, which wait for the next frame.
    for (size_t i = fixedStepObjects.size(); i-- > 0;) {
        if (i >= fixedStepObjects.size()) continue;
        IOneTimeFixedStepObject* object = fixedStepObjects[i];
        if (object && object->Active())
            runtime::Guard(this, "OneTimeFixedStep", [&] { object->OneTimeFixedStep(); });
    }
}

void OneTimeFixedStepObject::OnCreate() {
    ComponentSingleton<IOneTimeFixedStepService>::Instance()->AddFixedStepObject(*this);
}

COMPONENT(FirstWakeService) { Order(-1000); }
COMPONENT(OneTimeFixedStepService) {}

}  // namespace varnholt::ORU::Core::Architecture
