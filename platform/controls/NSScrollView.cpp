/*
 * Swaps the document view by taking the old one out of its superview before the new one goes in,
 * so the earlier document doesn't stay behind; null just empties the view.
 */
#include "platform/controls/NSScrollView.h"

namespace platform {

NSScrollView::NSScrollView(const NSRect& frame)
    : NSView(frame)
{
}

void NSScrollView::setDocumentView(NSView* view)
{
    if (fDocumentView)
        fDocumentView->removeFromSuperview();
    fDocumentView = view;
    if (view)
        addSubview(view);
}

void NSScrollView::setHasVerticalScroller(bool hasScroller)
{
    fHasVerticalScroller = hasScroller;
}

void NSScrollView::setBorderType(NSBorderType type)
{
    fBorderType = type;
}

NSRect NSScrollView::contentRect() const
{
    return bounds();
}

} // namespace platform
