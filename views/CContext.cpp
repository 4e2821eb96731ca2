/*
 * Tracks which parts of a view tree need painting, and paints them. InvalidateContext and
 * ValidateContext add to and take from one region in port coordinates. UpdateContext paints where
 * that region overlaps the requested one, after converting the overlap to local coordinates. While
 * the context is hidden, the region reads as empty.
 */
#include "views/CContext.h"

#include "graphics/CSaveGraphicsPort.h"
#include "views/CViewState.h"

namespace Teskar {

CContext::CContext(CMessenger* supervisor, const CRectL& frame, CFlags<uint32_t> options,
    CFlags<uint32_t> binding, int32_t contentWidth, int32_t contentHeight, CObjID id)
    : CView(supervisor, nullptr, frame, options, binding, contentWidth, contentHeight, id)
{
    fContext = this;
    fPort = this;
}

CContext::CContext(CMessenger* supervisor, const CRectL& frame, CFlags<uint32_t> options, CObjID id)
    : CContext(supervisor, frame, options, kBind_Sizeable | kBind_PinTopLeft, 0, 0, id)
{
}

CContext::~CContext()
{
    // Their destructors still need the context.
    DeleteAllChildren();
}

CRegion CContext::GetVisibleView() const
{
    CRegion visible = GetVisibleRegion();
    PortToLocal(visible);
    visible &= CRegion(fView);
    return visible;
}

CRectL CContext::GetEnclosureBounds() const
{
    CRectL bounds;
    GetPortBounds(bounds);
    return bounds;
}

void CContext::OrientAndClipAll()
{
    Orient();
    SetClipRegion(GetVisibleView());
}

CRegion CContext::GetContextInvalid() const
{
    return IsVisible() ? fInvalid : CRegion();
}

void CContext::ValidateContext(const CRegion& region)
{
    // A hidden context also drops the marks that it had before it was hidden.
    if (IsVisible())
        fInvalid -= region;
    else
        fInvalid.SetEmpty();
}

void CContext::InvalidateContext(const CRegion& region)
{
    if (IsVisible())
        fInvalid += region;
    else
        fInvalid.SetEmpty();
}

void CContext::UpdateContext(const CRegion& region)
{
    CRegion area = GetContextInvalid();
    area &= region;
    if (area.IsEmpty())
        return;
    // Removed before painting, so that an area which a view marks again while it paints stays
    // marked. This needs port coordinates, so it also comes before the conversion.
    ValidateContext(area);
    PortToLocal(area);
    const CSaveGraphicsPort saved(*this);
    Orient();
    SetClipRegion(area);
    PaintView(CViewState(this, area));
}

void CContext::UpdateAll(ERepaint when)
{
    if (when == ERepaint::Now)
        UpdateView();
    else if (when == ERepaint::Later)
        InvalidateView();
}

void CContext::UpdateView()
{
    CRegion visible = GetVisibleView();
    LocalToPort(visible);
    UpdateContext(visible);
    // Whatever is still marked, outside the visible view or added during painting, is dropped.
    fInvalid.SetEmpty();
}

void CContext::SetVacant()
{
    fInvalid.SetEmpty();
    CView::SetVacant();
}

} // namespace Teskar
