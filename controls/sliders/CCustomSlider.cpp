/*
 * Maps values linearly onto whole coordinates along a straight slider and back again, and handles
 * its painting, drag zone and double clicks. Derived classes supply the ends of the travel and the
 * indicator's rectangle, and paint the track and the indicator. An optional map procedure may
 * change the linear result in either direction. Its result is pinned afterwards, so it can't push
 * the indicator or the value past the ends.
 */
#include "controls/sliders/CCustomSlider.h"

#include "app/CValueMessage.h"
#include "graphics/CSystemPort.h"
#include "layout/CJorvane.h"
#include "layout/CViewBuilder.h"
#include "layout/LayoutVariables.h"
#include "views/CViewState.h"

#include <algorithm>
#include <cmath>

namespace Teskar {

namespace {

const CPaneBuilder<CCustomSlider> gCustomSliderBuilder("CCustomSlider");

// How far beyond the slider a drag still moves the indicator
constexpr int32_t kDragBeyondEnds = 100;
constexpr int32_t kDragBeside = 50;

} // namespace

CCustomSlider::CCustomSlider(CView& parent, const CRectL& frame, CFlags<uint32_t> options,
    CFlags<uint32_t> binding, CObjID id, EControlSize size, EControlOrient orient, CNumber value,
    CNumber minimum, CNumber maximum)
    : CDraggedSlider(parent, frame, options, binding, id, value, minimum, maximum)
    , fSize(size)
    , fOrient(orient)
{
    SetMultiOnMouseUp(true);
}

CCustomSlider::CCustomSlider(CView& parent, CJorvane& layout)
    : CDraggedSlider(parent, layout)
    , fSize(KivControlSize(layout, EControlSize::Normal))
    , fOrient(KivControlOrient(layout, EControlOrient::Default))
{
    SetMultiOnMouseUp(true);
    CNumber value;
    if (layout.Find_CNumber("slider_default", value))
        fDoubleClickDefault = value;
}

void CCustomSlider::SetMapProc(MapProc map, void* data)
{
    fMap = map;
    // Without a procedure the data pointer is dropped too, so no stale pointer stays behind.
    fMapData = map ? data : nullptr;
    InvalidateContent();
}

void CCustomSlider::Increment(CNumber step)
{
    CDraggedSlider::Increment(std::abs(step.Float()));
}

void CCustomSlider::Decrement(CNumber step)
{
    CDraggedSlider::Decrement(std::abs(step.Float()));
}

double CCustomSlider::ValueToPosition(CNumber value) const
{
    int32_t lowest = 0;
    int32_t highest = 0;
    GetPositionRange(lowest, highest);
    // With limits 0 to 100 and positions 10 to 210, a value of 25 gives the offset 200 * 25 / 100
    // = 50, so the position is 60. Equal limits would divide by zero, and therefore give the
    // lowest position.
    const double range = fMaximum.Float() - fMinimum.Float();
    if (range == 0)
        return lowest;
    // Multiplying before dividing keeps whole numbers exact.
    int32_t offset
        = Saturate<int32_t>(RoundF((double(highest) - lowest) * (value.Float() - fMinimum.Float()) / range));
    // The procedure receives the linear offset as its starting point, and may leave it as it is.
    if (fMap)
        fMap(offset, value, false, *this, highest - lowest, fMapData);
    return PinPosition(double(lowest) + offset);
}

CNumber CCustomSlider::PositionToValue(double position) const
{
    int32_t lowest = 0;
    int32_t highest = 0;
    GetPositionRange(lowest, highest);
    if (highest == lowest)
        return fMinimum;
    // The reverse of ValueToPosition: with limits 0 to 100 and positions 10 to 210, position 60
    // gives 100 * 50 / 200 = 25.
    CNumber value = fMinimum.Float()
        + (fMaximum.Float() - fMinimum.Float()) * (position - lowest) / (double(highest) - lowest);
    if (fMap) {
        int32_t offset = Saturate<int32_t>(position - lowest);
        fMap(offset, value, true, *this, highest - lowest, fMapData);
    }
    return PinValue(value);
}

double CCustomSlider::PinPosition(double position) const
{
    int32_t lowest = 0;
    int32_t highest = 0;
    GetPositionRange(lowest, highest);
    return std::clamp(position, double(lowest), double(highest));
}

bool CCustomSlider::InIndicator(const CPointL& point) const
{
    return GetIndicatorRect(int32_t(CurrentPosition())).ContainsPixel(point);
}

bool CCustomSlider::InDrag(const CPointL& point) const
{
    CRectL zone = GetBounds();
    // The margins follow the direction of the slider. A horizontal one of 200 by 20 gets a zone of
    // 400 by 120.
    const CPointL beyond = Along().Point(kDragBeyondEnds, kDragBeside);
    zone.Outset({ beyond.x, beyond.y, beyond.x, beyond.y });
    return zone.ContainsPixel(point);
}

void CCustomSlider::RedrawMoved(double from, double to, ERepaint when)
{
    // The old place must be redrawn as well as the new one, or the indicator would leave its image
    // behind.
    CRegion changed(GetIndicatorRect(int32_t(from)));
    changed += CRegion(GetIndicatorRect(int32_t(to)));
    RedrawContent(changed, when);
}

void CCustomSlider::Draw(const CViewState& state)
{
    PaintBehind(state);
    if (CSystemPort* port = state.GetDrawPort()) {
        DrawTrack(*port);
        DrawIndicator(*port, int32_t(CurrentPosition()));
    }
}

void CCustomSlider::Click(const CMouseClick& click)
{
    // Only clicks on the indicator count as double clicks.
    if (!InIndicator(click.Where()))
        VoidMultiClick();
    CDraggedSlider::Click(click);
}

bool CCustomSlider::MultiClick(const CMouseClick& click, uint32_t count)
{
    if (!fDoubleClickDefault || count != 2 || !InIndicator(click.Where()))
        return false;
    // Shift falls back to the plain default if it has none of its own. The double click counts as
    // handled even if StepTo finds the value unchanged and reports nothing.
    StepTo(
        click.Mods().Shift() ? fShiftDoubleClickDefault.value_or(*fDoubleClickDefault) : *fDoubleClickDefault,
        kValue_Entered);
    return true;
}

} // namespace Teskar
