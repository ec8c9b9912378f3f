// Components that write one piece of the interface, and those that make others write theirs anew.
#pragma once

#include "app/CustomComponent.h"

namespace runtime {
class Image;
class Text;
}  // namespace runtime

namespace varnholt::ORU::Core::Architecture::UI {

class IUIRefresher {
public:
    virtual ~IUIRefresher() = default;
    virtual void Refresh() = 0;
};

class ContentSetter : public Component, public IUIRefresher {
public:
    bool setContentEachFrame = false;
    bool setContentAtCreation = true;
    bool setContentWhenEnabled = false;

    void Refresh() override;
    void Initialize();

protected:
    virtual void SetContent() = 0;
    virtual void OnInitialize() {}

    void OnCreate() override;
    void OnEnable() override;
    void OnFrame() override;

private:
    bool initialized = false;
};

class ImageContentSetter : public ContentSetter {
public:
    Ref<runtime::Image> image;

    runtime::Image& Image();  // the one set, else that of the same object
};

class TextContentSetter : public ContentSetter {
public:
    Ref<runtime::Text> text;

    runtime::Text& Text();  // the one set, else that of the same object
};

// Refreshes the first refresher of each direct child.
class UIChildrenRefresher : public Component, public IUIRefresher {
public:
    void Refresh() override;
};

class UIRefresherEvent : public Component, public IUIRefresher {
public:
    OrderedEventDispatcher onRefresh;

    void Refresh() override { onRefresh.Dispatch(); }
};

}  // namespace varnholt::ORU::Core::Architecture::UI
