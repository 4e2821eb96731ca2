#include "controls/sliders/CAngleSlider.h"

#include "graphics/CDrawTools.h"
#include "graphics/CSystemPort.h"
#include "layout/CViewBuilder.h"
#include "layout/LayoutMeasures.h"
#include "layout/LayoutVariables.h"
#include "views/CViewState.h"

#include <algorithm>
#include <cmath>

namespace Teskar {

namespace {

const CPaneBuilder<CAngleSlider> gAngleSliderBuilder("CAngleSlider");

constexpr int32_t kDefaultAngleSliderSize = 36;
constexpr CColor kNeedle(0x555555);
constexpr CColor kPaleNeedle(0xBBBBBB);

/// Wraps a value into the range from 0 to `turn`. NaN becomes 0.
double Wrap(double value, double turn)
{
    const double rest = std::fmod(value, turn);
    return rest < 0 ? rest + turn : rest >= 0 ? rest : 0;
}

double LimitRange(double range)
{
    return range >= 0 ? std::min(range, 360.0) : 0;
}

} // namespace

CAngleSlider::CAngleSlider(CView& parent, const CRectL& frame, CFlags<uint32_t> options,
    CFlags<uint32_t> binding, CObjID id, CFlags<uint32_t> angleOptions, double offset, double range,
    CNumber value, CNumber minimum, CNumber maximum)
    : CDraggedSlider(parent, frame, options, binding, id, value, minimum, maximum)
    , fAngleOptions(angleOptions)
    , fOffset(Wrap(offset, 360))
    , fRange(LimitRange(range))
{
    fValue = CAngleSlider::PinValue(fValue);
}

CAngleSlider::CAngleSlider(CView& parent, CJorvane& layout)
    : CDraggedSlider(parent, layout)
    , fAngleOptions(KivAngleSliderOptions(layout, {}))
    , fOffset(Wrap(KivAngleOffset(layout, 0), 360))
    , fRange(LimitRange(KivAngleRange(layout, 360)))
{
    fValue = CAngleSlider::PinValue(fValue);
}

void CAngleSlider::Measure(CContext& context, CJorvane& layout)
{
    SetOpenMeasure(layout.fWidth, [] { return kDefaultAngleSliderSize; });
    SetOpenMeasure(layout.fHeight, [] { return kDefaultAngleSliderSize; });
    CDraggedSlider::Measure(context, layout);
}

CPointL CAngleSlider::GetMinSize() const
{
    return { kDefaultAngleSliderSize, kDefaultAngleSliderSize };
}

double CAngleSlider::ValueToPosition(CNumber value) const
{
    const double range = fMaximum.Float() - fMinimum.Float();
    return range == 0 ? 0 : (value.Float() - fMinimum.Float()) * fRange / range;
}

CNumber CAngleSlider::PositionToValue(double position) const
{
    return fRange == 0 ? fMinimum.Float()
                       : fMinimum.Float() + (fMaximum.Float() - fMinimum.Float()) * position / fRange;
}

double CAngleSlider::PinPosition(double position) const
{
    const double angle = Wrap(position, 360);
    if (angle <= fRange)
        return angle;
    // Outside the arc, the nearer end counts.
    return angle - fRange > (360 - fRange) / 2 ? 0 : fRange;
}

CNumber CAngleSlider::PinValue(CNumber value) const
{
    const double low = std::min(fMinimum, fMaximum).Float();
    const double high = std::max(fMinimum, fMaximum).Float();
    if (std::isnan(value.Float()) || low == high)
        return fMinimum;
    if (value.Float() >= low && value.Float() <= high)
        return value;
    return fAngleOptions.Has(kAngleSlider_PinValue) ? std::clamp(value.Float(), low, high)
                                                    : low + Wrap(value.Float() - low, high - low);
}

CPointL CAngleSlider::Middle() const
{
    const CRectL& bounds = GetBounds();
    return { bounds.left + bounds.Width() / 2, bounds.top + bounds.Height() / 2 };
}

double CAngleSlider::PositionAt(const CPointL& point) const
{
    const CPointL way = point - Middle();
    const double angle = way == CPointL() ? 0 : RadiansToDegrees(std::atan2(-way.y, way.x));
    return (fAngleOptions.Has(kAngleSlider_CW) ? -angle : angle) - fOffset;
}

void CAngleSlider::Draw(const CViewState& state)
{
    PaintBehind(state);
    CSystemPort* port = state.GetDrawPort();
    if (!port)
        return;
    const CPointL middle = Middle();
    const double length = GetBounds().Width() / 2 - 1;
    const double angle = (CurrentPosition() + fOffset) * (fAngleOptions.Has(kAngleSlider_CW) ? -1 : 1);
    const auto endAt = [=](double degrees) {
        const double radians = DegreesToRadians(degrees);
        return middle
            + CPointL(Saturate<int32_t>(RoundF(std::cos(radians) * length)),
                Saturate<int32_t>(RoundF(-std::sin(radians) * length)));
    };
    CDrawTools& tools = *CDrawTools::Get();
    port->Plot(StateIcon(tools.IconSet_Dial()), GetBounds());
    port->Plot(
        StateIcon(tools.IconSet_DialHub()), { middle.x - 1, middle.y - 1, middle.x + 2, middle.y + 2 });
    port->DrawLine(fAngleOptions.Has(kAngleSlider_BiDirectional) ? endAt(angle + 180) : middle, endAt(angle),
        CPen(IsAble() && IsActive() ? kNeedle : kPaleNeedle));
}

} // namespace Teskar
