#include "views/CView.h"

#include "foundation/Numbers.h"
#include "views/CLayoutScope.h"
#include "views/CPane.h"

namespace Teskar {

namespace {

/// What one axis is called in points, rectangles and bindings.
struct Axis {
    int32_t CPointL::*at;
    int32_t CRectL::*start;
    int32_t CRectL::*end;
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

constexpr Axis kAxes[] = {
    { &CPointL::x, &CRectL::left, &CRectL::right, kBind_XSizeable, kBind_XCenter, kBind_Left, kBind_Right,
        kBind_XScrollable, kBind_PinLeft, kBind_PinRight, kBind_LimitLeft, kBind_LimitRight },
    { &CPointL::y, &CRectL::top, &CRectL::bottom, kBind_YSizeable, kBind_YCenter, kBind_Top, kBind_Bottom,
        kBind_YScrollable, kBind_PinTop, kBind_PinBottom, kBind_LimitTop, kBind_LimitBottom },
};

struct Span {
    int32_t start;
    int32_t end;

    int32_t Length() const { return end - start; }
    int32_t Center() const { return (start + end) / 2; }
};

Span Along(const CRectL& rect, const Axis& axis)
{
    return { rect.*axis.start, rect.*axis.end };
}

void Set(CRectL& rect, const Axis& axis, Span span)
{
    rect.*axis.start = span.start;
    rect.*axis.end = span.end;
}

Span Moved(Span span, int32_t by)
{
    return { span.start + by, span.end + by };
}

/// Where content stands that is smaller than the view.
Span PlaceSmallContent(Span content, int32_t viewLength, const Axis& axis, CFlags<uint32_t> binding)
{
    int32_t start = content.start - (viewLength - content.Length()) / 2;
    if (binding.Has(axis.limitStart))
        start = content.start;
    else if (binding.Has(axis.limitEnd))
        start = content.end - viewLength;
    return { start, start + viewLength };
}

/// How far the view has to go to lie inside the limit.
int32_t WayInside(Span view, Span limit)
{
    if (view.start < limit.start)
        return limit.start - view.start;
    return view.end > limit.end ? limit.end - view.end : 0;
}

/// Both halves of a centred view's enclosure grow by themselves.
Span FollowCenter(Span view, Span enclosure, Span change, const Axis& axis, CFlags<uint32_t> binding)
{
    const int32_t center = enclosure.Center();
    int32_t startGrowth = 0;
    int32_t endGrowth = 0;
    if (binding.Has(axis.sizeable)) {
        const Span old{ enclosure.start - change.start, enclosure.end - change.end };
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

Span FollowEdges(Span view, Span change, const Axis& axis, CFlags<uint32_t> binding)
{
    if (binding.Has(axis.sizeable)) {
        const bool movesStart = binding.Has(axis.atStart) || !binding.Has(axis.atEnd);
        const bool movesEnd = !binding.Has(axis.atStart);
        return { view.start + (movesStart ? change.start : 0), view.end + (movesEnd ? change.end : 0) };
    }
    if (binding.Has(axis.atStart))
        return Moved(view, change.start);
    return Moved(view, binding.Has(axis.atEnd) ? change.end : 0);
}

CRectL Difference(const CRectL& now, const CRectL& before)
{
    return { now.left - before.left, now.top - before.top, now.right - before.right,
        now.bottom - before.bottom };
}

} // namespace

void CView::CalcBounds()
{
    for (const Axis& axis : kAxes) {
        const Span view = Along(fView, axis);
        const Span content = Along(fBounds, axis);
        if (!fBinding.Has(axis.scrollable)) {
            Set(fBounds, axis, view);
            Set(fLimit, axis, view);
            continue;
        }
        const bool isSmall = view.Length() > content.Length();
        const Span limit = isSmall ? PlaceSmallContent(content, view.Length(), axis, fBinding) : content;
        const int32_t way = WayInside(view, limit);
        if (ScrollingMovesView()) {
            Set(fView, axis, Moved(view, way));
            Set(fLimit, axis, limit);
        } else {
            Set(fLimit, axis, Moved(limit, -way));
            Set(fBounds, axis, Moved(content, -way));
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
    const bool isCentred = fBinding.Has(kBind_XCenter | kBind_YCenter);
    const CRectL enclosure = isCentred ? GetEnclosureBounds() : CRectL();
    // Not what a subclass calls its rectangle, or the view would move by the difference.
    const CRectL old = CView::GetEnclosureView();
    CRectL moved = old;
    for (const Axis& axis : kAxes) {
        const Span view = Along(old, axis);
        const Span by = Along(change, axis);
        Set(moved, axis,
            fBinding.Has(axis.center) ? FollowCenter(view, Along(enclosure, axis), by, axis, fBinding)
                                      : FollowEdges(view, by, axis, fBinding));
    }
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
        for (const Axis& axis : kAxes) {
            Span view = Along(fView, axis);
            const Span by = Along(change, axis);
            const bool pinsStart = fBinding.Has(axis.pinStart);
            if (pinsStart && fBinding.Has(axis.pinEnd))
                view = { view.start + by.start, view.end + by.end };
            else if (fBinding.Has(axis.pinEnd))
                view.start -= by.Length();
            else
                view.end += by.Length();
            Set(fView, axis, view);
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
    for (const Axis& axis : kAxes) {
        if (!fBinding.Has(axis.scrollable))
            continue;
        const Span view = Along(fView, axis);
        const Span content = Along(bounds, axis);
        const double anchor = round(fractions[&axis - kAxes] * view.Length());
        const auto at = Saturate<int32_t>(position.*axis.at - anchor);
        if (ScrollingMovesBounds()) {
            Set(fBounds, axis, Moved(content, view.start - at));
        } else {
            Set(fBounds, axis, content);
            Set(fView, axis, { at, at + view.Length() });
        }
    }
    CalcBounds();
    AdjustNewBounds(oldBounds);
}

} // namespace Teskar
