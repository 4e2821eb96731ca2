/*
 * Scrolls a pane's content by the mouse wheel or a gesture and keeps the surrounding scroller in
 * step with it. Both kinds of input are turned into a number of steps for ScrollByWheel, which
 * scales them, lets a subclass adjust the result and moves the position with ScrollTo. The
 * scroller is looked up through the parent chain at each use rather than stored, so no pointer to
 * it can go stale here.
 */
#include "views/panes/CScrollPane.h"

#include "app/CScrollMessage.h"
#include "graphics/CBrush.h"
#include "graphics/CDrawTools.h"
#include "graphics/CSystemPort.h"
#include "views/ControlInterfaces.h"
#include "views/CViewState.h"

#include <algorithm>

namespace Teskar {

namespace {

constexpr int32_t kLine = 16;

} // namespace

// The pane announces itself to a scroller here, so its parent must already be in place in the view
// tree.
CScrollPane::CScrollPane(CView& parent, const CRectL& frame, CFlags<uint32_t> options,
    CFlags<uint32_t> binding, int32_t contentWidth, int32_t contentHeight, CObjID id)
    : CPane(parent, frame, options, binding, contentWidth, contentHeight, id)
{
    AttachToScroller();
}

CScrollFrame* CScrollPane::FindScroller(bool searchAncestors) const
{
    // If searchAncestors is false, the first pass returns whatever the cast gives, so just the
    // direct parent is tested and the result may be null.
    for (CView* view = GetParent(); view; view = view->GetParent()) {
        auto* const scroller = dynamic_cast<CScrollFrame*>(view);
        if (scroller || !searchAncestors)
            return scroller;
    }
    return nullptr;
}

void CScrollPane::AttachToScroller()
{
    if (CScrollFrame* const scroller = FindScroller(true))
        scroller->SetScrollPaneID(ID());
}

void CScrollPane::GetScrollIncrements(CPointL& line, CPointL& page) const
{
    line = { kLine, kLine };
    // A page is one line shorter than the view, so a strip of the old content stays visible: a
    // width of 400 gives 384. Below 32 the page stays at 16, so that a tiny or empty view still
    // scrolls forwards.
    page = { std::max(GetView().Width() - kLine, kLine), std::max(GetView().Height() - kLine, kLine) };
}

void CScrollPane::SetViewBounds(const CRectL& bounds, const CPointL& position, double fx, double fy,
    double (*round)(double), ERepaint repaint)
{
    CPane::SetViewBounds(bounds, position, fx, fy, round, repaint);
    // The base class must apply the new bounds first, because the scroll bars are synchronized
    // with them.
    if (CScrollFrame* const scroller = FindScroller(true))
        scroller->SynchronizeScrollBars();
}

void CScrollPane::SetScrollBars(
    const CPointL& scrolled, const CPointL& position, const CPointL& maximum, const CPointL& page)
{
    SendOther(CScrollMessage(this, ID(), scrolled, position, maximum, page));
}

CBrush CScrollPane::GetEraser(CPointL* origin) const
{
    if (origin)
        *origin = {};
    return CDrawTools::Get()->Brush_White();
}

void CScrollPane::Draw(const CViewState& state)
{
    state.GetDrawPort()->EraseRegion(state.GetDrawArea(), GetEraser());
}

void CScrollPane::DrawBounds(const CViewState& state)
{
    // The qualified call bypasses virtual dispatch, so a subclass that overrides Draw doesn't have
    // its own drawing run here.
    CScrollPane::Draw(state);
}

void CScrollPane::DrawBackground(const CViewState& state)
{
    CScrollPane::Draw(state);
}

void CScrollPane::ScrollByWheel(
    const CMouseState& state, EScrollWheelAxis axis, const CPointL& turns, int32_t delta)
{
    CPointL line(1, 1);
    CPointL page(10, 10);
    GetScrollIncrements(line, page);
    const CPointL step = state.Mods().PageScroll() ? page : line;
    CPointL amount(turns.x * step.x, turns.y * step.y);
    // The hook gets amount and axis by reference before either is used, so an override can change
    // the distance or the direction. For example, 3 turns at the default line step arrive as 48.
    GetWheelScroll(amount, axis, delta, state.Mods());
    CPointL position = GetScrollPosition();
    if (axis != EScrollWheelAxis::Vertical)
        position.x += amount.x;
    if (axis != EScrollWheelAxis::Horizontal)
        position.y += amount.y;
    ScrollTo(position);
}

bool CScrollPane::HandleMouseWheel(const CMouseState& state, EScrollWheelAxis axis, int32_t delta)
{
    if (!IsAble() || !IsActive())
        return CPane::HandleMouseWheel(state, axis, delta);
    // The same delta is given for both directions; the axis decides which of them reaches the
    // position.
    ScrollByWheel(state, axis, { delta, delta }, delta);
    return true;
}

bool CScrollPane::HandleMouseScroll(const CMouseState& state, const CPointL& delta)
{
    if (!IsAble() || !IsActive())
        return CPane::HandleMouseScroll(state, delta);
    // An empty movement counts as handled, so it isn't passed on to the base class.
    if (delta == CPointL())
        return true;
    const EScrollWheelAxis axis = delta.y == 0 ? EScrollWheelAxis::Horizontal
        : delta.x == 0                         ? EScrollWheelAxis::Vertical
                                               : EScrollWheelAxis::Both;
    // The content follows the fingers.
    ScrollByWheel(state, axis, -delta, delta.y != 0 ? delta.y : delta.x);
    return true;
}

} // namespace Teskar
