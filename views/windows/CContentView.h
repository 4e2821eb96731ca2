/*
 * Declares the link between the platform's event callbacks and one `CWindow`. The view keeps a
 * plain pointer to that window, which is set on construction and cleared by `Detach`. The
 * overrides are called by the platform at times of its choosing, so each must cope with a cleared
 * pointer.
 */
#pragma once

#include "platform/desktop/NSView.h"

namespace Teskar {

class CMouseState;
class CWindow;

/// Fills a native window, and passes all input and painting on to the framework's window. After `Detach` it
/// is an empty view.
class CContentView : public platform::NSView {
public:
    CContentView(const platform::NSRect& frame, CWindow& window);

    // The view doesn't own the window and can't notice its destruction. This must be called before
    // the window goes away, or later callbacks would use a dangling pointer.
    void Detach() { fWindow = nullptr; }

    void geometryChanged() override;
    // Puts the origin at the top left, with y growing downwards, instead of the platform's default
    // at the bottom left.
    bool isFlipped() const override { return true; }
    bool isOpaque() const override;
    void drawRect(const platform::NSRect& rect) override;

    bool acceptsFirstResponder() const override;
    bool becomeFirstResponder() override;

    void mouseDown(platform::NSEvent* event) override;
    void mouseUp(platform::NSEvent* event) override;
    void rightMouseDown(platform::NSEvent* event) override;
    // The other buttons share the paths of the left one. The event is passed on unchanged, so it
    // still tells which button it was.
    void rightMouseUp(platform::NSEvent* event) override { mouseUp(event); }
    void otherMouseDown(platform::NSEvent* event) override { mouseDown(event); }
    void otherMouseUp(platform::NSEvent* event) override { mouseUp(event); }
    void mouseMoved(platform::NSEvent* event) override;
    void mouseEntered(platform::NSEvent* event) override;
    void mouseExited(platform::NSEvent* event) override;
    void scrollWheel(platform::NSEvent* event) override;
    void swipeWithEvent(platform::NSEvent* event) override;
    void rotateWithEvent(platform::NSEvent* event) override;
    void magnifyWithEvent(platform::NSEvent* event) override;

    void keyDown(platform::NSEvent* event) override;
    void keyUp(platform::NSEvent* event) override;
    void flagsChanged(platform::NSEvent* event) override;

    uint32_t draggingEntered(platform::NSDraggingInfo* info) override;
    uint32_t draggingUpdated(platform::NSDraggingInfo* info) override;
    void draggingExited(platform::NSDraggingInfo* info) override;
    bool performDragOperation(platform::NSDraggingInfo* info) override;
    void concludeDragOperation(platform::NSDraggingInfo* info) override;
    uint32_t draggingSourceOperationMaskForLocal(bool local) override;
    void draggedImage(
        platform::NSImage* image, const platform::NSPoint& endedAt, uint32_t operation) override;

private:
    bool IsBlocked() const;
    bool Handle(platform::NSEvent* event);

    // Null after `Detach`
    CWindow* fWindow;
};

} // namespace Teskar
