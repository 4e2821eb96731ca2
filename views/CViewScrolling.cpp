/*
 * Scrolls a view's content, keeping the pixels that can be reused and painting what comes into
 * view. The rectangle functions work out a distance along each axis and go through ScrollTo, which
 * pins the position, to ScrollView. For a visible view with a context that moves pixels and paints
 * the exposed pieces; otherwise it moves the content without painting those pieces. A positive
 * distance shows content further right or down, so pixels move the opposite way. SetScrollPosition
 * bypasses ScrollView and invalidates the view instead.
 */
#include "views/CView.h"

#include "foundation/CAxis.h"
#include "graphics/CSaveGraphicsPort.h"
#include "views/CContext.h"
#include "views/CPane.h"
#include "views/CViewState.h"

#include <algorithm>
#include <cstdlib>

namespace Teskar {

namespace {

/// How far to scroll along one axis to bring a part into view. It is centred if it fits.
int32_t DistanceToShow(CSpan part, CSpan view)
{
    const bool isInside = part.start >= view.start && part.end <= view.end;
    const bool coversAll = part.start < view.start && part.end >= view.end;
    if (isInside || coversAll)
        return 0;
    // In a view from 0 to 100, a part from 150 to 170 gives 160 - 50 = 110, which centres it in
    // 110 to 210.
    if (part.Length() < view.Length())
        return part.Center() - view.Center();
    // A part that does not fit is aligned at the edge nearest the view: 50 to 200 gives 50, and
    // -150 to -20 gives -120.
    return part.start >= view.start ? part.start - view.start : part.end - view.end;
}

/// The shortest distance that brings a part into view. `expose` says whether it is enough to show some of it.
int32_t DistanceToExpose(CSpan part, CSpan view, EExpose expose)
{
    const bool isWhole = expose == EExpose::Whole;
    const bool isLong = part.Length() >= view.Length();
    // A short part before the view is aligned at its start and a long one at its end, which is the
    // edge reached first: -200 to -50 in a view from 0 to 100 gives -150.
    if (part.start < view.start && (isWhole || part.end <= view.start))
        return isLong ? part.end - view.end : part.start - view.start;
    if (part.end > view.end && (isWhole || part.start >= view.end))
        return isLong ? part.start - view.start : part.end - view.end;
    return 0;
}

CRegion Split(CRegion& region, const CRectL& rect, const CRegion& within)
{
    // The part is cut from `within`, not from `region`, so it can hold area that was not exposed.
    CRegion part = CRegion(rect) & within;
    region -= part;
    return part;
}

/// The area exposed by scrolling, divided into a strip at the side, one at the top or bottom, and the rest.
/// They are in painting order: a strip at the top comes first, one at the bottom last.
std::vector<CRegion> InStrips(CRegion exposed, const CRegion& area, int32_t dx, int32_t dy)
{
    CRectL side = area.GetBounds();
    CRectL end = side;
    if (dx >= 0)
        side.left = side.right - dx;
    else
        side.right = side.left - dx;
    // Bounds of 100 by 80 scrolled by 10, 5 give a side strip of 90 to 100 by 0 to 75 and an end
    // strip of 0 to 100 by 75 to 80. The corner belongs to the end strip alone.
    if (dy >= 0)
        side.bottom = end.top = end.bottom - dy;
    else
        side.top = end.bottom = end.top - dy;
    CRegion endStrip = Split(exposed, end, area);
    CRegion sideStrip = Split(exposed, side, area);
    if (dy < 0)
        return { std::move(endStrip), std::move(sideStrip), std::move(exposed) };
    return { std::move(sideStrip), std::move(exposed), std::move(endStrip) };
}

} // namespace

CPointL CView::LocalToGlobalOffset() const
{
    const CPointL offset = LocalToPortOffset();
    return fContext ? offset + fContext->PortToGlobalOffset() : offset;
}

CPointL CView::CalcOrigin() const
{
    return -LocalToPortOffset();
}

void CView::Orient()
{
    if (fContext)
        fContext->SetOrigin(CalcOrigin());
}

void CView::OrientChild(const CPane& pane)
{
    if (fContext)
        fContext->SubOrigin(pane.LocalToEnclosureOffset());
}

void CView::PinScrollPosition(CPointL& position) const
{
    const CPointL most = GetScrollMax();
    // The limit at zero is applied last, so it wins when the maximum is negative.
    position.x = std::max(std::min(position.x, most.x), 0);
    position.y = std::max(std::min(position.y, most.y), 0);
}

bool CView::IsAutoScrollLocation(const CPointL& point, const CTracker&) const
{
    return !fView.ContainsPixel(point);
}

void CView::SetScrollPosition(const CPointL& position)
{
    CPointL pinned = position;
    PinScrollPosition(pinned);
    const CPointL distance = pinned - GetScrollPosition();
    if (distance == CPointL())
        return;
    const CRectL oldBounds = fBounds;
    MoveContent(distance);
    AdjustNewBounds(oldBounds);
    if (IsVisible())
        InvalidateView();
}

/// Changes which part of the content is shown, without painting it.
void CView::MoveContent(const CPointL& distance)
{
    // Scrolling shifts either the bounds backwards under a fixed view rectangle or the view
    // rectangle forwards over fixed bounds. The limit travels with the bounds.
    if (ScrollingMovesBounds()) {
        fLimit.Offset(-distance.x, -distance.y);
        fBounds.Offset(-distance.x, -distance.y);
    } else {
        fView.Offset(distance.x, distance.y);
    }
}

void CView::ScrollTo(const CPointL& position, EScrollBars bars, EScrollArea area)
{
    CPointL pinned = position;
    PinScrollPosition(pinned);
    const CPointL distance = pinned - GetScrollPosition();
    ScrollView(distance.x, distance.y, bars, area);
}

void CView::ScrollToRect(const CRectL& rect, EScrollBars bars, EScrollArea area)
{
    const CPointL distance(
        DistanceToShow(kXAxis.Of(rect), kXAxis.Of(fView)), DistanceToShow(kYAxis.Of(rect), kYAxis.Of(fView)));
    if (distance != CPointL())
        ScrollTo(GetScrollPosition() + distance, bars, area);
}

void CView::ScrollMinTo(const CRectL& rect, EScrollBars bars, EScrollArea area)
{
    ScrollMinToExpose(rect, EExpose::Part, bars, area);
}

void CView::ScrollMinToExpose(const CRectL& rect, EExpose expose, EScrollBars bars, EScrollArea area)
{
    const CPointL distance(DistanceToExpose(kXAxis.Of(rect), kXAxis.Of(fView), expose),
        DistanceToExpose(kYAxis.Of(rect), kYAxis.Of(fView), expose));
    if (distance != CPointL())
        ScrollTo(GetScrollPosition() + distance, bars, area);
}

void CView::ScrollView(int32_t dx, int32_t dy, EScrollBars bars, EScrollArea area)
{
    if (dx == 0 && dy == 0)
        return;
    if (IsVisible() && fContext) {
        ScrollOnScreen({ dx, dy }, area);
    } else {
        const CRectL oldBounds = fBounds;
        PreScrollView(dx, dy);
        MoveContent({ dx, dy });
        AdjustNewBounds(oldBounds);
    }
    // Whoever has set up the port can go on drawing.
    if (area == EScrollArea::Clip && ScrollingMovesView() && fContext)
        fContext->AddOrigin({ dx, dy });
    if (bars == EScrollBars::Update)
        SetScrollBars({ dx, dy }, GetScrollPosition(), GetScrollMax(), GetScrollPage());
    // PostScrollView stands first in the condition so that the hooks run for a hidden view too. A
    // true result asks for an update.
    if (PostScrollView(dx, dy) && IsVisible())
        UpdateView();
    if (fContext)
        fContext->FlushPortBuffer();
    AfterScroll(dx, dy);
}

void CView::ScrollOnScreen(const CPointL& distance, EScrollArea area)
{
    const CSaveGraphicsPort saved(*fContext);
    // For other areas the origin and clip that the port already has are used, and both cases are
    // read back below.
    if (area == EScrollArea::Visible)
        fContext->SetOriginAndClip(CalcOrigin(), GetVisibleView());
    CPointL origin;
    CRegion moved;
    fContext->GetOriginAndClip(origin, moved);

    PreScrollView(distance.x, distance.y);
    AdjustScrollRegion(moved, distance.x, distance.y);
    if (!fContext)
        return;
    // This has to precede MoveContent, as the pixels are brought up to date and moved in the old
    // coordinates.
    std::vector<CRegion> exposed = MovePixels(moved, origin, distance);
    const CRectL oldBounds = fBounds;
    MoveContent(distance);
    AdjustNewBounds(oldBounds);

    for (CRegion& piece : exposed) {
        if (piece.IsEmpty() || !fContext)
            continue;
        CPointL pieceOrigin = origin;
        if (ScrollingMovesView()) {
            // When the view rectangle has moved, the same pixels have new local coordinates. With
            // a distance of 10, a piece at 90 to 100 becomes 100 to 110, and the origin moves by
            // 10 too, so the piece stays put in the port.
            piece.Offset(distance.x, distance.y);
            pieceOrigin = origin + distance;
        }
        const CSaveGraphicsPort savedForPiece(*fContext);
        fContext->SetOriginAndClip(pieceOrigin, piece);
        PaintView(CViewState(fPort, piece));
    }
}

/// Moves the pixels that are already on the screen, and returns the pieces that have to be painted. All
/// coordinates are from before the scroll.
std::vector<CRegion> CView::MovePixels(const CRegion& area, const CPointL& origin, const CPointL& distance)
{
    const CRectL bounds = area.GetBounds();
    CRegion inPort = area;
    fContext->DrawToPort(inPort);
    // Something must be left to move: an area 100 wide scrolled by 100 keeps none of its pixels.
    const bool canMove = GetScrollMethod() != EScrollMethod::Entire && bounds.Width() > std::abs(distance.x)
        && bounds.Height() > std::abs(distance.y);
    if (!canMove) {
        // The caller paints the whole area right away, so a pending update of it would be repeated
        // work.
        fContext->ValidateContext(inPort);
        return { area };
    }
    // Only pixels that are up to date are worth moving.
    fContext->UpdateContext(inPort);
    if (!fContext)
        return {};
    const CSaveGraphicsPort saved(*fContext);
    fContext->SetOriginAndClip(origin, area);
    CRegion exposed = fContext->Scroll(bounds, -distance.x, -distance.y);
    if (GetScrollMethod() == EScrollMethod::Chunky)
        return InStrips(std::move(exposed), area, distance.x, distance.y);
    return { std::move(exposed) };
}

void CView::PreScrollView(int32_t dx, int32_t dy)
{
    PreScroll(dx, dy);
    ForEachChildFromLast([=](CPane* child) { child->PreScrollView(dx, dy); });
}

bool CView::PostScrollView(int32_t dx, int32_t dy)
{
    bool isLeft = PostScroll(dx, dy);
    // The `|=` does not short-circuit, so each child gets the call even after one has returned
    // true.
    ForEachChildFromLast([&](CPane* child) { isLeft |= child->PostScrollView(dx, dy); });
    return isLeft;
}

void CView::ScrollToRevealIfNecessary()
{
    const CRectL shown = GetVisibleView().GetBounds();
    const auto reveal = [this](bool (CView::*isScrollable)() const) {
        CView* scroller = GetParent();
        while (scroller && !(scroller->*isScrollable)())
            scroller = scroller->GetParent();
        if (!scroller)
            return;
        CRectL rect = fView;
        LocalToPort(rect);
        scroller->PortToLocal(rect);
        scroller->ScrollMinToExpose(rect, EExpose::Whole);
    };
    // Vertical clipping is handled first, and horizontal clipping only when there is none.
    if (shown.top > fBounds.top || shown.bottom < fBounds.bottom)
        reveal(&CView::YScrollable);
    else if (shown.left > fBounds.left || shown.right < fBounds.right)
        reveal(&CView::XScrollable);
}

} // namespace Teskar
