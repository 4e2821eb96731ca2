/*
 * Draws a scroll bar, and converts between its value and positions along it. CalcBoxes is the base
 * of the geometry: GetPartBounds, ValueToPosition and the drawing of the thumb take their
 * coordinates from it, and PointToPart tests the bounds of the parts. Positions run along the axis
 * given by Along(), so the same code serves both orientations. Mouse moves only change the
 * rollover part, while clicks are handed to a CScrollbarTracker. Changes of the value, the
 * rollover part and the pressed part meet in SetScrollbarState, which invalidates just the parts
 * concerned.
 */
#include "controls/scrolling/CCustomScrollbar.h"

#include "controls/Brightness.h"
#include "controls/scrolling/CScrollBar.h"
#include "controls/scrolling/CScrollbarTracker.h"
#include "graphics/CDrawTools.h"
#include "graphics/CSystemPort.h"
#include "layout/CViewBuilder.h"
#include "layout/LayoutMeasures.h"
#include "layout/LayoutVariables.h"
#include "views/CViewState.h"
#include "views/panes/CSizeBox.h"

#include <algorithm>
#include <cmath>

namespace Teskar {

namespace {

const CPaneBuilder<CCustomScrollbar> gCustomScrollbarBuilder("CCustomScrollbar");

// Lengths along the bar, in the same units as its bounds
struct Sizes {
    int32_t arrow;
    int32_t minimumThumb;
};

Sizes SizesOf(EScrollbarStyle style)
{
    switch (style) {
    case EScrollbarStyle::Ostrel:
        return { 14, 15 };
    case EScrollbarStyle::OstrelMini:
        return { 10, 8 };
    // Styles without a case of their own, such as Outline, get these sizes.
    default:
        return { 18, 18 };
    }
}

using Picture = const CIconSet& (CDrawTools::*)();

// Pointers to the getters and not to the icon sets, so that the tables below can be constants. The
// sets themselves are only fetched from CDrawTools while drawing. `grip` is null if the style has
// none.
struct Pictures {
    Picture track;
    Picture firstArrow;
    Picture lastArrow;
    Picture thumbStart;
    Picture thumbMiddle;
    Picture thumbEnd;
    Picture grip;
};

constexpr Pictures kHorizontal{ &CDrawTools::IconSet_KWT1H_Track, &CDrawTools::IconSet_KWT1H_BtnLeft,
    &CDrawTools::IconSet_KWT1H_BtnRight, &CDrawTools::IconSet_KWT1H_ThumbLeft,
    &CDrawTools::IconSet_KWT1H_ThumbMid, &CDrawTools::IconSet_KWT1H_ThumbRight,
    &CDrawTools::IconSet_KWT1H_Grip };
constexpr Pictures kVertical{ &CDrawTools::IconSet_KWT1V_Track, &CDrawTools::IconSet_KWT1V_BtnUp,
    &CDrawTools::IconSet_KWT1V_BtnDown, &CDrawTools::IconSet_KWT1V_ThumbTop,
    &CDrawTools::IconSet_KWT1V_ThumbMid, &CDrawTools::IconSet_KWT1V_ThumbBottom,
    &CDrawTools::IconSet_KWT1V_Grip };
constexpr Pictures kMiniHorizontal{ &CDrawTools::IconSet_SBH_Background, &CDrawTools::IconSet_SBH_BtnLeft,
    &CDrawTools::IconSet_SBH_BtnRight, &CDrawTools::IconSet_SBH_ThumbLeft, &CDrawTools::IconSet_SBH_ThumbMid,
    &CDrawTools::IconSet_SBH_ThumbRight, nullptr };
constexpr Pictures kMiniVertical{ &CDrawTools::IconSet_SBV_Background, &CDrawTools::IconSet_SBV_BtnUp,
    &CDrawTools::IconSet_SBV_BtnDown, &CDrawTools::IconSet_SBV_ThumbTop, &CDrawTools::IconSet_SBV_ThumbMid,
    &CDrawTools::IconSet_SBV_ThumbBottom, nullptr };

/// The length of the thumb's ends, which aren't stretched
constexpr int32_t kThumbEnd = 3;

CPointL MiddleOf(const CRectL& rect)
{
    // Halves are rounded down for positive sizes: a width of 15 from 0 gives 7, which is the exact
    // middle pixel.
    return { rect.left + rect.Width() / 2, rect.top + rect.Height() / 2 };
}

} // namespace

/// Positions along the bar. Without a range, there is only a track.
struct CCustomScrollbar::CBoxes {
    // Each part lies between two of these positions. If they are equal, the part doesn't exist.
    int32_t start;
    int32_t trackStart;
    int32_t thumbStart;
    int32_t thumbEnd;
    int32_t trackEnd;
    int32_t end;

    int32_t ThumbMiddle() const { return thumbStart + (thumbEnd - thumbStart) / 2; }
};

CCustomScrollbar::CCustomScrollbar(CView& parent, const CRectL& frame, CFlags<uint32_t> options,
    CFlags<uint32_t> binding, CObjID id, EScrollbarStyle style, ESliderOrient orient, CNumber value,
    CNumber minimum, CNumber maximum, CNumber page, bool isIntegral)
    : CPane(parent, frame, options, binding, id)
    , CScrollbarControl(value, minimum, maximum, page, 1, 10)
    , fStyle(style)
    , fIsIntegral(isIntegral)
{
    Construct(orient);
}

CCustomScrollbar::CCustomScrollbar(CView& parent, CJorvane& layout)
    : CPane(parent, layout)
    , CScrollbarControl(layout)
    , fStyle(KivScrollbarStyle(layout, EScrollbarStyle::Default))
    , fIsIntegral(true)
{
    Construct(KivSliderOrientation(layout, ESliderOrient::AutoOrient));
}

void CCustomScrollbar::Construct(ESliderOrient orient)
{
    // This is only determined here, so an automatic orientation doesn't change if the pane is
    // resized later.
    fIsVertical = IsUpright(orient, GetView().Size());
    SetInvalidOnActivate(true);
    SetDrawBuffer(true);
}

int32_t CCustomScrollbar::DefaultThickness(EScrollbarStyle style)
{
    switch (style) {
    case EScrollbarStyle::Outline:
        return CSizeBox::DefaultWidth();
    case EScrollbarStyle::Ostrel:
        return 15;
    case EScrollbarStyle::OstrelMini:
        return 11;
    default:
        return CScrollBar::DefaultThickness();
    }
}

int32_t CCustomScrollbar::DefaultLength(EScrollbarStyle)
{
    return CScrollBar::DefaultLength();
}

int32_t CCustomScrollbar::DefaultOverlap(EScrollbarStyle style)
{
    return style == EScrollbarStyle::Default ? CScrollBar::DefaultOverlap() : 0;
}

void CCustomScrollbar::Measure(CContext& context, CJorvane& layout)
{
    const EScrollbarStyle style = KivScrollbarStyle(layout, EScrollbarStyle::Default);
    const ESliderOrient orient = KivSliderOrientation(layout, ESliderOrient::AutoOrient);
    const auto measure = [=](ESliderOrient along) {
        // AutoOrient equals neither axis, so then the thickness is used for both the width and the
        // height.
        return orient == along ? DefaultLength(style) : DefaultThickness(style);
    };
    SetOpenMeasure(layout.fWidth, [&] { return measure(ESliderOrient::Horizontal); });
    SetOpenMeasure(layout.fHeight, [&] { return measure(ESliderOrient::Vertical); });
    CPane::Measure(context, layout);
}

CPointL CCustomScrollbar::GetMinSize() const
{
    return Along().Point(DefaultLength(fStyle), DefaultThickness(fStyle));
}

void CCustomScrollbar::SetParameters(CNumber value, CNumber minimum, CNumber maximum, CNumber page)
{
    if (ChangeParameters(value, minimum, maximum, page) && IsVisible())
        InvalidateContent();
}

// Geometry

CCustomScrollbar::CBoxes CCustomScrollbar::CalcBoxes(CNumber value) const
{
    const auto [start, end] = Along().Of(GetBounds());
    const double range = std::abs(fMaximum.Float() - fMinimum.Float());
    // Without a range, both arrows and the thumb have no length, and the track fills the whole
    // bar. The negated test also catches a range that isn't a number, and it keeps the divisions
    // below from dividing by zero.
    if (!(range > 0))
        return { start, start, start, start, end, end };
    const Sizes sizes = SizesOf(fStyle);
    // Both differences keep their sign, so reversed limits work too: with a minimum of 100 and a
    // maximum of 0, the value 25 gives -75 / -100 = 0.75. A value outside the limits puts the
    // thumb at an end.
    const double position
        = std::clamp((value.Float() - fMinimum.Float()) / (fMaximum.Float() - fMinimum.Float()), 0.0, 1.0);
    const double page = std::abs(fPage.Float());
    const int32_t trackStart = start + sizes.arrow;
    const int32_t trackEnd = end - sizes.arrow;
    const int32_t track = trackEnd - trackStart;
    // The thumb takes the same share of the track as a page does of the whole contents, which are
    // the range plus one page. For a default bar from 0 to 236, the track runs from 18 to 218.
    // With limits of 0 and 300 and a page of 100, the thumb's length is 200 * 100 / 400 = 50.
    int32_t thumb = Saturate<int32_t>(RoundF(track * std::min(1.0, page / (range + page))));
    // The minimum wins if the track is shorter than that. std::clamp can't be used here, because
    // its behaviour is undefined when the lower limit exceeds the upper one.
    thumb = thumb < sizes.minimumThumb ? sizes.minimumThumb : std::min(thumb, track);
    // Only the track that the thumb leaves free is available for moving. In the example above, the
    // value 150 gives 18 + (200 - 50) * 0.5 = 93, so the thumb runs from 93 to 143.
    const int32_t thumbStart = trackStart + Saturate<int32_t>(RoundF((track - thumb) * position));
    return { start, trackStart, thumbStart, thumbStart + thumb, trackEnd, end };
}

CRectL CCustomScrollbar::Across(int32_t start, int32_t end) const
{
    // Positions that are equal or in reverse order give an empty rectangle, which callers take to
    // mean that there is no such part.
    return start < end ? Along().Rect({ start, end }, Along().Across().Of(GetBounds())) : CRectL();
}

int32_t CCustomScrollbar::ValueToPosition(CNumber value) const
{
    const CBoxes boxes = CalcBoxes(value);
    return boxes.thumbStart - boxes.trackStart;
}

CNumber CCustomScrollbar::PositionToValue(int32_t position) const
{
    // The thumb's length doesn't depend on the value, so the position of the maximum is the whole
    // distance that the thumb can travel. It isn't positive if there is no range, or if the thumb
    // leaves no free track; then no position can stand for anything but the minimum, and the
    // division below must be avoided.
    const int32_t travel = ValueToPosition(fMaximum);
    if (travel <= 0)
        return fMinimum;
    // The inverse of ValueToPosition, with positions outside the travel pinned to its ends. With a
    // travel of 150 and limits of 0 and 10, position 50 gives 3.33, which an integral bar rounds
    // to 3. The conversion to double prevents an integer division.
    const double part = double(std::clamp(position, 0, travel)) / travel;
    const double value = fMinimum.Float() + (fMaximum.Float() - fMinimum.Float()) * part;
    return fIsIntegral ? RoundF(value) : value;
}

CRectL CCustomScrollbar::GetPartBounds(EScrollbarPart part, bool toCenter) const
{
    const CBoxes boxes = CalcBoxes(fValue);
    const bool hasThumb = boxes.thumbEnd > boxes.thumbStart;
    switch (part) {
    case EScrollbarPart::Track:
        return Across(boxes.trackStart, boxes.trackEnd);
    case EScrollbarPart::Thumb:
        return Across(boxes.thumbStart, boxes.thumbEnd);
    case EScrollbarPart::FirstArrow:
        return Across(boxes.start, boxes.trackStart);
    case EScrollbarPart::LastArrow:
        return Across(boxes.trackEnd, boxes.end);
    // With a thumb from 93 to 143 and a track from 18, this area ends at 93, or at 118 with
    // `toCenter`. Without a thumb there are no page areas, although there is a track.
    case EScrollbarPart::PageBefore:
        return hasThumb ? Across(boxes.trackStart, toCenter ? boxes.ThumbMiddle() : boxes.thumbStart)
                        : CRectL();
    case EScrollbarPart::PageAfter:
        return hasThumb ? Across(toCenter ? boxes.ThumbMiddle() : boxes.thumbEnd, boxes.trackEnd) : CRectL();
    default:
        return {};
    }
}

EScrollbarPart CCustomScrollbar::PointToPart(const CPointL& point) const
{
    // The track must come last, because it also contains the thumb and the page areas and would
    // otherwise hide them. It is the answer for a bar without a range, where those parts are
    // empty.
    for (const EScrollbarPart part :
        { EScrollbarPart::Thumb, EScrollbarPart::FirstArrow, EScrollbarPart::LastArrow,
            EScrollbarPart::PageBefore, EScrollbarPart::PageAfter, EScrollbarPart::Track }) {
        if (GetPartBounds(part).ContainsPixel(point))
            return part;
    }
    return EScrollbarPart::None;
}

// States

void CCustomScrollbar::RedrawPart(EScrollbarPart part)
{
    // Page areas are taken up to the middle of the thumb because DrawFlat fills them that far.
    // `None` has no bounds, so nothing is redrawn for it.
    const CRectL rect = GetPartBounds(part, true);
    if (!rect.IsEmpty())
        RedrawContent(CRegion(rect), ERepaint::Later);
}

void CCustomScrollbar::SetPartState(EScrollbarPart rollover, EScrollbarPart pressed, ERepaint when)
{
    SetScrollbarState(fValue, rollover, pressed, when);
}

void CCustomScrollbar::SetScrollbarState(
    CNumber value, EScrollbarPart rollover, EScrollbarPart pressed, ERepaint when)
{
    // The value is pinned before it is compared. If the bar is already at its maximum of 100,
    // asking for 120 changes nothing and causes no redrawing.
    const CNumber pinned = value.Pin(fMinimum, fMaximum);
    if (pinned == fValue && rollover == fRollover && pressed == fPressed)
        return;
    const auto change = [this](EScrollbarPart& part, EScrollbarPart next) {
        if (part == next)
            return;
        // Both the part that loses the state and the one that gains it need redrawing. The member
        // may change first, since the repaint is only requested for later.
        RedrawPart(std::exchange(part, next));
        RedrawPart(next);
    };
    change(fRollover, rollover);
    change(fPressed, pressed);
    // The thumb and the page areas move with the value. The track encloses their old and new
    // places, so this one request covers both.
    if (std::exchange(fValue, pinned) != pinned)
        RedrawPart(EScrollbarPart::Track);
    if (when == ERepaint::Now && IsVisible())
        UpdateContent();
}

// The mouse

void CCustomScrollbar::MouseEnter(const CMouseState& state)
{
    MouseMove(state);
}

void CCustomScrollbar::MouseMove(const CMouseState& state)
{
    // The pressed part is passed on unchanged, so moving the mouse doesn't release it. A bar
    // without a range never shows a rollover part.
    SetPartState(
        HasValidRange() ? PointToPart(state.Where()) : EScrollbarPart::None, fPressed, ERepaint::Now);
}

void CCustomScrollbar::MouseMoveContextual(const CMouseState& state)
{
    MouseMove(state);
}

void CCustomScrollbar::MouseLeave()
{
    SetPartState(EScrollbarPart::None, fPressed, ERepaint::Now);
}

void CCustomScrollbar::Click(const CMouseClick& click)
{
    // An inactive or disabled bar ignores clicks, although it still follows the mouse in
    // MouseMove.
    if (HasValidRange() && IsActive() && IsAble())
        CScrollbarTracker(*this).Track(click);
}

void CCustomScrollbar::ClickContextual(const CMouseClick& click)
{
    Click(click);
}

// Drawing

void CCustomScrollbar::Draw(const CViewState& state)
{
    if (fStyle == EScrollbarStyle::Ostrel || fStyle == EScrollbarStyle::OstrelMini)
        DrawPictures(*state.GetDrawPort(), state.GetDrawArea());
    else
        DrawFlat(*state.GetDrawPort());
}

void CCustomScrollbar::DrawPictures(CSystemPort& port, const CRegion& area) const
{
    // The background's gray rises with the square of the brightness. A brightness of 1 gives 225 -
    // 1 = 224, and 0.5 gives 56 - 1 = 55; at 0, std::max keeps the level from becoming negative.
    const double level = std::floor(std::pow(15.0 * InterfaceBrightness(), 2));
    port.FillRegion(area, CBrush(Gray(std::max(level - 1, 0.0))));

    CDrawTools& tools = *CDrawTools::Get();
    const bool isMini = fStyle == EScrollbarStyle::OstrelMini;
    const Pictures& pictures
        = isMini ? (fIsVertical ? kMiniVertical : kMiniHorizontal) : (fIsVertical ? kVertical : kHorizontal);
    const auto plot = [&](Picture picture, const CRectL& rect, EScrollbarPart part) {
        // The track is plotted as `None`, which is also the value of fPressed and fRollover when
        // no part has that state. Without this test, the track would look pressed whenever nothing
        // is pressed.
        const bool isPart = part != EScrollbarPart::None;
        const CIcon icon = (tools.*picture)().State(
            IsAble(), IsActive(), isPart && part == fPressed, isPart && part == fRollover);
        if (!rect.IsEmpty())
            port.Plot(icon, rect);
    };
    plot(pictures.track, GetPartBounds(EScrollbarPart::Track), EScrollbarPart::None);
    plot(pictures.firstArrow, GetPartBounds(EScrollbarPart::FirstArrow), EScrollbarPart::FirstArrow);
    plot(pictures.lastArrow, GetPartBounds(EScrollbarPart::LastArrow), EScrollbarPart::LastArrow);

    const CBoxes boxes = CalcBoxes(fValue);
    const CRectL thumb = Across(boxes.thumbStart, boxes.thumbEnd);
    if (thumb.IsEmpty())
        return;
    // The thumb is put together from two ends of fixed length and a middle that fills the rest.
    // The minimum thumbs of 15 and 8 leave 9 and 2 for the middle, so it doesn't vanish. A smaller
    // minimum than twice kThumbEnd would make the ends overlap.
    const int32_t start = boxes.thumbStart + kThumbEnd;
    const int32_t end = boxes.thumbEnd - kThumbEnd;
    plot(pictures.thumbStart, Across(boxes.thumbStart, start), EScrollbarPart::Thumb);
    plot(pictures.thumbMiddle, Across(start, end), EScrollbarPart::Thumb);
    plot(pictures.thumbEnd, Across(end, boxes.thumbEnd), EScrollbarPart::Thumb);
    // The mini styles have no grip, and calling through a null member pointer would be undefined.
    if (!pictures.grip || !IsAble() || !IsActive())
        return;
    const CPointL middle = MiddleOf(thumb);
    // 3 is along the bar and 2 across it. With the 1 added below, the grip is 7 by 5 on a
    // horizontal bar and 5 by 7 on a vertical one, with the middle pixel at its centre.
    const CPointL half = Along().Point(3, 2);
    plot(pictures.grip,
        { middle.x - half.x, middle.y - half.y, middle.x + half.x + 1, middle.y + half.y + 1 },
        EScrollbarPart::Thumb);
}

void CCustomScrollbar::DrawFlat(CSystemPort& port) const
{
    // These are drawn in order. The thumb comes last because the page areas reach below it to its
    // middle. A colour of 0 means that the part is left out, so the track shows through page areas
    // that are neither pressed nor under the mouse.
    const struct {
        EScrollbarPart part;
        uint32_t color;
    } parts[] = {
        { EScrollbarPart::Track, 0xFFFFFF00 },
        { EScrollbarPart::PageBefore, 0 },
        { EScrollbarPart::PageAfter, 0 },
        { EScrollbarPart::FirstArrow, 0xFF0000FF },
        { EScrollbarPart::LastArrow, 0xFF0000FF },
        { EScrollbarPart::Thumb, 0xFFFF0000 },
    };
    for (const auto& each : parts) {
        // A part that is both pressed and under the mouse is shown as pressed.
        const uint32_t color = each.part == fPressed ? 0xFFFF00FF
            : each.part == fRollover                 ? 0xFF00FF00
                                                     : each.color;
        const CRectL rect = GetPartBounds(each.part, true);
        if (color != 0 && !rect.IsEmpty())
            port.FillRect(rect, CBrush(CColor(color)));
    }
}

} // namespace Teskar
