#include "controls/tabs/CTabDrag.h"

#include "controls/tabs/CTabEvent.h"
#include "controls/tabs/CTabHub.h"
#include "controls/tabs/CTabPane.h"
#include "controls/tabs/CTabStack.h"
#include "controls/tabs/TabStrip.h"

namespace Teskar {

namespace {

/// The pixels along the inner edge of a region: two on the right, where tabs are slanted, and one on the
/// other sides
CRegion OutlineOf(const CRegion& region)
{
    CRegion inside = region;
    for (const CPointL& way : { CPointL(1, 0), CPointL(-2, 0), CPointL(0, 1), CPointL(0, -1) }) {
        CRegion moved = region;
        moved.Offset(way.x, way.y);
        inside &= moved;
    }
    return CRegion(region, inside, CRegion::DifferenceF);
}

/// The outline of the tab, and a frame around its dock
CRegion DragOutline(const CTabPane& tab)
{
    const CTabDock& dock = *tab.GetDock();
    CRectL whole = dock.GetView();
    whole.bottom -= CTabDock::kBarHeight;
    CRectL around = whole;
    around.Inset(-1);
    const int32_t top = whole.top + CTabDock::kHeaderHeight;

    CRegion shape(TextTabHitRect(tab.GetTabRect()));
    shape += CRegion(whole.left, top - 1, whole.right, whole.bottom);
    CRegion outline = OutlineOf(shape);
    outline -= CRegion(around.left, top, around.right, around.bottom);
    CRegion ring;
    ring.SetFrame(around, whole);
    outline += ring;
    dock.LocalToGlobal(outline);
    return outline;
}

} // namespace

CTabDrag::CTabDrag(CTabPane& tab, const CPointL& offset)
    : CDrag(tab.GetDock(), kDrag_CanMove)
    , fTab(tab)
    , fOffset(offset)
{
    SetDragRegion(DragOutline(tab));
}

void CTabDrag::DoDragEnded(const CPointL& endedAt, uint32_t operation)
{
    CDrag::DoDragEnded(endedAt, operation);
    // If a mouse button is still down, the drag was cancelled with Escape.
    if (!WasDragAccepted() && !CMouse::ButtonDown())
        NullDrop();
}

void CTabDrag::NullDrop()
{
    const CTabDock* const dock = fTab.GetDock();
    if (dock && dock->GetStack().GetHub().CanTearOff())
        CTabEvent::Post(fTab, CurrentState().Where() - fOffset);
}

} // namespace Teskar
