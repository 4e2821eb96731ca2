#pragma once

#include "platform/desktop/NSGeometry.h"
#include "platform/NSObject.h"

class QWidget;

namespace platform {

class NSView;

/// A window of the desktop. Its base space has the origin at the content's lower left corner.
class NSWindow : public NSObject {
public:
    /// Not shown yet. The rectangle is the content's, on the screen.
    explicit NSWindow(const NSRect& contentRect);
    ~NSWindow() override;

    NSView* contentView() const { return fContentView; }
    /// The window retains its content view, which fills it.
    void setContentView(NSView* view);

    int windowNumber() const { return fNumber; }
    /// With the title bar.
    NSRect frame() const;
    bool isVisible() const;

    void makeKeyAndOrderFront();
    void orderOut();

    bool isKeyWindow() const;
    virtual bool canBecomeKeyWindow() const { return true; }
    /// Whether the window gets input while another one is modal. Windows opened above the modal one do.
    virtual bool worksWhenModal() const { return false; }
    void makeKeyWindow();
    /// Gives the view the keys, or nobody without one. Answers false when it doesn't want them.
    bool makeFirstResponder(NSView* view);

    NSPoint convertBaseToScreen(const NSPoint& point) const;
    NSPoint convertScreenToBase(const NSPoint& point) const;

    /// The desktop's side of the window, for the layer's own use.
    QWidget* Widget() const { return fWidget; }

private:
    QWidget* fWidget;
    NSView* fContentView = nullptr;
    int fNumber;
};

} // namespace platform
