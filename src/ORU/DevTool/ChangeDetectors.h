// Tell an editor's tool that an object was changed: once, until they are reset.
#pragma once

#include "ORU/Core/Architecture/ParametersTable/ParametersTable.h"
#include "runtime/scene/Event.h"

namespace varnholt::ORU::DevTool {

using namespace runtime;
using Core::Architecture::ParametersTable::IParametersTable;
using Core::Architecture::ParametersTable::IParametersTableChangeListener;

class EditorChangeDetector;
using ChangeDetectedEventHandler = Event<EditorChangeDetector&>::Call;

// Lets a tool listen to and reset a detector without knowing what kind of change it looks for.
class IEditorChangeDetector {
public:
    virtual ~IEditorChangeDetector() = default;
    // An owner has one listener: whoever adds another one replaces it.
    virtual void AddListenerWithDulicationCheck(Object& owner, ChangeDetectedEventHandler listener) = 0;
    virtual void Reset() = 0;
};

// Holds the flag and the event for all kinds. A derived class saves what it compares with in
// OnReset and calls DetectedChanged when it sees a difference; it need not care whether that was
// reported before.
class EditorChangeDetector : public Component, public IEditorChangeDetector {
public:
    Event<EditorChangeDetector&> ChangeDetected;

    bool Changed() const { return changed; }
    void AddListenerWithDulicationCheck(Object& owner, ChangeDetectedEventHandler listener) override;
    void Reset() override;

protected:
    // Called by Reset after the flag is cleared, so a change reported from in here would go out at
    // once.
    virtual void OnReset() = 0;  // remembers how things are now
    void DetectedChanged();

private:
    // True from the first report until Reset; further changes in between are swallowed.
    bool changed = false;
};

class ObjectActiveChangeDetector : public EditorChangeDetector {
protected:
    void OnReset() override { savedState = object().IsActive(); }
    void OnEnable() override { Compare(); }
    void OnDisable() override { Compare(); }

private:
    void Compare();
    bool savedState = false;
};

// Looks at place, angles and scale in each frame, in local values, so a move of the parent alone
// does not count.
class LocalTransformChangeDetector : public EditorChangeDetector {
protected:
    void OnReset() override;
    // Saves the starting values, as otherwise the first frame would compare with unset ones. The
    // flag is left alone.
    void OnCreate() override { OnReset(); }
    void OnFrame() override;

private:
    Vector3 savedLocalPosition, savedLocalRotation, savedLocalScale;
};

class NumberOfChildTransformChangeDetector : public EditorChangeDetector {
protected:
    void OnReset() override { savedNumberOfChildren = transform().ChildCount(); }
    void OnFrame() override;

private:
    // No object has -1 children, so a frame that comes before any Reset counts as a change.
    int savedNumberOfChildren = -1;
};

class ParametersTableChangeDetector : public EditorChangeDetector, public IParametersTableChangeListener {
public:
    void OnParametersTableChanged(const IParametersTable& /*table*/) override { DetectedChanged(); }

protected:
    // Nothing to save: the table itself tells of its changes, and no comparison is made.
    void OnReset() override {}
};

}  // namespace varnholt::ORU::DevTool
