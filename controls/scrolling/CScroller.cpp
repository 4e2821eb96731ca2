/*
 * Surrounds a scroll pane with up to two bars, a corner box and a frame, and keeps bars and pane
 * in step. BuildChildren creates the parts once; afterwards they are looked up by ID, and kBarAxes
 * lets the same code serve both directions. SynchronizeScrollBars carries position, range and page
 * from the pane to the bars and can hide idle ones. A message from a bar arrives in HandleValue
 * and scrolls the pane, while a scroll message from the pane arrives in HandleOther and moves the
 * bars. Keys and wheel events act on the pane.
 */
#include "controls/scrolling/CScroller.h"

#include "app/CKeyboard.h"
#include "app/CKeyboardMessage.h"
#include "app/CScrollMessage.h"
#include "app/CValueMessage.h"
#include "controls/scrolling/CCustomScrollbar.h"
#include "controls/scrolling/CScrollBar.h"
#include "foundation/CAxis.h"
#include "foundation/CTemporaryValue.h"
#include "graphics/CFrameGraphic.h"
#include "layout/CViewBuilder.h"
#include "layout/LayoutMeasures.h"
#include "layout/LayoutVariables.h"
#include "views/panes/CScrollPane.h"
#include "views/panes/CSizeBox.h"

#include <algorithm>

namespace Teskar {

const CObjID kID_ScrollerXBar("Teskar/Scroller/HorizontalBar");
const CObjID kID_ScrollerYBar("Teskar/Scroller/VerticalBar");
const CObjID kID_ScrollerSizeBox("Teskar/Scroller/SizeBox");

namespace {

const CPaneBuilder<CScroller> gScrollerBuilder("CScroller");

/// Showing or hiding one bar changes the range of the other, which may then have to be shown or hidden, too.
constexpr int kMaximumPasses = 3;

int32_t SumOf(int32_t a, int32_t b, int32_t c)
{
    // Adds in double so that a huge gap can't overflow; 2147483647 + 10 + 10 is cut to the largest
    // int32_t.
    return Saturate<int32_t>(double(a) + b + c);
}

} // namespace

/// The differences between the horizontal and the vertical bar.
struct CScroller::CBarAxis : CAxis {
    uint32_t attribute;
    const CObjID& id;
    ESliderOrient orient;
    uint32_t binding;
    bool CScroller::*isHidden;
};

// The horizontal bar must stay at index 0 and the vertical one at 1: BuildChildren, GetScrollBarX
// and GetScrollBarY count on it, and HideIdleBar expects just these two.
const CScroller::CBarAxis CScroller::kBarAxes[] = {
    { kXAxis, kScroller_XBar, kID_ScrollerXBar, ESliderOrient::Horizontal, kBind_XSizeable | kBind_Bottom,
        &CScroller::fIsXBarHidden },
    { kYAxis, kScroller_YBar, kID_ScrollerYBar, ESliderOrient::Vertical, kBind_YSizeable | kBind_Right,
        &CScroller::fIsYBarHidden },
};

CScroller::CScroller(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding,
    CObjID id, const CRectL& gaps, CFlags<uint32_t> attributes, EFrameStyle frameStyle,
    EScrollbarStyle barStyle)
    : CFramePane(parent, frame, {}, options, binding, id, ScrollerFrameStyle(frameStyle, attributes))
    , fAttributes(attributes)
    , fBarStyle(barStyle)
    , fGaps(gaps)
{
    BuildChildren();
}

CScroller::CScroller(CView& parent, CJorvane& layout)
    : CFramePane(parent, KivFrame(layout, &parent), KivFrameSize(layout, {}), KivViewOptions(layout, {}),
        KivViewBinding(layout, {}), KivViewID(layout, kID_NULL),
        ScrollerFrameStyle(
            KivFrameStyle(layout, EFrameStyle::Empty), KivScrollerAttributes(layout, kScroller_AllControls)))
    , fAttributes(KivScrollerAttributes(layout, kScroller_AllControls))
    , fBarStyle(KivScrollbarStyle(layout, EScrollbarStyle::Default))
    , fGaps(KivScrollerGaps(layout, {}))
{
    KivViewTips(layout, *this);
    BuildChildren();
}

int32_t CScroller::DefaultBarThickness(EScrollbarStyle style)
{
    return CCustomScrollbar::DefaultThickness(style);
}

int32_t CScroller::DefaultBarLength(EScrollbarStyle style)
{
    return CCustomScrollbar::DefaultLength(style);
}

int32_t CScroller::DefaultBarOverlap(EScrollbarStyle style)
{
    return CCustomScrollbar::DefaultOverlap(style);
}

EFrameStyle CScroller::ScrollerFrameStyle(EFrameStyle style, CFlags<uint32_t> attributes)
{
    // The attribute adds a well only to an Empty style; another style that was chosen wins.
    return style == EFrameStyle::Empty && attributes.Has(kScroller_WellFrame) ? EFrameStyle::ScrollerWell
                                                                              : style;
}

void CScroller::Measure(CContext& context, CJorvane& layout)
{
    const CFlags<uint32_t> attributes = KivScrollerAttributes(layout, kScroller_AllControls);
    const bool hasXBar = attributes.Has(kScroller_XBar);
    const bool hasYBar = attributes.Has(kScroller_YBar);
    const bool hasSizeBox = attributes.Has(kScroller_SizeBox);
    const EScrollbarStyle barStyle = KivScrollbarStyle(layout, EScrollbarStyle::Default);
    const int32_t thickness = DefaultBarThickness(barStyle);
    const int32_t barSpace = thickness - DefaultBarOverlap(barStyle);
    const int32_t length = DefaultBarLength(barStyle);
    const CRectL gaps = KivScrollerGaps(layout, {});
    const CRectL line
        = CFrameGraphic::FrameSize(ScrollerFrameStyle(KivFrameStyle(layout, EFrameStyle::Empty), attributes));
    const CRectL size = KivFrameSize(layout, {});
    const CRectL frame(std::max(line.left, size.left), std::max(line.top, size.top),
        std::max(line.right, size.right), std::max(line.bottom, size.bottom));

    SetOpenMeasure(layout.fWidth, [&] {
        // A horizontal bar decides the width, because it needs its length plus the gaps; otherwise
        // the vertical bar's thickness is enough. With a length of 64, gaps of 10 and 20 and a
        // frame of 1, the width is 1 + 94 + 1 = 96.
        const int32_t inside = hasXBar ? SumOf(length, gaps.left, gaps.right)
            : hasYBar                  ? thickness
            : hasSizeBox               ? CSizeBox::DefaultWidth()
                                       : 0;
        return SumOf(frame.left, inside, frame.right);
    });
    SetOpenMeasure(layout.fHeight, [&] {
        const int32_t inside = hasYBar ? SumOf(length, gaps.top, gaps.bottom)
            : hasXBar                  ? thickness
            : hasSizeBox               ? CSizeBox::DefaultHeight()
                                       : 0;
        return SumOf(frame.top, inside, frame.bottom);
    });
    if (layout.fMargin == kUndefinedMetric) {
        // The more general margin wins: the single sides are filled in only if neither fMargin nor
        // fMarginWidth was given. The bar's space goes to the right, where the vertical bar
        // stands, so content stays clear of it.
        if (layout.fMarginWidth == kUndefinedMetric) {
            SetOpenMeasure(layout.fMarginLeft, [&] { return frame.left; });
            SetOpenMeasure(
                layout.fMarginRight, [&] { return SumOf(frame.right, hasYBar ? barSpace : 0, 0); });
        }
        if (layout.fMarginHeight == kUndefinedMetric) {
            SetOpenMeasure(layout.fMarginTop, [&] { return frame.top; });
            SetOpenMeasure(
                layout.fMarginBottom, [&] { return SumOf(frame.bottom, hasXBar ? barSpace : 0, 0); });
        }
    }
    CFramePane::Measure(context, layout);
}

void CScroller::BuildChildren()
{
    const bool hasXBar = fAttributes.Has(kScroller_XBar);
    const bool hasYBar = fAttributes.Has(kScroller_YBar);
    const bool hasSizeBox = fAttributes.Has(kScroller_SizeBox);
    const int32_t overlap = DefaultBarOverlap(fBarStyle);
    const int32_t barSpace = BarSpace();
    const CRectL& bounds = GetBounds();
    CRectL inside;
    CFramePane::GetInterior(inside, kInterior_FrameInterior);
    // Insets are measured from the bounds, so they cover both the frame and the bars. GetInterior
    // uses them for the content area.
    fPaneInsets = { inside.left - bounds.left, inside.top - bounds.top,
        bounds.right - inside.right + (hasYBar ? barSpace : 0),
        bounds.bottom - inside.bottom + (hasXBar ? barSpace : 0) };

    // The bars reach over the frame by the overlap and leave the corner free. With an interior of
    // 200 by 100 at (0, 0), a bar space of 14 and an overlap of 1, the lower bar is (-1, 86, 186,
    // 101), the right one (186, -1, 201, 86) and the corner (186, 86, 201, 101).
    CRectL lower(
        inside.left - overlap, inside.bottom - barSpace, inside.right - barSpace, inside.bottom + overlap);
    CRectL right(
        inside.right - barSpace, inside.top - overlap, inside.right + overlap, inside.bottom - barSpace);
    const CRectL corner(right.left, lower.top, right.right, lower.bottom);
    // With nothing to its right, the lower bar takes the corner as well and ends at 201 in the
    // example above.
    if (!hasYBar && !hasSizeBox)
        lower.right = inside.right + overlap;
    if (!hasXBar && !hasSizeBox)
        right.bottom = inside.bottom + overlap;
    if (fGaps.left > 0)
        lower.left = inside.left + fGaps.left;
    if (fGaps.top > 0)
        right.top = inside.top + fGaps.top;
    // The overlap is taken back together with the gap: without a corner, a gap of 20 gives 201 -
    // 21 = 180, which is 20 inside the edge at 200.
    if (fGaps.right > 0)
        lower.right -= overlap + fGaps.right;
    if (fGaps.bottom > 0)
        right.bottom -= overlap + fGaps.bottom;

    MakeBar(kBarAxes[0], lower);
    MakeBar(kBarAxes[1], right);
    // Two bars leave an empty corner, so a box covers it even if no size box was asked for.
    if (hasSizeBox || (hasXBar && hasYBar))
        new CSizeBox(*this, corner, 0, kBind_FixedBottomRight, kID_ScrollerSizeBox, true, !hasSizeBox);
}

void CScroller::MakeBar(const CBarAxis& axis, const CRectL& frame)
{
    if (!fAttributes.Has(axis.attribute))
        return;
    // Both kinds start with an empty range; SynchronizeBars fills in the real one. FindBar returns
    // either as a CScrollbarControl.
    if (fBarStyle == EScrollbarStyle::Default)
        new CScrollBar(*this, frame, 0, axis.binding, axis.id, axis.orient, 0, 0, 0, 0);
    else
        new CCustomScrollbar(
            *this, frame, 0, axis.binding, axis.id, fBarStyle, axis.orient, 0, 0, 0, 0, true);
}

// Only searches the direct children, because the content may include scrollers with their own bars.

CScrollbarControl* CScroller::FindBar(const CBarAxis& axis) const
{
    return dynamic_cast<CScrollbarControl*>(FindChildPane(axis.id, ESearch::Children));
}

CScrollbarControl* CScroller::GetScrollBarX() const
{
    return FindBar(kBarAxes[0]);
}

CScrollbarControl* CScroller::GetScrollBarY() const
{
    return FindBar(kBarAxes[1]);
}

CSizeBox* CScroller::GetSizeBox() const
{
    return dynamic_cast<CSizeBox*>(FindChildPane(kID_ScrollerSizeBox, ESearch::Children));
}

CScrollPane* CScroller::GetScrollPane() const
{
    // Looked up on each call, so callers must expect null before the pane exists or after it is
    // gone.
    return fScrollPaneID ? FindChild<CScrollPane>(fScrollPaneID) : nullptr;
}

void CScroller::SetScrollPaneID(CObjID id)
{
    fScrollPaneID = id;
    SynchronizeScrollBars();
}

void CScroller::GetInterior(CRectL& interior, uint32_t part) const
{
    const int32_t barSpace = BarSpace();
    CRectL inside;
    CFramePane::GetInterior(inside, kInterior_FrameInterior);
    const bool hasCorner = fAttributes.Has(kScroller_SizeBox);
    const int32_t end = inside.right - (hasCorner || fAttributes.Has(kScroller_YBar) ? barSpace : 0);
    const int32_t bottom = inside.bottom - (hasCorner || fAttributes.Has(kScroller_XBar) ? barSpace : 0);
    switch (part) {
    case kInterior_FrameInsertTop:
    case kInterior_FrameInsertLeft:
    case kInterior_FrameInsertBottom:
    case kInterior_FrameInsertRight:
        CFramePane::GetInterior(interior, part);
        break;
    case kInterior_ScrollerGapLeft:
        interior = { inside.left, inside.bottom - barSpace, inside.left + fGaps.left, inside.bottom };
        break;
    case kInterior_ScrollerGapTop:
        interior = { inside.right - barSpace, inside.top, inside.right, inside.top + fGaps.top };
        break;
    case kInterior_ScrollerGapRight:
        interior = { end - fGaps.right, inside.bottom - barSpace, end, inside.bottom };
        break;
    case kInterior_ScrollerGapBottom:
        interior = { inside.right - barSpace, bottom - fGaps.bottom, inside.right, bottom };
        break;
    default:
        interior = GetBounds();
        interior.Inset(fPaneInsets);
    }
}

void CScroller::AdjustView(const CRectL& change)
{
    CFramePane::AdjustView(change);
    // Runs after the base class has adjusted the view, because the bars' range and page may depend
    // on the new size.
    SynchronizeScrollBars();
}

void CScroller::SynchronizeScrollBars()
{
    // Hiding a bar resizes child views, which may lead back here; the flag ends such nested calls.
    // It is restored on leaving the function.
    if (fIsSynchronizing)
        return;
    const CTemporaryValue synchronizing(fIsSynchronizing, true);
    for (int pass = 0; pass < kMaximumPasses && SynchronizeBars(); ++pass) { }
    if (CSizeBox* const corner = GetSizeBox())
        corner->SetVisible(!fIsXBarHidden || !fIsYBarHidden);
}

/// Returns whether a bar has been shown or hidden.
bool CScroller::SynchronizeBars()
{
    CScrollPane* const pane = GetScrollPane();
    CPointL line(1, 1);
    CPointL page(10, 10);
    if (pane)
        pane->GetScrollIncrements(line, page);
    bool hasChanged = false;
    for (const CBarAxis& axis : kBarAxes) {
        CScrollbarControl* const bar = FindBar(axis);
        if (!bar)
            continue;
        if (!pane) {
            bar->SetParameters(0, 0, 0, 0);
            continue;
        }
        // The range must be set before HideIdleBar, which judges the bar by its limits.
        bar->SetParameters(pane->GetScrollPosition().*axis.at, 0, pane->GetScrollMax().*axis.at,
            pane->GetScrollPage().*axis.at);
        bar->SetButtonInc(line.*axis.at);
        bar->SetPageInc(page.*axis.at);
        // Still calls HideIdleBar for the second bar after the first has changed; joining the two
        // with || would skip it.
        hasChanged |= fAttributes.Has(kScroller_AutoHideScrollBars) && HideIdleBar(axis, *bar, *pane);
    }
    return hasChanged;
}

/// Hides a bar that has nothing to scroll and gives its space to the scroll pane and the other bar, or undoes
/// this. Returns whether anything changed.
bool CScroller::HideIdleBar(const CBarAxis& axis, const CScrollbarControl& bar, CScrollPane& pane)
{
    const bool isIdle = bar.GetMinimum() == bar.GetMaximum();
    // Space is moved only when the state flips, so repeated passes don't enlarge the views again.
    if (isIdle == this->*axis.isHidden)
        return false;
    this->*axis.isHidden = isIdle;
    const int32_t direction = isIdle ? 1 : -1;
    const auto grow = [&](CView& view, int32_t length) {
        CRectL change;
        // Hiding the horizontal bar moves the bottom edge down by the length, and showing it moves
        // the edge back up.
        change.*axis.Across().end = direction * length;
        view.ChangeEnclosureView(change);
    };
    FindChildPane(axis.id)->SetVisible(!isIdle);
    CView* holder = &pane;
    // The pane may sit inside other views, so the direct child that holds it is resized. The loop
    // relies on the pane being a descendant of this scroller, as the search in GetScrollPane
    // ensures.
    while (holder->GetParent() != this)
        holder = holder->GetParent();
    grow(*holder, BarSpace());
    // Compares addresses, so axis must refer to an element of kBarAxes and not to a copy.
    const CBarAxis& other = kBarAxes[&axis == kBarAxes ? 1 : 0];
    // The other bar grows by the full thickness, overlap included: with the numbers in
    // BuildChildren, its end goes from 86 to 101, while the pane gains only 14.
    if (FindBar(other))
        grow(*FindChildPane(other.id), DefaultBarThickness(fBarStyle));
    return true;
}

void CScroller::ScrollBySteps(bool wholePages, int32_t steps)
{
    CScrollPane* const pane = GetScrollPane();
    if (!pane)
        return;
    CPointL line(1, 1);
    CPointL page(10, 10);
    pane->GetScrollIncrements(line, page);
    const int32_t step = wholePages ? page.y : line.y;
    const CPointL position = pane->GetScrollPosition();
    // Calculated in double, so a large position or step count is cut to the int32_t range instead
    // of overflowing. Only the vertical position changes.
    pane->ScrollTo({ position.x, Saturate<int32_t>(position.y + double(step) * steps) });
}

void CScroller::DoLineUp()
{
    ScrollBySteps(false, -1);
}

void CScroller::DoLineDown()
{
    ScrollBySteps(false, 1);
}

void CScroller::DoPageUp()
{
    ScrollBySteps(true, -1);
}

void CScroller::DoPageDown()
{
    ScrollBySteps(true, 1);
}

void CScroller::DoHome()
{
    CScrollPane* const pane = GetScrollPane();
    if (!pane)
        return;
    CPointL home;
    pane->GetScrollHome(home);
    pane->ScrollTo(home);
}

void CScroller::DoEnd()
{
    CScrollPane* const pane = GetScrollPane();
    if (!pane)
        return;
    // Starts at the maximum, which GetScrollEnd may then replace.
    CPointL end = pane->GetScrollMax();
    pane->GetScrollEnd(end);
    pane->ScrollTo(end);
}

bool CScroller::HandleKeyboard(const CKeyboardMessage& message)
{
    constexpr struct {
        uint32_t key;
        void (CScroller::*scroll)();
    } kKeys[] = {
        { kKey_PageUp, &CScroller::DoPageUp },
        { kKey_PageDown, &CScroller::DoPageDown },
        { kKey_Home, &CScroller::DoHome },
        { kKey_End, &CScroller::DoEnd },
    };
    for (const auto& candidate : kKeys) {
        if (message.MatchesKey(candidate.key)) {
            (this->*candidate.scroll)();
            // A matching key counts as handled even if there is no pane to scroll.
            return true;
        }
    }
    return CFramePane::HandleKeyboard(message);
}

bool CScroller::HandleMouseWheel(const CMouseState& state, EScrollWheelAxis axis, int32_t delta)
{
    CScrollPane* const pane = GetScrollPane();
    // The frame pane gets the event only if there is no scroll pane or that pane declines it.
    return (pane && pane->HandleMouseWheel(state, axis, delta))
        || CFramePane::HandleMouseWheel(state, axis, delta);
}

bool CScroller::HandleMouseScroll(const CMouseState& state, const CPointL& delta)
{
    // Don't use `ReceiveMouseScroll`, which would pass events that the pane doesn't handle back to the
    // scroller.
    CScrollPane* const pane = GetScrollPane();
    return (pane && pane->HandleMouseScroll(state, delta)) || CFramePane::HandleMouseScroll(state, delta);
}

bool CScroller::HandleValue(const CValueMessage& value)
{
    const auto axis = std::find_if(std::begin(kBarAxes), std::end(kBarAxes),
        [&](const CBarAxis& candidate) { return candidate.id == value.ID(); });
    if (axis == std::end(kBarAxes))
        return CFramePane::HandleValue(value);
    // A bar's message with another value type is swallowed without scrolling.
    const auto* const number = dynamic_cast<const CValMsg<CNumber>*>(&value);
    CScrollPane* const pane = GetScrollPane();
    if (number && pane) {
        CPointL position = pane->GetScrollPosition();
        position.*axis->at = number->Current().Int();
        // The bar already holds this value when it sends the message, so the pane is told to keep
        // the bars.
        pane->ScrollTo(position, EScrollBars::Keep);
    }
    return true;
}

bool CScroller::HandleOther(const CMessage& message)
{
    const auto* const scroll = dynamic_cast<const CScrollMessage*>(&message);
    // The pane is looked up only for scroll messages, so a pane that isn't null also means that
    // scroll isn't null.
    const CScrollPane* const pane = scroll ? GetScrollPane() : nullptr;
    if (!pane || scroll->Sender() != pane)
        return CFramePane::HandleOther(message);
    for (const CBarAxis& axis : kBarAxes) {
        CScrollbarControl* const bar = FindBar(axis);
        // An axis whose component is 0 leaves its bar untouched.
        if (!bar || scroll->Axes().*axis.at == 0)
            continue;
        bar->SetValue(scroll->Position().*axis.at);
        FindChildPane(axis.id)->UpdateContent();
    }
    return true;
}

} // namespace Teskar
