#pragma once

#include "platform/desktop/NSGeometry.h"
#include "platform/NSObject.h"

#include <cstdint>
#include <string>
#include <vector>

class QWidget;

namespace platform {

class BackingImage;
class NSDraggingInfo;
class NSEvent;
class NSImage;
class NSPasteboard;
class NSWindow;

/// The view's width and height change with those of its superview.
constexpr uint32_t NSViewWidthAndHeightSizable = 18;

/// A part of a window, which draws itself and receives its own input. Subclasses handle the events that they
/// need. Superviews retain their subviews.
class NSView : public NSObject {
public:
    /// The frame is in the superview's coordinates.
    explicit NSView(const NSRect& frame = {});
    ~NSView() override;

    /// Null if the view isn't in a window.
    NSWindow* window() const;
    NSView* superview() const { return fSuperview; }
    /// From back to front.
    const std::vector<NSView*>& subviews() const { return fSubviews; }
    void addSubview(NSView* view);
    void removeFromSuperview();

    const NSRect& frame() const { return fFrame; }
    virtual void setFrame(const NSRect& frame);
    /// The whole view in its own coordinates.
    NSRect bounds() const { return { {}, fFrame.size }; }
    /// Whether y grows downwards in the view and in the frames of its subviews.
    virtual bool isFlipped() const { return false; }
    void setAutoresizingMask(uint32_t mask) { fAutoresizingMask = mask; }
    /// Called when the view's size has changed, before the call that changed it returns.
    virtual void geometryChanged() { }

    bool isHidden() const { return fIsHidden; }
    virtual void setHidden(bool hidden);
    /// Restricts the view to the part inside a rectangle, in its own coordinates. Elsewhere, it isn't drawn
    /// and doesn't receive the mouse.
    void setVisibleRect(const NSRect& rect);

    /// Converts from another view's coordinates to this one's. Null stands for the window's base space.
    NSPoint convertPoint(const NSPoint& point, const NSView* fromView) const;

    virtual bool isOpaque() const { return false; }
    /// Draws to the current context, which is clipped to the bounding rectangle of all marked areas.
    virtual void drawRect(const NSRect&) { }
    /// Marks the whole view for drawing, or clears all marks. Marked areas are drawn in the next iteration of
    /// the run loop.
    virtual void setNeedsDisplay(bool needed);
    /// Marks a rectangle for drawing, or clears the marks inside it.
    void setNeedsDisplayInRect(const NSRect& rect, bool needed = true);
    /// Draws all marked areas, and returns once they are on the screen.
    void displayIfNeededIgnoringOpacity();

    /// Until `unlockFocus`, the current context draws on this view, whether it is visible or not. Calls can
    /// be nested.
    void lockFocus();
    void unlockFocus();
    /// Moves the pixels in the rectangle, but only changes those inside the current clip.
    void scrollRect(const NSRect& rect, const NSSize& by);

    virtual bool acceptsFirstResponder() const { return false; }
    virtual bool becomeFirstResponder() { return true; }
    virtual bool resignFirstResponder() { return true; }
    /// Whether a click that makes the window key is also passed to the view.
    virtual bool acceptsFirstMouse(NSEvent*) const { return true; }

    // Events that a view doesn't handle are passed to its superview.
    virtual void mouseDown(NSEvent* event) { PassOn(&NSView::mouseDown, event); }
    virtual void mouseUp(NSEvent* event) { PassOn(&NSView::mouseUp, event); }
    virtual void mouseDragged(NSEvent* event) { PassOn(&NSView::mouseDragged, event); }
    virtual void rightMouseDown(NSEvent* event) { PassOn(&NSView::rightMouseDown, event); }
    virtual void rightMouseUp(NSEvent* event) { PassOn(&NSView::rightMouseUp, event); }
    virtual void rightMouseDragged(NSEvent* event) { PassOn(&NSView::rightMouseDragged, event); }
    virtual void otherMouseDown(NSEvent* event) { PassOn(&NSView::otherMouseDown, event); }
    virtual void otherMouseUp(NSEvent* event) { PassOn(&NSView::otherMouseUp, event); }
    virtual void otherMouseDragged(NSEvent* event) { PassOn(&NSView::otherMouseDragged, event); }
    // The content view gets the next three, even over its controls.
    virtual void mouseMoved(NSEvent* event) { PassOn(&NSView::mouseMoved, event); }
    virtual void mouseEntered(NSEvent* event) { PassOn(&NSView::mouseEntered, event); }
    virtual void mouseExited(NSEvent* event) { PassOn(&NSView::mouseExited, event); }
    virtual void scrollWheel(NSEvent* event) { PassOn(&NSView::scrollWheel, event); }
    virtual void swipeWithEvent(NSEvent* event) { PassOn(&NSView::swipeWithEvent, event); }
    virtual void rotateWithEvent(NSEvent* event) { PassOn(&NSView::rotateWithEvent, event); }
    virtual void magnifyWithEvent(NSEvent* event) { PassOn(&NSView::magnifyWithEvent, event); }

    /// Keys that no view handles are passed to the main menu.
    virtual void keyDown(NSEvent* event);
    virtual void keyUp(NSEvent* event) { PassOn(&NSView::keyUp, event); }
    virtual void flagsChanged(NSEvent* event) { PassOn(&NSView::flagsChanged, event); }
    /// Called first for keys combined with command. Returns true if the view handles the key.
    virtual bool performKeyEquivalent(NSEvent*) { return false; }

    // As the target of a drag. Operations are those of `NSDragOperation`; 0 means refused.
    void registerForDraggedTypes(const std::vector<std::string>& types);
    virtual uint32_t draggingEntered(NSDraggingInfo*) { return 0; }
    virtual uint32_t draggingUpdated(NSDraggingInfo*) { return 0; }
    virtual void draggingExited(NSDraggingInfo*) { }
    virtual bool prepareForDragOperation(NSDraggingInfo*) { return true; }
    virtual bool performDragOperation(NSDraggingInfo*) { return false; }
    virtual void concludeDragOperation(NSDraggingInfo*) { }

    // As the source of a drag
    /// Drags the pasteboard's content until it is dropped. The image's lower left corner starts at a point in
    /// this view.
    void dragImage(NSImage* image, const NSPoint& at, const NSSize& offset, NSEvent* event,
        NSPasteboard* pasteboard, NSView* source, bool slideBack);
    virtual uint32_t draggingSourceOperationMaskForLocal(bool) { return 0; }
    /// Called after a drag, with the image's lower left corner on the screen and the operation, which is 0 if
    /// the drop wasn't accepted.
    virtual void draggedImage(NSImage*, const NSPoint&, uint32_t) { }

    /// The view's Qt widget, for use in `platform/` only.
    QWidget* Widget() const { return fWidget; }

private:
    friend class NSWindow;

    void PassOn(void (NSView::*method)(NSEvent*), NSEvent* event);
    void MakeBackingImage();
    void ResizeBackingImage();
    void EndBackingImage();
    void PlaceWidget();
    void ResizeSubviews(const NSSize& oldSize);

    QWidget* fWidget;
    BackingImage* fBackingImage = nullptr;
    NSView* fSuperview = nullptr;
    std::vector<NSView*> fSubviews;
    NSRect fFrame;
    uint32_t fAutoresizingMask = 0;
    bool fIsHidden = false;
};

} // namespace platform
