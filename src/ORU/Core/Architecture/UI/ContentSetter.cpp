#include "ORU/Core/Architecture/UI/ContentSetter.h"

#include "runtime/scene/Describe.h"
#include "runtime/ui/Graphic.h"

namespace varnholt::ORU::Core::Architecture::UI {

void ContentSetter::Refresh() {
    if (!initialized) Initialize();
    SetContent();
}

void ContentSetter::Initialize() {
    OnInitialize();
    initialized = true;
}

void ContentSetter::OnCreate() {
    Initialize();
    if (setContentAtCreation) SetContent();
}

void ContentSetter::OnEnable() {
    if (setContentWhenEnabled) SetContent();
}

void ContentSetter::OnFrame() {
    if (setContentEachFrame) SetContent();
}

runtime::Image& ImageContentSetter::Image() {
    if (!image) image = GetComponent<runtime::Image>();
    return *image;
}

runtime::Text& TextContentSetter::Text() {
    if (!text) text = GetComponent<runtime::Text>();
    return *text;
}

void UIChildrenRefresher::Refresh() {
    for (int i = 0; i < transform().ChildCount(); ++i)
        if (auto* refresher = transform().Child(i).GetComponent<IUIRefresher>()) refresher->Refresh();
}

COMPONENT(ContentSetter) {
    Field("setContentEachFrame", &Self::setContentEachFrame);
    Field("setContentAtCreation", &Self::setContentAtCreation);
    Field("setContentWhenEnabled", &Self::setContentWhenEnabled);
    Call("Refresh", &Self::Refresh);
    Call("Initialize", &Self::Initialize);
}
COMPONENT(ImageContentSetter, ContentSetter) { Field("image", &Self::image); }
COMPONENT(TextContentSetter, ContentSetter) { Field("text", &Self::text); }
COMPONENT(UIChildrenRefresher) { Call("Refresh", &Self::Refresh); }
COMPONENT(UIRefresherEvent) {
    Field("onRefresh", &Self::onRefresh);
    Call("Refresh", &Self::Refresh);
}

}  // namespace varnholt::ORU::Core::Architecture::UI
