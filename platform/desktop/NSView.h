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

/// Both edges of a view follow the size of its superview.
constexpr uint32_t NSViewWidthAndHeightSizable = 18;

/// A part of a window that draws, and gets the input meant for it. Subclasses take what they want.
/// The superview retains its subviews.
class NSView : public NSObject {
public:
    /// The frame counts in the superview.
    explicit NSView(const NSRect& frame = {});
    ~NSView() override;

    /// Null while the view isn't in one.
    NSWindow* window() const;
    NSView* superview() const { return fSuperview; }
    /// From the back to the front.
    const std::vector<NSView*>& subviews() const { return fSubviews; }
    void addSubview(NSView* view);
    void removeFromSuperview();

    const NSRect& frame() const { return fFrame; }
    virtual void setFrame(const NSRect& frame);
    /// The whole view in its own coordinates.
    NSRect bounds() const { return { {}, fFrame.size }; }
    /// Whether y grows downwards in the view and for the frames of its subviews.
    virtual bool isFlipped() const { return false; }
    void setAutoresizingMask(uint32_t mask) { fAutoresizingMask = mask; }
    /// Comes before the call returns that gave the view another size.
    virtual void geometryChanged() { }

    bool isHidden() const { return fIsHidden; }
    virtual void setHidden(bool hidden);

    /// From another view's coordinates to this one's; without a view from the window's base space.
    NSPoint convertPoint(const NSPoint& point, const NSView* fromView) const;

    virtual bool isOpaque() const { return false; }
    /// Draws into the current context, which is clipped to the rectangle around all that was marked.
    virtual void drawRect(const NSRect&) { }
    /// Marks the whole view, or takes all marks back. What is marked is drawn with the loop's next turn.
    virtual void setNeedsDisplay(bool needed);
    /// Takes marks back when all of them lie in the rectangle.
    void setNeedsDisplayInRect(const NSRect& rect, bool needed = true);
    /// What is marked is on the screen when this returns.
    void displayIfNeededIgnoringOpacity();

    /// Between the two, the current context draws on this view, whether it is visible or not. They nest.
    void lockFocus();
    void unlockFocus();
    /// Moves the pixels of the rectangle that the current clip lets through.
    void scrollRect(const NSRect& rect, const NSSize& by);

    virtual bool acceptsFirstResponder() const { return false; }
    virtual bool becomeFirstResponder() { return true; }
    virtual bool resignFirstResponder() { return true; }
    /// Whether a press that makes the window key counts for the view as well.
    virtual bool acceptsFirstMouse(NSEvent*) const { return true; }

    // What a view doesn't take goes on to its superview.
    virtual void mouseDown(NSEvent* event) { PassOn(&NSView::mouseDown, event); }
    virtual void mouseUp(NSEvent* event) { PassOn(&NSView::mouseUp, event); }
    virtual void mouseDragged(NSEvent* event) { PassOn(&NSView::mouseDragged, event); }
    virtual void rightMouseDown(NSEvent* event) { PassOn(&NSView::rightMouseDown, event); }
    virtual void rightMouseUp(NSEvent* event) { PassOn(&NSView::rightMouseUp, event); }
    virtual void rightMouseDragged(NSEvent* event) { PassOn(&NSView::rightMouseDragged, event); }
    virtual void otherMouseDown(NSEvent* event) { PassOn(&NSView::otherMouseDown, event); }
    virtual void otherMouseUp(NSEvent* event) { PassOn(&NSView::otherMouseUp, event); }
    virtual void otherMouseDragged(NSEvent* event) { PassOn(&NSView::otherMouseDragged, event); }
    // The content view gets these, also over its controls.
    virtual void mouseMoved(NSEvent* event) { PassOn(&NSView::mouseMoved, event); }
    virtual void mouseEntered(NSEvent* event) { PassOn(&NSView::mouseEntered, event); }
    virtual void mouseExited(NSEvent* event) { PassOn(&NSView::mouseExited, event); }
    virtual void scrollWheel(NSEvent* event) { PassOn(&NSView::scrollWheel, event); }
    virtual void swipeWithEvent(NSEvent* event) { PassOn(&NSView::swipeWithEvent, event); }
    virtual void rotateWithEvent(NSEvent* event) { PassOn(&NSView::rotateWithEvent, event); }
    virtual void magnifyWithEvent(NSEvent* event) { PassOn(&NSView::magnifyWithEvent, event); }

    /// A key that nobody takes goes on to the main menu.
    virtual void keyDown(NSEvent* event);
    virtual void keyUp(NSEvent* event) { PassOn(&NSView::keyUp, event); }
    virtual void flagsChanged(NSEvent* event) { PassOn(&NSView::flagsChanged, event); }
    /// Takes a key together with command before anybody else gets it.
    virtual bool performKeyEquivalent(NSEvent*) { return false; }

    // As the goal of a drag. The operations are those of `NSDragOperation`; 0 refuses.
    void registerForDraggedTypes(const std::vector<std::string>& types);
    virtual uint32_t draggingEntered(NSDraggingInfo*) { return 0; }
    virtual uint32_t draggingUpdated(NSDraggingInfo*) { return 0; }
    virtual void draggingExited(NSDraggingInfo*) { }
    virtual bool prepareForDragOperation(NSDraggingInfo*) { return true; }
    virtual bool performDragOperation(NSDraggingInfo*) { return false; }
    virtual void concludeDragOperation(NSDraggingInfo*) { }

    // As the source of a drag
    /// Drags what the pasteboard holds until it is dropped. The image's lower left corner starts at a
    /// point of this view.
    void dragImage(NSImage* image, const NSPoint& at, const NSSize& offset, NSEvent* event,
        NSPasteboard* pasteboard, NSView* source, bool slideBack);
    virtual uint32_t draggingSourceOperationMaskForLocal(bool) { return 0; }
    /// The point is that of the image's lower left corner on the screen; the operation 0 when nobody took it.
    virtual void draggedImage(NSImage*, const NSPoint&, uint32_t) { }

    /// The desktop's side of the view, for the layer's own use.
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
