#pragma once

#include "platform/NSObject.h"

class QWidget;

namespace platform {

class NSEvent;
class NSWindow;

/// A part of a window that gets the input meant for it. Subclasses take what they want.
class NSView : public NSObject {
public:
    NSView();
    ~NSView() override;

    NSWindow* window() const;

    virtual bool acceptsFirstResponder() const { return false; }
    virtual bool becomeFirstResponder() { return true; }

    virtual void mouseDown(NSEvent*) { }
    virtual void mouseUp(NSEvent*) { }
    virtual void mouseDragged(NSEvent*) { }
    virtual void rightMouseDown(NSEvent*) { }
    virtual void rightMouseUp(NSEvent*) { }
    virtual void rightMouseDragged(NSEvent*) { }
    virtual void otherMouseDown(NSEvent*) { }
    virtual void otherMouseUp(NSEvent*) { }
    virtual void otherMouseDragged(NSEvent*) { }
    virtual void mouseMoved(NSEvent*) { }
    virtual void scrollWheel(NSEvent*) { }
    virtual void keyDown(NSEvent*) { }
    virtual void keyUp(NSEvent*) { }
    virtual void flagsChanged(NSEvent*) { }

    /// The desktop's side of the view, for the layer's own use.
    QWidget* Widget() const { return fWidget; }

private:
    QWidget* fWidget;
};

} // namespace platform
