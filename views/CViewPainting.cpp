/*
 * Repaints a view and its child panes, at once or by invalidating them for later. The Redraw
 * functions supply two actions, one that paints through PaintNow and one that invalidates.
 * Painting runs from PaintView to DrawView, which shares the area out between the children and
 * PaintContent, and on through DrawContent to the erasing functions. The Paint functions hand over
 * to the tracker when it belongs to this view. Regions are in the view's local coordinates and are
 * converted to the port's before the context validates, invalidates or updates them.
 */
#include "views/CView.h"

#include "foundation/CAtEnd.h"
#include "graphics/CBrush.h"
#include "graphics/CDrawTools.h"
#include "graphics/CImage.h"
#include "graphics/CSaveGraphicsPort.h"
#include "views/CContext.h"
#include "views/CPane.h"
#include "views/CViewState.h"
#include "views/tracking/CTracker.h"

#include <span>

namespace Teskar {

namespace {

bool Overlap(const CRectL& a, const CRectL& b)
{
    return a.left < b.right && b.left < a.right && a.top < b.bottom && b.top < a.bottom;
}

CRectL InParent(const CPane& pane)
{
    CRectL bounds = pane.GetPaneBounds();
    pane.LocalToEnclosure(bounds);
    return bounds;
}

/// The area that a child has painted
struct Covered {
    CRectL bounds;
    CRegion region;
};

/// Merges the halves recursively, which is faster than adding each region to an ever larger one.
CRegion UnionOf(std::span<const Covered> parts)
{
    // Five parts are split into two and three, and so on down to one part or none, so an empty
    // list gives an empty region.
    if (parts.size() <= 1)
        return parts.empty() ? CRegion() : parts.front().region;
    const size_t half = parts.size() / 2;
    CRegion all = UnionOf(parts.first(half));
    all += UnionOf(parts.subspan(half));
    return all;
}

} // namespace

CTracker* CView::DrawingTracker() const
{
    CTracker* const tracker = CTracker::Get();
    return tracker && tracker->GetView() == this ? tracker : nullptr;
}

CRegion CView::GetContentRegion() const
{
    CRegion region = GetViewRegion();
    SubtractChildRegions(region);
    return region;
}

CRegion CView::GetVisibleContent() const
{
    CRegion region = GetVisibleView();
    SubtractChildRegions(region);
    return region;
}

// Takes the area of the visible children out of a region in this view's coordinates. The `except`
// child is left in.
void CView::SubtractChildRegions(CRegion& region, const CPane* except) const
{
    // These bounds are not refreshed as the region shrinks. At worst they are too large, which
    // costs a needless subtraction but misses no child.
    const CRectL bounds = region.GetBounds();
    for (const CPane* child : fChildren) {
        if (region.IsEmpty())
            return;
        if (child == except || !child->IsVisible() || !Overlap(bounds, InParent(*child)))
            continue;
        CRegion covered = child->GetPaneRegion();
        child->LocalToEnclosure(covered);
        region -= covered;
    }
}

/// The part of the content's bounds that is inside the view rectangle.
CRectL CView::ShownBounds() const
{
    CRectL shown;
    CRectL::_Intersect(fBounds, fView, shown);
    return shown;
}

bool CView::IsFullyDrawable() const
{
    return IsVisible() && GetVisibleView().Contains(fBounds);
}

void CView::ClipView()
{
    fPort->SetClipRegion(GetVisibleView());
}

void CView::ClipContent()
{
    fPort->SetClipRegion(GetVisibleContent());
}

void CView::ClipBounds()
{
    fPort->SetClipRegion(GetVisibleContent() & CRegion(ShownBounds()));
}

void CView::ApplyEraser()
{
    fPort->SetEraser(GetEraser());
}

void CView::ValidateRegion(const CRegion& region)
{
    if (!fContext)
        return;
    // LocalToPort converts in place, so it works on a copy and the caller's region stays in local
    // coordinates.
    CRegion inPort = region;
    LocalToPort(inPort);
    fContext->ValidateContext(inPort);
}

void CView::InvalidateRegion(const CRegion& region)
{
    if (!fContext || region.IsEmpty())
        return;
    CRegion inPort = region;
    LocalToPort(inPort);
    fContext->InvalidateContext(inPort);
}

void CView::UpdateRegion(const CRegion& region)
{
    if (!fContext)
        return;
    CRegion inPort = region;
    LocalToPort(inPort);
    fContext->UpdateContext(inPort);
}

void CView::InvalidateView()
{
    InvalidateRegion(GetVisibleView());
}

void CView::InvalidateView(const CRegion& region)
{
    InvalidateRegion(GetVisibleView() & region);
}

void CView::InvalidateContent()
{
    InvalidateRegion(GetVisibleContent());
}

void CView::InvalidateContent(const CRegion& region)
{
    InvalidateRegion(GetVisibleContent() & region);
}

void CView::UpdateView()
{
    UpdateRegion(GetVisibleView());
}

void CView::UpdateContent()
{
    UpdateRegion(GetVisibleContent());
}

// Does nothing for an empty region or without a context. The saved port puts back the caller's
// origin and clip afterwards.
void CView::PaintNow(const CRegion& region, const std::function<void(const CViewState&)>& paint)
{
    if (region.IsEmpty() || !fContext)
        return;
    const CSaveGraphicsPort saved(*fContext);
    Orient();
    // Orient has to come first, because the region is in local coordinates and the clip is read
    // against the current origin.
    fContext->SetClipRegion(region);
    paint(CViewState(fPort, region));
    fContext->FlushPortBuffer();
}

void CView::RedrawView(ERepaint when)
{
    RedrawView(GetVisibleView(), when);
}

void CView::RedrawView(const CRegion& region, ERepaint when)
{
    const auto paint = [this](const CViewState& state) { PaintView(state); };
    Redraw(
        when, [&] { PaintNow(GetVisibleView() & region, paint); }, [&] { InvalidateView(region); });
}

void CView::RedrawContent(ERepaint when)
{
    RedrawContent(GetVisibleContent(), when);
}

void CView::RedrawContent(const CRegion& region, ERepaint when)
{
    const auto paint = [this](const CViewState& state) { PaintContent(state); };
    Redraw(
        when, [&] { PaintNow(GetVisibleContent() & region, paint); }, [&] { InvalidateContent(region); });
}

void CView::RedrawBounds(ERepaint when)
{
    RedrawContent(CRegion(ShownBounds()), when);
}

void CView::RedrawBounds(const CRegion& region, ERepaint when)
{
    RedrawContent(CRegion(ShownBounds()) & region, when);
}

void CView::PaintView(const CViewState& state)
{
    if (CTracker* const tracker = DrawingTracker())
        tracker->DrawView(state);
    else
        DrawView(state);
}

void CView::PaintContent(const CViewState& state)
{
    if (BufferedDrawing()) {
        PaintThroughBuffer(state);
        return;
    }
    // Unbuffered drawing goes straight to the context, so code that draws through fPort must find
    // it there.
    fPort = fContext;
    if (CTracker* const tracker = DrawingTracker())
        tracker->DrawContent(state);
    else
        DrawContent(state);
}

void CView::PaintThroughBuffer(const CViewState& state)
{
    CImage& image = CDrawTools::Get()->ViewDisplayImage(fView);
    // Points fPort back at the context when the function ends, so that later drawing does not land
    // in the image.
    const CAtEnd end([this] { fPort = fContext; });
    fPort = &image;
    const CViewState buffered(fPort, state.GetDrawArea());
    if (CTracker* const tracker = DrawingTracker())
        tracker->DrawContent(buffered);
    else
        DrawContent(buffered);
    const CRectL bounds = state.GetDrawBounds();
    // The image is read at its own port coordinates while the target keeps the drawing
    // coordinates, so the same rectangle is needed in both forms.
    CRectL source = bounds;
    image.DrawToPort(source);
    // The target comes from `state`, because fPort is still the image here.
    state.GetDrawPort()->Copy(image, source, bounds);
}

void CView::Paint(const CViewState& state)
{
    if (CTracker* const tracker = DrawingTracker())
        tracker->Draw(state);
    else
        Draw(state);
}

void CView::PaintBounds(const CViewState& state)
{
    if (CTracker* const tracker = DrawingTracker())
        tracker->DrawBounds(state);
    else
        DrawBounds(state);
}

void CView::PaintBackground(const CViewState& state)
{
    if (CTracker* const tracker = DrawingTracker())
        tracker->DrawBackground(state);
    else
        DrawBackground(state);
}

void CView::PaintContentParts(const CViewState& state)
{
    const auto paint = [&](const CRegion& region, void (CView::*part)(const CViewState&)) {
        if (region.IsEmpty())
            return;
        CSystemPort& port = *state.GetDrawPort();
        const CSaveGraphicsPort saved(port);
        port.SetClipRegion(region);
        (this->*part)(CViewState(state, region));
    };
    // With a view from 0 to 150 and bounds from 0 to 100, a full repaint gives 0 to 100 to
    // PaintBounds and 100 to 150 to PaintBackground. The two areas do not overlap.
    const CRegion inner = CRegion(ShownBounds()) & state.GetDrawArea();
    CRegion outer = state.GetDrawArea();
    outer -= inner;
    paint(outer, &CView::PaintBackground);
    paint(inner, &CView::PaintBounds);
}

// Paints in one of two orders. Back to front, the content goes first and the children over it.
// Otherwise the children go first, each without what earlier ones covered, and the content fills
// what is left, so no area is given out twice.
void CView::DrawView(const CViewState& state)
{
    CSystemPort& port = *state.GetDrawPort();
    const CSaveGraphicsPort saved(port);
    // Kept because painting a child moves the port's origin, and paintContent has to go back to
    // it.
    const CPointL origin = port.GetOrigin();
    const auto paintContent = [&](const CRegion& area) {
        if (area.IsEmpty())
            return;
        port.SetOriginAndClip(origin, area);
        PaintContent(CViewState(state, area));
    };
    std::vector<Covered> covered;
    const auto paintChild = [&](CPane* child) {
        const CRectL bounds = InParent(*child);
        if (!child->IsVisible() || !Overlap(state.GetDrawBounds(), bounds))
            return;
        CRegion region = child->GetPaneRegion();
        child->LocalToEnclosure(region);
        region &= state.GetDrawArea();
        if (!DrawBackToFront()) {
            for (const Covered& inFront : covered) {
                if (Overlap(inFront.bounds, bounds))
                    region -= inFront.region;
            }
            // Stored before the conversion below, since later children and the final subtraction
            // need it in this view's coordinates.
            covered.push_back({ bounds, region });
        }
        if (region.IsEmpty())
            return;
        // With an origin of 0, 0 and a child offset by 30, 20 the new origin is -30, -20, so the
        // child's own 0, 0 lands at 30, 20 in the port. The region must be converted to match.
        port.SetOrigin(origin - child->LocalToEnclosureOffset());
        child->EnclosureToLocal(region);
        child->PaintPane(CViewState(state, region));
    };
    if (DrawBackToFront()) {
        paintContent(state.GetDrawArea());
        ForEachChildFromLast(paintChild);
        return;
    }
    ForEachChild(paintChild);
    CRegion rest = state.GetDrawArea();
    rest -= UnionOf(covered);
    paintContent(rest);
}

void CView::DrawContent(const CViewState& state)
{
    if (fState.Has(kDrawsParts))
        PaintContentParts(state);
    else
        Paint(state);
}

void CView::Draw(const CViewState& state)
{
    state.GetDrawPort()->EraseRegion(state.GetDrawArea(), GetEraser());
}

void CView::DrawBounds(const CViewState& state)
{
    state.GetDrawPort()->EraseRegion(state.GetDrawArea(), GetEraser());
}

void CView::DrawBackground(const CViewState& state)
{
    state.GetDrawPort()->EraseRegion(state.GetDrawArea(), GetEraser());
}

} // namespace Teskar
