/*
 * Connects a framework value with limits and a visible page to the platform's scroller, which
 * takes a position from 0 to 1 and a knob proportion. ShowParameters pushes the whole state to the
 * scroller when it is created and when parameters, enabling or activation change. Mouse gestures
 * come the other way: BeginTracking, TrackTo and EndTracking run in that order on one TTrackData,
 * MoveTo keeps the value within its limits, and Report sends the messages. Without a window no
 * scroller is made, and the bar merely holds its values.
 */
#include "controls/scrolling/CScrollBar.h"

#include "app/CValueMessage.h"
#include "controls/scrolling/CNativeScrollBar.h"
#include "foundation/CAxis.h"
#include "graphics/ThemeMetrics.h"
#include "layout/CViewBuilder.h"
#include "layout/LayoutMeasures.h"
#include "layout/LayoutVariables.h"

#include <algorithm>
#include <cmath>

namespace Teskar {

namespace {

const CPaneBuilder<CScrollBar> gScrollBarBuilder("CScrollBar");

constexpr uint32_t kScrollBarThicknessMetric = 0;
constexpr uint32_t kOverlapMetric = 9;
// Wide ranges share this many steps, so a range of 100000 moves about 3.05 units per step.
constexpr double kMaximumSteps = 32767;

/// The platform's numbers for the parts that can be clicked
enum EScrollPart : int16_t {
    kUpButton = 20,
    kDownButton = 21,
    kPageUp = 22,
    kPageDown = 23,
    kIndicator = 129
};

} // namespace

CScrollBar::CScrollBar(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding,
    CObjID id, ESliderOrient orient, CNumber value, CNumber minimum, CNumber maximum, CNumber page)
    : CSystemControl(parent, frame, {}, options, binding, id, parent.ControlFont())
    , CScrollbarControl(value, minimum, maximum, page, 1, 10)
{
    Construct(orient);
}

CScrollBar::CScrollBar(CView& parent, CJorvane& layout)
    : CSystemControl(parent, layout)
    , CScrollbarControl(layout)
{
    Construct(KivSliderOrientation(layout, ESliderOrient::AutoOrient));
}

CScrollBar::~CScrollBar()
{
    DestructPane();
}

void CScrollBar::DestructPane() noexcept
{
    // The platform counts references and may keep the scroller longer than this bar lives.
    // Clearing its back pointer first stops later events from reaching a destroyed bar.
    if (NativeScroller())
        NativeScroller()->Forget();
    CSystemControl::DestructPane();
}

void CScrollBar::Construct(ESliderOrient orient)
{
    // Settled before the window test, so the orientation is set even for a bar that gets no
    // scroller.
    fIsVertical = IsUpright(orient, GetView().Size());
    if (!GetWindow())
        return;
    InitializeControl(CRetained<platform::NSControl>::Adopt(new CNativeScrollBar(*this)));
    ShowParameters();
}

void CScrollBar::Measure(CContext& context, CJorvane& layout)
{
    const auto orient = KivSliderOrientation(layout, ESliderOrient::AutoOrient);
    const auto measure
        = [&](ESliderOrient along) { return orient == along ? DefaultLength() : DefaultThickness(); };
    SetOpenMeasure(layout.fWidth, [&] { return measure(ESliderOrient::Horizontal); });
    SetOpenMeasure(layout.fHeight, [&] { return measure(ESliderOrient::Vertical); });
    CSystemControl::Measure(context, layout);
}

CNativeScrollBar* CScrollBar::NativeScroller() const
{
    return static_cast<CNativeScrollBar*>(NativeControl());
}

void CScrollBar::SetParameters(CNumber value, CNumber minimum, CNumber maximum, CNumber page)
{
    if (ChangeParameters(value, minimum, maximum, page))
        ShowParameters();
}

void CScrollBar::ShowParameters()
{
    CNativeScrollBar* scroller = NativeScroller();
    if (!scroller)
        return;
    // For limits 0 and 300 with a page of 100, the knob takes 100 / 400 = 0.25 of the track, and
    // value 150 puts it at 0.5. Equal limits give a proportion of 1, which also disables the
    // scroller.
    const double range = std::abs(fMaximum.Float() - fMinimum.Float());
    const double page = std::abs(fPage.Float());
    const double shown = range > 0 ? page / (range + page) : 1;
    const int32_t steps = ScrollMax(fMinimum, fMaximum);
    scroller->setDoubleValue(steps ? double(ValueToScroll(fValue, fMinimum, fMaximum)) / steps : 0);
    scroller->setKnobProportion(shown);
    scroller->setEnabled(IsActive() && IsAble() && shown < 1);
}

int32_t CScrollBar::ScrollMax(CNumber minimum, CNumber maximum)
{
    // Rounding up gives a fractional range at least one step: 0.4 has 1 step, 2.5 has 3.
    return Saturate<int32_t>(std::min(std::ceil(std::abs(maximum.Float() - minimum.Float())), kMaximumSteps));
}

int32_t CScrollBar::ValueToScroll(CNumber value, CNumber minimum, CNumber maximum)
{
    // The range keeps its sign so that reversed limits work: from 100 down to 0, value 75 gives
    // -25 * 100 / -100 = step 25.
    const double range = maximum.Float() - minimum.Float();
    return range == 0
        ? 0
        : Saturate<int32_t>(RoundF((value.Float() - minimum.Float()) * ScrollMax(minimum, maximum) / range));
}

CNumber CScrollBar::ScrollToValue(int32_t step, CNumber minimum, CNumber maximum)
{
    const int32_t steps = ScrollMax(minimum, maximum);
    return steps < 1 ? minimum : minimum.Float() + step * (maximum.Float() - minimum.Float()) / steps;
}

int32_t CScrollBar::ScrollPage(CNumber page, CNumber minimum, CNumber maximum)
{
    const double range = std::abs(maximum.Float() - minimum.Float());
    return range > 0 ? Saturate<int32_t>(RoundF(page.Float() * ScrollMax(minimum, maximum) / range)) : 0;
}

int32_t CScrollBar::DefaultThickness()
{
    return ThemeItemSize(kScrollBarThicknessMetric);
}

int32_t CScrollBar::DefaultOverlap()
{
    return ThemeItemSize(kOverlapMetric);
}

CPointL CScrollBar::GetMinSize() const
{
    return (fIsVertical ? kYAxis : kXAxis).Point(DefaultLength(), DefaultThickness());
}

void CScrollBar::DoEnable()
{
    CSystemControl::DoEnable();
    // The scroller's enabled state also depends on whether there is anything to scroll, so it is
    // worked out anew here.
    ShowParameters();
}

void CScrollBar::DoActivate()
{
    CSystemControl::DoActivate();
    ShowParameters();
}

CNumber CScrollBar::ValueAt(double knob) const
{
    // Goes through whole steps, so the result is snapped: with limits 0 and 10, a knob at 0.33
    // becomes step 3 and value 3.
    return ScrollToValue(Saturate<int32_t>(RoundF(knob * ScrollMax(fMinimum, fMaximum))), fMinimum, fMaximum);
}

CNumber CScrollBar::MoveTo(CNumber value)
{
    fValue = value.Pin(fMinimum, fMaximum);
    if (NativeScroller())
        NativeScroller()->setDoubleValue(
            (fValue.Float() - fMinimum.Float()) / (fMaximum.Float() - fMinimum.Float()));
    return fValue;
}

void CScrollBar::HandleAction(ETrackAction action, TTrackData& data, int16_t part)
{
    // A knob drag is one change made of many parts, so its kValue_Changed waits for EndTracking.
    // An arrow or page step is a change of its own.
    const auto step = part == kIndicator ? ETrackStep::Part : ETrackStep::Whole;
    if (action == ETrackAction::Begin)
        BeginTracking(data);
    if (action == ETrackAction::End)
        EndTracking(data, step);
    if (action != ETrackAction::Change)
        return;
    const struct {
        int16_t part;
        double distance;
    } steps[] = {
        { kUpButton, -fButtonIncrement.Float() },
        { kDownButton, fButtonIncrement.Float() },
        { kPageUp, -fPageIncrement.Float() },
        { kPageDown, fPageIncrement.Float() },
        { kIndicator, 0 },
    };
    for (const auto& candidate : steps)
        if (candidate.part == part)
            TrackTo(data, data.current.Float() + candidate.distance, step);
}

void CScrollBar::BeginTracking(TTrackData& data)
{
    data = { fValue, fValue, fValue };
    Report(kValue_TrackBegin, fValue, fValue, fValue);
}

bool CScrollBar::TrackTo(TTrackData& data, CNumber value, ETrackStep step)
{
    data.current = MoveTo(value);
    // At a limit nothing is sent: from 95 with a maximum of 100, a step of 10 stops at 100, and
    // the next one ends here.
    if (data.current == data.previous)
        return false;
    const CNumber old = std::exchange(data.previous, data.current);
    Report(kValue_Tracking, data.current, old, data.first);
    if (step == ETrackStep::Whole)
        Report(kValue_Changed, data.current, old, old);
    return true;
}

void CScrollBar::EndTracking(const TTrackData& data, ETrackStep step)
{
    if (step == ETrackStep::Part)
        Report(kValue_Changed, data.current, data.first, data.first);
    Report(kValue_TrackEnd, data.current, data.current, data.first);
}

void CScrollBar::Report(int32_t action, CNumber current, CNumber old, CNumber first)
{
    // An earlier message may have closed the window.
    if (GetWindow())
        SendValue(CValMsg<CNumber>(this, ID(), action, current, old, first));
}

} // namespace Teskar
