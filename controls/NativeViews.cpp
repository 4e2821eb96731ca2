#include "controls/NativeViews.h"

#include "platform/desktop/NSView.h"
#include "views/CPane.h"
#include "views/CTip.h"
#include "views/windows/CPopup.h"

namespace Teskar {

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
}

bool IsUncovered(const CPane& pane, const CRectL& frame)
{
    const CView* parent = pane.GetParent();
    if (!pane.IsVisible() || !parent)
        return false;
    CRegion shown = parent->GetVisibleView();
    parent->LocalToPort(shown);
    return shown.Contains(frame);
}

void ClosePopupsAndTip()
{
    CPopup::CloseAllPopups(false);
    CTip::ClearCurrentTip();
}

} // namespace Teskar
