#include "controls/NativeViews.h"

#include "platform/desktop/NSView.h"
#include "views/CPane.h"
#include "views/CTip.h"
#include "views/windows/CPopup.h"

namespace Teskar {

namespace {

/// The part of a frame that is inside the views that contain the pane
CRectL ShownPart(const CPane& pane, const CRectL& frame)
{
    const CView* parent = pane.GetParent();
    if (!parent)
        return {};
    CRegion shown = parent->GetVisibleView();
    parent->LocalToPort(shown);
    return (shown & CRegion(frame)).GetBounds();
}

} // namespace

void PlaceNativeView(platform::NSView& view, const CPane& pane, const CRectL& frame)
{
    const CWindow* window = pane.GetWindow();
    platform::NSView* content = window ? window->GetOSContentView() : nullptr;
    if (view.superview() != content) {
        view.removeFromSuperview();
        if (content)
            content->addSubview(&view);
    }
    if (content)
        view.setFrame(CWindow::TranslateTeskarRectToCGRect(frame));
    CRectL shown = ShownPart(pane, frame);
    view.setHidden(!pane.IsVisible());
    shown.Offset(-frame.left, -frame.top);
    view.setVisibleRect(CWindow::TranslateTeskarRectToCGRect(shown));
}

void ClosePopupsAndTip()
{
    CPopup::CloseAllPopups(false);
    CTip::ClearCurrentTip();
}

} // namespace Teskar
