#include "platform/desktop/NSView.h"

#include "platform/desktop/NSWindow.h"

namespace platform {

void NSView::setNeedsDisplay(bool) { }

void NSView::setNeedsDisplayInRect(const NSRect&) { }

void NSView::displayIfNeededIgnoringOpacity() { }

void NSView::lockFocus() { }

void NSView::unlockFocus() { }

void NSView::scrollRect(const NSRect&, const NSSize&) { }

NSGraphicsContext* NSWindow::graphicsContext()
{
    return fGraphicsContext;
}

} // namespace platform
