/*
 * Writes content into interface components at creation, on enabling or in each frame, as their
 * flags choose. Refresh writes it on demand, whatever the flags say. The derived class supplies
 * the content through SetContent, and other refreshers pass the call on to children or to an
 * event.
 */
#include "ORU/Core/Architecture/UI/ContentSetter.h"

#include "runtime/scene/Describe.h"
#include "runtime/ui/Graphic.h"

namespace varnholt::ORU::Core::Architecture::UI {

void ContentSetter::Refresh() {
    // Refresh may come before OnCreate, and SetContent may rely on what OnInitialize prepares.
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
    // The one found is stored in the field, so later calls need no search.
    if (!image) image = GetComponent<runtime::Image>();
    return *image;
}

runtime::Text& TextContentSetter::Text() {
    if (!text) text = GetComponent<runtime::Text>();
    return *text;
}

void UIChildrenRefresher::Refresh() {
    // Deeper levels are reached only where a child's own refresher passes the call on.
    for (int i = 0; i < transform().ChildCount(); ++i)
        if (auto* refresher = transform().Child(i).GetComponent<IUIRefresher>()) refresher->Refresh();
}

COMPONENT(ContentSetter) {
    FIELDS(setContentEachFrame, setContentAtCreation, setContentWhenEnabled);
    CALLS(Refresh, Initialize);
}
COMPONENT(ImageContentSetter, ContentSetter) { FIELDS(image); }
COMPONENT(TextContentSetter, ContentSetter) { FIELDS(text); }
COMPONENT(UIChildrenRefresher) { CALLS(Refresh); }
COMPONENT(UIRefresherEvent) {
    FIELDS(onRefresh);
    CALLS(Refresh);
}

}  // namespace varnholt::ORU::Core::Architecture::UI
