#pragma once

#include "app/CProcess.h"
#include "foundation/CObjID.h"

namespace platform {
class NSEvent;
}

namespace Teskar {

class CButtonControl;
class CPane;

// What the views ask of the controls above them.

/// How many menus are open. As long as there is one, no view hears of the mouse.
inline int gOpenMenuCount = 0;

/// A push button, to the window that answers Return and Escape with it.
class CWindowButton {
public:
    virtual bool IsOKButton() const = 0;
    virtual bool IsCancelButton() const = 0;
    virtual void SetOKButton(bool isOK) = 0;
    virtual void SetCancelButton(bool isCancel) = 0;
    /// Whether it looks like the one that Return presses.
    virtual void SetDefaultState(bool isDefault) = 0;
    virtual CPane& ButtonPane() = 0;
    virtual CButtonControl& ButtonControl() = 0;

protected:
    ~CWindowButton() = default;
};

/// An edit field, to the editor that it shares with the other fields of its window.
class CEditedField {
public:
    virtual THandlerStatus HandleEditStringEvent(platform::NSEvent* event) = 0;
    virtual void DoCut() = 0;
    virtual void DoCopy() = 0;
    virtual bool CanPaste() const = 0;
    virtual void DoPaste() = 0;
    virtual void SelectAll() = 0;
    /// Whether Return begins a new line rather than end editing.
    virtual bool ShouldInsertNewLine() const = 0;

protected:
    ~CEditedField() = default;
};

/// The scroll bars around a scroll pane, which finds them among the views that hold it.
class CScrollFrame {
public:
    virtual void SetScrollPaneID(CObjID id) = 0;
    virtual void SynchronizeScrollBars() = 0;

protected:
    ~CScrollFrame() = default;
};

} // namespace Teskar
