/*
 * Keeps a view's rectangles consistent when its enclosure, its own size or its content changes,
 * running the same code for x and y. A change travels as a rectangle of edge movements: the
 * bindings turn the enclosure's change into the view's, the view then settles its content bounds
 * and scroll limit, and the difference in those bounds goes on to the children. The old bounds
 * must therefore be saved before anything moves, and the new ones calculated before the children
 * are adjusted.
 */
#include "views/CView.h"

#include "foundation/CAxis.h"
#include "foundation/Numbers.h"
#include "views/CLayoutScope.h"
#include "views/CPane.h"

namespace Teskar {

namespace {

/// An axis and the bindings that apply to it
struct AxisBinding : CAxis {
    uint32_t sizeable;
    uint32_t center;
    uint32_t atStart;
    uint32_t atEnd;
    uint32_t scrollable;
    uint32_t pinStart;
    uint32_t pinEnd;
    uint32_t limitStart;
    uint32_t limitEnd;
};

// The order matters: SetViewBounds uses an entry's index to pick the x or y fraction. The first
// value in a row fills the CAxis base, and the rest follow the order of the fields.
constexpr AxisBinding kBindings[] = {
    { kXAxis, kBind_XSizeable, kBind_XCenter, kBind_Left, kBind_Right, kBind_XScrollable, kBind_PinLeft,
        kBind_PinRight, kBind_LimitLeft, kBind_LimitRight },
    { kYAxis, kBind_YSizeable, kBind_YCenter, kBind_Top, kBind_Bottom, kBind_YScrollable, kBind_PinTop,
        kBind_PinBottom, kBind_LimitTop, kBind_LimitBottom },
};

/// The limit for content that is smaller than the view. It has the view's length, and places the content
/// within it.
CSpan PlaceSmallContent(CSpan content, int32_t viewLength, const AxisBinding& axis, CFlags<uint32_t> binding)
{
    // Content at 0 to 40 in a view of length 100 gives a limit of -30 to 70. Bound to the start it
    // is 0 to 100, and bound to the end -60 to 40. The start wins if both are set.
    int32_t start = content.start - (viewLength - content.Length()) / 2;
    if (binding.Has(axis.limitStart))
        start = content.start;
    else if (binding.Has(axis.limitEnd))
        start = content.end - viewLength;
    return { start, start + viewLength };
}

/// How far the view has to move to be inside the limit.
int32_t DistanceInside(CSpan view, CSpan limit)
{
    // Moving the start inside can't push the end out, as CalcBounds passes a limit at least as
    // long as the view.
    if (view.start < limit.start)
        return limit.start - view.start;
    return view.end > limit.end ? limit.end - view.end : 0;
}

/// For views that are bound to the centre of the enclosure. Its two halves can grow by different amounts.
CSpan FollowCenter(
    CSpan view, CSpan enclosure, CSpan change, const AxisBinding& axis, CFlags<uint32_t> binding)
{
    const int32_t center = enclosure.Center();
    int32_t startGrowth = 0;
    int32_t endGrowth = 0;
    if (binding.Has(axis.sizeable)) {
        // The enclosure already has its new size, so the old edges come from taking the change off
        // again. Growing from 0..100 to 0..120 adds 10 to both halves, and a sizeable view of
        // length 40 then runs from 30 to 90.
        const CSpan old{ enclosure.start - change.start, enclosure.end - change.end };
        startGrowth = (center - enclosure.start) - (old.Center() - old.start);
        endGrowth = (enclosure.end - center) - (old.end - old.Center());
    }
    if (binding.Has(axis.atStart))
        return { center - view.Length() - startGrowth, center };
    if (binding.Has(axis.atEnd))
        return { center, center + view.Length() + endGrowth };
    const int32_t length = view.Length() + startGrowth + endGrowth;
    const int32_t start = center - length / 2;
    return { start, start + length };
}

CSpan FollowEdges(CSpan view, CSpan change, const AxisBinding& axis, CFlags<uint32_t> binding)
{
    if (binding.Has(axis.sizeable)) {
        // With neither edge bit set, both edges follow. If the enclosure's end moves by 20, a
        // sizeable view at 10 to 50 then becomes 10 to 70, while one bound to the start keeps its
        // end and stays as it is.
        const bool movesStart = binding.Has(axis.atStart) || !binding.Has(axis.atEnd);
        const bool movesEnd = !binding.Has(axis.atStart);
        return { view.start + (movesStart ? change.start : 0), view.end + (movesEnd ? change.end : 0) };
    }
    if (binding.Has(axis.atStart))
        return view.MovedBy(change.start);
    return view.MovedBy(binding.Has(axis.atEnd) ? change.end : 0);
}

CRectL Difference(const CRectL& now, const CRectL& before)
{
    return { now.left - before.left, now.top - before.top, now.right - before.right,
        now.bottom - before.bottom };
}

} // namespace

void CView::CalcBounds()
{
    for (const AxisBinding& axis : kBindings) {
        const CSpan view = axis.Of(fView);
        const CSpan content = axis.Of(fBounds);
        if (!fBinding.Has(axis.scrollable)) {
            axis.Set(fBounds, view);
            axis.Set(fLimit, view);
            continue;
        }
        const bool isSmall = view.Length() > content.Length();
        const CSpan limit = isSmall ? PlaceSmallContent(content, view.Length(), axis, fBinding) : content;
        const int32_t way = DistanceInside(view, limit);
        // The distance is the same either way: the view moves into the limit, or the limit and the
        // content move the opposite way and the view stays put.
        if (ScrollingMovesView()) {
            axis.Set(fView, view.MovedBy(way));
            axis.Set(fLimit, limit);
        } else {
            axis.Set(fLimit, limit.MovedBy(-way));
            axis.Set(fBounds, content.MovedBy(-way));
        }
    }
}

void CView::AdjustChildren(const CRectL& change)
{
    ForEachChild([&](CPane* child) { child->AdjustEnclosure(change); });
}

void CView::AdjustNewBounds(const CRectL& oldBounds)
{
    if (!HasChildren())
        return;
    const CLayoutScope layout(fContext);
    AdjustChildren(Difference(fBounds, oldBounds));
}

void CView::AdjustEnclosure(const CRectL& change)
{
    const bool isCentered = fBinding.Has(kBind_XCenter | kBind_YCenter);
    const CRectL enclosure = isCentered ? GetEnclosureBounds() : CRectL();
    // Not the virtual function: if a subclass returned a different rectangle, the view would move by the
    // difference.
    const CRectL old = CView::GetEnclosureView();
    CRectL moved = old;
    for (const AxisBinding& axis : kBindings) {
        const CSpan view = axis.Of(old);
        const CSpan by = axis.Of(change);
        axis.Set(moved,
            fBinding.Has(axis.center) ? FollowCenter(view, axis.Of(enclosure), by, axis, fBinding)
                                      : FollowEdges(view, by, axis, fBinding));
    }
    // AdjustView builds the view from fLocation when it uses port coordinates, so the new location
    // has to be stored first.
    fLocation = moved.TopLeft();
    AdjustView(Difference(moved, old));
}

void CView::AdjustView(const CRectL& change)
{
    const CRectL oldBounds = fBounds;
    if (fBinding.Has(kBind_PortCoordinates)) {
        const CPointL size = fView.Size() + change.Size();
        fView = { fLocation.x, fLocation.y, fLocation.x + size.x, fLocation.y + size.y };
        if (const CView* const parent = GetParent())
            parent->LocalToPort(fView);
    } else {
        for (const AxisBinding& axis : kBindings) {
            CSpan view = axis.Of(fView);
            const CSpan by = axis.Of(change);
            // For a view at 0 to 100 whose edges move by 10 and 30, both pins give 10 to 130, a
            // pinned end alone gives -20 to 100, and otherwise the result is 0 to 120.
            const bool pinsStart = fBinding.Has(axis.pinStart);
            if (pinsStart && fBinding.Has(axis.pinEnd))
                view = { view.start + by.start, view.end + by.end };
            else if (fBinding.Has(axis.pinEnd))
                view.start -= by.Length();
            else
                view.end += by.Length();
            axis.Set(fView, view);
        }
    }
    CalcBounds();
    AdjustNewBounds(oldBounds);
}

CRectL CView::GetEnclosureView() const
{
    return { fLocation.x, fLocation.y, fLocation.x + fView.Width(), fLocation.y + fView.Height() };
}

void CView::SetEnclosureView(const CRectL& rect)
{
    ChangeEnclosureView(Difference(rect, GetEnclosureView()));
}

void CView::SetViewSize(int32_t width, int32_t height)
{
    ChangeEnclosureView({ 0, 0, width - fView.Width(), height - fView.Height() });
}

void CView::ChangeEnclosureView(const CRectL& change)
{
    if (change == CRectL())
        return;
    const CLayoutScope layout(fContext);
    // Saved once, so that the old area and the new one are invalidated as a pair.
    const bool wasVisible = IsVisible();
    if (wasVisible)
        InvalidateAll();
    fLocation.Offset(change.left, change.top);
    AdjustView(change);
    if (wasVisible)
        InvalidateAll();
}

void CView::SetBounds(const CRectL& bounds, ERepaint repaint)
{
    // Where scrolling moves the bounds, this keeps the scroll offset. With the view at 0, old
    // bounds starting at -30 and new ones at 0, the position is 30, which puts the new bounds at
    // -30 again.
    const CPointL position
        = ScrollingMovesBounds() ? fView.TopLeft() - fBounds.TopLeft() + bounds.TopLeft() : fView.TopLeft();
    SetViewBounds(bounds, position, 0, 0, CastF, repaint);
}

void CView::SetViewBounds(const CRectL& bounds, const CPointL& position, double fx, double fy,
    double (*round)(double), ERepaint repaint)
{
    const CRectL oldBounds = fBounds;
    if (repaint != ERepaint::Never && IsVisible())
        InvalidateView();
    const double fractions[] = { fx, fy };
    for (const AxisBinding& axis : kBindings) {
        if (!fBinding.Has(axis.scrollable))
            continue;
        const CSpan view = axis.Of(fView);
        const CSpan content = axis.Of(bounds);
        // The anchor is how far into the view the position should appear. Position 300 at fraction
        // 0.5 of a view of length 100 gives 250 at the view's start, until CalcBounds applies the
        // limit.
        const double anchor = round(fractions[&axis - kBindings] * view.Length());
        const auto at = Saturate<int32_t>(position.*axis.at - anchor);
        if (ScrollingMovesBounds()) {
            axis.Set(fBounds, content.MovedBy(view.start - at));
        } else {
            axis.Set(fBounds, content);
            axis.Set(fView, { at, at + view.Length() });
        }
    }
    CalcBounds();
    AdjustNewBounds(oldBounds);
}

} // namespace Teskar
