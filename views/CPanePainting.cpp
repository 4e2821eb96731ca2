#include "views/CPane.h"

#include "graphics/CBrush.h"
#include "graphics/CSaveGraphicsPort.h"
#include "views/CContext.h"
#include "views/CViewState.h"
#include "views/tracking/CTracker.h"

#include <utility>

namespace Teskar {

CRegion CPane::GetPaneRegion() const
{
    return fBorder ? fBorder->GetBorderRegion(fView) : MakeBorderRegion();
}

CRegion CPane::GetViewRegion() const
{
    return fBorder ? fBorder->GetViewRegion(fView) : MakeViewRegion();
}

CRegion CPane::GetFrameRegion() const
{
    return fBorder ? fBorder->GetFrameRegion(fView) : MakeFrameRegion();
}

CRectL CPane::GetPaneBounds() const
{
    return fBorder ? fBorder->GetBorderRegion(fView).GetBounds() : fView;
}

CRegion CPane::GetVisiblePlane() const
{
    if (!fParent)
        return {};
    CRegion plane = fParent->GetVisibleView();
    fParent->SubtractChildRegions(plane, this);
    EnclosureToLocal(plane);
    return plane;
}

/// The visible portion of a part of the pane. Only checks the siblings that overlap that part.
CRegion CPane::VisiblePart(CRegion part) const
{
    if (!fParent)
        return {};
    LocalToEnclosure(part);
    part &= fParent->GetVisibleView();
    fParent->SubtractChildRegions(part, this);
    EnclosureToLocal(part);
    return part;
}

CRegion CPane::GetVisiblePane() const
{
    return VisiblePart(GetPaneRegion());
}

CRegion CPane::GetVisibleView() const
{
    return VisiblePart(GetViewRegion());
}

CRegion CPane::GetVisibleFrame() const
{
    return VisiblePart(GetFrameRegion());
}

void CPane::GiveBorder(std::unique_ptr<CBorder> border, ERepaint when)
{
    if (border == fBorder)
        return;
    if (border)
        border->SetOwner(this);
    CRegion changed = GetFrameRegion();
    const CRegion oldView = GetViewRegion();
    const auto former = std::exchange(fBorder, std::move(border));
    if (!IsVisible() || when == ERepaint::Never)
        return;
    CRegion view;
    CRegion::XOrF(oldView, GetViewRegion(), view);
    changed += GetFrameRegion();
    changed += view;
    InvalidateRegion(changed & GetVisiblePlane());
    if (when == ERepaint::Now)
        UpdatePlane();
}

void CPane::OrientParent()
{
    if (GetContext())
        GetContext()->AddOrigin(LocalToEnclosureOffset());
}

void CPane::ClipPane()
{
    fPort->SetClipRegion(GetVisiblePane());
}

void CPane::ClipFrame()
{
    fPort->SetClipRegion(GetVisibleFrame());
}

void CPane::InvalidatePlane()
{
    if (IsVisible())
        InvalidateRegion(GetVisiblePlane());
}

void CPane::InvalidatePlane(const CRegion& region)
{
    if (IsVisible())
        InvalidateRegion(GetVisiblePlane() & region);
}

void CPane::InvalidatePane()
{
    if (IsVisible())
        InvalidateRegion(GetVisiblePane());
}

void CPane::InvalidatePane(const CRegion& region)
{
    if (IsVisible())
        InvalidateRegion(GetVisiblePane() & region);
}

void CPane::InvalidateFrame()
{
    if (IsVisible())
        InvalidateRegion(GetVisibleFrame());
}

void CPane::InvalidateFrame(const CRegion& region)
{
    if (IsVisible())
        InvalidateRegion(GetVisibleFrame() & region);
}

void CPane::UpdatePlane()
{
    if (IsVisible())
        UpdateRegion(GetVisiblePlane());
}

void CPane::UpdatePane()
{
    if (IsVisible())
        UpdateRegion(GetVisiblePane());
}

void CPane::UpdateFrame()
{
    if (IsVisible())
        UpdateRegion(GetVisibleFrame());
}

void CPane::RedrawPane(ERepaint when)
{
    RedrawPane(GetVisiblePane(), when);
}

void CPane::RedrawPane(const CRegion& region, ERepaint when)
{
    const auto paint = [this](const CViewState& state) { PaintPane(state); };
    Redraw(
        when, [&] { PaintNow(GetVisiblePane() & region, paint); }, [&] { InvalidatePane(region); });
}

void CPane::RedrawFrame(ERepaint when)
{
    RedrawFrame(GetVisibleFrame(), when);
}

void CPane::RedrawFrame(const CRegion& region, ERepaint when)
{
    const auto paint = [this](const CViewState& state) { PaintFrame(state); };
    Redraw(
        when, [&] { PaintNow(GetVisibleFrame() & region, paint); }, [&] { InvalidateFrame(region); });
}

void CPane::PaintPane(const CViewState& state)
{
    if (CTracker* const tracker = DrawingTracker())
        tracker->DrawPane(state);
    else
        DrawPane(state);
}

void CPane::PaintFrame(const CViewState& state)
{
    if (CTracker* const tracker = DrawingTracker())
        tracker->DrawFrame(state);
    else
        DrawFrame(state);
}

void CPane::DrawPane(const CViewState& state)
{
    CSystemPort& port = *state.GetDrawPort();
    const CRegion view = GetViewRegion() & state.GetDrawArea();
    CRegion frame = state.GetDrawArea();
    frame -= view;
    if (!view.IsEmpty()) {
        const CSaveGraphicsPort saved(port);
        port.SetClipRegion(view);
        PaintView(CViewState(state, view));
    }
    if (!frame.IsEmpty()) {
        const CSaveGraphicsPort saved(port);
        port.SetClipRegion(frame);
        PaintFrame(CViewState(state, frame));
    }
}

void CPane::DrawFrame(const CViewState& state)
{
    if (fBorder)
        fBorder->Draw(state, fView);
    else
        DrawBorder(state);
}

void CPane::DrawBorder(const CViewState& state)
{
    EraseBehind(state);
}

void CPane::EraseBehind(const CViewState& state)
{
    if (fParent && !fParent->DrawBackToFront())
        PaintBehind(state);
}

void CPane::PaintBehind(const CViewState& state)
{
    if (fParent)
        PaintOther(*fParent, LocalToEnclosureOffset(), state);
}

void CPane::PaintWindow(const CViewState& state)
{
    if (CContext* const context = GetContext())
        PaintOther(*context, LocalToPortOffset() - context->LocalToPortOffset(), state);
}

/// Paints another view's content here. The offset converts this pane's coordinates to that view's.
void CPane::PaintOther(CView& other, const CPointL& offset, const CViewState& state)
{
    CSystemPort& port = *state.GetDrawPort();
    CRegion area = state.GetDrawArea();
    area.Offset(offset.x, offset.y);
    const CSaveGraphicsPort saved(port);
    port.AddOrigin(offset);
    port.SetClipRegion(area);
    other.PaintContent(CViewState(state, area));
}

CBrush CPane::GetEraser(CPointL* origin) const
{
    if (!fParent)
        return CView::GetEraser(origin);
    const CBrush eraser = fParent->GetEraser(origin);
    if (origin)
        *origin = *origin - LocalToEnclosureOffset();
    return eraser;
}

} // namespace Teskar
