#pragma once

#include "app/CProcess.h"
#include "foundation/CObjID.h"

namespace platform {
class NSEvent;
}

namespace Teskar {

class CButtonControl;
class CPane;

// The interfaces through which views use controls.

/// The number of open menus. While there are any, views aren't notified of mouse movements.
inline int gOpenMenuCount = 0;

/// A push button, as seen by its window, which presses it for Return or Escape.
class CWindowButton {
public:
    virtual bool IsOKButton() const = 0;
    virtual bool IsCancelButton() const = 0;
    virtual void SetOKButton(bool isOK) = 0;
    virtual void SetCancelButton(bool isCancel) = 0;
    /// Sets whether the button is highlighted as the one that Return presses.
    virtual void SetDefaultState(bool isDefault) = 0;
    virtual CPane& ButtonPane() = 0;
    virtual CButtonControl& ButtonControl() = 0;

protected:
    ~CWindowButton() = default;
};

/// An edit field, as seen by the editor that it shares with the other fields in its window.
class CEditedField {
public:
    virtual THandlerStatus HandleEditStringEvent(platform::NSEvent* event) = 0;
    virtual void DoCut() = 0;
    virtual void DoCopy() = 0;
    virtual bool CanPaste() const = 0;
    virtual void DoPaste() = 0;
    virtual void SelectAll() = 0;
    /// Whether Return starts a new line instead of ending the editing.
    virtual bool ShouldInsertNewLine() const = 0;

protected:
    ~CEditedField() = default;
};

/// The scroll bars around a scroll pane, which finds them among its parents.
class CScrollFrame {
public:
    virtual void SetScrollPaneID(CObjID id) = 0;
    virtual void SynchronizeScrollBars() = 0;

protected:
    ~CScrollFrame() = default;
};

} // namespace Teskar
